/*
 * Plays small films from a loopback server through a FilmPlayer and checks what it shows, sounds
 * and reports. The fixture listens to the player's signals, so that the latest picture lands in
 * Screen and its reports are strung together in Told. The tests then drive frames until one of
 * these, or the loudness of the sound output, reaches the expected state.
 */
#include "engine/film/FilmPlayer.h"

#include <chrono>
#include <thread>

#include "engine/files/WholeFile.h"
#include "engine/objects/SceneObject.h"
#include "engine/render/Texture.h"
#include "engine/sound/Voice.h"
#include "tests/support/LoopbackServer.h"
#include "tests/support/TestApp.h"

namespace engine {
namespace {

std::string FilmFile(const std::string& name) {
    return ReadFile(FILMS_FOLDER + name).value();
}

class FilmPlayer_ : public testing::Test {
protected:
    FilmPlayer_() {
        // Only "ready " carries a blank, so whole runs read "ready ended" or "ready failed".
        Player.NewTexture.Add([this](const std::shared_ptr<Texture>& texture) { Screen = texture; });
        Player.Ready.Add([this] { Told += "ready "; });
        Player.Ended.Add([this] { Told += "ended"; });
        Player.Failed.Add([this] { Told += "failed"; });
    }

    // The film is read as time really passes; the game's own clock is moved along.
    template <class Condition>
    bool PlayUntil(Condition isMet) {
        // Sleeps for about four seconds at most, 2'000 times 2 ms, so a condition that is never
        // met fails the test instead of hanging it.
        for (int i = 0; i < 2'000 && !isMet(); ++i) {
            App.Frame();
            std::this_thread::sleep_for(std::chrono::milliseconds(2));
        }
        return isMet();
    }
    std::string PlayToTheEnd(const std::string& address) {
        // The same player shows several films in a row; a "failed" left from the one before would
        // end the wait at once.
        Told.clear();
        Player.Play(address);
        // Both "ended" and "failed" close with "ed", while "ready " does not.
        PlayUntil([this] { return Told.ends_with("ed"); });
        return Told;
    }

    TestApp App;
    FilmPlayer& Player = App.Objects().Create("film").GetOrAdd<FilmPlayer>();
    std::shared_ptr<Texture> Screen;
    std::string Told;
};

TEST_F(FilmPlayer_, ShowsPicturesWithTheirSoundWhileTheyCome) {
    const LoopbackServer server([](const auto&) { return LoopbackServer::Ok(FilmFile("red-blue.mp4")); });
    Player.Play(server.Url("/film.mp4"));
    ASSERT_TRUE(PlayUntil([this] { return Screen != nullptr; })) << App.Log.Texts();
    EXPECT_EQ(Screen->Size(), Vec2(50, 38));
    // Reads the pixels anew at each call, so the later wait can see the picture turn from red to
    // blue.
    const auto corners = [this] { return std::pair(Screen->At(1, 1), Screen->At(48, 36)); };
    EXPECT_GT(corners().first.R, 200);
    EXPECT_GT(corners().second.R, 200);
    EXPECT_TRUE(PlayUntil([] { return SoundOutput::Loudness() > 0.05f; }));

    EXPECT_TRUE(PlayUntil([&] { return corners().first.B > 200 && corners().second.B > 200; }));
    EXPECT_TRUE(PlayUntil([this] { return Told == "ready ended"; })) << Told;
}

TEST_F(FilmPlayer_, EndsWhateverCannotBeShown) {
    const std::string film = FilmFile("red-blue.mp4");
    std::string damaged = film;
    // Overwrites the media data only; what stands before it in the file stays intact.
    for (std::size_t i = film.find("mdat") + 8; i < film.size(); ++i)
        damaged[i] = static_cast<char>(i * 7);
    const LoopbackServer server([&](const auto& request) -> std::optional<std::string> {
        const auto has = [&](const char* name) { return request.Line.find(name) != std::string::npos; };
        if (has("missing"))
            return LoopbackServer::Ok("no such film", {}, "404 Not Found");
        if (has("text"))
            return LoopbackServer::Ok("#EXTM3U\n/etc/passwd\n");
        if (has("huge"))
            return LoopbackServer::Ok(FilmFile("huge.mp4"));
        if (has("damaged"))
            return LoopbackServer::Ok(damaged);
        const std::string whole = LoopbackServer::Ok(film);
        // Leaves the head of the answer and the first half of the film, which is enough to become
        // ready but not to end well.
        return whole.substr(0, whole.size() - film.size() / 2);
    });
    for (const char* name : {"missing", "text", "huge", "damaged"})
        EXPECT_EQ(PlayToTheEnd(server.Url(std::string("/") + name)), "failed") << name;
    EXPECT_EQ(PlayToTheEnd(server.Url("/cut-off")), "ready failed");
    EXPECT_EQ(PlayToTheEnd(""), "failed");
}

TEST_F(FilmPlayer_, IsLeftAtOnceWhenTheNetworkHangs) {
    const LoopbackServer server([](const auto&) { return std::nullopt; });
    Player.Play(server.Url("/film.mp4"));
    App.Frames(5);
    const auto before = std::chrono::steady_clock::now();
    Player.Stop();
    EXPECT_LT(std::chrono::steady_clock::now() - before, std::chrono::milliseconds(100));
    App.Frames(5);
    // A stop is neither an end nor a failure, so nothing may be told, not even in later frames.
    EXPECT_EQ(Told, "");
}
}
}
