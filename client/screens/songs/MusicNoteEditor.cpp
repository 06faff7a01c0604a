/*
 * Lets the player move, stretch or delete one note by dragging a widget that covers its bar. Show
 * hides the bar and works out how far the note may go, OnPress remembers where a drag starts, and
 * OnDrag changes only _changeBegin and _changeEnd. The song itself is not written here: FinishEdit
 * reports the result through Changed once another note is shown or the editor is hidden. Releasing
 * a note that has shrunk to nothing hides the editor at once, which reports the deletion.
 */
#include "songs/MusicNoteEditor.h"

#include <algorithm>

#include "engine/objects/ReflectComponent.h"
#include "engine/objects/Transform.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/TouchHandler.h"
#include "engine/ui/TouchRouter.h"
#include "songs/MusicNote.h"
#include "songs/MusicSheet.h"
#include "songs/MusicSheetEditor.h"
#include "sound/music/MusicManager.h"

using engine::SceneObject;
using MusicData::Music;

REFLECT_COMPONENT(MusicNoteEditor, engine::Component, FIELDS(_leftButton, _rightButton, _nameLabel), CALLS())

void MusicNoteEditor::OnFirstFrame() {
    const auto listen = [this](SceneObject& object, Grip grip) {
        auto& touches = engine::ui::EventListener::Get(object);
        touches.Pressed.Add(*this, [this](SceneObject*, bool press) { OnPress(press); });
        touches.Dragged.Add(*this, [this, grip](SceneObject*, engine::Vec2) { OnDrag(grip); });
    };
    listen(Object(), Grip::Both);
    listen(_leftButton->Object(), Grip::Begin);
    listen(_rightButton->Object(), Grip::End);
    // Show may have come before the first frame; then the editor has to stay.
    if (!_isShow)
        Object().SetActive(false);
}

void MusicNoteEditor::Show(MusicNote& component, std::shared_ptr<const Music> music, const Note& note) {
    const int latest = note.Tick + music->Division;
    const auto end = std::ranges::find_if(music->Notes, [&](const Note& other) {
        return !other.IsOn() && other.Midi == note.Midi && other.Tick > note.Tick;
    });
    // An end more than a beat away is not taken, and one is assumed a beat after the begin. With
    // Division 480 and a note at 960, an end at 1200 is used as it is, while one at 2000 gives an
    // assumed end at 1440.
    const bool hasEnd = end != music->Notes.end() && end->Tick <= latest;
    const Note assumed{.Midi = note.Midi, .Tick = latest};
    const Note found = hasEnd ? *end : assumed;
    Show(component, std::move(music), note, found);
}

void MusicNoteEditor::Show(MusicNote& component, std::shared_ptr<const Music> music, const Note& begin,
                           const Note& end) {
    if (_isShow && _component.Get() == &component)
        return;
    // Must come before the fields are replaced, as it reports the previous note from them.
    FinishEdit();
    _isShow = true;
    _component = &component;
    component.Bar().SetAlpha(0);
    _music = std::move(music);
    _begin = begin;
    _end = end;
    _changeBegin = begin.Tick;
    _changeEnd = end.Tick;
    // Both limits are searched from _music, _begin and _end, so those are set first.
    _minTick = GetMinTick();
    _maxTick = GetMaxTick();
    _tickWidth = MusicSheet::GroupWidth / static_cast<float>(_music->Division);
    _nameLabel->SetText(MusicManager::GetNoteName(begin.Midi, true, false));
    Object().SetActive(true);
    _basePosition = component.Place().LocalPosition();
    UpdatePosition();
}

void MusicNoteEditor::Hide() {
    if (!_isShow)
        return;
    FinishEdit();
    _isShow = false;
    Object().SetActive(false);
}

void MusicNoteEditor::UpdatePosition() {
    auto& widget = *Object().Get<engine::ui::Widget>();
    const bool isLeft = _changeBegin < _changeEnd;  // else it will be deleted
    widget.SetVisible(isLeft);
    if (!isLeft)
        return;
    const float moved = static_cast<float>(_changeBegin - _begin.Tick) * _tickWidth;
    Place().SetLocalPosition(_basePosition + engine::Vec3(moved, 0, 0));
    widget.SetWidth(static_cast<int>(_tickWidth * static_cast<float>(_changeEnd - _changeBegin)));
    engine::ui::UpdateAnchorsBelow(Object());
}

void MusicNoteEditor::FinishEdit() {
    if (!_isShow || !_component)
        return;
    _component->Bar().SetAlpha(1);
    // Cleared before Changed is called, so that a Hide or Show from inside it does not report the
    // same edit twice.
    _component = nullptr;
    int begin = -1, end = -1;
    if (_changeBegin < _changeEnd) {
        begin = _changeBegin;
        end = _changeEnd > _changeBegin + _music->Division ? -1 : _changeEnd;
    }
    if (Changed && (begin != _begin.Tick || end != _end.Tick))
        Changed(_begin, begin, _end, end);
}

// --- How far it may go: a note is at most a beat long and never lies over another of its pitch.

void MusicNoteEditor::ChangeBegin(int tick) {
    // There is no upper bound: a begin dragged past the end is what marks the note for deletion.
    // With Division 480 and the end at 960, tick 300 becomes 480, or 600 if an earlier note ends
    // there.
    _changeBegin = std::max({tick, _changeEnd - _music->Division, _minTick.value_or(0), 0});
}

void MusicNoteEditor::ChangeEnd(int tick) {
    _changeEnd = std::min(tick, _changeBegin + _music->Division);
    if (_maxTick)
        _changeEnd = std::min(_changeEnd, *_maxTick);
}

std::optional<int> MusicNoteEditor::GetMinTick() const {
    // The last event of this pitch before the note decides. An end counts as it is; a begin
    // without one is taken to sound for a beat, so with Division 480 a begin at 0 gives 480.
    // Stopping early relies on the notes being in order of time.
    std::optional<int> limit;
    for (const Note& note : _music->Notes) {
        if (note.Tick > _begin.Tick || note == _begin)
            break;
        if (note.Midi == _begin.Midi)
            limit = note.IsOn() ? note.Tick + _music->Division : note.Tick;
    }
    return limit;
}

std::optional<int> MusicNoteEditor::GetMaxTick() const {
    // The next begin of this pitch at or after the end; without one the end is bound only by the
    // length of a beat.
    for (const Note& note : _music->Notes)
        if (note.Midi == _end.Midi && note.IsOn() && note.Tick >= _end.Tick)
            return note.Tick;
    return {};
}

// --- Touches

float MusicNoteEditor::TouchedX() const {
    // Measured in the parent's space, because the editor itself moves during the drag and would
    // carry its own origin along.
    const SceneObject* sheet = Object().Parent();
    return sheet ? engine::ui::TouchRouter::ScreenToLocal(engine::ui::TouchRouter::LastPosition, sheet->Place()).x : 0;
}

int MusicNoteEditor::DraggedTicks() const {
    // The cast cuts towards zero, so 2.6 terms count as 2, and less than one term either way
    // changes nothing.
    return MusicSheetEditor::TickCountPerTerm * static_cast<int>((TouchedX() - _dragTouchX) / MusicSheet::TermWidth);
}

void MusicNoteEditor::OnPress(bool press) {
    if (press) {
        _dragTouchX = TouchedX();
        _dragBeginTick = _changeBegin;
        _dragEndTick = _changeEnd;
    } else if (_changeBegin >= _changeEnd) {
        Hide();
    }
}

void MusicNoteEditor::OnDrag(Grip grip) {
    // Counted from where the drag started, not from the last event, so rounding does not add up.
    const int ticks = DraggedTicks();
    if (grip != Grip::End)
        ChangeBegin(_dragBeginTick + ticks);
    if (grip != Grip::Begin)
        ChangeEnd(_dragEndTick + ticks);
    UpdatePosition();
}
