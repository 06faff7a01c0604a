/*
 * Sends whole snapshots of the player's skills to the skill system and checks which events it
 * derives by comparing each with the one before, and which state each skill level gets. The
 * fixture loads a tiny skill tree and writes each event into one list, so the order between
 * different events is checked, too. The player's own level comes by a separate message and decides
 * when research is ready.
 */
#include "progression/SkillSystem.h"

#include <gmock/gmock.h>

#include "core/Json.h"
#include "gamedata/Skills.h"
#include "messages/progression/Skills.h"
#include "messages/world/Statistics.h"
#include "net/Connections.h"
#include "progression/StatisticsSystem.h"
#include "tests/support/TestApp.h"

namespace {

using Logic::SkillSystem;
using Logic::Skill::State;
using Shared::Skill::Category;
using testing::ElementsAre;

template <class T>
std::shared_ptr<T> Document(const char* json) {
    return std::make_shared<T>(Utils::Json::Read<T>(json, true));
}

class SkillSystem_ : public testing::Test {
protected:
    // The tree is one skill, "camp", with a base of two levels and two branches of one level. The
    // reward "lost" is not among the reward data and has to be left out, and render_priority puts
    // "early" (2) before "late" (9), against their order here.
    SkillSystem_() {
        Yaml::SkillCategoryYaml::Initialize(
            Document<Yaml::SkillCategoryYaml>(R"({"0": {"exp_needed": {"2": 100}, "research_times": {"2": 60}}})"));
        system.InitSkillRewards(Document<Yaml::RewardYaml>(R"({"tent": {"type": 4}})"));
        system.InitSkillList(Document<Yaml::SkillYaml>(R"({"0": {"camp": {
            "__base__": [{"category_level": 1, "skill_point": 1, "rewards": ["tent", "lost"]},
                         {"category_level": 2, "skill_point": 3}],
            "late": [{"category_level": 1, "skill_point": 1, "render_priority": 9}],
            "early": [{"category_level": 1, "skill_point": 1, "render_priority": 2}]}}})"));
        system.SkillLevelChanged.Add([&](auto& skill) { events.push_back("skill " + skill.SubId); });
        system.CategoryLevelChanged.Add([&](auto&) { events.push_back("category"); });
        system.CategoryResearchStarted.Add([&](auto&) { events.push_back("started"); });
        system.CategoryResearchFinished.Add([&](auto&) { events.push_back("finished"); });
        system.CategoryResearchUpdated.Add([&](auto&) { events.push_back("updated"); });
        system.CategoryResearchReady.Add([&](auto&) { events.push_back("ready"); });
        system.SkillListUpdated.Add([&] { events.push_back("list"); });
    }
    ~SkillSystem_() override { Connections::Reset(); }

    // Sends one snapshot and gives a copy of the events it caused. Each snapshot also holds a
    // skill that the data does not know, so each call checks that such a skill is passed over.
    std::vector<std::string> EventsAfter(const Messages::SkillCategory& category,
                                         engine::OrderedMap<std::string, int> levels, int points = 5) {
        Messages::Skills message{.SkillPoint = points};
        message.SkillList = {{Category::Survival, "camp", std::move(levels)}, {Category::Survival, "unknown", {}}};
        message.Categories[Category::Survival] = category;
        events.clear();
        Connections::Frontend().Handle(message);
        return events;
    }
    // Only for levels that exist, since FindSkill gives null for others and the result is
    // dereferenced.
    State StateOf(std::string_view sub, int level) { return system.FindSkill("camp", sub, level)->State; }

    TestApp app;
    SkillSystem& system = SkillSystem::Instance();
    std::vector<std::string> events;
};

TEST_F(SkillSystem_, TellsWhatChangedOnceAllOfItHas) {
    // Level 9 is above the category levels used with experience here, so the player's own level
    // does not hold back "ready".
    Connections::Frontend().Handle(Messages::Statistics{.Level = 9});
    // From 5 to 65 is the 60 given in research_times for level 2.
    const Messages::SkillCategoryResearching research{.StartedAt = 5, .EndsAt = 65};
    Messages::SkillCategoryResearching longer = research;
    longer.EndsAt = 90;
    // The first snapshot only sets what later ones are compared with, so not even "list" is heard.
    EXPECT_THAT(EventsAfter({1}, {{"__base__", 1}}), ElementsAre()) << "what was learned before is no news";
    EXPECT_THAT(EventsAfter({1}, {{"__base__", 1}}), ElementsAre("list"));
    // Experience 100 meets exp_needed for level 2. The skills come first, then the category, and
    // "list" closes each round.
    EXPECT_THAT(EventsAfter({2, 100}, {{"__base__", 2}, {"late", 1}}),
                ElementsAre("skill __base__", "skill late", "category", "ready", "list"));
    // The empty levels take both skills back to nothing, and a lost level is told like a gained
    // one.
    EXPECT_THAT(EventsAfter({2, 100, {}, research}, {}),
                ElementsAre("skill __base__", "skill late", "started", "list"));
    // Only the end moved, from 65 to 90, so the research is the same one, updated.
    EXPECT_THAT(EventsAfter({2, 100, {}, longer}, {}), ElementsAre("updated", "list"));
    EXPECT_THAT(EventsAfter({3}, {}), ElementsAre("category", "finished", "list"));
}

TEST_F(SkillSystem_, KnowsWhatCanBeLearned) {
    EXPECT_EQ(system.FindSkill("camp")->Sub[0]->SubId, "early");
    EXPECT_EQ(system.FindSkill("camp", "__base__", 1)->Rewards.size(), 1u) << "one reward is missing in the data";
    // Levels count from 1 and the base has two, so both 3 and 0 lie outside.
    EXPECT_EQ(system.FindSkill("camp", "__base__", 3), nullptr);
    EXPECT_EQ(system.FindSkill("camp", "__base__", 0), nullptr);

    // With one point in category level 1 the first base level is within reach. The second asks for
    // category level 2, and the branches wait for their base.
    EventsAfter({1}, {}, 1);
    EXPECT_EQ(StateOf("__base__", 1), State::Learnable);
    EXPECT_EQ(StateOf("__base__", 2), State::NotEnoughLv);
    EXPECT_EQ(StateOf("early", 1), State::NoHaveParent);
    EXPECT_FALSE(system.FindSkill("camp")->HasNew()) << "the first look at it is no news";

    // The points sent are the total, not the rest: 1 minus the 1 spent on the base leaves 0, too
    // few for "early".
    EventsAfter({2}, {{"__base__", 1}}, 1);
    EXPECT_EQ(system.RemainSkillPoint(), 0);
    EXPECT_EQ(StateOf("__base__", 1), State::Learned);
    EXPECT_EQ(StateOf("early", 1), State::NotEnoughSp);
    // Now 2 minus 1 leaves 1. That pays for either branch, hence the count of 2, but not for the
    // second base level, which costs 3.
    EventsAfter({2}, {{"__base__", 1}}, 2);
    EXPECT_EQ(StateOf("early", 1), State::Learnable);
    EXPECT_EQ(StateOf("__base__", 2), State::NotEnoughSp);
    EXPECT_TRUE(system.FindSkill("camp")->HasNew());
    EXPECT_EQ(system.FindSkill("camp")->GetLearnableCount(), 2);
}

TEST_F(SkillSystem_, ResearchWaitsForThePlayersOwnLevel) {
    EventsAfter({2, 100}, {});
    // EventsAfter empties the list only before it sends, so it is emptied again to hold just what
    // the player's level causes.
    events.clear();
    // The category is at level 2; being level with it is not enough, the player has to be above
    // it.
    Connections::Frontend().Handle(Messages::Statistics{.Level = 2});
    EXPECT_THAT(events, ElementsAre());
    Connections::Frontend().Handle(Messages::Statistics{.Level = 3});
    EXPECT_THAT(events, ElementsAre("ready"));
}
}
