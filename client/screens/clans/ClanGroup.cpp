/*
 * Runs the window of tribe pages. Opening hides the content behind a loading ring and asks for the
 * tribe; the next ClanInfoUpdated reveals the content and builds the tabs, which differ for
 * players with and without a tribe. _selectedMenu ties this together: it can be set before the
 * window opens, is corrected once the tabs are known, and names the page that is asked before
 * closing and about unsaved work.
 */
#include "clans/ClanGroup.h"

#include <algorithm>

#include "clans/ClanMenuPage.h"
#include "clans/ClanResearchPopup.h"
#include "clans/ClanSystem.h"
#include "core/Enums.h"
#include "engine/objects/ReflectComponent.h"
#include "interaction/InteractionSystem.h"
#include "player/PlayerBehavior.h"
#include "text/T.h"
#include "ui/UIManager.h"
#include "uikit/AnimationWidget.h"
#include "uikit/IconMap.h"
#include "uikit/IconTabList.h"
#include "uikit/LoadingRingWidget.h"
#include "uikit/MessageBox.h"
#include "uikit/PopupGroup.h"

using L10N::T;
using ClanMenus = ClanGroup::ClanMenus;

REFLECT_MEMBER_ENUM(ClanGroup, ClanMenus, Invalid, MakeClan, Info, Members, Level, Timeline, Ally, ClanList)
REFLECT_COMPONENT(ClanGroup, UIBase, FIELDS(_tabs, _mainWidget, _menuPages), CALLS())

namespace {
// Null while there is no popup group, so callers test it.
LoadingRingWidget* Ring() {
    return UIManager::Popup() ? UIManager::Popup()->LoadingRing() : nullptr;
}

// Only those who can let them in hear of them.
int CountAppliers() {
    const auto& clan = ClanSystem::Instance().PlayerClan();
    // A role is looked up only when there is a tribe, so a role that is not null implies a clan
    // that can be read below.
    const Messages::MemberRole* role = clan ? ClanSystem::GetPlayerRole(*clan) : nullptr;
    return role && MemberRoleExtension::HasPermission(*role, Shared::Clan::Permissions::ApproveMember)
               ? static_cast<int>(clan->Appliers.size())
               : 0;
}
}

void ClanGroup::OnFirstFrame() {
    UIBase::OnFirstFrame();
    _tabs->OnChosen(*this, &ClanGroup::SelectMenu);
    // Asked at each opening, because TryOpen has hidden the content until ClanInfoUpdated comes.
    OnOpenSucceed.Add(*this, [] {
        ClanSystem::RefreshPlayerClan();
        ClanSystem::GetAllySlots();
    });
    InteractionSystem::Instance().AddInteractionHandler(InteractionSystem::Interaction::Research,
                                                        ClanResearchPopup::Choose);
    // Stays subscribed while the window is closed, as the notification has to follow the number of
    // applicants then too.
    ClanSystem::Instance().ClanInfoUpdated.Add(*this, &ClanGroup::OnUpdateClanInfo);
}

void ClanGroup::AddUriMethods(UriMethods& methods) {
    UIBase::AddUriMethods(methods);
    methods.Add("Menu", *this, &ClanGroup::OpenMenu);
}

void ClanGroup::OpenMenu(std::string_view menu) {
    // A name that is no menu becomes Invalid, which UpdatePlayerClan later replaces with a tab
    // that exists.
    Open(Utils::Extensions::ToEnum(menu, ClanMenus::Invalid));
}

void ClanGroup::Open(ClanMenus menu) {
    // Only remembered here; the page itself is chosen when the news of the tribe arrives.
    _selectedMenu = menu;
    Open();
}

bool ClanGroup::TryOpen() {
    if (!UIBase::TryOpen())
        return false;
    _isWaiting = true;
    _mainWidget->SetActive(false);
    if (auto* ring = Ring())
        ring->AttachToWidget(Object());
    return true;
}

bool ClanGroup::TryClose() {
    // The page can refuse. On the info page Back ends an open editor and returns false, so it
    // takes another attempt to close the window.
    ClanMenuPage* page = PageOf(_selectedMenu);
    if (page && page->Object().IsActive() && !page->Back())
        return false;
    // The window may be closed before the news came, and the ring must not stay attached. As this
    // precedes the base call, a refusal there leaves the content shown without the ring.
    StopWaiting();
    if (!UIBase::TryClose())
        return false;
    // Forgotten so that the next plain Open begins at the default page.
    _selectedMenu = ClanMenus::Invalid;
    return true;
}

std::optional<UnsavedWork> ClanGroup::Unsaved() {
    ClanMenuPage* page = PageOf(_selectedMenu);
    return page && page->Object().IsActive() ? page->Unsaved() : std::nullopt;
}

ClanMenuPage* ClanGroup::PageOf(ClanMenus menu) const {
    const auto found = std::ranges::find(_menuPages, menu, [](const auto& page) { return page->Menu; });
    return found == _menuPages.end() ? nullptr : found->Get();
}

void ClanGroup::OnUpdateClanInfo() {
    // Comes before the test for an open window, otherwise the count would stand still while it is
    // closed.
    _notification.SetCount(CountAppliers());
    if (!IsOpened())
        return;
    StopWaiting();
    UpdatePlayerClan();
}

void ClanGroup::StopWaiting() {
    // The exchange lets only the first call after an opening through; later updates and TryClose
    // then find nothing to undo.
    if (!std::exchange(_isWaiting, false))
        return;
    if (auto* ring = Ring())
        ring->DetachFromWidget(Object());
    _mainWidget->SetActive(true);
}

void ClanGroup::UpdatePlayerClan() {
    const bool hasClan = ClanSystem::Instance().PlayerClan() != nullptr;
    // The order here is the order of the tabs, and the first entry is the page to fall back on.
    const auto menus = hasClan ? std::vector{ClanMenus::Info,     ClanMenus::Members,  ClanMenus::Level,
                                             ClanMenus::Timeline, ClanMenus::ClanList, ClanMenus::Ally}
                               : std::vector{ClanMenus::MakeClan, ClanMenus::ClanList};
    _tabs->BeginLoad();
    for (const ClanMenus menu : menus)
        _tabs->Add(menu, IconMap::Get(menu), T::GetName(menu));
    _tabs->EndLoad();
    _tabs->SetNotification(ClanMenus::Members, CountAppliers() > 0);
    // A selection whose tab is missing is replaced. Someone who leaves his tribe while on Members
    // lands on MakeClan, the front entry; opening without a menu leads to Info with a tribe and to
    // ClanList without one.
    if (_tabs->IndexOf(_selectedMenu) < 0)
        _selectedMenu = _selectedMenu == ClanMenus::Invalid && !hasClan ? ClanMenus::ClanList : menus.front();
    SelectMenu(_selectedMenu);
}

void ClanGroup::SelectMenu(ClanMenus menu) {
    _selectedMenu = menu;
    _tabs->Select(menu);
    const ClanMenuPage* selected = PageOf(menu);
    for (const auto& page : _menuPages) {
        // Read before SetActive changes it: only a page that was off fades in, so an update of the
        // tribe does not make the open page flicker.
        const bool wasShown = page->Object().OwnActive();
        page->Object().SetActive(page == selected);
        if (page != selected || wasShown)
            continue;
        if (auto* fade = AnimationWidget::Get(page->Object(), 0.2f, 0, false)) {
            // Put to zero first so that the second call has something to fade from.
            fade->SetAlpha(0, false);
            fade->SetAlpha(1);
        }
    }
}

void ClanGroup::SearchClansForAlliance() {
    // The flag is up only during the call to SelectMenu, so a page has to read it while it is
    // being activated; afterwards it is down again.
    _redirectedFromAllyPage = true;
    SelectMenu(ClanMenus::ClanList);
    _redirectedFromAllyPage = false;
}

void ClanGroup::JoinClan(const ClanSystem::ClanPtr& clan) {
    const auto& waiting = ClanSystem::Instance().WaitingClan();
    if (waiting && waiting->Id == clan->Id)
        return UIManager::SystemMsg(T::_("이미 가입 신청된 부족입니다."), 3);
    // A new application gives up the one that is waiting, so the question names both tribes in
    // that case.
    const std::string question =
        waiting ? T::_(
                      "<em>{0}</em> 부족에 가입을 신청하면\n<em>{1}</em> 부족의 가입 신청은 취소됩니다.\n"
                      "신청하시겠습니까?",
                      clan->Name, waiting->Name)
                : T::_("<em>{0}</em> 부족에 가입 신청 하시겠습니까?", clan->Name);
    // The handler holds its own pointer to the tribe, which keeps it alive until the player
    // answers.
    UIManager::MessageBox()->Show(question, [clan](bool isSure) {
        if (isSure)
            ClanSystem::JoinClan(*clan, {});
    });
}
