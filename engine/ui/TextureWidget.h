#pragma once

#include "engine/ui/Sprite.h"

namespace engine::ui {

// Shows a whole texture, or a part of it.
class TextureWidget : public Widget {
public:
    const std::shared_ptr<Texture>& MainTexture() const { return _texture; }
    void SetMainTexture(std::shared_ptr<Texture> texture);

    // A material of its own may show something else than the texture; null goes back to the plain one.
    std::shared_ptr<engine::Material> Material() const override;
    void SetMaterial(std::shared_ptr<engine::Material> material);

    const Rect& TextureRect() const { return _textureRect; }  // fractions of the texture, from its lower left
    void SetTextureRect(const Rect& rect);
    engine::ui::Flip Flip() const { return _flip; }
    void SetFlip(engine::ui::Flip flip);

    void OnFill(Verts& verts, Uvs& uvs, Colors& colors) override;

    REFLECTED_COMPONENT(TextureWidget)

private:
    std::shared_ptr<Texture> _texture;
    std::shared_ptr<engine::Material> _material;
    mutable std::shared_ptr<engine::Material> _plain;  // that of the texture, kept so that it stays the same
    Rect _textureRect{0, 0, 1, 1};
    engine::ui::Flip _flip = engine::ui::Flip::None;
};

// The plain material of the interface for a texture. All who ask for the same texture get the same one, so that their
// widgets are drawn together.
std::shared_ptr<Material> MaterialFor(const std::shared_ptr<Texture>& texture);
}
