#pragma once

#include <functional>
#include <vector>

#include "engine/ui/TouchHandler.h"

namespace engine::ui {
class Tweener;
}

// Plays all tweens of some objects as one group. Each tween's Finished is bound to OnFinishTweener in the layout.
class TweenerPlayer : public engine::Component, public engine::ui::TouchHandler {
public:
    // `finished` hears of the end once; a group that loops has none.
    void Play(std::function<void()> finished, float delay = 0);
    void Play(float delay = 0) { Play({}, delay); }
    void PlayTweeners();
    void ResetToFirst();
    void ResetToLast();
    void Stop();
    void OnFinishTweener();

    const std::vector<engine::Ref<engine::ui::Tweener>>& GetTweeners();  // by their delays

    void OnEnable() override;
    void OnFrame() override;
    void OnPress(bool isDown) override;
    void OnClick() override;

    REFLECTED_COMPONENT(TweenerPlayer)

private:
    void Restart();

    std::vector<engine::Ref<engine::SceneObject>> _tweeners;
    bool _playWhenEnable = false;
    bool _playWhenPress = false;
    bool _playWhenClick = false;
    bool _deactiveWhenFinish = false;
    bool _loop = false;

    std::function<void()> _onAllTweenerFinished;
    bool _isInitTweeners = false;
    std::vector<engine::Ref<engine::ui::Tweener>> _cachedTweeners;
    bool _isPlaying = false;
    float _reservedAt = 0;  // game time of a delayed start; 0 for none
};
