#include "guide/PlayGuideSystem.h"

#include <fstream>

#include <gmock/gmock.h>

#include "engine/assets/Assets.h"
#include "guide/GuideEvent.h"
#include "messages/world/Storage.h"
#include "net/Connections.h"
#include "progression/ToDoListSystem.h"
#include "progression/todos/ToDoCollection.h"
#include "tests/support/TestApp.h"

namespace {

using Role = Shared::Region::Role;

// What is sent stays here.
struct Mailbox : engine::Referable {
    PlayGuideSystem::Storage Saved;
    // Keeps the latest value for each key. Other messages are not recorded, but get the same
    // answer.
    bool HookSendingMessage(const R7Network::AnyMessage& message) {
        if (const auto* item = message.As<Messages::SetStorageItem>())
            Saved[item->Key] = item->Value;
        return true;
    }
};

class PlayGuide : public testing::Test {
protected:
    // The flow "visit" is written twice on purpose, with "knock" for the rural role and "bye" in
    // the common file, so that a test can tell which of them was taken. The hook is set before the
    // app runs and before a test begins a flow, so that no progress is missed.
    PlayGuide() {
        Write("rural_play_guide_flow", R"({
            "normal_flow": {"flow": ["hello", "walk", "look", "bye"]},
            "visit": {"type": "manual", "flow": ["knock"]},
            "nap": {"type": "manual", "is_lesson": true, "flow": ["lie_down", "dream"]}})");
        Write("rural_play_guide_event", R"({
            "hello": {"messages": ["Hello"], "autorun": true, "portrait": "Pia"},
            "walk": {"todos": [{"type": "manual", "name": "step"}, {"type": "manual", "name": "jump"}]},
            "look": {"messages": ["Look"]},
            "bye": {"messages": ["Bye"], "autorun": true},
            "knock": {"messages": ["Who is there?"], "autorun": true},
            "lie_down": {"messages": ["Lie down"], "todos": [{"type": "rest"}]},
            "dream": {"messages": ["Of what?"]}})");
        Write("common_play_guide_flow", R"({"visit": {"type": "manual", "flow": ["bye"]}})");
        Write("common_play_guide_event", "{}");
        engine::Assets::UseFolder(folder.Path);
        Connections::Frontend().SetHook(mailbox);
        app.Run(2);
    }
    // This body runs before the members are destroyed, so the connections and asset folders are
    // put back while the mailbox and the folder still exist.
    ~PlayGuide() override {
        Connections::Reset();
        engine::Assets::UseOwnFolders();
    }
    // The stream is a temporary and closes at the end of its statement; the file is complete when
    // this returns.
    void Write(const std::string& name, const std::string& json) {
        std::filesystem::create_directories(folder.Path / "resources/PlayGuide");
        std::ofstream(folder.Path / "resources/PlayGuide" / (name + ".json")) << json;
    }
    // May be called again within a test: with the saved storage it stands for a player who comes
    // back, without it for a new one.
    void Begin(const PlayGuideSystem::Storage& storage = {}) {
        guide.Initialize(Role::Rural, storage);
        guide.BeginFlow("normal_flow", true);
    }
    std::string Current() { return guide.GetCurrentEvent()->Name; }
    // The key is the event's name, a dot and the to-do's name, as in "walk.step". The app runs
    // first, so that the to-do is in the list by then.
    void Complete(const std::string& key) {
        app.Run(5);
        ToDoListSystem::Instance().CallComplete(key);
    }
    // The stored bytes are JSON text, so they can be searched as a string.
    std::string Progress() {
        const auto& bytes = mailbox.Saved["rural_guide_progress"];
        return {bytes.begin(), bytes.end()};
    }

    // Declared first, so it is built before the guide's instance is fetched and outlives the
    // mailbox and the folder.
    TestApp app;
    TemporaryFolder folder;
    Mailbox mailbox;
    PlayGuideSystem& guide = PlayGuideSystem::Instance();
};

TEST_F(PlayGuide, GoesOnWhenAllIsSaidAndDone) {
    Begin();
    EXPECT_EQ(Current(), "hello");
    guide.OnGuideMsgFinished();
    EXPECT_EQ(Current(), "walk");
    Complete("walk.step");
    EXPECT_EQ(Current(), "walk") << "there is more to do";
    Complete("walk.jump");
    app.Run(5);
    EXPECT_EQ(Current(), "walk") << "somebody wants to talk; he waits until the player opens that";
    const auto notice = ToDoListSystem::Instance().FindCollection("look.notify");
    ASSERT_TRUE(notice);
    // Copied before it is called, so the callback stays alive even if the click takes the notice
    // off the list.
    const auto open = notice->Clicked;
    open();
    EXPECT_EQ(Current(), "look");
    guide.OnGuideMsgFinished();
    // The first call ends "look"; "bye" runs by itself, so it is already current and the second
    // call ends it. After the last event the guide stands at "blank", which is saved like the
    // others.
    guide.OnGuideMsgFinished();
    EXPECT_EQ(Current(), "blank");
    EXPECT_THAT(Progress(), testing::HasSubstr(R"(["hello","walk","look","bye","blank"])"));
}

TEST_F(PlayGuide, LetsOtherFlowsWaitUntilTheLinesAreRead) {
    Begin();
    guide.BeginFlow("visit", true);
    EXPECT_EQ(Current(), "hello");
    EXPECT_EQ(guide.IndexOfDelayedEvent("knock"), 0) << "the island's own flow of that name holds";
    // The end of "hello" would lead to "walk", but the delayed "knock" goes first and "walk" is
    // taken up again afterwards.
    guide.OnGuideMsgFinished();
    EXPECT_EQ(Current(), "knock") << "while the player walks";
    guide.OnGuideMsgFinished();
    EXPECT_EQ(Current(), "walk") << "what is left to do comes back";
}

TEST_F(PlayGuide, KnowsWhichFlowsNobodyWaitsForAnyMore) {
    Begin();
    EXPECT_FALSE(guide.IsFlowRestored("visit"));
    guide.ReloadFlow("visit", [] {});
    guide.BeginFlow("visit", true);
    EXPECT_FALSE(guide.IsFlowRestored("visit"));
    // Handed over as a copy, because the hook writes into Saved whenever the guide sends a storage
    // item.
    Begin(PlayGuideSystem::Storage(mailbox.Saved));
    EXPECT_TRUE(guide.IsFlowRestored("visit")) << "who waited for its end went with the line";
}

// The last name in the saved list is the event the player was at, not one he has finished. A name
// the flow doesn't have leads to "blank", while an empty list starts from the beginning.
TEST_F(PlayGuide, GoesOnWhereThePlayerWas) {
    const struct {
        std::string Saved, Event;
        bool IsProgressed;
    } cases[] = {{R"(["hello", "walk"])", "walk", true},
                 {R"(["hello", "walk", "look", "bye", "blank"])", "blank", true},
                 {R"(["hello", "swim"])", "blank", true},
                 {"[]", "hello", true},
                 {"[", "hello", true}};
    for (const auto& [saved, event, isProgressed] : cases) {
        // With "[" the whole text becomes unreadable JSON, and the flow starts as for a new
        // player.
        const std::string json = R"({"CompletedEvents": {"normal_flow": )" + saved + "}}";
        Begin({{"rural_guide_progress", {json.begin(), json.end()}}});
        EXPECT_EQ(Current(), event) << saved;
        EXPECT_EQ(guide.IsFlowProgressed("normal_flow"), isProgressed);
    }
}

TEST_F(PlayGuide, TeachesOnlyWhatThePlayerHasNotFoundOut) {
    const auto isAnnounced = [this](const char* lesson) {
        app.Run(5);
        return ToDoListSystem::Instance().FindCollection(lesson) != nullptr;
    };
    guide.Initialize(Role::Rural, {});
    // The first round has the player rest before anyone told him to, the second while the notice
    // is waiting. Both must end alike, with "dream" passed over too although only "lie_down" asks
    // for a rest.
    for (const bool isTold : {false, true}) {
        // Without this the second round would find the lesson already finished by the first.
        guide.ReloadAll();
        if (isTold) {
            guide.BeginFlow("nap", true);
            EXPECT_TRUE(isAnnounced("lie_down.notify"));
        }
        guide.EventOccured("rest", {});
        EXPECT_FALSE(isAnnounced("lie_down.notify"));
        guide.BeginFlow("nap", true);
        EXPECT_FALSE(isAnnounced("lie_down.notify")) << "he knows";
        EXPECT_FALSE(isAnnounced("dream.notify"));
        EXPECT_THAT(Progress(), testing::HasSubstr(R"(["lie_down","dream","blank"])"));
    }
}

TEST_F(PlayGuide, PlaysAFlowAgain) {
    Begin();
    guide.CompleteAllEvents();
    EXPECT_EQ(Current(), "blank");
    int ends = 0;
    for (int i = 0; i < 2; ++i) {
        guide.ReloadFlow("visit", [&] { ++ends; });
        EXPECT_FALSE(guide.IsFlowProgressed("visit"));
        guide.BeginFlow("visit", true);
        EXPECT_EQ(Current(), "knock");
        guide.OnGuideMsgFinished();
    }
    // Each callback belongs to one run. Had the first one stayed for the second run, it would be
    // 3.
    EXPECT_EQ(ends, 2);
}
}
