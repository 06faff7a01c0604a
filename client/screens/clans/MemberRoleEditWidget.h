/*
 * Declares the role editor and the node that stands for one permission in it. The owner passes a
 * role to Set and listens to the two signals to save or remove it.
 */
#pragma once

#include <vector>

#include "clans/Clan.h"
#include "engine/events/Signal.h"
#include "engine/ui/Widget.h"
#include "uikit/ListObjectPool.h"
#include "uikit/SelectableWidget.h"

namespace engine::ui {
class Label;
class TextInput;
}
class KWidgetScrollView;
class SelectableButton;

// Something that a role may allow.
class PermissionNode : public SelectableWidget {
public:
    void Set(Shared::Clan::Permissions permission);

    REFLECTED_COMPONENT(PermissionNode)

private:
    engine::Ref<engine::ui::Label> _nameLabel;
    engine::Ref<engine::ui::Label> _descriptionLabel;
};

// Changes the name of a role and what it allows, or removes it.
class MemberRoleEditWidget : public engine::ui::Widget {
public:
    engine::Signal<const Messages::MemberRole&> RoleChanged;  // he wants to save it
    // Carries the id of the role; finding another role for its members is left to the listener.
    engine::Signal<int> RoleRemoved;

    void Set(const Messages::MemberRole& role, bool isNew);
    // Compares with the role last passed to Set, not with the clan's current one.
    bool IsModified() const;
    void Reset();

    void OnCreate() override;

    REFLECTED_COMPONENT(MemberRoleEditWidget)

private:
    void OnClickPermission(const PermissionNode& node);
    void ShowPermissions();
    void OnSubmit();
    void ShowNameRules();

    engine::Ref<KWidgetScrollView> _scrollView;
    engine::Ref<engine::ui::Widget> _nameWidget;
    engine::Ref<engine::ui::TextInput> _roleNameInput;
    engine::Ref<engine::ui::Label> _roleNameHelpLabel;
    engine::Ref<PermissionNode> _permissionBase;
    engine::Ref<SelectableButton> _submitButton;
    engine::Ref<SelectableButton> _deleteRoleButton;

    // One index serves both, so the nodes must not be sorted or filtered on their own.
    ListObjectPool<PermissionNode> _permissions;  // as Clan::Permissions
    // The working copy. Clicks change its permissions, but a typed name does not reach it.
    Messages::MemberRole _role;
    // Replaced only by Set, so Reset can go back to it any number of times.
    Messages::MemberRole _before;
};
