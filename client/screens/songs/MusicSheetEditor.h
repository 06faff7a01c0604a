#pragma once

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "engine/events/Signal.h"
#include "engine/objects/Component.h"
#include "sound/music/Music.h"

namespace engine::ui {
class Label;
}

class InstrumentSelector;
class MusicKeyboard;
class MusicNoteSelector;
class MusicSheet;
class SelectableButton;

// Writes a song. Keys that are held on the piano become notes where the line stands; it runs on meanwhile. Notes can
// also be sung. A note is at most a beat long and begins at an eighth of a beat, here called a term.
class MusicSheetEditor : public engine::Component {
public:
    using Music = MusicData::Music;
    using Note = MusicData::Note;

    // When a note would begin within another of its pitch.
    enum class DuplicatedNoteProcess { Noting, Replace, Select };

    static inline int TickCountPerTerm = 3;

    std::function<void(const std::shared_ptr<Music>& music, const std::string& instrument)> OnPlayMusic;
    std::function<void(const Music& music)> RequestSave;  // throws when that fails

    void Set(std::shared_ptr<Music> music);  // null begins a new one
    bool IsModified() const { return _isModified; }
    void SetIsModified(bool isModified);
    bool SaveMusic();  // false, and the player knows why, when that failed

    void BeginMakeNote(Note note, DuplicatedNoteProcess duplicatedProcess);
    void FinishMakeNote(const Note& note, bool stop);  // without `stop` it gets a beat long
    void ClearMakeNote();
    void ClearSelectNote();  // what was dragged of it is written into the song

    void OnFrame() override;
    void OnDisable() override;

    REFLECTED_COMPONENT(MusicSheetEditor)

private:
    void Init();
    void ListenToPreview();

    void RemoveAtNote(std::size_t index);
    void Insert(const Note& note);
    void SelectNote(const Note& note);
    void OnChangeNoteTick(const Note& begin, int beginTick, const Note& end, int endTick);

    void SetGuideLine(float seconds, bool keyboardSync, bool scrollSync, bool selectNote);
    void ResetMusicSheet();
    void OnClickSheet(int tick);
    void OnKeyboardPressed(int midi, bool press);
    void OnSelectInstrument(const std::string& name);
    void OnClickPlay();
    void PrivewPlayToggle();

    void RecordingToggle();
    void StartRecording();
    void StopRecording();
    engine::Routine CoRecording(float start);

    void RefreshRunningTime();
    void RefreshMusicName();
    int TickOfLine() const { return _music->TimerToTick(_currentGuideLineTimer); }

    engine::Ref<MusicSheet> _musicSheet;
    engine::Ref<MusicKeyboard> _keyboard;
    engine::Ref<engine::ui::Label> _nameLabel;
    engine::Ref<engine::ui::Label> _timerLabel;
    engine::Ref<InstrumentSelector> _instrumentSelector;
    engine::Ref<SelectableButton> _recordButton;
    engine::Ref<SelectableButton> _perviewButton;
    engine::Ref<SelectableButton> _playButton;
    engine::Ref<MusicNoteSelector> _noteSelector;

    std::shared_ptr<Music> _music;
    bool _isModified = false;
    float _currentGuideLineTimer = 0;
    float _targetGuideLineTime = 0;  // where the line runs to; 0 when it stands
    bool _isRecording = false;
    std::string _instrument;
    const std::shared_ptr<MusicData::MusicController> _musicController =
        std::make_shared<MusicData::MusicController>();  // of the preview
    std::vector<Note> _makingNotes;                      // their begins, in that order
    std::map<int, Note> _currentTimerNotes;              // that sound at the line
    bool _isinit = false;
};
