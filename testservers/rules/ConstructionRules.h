#pragma once

#include "testservers/Buildings.h"
#include "testservers/rules/Rules.h"

namespace Messages {
struct ArtifactCapsule;
struct PlaceAddOns;
}

namespace TestServers {

class WorkRules;

// Players choose a site, bring materials and build. Later they repair the building, take it down, or pack it into a
// capsule and put it up elsewhere.
class ConstructionRules : public Rules {
public:
    ConstructionRules(GameServer& server, WorkRules& works);

    void OnPoll() override;  // small buildings need nobody who finishes them
    // "prop 1003 roof:hut_blue rotation:1 position:70,30 size:2,2 level:30": a new one stands there at once. With
    // "immortal prop 1003 ..." it never wears out.
    bool OnCheat(Session& session, const std::vector<std::string>& words, std::uint32_t request) override;

private:
    using Building = Buildings::Building;

    void AnswerBuilders();
    void AnswerHelpers();
    void AnswerRepairs();
    void AnswerCapsules();

    bool PutUp(const Session& session, const std::vector<std::string>& words);          // false for an unknown kind
    bool IsOpen(const Session& session, const Point2& tile, const Point2& size) const;  // he may build there
    bool HasMaterials(const Building& building) const;
    void Raise(Building& building, const std::string& builderId);
    void Complete(Building& building);
    void Renew(Building& building);
    void PlaceAddOns(Session& session, Building& building, const Messages::PlaceAddOns& wish);
    void Pack(Session& session, Building& building);
    void Unpack(const Session& session, const Messages::ArtifactCapsule& capsule, const Point2& tile,
                Shared::Artifact::Rotation rotation);

    GameServer& _server;
    Buildings& _buildings;
    WorkRules& _works;
};
}
