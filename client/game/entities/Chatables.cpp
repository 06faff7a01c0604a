/*
 * Gives a character a speaker for the chat, which tells who he is, where his words appear and what
 * portrait goes with them. ChatableBase::Of chooses the kind of speaker by the character's dynamic
 * type and keeps it in a component on the character's own object, so later calls get the same one.
 * A speaker may be shared beyond the character's life, so he is held by engine::Ref and tested
 * before use. For a portrait the base looks for a preset of the actor part first, and only without
 * one does DrawFace of the subclass decide.
 */
#include "social/ChatableBase.h"

#include "creatures/people/HumanBehavior.h"
#include "creatures/people/NPCActorBehavior.h"
#include "engine/objects/ReflectComponent.h"
#include "player/PlayerBehavior.h"
#include "social/ActorPart.h"

namespace {

class ChatableCharacter : public ChatableBase {
public:
    explicit ChatableCharacter(CharacterBehavior& owner) : _owner(&owner) {}

    std::string EntityId() const override { return _owner ? _owner->EntityId : std::string(); }
    engine::Vec3 ChatterPosition() const override {
        // Once the character is gone the answer is the origin, and IsVisible turns false at the
        // same time.
        if (!_owner)
            return engine::Vec3(0);
        const engine::SceneObject* body = _owner->GetBodyPartTransform(Shared::Battle::BodyPart::Body, false);
        return body ? body->Place().Position() : _owner->CurrentPosition();
    }
    bool IsVisible() const override { return _owner; }
    Face GetPortraitArgument(PortraitEmotion emotion) const override {
        const ActorPart* part = Part();
        // A preset leaves the emotion out, as its argument carries only the name. An actor part
        // with an empty name falls through to DrawFace, just like no part at all.
        return part && !part->PortraitName().empty() ? PortraitBuilder::Argument{.Preset = part->PortraitName()}
                                                     : DrawFace(emotion);
    }

protected:
    virtual Face DrawFace(PortraitEmotion) const { return {}; }

    // What he plays in a scene; null for most.
    const ActorPart* Part() const { return _owner ? _owner->Object().Get<ActorPart>() : nullptr; }

private:
    engine::Ref<CharacterBehavior> _owner;
};

class ChatablePlayer : public ChatableCharacter {
public:
    explicit ChatablePlayer(PlayerBehavior& owner) : ChatableCharacter(owner), _player(&owner) {}

    // The base is content if the character exists; a player must be visible as well.
    bool IsVisible() const override { return _player && _player->GetVisible(); }
    bool IsLocalPlayer() const override { return _player && _player->IsLocalPlayer(); }
    std::string ChatterName() const override { return _player ? _player->PlayerName : std::string(); }
    bool ChatLineAddible() const override { return true; }

protected:
    Face DrawFace(PortraitEmotion) const override {
        return _player ? Face(PortraitBuilder::MakeArgument(_player->Display, _player->IsMale)) : Face();
    }

private:
    // The same character as _owner of the base, under his own type, so that DrawFace can read a
    // player's members without a cast.
    engine::Ref<PlayerBehavior> _player;
};

// Somebody whom the servers run: his face goes with his clothes.
class ChatableHuman : public ChatableCharacter {
public:
    explicit ChatableHuman(HumanBehavior& owner) : ChatableCharacter(owner), _human(&owner) {}

protected:
    Face DrawFace(PortraitEmotion) const override {
        return _human ? Face(PortraitBuilder::MakeRandomArgument(_human->IsMale(), _human->CostumeKey())) : Face();
    }

private:
    engine::Ref<HumanBehavior> _human;
};

// Somebody of a scene. He alone shows what he feels.
class ChatableNPC : public ChatableCharacter {
public:
    explicit ChatableNPC(NPCActorBehavior& owner) : ChatableCharacter(owner), _actor(&owner) {}

protected:
    Face DrawFace(PortraitEmotion emotion) const override {
        if (!_actor)
            return {};
        // Without an actor part the portrait type is 0. Skin and hair are set after the argument
        // is made, so the actor's stored colours replace whatever it chose.
        auto face = PortraitBuilder::MakeArgument(Part() ? Part()->PortraitType() : 0, _actor->IsMale(), emotion);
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
    std::shared_ptr<ChatableBase> Chatable;

    REFLECTED_COMPONENT(ChatableOwner)
};
REFLECT_COMPONENT(ChatableOwner, engine::Component, FIELDS(), CALLS())
}

std::shared_ptr<ChatableBase> ChatableBase::Of(CharacterBehavior& character) {
    auto& owner = character.Object().GetOrAdd<ChatableOwner>();
    // Empty only until the first call. The first cast that succeeds decides, and a character who
    // is none of the three gets the plain speaker, whose drawn face is empty.
    if (!owner.Chatable) {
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
