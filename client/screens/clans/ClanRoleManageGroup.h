#pragma once

#include <memory>
#include <span>

#include "ui/UIBase.h"

namespace Logic::Clan {
class Clan;
}
namespace Messages {
struct MemberRole;
}
class MemberRoleEditWidget;
class MemberRoleList;

// The roles of the player's tribe: their order, their names and what they allow.
class ClanRoleManageGroup : public UIBase {
public:
    using UIBase::Open;
    void Open(const std::shared_ptr<Logic::Clan::Clan>& clan);

    void OnFirstFrame() override;

    REFLECTED_COMPONENT(ClanRoleManageGroup)

protected:
    bool TryClose() override;  // first from a role back to the list
    std::optional<UnsavedWork> Unsaved() override;

private:
    void ShowRoleList();
    void ShowRoleEdit(const Messages::MemberRole& role, bool isNew);
    void OnAddRole();
    void OnChangeRole(const Messages::MemberRole& role);
    void OnRemoveRole(int roleId);

    engine::Ref<MemberRoleList> _roleList;
    engine::Ref<MemberRoleEditWidget> _roleEditWidget;
    std::shared_ptr<Logic::Clan::Clan> _clan;
    bool _isModifying = false;  // the server has not answered yet
};
