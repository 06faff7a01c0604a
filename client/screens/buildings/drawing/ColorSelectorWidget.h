#pragma once

#include <functional>
#include <vector>

#include "engine/math/Vectors.h"
#include "engine/objects/Component.h"
#include "uikit/ListObjectPool.h"

namespace engine::ui {
class DragScrollView;
class Sprite;
class Widget;
}

// A palette that scrolls, with a frame around the chosen colour. Every other column stands half a cell lower.
class ColorSelectorWidget : public engine::Component {
public:
    void Set(std::vector<engine::Color> colors, const engine::Color& current,
             std::function<void(const engine::Color&)> onSelectColor);
    void SelectColor(const engine::Color& color);  // one that it does not have leaves none marked
    void UpdateLayout();

    void OnCreate() override;

    REFLECTED_COMPONENT(ColorSelectorWidget)

private:
    engine::Ref<engine::ui::Widget> _paletteWidget;  // as wide as the palette may be
    engine::Ref<engine::ui::DragScrollView> _paletteScrollView;
    engine::Ref<engine::ui::Sprite> _cellBase;
    engine::Ref<engine::ui::Sprite> _selector;
    int _cellDistance = 68;

    ListObjectPool<engine::ui::Sprite> _cells;
    std::vector<engine::Color> _colors;
    engine::Color _current;
    std::function<void(const engine::Color&)> _onSelectColor;
};
