/*
 * Runs an asset bundle manager against scripted HTTP answers. The fixture serves the index and
 * some bundles, the tests add or break what they need, and Initialize brings the manager to the
 * state in which assets can be requested. Answers come through callbacks while app.Frames steps
 * the application, so a test asks, runs frames and then compares. The frame counts must be large
 * enough for the loads between.
 */
#include "assets/AssetBundleManager.h"

#include <cstring>
#include <filesystem>

#include "engine/assets/Bundle.h"
#include "engine/files/Files.h"
#include "engine/files/WholeFile.h"
#include "engine/text/Concat.h"
#include "tests/support/TestApp.h"

using engine::Concat;
using testing::ElementsAre;

namespace {
const std::string Hash(32, '0');

// A bundle server with four files: "a$b" needs "a$c", which needs it in turn, and "a$first" must be there from the
// start.
class AssetBundles : public testing::Test {
protected:
    // a$b also names an empty dependency and one that the index lacks, and is listed a second time
    // with another hash; the tests expect its assets to load all the same.
    AssetBundles() {
        const auto file = [](const char* name, const char* needs, int priority) {
            return Concat(R"({"Name": ")", name, R"(", "Hash": ")", Hash,
                          R"(", "Crc": "1", "Size": 900000, "Dependencies": [)", needs, R"(], "Priority": )", priority,
                          '}');
        };
        app.Http.Answer("/index", Concat(R"({"PreloadHash": ")", Hash, R"(", "PreloadCrc": "1", "FileList": [)",
                                         file("a$b.bundle", R"("a$c.bundle", "", "gone")", 1), ',',
                                         file("a$c.bundle", R"("a$b.bundle")", 1), ',', file("a$first.bundle", "", 501),
                                         R"(, {"Name": "a$b.bundle", "Hash": "?"}],
            "ItemList": [{"Name": "a$b$one.txt.bundle", "SavePerDirectory": true},
                         {"Name": "a$b$two.txt.bundle", "SavePerDirectory": true}, {"Name": "a$else.txt.bundle"}]})"));
        Serve("preload", {{"Shared/x.txt", "x"}});
        Serve("a$c", {{"a/c/more.txt", "more"}});
    }
    // Runs before the members go. `answers` is destroyed before `app`, and the manager's callbacks
    // write into it.
    ~AssetBundles() override { assets.Object().SetActive(false); }

    void Serve(std::string_view name, const std::vector<std::pair<std::string, std::string>>& files) {
        // The 1 in the address is the Crc that the index gives these files.
        app.Http.Answer(Concat('/', name, ".1.bundle"), engine::WriteBundle(files));
    }
    void Initialize() {
        assets.Initialize("http://bundles/index", "http://bundles/");
        app.Frames(10);
        ASSERT_EQ(assets.CurrentStatus(), AssetBundleManager::Status::Succeed);
    }
    void Request(const char* path) {
        // A null result is recorded as "nothing", so that a failure is an answer too.
        AssetBundleManager::RequestAsset<std::string>(
            assets, path, [this](const auto& text) { answers.push_back(text ? *text : "nothing"); });
    }

    TestApp app;
    AssetBundleManager& assets = app.Objects().Create("Assets").AddComponent<AssetBundleManager>();
    std::vector<std::string> answers;
};
}

TEST_F(AssetBundles, OpenWhatAnAssetNeedsAndAnswerAllWhoWait) {
    Serve("a$b", {{"a/b/one.txt", "1"}, {"a/b/two.txt", "2"}});
    Initialize();
    EXPECT_TRUE(AssetBundleManager::Contains("A/b/ONE.txt"));
    // Both ask before a frame has run, so they wait for the same load.
    Request("a/b/one.txt");
    Request("a/b/one.txt");
    EXPECT_TRUE(answers.empty());
    app.Frames(15);
    EXPECT_THAT(answers, ElementsAre("1", "1"));
    // The bundle is open by now, so three frames are enough; after UnloadAsset the request gets
    // the longer wait again.
    Request("a/b/two.txt");
    app.Frames(3);
    EXPECT_EQ(answers.back(), "2");
    AssetBundleManager::UnloadAsset("a/b/one.txt");  // with all that lies beside it
    Request("a/b/two.txt");
    app.Frames(15);
    EXPECT_THAT(answers, ElementsAre("1", "1", "2", "2"));
}

TEST_F(AssetBundles, AnswerAllWhoAreStillThere) {
    Serve("a$b", {{"a/b/one.txt", "1"}});
    Initialize();
    const auto ask = [](auto& owner, auto call) {
        AssetBundleManager::RequestAsset<std::string>(owner, "a/b/one.txt", std::move(call));
    };
    struct Shelf : engine::Referable {};
    auto burnt = std::make_unique<Shelf>();
    ask(*burnt, [this](const auto&) { answers.push_back("ashes"); });
    ask(assets, [](const auto&) { throw std::runtime_error("the shelf is full"); });
    Request("a/b/one.txt");
    // The owner goes after asking but before the answer, so its callback must not run. The one
    // that throws is logged and must not keep the third from its answer.
    burnt = nullptr;
    app.Frames(15);
    EXPECT_THAT(answers, ElementsAre("1"));
    EXPECT_TRUE(app.Log.Has("the shelf is full"));
}

TEST_F(AssetBundles, FetchADamagedFileAnew) {
    Serve("a$b", {{"a/b/one.txt", "1"}, {"a/b/two.txt", "2"}});
    Initialize();
    Request("a/b/one.txt");
    app.Frames(15);
    // Without this the second request could be met from the open bundle and never touch the
    // damaged file.
    AssetBundleManager::UnloadAsset("a/b/one.txt");
    for (const auto& file : std::filesystem::recursive_directory_iterator(app.Services.Files->Folder().parent_path())) {
        auto bytes = engine::ReadFile(file.path()).value_or("");
        if (const std::size_t name = bytes.find("a/b/two.txt"); name != std::string::npos) {
            // Changing one bit keeps the length, so only the content tells that the file is
            // damaged.
            bytes[name + std::strlen("a/b/two.txt")] ^= 0x20;  // the first byte of what it holds
            engine::ReplaceFile(file.path(), bytes);
        }
    }
    Request("a/b/two.txt");
    app.Frames(30);
    EXPECT_THAT(answers, ElementsAre("1", "2"));
    EXPECT_EQ(std::ranges::count(app.Http.Sent, "GET /a$b.1.bundle"), 2);
}

TEST_F(AssetBundles, TryTwiceForAFileThatFails) {
    Initialize();
    app.Http.Answer("/a$b.1.bundle", "", 404);
    // Two assets of one bundle share its two attempts, so the server sees 2 requests and not 4.
    Request("a/b/one.txt");
    Request("a/b/two.txt");
    app.Frames(30);
    EXPECT_THAT(answers, ElementsAre("nothing", "nothing"));
    EXPECT_EQ(std::ranges::count(app.Http.Sent, "GET /a$b.1.bundle"), 2);
    // An asset that the index does not name must be answered as well, not left waiting.
    Request("a/b/unknown.txt");
    app.Frames(3);
    EXPECT_EQ(answers.size(), 3u);
}

TEST_F(AssetBundles, FetchWhatTheGameNeedsBeforeItBegins) {
    Initialize();
    std::vector<std::string> told;
    const auto start = [&] {
        told.clear();
        // Only a$first, with priority 501, counts as needed here; its 900000 bytes are told as 1
        // MB.
        assets.StartPrerequisiteLoading(
            [&](int number, int, const std::string& file) { told.push_back(Concat(number, ' ', file)); }, {},
            [&](bool isDone) { told.push_back(isDone ? "done" : "failed"); },
            [&](int megabytes, int files) { told.push_back(Concat(megabytes, " MB, ", files)); });
        app.Frames(15);
    };
    app.Http.Answer("/a$first.1.bundle", "", 404);
    start();
    EXPECT_THAT(told, ElementsAre("1 MB, 1", "1 a$first.bundle", "failed"));
    Serve("a$first", {{"a/first/x.txt", "x"}});
    start();
    EXPECT_EQ(told.back(), "failed");  // the first answer still stands in the script
    start();
    EXPECT_THAT(told, ElementsAre("1 MB, 1", "1 a$first.bundle", "done"));
    // The file is there by now, so nothing is left to fetch.
    start();
    EXPECT_THAT(told, ElementsAre("0 MB, 0", "done"));
}

TEST_F(AssetBundles, KeepTheirListOnTheWayBackFromTheTitle) {
    Initialize();
    const std::size_t sent = app.Http.Sent.size();
    // The list is still held, so this call sends no request.
    assets.Initialize("http://bundles/index", "http://bundles/");
    EXPECT_EQ(app.Http.Sent.size(), sent);
    Request("a/b/one.txt");
    assets.ClearAll();
    EXPECT_EQ(assets.CurrentStatus(), AssetBundleManager::Status::Reconnect);
    app.Frames(10);
    EXPECT_TRUE(answers.empty());  // nobody hears anything any more
    // From Reconnect the manager must be able to start again.
    Initialize();
}
