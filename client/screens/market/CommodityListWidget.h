#pragma once

#include <string>
#include <utility>

#include "market/Commodities.h"
#include "market/SearchOption.h"
#include "uikit/AnimationWidget.h"

namespace Logic::Item {
class OrTagFilter;
}
namespace engine::ui {
class Panel;
}
class KWidgetScrollView;
class SelectableButton;

namespace UI::Market {

class CommodityList;
class CommodityListBottomBar;
class MarketCategoriesWidget;
class MarketSearchWidget;
class MarketSubCatecoriesWidget;
class SearchInfoWidget;

// Where players buy: a page with the shelves of the market, and beside it one with the products that were found.
class CommodityListWidget : public AnimationWidget {
public:
    using Category = Logic::Market::Category;
    using OrTagFilter = Logic::Item::OrTagFilter;

    void Init();
    void Open(bool instant);                                // at the shelves
    void Open(const std::string& prototype, bool instant);  // at all of that kind
    void Open(const std::string& prototype, int prototypeLevel, const std::string& itemTag, bool instant);
    void Open(const OrTagFilter& tagFilter, const OrTagFilter& material, int level, bool instant);
    void Close(bool instant);
    bool Back();  // one step; true when there is none left

    REFLECTED_COMPONENT(CommodityListWidget)

private:
    void _Open(bool instant);
    void ShowPage(int index, bool instant);
    void FitPages();
    void OnChanged(const engine::ui::Widget& widget);
    void Refersh();
    void SearchCommodities(bool instant);
    void OnMainCategory(const Category::Main* category);
    void OnSubCategory(const Category::Sub* category);
    void OpenSearch();
    void OnBuyCommodity();
    void OnPrototypeSearch();

    engine::Ref<engine::ui::Panel> _parent;
    engine::Ref<MarketCategoriesWidget> _categoriesWidget;
    engine::Ref<MarketSubCatecoriesWidget> _subCategoriesWidget;
    engine::Ref<CommodityList> _commodityList;
    engine::Ref<CommodityListBottomBar> _bottomBar;
    engine::Ref<MarketSearchWidget> _searchWidget;
    engine::Ref<KWidgetScrollView> _mainScrollView;
    engine::Ref<SearchInfoWidget> _searchInfo;
    engine::Ref<SelectableButton> _reSearchButton;

    bool _isOpened = false;
    std::pair<int, int> _size;
    engine::Vec2 _fittedSize{0};  // of the view when the pages were made to fit, and the products' part of its width
    int _fittedWidth = 0;
    int _currentPageIndex = 0;
    Logic::Market::Commodities _commodities;
    Logic::Market::SearchOption _searchOption;
};
}
