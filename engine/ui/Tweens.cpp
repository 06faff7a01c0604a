/*
 * Ties each kind of tween to the property that it changes: the shared base calls Value to take an
 * end of the way and SetValue to show the mix. Alpha, size and colour go through a component
 * looked up on each call, and without one nothing is written; position, rotation and scale go to
 * the object's own place. TweenTransform does its own blending towards another object, whose place
 * is read at each Apply.
 */
#include "engine/ui/Tweens.h"

#include <cmath>

#include <glm/gtc/quaternion.hpp>

#include "engine/math/VectorTypes.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/ui/UiTypes.h"
#include "engine/ui/Widget.h"

namespace engine::ui {

REFLECT_COMPONENT(TweenAlpha, Tweener, FIELDS(From, To), CALLS())
REFLECT_COMPONENT(TweenPosition, Tweener, FIELDS(From, To), CALLS())
REFLECT_COMPONENT(TweenRotation, Tweener, FIELDS(From, To), CALLS())
REFLECT_COMPONENT(TweenScale, Tweener, FIELDS(From, To), CALLS())
REFLECT_COMPONENT(TweenSize, Tweener, FIELDS(From, To), CALLS())
REFLECT_COMPONENT(TweenColor, Tweener, FIELDS(From, To), CALLS())
REFLECT_COMPONENT(TweenTransform, Tweener, FIELDS(From, To), CALLS())

float TweenAlpha::Value() const {
    const auto* rect = Object().Get<RectBase>();
    return rect ? rect->Alpha() : 1;
}
void TweenAlpha::SetValue(float alpha) {
    if (auto* rect = Object().Get<RectBase>())
        rect->SetAlpha(alpha);
}

Vec3 TweenPosition::Value() const {
    return Place().LocalPosition();
}
void TweenPosition::SetValue(const Vec3& position) {
    Place().SetLocalPosition(position);
}

Vec3 TweenRotation::Value() const {
    return Place().LocalEulerAngles();
}
// The three angles are mixed as plain numbers, so going from 350 to 10 turns back through 180
// instead of 20 degrees onwards.
void TweenRotation::SetValue(const Vec3& degrees) {
    Place().SetLocalEulerAngles(degrees);
}

Vec3 TweenScale::Value() const {
    return Place().LocalScale();
}
void TweenScale::SetValue(const Vec3& scale) {
    Place().SetLocalScale(scale);
}

Vec2 TweenSize::Value() const {
    const auto* widget = Object().Get<Widget>();
    return widget ? widget->LocalSize() : Vec2(0);
}
void TweenSize::SetValue(const Vec2& size) {
    // Dimensions are whole, so 99.6 becomes 100; a widget that keeps its aspect may then replace
    // one of the two.
    if (auto* widget = Object().Get<Widget>())
        widget->SetDimensions(static_cast<int>(std::lround(size.x)), static_cast<int>(std::lround(size.y)));
}

Color TweenColor::Value() const {
    const auto* widget = Object().Get<Widget>();
    return widget ? widget->Color() : Color{};
}
void TweenColor::SetValue(const Color& color) {
    if (auto* widget = Object().Get<Widget>())
        widget->SetColor(color);
}

TweenTransform& TweenTransform::Begin(SceneObject& object, float duration, SceneObject* to) {
    auto& tween = object.GetOrAdd<TweenTransform>();
    // With From empty, Apply blends from the place that Start notes down below.
    tween.From = nullptr;
    tween.To = to;
    tween.Start(duration);
    // Shows the end within this call and raises no Finished, since only OnFrame does that.
    if (duration <= 0) {
        tween.Factor = 1;
        tween.Sample(1, true);
        tween.SetEnabled(false);
    }
    return tween;
}

void TweenTransform::SetStartToCurrentValue() {
    // Position and rotation are those in the world, while the scale is the local one, just as
    // Apply writes them back.
    _position = Place().Position();
    _rotation = Place().Rotation();
    _scale = Place().LocalScale();
}

void TweenTransform::Apply(float factor, bool) {
    if (!To)
        return;
    // Overwrites the noted start at each call, so the tween follows a From that moves.
    if (From) {
        _position = From->Place().Position();
        _rotation = From->Place().Rotation();
        _scale = From->Place().LocalScale();
    }
    const Transform& to = To->Place();
    Place().SetPosition(glm::mix(_position, to.Position(), factor));
    Place().SetRotation(glm::slerp(_rotation, to.Rotation(), factor));
    Place().SetLocalScale(glm::mix(_scale, to.LocalScale(), factor));
}
}
