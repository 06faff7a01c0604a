/*
 * Shows the gathered notes as a column of rows, highest first, and passes on the one that is
 * clicked. A row and its note share an index, so _notes must stay as Show sorted it until the
 * click.
 */
#include "songs/MusicNoteSelector.h"

#include <algorithm>

#include "engine/objects/ReflectComponent.h"
#include "engine/ui/Label.h"
#include "engine/ui/TouchHandler.h"
#include "sound/music/MusicManager.h"
#include "ui/UIUtility.h"

using engine::SceneObject;
using MusicData::Note;

REFLECT_COMPONENT(MusicNoteSelector, engine::Component, FIELDS(_itemBase), CALLS())

void MusicNoteSelector::OnFirstFrame() {
    // Shown before its first frame, it must not hide itself again.
    if (!_isShow)
        Object().SetActive(false);
}

void MusicNoteSelector::Show() {
    _items.SetBaseObject(_itemBase);
    _items.Init([this](SceneObject& item) {
        engine::ui::EventListener::Get(item).Clicked.Add(*this, [this](SceneObject* clicked) { OnClickItem(clicked); });
    });
    std::ranges::sort(_notes, std::greater(), &Note::Midi);
    _isShow = true;
    Object().SetActive(true);
    _items.Set(static_cast<int>(_notes.size()));
    std::vector<engine::ui::Widget*> rows;
    for (int i = 0; i < _items.Count(); ++i) {
        _items[i]->GetInChildren<engine::ui::Label>()->SetText(
            MusicManager::GetNoteName(_notes[static_cast<std::size_t>(i)].Midi, true, false));
        rows.push_back(_items.Get<engine::ui::Widget>(i));
    }
    auto& widget = *Object().Get<engine::ui::Widget>();
    // The rows are stacked downwards, and the widget takes the height they need.
    widget.SetHeight(static_cast<int>(UIUtility::WidgetsReposition(rows, widget, {0, -1, 0}, 0)));
}

void MusicNoteSelector::Hide() {
    Object().SetActive(false);
}

void MusicNoteSelector::OnClickItem(const SceneObject* item) {
    const int index = _items.IndexOf(item);
    if (index < 0 || index >= std::ssize(_notes))
        return;
    // A copy, since a listener may call Clear and a reference into _notes would then dangle.
    const Note note = _notes[static_cast<std::size_t>(index)];
    NoteSelected(note);
}
