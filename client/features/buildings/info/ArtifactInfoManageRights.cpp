/*
 * Shows one toggle row per group of people and turns what the player switched back into an access
 * message. Set keeps a copy of the access and builds the rows at once; for an estate not owned by
 * a player they are built again when the clan's roles arrive. GetChangedAccess then compares the
 * rows with their starting values. _nodes and _groups are filled side by side, so the same index
 * stands for the same group in both.
 */
#include "buildings/info/ArtifactInfoManageRights.h"

#include "clans/Clan.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/ui/Label.h"
#include "engine/ui/TouchHandler.h"
#include "estates/EstateInfo.h"
#include "text/T.h"
#include "uikit/BinaryToggleSlider.h"

REFLECT_COMPONENT(ArtifactInfoManageRightsNode, engine::Component, FIELDS(_textLabel, _toggleButton), CALLS())
REFLECT_COMPONENT(ArtifactInfoManageRights, engine::Component, FIELDS(_titleLabel, _nodeBase), CALLS())

using ClanPtr = ClanSystem::ClanPtr;
using L10N::T;
using Shared::Estate::OwnerType;
using Shared::Player::FriendType;

void ArtifactInfoManageRightsNode::Set(std::string_view name, bool isOpen) {
    // IsChanged compares the toggle with this, so switching it there and back counts as no change.
    _originValue = isOpen;
    _textLabel->SetText(name);
    _toggleButton->Set(isOpen ? 1 : 0, false, false);
}

bool ArtifactInfoManageRightsNode::Value() const {
    return _toggleButton->Value();
}

void ArtifactInfoManageRights::OnCreate() {
    _nodes.SetBaseObject(&_nodeBase->Object());
    _nodes.Init();
    engine::ui::EventListener::Get(_titleLabel->Object()).Clicked.Add(*this, [this](engine::SceneObject*) {
        Closed();
    });
}

void ArtifactInfoManageRights::Set(const Messages::ArtifactAccess& access, std::shared_ptr<EstateInfo> estate) {
    _access = access;
    _estate = std::move(estate);
    UpdateRightsNodes(nullptr);
    if (_estate->License().Type == OwnerType::Player)
        return;
    ClanSystem::GetClanInfo(_estate->License().OwnerId, [self = engine::Ref<ArtifactInfoManageRights>(this),
                                                         estate = _estate](const ClanPtr& clan) {
        // The answer may come after the panel is gone or has been given another estate; roles of
        // the earlier one must not land in its rows.
        if (self && clan && self->_estate == estate)
            self->UpdateRightsNodes(clan);
    });
}

void ArtifactInfoManageRights::UpdateRightsNodes(const ClanPtr& ownerClan) {
    constexpr int MostNodes = 6;
    _groups.clear();
    _nodes.BeginLoad();
    // A group without an entry, or without a list to look in, comes in as null and shows as
    // closed. Past six rows the rest is dropped from both lists: a clan's estate shows outsiders
    // and at most five roles.
    const auto add = [this](Group group, std::string_view name, const bool* isOpen) {
        if (_groups.size() == MostNodes)
            return;
        _groups.push_back(group);
        _nodes.GetNext()->Set(name, isOpen && *isOpen);
    };
    if (_estate->License().Type == OwnerType::Player)
        for (const auto& [type, name] :
             {std::pair(FriendType::BestFriend, T::_("친한 친구")), {FriendType::JustFriend, T::_("친구")}})
            add(type, name, _access.Friends ? _access.Friends->Find(type) : nullptr);
    add(Others(), T::_("외부인"), &_access.Others);
    if (ownerClan)
        for (const Messages::MemberRole& role : ownerClan->RoleInfos())
            if (!MemberRoleExtension::IsSuperuser(role))
                add(role.Id, MemberRoleExtension::GetName(role),
                    _access.ClanMembers ? _access.ClanMembers->Find(role.Id) : nullptr);
    _nodes.EndLoad();
    _nodes.Reposition({0, -1, 0}, 8);
}

std::optional<Messages::ArtifactAccess> ArtifactInfoManageRights::GetChangedAccess() const {
    // Starting from the full copy keeps what has no row or was not touched; a missing list is made
    // only once a group of its kind changes.
    Messages::ArtifactAccess access = _access;
    bool isChanged = false;
    for (int i = 0; i < _nodes.Count(); ++i) {
        const ArtifactInfoManageRightsNode& node = *_nodes[i];
        if (!node.IsChanged())
            continue;
        isChanged = true;
        const Group& group = _groups[static_cast<std::size_t>(i)];
        if (const auto* type = std::get_if<FriendType>(&group)) {
            if (!access.Friends)
                access.Friends.emplace();
            (*access.Friends)[*type] = node.Value();
        } else if (const int* role = std::get_if<int>(&group)) {
            if (!access.ClanMembers)
                access.ClanMembers.emplace();
            (*access.ClanMembers)[*role] = node.Value();
        } else {
            access.Others = node.Value();
        }
    }
    return isChanged ? std::optional(access) : std::nullopt;
}
