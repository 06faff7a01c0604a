/*
 * Feeds memos to the encyclopedia from a stored account document, from game data and from a server
 * message, then reads them back from the one shared instance. What was stored and what the server
 * reports end in the same flags per type, while the data yields sorted groups. Each test has its
 * own TestApp.
 */
#include "progression/EncyclopediaSystem.h"

#include <gmock/gmock.h>

#include "core/Json.h"
#include "core/Session.h"
#include "gamedata/Memos.h"
#include "messages/progression/Memo.h"
#include "net/Connections.h"
#include "tests/support/TestApp.h"

namespace {

using EncyclopediaData::MemoType;
using testing::ElementsAre;

class EncyclopediaSystem_ : public testing::Test {
protected:
    // A destructor's body runs before its members go, so the connections are reset while app still
    // exists.
    ~EncyclopediaSystem_() override { Connections::Reset(); }

    TestApp app;
    EncyclopediaSystem& encyclopedia = EncyclopediaSystem::Instance();
};

TEST_F(EncyclopediaSystem_, RemembersWhatTheAccountHolds) {
    // Under key 0 just the 1 may set a flag: 4000 and -1 have to be skipped, and key 100 must not
    // disturb the rest.
    const std::string saved =
        R"({"Memo": {"Memos": [{"Key": 0, "Value": [1, 4000, -1]}, {"Key": 100, "Value": [2]}]}})";
    Session::Storage storage;
    storage["encyclopedia"] = {saved.begin(), saved.end()};
    Session::StorageLoaded(storage);
    const auto& fiction = encyclopedia.GetActiveMemoFlags(MemoType::Fiction);
    EXPECT_EQ(std::ranges::count(fiction, true), 1);
    EXPECT_TRUE(fiction[1]);
    EXPECT_EQ(std::ranges::count(encyclopedia.GetActiveMemoFlags(MemoType::Collect), true), 0);

    const int memo = EncyclopediaSystem::GetRandomMemo(MemoType::Tooltip, true);
    ASSERT_GE(memo, 1) << "there is no text number 0";
    EXPECT_FALSE(EncyclopediaSystem::GetMemoText(MemoType::Tooltip, memo).empty());
    EXPECT_TRUE(encyclopedia.GetActiveMemoFlags(MemoType::Tooltip)[static_cast<std::size_t>(memo)]);
}

TEST_F(EncyclopediaSystem_, SortsMemosThatBelongTogether) {
    // Keys 1 to 4 become indexes 0 to 3. Log 1, Log 2 and Log 10 sit at 2, 0 and 1; sorted as
    // plain text, Log 10 would come before Log 2. X gets the second group.
    Yaml::MemosYaml::Initialize(
        std::make_shared<Yaml::MemosYaml>(Utils::Json::Read<Yaml::MemosYaml>(R"({"memos": {"0": {
        "1": {"name": {"Log 2": null}}, "2": {"name": {"Log 10": null}}, "3": {"name": {"Log 1": null}},
        "4": {"name": {"X": null}}}}})")));
    // Loading twice has to rebuild the groups; appending would leave four.
    for (int i = 0; i < 2; ++i) {
        Session::YamlLoaded();
        const auto& groups = encyclopedia.GetSubMemos(MemoType::Collect);
        ASSERT_EQ(groups.size(), 2u);
        EXPECT_EQ(groups[0].Title, "Log");
        EXPECT_THAT(groups[0].Indexes, ElementsAre(2, 0, 1));
    }
    EXPECT_EQ(encyclopedia.SubMemoIndexOf(MemoType::Collect, 1), 0);

    int collected = -1;
    encyclopedia.MemoCollected.Add([&](MemoType, int index) { collected = index; });
    // The number 5 in the message becomes index 4, in the event as well as in the flags.
    Connections::Frontend().Handle(Messages::MemoCollected{Shared::Memo::MemoType::Faction, 5});
    EXPECT_EQ(collected, 4);
    EXPECT_TRUE(encyclopedia.GetActiveMemoFlags(MemoType::Faction)[4]);
}
}
