/*
 * Tells where the chosen thing is, how far off it is and how near the player must come, by looking
 * up the components of its scene object. Distances are taken between flattened positions, so
 * height plays no part. The lookups allow for a target that is null.
 */
#include "interaction/InteractionObject.h"

#include <algorithm>

#include <glm/geometric.hpp>

#include "core/Maths.h"
#include "engine/objects/SceneObject.h"
#include "engine/objects/Transform.h"
#include "interaction/SelectableObject.h"
#include "player/EntityRef.h"
#include "player/PlayerBehavior.h"
#include "world/ImmovableBase.h"

using engine::SceneObject;
using engine::Vec3;
using Utils::Maths::Make2D;

CharacterBehavior* InteractionObject::CharacterTarget() const {
    return _target ? _target->Get<CharacterBehavior>() : nullptr;
}

ImmovableBase* InteractionObject::ImmovableTarget() const {
    return _target ? _target->Get<ImmovableBase>() : nullptr;
}

float InteractionObject::CalcInteractionDistance() const {
    // The first that fits decides: a character by the larger of its radii (30 and 45 give 45),
    // then a selectable object, then an immovable one. Anything else, even no target, gets the
    // default distance.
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
    const Vec3 position = InteractionPositionOf(object);
    return ignoreY ? Make2D(position) : position;
}

float InteractionObject::GetDistance(const SceneObject* object) {
    const PlayerBehavior* player = PlayerBehavior::LocalPlayer;
    // Without a player the distance is 0, so a check against a greatest distance passes.
    return player ? glm::distance(Make2D(player->CurrentPosition()), GetInteractionPosition(object, true)) : 0;
}

void InteractionObject::Mark(SceneObject* object, const engine::Color& outline, float outlineWidth) {
    if (!object || !object->IsActive())
        return;
    const bool isMarked = outlineWidth > 0;
    // An immovable object learns only whether it is marked; colour and width go to characters
    // alone.
    if (auto* immovable = object->Get<ImmovableBase>())
        immovable->Selected(isMarked);
    else if (auto* character = object->Get<CharacterBehavior>())
        character->Select(isMarked, outline, outlineWidth);
}
