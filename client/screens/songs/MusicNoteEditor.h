#pragma once

#include <functional>
#include <memory>
#include <optional>

#include "engine/math/Vectors.h"
#include "engine/objects/Component.h"
#include "sound/music/Music.h"

namespace engine::ui {
class Label;
class Widget;
}

class MusicNote;

// Lies over a bar of the sheet while the player changes it: dragged as a whole it moves in time, at one of its handles
// it gets longer or shorter. A note that ends before it begins is deleted.
class MusicNoteEditor : public engine::Component {
public:
    using Note = MusicData::Note;

    // The new places of a note's begin and end; -1 for none. An end that the song did not have is an assumed one.
    std::function<void(const Note& begin, int beginTick, const Note& end, int endTick)> Changed;

    void Show(MusicNote& component, std::shared_ptr<const MusicData::Music> music, const Note& note);
    void Hide();

    void OnFirstFrame() override;

    REFLECTED_COMPONENT(MusicNoteEditor)

private:
    void Show(MusicNote& component, std::shared_ptr<const MusicData::Music> music, const Note& begin, const Note& end);
    void FinishEdit();
    void UpdatePosition();
    void ChangeBegin(int tick);
    void ChangeEnd(int tick);
    std::optional<int> GetMinTick() const;
    std::optional<int> GetMaxTick() const;

    // A drag of the bar or of a handle, from a press to the release.
    enum class Grip { Both, Begin, End };
    void OnPress(bool press);
    void OnDrag(Grip grip);
    int DraggedTicks() const;  // in whole terms
    float TouchedX() const;

    engine::Ref<engine::ui::Widget> _leftButton;
    engine::Ref<engine::ui::Widget> _rightButton;
    engine::Ref<engine::ui::Label> _nameLabel;

    bool _isShow = false;
    engine::Ref<MusicNote> _component;
    std::shared_ptr<const MusicData::Music> _music;
    Note _begin, _end;
    int _changeBegin = 0, _changeEnd = 0;
    float _dragTouchX = 0;
    int _dragBeginTick = 0, _dragEndTick = 0;
    std::optional<int> _minTick, _maxTick;
    float _tickWidth = 1;
    engine::Vec3 _basePosition{0};
};
