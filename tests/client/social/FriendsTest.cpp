/*
 * Checks what the client knows about other players: how they stand to the player, their profiles,
 * whether they are online, and the emoticons the player has. Relations arrive as one message from
 * the server, whereas profiles and online states are fetched over HTTP, for which the tests
 * prepare answers by path. Callbacks then fire while frames run, so the order of the collected
 * texts shows who was told what and when.
 */
#include "gamedata/Social.h"
#include "messages/social/Emotions.h"
#include "net/Connections.h"
#include "player/PlayerInfo.h"
#include "social/PlayerInfoManager.h"
#include "social/SocialSystem.h"
#include "start/GameManager.h"
#include "tests/support/TestApp.h"

namespace {

using Shared::Player::FriendType;

class Friends : public testing::Test {
protected:
    Friends() { GameManager::SetCluster("test", "http://gateway"); }
    // Connections are static and would outlive the test.
    ~Friends() override { Connections::Reset(); }

    TestApp app;
};

TEST_F(Friends, AreWhatTheServerSays) {
    auto& system = SocialSystem::Instance();
    EXPECT_EQ(system.GetFriendly("a"), FriendType::Invalid);
    int updates = 0;
    system.SocialUpdated.Add([&] { ++updates; });
    Connections::Frontend().Handle(Messages::Social{.FollowingEntityIds = {"b"},
                                                    .FriendEntities = {{"a", FriendType::BestFriend}},
                                                    .ReceivedFriendRequests = {"c"},
                                                    .BlockedEntityIds = {"d"}});
    // Four lists arrive in one message, and listeners are told once.
    EXPECT_EQ(updates, 1);
    EXPECT_EQ(system.GetFriendly("a"), FriendType::BestFriend);
    EXPECT_TRUE(system.IsFollowing("b") && system.IsFriendRequested("c") && system.IsBlocked("d"));
    // Following somebody does not make him a friend.
    EXPECT_FALSE(system.IsFriend("b"));
}

TEST_F(Friends, AreKnownFromTheGateway) {
    app.Http.Answer("/players/ada", R"({"entity_id": "ada", "freq": 42, "name": "Ada", "level": 3,
        "clan": {"clan_id": "c", "clan_name": "Tide"}, "display": {"default_body": "PC_Female"}})");
    std::string names;
    const auto hear = [&](const Player::PlayerInfo& info) { names += info.Valid ? info.GetNameFreq(20) : "nobody"; };
    // Neither id is looked up at the gateway: the callback gets an invalid info at once, before a
    // frame has run.
    PlayerInfoManager::RequestPlayerInfo("1000", hear);
    PlayerInfoManager::RequestPlayerInfo("", hear);
    EXPECT_EQ(names, "nobodynobody");
    names.clear();
    PlayerInfoManager::RequestPlayerInfo("ada", hear);
    app.Frames(3);
    // The frequency 42 is padded to four digits, and the number passed to GetNameFreq becomes the
    // size tag.
    EXPECT_EQ(names, "Ada[size=20] #0042 kHz[/size]");
    EXPECT_FALSE(PlayerInfoManager::GetCachedPlayerInfoOrEmpty("ada").IsMale());
    EXPECT_FALSE(PlayerInfoManager::GetCachedPlayerInfoOrEmpty("bo").Valid);
}

TEST_F(Friends, AreShownAsSoonAsTheGatewayAnswersHoweverLate) {
    // The first answer is a failure. RequestPlayerInfo reports it once, as "?", while the two
    // Await calls stay silent and keep trying.
    app.Http.Answer("/players/ada", "", 502);
    app.Http.Answer("/players/bo", R"({"entity_id": "bo", "name": "Bo"})");
    std::string heard;
    PlayerInfoManager::RequestPlayerInfo("ada",
                                         [&](const Player::PlayerInfo& info) { heard += info.Valid ? "" : "?"; });
    PlayerInfoManager::AwaitPlayerInfo("ada", [&](const Player::PlayerInfo& info) { heard += info.Name; });
    PlayerInfoManager::AwaitPlayerInfos(
        {"bo", "ada"}, [&](const PlayerInfoManager::Infos& infos) { heard += " " + infos[0]->Name + infos[1]->Name; });
    app.Run(20);
    EXPECT_EQ(heard, "?");
    app.Http.Answer("/players/ada", R"({"entity_id": "ada", "name": "Ada"})");
    // Long enough for another try. The list comes in the order asked for, Bo before Ada, and only
    // when both are known.
    app.Run(25);
    EXPECT_EQ(heard, "?Ada BoAda");
}

TEST_F(Friends, AreThereForAllWhoAskEvenWhenOneOfThemFails) {
    app.Http.Answer("/online_statuses", R"({"ada": {"Online": true}})");
    int online = 0;
    app.Frames(1);
    // Both callers ask for the same player; the exception of the first must not keep the answer
    // from the second.
    PlayerInfoManager::GetPlayerConnected("ada", [](const PlayerConnected&) { throw std::runtime_error("gone"); });
    PlayerInfoManager::GetPlayerConnected("ada", [&](const PlayerConnected& status) { online += status.Online; });
    app.Frames(4);
    EXPECT_EQ(online, 1);
}

TEST_F(Friends, KeepTheirFavouriteEmoticonsInFront) {
    auto& emotions = SocialSystem::Instance().Emotional;
    Yaml::Emotions data;
    data.Emoticons = {{"x", false, false, "x"}, {"free", true, true, "free"}, {"y", false, false, "y"}};
    emotions.Init(std::make_shared<Yaml::Emotions>(data));
    const auto order = [&] {
        std::string keys;
        for (const auto& emoticon : emotions.Emoticons())
            keys += emoticon->Key + (emoticon->Favorite ? "* " : " ");
        return keys;
    };
    // The first set only tells what the player owns already, so "x" is not marked as new.
    emotions.Set({{}, {"x"}});
    EXPECT_EQ(order(), "free* x y ") << "what he had before is no news";
    // Now "y" is an addition: it becomes a favourite by itself and moves to the front.
    emotions.Set({{}, {"x", "y"}});
    EXPECT_EQ(order(), "y* free* x ");
    EXPECT_TRUE(emotions.HasNewNotifiaction());
    emotions.SetEmoticonFavorite("x", true);
    emotions.SetEmoticonFavorite("y", false);
    // Favourites come first, and a new one joins behind those that are there: "x" follows "free",
    // and "y" falls behind both.
    EXPECT_EQ(order(), "free* x* y ");
    const auto bytes = emotions.ToBytes();
    // The second list holds the keys of the favourite emoticons in their order.
    EXPECT_EQ(std::string(bytes.begin(), bytes.end()), R"([[],["free","x"]])");
}
}
