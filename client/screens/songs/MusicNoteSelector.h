/*
 * Collects candidate notes and reports the player's choice: call Clear, then Add for each note,
 * then Show, and wait for NoteSelected.
 */
#pragma once

#include <vector>

#include "engine/events/Signal.h"
#include "sound/music/Music.h"
#include "uikit/ListObjectPool.h"

// Asks which of several notes is meant that sound at the same time.
class MusicNoteSelector : public engine::Component {
public:
    engine::Signal<const MusicData::Note&> NoteSelected;

    void Clear() { _notes.clear(); }
    void Add(const MusicData::Note& note) { _notes.push_back(note); }
    void Show();
    // Leaves the notes in place; only Clear drops them.
    void Hide();

    void OnFirstFrame() override;
    void OnDisable() override { _isShow = false; }

    REFLECTED_COMPONENT(MusicNoteSelector)

private:
    void OnClickItem(const engine::SceneObject* item);

    engine::Ref<engine::SceneObject> _itemBase;
    ListObjectPool<engine::SceneObject> _items;
    std::vector<MusicData::Note> _notes;
    // Keeps OnFirstFrame from hiding a selector that Show has already opened.
    bool _isShow = false;
};
