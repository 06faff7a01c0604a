#include "social/ChatableBase.h"

#include "engine/objects/ReflectComponent.h"
#include "player/PlayerBehavior.h"

namespace {

class ChatableCharacter : public ChatableBase {
public:
    explicit ChatableCharacter(CharacterBehavior& owner) : _owner(&owner) {}

    std::string EntityId() const override { return _owner ? _owner->EntityId : std::string(); }
    engine::Vec3 ChatterPosition() const override {
        if (!_owner)
            return engine::Vec3(0);
        const engine::SceneObject* body = _owner->GetBodyPartTransform(Shared::Battle::BodyPart::Body, false);
        return body ? body->Place().Position() : _owner->CurrentPosition();
    }

private:
    engine::Ref<CharacterBehavior> _owner;
};

class ChatablePlayer : public ChatableCharacter {
public:
    explicit ChatablePlayer(PlayerBehavior& owner) : ChatableCharacter(owner), _player(&owner) {}

    bool IsVisible() const override { return _player && _player->GetVisible(); }
    bool IsLocalPlayer() const override { return _player && _player->IsLocalPlayer(); }
    std::string ChatterName() const override { return _player ? _player->PlayerName : std::string(); }
    bool ChatLineAddible() const override { return true; }
    std::optional<PortraitBuilder::Argument> GetPortraitArgument(ChatData::PortraitEmotion) const override {
        return _player ? std::optional(PortraitBuilder::MakeArgument(_player->Display, _player->IsMale)) : std::nullopt;
    }

private:
    engine::Ref<PlayerBehavior> _player;
};

// Keeps a character's speaker as long as there is the character.
class ChatableOwner : public engine::Component {
public:
    std::shared_ptr<ChatableBase> Chatable;

    REFLECTED_COMPONENT(ChatableOwner)
};
REFLECT_COMPONENT(ChatableOwner, engine::Component, FIELDS(), CALLS())
}

std::optional<PortraitBuilder::Argument> ChatableBase::GetPortraitArgument(ChatData::PortraitEmotion) const {
    if (PortraitName().empty())
        return {};
    return PortraitBuilder::Argument{.Preset = PortraitName()};
}

std::shared_ptr<ChatableBase> ChatableBase::Of(CharacterBehavior& character) {
    auto& owner = character.Object().GetOrAdd<ChatableOwner>();
    if (!owner.Chatable) {
        if (auto* player = dynamic_cast<PlayerBehavior*>(&character))
            owner.Chatable = std::make_shared<ChatablePlayer>(*player);
        else
            owner.Chatable = std::make_shared<ChatableCharacter>(character);
    }
    return owner.Chatable;
}
