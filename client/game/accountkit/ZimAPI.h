#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "accountkit/ZimLoginHelper.h"

class ZimSNSConnector;

// What the game asks of the publisher's account kit. It lives as long as the program.
class ZimAPI {
public:
    static ZimLoginHelper& Login();
    static ZimSNSConnector& SnsConnector();
    static QPCountry GetCountry() { return QPAccount::Instance().getCountry(); }
    static std::string GetCountryLetterCode() { return QPAccount::Instance().GetCountryLetterCode(); }

    // What the gateway asks of who signs in: the account, the device's store, language and country.
    static std::vector<std::pair<std::string, std::string>> BuildSessionForm();

    // May the game do that on this device? Only Android asks the player, through the account kit.
    static void RequestAndroidPermission(std::string_view permission, std::string_view rationale,
                                         std::function<void(bool isGranted)> callback);
};
