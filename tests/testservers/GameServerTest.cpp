/*
 * Plays a client against a running test server and checks what the server sends back. A test hangs
 * up handlers that copy messages into local variables, connects, sends requests and then waits in
 * Until for a condition on those variables. Where a player has to stand on the island, Auth and
 * Ready go first, and sending them again on the same connection stands for coming back after a
 * break. Some tests also reach into the server itself, to hand out items, move a player or the
 * clock, or look at buildings and clans. Handlers hung on the result of Send deal with the answers
 * to that one request.
 */
#include "testservers/GameServer.h"

#include <algorithm>
#include <cmath>
#include <map>

#include "messages/buildings/Artifact.h"
#include "messages/buildings/Construction.h"
#include "messages/buildings/TutorialBoat.h"
#include "messages/entities/AppearAnimal.h"
#include "messages/entities/AppearPlayer.h"
#include "messages/entities/Damage.h"
#include "messages/entities/PlayerDisplay.h"
#include "messages/entities/Riding.h"
#include "messages/items/Gathering.h"
#include "messages/progression/Quest.h"
#include "messages/social/Clan.h"
#include "messages/social/ClanMembers.h"
#include "messages/social/Emotions.h"
#include "messages/social/Friends.h"
#include "messages/social/Social.h"
#include "messages/world/Cheat.h"
#include "messages/world/Chunk.h"
#include "messages/world/EnergyWarning.h"
#include "messages/world/Session.h"
#include "messages/world/Timer.h"
#include "messages/world/Touch.h"
#include "messages/world/Welcome.h"
#include "net/ProtocolMessages.h"
#include "tests/client/net/PlayedConnection.h"
#include "tests/testservers/TwoPlayers.h"
#include "testservers/Belongings.h"
#include "testservers/Buildings.h"
#include "testservers/Ground.h"
#include "testservers/Island.h"
#include "testservers/Tribes.h"

TEST(GameServer, SendsTheGardensAroundThePlayer) {
    PlayedConnection play;
    // Keyed by chunk, so a chunk that is sent twice still counts once towards the six.
    std::map<std::pair<int, int>, std::vector<std::uint8_t>> gardens;
    play.Client->On<Messages::Chunk>([&](const Messages::Chunk& chunk) {
        gardens[{chunk._Chunk.x, chunk._Chunk.y}] = chunk.Garden;
    });
    ASSERT_TRUE(play.Connect());
    play.Client->Send(Messages::SetChunk{.Chunk = {7, 4}});
    // A block of three by three around {7, 4} would make nine chunks; with one side of it off the
    // map, six remain.
    EXPECT_TRUE(play.Until([&] { return gardens.size() == 6; })) << "the chunks beyond the map are left out";
    // Looking up a chunk that never came would add an empty garden, so the comparison fails
    // instead of crashing. The extra brackets keep the macro from splitting its argument at the
    // comma within the braces.
    EXPECT_EQ((gardens[{6, 4}]), TestServers::Island::Of("home").Garden(6, 4));
}

TEST(GameServer, LetsQuestsGoOnByWhatPlayersDo) {
    PlayedConnection play;
    std::string quest;
    play.Client->On<Messages::NotifyQuestProceed>(
        [&](const Messages::NotifyQuestProceed& message) { quest = message.QuestId; });
    ASSERT_TRUE(play.Connect());
    // The greeting is the deed that moves the quest on; nothing in the request names a quest, so
    // the server has to find the match itself.
    play.Client->Send(Messages::PlayEmoticon{.EmoticonId = "hello"});
    EXPECT_TRUE(play.Until([&] { return !quest.empty(); }));
    EXPECT_EQ(quest, "daily_greet");
}

TEST(GameServer, PutsUpWhatDevelopersAskFor) {
    PlayedConnection play;
    std::optional<Messages::AppearArtifact> fire;
    play.Client->On<Messages::AppearArtifact>([&](const Messages::AppearArtifact& building) { fire = building; });
    ASSERT_TRUE(play.Connect());
    play.Client->Send(Messages::Auth{.EntityId = "robin"});
    play.Client->Send(Messages::Ready{});
    play.Client->Send(Messages::Cheat{"prop 6001 position:70,30 level:30"});
    // Has to be an ASSERT, because the lines below read the optional and may not do so while it is
    // empty.
    ASSERT_TRUE(play.Until([&] { return fire.has_value(); }));
    EXPECT_EQ(fire->Tile, Point2(70, 30));
    EXPECT_EQ(fire->States.Level, 30);
    // The building stands complete at once, without anybody having put materials or work into it.
    EXPECT_EQ(fire->States.BuildingState, Shared::Artifact::BuildingState::Completed);
}

TEST(GameServer, ShowsWhatPlayersWear) {
    PlayedConnection play;
    std::optional<Messages::PlayerDisplay> look;
    play.Client->On<Messages::PlayerDisplay>([&](const Messages::PlayerDisplay& display) { look = display; });
    ASSERT_TRUE(play.Connect());
    play.Client->Send(Messages::Auth{.EntityId = "robin"});
    play.Client->Send(Messages::Ready{});
    play.Client->Send(Messages::Cheat{"wear leather_vest"});
    ASSERT_TRUE(play.Until([&] { return look.has_value(); }));
    EXPECT_EQ(look->Body, "models/people/costumes/m_body_hunter_01.prefab");
    // A copy, since the handler overwrites look with each new display and the old colours are
    // needed for comparison.
    const auto colors = look->BodyColor;

    TestServers::Belongings& things = play.Server.Things();
    // Wearing the vest by cheat also puts it into the bag, and the test counts on finding it at
    // the end. This is a copy of the item, so dyeing it changes nothing until it goes through
    // Change.
    Messages::Item vest = things.Of("robin").Bag.back();
    vest.ColorR = "2F8C8A";
    things.Change(play.Session(), {vest}, {});
    ASSERT_TRUE(play.Until([&] { return look->BodyColor != colors; })) << "it was dyed while he wore it";
    // Taking the item out of the bag is enough: no request to undress is sent, yet the look must
    // fall back to the plain costume.
    things.Take(play.Session(), {vest.Id});
    EXPECT_TRUE(play.Until([&] { return look->Body == "models/people/costumes/m_body_traveller_01.prefab"; }))
        << "it is gone, so he stands there in his own clothes";
}

TEST(GameServer, CatchesAnimalsInTraps) {
    PlayedConnection play;
    std::string trap, victim;
    bool isInhabited = false;
    play.Client->On<Messages::AppearAnimal>([&](const Messages::AppearAnimal&) { isInhabited = true; });
    // The sprung trap has to be known before the hit arrives, because the handler below compares
    // the attacker with the id kept here.
    play.Client->On<Messages::ArtifactState>([&](const Messages::ArtifactState& state) {
        if (state.Trap && state.Trap->Trapped)
            trap = state.EntityId;
    });
    play.Client->On<Messages::Damaged>([&](const Messages::Damaged& hit) {
        // Without the check for an empty id, a hit that names no attacker would match a trap that
        // hasn't sprung yet.
        if (!trap.empty() && hit.AttackerId == trap)
            victim = hit.VictimId;
    });
    ASSERT_TRUE(play.Connect());
    play.Client->Send(Messages::Auth{.EntityId = "robin"});
    play.Client->Send(Messages::Ready{});
    // The lure waits until at least one animal has appeared, so that there is something to catch.
    ASSERT_TRUE(play.Until([&] { return isInhabited; }));
    play.Client->Send(Messages::Cheat{"lure"});
    EXPECT_TRUE(play.Until([&] { return !victim.empty(); }));
}

TEST(GameServer, LeadsBigAnimalsRoundBuildings) {
    // These two agree with the herd in the cheat below: 2005 followed by 30 gives 200530. Change
    // them together.
    constexpr int Longneck = 2005, Count = 30;
    constexpr float Body = 260;
    PlayedConnection play;
    std::map<std::string, int> steps;  // of each longneck that was born in the village
    // Counts the moves of an animal and checks its way at five points from the first to the last
    // point of each path. From x 0 to x 400 that means 0, 100, 200, 300 and 400. A path needs at
    // least one point, as front and back are read unchecked.
    const auto follow = [&](const Messages::Move& move) {
        ++steps[move.EntityId];
        for (const Messages::Movement& movement : move.Movements)
            for (const float share : {0.0f, 0.25f, 0.5f, 0.75f, 1.0f}) {
                const WorldPosition &from = movement.Path.front().Position, &to = movement.Path.back().Position;
                const WorldPosition place{std::lerp(from.x, to.x, share), std::lerp(from.y, to.y, share)};
                // The free space around each point must be at least 259, the body of 260 with one
                // unit of slack.
                EXPECT_GE(play.Server.Buildings->RoomAround(place), Body - 1) << move.EntityId;
            }
    };
    play.Client->On<Messages::AppearAnimal>([&](const Messages::AppearAnimal& animal) {
        if (animal.EntityType == Longneck)
            follow(animal.Move);
    });
    play.Client->On<Messages::Move>([&](const Messages::Move& move) {
        // Moves of players and of other animals come in here too; an id that did not appear as a
        // longneck is passed over.
        if (steps.contains(move.EntityId))
            follow(move);
    });
    ASSERT_TRUE(play.Connect());
    play.Client->Send(Messages::Auth{.EntityId = "robin"});
    play.Client->Send(Messages::Ready{});
    // Sets the player down at the chosen tile before the herd is asked for, without making him
    // walk there.
    play.Server.Places["robin"].Position = TestServers::CentreOf({66, 45});
    play.Client->Send(Messages::Cheat{"spawn animal herd 200530"});
    EXPECT_TRUE(play.Until([&] {
        // An animal counts once it has moved again after its appearance. Half of 30 is 15, so at
        // least 16 of them must have done so; a herd that stands still would pass the distance
        // checks but fail here.
        return std::ranges::count_if(steps, [](const auto& animal) { return animal.second > 1; }) > Count / 2;
    }));
}

TEST(GameServer, BringsNewcomersHomeOverTwoIslands) {
    PlayedConnection play;
    R7Network::Connection& client = *play.Client;
    std::vector<std::string> islands;
    bool isUnderWay = false;
    client.On<Messages::Welcome>([&](const Messages::Welcome& welcome) { islands.push_back(welcome.Region.Id); });
    client.On<Messages::Emigrated>([&](const auto&) { isUnderWay = true; });
    // Second half of the departure: the server names the region and the entry point, and the
    // client sends both back unchanged. Emigrated is awaited only after that.
    client.On<Messages::DepartTutorialReady>([&](const Messages::DepartTutorialReady& ready) {
        client.Send(Messages::DepartTutorialFor{ready.TargetRegionId, ready.EntryPointOffset});
    });
    // Clears the flag first, so that leave can't take the last departure for a new one. The count
    // is copied when the wait begins, which makes it wait for one more Welcome than before. A
    // Welcome that fails to come shows in the list at the end.
    const auto enter = [&] {
        isUnderWay = false;
        client.Send(Messages::Auth{.EntityId = "player-1"});
        client.Send(Messages::Ready{});
        play.Until([&, count = islands.size()] { return islands.size() > count; });
    };
    const auto leave = [&] {
        client.Send(Messages::DepartTutorial{});
        return play.Until([&] { return isUnderWay; });
    };
    ASSERT_TRUE(play.Connect());
    enter();
    TestServers::Belongings& things = play.Server.Things();
    // Makes an item, puts it into the player's bag and returns its id, since the raft is told
    // which items to take by id.
    const auto give = [&](const char* prototype) {
        const Messages::Item item = things.Make(prototype);
        things.Give(play.Session(), {item});
        return item.Id;
    };
    Messages::PutMaterialsIntoTutorialBoat materials;
    // The key names the place on the raft and the list holds item ids, so branches go in as "log"
    // and the string as "rope".
    materials.Materials["log"] = {give("branch"), give("branch")};  // a helper brings the third
    materials.Materials["rope"] = {give("string")};
    client.Send(Messages::ParticipateTutorialBoat{});
    client.Send(materials);
    enter();  // the line was cut: the raft stays as he left it
    ASSERT_TRUE(leave()) << "the raft sails";
    enter();
    ASSERT_TRUE(leave()) << "the balloon flies";
    enter();
    enter();
    // One entry for each of the five calls of enter: the beach, the beach again after the cut
    // line, the cove after the raft, home after the balloon, and home once more, because whoever
    // has arrived stays there.
    EXPECT_EQ(islands, (std::vector<std::string>{"first_beach", "first_beach", "safe_cove", "home", "home"}));
}

TEST(GameServer, LeavesOneStringInTheChestOnTheFirstBeach) {
    PlayedConnection play;
    int answers = 0;
    play.Client->On<Messages::Clock>([&](const auto&) { ++answers; });
    ASSERT_TRUE(play.Connect());
    play.Client->Send(Messages::Auth{.EntityId = "player-1"});
    play.Client->Send(Messages::Ready{});
    for (int i = 0; i < 2; ++i)  // a cut line brings the chest back
        play.Client->Send(Messages::CustomQuestEvent{"washed_chest"});
    // Asked last, as a marker: once the clock is answered, both chest events sent before it have
    // been dealt with. Without it the count could be taken too early and miss a second string.
    play.Client->Send(Messages::GetClock{});
    ASSERT_TRUE(play.Until([&] { return answers > 0; }));
    EXPECT_EQ(std::ranges::count(play.Server.Things().Of("player-1").Bag, "string", &Messages::Item::Prototype), 1);
}

TEST(GameServer, LetsFlightsGoOnWhenPlayersComeBack) {
    using Shared::Display::BoardingOn;
    PlayedConnection play;
    std::vector<BoardingOn> entered;
    play.Client->On<Messages::AppearPlayer>([&](const Messages::AppearPlayer& player) {
        // Other players may appear as well, and their display must not end the wait in enter.
        if (player.EntityId == "player-1")
            entered.push_back(player.Display.BoardingOn);
    });
    const auto enter = [&] {
        play.Client->Send(Messages::Auth{.EntityId = "player-1"});
        play.Client->Send(Messages::Ready{});
        return play.Until([&, count = entered.size()] { return entered.size() > count; });
    };
    ASSERT_TRUE(play.Connect());
    ASSERT_TRUE(enter());
    EXPECT_NE(entered.back(), BoardingOn::AirBalloon);
    play.Client->Send(Messages::Cheat{"fly"});
    // Coming back in the middle of the flight must show the player still aboard.
    ASSERT_TRUE(enter());
    EXPECT_EQ(entered.back(), BoardingOn::AirBalloon);

    bool isOver = false;
    play.Client->On<Messages::UnmountAirBalloon>([&](const auto&) { isOver = true; });
    // Puts the server's clock 900 ahead, so that the flight ends without the test waiting it out.
    // The handler is hung up before this, or the message could slip by.
    play.Server.ClockAhead += 15 * 60;
    EXPECT_TRUE(play.Until([&] { return isOver; }));
    // The server announces the landing and the client confirms it with the same kind of message;
    // only then does the test enter again and expect him on the ground.
    play.Client->Send(Messages::UnmountAirBalloon{});  // he has landed
    ASSERT_TRUE(enter());
    EXPECT_NE(entered.back(), BoardingOn::AirBalloon);
}

TEST(GameServer, LeavesNoRequestBetweenFriends) {
    TwoPlayers players;
    int accepted = 0;
    Messages::Social first, second;
    players.First.On<Messages::Social>([&](const Messages::Social& social) { first = social; });
    players.Second->On<Messages::Social>([&](const Messages::Social& social) { second = social; });
    // Either of the two may get the acceptance, depending on whose request arrives first, so both
    // connections add to one counter.
    for (R7Network::Connection* asker : {&players.First, players.Second.get()})
        asker->On<Messages::FriendRequestAccepted>([&](const auto&) { ++accepted; });
    ASSERT_TRUE(players.Enter());
    players.First.Send(Messages::RequestFriend{"neighbour"});
    players.Second->Send(Messages::RequestFriend{"robin"});  // whichever comes later answers the other
    // Waits for both friend lists as well as the acceptance, because these are separate messages
    // and the checks below need the latest state on both sides.
    ASSERT_TRUE(players.Until(
        [&] { return accepted == 1 && first.FriendEntities.size() > 0 && second.FriendEntities.size() > 0; }));
    for (const Messages::Social* social : {&first, &second}) {
        EXPECT_EQ(social->FriendEntities.size(), 1u);
        EXPECT_TRUE(social->SentFriendRequests.empty() && social->ReceivedFriendRequests.empty());
    }
}

TEST(GameServer, GivesTheLastBranchToOneOfTwo) {
    TwoPlayers players;
    ASSERT_TRUE(players.Enter());

    constexpr std::uint16_t Bush = 10011;
    const Point2 tile(40, 40);
    int gathered = 0, refused = 0;
    // Touches the bush and then collects from it. Each call adds one to gathered or to refused,
    // whichever client asked.
    const auto gather = [&](R7Network::Connection& client) {
        client.Send(Messages::Touch{.Tile = tile, .EntityType = Bush});
        client.Send(Messages::Collect{.Tile = tile, .GeneratorId = "branches"})
            .On<Messages::Timer>([](const auto&) {})
            .On<Messages::Collected>([&](const auto&) { ++gathered; })
            .On<Messages::Error>([&](const auto&) { ++refused; });
    };
    // Takes three branches one at a time, waiting for each, so that exactly one is left for the
    // two requests below.
    for (int branch = 1; branch <= 3; ++branch) {
        gather(players.First);
        ASSERT_TRUE(players.Until([&] { return gathered == branch; }));
    }
    gather(players.First);
    gather(*players.Second);
    // The fourth branch goes to one player and the other gets an error. Who wins is left open; two
    // successes or two refusals would fail.
    EXPECT_TRUE(players.Until([&] { return gathered == 4 && refused == 1; }));
}

// The answer goes on where it stopped for the question.
TEST(GameServer, AsksWhoeverIsWornOutBeforeHeWorks) {
    PlayedConnection play;
    R7Network::Connection& client = *play.Client;
    ASSERT_TRUE(play.Connect());
    client.Send(Messages::Auth{.EntityId = "robin"});
    client.Send(Messages::Ready{});
    client.Send(Messages::Cheat{"tire"});

    constexpr std::uint16_t Bush = 10011;
    const Point2 tile(40, 40);
    int asked = 0, begun = 0, gathered = 0;
    const auto gather = [&](bool isWilling) {
        client.Send(Messages::Touch{.Tile = tile, .EntityType = Bush});
        client.Send(Messages::Collect{.Tile = tile, .GeneratorId = "branches"})
            .On<Messages::EnergyWarning>([&, isWilling](const auto&, const R7Network::PacketHeader& header) {
                ++asked;
                // The answer carries the number of the request that the question belongs to, which
                // lets the server take up the waiting Collect again instead of starting a new one.
                client.Send(Messages::Confirm{isWilling}, false, header.ReplyOf);
            })
            .On<Messages::Timer>([&](const auto&) { ++begun; })
            .On<Messages::Collected>([&](const auto&) { ++gathered; });
    };
    gather(false);
    // After a refusal there is no message to wait for, so the test runs on for a fixed while,
    // giving a timer that should not start the chance to show up.
    play.Run(5);
    EXPECT_EQ(asked, 1);
    EXPECT_EQ(begun, 0);
    gather(true);
    EXPECT_TRUE(play.Until([&] { return gathered == 1; }));
    // One question for each of the two requests: the refusal isn't remembered, and whoever agrees
    // isn't asked a second time for the same work.
    EXPECT_EQ(asked, 2);
}

TEST(GameServer, KeepsALeaderWhileOthersAreInHisClan) {
    PlayedConnection play;
    R7Network::Connection& client = *play.Client;
    ASSERT_TRUE(play.Connect());
    client.Send(Messages::Auth{.EntityId = "danbi"});
    client.Send(Messages::Ready{});

    int done = 0, refused = 0;
    // Counts an OK or an Error for any request. The type of the request is a template parameter
    // here, so the compiler needs the word template before On.
    const auto ask = [&](const auto& request) {
        client.Send(request)
            .template On<Messages::OK>([&](const auto&) { ++done; })
            .template On<Messages::Error>([&](const auto&) { ++refused; });
    };
    ask(Messages::MakeClan{.ClanName = "Seals", .Currency = Shared::Economy::Currency::TStone});
    ask(Messages::ApproveClanApplier{.EntityId = "haru"});
    ask(Messages::LeaveClan{});
    ASSERT_TRUE(play.Until([&] { return done + refused == 3; }));
    // Founding the clan and taking in Haru succeed; leaving is refused, since Haru would be left
    // without a leader.
    EXPECT_EQ(refused, 1);

    // Fetched while Danbi still belongs to the clan, because she is the key to finding it. The
    // pointer is read again after she has left, so the record must stay in place even when the
    // clan no longer exists.
    const TestServers::Tribes::Tribe* clan = play.Server.Tribes->Of("danbi");
    ASSERT_TRUE(clan);
    ask(Messages::KickClanMember{.EntityId = "haru"});
    ask(Messages::LeaveClan{});
    // Three answers from before and two new ones make five. The sum alone doesn't tell success
    // from refusal; the check on the clan does.
    ASSERT_TRUE(play.Until([&] { return done + refused == 5; }));
    EXPECT_FALSE(clan->Exists()) << "the last one has left";
}

TEST(GameServer, LetsVisitorsDoWhatTheOwnerOfTheLandAllows) {
    TwoPlayers players;
    ASSERT_TRUE(players.Enter());

    // In Haru's garden, everybody may use what stands there, but give nothing and build nothing.
    const auto& burner = players.Play.Server.Buildings->At({82, 45})->Look;
    std::vector<int> refusedVerbs;
    bool isRefused = false;
    players.First.Send(Messages::Touch{burner.EntityId, burner.Tile, burner.EntityType})
        .On<Messages::Touched>(
            [&](const Messages::Touched& answer) { refusedVerbs = answer.AccessDeniedInteractions; });
    players.First.Send(Messages::OccupyArtifactSite{.Tile = {82, 46}, .Size = {1, 1}, .BlueprintId = "campfire"})
        .On<Messages::Error>([&](const auto&) { isRefused = true; });
    // Only the refusal is awaited. The touch was sent first, so its answer is expected to be there
    // by then.
    EXPECT_TRUE(players.Until([&] { return isRefused; }));
    // The list must hold this one verb and nothing else: a longer list would mean that visitors
    // are kept from things the owner allows.
    EXPECT_EQ(refusedVerbs, std::vector{static_cast<int>(InteractionData::Interaction::ChargeEffect)});
}

TEST(GameServer, OutlivesAnAnswerThatFails) {
    PlayedConnection play;
    // The failure is provoked, so its log lines are kept out of the test output. The setting isn't
    // tied to this server, which is why it is turned on again at the end.
    engine::Log::PrintToStandardError(false);
    // Puts a rule that throws in place of the usual answer to GetClock. The exception has to end
    // within the server and reach the client as Failed.
    play.Server.On<Messages::GetClock>([](auto&, const auto&, const auto&) { throw std::out_of_range("a rule"); });
    ASSERT_TRUE(play.Connect());
    bool hasFailed = false;
    play.Client->Send(Messages::GetClock{}).On<Messages::Failed>([&](const auto&) { hasFailed = true; });
    EXPECT_TRUE(play.Until([&] { return hasFailed; }));
    // A failed answer costs the player that one request, not his connection.
    EXPECT_TRUE(play.Client->Connected());
    engine::Log::PrintToStandardError(true);
}
