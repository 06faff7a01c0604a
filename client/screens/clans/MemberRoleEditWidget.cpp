/*
 * Edits the name and the permissions of one role. Clicks on permissions change _role, while
 * _before stays as Set received it, which lets Reset and IsModified work without the clan.
 * Submitting and deleting only raise signals; saving is up to the listener. The permission nodes
 * are made once in OnCreate, in the order of Clan::Permissions, and drawing and clicking both rely
 * on that shared index.
 */
#include "clans/MemberRoleEditWidget.h"

#include "engine/objects/ReflectComponent.h"
#include "engine/text/Concat.h"
#include "engine/ui/Label.h"
#include "engine/ui/TextInput.h"
#include "engine/ui/TouchHandler.h"
#include "text/LocalizeSystem.h"
#include "text/LocalizeUtil.h"
#include "text/T.h"
#include "ui/UIManager.h"
#include "uikit/PopupGroup.h"
#include "uikit/SelectableButton.h"
#include "uikit/popups/WidgetTooltipControl.h"
#include "uikit/scroll/KScrollView.h"

using L10N::T;
using Logic::Clan::Clan;
using Shared::Clan::Permissions;

REFLECT_COMPONENT(PermissionNode, SelectableWidget, FIELDS(_nameLabel, _descriptionLabel), CALLS())
REFLECT_COMPONENT(MemberRoleEditWidget, engine::ui::Widget,
                  FIELDS(_scrollView, _nameWidget, _roleNameInput, _roleNameHelpLabel, _permissionBase, _submitButton,
                         _deleteRoleButton),
                  CALLS())

void PermissionNode::Set(Permissions permission) {
    // The text key comes from the enum value by reflection, and the description's key is the same
    // with a suffix. A new permission therefore needs both texts.
    const std::string key = LocalizeUtil::GetKey(ReflectionOf(permission), static_cast<std::int64_t>(permission));
    _nameLabel->SetText(LocalizeSystem::Get(key));
    _descriptionLabel->SetText(LocalizeSystem::Get(key + "_description"));
}

void MemberRoleEditWidget::OnCreate() {
    _roleNameInput->SetPlaceholder(T::_("등급명을 입력하세요"));
    _roleNameHelpLabel->SetText(engine::Concat("[icon=icon_question_big] ", LocalizeUtil::GetNameRoleHelpText()));
    engine::ui::EventListener::Get(_roleNameHelpLabel->Object()).Clicked.Add(*this, [this](auto*) { ShowNameRules(); });
    _submitButton->Clicked.Add(*this, &MemberRoleEditWidget::OnSubmit);
    // The id is read at the click, so it belongs to the role being edited then.
    _deleteRoleButton->Clicked.Add(*this, [this] { RoleRemoved(_role.Id); });

    _permissions.SetBase(_permissionBase);
    _permissions.SetUseBase(true);
    _permissions.Init(
        [this](PermissionNode& node) { node.Clicked.Add(*this, [this, &node] { OnClickPermission(node); }); });
    // The name goes in first so that it stands above the permissions, which the loop appends.
    _scrollView->Widgets = {_nameWidget};
    _permissions.BeginLoad();
    for (const Permissions permission : Clan::Permissions()) {
        PermissionNode& node = *_permissions.GetNext();
        node.Set(permission);
        _scrollView->Widgets.emplace_back(node.Widget());
    }
    _permissions.EndLoad();
}

void MemberRoleEditWidget::Set(const Messages::MemberRole& role, bool isNew) {
    // Must be set before Reset, which copies it into _role and fills the input and the nodes.
    _before = role;
    _deleteRoleButton->Object().SetActive(!isNew);
    Reset();
    _scrollView->ResetPosition();
}

void MemberRoleEditWidget::Reset() {
    _role = _before;
    _roleNameInput->SetValue(_role.Name.value_or(""));
    ShowPermissions();
}

bool MemberRoleEditWidget::IsModified() const {
    // The typed name lives in the input until submitting, so it is compared from there. A role
    // without a name counts as an empty one, as in Reset, so opening it does not look like a
    // change.
    return _role.Permissions != _before.Permissions || _roleNameInput->Value() != _before.Name.value_or("");
}

void MemberRoleEditWidget::ShowPermissions() {
    for (int i = 0; i < _permissions.Count(); ++i)
        _permissions[i]->SetSelected(
            MemberRoleExtension::HasPermission(_role, Clan::Permissions()[static_cast<std::size_t>(i)]));
}

void MemberRoleEditWidget::OnClickPermission(const PermissionNode& node) {
    // Refused before anything is changed, so the nodes keep showing the role as it is.
    if (MemberRoleExtension::IsSuperuser(_role))
        return UIManager::SystemMsg(T::_("최고 관리자 등급은 권한을 수정할 수 없습니다."), 3);
    const auto permission = Clan::Permissions()[static_cast<std::size_t>(_permissions.IndexOf(&node))];
    // Exclusive or flips just this permission: 6 with a permission of 2 becomes 4, and a second
    // click makes it 6 again. The nodes are then redrawn from _role.
    _role.Permissions = Permissions(static_cast<int>(_role.Permissions) ^ static_cast<int>(permission));
    ShowPermissions();
}

void MemberRoleEditWidget::OnSubmit() {
    // Sends a copy and leaves _before alone, so if saving fails the edits still count as modified.
    Messages::MemberRole role = _role;
    role.Name = _roleNameInput->Value();
    if (MemberRoleExtension::IsSuperuser(role))
        role.Permissions = Permissions(-1);  // also those that are still to come
    RoleChanged(role);
}

void MemberRoleEditWidget::ShowNameRules() {
    auto* popup = UIManager::Popup()->Tooltip<WidgetTooltipControl>();
    popup->Set({}, std::string(LocalizeUtil::GetNameRoleDescription()), 480);
    popup->Direction = TooltipBase::TooltipDirection::Vertical;
    popup->Show(*_roleNameHelpLabel, {0, -8});
}
