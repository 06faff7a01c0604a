#include "login/PlatformAchievementSystem.h"

#include "accountkit/QPAccount.h"
#include "engine/app/Platform.h"
#include "progression/StatisticsSystem.h"
#include "tests/support/TestApp.h"

namespace {
// It lives outside the kit because the account takes ownership of the kit.
std::vector<std::string> unlocked;

struct GamesService : IAccountKit {
    void ExecuteMethod(std::string_view method, std::string_view args, std::string_view) override {
        if (method == "unlockAchievement")
            unlocked.emplace_back(args);
    }
};

struct PlatformAchievements : testing::Test {
    TestApp app;

    PlatformAchievements() {
        unlocked.clear();
        QPAccount::Instance().UseKit(std::make_unique<GamesService>());
        // The platform is chosen before the first frame starts the achievement system.
        engine::Platform::Current().Is = engine::Platform::Kind::Android;
        PlatformAchievementSystem::Instance().OnFirstFrame();
    }
    ~PlatformAchievements() override {
        // Platform and kit are global, so both are put back for the tests that follow.
        engine::Platform::Use(nullptr);
        QPAccount::Instance().UseKit(nullptr);
    }
};
}

TEST_F(PlatformAchievements, ComeWithEveryTenthLevelOnce) {
    auto& levels = StatisticsSystem::Instance().LevelChanged;
    levels(StatisticsSystem::NotInitialized, 9);
    EXPECT_TRUE(unlocked.empty());
    // Going from 9 to 31 passes 10, 20 and 30 at once, which makes three unlocks. The step from 30
    // to 31 passes none.
    levels(9, 31);
    levels(30, 31);
    ASSERT_EQ(unlocked.size(), 3u);
    EXPECT_NE(unlocked[0].find("level_10"), std::string::npos);
    EXPECT_NE(unlocked[2].find("level_30"), std::string::npos);
    EXPECT_TRUE(PlatformAchievementSystem::Instance().HasAchievement(PlatformAchievementSystem::Type::Level20));
    // The same rise again brings nothing, as the achievements are already held.
    levels(9, 31);
    EXPECT_EQ(unlocked.size(), 3u);
}

TEST_F(PlatformAchievements, AreNotForDesktops) {
    engine::Platform::Current().Is = engine::Platform::Kind::Desktop;
    StatisticsSystem::Instance().LevelChanged(9, 31);
    EXPECT_TRUE(unlocked.empty());
}
