#include "sound/music/Music.h"

#include <gmock/gmock.h>

#include <fstream>
#include <sstream>

#include "engine/sound/MidiFile.h"

namespace {

using engine::MidiSequence;
using MusicData::Music;
using MusicData::MusicController;
using MusicData::Note;
using testing::ElementsAre;

std::string Bytes(std::initializer_list<int> values) {
    std::string bytes;
    for (const int value : values)
        bytes += static_cast<char>(value);
    return bytes;
}

TEST(Music, IsWrittenAsAStandardMidiFile) {
    Music music;
    music.Notes = {{60, 0, 1, 3}, {60, 24, 0, 3}, {64, 224, 0.5f, 0}};
    std::ostringstream file;
    music.Save(file);
    EXPECT_EQ(file.str(), "MThd" + Bytes({0, 0, 0, 6, 0, 1, 0, 1, 0, 24}) + "MTrk" +
                              Bytes({0,   0,  0,    24, 0, 0xFF, 0x51, 3,    0x07, 0xA1, 0x20, 0,    0x90, 60,
                                     127, 24, 0x90, 60, 0, 0x81, 0x48, 0x90, 64,   63,   0,    0xFF, 0x2F, 0}));
}

TEST(Music, TracksAreJoinedAtTheFirstTempo) {
    // The second track leaves out a status that does not change.
    const std::string first =
        Bytes({0, 0xFF, 0x51, 3, 0x0F, 0x42, 0x40, 96, 0x93, 60, 127, 0, 0xFF, 0x51, 3, 0, 0, 9, 0, 0xFF, 0x2F, 0});
    const std::string second = Bytes({0, 0xC0, 5, 96, 0x90, 62, 127, 4, 62, 0, 0, 0x80, 64, 99});
    const std::string file = "MThd" + Bytes({0, 0, 0, 6, 0, 1, 0, 2, 0, 48}) + "MTrk" +
                             Bytes({0, 0, 0, static_cast<int>(first.size())}) + first + "MTrk" +
                             Bytes({0, 0, 0, static_cast<int>(second.size())}) + second;
    const MidiSequence sequence = MidiSequence::Read(file);
    const auto music = Music::Create(&sequence);
    ASSERT_TRUE(music);
    EXPECT_EQ(music->Division, 48);
    EXPECT_EQ(music->Tempo, 1'000'000);
    EXPECT_THAT(music->Notes,
                ElementsAre(Note{60, 96, 1, 3}, Note{62, 96, 1, 0}, Note{62, 100, 0, 0}, Note{64, 100, 0, 0}));

    for (std::size_t length = 0; length < file.size(); ++length)
        if (length != 14 && length != 14 + 8 + first.size()) {
            EXPECT_THROW(MidiSequence::Read(std::string_view(file).substr(0, length)), std::runtime_error) << length;
        }
    EXPECT_FALSE(Music::Create(nullptr));
}

TEST(Music, CountsInTicksAndSeconds) {
    const Music music;
    EXPECT_EQ(music.TimerToTick(0.5f), 24);
    EXPECT_EQ(music.TimerToTick(0.51f), 24);
    EXPECT_FLOAT_EQ(music.TickToTimer(48), 1);
}

TEST(Music, AShorterSongReplacesALongerOne) {
    const auto path = std::filesystem::path(testing::TempDir()) / "short song.mid";
    std::filesystem::remove(path);
    EXPECT_THROW(Music().Save(path), std::filesystem::filesystem_error) << "it has to be there";
    std::ofstream(path) << std::string(500, '?');
    Music().Save(path);
    EXPECT_EQ(std::filesystem::file_size(path), 33u);
    std::filesystem::remove(path);
}

TEST(MusicController, TellsOnlyOfChanges) {
    MusicController controller;
    std::string told;
    const MusicController* source = nullptr;
    controller.OnPlay.Add([&] { told += "play ", source = MusicController::Current(); });
    controller.OnStop.Add([&] { told += "stop "; });
    controller.OnTick.Add([&] { told += "tick "; });
    controller.OnPlayNote.Add([&] { told += "note "; });
    controller.SetIsPlay(true);
    controller.SetIsPlay(true);
    controller.SetCurrentTick(0);
    controller.SetCurrentTick(3);
    controller.SetLastNote({});
    controller.SetLastNote({.Midi = 60});
    controller.Reset();
    controller.Reset();
    EXPECT_EQ(told, "play tick note stop tick ");
    EXPECT_EQ(source, &controller);
    EXPECT_EQ(MusicController::Current(), nullptr);
}
}
