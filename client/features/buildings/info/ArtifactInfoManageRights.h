#pragma once

#include <memory>
#include <optional>
#include <string_view>
#include <variant>
#include <vector>

#include "clans/ClanSystem.h"
#include "engine/events/Signal.h"
#include "engine/objects/Component.h"
#include "messages/buildings/Access.h"
#include "uikit/ListObjectPool.h"

namespace engine::ui {
class Label;
}
class BinaryToggleSlider;
class EstateInfo;

// One group of people, and whether a building is open to them.
class ArtifactInfoManageRightsNode : public engine::Component {
public:
    void Set(std::string_view name, bool isOpen);
    bool Value() const;
    bool IsChanged() const { return Value() != _originValue; }

    REFLECTED_COMPONENT(ArtifactInfoManageRightsNode)

private:
    engine::Ref<engine::ui::Label> _textLabel;
    engine::Ref<BinaryToggleSlider> _toggleButton;
    bool _originValue = false;
};

// Where the owner of an estate opens a building to friends, to members of his tribe or to everybody.
class ArtifactInfoManageRights : public engine::Component {
public:
    engine::Signal<> Closed;

    void Set(const Messages::ArtifactAccess& access, std::shared_ptr<EstateInfo> estate);
    std::optional<Messages::ArtifactAccess> GetChangedAccess() const;  // none when everything is as it was

    void OnCreate() override;

    REFLECTED_COMPONENT(ArtifactInfoManageRights)

private:
    struct Others {};
    using Group = std::variant<Others, Shared::Player::FriendType, int>;  // a friend's type, or a role in the tribe

    void UpdateRightsNodes(const ClanSystem::ClanPtr& ownerClan);

    engine::Ref<engine::ui::Label> _titleLabel;
    engine::Ref<ArtifactInfoManageRightsNode> _nodeBase;
    ListObjectPool<ArtifactInfoManageRightsNode> _nodes;
    std::vector<Group> _groups;  // by node
    Messages::ArtifactAccess _access;
    std::shared_ptr<EstateInfo> _estate;
};
