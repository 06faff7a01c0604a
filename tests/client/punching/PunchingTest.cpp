/*
 * Checks how ranks are worked out from a list of scores and when the widget that chooses between
 * rankings reports a change.
 */
#include "punching/PunchingLeaderboardSystem.h"

#include <gmock/gmock.h>

#include "punching/LeaderboardCategoryListWidget.h"
#include "tests/client/support/ScreenTest.h"

namespace {

TEST(PunchingLeaderboard, SharesARankAmongEqualScores) {
    const auto ranksOf = [](std::initializer_list<std::optional<int>> scores) {
        PunchingLeaderboardSystem::Contents contents;
        for (const auto& score : scores)
            contents.push_back({.Damage = score});
        return PunchingLeaderboardSystem::RanksOf(contents);
    };
    // Ranks go up by one without gaps, so two firsts are followed by a 2. An entry without a score
    // ranks behind the last one that has one.
    EXPECT_THAT(ranksOf({900, 900, 850, 850, 700, std::nullopt}), testing::ElementsAre(1, 1, 2, 2, 3, 4));
    // The rank only goes up when a score is lower than the one before; 850 after 800 is not, so it
    // shares the 2.
    EXPECT_THAT(ranksOf({900, 800, 850}), testing::ElementsAre(1, 2, 2)) << "a list that isn't sorted keeps its order";
}

TEST(PunchingLeaderboard, TellsWhenAnotherRankingIsChosen) {
    ScreenTest ui{{{"PunchingLeaderboardGroup", ""}}};
    ui.Step();
    auto& rankings = *ui.Find("PunchingLeaderboardGroup").GetInChildren<LeaderboardCategoryListWidget>(true);
    using Category = PunchingLeaderboardSystem::Category;
    std::vector<Category> chosen;
    rankings.Init();
    rankings.SelectionChanged.Add([&](Category category) { chosen.push_back(category); });
    // Recently is chosen from the start and the second Region changes nothing, so one call
    // remains.
    for (const Category category : {Category::Recently, Category::Region, Category::Region})
        rankings.Select(category);
    EXPECT_THAT(chosen, testing::ElementsAre(Category::Region));
}
}
