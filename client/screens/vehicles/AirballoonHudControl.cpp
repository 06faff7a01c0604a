/*
 * Follows one balloon: Set shows or hides the object, and each late frame places the cross hair,
 * colours it by OnLandingArea and refreshes the time left.
 */
#include "vehicles/AirballoonHudControl.h"

#include <algorithm>

#include "core/Maths.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "net/Connections.h"
#include "player/PlayerBehavior.h"
#include "render/MainCamera.h"
#include "text/T.h"
#include "text/TimedeltaFormatter.h"
#include "vehicles/VehicleAirBalloon.h"

REFLECT_COMPONENT(AirballoonHudControl, engine::Component,
                  FIELDS(_crossHair, _normalColor, _prohibitedColor, _timer, _remainTime), CALLS())

void AirballoonHudControl::Set(VehicleAirBalloon* target) {
    _target = target;
    Object().SetActive(target);
    // Refreshes at once, so that nothing of an earlier flight is seen. Without a target it does
    // nothing.
    OnLateFrame();
}

void AirballoonHudControl::OnLateFrame() {
    if (!_target)
        return;
    PlaceCrossHair();
    _crossHair->SetColor(_target->OnLandingArea ? _normalColor : _prohibitedColor);
    ShowRemainingTime();
}

void AirballoonHudControl::PlaceCrossHair() {
    const engine::Vec3 ground = Utils::Maths::Make2D(_target->Place().Position());
    _crossHair->Place().SetLocalPosition(MainCamera::WorldToUIPos(ground, &Object()));
}

void AirballoonHudControl::ShowRemainingTime() {
    const PlayerBehavior* player = PlayerBehavior::LocalPlayer;
    const double until = player ? player->Display.BoardingTime.Until.value_or(0) : 0;
    // Without a player or a boarding time, `until` is 0, which leaves nothing and hides the timer.
    // Until 1000 at server time 940, 60 are left.
    const double left = std::max(until - Connections::Frontend().GetPredictedServerTime(), 0.0);
    _timer->SetActive(left > 0);
    _remainTime->SetText(
        L10N::T::_("[icon=icon_skill_time] {0} 남음", L10N::TimedeltaFormatter::FormatTimedelta(left, 2, "sec")));
}
