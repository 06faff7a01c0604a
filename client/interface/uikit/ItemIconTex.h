#pragma once

#include <cstddef>
#include <string>
#include <string_view>

#include "engine/ui/TextureWidget.h"
#include "gamedata/ItemColor.h"

namespace Messages {
struct RewardItem;
}

// The picture of an item, in its dye colours, with a shadow. That of an unstable item flickers. A name that no atlas
// has hides the object.
class ItemIconTex : public engine::ui::TextureWidget {
public:
    template <class Item>
    requires requires(const Item& item) { item.Unstable; }
    void SetIcon(const Item& item) { Show(item.Icon, item.Colors, item.Unstable); }
    void SetIcon(std::string_view prototypeId, int level);
    void SetIcon(std::string_view icon);
    void SetIcon(std::string_view icon, std::string_view r, std::string_view g, std::string_view b);  // as in the data
    void SetIcon(const Messages::RewardItem& rewardItem);
    void SetIcon(std::string_view icon, const ItemColor& colors);

    const std::string& Icon() const { return _icon; }

    // What the shader of dyed things gets with each vertex. The fourth number of the first says how much outline it
    // draws.
    const engine::Vec4& ChannelColor(int channel) const { return _channels[channel]; }
    std::size_t DrawnVertices() const { return DrawnAlpha() > FaintestAlpha ? Geo.Verts.size() : 0; }

    void OnFill(engine::ui::Verts& verts, engine::ui::Uvs& uvs, engine::ui::Colors& colors) override;
    void OnFrame() override;

    REFLECTED_COMPONENT(ItemIconTex)

private:
    void Show(std::string_view icon, const ItemColor& colors, bool isUnstable);
    void FillGlitch(engine::ui::Verts& verts, engine::ui::Uvs& uvs, engine::ui::Colors& colors,
                    const engine::Rect& place, const engine::Color& tint) const;
    void BeStable();

    std::string _icon;
    engine::Vec4 _channels[3] = {{1, 1, 1, 1}, {1, 1, 1, 1}, {1, 1, 1, 1}};
    engine::Color _tint;                 // of pictures that are not dyed by masks
    engine::Rect _drawRect{0, 0, 1, 1};  // where the picture without its empty margins lies
    bool _glitchEnable = false;
    bool _glitchEffectOn = false;
    float _timer = 0;
};

// Gives the dye colours of a panel's icons to what the panel draws. Icons bring it along.
class ItemIconPanel : public engine::Component {
public:
    void OnCreate() override;

    REFLECTED_COMPONENT(ItemIconPanel)

private:
    static void WriteColors(engine::ui::Panel* panel);
};
