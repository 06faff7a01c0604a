/*
 * Runs a punching machine that costs 100 T-Stone a blow. A touch registers the machine, a later
 * "strike" deed on it takes the money and queues a blow, and the poll scores that blow once its
 * motion is over. Scores gather in one list, newest first, from which the recent and the best
 * boards are both made.
 */
#include "testservers/rules/PunchRules.h"

#include <algorithm>
#include <random>

#include "gamedata/InteractionVerbs.h"
#include "messages/entities/Movement.h"
#include "messages/world/Touch.h"
#include "net/ProtocolMessages.h"
#include "testservers/Belongings.h"
#include "testservers/GameServer.h"
#include "testservers/Society.h"

using InteractionData::Interaction;
using Messages::LeaderboardContent;

namespace TestServers {
namespace {
constexpr std::int64_t FightPrice = 100;
constexpr double BlowTime = 1.2;
}

PunchRules::PunchRules(GameServer& server) : _server(server) {
    // Made-up scores of the first inhabitants, 4000 seconds apart: the first was 4000 seconds ago,
    // the second 8000. That keeps the list newest first, as OnPoll does. Society must exist before
    // these rules are made.
    constexpr int Scores[] = {812, 640, 640, 433, 951, 278};
    for (std::size_t i = 0; i < std::size(Scores) && i < server.Society->Inhabitants.size(); ++i)
        _results.push_back({.UserId = server.Society->Inhabitants[i].Player.EntityId,
                            .At = server.Now() - 4'000 * static_cast<double>(i + 1),
                            .Damage = Scores[i]});
    server.On<Messages::GetPunchMachineLeaderboard>([this](Session& session,
                                                           const Messages::GetPunchMachineLeaderboard&,
                                                           const auto&) { SendLeaderboards(session); });
}

void PunchRules::OnTouch(Session&, const Messages::Touch& touch, Messages::Touched& touched) {
    if (touched.PrototypeId != "punching_machine")
        return;
    // A deed brings only an id, so OnDeed can tell a machine from other things only if it was
    // touched before.
    _machines.insert(touch.EntityId);
    touched.Interactions = {static_cast<int>(Interaction::OnePunch), static_cast<int>(Interaction::ViewPunchRanking)};
}

void PunchRules::OnDeed(Session& session, const std::string& deed, const std::string& what) {
    if (deed != "strike" || !_machines.contains(what))
        return;
    // Paid before anything moves. A deed carries no request number, hence the 0.
    if (!_server.Things().Pay(session, Shared::Economy::Currency::TStone, FightPrice))
        return session.Refuse("티스톤이 모자랍니다.", 0);
    const double now = _server.Now();
    Messages::Location begin = _server.Places[session.PlayerId], end = begin;
    begin.Time = now;
    end.Time = now + BlowTime;
    _server.TellHome(Messages::Move{.EntityId = session.PlayerId,
                                    .Movements = {{.MotionName = "Barehand_Attack", .PlaybackRate = 1, .Path = {begin}},
                                                  {.MotionName = "Barehand_Stand", .PlaybackRate = 1, .Path = {end}}}});
    // Every blow takes equally long, so the queue stays sorted by time and OnPoll need only look
    // at its front.
    _blows.push_back({session.PlayerId, now + BlowTime});
}

void PunchRules::OnPoll() {
    static std::minstd_rand chance{std::random_device()()};
    while (!_blows.empty() && _blows.front().At <= _server.Now()) {
        const Blow blow = _blows.front();
        _blows.erase(_blows.begin());
        _results.insert(
            _results.begin(),
            {.UserId = blow.PlayerId, .At = blow.At, .Damage = std::uniform_int_distribution(200, 999)(chance)});
        // The result counts even if the player has left meanwhile; then nobody is sent the boards.
        for (const auto& player : _server.Everybody())
            if (player->PlayerId == blow.PlayerId)
                SendLeaderboards(*player);
    }
}

void PunchRules::SendLeaderboards(Session& session) const {
    Messages::PunchMachineLeaderboards boards{.RegionRecentLeaderboard = {_results}};
    auto best = _results;
    // Stable, so of two equal scores the newer stays ahead.
    std::ranges::stable_sort(best, std::greater(), &LeaderboardContent::Damage);
    boards.RegionTotalLeaderboard = boards.GlobalLeaderboard = {best};
    // The list is sorted by now, so the first match is the player's best blow.
    if (const auto mine = std::ranges::find(best, session.PlayerId, &LeaderboardContent::UserId); mine != best.end())
        boards.MyScore = *mine;
    session.Send(boards);
}
}
