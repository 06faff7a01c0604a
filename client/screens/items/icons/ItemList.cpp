/*
 * Shows items as a scrolling grid of reused icons and keeps an ordered selection over them.
 * SetItemList filters and sorts its sources into _list and pairs each entry with an icon;
 * OnUpdateLayout gives the icons their cells and sizes, and OnLateFrame scrolls to the item noted
 * in _moveToId by the rows found there. _selectedList, in order of choice, decides what is
 * selected, and UpdateSelectedItems copies that to the flags on the icons. Touches come in through
 * hooks on the icons and end in SelectItemIcon or in the scroll view.
 */
#include "items/icons/ItemList.h"

#include <algorithm>
#include <cmath>

#include "core/KUtility.h"
#include "engine/app/Time.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/ui/DragScrollView.h"
#include "engine/ui/Panel.h"
#include "items/ItemEvaluator.h"
#include "ui/UISound.h"
#include "uikit/scroll/ScrollViewGridBackground.h"

REFLECT_COMPONENT(ItemList, KScrollViewBase,
                  FIELDS(_icon, _background, _selectableCount, _multiIconMode, FixedIconSize), CALLS())

using engine::Vec2;
using engine::Vec3;

namespace {
// Compares by Id and not by pointer, so a selected item is still recognised when a refill brings
// it as another object.
bool Has(const Logic::Item::ItemDataList& items, std::string_view id) {
    return std::ranges::any_of(items, [id](const auto& item) { return item->Id == id; });
}
}

// --- What is in it

void ItemList::SetItemList(std::span<const SetStruct> structs) {
    _list.clear();
    // The icons shown so far are set aside, so that an item which stays keeps its icon and can
    // glide from its old place.
    std::vector<ItemIcon*> before = std::exchange(_icons, {});
    for (const SetStruct& source : structs) {
        if (!source.List)
            continue;
        // Sorting starts here, so each source is ordered within itself and the sources stay in the
        // order given.
        const std::size_t begin = _list.size();
        // Null items are dropped here, which is why the rest of the class reads the items of its
        // icons unchecked.
        for (const ItemPtr& item : *source.List)
            if (item && (!source.Predicate || source.Predicate(*item)))
                _list.push_back(item);
        // The comparer answers below zero when the first goes before the second. Items it holds
        // equal keep the order of their source.
        if (source.Comparer)
            std::stable_sort(_list.begin() + static_cast<std::ptrdiff_t>(begin), _list.end(),
                             [&](const ItemPtr& a, const ItemPtr& b) { return source.Comparer(*a, *b) < 0; });
        for (std::size_t i = begin; i < _list.size(); ++i) {
            const auto known =
                std::ranges::find_if(before, [&](ItemIcon* icon) { return icon->Item()->Id == _list[i]->Id; });
            // The icon is taken out of the iterator before the erase makes that invalid. A matched
            // icon leaves `before` at once, so a second item with the same Id gets an icon of its
            // own, and what remains at the end goes to the pool.
            ItemIcon& icon = known != before.end() ? **known : TakeIcon();
            if (known != before.end())
                before.erase(known);
            _icons.push_back(&icon);
            icon.Set(_list[i]);
            icon.SetMultiMode(_multiIconMode);
            icon.SetIconMode(ItemIcon::Mode::Enabled);
            icon.SetSelected(Has(_selectedList, _list[i]->Id));
            // Runs last so that it can overrule the defaults set above. An icon that it disables
            // also loses its selection below.
            if (source.OnInit)
                source.OnInit(icon);
        }
    }
    for (ItemIcon* icon : before)
        Rest(*icon);
    // Has to wait until all sources are filled, since FindIcon looks through the finished _icons.
    // The update after it gives the remaining items their new numbers.
    std::erase_if(_selectedList, [this](const ItemPtr& item) {
        const ItemIcon* icon = FindIcon(item->Id);
        return !icon || !icon->IsSelectable();
    });
    UpdateSelectedItems(true);
    Reposition(false, true);
    OnChangeItemList();
}

ItemIcon& ItemList::TakeIcon() {
    ItemIcon* icon;
    if (_pool.empty()) {
        icon = KUtility::Instantiate<ItemIcon>(&_icon->Object(), _icon->Object().Parent());
        // Hooks are set only on a new copy; an icon from the pool still has them.
        AddHandlers(*icon);
    } else {
        icon = _pool.back();
        _pool.pop_back();
    }
    icon->Object().SetActive(true);
    return *icon;
}

void ItemList::Rest(ItemIcon& icon) {
    // Deselected before it goes to the pool, so that it does not bring a selection mark to its
    // next item.
    icon.SetSelected(false);
    icon.Object().SetActive(false);
    _pool.push_back(&icon);
}

void ItemList::AddHandlers(ItemIcon& icon) {
    icon.OnItemClick = [this](ItemIcon& clicked) {
        UISound::PlayClick(UISound::ClickType::ButtonDefault);
        SelectItemIcon(clicked, true, true);
    };
    // Runs at press and at release, so each touch decides afresh between selecting and scrolling.
    icon.OnItemTouch = [this](ItemIcon&, bool isDown) {
        _iconDragFlag = _isLongPress = _isMultiSelectDrag = false;
        ScrollView()->Press(isDown);
    };
    icon.OnItemDrag = [this](ItemIcon& dragged, Vec2 delta) { Drag(dragged, delta); };
    icon.OnItemDragOver = [this](ItemIcon& over) {
        if (!_isMultiSelectDrag)
            return;
        UISound::PlayClick(UISound::ClickType::ButtonDefault);
        // This toggles: a drag over an item that is already selected takes it out again.
        SelectItemIcon(over, true, true);
    };
    icon.OnItemLongTouch = [this](ItemIcon& touched) {
        _isLongPress = true;
        OnLongPress(touched.Item());
    };
}

// Sideways, or after a long press, a drag selects; else it scrolls.
void ItemList::Drag(ItemIcon& icon, Vec2 delta) {
    // The first movement of a touch decides for the whole of it. A delta of (5, -3) selects and
    // (3, -5) scrolls, unless a long press came before; with a limit of 1 it scrolls in either
    // case.
    if (!std::exchange(_iconDragFlag, true)) {
        _isMultiSelectDrag = _selectableCount != 1 && (_isLongPress || std::abs(delta.x) > std::abs(delta.y));
        // The icon under the start of the drag is only ever added. Without the test, the toggle
        // would deselect it.
        if (_isMultiSelectDrag && !icon.Selected()) {
            UISound::PlayClick(UISound::ClickType::ButtonDefault);
            SelectItemIcon(icon, true, true);
        }
    }
    if (!_isMultiSelectDrag)
        ScrollView()->Drag(delta);
}

int ItemList::UsableCount() const {
    return static_cast<int>(std::ranges::count_if(_icons, &ItemIcon::IsSelectable));
}

ItemIcon* ItemList::FindIcon(std::string_view id) const {
    const auto found = std::ranges::find_if(_icons, [id](const ItemIcon* icon) { return icon->Item()->Id == id; });
    return found == _icons.end() ? nullptr : *found;
}

ItemIcon* ItemList::FindIcon(const Logic::Item::IItemEvaluator* evaluator) const {
    // Without an evaluator the first icon is the answer.
    const auto found = std::ranges::find_if(
        _icons, [=](const ItemIcon* icon) { return !evaluator || evaluator->Evaluate(icon->Item().get()); });
    return found == _icons.end() ? nullptr : *found;
}

ItemIcon* ItemList::GetFirstSelectableEnabledItemOrNull() const {
    const auto found = std::ranges::find_if(_icons, [](const ItemIcon* icon) {
        return !icon->Selected() && icon->IsSelectable() && !icon->Item()->Locked();
    });
    return found == _icons.end() ? nullptr : *found;
}

// --- What is selected

int ItemList::SelectedIndexOf(std::string_view id) const {
    const auto found = std::ranges::find_if(_selectedList, [id](const ItemPtr& item) { return item->Id == id; });
    return found == _selectedList.end() ? -1 : static_cast<int>(found - _selectedList.begin());
}

void ItemList::SelectItem(std::string_view id, bool sendEvent, bool scrollTo) {
    if (ItemIcon* icon = FindIcon(id))
        SelectItemIcon(*icon, sendEvent, scrollTo);
}

void ItemList::SelectItemIcon(ItemIcon& icon, bool sendEvent, bool scrollTo) {
    const ItemPtr item = icon.Item();
    // Noted even if the item cannot be selected; only a click that deselects clears it again.
    LastClickedItem = item;
    if (icon.IsSelectable() && (!item->IsEquipments || EquipmentsSelectable)) {
        if (const int selected = SelectedIndexOf(item->Id); selected < 0) {
            _selectedList.push_back(item);
            // The new item is at the end and the cut takes from the front, so the oldest choice
            // gives way: with a limit of 1, choosing B after A leaves B.
            CutSelectedItemsExceededLimit(false);
            UpdateSelectedItems(scrollTo);
        } else {
            _selectedList.erase(_selectedList.begin() + selected);
            LastClickedItem = nullptr;
            // The scroll would go to the last item still selected. Where several can be selected,
            // that would move the view away from the item just touched.
            UpdateSelectedItems(scrollTo && !IsMultiSelectMode());
        }
    }
    if (sendEvent)
        OnUpdateSelectItem();
}

void ItemList::CutSelectedItemsExceededLimit(bool removeFromLast) {
    // Signed, so that a selection below the limit gives a negative excess and not a huge one. A
    // negative limit means no limit; 5 selected with a limit of 3 lose 2.
    const auto excess = static_cast<std::ptrdiff_t>(_selectedList.size()) - _selectableCount;
    if (_selectableCount < 0 || excess <= 0)
        return;
    if (removeFromLast)
        _selectedList.erase(_selectedList.end() - excess, _selectedList.end());
    else
        _selectedList.erase(_selectedList.begin(), _selectedList.begin() + excess);
}

template <class Test>
void ItemList::SelectAllThat(Test test) {
    for (ItemIcon* icon : _icons)
        if (icon->IsSelectable() && !Has(_selectedList, icon->Item()->Id) && test(*icon->Item()))
            _selectedList.push_back(icon->Item());
    // Cuts the newest, unlike a click, so that earlier choices survive: with a limit of 3 and one
    // already selected, the first two matches in display order are added.
    CutSelectedItemsExceededLimit(true);
    UpdateSelectedItems(false);
    OnUpdateSelectItem();
}

void ItemList::SelectSimillarItems(std::string_view prototypeId) {
    SelectAllThat([prototypeId](const ItemData& item) { return item.PrototypeId == prototypeId; });
}

void ItemList::SelectAllItems() {
    SelectAllThat([](const ItemData&) { return true; });
}

void ItemList::DeselectSimilarItems(std::string_view prototypeId) {
    std::erase_if(_selectedList, [prototypeId](const ItemPtr& item) { return item->PrototypeId == prototypeId; });
    UpdateSelectedItems(false);
}

void ItemList::DeselectAllItems(bool sendEvent) {
    _selectedList.clear();
    LastClickedItem = nullptr;
    UpdateSelectedItems(false);
    if (sendEvent)
        OnUpdateSelectItem();
}

void ItemList::SetMultiIconMode(ItemIcon::MultiIconMode mode) {
    // Kept for icons that a later SetItemList brings in; those on show are changed at once.
    _multiIconMode = mode;
    for (ItemIcon* icon : _icons)
        icon->SetMultiMode(mode);
}

void ItemList::UpdateSelectedItems(bool isScrollToItem) {
    for (ItemIcon* icon : _icons) {
        const bool isSelected = Has(_selectedList, icon->Item()->Id);
        if (icon->Selected() != isSelected)
            icon->SetSelected(isSelected);
        else if (isSelected)
            icon->RefreshSelector();  // its number may be another
    }
    // Only noted here, because the rows may not be laid out yet. A call without scrolling also
    // drops a request that is still waiting.
    _moveToId = isScrollToItem && !_selectedList.empty() ? _selectedList.back()->Id : std::string();
}

// --- Where they lie

void ItemList::OnUpdateViewSize() {
    const engine::Vec4 region = Panel()->BaseClipRegion();
    // The width is rounded to whole columns, and the cells then stretch to fill it: 5.4 default
    // sizes make 5 columns of 1.08 each. At least one column must remain, as the count is a
    // divisor here and in the layout.
    _columnSize = std::max(1, static_cast<int>(std::nearbyint(region.z / DefaultIconSize)));
    _cellSize = region.z / static_cast<float>(_columnSize);
    // The region holds its centre in x and y and its size in z and w. Since y grows upwards, the
    // top is half a height above the centre and lower rows are subtracted.
    _topLeftPos = {region.x - region.z / 2, region.y + region.w / 2, 0};
    if (_background)
        _background->ResetGrid(Vec2(_cellSize), Vec2(Vector()) * CurrentOffset(),
                               ScrollViewGridBackground::Horizontal::Left, ScrollViewGridBackground::Vertical::Top);
}

Vec3 ItemList::ItemIndextoPosition(Point2 pos) const {
    if (pos.x < 0 || pos.y < 0)
        return _topLeftPos;
    return _topLeftPos + Vec3(static_cast<float>(pos.x) * _cellSize, -static_cast<float>(pos.y) * _cellSize, 0);
}

// Each goes to the first place from the top that has room for it.
void ItemList::Pack() {
    std::vector<std::vector<bool>> taken;  // by row and column
    const auto fits = [&](int x, int y, int width, int height) {
        // Rows past the end of `taken` do not exist yet and so count as free.
        for (int row = y; row < std::min(y + height, static_cast<int>(taken.size())); ++row) {
            const auto& cells = taken[static_cast<std::size_t>(row)];
            if (x == 0 && std::ranges::count(cells, true) == 0)
                continue;  // things wider than the grid have a row of their own
            if (x + width > _columnSize || std::count(cells.begin() + x, cells.begin() + x + width, true) > 0)
                return false;
        }
        return true;
    };
    const auto find = [&](int width, int height) -> Point2 {
        for (int y = 0; y < static_cast<int>(taken.size()); ++y)
            for (int x = 0; x < _columnSize; ++x) {
                // Starts are tried only at column 0 or right behind a taken cell, so no item
                // leaves a gap on its left in its top row.
                const bool isEdge = x == 0 || taken[static_cast<std::size_t>(y)][static_cast<std::size_t>(x - 1)];
                if (isEdge && fits(x, y, width, height))
                    return {x, y};
            }
        return {0, static_cast<int>(taken.size())};
    };
    // Later items may fill gaps higher up. In four columns, a 2x2 lies at (0, 0), a 3x1 finds room
    // only at (0, 2), and a 1x1 after it goes back to (2, 0).
    for (ItemIcon* icon : _icons) {
        const int width = icon->Width(), height = icon->Height();
        icon->Pos = find(width, height);
        const auto below = static_cast<std::size_t>(icon->Pos.y + height);
        if (taken.size() < below)
            taken.resize(below, std::vector<bool>(static_cast<std::size_t>(_columnSize)));
        // Clipped at the last column, because an item wider than the grid would write past the end
        // of the row.
        for (int y = icon->Pos.y; y < icon->Pos.y + height; ++y)
            for (int x = icon->Pos.x; x < std::min(icon->Pos.x + width, _columnSize); ++x)
                taken[static_cast<std::size_t>(y)][static_cast<std::size_t>(x)] = true;
    }
}

float ItemList::OnUpdateLayout(bool) {
    // In the frame in which the list is enabled, icons stand in place at once and do not glide in.
    const bool isInstant = _enabledFrame == engine::Time::Frame;
    if (FixedIconSize)
        for (int i = 0; i < static_cast<int>(_icons.size()); ++i)
            _icons[static_cast<std::size_t>(i)]->Pos = {i % _columnSize, i / _columnSize};
    else
        Pack();
    // Widgets have whole-number sizes, and the scale makes up the rest: a cell of 81.6 gives an
    // edge of 81, and a double width of 162 scaled by 81.6 / 81 shows as 163.2. The minimum of 1
    // keeps the division valid.
    const int edge = std::max(static_cast<int>(_cellSize), 1);
    _rowCount = 0;
    for (ItemIcon* icon : _icons) {
        const int width = FixedIconSize ? 1 : icon->Width(), height = FixedIconSize ? 1 : icon->Height();
        icon->SetWidgetSize(width * edge, height * edge, _cellSize / static_cast<float>(edge));
        icon->SetPosition(ItemIndextoPosition(icon->Pos), isInstant);
        // The maximum is needed because the last icon may lie in a gap above the others.
        _rowCount = std::max(_rowCount, icon->Pos.y + height);
    }
    return static_cast<float>(_rowCount) * _cellSize;
}

void ItemList::OnEnable() {
    // Noted before the base class runs, so that a layout made during its OnEnable is instant too.
    _enabledFrame = engine::Time::Frame;
    KScrollViewBase::OnEnable();
}

void ItemList::OnDisable() {
    KScrollViewBase::OnDisable();
    // Closing the list counts everything in it as seen, not only what was selected.
    for (const ItemPtr& item : _list)
        item->IsNew = false;
    _selectedList.clear();
}

void ItemList::OnFrame() {
    for (ItemIcon* icon : _icons)
        icon->UpdateTick();
}

void ItemList::OnLateFrame() {
    // The request is used up even if no icon has that Id, so it is not tried again in the next
    // frame.
    const ItemIcon* icon = _moveToId.empty() ? nullptr : FindIcon(std::exchange(_moveToId, {}));
    if (!icon)
        return;
    const int height = FixedIconSize ? 1 : icon->Height();
    const float top = _cellSize * static_cast<float>(icon->Pos.y);
    // The offset at which the item's last row just touches the lower edge of the view. With cells
    // of 100, an item one cell high in row 7 and a view of 500, top is 700 and bottom 300: offsets
    // from 300 to 700 stay, smaller ones move to 300 and larger ones to 700.
    const float bottom = _cellSize * static_cast<float>(icon->Pos.y + height) - ViewLength();
    const bool isInstant = _enabledFrame == engine::Time::Frame;
    if (top < CurrentOffset())
        MoveTo(top, isInstant);
    else if (bottom > CurrentOffset())
        MoveTo(bottom, isInstant);
}
