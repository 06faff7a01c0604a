#include "testservers/rules/TutorialRules.h"

#include <algorithm>
#include <cstdlib>

#include "gamedata/InteractionVerbs.h"
#include "messages/world/Touch.h"
#include "net/ProtocolMessages.h"
#include "testservers/Belongings.h"
#include "testservers/GameServer.h"
#include "testservers/Island.h"
#include "testservers/rules/TravelRules.h"

using InteractionData::Interaction;

namespace TestServers {
namespace {
constexpr const char* Helper = "하나";

struct Building {
    const char* Id;
    std::uint16_t Type;
    Point2 Tile;
    const char* Model;
};
constexpr Building Raft{"raft", 6097, {91, 29}, "raft"}, Balloon{"balloon port", 6098, {91, 29}, "balloon_port"};

struct Slot {
    const char* Id;
    const char* Name;
    int Count;
};
constexpr Slot Slots[] = {{"log", "통나무", 3}, {"rope", "끈", 1}};

// What both kinds of appearance have in common.
template <class T>
T Appearance(const Building& building) {
    T news{.EntityId = building.Id,
           .EntityType = building.Type,
           .Tile = building.Tile,
           .Size = {3, 3},
           .Height = 1,
           .Rotation = Shared::Artifact::Rotation{}};
    news.Display.EntityId = news.Tags.EntityId = news.States.EntityId = news.EntityId;
    news.Display.Condition = Shared::Artifact::Condition::Normal;
    news.Display.Parts["common"] = building.Model;
    news.States.BuildingState = Shared::Artifact::BuildingState::Completed;
    news.States.Level = 1;
    news.FounderEntityId = building.Id;
    return news;
}
}

TutorialRules::TutorialRules(GameServer& server, TravelRules& travel) : _server(server), _travel(travel) {
    server.On<Messages::ParticipateTutorialBoat>([this](Session& session, const auto&, const auto&) {
        _crews.try_emplace(session.PlayerId, Messages::TutorialSession{.SessionId = "crew of " + session.PlayerId,
                                                                       .Players = {session.PlayerId}});
        session.Send(CrewsOf(session));
    });
    server.On<Messages::PutMaterialsIntoTutorialBoat>(
        [this](Session& session, const Messages::PutMaterialsIntoTutorialBoat& request, const auto&) {
            if (_crews.contains(session.PlayerId))
                PutIn(session, request);
        });
    server.On<Messages::DepartTutorial>([this](Session& session, const auto&, const auto&) {
        const std::string here = _server.RegionOf(session.PlayerId).Id;
        if (here == GameServer::SecondIslandId)
            _travel.SailTo(session, GameServer::HomeId);
        else if (here == GameServer::FirstIslandId && IsComplete(session))
            session.Send(Messages::DepartTutorialReady{GameServer::SecondIslandId, 0});
    });
    server.On<Messages::DepartTutorialFor>([this](Session& session, const Messages::DepartTutorialFor& goal,
                                                  const auto&) { _travel.SailTo(session, goal.TargetRegionId); });
}

// Who comes back after a cut line finds his raft as he left it.
void TutorialRules::OnEnter(Session& session) {
    _atTheShore.erase(session.PlayerId);
    if (_server.RegionOf(session.PlayerId).Id != GameServer::FirstIslandId)
        _crews.erase(session.PlayerId);
}

// Clients forget what is far away.
void TutorialRules::OnChunk(Session& session, const Point2& chunk) {
    const Point2 away = Raft.Tile / Island::ChunkSize - chunk;
    if (std::abs(away.x) > 1 || std::abs(away.y) > 1) {
        _atTheShore.erase(session.PlayerId);
        return;
    }
    if (!_atTheShore.insert(session.PlayerId).second)
        return;
    const std::string here = _server.RegionOf(session.PlayerId).Id;
    if (here == GameServer::FirstIslandId)
        ShowRaft(session);
    else if (here == GameServer::SecondIslandId)
        ShowBalloon(session);
}

void TutorialRules::ShowRaft(Session& session) {
    auto raft = Appearance<Messages::AppearTutorialBoat>(Raft);
    raft.Status = CrewsOf(session);
    session.Send(raft);
}

void TutorialRules::ShowBalloon(Session& session) {
    session.Send(Appearance<Messages::AppearArtifact>(Balloon));
}

void TutorialRules::OnTouch(Session& session, const Messages::Touch& touch, Messages::Touched& touched) {
    if (touch.EntityId == Raft.Id) {
        touched.EntityName = ServerText::MessageId("탈출용 뗏목");
        touched.Interactions = {
            static_cast<int>(IsComplete(session) ? Interaction::DepartTutorial : Interaction::BuildTutorialBoat)};
    } else if (touch.EntityId == Balloon.Id) {
        touched.EntityName = ServerText::MessageId("열기구 나루");
        touched.Interactions = {static_cast<int>(Interaction::DepartTutorialAirballoon)};
    }
}

// --- Materials

Messages::TutorialBoatSessions TutorialRules::CrewsOf(const Session& session) const {
    const auto crew = _crews.find(session.PlayerId);
    return {crew == _crews.end() ? std::vector<Messages::TutorialSession>() : std::vector{crew->second}};
}

bool TutorialRules::IsComplete(const Session& session) const {
    const auto crew = _crews.find(session.PlayerId);
    return crew != _crews.end() && std::ranges::all_of(Slots, [&](const Slot& slot) {
               return crew->second.Materials.Get(slot.Id) >= slot.Count;
           });
}

void TutorialRules::PutIn(Session& session, const Messages::PutMaterialsIntoTutorialBoat& request) {
    for (const Slot& slot : Slots)
        if (const auto* ids = request.Materials.Find(slot.Id); ids && !ids->empty()) {
            const int taken = static_cast<int>(_server.Things().Take(session, *ids).size());
            Put(session, slot.Id, _server.FindCharacter(session.PlayerId).Name, slot.Name, taken);
        }
    // Who sees him work brings the last log.
    if (const int logs = _crews[session.PlayerId].Materials.Get("log"); logs == Slots[0].Count - 1)
        Put(session, "log", Helper, Slots[0].Name, 1);
    session.Send(CrewsOf(session));
}

void TutorialRules::Put(Session& session, const std::string& slot, const std::string& who, const std::string& thing,
                        int count) {
    Messages::TutorialSession& crew = _crews[session.PlayerId];
    crew.Materials[slot] += count;
    Messages::TutorialBoatMaterialUpdated news{.SessionId = crew.SessionId, .PlayerName = who};
    news.Materials.push_back({ServerText::MessageId(thing), count});
    session.Send(news);
}
}
