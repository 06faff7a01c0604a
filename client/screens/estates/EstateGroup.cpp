/*
 * Runs the tabbed estate window and the licence warning shown after the loading curtain. Opening
 * picks a tab, hides the pages behind a loading ring and asks EstateSystem for the licences; the
 * answer lands in OnEstateLicenses, which stores them in _licenses and lets ShowPage fill the page
 * of the chosen tab. While _loading is set, tabs can be chosen but no page is drawn. The answer
 * also sets _nextUpdateAt, the next moment at which something changes state, and OnFrame asks
 * again once it has passed. Changes of tribe, licence or warphole end in the same
 * OnEstateLicenses.
 */
#include "estates/EstateGroup.h"

#include <algorithm>

#include "clans/ClanBasePage.h"
#include "clans/ClanSystem.h"
#include "core/AdvertisingKit.h"
#include "core/Enums.h"
#include "core/Times.h"
#include "engine/app/Time.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/text/Concat.h"
#include "estates/EstateInfo.h"
#include "estates/EstateLicenseExtension.h"
#include "estates/EstatePage.h"
#include "estates/EstateSystem.h"
#include "interaction/InteractionObject.h"
#include "interaction/InteractionSystem.h"
#include "items/Inventory.h"
#include "map/routes/RecommendRegionPage.h"
#include "net/Connections.h"
#include "player/PlayerBehavior.h"
#include "text/Culture.h"
#include "text/T.h"
#include "text/TimedeltaFormatter.h"
#include "ui/UIManager.h"
#include "uikit/IconTabList.h"
#include "uikit/LoadingRingWidget.h"
#include "uikit/MessageBox.h"
#include "uikit/PopupGroup.h"

using L10N::T;
using Logic::Item::Inventory;
using Shared::Economy::Currency;
using Shared::Estate::OwnerType;

REFLECT_MEMBER_ENUM(EstateGroup, Menu, Private, Clan, Base, RecommendedRegion)
REFLECT_COMPONENT(EstateGroup, UIBase, FIELDS(_tabWidget, _mainContainer, _estatePage, _recommendPage, _clanBasePage),
                  CALLS())

namespace {
// The player's or his tribe's estate on which he stands.
std::shared_ptr<EstateInfo> OwnEstateHere() {
    const PlayerBehavior* player = PlayerBehavior::LocalPlayer.Get();
    const auto estate = player ? EstateSystem::GetEstateInfo(player->CurrentTile) : nullptr;
    // A warphole does not count: TryOpen would take it for the Clan tab's land, and the estate
    // action would be offered on it.
    const bool isOwn = estate && estate->IsLocalPlayers() && estate->License().Type != OwnerType::ClanWarphole;
    return isOwn ? estate : nullptr;
}

// Empty when the owner need not worry.
std::string WarningOf(const Messages::EstateLicense& license) {
    // Two deadlines count: one for the deposit, one for the licence itself. With more than a day
    // of deposit left there is no warning; with less, the text names the time left. A missing time
    // counts as 0, thus as past. Deposit for 5 more hours and expiry in 29 gives the text with 5
    // hours; deposit gone and expiry in 90 minutes gives the last call below.
    const double now = Times::ServerTime();
    const bool isClan = license.Type == OwnerType::ClanEstate;
    std::string text;
    if (const double left = license.DepositRunsOutAt.value_or(0) - now; left > 0) {
        if (left > Times::Day)
            return {};
        const std::string time = L10N::TimedeltaFormatter::FormatTimedelta(left, 2, "min");
        text = isClan ? T::_(
                            "<em>부족 영토 유효기간</em>이 <em>{0}</em> 뒤 끝납니다. 권리를 잃지 않도록 영토 선언을 "
                            "연장해주세요.",
                            time)
                      : T::_(
                            "<em>사유지 유효기간</em>이 <em>{0}</em> 뒤 끝납니다. 권리를 잃지 않도록 영토 선언을 "
                            "연장해주세요.",
                            time);
    }
    const double left = license.ExpiresAt.value_or(0) - now;
    if (left <= 0)
        return text;
    // Stands before the check of the text, so in the last two hours this wording wins even if some
    // deposit is left.
    if (left < 2 * Times::Hour)
        return std::string(
            isClan ? T::_("다른 개척자들이 <em>부족의 땅과 재산</em>을 차지할 수 있게 됩니다! <em>부족 영토 "
                          "유효기간</em>을 지금 연장하세요!")
                   : T::_("다른 개척자들이 <em>당신의 땅과 재산</em>을 차지할 수 있게 됩니다! <em>사유지 "
                          "유효기간</em>을 지금 연장하세요!"));
    if (!text.empty())
        return text;  // still paid for
    AdvertisingKit::CreatePlacement("EstateExpired");
    return std::string(isClan
                           ? T::_("<em>부족 영토 유효기간</em>이 끝나서 임시 보호중입니다! <em>땅과 재산</em>을 잃지 "
                                  "않도록 연장하세요.")
                           : T::_("<em>사유지 유효기간</em>이 끝나서 임시 보호중입니다! <em>땅과 재산</em>을 잃지 "
                                  "않도록 연장하세요."));
}

// The handlers hold their own copy of the licence, since they run when the player answers and the
// reference may be gone by then. OK here only leads to the extension popup; the request is sent on
// the OK of that one. The result tells whether a box was shown.
bool Warn(const std::optional<Messages::EstateLicense>& license) {
    const std::string text = license ? WarningOf(*license) : std::string();
    if (text.empty())
        return false;
    UIManager::MessageBox()->Show(
        text,
        [estate = *license](bool isOk) {
            if (isOk)
                EstateGroup::ShowEstateExtendPopup(estate, [estate] {
                    EstateSystem::ExtendEstate(estate.EstateId, EstateLicenseExtension::ExtensionCost(estate));
                });
        },
        T::_("연장"), T::_("나중에"));
    return true;
}
}

void EstateGroup::OnFirstFrame() {
    UIBase::OnFirstFrame();
    _tabWidget->OnChosen(*this, &EstateGroup::SelectMenu);
    ClanSystem::Instance().ClanChanged.Add(*this, &EstateGroup::OnTribeChanged);
    ClanSystem::Instance().ClanInfoUpdated.Add(*this, [this] {
        if (IsOpened())
            FillTabs();
    });
    auto& interactions = InteractionSystem::Instance();
    interactions.RegisterContextActionFinder([](InteractionSystem::Actions& actions) {
        if (OwnEstateHere())
            actions.emplace_back(InteractionData::Interaction::EstateMenu);
    });
    interactions.AddInteractionHandler(InteractionData::Interaction::EstateMenu,
                                       [self = engine::Ref(this)](const InteractionObject&) {
                                           if (self)
                                               self->Open();
                                       });
    // The window may be gone when the curtain lifts, hence the check. The answer goes to a static
    // method, so the warning does not depend on the window being open.
    UIManager::OnLoadingCurtainHidden([self = engine::Ref(this)] {
        if (self)
            EstateSystem::GetEstateLicenses(&EstateGroup::CheckWarningEstate);
    });
}

void EstateGroup::CheckWarningEstate(const Messages::EstateLicenses& licenses) {
    // At most one box: the tribe's licence is looked at only when the private one gave no warning.
    if (!Warn(licenses.Private))
        Warn(licenses.ClanEstate);
}

void EstateGroup::ShowEstateExtendPopup(const Messages::EstateLicense& estate, std::function<void()> onOk) {
    const bool isClan = estate.Type == OwnerType::ClanEstate;
    const std::int64_t cost = EstateLicenseExtension::ExtensionCost(estate);
    const std::int64_t deposit = EstateLicenseExtension::DepositLeft(estate);
    // Counted from the end of the deposit and not from now, so time already paid for is kept. With
    // 3 days left and an extension of 7, the date shown lies 10 days ahead.
    const DateTime expiry = Times::UnixTimeToClientTime(estate.DepositRunsOutAt.value_or(Times::ServerTime()) +
                                                        EstateSystem::ExtendDays * Times::Day);

    MessageBox& box = *UIManager::MessageBox();
    box.AddKeyValueInfo(
        T::_("예치금"),
        engine::Concat(Inventory::CurrencyFormat(deposit, Currency::TStone), " [icon=popup_arrow:0.5] <em>",
                       Inventory::CurrencyFormat(deposit + cost, Currency::TStone), "</em>"));
    box.AddKeyValueInfo(T::_("연장 시 만료일"), T::Culture().Format(expiry, "g"));
    if (isClan)
        box.SetClanFund();
    else
        box.SetCurrencyInfo(Currency::TStone);
    box.Show(
        isClan ? T::_("부족 영토 유효 기간을 일주일 연장합니다.") : T::_("사유지 유효 기간을 일주일 연장합니다."),
        isClan ? T::_("부족 영토 유효 기간은 부족 영토를 확장하거나 축소하면 달라집니다.")
               : T::_("사유지 유효 기간은 사유지를 확장하거나 축소하면 달라집니다."),
        [onOk = std::move(onOk)](bool isOk) {
            if (isOk && onOk)
                onOk();
        },
        Inventory::ToCurrencyButtonText(T::_("연장"), cost, Currency::TStone), T::_("취소"));
}

void EstateGroup::Open(Menu menu) {
    // An open window can switch at once. For a closed one the wish is kept aside, because TryOpen
    // picks the tab itself and would override it.
    if (IsOpened())
        SelectMenu(menu);
    else
        _forceSelectMenu = menu;
    Open();  // it may lie below another window
}

void EstateGroup::AddUriMethods(UriMethods& methods) {
    UIBase::AddUriMethods(methods);
    methods.Add("", *this, &EstateGroup::SelectMenuUri);
}

void EstateGroup::SelectMenuUri(std::string_view menu) {
    if (const auto found = Utils::Extensions::TryEnum<Menu>(menu))
        Open(*found);
}

bool EstateGroup::TryOpen() {
    if (!UIBase::TryOpen())
        return false;
    // Later choices win: first the tab of last time, then the kind of estate under his feet, then
    // the one asked for through Open(menu), which is used up by this opening.
    Menu menu = _selectedMenu;
    if (const auto estate = OwnEstateHere())
        menu = estate->License().Type == OwnerType::Player ? Menu::Private : Menu::Clan;
    if (_forceSelectMenu)
        menu = *std::exchange(_forceSelectMenu, {});
    // Must be set before SelectMenu below, or ShowPage would draw the licences of an earlier
    // opening until the new ones arrive.
    _loading = true;
    _estatePage->Hide();
    _recommendPage->Hide();
    _clanBasePage->Hide();
    if (auto* ring = UIManager::Popup() ? UIManager::Popup()->LoadingRing() : nullptr)
        ring->AttachToWidget(*_mainContainer);
    FillTabs();
    // Fails when a tribe tab was remembered or asked for but he has no tribe; Private has no such
    // condition.
    if (!SelectMenu(menu))
        SelectMenu(Menu::Private);
    AskForLicenses();
    return true;
}

void EstateGroup::FillTabs() {
    _tabWidget->BeginLoad();
    _tabWidget->Add(Menu::Private, "estate_private_s", T::_("개인"));
    _tabWidget->Add(Menu::Clan, "icon_clan_createclan", T::_("부족"));
    _tabWidget->Add(Menu::Base, "estate_base_icon_s", T::_("거점"));
    _tabWidget->Add(Menu::RecommendedRegion, "icon_recommend_island", T::_("추천 섬"));
    _tabWidget->EndLoad();
    for (const Menu menu : {Menu::Clan, Menu::Base})
        _tabWidget->Get(_tabWidget->IndexOf(menu))->SetSuppressed(!ClanSystem::Instance().PlayerClan());
    _tabWidget->Select(_selectedMenu);
}

// The land of his former tribe is no longer his.
void EstateGroup::OnTribeChanged() {
    if (!IsOpened())
        return;
    // Cleared at once, so that the page drawn by SelectMenu does not show the former tribe's land
    // until the answer comes.
    _licenses.ClanEstate.reset();
    _licenses.ClanCargoWaphole.reset();
    const PlayerBehavior* player = PlayerBehavior::LocalPlayer.Get();
    const bool isForTribes = _selectedMenu == Menu::Clan || _selectedMenu == Menu::Base;
    if (isForTribes)
        SelectMenu(player && player->HasClan() ? _selectedMenu : Menu::Private);
    AskForLicenses();
}

void EstateGroup::AskForLicenses() {
    EstateSystem::GetEstateLicenses([self = engine::Ref(this)](const Messages::EstateLicenses& licenses) {
        if (self)
            self->OnEstateLicenses(licenses);
    });
}

bool EstateGroup::SelectMenu(Menu menu) {
    const PlayerBehavior* player = PlayerBehavior::LocalPlayer.Get();
    const bool isForClans = menu == Menu::Clan || menu == Menu::Base;
    // Refused before _selectedMenu changes, so the earlier choice stands and the caller can pick
    // another.
    if (isForClans && !(player && player->HasClan())) {
        UIManager::SystemMsg(T::_("부족에 가입하면 이용 가능합니다."), 4);
        return false;
    }
    _selectedMenu = menu;
    _tabWidget->Select(menu);
    if (!_loading)
        ShowPage();
    return true;
}

void EstateGroup::ShowPage() {
    // Private and Clan share _estatePage, so between those two it is not hidden but shown again
    // with other arguments.
    if (_selectedMenu != Menu::RecommendedRegion)
        _recommendPage->Hide();
    if (_selectedMenu != Menu::Base)
        _clanBasePage->Hide();
    if (_selectedMenu == Menu::RecommendedRegion || _selectedMenu == Menu::Base)
        _estatePage->Hide();
    if (_selectedMenu == Menu::RecommendedRegion) {
        // This runs again with later answers of the server, and a page already on view must not be
        // shown a second time.
        if (!_recommendPage->IsShown())
            _recommendPage->Show(true);
        return;
    }
    if (_selectedMenu == Menu::Base)
        return _clanBasePage->Show(_licenses);
    if (_selectedMenu == Menu::Clan)
        _estatePage->Show(OwnerType::ClanEstate, _licenses.ClanEstate, _licenses.LargestClanEstateSize);
    else
        _estatePage->Show(OwnerType::Player, _licenses.Private, _licenses.LargestPrivateEstateSize);
}

void EstateGroup::OnEstateLicenses(const Messages::EstateLicenses& licenses) {
    if (!IsOpened())
        return;
    _licenses = licenses;
    const double now = Times::ServerTime();
    double next = 0;
    // Keeps the earliest moment still ahead; 0 means none yet. With now at 1000 and the times 900,
    // 1600 and 1300, next becomes 1600 and then 1300.
    const auto consider = [&](double time) {
        if (time > now && (next <= 0 || time < next))
            next = time;
    };
    const auto sizeOf = [&](const std::optional<Messages::EstateLicense>& license) {
        if (!license)
            return 0;
        consider(license->ActivatedAt);
        consider(license->ExpiresAt.value_or(0));
        consider(license->ProtectedUntil.value_or(0));
        return license->Size;
    };
    // The largest size must not fall below the present one, and a change passed on by
    // OnEstateLicenseChange brings no new record. With 10 stored, a licence grown to 12 raises it
    // to 12, while one shrunk to 8 leaves it at 10.
    _licenses.LargestPrivateEstateSize = std::max(_licenses.LargestPrivateEstateSize, sizeOf(licenses.Private));
    _licenses.LargestClanEstateSize = std::max(_licenses.LargestClanEstateSize, sizeOf(licenses.ClanEstate));
    if (const auto& base = licenses.ClanCargoWaphole; base && base->BattleInfo) {
        consider(base->BattleInfo->CycleProtectionUntil);
        consider(base->BattleInfo->CycleUntil);
    }
    // Turned from server time into the engine clock that OnFrame compares with: next 1300 at
    // server time 1000 and engine time 50 gives 350.
    _nextUpdateAt = next > 0 ? static_cast<float>(next - now) + engine::Time::Now : 0;

    if (std::exchange(_loading, false))
        if (auto* ring = UIManager::Popup() ? UIManager::Popup()->LoadingRing() : nullptr)
            ring->DetachFromWidget(*_mainContainer);
    ShowPage();
}

void EstateGroup::OnEstateLicenseChange(OwnerType owner, const std::optional<Messages::EstateLicense>& license) {
    // While loading, the awaited answer will replace all of _licenses, so a single change is
    // dropped.
    if (!IsOpened() || _loading)
        return;
    if (owner == OwnerType::Player)
        _licenses.Private = license;
    else if (owner == OwnerType::ClanEstate)
        _licenses.ClanEstate = license;
    // Passes a copy, because OnEstateLicenses overwrites _licenses while it still reads its
    // argument.
    OnEstateLicenses(Messages::EstateLicenses(_licenses));
}

void EstateGroup::OnClanCargoWarpholeChange(const std::optional<Messages::ClanCargoWarphole>& warphole) {
    _licenses.ClanCargoWaphole = warphole;
    if (IsOpened())
        AskForLicenses();  // the line may have been cut before the server heard of it
}

void EstateGroup::OnFrame() {
    if (IsOpened() && _nextUpdateAt > 0 && _nextUpdateAt < engine::Time::Now) {
        // Cleared first, so that one request goes out and not one per frame until the answer sets
        // a new time.
        _nextUpdateAt = 0;
        AskForLicenses();
    }
}

engine::SceneObject* EstateGroup::DelcarePrivateEstateButton() const {
    return IsOpened() ? _estatePage->DelcarePrivateEstateButton() : nullptr;
}

engine::SceneObject* EstateGroup::GetTabWidgetTransform(Menu menu) const {
    auto* tab = IsOpened() ? _tabWidget->Get(_tabWidget->IndexOf(menu)) : nullptr;
    return tab ? &tab->Object() : nullptr;
}

engine::SceneObject* EstateGroup::GetRecommendedRegionNodeTransform(Shared::Region::Role role) const {
    return IsOpened() && _recommendPage->IsShown() ? _recommendPage->GetRegionNodeTransform(role) : nullptr;
}
