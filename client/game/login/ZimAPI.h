#pragma once

#include <functional>
#include <string>
#include <string_view>

#include "login/accountkit/ZimLoginHelper.h"

class ZimSNSConnector;

// What the game asks of the publisher's account kit. It lives as long as the program.
class ZimAPI {
public:
    static ZimLoginHelper& Login();
    static ZimSNSConnector& SnsConnector();
    static QPCountry GetCountry() { return QPAccount::Instance().getCountry(); }
    static std::string GetCountryLetterCode() { return QPAccount::Instance().GetCountryLetterCode(); }

    // May the game do that on this device? Only Android asks the player, through the account kit.
    static void RequestAndroidPermission(std::string_view permission, std::string_view rationale,
                                         std::function<void(bool isGranted)> callback);
};
