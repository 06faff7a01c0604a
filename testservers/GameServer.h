#pragma once

#include <functional>
#include <map>
#include <memory>
#include <set>
#include <string>
#include <vector>

#include "core/Point2.h"
#include "engine/types/OrderedMap.h"
#include "login/Clusters.h"
#include "messages/entities/AppearPlayer.h"
#include "messages/entities/Movement.h"
#include "messages/entities/PlayerDisplay.h"
#include "messages/items/Workbench.h"
#include "messages/world/Options.h"
#include "messages/world/Region.h"
#include "testservers/Character.h"
#include "testservers/MessageServer.h"

namespace Messages {
struct AppearPlayer;
struct Item;
struct Touch;
struct Touched;
}

struct TimelineLogJson;

namespace TestServers {

class Belongings;
class Buildings;
class Chronicle;
class Island;
class Rules;
class SurvivalRules;
class Society;
class Tribes;

constexpr double Day = 86'400;  // in seconds

// Lets every player in, tells the time and puts him on the island. What else it does stands in rules/, feature by
// feature.
class GameServer : public MessageServer {
public:
    static constexpr const char* HomeId = "home";
    static constexpr const char* FirstIslandId = "first_beach";  // where the sea leaves newcomers
    static constexpr const char* SecondIslandId = "safe_cove";   // from where they fly home

    explicit GameServer(int port = 0);
    ~GameServer();

    void Poll();
    bool OfferCheat(Session& session, const std::vector<std::string>& words, std::uint32_t request);
    bool OfferThings(Session& session, const std::string& owner, const std::vector<std::string>& itemIds);
    bool FetchThings(Session& session, const std::string& owner, const std::vector<std::string>& itemIds);
    bool UseThing(Session& session, const Messages::Item& item);
    void TellChunk(Session& session, const Point2& chunk);  // to all rules: a player has come there
    void Describe(Session& session, const Messages::Touch& touch, Messages::Touched& touched);  // by all rules
    void Did(Session& session, const std::string& deed, const std::string& what = {});          // told to all rules

    // What players keep in their accounts, by player and key.
    std::map<std::string, engine::OrderedMap<std::string, std::vector<std::uint8_t>>> Storages;

    std::map<std::string, Messages::Location> Places;                      // where each player stands or stood last
    std::map<std::string, std::shared_ptr<Messages::AppearPlayer>> Looks;  // what others see of him there

    std::shared_ptr<TestServers::Society> Society;                                     // who knows whom
    std::shared_ptr<TestServers::Tribes> Tribes;                                       // and who belongs together
    std::shared_ptr<TestServers::Chronicle> Chronicle;                                 // and what happened to them
    std::unique_ptr<TestServers::Buildings> Buildings;                                 // what stands at home
    const std::vector<std::shared_ptr<Session>>& Players() const { return _players; }  // those on the home island
    const std::vector<std::shared_ptr<Session>>& Everybody() const { return _everybody; }
    Session* SessionOf(const std::string& playerId) const;            // null for who isn't here
    std::vector<Session*> Around(const std::string& playerId) const;  // the others on the island where he is

    // Writes down what has happened to a player, a building or a tribe, and tells those players who are here.
    void WriteDown(const std::string& id, TimelineLogJson log, const std::vector<std::string>& readers);
    std::set<std::string> Undisturbed;  // who don't want to hear of their buildings

    template <class T>
    void TellHome(const T& message) {  // everybody on the home island
        for (const auto& player : _players)
            player->Send(message);
    }
    template <class T>
    void TellIsland(Session& player, const T& message) {  // everybody on the island where he is
        player.Send(message);
        for (Session* other : Around(player.PlayerId))
            other->Send(message);
    }

    Messages::Options Options;  // as everybody learns them who comes in
    bool IsResting = false;     // nobody comes in

    std::map<std::string, Messages::Workbench> Workbenches;  // what goes on there by itself, by id
    std::map<std::string, std::string> Crafters;             // who has begun it, by craft

    Belongings& Things() { return *_belongings; }  // what they have

    // Islands are made for the first player who looks.
    const Island& Home();
    const Island& IslandOf(const Messages::Region& region);
    Messages::Region RegionOf(const std::string& playerId) const;  // where he is
    bool IsOnTheWayHome(const std::string& playerId) const;        // who is new and hasn't come there yet
    std::map<std::string, Messages::Region> Abroad;                // of those who have sailed away from home

    WorldPosition RoomAt(const Point2& tile, const std::string& playerId);  // there, or a step beside the others

    Messages::PlayerDisplay LookOf(const std::string& playerId);  // with what he wears and holds

    Point2 EntryPoint{72, 34};  // the tile on which players appear at home: its shore

    std::function<Character(const std::string& playerId)> FindCharacter = [](const std::string&) {
        return Character();
    };
    // Null where no gateway runs.
    std::function<Clusters::AccountDocument*(const std::string& playerId)> FindAccount = [](const auto&) {
        return nullptr;
    };
    std::function<std::string(const std::string& sessionToken)> FindLocale = [](const auto&) { return std::string(); };

    // What his skills and the title that he wears add to something, or to one of his actions; what replaces a value is
    // told whole.
    std::function<float(const std::string& playerId, const std::string& modifier, const std::string& action)>
        ModifierOf = [](const auto&, const auto&, const auto&) { return 0.0f; };

private:
    void MakeRules();
    void WashAshore(const std::string& newcomer);
    bool IsOnHisSeat(const std::string& playerId) const;
    bool IsStillAboard(const std::string& playerId, const Messages::PlayerDisplay& look) const;
    void PutIntoWorld(Session& session);
    void SendAway(const std::string& playerId, const Session& exceptFrom);
    // One after another, whatever fails in the others. Those of home hear nothing `about` a player who is elsewhere.
    void TellRules(const std::function<void(Rules&)>& tell, const Session* about = nullptr);

    const std::unique_ptr<Belongings> _belongings;
    std::vector<std::unique_ptr<Rules>> _rules;
    SurvivalRules* _bodies;  // one of them
    std::vector<std::shared_ptr<Session>> _players;
    std::vector<std::shared_ptr<Session>> _everybody;
};
}
