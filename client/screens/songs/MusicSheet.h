#pragma once

#include <memory>
#include <vector>

#include "engine/events/Signal.h"
#include "engine/math/Vectors.h"
#include "sound/music/Music.h"
#include "uikit/ListObjectPool.h"

namespace engine::ui {
class DragScrollView;
class Panel;
class Widget;
}

class MusicNote;
class MusicNoteEditor;
class MusicSheetBackground;

// A song as bars: time runs to the right, high notes lie above low ones, and a line shows what is heard now. It scrolls
// along with that line.
class MusicSheet : public engine::Component {
public:
    static constexpr float StartMargin = 30, TermWidth = 44, GroupWidth = 352;  // a term is an eighth of a beat
    static constexpr int TermCountPerGroup = 8;

    engine::Signal<int> SheetClicked;  // at that tick

    void Set(std::shared_ptr<MusicData::Music> music);
    static int NotePosition(int midi);  // in steps of the staff; notes beyond it lie at its edges

    void AddNote(const MusicData::Note& note, int length);  // in ticks
    void RemoveNote(const MusicData::Note& note);

    // Notes that are being recorded grow with the line.
    void BeginMakeNote(const MusicData::Note& note);
    void FinishMakeNote(const MusicData::Note& end, bool stop);  // without `stop` it is a beat long
    void ClearMakeNotes();

    MusicNoteEditor& NoteEditor() const { return *_noteEditor; }
    void EditNote(const MusicData::Note& note);
    void ClearEditNote();

    void SetGuideLine(float timer, bool scrollSync);  // seconds of the song; below 0 hides it
    void UpdateMusicRunningTime();

    void OnCreate() override;
    void OnEnable() override;
    void OnLateFrame() override;

    REFLECTED_COMPONENT(MusicSheet)

private:
    void OnSizeChanged();
    void OnClickSheet();
    // A note and how long it sounds, in ticks. Only those near the view have a bar to be seen.
    struct Bar {
        MusicData::Note Note;
        float Length;
        engine::Ref<MusicNote> Shown;
    };
    Bar& MakeNote(const MusicData::Note& note, int length);
    Bar* FindNote(const MusicData::Note& note);
    void SetLength(Bar& bar, float ticks);
    void FitLength(const Bar& bar) const;
    void Show(Bar& bar);
    void ShowNear();
    bool IsNear(const Bar& bar) const;
    float ScrollOffset() const;
    void ScrollTo(float offset);
    void FixScrollBounds();

    engine::Ref<MusicNote> _noteBase;
    engine::Ref<engine::SceneObject> _sheetMain;  // what is touched
    engine::Ref<engine::ui::DragScrollView> _scrollView;
    engine::Ref<MusicNoteEditor> _noteEditor;
    engine::Ref<MusicSheetBackground> _background;
    engine::Ref<engine::ui::Widget> _playGuideLine;

    std::shared_ptr<MusicData::Music> _music;
    float _guidelineTimer = -1;
    float _prevOffset = -1;
    engine::Ref<engine::ui::Widget> _widget;
    int _width = 0;
    float _tickWidth = 1;
    float _limitWidth = 0;
    std::vector<Bar> _bars;
    ListObjectPool<MusicNote> _notes;
    float _shownAround = 0;                      // the offset for which bars were last shown
    std::vector<MusicData::Note> _makeNoteList;  // their begins
};
