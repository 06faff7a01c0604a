#pragma once

#include "engine/events/Signal.h"
#include "engine/objects/Component.h"

namespace engine::ui {

enum class TweenStyle { Once, Loop, PingPong };
REFLECTED_ENUM(TweenStyle)

enum class TweenMethod { Linear, EaseIn, EaseOut, EaseInOut, BounceIn, BounceOut };
REFLECTED_ENUM(TweenMethod)

// Changes something over a time. It plays while it is enabled, so one that a document holds plays from the start.
//
//   TweenAlpha::Begin(panel.Object(), 0.3f, 0).Finished.Add([&] { ... });
class Tweener : public Component {
public:
    float Factor = 0;    // how far it is, from 0 to 1
    float Duration = 1;  // seconds
    float Delay = 0;     // before it moves, each time that it is enabled
    TweenStyle Style = TweenStyle::Once;
    TweenMethod Method = TweenMethod::Linear;
    bool UseRealTime = false;  // also while the game stands still

    Signal<> Finished;  // it is disabled by then

    void PlayForward() { Play(false); }
    void PlayReverse() { Play(true); }
    bool IsReverse() const { return _isReverse; }
    void ResetToBeginning();  // of the direction in which it plays

    // Shows the state at a factor, without playing.
    void Sample(float factor, bool isFinished);
    virtual void SetStartToCurrentValue() {}
    virtual void SetEndToCurrentValue() {}

    void OnEnable() override;
    void OnFrame() override;

    REFLECTED_COMPONENT(Tweener)

protected:
    // `factor` is eased and may lie a little outside 0 to 1.
    virtual void Apply(float factor, bool isFinished) = 0;

    // Starts afresh from the current value, once and evenly; those who listened to the run before are forgotten.
    void Start(float duration);

private:
    void Play(bool isReverse);

    bool _isReverse = false;
    double _enabledAt = 0;
    double _last = 0;
};
}
