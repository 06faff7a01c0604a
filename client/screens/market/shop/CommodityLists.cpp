/*
 * Fills the list of a shop tab, either as one pooled list of commodities or as banners followed by
 * titled blocks. For the blocks, commodities are sorted by tag and handed through
 * CommodityCategorizedList to a ShopCommodityList, so both ways end in the same code that fills a
 * commodity widget. The Selected callback takes the same path down and is set before SetList.
 */
#include "market/shop/CommodityLists.h"

#include <algorithm>

#include "engine/objects/ReflectComponent.h"
#include "engine/ui/Label.h"
#include "gamedata/Commodities.h"
#include "market/shop/CommodityWidget.h"
#include "market/shop/PromotionBanners.h"
#include "text/T.h"
#include "ui/UIUtility.h"
#include "uikit/VerticalLayoutWidget.h"
#include "uikit/scroll/KGridScrollView.h"
#include "uikit/scroll/KScrollView.h"

using L10N::T;
using Shared::Purchaser::Tags;

namespace UI::Shop {

REFLECT_COMPONENT(CommodityListBase, engine::Component, FIELDS(_scroll), CALLS())
REFLECT_COMPONENT(ShopCommodityList, CommodityListBase, FIELDS(_grid), CALLS())
REFLECT_COMPONENT(CommodityCategorizedList, engine::ui::Widget, FIELDS(_title, _commodityList), CALLS())
REFLECT_COMPONENT(CommodityListWithPromotion, CommodityListBase,
                  FIELDS(_promotionArea, _promotionWidget, _widgetLayout), CALLS())

engine::ui::Panel* CommodityListBase::Panel() const {
    return _scroll ? _scroll->Panel() : nullptr;
}

ListObjectPool<engine::SceneObject>* ShopCommodityList::Nodes() const {
    // The base type of the view offers no nodes here, so the cast finds out whether it is a
    // KScrollView. A missing view gives null as well, and SetList then stops before it loads
    // anything.
    auto* list = dynamic_cast<KScrollView*>(_scroll.Get());
    return list ? &list->Nodes() : nullptr;
}

void ShopCommodityList::SetList(const Commodities& list, bool reset) {
    UIUtility::UpdateAnchors(&Object());
    auto* nodes = Nodes();
    if (!nodes)
        return;
    nodes->BeginLoad();
    for (const auto& commodity : list) {
        auto& widget = *nodes->GetNext()->Get<CommodityWidget>();
        widget.Set(*commodity, Selected);
        // The id is copied because the click comes after the loop and its list are gone. Selected
        // is read at the click and may be empty.
        widget.Clicked.Set([this, id = commodity->Id] {
            if (Selected)
                Selected(id);
        });
    }
    nodes->EndLoad();
    _scroll->Object().SetActive(!list.empty());
    if (_grid)
        _grid->SetActive(!list.empty());
    _scroll->Reposition(reset, !reset);
}

void CommodityCategorizedList::SetList(const Logic::Shop::CommodityList& commodities, bool reset,
                                       std::string_view title, std::function<void(const std::string&)> selected) {
    _title->SetText(title);
    _commodityList->Selected = std::move(selected);
    _commodityList->SetList(commodities, reset);
}

void CommodityListWithPromotion::SetList(const Commodities& list, bool reset) {
    struct CategorizedList {
        std::string_view TitleName;
        Logic::Shop::CommodityList Commodities;
    };
    // Event is tested first, so a commodity with both tags appears once, under the first title.
    // One with neither tag goes into no block.
    std::vector<CategorizedList> blocks{{T::_("이벤트"), {}}, {T::_("추천상품"), {}}};
    for (const auto& commodity : list)
        if (commodity->HasTag(Tags::Event))
            blocks[0].Commodities.push_back(commodity);
        else if (commodity->HasTag(Tags::Recommended))
            blocks[1].Commodities.push_back(commodity);
    // Done after the sorting, which relies on positions 0 and 1, so that no title stands above
    // nothing.
    std::erase_if(blocks, [](const CategorizedList& block) { return block.Commodities.empty(); });

    UIUtility::UpdateAnchors(&Object());
    // Read after the anchors are updated; the banners and the blocks all take this width.
    const int width = static_cast<int>(_scroll->ViewBreadth());
    _promotionArea->SetWidth(width);
    UIUtility::UpdateAnchors(&_promotionArea->Object());
    const auto& catalogue = Yaml::Commodities::Instance();
    // TrySet both fills the banners and tells whether there are any. Without a catalogue it is not
    // called and the area is hidden.
    _promotionArea->Object().SetActive(catalogue && _promotionWidget->TrySet(catalogue->PromotionLinks, Selected));
    _widgetLayout->SetWidth(width);
    _widgetLayout->SetGrids<CommodityCategorizedList>(
        blocks, [&](const CategorizedList& block, CommodityCategorizedList& shown, int) {
            shown.SetWidth(width);
            UIUtility::UpdateAnchors(&shown.Object());
            shown.SetList(block.Commodities, reset, block.TitleName, Selected);
        });
    // Follows the filling of the blocks, whose contents have to be in place before they are
    // stacked. The outer view then returns to its start whatever reset says.
    _widgetLayout->UpdateLayout();
    _scroll->ResetPosition();
}
}
