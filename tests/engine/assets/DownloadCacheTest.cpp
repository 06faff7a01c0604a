/*
 * Downloads asset bundles, keeps them on disk and loads assets out of them, with a faked HTTP side
 * in most tests and a real client against a loopback server in the last. Getting a URL with a
 * version gives a download, which ends with or without a bundle, and an open bundle then loads
 * assets by name and type on worker threads. Holding the workers lets a test tell what waits for
 * them. The tests also count log lines and requests, so an extra report or a needless fetch makes
 * them fail.
 */
#include "engine/assets/DownloadCache.h"

#include "engine/assets/Assets.h"
#include "engine/assets/Bundle.h"
#include "engine/files/WholeFile.h"
#include "engine/http/CurlClient.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/routines/Routine.h"
#include "engine/threads/MainThread.h"
#include "engine/types/Json.h"
#include "tests/support/LoopbackServer.h"
#include "tests/support/TestApp.h"

using namespace engine;
using testing::ElementsAre;

namespace {
const std::string Url = "http://bundles.test/models$raptor.42.bundle";
const Hash128 Version{1, 2};

// Built once and shared by the tests. Two entries are called "body" but for their case, so the
// type must choose between them, and the JSON lacks a colon on its third line so that parsing it
// fails there.
const std::string& RaptorBundle() {
    static const std::string bundle = WriteBundle({{"Models/Raptor/body.txt", "a body"},
                                                   {"Models/Raptor/Body.json", "{\n\n  \"legs\" 2 }"},
                                                   {"Models/Raptor/skin.bytes", "a skin"}});
    return bundle;
}

// Fetches a bundle and an asset of it, as the game does.
class RaptorKeeper : public Component {
public:
    // The download is held in a local for the whole routine, so the bundle stays open until the
    // asset is loaded. Without a bundle the routine ends early and Body stays null.
    Routine Fetch() {
        const auto download = Services::Current().Downloads->Get(Url, Version);
        co_await download->Ended();
        if (!download->Bundle())
            co_return;
        // The name is given without folder or extension and in another case, and still finds
        // Models/Raptor/body.txt.
        const auto load = download->Bundle()->Load(*Services::Current().Workers, "BODY", AssetTypeOf<std::string>());
        co_await load->Ended();
        Body = load->Result().As<std::string>();
    }

    std::shared_ptr<std::string> Body;
};
}

TEST(DownloadCache, FetchesABundleOnceAndLoadsItsAssets) {
    TestApp app;
    DownloadCache& cache = *app.Services.Downloads;
    app.Http.Answer("/models$raptor.42.bundle", RaptorBundle());

    auto& keeper = app.Objects().Create("Keeper").AddComponent<RaptorKeeper>();
    EXPECT_FALSE(cache.Has(Url, Version));
    keeper.StartRoutine(keeper.Fetch());
    app.Frames(10);
    ASSERT_TRUE(keeper.Body);
    EXPECT_EQ(*keeper.Body, "a body");
    EXPECT_TRUE(cache.IsReady() && cache.Has(Url, Version));
    // The version is part of the key: the same URL with another hash is not in the cache.
    EXPECT_FALSE(cache.Has(Url, Hash128{1, 3}));

    // With the workers held the second fetch cannot finish, so Body stays null for ten frames,
    // which shows that the work is not done on the main thread. After the release it completes,
    // and the single request shows that it came from the cache.
    app.Workers.Hold();
    keeper.Body = nullptr;
    keeper.StartRoutine(keeper.Fetch());
    app.Frames(10);
    EXPECT_FALSE(keeper.Body);
    app.Workers.Release();
    app.Frames(10);
    EXPECT_TRUE(keeper.Body);
    EXPECT_EQ(app.Http.Sent.size(), 1u);
    EXPECT_EQ(app.Log.Errors(), 0);
}

TEST(DownloadCache, LetsAssetsFindThoseOfOpenBundles) {
    TestApp app;
    app.Http.Answer("/", RaptorBundle());
    auto download = app.Services.Downloads->Get(Url, Version);
    app.Frames(3);
    const auto skin = Assets::Load<std::string>("Models/Raptor/skin.bytes");
    ASSERT_TRUE(skin);
    // Dropping the last handle closes the bundle, and assets are no longer found in it. The skin
    // loaded before is owned by its own pointer and stays whole.
    download = nullptr;
    EXPECT_FALSE(Assets::Load<std::string>("Models/Raptor/skin.bytes"));
    EXPECT_EQ(*skin, "a skin");
}

TEST(DownloadCache, GivesAssetsAtOnceWhenAskedTo) {
    TestApp app;
    app.Http.Answer("/", RaptorBundle());
    const auto download = app.Services.Downloads->Get(Url, Version);
    app.Frames(3);
    app.Workers.Hold();
    const auto load = download->Bundle()->Load(app.Workers, "skin", AssetTypeOf<std::string>());
    // Finish gives the result on the spot although no worker may run. The release and the frame
    // afterwards let whatever was queued for this load come to its end.
    EXPECT_EQ(*load->Finish().As<std::string>(), "a skin");
    app.Workers.Release();
    app.Frame();
}

// Every trouble gives one line that names the file and the place in it, and no result.
TEST(DownloadCache, SaysWhatIsWrong) {
    struct Case {
        std::string Answer;
        int Status;
        std::string Complaint;
    };
    // A good body with status 404 is refused, and so are a web page and half a bundle that arrive
    // with status 200. In all three an answer did arrive, so none of them counts as a network
    // error.
    const Case cases[] = {{RaptorBundle(), 404, Url + ": 404"},
                          {"<html>welcome to our network</html>", 200, Url + ": no bundle: "},
                          {RaptorBundle().substr(0, RaptorBundle().size() / 2), 200, Url + ": no bundle: "}};
    for (const Case& trouble : cases) {
        // A new app for each case gives an empty log, so that one entry can be asked for.
        TestApp app;
        app.Http.Answer("/", trouble.Answer, trouble.Status);
        const auto download = app.Services.Downloads->Get(Url, Version);
        app.Frames(3);
        EXPECT_TRUE(download->IsDone() && !download->Bundle() && !download->HasNetworkError());
        EXPECT_FALSE(app.Services.Downloads->Has(Url, Version));
        ASSERT_EQ(app.Log.Entries.size(), 1u);
        EXPECT_TRUE(app.Log.Has(trouble.Complaint)) << app.Log.Entries[0].Text;
    }

    TestApp app;
    app.Http.Answer("/", RaptorBundle());
    const auto download = app.Services.Downloads->Get(Url, Version);
    app.Frames(3);
    // Here the bundle itself is good and only single assets fail: one is found but does not parse,
    // the other is not there. Both loads must still end, or a routine waiting for them would hang.
    const auto broken = download->Bundle()->Load(app.Workers, "body", AssetTypeOf<JsonDocument>());
    const auto missing = download->Bundle()->Load(app.Workers, "tail", AssetTypeOf<std::string>());
    app.Frame();
    EXPECT_TRUE(broken->IsDone() && missing->IsDone() && !broken->Result() && !missing->Result());
    ASSERT_EQ(app.Log.Entries.size(), 2u);
    EXPECT_TRUE(app.Log.Has(Url + "/Models/Raptor/Body.json: line 3")) << app.Log.Entries[0].Text;
    EXPECT_TRUE(app.Log.Has(Url + " holds no text called \"tail\"")) << app.Log.Entries[1].Text;
}

TEST(DownloadCache, GoesOnAfterACutOffTransferAndWithoutRoomOnTheDevice) {
    int attempt = 0;
    const LoopbackServer server([&](const LoopbackServer::Request&) {
        const std::string whole = LoopbackServer::Ok(RaptorBundle());
        // Only the first answer is cut, by 100 bytes, which is the number the client reports as
        // outstanding. Later attempts get the whole response.
        return ++attempt == 1 ? whole.substr(0, whole.size() - 100) : whole;
    });
    const std::string url = server.Url("/raptor.bundle");
    const TemporaryFolder folder;
    LogRecord log;
    ThreadPool workers;
    CurlClient http;
    DownloadCache cache(folder.Path / "bundles", http, workers);
    const auto get = [&] {
        auto download = cache.Get(url, Version);
        // No app runs frames here, so posted work is run by hand. The loop also ends when no post
        // arrives in time, and the checks then fail instead of hanging.
        while (!download->IsDone() && MainThread::WaitForPost(10))
            MainThread::RunPosted();
        return download;
    };

    EXPECT_TRUE(get()->HasNetworkError());
    ASSERT_EQ(log.Entries.size(), 1u);
    EXPECT_TRUE(log.Has(url + ": not downloaded: transfer closed with 100 bytes")) << log.Entries[0].Text;

    std::filesystem::remove_all(folder.Path / "bundles");
    // A plain file in place of the folder makes storing impossible. The bundle must still be
    // usable, with only a log line to say it was not kept.
    ReplaceFile(folder.Path / "bundles", "a file where the folder should be");
    EXPECT_TRUE(get()->Bundle());
    EXPECT_TRUE(log.Has("is not kept"));
    // Once the way is free the same cache object stores again, so the earlier failure has no
    // lasting effect.
    std::filesystem::remove(folder.Path / "bundles");
    EXPECT_TRUE(get()->Bundle());
    EXPECT_TRUE(cache.Has(url, Version));
}
