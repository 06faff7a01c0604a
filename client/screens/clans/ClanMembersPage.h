/*
 * Declares the page with two tabs, members and appliers, and the buttons for what can be done with
 * the one picked. The current tab, the picked member and the actions behind the buttons are all
 * kept on the page. The steps that change the clan take their input as arguments.
 */
#pragma once

#include <optional>
#include <string>
#include <vector>

#include "clans/ClanMemberSorter.h"
#include "clans/ClanMenuPage.h"
#include "uikit/ListObjectPool.h"
#include "uikit/SelectableWidget.h"
#include "uikit/scroll/KInfiniteScrollView.h"

namespace Player {
struct PlayerInfo;
}
namespace engine::ui {
class Label;
}
class ClanMemberNode;
class SelectableButton;

// One of the two lists of the page, with how many are in it.
class ClanMembersTab : public SelectableWidget {
public:
    // Takes finished text rather than a number, so the caller decides how the count is written.
    void SetCount(std::string_view count);

    REFLECTED_COMPONENT(ClanMembersTab)

private:
    engine::Ref<engine::ui::Label> _countLabel;
};

// Who belongs to the player's tribe, and who would like to. What can be done with somebody appears once he is picked.
class ClanMembersPage : public ClanMenuPage {
public:
    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override;

    REFLECTED_COMPONENT(ClanMembersPage)

private:
    enum class Tab { Member, Applier };
    enum class ClanAction { Kick, Leave, PromoteMember, PlayerInfo };
    using Member = Logic::Clan::Member;

    void Refresh();
    void SelectTab(Tab tab);
    void ShowTab(bool reset);
    void SelectMember(const std::optional<Member>& member);
    // Const, so it works out the choices without touching the buttons or the selection.
    std::vector<ClanAction> FindActions(const Member& member) const;
    void DoAction(ClanAction action);
    // Static like the three below it: they see only their arguments, not the page's tab or
    // selection.
    static void KickMember(const Player::PlayerInfo& info);
    static void LeaveClan();
    static void ShowRoleSelector(const Member& target);
    static void ChangeRole(const Member& target, const Messages::MemberRole& role);

    engine::Ref<ClanMembersTab> _membersTab;
    engine::Ref<ClanMembersTab> _appliersTab;
    engine::Ref<KInfiniteScrollView> _membersScroll;
    engine::Ref<engine::SceneObject> _noApplier;
    engine::Ref<engine::SceneObject> _bottomBar;
    engine::Ref<SelectableButton> _buttonBase;
    engine::Ref<SelectableButton> _manageRoleButton;

    // A plain pointer that keeps nothing alive, null until it is set.
    KInfiniteScrollView::View<Member, ClanMemberNode>* _memberView = nullptr;
    ListObjectPool<SelectableButton> _buttons;
    std::vector<ClanAction> _buttonActions;  // of the buttons
    // A copy, so it outlives a rebuilt list but may lag behind it. Empty means that nobody is
    // picked.
    std::optional<Member> _selected;
    Tab _currentTab = Tab::Member;
    ClanMemberSorter _memberSorter;
};
