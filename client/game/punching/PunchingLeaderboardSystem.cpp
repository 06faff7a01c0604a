/*
 * Asks the server for the leaderboards of a punching machine and keeps the last answer.
 * UpdateLeaderboards sends the request, and OnLeaderboards takes the answer but first has the
 * infos of the players loaded. Only then are the boards and the own score replaced and
 * LeaderboardsUpdated raised.
 */
#include "punching/PunchingLeaderboardSystem.h"

#include <string>

#include "core/Session.h"
#include "engine/types/Reflect.h"
#include "net/Connections.h"
#include "social/PlayerInfoManager.h"
#include "world/ImmovableBase.h"

using Category = PunchingLeaderboardSystem::Category;

REFLECT_MEMBER_ENUM(PunchingLeaderboardSystem, Category, Recently, Region, Global)

void PunchingLeaderboardSystem::OnCreate() {
    Connections::Frontend().On<Messages::PunchMachineLeaderboards>(*this, &PunchingLeaderboardSystem::OnLeaderboards);
}

void PunchingLeaderboardSystem::UpdateLeaderboards(const ImmovableBase& machine) {
    Connections::Frontend().Ask(Messages::GetPunchMachineLeaderboard{machine.EntityId, machine.WorldTile});
}

const PunchingLeaderboardSystem::Contents& PunchingLeaderboardSystem::GetLeaderboard(Category category) const {
    // Static, because a reference is returned and has to outlive the call when no board is known
    // yet.
    static const Contents Empty;
    const auto known = _leaderboards.find(category);
    return known == _leaderboards.end() ? Empty : known->second;
}

void PunchingLeaderboardSystem::OnLeaderboards(const Messages::PunchMachineLeaderboards& message) {
    std::vector<std::string> players;
    for (const auto* board :
         {&message.RegionRecentLeaderboard, &message.RegionTotalLeaderboard, &message.GlobalLeaderboard})
        for (const Messages::LeaderboardContent& entry : board->Contents)
            players.push_back(entry.UserId);
    // The player may stand on none of the boards, so the own id is asked for as well.
    players.push_back(Session::PlayerId);
    // The message is captured by value, as the reference may be gone by the time the infos arrive.
    // Until then the former boards stay readable.
    PlayerInfoManager::RequestPlayerInfos(players, [this, message](const PlayerInfoManager::Infos&) {
        _leaderboards = {{Category::Recently, message.RegionRecentLeaderboard.Contents},
                         {Category::Region, message.RegionTotalLeaderboard.Contents},
                         {Category::Global, message.GlobalLeaderboard.Contents}};
        _myScore = message.MyScore;
        LeaderboardsUpdated();
    });
}

// Ranks have no gaps: damages 90, 90, 70 give 1, 1, 2. A score above the lowest so far takes the
// current rank, so 50, 80, 40 also give 1, 1, 2. Missing damage counts as 0.
std::vector<int> PunchingLeaderboardSystem::RanksOf(const Contents& contents) {
    std::vector<int> ranks;
    std::optional<int> lowest;
    int rank = 0;
    for (const Messages::LeaderboardContent& entry : contents) {
        const int score = entry.Damage.value_or(0);
        if (!lowest || score < *lowest) {
            ++rank;
            lowest = score;
        }
        ranks.push_back(rank);
    }
    return ranks;
}
