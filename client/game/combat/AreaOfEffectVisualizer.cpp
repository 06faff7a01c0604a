/*
 * Marks on the ground where attacks will land, on messages from the combat system or on direct
 * calls. Arcs and rectangles are drawn by FillBorderAlert objects, which are kept in a pool and
 * taken again once inactive. Catapult shots are plain records, whose particles OnFrame starts and
 * stops. Both kinds take their ids from one sequence, so Stop can search both lists for the same
 * id. Server times in the messages become frame times before they get here into AlertTimes.
 */
#include "combat/AreaOfEffectVisualizer.h"

#include <algorithm>

#include <glm/geometric.hpp>

#include "combat/CombatSystem.h"
#include "combat/FillBorderAlert.h"
#include "core/Times.h"
#include "core/WorldPosition.h"
#include "engine/app/Time.h"
#include "engine/math/VectorTypes.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/objects/World.h"
#include "engine/render/Texture.h"
#include "messages/entities/Attack.h"
#include "messages/entities/Catapult.h"
#include "player/PlayerBehavior.h"
#include "player/riding/Driver.h"
#include "player/riding/VehicleBase.h"
#include "render/particles/ParticleManager.h"

using engine::Time;
using engine::Vec2;
using engine::Vec3;
using Shared::Battle::DamageType;

REFLECT_COMPONENT(AreaOfEffectVisualizer, engine::Component,
                  FIELDS(_borderAlpha, _backgroundColor, _borderColor, _shortParticle, _shortParticleBaseSize,
                         _longParticle, _longParticleBaseSize),
                  CALLS())

void AreaOfEffectVisualizer::OnFirstFrame() {
    CombatSystem::Instance().AttackAlerted.Add(*this, &AreaOfEffectVisualizer::AttackAlert);
    CombatSystem::Instance().VehicleProjectileFired.Add(*this, &AreaOfEffectVisualizer::VehicleProjectileFired);
}

void AreaOfEffectVisualizer::AttackAlert(const Messages::AttackAlerted& message) {
    constexpr float FarAway = 2000;
    const PlayerBehavior* player = PlayerBehavior::LocalPlayer;
    if (!message.Center || !player)
        return;
    const Vec3 place = message.Center->ToClientPosition();
    if (glm::distance(place, player->CurrentPosition()) > FarAway)
        return;
    const float start = Times::UnixTimeToFrameTime(message.EventAt);
    const float finish = Times::UnixTimeToFrameTime(message.AttackTime);
    // The warning is visible for just as long as its border fills, so it is full at the moment of
    // the attack.
    const AlertTimes times{start, finish, start, finish};
    const float yaw = message.Yaw.value_or(0);
    if (message.DamageType == DamageType::RectangularArea) {
        // The message holds half sizes: {50, 200} gives 100 by 400. A missing size becomes 0,
        // which ShowRect refuses.
        const Vec2 size = message.RectSizeHalves.value_or(Vec2(0)) * 2.0f;
        ShowRect(place, size.x, size.y, yaw, times);
    } else if (message.DamageType != DamageType::Invalid) {
        // Ranged attacks get a full circle even if angles were sent. For the others the angles
        // count from the yaw: {-45, 45} with a yaw of 90 gives 45 to 135.
        const bool isSector = message.Angles && message.DamageType != DamageType::Ranged;
        const Vec2 angles = isSector ? *message.Angles + yaw : Vec2(0, 360);
        ShowArc(place, message.Radius.value_or(0), angles.x, angles.y, times);
    }
}

// The player's own shot is marked at once.
void AreaOfEffectVisualizer::VehicleProjectileFired(const Messages::VehicleProjectileFired& message) {
    const PlayerBehavior* player = PlayerBehavior::LocalPlayer;
    const VehicleBase* vehicle = player && player->IsRiding() ? player->Driver()->Vehicle() : nullptr;
    const bool isOwn = vehicle && vehicle->EntityId() == message.EntityId;
    // ShowCatapult reads ShowAt and HideAt alone, so the first two times have no effect on this
    // kind of warning.
    ShowCatapult(message.TargetPosition.ToClientPosition(), message.DmgRadius,
                 {Time::Now, Times::UnixTimeToFrameTime(message.DmgAt),
                  isOwn ? Time::Now : Times::UnixTimeToFrameTime(message.WarnSince),
                  Times::UnixTimeToFrameTime(message.WarnUntil)});
}

int AreaOfEffectVisualizer::ShowArc(const Vec3& position, float radius, float startAngle, float endAngle,
                                    const AlertTimes& times) {
    if (radius <= 0 || startAngle == endAngle)
        return -1;
    FillBorderAlert& alert = TakeAlert();
    alert.SetArc(position, radius, startAngle, endAngle);
    return Show(alert, times);
}

int AreaOfEffectVisualizer::ShowRect(const Vec3& position, float width, float height, float angle,
                                     const AlertTimes& times) {
    if (width <= 0 || height <= 0)
        return -1;
    FillBorderAlert& alert = TakeAlert();
    alert.SetRect(position, width, height, angle);
    return Show(alert, times);
}

int AreaOfEffectVisualizer::Show(FillBorderAlert& alert, const AlertTimes& times) {
    // A pooled alert gets a new id for each use, so an id kept from an earlier warning can't stop
    // the present one.
    alert.Id = ++_idSequence;
    alert.Show(times);
    return alert.Id;
}

void AreaOfEffectVisualizer::Stop(int id, float delay) {
    // Idle alerts still carry their last id, hence the test for an active object.
    for (const auto& alert : _alerts)
        if (alert->Id == id && alert->Object().OwnActive())
            alert->Stop(delay);
    for (CatapultAlert& alert : _catapultAlerts)
        if (alert.Id == id)
            alert.HideAt = std::min(alert.HideAt, Time::Now + delay);
}

FillBorderAlert& AreaOfEffectVisualizer::TakeAlert() {
    // The pool grows when no alert is idle, up to the largest number shown at once.
    const auto idle = std::ranges::find_if(_alerts, [](const auto& alert) { return !alert->Object().OwnActive(); });
    if (idle != _alerts.end())
        return **idle;
    auto& alert = Object().Owner().Create("Alert", &Object()).AddComponent<FillBorderAlert>();
    alert.Init(_backgroundColor, _borderColor, BorderTexture());
    _alerts.emplace_back(&alert);
    return alert;
}

std::shared_ptr<engine::Texture> AreaOfEffectVisualizer::BorderTexture() {
    if (_borderAlpha.Keys.empty())
        return engine::Texture::White();
    // The curve is baked once, on first use; changing it later doesn't change the texture.
    if (!_borderTexture) {
        constexpr int Width = 16;
        _borderTexture = std::make_shared<engine::Texture>(Width, 1);
        // Each texel samples the curve at its own middle: texel 0 at 0.5 / 16 of the length, texel
        // 15 at 15.5 / 16.
        for (int x = 0; x < Width; ++x)
            _borderTexture->Set(
                x, 0,
                engine::ToPixel(
                    {1, 1, 1, _borderAlpha.At(_borderAlpha.Length() * (static_cast<float>(x) + 0.5f) / Width)}));
        _borderTexture->Changed();
    }
    return _borderTexture;
}

int AreaOfEffectVisualizer::ShowCatapult(const Vec3& position, float radius, const AlertTimes& times) {
    if (radius <= 0)
        return -1;
    CatapultAlert& alert = _catapultAlerts.emplace_back(++_idSequence, radius, position, times.ShowAt, times.HideAt);
    // A warning that is due begins now; a later one keeps ParticleId 0 until OnFrame finds its
    // time has come.
    if (times.ShowAt <= Time::Now)
        Show(alert);
    return alert.Id;
}

void AreaOfEffectVisualizer::Show(CatapultAlert& alert) {
    constexpr float ShortTime = 2;
    const bool isLong = alert.HideAt - alert.ShowAt > ShortTime;
    const float baseSize = isLong ? _longParticleBaseSize : _shortParticleBaseSize;
    alert.ParticleId =
        ParticleManager::Emit(isLong ? _longParticle : _shortParticle,
                              {.Position = alert.Position, .Scale = Vec3(baseSize > 0 ? alert.Radius / baseSize : 1)});
}

void AreaOfEffectVisualizer::OnFrame() {
    // A warning that ends before it was shown, say through Stop, is erased without a particle.
    std::erase_if(_catapultAlerts, [this](CatapultAlert& alert) {
        const bool isOver = Time::Now >= alert.HideAt;
        if (isOver && alert.ParticleId)
            ParticleManager::Stop(alert.ParticleId, true);
        else if (!isOver && !alert.ParticleId && Time::Now >= alert.ShowAt)
            Show(alert);
        return isOver;
    });
}
