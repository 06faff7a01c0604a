/*
 * Picks the entry for the current language when the component is enabled, or when OnLocalize is
 * called, and applies its look and size to the widget on the same object.
 */
#include "uikit/labels/UILocalizeWidget.h"

#include <algorithm>

#include "core/StringExtensions.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/objects/SceneObject.h"
#include "engine/render/Material.h"
#include "engine/render/Texture.h"
#include "engine/types/AssetType.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/TextureWidget.h"
#include "text/LocalizeSystem.h"

REFLECT(UILocalizeWidget::LocalizeData, Locale, Sprite, Texture, Material, Width, Height, Disabled)
REFLECT_COMPONENT(UILocalizeWidget, engine::Component, FIELDS(DataList), CALLS())

using engine::ui::Widget;

void UILocalizeWidget::OnLocalize() {
    // In the default language the widget is left as it is; nothing is put back here.
    if (LocalizeSystem::Locale == DefaultLocale || DataList.empty())
        return;
    const auto names = [](const LocalizeData& data) {
        return Utils::Extensions::ContainsIgnoreCase(data.Locale, LocalizeSystem::Locale);
    };
    // The first entry is the fallback, so its Locale isn't looked at. With a second entry "ja_JP
    // zh_TW", zh_TW takes that one and en_US the first.
    const auto found = std::find_if(DataList.begin() + 1, DataList.end(), names);
    Apply(found == DataList.end() ? DataList.front() : *found);
}

void UILocalizeWidget::Apply(const LocalizeData& data) {
    Widget* widget = nullptr;
    // A sprite name goes before a texture or material. If the object lacks the kind of widget that
    // the entry needs, its size and Disabled are passed over as well.
    if (!data.Sprite.empty()) {
        auto* sprite = Object().Get<engine::ui::Sprite>();
        if (sprite)
            sprite->SetSpriteName(data.Sprite);
        widget = sprite;
    } else if (data.Texture || data.Material) {
        auto* picture = Object().Get<engine::ui::TextureWidget>();
        if (picture) {
            picture->SetMaterial(data.Material);
            if (data.Material && data.Texture)
                picture->SetMainTexture(data.Texture);
        }
        widget = picture;
    } else {
        widget = Object().Get<Widget>();
    }
    if (!widget)
        return;
    if (data.Width != 0)
        widget->SetWidth(data.Width);
    if (data.Height != 0)
        widget->SetHeight(data.Height);
    Object().SetActive(!data.Disabled);
}
