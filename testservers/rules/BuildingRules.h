/*
 * Declares the rules that send buildings to players as they move, list the verbs for a touched one
 * and answer their use. The constructor registers the handlers through the Answer methods, while
 * the On methods follow a player's entering, moving, touching and leaving.
 */
#pragma once

#include <map>
#include <string>
#include <vector>

#include "gamedata/InteractionVerbs.h"
#include "testservers/Buildings.h"
#include "testservers/rules/Rules.h"

namespace TestServers {

class PetRules;
class WorkRules;

// Players see the buildings around them, hear what can be done with one, and use it.
class BuildingRules : public Rules {
public:
    BuildingRules(GameServer& server, PetRules& pets, WorkRules& works);

    bool IsOfHome() const override { return true; }
    void OnEnter(Session& session) override;
    void OnDepart(Session& session) override;
    void OnChunk(Session& session, const Point2& chunk) override;
    void OnTouch(Session& session, const Messages::Touch& touch, Messages::Touched& touched) override;

private:
    using Building = Buildings::Building;
    using Verbs = std::vector<InteractionData::Interaction>;

    // Decides by the stage of construction and hands finished buildings on to VerbsOfFinished.
    Verbs VerbsOf(const Session& session, const Building& building) const;
    Verbs VerbsOfFinished(const Session& session, const Building& building) const;
    const Messages::Workbench& BenchOf(const Building& building);

    void AnswerUse();
    void AnswerOwners();
    void AnswerCages();
    void AnswerCracks();

    GameServer& _server;
    Buildings& _buildings;
    PetRules& _pets;
    WorkRules& _works;
    // No entry means that nothing near has been sent since he entered.
    std::map<std::string, Point2> _views;  // the chunk where each player is
};
}
