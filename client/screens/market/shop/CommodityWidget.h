/*
 * Declares the widget of one commodity and the marker it may carry. The commodity is not kept as a
 * member: Set passes it through the private methods, and the detail button's handler holds the
 * copies it needs.
 */
#pragma once

#include <functional>
#include <string>

#include "market/shop/Commodity.h"
#include "uikit/SelectableWidget.h"

namespace engine::ui {
class Label;
class Sprite;
}
class ItemIconTex;
class RectLayoutComponent;
class VerticalLayoutWidget;

namespace UI::Shop {

// Says why a commodity should be looked at.
class RecommendMarker : public engine::ui::Widget {
public:
    using Tags = Shared::Purchaser::Tags;
    // Shows one reason at most and hides the marker when the tags give none.
    void Set(Tags tags);

    REFLECTED_COMPONENT(RecommendMarker)

private:
    engine::Ref<engine::ui::Label> _textLabel;
    engine::Ref<engine::ui::Sprite> _background;
};

// A commodity in the shop. Every part is optional: cards, wide plates and rows show different ones.
class CommodityWidget : public SelectableWidget {
public:
    using Chosen = std::function<void(const std::string& commodityId)>;

    // The callback serves the way through the model preview; a click on the widget itself is
    // connected by the list, through Clicked.
    void Set(const Logic::Shop::Commodity& commodity, Chosen selected);

    REFLECTED_COMPONENT(CommodityWidget)

protected:
    void OnInit() override { ClickSound = UISound::ClickType::ShopCommodity; }

private:
    using Commodity = Logic::Shop::Commodity;

    void ShowPrice(const Commodity& commodity);
    void ShowPreviews(const Commodity& commodity);
    void ShowDetailButton(const Commodity& commodity, const Chosen& selected);
    // Empty when there is no limit, which hides the label.
    static std::string PurchaseLimitText(const Commodity& commodity);

    // Without this label the caption may take the place of an empty description.
    engine::Ref<engine::ui::Label> _captionLabel;
    engine::Ref<engine::SceneObject> _captionObject;
    engine::Ref<engine::ui::Label> _titleLabel;
    engine::Ref<engine::ui::Label> _remainingTime;
    engine::Ref<engine::ui::Label> _subTitleLabel;
    engine::Ref<engine::SceneObject> _pricePlate;  // behind it
    engine::Ref<VerticalLayoutWidget> _iconPreview;
    engine::Ref<engine::ui::Label> _descriptionLabel;
    // Shown when the first preview is a vehicle.
    engine::Ref<engine::SceneObject> _detailButton;
    engine::Ref<engine::ui::Sprite> _iconSprite;
    engine::Ref<ItemIconTex> _iconTexture;
    engine::Ref<engine::ui::Label> _purchaseLimitLabel;
    engine::Ref<RecommendMarker> _recommendObject;
    engine::Ref<engine::ui::Label> _voucherPurchasableLabel;
    engine::Ref<engine::ui::Label> _dcSticker;
    engine::Ref<RectLayoutComponent> _layout;
};
}
