#pragma once

#include <map>
#include <optional>
#include <string>

#include "login/Clusters.h"

namespace TestServers {

// Who may play, and with which characters. Guests are known by their device; the others stand in the world's document
// "logins", with the account that belongs to each. Changes hold until the servers end.
class Accounts {
public:
    using Account = Clusters::AccountDocument;

    // What a login proves later; empty for a wrong one.
    std::string SignInGuest(const std::string& device);
    std::string SignIn(const std::string& name, const std::string& password);
    std::optional<std::string> OwnerOf(const std::string& token) const;  // the account's serial number
    void Leave(const std::string& token);

    Account& Of(const std::string& owner);       // one without a document has no character yet
    Account* With(const std::string& playerId);  // the one that he is played with; null when nobody has looked at it

private:
    std::map<std::string, std::string> _owners;  // by token
    std::map<std::string, Account> _accounts;
};
}
