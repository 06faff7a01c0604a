#include "interaction/InteractionObject.h"

#include <algorithm>

#include <glm/geometric.hpp>

#include "core/Maths.h"
#include "engine/objects/SceneObject.h"
#include "engine/objects/Transform.h"
#include "interaction/SelectableObject.h"
#include "pets/PetAI.h"
#include "player/ObjectIdentifier.h"
#include "player/PlayerBehavior.h"
#include "vehicles/VehicleProp.h"
#include "world/ImmovableBase.h"
#include "world/TerrainA6.h"

using engine::SceneObject;
using engine::Vec3;
using Utils::Maths::Make2D;

InteractionObject::InteractionObject(SceneObject& target) : _target(&target) {
    if (const auto* selectable = target.Get<SelectableObject>()) {
        _type = selectable->IsCharacter() ? Type::PrologueSelectCharacter : Type::PropSelectableByClient;
        EntityId = selectable->EntityId();
    } else if (target.Get<PetAI>()) {
        _type = ObjectIdentifier::IsLocalPlayersPet(&target) ? Type::Vehicle : Type::None;
        EntityId = ObjectIdentifier::GetEntityId(&target);
    } else if (target.Get<VehicleProp>()) {
        _type = Type::Vehicle;
    } else if (const ImmovableBase* immovable = ImmovableTarget()) {
        _type = Type::Prop;
        EntityId = immovable->EntityId;
        EntityType = immovable->EntityType;
        Tile = Point2(TerrainA6::ClientPositionToTilePosition(target.Place().Position()));
    } else if (const CharacterBehavior* character = CharacterTarget()) {
        _type = Type::Animal;
        EntityId = character->EntityId;
        EntityType = static_cast<std::uint16_t>(character->EntityTypeId);
    }
}

CharacterBehavior* InteractionObject::CharacterTarget() const {
    return _target ? _target->Get<CharacterBehavior>() : nullptr;
}

ImmovableBase* InteractionObject::ImmovableTarget() const {
    return _target ? _target->Get<ImmovableBase>() : nullptr;
}

float InteractionObject::CalcInteractionDistance() const {
    if (const CharacterBehavior* character = CharacterTarget())
        return std::max(character->XRadius(), character->YRadius());
    if (const auto* selectable = _target ? _target->Get<SelectableObject>() : nullptr)
        return selectable->InteractableDistance();
    const ImmovableBase* immovable = ImmovableTarget();
    return immovable ? immovable->InteractionDistance() : ImmovableBase::DefaultInteractionDistance;
}

bool InteractionObject::IsValid() const {
    return _target && _target->IsActive() && _type != Type::None;
}

Vec3 InteractionObject::GetInteractionPosition(const SceneObject* object, bool ignoreY) {
    if (!object)
        return Vec3(0);
    Vec3 position = object->Place().Position();
    if (auto* character = object->Get<CharacterBehavior>())
        position = character->InteractionPosition();
    else if (auto* immovable = object->Get<ImmovableBase>())
        position = immovable->InteractionPosition();
    return ignoreY ? Make2D(position) : position;
}

float InteractionObject::GetDistance(const SceneObject* object) {
    const PlayerBehavior* player = PlayerBehavior::LocalPlayer;
    return player ? glm::distance(Make2D(player->CurrentPosition()), GetInteractionPosition(object, true)) : 0;
}

void InteractionObject::Mark(SceneObject* object, const engine::Color& outline, float outlineWidth) {
    if (!object || !object->IsActive())
        return;
    const bool isMarked = outlineWidth > 0;
    if (auto* immovable = object->Get<ImmovableBase>())
        immovable->Selected(isMarked);
    else if (auto* character = object->Get<CharacterBehavior>())
        character->Select(isMarked, outline, outlineWidth);
}
