/*
 * Gives the chat one interface to speakers of different kinds: players, humans, scene actors and
 * other characters. ChatableBase::Of picks the class by the character's real type, once, and keeps
 * the speaker in a ChatableOwner component on the character's object. Speakers refer to their
 * character through a Ref and test it before use, because a speaker may still be held when the
 * character is gone. What a class does not override comes from ChatableBase.
 */
#include "social/ChatableBase.h"

#include "creatures/people/HumanBehavior.h"
#include "creatures/people/NPCActorBehavior.h"
#include "engine/objects/ReflectComponent.h"
#include "guide/actors/ClientActorChat.h"
#include "player/PlayerBehavior.h"

namespace {

// The common part, also used as it is for characters of no special kind. Once the owner is gone
// the id is empty and the position is the origin.
class ChatableCharacter : public ChatableBase {
public:
    explicit ChatableCharacter(CharacterBehavior& owner) : _owner(&owner) {}

    std::string EntityId() const override { return _owner ? _owner->EntityId : std::string(); }
    engine::Vec3 ChatterPosition() const override {
        if (!_owner)
            return engine::Vec3(0);
        // The body part is preferred as the place of speech; a character without one speaks from
        // his own position.
        const engine::SceneObject* body = _owner->GetBodyPartTransform(Shared::Battle::BodyPart::Body, false);
        return body ? body->Place().Position() : _owner->CurrentPosition();
    }

private:
    engine::Ref<CharacterBehavior> _owner;
};

// Adds a name and marks the lines as fit for the chat lists. The portrait is built from the
// player's display and sex; the emotion has no effect on it.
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

// Somebody whom the servers run: his face goes with his clothes.
class ChatableHuman : public ChatableCharacter {
public:
    explicit ChatableHuman(HumanBehavior& owner) : ChatableCharacter(owner), _human(&owner) {}

    std::optional<PortraitBuilder::Argument> GetPortraitArgument(ChatData::PortraitEmotion) const override {
        return _human ? std::optional(PortraitBuilder::MakeRandomArgument(_human->IsMale(), _human->CostumeKey()))
                      : std::nullopt;
    }

private:
    engine::Ref<HumanBehavior> _human;
};

// Somebody of a scene. He alone shows what he feels, and his face only when he feels something.
class ChatableNPC : public ChatableCharacter {
public:
    explicit ChatableNPC(NPCActorBehavior& owner) : ChatableCharacter(owner), _actor(&owner) {}

    std::string PortraitName() const override {
        const auto* chat = _actor ? _actor->Object().Get<ClientActorChat>() : nullptr;
        return chat ? chat->PortraitName() : std::string();
    }
    std::optional<PortraitBuilder::Argument> GetPortraitArgument(ChatData::PortraitEmotion emotion) const override {
        // Three cases go to the base: the actor is gone, he has a picture, or he feels nothing.
        // The base returns the picture as a preset if there is a name, and otherwise no face.
        if (!_actor || !PortraitName().empty() || emotion == ChatData::PortraitEmotion::None)
            return ChatableBase::GetPortraitArgument(emotion);
        const auto* chat = _actor->Object().Get<ClientActorChat>();
        // Without a ClientActorChat the portrait type is 0; skin and hair are then replaced by the
        // actor's own colours.
        auto face = PortraitBuilder::MakeArgument(chat ? chat->PortraitType() : 0, _actor->IsMale(), emotion);
        face.Skin = _actor->GetStoredColor("Skin_color");
        face.Hair = _actor->GetStoredColor("Hair_color");
        return face;
    }

private:
    engine::Ref<NPCActorBehavior> _actor;
};

// Keeps a character's speaker as long as there is the character.
class ChatableOwner : public engine::Component {
public:
    // Shared, so a bubble that holds the speaker can outlast this component.
    std::shared_ptr<ChatableBase> Chatable;

    REFLECTED_COMPONENT(ChatableOwner)
};
REFLECT_COMPONENT(ChatableOwner, engine::Component, FIELDS(), CALLS())
}

// A portrait name becomes a preset; an empty one means no face at all.
std::optional<PortraitBuilder::Argument> ChatableBase::GetPortraitArgument(ChatData::PortraitEmotion) const {
    if (PortraitName().empty())
        return {};
    return PortraitBuilder::Argument{.Preset = PortraitName()};
}

std::shared_ptr<ChatableBase> ChatableBase::Of(CharacterBehavior& character) {
    // The first call adds the component and makes the speaker; later calls return that same one.
    auto& owner = character.Object().GetOrAdd<ChatableOwner>();
    if (!owner.Chatable) {
        // The first matching type wins, and the plain speaker is the fallback, so a new kind of
        // speaker needs its test before the last branch.
        if (auto* player = dynamic_cast<PlayerBehavior*>(&character))
            owner.Chatable = std::make_shared<ChatablePlayer>(*player);
        else if (auto* human = dynamic_cast<HumanBehavior*>(&character))
            owner.Chatable = std::make_shared<ChatableHuman>(*human);
        else if (auto* actor = dynamic_cast<NPCActorBehavior*>(&character))
            owner.Chatable = std::make_shared<ChatableNPC>(*actor);
        else
            owner.Chatable = std::make_shared<ChatableCharacter>(character);
    }
    return owner.Chatable;
}
