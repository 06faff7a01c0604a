/*
 * Checks the music editor from the touched key to the saved file, then playback and the
 * recognition of sung notes. The fixture opens the screen on an empty song that it shares with the
 * editor, so the tests can read the notes straight from it. A note is a pitch, a tick and a
 * volume, and a volume of 0 marks its end. Leaving with changes has to ask first, whichever way
 * the player leaves.
 */
#include "songs/MusicEditorGroup.h"

#include <gmock/gmock.h>

#include <cmath>
#include <numbers>

#include "core/Files.h"
#include "engine/files/WholeFile.h"
#include "engine/sound/MidiFile.h"
#include "songs/MusicSheetEditor.h"
#include "sound/music/Music.h"
#include "sound/music/MusicManager.h"
#include "sound/music/PitchInput.h"
#include "tests/client/support/ScreenTest.h"
#include "ui/UIManager.h"
#include "uikit/MessageBox.h"
#include "uikit/SelectableButton.h"

namespace {

using MusicData::Music;
using MusicData::Note;
using testing::ElementsAre;
using testing::UnorderedElementsAre;
using enum MusicSheetEditor::DuplicatedNoteProcess;

class MusicEditor : public testing::Test {
protected:
    MusicEditor() {
        UIManager::Open<MusicEditorGroup>();
        ui.Step();
        group.OpenMusicSheet(song);
        ui.Step(0.1);
    }

    ScreenTest ui{{{"MusicEditorGroup", ""}, {"MessageBox", ""}}};
    // Looked up before the constructor's body opens the screen, so the group has to be there
    // already, and ui must be declared above it.
    MusicEditorGroup& group = *UIManager::FindScript<MusicEditorGroup>();
    MusicSheetEditor& editor = *group.Object().GetInChildren<MusicSheetEditor>(true);
    std::shared_ptr<Music> song = std::make_shared<Music>();
};

TEST_F(MusicEditor, KeepsWhatIsPlayedOnThePiano) {
    ui.App.Touch(ui.PixelOf("Keyboard") - engine::Vec2(0, 60));
    ui.Step(0.25);
    ui.App.ReleaseTouch();
    ui.Step(1);
    ASSERT_EQ(song->Notes.size(), 2u);
    EXPECT_EQ(song->Notes[0].Tick, 0);
    // A quarter of a second is about 12 ticks, at 48 a second; the tolerance covers the length of
    // frames.
    EXPECT_NEAR(song->Notes[1].Tick, 12, 3);
    EXPECT_TRUE(editor.IsModified());

    ui.Tap("Play");  // which saves first
    EXPECT_FALSE(editor.IsModified());
    const auto files = Utils::Files::GetDirectoryFiles(MusicEditorGroup::MusicFolder, "*.mid");
    ASSERT_EQ(files.size(), 1u);
    const auto sequence = engine::MidiSequence::Read(engine::ReadFile(files[0]).value());
    // What is read back from the MIDI file has to equal the song note for note.
    EXPECT_EQ(Music::Create(&sequence)->Notes, song->Notes);
}

// The arrow, the cross, the key for "back" and the menu below all lead here.
TEST_F(MusicEditor, LosesASongOnlyWhenThePlayerSaysSo) {
    // Presses a button of the message box by its position, after waiting for the box to settle.
    const auto answer = [&](std::size_t button) {
        ui.Step(0.5);
        UIManager::MessageBox()->Object().GetAllInChildren<SelectableButton>().at(button)->OnClick();
        ui.Step();
    };
    editor.SetIsModified(true);
    int left = 0, saved = 0;
    // Replaces the real saving, so that the test can count it.
    editor.RequestSave = [&saved](const Music&) { ++saved; };
    group.Leave();
    // The first question comes from Leave, the second from CloseUI and the third from CloseAllUI.
    // The last round asks a fourth time, which is answered below the loop.
    for (int question = 0; question < 3; ++question) {
        EXPECT_TRUE(UIManager::MessageBox()->IsShow()) << question;
        ui.PressBack();  // cancels it
        ui.Step();
        EXPECT_FALSE(UIManager::MessageBox()->IsShow()) << question;
        EXPECT_TRUE(editor.Object().IsActive() && editor.IsModified()) << question;
        if (question == 0)
            UIBase::CloseUI();
        else
            UIBase::CloseAllUI([&] { ++left; });
    }
    // The third button also keeps the player in the editor, with his changes unsaved.
    answer(2);
    EXPECT_TRUE(editor.IsModified());
    EXPECT_EQ(left, 0);

    UIBase::CloseAllUI([&] { ++left; });
    answer(0);  // saves
    // CloseAllUI was called three times, but only the call that was answered with saving may run
    // its callback.
    EXPECT_EQ(left, 1);
    EXPECT_FALSE(group.IsOpened());
    EXPECT_EQ(saved, 1);
}

TEST_F(MusicEditor, PutsNotesOnTermsWithoutOverlaps) {
    const auto play = [&](int midi, int from, int to, bool isReleased) {
        editor.BeginMakeNote({midi, from, 1, 0}, Replace);
        editor.FinishMakeNote({midi, to, 0, 0}, isReleased);
    };
    // The start moves from 4 to 6. The end, 5, would then lie before it and is set to 9, the
    // shortest length allowed.
    play(60, 4, 5, true);
    EXPECT_THAT(song->Notes, ElementsAre(Note{60, 6, 1, 0}, Note{60, 9, 0, 0})) << "a term of 3 ticks at least";
    play(62, 6, 99, true);
    EXPECT_THAT(song->Notes, UnorderedElementsAre(Note{60, 6, 1, 0}, Note{62, 6, 1, 0}, Note{60, 9, 0, 0}))
        << "a whole beat needs no end";
    play(60, 0, 12, true);
    EXPECT_THAT(song->Notes, UnorderedElementsAre(Note{60, 0, 1, 0}, Note{62, 6, 1, 0}, Note{60, 12, 0, 0}))
        << "it swallows what lay within it";
    // The older note began before this one, yet it goes as a whole; the note of pitch 62 stays,
    // because only the same pitch is replaced.
    play(60, 6, 9, true);
    EXPECT_THAT(song->Notes, UnorderedElementsAre(Note{60, 6, 1, 0}, Note{62, 6, 1, 0}, Note{60, 9, 0, 0}));
}

// A note that is held for a whole beat is written without an end.
TEST_F(MusicEditor, EndsHeldNotesAfterABeat) {
    song->Notes = {{60, 0, 1, 0}, {62, 48, 1, 0}, {62, 54, 0, 0}};
    std::vector<std::pair<int, bool>> heard;
    const auto controller = std::make_shared<MusicData::MusicController>();
    controller->OnPlayNote.Add([&] { heard.emplace_back(controller->LastNote().Midi, controller->LastNote().IsOn()); });
    MusicManager::Play(controller, song, "", false, engine::Vec3(0), 0);
    ui.Step(0.9);
    // Tick 48 lies a second away, so only the first note is heard yet, with the end that playback
    // adds to it.
    EXPECT_THAT(heard, ElementsAre(std::pair(60, true), std::pair(60, false)));
    ui.Step(1);
    // Two notes, each with a beginning and an end.
    EXPECT_EQ(heard.size(), 4u);
}

TEST(PitchInput, TellsEachSungNoteOnce) {
    TestApp app;
    auto& input = app.Objects().Create("voice").AddComponent<PitchInput>();
    std::vector<int> heard;
    input.Listen([&](int midi) { heard.push_back(midi); });
    const auto sing = [&](int midi, float volume, int blocks) {
        // Pitch 69 is 440 hertz and 12 steps are an octave, so 57 gives 220.
        const double hertz = 440 * std::exp2((midi - 69) / 12.0);
        // A tenth of a second at 44,100 samples a second.
        std::vector<float> samples(4410);
        for (std::size_t i = 0; i < samples.size(); ++i)
            samples[i] =
                volume * static_cast<float>(std::sin(2 * std::numbers::pi * hertz * static_cast<double>(i) / 44'100));
        for (int i = 0; i < blocks; ++i)
            input.Analyse(samples);
    };
    sing(69, 0.3f, 3);
    EXPECT_THAT(heard, ElementsAre()) << "it may be noise yet";
    sing(69, 0.3f, 9);
    // One semitone above the note that sounds is taken for the same note and not told.
    sing(70, 0.3f, 9);
    EXPECT_THAT(heard, ElementsAre(69)) << "voices waver";
    sing(57, 0.3f, 9);
    // Two blocks this quiet end the note, so the same pitch counts as new afterwards.
    sing(57, 0.005f, 2);
    sing(57, 0.3f, 9);
    EXPECT_THAT(heard, ElementsAre(69, 57, 57)) << "sung again after silence";
}
}
