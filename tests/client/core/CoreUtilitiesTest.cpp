/*
 * Exercises small helpers of the core: hashing, screen scaling, HTTP headers, lenient JSON
 * reading, change notification, moving of scene children, a cache of asynchronous answers and a
 * state machine. What takes time is driven by hand: frames are stepped through TestApp, and the
 * CachedNames fixture holds back the cache's answer callbacks until a test calls or drops them.
 */
#include "core/AsyncCachedDictionary.h"
#include "core/ChangeHierarchy.h"
#include "core/DeviceInfo.h"
#include "core/FiniteStateMachine.h"
#include "core/Http.h"
#include "core/Json.h"
#include "core/KUtility.h"
#include "core/Observable.h"
#include "core/Preferences.h"
#include "engine/app/Platform.h"
#include "engine/documents/Document.h"
#include "engine/types/Json.h"
#include "tests/support/TestApp.h"

namespace {

using testing::ElementsAre;

TEST(KUtility_, ChoosesAlikeOnEveryClient) {
    // The 64-bit key has 1 in its high half and 2 in its low half, so it must hash like the pair
    // (1, 2), high half first.
    EXPECT_EQ(KUtility::GetRandomHash(std::int64_t{0x0000000100000002}), KUtility::GetRandomHash(1, 2));
    EXPECT_EQ(KUtility::GetRandomHash(0, 0), -773161494) << "xxHash32 of eight zero bytes with seed 1";
    EXPECT_EQ(KUtility::GetRandomHashRange(5, 5, 9), 5);
}

TEST(DeviceInfo_, DrawsSmallerOnDenseScreensAlone) {
    using Resolution = DeviceInfo::Resolution;
    // The second screen stands upright, yet is drawn lying: 1080 by 1920 is divided by 1.5 and
    // turned into 1280 by 720. A density of 0 counts as not dense and keeps the full size.
    const struct {
        int Width, Height;
        float Dpi;
        Resolution Default;
        Point2 Drawn;
    } screens[] = {{2560, 1440, 560, Resolution::Low, {1280, 720}},
                   {1080, 1920, 420, Resolution::Medium, {1280, 720}},
                   {1920, 1080, 300, Resolution::High, {1920, 1080}},
                   {1280, 720, 0, Resolution::High, {1280, 720}}};
    for (const auto& screen : screens) {
        engine::Platform::Use(nullptr);
        engine::Platform::Current().ScreenWidth = screen.Width;
        engine::Platform::Current().ScreenHeight = screen.Height;
        engine::Platform::Current().Dpi = screen.Dpi;
        // Emptied first, so that the size used below comes from Init and isn't left over from the
        // row before.
        DeviceInfo::FullScreenSize = {};
        DeviceInfo::Init();
        EXPECT_EQ(DeviceInfo::DefaultResolution, screen.Default) << screen.Width;
        EXPECT_EQ(DeviceInfo::TransferScreenSize(DeviceInfo::FullScreenSize,
                                                 DeviceInfo::GetScreenSizeRatio(DeviceInfo::DefaultResolution)),
                  screen.Drawn);
    }
    // 1280 / 1.5 is 853.3 and has to come out as 854, so merely cutting the fraction off would
    // fail; 720 / 1.5 is exactly 480.
    EXPECT_EQ(DeviceInfo::TransferScreenSize({1280, 720}, 1.5f), (Point2{854, 480}));
    DeviceInfo::FullScreenSize = {};
    engine::Platform::Use(nullptr);
}

TEST(Http_, SendsTheHeadersThatTheGatewayExpects) {
    TestApp app;
    app.Http.Answer("/plain", "ok");
    app.Http.Answer("/gone", "", 404);
    std::vector<std::string> answers;
    // The body pointer is null for the 404, which is noted as "none"; the callback is still
    // called, so a caller has to test the pointer.
    const auto note = [&](const std::string* body, const engine::HttpResponse*) {
        answers.push_back(body ? *body : "none");
    };
    Utils::Http::Request("http://gateway/plain", note);
    EXPECT_EQ(*engine::FindHeader(app.Http.Last->Headers, "Accept"), "application/json");
    EXPECT_EQ(*engine::FindHeader(app.Http.Last->Headers, "X-R7-System-Language"), "ko");
    const Utils::Http::Pairs headers{{"Accept-Language", "id_ID"}};
    // Headers passed by the caller replace the default ones instead of being added to them, which
    // is why Accept is gone afterwards.
    Utils::Http::Request("http://gateway/gone", note, {.Headers = &headers});
    EXPECT_EQ(engine::FindHeader(app.Http.Last->Headers, "Accept"), nullptr);
    EXPECT_EQ(*engine::FindHeader(app.Http.Last->Headers, "Accept-Language"), "id_ID");
    app.Frames(2);
    EXPECT_THAT(answers, ElementsAre("ok", "none"));
}

TEST(JsonTree, ReadsWhatTheGatewayMayHaveLeftOut) {
    const engine::JsonDocument answer(R"({"position": null, "admitted": true, "hosts": "none"})");
    using Tree = Utils::JsonTreeExtensions;
    EXPECT_TRUE(Tree::Get<bool>(answer.Root(), "admitted"));
    // The fallback of -1 serves a key that is there but null. A string in place of the list, as
    // for hosts, reads as an empty list and doesn't throw.
    EXPECT_EQ(Tree::Get(answer.Root(), "position", -1), -1);
    EXPECT_EQ(Tree::Get(answer.Root(), "place", -1), 0) << "a missing one is 0";
    EXPECT_TRUE(Tree::Get<std::vector<std::string>>(answer.Root(), "hosts").empty());
}

TEST(Observable_, TellsEachListenerOfEachChange) {
    Utils::Observable<double> heat;
    std::vector<double> first, second;
    heat.Changed.Add([&](double value) {
        first.push_back(value);
        // Sets the value from within a notification. Set(2) tells this listener 2, and the nested
        // Set(3) then tells both listeners 3 before the outer round goes on and hands its own 2 to
        // the second, which therefore hears 3, 2. The recursion ends because setting 3 again is no
        // change, just as Set(0) on a fresh value tells nobody.
        heat.Set(3);
    });
    heat.Changed.Add([&](double value) { second.push_back(value); });
    heat.Set(0);
    heat.Set(2);
    EXPECT_THAT(first, ElementsAre(2, 3));
    EXPECT_THAT(second, ElementsAre(3, 2));
    EXPECT_EQ(heat.Value(), 3);
}

TEST(ChangeHierarchy_, HandsItsChildrenOver) {
    TestApp app;
    const engine::Document scene("body", R"([
        {"name": "Body", "id": "body", "children": [{"name": "Hand", "active": false}]},
        {"name": "Things", "components": {"ChangeHierarchy": {"_rootObject": "@body", "_mainDummyName": "Hand"}},
         "children": [{"name": "Axe"}, {"name": "Rope"}]}])");
    // Hand is inactive and must be found all the same. Rope is the second child, so a loop that
    // skips siblings while it moves them would fail here.
    EXPECT_NE(scene.Build().FindPath("Hand/Rope"), nullptr);
}

class CachedNames : public testing::Test {
protected:
    using Cache = Utils::AsyncCachedDictionary<std::string, std::string>;
    std::function<void(const std::string&)> Note() {
        return [this](const std::string& name) { heard.push_back(name); };
    }

    TestApp app;
    std::vector<std::string> asked, heard;
    std::map<std::string, Cache::Answer> open;
    // Stands in for the real fetch: it notes the key and keeps the answer callback in open.
    // Calling open[key] delivers a value, while destroying the callback uncalled counts as a
    // failed request.
    Cache cache{[this](const std::string& key, const std::string&, Cache::Answer answer) {
        asked.push_back(key);
        open[key] = std::move(answer);
    }};
};

TEST_F(CachedNames, AreFetchedOnceForAllWhoAsk) {
    cache.Request("a", Note());
    cache.Request("a", Note(), true);
    // The empty key is answered at once and never fetched. The two who ask for "a" wait for
    // open["a"], and whoever asks after that is served from the cache, so asked holds a single
    // "a".
    cache.Request("", Note());
    EXPECT_THAT(heard, ElementsAre(""));
    open["a"]("Mia");
    cache.Request("a", Note());
    EXPECT_THAT(asked, ElementsAre("a"));
    EXPECT_THAT(heard, ElementsAre("", "Mia", "Mia", "Mia"));
}

TEST_F(CachedNames, ReachAllWhoWaitAlsoBehindOneWhoFails) {
    // The exception of the first listener may neither reach whoever delivers the answer nor keep
    // the second listener from hearing it.
    cache.Request("a", [](const std::string&) { throw std::runtime_error("can't read"); });
    cache.Request("a", Note());
    open["a"]("Mia");
    EXPECT_THAT(heard, ElementsAre("Mia"));
}

TEST_F(CachedNames, AnswerEmptyWhenTheRequestFailsAndAskAgainLater) {
    cache.EmptyValue = "nobody";
    cache.Request("a", Note());
    open.clear();  // as after a lost connection
    EXPECT_THAT(heard, ElementsAre("nobody"));
    // The failure gave the waiting listener EmptyValue but wasn't cached as the answer, so this
    // request fetches again and asked grows to 2.
    cache.Request("a", Note());
    EXPECT_EQ(asked.size(), 2u);
}

TEST_F(CachedNames, ComeTogetherInTheOrderOfTheirKeys) {
    std::vector<std::string> names;
    cache.Request(std::vector<std::string>{"a", "b", "a"}, [&](const std::vector<std::string>& all) { names = all; });
    // A refresh in the meantime must not lose those who already wait for "a". "Bo" arrives first,
    // yet names stays empty until "a" is answered too; the result follows the requested keys, so
    // the doubled "a" yields "Mia" twice.
    cache.Refresh({"a"});
    open["b"]("Bo");
    EXPECT_TRUE(names.empty());
    open["a"]("Mia");
    EXPECT_THAT(names, ElementsAre("Mia", "Bo", "Mia"));
}

enum class Page { Closed, Cloth, Face };

class Panel : public engine::Component {
public:
    using Machine = Utils::DesignPattern::FiniteStateMachine<Page>;
    Machine Pages{Page::Closed, *this};
    std::vector<std::string> Seen;

    engine::Routine ShowCloth(Machine&) {
        Seen.push_back("cloth");
        co_await engine::NextFrame();
        Seen.push_back("cloth rests");
    }
    engine::Routine PassOn(Machine& pages) {
        Seen.push_back("face");
        // Changes the state while the machine is still starting this very routine. The machine has
        // to drop the routine once it reaches its wait, or "face is still there" would turn up in
        // Seen.
        pages.To(Page::Cloth);  // before its first wait
        co_await engine::NextFrame();
        Seen.push_back("face is still there");
    }
};

TEST(StateMachine, RunsOneEnterRoutineAtATime) {
    TestApp app;
    Panel& panel = app.Objects().Create("panel").AddComponent<Panel>();
    panel.Pages.InitState(Page::Cloth, [&](auto& pages) { return panel.ShowCloth(pages); }, {});
    panel.Pages.InitState(Page::Face, [&](auto& pages) { return panel.PassOn(pages); }, {});
    // The transition's own action runs before the enter routine of the new state: "opens" comes
    // ahead of "face".
    panel.Pages.MakeTransitionEvent(Page::Closed, Page::Face, [&] { panel.Seen.push_back("opens"); });
    panel.Pages.Run();
    panel.Pages.To(Page::Face);
    app.Frames(3);
    EXPECT_THAT(panel.Seen, ElementsAre("opens", "face", "cloth", "cloth rests"));
    // Returns from Cloth to Face, whose routine moves on to Cloth before its first wait, so the
    // state is Cloth again without another frame.
    panel.Pages.Back();
    EXPECT_EQ(panel.Pages.CurState, Page::Cloth) << "the face passes on again";
}
}
