#include "accountkit/ZimAPI.h"

#include <map>

#include "accountkit/ZimSNSConnector.h"
#include "engine/app/Platform.h"
#include "text/LocalizeSystem.h"

namespace {
// Waits for what players say to Android's questions.
class PermissionRequests : public IQPRuntimePermissionListener {
public:
    void Ask(std::string_view permission, std::string_view rationale, std::function<void(bool)> callback) {
        constexpr int HighestCode = 99;
        _lastCode = _lastCode % HighestCode + 1;
        if (callback)
            _callbacks[_lastCode] = std::move(callback);
        QPAccount::Instance().RequestPermissions({std::string(permission)}, _lastCode, rationale, this);
    }

    void OnRequestPermissionsResult(int requestCode, const std::vector<std::string>&,
                                    const std::vector<int>& grantResults) override {
        const auto waiting = _callbacks.extract(requestCode);
        if (!waiting.empty())
            waiting.mapped()(!grantResults.empty() && grantResults.front() == Permission::PERMISSION_GRANTED);
    }

private:
    std::map<int, std::function<void(bool)>> _callbacks;
    int _lastCode = 0;
};
}

ZimLoginHelper& ZimAPI::Login() {
    static ZimLoginHelper login;
    return login;
}

ZimSNSConnector& ZimAPI::SnsConnector() {
    static ZimSNSConnector connector;
    return connector;
}

void ZimAPI::RequestAndroidPermission(std::string_view permission, std::string_view rationale,
                                      std::function<void(bool)> callback) {
    if (engine::Platform::Current().Is == engine::Platform::Kind::Android) {
        static PermissionRequests requests;
        requests.Ask(permission, rationale, std::move(callback));
    } else if (callback) {
        callback(true);
    }
}

std::vector<std::pair<std::string, std::string>> ZimAPI::BuildSessionForm() {
    const ZimLoginHelper& login = Login();
    std::vector<std::pair<std::string, std::string>> form{{"account_id", login.QPSN},
                                                          {"account_provider", "zim"},
                                                          {"token", login.Token},
                                                          {"locale", LocalizeSystem::Locale}};
    switch (engine::Platform::Current().Is) {
        case engine::Platform::Kind::Android:
            form.emplace_back("app_market", "GooglePlayStore");
            break;
        case engine::Platform::Kind::Ios:
            form.emplace_back("app_market", "AppleAppStore");
            break;
        case engine::Platform::Kind::Desktop:
            break;
    }
    form.emplace_back("country", GetCountryLetterCode());
    return form;
}
