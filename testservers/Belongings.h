#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <set>
#include <string>
#include <vector>

#include "messages/items/Equipment.h"
#include "messages/items/Inventory.h"

namespace Messages {
struct PlayerDisplay;
struct RewardInfo;
}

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
        std::set<std::string> Motions;        // those that were bought
        std::map<std::string, Items> OfPets;  // what his pets carry, by pet
    };
    static constexpr int BagSize = 120, PetBagSize = 20;

    Belongings();
    ~Belongings();

    Player& Of(const Session& session);  // he begins with some things
    Player& Of(const std::string& playerId);
    Messages::Item Make(const std::string& prototype, int level = 1);
    bool HasTag(const std::string& prototype, const std::string& tag, int level) const;

    int AttackOf(const std::string& playerId);              // with what he holds
    int DefenseOf(const std::string& playerId);             // with what he wears
    std::string AttackTypeOf(const std::string& playerId);  // of his weapon; empty for bare hands
    // Puts what he wears and holds over his own clothes.
    void Dress(const std::string& playerId, bool isMale, Messages::PlayerDisplay& display);

    void Give(Session& session, Items items);
    Items Take(Session& session, const Ids& ids);  // what he does not have is left out
    int CountUnstable(const Session& session);     // what vanishes when he leaves the island, his pets' things too
    void LoseUnstable(Session& session);
    void Change(Session& session, const Items& changed, const Ids& removed);
    std::function<void(Session&)> ClothesChanged = [](Session&) {};  // he wears something else, or in another colour
    std::function<std::vector<std::string>(const Session&)> TagsNeeded = [](const Session&) {
        return std::vector<std::string>();
    };                                  // of things that he needs for a mission
    void TellNeeded(Session& session);  // when that has changed
    void SendBag(Session& session);
    void SendInfos(Session& session);

    // He has used one of his things: it wears out, and breaks in the end.
    void Use(Session& session, const std::string& itemId);

    // Money that was paid for is spent first. False, and nothing happens, when there is not enough.
    bool Pay(Session& session, Shared::Economy::Currency currency, std::int64_t amount);
    // The same, and he is told why.
    bool Charge(Session& session, Shared::Economy::Currency currency, std::int64_t amount, std::uint32_t request);
    void Earn(Session& session, Shared::Economy::Currency currency, std::int64_t amount);
    void SendWallet(Session& session);
    void Receive(Session& session, const Messages::RewardInfo& reward);  // the things and the money in it

    // False, and he is told, when his bag has no room for something of that size.
    bool HasRoom(Session& session, std::uint32_t request, int size = 1);

    static Items Remove(Items& from, const Ids& ids);
    static void Reorder(Items& items, const Ids& order);    // brings the named ones to the front
    static int SizeOf(const Items& items, const Ids& ids);  // of those
    static int SizeOf(const Items& items);
    static int LevelOf(const Items& materials);  // of what is made of them
    static void SetDurability(Messages::Item& item, float left, float most = 100);

private:
    struct Data;

    Ids NeededOf(const Session& session, const Items& items) const;
    Messages::InventoryInfos InfosOf(const Session& session);
    const Messages::Performance* WeaponOf(const std::string& playerId);  // null for bare hands
    void Arm(const std::string& playerId, Messages::PlayerDisplay& display);
    static bool RenewWorn(Player& player, const Items& changed, const Ids& removed);  // whether he looks different now

    const std::unique_ptr<const Data> _data;
    std::map<std::string, Player> _players;  // by id
    int _made = 0;
};
}
