#pragma once

#include "core/KSingleton.h"
#include "prologue/train/SceneTriggers.h"

namespace engine::ui {
class Widget;
}

// Effects over the whole screen.
class PrologueOverlayGroup : public KSingleton<PrologueOverlayGroup> {
public:
    void PlayTunnelEffect();
    void PlayWhiteOutEffect();

    REFLECTED_COMPONENT(PrologueOverlayGroup)

private:
    engine::Ref<engine::SceneObject> _tunnelEffect, _whiteOutEffect;
    float _bgmFadeOutDuration = 3;
};

// A dark panel slides over the screen, and later a light one.
class OverlayTunnelEffect : public engine::Component {
public:
    void OnEnable() override;
    REFLECTED_COMPONENT(OverlayTunnelEffect)

private:
    engine::Routine Play();

    engine::Vec3 _beginPos{0}, _endPos{0};
    engine::Ref<engine::ui::Widget> _targetBlackPanelTexture, _targetWhitePanelTexture;
};

// The screen turns into one colour, or comes back from it.
class OverlayFadeInOut : public engine::Component {
public:
    enum class EffectType { FadeIn, FadeOut };
    REFLECTED_MEMBER_ENUM(EffectType)

    void OnEnable() override;
    REFLECTED_COMPONENT(OverlayFadeInOut)

private:
    engine::Routine Play();

    EffectType _effectType = EffectType::FadeOut;
    float _duration = 3;
    engine::Ref<engine::ui::Widget> _cover;
    SceneMessage _onFinish;  // told once the fade has ended
    bool _finishPrologueAfterEnd = false;
};
