/*
 * Runs the tutorial islands: players join crews, bring materials for a raft, and sail on when it
 * is complete. OnChunk shows the raft on the first island or the balloon on the second, OnTouch
 * offers what can be done there, and the handlers do it, leaving the voyage itself to TravelRules.
 * The list of crews is shared by all of this, and each change to it is sent to everybody on the
 * first island. Entering any other island takes a player out of his crew.
 */
#include "testservers/rules/TutorialRules.h"

#include <algorithm>
#include <cstdlib>

#include "engine/text/Concat.h"
#include "gamedata/InteractionVerbs.h"
#include "messages/social/Social.h"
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
// Both stand on the same tile, but on different islands. OnChunk relies on this when it measures
// the distance to the raft for either.
constexpr Building Raft{"raft", 6097, {91, 29}, "raft"}, Balloon{"balloon port", 6098, {91, 29}, "balloon_port"};

struct Slot {
    const char* Id;
    const char* Name;
    int Count;
};
// The raft is complete with three logs and one rope. The logs must stay first, because PutIn reads
// their count and name from Slots[0].
constexpr Slot Slots[] = {{"log", "통나무", 3}, {"rope", "끈", 1}};

// What both kinds of appearance have in common.
template <class T>
T Appearance(const Building& building) {
    // Works for any message type that has these members in this order, as designated initialisers
    // demand.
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
        Join(session.PlayerId);
        TellCrews();
    });
    server.On<Messages::PutMaterialsIntoTutorialBoat>(
        [this](Session& session, const Messages::PutMaterialsIntoTutorialBoat& request, const auto&) {
            // Who belongs to no crew gives nothing away: the request is dropped before anything is
            // taken.
            if (Messages::TutorialSession* crew = CrewOf(session.PlayerId))
                PutIn(session, *crew, request);
        });
    server.On<Messages::DepartTutorial>([this](Session& session, const auto&, const auto& header) {
        const std::string here = _server.RegionOf(session.PlayerId).Id;
        // From the second island he sails home at once. From the first, a complete raft just earns
        // him the word that he may go, with the goal; the voyage follows with DepartTutorialFor.
        if (here == GameServer::SecondIslandId)
            _travel.SailTo(session, GameServer::HomeId);
        else if (here == GameServer::FirstIslandId && IsComplete(session))
            session.Send(Messages::DepartTutorialReady{GameServer::SecondIslandId, 0});
        else
            session.Refuse("뗏목이 아직 완성되지 않았습니다.", header.Seq);
    });
    server.On<Messages::DepartTutorialFor>([this](Session& session, const Messages::DepartTutorialFor& goal,
                                                  const auto&) { _travel.SailTo(session, goal.TargetRegionId); });
}

// Who comes back after a cut line finds his raft as he left it.
void TutorialRules::OnEnter(Session& session) {
    // A client that has just entered has not been shown the building, so the next OnChunk near it
    // must send it again.
    _atTheShore.erase(session.PlayerId);
    if (_server.RegionOf(session.PlayerId).Id != GameServer::FirstIslandId)
        Leave(session);
}

// Whoever comes to the raft helps those who are at it.
void TutorialRules::Join(const std::string& playerId) {
    constexpr std::size_t Most = 5;
    // Joining twice changes nothing, so nobody fills two places.
    if (CrewOf(playerId))
        return;
    // The first crew with room takes him: eleven players who join in turn make crews of 5, 5 and
    // 1.
    const auto open = std::ranges::find_if(_crews, [](const auto& crew) { return crew.Players.size() < Most; });
    if (open != _crews.end())
        return open->Players.push_back(playerId);
    // Numbered by a counter and not by the size of the list, because crews are removed. A number
    // used again would mix up the entries in _gone.
    _crews.push_back({.SessionId = engine::Concat("crew-", ++_crewCount), .Players = {playerId}});
}

// He is told with whom he built, so that he finds them again.
void TutorialRules::Leave(Session& session) {
    Messages::TutorialSession* crew = CrewOf(session.PlayerId);
    if (!crew)
        return;
    std::erase(crew->Players, session.PlayerId);
    std::vector<std::string>& gone = _gone[crew->SessionId];
    // Gathered before he is added to gone himself, so his own id is not in the list. If A leaves
    // A, B and C, he is told of B and C; B, leaving next, is told of C and A.
    std::vector<std::string> others = crew->Players;
    others.insert(others.end(), gone.begin(), gone.end());
    gone.push_back(session.PlayerId);
    if (!others.empty())
        session.Send(Messages::FollowTutorialColleagues{others});
    // This may remove the very crew that the pointer above leads to, so don't use it from here on.
    std::erase_if(_crews, [](const auto& other) { return other.Players.empty(); });
    TellCrews();
}

// Clients forget what is far away.
void TutorialRules::OnChunk(Session& session, const Point2& chunk) {
    const Point2 away = Raft.Tile / Island::ChunkSize - chunk;
    if (std::abs(away.x) > 1 || std::abs(away.y) > 1) {
        _atTheShore.erase(session.PlayerId);
        return;
    }
    // The insertion fails when he has been near since the last showing, and the building is not
    // sent twice. Walking away erases him above, so it is shown again when he returns.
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
    // Carries all crews as they stand now, so a newcomer sees how far each has come.
    raft.Status = {_crews};
    session.Send(raft);
}

void TutorialRules::ShowBalloon(Session& session) {
    session.Send(Appearance<Messages::AppearArtifact>(Balloon));
}

void TutorialRules::OnTouch(Session& session, const Messages::Touch& touch, Messages::Touched& touched) {
    if (touch.EntityId == Raft.Id) {
        touched.EntityName = ServerText::MessageId("탈출용 뗏목");
        // Replaces the list, so one action is offered: building until his own crew is complete,
        // departing after that. Without a crew he is offered to build.
        touched.Interactions = {
            static_cast<int>(IsComplete(session) ? Interaction::DepartTutorial : Interaction::BuildTutorialBoat)};
    } else if (touch.EntityId == Balloon.Id) {
        touched.EntityName = ServerText::MessageId("열기구 나루");
        touched.Interactions = {static_cast<int>(Interaction::DepartTutorialAirballoon)};
    }
}

// The sea has left each of them a rope for the raft.
void TutorialRules::OnDeed(Session& session, const std::string& deed, const std::string& what) {
    // The insertion comes last, so he is marked only when everything else holds, and a second
    // opening gives nothing.
    if (deed == "event" && what == "washed_chest" &&
        _server.RegionOf(session.PlayerId).Id == GameServer::FirstIslandId &&
        _chestOpened.insert(session.PlayerId).second)
        _server.Things().Give(session, {_server.Things().Make("string")});
}

// --- Materials

Messages::TutorialSession* TutorialRules::CrewOf(const std::string& playerId) {
    // The pointer leads into _crews: use it before anyone joins or leaves, and don't keep it. Null
    // means that he is in no crew.
    const auto crew =
        std::ranges::find_if(_crews, [&](const auto& one) { return std::ranges::count(one.Players, playerId) > 0; });
    return crew == _crews.end() ? nullptr : &*crew;
}

bool TutorialRules::IsComplete(const Session& session) {
    const Messages::TutorialSession* crew = CrewOf(session.PlayerId);
    return crew &&
           std::ranges::all_of(Slots, [&](const Slot& slot) { return crew->Materials.Get(slot.Id) >= slot.Count; });
}

// Everybody who builds sees the same raft.
void TutorialRules::TellCrews() {
    for (const auto& player : _server.Everybody())
        if (_server.RegionOf(player->PlayerId).Id == GameServer::FirstIslandId)
            player->Send(Messages::TutorialBoatSessions{_crews});
}

void TutorialRules::PutIn(Session& session, Messages::TutorialSession& crew,
                          const Messages::PutMaterialsIntoTutorialBoat& request) {
    for (const Slot& slot : Slots) {
        std::vector<std::string> ids = request.Materials.Get(slot.Id);
        // With 2 of 3 logs in place, 1 is missing, and an offer of four is cut to one. The lower
        // bound of 0 matters, as a negative number would turn into a huge size below.
        const int missing = std::max(slot.Count - crew.Materials.Get(slot.Id), 0);  // a friend may have been faster
        ids.resize(std::min(ids.size(), static_cast<std::size_t>(missing)));
        if (ids.empty())
            continue;
        // Counts what Take returned, not what was offered, so ids it doesn't hand over add nothing
        // to the raft.
        const int taken = static_cast<int>(_server.Things().Take(session, ids).size());
        Put(crew, slot.Id, _server.FindCharacter(session.PlayerId).Name, slot.Name, taken);
    }
    // Who sees somebody work alone brings the last log.
    if (crew.Players.size() == 1 && crew.Materials.Get("log") == Slots[0].Count - 1)
        Put(crew, "log", Helper, Slots[0].Name, 1);
    // Sent once, after all slots and the helper's log: a lone builder who has brought 2 of 3 gets
    // the third from her.
    TellCrews();
}

void TutorialRules::Put(Messages::TutorialSession& crew, const std::string& slot, const std::string& who,
                        const std::string& thing, int count) {
    crew.Materials[slot] += count;
    Messages::TutorialBoatMaterialUpdated news{.SessionId = crew.SessionId, .PlayerName = who};
    news.Materials.push_back({ServerText::MessageId(thing), count});
    // The news of who brought what goes to the crew alone, wherever its members are; TellCrews
    // informs the whole island.
    for (const auto& player : _server.Everybody())
        if (std::ranges::count(crew.Players, player->PlayerId) > 0)
            player->Send(news);
}
}
