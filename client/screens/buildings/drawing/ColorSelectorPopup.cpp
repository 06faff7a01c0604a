/*
 * Puts a ColorSelectorWidget into a popup: both Set overloads wake the parts and hand everything
 * on, and UpdateLayout places the popup before the colours are laid out inside it.
 */
#include "buildings/drawing/ColorSelectorPopup.h"

#include "engine/objects/ReflectComponent.h"

REFLECT_COMPONENT(ColorSelectorPopup, SelectorPopupBase, FIELDS(_colorSelector), CALLS())

void ColorSelectorPopup::OnAwake() {
    SelectorPopupBase::OnAwake();
    RaisePanels();
}

void ColorSelectorPopup::Set(Palette colors, const engine::Color& current,
                             std::function<void(const engine::Color&)> onSelectColor) {
    // The selector prepares its cell and tab pools in OnCreate, so it has to be awake before Set
    // fills them.
    WakeParts();
    _colorSelector->Set(std::move(colors), current, std::move(onSelectColor));
}

void ColorSelectorPopup::Set(std::vector<Palette> colors, Palette current, std::vector<std::string> tabs,
                             int currentTab, std::function<void(int, const engine::Color&)> onSelectColor) {
    WakeParts();
    _colorSelector->Set(std::move(colors), std::move(current), std::move(tabs), currentTab, std::move(onSelectColor));
}

void ColorSelectorPopup::UpdateLayout() {
    constexpr int Margin = 10;
    Reposition(-Margin, Margin);
    ExpandClickBlockingSize(0, Margin);  // a finger that slips beside the colours doesn't close them
    _colorSelector->UpdateLayout();
}
