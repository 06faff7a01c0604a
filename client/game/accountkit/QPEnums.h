#pragma once

#include "engine/types/Reflected.h"

// The numbers in which the publisher's account kit speaks. They travel as they are.

enum class QPLoginType {
    QPLoginTypeNotLogined = -1,
    QPLoginTypeDefault = 0,
    QPLoginTypeFaceBook = 101,
    QPLoginTypeTwitter = 102,
    QPLoginTypeGooglePlus = 103,
    QPLOginTypeGameCenter = 9998,
    QPLoginTypeGuest = 9999,
};
enum class QPSnsType { QPSnsTypeFaceBook = 101, QPSnsTypeTwitter = 102, QPSnsTypeGooglePlus = 103 };
enum class QPPushAgreementType { PushDisagree, PushAgree };
enum class QPPlateActionType {
    QPPlateActionTypeDataBackup = 7500,
    QPPlateActionTypeDataRestore = 7501,
    QPPlateActionTypeMeta = 7600,
};

// Which request a result answers.
enum class QPRequestTypeTag {
    QPRequestTypeLoginWithOV = 0,
    QPRequestTypeLogout = 3,
    QPRequestTypeUnregisterSVC = 4,
    QPRequestTypeGetUserInfo = 5,
    QPRequestTypeGetFriends = 13,
    QPRequestTypeEnterZim = 38,
    QPRequestTypeGetPushPolicy = 57,
    QPRequestTypeMigrationForGcid = 5006,
    QPRequestTypeGetSnsConnectionStatus = 7200,
    QPRequestTypeLogin = 9000,
    QPRequestTypeLoginWithGameCenter = 9985,
    QPRequestTypeLoginWithNaver = 9991,
    QPRequestTypeLoginWithTwitter = 9992,
    QPRequestTypeLoginWithEmail = 9993,
    QPRequestTypeLoginWithNaverChannel = 9995,
    QPRequestTypeLoginWithKakao = 9996,
    QPRequestTypeLoginWithGPlus = 9997,
    QPRequestTypeLoginWithFB = 9998,
    QPRequestTypeLoginWithGuest = 9999,
};

namespace QPErrorCode {
constexpr int Success = 0;
constexpr int CODE_USING_QPSN_USER_NEED_RESOLVE = 1202;       // signed in elsewhere
constexpr int CODE_WITHDRAWAL_PROCESSING_BY_THE_USER = 1301;  // the account is being deleted
constexpr int CODE_FBGRAPHAPI_FAIL = 90502;
constexpr int CODE_DAUMCHN_TOKEN_EXPIRED = 90707;
constexpr int CODE_SNS_DONT_CONNECT_WITH_GUEST = 91005;
constexpr int CODE_PERMISSION_DENIED = 92000;
}

namespace QPEnum {
constexpr int AsInt(QPLoginType value) {
    return static_cast<int>(value);
}
constexpr int AsInt(QPSnsType value) {
    return static_cast<int>(value);
}
constexpr int AsInt(QPPushAgreementType value) {
    return static_cast<int>(value);
}
constexpr int AsInt(QPPlateActionType value) {
    return static_cast<int>(value);
}
}

// ISO 3166-1 numbers.
enum class QPCountry {
    ETC = -1,
    Afghanistan = 4,
    AlandIslands = 248,
    Albania = 8,
    Algeria = 12,
    AmericanSamoa = 16,
    Andorra = 20,
    Angola = 24,
    Anguilla = 660,
    Antarctica = 10,
    AntiguaandBarbuda = 28,
    Argentina = 32,
    Armenia = 51,
    Aruba = 533,
    Australia = 36,
    Austria = 40,
    Azerbaijan = 31,
    Bahamas = 44,
    Bahrain = 48,
    Bangladesh = 50,
    Barbados = 52,
    Belarus = 112,
    Belgium = 56,
    Belize = 84,
    Benin = 204,
    Bermuda = 60,
    Bhutan = 64,
    Bolivia = 68,
    BonaireSintEustatiusandSaba = 535,
    BosniaandHerzegovina = 70,
    Botswana = 72,
    BouvetIsland = 74,
    Brazil = 76,
    BritishIndianOceanTerritory = 86,
    BruneiDarussalam = 96,
    Bulgaria = 100,
    BurkinaFaso = 854,
    Burundi = 108,
    CaboVerde = 132,
    Cambodia = 116,
    Cameroon = 120,
    Canada = 124,
    CaymanIslands = 136,
    CentralAfricanRepublic = 140,
    Chad = 148,
    Chile = 152,
    China = 156,
    ChristmasIsland = 162,
    CocosIslands = 166,
    Colombia = 170,
    Comoros = 174,
    Congo = 178,
    DemocraticRepublicoftheCongo = 180,
    CookIslands = 184,
    CostaRica = 188,
    IvoryCoast = 384,
    Croatia = 191,
    Cuba = 192,
    Curacao = 531,
    Cyprus = 196,
    Czechia = 203,
    Denmark = 208,
    Djibouti = 262,
    Dominica = 212,
    DominicanRepublic = 214,
    Ecuador = 218,
    Egypt = 818,
    ElSalvador = 222,
    EquatorialGuinea = 226,
    Eritrea = 232,
    Estonia = 233,
    Ethiopia = 231,
    FalklandIslands = 238,
    FaroeIslands = 234,
    Fiji = 242,
    Finland = 246,
    France = 250,
    FrenchGuiana = 254,
    FrenchPolynesia = 258,
    FrenchSouthernTerritories = 260,
    Gabon = 266,
    Gambia = 270,
    Georgia = 268,
    Germany = 276,
    Ghana = 288,
    Gibraltar = 292,
    Greece = 300,
    Greenland = 304,
    Grenada = 308,
    Guadeloupe = 312,
    Guam = 316,
    Guatemala = 320,
    Guernsey = 831,
    Guinea = 324,
    GuineaBissau = 624,
    Guyana = 328,
    Haiti = 332,
    HeardIslandandMcDonaldIslands = 334,
    HolySee = 336,
    Honduras = 340,
    HongKong = 344,
    Hungary = 348,
    Iceland = 352,
    India = 356,
    Indonesia = 360,
    Iran = 364,
    Iraq = 368,
    Ireland = 372,
    IsleofMan = 833,
    Israel = 376,
    Italy = 380,
    Jamaica = 388,
    Japan = 392,
    Jersey = 832,
    Jordan = 400,
    Kazakhstan = 398,
    Kenya = 404,
    Kiribati = 296,
    NorthKorea = 408,
    Korea = 410,
    Kuwait = 414,
    Kyrgyzstan = 417,
    Laos = 418,
    Latvia = 428,
    Lebanon = 422,
    Lesotho = 426,
    Liberia = 430,
    Libya = 434,
    Liechtenstein = 438,
    Lithuania = 440,
    Luxembourg = 442,
    Macao = 446,
    Macedonia = 807,
    Madagascar = 450,
    Malawi = 454,
    Malaysia = 458,
    Maldives = 462,
    Mali = 466,
    Malta = 470,
    MarshallIslands = 584,
    Martinique = 474,
    Mauritania = 478,
    Mauritius = 480,
    Mayotte = 175,
    Mexico = 484,
    Micronesia = 583,
    Moldova = 498,
    Monaco = 492,
    Mongolia = 496,
    Montenegro = 499,
    Montserrat = 500,
    Morocco = 504,
    Mozambique = 508,
    Myanmar = 104,
    Namibia = 516,
    Nauru = 520,
    Nepal = 524,
    Netherlands = 528,
    NewCaledonia = 540,
    NewZealand = 554,
    Nicaragua = 558,
    Niger = 562,
    Nigeria = 566,
    Niue = 570,
    NorfolkIsland = 574,
    NorthernMarianaIslands = 580,
    Norway = 578,
    Oman = 512,
    Pakistan = 586,
    Palau = 585,
    PalestineStateof = 275,
    Panama = 591,
    PapuaNewGuinea = 598,
    Paraguay = 600,
    Peru = 604,
    Philippines = 608,
    Pitcairn = 612,
    Poland = 616,
    Portugal = 620,
    PuertoRico = 630,
    Qatar = 634,
    Reunion = 638,
    Romania = 642,
    Russia = 643,
    Rwanda = 646,
    StBarts = 652,
    SaintHelenaAscensionandTristandaCunha = 654,
    SaintKittsandNevis = 659,
    SaintLucia = 662,
    SaintMartin = 663,
    SaintPierreandMiquelon = 666,
    SaintVincentandtheGrenadines = 670,
    Samoa = 882,
    SanMarino = 674,
    SaoTomeandPrincipe = 678,
    SaudiArabia = 682,
    Senegal = 686,
    Serbia = 688,
    Seychelles = 690,
    SierraLeone = 694,
    Singapore = 702,
    SintMaarten = 534,
    Slovakia = 703,
    Slovenia = 705,
    SolomonIslands = 90,
    Somalia = 706,
    SouthAfrica = 710,
    SouthGeorgiaandtheSouthSandwichIslands = 239,
    SouthSudan = 728,
    Spain = 724,
    SriLanka = 144,
    Sudan = 729,
    Suriname = 740,
    SvalbardandJanMayen = 744,
    Swaziland = 748,
    Sweden = 752,
    Switzerland = 756,
    SyrianArabRepublic = 760,
    Taiwan = 158,
    Tajikistan = 762,
    Tanzania = 834,
    Thailand = 764,
    TimorLeste = 626,
    Togo = 768,
    Tokelau = 772,
    Tonga = 776,
    TrinidadandTobago = 780,
    Tunisia = 788,
    Turkey = 792,
    Turkmenistan = 795,
    TurksandCaicosIslands = 796,
    Tuvalu = 798,
    Uganda = 800,
    Ukraine = 804,
    UnitedArabEmirates = 784,
    UnitedKingdomofGreatBritainandNorthernIreland = 826,
    UnitedStatesMinorOutlyingIslands = 581,
    UnitedStatesofAmerica = 840,
    Uruguay = 858,
    Uzbekistan = 860,
    Vanuatu = 548,
    Venezuela = 862,
    VietNam = 704,
    BritishVirginIslands = 92,
    UnitedStatesVirginIslands = 850,
    WallisandFutuna = 876,
    WesternSahara = 732,
    Yemen = 887,
    Zambia = 894,
    Zimbabwe = 716,
};

enum class QPLocale {
    ETC = -1,
    EN_AU = 0,
    MS_BN,
    ZH_CN,
    EN_GU,
    CH_GU,
    EN_HK,
    ZH_HK,
    ID_ID,
    JA_JP,
    KO_KR,
    EN_MO,
    PT_MO,
    ZH_MO,
    MS_MY,
    MN_MN,
    EN_NZ,
    MI_NZ,
    EN_PH,
    TL_PH,
    MS_SG,
    EN_SG,
    ZH_SG,
    SI_LK,
    TA_LK,
    EN_LK,
    ZH_TW,
    TH_TH,
    VI_VN,
    SQ_AL,
    NL_BE,
    FR_BE,
    DE_BE,
    EL_CY,
    TR_CY,
    CS_CZ,
    DA_DK,
    DE_DE,
    ES_ES,
    FR_FR,
    IS_IS,
    GA_IE,
    IT_IT,
    DE_LI,
    DE_LU,
    FR_LU,
    LB_LU,
    MK_MK,
    HU_HU,
    MT_MT,
    EN_MT,
    IT_MT,
    RO_MD,
    SR_ME,
    NL_NL,
    NO_NO,
    DE_AT,
    PL_PL,
    PT_PT,
    RU_RU,
    DE_CH,
    FR_CH,
    IT_CH,
    FI_FI,
    SV_FI,
    SV_SE,
    TR_TR,
    EN_GB,
    EN_AI,
    EN_AG,
    ET_AR,
    EN_BB,
    EN_BZ,
    EN_BM,
    ET_BO,
    PT_BR,
    EN_VG,
    EN_KY,
    ET_CL,
    ET_CO,
    ET_CR,
    EN_DM,
    ET_DO,
    ET_EC,
    ET_SV,
    EN_GD,
    ET_GT,
    EN_GY,
    HI_GY,
    UR_GY,
    ET_HN,
    EN_JM,
    ET_MX,
    EN_MS,
    ET_NI,
    ET_PA,
    ET_PY,
    GN_PY,
    AY_PE,
    ET_PE,
    QY_PE,
    EN_KN,
    EN_LC,
    EN_VC,
    FR_VC,
    NL_SR,
    EN_BS,
    EN_TT,
    EN_TC,
    ET_UY,
    ET_VE,
    EN_CA,
    FR_CA,
    EN_PR,
    ET_PR,
    EN_US,
    HY_AM,
    AR_BH,
    EN_BW,
    EN_CM,
    FR_CM,
    FR_CI,
    AR_EG,
    PT_GW,
    FR_GN,
    ET_GQ,
    FR_GQ,
    HI_IN,
    EN_IN,
    HE_IL,
    AR_IL,
    AR_JO,
    EN_KE,
    AR_KW,
    AR_LB,
    FR_MG,
    MG_MG,
    FR_ML,
    AR_MA,
    EN_MU,
    PT_MZ,
    FR_NE,
    EN_NG,
    AR_OM,
    AR_QA,
    FR_CF,
    SG_CF,
    AR_SA,
    FR_SN,
    AF_ZA,
    EN_ZA,
    ZU_ZA,
    AR_TN,
    AR_AE,
};
REFLECTED_ENUM(QPLocale)

// Names of Android's runtime permissions.
namespace Permission {
constexpr const char* READ_CALENDAR = "android.permission.READ_CALENDAR";
constexpr const char* WRITE_CALENDAR = "android.permission.WRITE_CALENDAR";
constexpr const char* CAMERA = "android.permission-group.CAMERA";
constexpr const char* READ_CONTACTS = "android.permission.READ_CONTACTS";
constexpr const char* WRITE_CONTACTS = "android.permission.WRITE_CONTACTS";
constexpr const char* GET_ACCOUNTS = "android.permission.GET_ACCOUNTS";
constexpr const char* ACCESS_FINE_LOCATION = "android.permission.ACCESS_FINE_LOCATION";
constexpr const char* ACCESS_COARSE_LOCATION = "android.permission.ACCESS_COARSE_LOCATION";
constexpr const char* RECORD_AUDIO = "android.permission.RECORD_AUDIO";
constexpr const char* READ_PHONE_STATE = "android.permission.READ_PHONE_STATE";
constexpr const char* CALL_PHONE = "android.permission.CALL_PHONE";
constexpr const char* READ_CALL_LOG = "android.permission.READ_CALL_LOG";
constexpr const char* WRITE_CALL_LOG = "android.permission.WRITE_CALL_LOG";
constexpr const char* ADD_VOICEMAIL = "com.android.voicemail.permission.ADD_VOICEMAIL";
constexpr const char* USE_SIP = "android.permission.USE_SIP";
constexpr const char* PROCESS_OUTGOING_CALLS = "android.permission.PROCESS_OUTGOING_CALLS";
constexpr const char* BODY_SENSORS = "android.permission.BODY_SENSORS";
constexpr const char* SEND_SMS = "android.permission.SEND_SMS";
constexpr const char* RECEIVE_SMS = "android.permission.RECEIVE_SMS";
constexpr const char* READ_SMS = "android.permission.READ_SMS";
constexpr const char* RECEIVE_WAP_PUSH = "android.permission.RECEIVE_WAP_PUSH";
constexpr const char* RECEIVE_MMS = "android.permission.RECEIVE_MMS";
constexpr const char* READ_EXTERNAL_STORAGE = "android.permission.READ_EXTERNAL_STORAGE";
constexpr const char* WRITE_EXTERNAL_STORAGE = "android.permission.WRITE_EXTERNAL_STORAGE";
constexpr int PERMISSION_GRANTED = 0;
constexpr int PERMISSION_DENIED = -1;
}

// App events that a social network knows, and what goes with them.
namespace QPFBAppEventName {
constexpr const char* Rated = "fb_mobile_rate";
constexpr const char* Purchased = "fb_mobile_purchase";
constexpr const char* InitiatedCheckout = "fb_mobile_initiated_checkout";
constexpr const char* Searched = "fb_mobile_search";
constexpr const char* ViewedContent = "fb_mobile_content_view";
constexpr const char* UnlockedAchievement = "fb_mobile_achievement_unlocked";
constexpr const char* SpentCredits = "fb_mobile_spent_credits";
constexpr const char* AddedPaymentInfo = "fb_mobile_add_payment_info";
constexpr const char* ActivatedApp = "fb_mobile_activate_app";
constexpr const char* AchievedLevel = "fb_mobile_level_achieved";
constexpr const char* AddedToCart = "fb_mobile_add_to_cart";
constexpr const char* CompletedTutorial = "fb_mobile_tutorial_completion";
constexpr const char* CompletedRegistration = "fb_mobile_complete_registration";
constexpr const char* AddedToWishlist = "fb_mobile_add_to_wishlist";
}
namespace QPFBAppEventParameterName {
constexpr const char* PaymentInfoAvailable = "fb_payment_info_available";
constexpr const char* NumItems = "fb_num_items";
constexpr const char* RegistrationMethod = "fb_registration_method";
constexpr const char* Success = "fb_success";
constexpr const char* SearchString = "fb_search_string";
constexpr const char* MaxRatingValue = "fb_max_rating_value";
constexpr const char* ContentType = "fb_content_type";
constexpr const char* ContentID = "fb_content_id";
constexpr const char* Currency = "fb_currency";
constexpr const char* Level = "fb_level";
constexpr const char* Description = "fb_description";
}

// Which scores a leaderboard compares.
namespace QPLeaderboardVariant {
constexpr int COLLECTION_PUBLIC = 0, COLLECTION_SOCIAL = 1;
constexpr int TIME_SPAN_DAILY = 0, TIME_SPAN_WEEKLY = 1, TIME_SPAN_ALL_TIME = 2;
}

namespace ZimVersion {
constexpr const char* VERSION = "1.1.45";  // of the kit that this was written against
}
