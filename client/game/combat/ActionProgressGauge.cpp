/*
 * Draws a gauge that empties as its timer runs, then plays one of two endings. EndedGauge fades it
 * out after a normal end and lets it burst after an interrupt, and returns true once the ending is
 * over.
 */
#include "combat/ActionProgressGauge.h"

#include <algorithm>
#include <cmath>

#include "combat/Action.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"

REFLECT_COMPONENT(ActionProgressGauge, ProgressGauge, FIELDS(_upperSprite, _iconSprite, _nameLabel, _fadeTime), CALLS())

void ActionProgressGauge::Set(const Logic::Combat::Action& action) {
    _iconSprite->SetSpriteName(action.Icon);
    _nameLabel->SetText(action.Name);
}

void ActionProgressGauge::InitGauge() {
    Place().SetLocalScale(engine::Vec3(1));
    SetOffset({0, 215, 0});
}

void ActionProgressGauge::DrawGauge(float ratio) {
    // A ratio of 0.25 leaves three quarters filled.
    _upperSprite->SetFillAmount(std::clamp(1 - ratio, 0.0f, 1.0f));
}

bool ActionProgressGauge::EndedGauge(float seconds) {
    if (!Timer()->IsInterrupt()) {
        const float alpha = 1 - std::clamp(seconds / _fadeTime, 0.0f, 1.0f);
        Widget().SetAlpha(alpha);
        return alpha <= 0;
    }
    // Grows to 1.3, holds, then shrinks with the square of the time: at 0.6 s shrinking is 0.5, so
    // the scale is 1.3 - 0.8 * 0.25 = 1.1.
    constexpr float GrowTime = 0.1f, HoldUntil = 0.2f, FadeFrom = 0.7f, End = 1;
    const float shrinking = std::clamp((seconds - HoldUntil) / (End - HoldUntil), 0.0f, 1.0f);
    const float scale = seconds <= HoldUntil ? std::lerp(1.0f, 1.3f, std::min(seconds / GrowTime, 1.0f))
                                             : std::lerp(1.3f, 0.5f, shrinking * shrinking);
    Place().SetLocalScale(engine::Vec3(scale));
    if (seconds > FadeFrom)
        Widget().SetAlpha(1 - std::min((seconds - FadeFrom) / (End - FadeFrom), 1.0f));
    return seconds > End;
}
