/*
 * Checks how the list of server clusters is read from JSON, which texts and choices it offers the
 * player, and how accounts are asked for. A cluster list is loaded first, and names, links and
 * maintenance times are then taken from it for the current locale. Account requests go through the
 * app's fake HTTP and are answered only as frames pass, which leaves time for the signed-in
 * account to change in between.
 */
#include "login/Clusters.h"

#include "accountkit/ZimAPI.h"
#include "engine/app/Platform.h"
#include "tests/support/TestApp.h"
#include "text/LocalizeSystem.h"

using testing::ElementsAre;
using testing::HasSubstr;

namespace {
class Clusters_ : public testing::Test {
protected:
    Clusters_() { LocalizeSystem::SetLocale("ko_KR"); }
    ~Clusters_() override {
        // Locale and login are global and would otherwise reach into the next test.
        LocalizeSystem::SetLocale({});
        ZimAPI::Login().QPSN.clear();
    }

    TestApp app;
    Clusters clusters;
};
}

TEST_F(Clusters_, ReadListsAndKeepThemWhenTheNextOneIsBroken) {
    clusters.LoadFromJson(R"({
        "clusters": {"a": {"name": {"en_US": "Shore"}, "gateway_url_root": "http://a"}, "ios_review_9": {}, "b": {}},
        "urls": {"help": {"titles": {"ko_KR": "도움말"}, "icon": "sign_info", "url": "http://help"}},
        "links": {"en_US": ["gone", "help"]}})");
    // The broken text must leave the lists loaded just before untouched.
    clusters.LoadFromJson("{ broken");
    EXPECT_THAT(clusters.GetClusterKeys(), ElementsAre("a", "b"));
    // There is no Korean name, so the English one is used; an unknown cluster gives an empty name.
    EXPECT_EQ(clusters.GetCluster("a").GetName("ko_KR"), "Shore");
    EXPECT_EQ(clusters.GetCluster("else").GetName("ko_KR"), "");
    EXPECT_EQ(clusters.GetRecommendableCluster(), "a");  // the other one has no gateway
    // The links exist only for en_US and serve the Korean locale as well. "gone" has no entry
    // under urls and is dropped.
    ASSERT_EQ(clusters.GetOutlinks().size(), 1u);
    EXPECT_EQ(clusters.GetOutlinks()[0]->GetTitle("ko_KR"), "도움말");
    EXPECT_EQ(clusters.GetMaintenanceText(), "");
}

TEST_F(Clusters_, SayWhenTheServersRest) {
    // The number is how many dates the text shows, counted by the Korean sign for month. Within
    // one day there are none, across a month there are two.
    const std::pair<std::string, int> cases[] = {
        {R"("utc_start": "2026/05/03 04:00", "utc_end": "2026/05/03 05:30")", 0},
        {R"("utc_start": "2026/05/03 04:00", "utc_end": "2026/06/03 05:30")", 2},
    };
    for (const auto& [times, dates] : cases) {
        clusters.LoadFromJson(R"({"clusters": {}, "maintenance": {"name": {"en_US": "점검"}, )" + times + "}}");
        const std::string text = clusters.GetMaintenanceText();
        EXPECT_TRUE(text.starts_with("점검  <em>")) << text;
        EXPECT_THAT(text, HasSubstr(" - "));
        int found = 0;
        for (std::size_t at = 0; (at = text.find("월", at)) != std::string::npos; ++at)
            ++found;
        EXPECT_EQ(found, dates) << text;
    }
    // Times that can't be read leave the place for them empty, and the name still appears.
    clusters.LoadFromJson(R"({"maintenance": {"name": {"en_US": "점검"}, "utc_start": "soon", "utc_end": "later"}})");
    EXPECT_EQ(clusters.GetMaintenanceText(), "점검  <em></em>");
}

TEST_F(Clusters_, RecommendWhoWasPlayedLastUntilThePlayerChooses) {
    Clusters::Account account;
    EXPECT_EQ(account.GetRecommendedPlayer(), Clusters::Choice("", 0));
    account.Players = {{.DisconnectedAt = 5, .PlayerEntityId = "a"},
                       {.DisconnectedAt = 9, .PlayerEntityId = "b"},
                       {.DisconnectedAt = 9, .PlayerEntityId = "c"}};
    // b and c were both played last at 9, and the earlier in the list wins.
    EXPECT_EQ(account.GetRecommendedPlayer(), Clusters::Choice("b", 1));
    for (const Clusters::Choice& choice : {Clusters::Choice("c", 2), Clusters::Choice("", 3)}) {
        account.ApplyRecommendedPlayer(choice);
        EXPECT_EQ(account.GetRecommendedPlayer(), choice);
    }
    // A chosen player who is not in the list no longer counts, and the recommendation goes back to
    // b.
    account.ApplyRecommendedPlayer({"deleted", 4});
    EXPECT_EQ(account.GetRecommendedPlayer(), Clusters::Choice("b", 1));
}

TEST_F(Clusters_, ForgetTheAnswerForAnAccountThatHasSignedOut) {
    clusters.LoadFromJson(R"({"clusters": {"a": {"gateway_url_root": "http://a"}}})");
    int answers = 0;
    const auto count = [&](Clusters::Account*) { ++answers; };
    clusters.GetOrRequestAccounts("a", clusters, count);
    // The account changes while the request is under way, so its answer belongs to somebody else
    // and must not reach the callback.
    ZimAPI::Login().QPSN = "another";
    app.Http.Answer("/accounts", R"({"players": []})");
    app.Frames(2);
    EXPECT_EQ(answers, 0);
    // -1 means the count is not known yet, unlike the 0 below, which the gateway has told.
    EXPECT_EQ(clusters.GetPlayerCount("a"), -1);
    clusters.GetOrRequestAccounts("a", clusters, count);
    app.Frames(2);
    EXPECT_EQ(answers, 1);
    EXPECT_EQ(clusters.GetPlayerCount("a"), 0);
}
