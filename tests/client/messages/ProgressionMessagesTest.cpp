/*
 * Checks missions, skills, rewards, titles and other progress messages against known MessagePack
 * rows. Tables of packed messages and expected bytes cover filled and default values, and the
 * reading tests unpack long nested rows and look at single fields. The last two tests cover
 * effects and steps of unknown kind, which are passed over, and enumeration values at the edge of
 * their range. NoReward is used for expected output as well as for input.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "messages/progression/Advisor.h"
#include "messages/progression/Attendance.h"
#include "messages/progression/Faction.h"
#include "messages/progression/FactionDelivery.h"
#include "messages/progression/Leaderboard.h"
#include "messages/progression/Memo.h"
#include "messages/progression/Mission.h"
#include "messages/progression/Offer.h"
#include "messages/progression/Quest.h"
#include "messages/progression/Rewarded.h"
#include "messages/progression/Season.h"
#include "messages/progression/SkillResearch.h"
#include "messages/progression/Skills.h"
#include "messages/progression/SupportRequest.h"
#include "messages/progression/Title.h"
#include "net/WireTypes.h"
#include "tests/client/messages/WireBytes.h"

namespace {

using namespace Messages;
using Shared::Economy::Currency;
using Shared::Faction::FactionType;
using Shared::Memo::MemoType;
using Shared::Skill::Category;

// An array of 14 nils, the form of a RewardInfo in which nothing is set. Its leading blank lets it
// follow another row directly.
const std::string NoReward = "9e c0c0c0c0c0c0c0 c0c0c0c0c0c0c0";

// Builds a row of count flags with the listed ones on. Each index must be less than count, since
// operator[] does not check it.
std::vector<bool> Bits(std::size_t count, std::initializer_list<std::size_t> set) {
    std::vector<bool> bits(count);
    for (const std::size_t bit : set)
        bits[bit] = true;
    return bits;
}

TEST(ProgressionMessages, AreWrittenInTheServersForm) {
    // Flags are packed eight to a byte, the first in the highest bit: of 16 flags, 0 gives 80 in
    // the first byte and 9 gives 40 in the second. RepairEffect gets its kind number 0822 from
    // being held in Rewarded, while SkillRewardEffect is packed by itself and needs the true to
    // get one.
    const std::pair<std::string, std::string> messages[] = {
        {PackedHex(Memos{{{MemoType::Collect, Bits(16, {0, 9})}}}), "91 81 00 a28040"},
        {PackedHex(AdvisorTargets{{{"t", 0.5f}}, {"t"}}), "92 81 a174ca3f000000 91a174"},
        {PackedHex(AttendanceReward{true, {}, Money{200, Currency::Gem}, {}, 1, VoucherInfo{"v", 3}}),
         "96 c3 00 92d100c801 c0 01 92a17603"},
        {PackedHex(ReportFactionProp{"e", 40000, {70000, 5}}), "93 a165 cd9c40 92cd117005"},
        {PackedHex(
             Rewarded{RepairEffect{Shared::System::RewardEffect::Repair, Shared::Item::Result::Success, "i", {}}, {}}),
         "92 95 cd0822 0a 02 a169 c0" + NoReward},
        {PackedHex(SkillRewardEffect{Shared::System::RewardEffect::SkillLearned, {"s", 2, "__base__"}}, true),
         "93 cd080f 02 93 a173 02 a85f5f626173655f5f"},
    };
    for (const auto& [written, expected] : messages)
        EXPECT_EQ(written, ToHex(FromHex(expected)));
}

TEST(ProgressionMessages, WriteWhatIsMissingAsTheServerExpects) {
    // A missing value does not have one common form. Depending on the field it is nil (c0), an
    // empty text (a0), list (90) or map (80), a zero, or ff, which is -1. Fields still keep their
    // places, so the array count does not depend on what is set.
    const std::pair<std::string, std::string> messages[] = {
        {PackedHex(RewardInfo{}), NoReward},
        {PackedHex(MissionInfos{}), "95 90 80 c0 00 c0"},
        {PackedHex(Mission{}), "9a a0 a0 ff c0 c0 90 c0 c0 c0 c0"},
        {PackedHex(MissionToDo{}), "98 a0 ff c0 ff 00 00 c0 c0"},
        {PackedHex(ItemTodoCondition{}), "95 c0 c0 c0 c0 00"},
        {PackedHex(TodoTemplate{}), "97 ff c0 c0 00 ff 00 c2"},
        {PackedHex(Offers{}), "93 c0 920000 80"},
        {PackedHex(SkillCategoryResearchTime{}), "94 ca00000000 c0 ca00000000 cb0000000000000000"},
        {PackedHex(SkillCategoryResearching{}), "94 c0 c0 c0 c0"},
        {PackedHex(ResearchSkillCategory{Category::Defense, {}}), "92 04 c0"},
        {PackedHex(ReceiveAdvisorPoint{}), "92 c0 c0"},
        {PackedHex(Season{}), "98 a0 c0 cb0000000000000000 cb0000000000000000 a0 a0 c0 c0"},
        {PackedHex(Title{}), "93 a0 c0 c0"},
        {PackedHex(SelectTitle{}), "91 a0"},
        {PackedHex(TargetTitle{}), "91 c0"},
    };
    for (const auto& [written, expected] : messages)
        EXPECT_EQ(written, ToHex(FromHex(expected)));
}

TEST(ProgressionMessages, ReadWhatTheServerSends) {
    // The outer array of five holds one mission of ten elements. Inside it, the reward is an array
    // of 14 with most parts set, and the bonus reward is an array of four that begins with
    // NoReward. The time limit 0e10 is 3600.
    const auto infos = UnpackedHex<MissionInfos>(
        "95 91 9a a16d a172 02 a173 c0"
        " 91 98 a174 04 a16c 01 02 03 c0 920304"
        " 9e 0a 810105 c0 c0 810203 91 93a17302a0 91a174 810264 91 97a1700102c0a3726564c0c0 c0 91 92a17603 07 90 c0"
        " 94" +
        NoReward +
        " 01 02 cb4000000000000000"
        " c0 cd0e10"
        " 8102cb4000000000000000 8102a46e6f6e65 03 c0");
    const Mission& mission = infos.Missions.at(0);
    EXPECT_EQ(mission.Todos.at(0).Type, Shared::Faction::MissionTodoType::Delivery);
    EXPECT_EQ(mission.Todos.at(0).Destination, (Point2{3, 4}));
    EXPECT_EQ(mission.Reward->Exp, 10);
    EXPECT_EQ(mission.Reward->Currency->At(Currency::Gem), 5);
    EXPECT_EQ(mission.Reward->Abilities->At(Shared::Ability::Basic::Dexterity), 3);
    EXPECT_EQ(mission.Reward->UnlockedSkills->at(0).Level, 2);
    EXPECT_EQ(mission.Reward->FriendshipPoint->At(FactionType::TheFirm), 100);
    EXPECT_EQ(mission.Reward->Items->at(0).ColorR, "red");
    EXPECT_FALSE(mission.Reward->RandomItems);
    EXPECT_EQ(mission.Reward->QuestScore, 7);
    // An empty list (90) counts as present, whereas the nil after it leaves BlueprintIds unset.
    EXPECT_TRUE(mission.Reward->RecipeIds);
    EXPECT_FALSE(mission.Reward->BlueprintIds);
    EXPECT_EQ(mission.BonusReward->MaxCount, 2);
    EXPECT_FALSE(mission.StartedAt);
    EXPECT_EQ(mission.TimeLimit, 3600);
    EXPECT_EQ(infos.RecommendFailReasons->At(FactionType::TheFirm), "none");
    EXPECT_EQ(infos.ShuffleCount, 3);

    // Category 6 holds a nested research record of four elements: nil, the double 2.0, the float
    // 0.5 and a gauge whose first number is its maximum.
    const auto skills = UnpackedHex<Skills>(
        "96 91 93 04 a173 81a17802 07"
        " 81 06 94 01 02 c0 94 c0 cb4000000000000000 ca3f000000 93050090"
        " 00 90 80");
    EXPECT_EQ(skills.SkillList.at(0).Levels.At("x"), 2);
    const SkillCategoryResearching& research = *skills.Categories.At(Category{6}).Researching;
    EXPECT_EQ(research.EndsAt, 2.0);
    EXPECT_EQ(research.SavedTime, 0.5f);
    EXPECT_EQ(research.SkipCost->_max, 5);

    // The single byte 01 has only its lowest bit set, which is flag 7, the last of eight.
    EXPECT_EQ(UnpackedHex<Memos>("91 81 01 a101").CollectedMemos.At(MemoType::Faction), Bits(8, {7}));
    // The currency inside Money stays the 9 that was sent and does not turn into Invalid.
    EXPECT_EQ(UnpackedHex<QuestScoreInfos>("93 a163 05 91 93 0a 920509 01").QuestScoreRewards.at(0).Money.Currency,
              Currency{9});
}

TEST(ProgressionMessages, PassOverEffectsAndStepsThatAreNewToThisClient) {
    // Kind 999 (03e7) is not known, so the effect stays at the first alternative. Its remaining
    // elements, 01 and the list 9102, must still be skipped whole, or the reward after them would
    // be read from the wrong place and Exp would not be 5.
    const auto rewarded = UnpackedHex<Rewarded>("92 93cd03e7019102 9e05c0c0c0c0c0c0c0c0c0c0c0c0c0");
    EXPECT_EQ(rewarded.Effect.index(), 0u);
    EXPECT_EQ(rewarded.Reward.Exp, 5);

    // The goal is of a known kind and is read, while the step after it is not and is skipped.
    // Point and Monitoring come later in the row and show that reading went on at the right
    // element.
    const auto offer = UnpackedHex<TodoTemplate>("97 02 93cd0db6a17207 92cd0dc59101 02 01 03 c3");
    EXPECT_EQ(std::get<CraftGoal>(offer.Goal).Category, Category::Gathering);
    EXPECT_EQ(offer.CurrentTodo.index(), 0u);
    EXPECT_EQ(offer.Point, 3);
    EXPECT_TRUE(offer.Monitoring);
}

TEST(ProgressionMessages, KnowTheRangesOfEnumerations) {
    // Both helpers read a message with one field and turn its enumeration into an int, so that two
    // different types fit into one table. The highest values kept are 7 and 13. The next ones up,
    // 8 and 14, give -1, as does category 0.
    const auto calendar = [](const char* bytes) {
        return static_cast<int>(UnpackedHex<GetAttendanceRewards>(bytes).Category);
    };
    const auto effect = [](const char* bytes) { return static_cast<int>(UnpackedHex<RewardEffect>(bytes).Type); };
    const std::pair<int, int> readAndExpected[] = {
        {calendar("91 00"), -1}, {calendar("91 07"), 7}, {calendar("91 08"), -1},
        {effect("91 06"), 6},    {effect("91 0d"), 13},  {effect("91 0e"), -1},
    };
    for (const auto& [read, expected] : readAndExpected)
        EXPECT_EQ(read, expected);
}
}
