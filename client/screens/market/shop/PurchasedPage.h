/*
 * Declares the page for the results of a purchase, the list inside it and the widget for a single
 * result. The owner calls Show, which fills the list, and listens to the three signals to learn
 * where the player wants to go. The page holds the commodity between Show and a click on retry,
 * and IsShow tells the owner whether it is up.
 */
#pragma once

#include <functional>
#include <vector>

#include "engine/ui/Widget.h"
#include "market/shop/Commodity.h"
#include "uikit/ListObjectPool.h"

namespace Messages {
// Incomplete here, which is enough for references and the vector alias. Code that creates or walks
// such a list must include messages/items/Purchases.h.
struct Purchase;
}
namespace engine::ui {
class Label;
class Sprite;
}
class ItemIconTex;
class SelectableButton;
class TweenerPlayer;

namespace UI::Shop {

// One thing out of a random box.
class PurchasedWidget : public engine::ui::Widget {
public:
    // Reflected so that both colour sets can be filled in as component fields, since no code here
    // assigns them.
    struct WidgetColor {
        engine::Color Icon;
        engine::Color Background;
        REFLECTED
    };

    // Comes before the two Play methods, because it decides whether there is a payback to animate.
    void Set(const Messages::Purchase& purchase);
    void PlayAnimation(float delay);
    void PlayPaybackAnimation(float delay);  // where the player had it already

    REFLECTED_COMPONENT(PurchasedWidget)

private:
    void SetColors(const WidgetColor& colors, bool isGlittering);

    engine::Ref<engine::ui::Sprite> _bgSprite;
    engine::Ref<engine::ui::Label> _textLabel;
    engine::Ref<engine::SceneObject> _newObject;
    engine::Ref<engine::ui::Sprite> _iconSprite;
    engine::Ref<ItemIconTex> _itemTexture;
    engine::Ref<engine::ui::Label> _levelLabel;
    engine::Ref<TweenerPlayer> _tweenerPlayer;
    engine::Ref<engine::ui::Label> _mileageLabel;
    engine::Ref<TweenerPlayer> _mileageTweener;
    WidgetColor _colorNormal;
    WidgetColor _colorRare;
};

// All that came out, one after the other.
class PurchasedListWidget : public engine::ui::Widget {
public:
    using Purchases = std::vector<Messages::Purchase>;

    void Set(const Logic::Shop::Commodity& commodity, const Purchases& purchases);
    // Works on the results of the last Set and does nothing while there are none.
    void UpdateLayout();

    void OnCreate() override;

    REFLECTED_COMPONENT(PurchasedListWidget)

private:
    void ShowVouchers(const Logic::Shop::Commodity& commodity);

    engine::Ref<engine::ui::Label> _titleLabel;
    engine::Ref<engine::SceneObject> _voucherWidget;
    engine::Ref<engine::ui::Label> _voucherNameLabel;
    engine::Ref<engine::ui::Label> _voucherCountLabel;
    engine::Ref<engine::SceneObject> _resultsContainer;
    // Template for the pool, and also the measure for the grid: UpdateLayout takes the cell size
    // from it.
    engine::Ref<PurchasedWidget> _resultBase;
    // Keeps the widgets from one purchase to the next, so Set must overwrite everything a widget
    // shows.
    ListObjectPool<PurchasedWidget> _results;
};

// What the player sees after he has opened random boxes, with the ways on.
class PurchasedPage : public engine::ui::Widget {
public:
    using Purchases = PurchasedListWidget::Purchases;

    engine::Signal<> Closed;
    engine::Signal<> BoxOpened;                                // he wants to see the purchases box
    engine::Signal<const Logic::Shop::CommodityPtr&> Retried;  // he wants another one

    // withVoucher tells how this purchase was paid and suppresses the bonus mileage. The label on
    // the retry button depends on the wallet instead.
    void Show(const Logic::Shop::CommodityPtr& commodity, const Purchases& purchases, bool withVoucher);
    void Hide();
    // Follows Show and Hide alone, not the active state of the scene object.
    bool IsShow() const { return _isShow; }
    // The voucher's icon and amount if vouchers cover one more purchase, else the commodity's
    // currency.
    static std::string GetPaymentMethod(const Logic::Shop::Commodity& commodity);

    void OnCreate() override;

    REFLECTED_COMPONENT(PurchasedPage)

private:
    engine::Ref<PurchasedListWidget> _purchasedList;
    engine::Ref<engine::ui::Label> _mileageLabel;
    engine::Ref<engine::ui::Label> _mileageAmountLabel;
    engine::Ref<SelectableButton> _closeButton;
    engine::Ref<SelectableButton> _moveToPurchasedButton;
    engine::Ref<SelectableButton> _retryButton;
    // Empty until the first Show, and kept after Hide.
    Logic::Shop::CommodityPtr _commodity;
    bool _isShow = false;
};
}
