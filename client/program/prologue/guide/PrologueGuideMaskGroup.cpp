/*
 * Lays out four dark plates so that they leave a square open around a point, and keeps them there
 * while the point moves. Follow stores a function that gives the point, and OnLateFrame asks it
 * again while the mask is open. The first circle's position is what the hand and the plates are
 * placed by, so without circles nothing is moved.
 */
#include "prologue/guide/PrologueGuideMaskGroup.h"

#include <cmath>

#include "engine/objects/ReflectComponent.h"
#include "engine/objects/Transform.h"
#include "engine/ui/Sprite.h"
#include "prologue/guide/ProloguePlayGuideHelperGroup.h"
#include "ui/UIManager.h"

using engine::Vec2;
using engine::Vec3;
using engine::ui::Sprite;

REFLECT_COMPONENT(PrologueGuideMaskGroup, UIBase,
                  FIELDS(_circleSprites, _bgSpritesLT, _bgSpritesRT, _bgSpritesRB, _bgSpritesLB, _touchHand,
                         _virtualStickDemo),
                  CALLS())

void PrologueGuideMaskGroup::OnFirstFrame() {
    // Without a picture the half side keeps its default of 80.
    if (!_circleSprites.empty() && _circleSprites.front()->SpriteData())
        _circleSize = static_cast<float>(_circleSprites.front()->Width()) / 2;
    SetChildrenActive(IsOpened());
}

// Rounds x and y to whole units. Once Follow has been called, a position set here lasts only until
// the next late frame of the open mask.
void PrologueGuideMaskGroup::SetTouchPos(const Vec3& position) {
    for (const auto& circle : _circleSprites)
        circle->Place().SetLocalPosition({std::nearbyint(position.x), std::nearbyint(position.y), position.z});
    if (!_circleSprites.empty())
        UpdateBgPos(Vec2(_circleSprites.front()->Place().LocalPosition()));
}

void PrologueGuideMaskGroup::Follow(std::function<Vec3()> point) {
    _followed = std::move(point);
    SetTouchPos(_followed());
}

void PrologueGuideMaskGroup::OnLateFrame() {
    if (!IsOpened() || _circleSprites.empty())
        return;
    if (_followed)
        SetTouchPos(_followed());
    const Vec3 point = _circleSprites.front()->Place().LocalPosition();
    _touchHand->Place().SetLocalPosition(point);
    UpdateBgPos(Vec2(point));
}

// Four plates around the lit square.
void PrologueGuideMaskGroup::UpdateBgPos(Vec2 point) {
    // The plates turn around the square like a pinwheel. On a screen of 1000 by 600 with the point
    // at (300, -200) and c = 80, LT is 380 by 120 at (0, 0), RT 620 by 280 at (380, 0), RB 780 by
    // 320 at (220, -280) and LB 220 by 480 at (0, -120). Open stays x 220 to 380, y -120 to -280.
    // The 0.5 rounds the upper heights, as the cast cuts off fractions.
    const float c = _circleSize, x = point.x, y = point.y;
    const auto width = static_cast<float>(UIManager::ScreenWidth()),
               height = static_cast<float>(UIManager::ScreenHeight());
    const auto place = [](Sprite& plate, Vec2 corner, float w, float h) {
        plate.Place().SetLocalPosition(Vec3(corner, 0));
        plate.SetWidth(static_cast<int>(w));
        plate.SetHeight(static_cast<int>(h));
    };
    place(*_bgSpritesLT, {0, 0}, x + c, -y - c + 0.5f);
    place(*_bgSpritesRT, {x + c, 0}, width - x - c, c - y + 0.5f);
    place(*_bgSpritesRB, {x - c, y - c}, width - x + c, y + height - c);
    place(*_bgSpritesLB, {0, y + c}, x - c, y + height + c);
}

void PrologueGuideMaskGroup::EnableTouchHand(bool show) {
    _touchHand->SetActive(show);
    auto* helper = UIManager::FindScript<ProloguePlayGuideHelperGroup>();
    // Placed now, so that the hand does not show at its old place before OnLateFrame moves it.
    if (show && !_circleSprites.empty())
        _touchHand->Place().SetLocalPosition(_circleSprites.front()->Place().LocalPosition());
    if (!helper)
        return;
    if (show)
        helper->EnableClickTarget(PrologueClickTargetLocator(_touchHand.Get(), Vec3(0)));
    else
        helper->DisableClickTarget();
}

void PrologueGuideMaskGroup::EnableVirtualStick(bool show) {
    _virtualStickDemo->SetActive(show);
}

// Hidden circles still carry the position, so the hand goes on following.
void PrologueGuideMaskGroup::HelperOnly(bool helperOnly) {
    for (const auto& circle : _circleSprites)
        circle->Object().SetActive(!helperOnly);
    for (Sprite* plate : {_bgSpritesLT.Get(), _bgSpritesRT.Get(), _bgSpritesRB.Get(), _bgSpritesLB.Get()})
        plate->Object().SetActive(!helperOnly);
}
