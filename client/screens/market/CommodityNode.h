/*
 * Declares a selectable list row that shows one product. Set gives it the product and the kind of
 * list it stands in, and can be called again to reuse the row for another one. Clicks on the item
 * area and on the receive button are handled by the row itself.
 */
#pragma once

#include <vector>

#include "engine/ui/Anchors.h"
#include "market/Commodities.h"
#include "uikit/SelectableWidget.h"

namespace engine::ui {
class Label;
}
class ItemGradeViewer;
class ItemIconTex;
class ItemModifiedCountViewer;
class RectLayoutComponent;
class SelectableButton;

namespace UI::Market {

// A product in a list of the market. What a layout leaves out is not shown.
class CommodityNode : public SelectableWidget {
public:
    using CommodityPtr = Logic::Market::CommodityPtr;
    using ProductType = Logic::Market::ProductType;

    void Set(const CommodityPtr& commodity, ProductType productType);
    const CommodityPtr& Data() const { return _data; }
    // Meaningful for sold products only, as Set updates it just for those.
    bool IsPaymentPending() const { return _isPaymentPending; }
    void SetIsPaymentPending(bool isPending);  // the seller has not taken his money yet

    REFLECTED_COMPONENT(CommodityNode)

protected:
    void OnInit() override;

private:
    void ShowItem(const Logic::Item::ItemData& item);
    void ShowName(const Logic::Item::ItemData& item);
    bool HasLevelColumn() const;
    void ShowRegion();
    void OnClickItemArea();
    void ReceiveButton_Clicked();
    void UpdateItemsActivate();
    void UpdateColumns();

    engine::Ref<ItemIconTex> _itemIconTex;
    engine::Ref<ItemGradeViewer> _itemGradeViewer;
    engine::Ref<ItemModifiedCountViewer> _itemModifiedCountViewer;
    engine::Ref<engine::ui::Label> _nameLabel;
    engine::Ref<engine::ui::Label> _prototypeLabel;
    engine::Ref<engine::ui::Label> _levelLabel;
    engine::Ref<engine::ui::Label> _durabilityLabel;
    engine::Ref<engine::ui::Label> _priceLabel;
    engine::Ref<SelectableButton> _receiveButton;
    engine::Ref<engine::ui::Label> _regionLabel;
    engine::Ref<engine::ui::Label> _durationLabel;
    engine::Ref<engine::ui::Widget> _favoriteIcon;
    engine::Ref<engine::SceneObject> _receiveColumn;
    engine::Ref<RectLayoutComponent> _layout;
    std::vector<engine::Ref<engine::SceneObject>> _onlyLandscape;
    engine::Ref<engine::ui::Widget> _itemWidget;

    // Null until the first Set. ShowRegion compares it with the product it asked about, to drop
    // late answers.
    CommodityPtr _data;
    bool _isPaymentPending = false;
    // Width at the last UpdateColumns; a change that leaves it equal needs no new layout.
    int _laidOutWidth = 0;
    engine::ui::AnchorSide _nameAnchor;  // above a second line
};
}
