/*
 * Fills a sprite with the ratio and fades the widget once the time is over. InitGauge puts in the
 * question mark, so a caller sets its own icon after that, or it is lost.
 */
#include "timers/gauges/IconProgressGauge.h"

#include <algorithm>

#include "engine/objects/ReflectComponent.h"
#include "engine/ui/Sprite.h"
#include "uikit/ItemIconTex.h"

REFLECT_COMPONENT(IconProgressGauge, ProgressGauge, FIELDS(_iconTexture, _upperSprite, _hideTime), CALLS())

void IconProgressGauge::SetIcon(std::string_view icon, const ItemColor& colors) {
    if (_iconTexture)
        _iconTexture->SetIcon(icon.empty() ? "icon_question" : icon, colors);
}

void IconProgressGauge::InitGauge() {
    SetIcon({});
    DrawGauge(0);
}

void IconProgressGauge::DrawGauge(float ratio) {
    // A ratio past 1 stays a full sprite.
    if (_upperSprite)
        _upperSprite->SetFillAmount(std::clamp(ratio, 0.0f, 1.0f));
}

bool IconProgressGauge::EndedGauge(float seconds) {
    Widget().SetAlpha(std::clamp(1 - seconds / _hideTime, 0.0f, 1.0f));
    return seconds >= _hideTime;
}
