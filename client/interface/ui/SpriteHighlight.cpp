/*
 * Swings scale and alpha between the values found at creation and a larger, fainter look. Each
 * frame is computed from those stored values and not from the last frame, so nothing drifts, and
 * destroying the component puts them back.
 */
#include "ui/SpriteHighlight.h"

#include <cmath>

#include "engine/app/Time.h"
#include "engine/objects/SceneObject.h"
#include "engine/ui/RectBase.h"

using engine::Vec3;

void SpriteHighlight::OnCreate() {
    _since = engine::Time::Now;
    _scale = Place().LocalScale();
    if (const auto* rect = Object().Get<engine::ui::RectBase>())
        _alpha = rect->Alpha();
}

void SpriteHighlight::OnLateFrame() {
    constexpr float WayTime = 0.5f;
    constexpr float LargestScale = 1.1f;
    constexpr float FaintestAlpha = 0.5f;
    // Runs from 0 to 2 and is folded at 1, so a full pulse takes one second: after 0.75 seconds it
    // is 1.5, which gives a factor of 0.5.
    const float way = std::fmod((engine::Time::Now - _since) / WayTime, 2.0f);
    const float factor = way > 1 ? 2 - way : way;
    const Vec3 large(LargestScale, LargestScale, _scale.z);
    Show(_scale + (large - _scale) * factor, _alpha + (FaintestAlpha - _alpha) * factor);
}

void SpriteHighlight::OnDestroy() {
    Show(_scale, _alpha);
}

void SpriteHighlight::Show(const Vec3& scale, float alpha) {
    Place().SetLocalScale(scale);
    if (auto* rect = Object().Get<engine::ui::RectBase>())
        rect->SetAlpha(alpha);
}
