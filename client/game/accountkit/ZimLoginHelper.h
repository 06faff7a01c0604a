#pragma once

#include <functional>
#include <string>
#include <string_view>

#include "accountkit/QPAccount.h"

// Signs the player in with the publisher, and knows who is signed in.
class ZimLoginHelper : public IQPListener, public IQPBannerListener {
public:
    using ResultDelegate = std::function<void(bool isDone)>;
    using LoginFailedDelegate = std::function<void(int errorCode)>;

    ZimLoginHelper();

    // Empty while nobody is signed in, and where there is no account kit.
    std::string QPSN;   // the account's serial number
    std::string QPA;    // its id, which players read
    std::string Token;  // proves the login; never shown
    bool IsConnectFacebook = false;
    bool IsConnectGooglePlus = false;

    // One of the two is called. Without a kit the player is let in as nobody.
    void Login(std::function<void()> onSuccess, LoginFailedDelegate onFailure);
    void Logout(ResultDelegate onResult);
    void PreLogout(ResultDelegate onResult);          // the same, when the kit signs out by itself
    void Leave(ResultDelegate onResult);              // deletes the account
    void UnexpectedCondition(std::string_view what);  // ends the login that runs

    void OnResult(const QPResult& result) override;
    void OnBannerClick(const std::string&) override {}
    void OnBannerFailed(const QPResult&) override {}
    void OnBannerDismiss() override {}

private:
    enum class LoginStep { None, TryEnterZim, TryLogin, TryGetUserInfo };

    void OnEntered(const QPResult& result);
    void OnLogin(const QPResult& result);
    void OnUserInfo(const QPResult& result);
    void OnSnsStatus(const QPResult& result);
    void GetUserInfo();
    bool AuthCrashFallbackToLogin(int errorCode);
    void HandleZimError(int errorCode);
    void LoginSuccess(const QPResult& result);
    void ZimFailure(int errorCode);
    void LoginFinished();
    void ForgetAccount();

    bool _isZimEntered = false;
    bool _autoLoginAtFirst = true;  // the first sign-in does not ask how
    LoginStep _prevLoginStep = LoginStep::None;
    std::function<void()> _onLoginSuccess;
    LoginFailedDelegate _onLoginFailure;
    ResultDelegate _logoutResult;
};

struct ZimAccountProviderUtility {
    static std::string_view ToAccountProviderString(QPRequestTypeTag tag);
};
