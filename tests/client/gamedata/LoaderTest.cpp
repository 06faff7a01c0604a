/*
 * Drives the static Loader against simulated HTTP answers and checks which tables the game ends up
 * with. A load requests its documents together, and the frames of the test app then carry it to
 * success or failure. Several answers registered for one path are used in turn, one for each
 * request, and the last stays in use. Loader state and tables are static, so the fixture resets
 * the cache flag first and stops the loader at the end.
 */
#include "core/Session.h"
#include "gamedata/Loader.h"

#include "gamedata/Constants.h"
#include "gamedata/Players.h"
#include "gamedata/Tags.h"
#include "start/GameManager.h"
#include "tests/support/TestApp.h"

namespace {

using Yaml::TagYaml;
using Yaml::Util::Loader;
using State = Loader::State;

// The only document that may not be empty.
constexpr std::string_view ConstantsText = R"({"newbie_level": 5, "dash": {"stamina": 3},
    "explorer": {"search_cooltime": 1}, "item": {"dye_recipe": {"0": "red"}, "bleach_recipe": {}},
    "market": {"stable_region_listing_fee_rate": 0.1, "unstable_region_listing_fee_rate": 0.2,
               "unstable_region_sales_fee_rate": 0.3},
    "natural_components": {"7": {"components": ["Warphole"], "poi_type": 1}},
    "repair": {"artifact": {"durability_result": {"failure": "max_durability / 2"}, "limit_durability": 1},
               "item": {"durability_result": {"failure": ""}, "limit_durability": 1},
               "repair_requirement_perf": "repair_requirement * level"},
    "faction": {"mission": {"activation_level": 5, "shuffle": {"max_count": 3, "recharge_cooltime": 60}}},
    "estate": {"activation_period": {"0": 7}}, "ally": {"slot_opens_at": [1], "default_slot_count": 1, "max_slot_count": 2},
    "war": {"max_tuner_count": 1}, "build": {"condition_scales": {"2": 0.5}}, "warehouse": {"section_size": 100},
    "sailing": {"role_opening_levels": {"6": 10}}, "skill_untrain": {"free_count": 1, "max_count": 2},
    "skill": {"exp_increase_limit": 1, "research_reduce_time_limit": 0.5, "research_time_reduce": "", "survival_check_period": 1},
    "pet": {"battle": {"hungry_ratio_enter_battle": 0.2}}, "reins": {"feed_energy_multiply": 2},
    "attendance": {"restore_cost": {"amount": 5, "currency": 1}}})";

class Loader_ : public testing::Test {
protected:
    Loader_() : manager(GameManager::Create("Manager")) {
        app.Frame();
        GameManager::SetCluster("test", "http://gateway");
        // The flag is static, so a value left by an earlier test could let unchanged tables be
        // kept.
        Loader::Cached = false;
        // Documents without an answer of their own get an empty object through these shorter
        // paths.
        app.Http.Answer("/assets", "{}");
        app.Http.Answer("/entity_types", "{}");
        app.Http.Answer("/assets/constants", ConstantsText);
        Session::YamlLoaded.Add(manager, [this] { ++loads; });
    }
    // This body runs before the members are destroyed, so no load is still going when app
    // disappears.
    ~Loader_() override { Loader::Stop(); }

    // Starts a load and runs the app in steps of one second until the state changes, ten at most.
    // A load that is still unfinished then comes back as Loading, which fails the callers'
    // comparisons.
    State Load() {
        Loader::Load(manager);
        EXPECT_EQ(Loader::LoadState, State::Loading);
        for (int seconds = 0; seconds < 10 && Loader::LoadState == State::Loading; ++seconds)
            app.Run(1);
        return Loader::LoadState;
    }

    // Members are set up in this order, so app must stay above manager, which is created only once
    // the app exists.
    TestApp app;
    GameManager& manager;
    int loads = 0;
};

TEST_F(Loader_, BringsAllDocumentsAtOnce) {
    app.Http.Answer("/assets/tags", R"({"wood": {"name": "나무"}})");
    app.Http.Answer("/assets/entity_types/players", R"({"player": {"bound_radius": 40}})");
    Loader::Load(manager);
    // Everything is requested inside Load itself, before a single frame has run.
    EXPECT_EQ(app.Http.Sent.size(), 44u);
    app.Frames(3);
    EXPECT_EQ(Loader::LoadState, State::Succees);
    EXPECT_EQ(loads, 1);
    EXPECT_EQ(TagYaml::Get("wood")->Name, "나무");
    EXPECT_EQ(Yaml::PlayerEntity::BoundRadius, 40);
    const auto& constants = Yaml::Constants::Instance();
    // The formulas come from ConstantsText: repair_requirement * level is 3 * 4, and
    // max_durability / 2 is 5 / 2.
    EXPECT_EQ(constants->Repair.GetRepairRequirementPerformance(3, 4), 12);
    EXPECT_EQ(constants->Repair.Artifact.DurabilityResult.GetFailureDurability(5), 2.5f);
    EXPECT_TRUE(app.Log.Has("Design data: 44 documents"));
}

TEST_F(Loader_, AsksTheGatewayItselfOnceTheCacheHasFailed) {
    // The first body is cut off and can't be parsed, so the second answer goes to the retry, which
    // is also the last request sent.
    app.Http.Answer("/assets/tags", "{\"wood\": ");
    app.Http.Answer("/assets/tags", R"({"wood": {"name": "oak"}})");
    EXPECT_EQ(Load(), State::Succees);
    EXPECT_EQ(TagYaml::Get("wood")->Name, "oak");
    EXPECT_TRUE(app.Http.Last->BypassesCache);
}

TEST_F(Loader_, GivesUpADocumentAfterFiveTriesAndSucceedsLater) {
    app.Http.Answer("/assets/tags", R"({"old": {}})");
    // Each of these uses up one try: nothing at all, an unfinished object, a list, a null name and
    // a repeated key. With five the second load fails, and the answer after them is left for the
    // third.
    for (const char* broken : {"", "{", "[]", R"({"a": {"name": null}})", R"({"a": {}, "a": {}})"})
        app.Http.Answer("/assets/tags", broken);
    app.Http.Answer("/assets/tags", R"({"new": {}})");

    ASSERT_EQ(Load(), State::Succees);
    EXPECT_EQ(Load(), State::Failure);
    EXPECT_EQ(Loader::Error, "http://gateway/assets/tags");
    // A failed load doesn't raise YamlLoaded, so the count stays at the one success.
    EXPECT_EQ(loads, 1);
    EXPECT_TRUE(TagYaml::Get("old")) << "the table of before stays";
    EXPECT_EQ(Load(), State::Succees);
    EXPECT_TRUE(TagYaml::Get("new"));
}

TEST_F(Loader_, LeavesTablesThatHaveNotChanged) {
    app.Http.Answer("/assets/tags", R"({"wood": {}})");
    // The same body marked as coming from the cache lets the loader keep the table it has, which
    // the comparison of instances shows.
    app.Http.Answer("/assets/tags", {.Status = 200, .Body = R"({"wood": {}})", .FromCache = true});
    ASSERT_EQ(Load(), State::Succees);
    const auto first = TagYaml::Instance();
    ASSERT_EQ(Load(), State::Succees);
    EXPECT_EQ(TagYaml::Instance(), first);

    Loader::Cached = false;  // as after a change of the language
    ASSERT_EQ(Load(), State::Succees);
    const auto second = TagYaml::Instance();
    EXPECT_NE(second, first);

    // Cached isn't reset here, so the change of cluster alone has to bring a new table.
    GameManager::SetCluster("other", "http://other");
    ASSERT_EQ(Load(), State::Succees);
    EXPECT_NE(TagYaml::Instance(), second) << "each cluster has its own tables";
}

TEST_F(Loader_, StopsAndStartsAgain) {
    Loader::Load(manager);
    Loader::Stop();
    app.Frames(5);
    EXPECT_EQ(Loader::LoadState, State::None);
    Loader::Load(manager);
    // This load begins while the one above is still under way. Only one of them may finish, or
    // YamlLoaded would be raised twice.
    EXPECT_EQ(Load(), State::Succees);
    EXPECT_EQ(loads, 1) << "the second takes the place of the first";
}
}
