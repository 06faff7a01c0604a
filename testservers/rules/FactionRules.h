/*
 * Declares the rules that keep a record per player for factions and missions, beside a fixed set
 * of Data shared by all players. Control comes in through the overridden OnPoll, OnDeed, OnTouch
 * and OnCheat; the private methods work on the Player records. Data, Player and the mission
 * messages are only declared here, so the source file must bring in their definitions.
 */
#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "shared/Faction.h"
#include "testservers/rules/Rules.h"

namespace Messages {
struct Mission;
struct MissionInfos;
struct MissionToDo;
struct RewardInfo;
}

namespace TestServers {

class GameServer;
class ProgressionRules;

// The factions: amity, missions, and support requests. What there is
// to do stands in world/missions.json.
class FactionRules : public Rules {
public:
    FactionRules(GameServer& server, ProgressionRules& progression);
    // Has to be defined where Data and Player are complete, because the unique_ptr members delete
    // them.
    ~FactionRules() override;

    void OnPoll() override;
    // "hurry": the time for his missions runs out in a moment.
    bool OnCheat(Session& session, const std::vector<std::string>& words, std::uint32_t request) override;
    void OnDeed(Session& session, const std::string& deed, const std::string& what) override;
    void OnTouch(Session& session, const Messages::Touch& touch, Messages::Touched& touched) override;

private:
    using FactionType = Shared::Faction::FactionType;
    struct Data;
    struct Player;

    Player& Of(const Session& session);
    Messages::MissionInfos InfosOf(const Player& player) const;
    void SendFactions(Session& session, FactionType changed = FactionType::Invalid, int pointBefore = 0);
    void Offer(Player& player, FactionType type, const std::string& notThis = {}) const;
    void GoOn(Session& session, const std::function<bool(const Messages::MissionToDo&)>& isMeant);
    void Proceed(Session& session, Player& player, Messages::Mission& mission, Messages::MissionToDo& step);
    void Complete(Session& session, Player& player, const Messages::Mission& done);
    Messages::RewardInfo TakeBonus(Player& player, const Messages::Mission& done) const;
    void EndOverdueMissions();
    void Befriend(Session& session, FactionType type, int level);
    std::string DeedOf(const Messages::MissionToDo& step) const;
    std::string WantedBy(const Messages::Mission& mission) const;
    void SendMissions(Session& session, std::uint32_t request);
    void AnswerMissions();
    void AnswerWishes();
    void AnswerDeliveries();
    void AnswerSupportRequests();

    GameServer& _server;
    ProgressionRules& _progression;
    // Const in both ways: neither the pointer nor what it points to changes after construction.
    const std::unique_ptr<const Data> _data;
    // The pointer lets the map hold a type that is still incomplete here, and a Player stays at
    // its address while others are added.
    std::map<std::string, std::unique_ptr<Player>> _players;  // by id
    double _nextStep = 0;
};
}
