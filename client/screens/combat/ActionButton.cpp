/*
 * Shows one combat action and keeps its colours, cooldown cover and effects in step with its
 * state. SetCurState stores a state and UpdateButtonState draws it, while OnFrame advances the
 * cover and turns a finished cooldown into Activated by itself. The cooldown runs on predicted
 * server time, the gauge of the auto action on buffered server time. _prevTickState keeps the
 * state at the end of the last frame, and the effects for a change of state are chosen by it.
 */
#include "combat/ActionButton.h"

#include <algorithm>

#include "combat/Action.h"
#include "engine/app/Time.h"
#include "engine/math/VectorTypes.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/Tweens.h"
#include "items/EquipSystem.h"
#include "net/Connections.h"
#include "ui/UISound.h"
#include "ui/UIUtility.h"
#include "uikit/ItemIconTex.h"
#include "uikit/ReservedTweenScale.h"
#include "uikit/UIVibrator.h"
#include "uikit/effects/GlitteringDots.h"

using engine::Color;
using engine::Vec3;
using engine::ui::TweenAlpha;
using engine::ui::TweenColor;
using engine::ui::TweenPosition;
using engine::ui::TweenScale;

REFLECT(ActionButton::Look, Icon, Border, Background)
REFLECT_COMPONENT(ActionButton, AnimationWidget,
                  FIELDS(_background, _border, _cooltime, _icon, _weaponIcon, _attackCoolTimeGauge, _sealedIcon,
                         _executeEffect, _reservedEffect, _autoActionEffect, _reservedPulse, _notLearned, _grayed,
                         _cooltimed, _activated, _reservedLook, _guardActionColor, _activeActionColor,
                         _tackleActionColor, _additionalActionColor),
                  CALLS())

namespace {
double ServerTime() {
    return Connections::Frontend().GetPredictedServerTime();
}

double ShownTime() {  // of the battle
    return Connections::Frontend().GetBufferedServerTime();
}

// Multiplies channel by channel: a tint of 1 leaves a channel alone, 0.8 turns 0.5 into 0.4.
Color Tinted(const Color& color, const Color& tint) {
    return {color.R * tint.R, color.G * tint.G, color.B * tint.B, color.A * tint.A};
}
}

void ActionButton::OnEnable() {
    _enableFrame = engine::Time::Frame;
}

void ActionButton::OnDisable() {
    // Forgetting the state makes the next SetCurState count as a change, so the button is drawn
    // again even for the state it had before.
    _curState = ActionState::Invalid;
    _startAnimPlayed = false;
}

void ActionButton::SetAction(const Action& action) {
    _id = action.Id;
    // Has to be set before IsAutoAction is asked below, which goes by the group.
    _group = action.ActionGroup;
    const auto weapon = IsAutoAction() ? EquipSystem::Instance().GetCurrentWeapon() : nullptr;
    const bool showsWeapon = weapon && !weapon->Icon.empty();
    _weaponIcon->Object().SetActive(showsWeapon);
    _icon->Object().SetActive(!showsWeapon);
    if (showsWeapon)
        _weaponIcon->SetIcon(*weapon);
    _icon->SetSpriteName(action.Icon.empty() ? "icon_question" : action.Icon);
    UIUtility::ResizeToSquare(*_icon);
}

void ActionButton::Hide() {
    // An empty id silences OnClick and OnPress, and keeps PlayOrStopReservedAnim from calling
    // UpdateButtonState, which could show the button again.
    _id.clear();
    Object().SetActive(false);
}

// --- How it stands

void ActionButton::SetCurState(ActionState state) {
    if (std::exchange(_curState, state) == state)
        return;
    UpdateButtonState();
    // Tested after UpdateButtonState, because that may just have switched the object on. A button
    // that appears in this frame doesn't flash.
    if (!IsActive() || _enableFrame == engine::Time::Frame)
        return;
    // Compares with the last frame's state, not with the one just replaced: Activated, Grayed,
    // Cooling within one frame still counts as Activated to Cooling and flashes.
    if ((_prevTickState == ActionState::Activated && state == ActionState::Cooling) ||
        (_prevTickState == ActionState::Grayed && state == ActionState::Activated))
        PlayExecutionEffect();
}

void ActionButton::UpdateButtonState() {
    const bool isShown = _curState != ActionState::Invalid && _curState != ActionState::Hidden;
    _autoActionEffect->Object().SetActive(isShown && IsAutoAction());
    _attackCoolTimeGauge->Object().SetActive(IsAutoAction());
    if (!isShown)
        return Object().SetActive(false);
    _sealedIcon->SetActive(_curState == ActionState::NotLearned);
    switch (_curState) {
        case ActionState::NotLearned:
            SetLook(_notLearned);
            break;
        case ActionState::Grayed:
            SetLook(_grayed);
            break;
        case ActionState::Cooling:
            // The auto action keeps its ready icon colour while cooling; only its border and
            // background change.
            SetLook({IsAutoAction() ? _activated.Icon : _cooltimed.Icon, _cooltimed.Border, _cooltimed.Background});
            break;
        default: {
            // Read before SetLook replaces it, since the tween starts from the old colour.
            const Color before = _border->Color();
            SetLook(_activated);
            if (_prevTickState == ActionState::Grayed)
                SetBorderTween(before);
        }
    }
    SetAlpha(1);
    Object().SetActive(true);
}

void ActionButton::SetLook(const Look& look) {
    _icon->SetColor(Tinted(look.Icon, ActionGroupColor()));
    _weaponIcon->SetAlpha(look.Icon.A);
    // Tweens of length 0 set the border, so that they take over from those SetBorderTween may have
    // left running on it.
    TweenColor::Begin(_border->Object(), 0, look.Border);
    TweenScale::Begin(_border->Object(), 0, Vec3(1));
    _background->SetColor(look.Background);
}

// It can be done again: the border closes in on it.
void ActionButton::SetBorderTween(const Color& before) {
    constexpr float Duration = 0.3f, Wide = 1.4f;
    // SetLook has to have run before, as the border's present colour is taken as the goal. The
    // border then shrinks from 1.4 to its normal size.
    const Color color = _border->Color();
    _border->SetColor(before);
    TweenColor::Begin(_border->Object(), Duration, color);
    _border->Place().SetLocalScale(Vec3(Wide));
    TweenScale::Begin(_border->Object(), Duration, Vec3(1));
}

Color ActionButton::ActionGroupColor() const {
    // Checked before the group, so an action that isn't learned gets no tint of its group.
    if (_curState == ActionState::NotLearned)
        return {};
    switch (_group) {
        case ActionGroup::Guard:
            return _guardActionColor;
        case ActionGroup::ActiveAction:
            return _activeActionColor;
        case ActionGroup::Tackle:
            return _tackleActionColor;
        case ActionGroup::Additional:
            return _additionalActionColor;
        default:
            return {};
    }
}

void ActionButton::SetDeactiveTime(double since, double until) {
    const double now = ServerTime();
    // A negative start means from now on. _isCooltime notes that a cooldown is running, so that
    // ProcessCooltime can end it.
    _deactiveTimeSince = since < 0 ? now : since;
    _deactiveTimeUntil = until;
    _isCooltime = since <= now && now <= until;
}

void ActionButton::UpdateAttackCoolTime(double until) {
    const double now = ShownTime();
    // A running cooldown keeps its beginning when only its end moves. Begun at 10 and due at 12,
    // it is half done at 11; a new end of 13 makes that a third instead of starting over.
    if (_attackCoolTimeBeginAt < 0 || _attackCoolTimeEndAt <= now)
        _attackCoolTimeBeginAt = now;
    _attackCoolTimeEndAt = until;
}

void ActionButton::OnFrame() {
    ProcessCooltime();
    if (IsAutoAction())
        _attackCoolTimeGauge->SetFillAmount(AttackCoolRatio());
    // Written last, so that a state set by ProcessCooltime is still compared with that of the
    // frame before.
    _prevTickState = _curState;
}

void ActionButton::ProcessCooltime() {
    float ready = 1;  // the cover grows with it
    // Grayed counts as not ready at all, while NotLearned keeps the 1 and so has no cover.
    if (_curState == ActionState::Grayed) {
        ready = 0;
    } else if (_curState != ActionState::NotLearned) {
        const double now = ServerTime();
        if (_deactiveTimeUntil <= now) {
            // Clearing the flag makes this happen once for a cooldown; a state set afterwards
            // isn't overwritten in every frame.
            if (std::exchange(_isCooltime, false))
                SetCurState(ActionState::Activated);
        } else {
            // From 100 to 110, a time of 104 gives 0.4. A start that is still ahead would give a
            // negative value and is held at 0.
            ready = static_cast<float>(
                std::max((now - _deactiveTimeSince) / (_deactiveTimeUntil - _deactiveTimeSince), 0.0));
        }
    }
    _cooltime->Object().SetActive(ready < 1);
    _cooltime->SetFillAmount(ready);
}

// It stays full for a moment before it begins anew.
float ActionButton::AttackCoolRatio() {
    // Between 10 and 12 the ratio is 0.5 at 11, stays at 1 until 12.2, and then both times go back
    // to -1. Until that reset IsAttackCoolingDown stays true. A duration of 0 or less skips the
    // division and resets at once.
    constexpr double Over = 1.1;
    const double now = ShownTime();
    if (_attackCoolTimeBeginAt < 0 || _attackCoolTimeBeginAt > now || _attackCoolTimeEndAt < 0)
        return 0;
    const double duration = _attackCoolTimeEndAt - _attackCoolTimeBeginAt;
    const double ratio = duration > 0 ? (now - _attackCoolTimeBeginAt) / duration : Over + 1;
    if (ratio <= Over)
        return static_cast<float>(std::min(ratio, 1.0));
    _attackCoolTimeBeginAt = _attackCoolTimeEndAt = -1;
    return 0;
}

// --- Effects

void ActionButton::PlayExecutionEffect() {
    _executeEffect->Object().SetActive(true);
    // The first pair sets the start, opaque and at normal size; the second leads from there to
    // transparent and 1.5 times as large.
    _executeEffect->SetAlpha(1, false);
    _executeEffect->SetScale(Vec3(1), false);
    _executeEffect->SetAlpha(0);
    _executeEffect->SetScale(Vec3(1.5f));
    // An action that is carried out is no longer reserved, and this also restores the look of the
    // current state.
    PlayOrStopReservedAnim(false);
}

void ActionButton::PlayOrStopReservedAnim(bool reserved) {
    _reserved = reserved;
    if (reserved)
        SetLook(
            {IsAutoAction() ? _activated.Icon : _reservedLook.Icon, _reservedLook.Border, _reservedLook.Background});
    else if (!_id.empty())
        UpdateButtonState();
    // The auto action doesn't pulse when reserved; its glow takes on the reserved border colour
    // instead.
    if (reserved && !IsAutoAction()) {
        _reservedPulse->SetEnabled(true);
        _reservedPulse->PlayForward();
    } else {
        _reservedPulse->Stop();
    }
    constexpr float Pale = 0.5f;
    Color glow = reserved ? _reservedLook.Border : _activated.Border;
    glow.A = Pale;
    _autoActionEffect->SetColor(glow);
    _reservedEffect->Object().SetActive(reserved);
    if (reserved)
        _reservedEffect->Play();
}

void ActionButton::PlayStartAnim(float delay) {
    constexpr float Duration = 0.25f;
    constexpr Vec3 Aside(60, 0, 0);
    // A second run during the movement would take the shifted position for the resting place and
    // leave the button there. A button resting at x 200 starts at 260 and returns to 200.
    if (std::exchange(_startAnimPlayed, true))
        return;
    const Vec3 place = Place().LocalPosition();
    Place().SetLocalPosition(place + Aside);
    TweenPosition::Begin(Object(), Duration, place).Delay = delay;
    Widget()->SetAlpha(0);
    TweenAlpha::Begin(Object(), Duration, 1).Delay = delay;
}

void ActionButton::Shake() {
    if (auto* vibrator = Object().Get<UIVibrator>())
        vibrator->SetEnabled(true);
}

// --- Touches

void ActionButton::OnClick() {
    // Only the id is tested, not the state, so clicks on a cooling button are reported too;
    // listeners can ask IsClickable.
    if (_id.empty())
        return;
    UISound::PlayClick(UISound::ClickType::ActionButtonDefault);
    Clicked(*this);
}

void ActionButton::OnPress(bool isDown) {
    if (!_id.empty())
        Pressed(*this, isDown);
}
