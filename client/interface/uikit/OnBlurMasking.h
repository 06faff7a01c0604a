#pragma once

#include "engine/objects/Component.h"

class TweenerPlayer;

// Beside something that can stay sharp while the screen behind it is blurred: plays tweens for as long as it does.
class OnBlurMasking : public engine::Component {
public:
    void OnBlur(bool enable);

    void OnFirstFrame() override;

    REFLECTED_COMPONENT(OnBlurMasking)

private:
    engine::Ref<TweenerPlayer> _blurTweener;
    bool _isInit = false;
};
