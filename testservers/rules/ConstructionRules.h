#pragma once

#include <functional>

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

private:
    using Building = Buildings::Building;

    void AnswerBuilders();
    void AnswerHelpers();
    void AnswerRepairs();
    void AnswerCapsules();

    bool HasMaterials(const Building& building) const;
    void Raise(Building& building, const std::string& builderId);
    void Complete(Building& building);
    void Renew(Building& building);
    void PlaceAddOns(Session& session, Building& building, const Messages::PlaceAddOns& wish);
    void Pack(Session& session, Building& building);
    void Unpack(const Session& session, const Messages::ArtifactCapsule& capsule, const Point2& tile,
                Shared::Artifact::Rotation rotation);

    // He works at the building for a moment. What comes of it happens only if it is still there.
    void Work(Session& session, const Building& building, std::uint32_t request, float seconds,
              std::function<void(Building&)> finish);

    GameServer& _server;
    Buildings& _buildings;
    WorkRules& _works;
};
}
