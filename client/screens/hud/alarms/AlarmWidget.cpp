/*
 * A card is filled by Set and SetPortrait, appears with Show and leaves with Hide. The end of its
 * time, a tap and a drag all lead to Hide, which acts once for each Show. Fades and moves go
 * through the animation widget, while Alarm decides where the card belongs and reuses it after its
 * object has become inactive.
 */
#include "hud/alarms/AlarmWidget.h"

#include <algorithm>

#include "engine/app/Time.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/TextureWidget.h"
#include "input/UITouches.h"
#include "sound/SoundManager.h"
#include "ui/UIManager.h"
#include "ui/UISpriteLabel.h"
#include "ui/UIUtility.h"
#include "uikit/AnimationWidget.h"

using engine::Vec3;

namespace UI::Alarm {

REFLECT_COMPONENT(AlarmWidget, engine::Component,
                  FIELDS(_typeIcon, _portrait, _textLable, _expandArrow, _sound, _animWidget), CALLS())

namespace {
constexpr int EndMargins = 28;
constexpr float Glide = 10;
}

void AlarmWidget::Set(std::string_view text, std::string_view typeIcon, std::function<void()> viewMoreAction) {
    constexpr int NarrowerUpright = 56;  // so that it fits beside a title
    engine::ui::Widget& card = *_animWidget->Widget();
    // The designed widths are read on the first Set only. Cards are reused, and reading them again
    // after the narrowing below would make a card smaller each time.
    if (_defaultTextWidth == 0) {
        _defaultTextWidth = _textLable->Width();
        _defaultWidth = card.Width();
    }
    const int narrower = UIManager::IsPortrait ? NarrowerUpright : 0;
    _viewMoreAction = std::move(viewMoreAction);
    _typeIcon->SetSpriteName(typeIcon);
    _expandArrow->Object().SetActive(_viewMoreAction != nullptr);
    // The width comes before the text, because the printed height below depends on how the lines
    // wrap. A designed width of 300 with an arrow of 20 leaves 280, or 224 on an upright screen.
    _textLable->SetWidth(_defaultTextWidth - narrower - (_viewMoreAction ? _expandArrow->Width() : 0));
    _textLable->SetText(text);
    // The taller of icon and text counts: 40 and 52 give a card of 80.
    const int height = std::max(_typeIcon->Height(), static_cast<int>(_textLable->PrintedSize().y)) + EndMargins;
    card.SetDimensions(_defaultWidth - narrower, height);
    UIUtility::UpdateAnchors(&Object());
}

void AlarmWidget::SetPortrait(const PortraitBuilder::Argument* portrait) {
    _portrait->Object().SetActive(portrait);
    if (portrait)
        PortraitBuilder::Set(*portrait, *_portrait);
}

void AlarmWidget::Show(float duration) {
    Object().SetActive(true);
    SoundManager::PlayEvent(_sound);
    _duration = duration;
    _isActive = true;
    // Alpha is set to 0 on the widget at once and to 1 as the animation's target, so the card
    // fades in.
    _animWidget->Widget()->SetAlpha(0);
    _animWidget->SetAlpha(1);
    // It starts 10 below its place; the MoveTo that follows from Alarm lets it glide up.
    Place().SetLocalPosition(Place().LocalPosition() - Vec3(0, Glide, 0));
}

void AlarmWidget::Hide() {
    // OnFrame calls this on each frame after the time is up, so only the first call may start the
    // fade. IsShown is false from here on, though the card can still be seen.
    if (!std::exchange(_isActive, false))
        return;
    _animWidget->SetAlpha(0);
    _animWidget->SetPosition(Place().LocalPosition() + Vec3(Glide, 0, 0));
}

void AlarmWidget::MoveTo(const Vec3& position) {
    // A card that is leaving keeps its slide to the side and isn't pulled back into the pile.
    if (_isActive)
        _animWidget->SetPosition(position);
}

engine::Vec2 AlarmWidget::GetSize() const {
    return _animWidget->Widget()->LocalSize();
}

void AlarmWidget::OnFrame() {
    if (_duration > 0)
        _duration -= engine::Time::Delta;
    if (_duration <= 0)
        Hide();
}

void AlarmWidget::OnClick() {
    // The action is taken out first, so a second tap during the fade does nothing.
    const auto action = std::exchange(_viewMoreAction, nullptr);
    Hide();
    if (action)
        action();
}

void AlarmWidget::OnDrag(engine::Vec2) {
    // A drag dismisses the card without running its action.
    Hide();
    UITouches::SetCurrentUITouchEvent(false);
}
}
