#pragma once

#include <map>
#include <memory>
#include <set>
#include <string>
#include <vector>

#include "messages/items/Equipment.h"
#include "messages/items/Inventory.h"

namespace TestServers {

class Session;

// What the players have: their things and their money. Rules give and take here, and the players are told.
class Belongings {
public:
    using Ids = std::vector<std::string>;
    using Items = std::vector<Messages::Item>;

    struct Player {
        Items Bag;
        std::set<std::string> Locked;
        Messages::Wallet Wallet;
        Messages::Equipments Worn;
        std::set<std::string> Motions;  // those that were bought
    };
    static constexpr int BagSize = 120;

    Belongings();
    ~Belongings();

    Player& Of(const Session& session);                 // somebody unknown has a bag full of things
    void BeginWithLittle(const std::string& playerId);  // unless he is known
    Player& Of(const std::string& playerId);
    Messages::Item Make(const std::string& prototype, int level = 1);

    void Give(Session& session, Items items);
    Items Take(Session& session, const Ids& ids);  // what he does not have is left out
    void Change(Session& session, const Items& changed, const Ids& removed);
    void SendBag(Session& session);
    void SendInfos(Session& session);

    // Money that was paid for is spent first. False, and nothing happens, when there is not enough.
    bool Pay(Session& session, Shared::Economy::Currency currency, std::int64_t amount);
    void Earn(Session& session, Shared::Economy::Currency currency, std::int64_t amount);
    void SendWallet(Session& session);

    static Items Remove(Items& from, const Ids& ids);
    static int SizeOf(const Items& items);

private:
    struct Data;

    const std::unique_ptr<const Data> _data;
    std::map<std::string, Player> _players;  // by id
    int _made = 0;
};
}
