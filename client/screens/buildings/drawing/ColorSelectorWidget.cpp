/*
 * Lays out palettes as a staggered grid of coloured cells and keeps one chosen colour for each
 * palette. Set stores the palettes and sizes the tabs, SelectTab fills the cells from one palette,
 * and UpdateLayout places them and puts the marker back. A click goes through SelectColor and then
 * to the callback; calling SelectColor from outside moves the marker without the callback. Set
 * must have been called before SelectColor, which writes into the list of choices.
 */
#include "buildings/drawing/ColorSelectorWidget.h"

#include <algorithm>

#include "engine/objects/ReflectComponent.h"
#include "engine/ui/DragScrollView.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/TouchHandler.h"
#include "ui/UIUtility.h"

using engine::Color;
using engine::Vec3;

REFLECT_COMPONENT(ColorSelectorTab, SelectableWidget, FIELDS(_label), CALLS())
REFLECT_COMPONENT(ColorSelectorWidget, engine::Component,
                  FIELDS(_paletteWidget, _paletteScrollView, _cellBase, _selector, (_tabBase, Required), _cellDistance),
                  CALLS())

int ColorSelectorTab::SetText(const std::string& text) {
    constexpr int Margins = 30;
    _label->SetText(text);
    return static_cast<int>(_label->PrintedSize().x) + Margins;
}

void ColorSelectorTab::Fit(int width) {
    Widget()->SetWidth(width);
    // The label is centred again because the tab's width has just changed.
    _label->Place().SetLocalPosition(Vec3(Widget()->LocalRect().Center(), 0));
}

void ColorSelectorWidget::OnCreate() {
    _cells.SetBase(_cellBase.Get());
    _cells.Init([this](engine::ui::Sprite& cell) {
        engine::ui::EventListener::Get(cell.Object()).Clicked.Add(*this, [this, &cell](auto*) {
            const auto tab = static_cast<std::size_t>(_currentTab);
            // Copied, not referenced: the callback may call Set, which replaces _colors.
            const Color color = _colors[tab][static_cast<std::size_t>(_cells.IndexOf(&cell))];
            SelectColor(color);
            _onSelectColor(_currentTab, color);
        });
    });
    _tabs.SetBase(_tabBase.Get());
    _tabs.Init(
        [this](ColorSelectorTab& tab) { tab.Clicked.Add(*this, [this, &tab] { SelectTab(_tabs.IndexOf(&tab)); }); });
    // The number of columns depends on the palette's width, so a new width means a new layout,
    // shown from the top.
    _paletteWidget->Changed.Add(*this, [this](auto*) {
        UpdateLayout();
        _paletteScrollView->ResetPosition();
    });
}

void ColorSelectorWidget::Set(Palette colors, const Color& current, std::function<void(const Color&)> onSelectColor) {
    // One palette is handled as a list of one without titles, and the tab number is dropped on the
    // way to the callback.
    Set({std::move(colors)}, {current}, {}, 0,
        [onSelectColor = std::move(onSelectColor)](int, const Color& color) { onSelectColor(color); });
}

void ColorSelectorWidget::Set(std::vector<Palette> colors, Palette current, std::vector<std::string> tabs,
                              int currentTab, std::function<void(int, const Color&)> onSelectColor) {
    _colors = std::move(colors);
    _currentSelectColor = std::move(current);
    // Keeps one choice for each palette, so that the tab number can index both lists. Missing
    // choices get a default colour and surplus ones are cut off.
    _currentSelectColor.resize(_colors.size());
    _onSelectColor = std::move(onSelectColor);

    constexpr int Gap = 10;
    int width = 0;
    _tabs.Set(static_cast<int>(tabs.size()));
    // All tabs become as wide as the widest. Texts of 50 and 72 give 80 and 102, so both tabs get
    // 102 and the palette starts at 112. Without titles the width stays 0 and the palette takes
    // the whole space.
    for (int i = 0; i < _tabs.Count(); ++i)
        width = std::max(width, _tabs[i]->SetText(tabs[static_cast<std::size_t>(i)]));
    for (ColorSelectorTab* tab : _tabs)
        tab->Fit(width);
    _tabs.Reposition({0, -1, 0}, Gap);
    _paletteWidget->Anchor.Left.Absolute = width > 0 ? width + Gap : 0;
    // The anchors must be applied before SelectTab, whose layout reads the palette's width.
    UIUtility::UpdateAnchors(&Object());
    SelectTab(currentTab);
}

// The index must belong to a palette, so there may not be more titles than palettes.
void ColorSelectorWidget::SelectTab(int index) {
    _currentTab = index;
    for (int i = 0; i < _tabs.Count(); ++i)
        _tabs[i]->SetSelected(i == index);
    const Palette& colors = _colors[static_cast<std::size_t>(index)];
    _cells.Set(static_cast<int>(colors.size()));
    for (int i = 0; i < _cells.Count(); ++i)
        _cells[i]->SetColor(colors[static_cast<std::size_t>(i)]);
    UpdateLayout();
    _paletteScrollView->ResetPosition();
}

void ColorSelectorWidget::UpdateLayout() {
    // Half a cell is kept free at the sides. A width of 300 with cells 68 apart gives 266 / 68 = 3
    // columns, centred at -68, 0 and 68. Cell 4 then falls in column 1, row 1, at (0, -102), half
    // a step lower than its neighbours in that row.
    const int columns = std::max(1, (_paletteWidget->Width() - _cellDistance / 2) / _cellDistance);
    const auto step = static_cast<float>(_cellDistance);
    const Vec3 first(-step * static_cast<float>(columns - 1) / 2, 0, 0);
    for (int i = 0; i < _cells.Count(); ++i) {
        const int column = i % columns, row = i / columns;
        _cells[i]->Place().SetLocalPosition(first + Vec3(step * static_cast<float>(column),
                                                         -step * (static_cast<float>(row) + (column % 2 ? 0.5f : 0)),
                                                         0));
    }
    // The marker has to follow its cell to the new place. Before the first Set there is no choice
    // to show, though the palette may already report a change.
    if (!_colors.empty())
        SelectColor(_currentSelectColor[static_cast<std::size_t>(_currentTab)]);
}

void ColorSelectorWidget::SelectColor(const Color& color) {
    const auto tab = static_cast<std::size_t>(_currentTab);
    _currentSelectColor[tab] = color;
    // When a palette holds the same colour twice, the first cell is marked, even if the second was
    // clicked.
    const auto found = std::ranges::find(_colors[tab], color);
    const bool isFound = found != _colors[tab].end();
    _selector->Object().SetActive(isFound);
    if (isFound)
        _selector->Place().SetLocalPosition(
            _cells[static_cast<int>(found - _colors[tab].begin())]->Place().LocalPosition());
}
