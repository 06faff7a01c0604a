#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/math/Vectors.h"
#include "uikit/ListObjectPool.h"
#include "uikit/SelectableWidget.h"

namespace engine::ui {
class DragScrollView;
class Label;
class Sprite;
class Widget;
}

// Opens one of several palettes.
class ColorSelectorTab : public SelectableWidget {
public:
    int SetText(const std::string& text);  // gives its width
    void Fit(int width);

    REFLECTED_COMPONENT(ColorSelectorTab)

private:
    engine::Ref<engine::ui::Label> _label;
};

// A palette that scrolls, with a frame around the chosen colour, or several under tabs, each with a colour of its own.
// Every other column stands half a cell lower.
class ColorSelectorWidget : public engine::Component {
public:
    using Palette = std::vector<engine::Color>;

    void Set(Palette colors, const engine::Color& current, std::function<void(const engine::Color&)> onSelectColor);
    // A chosen colour for each palette; without titles there are no tabs.
    void Set(std::vector<Palette> colors, Palette current, std::vector<std::string> tabs, int currentTab,
             std::function<void(int tab, const engine::Color&)> onSelectColor);
    void SelectColor(const engine::Color& color);  // one that the palette does not have leaves none marked
    void UpdateLayout();

    void OnCreate() override;

    REFLECTED_COMPONENT(ColorSelectorWidget)

private:
    void SelectTab(int index);

    engine::Ref<engine::ui::Widget> _paletteWidget;  // as wide as the palette may be
    engine::Ref<engine::ui::DragScrollView> _paletteScrollView;
    engine::Ref<engine::ui::Sprite> _cellBase;
    engine::Ref<engine::ui::Sprite> _selector;
    engine::Ref<ColorSelectorTab> _tabBase;
    int _cellDistance = 68;

    ListObjectPool<engine::ui::Sprite> _cells;
    ListObjectPool<ColorSelectorTab> _tabs;
    std::vector<Palette> _colors;
    Palette _currentSelectColor;  // of each tab
    int _currentTab = 0;
    std::function<void(int, const engine::Color&)> _onSelectColor;
};
