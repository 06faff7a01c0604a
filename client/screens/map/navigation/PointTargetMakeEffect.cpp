/*
 * Draws the sprite's own picture several times as growing rings. Play sets the delay and starts
 * the clock; OnFrame first uses up the delay, then moves the ratio from 0 to 1 and switches the
 * sprite off; OnFill works out each ring from that ratio alone.
 */
#include "map/navigation/PointTargetMakeEffect.h"

#include <cmath>

#include "engine/app/Time.h"
#include "engine/objects/ReflectComponent.h"

REFLECT_COMPONENT(PointTargetMakeEffect, engine::ui::Sprite, FIELDS(), CALLS())

namespace {
constexpr float Duration = 2;  // seconds, for all rings
constexpr int EffectCount = 3;
constexpr float EffectPeriod = 0.4f;  // the share of it that each ring takes
constexpr float Overlap = 0.5f;
constexpr float FromScale = 0.5f;
}

void PointTargetMakeEffect::Play(float delay) {
    _delay = delay;
    _animationRatio = 0;
    SetEnabled(true);
}

void PointTargetMakeEffect::OnFrame() {
    if (_animationRatio >= 1)
        return SetEnabled(false);
    if (_delay > 0)
        _delay -= engine::Time::Delta;
    else
        _animationRatio += engine::Time::Delta / Duration;
    MarkChanged();
}

void PointTargetMakeEffect::OnFill(engine::ui::Verts& verts, engine::ui::Uvs& uvs, engine::ui::Colors& colors) {
    if (_animationRatio >= 1 || _delay > 0)
        return;
    engine::ui::Verts ring;
    engine::ui::Uvs picture;
    engine::ui::Colors tint;
    Sprite::OnFill(ring, picture, tint);
    const engine::Vec3 centre(LocalRect().Center(), 0);
    for (int i = 0; i < EffectCount; ++i) {
        // Each ring runs from 0 to 1 in its own time and starts half a ring after the one before:
        // they cover the ratios 0 to 0.4, 0.2 to 0.6 and 0.4 to 0.8. The rest, up to 1, draws
        // nothing.
        const float time = _animationRatio / EffectPeriod - static_cast<float>(i) * Overlap;
        if (time < 0 || time >= 1)
            continue;
        const float eased = 1 - (1 - time) * (1 - time);
        const float scale = FromScale + (1 - FromScale) * eased;
        // This is 1 at both ends and 0 halfway, so a ring starts clear, is strongest at scale 0.75
        // and ends clear.
        const float fade = 2 * std::abs(eased - 0.5f);
        for (std::size_t corner = 0; corner < ring.size(); ++corner) {
            verts.push_back(centre + (ring[corner] - centre) * scale);
            uvs.push_back(picture[corner]);
            colors.push_back(tint[corner]);
            colors.back().A *= 1 - fade * fade;
        }
    }
}
