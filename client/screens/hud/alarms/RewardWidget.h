#pragma once

#include <optional>
#include <string>

#include "engine/events/Signal.h"
#include "engine/math/Vectors.h"
#include "engine/objects/SceneObject.h"
#include "notices/Announcer.h"

namespace engine::ui {
class Label;
class Widget;
}
class ItemIconTex;
class TweenerPlayer;

namespace UI::Alarm {

// Shows one announcement at a time, for as long as its tweens take.
class RewardWidget : public engine::Component {
public:
    engine::Signal<RewardWidget&> Disabled;  // it is over

    int Group() const { return _group; }  // widgets of one group take turns
    void Set(const RewardArgs& args);
    void Pause(bool pause);  // hides it; afterwards it begins anew

    REFLECTED_COMPONENT(RewardWidget)

private:
    void UpdateLayout();
    void Play();
    void TimeOut();

    int _group = 0;
    engine::Ref<engine::ui::Label> _mainLabel;
    engine::Ref<engine::ui::Label> _subLabel;
    engine::Ref<ItemIconTex> _icon;
    engine::Ref<TweenerPlayer> _tweener;
    engine::Ref<engine::ui::Widget> _textWidget;  // the plate behind the texts
    int _padding = 0;                             // at each side of them
    float _centerYPos = 0;                        // of a text that is alone

    std::optional<engine::Vec2> _baseTextY;  // of both as designed
    bool _isPause = false;
};
}
