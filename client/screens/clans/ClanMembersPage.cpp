/*
 * Shows the people of the player's tribe in two tabs, members and appliers, with a bar of actions
 * for the selected member. Every update of the tribe goes through Refresh, which has the sorter
 * order both lists and then shows the current tab. Showing a tab finds the selected person again
 * in the new list, and selecting him rebuilds the buttons from what the player's role allows. Each
 * action ends in a request to the tribe system or opens a popup, and the harsher ones ask first.
 * Button i stands for action i, so both lists have to change together.
 */
#include "clans/ClanMembersPage.h"

#include "clans/ClanMemberNode.h"
#include "clans/ClanRoleManageGroup.h"
#include "clans/ClanSystem.h"
#include "core/Session.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/text/Concat.h"
#include "engine/ui/Label.h"
#include "player/PlayerInfo.h"
#include "social/PlayerInfoManager.h"
#include "social/PlayerInfoPopup.h"
#include "text/T.h"
#include "ui/UIManager.h"
#include "uikit/MessageBox.h"
#include "uikit/PopupGroup.h"
#include "uikit/SelectableButton.h"
#include "uikit/popups/GenericSelector.h"

using engine::Concat;
using L10N::T;
using Shared::Clan::Permissions;

REFLECT_COMPONENT(ClanMembersTab, SelectableWidget, FIELDS(_countLabel), CALLS())
REFLECT_COMPONENT(ClanMembersPage, ClanMenuPage,
                  FIELDS(_membersTab, _appliersTab, _membersScroll, _noApplier, _bottomBar, _buttonBase,
                         _manageRoleButton),
                  CALLS())

namespace {

const Messages::MemberRole* PlayerRole() {
    const auto& clan = ClanSystem::Instance().PlayerClan();
    return clan ? ClanSystem::GetPlayerRole(*clan) : nullptr;
}

// Without a tribe or a role the player may do nothing.
bool CanPlayer(Permissions permission) {
    const Messages::MemberRole* role = PlayerRole();
    return role && MemberRoleExtension::HasPermission(*role, permission);
}
}

void ClanMembersTab::SetCount(std::string_view count) {
    _countLabel->SetText(count);
}

void ClanMembersPage::OnCreate() {
    // The first function marks the selection as well, because a row that is filled later would
    // otherwise miss it.
    _memberView = &_membersScroll->Initialize<Member, ClanMemberNode>(
        [this](ClanMemberNode& node, const Member& member) {
            node.Set(member);
            node.SetSelected(_selected == member);
        },
        [this](ClanMemberNode& node) {
            node.Clicked.Add(*this, [this, &node] {
                // A second tap on the selected member clears the selection. Appliers can't be
                // selected, as their rows have buttons of their own.
                if (!node.Member.IsApplier)
                    SelectMember(_selected == node.Member ? std::nullopt : std::optional(node.Member));
            });
        });
    _buttons.SetBase(_buttonBase);
    _buttons.SetUseBase(true);
    _buttons.Init([this](SelectableButton& button) {
        button.Clicked.Add(*this, [this, &button] {
            // Buttons are pooled, so the action is looked up by position at the tap and not bound
            // to the button.
            const auto index = static_cast<std::size_t>(_buttons.IndexOf(&button));
            if (index < _buttonActions.size())
                DoAction(_buttonActions[index]);
        });
    });
    _membersTab->Clicked.Add(*this, [this] { SelectTab(Tab::Member); });
    _appliersTab->Clicked.Add(*this, [this] { SelectTab(Tab::Applier); });
    _manageRoleButton->Clicked.Add(*this, [] {
        auto* roles = UIManager::FindScript<ClanRoleManageGroup>();
        if (roles && ClanSystem::Instance().PlayerClan())
            roles->Open(ClanSystem::Instance().PlayerClan());
    });
}

void ClanMembersPage::OnEnable() {
    ClanSystem::Instance().ClanInfoUpdated.Add(*this, &ClanMembersPage::Refresh);
    _currentTab = Tab::Member;
    // Drops the selection of an earlier visit before Refresh, or ShowTab would bring it back.
    SelectMember({});
    Refresh();
}

void ClanMembersPage::OnDisable() {
    if (ClanSystem::HasInstance())
        ClanSystem::Instance().ClanInfoUpdated.Remove(*this);
}

void ClanMembersPage::Refresh() {
    const auto& clan = ClanSystem::Instance().PlayerClan();
    if (!clan)
        return;
    _membersTab->SetCount(T::Format("{0} / {1}", clan->MemberCount(), clan->Capacity));
    _appliersTab->Object().SetActive(CanPlayer(Permissions::ApproveMember));
    _appliersTab->SetCount(Concat(clan->Appliers.size()));
    _manageRoleButton->Object().SetActive(CanPlayer(Permissions::EditClanInfo));
    // An update leads back to the members, so the page can't stay on the appliers after their tab
    // has been hidden.
    _currentTab = Tab::Member;
    // The sorter calls back only while it exists and no later request has been made. Until then
    // the rows show the former order.
    _memberSorter.Request(*clan, [this] { ShowTab(false); });
}

void ClanMembersPage::SelectTab(Tab tab) {
    if (_currentTab == tab)
        return;
    _currentTab = tab;
    // The selection belongs to the tab that is being left, so it is cleared before the other list
    // is shown.
    SelectMember({});
    ShowTab(true);
}

// Shows what the sorter holds for the current tab. The flag is true for a change of tab and false
// for an update, and goes on to the scroll view.
void ClanMembersPage::ShowTab(bool reset) {
    const bool isMembers = _currentTab == Tab::Member;
    _membersTab->SetSelected(isMembers);
    _appliersTab->SetSelected(!isMembers);
    const auto& list = isMembers ? _memberSorter.Members : _memberSorter.Appliers;
    _noApplier->SetActive(!isMembers && list.empty());
    // Stays empty if the selected person isn't in the list any more, which then closes the bar.
    std::optional<Member> selected;
    for (const Member& member : list)
        if (_selected == member)
            selected = member;  // he may have another role by now
    _memberView->SetList(list);
    _membersScroll->Reposition(reset);
    // Comes after SetList, so that the marks are set on the rows of the new list.
    SelectMember(selected);
}

// Keeps the selection, the marks on the rows and the bar in step. With nobody selected the bar is
// hidden and the old actions are left alone, as DoAction does nothing without a selection.
void ClanMembersPage::SelectMember(const std::optional<Member>& member) {
    constexpr int Gap = 12;
    // Indexed by the value of the action, so the order here must match that of ClanAction.
    static constexpr std::string_view Texts[] = {T::N_("추방"), T::N_("탈퇴"), T::N_("등급 변경"),
                                                 T::N_("캐릭터 정보")};
    _selected = member;
    for (ClanMemberNode* node : _memberView->List())
        node->SetSelected(_selected == node->Member);
    _bottomBar->SetActive(member.has_value());
    if (!member)
        return;
    // The actions are replaced before the buttons are counted, so every button has one.
    _buttonActions = FindActions(*member);
    _buttons.Set(static_cast<int>(_buttonActions.size()));
    for (int i = 0; i < _buttons.Count(); ++i) {
        const ClanAction action = _buttonActions[static_cast<std::size_t>(i)];
        const bool isHarm = action == ClanAction::Kick || action == ClanAction::Leave;
        _buttons[i]->SetStyle(isHarm ? PresetButton::Style::Alert : PresetButton::Style::Border);
        _buttons[i]->SetText(T::_(Texts[static_cast<int>(action)]));
    }
    _buttons.Reposition({-1, 0, 0}, Gap);
}

// The server decides; this only leaves out what it would refuse.
std::vector<ClanMembersPage::ClanAction> ClanMembersPage::FindActions(const Member& member) const {
    const auto& clan = ClanSystem::Instance().PlayerClan();
    const Messages::MemberRole* mine = PlayerRole();
    const Messages::MemberRole* his = clan ? clan->GetRole(member.RoleId) : nullptr;
    const bool isPlayer = member.EntityId == Session::PlayerId;
    std::vector<ClanAction> actions;
    // A low grade number is a high role. Only grade 0 can expel, and not himself.
    if (mine && mine->Grade == 0 && !isPlayer)
        actions.push_back(ClanAction::Kick);
    if (isPlayer)
        actions.push_back(ClanAction::Leave);
    // CanPlayer is true only if the player has a role, so mine isn't null when its grade is read.
    // With grade 1 he can change the role of grades 1 and 2, but not of grade 0.
    if (CanPlayer(Permissions::PromoteMember) && his && his->Grade >= mine->Grade)
        actions.push_back(ClanAction::PromoteMember);
    // Offered for everybody, so the bar has at least one button.
    actions.push_back(ClanAction::PlayerInfo);
    return actions;
}

void ClanMembersPage::DoAction(ClanAction action) {
    if (!_selected)
        return;
    switch (action) {
        case ClanAction::Kick:
            // The question needs a name, so the details are fetched first. The id is copied, as
            // the selection may change before they come.
            return PlayerInfoManager::RequestPlayerInfo(
                _selected->EntityId, [id = _selected->EntityId](const Player::PlayerInfo& info) {
                    if (info.Valid)
                        KickMember(info);
                    else
                        ClanSystem::KickMember(id, {});  // nobody knows him any more
                });
        case ClanAction::Leave:
            return LeaveClan();
        case ClanAction::PromoteMember:
            return ShowRoleSelector(*_selected);
        case ClanAction::PlayerInfo:
            return UI::PlayerInfoPopup::RequestShow(_selected->EntityId);
    }
}

void ClanMembersPage::KickMember(const Player::PlayerInfo& info) {
    UIManager::MessageBox()->Show(T::_("정말 <em>{0}</em>{0:-을} 추방하시겠습니까?", info.GetNameFreq(24)),
                                  [id = info.EntityId](bool isSure) {
                                      if (isSure)
                                          ClanSystem::KickMember(id, {});
                                  });
}

void ClanMembersPage::LeaveClan() {
    // The tribe may have been lost since the button was made, and then there is nothing to leave.
    if (const auto& clan = ClanSystem::Instance().PlayerClan())
        UIManager::MessageBox()->Show(T::_("정말 <em>{0}</em> 부족을 떠나시겠습니까?", clan->Name), [](bool isSure) {
            if (isSure)
                ClanSystem::LeaveClan({});
        });
}

void ClanMembersPage::ShowRoleSelector(const Member& target) {
    const auto& clan = ClanSystem::Instance().PlayerClan();
    const Messages::MemberRole* mine = PlayerRole();
    if (!clan || !mine)
        return;
    auto* selector = UIManager::Popup()->Tooltip<GenericSelector>();
    selector->ResetArguments();
    selector->SetTitle(std::string(T::_("등급 변경")));
    std::vector<Messages::MemberRole> roles;
    for (const Messages::MemberRole& role : clan->RoleInfos()) {
        // The player can't grant a role above his own unless he is a superuser. With grade 2 he is
        // offered grades 2 and below in rank, not 0 or 1.
        if (role.Grade < mine->Grade && !MemberRoleExtension::IsSuperuser(*mine))
            continue;
        // The role isn't in the list yet, so the size is the index it is about to get. After two
        // earlier entries that is 2.
        if (role.Id == target.RoleId)
            selector->DefaultSelectedIndex(static_cast<int>(roles.size()));
        selector->AddItem(Concat(MemberRoleExtension::GetName(role), "\n[size=20][A29166]",
                                 MemberRoleExtension::DescribePermissions(role)));
        // Grows only together with AddItem. A skipped role must be missing from both, or the
        // chosen index would mean another role.
        roles.push_back(role);
    }
    // Holds copies, since the tribe may be updated while the selector is open.
    selector->SetSelected([target, roles](int index) {
        if (index >= 0 && index < static_cast<int>(roles.size()))
            ChangeRole(target, roles[static_cast<std::size_t>(index)]);
    });
    selector->Show();
}

void ClanMembersPage::ChangeRole(const Member& target, const Messages::MemberRole& role) {
    // Ordinary roles are set at once. A superuser's role is confirmed first, because its holder
    // could then change the grade of the one who gave it.
    if (!MemberRoleExtension::IsSuperuser(role))
        return ClanSystem::SetMemberRole(target, role.Id, {});
    const std::string name = PlayerInfoManager::GetCachedPlayerInfoOrEmpty(target.EntityId).GetNameFreq(24);
    UIManager::MessageBox()->Show(
        T::_("<em>{0}</em>님을 <em>{1}</em> 등급으로 변경하시겠습니까?", name, MemberRoleExtension::GetName(role)),
        Concat("<alert>[icon=icon_make_alert] ",
               T::_("부족 내의 모든 권한을 보유하게 되며, 당신의 등급을 변경할 수 있습니다"), "</alert>"),
        [target, id = role.Id](bool isSure) {
            if (isSure)
                ClanSystem::SetMemberRole(target, id, {});
        });
}
