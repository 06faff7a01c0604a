#include "accountkit/ZimLoginHelper.h"

#include <utility>

#include <rapidjson/document.h>

#include "accountkit/PushNotification.h"
#include "core/AdvertisingKit.h"
#include "core/Json.h"
#include "core/Session.h"
#include "engine/app/Platform.h"
#include "engine/log/Guarded.h"
#include "engine/log/Log.h"
#include "engine/text/Concat.h"

using Utils::JsonTreeExtensions;
using Tag = QPRequestTypeTag;

namespace {
constexpr const char* BannerGroup = "1";

// What belongs to advertising never keeps a player out.
template <class Call>
void Guarded(Call call) {
    engine::Guarded("An advertising kit failed", call);
}

const rapidjson::Value& ContentOf(const QPResult& result) {
    static const rapidjson::Value none(rapidjson::kObjectType);
    const rapidjson::Value& root = result.resultJson.Root();
    const auto content = root.IsObject() ? root.FindMember("result") : rapidjson::Value::ConstMemberIterator();
    return root.IsObject() && content != root.MemberEnd() && content->value.IsObject() ? content->value : none;
}
}

std::string_view ZimAccountProviderUtility::ToAccountProviderString(QPRequestTypeTag tag) {
    switch (tag) {
        case Tag::QPRequestTypeLoginWithNaver:
            return "naver";
        case Tag::QPRequestTypeLoginWithTwitter:
            return "twitter";
        case Tag::QPRequestTypeLoginWithEmail:
            return "email";
        case Tag::QPRequestTypeLoginWithNaverChannel:
            return "naverchannel";
        case Tag::QPRequestTypeLoginWithKakao:
            return "kakao";
        case Tag::QPRequestTypeLoginWithGPlus:
            return "googleplus";
        case Tag::QPRequestTypeLoginWithFB:
            return "facebook";
        case Tag::QPRequestTypeLoginWithGuest:
            return "guest";
        case Tag::QPRequestTypeLoginWithOV:
            return "ov";
        case Tag::QPRequestTypeLogin:
            return "default";
        case Tag::QPRequestTypeLoginWithGameCenter:
            return "gamecenter";
        default:
            return "undefined error";
    }
}

ZimLoginHelper::ZimLoginHelper() {
    QPOptions options;
    options.setGoogleSignInInsteadOfGcidLogin(true);
    using enum QPLoginType;
    if (engine::Platform::Current().Is == engine::Platform::Kind::Ios)
        options.defaultLoginTypeList = {QPEnum::AsInt(QPLoginTypeGooglePlus), QPEnum::AsInt(QPLoginTypeFaceBook),
                                        QPEnum::AsInt(QPLoginTypeGuest)};
    else if (engine::Platform::Current().Is == engine::Platform::Kind::Android)
        options.defaultLoginTypeList = {QPEnum::AsInt(QPLOginTypeGameCenter), QPEnum::AsInt(QPLoginTypeFaceBook)};
    QPAccount::Instance().SetOptions(options);
}

void ZimLoginHelper::Login(std::function<void()> onSuccess, LoginFailedDelegate onFailure) {
    if (!QPAccount::Instance().HasKit())
        return onSuccess();
    _onLoginSuccess = std::move(onSuccess);
    _onLoginFailure = std::move(onFailure);
    if (_isZimEntered)
        return GetUserInfo();
    _prevLoginStep = LoginStep::TryEnterZim;
    QPAccount::Instance().EnterZim(this);
}

void ZimLoginHelper::OnResult(const QPResult& result) {
    switch (result.requestTag) {
        case Tag::QPRequestTypeLogout:
        case Tag::QPRequestTypeUnregisterSVC: {
            const bool isDone = result.errorCode == 0 || QPAccount::Instance().isAuthCrashError(result.errorCode);
            if (const auto answer = std::exchange(_logoutResult, nullptr))
                answer(isDone);
            return;
        }
        case Tag::QPRequestTypeGetUserInfo:
            return OnUserInfo(result);
        case Tag::QPRequestTypeEnterZim:
            return OnEntered(result);
        case Tag::QPRequestTypeGetSnsConnectionStatus:
            return OnSnsStatus(result);
        case Tag::QPRequestTypeGetFriends:
        case Tag::QPRequestTypeGetPushPolicy:
        case Tag::QPRequestTypeMigrationForGcid:
            return;
        default:
            if (ZimAccountProviderUtility::ToAccountProviderString(result.requestTag) != "undefined error")
                OnLogin(result);
    }
}

void ZimLoginHelper::OnEntered(const QPResult& result) {
    if (_prevLoginStep != LoginStep::TryEnterZim)
        return;
    Guarded([&] { QPAccount::Instance().ShowBanner(BannerGroup, this); });
    const int error = result.errorCode;
    if (error == 0) {
        _isZimEntered = true;
        return GetUserInfo();
    }
    if (AuthCrashFallbackToLogin(error))
        _isZimEntered = true;
    else
        HandleZimError(error);  // at the next attempt the service is entered again
}

void ZimLoginHelper::GetUserInfo() {
    _prevLoginStep = LoginStep::TryGetUserInfo;
    QPAccount::Instance().GetUserInfo(this);
}

void ZimLoginHelper::OnUserInfo(const QPResult& result) {
    if (_prevLoginStep != LoginStep::TryGetUserInfo)
        return UnexpectedCondition("an account that nobody asked for");
    if (result.errorCode == 0)
        return LoginSuccess(result);
    if (!AuthCrashFallbackToLogin(result.errorCode))
        HandleZimError(result.errorCode);
}

// The kit has lost the account: it signs in anew, the first time without asking how.
bool ZimLoginHelper::AuthCrashFallbackToLogin(int errorCode) {
    QPAccount& kit = QPAccount::Instance();
    if (!kit.isAuthCrashError(errorCode))
        return false;
    _prevLoginStep = LoginStep::TryLogin;
    if (std::exchange(_autoLoginAtFirst, false) && engine::Platform::Current().Is == engine::Platform::Kind::Android)
        kit.Login(QPLoginType::QPLOginTypeGameCenter, this);
    else
        kit.Login(this);
    return true;
}

void ZimLoginHelper::OnLogin(const QPResult& result) {
    if (_prevLoginStep != LoginStep::TryLogin)
        return UnexpectedCondition("a login that nobody asked for");
    if (result.errorCode == QPErrorCode::CODE_WITHDRAWAL_PROCESSING_BY_THE_USER)
        QPAccount::Instance().RecoverUser(this);
    if (result.errorCode == QPErrorCode::CODE_USING_QPSN_USER_NEED_RESOLVE)
        QPAccount::Instance().ResolveAlreadyLoginedUser(this);
    if (result.errorCode != 0)
        return HandleZimError(result.errorCode);
    PushNotification::Instance().PushInit();
    AdvertisingKit::SetUserCohortVariable(AdvertisingKit::CohortType::AccountProvider,
                                          ZimAccountProviderUtility::ToAccountProviderString(result.requestTag));
    GetUserInfo();
}

void ZimLoginHelper::LoginSuccess(const QPResult& result) {
    const rapidjson::Value& user = ContentOf(result);
    QPSN = JsonTreeExtensions::Get<std::string>(user, "qpsn");
    Token = JsonTreeExtensions::Get<std::string>(user, "qpToken");
    Session::AccountId = QPA = JsonTreeExtensions::Get<std::string>(user, "qpaCode");
    AdvertisingKit::SetUserId(QPA);
    AdvertisingKit::TrackingEvent("01. QPSN Init");
    QPAccount::Instance().getSnsConnectionStatus(this);
    LoginFinished();
}

void ZimLoginHelper::LoginFinished() {
    _autoLoginAtFirst = false;
    _onLoginFailure = nullptr;
    if (const auto succeed = std::exchange(_onLoginSuccess, nullptr))
        succeed();
}

void ZimLoginHelper::HandleZimError(int errorCode) {
    Guarded([&] { QPAccount::Instance().ShowBanner(BannerGroup, this); });
    ZimFailure(errorCode);
}

void ZimLoginHelper::UnexpectedCondition(std::string_view what) {
    engine::Log::Warning(engine::Concat("The account kit sent ", what));
    ZimFailure(0);
}

void ZimLoginHelper::ZimFailure(int errorCode) {
    _autoLoginAtFirst = false;
    _onLoginSuccess = nullptr;
    if (const auto fail = std::exchange(_onLoginFailure, nullptr))
        fail(errorCode);
}

void ZimLoginHelper::OnSnsStatus(const QPResult& result) {
    IsConnectFacebook = IsConnectGooglePlus = false;
    const rapidjson::Value& content = ContentOf(result);
    const auto list = content.FindMember("list");
    if (result.errorCode != 0 || list == content.MemberEnd() || !list->value.IsArray())
        return;
    for (const rapidjson::Value& network : list->value.GetArray()) {
        const auto name = JsonTreeExtensions::Get<std::string>(network, "name");
        const bool isConnected = JsonTreeExtensions::Get<int>(network, "isConnect") == 1;
        if (name == "facebook")
            IsConnectFacebook = isConnected;
        else if (name == "googleplus")
            IsConnectGooglePlus = isConnected;
    }
}

void ZimLoginHelper::ForgetAccount() {
    QPSN.clear();
    Token.clear();
    QPA.clear();
    Session::AccountId.clear();
}

void ZimLoginHelper::Logout(ResultDelegate onResult) {
    if (!QPAccount::Instance().HasKit()) {
        ForgetAccount();
        return onResult(true);
    }
    PreLogout(std::move(onResult));
    QPAccount::Instance().Logout(this);
}

// Who could not be signed out is who he was.
void ZimLoginHelper::PreLogout(ResultDelegate onResult) {
    _logoutResult = [this, onResult = std::move(onResult), qpsn = QPSN, token = Token, qpa = QPA](bool isDone) {
        if (!isDone) {
            QPSN = qpsn;
            Token = token;
            Session::AccountId = QPA = qpa;
        }
        if (onResult)
            onResult(isDone);
    };
    ForgetAccount();
}

void ZimLoginHelper::Leave(ResultDelegate onResult) {
    if (!QPAccount::Instance().HasKit()) {
        ForgetAccount();
        return onResult(true);
    }
    PreLogout(std::move(onResult));
    QPAccount::Instance().UnregisterService(this);
}
