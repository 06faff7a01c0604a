/*
 * Shows one cell of the emblem atlas in a texture widget. Set keeps the cell in a component on the
 * widget's object and draws it; the atlas signals draw it again when the texture is resized or
 * that cell's image changes.
 */
#include "clans/EmblemTexture.h"

#include "clans/ClanSystem.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/ui/TextureWidget.h"

REFLECT_COMPONENT(EmblemTexture, engine::Component, FIELDS(), CALLS())

void EmblemTexture::Set(engine::ui::TextureWidget* widget, const Point2& cell, engine::SceneObject* placeholder) {
    if (!widget)
        return;
    if (placeholder) {
        // One negative coordinate is enough to mean no emblem: {-1, 0} shows the placeholder, {0,
        // 0} the widget.
        const bool hasEmblem = cell.x >= 0 && cell.y >= 0;
        placeholder->SetActive(!hasEmblem);
        widget->Object().SetActive(hasEmblem);
    }
    auto& emblem = widget->Object().GetOrAdd<EmblemTexture>();
    emblem._cell = cell;
    emblem.Draw();
}

void EmblemTexture::OnCreate() {
    if (EmblemAtlas* atlas = ClanSystem::EmblemAtlas()) {
        atlas->TextureResized.Add(*this, &EmblemTexture::Draw);
        atlas->ImageChanged.Add(*this, [this](const Point2& cell) {
            if (cell == _cell)
                Draw();
        });
    }
}

void EmblemTexture::Draw() {
    const EmblemAtlas* atlas = ClanSystem::EmblemAtlas();
    auto* widget = Object().Get<engine::ui::TextureWidget>();
    if (!atlas || !widget || _cell.x < 0 || _cell.y < 0)
        return;
    widget->SetMainTexture(atlas->Texture());
    widget->SetTextureRect(atlas->GetUvRect(_cell));
}
