/*
 * Fills one reusable row of the market list from a product and keeps its layout in step with the
 * screen. Set stores the product, then writes its item, price, time and region, and shows a column
 * for collecting money on sold rows. A resized screen goes through UpdateItemsActivate, which
 * rewrites the name and lays the columns out again. The region arrives by callback, and a tap on
 * the item area selects the row and can open the item's details.
 */
#include "market/CommodityNode.h"

#include <algorithm>

#include "core/Times.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/ui/Label.h"
#include "items/Inventory.h"
#include "items/ItemUtil.h"
#include "items/icons/ItemGradeViewer.h"
#include "items/info/ItemInfoPopup.h"
#include "market/MarketSystem.h"
#include "messages/items/Trade.h"
#include "text/T.h"
#include "text/TimedeltaFormatter.h"
#include "ui/ScreenAreaManager.h"
#include "ui/UIManager.h"
#include "ui/UIUtility.h"
#include "uikit/ItemIconTex.h"
#include "uikit/PopupGroup.h"
#include "uikit/RectLayout.h"
#include "uikit/SelectableButton.h"
#include "world/Regions.h"

using engine::ui::EventListener;
using L10N::T;
using L10N::TimedeltaFormatter;
using Logic::Item::Inventory;
using Logic::Market::Commodity;
using Shared::Market::ProductState;

namespace UI::Market {

REFLECT_COMPONENT(CommodityNode, SelectableWidget,
                  FIELDS(_itemIconTex, _itemGradeViewer, _itemModifiedCountViewer, _nameLabel, _prototypeLabel,
                         _levelLabel, _durabilityLabel, _priceLabel, _receiveButton, _regionLabel, _durationLabel,
                         _favoriteIcon, _receiveColumn, _layout, _onlyLandscape, _itemWidget),
                  CALLS())

namespace {

// An unset time counts as zero seconds, and anything under 60 gives the first text. 90 seconds is
// formatted in minutes, 3600 already in hours.
std::string SinceText(const std::optional<double>& time) {
    constexpr double Minute = 60, Hour = 3600;
    const double elapsed = time ? Times::ServerTime() - *time : 0;
    if (elapsed < Minute)
        return std::string(T::_("방금"));
    return T::_("{0} 전", TimedeltaFormatter::FormatTimedelta(elapsed, 2, elapsed < Hour ? "min" : "hour"));
}

std::string UntilText(double time) {
    const double remaining = time - Times::ServerTime();
    return remaining < 0 ? std::string(T::_("만료")) : TimedeltaFormatter::FormatTimedelta(remaining, 2, "hour");
}

std::string TimeText(const Commodity& commodity, Logic::Market::ProductType type) {
    using enum Logic::Market::ProductType;
    switch (type) {
        case Purchased:
        case Sold:
            return SinceText(commodity.PurchasedAt);
        case Expired:
            return UntilText(commodity.DeletesAt);
        default:
            return UntilText(commodity.ExpireAt);
    }
}
}

void CommodityNode::OnInit() {
    // Saved before ShowName can move it, as every later name starts from this anchor.
    if (_nameLabel)
        _nameAnchor = _nameLabel->Anchor.Top;
    if (_itemWidget)
        EventListener::Get(_itemWidget->Object()).Clicked.Add(*this, [this](engine::SceneObject*) {
            OnClickItemArea();
        });
    if (_receiveButton)
        _receiveButton->Clicked.Add(*this, &CommodityNode::ReceiveButton_Clicked);
    UIManager::AddOnScreenResized(*this, [this] { UpdateItemsActivate(); });
    Widget()->Changed.Add(*this, [this](engine::ui::Widget* row) {
        if (row->Width() != _laidOutWidth)
            UpdateColumns();
    });
}

void CommodityNode::UpdateItemsActivate() {
    for (const auto& part : _onlyLandscape)
        part->SetActive(!UIManager::IsPortrait);
    // The level moves between its column and the second line with the orientation, so the name is
    // written again.
    if (const auto item = _data ? _data->GetItem() : nullptr)
        ShowName(*item);
    UpdateColumns();
}

// In landscape having the label is enough. In portrait it must also lie outside every
// _onlyLandscape part, as those are switched off then: a label that is such a part, or sits below
// one, doesn't count.
bool CommodityNode::HasLevelColumn() const {
    return _levelLabel && (!UIManager::IsPortrait || std::ranges::none_of(_onlyLandscape, [this](const auto& part) {
               return &_levelLabel->Object() == part || _levelLabel->Object().IsBelow(*part);
           }));
}

void CommodityNode::UpdateColumns() {
    // Stored before the layout runs, so a Changed raised at the same width doesn't start another
    // one.
    _laidOutWidth = Widget()->Width();
    if (_layout)
        _layout->UpdateLayout();
    UIUtility::UpdateAnchors(&Object());
}

void CommodityNode::Set(const CommodityPtr& commodity, ProductType productType) {
    // Comes first because ShowName needs the anchor that OnInit saves.
    Init();
    _data = commodity;
    const auto item = commodity->GetItem();
    if (!item)
        return;
    ShowItem(*item);
    UIUtility::SetLabelText(_priceLabel, Inventory::CurrencyFormat(commodity->FinalPrice, commodity->CurrencyType));
    UIUtility::SetLabelText(_durationLabel, TimeText(*commodity, productType));
    ShowRegion();
    if (_favoriteIcon)
        _favoriteIcon->Object().SetActive(MarketSystem::Instance().IsFavorite(commodity->Id));
    const bool isSold = productType == ProductType::Sold;
    // The columns are laid out again only when the row switches between sold and other products,
    // not on each refill.
    if (_receiveColumn && _receiveColumn->OwnActive() != isSold) {
        _receiveColumn->SetActive(isSold);
        UpdateColumns();
    }
    if (isSold)
        SetIsPaymentPending(commodity->State == ProductState::PaymentPending);
}

void CommodityNode::ShowItem(const Logic::Item::ItemData& item) {
    if (_itemIconTex)
        _itemIconTex->SetIcon(item);
    if (_itemGradeViewer)
        _itemGradeViewer->Set(&item, 0.5f, true, 5);
    if (_itemModifiedCountViewer)
        _itemModifiedCountViewer->Set(item.ModifiedCount);
    UIUtility::SetLabelText(_levelLabel, T::Format("{0:lv:}", item.Level));
    UIUtility::SetLabelText(
        _durabilityLabel,
        item.Durability ? Logic::Item::Util::LocalizedDurability(item.Durability->Get(), item.Durability->Max()) : "-");
    ShowName(item);
}

// The second line says what the first and the columns don't.
void CommodityNode::ShowName(const Logic::Item::ItemData& item) {
    // "Fine Axe" of the prototype "Axe" at level 12 gives "Axe" here, and "Axe" with the level
    // when no level column shows. Equal names leave the line to the level alone, or empty.
    std::string kind = item.PrototypeName == item.Name ? "" : item.PrototypeName;
    if (!HasLevelColumn())
        kind = T::Format(kind.empty() ? "{1:lv:}" : "{0} {1:lv:}", kind, item.Level);
    UIUtility::SetLabelText(_nameLabel, item.Name);
    UIUtility::SetLabelText(_prototypeLabel, kind);
    if (!_nameLabel)
        return;
    _nameLabel->Anchor.Top = _nameAnchor;
    if (kind.empty()) {  // alone, the name stands in the middle
        // The top edge goes half the label's height from the middle: 20 for a label of 40.
        _nameLabel->Anchor.Top.Relative = 0.5f;
        _nameLabel->Anchor.Top.Absolute = _nameLabel->Height() / 2;
    }
}

// The row may show another product by the time the island is known.
void CommodityNode::ShowRegion() {
    if (!_regionLabel)
        return;
    // Blanked first so that the island of the former product doesn't show while the new one is
    // looked up.
    _regionLabel->SetText("");
    Regions::GetRegion(_data->RegionId, [self = engine::Ref(this), shown = _data](const Messages::Region& region) {
        if (self && self->_data == shown)
            self->_regionLabel->SetText(region.Name);
    });
}

void CommodityNode::SetIsPaymentPending(bool isPending) {
    _isPaymentPending = isPending;
    if (_receiveButton)
        _receiveButton->SetSuppressed(!isPending);
}

void CommodityNode::OnClickItemArea() {
    constexpr float LongTime = 3600, BarHeight = 104;
    // OnClick comes first, since it may change the selection: the popup opens only if the row is
    // selected afterwards.
    OnClick();
    const auto item = _data ? _data->GetItem() : nullptr;
    auto* popup = Selected() && item && UIManager::Popup() ? UIManager::Popup()->Tooltip<ItemInfoPopup>() : nullptr;
    if (!popup)
        return;
    // Over the names, which it repeats, and above the bar to buy it: the prices stay to be compared.
    const float middle = UIUtility::ToRootPosition(_itemWidget->Object(), {_itemWidget->LocalRect().Center(), 0}).y;
    // The lowest centre at which the popup still clears the bar. With a lower bound of -360 and a
    // height of 300 it is -360 + 104 + 150 = -106, so for a row centred at -200 the popup is
    // lifted by 94, and for one at 0 not at all.
    const float lowest =
        ScreenAreaManager::Instance()->Bounds().Y + BarHeight + static_cast<float>(ItemInfoPopup::Height()) / 2;
    popup->Set(item);
    popup->Direction = TooltipBase::TooltipDirection::Horizontal;
    popup->Sign = -1;
    popup->Show(*_itemWidget, {-_itemWidget->Width(), std::max(0.0f, lowest - middle)}, LongTime);
}

void CommodityNode::ReceiveButton_Clicked() {
    // Tests the suppression that SetIsPaymentPending sets, so a tap sends nothing when no payment
    // is pending.
    if (!_receiveButton->Suppressed() && _data)
        MarketSystem::Send(Messages::MarketCollectPayment{_data->Id});
}
}
