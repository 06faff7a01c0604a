#pragma once

#include <map>
#include <string>

#include "messages/entities/Movement.h"
#include "testservers/rules/Rules.h"

namespace TestServers {

class AnimalRules;
class GameServer;
class PetRules;

// Pets that can fight, and are fed, stand by their masters: they run at whatever attacks him, and bite.
class PetBattleRules : public Rules {
public:
    PetBattleRules(GameServer& server, AnimalRules& animals, PetRules& pets);

    bool IsOfHome() const override { return true; }
    void OnLeave(Session& session) override;
    void OnPoll() override;

private:
    struct Fight {
        std::string PetId;
        std::string EnemyId;
        Messages::Location Place;
        double BusyUntil = 0;
        bool Bites = false;  // as soon as it is there
    };

    void Begin(Session& session, const std::string& petId, const std::string& enemyId);
    void End(const std::string& playerId);
    void Act(Fight& fight, const WorldPosition& master);
    void Move(Fight& fight, const char* motion, const Messages::Location& to);

    GameServer& _server;
    AnimalRules& _animals;
    PetRules& _pets;
    std::map<std::string, Fight> _fights;  // by player
};
}
