/*
 * Shows market products as rows under tappable column heads and keeps the sort order that goes
 * with each search. The heads report a ProductSortField through Clicked, while the list holds the
 * saved field and direction and hands them out through GetSortCondition. Products come from the
 * Commodities object given to Set, and the picked one is kept in _selected and announced by
 * CommoditySelected. CommodityListWidget calls Init before it sets the padding and the filter or
 * reads the sort condition.
 */
#pragma once

#include <functional>
#include <string>
#include <vector>

#include "market/Commodities.h"
#include "market/CommodityNode.h"
#include "uikit/scroll/KInfiniteScrollView.h"

namespace engine::ui {
class Label;
class Sprite;
}
class AnimationWidget;
class RectLayoutComponent;

namespace UI::Market {

// The head of a column. A tap sorts by it, and another one the other way round.
class CommoditySelectableColumn : public engine::Component, public engine::ui::TouchHandler {
public:
    using ProductSortField = Shared::Market::ProductSortField;
    // None is where a head starts; NextState never goes back to it.
    enum class State { None, Ascending, Descending };

    engine::Signal<ProductSortField> Clicked;

    ProductSortField SortType() const { return _sortType; }
    void SetSortType(ProductSortField type) { _sortType = type; }
    State GetState() const { return _state; }
    void SetState(State state);
    // None and Descending lead to Ascending, and Ascending leads to Descending, so three calls
    // from None give Ascending, Descending, Ascending. Only a direct SetState can bring None back.
    void NextState() { SetState(_state == State::Ascending ? State::Descending : State::Ascending); }
    void SetText(std::string_view text);
    void SetClickEnabled(bool isEnabled);

    void OnCreate() override;
    void OnClick() override;

    REFLECTED_COMPONENT(CommoditySelectableColumn)

private:
    void UpdateLayout();
    void UpdateColor();

    engine::Ref<engine::ui::Label> _label;
    engine::Ref<engine::ui::Sprite> _upSprite;
    engine::Ref<engine::ui::Sprite> _downSprite;
    ProductSortField _sortType = ProductSortField::Price;
    State _state = State::None;
    bool _clickEnabled = true;
};

// A table of products. The server sorts it and sends it a page at a time: whoever pulls at its end gets more. It
// remembers how the player sorts it.
class CommodityList : public engine::Component {
public:
    using Commodities = Logic::Market::Commodities;
    using CommodityPtr = Logic::Market::CommodityPtr;
    using ProductType = Logic::Market::ProductType;
    using ProductSortField = Shared::Market::ProductSortField;
    using State = CommoditySelectableColumn::State;

    engine::Signal<const CommodityPtr&> CommoditySelected;  // null for none

    void Init();
    void Set(Commodities& commodities);
    void SetFilter(std::function<bool(const Logic::Market::Commodity&)> filter);
    void SetLoading();
    void UpdateItemsActivate();  // the heads follow its width and the device
    void SetProductType(ProductType type);
    // Forwards to the scroll view, so _commodityList must be bound by then. The owner passes the
    // height of its bottom bar to let the last rows scroll clear of it.
    void SetScrollEndPadding(int padding) { _commodityList->SetEndPadding(padding); }
    void UpdateList();
    void UpdateCommodity(const CommodityPtr& commodity);
    void PaymentReceived(const std::string& productId);  // empty for all
    void ResetPosition() { _commodityList->ResetPosition(); }
    // The second value is true for Ascending alone, so None would ask for the same order as
    // Descending. The member defaults give Price, ascending.
    Messages::SortCondition GetSortCondition() const { return {_savedSortField, _savedSortState == State::Ascending}; }
    // Refers to the member, so it follows the selection. Copy the pointer to hold on to one
    // product, as the buying dialog does.
    const CommodityPtr& Selected() const { return _selected; }
    engine::ui::Widget* Widget() const { return Object().Get<engine::ui::Widget>(); }

    void OnDisable() override;

    REFLECTED_COMPONENT(CommodityList)

private:
    void OnSelectCommodity(const CommodityPtr& commodity);
    void OnClickCommodityNode(const CommodityNode& node);
    void UpdateResultGuide();

    void InitSelectableColumns();
    void SelectableColumns_Clicked(ProductSortField sortType);
    void SetHistoryColumn(ProductType type);
    ProductSortField GetAcceptableSortField(ProductSortField previous) const;
    void RefreshSelectableColumns();
    void SaveSort(State state, ProductSortField field);
    void UpdateSortCondition();

    engine::Ref<RectLayoutComponent> _headerLayout;
    std::vector<engine::Ref<engine::SceneObject>> _onlyLandscape;
    engine::Ref<KInfiniteScrollView> _commodityList;
    engine::Ref<AnimationWidget> _noData;
    engine::Ref<engine::ui::Label> _resultGuide;
    engine::Ref<AnimationWidget> _loadingIcon;
    engine::Ref<CommoditySelectableColumn> _historyColumn;
    engine::Ref<engine::SceneObject> _receiveColumn;
    std::string _prefKey;

    std::function<bool(const Logic::Market::Commodity&)> _filterFunc;
    engine::Ref<Commodities> _commodities;
    KInfiniteScrollView::View<CommodityPtr, CommodityNode>* _commodityView = nullptr;
    ProductType _productType = ProductType::Searched;
    std::vector<CommoditySelectableColumn*> _selectableColumns;
    State _savedSortState = State::Ascending;
    ProductSortField _savedSortField = ProductSortField::Price;
    CommodityPtr _selected;
    bool _isInit = false;
};
}
