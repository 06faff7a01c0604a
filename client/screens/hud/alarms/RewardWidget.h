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
class AnimationWidget;
class ItemIconTex;
class TweenerPlayer;

namespace UI::Alarm {

// Shows one announcement at a time, until it hides itself.
class RewardWidget : public engine::Component {
public:
    engine::Signal<RewardWidget&> Disabled;  // it is over

    int Group() const { return _group; }  // widgets of one group take turns
    void Set(const RewardArgs& args);
    void Pause(bool pause);  // hides it; afterwards it goes on

    void OnDisable() override;

    REFLECTED_COMPONENT(RewardWidget)

protected:
    virtual void UpdateLayout() {}
    virtual void Play() {}
    void TimeOut();

    engine::Ref<engine::ui::Label> _mainLabel;
    engine::Ref<engine::ui::Label> _subLabel;

private:
    int _group = 0;
    engine::Ref<ItemIconTex> _icon;
    bool _isPause = false;
};

// Stands on a plate as wide as its texts, for as long as its tweens take.
class TextResizeRewardWidget : public RewardWidget {
public:
    REFLECTED_COMPONENT(TextResizeRewardWidget)

protected:
    void UpdateLayout() override;
    void Play() override;

private:
    engine::Ref<TweenerPlayer> _tweener;
    engine::Ref<engine::ui::Widget> _textWidget;  // the plate behind the texts
    int _padding = 0;                             // at each side of them
    float _centerYPos = 0;                        // of a text that is alone

    std::optional<engine::Vec2> _baseTextY;  // of both as designed
};

// Types its second line while it rises, and fades a while after the last sign.
class TypingRewardWidget : public RewardWidget {
public:
    void OnFrame() override;

    REFLECTED_COMPONENT(TypingRewardWidget)

protected:
    void UpdateLayout() override;
    void Play() override;

private:
    void OnFinishTypeWriter();
    void Hide();

    engine::Ref<engine::ui::Widget> _widget;   // what rises
    engine::Ref<AnimationWidget> _animWidget;  // fades all of it, and switches it off then
    std::string _particle;                     // beside it
    float _typingSpeed = 0.05f;                // seconds for a sign
    float _scrollUpSpeed = 10;                 // units in a second
    float _hideDelay = 2;                      // seconds
    float _hideAt = 0;                         // game time; 0 while it is typed
};
}
