#pragma once

#include <string>

// The player's account with the publisher.
struct ZimLoginHelper {
    std::string QPSN;   // serial number
    std::string QPA;    // account id
    std::string Token;  // proves the login; never shown
};

// What the publisher's account kit knows.
class ZimAPI {
public:
    static ZimLoginHelper& Login() {
        static ZimLoginHelper login;
        return login;
    }
    static std::string GetCountryLetterCode() { return "US"; }  // outside phones the kit knows no country
};
