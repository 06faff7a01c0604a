/*
 * Shows the products of a market page as a table that can be filtered, sorted by its column heads
 * and selected from. Set hands over the Commodities, whose Goods UpdateList filters into the view.
 * A click on a head goes up to the list, which saves the order, writes it into the request and
 * loads again, so the sorting is not done here. Init has to come first, because it creates
 * _commodityView and collects the heads. Products are matched by Id throughout, not by pointer.
 */
#include "market/CommodityList.h"

#include <algorithm>

#include "core/Preferences.h"
#include "core/VectorExtensions.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/text/Concat.h"
#include "engine/ui/Label.h"
#include "engine/ui/Panel.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/Tweens.h"
#include "market/MarketSystem.h"
#include "text/T.h"
#include "ui/UIManager.h"
#include "ui/UIUtility.h"
#include "uikit/AnimationWidget.h"
#include "uikit/PresetColor.h"
#include "uikit/RectLayout.h"

using engine::Concat;
using L10N::T;
using Shared::Market::ProductSortField;

namespace UI::Market {

REFLECT_COMPONENT(CommoditySelectableColumn, engine::Component, FIELDS(_label, _upSprite, _downSprite, _sortType),
                  CALLS())
REFLECT_COMPONENT(CommodityList, engine::Component,
                  FIELDS(_headerLayout, _onlyLandscape, _commodityList, _noData, _resultGuide, _loadingIcon,
                         _historyColumn, _receiveColumn, _prefKey),
                  CALLS())

// --- Heads of columns

void CommoditySelectableColumn::OnCreate() {
    UpdateColor();
    UpdateLayout();
}

void CommoditySelectableColumn::OnClick() {
    if (!_clickEnabled)
        return;
    UISound::PlayClick(UISound::ClickType::ButtonMedium);
    // The head does not change its own state. The list does that, since it may refuse the click
    // and has to reset the other heads.
    Clicked(_sortType);
}

void CommoditySelectableColumn::SetState(State state) {
    _state = state;
    UpdateColor();
}

void CommoditySelectableColumn::SetText(std::string_view text) {
    _label->SetText(text);
    UpdateLayout();
}

// The state is kept while the arrows are hidden, so the head shows it again once it is enabled.
void CommoditySelectableColumn::SetClickEnabled(bool isEnabled) {
    _clickEnabled = isEnabled;
    _upSprite->Object().SetActive(isEnabled);
    _downSprite->Object().SetActive(isEnabled);
    UpdateColor();
}

void CommoditySelectableColumn::UpdateLayout() {
    constexpr float Gap = 10;
    for (const auto& arrow : {_upSprite, _downSprite}) {
        // Puts both arrows just right of the text, taken as centred on 0: a text 80 wide gives x =
        // 80 / 2 + 10 = 50. This depends on the printed width, so SetText has to call it again.
        arrow->Place().SetLocalPosition(
            Utils::Extensions::WithX(arrow->Place().LocalPosition(), _label->PrintedSize().x / 2 + Gap));
    }
}

void CommoditySelectableColumn::UpdateColor() {
    const auto colorOf = [](bool isLit) { return isLit ? PresetColor::UIYellow : PresetColor::MarketColumnColor; };
    // A head that cannot be clicked never has a lit label, whatever its state. The arrows need no
    // such test, as they are hidden then.
    _label->SetColor(colorOf(_clickEnabled && _state != State::None));
    _upSprite->SetColor(colorOf(_state == State::Ascending));
    _downSprite->SetColor(colorOf(_state == State::Descending));
}

// --- The table

void CommodityList::Init() {
    // A second call would connect the click and drag handlers twice.
    if (std::exchange(_isInit, true))
        return;
    InitSelectableColumns();
    _commodityView = &_commodityList->Initialize<CommodityPtr, CommodityNode>(
        [this](CommodityNode& node, const CommodityPtr& commodity) {
            node.Set(commodity, _productType);
            node.SetSelected(_selected && _selected->Id == commodity->Id);
        },
        [this](CommodityNode& node) { node.Clicked.Add(*this, [this, &node] { OnClickCommodityNode(node); }); });
    // Dragging past the end asks for more with Get(false), while a change of order uses Get(true).
    _commodityList->DragFinishedOnLast.Add(*this, [this] {
        if (_commodities)
            _commodities->Get(false);
    });
    UIManager::AddOnScreenResized(*this, [this] { UpdateItemsActivate(); });
}

void CommodityList::UpdateItemsActivate() {
    for (const auto& part : _onlyLandscape)
        part->SetActive(!UIManager::IsPortrait);
    UIUtility::UpdateAnchors(&Object());  // the heads have to know their room
    if (_headerLayout)
        _headerLayout->UpdateLayout();
    // The layout may have moved the heads, so what is anchored to them has to be brought into line
    // again.
    UIUtility::UpdateAnchors(&Object());
}

void CommodityList::OnDisable() {
    // This can run before Init, when there is no view yet to clear.
    if (!_commodityView || !_commodityList)
        return;
    OnSelectCommodity(nullptr);
    _commodityList->ResetPosition();
}

void CommodityList::Set(Commodities& commodities) {
    // Only the address is kept: the Commodities must outlive their use here, until another Set.
    _commodities = &commodities;
    // The list is drawn only once the favourites are there. By then this component may be gone, or
    // Set may have been called again, in which case the latest Commodities are shown.
    MarketSystem::Instance().GetFavoriteProduct([self = engine::Ref(this)] {
        if (!self)
            return;
        self->UpdateList();
        self->UpdateSortCondition();
    });
}

void CommodityList::SetFilter(std::function<bool(const Logic::Market::Commodity&)> filter) {
    // An empty function lets every product through. Only goods already loaded are filtered; no
    // request goes out.
    _filterFunc = std::move(filter);
    UpdateList();
}

void CommodityList::SetLoading() {
    OnSelectCommodity(nullptr);
    // A duration of 0 hides the old rows at once. UpdateList fades them in again.
    engine::ui::TweenAlpha::Begin(_commodityList->Object(), 0, 0);
    if (_noData)
        _noData->SetAlpha(0, false);
    if (!_loadingIcon)
        return;
    // Starts from 0, so that the icon comes up from nothing whatever alpha it was left with.
    _loadingIcon->SetAlpha(0, false);
    _loadingIcon->Object().SetActive(true);
    _loadingIcon->SetAlpha(1);
}

void CommodityList::UpdateList() {
    constexpr float FadeTime = 0.2f;
    std::vector<CommodityPtr> shown;
    if (_commodities)
        std::ranges::copy_if(_commodities->Goods, std::back_inserter(shown), [this](const CommodityPtr& commodity) {
            // Products without an item are left out even when there is no filter.
            return commodity->GetItem() && (!_filterFunc || _filterFunc(*commodity));
        });
    const bool isEmpty = shown.empty();
    _commodityView->SetList(std::move(shown));
    OnSelectCommodity(_selected);
    engine::ui::TweenAlpha::Begin(_commodityList->Object(), FadeTime, 1);
    if (_noData) {
        _noData->Object().SetActive(isEmpty);
        _noData->SetAlpha(isEmpty ? 1 : 0, false);
    }
    if (_loadingIcon)
        _loadingIcon->SetAlpha(0);
    _commodityList->Reposition(false, true);
    // Comes after SetList and Reposition, because the guide is placed by the offset and size of
    // the last row.
    UpdateResultGuide();
}

void CommodityList::UpdateCommodity(const CommodityPtr& commodity) {
    // Goes through the nodes, not the goods. A node may hold no product, hence the test of Data().
    for (CommodityNode* node : _commodityView->List())
        if (node->Data() && node->Data()->Id == commodity->Id)
            node->Set(commodity, _productType);
}

void CommodityList::PaymentReceived(const std::string& productId) {
    using enum Shared::Market::ProductState;
    if (_commodities)
        for (const CommodityPtr& commodity : _commodities->Goods)
            if ((productId.empty() || commodity->Id == productId) && commodity->State == PaymentPending)
                commodity->State = PaymentReceived;
    for (CommodityNode* node : _commodityView->List())
        if (node->Data() && (productId.empty() || node->Data()->Id == productId))
            node->SetIsPaymentPending(false);
}

void CommodityList::UpdateResultGuide() {
    if (!_resultGuide)
        return;
    constexpr float Below = 60;
    // Counts what is shown after the filter. As long as the request has more to give, the guide
    // invites to pull up, even if the list is empty.
    const int count = _commodityView->Count();
    const bool isAll = _commodities && _commodities->Request.NoMore;
    _resultGuide->SetText(!isAll      ? T::_("위로 밀어서 상품 더 찾기")
                          : count > 0 ? T::_("더 이상 등록된 상품이 없습니다.")
                                      : T::_("등록된 상품이 없습니다."));
    const engine::ui::Panel& panel = *_commodityList->Panel();
    const float top = panel.LocalRect().Top() - panel.ClipOffset().y;
    // Distance from the top. With a last row at 400 that is 100 high, the guide stands at 400 +
    // 100 + 60 = 560; in an empty list, at half the view's length. It is subtracted from `top`
    // below, as y grows upwards.
    const float end = count > 0
                          ? _commodityList->GetNodeOffset(count - 1) + _commodityList->GetNodeSize(count - 1) + Below
                          : _commodityList->ViewLength() / 2;
    _resultGuide->Place().SetLocalPosition({panel.LocalRect().Center().x, top - end, 0});
    _resultGuide->Object().SetActive(true);
}

// --- The selection

void CommodityList::OnSelectCommodity(const CommodityPtr& commodity) {
    const auto idOf = [](const CommodityPtr& shown) { return shown ? shown->Id : std::string(); };
    const CommodityPtr previous = std::exchange(_selected, nullptr);
    const auto& items = _commodityView->Items();
    // Looks among the items shown, so a product that the filter has taken out cannot be selected.
    const auto found =
        std::ranges::find_if(items, [&](const CommodityPtr& item) { return commodity && item->Id == commodity->Id; });
    if (found != items.end())
        _selected = *found;
    const std::string id = idOf(_selected);
    for (CommodityNode* node : _commodityView->List())
        node->SetSelected(node->Data() && node->Data()->Id == id);
    // The signal and the scrolling happen only when the Id changes. No selection counts as an
    // empty Id, so clearing twice signals once.
    if (id == idOf(previous))
        return;
    CommoditySelected(_selected);
    if (_selected)
        _commodityList->MoveToVisibleArea(static_cast<int>(found - items.begin()), false);
}

void CommodityList::OnClickCommodityNode(const CommodityNode& node) {
    // A click on the selected row clears the selection.
    OnSelectCommodity(node.Selected() ? nullptr : node.Data());
}

// --- Sorting

namespace {
// Fields that can stand in for one another when a list lacks the column of the other. Their order
// here is the order of preference.
constexpr ProductSortField SortFieldsByTime[] = {ProductSortField::RegisteredAt, ProductSortField::ExpiresAt,
                                                 ProductSortField::PurchasedAt};
constexpr std::string_view SortStateKey = "MarketSort_State_", SortFieldKey = "MarketSort_Field_";
}

void CommodityList::InitSelectableColumns() {
    // _prefKey is part of the key, so lists with different keys remember their order separately.
    const auto state = static_cast<State>(Preferences::GetInt(Concat(SortStateKey, _prefKey)));
    const auto field = static_cast<ProductSortField>(
        Preferences::GetInt(Concat(SortFieldKey, _prefKey), Preferences::Level::Device, -1));
    // Anything but Descending becomes Ascending, so the saved state is never None and the sorted
    // column always has a direction.
    _savedSortState = state == State::Descending ? state : State::Ascending;
    _savedSortField = field == ProductSortField::Invalid ? ProductSortField::Price : field;
    _selectableColumns = Object().GetAllInChildren<CommoditySelectableColumn>(true);
    // Inactive children are collected too, since a parent may be hidden for now. Only heads that
    // are switched off themselves are dropped. This happens once, so heads switched on later are
    // not included.
    std::erase_if(_selectableColumns,
                  [](const CommoditySelectableColumn* column) { return !column->Object().OwnActive(); });
    for (CommoditySelectableColumn* column : _selectableColumns)
        column->Clicked.Add(*this, &CommodityList::SelectableColumns_Clicked);
    RefreshSelectableColumns();
}

// A list may not have the column by which the one before was sorted.
ProductSortField CommodityList::GetAcceptableSortField(ProductSortField previous) const {
    const auto isAvailable = [this](ProductSortField field) {
        return std::ranges::count(_selectableColumns, field, &CommoditySelectableColumn::SortType) > 0;
    };
    if (isAvailable(previous))
        return previous;
    // If the order was by PurchasedAt and the list has only ExpiresAt of these columns,
    // RegisteredAt is tried first and fails, then ExpiresAt is taken. Price is the last resort,
    // and is returned without checking for its column.
    if (std::ranges::count(SortFieldsByTime, previous) > 0)
        for (const ProductSortField field : SortFieldsByTime)
            if (isAvailable(field))
                return field;
    return ProductSortField::Price;
}

void CommodityList::SaveSort(State state, ProductSortField field) {
    _savedSortState = state;
    _savedSortField = field;
    Preferences::SetInt(Concat(SortStateKey, _prefKey), static_cast<int>(state));
    Preferences::SetInt(Concat(SortFieldKey, _prefKey), static_cast<int>(field));
    // Brings the new order into the request, so that the next Get uses it. Nothing is loaded here.
    UpdateSortCondition();
}

void CommodityList::UpdateSortCondition() {
    // Before Set there is no request to write to. Set calls this again once the favourites are
    // there.
    if (_commodities)
        _commodities->Request.Condition = GetSortCondition();
}

void CommodityList::RefreshSelectableColumns() {
    const ProductSortField field = GetAcceptableSortField(_savedSortField);
    // The replacement is saved too, with the direction unchanged, so that request, preferences and
    // heads agree.
    if (field != _savedSortField)
        SaveSort(_savedSortState, field);
    for (CommoditySelectableColumn* column : _selectableColumns)
        column->SetState(column->SortType() == field ? _savedSortState : State::None);
}

void CommodityList::SelectableColumns_Clicked(ProductSortField sortType) {
    // No new order is taken while a request is running, or when there is nothing to sort.
    if (!_commodities || _commodities->Goods.empty() || _commodities->Request.IsLoading)
        return;
    for (CommoditySelectableColumn* column : _selectableColumns)
        if (column->SortType() == sortType) {
            column->NextState();
            SaveSort(column->GetState(), sortType);
        } else {
            // Forgets the old direction, so that a later click on this head does not go on from
            // it.
            column->SetState(State::None);
        }
    // Comes after SaveSort, which has put the new order into the request.
    _commodities->Get(true);
}

void CommodityList::SetProductType(ProductType type) {
    _productType = type;
    // Has to come before RefreshSelectableColumns: it changes the field of the history column, and
    // with it the fields by which this list can be sorted.
    SetHistoryColumn(type);
    if (_receiveColumn)
        _receiveColumn->SetActive(type == ProductType::Sold);
    for (CommoditySelectableColumn* column : _selectableColumns)
        column->SetClickEnabled(type != ProductType::Favorites);
    RefreshSelectableColumns();
    // Last, because columns have been shown, hidden or renamed above and the heads need a new
    // layout.
    UpdateItemsActivate();
}

void CommodityList::SetHistoryColumn(ProductType type) {
    if (!_historyColumn)
        return;
    const bool isTrade = type == ProductType::Sold || type == ProductType::Purchased;
    _historyColumn->SetText(type == ProductType::Expired     ? T::_("수령기한")
                            : type == ProductType::Sold      ? T::_("판매시간")
                            : type == ProductType::Purchased ? T::_("구매시간")
                                                             : T::_("남은시간"));
    // Going from Sold to Expired changes this column from PurchasedAt to ExpiresAt. If the list
    // was sorted by it, GetAcceptableSortField then looks for another time field, so that the
    // order does not fall back to Price.
    _historyColumn->SetSortType(isTrade ? ProductSortField::PurchasedAt : ProductSortField::ExpiresAt);
}
}
