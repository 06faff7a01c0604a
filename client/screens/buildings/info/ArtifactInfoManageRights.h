#pragma once

#include <memory>
#include <optional>
#include <string>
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
class KWidgetScrollView;
class SelectableButton;

// One group of people, whether a building is open to them, and how many things they may take out of it.
class ArtifactInfoManageRightsNode : public engine::Component {
public:
    engine::Signal<ArtifactInfoManageRightsNode&> InventoryAccessEditClicked;

    void Set(std::string_view name, bool isOpen, std::optional<int> takeOutCount);  // -1 for any number
    const std::string& Text() const { return _text; }
    bool Value() const { return _value; }  // whether it is open to them
    std::optional<int> InventoryAccessCount() const { return _takeOutCount; }
    void ChangeInventoryAccessCount(int count);
    bool IsChanged() const { return Value() != _originValue || _takeOutCount != _originTakeOutCount; }

    void OnCreate() override;

    REFLECTED_COMPONENT(ArtifactInfoManageRightsNode)

private:
    void TextUpdate();

    engine::Ref<engine::ui::Label> _textLabel;
    engine::Ref<BinaryToggleSlider> _toggleButton;
    std::string _text;
    bool _value = false;
    bool _originValue = false;
    std::optional<int> _takeOutCount;  // none for a building that is not rationed
    std::optional<int> _originTakeOutCount;
};

// Where the owner of an estate opens a building to friends, to members of his tribe or to everybody.
class ArtifactInfoManageRights : public engine::Component {
public:
    engine::Signal<> Closed;
    engine::Signal<ArtifactInfoManageRightsNode&> InventoryAccessEdited;  // its count is to be chosen

    void Set(const Messages::ArtifactAccess& access, std::shared_ptr<EstateInfo> estate);
    std::optional<Messages::ArtifactAccess> GetChangedAccess() const;  // none when everything is as it was

    void OnCreate() override;

    REFLECTED_COMPONENT(ArtifactInfoManageRights)

private:
    struct Others {};
    using Group = std::variant<Others, Shared::Player::FriendType, int>;  // a friend's type, or a role in the tribe

    void UpdateRightsNodes(const ClanSystem::ClanPtr& ownerClan);
    void ShowHelp();

    engine::Ref<engine::ui::Label> _titleLabel;
    engine::Ref<engine::SceneObject> _helpButton;
    engine::Ref<SelectableButton> _moveToManageUIButton;
    engine::Ref<KWidgetScrollView> _scrollView;
    engine::Ref<ArtifactInfoManageRightsNode> _nodeBase;
    ListObjectPool<ArtifactInfoManageRightsNode> _nodes;
    std::vector<Group> _groups;  // by node
    Messages::ArtifactAccess _access;
    std::shared_ptr<EstateInfo> _estate;
};
