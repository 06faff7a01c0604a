#pragma once

#include <map>
#include <optional>
#include <vector>

#include "core/GameSystem.h"
#include "engine/events/Signal.h"
#include "messages/progression/Leaderboard.h"

class ImmovableBase;

// The best at the punching machine that the server told of last.
class PunchingLeaderboardSystem : public GameSystem<PunchingLeaderboardSystem> {
public:
    enum class Category { Recently, Region, Global };
    REFLECTED_MEMBER_ENUM(Category)
    using Contents = std::vector<Messages::LeaderboardContent>;

    engine::Signal<> LeaderboardsUpdated;  // the players in them are known by then

    static void UpdateLeaderboards(const ImmovableBase& machine);
    const Contents& GetLeaderboard(Category category) const;
    const std::optional<Messages::LeaderboardContent>& MyScore() const { return _myScore; }

    // The rank of each entry; equal scores share one. A list that isn't sorted keeps its order.
    static std::vector<int> RanksOf(const Contents& contents);

    void OnCreate() override;

private:
    void OnLeaderboards(const Messages::PunchMachineLeaderboards& message);

    std::map<Category, Contents> _leaderboards;
    std::optional<Messages::LeaderboardContent> _myScore;
};
