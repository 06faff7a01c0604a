/*
 * Shows a title over rows of text and reports the index of the tapped row. Set only stores its
 * input, so it has to come before the popup is filled; FillData then gives each text a pooled row,
 * and UpdateLayout brings the title and the rows to one width and stacks them. A tap ends in
 * Choose.
 */
#include "uikit/popups/MenuTooltip.h"

#include <algorithm>
#include <utility>

#include "engine/objects/ReflectComponent.h"
#include "engine/ui/Label.h"
#include "ui/UIUtility.h"

REFLECT_COMPONENT(MenuTooltip, TooltipBase, FIELDS(_titleWidget, _titleLabel, _item, _minWidth), CALLS())

void MenuTooltip::OnAwake() {
    SoundType = UISound::GroupType::NoSound;
    _menuItems.SetBase(_item);
    _menuItems.Init([this](StringSelectItemWidget& item) {
        item.Clicked.Add(*this, &MenuTooltip::Choose);
        item.Draged.Add(*this, [this](engine::Vec2 delta) { OnDrag(delta); });
    });
}

void MenuTooltip::Set(std::string title, std::vector<std::string> menus, std::function<void(int)> callback) {
    _title = std::move(title);
    _menus = std::move(menus);
    _callback = std::move(callback);
}

void MenuTooltip::FillData() {
    _titleLabel->SetText(_title);
    const int count = static_cast<int>(_menus.size());
    _menuItems.Set(count);
    for (int i = 0; i < count; ++i) {
        _menuItems[i]->SetText(_menus[static_cast<std::size_t>(i)]);
        // The last row goes without, so separators only stand between rows.
        _menuItems[i]->EnableSeparator(i + 1 < count);
    }
}

void MenuTooltip::UpdateLayout() {
    constexpr int Margins = 60;
    float text = _titleLabel->PrintedSize().x;
    for (const StringSelectItemWidget* item : _menuItems)
        text = std::max(text, item->TextWidth());
    // With a minimum of 200, a widest text of 170 gives 230, and one of 100 gives 200.
    const int width = std::max(_minWidth, static_cast<int>(text) + Margins);
    std::vector<engine::ui::Widget*> rows{_titleWidget.Get()};
    for (const StringSelectItemWidget* item : _menuItems)
        rows.push_back(item->Widget());
    int height = 0;
    for (engine::ui::Widget* row : rows) {
        row->SetWidth(width);
        height += row->Height();
    }
    Widget().SetDimensions(width, height);
    UIUtility::WidgetsReposition(rows, Widget(), {0, -1, 0}, 0);
    UIUtility::UpdateAnchors(&Object());
}

void MenuTooltip::Choose(const StringSelectItemWidget& item) {
    const int index = _menuItems.IndexOf(&item);
    // Taken out before Hide, because OnHide clears the field.
    const auto callback = std::exchange(_callback, nullptr);
    Hide();
    if (callback)
        callback(index);
}

void MenuTooltip::OnHide() {
    TooltipBase::OnHide();
    // Closing without a choice drops the callback uncalled, with all that it captured.
    _callback = nullptr;
}
