/*
 * Runs the shop window: it chooses between tabs, purchases box and results page, loads the
 * commodities and leads a purchase from the tap to its outcome. Open and OpenPurchases record the
 * chosen page, and Refresh brings the widgets into line with it. Buying goes from BuyCommodity
 * through a confirmation to OnBuyCommodity and OnPurchased, with _isBuying and
 * _isCheckingBoughtItems blocking a second purchase meanwhile. Server answers may arrive after the
 * window is gone, so those callbacks hold an engine::Ref and test it first.
 */
#include "market/shop/ShopGroup.h"

#include <algorithm>

#include "core/Enums.h"
#include "core/Question.h"
#include "core/Session.h"
#include "core/StringExtensions.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/text/Concat.h"
#include "engine/ui/Widget.h"
#include "items/CurrencyWidget.h"
#include "items/InventorySystem.h"
#include "items/WalletExtension.h"
#include "login/Clusters.h"
#include "login/OptionSystem.h"
#include "market/ShopSystem.h"
#include "market/cutscenes/CutsceneLoader.h"
#include "market/shop/CommoditiesPage.h"
#include "market/shop/PurchasedPage.h"
#include "market/shop/PurchasesPage.h"
#include "market/shop/ShopPopups.h"
#include "market/shop/ShopPortraitWidget.h"
#include "market/shop/TransferCoinPopup.h"
#include "messages/items/Purchases.h"
#include "sound/SoundManager.h"
#include "text/T.h"
#include "ui/UIManager.h"
#include "ui/UIUtility.h"
#include "uikit/LoadingRingWidget.h"
#include "uikit/MessageBox.h"
#include "uikit/PopupGroup.h"
#include "uikit/RectLayout.h"

using L10N::T;
using Shared::Economy::Currency;
using Shared::Voucher::GuideType;

namespace UI::Shop {

REFLECT_COMPONENT(ShopGroup, UIBase,
                  FIELDS(_tabList, _mainWidget, _purchasedPage, _commoditiesPage, _purchasesPage, _portraitWidget,
                         _balances),
                  CALLS())

namespace {
// The one commodity that passes through CheckPlayerSlots before it is confirmed.
constexpr std::string_view PlayerSlotId = "additional_player_slot_package_1";
}

void ShopGroup::OnFirstFrame() {
    UIBase::OnFirstFrame();
    _tabList->Init();
    _tabList->Selected.Add(*this, [this](TabType type) { Open(type); });
    _tabList->PurchaseSelected.Add(*this, &ShopGroup::OpenPurchases);
    _commoditiesPage->Init([this](const std::string& id) { BuyCommodity(id); });
    _purchasedPage->Closed.Add(*this, &ShopGroup::HidePurchasedPage);
    _purchasedPage->BoxOpened.Add(*this, [this] { OpenPurchases(); });
    _purchasedPage->Retried.Add(*this, [this](const CommodityPtr& commodity) { BuyCommodity(commodity); });
    // Loading happens in OnOpened, so it is repeated at each successful opening, while the
    // connections here are made once.
    OnOpenSucceed.Add(*this, &ShopGroup::OnOpened);
    constexpr Currency Shown[] = {Currency::Gem, Currency::Coin};
    // Bounded by both lengths, so a layout with fewer or more balance widgets than currencies
    // works too; extra widgets are left untouched.
    for (std::size_t i = 0; i < std::min(_balances.size(), std::size(Shown)); ++i)
        _balances[i]->SetCurrencyType(Shown[i]);
    ListenToNews();
}

void ShopGroup::ListenToNews() {
    // Both toggles feed the one notification that GetNotification hands out, so either of them can
    // light up the shop's mark.
    _notification.AddChild(_purchsesNotifiaction);
    _notification.AddChild(_voucherNotifiaction);
    const auto onPurchases = [this] {
        _purchsesNotifiaction.SetOn(!ShopSystem::Instance().Purchases().empty());
        _tabList->PurchaseTab().SetNotifiation(_purchsesNotifiaction.On());
        // The marks are kept up to date at all times, but the page itself is redrawn only while
        // the player is looking at it, and without a reset of the scroll position.
        if (IsOpened() && _isPurchasePage)
            _purchasesPage->Show(false);
    };
    const auto onWallet = [this] {
        // Counts only vouchers of the Cashshop guide type, so others in the wallet do not light
        // the mark.
        _voucherNotifiaction.SetOn(WalletExtension::HasVouchers(InventorySystem::Wallet(), GuideType::Cashshop));
        _tabList->SetVoucherNotification(_voucherNotifiaction.On());
    };
    ShopSystem::Instance().PurchasesUpdated.Add(*this, onPurchases);
    InventorySystem::Instance().WalletUpdated.Add(*this, onWallet);
    // Run once by hand, since the signals report later changes and not the state found at the
    // start.
    onPurchases();
    onWallet();
}

// --- Opening and closing

void ShopGroup::Open(TabType type) {
    // The results page and the main widget exclude each other, so the results go first or the
    // chosen tab would stay hidden.
    HidePurchasedPage();
    _isPurchasePage = false;
    _selectedTab = type;
    ShowChosenPage();
}

void ShopGroup::ShowChosenPage() {
    // Must be read before UIBase::Open changes it. A window that was closed is refreshed by
    // OnOpened instead, so only an open one needs it here.
    const bool wasOpened = IsOpened();
    UIBase::Open();  // it may lie below another window
    if (wasOpened)
        Refresh(true);
}

void ShopGroup::Open(TabType type, const std::string& id) {
    Open(type);
    // The id is looked up in ShopSystem and not in the list of this window, which may not be
    // loaded yet. An id unknown there leaves just the tab open.
    BuyCommodity(id);
}

void ShopGroup::OpenPurchases() {
    HidePurchasedPage();
    _isPurchasePage = true;
    ShowChosenPage();
}

void ShopGroup::AddUriMethods(UriMethods& methods) {
    UIBase::AddUriMethods(methods);
    methods.Add("TabType", *this, &ShopGroup::CategoryUri);
}

void ShopGroup::CategoryUri(std::string_view category) {
    // The purchases box is chosen by a word of its own, in any letter case. Other words are tried
    // as tab names, and one that fits none is ignored.
    if (Utils::Extensions::EqualsIgnoreCase(category, "Purchases"))
        return OpenPurchases();
    if (const auto type = Utils::Extensions::TryEnum<TabType>(category))
        Open(*type);
}

void ShopGroup::OnOpened() {
    // Clears what an earlier session of the window may have left, as either flag would block every
    // purchase.
    SetIsBuying(false);
    _isCheckingBoughtItems = false;
    HidePurchasedPage();
    OnScreenResized();
    // Emptied before the refresh, so that offers from the last opening are not shown while the new
    // ones load.
    _commodities.clear();
    Refresh(true);
    // Made transparent instead of inactive, because HidePurchasedPage handles the active state and
    // would bring the widget back too early.
    _mainWidget->SetAlpha(0);
    // There may be no popup layer and thus no ring; loading goes on without it.
    LoadingRingWidget* ring = UIManager::Popup() ? UIManager::Popup()->LoadingRing() : nullptr;
    if (ring)
        ring->AttachToWidget(Object(), engine::Vec3(0));
    ShopSystem& shop = ShopSystem::Instance();
    shop.GetCommodities([self = engine::Ref(this), ring = engine::Ref(ring)](const CommodityList& commodities) {
        if (!self)
            return;
        if (ring)
            ring->DetachFromWidget(self->Object());
        self->_mainWidget->SetAlpha(1);
        self->_commodities = commodities;
        // Tabs come before the refresh, which selects one of them.
        self->MakeTabs();
        self->Refresh(false);
    });
    // Takes no callback here: new purchases reach the window through PurchasesUpdated, see
    // ListenToNews.
    shop.GetPurchases();
}

bool ShopGroup::TryClose() {
    // From the results page, closing means one step back to the shop. False keeps the window open,
    // and the next attempt closes it.
    if (_purchasedPage->IsShow()) {
        HidePurchasedPage();
        return false;
    }
    // The coin transfer popup is a tooltip outside this window, so it has to be hidden along with
    // it.
    if (auto* popup = UIManager::Popup() ? UIManager::Popup()->FindTooltip<TransferCoinPopup>() : nullptr;
        popup && popup->IsVisible())
        popup->Hide();
    return UIBase::TryClose();
}

void ShopGroup::OnScreenResized() {
    UIBase::OnScreenResized();
    // The portrait is dropped on upright screens. This comes before the layout and the anchors,
    // which depend on the room it takes.
    _portraitWidget->Object().SetActive(!UIManager::IsPortrait);
    if (auto* areas = _portraitWidget->Object().GetInParent<RectLayoutComponent>())
        areas->UpdateLayout();  // the shopkeeper takes room from the goods
    UIUtility::UpdateAnchors(&_mainWidget->Object());
    // OnOpened calls this method too, so a closed window must be left alone here.
    if (IsOpened())
        Refresh(false);
}

// --- What is offered

void ShopGroup::MakeTabs() {
    _tabList->SettingBegin();
    // A tab appears if it has at least one commodity. Mileage is the exception and gets its tab
    // even when empty.
    for (const TabType type : Utils::Enums<TabType>::All())
        if (type == TabType::Mileage || !FilterCommodities(type).empty())
            _tabList->AddTab(type);
    _tabList->SettingFinish();
    // The tabs have just been rebuilt, so the mark is put on them again from the stored state.
    _tabList->SetVoucherNotification(_voucherNotifiaction.On());
}

ShopGroup::CommodityList ShopGroup::FilterCommodities(TabType type) const {
    CommodityList list;
    // Sending coins is no commodity from the server but an entry made up here, offered only if the
    // server option is on. A missing option counts as off.
    if (type == TabType::Coin && OptionSystem::Instance().GetServerBool("cashshop.coin_transfer_enabled", false))
        list.push_back(ShopSystem::CreateSendCoinCommodity());
    std::ranges::copy_if(_commodities, std::back_inserter(list),
                         [type](const CommodityPtr& commodity) { return IsValidCommodity(type, *commodity); });
    // Sorted after the made-up entry is added, so Compare decides its place as well.
    std::ranges::sort(list,
                      [](const CommodityPtr& a, const CommodityPtr& b) { return Commodity::Compare(*a, *b) < 0; });
    return list;
}

void ShopGroup::Refresh(bool reset) {
    // Each branch hides the other page, so exactly one of the two is left showing.
    if (_isPurchasePage) {
        _tabList->SelectPurchaseTab();
        _commoditiesPage->Hide();
        _purchasesPage->Show(reset);
    } else {
        _tabList->SelectTab(_selectedTab);
        _purchasesPage->Hide();
        _commoditiesPage->Show(_selectedTab, FilterCommodities(_selectedTab), reset);
    }
}

// --- Buying

void ShopGroup::SetIsBuying(bool isBuying) {
    // The icon is switched only when the state really changes. Setting false twice, as OnOpened
    // may do, does not touch an icon that something else has put up.
    if (std::exchange(_isBuying, isBuying) != isBuying)
        UIManager::ShowLoadingIcon(isBuying);
}

void ShopGroup::BuyCommodity(const std::string& id) {
    // The coin transfer has to be built here, as it does not come from the server's list. For
    // other ids nothing happens if ShopSystem does not know them.
    if (id == ShopSystem::SendCoinKey)
        BuyCommodity(ShopSystem::CreateSendCoinCommodity());
    else if (const CommodityPtr commodity = ShopSystem::Instance().GetCommodity(id))
        BuyCommodity(commodity);
}

void ShopGroup::BuyCommodity(const CommodityPtr& commodity) {
    // Ignores the tap while a purchase or slot check is running, or while the popup for the last
    // one is still open. Every path below also needs the popup layer.
    if (_isBuying || _isCheckingBoughtItems || !UIManager::Popup())
        return;
    if (commodity->Id == ShopSystem::SendCoinKey) {
        auto* popup = UIManager::Popup()->Tooltip<TransferCoinPopup>();
        popup->Set();
        popup->Show(engine::Vec2(0));
    } else if (commodity->Id == PlayerSlotId) {
        CheckPlayerSlots(commodity);
    } else {
        Confirm(commodity);
    }
}

// Who has more characters than slots would buy one that is of no use yet.
void ShopGroup::CheckPlayerSlots(const CommodityPtr& commodity) {
    // Blocks further taps during the request, and is released first thing in the answer, before a
    // message or a confirmation appears.
    SetIsBuying(true);
    Clusters::RequestAccounts(
        Session::GatewayUrl, *this, [this, commodity](const std::optional<Clusters::Account>& account) {
            SetIsBuying(false);
            if (!account)
                return UIManager::SystemMsg(Utils::Question::Explanation(), 3);
            const int characters = static_cast<int>(account->Players.size()), slots = account->PlayerSlotCount;
            // With 3 characters and 3 slots one more slot allows a fourth character, so there is
            // nothing to warn about.
            if (slots >= characters)
                return Confirm(commodity);
            auto* box = UIManager::MessageBox();
            box->AddKeyValueInfo(std::string(T::_("현재 보유한 캐릭터")),
                                 engine::Concat("<alert>", characters, "</alert>"));
            box->AddKeyValueInfo(std::string(T::_("캐릭터 슬롯 수")), engine::Concat(slots));
            // The hint names the slots needed for one new character: 5 characters on 3 slots need
            // 5 - 3 + 1 = 3 more.
            const std::string hint = engine::Concat(
                T::_("[icon=icon_make_alert] 캐릭터 슬롯의 개수보다 캐릭터 개수가 더 많기 때문에, 지금 이상품을 "
                     "구입하셔도 <alert>즉시 추가 캐릭터를 생성할 수 없습니다.</alert>"),
                '\n',
                T::_("[icon=icon_make_alert] 기존 캐릭터를 삭제하거나, {0}개의 추가 슬롯을 구입하면 새 캐릭터를 생성할 "
                     "수 있습니다.",
                     characters - slots + 1));
            // The warning does not forbid the purchase: on OK it goes on to the usual
            // confirmation, otherwise it ends here.
            box->Show(T::_("캐릭터 슬롯을 구매하시겠습니까?"), hint, [self = engine::Ref(this), commodity](bool isOk) {
                if (isOk && self)
                    self->Confirm(commodity);
            });
        });
}

void ShopGroup::Confirm(const CommodityPtr& commodity) {
    auto* popup = UIManager::Popup()->Tooltip<ShopBuyConfirmPopup>();
    // Nothing is bought until the popup calls back, and what is bought is the commodity it
    // returns.
    popup->Set(commodity, [self = engine::Ref(this)](const CommodityPtr& chosen) {
        if (self)
            self->OnBuyCommodity(chosen);
    });
    popup->Show(engine::Vec2(0));
}

void ShopGroup::OnBuyCommodity(const CommodityPtr& commodity) {
    // Stays set until one of the two callbacks below has run.
    SetIsBuying(true);
    const engine::Ref<ShopGroup> self(this);
    ShopSystem::Instance().PurchaseCommodity(
        *commodity,
        [self, commodity](const Messages::Purchased& purchased, bool withVoucher) {
            if (self)
                self->OnPurchased(commodity, purchased, withVoucher);
        },
        [self] {
            // Played even if the window is gone, since the player should still hear that the
            // purchase failed.
            SoundManager::PlayEvent("ui_menu_store_item_buy_fail");
            if (self)
                self->SetIsBuying(false);
        });
}

void ShopGroup::OnPurchased(const CommodityPtr& commodity, const Messages::Purchased& purchased, bool withVoucher) {
    constexpr std::size_t FewBoxes = 9;
    SetIsBuying(false);
    SoundManager::PlayEvent("ui_menu_store_item_buy_success");
    const engine::Ref<ShopGroup> self(this);
    if (commodity->IsRandomBox()) {
        // The cutscene goes by the number of results: 10 get the X10 one, 9 or fewer X1.
        const auto boxes =
            purchased.Purchases.size() > FewBoxes ? Cutscene::RandomBoxType::X10 : Cutscene::RandomBoxType::X1;
        // The results wait for the loader's callback, so the purchases are copied into it; the
        // message is only a reference here.
        Cutscene::Loader::LoadRandomBoxCutscene(
            [self, commodity, purchases = purchased.Purchases, withVoucher] {
                if (self)
                    self->ShowPurchasedPage(commodity, purchases, withVoucher);
            },
            boxes);
    } else {
        // Keeps BuyCommodity shut until the popup is finished. Random boxes do not set it, so
        // their retry button works at once.
        _isCheckingBoughtItems = true;
        // The outer lambda may refer to self because it is used within this call. The inner one
        // outlives it and holds its own copy.
        const auto show = [&self](TooltipBase& popup) {
            popup.AddOnFinished([self] {
                if (self)
                    self->_isCheckingBoughtItems = false;
            });
            popup.Show(engine::Vec2(0));
        };
        if (commodity->Category == Commodity::UICategory::Package) {
            auto* popup = UIManager::Popup()->Tooltip<ShopPackageBoughtPopup>();
            popup->Set(commodity);
            show(*popup);
        } else {
            auto* popup = UIManager::Popup()->Tooltip<ShopBoughtPopup>();
            // The callback leads straight to the purchases box.
            popup->Set(commodity, [self] {
                if (self)
                    self->OpenPurchases();
            });
            show(*popup);
        }
    }
    // What is on offer can change with a purchase, so the list is fetched again for either kind.
    // The tabs are not rebuilt, and the scroll position is not reset.
    ShopSystem::Instance().GetCommodities([self](const CommodityList& commodities) {
        if (!self)
            return;
        self->_commodities = commodities;
        self->Refresh(false);
    });
}

void ShopGroup::ShowPurchasedPage(const CommodityPtr& commodity, const Purchases& purchases, bool withVoucher) {
    _purchasedPage->Show(commodity, purchases, withVoucher);
    // Switched off after the page is up; HidePurchasedPage is the counterpart that restores it.
    _mainWidget->Object().SetActive(false);
}

void ShopGroup::HidePurchasedPage() {
    // Also called when no results are showing, as on each opening, so it must work from any state
    // and leave the main widget active.
    _purchasedPage->Hide();
    _mainWidget->Object().SetActive(true);
}
}
