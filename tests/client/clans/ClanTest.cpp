/*
 * Covers how a clan is fetched, read and asked about its members' rights. The first two tests
 * script the gateway's answers and watch what ClanSystem::GetClanInfo hands to its callbacks; the
 * others need no connection and work on parsed JSON or on plain role messages. GetClanInfo answers
 * later, so frames have to run between asking and checking.
 */
#include "clans/Clan.h"

#include "clans/ClanSystem.h"
#include "core/Json.h"
#include "net/Connections.h"
#include "start/GameManager.h"
#include "tests/support/TestApp.h"

namespace {

using Logic::Clan::Clan;
using Shared::Clan::Permissions;

Clan Read(std::string_view json) {
    Clan clan;
    clan.Set(Utils::Json::Read<Logic::Clan::ClanJson>(json), true);
    return clan;
}

// The two questions go to different paths, with and without "?detail". An answer without members
// must serve only the one who can do without them; the other has to wait for the full one.
TEST(Tribe, IsAskedForAgainByWhoNeedsItsMembers) {
    TestApp app;
    GameManager::SetCluster("test", "http://gateway");
    std::vector<std::string> heard;
    const auto ask = [&heard](bool detail) {
        // Looks for the chief to tell the answers apart: "name" means that the clan came without
        // its members, "all" that they were there.
        ClanSystem::GetClanInfo(
            "c1", [&](const ClanSystem::ClanPtr& clan) { heard.push_back(clan->GetMember("chief") ? "all" : "name"); },
            false, detail);
    };
    ask(false);
    ask(true);
    app.Http.Answer("/clans/c1", R"({"id": "c1", "member_count": 1})");
    app.Http.Answer("/clans/c1?detail", R"({"id": "c1", "members": [["chief", 0]]})");
    app.Frames(5);
    EXPECT_THAT(heard, testing::ElementsAre("name", "all"));
    Connections::Reset();
}

TEST(Tribe, IsAskedForAgainWhenItComesWithoutItsMembers) {
    TestApp app;
    GameManager::SetCluster("test", "http://gateway");
    std::size_t members = 0;
    ClanSystem::GetClanInfo("c1", [&](const ClanSystem::ClanPtr& clan) { members = clan->Members->size(); });
    // Three answers that can't be used: no id, no members, and members that are null. The callback
    // reads the size of Members, so it must not be called before the fourth, good one.
    for (const char* broken : {R"({"id": null})", R"({"id": "c1"})", R"({"id": "c1", "members": null})"})
        app.Http.Answer("/clans/c1?detail", broken);
    app.Http.Answer("/clans/c1?detail", R"({"id": "c1", "members": [["chief", 0]]})");
    // Asking again may take a while, hence seconds here and not a few frames.
    app.Run(10);
    EXPECT_EQ(members, 1u);
    Connections::Reset();
}

TEST(Tribe, IsReadFromTheGateway) {
    const Clan clan = Read(R"({"id": "c1", "name": "Rex", "member_count": 9, "appliers": ["new"],
        "members": [["chief", 1], ["smith", 7]],
        "role_infos": {"7": {"id": 7, "grade": 2, "permissions": 16, "user_type": 0, "name": "Smith"},
                       "9": {"id": 9, "grade": 1, "permissions": 0, "user_type": 0, "name": "Guard"},
                       "1": {"id": 1, "grade": 1, "permissions": 0, "user_type": 1, "name": "Chief"}}})");
    ASSERT_EQ(clan.RoleInfos().size(), 3u);
    // The roles come as 7, 9, 1 and are put in order: the head first, then by grade. Chief and
    // Guard both have grade 1, so it is the user type that puts 1 before 9; Smith with grade 2
    // comes last.
    EXPECT_EQ(clan.RoleInfos()[0].Id, 1);
    EXPECT_EQ(clan.RoleInfos()[1].Id, 9);
    EXPECT_EQ(clan.RoleInfos()[2].Id, 7);
    EXPECT_EQ(clan.MemberCount(), 2) << "the list counts, not the number beside it";
    EXPECT_EQ(clan.GetMember("smith")->RoleId, 7);
    // Who has only applied is no member, but is found among the appliers and marked as one.
    EXPECT_FALSE(clan.GetMember("new"));
    EXPECT_TRUE(clan.GetApplier("new")->IsApplier);
    // Without a list of members the number sent along is all there is, so it counts.
    EXPECT_EQ(Read(R"({"id": "c2", "member_count": 9})").MemberCount(), 9);
}

TEST(Tribe, LetsItsHeadDoEverything) {
    const Messages::MemberRole chief{.Name = "Chief", .UserType = Shared::Clan::UserType::Root};
    const Messages::MemberRole smith{
        .Name = "Smith", .Permissions = Permissions::Research, .UserType = Shared::Clan::UserType::Normal};
    EXPECT_TRUE(MemberRoleExtension::HasPermission(chief, Permissions::PromoteMember));
    // The head has no permissions set and still may do everything, yet None is refused even to
    // him, as it names no permission at all.
    EXPECT_FALSE(MemberRoleExtension::HasPermission(chief, Permissions::None));
    EXPECT_TRUE(MemberRoleExtension::HasPermission(smith, Permissions::Research));
    EXPECT_FALSE(MemberRoleExtension::HasPermission(smith, Permissions::PromoteMember));
    EXPECT_EQ(MemberRoleExtension::GetName(chief), "Chief <em>[icon=crown]</em>");
    EXPECT_EQ(MemberRoleExtension::GetName(smith), "Smith");
}
}
