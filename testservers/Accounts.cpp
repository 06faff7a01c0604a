/*
 * Signs players in and hands out the accounts they play with. A sign-in turns a device, or a name
 * and password, into a token that _owners maps to an account id. OwnerOf reads the id back, and Of
 * takes it and loads that account's document on first use. With searches just the accounts that Of
 * has loaded. Changes stay in memory, and Leave drops the loaded account along with the token.
 */
#include "testservers/Accounts.h"

#include <algorithm>
#include <map>
#include <random>

#include "core/Json.h"
#include "engine/files/WholeFile.h"
#include "engine/text/Concat.h"
#include "engine/text/Hash128.h"
#include "testservers/World.h"

namespace TestServers {
namespace {

const std::string Everybody = "everybody";
// Whom clients play that take pictures: somebody who has lived here for a while, a neighbour of his, and two who have
// just been washed ashore.
const std::map<std::string, std::string> DeveloperDevices = {
    {"developer", Everybody}, {"neighbour", "neighbour"}, {"beginner", "beginner"}, {"friend", "friend"}};

struct Login {
    std::string Name;
    std::string Password;
    std::string Account;
    REFLECTED
};
REFLECT(Login, Name, Password, Account)

template <class T>
T Read(std::string_view document) {
    return Utils::Json::Read<T>(engine::ReadFile(World::FileOf(document)).value_or(std::string()), true);
}
}

std::string Accounts::SignInGuest(const std::string& device) {
    if (device.empty())
        return {};
    // The token is a hash of the device, so a device that comes back gets the same token and finds
    // its account again.
    const std::string token = engine::Concat("guest-", engine::Hash128::Of(device).Text());
    const auto developer = DeveloperDevices.find(device);
    _owners[token] = developer != DeveloperDevices.end()
                         ? developer->second
                         : engine::Concat("guest-", engine::Hash128::Of(token).Text().substr(0, 8));
    return token;
}

std::string Accounts::SignIn(const std::string& name, const std::string& password) {
    for (const Login& login : Read<std::vector<Login>>("/logins"))
        if (login.Name == name && login.Password == password) {
            const std::string token = engine::Concat("login-", std::random_device()(), std::random_device()());
            _owners[token] = login.Account;
            return token;
        }
    return {};
}

std::optional<std::string> Accounts::OwnerOf(const std::string& token) const {
    const auto found = _owners.find(token);
    return found == _owners.end() ? std::nullopt : std::optional(found->second);
}

void Accounts::Leave(const std::string& token) {
    if (const auto owner = OwnerOf(token))
        _accounts.erase(*owner);
    // The token goes last, since OwnerOf needs it to find the account.
    _owners.erase(token);
}

Accounts::Account& Accounts::Of(const std::string& owner) {
    const std::string& id = owner.empty() ? Everybody : owner;
    const auto known = _accounts.find(id);
    if (known != _accounts.end())
        return known->second;
    const std::string own = engine::Concat("/accounts/", id);
    // An id without a document starts from the newcomer's, but is kept under its own id, so
    // changes to one do not reach the others.
    return _accounts[id] = Read<Account>(exists(World::FileOf(own)) ? own : "/accounts/newcomer");
}

Accounts::Account* Accounts::With(const std::string& playerId) {
    for (auto& [id, account] : _accounts)
        if (std::ranges::count(account.Players, playerId, &Clusters::PlayerInfo::PlayerEntityId))
            return &account;
    return nullptr;
}
}
