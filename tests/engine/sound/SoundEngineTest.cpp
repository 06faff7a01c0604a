/*
 * Plays events from a small sound bank built in memory and judges the engine by what comes out:
 * the loudness after a stretch of time, and the number of end callbacks. The fixture loads the
 * bank before each test, Post sends events from one emitter, and nothing is measured until App has
 * run for a while. Other tests change switches, parameters, places or banks between those runs.
 */
#include "engine/sound/SoundEngine.h"

#include <cmath>

#include <gmock/gmock.h>

#include "engine/files/ZipArchive.h"
#include "engine/objects/SceneObject.h"
#include "engine/objects/Transform.h"
#include "engine/sound/SoundClip.h"
#include "engine/sound/Voice.h"
#include "tests/support/TestApp.h"

namespace engine {
namespace {

// A sine tone at 8000 samples a second, so 0.2 seconds give 1600 samples. The peak of 20,000 stays
// within the 16 bits of a sample.
std::string Tone(float seconds) {
    SoundClip clip;
    clip.Rate = 8000;
    for (int i = 0; i < static_cast<int>(8000 * seconds); ++i)
        clip.Samples.push_back(static_cast<std::int16_t>(20'000 * std::sin(i * 0.3)));
    return clip.WriteOgg();
}

class SoundEngine_ : public testing::Test {
protected:
    SoundEngine_() {
        Sounds.LoadBank(WriteZip({{"bank.json", R"({
            "Short": {"play": "short"},
            "Song": {"play": "long", "loops": true, "bus": "bgm"},
            "EndSong": {"stop": "song", "fade": 0.5},
            "Step": {"switch": "Material", "cases": {"Sand": {"play": "short"}, "": {"play": "long"}}},
            "Waves": {"play": "long", "range": 100},
            "Chain": {"in_turn": [{"play": "short"}, {"play": "short", "delay": 0.1}]},
            "Nothing": {"in_turn": [{}], "loops": true}
        })"},
                                  {"short.ogg", Tone(0.2f)},
                                  {"long.ogg", Tone(2)}}));
    }

    // Ends counts the callbacks of whatever was posted, without telling which event ended, so
    // tests reason from the total.
    SoundEngine::PlayingId Post(std::string_view event) {
        return Sounds.Post(event, Emitter, [this] { ++Ends; });
    }
    float LoudnessAfter(double seconds) {
        App.Run(seconds);
        return SoundOutput::Loudness();
    }

    // App comes first because Emitter is created through it, and members are initialised in the
    // order of their declaration.
    TestApp App;
    SoundEngine& Sounds = SoundEngine::Current();
    SceneObject& Emitter = App.Objects().Create("emitter");
    int Ends = 0;
};

TEST_F(SoundEngine_, TellsWhenAnEventHasEnded) {
    // Chain is a tone of 0.2, a pause of 0.1 and another 0.2. At 70% of 0.55, about 0.385, the
    // second tone must be heard. Nothing loops over an empty step and must still end once instead
    // of going round forever.
    struct {
        const char* Event;
        double Seconds;
    } const events[] = {{"short", 0.2}, {"Chain", 0.55}, {"Nothing", 0}};
    for (const auto& [event, seconds] : events) {
        Ends = 0;
        ASSERT_NE(Post(event), 0u) << event;
        if (seconds > 0) {
            EXPECT_GT(LoudnessAfter(seconds * 0.7), 0.2f) << event;
            EXPECT_EQ(Ends, 0) << event;
        }
        EXPECT_EQ(LoudnessAfter(seconds * 0.3 + 0.1), 0) << event;
        EXPECT_EQ(Ends, 1) << event;
    }
    EXPECT_EQ(Post("unknown"), 0u);
}

TEST_F(SoundEngine_, FadesWhatIsStopped) {
    const auto song = Post("Song");
    // The recording lasts 2 seconds, so sound after 3 shows that it loops.
    EXPECT_GT(LoudnessAfter(3), 0.3f);
    Sounds.Stop(song, 1000);
    EXPECT_LT(LoudnessAfter(0.7), 0.2f);
    EXPECT_EQ(Ends, 0);
    EXPECT_EQ(LoudnessAfter(0.5), 0);
    EXPECT_EQ(Ends, 1);

    Post("Song");
    App.Run(0.1);
    Post("EndSong");
    App.Run(0.1);
    // EndSong is over at once, while its fade of 0.5 seconds keeps the song alive for the third
    // callback.
    EXPECT_EQ(Ends, 2) << "the event that ends the song has ended itself";
    App.Run(0.6);
    EXPECT_EQ(Ends, 3);
}

TEST_F(SoundEngine_, FollowsSwitchesParametersAndPlaces) {
    Emitter.AddComponent<SoundEmitter>().Switches["Material"] = "Sand";
    Post("Step");
    App.Run(0.4);
    // Without the switch the default case would play the recording of 2 seconds, and nothing would
    // have ended after 0.4.
    EXPECT_EQ(Ends, 1) << "the short step on sand";

    Sounds.SetParameter("bgm", 0);
    Post("Song");
    // A bus at 0 silences the song but doesn't stop it: the same playing is heard again at 100.
    EXPECT_EQ(LoudnessAfter(0.1), 0);
    Sounds.SetParameter("bgm", 100);
    EXPECT_GT(LoudnessAfter(0.1), 0.3f);
    Sounds.StopAll();

    App.Objects().Create("player").AddComponent<SoundListener>();
    Post("Waves");
    EXPECT_GT(LoudnessAfter(0.1), 0.3f);
    // The range of Waves is 100, so an emitter moved to 200 falls silent.
    Emitter.Place().SetPosition({200, 0, 0});
    EXPECT_EQ(LoudnessAfter(0.1), 0);
}

TEST_F(SoundEngine_, SurvivesBrokenBanks) {
    EXPECT_EQ(Sounds.LoadBank("no zip"), 0u);
    EXPECT_EQ(Sounds.LoadBank(WriteZip({{"bank.json", R"({"A": {"play": "missing"}})"}})), 0u);
    Sounds.LoadBank(WriteZip({{"bank.json", R"({"B": {"play": "b"}})"}, {"b.ogg", "no sound"}}));
    Post("B");
    App.Frames(2);
    // A recording that can't be decoded doesn't keep the bank from loading. Its event ends, so
    // whoever waits for the callback isn't left hanging.
    EXPECT_EQ(Ends, 1);
    EXPECT_TRUE(App.Log.Has("The recording \"b\" is broken"));
    EXPECT_EQ(App.Log.Errors(), 3);

    const auto bank = Sounds.LoadBank(WriteZip({{"bank.json", R"({"A": {"play": "a"}})"}, {"a.ogg", Tone(1)}}));
    Post("A");
    App.Run(0.1);
    // The tone lasts a second and is cut off after 0.1. Unloading must still bring its callback,
    // and the event is unknown from then on.
    Sounds.UnloadBank(bank);
    App.Frame();
    EXPECT_EQ(Ends, 2);
    EXPECT_EQ(Post("A"), 0u);
}
}
}
