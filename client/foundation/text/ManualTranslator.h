#pragma once

#include <string>
#include <string_view>

namespace L10N {

// What the title screen says before the player's catalogue is there, and when it cannot be had.
class ManualTranslator {
public:
    static std::string_view LoadingUserInfo();
    static std::string_view CheckingGameData();
    static std::string_view NoCharacter();
    static std::string_view Loading();
    static std::string_view MaintainanceAndQuit();
    static std::string_view PermissionDenied();
    static std::string_view ZimFailed();
    static std::string_view DataLoadError();
    static std::string_view TouchTheScreen();
    static std::string_view ServerSelection();
    static std::string_view Confirm();
    static std::string Banned();

    static std::string SupportSite;  // where a player who was shut out can ask
};
}
