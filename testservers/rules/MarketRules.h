#pragma once

#include <map>
#include <set>
#include <string>
#include <vector>

#include "gamedata/Prototypes.h"
#include "messages/items/Products.h"
#include "testservers/rules/Rules.h"

namespace TestServers {

class GameServer;

// The island market. The inhabitants sell all sorts of things, change their prices now and then, and buy what players
// offer when it is not too dear.
class MarketRules : public Rules {
public:
    explicit MarketRules(GameServer& server);

    void OnEnter(Session& session) override;
    void OnPoll() override;
    // "list products": a line for each that is on offer, the player's own first. "expire product 2 60": the third of
    // them has a minute left.
    bool OnCheat(Session& session, const std::vector<std::string>& words, std::uint32_t request) override;

private:
    using State = Shared::Market::ProductState;
    struct Listing {
        Messages::Product Product;
        std::string Seller;
        std::string Buyer;
        std::int64_t Worth = 0;  // what inhabitants think that it is worth
        double SellsAt = 0;      // when one of them comes by
    };

    Listing& Add(const std::string& seller, Messages::Item item, std::int64_t price, double listedAt, double duration);
    void OfferThings();
    void BeginHistory(const std::string& playerId);
    Listing* Find(const std::string& id);
    std::vector<Listing*> Offers(const std::string& playerId);
    const Yaml::Prototype* PrototypeOf(const Messages::Item& item) const;
    std::int64_t WorthOf(const Messages::Item& item) const;
    bool IsSearched(const Messages::SearchProducts& search, const Listing& listing) const;
    template <class Test>
    Messages::Products Page(Test test, const std::optional<Messages::SortCondition>& sort, int skip) const;

    void AnswerLists();
    void AnswerFavorites();
    void AnswerSellers();
    void AnswerBuyers();
    void Expire(Listing& listing);
    void Sold(Listing& listing, const std::string& buyer);
    void Collect(Session& session, const std::vector<Listing*>& listings);
    bool HasPayments(const std::string& playerId) const;

    GameServer& _server;
    const Yaml::PrototypeYaml _prototypes;
    std::vector<Listing> _listings;
    std::map<std::string, std::set<std::string>> _favorites;  // by player
    std::set<std::string> _known;                             // players who have been here
    int _listed = 0;
    double _nextChangeAt = 0;
};
}
