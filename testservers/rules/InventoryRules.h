#pragma once

#include <map>
#include <string>
#include <vector>

#include "testservers/Belongings.h"
#include "testservers/rules/Rules.h"

namespace TestServers {

class GameServer;

// What players do with their things: keep them in chests, warehouses and the bags of pets, throw them away, lock, use
// and wear them.
class InventoryRules : public Rules {
public:
    explicit InventoryRules(GameServer& server);

    void OnEnter(Session& session) override;
    void OnTouch(Session& session, const Messages::Touch& touch, Messages::Touched& touched) override;
    bool OnCheat(Session& session, const std::vector<std::string>& words, std::uint32_t request) override;

private:
    using Items = Belongings::Items;
    using Sections = std::vector<std::pair<std::string, Items>>;

    Items& ChestOf(const std::string& owner);  // a new one has something in it
    Sections& WarehouseOf(const std::string& owner);
    static Items* SectionOf(Sections& sections, const std::string& name);

    bool PutIn(Session& session, Items& chest, int capacity, const Belongings::Ids& ids);
    void TakeOut(Session& session, Items& chest, const Belongings::Ids& ids);
    void Equip(Session& session, const Messages::Equip& request);
    void TellClothes(Session& session);
    void AnswerChests();
    void AnswerWarehouses();
    void AnswerUse();
    void AnswerClothes();

    GameServer& _server;
    std::map<std::string, Items> _chests;  // by their entity's id
    std::map<std::string, Sections> _warehouses;
    std::map<std::string, double> _fedUntil;  // by player
};
}
