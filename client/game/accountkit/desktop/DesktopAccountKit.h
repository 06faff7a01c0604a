#pragma once

#include <filesystem>
#include <functional>
#include <string>
#include <string_view>

#include "accountkit/QPAccount.h"
#include "engine/types/Reflected.h"

// The account kit of desktops. Whoever starts the game for the first time is a guest of this device; he can sign in
// with an account of his own, sign out and come back.
class DesktopAccountKit : public IAccountKit, public engine::Referable {
public:
    explicit DesktopAccountKit(std::string serverUrl);

    void ExecuteMethod(std::string_view method, std::string_view args, std::string_view callId) override;

    // As the guest of which device the program plays instead of this one; then nothing is kept. For developers.
    static inline std::string BorrowedDevice;

    // What the device keeps of the account. Nobody else can read it.
    struct Account {
        std::string Device;  // a guest is known by it
        std::string Qpsn;
        std::string QpToken;
        std::string QpaCode;
        bool IsGuest = true;
        bool IsSignedOut = false;
        REFLECTED
    };

private:
    using Fields = std::vector<std::pair<std::string, std::string>>;

    void Load();
    void Save() const;
    void SignIn(std::string_view path, Fields fields, QPRequestTypeTag tag, std::string callId,
                std::function<void(int errorCode)> otherwise = {});
    void SignInAsGuest(QPRequestTypeTag tag, std::string callId);
    void ShowDialog(std::string callId, bool isMenu);
    void Unregister(const std::string& callId);
    void SignOut();
    void Answer(QPRequestTypeTag tag, int errorCode, const std::string& callId, std::string_view more = {}) const;

    const std::string _serverUrl;
    Account _account;
};

// Stands in the title scene and says where accounts are kept.
class DesktopAccountServer : public engine::Component {
public:
    void OnCreate() override;
    REFLECTED_COMPONENT(DesktopAccountServer)

private:
    std::string _url;
};
