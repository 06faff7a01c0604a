/*
 * Switches the role window between the list of roles and the editor for one role, and turns the
 * signals of both into ClanSystem calls. Whether the editor's object is active is the only record
 * of which one is showing, and TryClose and Unsaved go by it. After a change or a removal
 * succeeds, the list is shown again with the clan's roles.
 */
#include "clans/ClanRoleManageGroup.h"

#include <algorithm>

#include "clans/ClanSystem.h"
#include "clans/MemberRoleEditWidget.h"
#include "clans/MemberRoleList.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/text/Concat.h"
#include "text/T.h"
#include "ui/UIManager.h"
#include "uikit/PopupGroup.h"
#include "uikit/popups/GenericSelector.h"

using engine::Concat;
using L10N::T;
using Messages::MemberRole;

REFLECT_COMPONENT(ClanRoleManageGroup, UIBase, FIELDS(_roleList, _roleEditWidget), CALLS())

void ClanRoleManageGroup::OnFirstFrame() {
    UIBase::OnFirstFrame();
    _roleList->EditClicked.Add(*this, [this](const MemberRole& role) { ShowRoleEdit(role, false); });
    _roleList->RoleAdded.Add(*this, &ClanRoleManageGroup::OnAddRole);
    // The list sends this from its OnDisable, so it also comes when the editor takes the list's
    // place. The handler needs nothing from this window.
    _roleList->RoleOrderUpdated.Add(*this,
                                    [](const std::vector<int>& order) { ClanSystem::SetMemberRoleGrades(order, {}); });
    _roleEditWidget->RoleChanged.Add(*this, &ClanRoleManageGroup::OnChangeRole);
    _roleEditWidget->RoleRemoved.Add(*this, &ClanRoleManageGroup::OnRemoveRole);
}

void ClanRoleManageGroup::Open(const ClanSystem::ClanPtr& clan) {
    // Stored first, since ShowRoleList hands it to the list.
    _clan = clan;
    UIBase::Open();
    ShowRoleList();
}

bool ClanRoleManageGroup::TryClose() {
    // From the editor, the first attempt only goes back to the list and returns false to keep the
    // window open; the next one reaches the base class.
    if (!_roleEditWidget->Object().IsActive())
        return UIBase::TryClose();
    ShowRoleList();
    return false;
}

std::optional<UnsavedWork> ClanRoleManageGroup::Unsaved() {
    if (!_roleEditWidget->Object().IsActive() || !_roleEditWidget->IsModified())
        return {};
    // Reset brings back the role as the editor received it, so it no longer counts as modified.
    return UnsavedWork::Changes([editor = _roleEditWidget] { editor->Reset(); });
}

void ClanRoleManageGroup::ShowRoleList() {
    _roleEditWidget->Object().SetActive(false);
    _roleList->Object().SetActive(true);
    _roleList->Set(_clan);
}

void ClanRoleManageGroup::ShowRoleEdit(const MemberRole& role, bool isNew) {
    const MemberRole edited = role;  // it may lie in the list that is hidden now
    // Hiding the list makes it send a changed order, so that goes out before the role is edited.
    _roleList->Object().SetActive(false);
    _roleEditWidget->Object().SetActive(true);
    _roleEditWidget->Set(edited, isNew);
}

void ClanRoleManageGroup::OnAddRole() {
    MemberRole role{.Id = 0, .Grade = 0, .UserType = Shared::Clan::UserType::Normal};
    // The new role gets an id above the highest and ranks last: ids 1, 2, 5 with grades 0, 1, 2
    // lead to id 6 and grade 3. Without any roles both stay 0.
    for (const MemberRole& known : _clan->RoleInfos()) {
        role.Id = std::max(role.Id, known.Id + 1);
        role.Grade = std::max(role.Grade, known.Grade + 1);
    }
    ShowRoleEdit(role, true);
}

void ClanRoleManageGroup::OnChangeRole(const MemberRole& role) {
    // The exchange sets the flag and returns its old value, so a second submit is dropped while
    // the first is pending. The answer clears the flag either way; after a failure the editor
    // stays open with what was entered.
    if (std::exchange(_isModifying, true))
        return;
    ClanSystem::SetMemberRoleInfo(role, [self = engine::Ref(this)](bool isSuccess) {
        if (!self)
            return;
        self->_isModifying = false;
        if (isSuccess && self->IsOpened())
            self->ShowRoleList();
    });
}

// Its members need another one. A player gives them none that ranks above his own.
void ClanRoleManageGroup::OnRemoveRole(int roleId) {
    const MemberRole* mine = ClanSystem::GetPlayerRole(*_clan);
    if (!mine)
        return;
    auto* selector = UIManager::Popup()->Tooltip<GenericSelector>();
    selector->ResetArguments();
    selector->SetTitle(std::string(T::_("부족원의 새로운 등급을 정해주세요.")));
    std::vector<int> destinations;
    // A lower grade ranks higher: a player of grade 2 is offered grades 2 and 3 but not 0 or 1,
    // while a superuser is offered them all. The role to be removed is never a choice; it fills
    // the info text instead.
    for (const MemberRole& role : _clan->RoleInfos()) {
        const std::string permissions = MemberRoleExtension::DescribePermissions(role);
        if (role.Id == roleId) {
            selector->SetInfo(
                T::Format("[size=26]<em>{0}</em>[/size]\n{1}", MemberRoleExtension::GetName(role), permissions));
        } else if (MemberRoleExtension::IsSuperuser(*mine) || role.Grade >= mine->Grade) {
            selector->AddItem(Concat(MemberRoleExtension::GetName(role), "\n[size=20][A29166]", permissions));
            // Added in step with the selector's items, so the index picked there finds its role id
            // here.
            destinations.push_back(role.Id);
        }
    }
    if (destinations.empty())
        return UIManager::SystemMsg(T::_("해당 등급을 옮길 수 있는 곳이 없습니다"), 3);
    selector->SetSelected([self = engine::Ref(this), roleId, destinations](int index) {
        // Drops an index that matches no choice, such as -1, before it is used on the vector.
        if (index < 0 || index >= static_cast<int>(destinations.size()))
            return;
        ClanSystem::RemoveMemberRole(roleId, destinations[static_cast<std::size_t>(index)], [self](bool isSuccess) {
            if (self && isSuccess && self->IsOpened())
                self->ShowRoleList();
        });
    });
    selector->Show();
}
