/*
 * Set drives one announcement: it fills labels and icon, switches the object on, then calls the
 * subclass's UpdateLayout and Play. One subclass fits a plate to the texts and ends when its
 * tweens do. The other types the second line while it rises, and its frame handler hides it some
 * time after the typing ends. When the object is disabled, Disabled is raised, unless a pause was
 * the cause.
 */
#include "hud/alarms/RewardWidget.h"

#include <algorithm>

#include "core/VectorExtensions.h"
#include "engine/app/Time.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/ui/Label.h"
#include "engine/ui/Tweens.h"
#include "render/particles/ParticleManager.h"
#include "ui/UIManager.h"
#include "ui/UIUtility.h"
#include "uikit/AnimationWidget.h"
#include "uikit/ItemIconTex.h"
#include "uikit/TweenerPlayer.h"
#include "uikit/TypeWriterEffect.h"

using engine::Vec3;

namespace UI::Alarm {

REFLECT_COMPONENT(RewardWidget, engine::Component, FIELDS(_group, _mainLabel, _subLabel, _icon), CALLS())
REFLECT_COMPONENT(TextResizeRewardWidget, RewardWidget, FIELDS(_tweener, _textWidget, _padding, _centerYPos), CALLS())
REFLECT_COMPONENT(TypingRewardWidget, RewardWidget,
                  FIELDS((_widget, Required), (_animWidget, Required), _particle, _typingSpeed, _scrollUpSpeed,
                         _hideDelay),
                  CALLS())

void RewardWidget::Set(const RewardArgs& args) {
    _mainLabel->SetText(args.Main);
    _subLabel->SetText(args.Sub);
    if (_icon) {
        _icon->SetIcon(args.Icon, args.Colors);
        // A scale of 0 counts as not given and becomes 1, as it would shrink the icon to nothing.
        const float scale = args.IconScale == 0 ? 1 : args.IconScale;
        _icon->Place().SetLocalScale({scale, scale, 1});
    }
    Object().SetActive(true);
    // Both steps need the texts set above: the layouts measure them, and playback may type them or
    // end at once.
    UpdateLayout();
    Play();
}

void RewardWidget::TimeOut() {
    Object().SetActive(false);
}

void RewardWidget::OnDisable() {
    if (!_isPause)
        Disabled(*this);
}

void RewardWidget::Pause(bool pause) {
    // The flag changes before the object does, because OnDisable reads it to tell a pause from the
    // end. A repeated call with the same value does nothing.
    if (std::exchange(_isPause, pause) != pause)
        Object().SetActive(!pause);
}

void TextResizeRewardWidget::UpdateLayout() {
    constexpr float ShareOfScreen = 0.6f;
    engine::Transform& main = _mainLabel->Place();
    engine::Transform& sub = _subLabel->Place();
    // Taken once, at the first layout, since the positions are overwritten below and a later
    // layout would read moved ones.
    if (!_baseTextY)
        _baseTextY = engine::Vec2(main.LocalPosition().y, sub.LocalPosition().y);
    _subLabel->SetWrapWidth(static_cast<int>(ShareOfScreen * static_cast<float>(UIManager::ScreenWidth())));
    const bool hasMain = !_mainLabel->Text().empty();
    const bool hasSub = !_subLabel->Text().empty();
    main.SetLocalPosition({main.LocalPosition().x, hasSub ? _baseTextY->x : _centerYPos, 0});
    sub.SetLocalPosition({sub.LocalPosition().x, hasMain ? _baseTextY->y : _centerYPos, 0});
    if (_textWidget) {
        // An empty label counts as 0. Texts 120 and 200 wide with a padding of 10 give a plate of
        // 220.
        const float width =
            std::max(hasMain ? _mainLabel->PrintedSize().x : 0, hasSub ? _subLabel->PrintedSize().x : 0);
        _textWidget->SetWidth(static_cast<int>(width) + 2 * _padding);
    }
    UIUtility::UpdateAnchors(&Object());
}

void TextResizeRewardWidget::Play() {
    // Without a tweener nothing would report the end, so the widget goes off again within the same
    // Set.
    if (_tweener)
        _tweener->Play([this] { TimeOut(); });
    else
        TimeOut();
}

// The texts begin at the left edge, and the whole stays in the middle.
void TypingRewardWidget::UpdateLayout() {
    const engine::Vec2 main = _mainLabel->PrintedSize(), sub = _subLabel->PrintedSize();
    const Vec3 top = _mainLabel->Place().LocalPosition(), bottom = _subLabel->Place().LocalPosition();
    constexpr float Margin = 12;  // above and below
    // The left inset is repeated at the right: texts 180 and 240 wide at x = 20 give 280.
    const float width = std::max(main.x, sub.x) + 2 * top.x;
    // Distance between the two lines, half of each text's height and both margins: lines at 15 and
    // -15 with heights 30 and 20 give 30 + 25 + 24 = 79.
    const float height = top.y - bottom.y + (main.y + sub.y) / 2 + 2 * Margin;
    _widget->SetDimensions(static_cast<int>(width), static_cast<int>(height));
    Place().SetLocalPosition(Utils::Extensions::WithX(Place().LocalPosition(), -width / 2));
    UIUtility::UpdateAnchors(&_widget->Object());
}

void TypingRewardWidget::Play() {
    constexpr float Rising = 0.2f;
    // A time left from the announcement before would hide this one while it is still being typed.
    _hideAt = 0;
    TypeWriterEffect::Begin(*_subLabel, _typingSpeed, [this] { OnFinishTypeWriter(); });
    // With nothing to type, the countdown to hiding starts here.
    if (_subLabel->Text().empty())
        OnFinishTypeWriter();
    _animWidget->Widget()->SetAlpha(0);
    _animWidget->SetAlpha(1);
    _widget->Place().SetLocalPosition(Vec3(0));
    // Relies on the height that UpdateLayout has just set: a widget 80 high rises to y = 40 in 0.2
    // seconds.
    engine::ui::TweenPosition::Begin(_widget->Object(), Rising, {0, static_cast<float>(_widget->Height()) / 2, 0});
    ParticleManager::Emit(_particle,
                          {.Position = {-300, 0, 0}, .FollowingParent = &_widget->Object(), .UseLocalPosition = true});
}

void TypingRewardWidget::OnFrame() {
    // The slow scroll waits until the tween is gone or disabled, as both write the same position.
    if (const auto* rising = _widget->Object().Get<engine::ui::TweenPosition>(); !rising || !rising->Enabled())
        _widget->Place().SetLocalPosition(_widget->Place().LocalPosition() +
                                          Vec3(0, _scrollUpSpeed * engine::Time::Delta, 0));
    if (_hideAt > 0 && _hideAt < engine::Time::Now)
        Hide();
}

void TypingRewardWidget::OnFinishTypeWriter() {
    // Finished at 30 with a delay of 2, it hides in the first frame after 32.
    _hideAt = engine::Time::Now + _hideDelay;
}

void TypingRewardWidget::Hide() {
    _hideAt = 0;
    _animWidget->SetAlpha(0);
}
}
