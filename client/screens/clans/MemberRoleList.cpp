/*
 * Lists the clan's roles and lets the player change their order. Moves act on _roles, a copy of
 * the clan's roles, and the new order is sent as one signal when the list is disabled, if it
 * differs from the clan's. Nodes only report clicks; the list checks and carries out the moves,
 * then lays out all nodes again. A clan update loads the copy afresh.
 */
#include "clans/MemberRoleList.h"

#include <algorithm>

#include "clans/ClanSystem.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/text/Concat.h"
#include "engine/ui/Label.h"
#include "text/T.h"
#include "uikit/SelectableButton.h"
#include "uikit/scroll/KScrollView.h"

REFLECT_COMPONENT(MemberRoleNode, engine::ui::Widget,
                  FIELDS(_nameLabel, _permissionLabel, _upButton, _downButton, _roleEditButton), CALLS())
REFLECT_COMPONENT(MemberRoleList, engine::ui::Widget, FIELDS(_infoLabel, _scrollView, _baseRoleNode, _addRoleButton),
                  CALLS())

void MemberRoleNode::OnCreate() {
    // Connects a button so that clicks are dropped while it is suppressed. That is what keeps a
    // locked node from sending signals.
    const auto raise = [this](SelectableButton& button, auto raise) {
        button.Clicked.Add(*this, [&button, raise] {
            if (!button.Suppressed())
                raise();
        });
    };
    // The number is the step within the list: -1 towards the top, 1 towards the end.
    raise(*_upButton, [this] { MoveClicked(*this, -1); });
    raise(*_downButton, [this] { MoveClicked(*this, 1); });
    raise(*_roleEditButton, [this] { EditClicked(*this); });
}

// The head's role stays on top.
void MemberRoleNode::Set(const Messages::MemberRole& role, bool isLocked) {
    _role = role;
    _nameLabel->SetText(MemberRoleExtension::GetName(role));
    _permissionLabel->SetText(MemberRoleExtension::DescribePermissions(role));
    // The superuser role cannot be moved, but it can still be edited unless it is locked.
    const bool isRoot = MemberRoleExtension::IsSuperuser(role);
    _upButton->SetSuppressed(isLocked || isRoot);
    _downButton->SetSuppressed(isLocked || isRoot);
    _roleEditButton->SetSuppressed(isLocked);
}

void MemberRoleList::OnCreate() {
    _infoLabel->SetText(engine::Concat("[icon=icon_make_alert] ", L10N::T::_("등급의 순서를 변경할 수 있습니다.")));
    _roleList.SetBase(_baseRoleNode);
    _roleList.SetUseBase(true);
    _roleList.Init([this](MemberRoleNode& node) {
        node.EditClicked.Add(*this, [this](const MemberRoleNode& clicked) { EditClicked(clicked.Role()); });
        node.MoveClicked.Add(*this, &MemberRoleList::OnRoleMoved);
    });
    _addRoleButton->Clicked.Add(*this, [this] { RoleAdded(); });
}

void MemberRoleList::OnEnable() {
    Widget::OnEnable();
    ClanSystem::Instance().ClanInfoUpdated.Add(*this, &MemberRoleList::Refresh);
}

void MemberRoleList::OnDisable() {
    if (ClanSystem::HasInstance())
        ClanSystem::Instance().ClanInfoUpdated.Remove(*this);
    // Comes after unsubscribing, so a clan update that follows from the new order does not refresh
    // the list being hidden.
    ApplyRoleOrder();
    Widget::OnDisable();
}

void MemberRoleList::Set(std::shared_ptr<Logic::Clan::Clan> clan) {
    _clan = std::move(clan);
    Refresh();
    _scrollView->ResetPosition();
}

void MemberRoleList::Refresh() {
    if (!_clan)
        return;
    _roles = _clan->RoleInfos();
    Layout();
}

// Nobody changes roles that ranked above his own before he moved any.
bool MemberRoleList::IsLocked(const Messages::MemberRole& role) const {
    const Messages::MemberRole* mine = ClanSystem::GetPlayerRole(*_clan);
    // The grade is taken from the clan, because moves renumber the copies. With an own grade of 2,
    // roles that had 0 and 1 stay locked and those from 2 on stay free, wherever they have been
    // moved. A superuser finds nothing locked; a player without a role finds everything locked.
    const Messages::MemberRole* known = _clan->GetRole(role.Id);
    return !mine || (!MemberRoleExtension::IsSuperuser(*mine) && known && known->Grade < mine->Grade);
}

void MemberRoleList::Layout() {
    _scrollView->Widgets.clear();
    _roleList.BeginLoad();
    for (const Messages::MemberRole& role : _roles) {
        MemberRoleNode& node = *_roleList.GetNext();
        node.Set(role, IsLocked(role));
        _scrollView->Widgets.emplace_back(&node);
    }
    _roleList.EndLoad();
    // Added after the roles, so the button for a new one ends the list.
    _scrollView->Widgets.emplace_back(_addRoleButton->Widget());
    _scrollView->Reposition(false, true);
}

void MemberRoleList::OnRoleMoved(const MemberRoleNode& node, int delta) {
    const auto moved = std::ranges::find(_roles, node.Role().Id, &Messages::MemberRole::Id);
    const std::ptrdiff_t target = moved - _roles.begin() + delta;
    // Refuses a role that is no longer listed, a step past either end and the superuser's place.
    // In a list of superuser, A, B, moving B up goes from index 2 to 1 and gives superuser, B, A;
    // moving A up would hit index 0 and does nothing.
    if (moved == _roles.end() || target < 0 || target >= std::ssize(_roles) ||
        MemberRoleExtension::IsSuperuser(_roles[static_cast<std::size_t>(target)]))
        return;
    std::iter_swap(moved, _roles.begin() + target);
    for (int grade = 0; Messages::MemberRole & role : _roles)  // as the server will number them
        role.Grade = grade++;
    // This fills the nodes again, so the clicked node may hold another role afterwards.
    Layout();
}

void MemberRoleList::ApplyRoleOrder() {
    if (!_clan)
        return;
    const auto idsOf = [](const std::vector<Messages::MemberRole>& roles) {
        std::vector<int> ids;
        for (const Messages::MemberRole& role : roles)
            ids.push_back(role.Id);
        return ids;
    };
    // Takes the roles and leaves the copy empty, so disabling twice sends the order once.
    // Comparing ids is enough, as the grades follow from the positions.
    const std::vector<int> order = idsOf(std::exchange(_roles, {}));
    // An empty list means nothing was loaded since the last time, and is not sent as an order.
    if (!order.empty() && order != idsOf(_clan->RoleInfos()))
        RoleOrderUpdated(order);
}
