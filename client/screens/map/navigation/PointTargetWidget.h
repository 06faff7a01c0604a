#pragma once

#include <string_view>

#include "engine/math/Vectors.h"
#include "engine/objects/Component.h"

namespace engine::ui {
class Label;
class Panel;
class Sprite;
class TweenPosition;
class TweenScale;
class Widget;
}
class PointTargetMakeEffect;

// A sign that leads to a place in the world: it floats over the place, or clings to the edge of the screen and says how
// far that is.
class PointTargetWidget : public engine::Component {
public:
    enum class NavigateType {
        Todo,   // what the player is to do there
        Point,  // the place itself
    };
    NavigateType Type{};

    // A size of 0 fills the frame.
    void SetTarget(std::string_view icon, int iconSize, const engine::Color& iconColor, std::string_view season,
                   const engine::Vec3& targetPos);
    void ClearTarget();
    void Select(bool selected);
    void SetDepth(int depth);
    void UpdatePosition();

    void OnCreate() override;

    REFLECTED_COMPONENT(PointTargetWidget)

private:
    void UpdateDepth();
    void UpdateDistance(int distance);
    void UpdateSprite(bool withInScreen, float degree);
    engine::Vec2 FreePlaceAt(engine::Vec2 border) const;

    engine::Ref<engine::ui::Panel> _panel;
    engine::Ref<engine::ui::Widget> _portraitWidget;
    engine::Ref<engine::ui::Sprite> _portraitSprite;
    engine::Ref<engine::ui::Sprite> _seasonSprite;
    engine::Ref<engine::ui::Sprite> _borderSprite;
    engine::Ref<engine::SceneObject> _distanceBg;
    engine::Ref<engine::ui::Label> _distanceLabel;
    engine::Ref<engine::SceneObject> _directionObject;
    engine::Ref<engine::ui::Sprite> _directionSprite;
    engine::Ref<engine::ui::Sprite> _underArrowSprite;
    engine::Ref<engine::ui::Sprite> _shadowSprite;
    engine::Ref<engine::ui::TweenPosition> _portraitTween;  // both while it floats over the place
    engine::Ref<engine::ui::TweenScale> _shadowTween;
    engine::Ref<PointTargetMakeEffect> _makeParticleEffect;
    float _moveGuideDistance = 37;

    engine::Vec3 _targetPos{0};
    int _lastDistance = 0;  // metres
    int _depth = 0;
    bool _selected = false;
    bool _playingTweens = false;
};
