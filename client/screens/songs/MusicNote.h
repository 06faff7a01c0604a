#pragma once

#include "engine/objects/Component.h"
#include "sound/music/Music.h"

namespace engine::ui {
class Label;
class Sprite;
}

// A note on the sheet: a bar that begins where it begins and is as long as it sounds.
class MusicNote : public engine::Component {
public:
    void Set(const MusicData::Note& note);
    const MusicData::Note& Note() const { return _note; }
    engine::ui::Sprite& Bar() const { return *_bgSprite; }

    REFLECTED_COMPONENT(MusicNote)

private:
    engine::Ref<engine::ui::Label> _label;
    engine::Ref<engine::ui::Sprite> _bgSprite;
    MusicData::Note _note;
};
