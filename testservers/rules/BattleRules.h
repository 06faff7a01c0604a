#pragma once

#include <map>
#include <memory>
#include <set>
#include <string>
#include <vector>

#include "messages/entities/Movement.h"
#include "shared/Battle.h"
#include "testservers/rules/AnimalRules.h"

namespace Messages {
struct ReserveAction;
}

namespace Yaml {
struct AnimalYaml;
}

namespace TestServers {

class SurvivalRules;
struct Fight;

// Fights between players and wild animals. Both run at each other and strike in turns until one of them falls or the
// player gets away; he says how, and with which actions.
class BattleRules : public Rules {
public:
    BattleRules(GameServer& server, AnimalRules& animals, SurvivalRules& bodies);
    ~BattleRules() override;

    void OnLeave(Session& session) override;
    void OnPoll() override;
    bool OnCheat(Session& session, const std::vector<std::string>& words, std::uint32_t request) override;

private:
    using Animal = AnimalRules::Animal;

    void Begin(Session& session, const std::string& enemyId, bool isAttacked);
    bool CanFight(const Animal& enemy) const;
    void Merge(const std::string& enemyId);
    void LetGo(const std::string& enemyId, const std::string& playerId);
    void SetTension(const Animal& animal, bool isWild);
    void End(Fight& fight);
    void Flee(Fight& fight);
    void Reserve(Fight& fight, const Messages::ReserveAction& request);
    void Threaten();  // an animal warns who comes too near

    void ActAsPlayer(Fight& fight, Animal& enemy);
    void Strike(Fight& fight, Animal& enemy);
    bool StepBack(Fight& fight, const WorldPosition& enemy, float gap);
    void GetAway(Fight& fight, const Animal& enemy);
    void ActAsAnimal(Fight& fight, Animal& enemy);
    void StrikePlayer(const std::shared_ptr<Fight>& fight, const std::string& attackerId, float pain);
    float ReachOf(const Animal& animal) const;  // between it and who strikes it, or is struck
    void GoTo(Fight& fight, const WorldPosition& place, float reach);
    void Move(Fight& fight, std::vector<Messages::Movement> movements);
    Messages::Location PlaceOf(const Fight& fight) const;
    void TellActions(Session& session, const Fight* fight) const;

    std::shared_ptr<Fight> FightOf(const Session& session) const;  // null for who does not fight
    std::vector<std::shared_ptr<Fight>> FightsWith(const std::string& enemyId) const;

    GameServer& _server;
    AnimalRules& _animals;
    SurvivalRules& _bodies;
    const std::unique_ptr<const Yaml::AnimalYaml> _kinds;
    std::vector<std::shared_ptr<Fight>> _fights;
    std::map<std::string, double> _warnedAt;  // by player
    std::set<std::string> _wild;              // animals that fight for their lives
};
}
