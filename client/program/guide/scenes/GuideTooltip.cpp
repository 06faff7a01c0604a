#include "guide/scenes/GuideTooltip.h"

#include <algorithm>

#include "engine/objects/ReflectComponent.h"
#include "engine/ui/Panel.h"
#include "ui/UIManager.h"
#include "ui/UISpriteLabel.h"

using engine::Vec2;
using engine::Vec3;
using engine::ui::Overflow;
using engine::ui::Widget;

REFLECT_COMPONENT(GuideTooltip, TooltipBase,
                  FIELDS(_titleLabel, _commentLabel, _arrowTexture, _overlayPanel, _defaultCommentWidth, _pad), CALLS())

void GuideTooltip::OnAwake() {
    SoundType = UISound::GroupType::NoSound;
    _hideWhenTouchDefault = HideWhenTouch;
    _hideWhenTouchModalBgDefault = HideWhenTouchModalBg;
    _overlayPanel->Depth += Widget().CurrentPanel() ? Widget().CurrentPanel()->Depth : 0;
}

void GuideTooltip::Set(std::string title, std::string comment) {
    _title = std::move(title);
    _comment = std::move(comment);
}

void GuideTooltip::FillData() {
    constexpr int Margins = 40;
    _titleLabel->Object().SetActive(!_title.empty());
    _titleLabel->SetText(_title);
    _commentLabel->SetOverflow(Overflow::ResizeFreely);
    _commentLabel->SetWrapWidth(0);
    _commentLabel->SetText(_comment);
    const int limit = CommentWidth > 0 ? CommentWidth : _defaultCommentWidth;
    const float titleWidth = _title.empty() ? 0 : _titleLabel->PrintedSize().x;
    int width = static_cast<int>(static_cast<float>(UIManager::SafeWidth() - Margins) - titleWidth);
    if (limit > 0)
        width = std::min(width, limit);
    if (width > 0 && _commentLabel->PrintedSize().x > static_cast<float>(width))
        _commentLabel->SetWrapWidth(width);
}

// The texts stand on the side of the arrow that looks towards the middle of the screen.
void GuideTooltip::UpdateLayout() {
    const Vec2 arrow = _arrowTexture->LocalSize();
    Widget().SetDimensions(_arrowTexture->Width(), _arrowTexture->Height());
    const bool isRight = TargetPos.x > 0, isUp = TargetPos.y > 0;
    for (UISpriteLabel* label : {_titleLabel.Get(), _commentLabel.Get()}) {
        label->SetPivot(isRight ? engine::ui::Pivot::TopRight : engine::ui::Pivot::TopLeft);
        label->SetAlignment(isRight ? engine::ui::TextAlignment::Right : engine::ui::TextAlignment::Left);
    }
    _arrowTexture->Place().SetLocalEulerAngles({0, 0, isRight ? 180.0f : 0.0f});
    const float x = isRight ? -_pad : arrow.x + _pad;
    const float title = _title.empty() ? 0 : _titleLabel->PrintedSize().y + _pad;
    const float comment = _commentLabel->PrintedSize().y;
    const float top = isUp ? arrow.y / 2 : title + comment - arrow.y / 2;
    _titleLabel->Place().SetLocalPosition({x, top, 0});
    _commentLabel->Place().SetLocalPosition({x, top - title, 0});
}

void GuideTooltip::UpdatePosition() {
    if (TargetPos.x > 0)
        Place().SetLocalPosition(TargetPos - Vec3(Widget().LocalSize().x, 0, 0));
    else
        Place().SetLocalPosition(TargetPos);
}

void GuideTooltip::ModifyDrawPanel(engine::SceneObject& target) {
    for (engine::ui::Widget* widget : target.GetAllInChildren<engine::ui::Widget>(false)) {
        _lifted.emplace_back(widget, widget->DrawPanel());
        widget->SetDrawPanel(_overlayPanel);
    }
}

void GuideTooltip::OnHide() {
    TooltipBase::OnHide();
    CommentWidth = 0;
    for (const auto& [widget, panel] : std::exchange(_lifted, {}))
        if (widget)
            widget->SetDrawPanel(panel);
}

void GuideTooltip::LockSkip(float lockTime) {
    HideWhenTouch = HideWhenTouchModalBg = false;
    _lock.Start(*this, Unlock(lockTime));
}

engine::Routine GuideTooltip::Unlock(float lockTime) {
    co_await engine::Seconds(lockTime);
    HideWhenTouch = _hideWhenTouchDefault;
    HideWhenTouchModalBg = _hideWhenTouchModalBgDefault;
}
