/*
 * Makes a sprite pulse by moving its opacity up and down between two bounds, which SpriteManager
 * holds separately for day and night. Initialize must supply the sprite before anything shows.
 */
#include "world/AdditiveSpriteModifier.h"

#include <algorithm>

#include "engine/app/Time.h"
#include "engine/math/Random.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/render/SpriteRenderer.h"
#include "world/SpriteManager.h"
#include "world/TimeGauge.h"

REFLECT_COMPONENT(AdditiveSpriteModifier, engine::Component, FIELDS(), CALLS())

void AdditiveSpriteModifier::Initialize(engine::SpriteRenderer& sprite) {
    _sprite = &sprite;
    // A random start keeps sprites from pulsing in step.
    _ratio = engine::Random::Range(0.0f, SpriteManager::Instance()->AdditiveFrequency);
    OnFrame();
}

void AdditiveSpriteModifier::OnFrame() {
    // The bounds are read anew each frame. When night falls and the ratio lies outside the new
    // range, it drifts back in instead of jumping.
    const SpriteManager& look = *SpriteManager::Instance();
    const bool isNight = TimeGauge::CheckTime(look.AdditiveBeginTime, look.AdditiveEndTime);
    const float min = isNight ? look.AdditiveMinInNight : look.AdditiveMinInDay;
    const float max = isNight ? look.AdditiveMaxInNight : look.AdditiveMaxInDay;
    if (_ratio > max)
        _direction = -1;
    else if (_ratio < min)
        _direction = 1;
    // The step grows with the range, so one sweep takes about 1 / AdditiveFrequency seconds by day
    // and by night.
    _ratio += (max - min) * engine::Time::Delta * look.AdditiveFrequency * _direction;
    if (_sprite)
        _sprite->SetColor({1, 1, 1, std::clamp(_ratio, 0.0f, 1.0f)});
}
