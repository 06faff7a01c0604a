/*
 * Shows one status effect and moves its icon through timed flights that OnFrame advances. A new
 * icon goes through Rise, Wait and Arrive, or only Appear when it has a progress sprite;
 * PlayFadeOut leads to Sink. Begin starts each flight from where the icon then stands. Index links
 * it to its row: below zero means it is leaving, and FadeEffectFinished then tells the listener
 * that it has gone.
 */
#include "combat/StatusEffectIcon.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include <glm/common.hpp>

#include "core/Maths.h"
#include "engine/app/Time.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/Tweens.h"
#include "player/PlayerBehavior.h"
#include "player/effects/StatusEffect.h"
#include "render/MainCamera.h"
#include "uikit/PresetColor.h"

using engine::Vec3;
using engine::ui::TweenPosition;

REFLECT_COMPONENT(StatusEffectIcon, engine::Component, FIELDS(_icon, _arrow, _progressSprite), CALLS())

void StatusEffectIcon::Set(const Effect& effect) {
    _data = effect;
    _icon->SetSpriteName(effect->Icon().empty() ? "icon_question" : effect->Icon());
    const bool isHelp = effect->IconColor() == "positive", isHarm = effect->IconColor() == "negative";
    _arrow->Object().SetActive(isHelp || isHarm);
    _arrow->SetSpriteName(isHelp ? "icon_se_incr" : "icon_se_decr");
    _arrow->SetColor(isHelp ? PresetColor::UIBuff : PresetColor::UIDebuff);
}

void StatusEffectIcon::SetAlpha(float alpha) {
    _alpha = alpha;
    // The two factors are kept apart so that blinking and folding do not overwrite each other: 0.5
    // from the blink and 0.5 from the fold give 0.25.
    Object().Get<engine::ui::Widget>()->SetAlpha(_alpha * _alphaRatio);
}

void StatusEffectIcon::SetAlphaRatio(float ratio) {
    _alphaRatio = ratio;
    SetAlpha(_alpha);
}

void StatusEffectIcon::UpdateEffect(float alertRemainTime) {
    constexpr float Blinks = 12 * std::numbers::pi_v<float>;
    if (IsPlayingEffect() || !_data)
        return;
    const float remaining = _data->GetRemainTime();
    const bool endsSoon = _data->Until > 0 && remaining < alertRemainTime;
    // Six full waves over the alert time, between 0.25 and 0.75. With an alert time of 30 that is
    // one wave every 5: 15 left gives 0.75, 12.5 left gives 0.25.
    SetAlpha(endsSoon ? std::cos(remaining / alertRemainTime * Blinks) * 0.25f + 0.5f : 1);
}

void StatusEffectIcon::MoveTo(const Vec3& position, bool glides) {
    constexpr float GlideTime = 0.3f;
    if (_flight == Flight::Sink) {  // it comes back
        _flight = Flight::None;
        SetAlpha(1);
        TweenPosition::Begin(Object(), GlideTime, position);
    } else if (IsPlayingEffect()) {
        // Arrive and Appear read _target in each frame, so a flight on its way in ends at the new
        // place without a restart.
        _target = position;
    } else if (_target != position || !glides) {
        TweenPosition::Begin(Object(), glides ? GlideTime : 0, position);
    }
    _target = position;
}

// --- Flights

void StatusEffectIcon::PlayFadeIn(const Vec3& target) {
    constexpr Vec3 OverHisHead(0, 100, 0);
    if (IsPlayingEffect())
        return;
    _target = target;
    if (_progressSprite) {
        Place().SetLocalPosition(target);
        return Begin(Flight::Appear);
    }
    const PlayerBehavior* player = PlayerBehavior::LocalPlayer;
    const Vec3 start =
        player ? MainCamera::WorldToUIPos(player->CurrentPosition() + OverHisHead, Object().Parent()) : target;
    Place().SetLocalPosition({start.x, start.y, 0});
    Begin(Flight::Rise);
}

void StatusEffectIcon::PlayFadeOut() {
    Index = -1;
    // An icon still flying in is not cut short: OnFrame finds the negative index on arrival and
    // starts Sink then.
    if (!IsPlayingEffect())
        Begin(Flight::Sink);
}

void StatusEffectIcon::Begin(Flight flight) {
    _flight = flight;
    _flightTime = 0;
    _start = Place().LocalPosition();
}

// What has no end stays full.
void StatusEffectIcon::ShowProgress() {
    const double length = _data->Until - _data->Since;
    // With a length of 60 and 15 left, a quarter stays filled.
    const double left = _data->Until > 0 && length > 0 ? _data->GetRemainTime() / length : 1;
    _progressSprite->SetFillAmount(std::clamp(static_cast<float>(left), 0.0f, 1.0f));
}

void StatusEffectIcon::OnFrame() {
    constexpr float RiseTime = 0.5f, WaitTime = 0.4f, ArriveTime = 1, SinkTime = 3;
    if (_progressSprite && _data)
        ShowProgress();
    if (_flight == Flight::None)
        return;
    _flightTime += engine::Time::Delta;
    const auto share = [this](float duration) { return std::min(_flightTime / duration, 1.0f); };
    Flight next = _flight;
    Vec3 place = _start;
    switch (_flight) {
        case Flight::Rise: {
            const float t = share(RiseTime);
            place.y += 60 * t * t;
            SetAlpha(std::min(1.0f, 2 * t));
            next = t < 1 ? next : Flight::Wait;
            break;
        }
        case Flight::Wait: {
            const float t = share(WaitTime);
            place.y += 10 * t;
            next = t < 1 ? next : Flight::Arrive;
            break;
        }
        case Flight::Arrive: {
            const float t = share(ArriveTime);
            place = Utils::Maths::EaseInQuad(_start, _target, t);
            // It vanishes on the way and comes back: alpha is 1 at the start, 0 halfway and 1 at
            // the end.
            SetAlpha(std::pow(std::abs(2 * t - 1), 3.0f));
            next = t < 1 ? next : Flight::None;
            break;
        }
        case Flight::Appear: {
            const float t = share(ArriveTime);
            place = _target;
            SetAlpha(t * t * t);
            next = t < 1 ? next : Flight::None;
            break;
        }
        default: {
            // The root makes it quick at first: after 0.75 of the 3 seconds t is 0.5, so it is 50
            // lower and half faded.
            const float t = std::sqrt(share(SinkTime));
            place.y -= 100 * t;
            SetAlpha(1 - t);
            next = t < 1 ? next : Flight::None;
        }
    }
    // This has to come before Begin, which takes the current place as the start of the next
    // flight.
    Place().SetLocalPosition(place);
    if (next == _flight)
        return;
    // Kept now because Begin overwrites _flight.
    const bool hasArrived = _flight == Flight::Arrive || _flight == Flight::Appear;
    Begin(next);
    // The signal goes out last, when the icon is at rest, since a listener may put it away or show
    // its description.
    if (hasArrived && Index < 0)
        Begin(Flight::Sink);  // it was over before it arrived
    else if (next == Flight::None)
        FadeEffectFinished(*this);
}

void StatusEffectIcon::OnDisable() {
    // The flight is dropped without a signal, so an icon that is used again starts at rest and
    // belongs to no slot.
    _flight = Flight::None;
    Index = -1;
}
