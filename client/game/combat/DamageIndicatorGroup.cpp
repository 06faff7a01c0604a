/*
 * Draws the numbers and notes for hits and recycles them. The group picks an idle indicator or
 * clones a new one, switches it on and calls its Begin, which fills in the content and draws the
 * first frame at once. From then on the indicator runs by itself in OnLateFrame, following the
 * camera, until its time is over and it switches its own object off. That inactive flag is all
 * that marks it as free, so nothing has to be handed back.
 */
#include "combat/DamageIndicatorGroup.h"

#include <algorithm>
#include <cmath>

#include <glm/geometric.hpp>
#include <glm/trigonometric.hpp>

#include "core/Maths.h"
#include "engine/app/Time.h"
#include "engine/documents/Clone.h"
#include "engine/math/Random.h"
#include "engine/math/VectorTypes.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/text/Concat.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/Tweens.h"
#include "interaction/InteractionObject.h"
#include "messages/entities/Damage.h"
#include "player/fights/DamageableEntity.h"
#include "render/MainCamera.h"
#include "text/T.h"
#include "ui/ScreenAreaManager.h"

using engine::SceneObject;
using engine::Time;
using engine::Vec2;
using engine::Vec3;
using engine::ui::Label;
using engine::ui::TweenAlpha;
using engine::ui::TweenPosition;
using engine::ui::TweenScale;
using L10N::T;
using Shared::Battle::DamageEffects;
using Shared::Battle::DamageResult;

REFLECT_COMPONENT(DamageLabelIndicator, engine::Component,
                  FIELDS(_damageLabel, _popPower, _gravity, _throwRatio, _fowDepth, _stateTime), CALLS())
REFLECT_COMPONENT(DamageWidgetIndicator, engine::Component,
                  FIELDS(_damageWidget, _expainTextLabel, _damageLabel, _criticalLabel, _line1, _line2, _padding,
                         _lineMargin, _hitColor, _missedColor),
                  CALLS())
REFLECT_COMPONENT(DamageIndicatorGroup, UIBase, FIELDS(_labelBase, _widgetBase), CALLS())

namespace {
// The part of the body, or of the building, that was hit.
SceneObject* GetTargetTransform(SceneObject& object, Shared::Battle::BodyPart part) {
    // Something without a damageable entity, or without a transform for that part, is marked at
    // its own place, so the result is never null.
    const DamageableEntityPtr entity = DamageableEntity::Create(&object);
    SceneObject* found = entity ? entity->GetBodyPartTransform(part, true, Vec3(0)) : nullptr;
    return found ? found : &object;
}

// The pool never shrinks: it grows to the largest number of indicators that were shown at once. A
// clone goes under the parent of its pattern. The result refers to the component and not to the
// slot in the vector, so it outlasts a later growth of the pool.
template <class T>
T& TakeIdle(std::vector<engine::Ref<T>>& pool, const T& pattern) {
    const auto idle = std::ranges::find_if(pool, [](const auto& one) { return !one->Object().OwnActive(); });
    T* taken =
        idle == pool.end()
            ? pool.emplace_back(engine::Clone(pattern.Object(), pattern.Object().Parent()).template Get<T>()).Get()
            : idle->Get();
    taken->Object().SetActive(true);
    return *taken;
}
}

// --- Numbers

void DamageLabelIndicator::Begin(std::string_view text, const engine::Color& color, const Vec3& place,
                                 const Vec3& direction) {
    _damageLabel->SetText(text);
    _damageLabel->SetColor(color);
    _state = 0;
    _timer = 0;
    _initPos = _position = place;
    // With the default values and a direction of (0.6, 0, 0.8) this gives (102, 272, 136). Gravity
    // of 620 then stops the climb after about 0.44 seconds, some 60 units up.
    _velocity = Vec3(direction.x, _throwRatio, direction.z) * _popPower;
    OnLateFrame();
}

// Draws the present state first and moves on afterwards, so the number is seen at its starting
// place before it flies. Begin relies on this when it calls the method directly.
void DamageLabelIndicator::OnLateFrame() {
    if (_state >= _stateTime.size())
        return Object().SetActive(false);
    // The root makes each change quick at first: 0.03 of 0.12 seconds into the growth the share is
    // already 0.5, which gives half the opacity and a scale of 0.75. A state that lasts no time
    // counts as complete, which also avoids dividing by zero.
    const float share = _stateTime[_state] > 0 ? std::sqrt(std::min(_timer / _stateTime[_state], 1.0f)) : 1;
    const bool isGrowing = _state == 0, isFading = _state + 1 == _stateTime.size();
    _damageLabel->SetAlpha(isGrowing ? share : isFading ? 1 - share : 1);
    const Vec3 way = _position - _initPos;
    // The distance along the ground's diagonal between x and z; it is negative, and the number
    // grows, when it flies the other way. At 165 units the scale falls to 0.89.
    const float depth = (way.x + way.z) / std::sqrt(2.0f);  // away from the camera
    Place().SetLocalScale(Vec3((isGrowing ? 0.5f + 0.5f * share : 1) * (1 - depth / _fowDepth)));
    Place().SetLocalPosition(MainCamera::WorldToUIPos(_position));
    _position += _velocity * Time::Delta;
    _velocity.y -= _gravity * Time::Delta;
    _timer += Time::Delta;
    // At most one state ends in a frame, and the next starts from zero without the time left over.
    // After the last one, _state equals the size of _stateTime, and the following call switches
    // the object off.
    if (_timer > _stateTime[_state]) {
        _timer = 0;
        ++_state;
    }
}

// --- Notes

void DamageWidgetIndicator::Begin(const Messages::Damage& damage, std::string_view damageLabel, SceneObject* target) {
    const bool isCritical = static_cast<int>(damage.Effects) & static_cast<int>(DamageEffects::Critical);
    _expainTextLabel->SetText(engine::Concat(T::GetName(damage.Direction), '\n', T::GetName(damage.Part)));
    _damageLabel->SetText(damageLabel);
    _criticalLabel->Object().SetActive(isCritical);
    if (damage.Value < 1) {
        _damageLabel->SetFontSize(24);
    } else {
        const bool isMissed = damage.Result == DamageResult::Missed;
        _damageLabel->SetColor(isMissed ? _missedColor : _hitColor);
        _damageLabel->SetFontSize(isMissed ? 48 : 60);
    }
    // The texts and font sizes have to be set by now, since the layout measures them, and the
    // width that it finds is needed for the place below.
    UpdateLayout();

    // Beside the target, but well inside the screen, and off its name and life.
    constexpr float Above = 100, High = 200;
    const Vec3 point = MainCamera::WorldToUIPos(target->Place().Position());
    const float aside = static_cast<float>(_damageWidget->Width()) * engine::Random::Range(-0.8f, 0.8f);
    // A target higher than 200 gets its note below, others above. One at a height of 250 wishes
    // for 150, while one at 100 would wish for 200 and is held at 150.
    _wished = {std::clamp(point.x + aside, -300.0f, 300.0f),
               std::clamp(point.y + (point.y > High ? -Above : Above), -150.0f, 150.0f)};
    _damageWidget->Object().Get<ScreenAreaMask>()->Settle(_wished);
    // Read back after Settle, because the note may have ended up elsewhere than _wished. The
    // corners are chosen once from this place and stay the same while the target moves.
    const Vec3 place = _damageWidget->Place().LocalPosition();
    const bool isRight = place.x > point.x, isAbove = place.y > point.y;
    _startCorner = !isRight ? 1 : isAbove ? 2 : 3;
    _endCorner = !isRight ? 0 : isAbove ? 3 : 2;
    _targetTransform = target;
    _beginTime = Time::Now;
    ShowAnimation();
    OnLateFrame();
}

// One below the other: where it hit, whether it was a good blow, and how hard.
void DamageWidgetIndicator::UpdateLayout() {
    const Vec2 value = _damageLabel->PrintedSize(), explanation = _expainTextLabel->PrintedSize();
    const Vec2 critical = _criticalLabel->IsActive() ? _criticalLabel->PrintedSize() : Vec2(0);
    // The widest text sets the width, and the heights add up. With 12 for padding and no line
    // margin, a number of 80 by 60 under an explanation of 120 by 40 makes a note of 144 by 124. A
    // hidden critical label takes no room.
    _damageWidget->SetDimensions(static_cast<int>(std::max({value.x, explanation.x, critical.x})) + 2 * _padding,
                                 static_cast<int>(explanation.y + critical.y + value.y) + _lineMargin + 2 * _padding);
    engine::ui::UpdateAnchorsBelow(_damageWidget->Object());
}

// Takes the labels' present places as the ends of their movement, so it must run after
// UpdateLayout. They rise 50 units while they fade in, and the number also shrinks from one and a
// half times its size.
void DamageWidgetIndicator::ShowAnimation() {
    constexpr float AppearTime = 0.15f;
    constexpr Vec3 Below(0, -50, 0);
    for (Label* label : {_damageLabel.Get(), _expainTextLabel.Get()}) {
        const Vec3 place = label->Place().LocalPosition();
        label->Place().SetLocalPosition(place + Below);
        TweenPosition::Begin(label->Object(), AppearTime, place);
        label->SetAlpha(0);
        TweenAlpha::Begin(label->Object(), AppearTime, 1);
    }
    _damageLabel->Place().SetLocalScale(Vec3(1.5f));
    TweenScale::Begin(_damageLabel->Object(), AppearTime, Vec3(1));
}

void DamageWidgetIndicator::OnLateFrame() {
    constexpr float Duration = 1;
    const float remaining = _beginTime + Duration - Time::Now;
    if (remaining <= 0)
        return Object().SetActive(false);
    _damageWidget->Object().Get<ScreenAreaMask>()->Settle(_wished);  // names move with who bears them
    // Full opacity for the first half second, then an even fade: with 0.25 seconds left it is 0.5.
    Object().Get<engine::ui::Widget>()->SetAlpha(std::min(2 * remaining, 1.0f));
    UpdateLines();
}

// Runs in each frame because both the target and the note can move. If the target is gone, the
// lines vanish, but the note stays until its time is over.
void DamageWidgetIndicator::UpdateLines() {
    _line1->Object().SetActive(_targetTransform);
    _line2->Object().SetActive(_targetTransform);
    if (!_targetTransform)
        return;
    // Turns the sprite about its starting point and stretches it along its own x axis. A way of
    // (30, 40) gives about 53 degrees and a width of 50.
    const auto draw = [](engine::ui::Sprite& line, const Vec3& from, const Vec3& to) {
        const Vec3 way = to - from;
        line.Place().SetLocalPosition(from);
        line.Place().SetLocalEulerAngles({0, 0, glm::degrees(std::atan2(way.y, way.x))});
        line.SetWidth(static_cast<int>(glm::length(Vec2(way))));
    };
    const auto corners = _damageWidget->LocalCorners();
    const Vec3 place = _damageWidget->Place().LocalPosition(), end = place + corners[_endCorner];
    const Vec3 target = MainCamera::WorldToUIPos(_targetTransform->Place().Position());
    draw(*_line1, place + corners[_startCorner], end);
    draw(*_line2, {target.x, target.y, 0}, end);
}

// --- All of them

void DamageIndicatorGroup::OnCreate() {
    // The patterns serve only for cloning and are never shown themselves.
    _labelBase->Object().SetActive(false);
    _widgetBase->Object().SetActive(false);
}

void DamageIndicatorGroup::ShowLabel(SceneObject& victim, SceneObject& attacker, BodyPart part, std::string_view text,
                                     const engine::Color& color) {
    const Vec3 place = GetTargetTransform(victim, part)->Place().Position();
    // Normalized, so that the distance of the attacker does not change how fast the number flies.
    // Begin ignores the height of this direction and puts _throwRatio in its place.
    const Vec3 away = Utils::Maths::Make2D(place) - InteractionObject::GetInteractionPosition(&attacker, true);
    TakeIdle(_labels, *_labelBase).Begin(text, color, place, Utils::Maths::Normalized(away));
}

void DamageIndicatorGroup::ShowWidget(SceneObject& victim, const Messages::Damage& damage,
                                      std::string_view damageLabel) {
    TakeIdle(_widgets, *_widgetBase).Begin(damage, damageLabel, GetTargetTransform(victim, damage.Part));
}
