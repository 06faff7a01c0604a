#pragma once

#include <map>
#include <optional>
#include <string>
#include <vector>

#include "testservers/Belongings.h"
#include "testservers/Buildings.h"
#include "testservers/rules/Rules.h"

namespace TestServers {

class WarehouseRules;

// What players do with their things: keep them in chests and the bags of pets, throw them away, lock, use and wear
// them.
class InventoryRules : public Rules {
public:
    InventoryRules(GameServer& server, WarehouseRules& warehouses);

    void OnEnter(Session& session) override;
    void OnDepart(Session& session) override;
    void OnTouch(Session& session, const Messages::Touch& touch, Messages::Touched& touched) override;
    bool OnCheat(Session& session, const std::vector<std::string>& words, std::uint32_t request) override;

private:
    using Items = Belongings::Items;
    struct Store {
        std::string Id;
        Items* Things = nullptr;  // null for a chest or a pet that is gone
        int Size = 0;
        Buildings::Building* Building = nullptr;  // null for the bag of a pet
    };

    Store ChestOf(const std::string& buildingId) const;
    Store BagOf(const Session& session, const std::string& petId) const;  // of his own pets only
    static Messages::Inventory ContentsOf(const Store& store);
    void Tell(Session& session, const Store& store, const Items& added, const Belongings::Ids& removed);

    void PutIn(Session& session, const Store& store, const Belongings::Ids& ids, std::uint32_t request);
    void TakeOut(Session& session, const Store& store, const Belongings::Ids& ids, std::uint32_t request);
    void Dump(Session& session, const Store& store, const Belongings::Ids& ids, std::uint32_t request);
    std::optional<bool> MayFetchWork(const Session& session, const std::string& benchId,
                                     const Belongings::Ids& ids) const;
    bool FetchCrafted(Session& session, const std::string& bench, const Belongings::Ids& ids, std::uint32_t request);
    void Equip(Session& session, const Messages::Equip& request);
    void TellClothes(Session& session);
    void AnswerChests();
    void AnswerUse();
    void AnswerClothes();

    GameServer& _server;
    WarehouseRules& _warehouses;
    std::map<std::string, double> _wellsFillAt;           // by building
    std::map<std::string, double> _fedUntil, _eatsUntil;  // by player
};
}
