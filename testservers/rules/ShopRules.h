#pragma once

#include <map>
#include <memory>
#include <string>
#include <vector>

#include "messages/items/Purchases.h"
#include "testservers/rules/Rules.h"

namespace Logic::Shop {
struct CommodityContents;
}
namespace Yaml {
struct Commodities;
struct Commodity;
}

namespace TestServers {

class GameServer;
class SurvivalRules;

// The shop sells what is in its catalogue. Gems, coins and mileage come at once; everything else waits in the purchases
// box until the player takes it out. What is in a random box is drawn when it is bought.
class ShopRules : public Rules {
public:
    ShopRules(GameServer& server, SurvivalRules& bodies);
    ~ShopRules() override;

private:
    struct Player {
        std::vector<Messages::Purchase> Box;
        std::map<std::string, int> Bought;  // how often, by commodity
    };

    const Yaml::Commodity* Find(const std::string& id) const;
    bool IsOnSale(const std::string& playerId, const std::string& id, const Yaml::Commodity& commodity);
    void AnswerCatalogue();
    void AnswerBuyers();
    void AnswerBox();
    void AnswerCoins();
    void Deliver(Session& session, const std::string& id, const Yaml::Commodity& commodity, std::uint32_t replyOf);
    void Draw(const Yaml::Commodity& box, std::vector<Messages::Purchase>& purchases);
    Messages::Purchase MakePurchase(const std::string& commodityId);
    bool TakeOut(Session& session, const Messages::Purchase& purchase, std::uint32_t request);

    GameServer& _server;
    SurvivalRules& _bodies;
    const std::unique_ptr<const Yaml::Commodities> _catalogue;
    std::map<std::string, Player> _players;  // by id
    int _made = 0;
    unsigned _luck = 20251;
};
}
