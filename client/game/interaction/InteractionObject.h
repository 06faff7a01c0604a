#pragma once

#include <cstdint>
#include <string>

#include "core/Point2.h"
#include "engine/math/Vectors.h"
#include "engine/objects/Ref.h"

namespace engine {
class SceneObject;
}
class CharacterBehavior;
class ImmovableBase;

// A thing in the world that the player does something with, and how the servers address it.
class InteractionObject {
public:
    enum class Type {
        None,
        Animal,                   // or another character
        Prop,                     // a building, or something of the wild
        PropSelectableByClient,   // no server knows it
        PrologueSelectCharacter,  // one whom the player may become
        Vehicle,                  // his own pet, or something else to ride
    };

    InteractionObject() = default;  // nothing: for verbs that need no target
    explicit InteractionObject(engine::SceneObject& target);

    std::string EntityId;
    std::uint16_t EntityType = 0;
    Point2 Tile{-1, -1};  // characters have none: they walk about

    engine::SceneObject* Target() const { return _target; }
    Type ObjectType() const { return _type; }
    CharacterBehavior* CharacterTarget() const;  // null for what does not live
    ImmovableBase* ImmovableTarget() const;      // null for what does

    engine::Vec3 Position() const { return GetInteractionPosition(_target, false); }
    float Distance() const { return GetDistance(_target); }
    float CalcInteractionDistance() const;  // from so far the player reaches it
    bool IsValid() const;                   // it is still there

    // Where hands reach for a thing: on the ground with `ignoreY`. Zero for null.
    static engine::Vec3 GetInteractionPosition(const engine::SceneObject* object, bool ignoreY);
    static float GetDistance(const engine::SceneObject* object);  // along the ground, from the player

    // Shows which one is chosen. Without a width, the mark goes.
    static void Mark(engine::SceneObject* object, const engine::Color& outline, float outlineWidth);

private:
    engine::Ref<engine::SceneObject> _target;
    Type _type = Type::None;
};
