#pragma once

#include "engine/ui/TouchHandler.h"
#include "market/cutscenes/CutsceneGroup.h"

namespace engine::ui {
class Label;
class TweenAlpha;
class TweenPosition;
}
class SelectableWidget;

// What lies over the opening of a random box: curtains, a way to skip it, and for beginners a hint to swipe.
class RandomBoxCutsceneUI : public CutsceneUIBase, public engine::ui::TouchHandler {
public:
    struct FadeInfo {
        engine::Color CurtainColor{0, 0, 0};
        float Duration = 0.4f;  // seconds
        REFLECTED
    };

    void Open(OnDone callback) override;  // called when the screen is covered
    void Close(OnDone callback) override;
    void StartGuide();
    void StopGuide();

    void OnCreate() override;
    void OnDisable() override { StopGuide(); }
    void OnDrag(engine::Vec2 delta) override;

    REFLECTED_COMPONENT(RandomBoxCutsceneUI)

private:
    static void Cover(const FadeInfo& fade, OnDone callback);

    FadeInfo _openingFade;
    FadeInfo _closingFade;
    engine::Ref<SelectableWidget> _skipButton;
    engine::Ref<engine::SceneObject> _guide;
    engine::Ref<engine::ui::Label> _skipLabel;
    int _maxGuideCount = 3;  // so often the hint is shown on a device
};
