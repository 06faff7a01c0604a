#pragma once

#include <memory>
#include <vector>

#include "clans/Clan.h"
#include "engine/events/Signal.h"
#include "engine/ui/Widget.h"
#include "uikit/ListObjectPool.h"

namespace engine::ui {
class Label;
}
class KWidgetScrollView;
class SelectableButton;

// A role of the tribe and what it allows.
class MemberRoleNode : public engine::ui::Widget {
public:
    engine::Signal<MemberRoleNode&> EditClicked;
    engine::Signal<MemberRoleNode&, int> MoveClicked;  // one up or one down

    const Messages::MemberRole& Role() const { return _role; }
    void Set(const Messages::MemberRole& role, bool isLocked);

    void OnCreate() override;

    REFLECTED_COMPONENT(MemberRoleNode)

private:
    engine::Ref<engine::ui::Label> _nameLabel;
    engine::Ref<engine::ui::Label> _permissionLabel;
    engine::Ref<SelectableButton> _upButton;
    engine::Ref<SelectableButton> _downButton;
    engine::Ref<SelectableButton> _roleEditButton;
    Messages::MemberRole _role;
};

// The roles of a tribe, the highest first. Their order is stored when the player leaves the list.
class MemberRoleList : public engine::ui::Widget {
public:
    engine::Signal<> RoleAdded;
    engine::Signal<const std::vector<int>&> RoleOrderUpdated;  // the ids of all roles
    engine::Signal<const Messages::MemberRole&> EditClicked;

    void Set(std::shared_ptr<Logic::Clan::Clan> clan);

    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override;

    REFLECTED_COMPONENT(MemberRoleList)

private:
    void Refresh();
    bool IsLocked(const Messages::MemberRole& role) const;
    void Layout();
    void OnRoleMoved(const MemberRoleNode& node, int delta);
    void ApplyRoleOrder();

    engine::Ref<engine::ui::Label> _infoLabel;
    engine::Ref<KWidgetScrollView> _scrollView;
    engine::Ref<MemberRoleNode> _baseRoleNode;
    engine::Ref<SelectableButton> _addRoleButton;
    ListObjectPool<MemberRoleNode> _roleList;
    std::shared_ptr<Logic::Clan::Clan> _clan;
    std::vector<Messages::MemberRole> _roles;  // in the order that is shown
};
