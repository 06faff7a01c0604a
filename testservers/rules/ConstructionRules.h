#pragma once

#include "testservers/Belongings.h"
#include "testservers/Buildings.h"
#include "testservers/rules/Rules.h"

namespace Messages {
struct ArtifactCapsule;
struct PlaceAddOns;
}

namespace Yaml {
struct BlueprintSlot;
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
    std::size_t MissingIn(const Building& building, const Yaml::BlueprintSlot& slot) const;
    bool HasMaterials(const Building& building) const;
    static int LevelOf(const engine::OrderedMap<std::string, Belongings::Items>& materials);
    Belongings::Items ContentsOf(const Building& building) const;  // what somebody has put in or made there
    std::vector<const Building*> InsideOf(const Building& house) const;
    Belongings::Items AllContentsOf(const Building& building) const;                      // also inside a house
    Belongings::Items ThingsFor(const Session& session, const Building& building) const;  // and what it is made of
    // False, and he is told, when something would be lost. Those things go into his bag.
    bool CanClear(Session& session, const Building& building, const Belongings::Items& things,
                  std::uint32_t request) const;
    void TakeDown(Session& session, const Building& building, std::uint32_t request);
    bool ChargeNamed(Session& session, std::int64_t named, std::int64_t price, std::uint32_t request) const;
    void LeadOut(const Building& house) const;
    void Raise(Building& building, const std::string& builderId);
    void Complete(Building& building);
    void Renew(Building& building);
    void PlaceAddOns(Session& session, Building& building, const Messages::PlaceAddOns& wish);
    engine::OrderedMap<std::string, OptionalServerText> LookNamesOf(const Building& building) const;  // by slot
    void Pack(Session& session, Building& building);
    void Unpack(const Session& session, const Messages::ArtifactCapsule& capsule, const Point2& tile,
                Shared::Artifact::Rotation rotation);

    GameServer& _server;
    Buildings& _buildings;
    WorkRules& _works;
    std::map<std::string, engine::OrderedMap<std::string, Belongings::Items>> _packed;  // what capsules are made of
};
}
