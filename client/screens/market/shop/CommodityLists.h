#pragma once

#include <functional>
#include <string>

#include "engine/events/Signal.h"
#include "engine/objects/SceneObject.h"
#include "engine/ui/Widget.h"
#include "market/shop/Commodity.h"
#include "uikit/ListObjectPool.h"

namespace engine::ui {
class Label;
class Panel;
}
class KScrollViewBase;
class VerticalLayoutWidget;

namespace UI::Shop {

class PromotionBannerList;

// Base of the ways to show what a tab of the shop has.
class CommodityListBase : public engine::Component {
public:
    using Commodities = Logic::Shop::CommodityList;

    std::function<void(const std::string& commodityId)> Selected;

    virtual void SetList(const Commodities& list, bool reset) = 0;  // back to its start
    engine::ui::Panel* Panel() const;

    REFLECTED_COMPONENT(CommodityListBase)

protected:
    engine::Ref<KScrollViewBase> _scroll;
};

// One list or grid of commodities.
class ShopCommodityList : public CommodityListBase {
public:
    void SetList(const Commodities& list, bool reset) override;

    REFLECTED_COMPONENT(ShopCommodityList)

private:
    ListObjectPool<engine::SceneObject>* Nodes() const;  // null for a view that has none

    engine::Ref<engine::SceneObject> _grid;  // shown only when there are any
};

// The same below a title.
class CommodityCategorizedList : public engine::ui::Widget {
public:
    void SetList(const Logic::Shop::CommodityList& commodities, bool reset, std::string_view title,
                 std::function<void(const std::string&)> selected);

    REFLECTED_COMPONENT(CommodityCategorizedList)

private:
    engine::Ref<engine::ui::Label> _title;
    engine::Ref<ShopCommodityList> _commodityList;
};

// What the shop recommends: banners, then what belongs to an event, then the rest.
class CommodityListWithPromotion : public CommodityListBase {
public:
    void SetList(const Commodities& list, bool reset) override;

    REFLECTED_COMPONENT(CommodityListWithPromotion)

private:
    engine::Ref<engine::ui::Widget> _promotionArea;
    engine::Ref<PromotionBannerList> _promotionWidget;
    engine::Ref<VerticalLayoutWidget> _widgetLayout;
};
}
