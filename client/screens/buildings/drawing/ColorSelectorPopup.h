/*
 * Declares a popup around a ColorSelectorWidget, with one Set for a single palette and one for
 * several under tabs; colours, choice and callback are passed on to the widget, and the popup
 * holds no copy of them.
 */
#pragma once

#include "buildings/drawing/ColorSelectorWidget.h"
#include "uikit/popups/SelectorPopupBase.h"

// Palettes along the right edge, beside what is painted.
class ColorSelectorPopup : public SelectorPopupBase {
public:
    using Palette = ColorSelectorWidget::Palette;

    void Set(Palette colors, const engine::Color& current, std::function<void(const engine::Color&)> onSelectColor);
    void Set(std::vector<Palette> colors, Palette current, std::vector<std::string> tabs, int currentTab,
             std::function<void(int tab, const engine::Color&)> onSelectColor);

    REFLECTED_COMPONENT(ColorSelectorPopup)

protected:
    void OnAwake() override;
    void UpdateLayout() override;

private:
    engine::Ref<ColorSelectorWidget> _colorSelector;
};
