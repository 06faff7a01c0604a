/*
 * Copies atlas, sprite name and colour to a sprite; a null target is left alone.
 */
#include "uikit/SpriteData.h"

#include "engine/ui/Sprite.h"
#include "engine/ui/UiTypes.h"

REFLECT(SpriteData, atlas, sprite, color)

void SpriteData::Set(engine::ui::Sprite* target) const {
    if (!target)
        return;
    if (target->Atlas() != atlas)
        target->SetAtlas(atlas);
    target->SetSpriteName(sprite);
    // Only four zeros mean no colour: {1, 1, 1, 0} is still set.
    if (color != engine::Color{0, 0, 0, 0})
        target->SetColor(color);
}
