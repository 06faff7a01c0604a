/*
 * Declares the purchases box page and the widget for one entry, which reports clicks by a signal
 * while the page does the accepting.
 */
#pragma once

#include "engine/events/Signal.h"
#include "engine/objects/SceneObject.h"
#include "market/shop/Purchase.h"
#include "uikit/scroll/KInfiniteScrollView.h"

namespace engine::ui {
class Label;
class Sprite;
}
class ItemIconTex;
class SelectableButton;

namespace UI::Shop {

using Logic::Shop::PurchasePtr;

// Something in the purchases box, and how long it stays there.
class PurchaseWidget : public engine::Component {
public:
    // Carries the purchase last given to Set.
    engine::Signal<const PurchasePtr&> Clicked;

    void Set(const PurchasePtr& purchase);

    void OnCreate() override;

    REFLECTED_COMPONENT(PurchaseWidget)

private:
    engine::Ref<engine::ui::Sprite> _iconSprite;
    engine::Ref<ItemIconTex> _iconTexture;
    engine::Ref<engine::SceneObject> _newIconObject;
    engine::Ref<engine::ui::Label> _mainText;
    engine::Ref<engine::ui::Label> _subText;
    engine::Ref<SelectableButton> _button;
    PurchasePtr _purchase;
};

// The purchases box: what the player has bought and not yet taken into his bag.
class PurchasesPage : public engine::Component {
public:
    // reset is handed to the scroll view's Reposition; ShopGroup passes false when the list merely
    // changes under the player.
    void Show(bool reset);
    void Hide() { Object().SetActive(false); }

    void OnCreate() override;

    REFLECTED_COMPONENT(PurchasesPage)

private:
    // Static because accepting needs nothing from the page, only the purchase and ShopSystem.
    static void OnClickPurchase(const PurchasePtr& purchase);

    engine::Ref<KInfiniteScrollView> _scrollView;
    engine::Ref<engine::SceneObject> _noData;
    engine::Ref<engine::ui::Label> _warningLabel;
    // Points into _scrollView, which keeps it; null until OnCreate.
    KInfiniteScrollView::View<PurchasePtr, PurchaseWidget>* _view = nullptr;
};
}
