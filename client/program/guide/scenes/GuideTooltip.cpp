/*
 * Explains a piece of interface with an arrow, a plate and two texts, kept within the readable
 * part of the screen. Set stores the texts and Show measures the target in root space; FillData
 * then picks the side and the wrap width, and UpdateLayout and UpdatePosition place the parts from
 * those results. The sign of the target's centre decides left or right, above or below, because
 * root space has its origin at the middle of the screen. ModifyDrawPanel lifts widgets onto the
 * overlay panel until OnHide puts them back.
 */
#include "guide/scenes/GuideTooltip.h"

#include <algorithm>
#include <cmath>

#include <glm/common.hpp>

#include "engine/objects/ReflectComponent.h"
#include "engine/ui/Panel.h"
#include "ui/UIManager.h"
#include "ui/UISpriteLabel.h"
#include "ui/UIUtility.h"

using engine::Rect;
using engine::Vec2;
using engine::Vec3;
using engine::ui::Overflow;
using engine::ui::Widget;

REFLECT_COMPONENT(GuideTooltip, TooltipBase,
                  FIELDS(_titleLabel, _commentLabel, _arrowTexture, _plate, _overlayPanel, _defaultCommentWidth, _pad),
                  CALLS())

namespace {
// Where it can be read.
Rect Room() {
    // The safe area is in fractions of the screen, so subtracting a half moves the origin to the
    // middle. A full safe area on 1280 x 720 gives x from -630 to 630 and y from -350 to 350.
    constexpr float EdgeMargin = 10;
    const Vec2 screen(UIManager::ScreenWidth(), UIManager::ScreenHeight());
    const Rect& safe = UIManager::SafeArea;
    return Rect::Between((safe.Min() - 0.5f) * screen + EdgeMargin, (safe.Max() - 0.5f) * screen - EdgeMargin);
}
}

void GuideTooltip::OnAwake() {
    SoundType = UISound::GroupType::NoSound;
    // Kept because LockSkip overwrites both flags and Unlock needs the configured values again.
    _hideWhenTouchDefault = HideWhenTouch;
    _hideWhenTouchModalBgDefault = HideWhenTouchModalBg;
    // The overlay's own depth counts as an offset from the panel around the tooltip, so their
    // order holds wherever the tooltip is placed.
    _overlayPanel->Depth += Widget().CurrentPanel() ? Widget().CurrentPanel()->Depth : 0;
}

void GuideTooltip::Set(std::string title, std::string comment) {
    _title = std::move(title);
    _comment = std::move(comment);
}

void GuideTooltip::Show(engine::SceneObject* target, Vec2 offset, float duration) {
    if (!target)
        return;
    const auto* widget = target->Get<engine::ui::Widget>();
    // A target without a widget has an empty rectangle, so _target shrinks to a single point at
    // its origin.
    const Rect area = widget ? widget->LocalRect() : Rect();
    // Must be ready before the base's Show, since FillData, UpdateLayout and ArrowPlace all read
    // it.
    _target = Rect::Between(Vec2(UIUtility::ToRootPosition(*target, Vec3(area.Min(), 0))),
                            Vec2(UIUtility::ToRootPosition(*target, Vec3(area.Max(), 0))));
    TooltipBase::Show(target, offset, duration);
}

void GuideTooltip::FillData() {
    constexpr int Margins = 40;
    constexpr float LeastRoom = 240;
    const Rect screen = Room();
    // Room from the target to the far edge of the screen. With the screen from -630 to 630,
    // TargetPos.x at 300, an arrow 40 wide and a pad of 15, that is 930 - 40 - 30 = 860.
    const float beside = _target.Center().x > 0 ? TargetPos.x - screen.X : screen.Right() - TargetPos.x;
    _room = beside - _arrowTexture->LocalSize().x - 2 * _pad;
    // Zero makes IsBeside false, which sends the texts above or below; so _room has to be settled
    // before the wrap width and the layout.
    if (Direction == TooltipDirection::Vertical || _room < LeastRoom)
        _room = 0;

    _titleLabel->Object().SetActive(!_title.empty());
    _titleLabel->SetText(_title);
    // Wrapping is off at first so that PrintedSize gives the natural width, which decides below
    // whether to wrap at all.
    _commentLabel->SetOverflow(Overflow::ResizeFreely);
    _commentLabel->SetWrapWidth(0);
    _commentLabel->SetText(_comment);
    const int limit = CommentWidth > 0 ? CommentWidth : _defaultCommentWidth;
    const float titleWidth = _title.empty() ? 0 : _titleLabel->PrintedSize().x;
    // With a safe width of 1280 and a title of 200 this gives 1040; a limit of 400 cuts it to 400,
    // and a room of 300 beside the target to 300. A comment 250 wide then stays unwrapped.
    int width = static_cast<int>(static_cast<float>(UIManager::SafeWidth() - Margins) - titleWidth);
    if (limit > 0)
        width = std::min(width, limit);
    if (IsBeside())
        width = std::min(width, static_cast<int>(_room));
    if (width > 0 && _commentLabel->PrintedSize().x > static_cast<float>(width))
        _commentLabel->SetWrapWidth(width);
}

// The texts stand on the side of the arrow that looks towards the middle of the screen.
void GuideTooltip::UpdateLayout() {
    const Vec2 arrow = _arrowTexture->LocalSize();
    Widget().SetDimensions(_arrowTexture->Width(), _arrowTexture->Height());
    const bool isRight = _target.Center().x > 0, isUp = _target.Center().y > 0;
    for (UISpriteLabel* label : {_titleLabel.Get(), _commentLabel.Get()}) {
        label->SetPivot(isRight ? engine::ui::Pivot::TopRight : engine::ui::Pivot::TopLeft);
        label->SetAlignment(isRight ? engine::ui::TextAlignment::Right : engine::ui::TextAlignment::Left);
    }
    const float besideAngle = isRight ? 0 : 180, acrossAngle = isUp ? 90 : 270;
    _arrowTexture->Place().SetLocalEulerAngles({0, 0, IsBeside() ? besideAngle : acrossAngle});

    // The gap below the title is part of its height, so without a title the comment moves up to
    // the top.
    const Vec2 title = _title.empty() ? Vec2(0) : _titleLabel->PrintedSize() + Vec2(0, _pad);
    const Vec2 comment = _commentLabel->PrintedSize();
    const Vec2 size = Vec2(std::max(title.x, comment.x), title.y + comment.y) + 2 * _pad;
    // Corners are worked out in root space from here, then made relative to the arrow, whose place
    // is the tooltip's own position.
    const Vec2 start = ArrowPlace();  // the middle of its left edge
    Vec2 corner;                      // the lower left one of the plate
    // Beside the target, the plate lines up with the arrow's top edge in the upper half of the
    // screen and with its bottom edge in the lower half, so it grows towards the middle.
    if (IsBeside())
        corner = {isRight ? start.x - size.x : start.x + arrow.x,
                  start.y + (isUp ? arrow.y / 2 - size.y : -arrow.y / 2)};
    else
        corner = {start.x + (arrow.x - size.x) / 2, start.y + (isUp ? -arrow.y / 2 - size.y : arrow.y / 2)};
    const Rect screen = Room();
    // The lower bound is applied last: a plate larger than the screen keeps its lower left corner
    // in view and runs over at the top or right.
    corner = glm::max(screen.Min(), glm::min(corner, screen.Max() - size)) - start;

    _plate->SetDimensions(static_cast<int>(std::ceil(size.x)), static_cast<int>(std::ceil(size.y)));
    _plate->Place().SetLocalPosition({corner, 0});
    // The texts hang from their top right or top left pivot, so x is the matching inner edge of
    // the plate.
    const float x = isRight ? corner.x + size.x - _pad : corner.x + _pad;
    const float top = corner.y + size.y - _pad;
    _titleLabel->Place().SetLocalPosition({x, top, 0});
    _commentLabel->Place().SetLocalPosition({x, top - title.y, 0});
}

// Shared by UpdateLayout and UpdatePosition, so the plate's offset and the tooltip's position
// start from the same point.
Vec2 GuideTooltip::ArrowPlace() const {
    const Vec2 arrow = _arrowTexture->LocalSize();
    if (IsBeside())
        return Vec2(TargetPos) - Vec2(_target.Center().x > 0 ? arrow.x : 0, 0);
    const bool isUp = _target.Center().y > 0;
    // With the target's lower edge at 200 and an arrow 40 high, the arrow's middle lies at 180 and
    // the plate begins at 160.
    return {_target.Center().x - arrow.x / 2, isUp ? _target.Y - arrow.y / 2 : _target.Top() + arrow.y / 2};
}

void GuideTooltip::UpdatePosition() {
    Place().SetLocalPosition(Vec3(ArrowPlace(), 0));
}

void GuideTooltip::ModifyDrawPanel(engine::SceneObject& target) {
    for (engine::ui::Widget* widget : target.GetAllInChildren<engine::ui::Widget>(false)) {
        // The former panel is noted before it is replaced; OnHide relies on this list to undo the
        // lift.
        _lifted.emplace_back(widget, widget->DrawPanel());
        widget->SetDrawPanel(_overlayPanel);
    }
}

void GuideTooltip::OnHide() {
    TooltipBase::OnHide();
    CommentWidth = 0;
    // Empties the list while restoring, so the next showing starts with nothing lifted.
    for (const auto& [widget, panel] : std::exchange(_lifted, {}))
        if (widget)
            widget->SetDrawPanel(panel);
}

void GuideTooltip::LockSkip(float lockTime) {
    HideWhenTouch = HideWhenTouchModalBg = false;
    _lock.Start(*this, Unlock(lockTime));
}

// Restores what OnAwake saved, not what was set when the lock began, so locking again during a
// lock can't make the touch flags stay off.
engine::Routine GuideTooltip::Unlock(float lockTime) {
    co_await engine::Seconds(lockTime);
    HideWhenTouch = _hideWhenTouchDefault;
    HideWhenTouchModalBg = _hideWhenTouchModalBgDefault;
}
