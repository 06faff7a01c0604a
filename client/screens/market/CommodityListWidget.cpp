/*
 * Runs the buying side of the market as two pages in one scroll view, categories and found
 * products, with a search form and a bottom bar around them. _searchOption describes what is
 * wanted, and SearchCommodities turns it into a request; _commodities answers through signals that
 * refill the list while the widget is open. The selected product goes on to the bottom bar, whose
 * signals lead to a purchase or a new search. Init must run before any Open, since it connects the
 * parts.
 */
#include "market/CommodityListWidget.h"

#include "engine/objects/ReflectComponent.h"
#include "engine/ui/DragScrollView.h"
#include "engine/ui/Panel.h"
#include "items/TagFilter.h"
#include "market/CommodityList.h"
#include "market/CommodityListBottomBar.h"
#include "market/MarketCategories.h"
#include "market/MarketSearchWidget.h"
#include "market/SearchInfoWidget.h"
#include "text/T.h"
#include "ui/UIManager.h"
#include "ui/UIUtility.h"
#include "uikit/MessageBox.h"
#include "uikit/RectLayout.h"
#include "uikit/SelectableButton.h"
#include "uikit/scroll/KScrollView.h"

using L10N::T;
using Logic::Item::SingularTagFilter;
using Logic::Market::Commodity;
using Logic::Market::CommodityPtr;
using Logic::Market::ProductType;

namespace UI::Market {

REFLECT_COMPONENT(CommodityListWidget, AnimationWidget,
                  FIELDS(_parent, _categoriesWidget, _subCategoriesWidget, _commodityList, _bottomBar, _searchWidget,
                         _mainScrollView, _searchInfo, _reSearchButton),
                  CALLS())

namespace {
// The values index _mainScrollView->Widgets, so they must match the order of the pages there.
enum Page { CategoryPage, CommoditiesPage };
constexpr float FadeInDelay = 0.2f;
}

void CommodityListWidget::Init() {
    _commodities.SearchOption = &_searchOption;
    _commodities.OnRequestGoodsList.Add(*this, [this](bool reset) {
        // Only a request with reset set shows the loading state; one for a further page leaves the
        // rows alone.
        if (reset && _isOpened)
            _commodityList->SetLoading();
    });
    _commodities.GoodsListUpdated.Add(*this, [this] {
        if (_isOpened)
            _commodityList->Set(_commodities);
    });
    _categoriesWidget->MainCategorySelected.Add(*this, &CommodityListWidget::OnMainCategory);
    _categoriesWidget->SearchSelected.Add(*this, [this] {
        _searchOption.Clear();
        OpenSearch();
        Refersh();
    });
    _subCategoriesWidget->SubCategorySelected.Add(*this, &CommodityListWidget::OnSubCategory);
    _reSearchButton->Clicked.Add(*this, &CommodityListWidget::OpenSearch);
    _searchInfo->SearchClicked.Add(*this, [this] { SearchCommodities(false); });
    _searchWidget->SearchClicked.Add(*this, [this] { SearchCommodities(false); });
    _searchWidget->Enabled.Add(*this, [this](bool isEnabled) { _parent->SetAlpha(isEnabled ? 0.0f : 1.0f); });
    _commodityList->Init();
    _commodityList->SetScrollEndPadding(_bottomBar->Object().Get<engine::ui::Widget>()->Height());
    // Reads _searchOption when it is called, so the filter set here once follows each later
    // search.
    _commodityList->SetFilter([this](const Commodity& commodity) {
        return commodity.State == Shared::Market::ProductState::Registered &&
               _searchOption.Filter(commodity.GetItem()->Name);
    });
    _commodityList->CommoditySelected.Add(*this, [this](const CommodityPtr& commodity) {
        _bottomBar->Show(commodity, [this](const CommodityPtr& changed) { _commodityList->UpdateCommodity(changed); });
    });
    _bottomBar->BuyButtonClicked.Add(*this, &CommodityListWidget::OnBuyCommodity);
    _bottomBar->PrototypeSearchClicked.Add(*this, &CommodityListWidget::OnPrototypeSearch);
    _commodities.Request.Condition = _commodityList->GetSortCondition();
    Object().Get<engine::ui::Widget>()->Changed.Add(*this,
                                                    [this](const engine::ui::Widget* widget) { OnChanged(*widget); });
}

// --- Opening and closing

void CommodityListWidget::_Open(bool instant) {
    _isOpened = true;
    Object().SetActive(true);
    Delay = instant ? 0 : FadeInDelay;
    SetAlpha(1, !instant);
    FitPages();
}

void CommodityListWidget::Open(bool instant) {
    // Read before _Open sets the flag: a widget that was closed appears directly on the
    // categories, one already open scrolls to them.
    const bool wasOpened = _isOpened;
    _searchOption.Clear();
    _Open(instant);
    ShowPage(CategoryPage, !wasOpened);
}

void CommodityListWidget::Open(const std::string& prototype, bool instant) {
    Open(prototype, 0, {}, instant);
}

void CommodityListWidget::Open(const std::string& prototype, int prototypeLevel, const std::string& itemTag,
                               bool instant) {
    _searchOption.Clear();
    _searchOption.Prototype = prototype;
    // A minimum level counts only together with a prototype: an empty prototype with level 5 adds
    // no level limit.
    if (!prototype.empty() && prototypeLevel > 0)
        _searchOption.Level.Min = prototypeLevel;
    if (!itemTag.empty())
        _searchOption.Tags.Add(std::make_shared<SingularTagFilter>(itemTag, 1));
    _Open(instant);
    SearchCommodities(instant);
}

void CommodityListWidget::Open(const OrTagFilter& tagFilter, const OrTagFilter& material, int level, bool instant) {
    _searchOption.Tags.Clear();
    _searchOption.Tags.Add(std::make_shared<OrTagFilter>(tagFilter));
    _searchOption.Materials.Clear();
    _searchOption.Materials.Add(std::make_shared<OrTagFilter>(material));
    if (level > 1)
        _searchOption.Level.Min = level;
    _Open(instant);
    SearchCommodities(instant);
}

void CommodityListWidget::Close(bool instant) {
    _isOpened = false;
    // Clears the delay left by an animated Open, so that fading out doesn't wait for it.
    Delay = 0;
    SetAlpha(0, !instant);
}

// Undoes one layer per call: the search form, then the products page, then the widget itself. It
// returns true when the widget closes or was closed already, and false while it stays open.
bool CommodityListWidget::Back() {
    if (!_isOpened)
        return true;
    if (_searchWidget->IsOpen()) {
        _searchWidget->Close();
        return false;
    }
    if (_currentPageIndex == CommoditiesPage) {
        ShowPage(CategoryPage, false);
        return false;
    }
    Close(false);
    return true;
}

// --- Pages

// Where there is room, the shelf that a buyer has chosen stays beside its products.
void CommodityListWidget::FitPages() {
    if (!_mainScrollView->Panel())
        return;
    Object().Get<engine::ui::Widget>()->UpdateAnchors();
    _mainScrollView->Panel()->UpdateAnchors();
    const engine::Vec2 size = _mainScrollView->Panel()->LocalRect().Size();
    auto& pages = _mainScrollView->Widgets;
    const auto fit = [&](engine::ui::Widget& page, int width) {
        page.SetDimensions(width, static_cast<int>(size.y));
        if (auto* layout = page.Object().Get<RectLayoutComponent>())
            layout->UpdateLayout();
        UIUtility::UpdateAnchors(&page.Object());
    };
    const int width = static_cast<int>(size.x);
    // In landscape with a main category chosen, the products give up the width of the
    // subcategories and one margin: a view of 1000 with a shelf of 240 and a margin of 10 leaves
    // 750. Otherwise they take the full width.
    const bool keepsShelf = _searchOption.MainCategory && !UIManager::IsPortrait;
    const int productsWidth =
        keepsShelf ? width - _subCategoriesWidget->Widget()->Width() - _mainScrollView->Margin() : width;
    const bool isNewSize = std::exchange(_fittedSize, size) != size;
    if (isNewSize)
        fit(*pages[CategoryPage], width);
    // The exchange stands left of the || so that the new width is stored even when the size is new
    // too. The other way round it would be skipped, and the next call could fit the page again for
    // nothing.
    if (std::exchange(_fittedWidth, productsWidth) != productsWidth || isNewSize)
        fit(*pages[CommoditiesPage], productsWidth);
    _commodityList->UpdateItemsActivate();
    _mainScrollView->Reposition();
    _mainScrollView->MoveToNode(_currentPageIndex, true);
}

void CommodityListWidget::OnChanged(const engine::ui::Widget& widget) {
    const std::pair size(widget.Width(), widget.Height());
    // Storing the size before the work below means that a Changed raised by the fitting itself, at
    // the same size, ends here.
    if (std::exchange(_size, size) == size)
        return;
    Refersh();  // upright, the shelves' contents take room only once one is chosen
    FitPages();
}

void CommodityListWidget::ShowPage(int index, bool instant) {
    const int before = std::exchange(_currentPageIndex, index);
    if (index == CommoditiesPage) {
        // FitPages ends by snapping to _currentPageIndex, so the old page is put back while it
        // runs. With the new index the view would jump there and leave nothing for the animated
        // move below.
        _currentPageIndex = before;
        FitPages();
        _currentPageIndex = index;
    }
    _mainScrollView->MoveToNode(index, instant);
    Refersh();
}

void CommodityListWidget::Refersh() {
    const Category::Main* main = _searchOption.MainCategory ? &*_searchOption.MainCategory : nullptr;
    _categoriesWidget->SelectCategory(main);
    if (_currentPageIndex == CommoditiesPage)
        return _subCategoriesWidget->SetCategory(main,
                                                 _searchOption.SubCategory ? &*_searchOption.SubCategory : nullptr);
    // Back on the categories, the other terms of the search go but the category stays; main points
    // into it and is used on the next line.
    _searchOption.ClearExceptCategory();
    _subCategoriesWidget->SetCategory(main);
}

void CommodityListWidget::OnMainCategory(const Category::Main* category) {
    _searchOption.Clear();
    // No category means the whole market: the cleared option is searched as it is.
    if (!category)
        return SearchCommodities(false);
    _searchOption.MainCategory = *category;
    ShowPage(CategoryPage, false);
}

void CommodityListWidget::OnSubCategory(const Category::Sub* category) {
    _searchOption.SubCategory = category ? std::optional(*category) : std::nullopt;
    SearchCommodities(false);
}

void CommodityListWidget::OpenSearch() {
    _searchWidget->Open(_searchOption);
}

void CommodityListWidget::SearchCommodities(bool instant) {
    _searchInfo->Set(&_searchOption);
    _commodityList->ResetPosition();
    // Type and Condition are set before Get so that the request carries the current sort. ShowPage
    // comes last, and for the products page Refersh leaves the option as it is.
    _commodities.Request.Type = ProductType::Searched;
    _commodities.Request.Condition = _commodityList->GetSortCondition();
    _commodities.Get(true);
    ShowPage(CommoditiesPage, instant);
}

// --- Buying

void CommodityListWidget::OnBuyCommodity() {
    // Holds its own pointer, so the dialog buys the product it named even if the selection changes
    // before the answer.
    const CommodityPtr commodity = _commodityList->Selected();
    const auto item = commodity ? commodity->GetItem() : nullptr;
    if (!item)
        return;
    UIManager::MessageBox()->Show(
        T::_("<t_stone> {0:으로} <em>{1}</em>{1:-을} 구매합니다", T::Format("{0:N0}", commodity->FinalPrice),
             item->Name),
        [self = engine::Ref(this), commodity](bool isOk) {
            if (isOk && self)
                self->_commodities.Buy(commodity);
        },
        T::_("확인"), T::_("취소"));
}

void CommodityListWidget::OnPrototypeSearch() {
    const CommodityPtr commodity = _commodityList->Selected();
    if (const auto item = commodity ? commodity->GetItem() : nullptr)
        Open(std::string(item->PrototypeId), false);
}
}
