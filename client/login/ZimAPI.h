#pragma once

#include <functional>
#include <string>
#include <string_view>

// The player's account with the publisher.
struct ZimLoginHelper {
    std::string QPSN;   // serial number
    std::string QPA;    // account id
    std::string Token;  // proves the login; never shown

    void Login(const std::function<void()>& onSuccess, const std::function<void(int errorCode)>& /*onFailure*/) {
        onSuccess();
    }
    void Logout(const std::function<void(bool isDone)>& onResult) { onResult(true); }
};

// What the publisher's account kit knows.
class ZimAPI {
public:
    static ZimLoginHelper& Login() {
        static ZimLoginHelper login;
        return login;
    }
    // May the game do that on this device? Only Android asks the player, through the account kit.
    static void RequestAndroidPermission(std::string_view /*permission*/, std::string_view /*rationale*/,
                                         const std::function<void(bool isGranted)>& callback) {
        callback(true);
    }
    static std::string GetCountryLetterCode() { return "US"; }  // outside phones the kit knows no country
};
