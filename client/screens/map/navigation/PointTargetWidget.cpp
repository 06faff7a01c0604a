/*
 * Shows one target either as a sign floating over its place or as a badge with arrow and distance
 * at the edge of the screen. SetTarget stores the place and plays the appearance; after that,
 * UpdatePosition is called each frame, projects the place, chooses between the two forms and moves
 * the sign. UpdateSprite switches the parts and the tweens when the form changes. Selection and
 * depth are independent of this and survive a change of form.
 */
#include "map/navigation/PointTargetWidget.h"

#include <cmath>

#include "core/Maths.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/objects/SceneObject.h"
#include "engine/text/Concat.h"
#include "engine/ui/Label.h"
#include "engine/ui/Panel.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/Tweens.h"
#include "map/navigation/PointTargetMakeEffect.h"
#include "player/PlayerBehavior.h"
#include "progression/SeasonSystem.h"
#include "render/MainCamera.h"
#include "ui/ScreenAreaManager.h"
#include "ui/UIManager.h"
#include "ui/UIUtility.h"
#include "uikit/PresetColor.h"

using engine::Vec2;
using engine::Vec3;

REFLECT_COMPONENT(PointTargetWidget, engine::Component,
                  FIELDS(_panel, _portraitWidget, _portraitSprite, _seasonSprite, _borderSprite, _distanceBg,
                         _distanceLabel, _directionObject, _directionSprite, _underArrowSprite, _shadowSprite,
                         _portraitTween, _shadowTween, _makeParticleEffect, _moveGuideDistance),
                  CALLS())

namespace {
constexpr float UnitsPerMetre = 100;
constexpr float FarthestProjected = 3200;  // what is farther away lies in the same direction
constexpr float BorderMargin = 50;
constexpr float SelectedScale = 1.2f;
constexpr Vec2 SizeInWorld(64, 104);   // with the arrow below it, as it floats up and down
constexpr Vec2 SizeAtBorder(88, 104);  // with the distance and the arrow
}

void PointTargetWidget::OnCreate() {
    // The tweens start switched off to agree with _playingTweens; UpdateSprite touches them only
    // when that flag changes, so otherwise they would run on at the border.
    _portraitTween->SetEnabled(false);
    _shadowTween->SetEnabled(false);
}

void PointTargetWidget::SetTarget(std::string_view icon, int iconSize, const engine::Color& iconColor,
                                  std::string_view season, const Vec3& targetPos) {
    _portraitSprite->SetSpriteName(icon);
    _portraitSprite->SetColor(iconColor);
    UIUtility::ResizeToSquare(*_portraitSprite,
                              iconSize > 0 ? iconSize : std::min(_portraitWidget->Width(), _portraitWidget->Height()));
    Logic::Season::Util::SetIcon(_seasonSprite, season, true);
    // The place is stored in any case, but the sign pops up only if it is a new one and no loading
    // curtain hides it. Repeated calls with the same place, as when a mission is updated, just
    // renew the picture.
    if (std::exchange(_targetPos, targetPos) == targetPos || UIManager::IsLoadingCurtain())
        return;
    constexpr float AppearTime = 0.35f;
    Place().SetLocalScale(Vec3(0.01f));
    engine::ui::TweenScale::Begin(Object(), AppearTime, Vec3(1));
    // The rings wait until the sign has grown to its full size.
    _makeParticleEffect->Play(AppearTime);
}

void PointTargetWidget::ClearTarget() {
    // With the place back at zero, a reused sign sees its next target as new and plays its
    // appearance, even if it is the same as before.
    _targetPos = Vec3(0);
    _lastDistance = 0;
    Select(false);
}

void PointTargetWidget::Select(bool selected) {
    _selected = selected;
    for (const auto& sprite : {_borderSprite, _directionSprite, _underArrowSprite, _shadowSprite}) {
        // Only the tint is to change; the alpha of each sprite is put back after the colour is
        // set.
        const float alpha = sprite->Alpha();
        sprite->SetColor(selected ? PresetColor::UIYellow : PresetColor::UIWhite);
        sprite->SetAlpha(alpha);
    }
    // This scales the portrait alone, since the scale of the whole sign belongs to the tween that
    // SetTarget starts.
    _portraitWidget->Place().SetLocalScale(Vec3(selected ? SelectedScale : 1));
    UpdateDepth();
}

void PointTargetWidget::SetDepth(int depth) {
    _depth = depth;
    UpdateDepth();
}

void PointTargetWidget::UpdateDepth() {
    // A selected sign lies above the others as long as their depth is less than 30 above its own:
    // at depth 3 it gets 43, while an unselected one at 32 gets 42.
    _panel->Depth = _depth + (_selected ? 40 : 10);
}

void PointTargetWidget::UpdatePosition() {
    const Vec3 player = PlayerBehavior::LocalPlayer->CurrentPosition();
    const Vec3 way = _targetPos - player;
    const float distance = glm::length(way);
    // Rounded up, so 250 units read as 3 metres.
    UpdateDistance(static_cast<int>(std::ceil(distance / UnitsPerMetre)));
    // A target 6400 units away is replaced by the point halfway to it. The division is fine here,
    // as the distance is above 3200.
    const Vec3 seen = distance > FarthestProjected ? player + way / distance * FarthestProjected : _targetPos;
    const Vec2 place(MainCamera::WorldToUIPos(seen));
    const float angle = Utils::Maths::PositiveAngDeg(glm::degrees(std::atan2(place.y, place.x)));
    // The screen position counts from the centre, so its angle picks the point of the outline in
    // the same direction. That point is then drawn in by the margin: (640, 0) becomes (590, 0).
    const Vec2 outline = ScreenAreaManager::Instance()->GetBorder(angle);
    const Vec2 border = outline - Utils::Maths::Normalized(outline) * BorderMargin;
    // Without a usable border the sign stays where it was for this frame.
    if (std::isnan(border.x) || std::isnan(border.y))
        return;
    // Both lie in the same direction from the centre, so comparing lengths is enough.
    const bool isOnScreen = glm::length(place) < glm::length(border);
    UpdateSprite(isOnScreen, angle);
    Place().SetLocalPosition({isOnScreen ? place : FreePlaceAt(border), 0});
    // At the border the sign has looked for room and stays visible; over its place it cannot move
    // aside, so it hides when something else is there.
    _panel->SetVisible(!isOnScreen || ScreenAreaManager::Instance()->IsFree(place, SizeInWorld));
}

// Beside what is told there, such as the steps of a to-do.
Vec2 PointTargetWidget::FreePlaceAt(Vec2 border) const {
    // The border point is the middle of the badge: (590, 0) asks for a box from (546, -52) to
    // (634, 52). If no room is found, the border point itself is used.
    const Vec2 corner = border - SizeAtBorder * 0.5f;
    const engine::Rect wished{corner.x, corner.y, SizeAtBorder.x, SizeAtBorder.y};
    const Vec2 from(Place().LocalPosition());
    return ScreenAreaManager::Instance()
        ->FindRoom(wished, ScreenAreaKind::News, nullptr, from, ScreenAreaMask::Anywhere)
        .value_or(border);
}

void PointTargetWidget::UpdateDistance(int distance) {
    // The text is built anew only when the whole metres change, not each frame.
    if (std::exchange(_lastDistance, distance) != distance)
        _distanceLabel->SetText(engine::Concat(distance, 'm'));
}

void PointTargetWidget::UpdateSprite(bool withInScreen, float degree) {
    _distanceBg->SetActive(!withInScreen);
    _directionObject->SetActive(!withInScreen);
    _underArrowSprite->Object().SetActive(withInScreen);
    _shadowSprite->Object().SetActive(withInScreen);
    if (!withInScreen) {
        // The distance stands on the side that the arrow leaves free.
        const bool pointsDown = degree > 210 && degree < 330;
        // The arrow turns by the angle, and the badge goes opposite: at 270 degrees it moves up,
        // at 0 degrees it moves down, by 37 units unless the field is set otherwise.
        _directionObject->Place().SetLocalEulerAngles({0, 0, degree});
        Vec3 badge = _distanceBg->Place().LocalPosition();
        badge.y = pointsDown ? _moveGuideDistance : -_moveGuideDistance;
        _distanceBg->Place().SetLocalPosition(badge);
    }
    // The rest runs only on a change of form; restarting the tweens each frame would hold them at
    // their start.
    if (std::exchange(_playingTweens, withInScreen) == withInScreen)
        return;
    for (engine::ui::Tweener* tween : std::initializer_list<engine::ui::Tweener*>{_portraitTween, _shadowTween}) {
        tween->Factor = 0;
        tween->Sample(0, false);
        tween->SetEnabled(withInScreen);
    }
    // The tween's start need not be the middle of the frame, so the portrait is put back there for
    // the border.
    if (!withInScreen)
        _portraitTween->Place().SetLocalPosition(Vec3(0));
}
