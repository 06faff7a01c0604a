/*
 * Shows texts as a column that grows down or up, and hands the index of the tapped one to a
 * callback. Set stores the input, FillData puts it into pooled items, and UpdateLayout sizes and
 * stacks them. AlignItem, SetItemColor and SetItemBold work on those items, so they come after
 * filling. The items' signals lead taps to Choose and drags to OnDrag.
 */
#include "uikit/popups/StringSelector.h"

#include <algorithm>

#include "engine/objects/ReflectComponent.h"
#include "engine/ui/Label.h"
#include "ui/UIManager.h"
#include "ui/UIUtility.h"

REFLECT_COMPONENT(StringSelectItemWidget, engine::Component, FIELDS(_label, _separator), CALLS())
REFLECT_COMPONENT(StringSelector, TooltipBase, FIELDS(_item, _verticalPadding), CALLS())

using engine::Vec3;

void StringSelectItemWidget::SetText(const std::string& text) {
    UIUtility::SetLabelText(_label, text);
    // Items are reused, so the look that an earlier text was given is cleared here. Colors and
    // bold set before FillData are lost.
    SetColor({1, 1, 1, 1});
    SetBold(false);
}
void StringSelectItemWidget::SetColor(const engine::Color& color) {
    if (_label)
        _label->SetColor(color);
}
void StringSelectItemWidget::SetBold(bool isBold) {
    if (_label)
        _label->SetStyle(isBold ? engine::ui::FontStyle::Bold : engine::ui::FontStyle::Normal);
}
void StringSelectItemWidget::EnableSeparator(bool isShown) {
    if (_separator)
        _separator->SetActive(isShown);
}
float StringSelectItemWidget::TextWidth() const {
    return _label ? _label->PrintedSize().x : 0;
}
engine::ui::Widget* StringSelectItemWidget::Widget() const {
    return Object().Get<engine::ui::Widget>();
}

void StringSelector::OnAwake() {
    SoundType = UISound::GroupType::NoSound;
    _list.SetBase(_item);
    _list.Init([this](StringSelectItemWidget& item) {
        item.Clicked.Add(*this, &StringSelector::Choose);
        item.Draged.Add(*this, [this](engine::Vec2 delta) { OnDrag(delta); });
    });
}

void StringSelector::Set(std::vector<std::string> items, std::function<void(int)> onSelected, bool isDown) {
    _items = std::move(items);
    _onSelected = std::move(onSelected);
    _isDown = isDown;
    // Each Set locks dragging again, so SetDragLock(false) has to follow it.
    _dragLock = true;
}

void StringSelector::FillData() {
    const int count = static_cast<int>(_items.size());
    _list.Set(count);
    for (int i = 0; i < count; ++i) {
        _list[i]->SetText(_items[static_cast<std::size_t>(i)]);
        // A rising list has entry 0 at the bottom. Either way it is the topmost entry that goes
        // without.
        _list[i]->EnableSeparator(_isDown ? i > 0 : i + 1 < count);
    }
}

void StringSelector::UpdateLayout() {
    int width = MinWidth;
    for (const StringSelectItemWidget* item : _list)
        width = std::max(width, static_cast<int>(item->TextWidth()) + 30);
    Widget().SetPivot(_isDown ? engine::ui::Pivot::Top : engine::ui::Pivot::Bottom);
    std::vector<engine::ui::Widget*> entries;
    for (const StringSelectItemWidget* item : _list) {
        item->Widget()->SetWidth(width);
        entries.push_back(item->Widget());
    }
    const float length = UIUtility::WidgetsReposition(entries, Vec3(0), Vec3(0, _isDown ? -1 : 1, 0), _verticalPadding);
    Widget().SetDimensions(width, static_cast<int>(length));
    UIUtility::UpdateAnchors(&Object());
}

void StringSelector::AlignItem(int index) {
    if (_list.Count() == 0)
        return;
    const auto size = Widget().LocalSize();
    // The entry's middle as a share of the list: entry 1 of 4 lies at 0.375, which in a list 200
    // high is 75 below the top, or 125 when the list rises.
    const float share = (static_cast<float>(index) + 0.5f) / static_cast<float>(_list.Count());
    const float above = size.y * (_isDown ? share : 1 - share);
    const Vec3 parent = UIUtility::ToRootPosition(*Object().Parent(), Vec3(0));
    const float middle = UIUtility::GetPosition(Widget(), engine::Vec2(0.5f)).x;
    float top = TargetPos.y + above;
    constexpr float Margin = 16;
    const auto half = static_cast<float>(UIManager::ScreenHeight()) / 2;
    // On a screen 1000 high, a list of 300 may have its top from -184 to 484. A list too long for
    // both margins would turn the limits around, which std::clamp does not allow.
    const float highest = half - Margin, lowest = size.y - half + Margin;
    if (lowest <= highest)  // it can be seen whole
        top = std::clamp(top, lowest, highest);
    // The top was worked out in root coordinates, so the parent's height there comes off again.
    UIUtility::SetPosition(Widget(), {middle, top - parent.y, 0}, engine::Vec2(0.5f, 1));
    UpdateArrowPosition(TargetPos);
}

// A list that may be longer than the screen turns like a wheel: past what was touched, from its first line to its last.
void StringSelector::OnDrag(engine::Vec2 delta) {
    if (!DragLock() && _list.Count() > 0) {
        const float height = Widget().LocalSize().y;
        // From the list's middle to the middle of its first or last entry: 150 for four entries in
        // a height of 400.
        const float reach = (height - height / static_cast<float>(_list.Count())) / 2;
        const float parent = UIUtility::ToRootPosition(*Object().Parent(), Vec3(0)).y;
        const float middle = UIUtility::GetPosition(Widget(), engine::Vec2(0.5f)).y + parent - TargetPos.y;
        // Only the part of the drag that stays within reach is passed on: with a reach of 150 and
        // the middle at 140, a drag of 30 becomes 10. Sideways movement is dropped.
        delta = {0, std::clamp(middle + delta.y, -reach, reach) - middle};
    }
    TooltipBase::OnDrag(delta);
}

void StringSelector::SetItemColor(int index, const engine::Color& color) {
    if (index >= 0 && index < _list.Count())
        _list[index]->SetColor(color);
}
void StringSelector::SetItemBold(int index, bool isBold) {
    if (index >= 0 && index < _list.Count())
        _list[index]->SetBold(isBold);
}

void StringSelector::Choose(const StringSelectItemWidget& item) {
    const int index = _list.IndexOf(&item);
    // Taken out before Hide, as in MenuTooltip, but here OnHide leaves the callback alone; this
    // keeps it from being called twice.
    const auto onSelected = std::exchange(_onSelected, nullptr);
    Hide();
    if (onSelected)
        onSelected(index);
}

void StringSelector::OnHide() {
    TooltipBase::OnHide();
    // Width and drag lock are settings of one showing and go back to their defaults.
    MinWidth = 0;
    _dragLock = true;
}
