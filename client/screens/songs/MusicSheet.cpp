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
    if (std::exchange(_width, _widget->Width()) != _widget->Width())
        UpdateMusicRunningTime();
}

int MusicSheet::NotePosition(int midi) {
    constexpr int Steps[] = {7, 8, 8, 9, 9, 10, 11, 11, 12, 12, 13, 13, 14, 15, 15, 16, 16, 17, 18, 18, 19, 19};
    return Steps[std::clamp(midi, LowestNote, HighestNote) - LowestNote];
}

// --- Bars

void MusicSheet::Set(std::shared_ptr<MusicData::Music> music) {
    _music = std::move(music);
    _tickWidth = GroupWidth / static_cast<float>(_music->Division);
    _makeNoteList.clear();
    _notes.Clear();
    std::map<int, Note> open;
    for (const Note& note : _music->Notes) {
        const auto before = open.find(note.Midi);
        if (before != open.end()) {
            MakeNote(before->second, note.Tick - before->second.Tick);
            open.erase(before);
        }
        if (note.IsOn())
            open[note.Midi] = note;
    }
    for (const auto& [midi, note] : open)
        MakeNote(note, _music->Division);
    UpdateMusicRunningTime();
}

MusicNote& MusicSheet::MakeNote(const Note& note, int length) {
    MusicNote& bar = *_notes.Add();
    bar.Set(note);
    bar.Bar().SetAlpha(1);
    bar.Place().SetLocalPosition({StartMargin + static_cast<float>(note.Tick) * _tickWidth,
                                  static_cast<float>(NotePosition(note.Midi) - NotePosition(MiddleNote)) * StepHeight,
                                  0});
    SetLength(bar, static_cast<float>(std::min(length, _music->Division)));
    return bar;
}

void MusicSheet::SetLength(MusicNote& bar, float ticks) const {
    bar.Bar().SetWidth(static_cast<int>(std::max(ticks * _tickWidth, 1.0f)));
}

MusicNote* MusicSheet::FindNote(const Note& note) const {
    for (MusicNote* bar : _notes)
        if (bar->Note().Midi == note.Midi && bar->Note().Tick == note.Tick)
            return bar;
    return nullptr;
}

void MusicSheet::AddNote(const Note& note, int length) {
    MakeNote(note, length);
}

// The end of a note has no bar of its own.
void MusicSheet::RemoveNote(const Note& note) {
    MusicNote* bar = note.IsOn() ? FindNote(note) : nullptr;
    if (!bar)
        return;
    std::erase_if(_makeNoteList, [&](const auto& making) { return making.Get() == bar; });
    _notes.Remove(_notes.IndexOf(bar));
}

void MusicSheet::BeginMakeNote(const Note& note) {
    const auto before = std::ranges::find_if(
        _makeNoteList, [&](const auto& making) { return making && making->Note().Midi == note.Midi; });
    if (before != _makeNoteList.end()) {
        SetLength(**before, static_cast<float>(note.Tick - (*before)->Note().Tick));
        _makeNoteList.erase(before);
    }
    _makeNoteList.emplace_back(&MakeNote(note, std::max(_music->Division / TermCountPerGroup, 1)));
}

void MusicSheet::FinishMakeNote(const Note& end, bool stop) {
    const auto making =
        std::ranges::find_if(_makeNoteList, [&](const auto& bar) { return bar && bar->Note().Midi == end.Midi; });
    if (making == _makeNoteList.end())
        return;
    SetLength(**making, static_cast<float>(stop ? end.Tick - (*making)->Note().Tick : _music->Division));
    _makeNoteList.erase(making);
}

void MusicSheet::ClearMakeNotes() {
    for (const auto& bar : std::exchange(_makeNoteList, {}))
        if (bar)
            SetLength(*bar, static_cast<float>(_music->Division));
}

void MusicSheet::EditNote(const Note& note) {
    if (MusicNote* bar = note.IsOn() ? FindNote(note) : nullptr)
        _noteEditor->Show(*bar, _music, note);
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
    panel.Place().SetLocalPosition(panel.Place().LocalPosition() - engine::Vec3(step, 0, 0));
    panel.SetClipOffset({offset, panel.ClipOffset().y});
    _scrollView->UpdateScrollBars();
}

void MusicSheet::UpdateMusicRunningTime() {
    _limitWidth = static_cast<float>(_width);
    if (_music && !_music->Notes.empty()) {
        const Note& last = _music->Notes.back();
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
    const float ticksPerSecond =
        1'000'000.0f / static_cast<float>(_music->Tempo) * static_cast<float>(_music->Division);
    const float place = StartMargin + timer * ticksPerSecond * _tickWidth;
    if (scrollSync) {
        const auto width = static_cast<float>(_width);
        const float margin = FollowMargin * width, scrolled = ScrollOffset();
        if (scrolled > 0 && place - scrolled < margin) {
            ScrollTo(std::max(0.0f, place - margin));
        } else if (place - scrolled > width - margin) {
            const float offset = place - (width - margin);
            if (offset > _limitWidth - width) {
                _limitWidth = offset + width;
                FixScrollBounds();
            }
            ScrollTo(offset);
        }
    }
    for (const auto& bar : _makeNoteList)
        if (bar)
            SetLength(*bar, timer * ticksPerSecond - static_cast<float>(bar->Note().Tick));
    engine::Vec3 at = _playGuideLine->Place().LocalPosition();
    at.x = place - ScrollOffset();
    _playGuideLine->Place().SetLocalPosition(at);
}

void MusicSheet::OnLateFrame() {
    const float offset = ScrollOffset();
    if (std::exchange(_prevOffset, offset) == offset)
        return;
    _background->SetOffset(offset);
    SetGuideLine(_guidelineTimer, false);
}

void MusicSheet::OnClickSheet() {
    const float x = engine::ui::TouchRouter::ScreenToLocal(engine::ui::TouchRouter::LastPosition, Place()).x;
    SheetClicked(static_cast<int>((x + ScrollOffset() - StartMargin) / _tickWidth));
}
