#pragma once

#include <functional>
#include <vector>

#include "gamedata/ItemColor.h"
#include "market/shop/Commodity.h"
#include "ui/TooltipBase.h"
#include "uikit/RectLayout.h"

namespace engine::ui {
class Label;
class Sprite;
}
class ItemIconTex;
class KScrollView;
class SelectableButton;

namespace UI::Shop {

using Logic::Shop::CommodityPtr;

// Shows a picture of the shop: things in several colours are drawn by one widget, plain signs by the other.
void ShowIcon(std::string_view icon, const ItemColor& colors, engine::ui::Sprite* sprite, ItemIconTex* texture);

// Asks before something is bought. It says what is in it, and the price stands on the button.
class ShopBuyConfirmPopup : public TooltipBase {
public:
    void Set(const CommodityPtr& commodity, std::function<void(const CommodityPtr&)> confirmed);

    bool DragLock() const override { return true; }

    REFLECTED_COMPONENT(ShopBuyConfirmPopup)

protected:
    void OnAwake() override;
    void FillData() override;
    void UpdateLayout() override;

private:
    engine::Ref<engine::ui::Widget> _packageWidget;
    engine::Ref<engine::ui::Sprite> _iconSprite;
    engine::Ref<ItemIconTex> _iconTexture;
    engine::Ref<engine::ui::Label> _titleLabel;
    engine::Ref<engine::ui::Label> _subTitleLabel;
    engine::Ref<engine::ui::Widget> _itemListWidget;
    engine::Ref<KScrollView> _itemList;
    engine::Ref<engine::ui::Widget> _captionWidget;
    engine::Ref<engine::ui::Label> _captionLabel;
    engine::Ref<engine::ui::Widget> _buttonWidget;
    engine::Ref<SelectableButton> _cancelButton;
    engine::Ref<SelectableButton> _confirmButton;
    RectLayout _layout;
    CommodityPtr _commodity;
    std::function<void(const CommodityPtr&)> _confirmed;
};

// Tells that something was bought, and shows the way to it.
class ShopBoughtPopup : public TooltipBase {
public:
    void Set(const CommodityPtr& commodity, std::function<void()> onClick);

    bool DragLock() const override { return true; }

    REFLECTED_COMPONENT(ShopBoughtPopup)

protected:
    void OnAwake() override;
    void FillData() override;

private:
    engine::Ref<engine::ui::Sprite> _iconSprite;
    engine::Ref<ItemIconTex> _iconTexture;
    engine::Ref<engine::ui::Label> _titleLabel;
    engine::Ref<SelectableButton> _closeButton;
    engine::Ref<SelectableButton> _moveToButton;
    CommodityPtr _commodity;
    std::function<void()> _clicked;
};

// The same for packages, with what has become of the player's gems.
class ShopPackageBoughtPopup : public TooltipBase {
public:
    void Set(const CommodityPtr& commodity) { _commodity = commodity; }

    REFLECTED_COMPONENT(ShopPackageBoughtPopup)

protected:
    void OnAwake() override;
    void FillData() override;
    void UpdateLayout() override;

private:
    engine::Ref<engine::ui::Sprite> _iconSprite;
    engine::Ref<engine::ui::Label> _titleLabel;
    engine::Ref<engine::SceneObject> _coinWidget;
    std::vector<engine::Ref<engine::ui::Sprite>> _currencyIcons;
    engine::Ref<engine::ui::Label> _prevLabel;
    engine::Ref<engine::ui::Label> _nextLabel;
    engine::Ref<engine::ui::Widget> _captionWidget;
    engine::Ref<engine::ui::Label> _captionLabel;
    engine::Ref<SelectableButton> _confirmButton;
    RectLayout _layout;
    CommodityPtr _commodity;
};
}
