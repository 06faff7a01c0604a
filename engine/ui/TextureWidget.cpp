/*
 * Draws one quad with a texture or a part of it, and hands out the plain material that widgets
 * with the same texture share. A material set from outside goes first; otherwise Material fetches
 * the plain one and keeps it until the texture changes. The table in MaterialFor holds only weak
 * references, so a material lives as long as someone uses it.
 */
#include "engine/ui/TextureWidget.h"

#include <unordered_map>

#include "engine/render/Material.h"
#include "engine/render/Texture.h"
#include "engine/ui/UiTypes.h"

namespace engine::ui {

REFLECT_COMPONENT(TextureWidget, Widget,
                  FIELDS((_texture, "MainTexture"), (_material, "Material"), (_textureRect, "TextureRect"),
                         (_flip, "Flip")),
                  CALLS())

std::shared_ptr<Material> MaterialFor(const std::shared_ptr<Texture>& texture) {
    static std::unordered_map<const Texture*, std::weak_ptr<Material>> known;
    // Keeps the table from growing with each texture that was ever shown.
    std::erase_if(known, [](const auto& entry) { return entry.second.expired(); });
    // A texture not yet known gets an empty entry here, whose lock gives null.
    std::weak_ptr<Material>& place = known[texture.get()];
    std::shared_ptr<Material> material = place.lock();
    if (!material) {
        place = material = std::make_shared<Material>("UI/Colored");
        material->Set("_MainTex", texture);
    }
    return material;
}

void TextureWidget::SetMainTexture(std::shared_ptr<Texture> texture) {
    if (texture == _texture)
        return;
    _texture = std::move(texture);
    _plain = nullptr;
    MarkChanged();
}

std::shared_ptr<engine::Material> TextureWidget::Material() const {
    // Null when there is neither a material nor a texture.
    if (_material || !_texture)
        return _material;
    if (!_plain)
        _plain = MaterialFor(_texture);
    return _plain;
}

void TextureWidget::SetMaterial(std::shared_ptr<engine::Material> material) {
    _material = std::move(material);
    MarkChanged();
}

void TextureWidget::SetTextureRect(const Rect& rect) {
    _textureRect = rect;
    MarkChanged();
}

void TextureWidget::SetFlip(engine::ui::Flip flip) {
    _flip = flip;
    MarkChanged();
}

void TextureWidget::OnFill(Verts& verts, Uvs& uvs, Colors& colors) {
    Rect shown = _textureRect;
    // A flipped rect starts at its far side and runs backwards: {0, 0, 1, 1} becomes {1, 0, -1,
    // 1}. With Both, the second step turns the result of the first.
    if (_flip == engine::ui::Flip::Horizontally || _flip == engine::ui::Flip::Both)
        shown = {shown.Right(), shown.Y, -shown.Width, shown.Height};
    if (_flip == engine::ui::Flip::Vertically || _flip == engine::ui::Flip::Both)
        shown = {shown.X, shown.Top(), shown.Width, -shown.Height};
    AddQuad(verts, uvs, colors, LocalRect(), shown, DrawnColor());
}
}
