/*
 * Three popups of the shop: one asks before a purchase and hands the commodity to a callback when
 * the player agrees, the other two tell what was bought. In each, Set stores the commodity and
 * FillData turns it into icon, title and texts; FillData reads _commodity without a check, so Set
 * has to come first. The layout steps measure what FillData wrote and rely on which widgets it
 * switched on. ShowIcon is shared by them all and decides which of two widgets draws a picture.
 */
#include "market/shop/ShopPopups.h"

#include <algorithm>
#include <cmath>

#include "engine/objects/ReflectComponent.h"
#include "engine/text/Concat.h"
#include "engine/ui/Atlas.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "items/Inventory.h"
#include "items/InventorySystem.h"
#include "items/WalletExtension.h"
#include "text/T.h"
#include "ui/UIExtension.h"
#include "ui/UIManager.h"
#include "ui/UIUtility.h"
#include "uikit/ItemIconTex.h"
#include "uikit/PresetColor.h"
#include "uikit/SelectableButton.h"
#include "uikit/scroll/KScrollView.h"

using engine::Concat;
using L10N::T;
using Logic::Item::Inventory;
using Logic::Shop::Commodity;
using Logic::Shop::CommodityPreview;
using Shared::Economy::Currency;

namespace UI::Shop {

REFLECT_COMPONENT(ShopBuyConfirmPopup, TooltipBase,
                  FIELDS(_packageWidget, _iconSprite, _iconTexture, _titleLabel, _subTitleLabel, _itemListWidget,
                         _itemList, _captionWidget, _captionLabel, _buttonWidget, _cancelButton, _confirmButton,
                         _layout),
                  CALLS())
REFLECT_COMPONENT(ShopBoughtPopup, TooltipBase,
                  FIELDS(_iconSprite, _iconTexture, _titleLabel, _closeButton, _moveToButton), CALLS())
REFLECT_COMPONENT(ShopPackageBoughtPopup, TooltipBase,
                  FIELDS(_iconSprite, _titleLabel, _coinWidget, _currencyIcons, _prevLabel, _nextLabel, _captionWidget,
                         _captionLabel, _confirmButton, _layout),
                  CALLS())

void ShowIcon(std::string_view icon, const ItemColor& colors, engine::ui::Sprite* sprite, ItemIconTex* texture) {
    // The texture takes the icon if it has several colours, if there is no sprite to draw it, or
    // if the "ui" atlas was found and lacks that name. If the atlas itself is not found, an icon
    // in one colour stays with the sprite. Without a texture the sprite has to draw everything,
    // whatever the colours.
    const auto signs = engine::ui::Atlas::Find("ui");
    const bool isThing = texture && (colors.IsMultiColor() || !sprite || (signs && !signs->Sprite(icon)));
    if (texture) {
        texture->Object().SetActive(isThing);
        if (isThing)
            texture->SetIcon(icon, colors);
    }
    if (!sprite)
        return;
    sprite->Object().SetActive(!isThing);
    // Name and colour are written even while the sprite is hidden. Only the first colour can be
    // shown here, and white stands in when there is none, since colors[0] needs at least one
    // entry.
    sprite->SetSpriteName(icon);
    sprite->SetColor(colors.HasValue() ? colors[0] : engine::Color{1, 1, 1, 1});
}

// --- Before

void ShopBuyConfirmPopup::OnAwake() {
    RaisePanels();
    _cancelButton->SetText(T::_("취소"));
    // Both buttons react only in VisibleState::Show, so a tap that comes in another state neither
    // hides the popup nor buys anything.
    _cancelButton->Clicked.Add(*this, [this] {
        if (State() == VisibleState::Show)
            Hide();
    });
    _confirmButton->Clicked.Add(*this, [this] {
        if (State() != VisibleState::Show)
            return;
        // Hiding comes before the callback, so whatever the callback opens comes after this popup
        // was told to go. The check is needed because calling an empty std::function throws.
        Hide();
        if (_confirmed)
            _confirmed(_commodity);
    });
}

// Vouchers go first, so that there is no price where they pay for it.
void ShopBuyConfirmPopup::Set(const CommodityPtr& commodity, std::function<void(const CommodityPtr&)> confirmed) {
    _commodity = commodity;
    _confirmed = std::move(confirmed);
    const Money& price = commodity->Money;
    // The amount is on the button only if it is above 0, has a valid currency and no voucher can
    // pay. A price of 30 with a voucher count of 0 is shown; with a count of 1 the button has just
    // the word for buying. This is worked out once, so a later change in the wallet needs another
    // Set.
    const bool hasPrice = price.Amount > 0 && price.Currency != Currency::Invalid &&
                          WalletExtension::PurchasableVoucherCount(InventorySystem::Wallet(), *commodity) < 1;
    _confirmButton->SetText(hasPrice ? Inventory::ToCurrencyButtonText(T::_("구매"), price.Amount, price.Currency)
                                     : std::string(T::_("구매")));
}

void ShopBuyConfirmPopup::FillData() {
    const auto [icon, colors] = _commodity->GetIcon();
    ShowIcon(icon, colors, _iconSprite, _iconTexture);
    _titleLabel->SetText(_commodity->Title);
    std::string subTitle = _commodity->Caption;
    // Commodities that give bonus mileage get an extra brown line, which says in which menu the
    // odds can be read.
    if (_commodity->BonusMileage > 0)
        subTitle += UIExtension::ToEncodedColor(
            T::_("\n\n[size=18]확률 정보는 설정>계정>고객센터>이용약관 메뉴에서 확인 할 수 있습니다.[/size]"),
            PresetColor::UIBrown);
    _subTitleLabel->SetText(subTitle);

    auto& nodes = _itemList->Nodes();
    nodes.BeginLoad();
    for (const CommodityPreview& preview : _commodity->PreviewData) {
        const engine::SceneObject& node = *nodes.GetNext();
        ShowIcon(preview.Icon, preview.IconColor, node.FindBelow("IconSprite")->Get<engine::ui::Sprite>(),
                 node.FindBelow("IconTexture")->Get<ItemIconTex>());
        node.FindBelow("Text")->Get<engine::ui::Label>()->SetText(preview.Text);
    }
    nodes.EndLoad();
    // A commodity without previews shows no list at all. Likewise the caption goes away without a
    // warning, and UpdateLayout reads that state again to know whether it takes up room.
    _itemListWidget->Object().SetActive(nodes.Count() > 0);
    _itemList->ResetPosition();
    _captionWidget->Object().SetActive(!_commodity->Warning.empty());
    _captionLabel->SetText(_commodity->Warning);
}

// What is in it gets the room that the screen leaves.
void ShopBuyConfirmPopup::UpdateLayout() {
    constexpr int LeastPackage = 150, Around = 100;
    // The height follows the printed text, so the label must have its text by now. A text 40.2
    // high gives 41 + 90 = 131, which is raised to 150; one of 80 gives 170.
    const int textBottom = static_cast<int>(std::ceil(_subTitleLabel->PrintedSize().y)) + 90;
    _packageWidget->SetHeight(std::max(LeastPackage, textBottom));
    const int caption = _captionWidget->Object().OwnActive() ? _captionWidget->Height() : 0;
    const int room = UIManager::SafeHeight() - _packageWidget->Height() - _buttonWidget->Height() - caption - Around;
    const int rows = _itemList->Nodes().Count();
    // The first row stands for the height of all, and is only looked at when there is one. Three
    // rows of 60 with a margin of 4 need 3 * 64 + 8 = 200.
    const int content =
        rows > 0 ? rows * (_itemList->Nodes()[0]->Get<engine::ui::Widget>()->Height() + _itemList->Margin()) + 8 : 0;
    // A short list shrinks to its rows; a longer one is cut to the room and has to be scrolled.
    _itemListWidget->SetHeight(std::min(room, content));
    _layout.UpdateLayout();
    UIUtility::UpdateAnchors(&Object());
    _itemList->Reposition();
    UIUtility::SetPosition(Widget(), engine::Vec3(0), engine::Vec2(0.5f));
}

// --- After

void ShopBoughtPopup::OnAwake() {
    _closeButton->SetText(T::_("닫기"));
    _closeButton->Clicked.Add(*this, [this] { Hide(); });
    _moveToButton->SetText(T::_("보관함 열기"));
    // Only this button runs the callback; closing just hides the popup.
    _moveToButton->Clicked.Add(*this, [this] {
        Hide();
        if (_clicked)
            _clicked();
    });
}

void ShopBoughtPopup::Set(const CommodityPtr& commodity, std::function<void()> onClick) {
    _commodity = commodity;
    _clicked = std::move(onClick);
}

void ShopBoughtPopup::FillData() {
    const auto [icon, colors] = _commodity->GetIcon();
    ShowIcon(icon, colors, _iconSprite, _iconTexture);
    _titleLabel->SetText(_commodity->Title);
}

void ShopPackageBoughtPopup::OnAwake() {
    _confirmButton->SetText(T::_("확인"));
    _confirmButton->Clicked.Add(*this, [this] { Hide(); });
    // Every currency icon shows gems, as the amounts before and after are counted in gems only.
    for (const auto& icon : _currencyIcons)
        icon->SetSpriteName(Inventory::GetIcon(Currency::Gem));
}

void ShopPackageBoughtPopup::FillData() {
    const auto [icon, colors] = _commodity->GetIcon();
    // There is no texture widget in this popup, so the sprite draws the icon even if it has
    // several colours, and then in the first one.
    ShowIcon(icon, colors, _iconSprite, nullptr);
    _titleLabel->SetText(_commodity->Title);
    const auto& money = _commodity->Contents.Money;
    // The search compares only the currency of each entry and stops at the first one in gems.
    const auto gems = std::ranges::find(money, Currency::Gem, &Money::Currency);
    const bool hasGems = gems != money.end() && gems->Amount > 0;
    _coinWidget->SetActive(hasGems);
    if (hasGems) {  // they are in the wallet already
        const std::int64_t balance = WalletExtension::GetBalance(InventorySystem::Wallet(), Currency::Gem);
        // The amount before is worked out backwards: with 1300 in the wallet and 300 from the
        // package, the labels say 1000 and 1300.
        _prevLabel->SetText(Concat(balance - gems->Amount));
        _nextLabel->SetText(Concat(balance));
    }
    const std::string caption = _commodity->PurchasedCaption();
    _captionWidget->Object().SetActive(!caption.empty());
    _captionLabel->SetText(caption);
    // Measured after SetText, since the height depends on the new text.
    _captionWidget->SetHeight(static_cast<int>(_captionLabel->PrintedSize().y) + 40);
}

// The caption got its height in FillData already, so here the parts only have to be arranged
// around it.
void ShopPackageBoughtPopup::UpdateLayout() {
    _layout.UpdateLayout();
    UIUtility::UpdateAnchors(&Object());
    UIUtility::SetPosition(Widget(), engine::Vec3(0), engine::Vec2(0.5f));
}
}
