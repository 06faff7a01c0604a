/*
 * Lists the vouchers in the player's wallet, each with icon, texts, time left and count. FillData
 * joins the wallet entries with the game data and gives every row a Content; the row then sets its
 * own height from its texts. Tapping a row explains the expiry, while tapping the count of a
 * voucher for the port offers to take the player there.
 */
#include "market/shop/ShopVouchersPopup.h"

#include <algorithm>

#include "core/ColorExtensions.h"
#include "core/DateTimeOffset.h"
#include "core/Session.h"
#include "core/Times.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/text/Concat.h"
#include "engine/ui/HitBox.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "gamedata/Vouchers.h"
#include "items/InventorySystem.h"
#include "items/WalletExtension.h"
#include "map/MapSystem.h"
#include "text/T.h"
#include "text/TimedeltaFormatter.h"
#include "ui/UIBase.h"
#include "ui/UIManager.h"
#include "ui/UIUtility.h"
#include "uikit/MessageBox.h"
#include "uikit/PopupGroup.h"
#include "uikit/SelectableButton.h"
#include "uikit/popups/WidgetTooltipControl.h"
#include "uikit/scroll/KScrollView.h"

using engine::Concat;
using L10N::T;
using Shared::Region::Role;
using Shared::Voucher::GuideType;

namespace UI::Shop {

REFLECT_COMPONENT(VoucherWidget, engine::Component, FIELDS(_icon, _title, _description, _expiry, _button), CALLS())
REFLECT_COMPONENT(ShopVouchersPopup, TooltipBase, FIELDS(_titleLabel, _voucherList, _noVoucherWidget), CALLS())

void VoucherWidget::Set(Content content) {
    // Kept for later, since both the height and the answer to a tap depend on it.
    _hasExpiry = !content.Expiry.empty();
    _icon->SetSpriteName(content.Icon);
    _icon->SetColor(content.IconColor);
    _title->SetText(content.Title);
    _description->SetText(content.Description);
    _expiry->Object().SetActive(_hasExpiry);
    _expiry->SetText(content.Expiry);
    _button->SetText(content.Count);
    // Without an action the hit box is off, and the count is only something to read. This must be
    // asked before the next line moves the function away.
    _button->Object().Get<engine::ui::HitBox>()->SetEnabled(content.Clicked != nullptr);
    _button->Clicked.Set(std::move(content.Clicked));
    // Comes last because it measures the labels that were just filled.
    UpdateLayout();
}

void VoucherWidget::UpdateLayout() {
    constexpr int Around = 60, Least = 115;
    // Titles of 20 and descriptions of 24 with an expiry of 18 make 20 + 24 + 28 = 72, so the row
    // is 132 high. Without the expiry it would be 104 and is raised to 115.
    const float expiry = _hasExpiry ? _expiry->PrintedSize().y + 10 : 0;
    const float texts = _title->PrintedSize().y + _description->PrintedSize().y + expiry;
    Object().Get<engine::ui::Widget>()->SetHeight(std::max(Least, static_cast<int>(texts) + Around));
    UIUtility::UpdateAnchors(&Object());
}

void VoucherWidget::OnClick() {
    constexpr float Duration = 4;
    // Vouchers that stay have nothing to explain, and without a popup group there is nowhere to
    // show it; in both cases the tap does nothing.
    auto* tooltip = _hasExpiry && UIManager::Popup() ? UIManager::Popup()->Tooltip<WidgetTooltipControl>() : nullptr;
    if (!tooltip)
        return;
    tooltip->Set({}, std::string(T::_("이용권은 기한이 지나면 사라집니다.")));
    tooltip->Direction = TooltipBase::TooltipDirection::Vertical;
    tooltip->Show(*_title, {}, Duration);
}

void ShopVouchersPopup::OnAwake() {
    RaisePanels();
    _titleLabel->SetText(T::_("이용권 보기"));
}

void ShopVouchersPopup::FillData() {
    const Messages::Wallet& wallet = InventorySystem::Wallet();
    auto& nodes = _voucherList->Nodes();
    nodes.BeginLoad();
    for (const Messages::VoucherInfo& held : wallet.Vouchers) {
        const auto voucher = Yaml::Vouchers::Get(held.VoucherId);
        // Vouchers without valid game data are passed over before a row is taken, so they leave no
        // gap.
        if (!voucher->IsValid())
            continue;
        // Without a date that can be parsed there is no time left to show, and the empty text
        // hides the expiry in the row. The rest is counted from the server's time, not the
        // device's.
        const auto expiresAt = ParseDateTimeOffset(voucher->ExpiresOn);
        const bool leadsToPort = voucher->GuideType == GuideType::WarpToPort;
        // The count reads as held/most, with the held part coloured: 2 of 5 becomes
        // [ffd85b]2[-]/5. An arrow follows only where the button leads to the port; the others get
        // an empty function, which switches their button off.
        nodes.GetNext()->Get<VoucherWidget>()->Set(
            {.Icon = voucher->Icon,
             .IconColor = Utils::Extensions::ToColor(voucher->GetHexColor()),
             .Title = Concat(voucher->Name, voucher->ExpiresOn.empty() ? "" : " [icon=icon_question_big]"),
             .Description = voucher->Description,
             .Expiry = expiresAt ? T::_("{0} 남음", L10N::TimedeltaFormatter::FormatTimedelta(
                                                        *expiresAt - Times::ServerTime(), 2, "sec"))
                                 : std::string(),
             .Count = Concat("[ffd85b]", WalletExtension::GetVoucherCount(wallet, held.VoucherId), "[-]/",
                             voucher->CountMax, leadsToPort ? "  [icon=icon_arrow_right]" : ""),
             .Clicked = leadsToPort ? &ShopVouchersPopup::VoucherWidgetButton_Clicked : std::function<void()>()});
    }
    nodes.EndLoad();
    // Counted after loading, so the notice also comes up when every voucher was passed over.
    _noVoucherWidget->SetActive(nodes.Count() == 0);
    _voucherList->Reposition();
}

void ShopVouchersPopup::UpdateLayout() {
    UIUtility::UpdateAnchors(&Object());
    _voucherList->Reposition();
}

// Static, so the rows can keep it without holding on to the popup.
void ShopVouchersPopup::VoucherWidgetButton_Clicked() {
    // Balloons can be taken on rural and urban islands only; elsewhere a message says so and no
    // question is asked.
    const Role role = Session::Region.Role();
    if (role != Role::Rural && role != Role::Urban)
        return UIManager::SystemMsg(T::_("열기구는 마을섬과 도시섬에서만 탈 수 있습니다."), 3);
    UIManager::MessageBox()->Show(T::_("열기구는 항구에서 탑승할 수 있습니다.\n 가까운 항구로 이동하시겠습니까?"),
                                  [](bool isOk) {
                                      if (!isOk)
                                          return;
                                      // The whole UI is closed before the warp begins. Nothing is
                                      // captured here, so it does not matter that this popup goes
                                      // too.
                                      UIBase::CloseAllUI();
                                      MapSystem::Instance().WarpToPort();
                                  });
}
}
