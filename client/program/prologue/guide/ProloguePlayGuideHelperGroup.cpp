/*
 * Shows the player where to go and what to touch. The arrow widget follows a place in the world:
 * it sits on the place while that is on screen, and otherwise waits at the edge and points towards
 * it. The group shows a pressing hand either on that place, once it is in view, or on the click
 * target set through EnableClickTarget. A PrologueClickTargetLocator hides whether such a target
 * is a UI object or a place in the world.
 */
#include "prologue/guide/ProloguePlayGuideHelperGroup.h"

#include <algorithm>
#include <cmath>

#include <glm/geometric.hpp>

#include "engine/objects/ReflectComponent.h"
#include "engine/objects/Transform.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/Tweens.h"
#include "player/PlayerBehavior.h"
#include "render/MainCamera.h"
#include "ui/UIManager.h"
#include "ui/UIUtility.h"

using engine::SceneObject;
using engine::Vec2;
using engine::Vec3;

REFLECT_COMPONENT(PrologueArrowTargetWidget, engine::Component, FIELDS(_arrowScreenMargin, _arrowSprite), CALLS())
REFLECT_COMPONENT(ProloguePlayGuideHelperGroup, UIBase, FIELDS(_arrowTarget, _clickTarget, _handSprite), CALLS())

PrologueClickTargetLocator::PrologueClickTargetLocator(SceneObject* target, const Vec3& worldPos)
    : _worldPos(worldPos), _targetTransform(target), _widget(target ? target->Get<engine::ui::Widget>() : nullptr) {}

// A UI object wins over a world position. The zero vector means that no position was given, so a
// target at the exact origin cannot be shown.
Vec3 PrologueClickTargetLocator::GetUIPosition() const {
    if (_targetTransform)
        return UIUtility::ToRootPosition(*_targetTransform);
    return _worldPos == Vec3(0) ? Vec3(0) : MainCamera::WorldToUIPos(_worldPos);
}

bool PrologueClickTargetLocator::IsVisible() const {
    const bool isActive = _targetTransform && _targetTransform->IsActive();
    // A widget can be active and still not visible, so both are asked when there is one.
    return (isActive || _worldPos != Vec3(0)) && (!_widget || _widget->IsVisible());
}

void PrologueArrowTargetWidget::SetTarget(const Vec3& position) {
    _targetPos = position;
    Object().SetActive(IsEnabled());
}

// False only when this call has just taken the arrow away; true when it stays or was not there.
bool PrologueArrowTargetWidget::ShowTargetIfEnabled(bool visible) {
    if (!IsEnabled())
        return true;
    if (!visible)
        ClearTarget();
    return visible;
}

// Ends the arrow only once its place is in view, and returns false just then. True means that
// nothing was ended.
bool PrologueArrowTargetWidget::FinishTargetIf() {
    if (!IsEnabled() || !WithinScreen)
        return true;
    ClearTarget();
    return false;
}

void PrologueArrowTargetWidget::OnLateFrame() {
    constexpr float Farthest = 3200, ArrowSize = 64;
    constexpr float Degrees = 57.29578f;
    const PlayerBehavior* player = PlayerBehavior::LocalPlayer;
    if (!IsEnabled() || !player)
        return;
    Vec3 target = _targetPos;
    // A place farther than 3200 is replaced by one in the same direction at that distance, so 5000
    // becomes 3200. The length test also keeps normalize away from a zero vector.
    if (const Vec3 way = target - player->CurrentPosition(); glm::length(way) > Farthest)
        target = player->CurrentPosition() + glm::normalize(way) * Farthest;
    const Vec2 screen(MainCamera::WorldToScreenPos(target));
    const Vec2 size = Vec2(UIManager::ScreenWidth(), UIManager::ScreenHeight()) / MainCamera::UIScale();
    const float margin = (_arrowScreenMargin + ArrowSize) / MainCamera::UIScale();
    // The margin counts as outside, so the arrow takes over shortly before the place leaves the
    // screen.
    WithinScreen =
        screen.x >= margin && screen.x <= size.x - margin && screen.y >= margin && screen.y < size.y - margin;
    _arrowSprite->SetActive(!WithinScreen);
    if (WithinScreen) {
        Place().SetLocalPosition(MainCamera::ScreenPosToUIPos(Vec3(screen, 0)));
        return;
    }
    const Vec2 way = screen - size * 0.5f;
    // The nearer edge decides. For a size of 1000 by 600, a margin of 100 and a way of (800, 100),
    // the ratios are 1 and 4, so the arrow stops 400 right of the centre, at x 900. A zero part
    // divides to infinity, and min then takes the other axis.
    const float reach = std::min((size.x - 2 * margin) / std::abs(way.x), (size.y - 2 * margin) / std::abs(way.y));
    Vec3 place = MainCamera::ScreenPosToUIPos(Vec3(size * 0.5f + way * (0.5f * reach), 0));
    place.z = 0;
    Place().SetLocalPosition(place);
    // Measured from straight up and negated: a place above the centre gives 0 and one to the right
    // gives -90, so the arrow picture has to point up when unturned.
    Place().SetLocalEulerAngles({0, 0, std::atan2(way.x, way.y) * -Degrees});
}

void ProloguePlayGuideHelperGroup::EnableClickTarget(PrologueClickTargetLocator locator) {
    _clickTargetLocator = std::move(locator);
    if (auto* tween = _handSprite->Object().Get<engine::ui::TweenAlpha>())
        tween->SetEnabled(false);
    // Starts from the present scale, so the first comparison does not take an old value for a
    // press.
    _clickTargetPrevScale = _handSprite->Place().LocalScale().x;
}

void ProloguePlayGuideHelperGroup::SetTarget(const Vec3& target) {
    _arrowTarget->SetTarget(target);
}

void ProloguePlayGuideHelperGroup::ShowTargetIfEnabled(bool visible) {
    _arrowTarget->ShowTargetIfEnabled(visible);
}

void ProloguePlayGuideHelperGroup::FinishTargetIf() {
    _arrowTarget->FinishTargetIf();
}

void ProloguePlayGuideHelperGroup::OnLateFrame() {
    // The arrow's place comes first once it is in view; the set click target waits behind it.
    if (_arrowTarget->IsEnabled() && _arrowTarget->WithinScreen)
        ProcessClickTarget(PrologueClickTargetLocator(nullptr, _arrowTarget->Target()));
    else
        ProcessClickTarget(_clickTargetLocator);
}

// The hand presses while it shrinks.
void ProloguePlayGuideHelperGroup::ProcessClickTarget(const std::optional<PrologueClickTargetLocator>& locator) {
    const bool isVisible = locator && locator->IsVisible();
    // Must be read before SetActive below, or the hand would never count as new.
    const bool hasAppeared = isVisible && !_clickTarget->OwnActive();
    // Moved before it is switched on, so it does not show up at its last place.
    if (isVisible)
        _clickTarget->Place().SetLocalPosition(locator->GetUIPosition());
    _clickTarget->SetActive(isVisible);
    if (!isVisible)
        return;
    if (hasAppeared) {
        if (auto* alpha = _handSprite->Object().Get<engine::ui::TweenAlpha>()) {
            alpha->ResetToBeginning();
            alpha->PlayForward();
        }
        if (auto* scale = _handSprite->Object().Get<engine::ui::TweenScale>())
            scale->PlayForward();
    }
    const float scale = _handSprite->Place().LocalScale().x;
    // Compares with the last frame and stores the new scale in one step. Going from 1.0 to 0.9
    // shows the pressing hand; growing or standing still shows the normal one.
    _handSprite->SetSpriteName(scale < std::exchange(_clickTargetPrevScale, scale) ? "guide_hand_touched"
                                                                                   : "guide_hand_normal");
}
