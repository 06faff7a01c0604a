#include "buildings/drawing/ColorSelectorWidget.h"

#include <algorithm>

#include "engine/objects/ReflectComponent.h"
#include "engine/ui/DragScrollView.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/TouchHandler.h"

using engine::Color;
using engine::Vec3;

REFLECT_COMPONENT(ColorSelectorWidget, engine::Component,
                  FIELDS(_paletteWidget, _paletteScrollView, _cellBase, _selector, _cellDistance), CALLS())

void ColorSelectorWidget::OnCreate() {
    _cells.SetBase(_cellBase.Get());
    _cells.Init([this](engine::ui::Sprite& cell) {
        engine::ui::EventListener::Get(cell.Object()).Clicked.Add(*this, [this, &cell](auto*) {
            const Color color = _colors[static_cast<std::size_t>(_cells.IndexOf(&cell))];
            SelectColor(color);
            _onSelectColor(color);
        });
    });
    _paletteWidget->Changed.Add(*this, [this](auto*) { UpdateLayout(); });
}

void ColorSelectorWidget::Set(std::vector<Color> colors, const Color& current,
                              std::function<void(const Color&)> onSelectColor) {
    _colors = std::move(colors);
    _onSelectColor = std::move(onSelectColor);
    _cells.Set(static_cast<int>(_colors.size()));
    for (int i = 0; i < _cells.Count(); ++i)
        _cells[i]->SetColor(_colors[static_cast<std::size_t>(i)]);
    SelectColor(current);
    UpdateLayout();
    _paletteScrollView->ResetPosition();
}

void ColorSelectorWidget::UpdateLayout() {
    const int columns = std::max(1, (_paletteWidget->Width() - _cellDistance / 2) / _cellDistance);
    const auto step = static_cast<float>(_cellDistance);
    const Vec3 first(-step * static_cast<float>(columns - 1) / 2, 0, 0);
    for (int i = 0; i < _cells.Count(); ++i) {
        const int column = i % columns, row = i / columns;
        _cells[i]->Place().SetLocalPosition(first + Vec3(step * static_cast<float>(column),
                                                         -step * (static_cast<float>(row) + (column % 2 ? 0.5f : 0)),
                                                         0));
    }
    SelectColor(_current);
}

void ColorSelectorWidget::SelectColor(const Color& color) {
    _current = color;
    const auto found = std::ranges::find(_colors, color);
    _selector->Object().SetActive(found != _colors.end());
    if (found != _colors.end())
        _selector->Place().SetLocalPosition(_cells[static_cast<int>(found - _colors.begin())]->Place().LocalPosition());
}
