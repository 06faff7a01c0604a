/*
 * Shows the ammunition and the cooldown of the catapult the local player is driving. Changes of an
 * artifact's state refresh the count, and a fired projectile starts the cooldown, both after a
 * check against OwnCatapult. OnFrame then switches between the ready and the cooling display and
 * counts the seconds down. The subscriptions last from OnEnable to OnDisable.
 */
#include "combat/CatapultStateWidget.h"

#include <cmath>

#include "buildings/Artifact.h"
#include "combat/CombatSystem.h"
#include "core/Times.h"
#include "engine/app/Time.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/text/Concat.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "messages/entities/Catapult.h"
#include "player/PlayerBehavior.h"
#include "player/riding/Driver.h"
#include "sound/SoundManager.h"
#include "text/T.h"
#include "vehicles/VehicleCatapult.h"

using engine::Time;

REFLECT_COMPONENT(CatapultStateWidget, engine::Component,
                  FIELDS(_bulletCountLabel, _readyToFireObject, _cooltimeObject, _cooltimeLabel, _cooltimeSprite),
                  CALLS())

void CatapultStateWidget::OnEnable() {
    CombatSystem::Instance().VehicleProjectileFired.Add(*this, &CatapultStateWidget::OnVehicleProjectileFired);
    Artifact::ArtifactStateChanged.Add(*this, &CatapultStateWidget::OnCatapultStateChanged);
    // The count is filled in here because the next change of state may be a while off.
    if (const Artifact* building = OwnCatapult())
        ShowBullets(*building);
}

void CatapultStateWidget::OnDisable() {
    CombatSystem::Instance().VehicleProjectileFired.Remove(*this);
    Artifact::ArtifactStateChanged.Remove(*this);
}

const Artifact* CatapultStateWidget::OwnCatapult() {
    const PlayerBehavior* player = PlayerBehavior::LocalPlayer;
    const VehicleBase* vehicle = player && player->Driver() ? player->Driver()->Vehicle() : nullptr;
    // The cast gives null for a missing vehicle as well as for one of another kind, so both end in
    // null below.
    const auto* catapult = dynamic_cast<const VehicleCatapult*>(vehicle);
    return catapult ? catapult->GetArtifact() : nullptr;
}

void CatapultStateWidget::OnCatapultStateChanged(Artifact& building) {
    if (&building == OwnCatapult())
        ShowBullets(building);
}

void CatapultStateWidget::ShowBullets(const Artifact& building) {
    const auto state = building.ArtifactState.Catapult.value_or(Messages::CatapultState());
    SetBulletCount(state.RemainedProjectilesSize, state.MaxProjectilesSize);
}

void CatapultStateWidget::SetBulletCount(int current, int max) {
    _bulletCountLabel->SetText(L10N::T::_("투척물 {0}/{1}", current, max));
}

void CatapultStateWidget::SetCooltime(float start, float end) {
    _cooltimeStart = start;
    _cooltimeEnd = end;
    // Marks that no second has been shown yet, so the first number of a new cooldown appears
    // without the ticking sound.
    _remainCooltime = -1;
}

void CatapultStateWidget::OnVehicleProjectileFired(const Messages::VehicleProjectileFired& message) {
    const Artifact* building = OwnCatapult();
    // The message may concern somebody else's catapult, which must not start this cooldown.
    if (!building || building->EntityId != message.EntityId)
        return;
    SoundManager::PlayEvent("ui_catapult_point_area");
    // The end comes as Unix time and is converted, since OnFrame compares it with Time::Now.
    SetCooltime(Time::Now, Times::UnixTimeToFrameTime(message.CoolingUntil));
}

void CatapultStateWidget::OnFrame() {
    const bool isReady = Time::Now >= _cooltimeEnd;
    // Asked before SetActive below changes the answer, so the sound plays on the change to ready
    // and not on each ready frame.
    if (isReady && !_readyToFireObject->OwnActive())
        SoundManager::PlayEvent("ui_catapult_available");
    _readyToFireObject->SetActive(isReady);
    _cooltimeObject->SetActive(!isReady);
    if (isReady)
        return;
    // Rounded up, so 2.3 seconds left shows 3 and the last second shows 1 rather than 0.
    const int seconds = static_cast<int>(std::ceil(_cooltimeEnd - Time::Now));
    if (const int before = std::exchange(_remainCooltime, seconds); before != seconds) {
        if (before != -1)
            SoundManager::PlayEvent("ui_catapult_cooltime");
        _cooltimeLabel->SetText(engine::Concat(seconds));
    }
    // The share that is left: from 10 to 14, at 13, it is 1 / 4 = 0.25.
    _cooltimeSprite->SetFillAmount((_cooltimeEnd - Time::Now) / (_cooltimeEnd - _cooltimeStart));
}
