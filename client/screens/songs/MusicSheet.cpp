/*
 * Draws a song as bars along a scrolled time line, with a line that marks the place being played.
 * _bars holds every drawn note of the song, but only those near the visible part own a MusicNote
 * from the pool; OnLateFrame picks them anew as the sheet scrolls. Ticks become positions through
 * _tickWidth, which Set derives from the song, so Set comes before notes are added or made. Notes
 * being played in live wait in _makeNoteList and grow with the guide line until they are finished.
 */
#include "songs/MusicSheet.h"

#include <algorithm>
#include <cmath>
#include <map>

#include "engine/math/Rect.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/objects/Transform.h"
#include "engine/ui/DragScrollView.h"
#include "engine/ui/Panel.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/TouchHandler.h"
#include "engine/ui/TouchRouter.h"
#include "songs/MusicNote.h"
#include "songs/MusicNoteEditor.h"
#include "songs/MusicSheetBackground.h"

using MusicData::Note;

REFLECT_COMPONENT(MusicSheet, engine::Component,
                  FIELDS(_noteBase, _sheetMain, _scrollView, _noteEditor, _background, _playGuideLine), CALLS())

namespace {
constexpr int LowestNote = 57, HighestNote = 78, MiddleNote = 70;
constexpr float StepHeight = 20;
constexpr float FollowMargin = 0.3f;  // how much of the sheet's width the line keeps to its ends
}

void MusicSheet::OnCreate() {
    _widget = Object().Get<engine::ui::Widget>();
    _notes.SetBase(_noteBase.Get());
    _notes.Init();
    _background->Init(StartMargin, TermWidth, TermCountPerGroup);
    engine::ui::EventListener::Get(*_sheetMain).Clicked.Add(*this, [this](engine::SceneObject*) { OnClickSheet(); });
    _widget->Changed.Add(*this, [this](engine::ui::Widget*) { OnSizeChanged(); });
    OnSizeChanged();
}

void MusicSheet::OnEnable() {
    _background->SetOffset(0);
}

void MusicSheet::OnSizeChanged() {
    // Changes of height alone end here.
    if (std::exchange(_width, _widget->Width()) == _widget->Width())
        return;
    UpdateMusicRunningTime();
    if (_music)
        ShowNear();
}

int MusicSheet::NotePosition(int midi) {
    constexpr int Steps[] = {7, 8, 8, 9, 9, 10, 11, 11, 12, 12, 13, 13, 14, 15, 15, 16, 16, 17, 18, 18, 19, 19};
    // The table needs one entry for each note from LowestNote to HighestNote, 22 in all. Notes
    // beyond are drawn at the nearest end: 50 is placed like 57.
    return Steps[std::clamp(midi, LowestNote, HighestNote) - LowestNote];
}

// --- Bars

void MusicSheet::Set(std::shared_ptr<MusicData::Music> music) {
    _music = std::move(music);
    _tickWidth = GroupWidth / static_cast<float>(_music->Division);
    _makeNoteList.clear();
    _notes.Clear();
    _bars.clear();
    // IsNear depends on this, so it is set before any bar is made.
    _shownAround = ScrollOffset();
    std::map<int, Note> open;
    for (const Note& note : _music->Notes) {
        const auto before = open.find(note.Midi);
        // Any later event of the same pitch closes the open note, be it an end or a new begin.
        // With Division 480, a begin at 0 and an end at 240 make a bar of 240; if a new begin at
        // 960 comes instead, the length of 960 is cut to 480.
        if (before != open.end()) {
            MakeNote(before->second, note.Tick - before->second.Tick);
            open.erase(before);
        }
        if (note.IsOn())
            open[note.Midi] = note;
    }
    // Notes that nothing closed are drawn a beat long.
    for (const auto& [midi, note] : open)
        MakeNote(note, _music->Division);
    UpdateMusicRunningTime();
}

// The reference is good only until _bars grows or shrinks.
MusicSheet::Bar& MusicSheet::MakeNote(const Note& note, int length) {
    Bar& bar = _bars.emplace_back(note, static_cast<float>(std::min(length, _music->Division)));
    if (IsNear(bar))
        Show(bar);
    return bar;
}

void MusicSheet::Show(Bar& bar) {
    constexpr int Most = 2000;
    // At the limit a bar simply stays without a widget; its data is kept, and a later call can
    // show it.
    if (bar.Shown || _notes.Count() >= Most)
        return;
    MusicNote& shown = *_notes.Add();
    bar.Shown = &shown;
    shown.Set(bar.Note);
    shown.Bar().SetAlpha(1);
    // The height is counted from MiddleNote, which is step 15: note 78 is step 19 and lies 80
    // above it.
    shown.Place().SetLocalPosition(
        {StartMargin + static_cast<float>(bar.Note.Tick) * _tickWidth,
         static_cast<float>(NotePosition(bar.Note.Midi) - NotePosition(MiddleNote)) * StepHeight, 0});
    FitLength(bar);
}

bool MusicSheet::IsNear(const Bar& bar) const {
    const float begin = StartMargin + static_cast<float>(bar.Note.Tick) * _tickWidth;
    const auto width = static_cast<float>(_width);
    // One sheet width is kept ready on either side: scrolled to 3000 with a width of 1000, it
    // covers 2000 to 5000. GroupWidth is added because a bar that begins earlier may reach in by
    // up to a beat.
    return begin + GroupWidth > _shownAround - width && begin < _shownAround + 2 * width;
}

// A long song has more notes than can be drawn at once.
void MusicSheet::ShowNear() {
    // Has to happen before Clear takes that bar away.
    _noteEditor->Hide();  // it lies over a bar
    _shownAround = ScrollOffset();
    _notes.Clear();
    for (Bar& bar : _bars) {
        bar.Shown = nullptr;
        if (IsNear(bar))
            Show(bar);
    }
}

void MusicSheet::SetLength(Bar& bar, float ticks) {
    bar.Length = ticks;
    FitLength(bar);
}

void MusicSheet::FitLength(const Bar& bar) const {
    // At least one pixel wide, even when the length is zero. A bar that is not shown gets its
    // width from Show later.
    if (bar.Shown)
        bar.Shown->Bar().SetWidth(static_cast<int>(std::max(bar.Length * _tickWidth, 1.0f)));
}

// The newest are looked for most.
MusicSheet::Bar* MusicSheet::FindNote(const Note& note) {
    const auto found = std::find_if(_bars.rbegin(), _bars.rend(), [&](const Bar& bar) {
        return bar.Note.Midi == note.Midi && bar.Note.Tick == note.Tick;
    });
    return found == _bars.rend() ? nullptr : &*found;
}

void MusicSheet::AddNote(const Note& note, int length) {
    MakeNote(note, length);
}

// The end of a note has no bar of its own.
void MusicSheet::RemoveNote(const Note& note) {
    const Bar* bar = note.IsOn() ? FindNote(note) : nullptr;
    if (!bar)
        return;
    // The bar is used up to the last line, and only then erased, as its note and its index both
    // come from _bars.
    std::erase(_makeNoteList, bar->Note);
    if (bar->Shown)
        _notes.Remove(_notes.IndexOf(bar->Shown));
    _bars.erase(_bars.begin() + (bar - _bars.data()));
}

void MusicSheet::BeginMakeNote(const Note& note) {
    // A pitch struck again before it was released ends where the new note begins.
    const auto before = std::ranges::find(_makeNoteList, note.Midi, &Note::Midi);
    if (before != _makeNoteList.end()) {
        if (Bar* bar = FindNote(*before))
            SetLength(*bar, static_cast<float>(note.Tick - before->Tick));
        _makeNoteList.erase(before);
    }
    // Starts one term long, and at least one tick; SetGuideLine stretches it from then on.
    MakeNote(note, std::max(_music->Division / TermCountPerGroup, 1));
    _makeNoteList.push_back(note);
}

void MusicSheet::FinishMakeNote(const Note& end, bool stop) {
    const auto making = std::ranges::find(_makeNoteList, end.Midi, &Note::Midi);
    if (making == _makeNoteList.end())
        return;
    if (Bar* bar = FindNote(*making))
        SetLength(*bar, static_cast<float>(stop ? end.Tick - making->Tick : _music->Division));
    _makeNoteList.erase(making);
}

void MusicSheet::ClearMakeNotes() {
    for (const Note& note : std::exchange(_makeNoteList, {}))
        if (Bar* bar = FindNote(note))
            SetLength(*bar, static_cast<float>(_music->Division));
}

void MusicSheet::EditNote(const Note& note) {
    Bar* bar = note.IsOn() ? FindNote(note) : nullptr;
    if (!bar)
        return;
    // The bar may lie outside the drawn part, and the editor needs a widget to cover.
    Show(*bar);
    if (bar->Shown)
        _noteEditor->Show(*bar->Shown, _music, note);
}

void MusicSheet::ClearEditNote() {
    _noteEditor->Hide();
}

// --- Where it is

float MusicSheet::ScrollOffset() const {
    return _scrollView->Panel()->ClipOffset().x;
}

void MusicSheet::ScrollTo(float offset) {
    engine::ui::Panel& panel = *_scrollView->Panel();
    _scrollView->StopSpring();
    _scrollView->Momentum = engine::Vec3(0);
    const float step = offset - panel.ClipOffset().x;
    // The panel moves against the clip offset by the same amount, which keeps the window in place
    // while the content slides. From 100 to 300, the panel goes 200 to the left.
    panel.Place().SetLocalPosition(panel.Place().LocalPosition() - engine::Vec3(step, 0, 0));
    panel.SetClipOffset({offset, panel.ClipOffset().y});
    _scrollView->UpdateScrollBars();
}

void MusicSheet::UpdateMusicRunningTime() {
    _limitWidth = static_cast<float>(_width);
    if (_music && !_music->Notes.empty()) {
        const Note& last = _music->Notes.back();
        // A song that stops on a begin gets a beat for that note to sound. With Division 480 and a
        // last end at 1000, 2.08 beats round up to 3, and one spare beat makes the sheet 4 groups
        // wide.
        const int ticks = last.Tick + (last.IsOn() ? _music->Division : 0);
        const float beats = std::ceil(static_cast<float>(ticks) / static_cast<float>(_music->Division));
        _limitWidth = std::max(_limitWidth, (beats + 1) * GroupWidth);
    }
    FixScrollBounds();
}

void MusicSheet::FixScrollBounds() {
    const auto height = static_cast<float>(_widget->Height());
    _scrollView->SetBounds(engine::Rect{0, -height / 2, _limitWidth, height});
    _scrollView->UpdateScrollBars();
}

void MusicSheet::SetGuideLine(float timer, bool scrollSync) {
    _guidelineTimer = timer;
    const bool isShown = timer >= 0 && _music;
    _playGuideLine->SetVisible(isShown);
    if (!isShown)
        return;
    // Tempo is in microseconds per beat, as in MIDI: 500000 with Division 480 gives 960 ticks a
    // second.
    const float ticksPerSecond =
        1'000'000.0f / static_cast<float>(_music->Tempo) * static_cast<float>(_music->Division);
    const float place = StartMargin + timer * ticksPerSecond * _tickWidth;
    if (scrollSync) {
        const auto width = static_cast<float>(_width);
        const float margin = FollowMargin * width, scrolled = ScrollOffset();
        // With a width of 1000 the margin is 300. A line at 800 on an unscrolled sheet moves it to
        // 100; a line at 600 on one scrolled to 500 moves it back to 300.
        if (scrolled > 0 && place - scrolled < margin) {
            ScrollTo(std::max(0.0f, place - margin));
        } else if (place - scrolled > width - margin) {
            const float offset = place - (width - margin);
            // The line may run past the end of the song, so the sheet is widened first to make
            // room for the scroll.
            if (offset > _limitWidth - width) {
                _limitWidth = offset + width;
                FixScrollBounds();
            }
            ScrollTo(offset);
        }
    }
    for (const Note& note : _makeNoteList)
        if (Bar* bar = FindNote(note))
            SetLength(*bar, timer * ticksPerSecond - static_cast<float>(note.Tick));
    engine::Vec3 at = _playGuideLine->Place().LocalPosition();
    // The line does not scroll with the notes, so the offset is read again after ScrollTo may have
    // changed it.
    at.x = place - ScrollOffset();
    _playGuideLine->Place().SetLocalPosition(at);
}

void MusicSheet::OnLateFrame() {
    const float offset = ScrollOffset();
    if (std::exchange(_prevOffset, offset) == offset)
        return;
    // Half a width of ready bars is still left on that side when this happens.
    if (_music && std::abs(offset - _shownAround) > static_cast<float>(_width) / 2)
        ShowNear();
    _background->SetOffset(offset);
    // Only puts the line back in its place; following it here would pull the sheet away from the
    // player who scrolls.
    SetGuideLine(_guidelineTimer, false);
}

void MusicSheet::OnClickSheet() {
    const float x = engine::ui::TouchRouter::ScreenToLocal(engine::ui::TouchRouter::LastPosition, Place()).x;
    // The reverse of how Show places a bar. A touch within the start margin can give a negative
    // tick, which listeners have to expect.
    SheetClicked(static_cast<int>((x + ScrollOffset() - StartMargin) / _tickWidth));
}
