#pragma once

#include <cstdint>
#include <string_view>

#include "engine/types/Reflected.h"

namespace InteractionData {

// The verbs: all that a player can do with something. The game server names them by these numbers.
enum class Interaction {
    Invalid = -1,
    None = 0,
    Attack = 1,
    BuildArtifact = 101,
    DestructArtifact = 103,
    RepairArtifact = 108,
    CompleteArtifact = 110,
    AddOnManage = 111,
    HelpPostprocess = 112,
    GetTimeline = 113,
    Capsulate = 114,
    RepairArtifactImmediately = 115,
    EstateLicense = 201,
    ExtendEstate = 202,
    SailingRegisterRoute = 301,
    SailingExplore = 302,
    SailingRoutes = 303,
    SailingTravel = 304,
    SailingWithdraw = 305,
    CloseGate = 402,
    OpenGate = 403,
    Inventory = 404,
    OpenTrap = 405,
    OpenWorkbench = 406,
    Rest = 407,
    ScribbleText = 408,
    ScribbleDrawing = 409,
    SetAsHome = 410,
    SetAsBase = 411,
    Take = 412,
    UseKiosk = 413,
    UseWarehouse = 415,
    Research = 416,
    BrokenInventory = 417,
    Wash = 418,
    Craft = 501,
    Resurrect = 503,
    Revive = 504,
    SetReviveReward = 505,
    Collect = 506,
    InviteToClan = 507,
    Plant = 508,
    Fertilize = 509,
    Watering = 510,
    Uproot = 511,
    Fire = 512,
    Extinguish = 513,
    Cage = 514,
    Warp = 515,
    WarpBack = 516,
    InviteIntoParty = 517,
    CreateClan = 518,
    Dye = 519,
    GrowRapidly = 520,
    ReadPinboard = 521,
    Trough = 522,
    OnePunch = 524,
    ViewPunchRanking = 525,
    RideBalloon = 526,
    Bleach = 527,
    NameArtifact = 528,
    RenameArtifact = 529,
    ChargeEffect = 530,
    TakeEffect = 531,
    AcceptMission = 601,
    CancelMission = 602,
    CancelAllMissions = 603,
    ReviveAtWarphole = 605,
    Invest = 608,
    ReportFactionProp = 611,
    DeliveryChlorophylForum = 612,
    DeliveryChamberOfPioneer = 613,
    DeliveryTheFirm = 614,
    DeliveryTheCommittee = 615,
    DeliveryLama = 616,
    DeliveryRescueTf = 617,
    WarpCargoToPrivate = 650,
    WarpCargoToClan = 651,
    ActivateCargoReceiver = 652,
    TaxToClanFund = 653,
    SetTaxPercentage = 654,
    GetCargoItems = 655,
    StartToOccupyCargoWarphole = 656,
    GetProfile = 701,
    Whisper = 702,
    SendReport = 801,
    Mount = 901,
    Dismount = 902,
    OpenPetInven = 903,
    Feeding = 904,
    ReturnPet = 905,
    RenamePet = 906,
    ResurrectPet = 907,
    MountVehicle = 910,
    DismountVehicle = 911,
    AddProjectileToVehicle = 912,
    BuildTutorialBoat = 10101,
    ParticipateTutorialBoat = 10102,
    DepartTutorial = 10103,
    DepartTutorialAirballoon = 10104,
    RescueWithFood = 10201,
    RescueWithWater = 10202,
    RescueWithMedicine = 10203,
    RescueWithCpr = 10204,
    ConfirmIdentity = 10205,
    BreakDownRadio = 10206,
    SetAccess = 10207,
    Dash = 10208,
    DeclareWar = 10209,
    ClientSidePropAction = 10210,
    SkipPostprocess = 10211,
    PackArtifact = 10212,
    SearchWarphole = 10213,
    WarpToPort = 10214,
    WashBody = 10215,
    DrinkWater = 10216,
    InteractionArtifact = 10217,
    EstateMenu = 10218,
    ReviveAtCamp = 10219,
    Counterattack = 10220,
    SelectWaterContainer = 10221,
    DrawWater = 10222,
    MountAirBalloon = 10223,
    DismountAirBalloon = 10224,
    CaptureScreenShot = 10225,
    OpenPetMenu = 10226,
    GiveUpDistribution = 10227,
};
REFLECTED_ENUM(Interaction)

// How large a verb stands in the menu.
enum class MenuType { Normal, Small };

struct MenuAttribute {
    int Priority = 0;  // the highest comes first
    MenuType Type = MenuType::Normal;
};
const MenuAttribute& GetAttribute(Interaction verb);

// The order of menus: true when `a` comes before `b`.
bool IsBefore(Interaction a, Interaction b);

// The menu stays open after these.
bool IsKeepInteractionMenuAction(Interaction verb);
// They work from afar; for all others the player walks to the target first.
bool IsRangeInteractionMenuAction(Interaction verb);
// The player does them without getting off his mount.
bool IsRidableAction(Interaction verb);
// They are about the player's own mount or vehicle.
bool IsVehicleAction(Interaction verb);
// He keeps on walking.
bool IsMovingAction(Interaction verb);
}
