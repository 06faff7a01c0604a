/*
 * Leads the title through its states, up to the game or into an error, against a gateway and a
 * game server in the same process. The fixture serves small scenes from memory and takes the other
 * documents from the assets. A test prepares Session and gateway, calls Begin, waits with Until
 * for a state, and presses on with Confirm where a cluster must be chosen. Session, account kit
 * and login are global, which is why the fixture resets them. The two tests at the end call single
 * methods of AuthMenuGroup without servers.
 */
#include "core/Session.h"
#include "start/GameManager.h"
#include "title/AuthMenuGroup.h"

#include "accountkit/ZimAPI.h"
#include "accountkit/desktop/DesktopAccountKit.h"
#include "accountkit/desktop/SignInDialog.h"
#include "engine/app/Platform.h"
#include "engine/assets/Assets.h"
#include "engine/assets/DownloadCache.h"
#include "engine/documents/Document.h"
#include "engine/documents/Scenes.h"
#include "engine/http/CurlClient.h"
#include "engine/text/Concat.h"
#include "engine/ui/Label.h"
#include "engine/ui/TouchHandler.h"
#include "prologue/PrologueManager.h"
#include "tests/client/support/GameTest.h"
#include "testservers/Gateway.h"
#include "uikit/Selectable.h"

using engine::Concat;
using testing::HasSubstr;
using State = AuthMenuGroup::State;

namespace {

// Served for any scene except Title and Prologue: little more than the managers and the curtain
// for reconnecting.
constexpr const char* MainScene = R"([
    {"name": "UI Root", "components": {"Panel": {}, "UiRoot": {}, "TemplateLinker": {}}, "children": [
        {"name": "Curtains", "components": {"LoadingCurtainGroup": {}}, "children": [
            {"name": "Reconnect", "components": {"Widget": {}, "ReconnectLoadingCurtain": {}}}]}]},
    {"name": "Interface", "components": {"UIManager": {}}},
    {"name": "Players", "components": {"PlayerManager": {}}}])";

// Everything that `./play` starts, in one process, with the real screens of the title.
class Title : public GameTest {
protected:
    using Fault = TestServers::Gateway::Fault;

    Title() {
        // Session outlives a test, and the title must not find the marks of an earlier one.
        Session::LastEvictedMsg.clear();
        Session::Emigrated = Session::EmigratedType::None;
        // The client gets a folder of its own, so nothing that an earlier test has fetched can
        // answer a request here.
        app.Services.Http = std::make_unique<engine::CurlClient>(cache.Path);
        // Takes a reference to the HTTP client, so that one must have been replaced before.
        app.Services.Downloads =
            std::make_unique<engine::DownloadCache>(cache.Path / "bundles", *app.Services.Http, *app.Services.Workers);
        // The gateway sends players to this address, which carries the port that the game server
        // got.
        gateway.GameServers = {Concat("127.0.0.1:", server->Port())};
        // The gateway's address is known only at run time, so the scene is put together here.
        const std::string title =
            Concat(R"([{"name": "Manager", "components": {"GameManager": {"_clusterListUrlFormat": ")",
                   gateway.Url("/clusters"), R"("}}},
            {"name": "UI Root", "id": "root", "layer": 5, "components": {"Panel": {}, "UiRoot": {}, "UIRootResizer": {},
                "TemplateLinker": {"_templates": ["AuthMenuGroup", "TitlePlayerSelectionGroup", "TitleLoadingGroup"]}}},
            {"name": "Title", "components": {"TitleGameManager": {"_linker": "@root"}}}])");
        // The source is asked long after this constructor has returned, hence the copy of title in
        // the capture.
        engine::Document::SetSource([title](const std::string& path) -> std::optional<std::string> {
            if (path == "scenes/Title.json")
                return title;
            if (path == "scenes/Prologue.json")
                return R"([{"name": "Prologue", "components": {"PrologueManager": {}}}])";
            // Must come after the two exact paths, which begin the same way.
            if (path.starts_with("scenes/"))
                return MainScene;
            const auto asset = engine::Assets::Load<std::string>(path);
            return asset ? std::optional(*asset) : std::nullopt;
        });
    }
    ~Title() override {
        // What is global is put back, so that neither the choice of a character nor the kit or the
        // login reaches the next test.
        Session::IsPlayerIdSelected = false;
        QPAccount::Instance().UseKit(nullptr);
        ZimAPI::Login().Logout([](bool) {});
    }

    void Begin() {
        engine::LoadScene("Title");
        app.Frames(2);
    }
    // The gateway is polled together with the servers of the base class, so it can answer while a
    // test waits.
    void PollServers() override {
        GameTest::PollServers();
        gateway.Poll();
    }

    // Invalid once the title is gone, for example after the change to the game's scene.
    static State Now() {
        const auto* title = engine::World::Current().Find<AuthMenuGroup>();
        return title ? title->CurState() : State::Invalid;
    }
    // Empty if there is no such object, so it can be asked while the screens are still being
    // built. An object that is found must have a Label.
    static std::string TextOf(const char* name) {
        const engine::SceneObject* object = engine::World::Current().Find(name);
        return object ? object->Get<engine::ui::Label>()->Text() : std::string();
    }
    // On the main content, as soon as that does something.
    bool Confirm() {
        // The click is repeated at each check, because the content may be there before it reacts
        // to one.
        return Until([this] {
            if (Now() == State::SelectCluster)
                if (auto* content = engine::World::Current().Find("Main Content"))
                    engine::ui::EventListener::Get(*content).OnClick();
            // This relies on the order of State: only a state declared after SelectCluster counts
            // as moving on.
            return Now() != State::SelectCluster && Now() > State::SelectCluster;
        });
    }
    void Touch() { app.Tap({10, 10}); }

    TemporaryFolder cache;
    TestServers::Gateway gateway;
};
}

TEST_F(Title, LeadsIntoTheGameAndBackIntoItWhenTheServerReturns) {
    Begin();
    ASSERT_TRUE(Confirm());
    ASSERT_TRUE(Until([] { return Session::IsReady(); })) << TextOf("Explain");
    EXPECT_TRUE(Session::IsMainScene());
    EXPECT_EQ(Session::PlayerId, "robin");  // who was played last
    EXPECT_TRUE(app.Log.Has("Design data: 44 documents"));
    EXPECT_EQ(app.Log.Errors(), 0) << app.Log.Texts();

    // The gateway keeps naming this port, so the server that returns later must listen on the same
    // one.
    const int port = server->Port();
    // Destroying the server cuts the connection, and the game falls back to the title.
    server.reset();
    ASSERT_TRUE(Until([] { return Session::IsTitleScene(); }));
    ASSERT_TRUE(Confirm());
    // The gateway is still up, so the title gets as far as connecting to the game server and fails
    // there.
    ASSERT_TRUE(Until([] { return Now() == State::Error; }));
    EXPECT_THAT(TextOf("Explain"), HasSubstr("(TryConnect)"));
    server = std::make_unique<TestServers::GameServer>(port);
    // The touch leaves the error and starts the title over, which is why the cluster has to be
    // confirmed once more.
    Touch();
    ASSERT_TRUE(Confirm());
    EXPECT_TRUE(Until([] { return Session::IsReady(); })) << TextOf("Explain");
}

// Back from the game with another character: nobody touches anything, and the curtain hides the title.
TEST_F(Title, TakesTheCharacterThatWasChosenInTheGame) {
    // The mark tells the title that the id below was chosen. It holds for one entry only: the
    // title clears it, as the last check shows. Confirm isn't called, so the title has to pass the
    // choice of the cluster by itself.
    Session::IsPlayerIdSelected = true;
    Session::PlayerId = "sora";
    GameManager::SetCluster("shore", gateway.Url());
    Begin();
    EXPECT_TRUE(Until([] { return Session::IsReady(); })) << TextOf("Explain");
    EXPECT_EQ(Session::PlayerId, "sora");
    EXPECT_FALSE(Session::IsPlayerIdSelected);
}

// Who has no character yet makes one, and lands on the island with it.
TEST_F(Title, LeadsNewPlayersOverTheirFirstCharacter) {
    // The same way in as for a chosen character, but without an id; this leads to the prologue
    // instead of the game.
    Session::IsPlayerIdSelected = true;
    Session::PlayerId.clear();
    GameManager::SetCluster("shore", gateway.Url());
    Begin();
    ASSERT_TRUE(Until([] { return Session::IsSceneName("Prologue"); })) << TextOf("Explain");
    app.Frames(2);
    PrologueManager& prologue = *PrologueManager::Instance();
    std::string reason;
    // The refusal arrives later through the callback, so reason lives outside of the lambda. It is
    // emptied first, or the refusal of an earlier name could pass for that of the new one.
    const auto finish = [&](const char* name) {
        reason.clear();
        prologue.LastCostumeInfo.UserName = name;
        prologue.FinishCreateCharacter([&](const std::string& why) { reason = why; });
    };
    // This name is taken; the prologue must stay usable, since the next name is tried on the same
    // manager.
    finish("Robin");
    ASSERT_TRUE(Until([&] { return !reason.empty(); }));
    EXPECT_EQ(reason, "이미 있는 이름입니다.");
    finish("하늘");
    ASSERT_TRUE(Until([] { return Session::IsReady(); })) << TextOf("Explain");
    EXPECT_EQ(gateway.Characters[Session::PlayerId].Name, "하늘");
}

// The cases follow the way of the title, step by step. Explanation is the step named on the title,
// and Detail, where there is one, is part of a message box that comes first. Each path fails five
// times, which uses up the repeated attempts, and works again afterwards, so the next case can get
// further. The title is loaded only once; the touch at the end of a case starts it over for the
// next.
TEST_F(Title, SaysWhatWentWrongAndStartsOverAtATouch) {
    const struct {
        const char* Path;
        int Times;
        const char* Explanation;
        const char* Detail;
    } cases[] = {
        {"/clusters", 5, "(GetClusterList)", "[500]"},
        {"/i18n", 5, "(CheckL10NLoaded)", ""},
        {"/knock", 5, "(Knock)", "[500]"},
        {"/bundles/index.json", 5, "(CheckDataLoaded)", ""},
        {"/sessions", 5, "(QPAGetUser)", "[500]"},
        {"/entry", 5, "(GetFrontend)", "[500]"},
        {"/bundles/models", 5, "(CheckPrerequsite)", ""},
    };
    Begin();
    for (const auto& [path, times, explanation, detail] : cases) {
        SCOPED_TRACE(path);
        gateway.Make({.What = Fault::Status, .Path = path, .Times = times});
        // Some faults strike before a cluster can be chosen, others only after it was confirmed,
        // so both states are awaited and Confirm is called only in the second case.
        ASSERT_TRUE(Until([] { return Now() == State::SelectCluster || Now() == State::Error; }));
        ASSERT_TRUE(Now() == State::Error || Confirm());
        ASSERT_TRUE(Until([] { return Now() == State::Error; }));
        // The message box has to be closed before the title explains the error.
        if (*detail) {
            EXPECT_THAT(TextOf("Text"), HasSubstr(detail));
            engine::World::Current().Find("Confirm")->Get<Selectable>()->OnClick();
        }
        EXPECT_THAT(TextOf("Explain"), HasSubstr(explanation));
        app.Frames(1);
        Touch();
        EXPECT_NE(Now(), State::Error);
    }
}

TEST_F(Title, WaitsInTheQueue) {
    // The first position has no earlier one to compare with, so the text gives no estimate. Once 2
    // has become 1 there is a speed, and the waiting time appears.
    gateway.Desk.PlayersInQueue = 2;
    Begin();
    ASSERT_TRUE(Confirm());
    ASSERT_TRUE(Until([] { return Now() == State::IdleInHardcapPosition; }));
    EXPECT_EQ(TextOf("Explain"), "현재 2명이 접속 대기 중입니다.");
    ASSERT_TRUE(Until([] { return TextOf("Explain").starts_with("현재 1명"); }));
    EXPECT_THAT(TextOf("Explain"), HasSubstr("예상 대기 시간은 1"));
    EXPECT_TRUE(Until([] { return Session::IsReady(); })) << TextOf("Explain");
}

// A guest of this device until he signs in with an account of his own; nobody who signs out is signed in again by
// itself.
TEST_F(Title, SignsPlayersInAndOut) {
    // The kit must be in place before the title starts, because the title signs the player in.
    QPAccount::Instance().UseKit(std::make_unique<DesktopAccountKit>(gateway.Url("/kit")));
    Begin();
    ASSERT_TRUE(Until([] { return Now() == State::SelectCluster; })) << TextOf("Explain");
    const std::string guest = ZimAPI::Login().QPSN;
    EXPECT_TRUE(guest.starts_with("guest-"));
    const auto dialog = [] { return engine::World::Current().Find<SignInDialog>(); };
    // Waits for the button, presses it and waits for the dialog; false if either doesn't appear in
    // time.
    const auto signOut = [&] {
        if (!Until([] { return engine::World::Current().Find("Logout") != nullptr; }))
            return false;
        engine::World::Current().Find("Logout")->Get<Selectable>()->OnClick();
        return Until([&] { return dialog() != nullptr; });
    };
    ASSERT_TRUE(signOut());
    EXPECT_EQ(ZimAPI::Login().QPSN, "");
    dialog()->GuestChosen();
    ASSERT_TRUE(Until([] { return Now() == State::SelectCluster; }));
    EXPECT_TRUE(ZimAPI::Login().QPSN.starts_with("guest-"));
    EXPECT_NE(ZimAPI::Login().QPSN, guest);  // who has left can't come back

    ASSERT_TRUE(signOut());
    // A refused attempt leaves the dialog open with a message, and the next attempt goes through
    // the same dialog.
    dialog()->SignedIn("newcomer", "wrong");
    ASSERT_TRUE(Until([] { return !TextOf("Problem").empty(); }));
    dialog()->SignedIn("newcomer", "newcomer");
    ASSERT_TRUE(Until([] { return Now() == State::SelectCluster; }));
    EXPECT_EQ(ZimAPI::Login().QPSN, "newcomer");
    EXPECT_FALSE(dialog());

    bool hasLeft = false;
    // The answer comes through the callback, so the test has to keep waiting; hasLeft stays false
    // if leaving fails.
    ZimAPI::Login().Leave([&](bool isDone) { hasLeft = isDone; });
    EXPECT_TRUE(Until([&] { return hasLeft; }));
}

TEST_F(Title, TellsOfMaintenanceWithWaysOutside) {
    QPAccount::Instance().UseKit(std::make_unique<DesktopAccountKit>(gateway.Url("/kit")));
    // Set before Begin, as the title learns of the maintenance before it offers the clusters;
    // Confirm isn't needed to get there.
    gateway.Desk.IsResting = true;
    Begin();
    ASSERT_TRUE(Until([] { return Now() == State::ShowMaintenance; })) << TextOf("Explain");
    EXPECT_TRUE(TextOf("Explain").starts_with("서버 점검 중입니다.")) << TextOf("Explain");
    gateway.Desk.IsResting = false;  // it looks again by itself
    EXPECT_TRUE(Until([] { return Now() == State::SelectCluster; }));
}

TEST_F(Title, SendsOldClientsToTheNewOne) {
    gateway.Desk.ClientDownload = "http://example.org/new";
    Begin();
    ASSERT_TRUE(Confirm());
    ASSERT_TRUE(Until([] { return engine::World::Current().Find("Message") != nullptr; }));
    engine::World::Current().Find("Confirm")->Get<Selectable>()->OnClick();
    EXPECT_EQ(engine::Platform::Current().OpenedAddress, "http://example.org/new");
    // Opening the address doesn't let an old client in: the title stays at the step that turned it
    // away.
    EXPECT_EQ(Now(), State::Knock);
}

TEST(AuthMenuGroup, EstimatesTheWaitFromHowFastPlacesMove) {
    TestApp app;
    auto& title = app.Objects().Create("Title").AddComponent<AuthMenuGroup>();
    // The steps share one title and build on each other. From 40 to 30 in 20 s is 2 s a place, so
    // 30 places take 60 s, 1분. The third step has no movement and must keep that estimate. In the
    // last, one place took 600 s; 29 such places make 17,400 s, and from an hour on the text says
    // only that it is more.
    const struct {
        int Position, Last;
        float Seconds;
        const char* Text;
    } steps[] = {
        {40, -1, 0, "현재 40명이 접속 대기 중입니다."},
        {30, 40, 20, "현재 30명이 접속 대기 중입니다.\n예상 대기 시간은 1분 입니다."},
        {30, 30, 15, "현재 30명이 접속 대기 중입니다.\n예상 대기 시간은 1분 입니다."},
        {29, 30, 600, "현재 29명이 접속 대기 중입니다.\n예상 대기 시간은 1시간 이상 입니다."},
    };
    for (const auto& [position, last, seconds, text] : steps)
        EXPECT_EQ(title.MakeHardcapMessage(position, last, seconds), text);
}

TEST(AuthMenuGroup, LeavesOutAddressesThatAreNone) {
    // One entry lacks a port and another has a port that is no number; both are dropped without
    // spoiling the valid one.
    EXPECT_EQ(AuthMenuGroup::ParseAddresses({"10.0.0.1:7001", "nowhere", "host:port"}),
              (AuthMenuGroup::Addresses{{"10.0.0.1", 7001}}));
}
