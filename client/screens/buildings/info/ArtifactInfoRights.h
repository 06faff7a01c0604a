#pragma once

#include <memory>
#include <optional>

#include "clans/ClanSystem.h"
#include "engine/events/Signal.h"
#include "engine/objects/Component.h"
#include "messages/buildings/Access.h"

namespace engine::ui {
class Label;
}
class EstateInfo;
class SelectableButton;

// Whom a building is open to beyond the rights of its estate, and how much the local player may still take out of it.
class ArtifactInfoRights : public engine::Component {
public:
    engine::Signal<> ManageButtonClicked;
    engine::Signal<> Resized;  // more has become known

    void Set(const Messages::ArtifactAccess& access, std::shared_ptr<EstateInfo> estate);

    void OnCreate() override;

    REFLECTED_COMPONENT(ArtifactInfoRights)

private:
    using FriendType = Shared::Player::FriendType;

    void RefreshHasPermissionList();
    void ShowTakeOutCount();
    void UpdateLayout();
    void ShowWhenItStartsAnew() const;           // the counting of what he has taken out
    std::optional<int> GetTakeOutCount() const;  // -1 for any number; none while it is not known

    engine::Ref<engine::ui::Label> _rightsLabel;
    engine::Ref<engine::ui::Label> _inventoryAccessLabel;
    engine::Ref<SelectableButton> _manageButton;
    Messages::ArtifactAccess _access;
    std::shared_ptr<EstateInfo> _estate;
    ClanSystem::ClanPtr _ownerClan;  // null while it is not known
    std::optional<FriendType> _friendType;
    unsigned _sequence = 0;  // of the latest Set: answers to earlier ones don't count
};
