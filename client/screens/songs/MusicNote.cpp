/*
 * Keeps a copy of its note and labels the bar with the note's name; MusicSheet sets place and
 * width.
 */
#include "songs/MusicNote.h"

#include "engine/objects/ReflectComponent.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "sound/music/MusicManager.h"

REFLECT_COMPONENT(MusicNote, engine::Component, FIELDS(_label, _bgSprite), CALLS())

void MusicNote::Set(const MusicData::Note& note) {
    _note = note;
    _label->SetText(MusicManager::GetNoteName(note.Midi, true, false));
}
