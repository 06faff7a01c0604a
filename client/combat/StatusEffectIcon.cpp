/*
 * Shows one effect: Set picks its picture and colour, and OnFrame then works out the bar and the
 * blinking from the remaining time, so both follow the clock without another Set.
 */
#include "combat/StatusEffectIcon.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "combat/StatusEffect.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/ui/Sprite.h"
#include "uikit/PresetColor.h"

REFLECT_COMPONENT(StatusEffectIcon, engine::Component, FIELDS(_icon, _progressSprite), CALLS())

void StatusEffectIcon::Set(const Effect& effect) {
    _data = effect;
    _icon->SetSpriteName(effect->Icon().empty() ? "icon_question" : effect->Icon());
    const std::string& kind = effect->IconColor();
    const engine::Color color = kind == "negative"   ? PresetColor::UIDebuff
                                : kind == "positive" ? PresetColor::UIBuff
                                                     : PresetColor::UINomad;
    _icon->SetColor(color);
    _progressSprite->SetColor(color);
    // Makes the bar and alpha fit the new effect at once, without waiting for the next frame.
    OnFrame();
}

void StatusEffectIcon::OnFrame() {
    constexpr float AlertTime = 30;
    constexpr float Blinks = 12;
    if (!_data)
        return;
    const bool hasEnd = _data->Until > 0;
    const float remaining = hasEnd ? _data->GetRemainTime() : 0;
    const double duration = _data->Until - _data->Since;
    // An effect without an end or with no positive duration keeps a full bar; 15 seconds left of
    // 60 fill 0.25.
    _progressSprite->SetFillAmount(
        hasEnd && duration > 0 ? std::clamp(remaining / static_cast<float>(duration), 0.0f, 1.0f) : 1);
    const bool isAlert = hasEnd && remaining < AlertTime;
    // Alpha swings between 0.25 and 0.75, six times over the last 30 seconds: close to 30 left it
    // is 0.75, at 27.5 the cosine is -1 and it is 0.25.
    _icon->SetAlpha(isAlert ? std::cos(remaining / AlertTime * Blinks * std::numbers::pi_v<float>) * 0.25f + 0.5f : 1);
}
