#pragma once

#include <optional>

#include "ui/UIBase.h"

namespace engine::ui {
class Sprite;
class TweenAlpha;
class TweenScale;
class Widget;
}

// Where the pointing hand belongs: on a part of the interface, or at a place in the world.
class PrologueClickTargetLocator {
public:
    PrologueClickTargetLocator(engine::SceneObject* target, const engine::Vec3& worldPos);

    engine::Vec3 GetUIPosition() const;
    bool IsVisible() const;

private:
    engine::Vec3 _worldPos;
    engine::Ref<engine::SceneObject> _targetTransform;
    engine::Ref<engine::ui::Widget> _widget;
};

// At the edge of the screen, it turns towards a place that lies outside of it.
class PrologueArrowTargetWidget : public engine::Component {
public:
    bool WithinScreen = false;

    void SetTarget(const engine::Vec3& position);  // the origin for none
    void ClearTarget() { SetTarget(engine::Vec3(0)); }
    bool IsEnabled() const { return _targetPos != engine::Vec3(0); }
    bool ShowTargetIfEnabled(bool visible);  // false when it has lost its target
    bool FinishTargetIf();                   // false when the player has come so near that it is done
    const engine::Vec3& Target() const { return _targetPos; }

    void OnLateFrame() override;

    REFLECTED_COMPONENT(PrologueArrowTargetWidget)

private:
    float _arrowScreenMargin = 100;
    engine::Ref<engine::SceneObject> _arrowSprite;
    engine::Vec3 _targetPos{0};
};

// Points at what the player should tap, or where he should go.
class ProloguePlayGuideHelperGroup : public UIBase {
public:
    void EnableClickTarget(PrologueClickTargetLocator locator);
    void DisableClickTarget() { _clickTargetLocator.reset(); }
    void SetTarget(const engine::Vec3& target);
    void ClearTarget() { SetTarget(engine::Vec3(0)); }
    void ShowTargetIfEnabled(bool visible);
    void FinishTargetIf();

    void OnLateFrame() override;

    REFLECTED_COMPONENT(ProloguePlayGuideHelperGroup)

private:
    void ProcessClickTarget(const std::optional<PrologueClickTargetLocator>& locator);

    engine::Ref<PrologueArrowTargetWidget> _arrowTarget;
    engine::Ref<engine::SceneObject> _clickTarget;
    engine::Ref<engine::ui::Sprite> _handSprite;
    std::optional<PrologueClickTargetLocator> _clickTargetLocator;
    float _clickTargetPrevScale = 1;
};
