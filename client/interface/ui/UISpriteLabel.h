#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "core/ResourceSingleton.h"
#include "engine/ui/Label.h"

namespace engine::ui {
class Atlas;
struct AtlasSprite;
}

// Of a template that a text may hold: shows a value inside it.
class ISpriteLabelPreset {
public:
    virtual void SetPresetValue(const std::string& value, int fontSize) = 0;

protected:
    ~ISpriteLabelPreset() = default;
};

// Which pictures and templates texts can name.
struct SpriteLabelMeta : ResourceSingleton<SpriteLabelMeta> {
    static constexpr std::string_view ResourcePath = "sprite_label_meta";

    std::vector<std::string> Atlases;
    std::vector<std::string> Presets;  // layouts below "layouts/preset/", by name
    std::vector<std::string> Colored;  // pictures that keep their own colours, in a text of any colour
    REFLECTED
};

// A label whose text holds pictures and other widgets:
//
//   [icon=gem]  [icon=icon_timer:1.2]  [gem]      a picture, as many times its natural size; flat ones take the text's
//                                                 colour
//   [preset=round_box?3 days]                     a template with a value
//   [link=key]                                    a widget that the caller has registered
class UISpriteLabel : public engine::ui::Label {
public:
    // Texts that players wrote may show pictures, but neither templates nor links.
    bool IsWrittenByPlayer = false;

    void AddLinkWidgets(std::string key, engine::ui::Widget& widget);
    void ClearLinkWidgets() { _customWidgets.clear(); }

    static bool HasCharacter(std::string_view text);  // anything besides pictures
    static const std::vector<std::shared_ptr<engine::ui::Atlas>>& Atlases();

    void SetDepth(int depth) override;

    REFLECTED_COMPONENT(UISpriteLabel)

protected:
    std::string OnPreProcessText(const std::string& text) override;
    void OnProcessedText() override;

private:
    enum class IconType { Sprite, Preset, Custom };
    struct IconStruct {
        IconType Type;
        std::string Key;
        engine::Ref<engine::ui::Widget> Widget;
        bool Valid = false;      // the current text shows it
        bool HasColors = false;  // of its own
    };
    struct CustomWidget {
        std::string Key;
        engine::Ref<engine::ui::Widget> Widget;
    };
    struct Tag;

    IconStruct& Take(IconType type, const std::string& key, std::size_t index);
    // Null when nothing stands behind the tag. `width` is its natural one, in font sizes; 0 for one that keeps its own.
    engine::ui::Widget* Make(const Tag& tag, std::size_t index, float& width);
    engine::ui::Widget* MakeSprite(const Tag& tag, std::size_t index, float& width);
    engine::ui::Widget* TakeCustom(const Tag& tag, std::size_t index, float& width);
    engine::ui::Widget* MakePreset(const Tag& tag, std::size_t index, float& width);
    engine::ui::Widget* BuildPreset(std::string_view name);
    void ClearUnusedIconObjects();

    int _spriteDepthOffset = -1;
    float _maxIconScale = 2;
    bool _spriteBBCodeDisable = false;  // pictures keep their own colour
    engine::Color _defaultSpriteColor;

    std::vector<IconStruct> _icons;  // in the order of the text
    std::vector<CustomWidget> _customWidgets;
};
