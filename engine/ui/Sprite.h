#pragma once

#include "engine/ui/Atlas.h"
#include "engine/ui/Widget.h"

namespace engine::ui {

enum class SpriteType {
    Simple,  // stretched
    Sliced,  // the borders keep their size
    Tiled,   // repeated
    Filled,  // a part of it, see FillAmount
};
REFLECTED_ENUM(SpriteType)

enum class FillDirection {
    Horizontal,  // from the left
    Vertical,    // from below
    Radial,      // around the middle, from above
};
REFLECTED_ENUM(FillDirection)

enum class Flip { None, Horizontally, Vertically, Both };
REFLECTED_ENUM(Flip)

// Shows a picture of an atlas, tinted with its colour.
class Sprite : public Widget {
public:
    const std::shared_ptr<engine::ui::Atlas>& Atlas() const { return _atlas; }
    void SetAtlas(std::shared_ptr<engine::ui::Atlas> atlas);
    const std::string& SpriteName() const { return _spriteName; }
    void SetSpriteName(std::string_view name);
    const AtlasSprite* SpriteData() const;  // null when there is no such sprite

    SpriteType Type() const { return _type; }
    void SetType(SpriteType type);
    engine::ui::Flip Flip() const { return _flip; }
    void SetFlip(engine::ui::Flip flip);

    // Of filled sprites: which share is shown, from 0 to 1, and from where.
    float FillAmount() const { return _fillAmount; }
    void SetFillAmount(float amount);
    engine::ui::FillDirection FillDirection() const { return _fillDirection; }
    void SetFillDirection(engine::ui::FillDirection direction);

    void MakePixelPerfect();  // takes on the size of the picture

    std::shared_ptr<engine::Material> Material() const override;
    void OnFill(Verts& verts, Uvs& uvs, Colors& colors) override;

    REFLECTED_COMPONENT(Sprite)

private:
    bool IsMissing() const;

    std::shared_ptr<engine::ui::Atlas> _atlas;
    std::string _spriteName;
    SpriteType _type = SpriteType::Simple;
    engine::ui::Flip _flip = engine::ui::Flip::None;
    float _fillAmount = 1;
    engine::ui::FillDirection _fillDirection = engine::ui::FillDirection::Radial;
    bool _invert = false;  // a filled one begins at the other end
};

using UISprite = Sprite;
}
