// What is near the player that InteractionSystem may offer him, and of what kind it is.
#include <algorithm>

#include "buildings/Artifact.h"
#include "clans/ClanSystem.h"
#include "combat/CombatSystem.h"
#include "combat/ObjectIdentifier.h"
#include "core/Collisions.h"
#include "core/LayerHelper.h"
#include "core/Session.h"
#include "engine/objects/SceneObject.h"
#include "engine/physics/Collider.h"
#include "estates/EstateInfo.h"
#include "estates/EstateLicenseExtension.h"
#include "interaction/InteractionObject.h"
#include "interaction/InteractionSystem.h"
#include "interaction/SelectableObject.h"
#include "pets/PetAI.h"
#include "player/PlayerBehavior.h"
#include "player/PlayerController.h"
#include "vehicles/VehicleProp.h"
#include "world/NaturalObject.h"
#include "world/TerrainA6.h"
#include "world/TileObject.h"

using engine::SceneObject;
using engine::Vec3;
using Utils::LayerHelper;
using Biome = TerrainA6::Biome;
using DepthLevel = TerrainWater::WaterDepthLevel;

namespace {
// Carries out the Dash that DefaultContextActionFinder offers. The controller is looked for again,
// as it may have gone between the offer and the press.
const InteractionSystem::Verbs dashVerbs([](InteractionSystem& interactions) {
    interactions.AddInteractionHandler(InteractionSystem::Interaction::Dash, [](const InteractionObject&) {
        if (PlayerController::HasInstance())
            PlayerController::Instance()->TryJump();
    });
});

Artifact* BuildingUnderPlayer() {
    const TileObject* tile = PlayerBehavior::LocalPlayer ? PlayerBehavior::LocalPlayer->CurrentTileObject() : nullptr;
    return Artifact::On(tile);
}

// It wears out, and stands on the unprotected land of a tribe that is no friend.
bool IsOpenToAttack(const Artifact& building) {
    // A building without a durability gauge gets a null estate here, as does one that stands on no
    // estate, so the test below turns both down.
    const auto estate =
        building.Durability() && building.Durability()->When(0) > 0 ? building.GetEstateInfo() : nullptr;
    return estate && estate->License().Type == Shared::Estate::OwnerType::ClanWarphole &&
           !EstateLicenseExtension::IsProtected(estate->License()) &&
           !ClanSystem::IsMyClanOrAlliance(estate->License().OwnerId);
}

// Who stands on it has a button for it instead.
bool CanTouch(const Artifact& building) {
    using Kind = Artifact::Interaction;
    // Only TouchAndContext depends on where the player stands; of the other kinds just Normal can
    // be touched.
    if (building.InteractionType() != Kind::TouchAndContext)
        return building.InteractionType() == Kind::Normal;
    const Artifact* under = BuildingUnderPlayer();
    // While he stands on one building of this kind, no other of the kind can be touched either,
    // not only the one under his feet.
    return !under || under->InteractionType() != Kind::TouchAndContext;
}
}

InteractionObject::InteractionObject(SceneObject& target) : _target(&target) {
    // The first component found decides, so the order matters: a pet's object has a
    // CharacterBehavior too and must be recognised as a pet before characters are tried. A target
    // that matches nothing keeps the defaults of the fields.
    if (const auto* selectable = target.Get<SelectableObject>()) {
        _type = selectable->IsCharacter() ? Type::PrologueSelectCharacter : Type::PropSelectableByClient;
        EntityId = selectable->EntityId();
    } else if (target.Get<PetAI>()) {
        // Another player's pet gets its id but no type.
        _type = ObjectIdentifier::IsLocalPlayersPet(&target) ? Type::Vehicle : Type::None;
        EntityId = ObjectIdentifier::GetEntityId(&target);
    } else if (target.Get<VehicleProp>()) {
        _type = Type::Vehicle;
    } else if (const ImmovableBase* immovable = ImmovableTarget()) {
        _type = Type::Prop;
        EntityId = immovable->EntityId;
        EntityType = immovable->EntityType;
        // Only this branch sets a tile, worked out from where the object stands in the client's
        // world.
        Tile = Point2(TerrainA6::ClientPositionToTilePosition(target.Place().Position()));
    } else if (const CharacterBehavior* character = CharacterTarget()) {
        _type = Type::Animal;
        EntityId = character->EntityId;
        // The cast keeps 16 bits, so an id fits up to 65535.
        EntityType = static_cast<std::uint16_t>(character->EntityTypeId);
    }
}

// The three searches share GetNearObjects and differ in layers, distance and filter. Without a
// local player they leave the list as it was.
void InteractionSystem::SearchMovableObjects(Objects& found) {
    if (const PlayerBehavior* player = PlayerBehavior::LocalPlayer)
        GetNearObjects(player->CurrentPosition(), LayerHelper::DefaultMask, MaxTargetDistance,
                       MovableInteractionObjectFilter, found);
}

void InteractionSystem::SearchPropObjects(Objects& found) {
    if (const PlayerBehavior* player = PlayerBehavior::LocalPlayer)
        GetNearObjects(player->CurrentPosition(), LayerHelper::PropMask, CheckDistanceProp, PropInteractionObjectFilter,
                       found);
}

void InteractionSystem::SearchCombatTargetObjects(Objects& found) {
    if (const PlayerBehavior* player = PlayerBehavior::LocalPlayer)
        GetNearObjects(player->CurrentPosition(), LayerHelper::InteractionMask, MaxTargetDistance,
                       CombatTargetObjectFilter, found);
}

// Adds to the list without clearing it, so who wants a fresh result must pass an empty one. The
// filter turns the object of a collider into what shall be offered, often a parent of it, or into
// null to leave it out.
void InteractionSystem::GetNearObjects(const Vec3& position, std::uint32_t layers, float distance, ObjectFilter filter,
                                       Objects& found) {
    for (engine::Collider* collider : Utils::Collisions::OverlapSphere(position, distance, layers)) {
        SceneObject* object = filter ? filter(collider->Object()) : &collider->Object();
        // Several colliders can lead to the same object: a building hit at three of its parts is
        // listed once.
        if (object && !std::ranges::count(found, object))
            found.push_back(object);
    }
}

// Living animals, and players who can be seen.
SceneObject* InteractionSystem::MovableInteractionObjectFilter(SceneObject& object) {
    // Get looks at the object of the collider itself, not at its parents, unlike the searches for
    // buildings and props.
    const auto* character = object.Get<CharacterBehavior>();
    if (!character || character == PlayerBehavior::LocalPlayer.Get() || !character->WillBeRendered())
        return nullptr;
    // A dead player stays in the list. A dead animal drops out here and comes back as a carcass
    // through PropInteractionObjectFilter.
    return character->IsAlive() || dynamic_cast<const PlayerBehavior*>(character) ? &object : nullptr;
}

// Whoever the player could fight, or stand by in a fight; where players fight each other, what other tribes have built,
// too.
SceneObject* InteractionSystem::CombatTargetObjectFilter(SceneObject& object) {
    if (ObjectIdentifier::IsTargetableEnemy(&object, CombatSystem::IsPvPEnabled()) ||
        ObjectIdentifier::IsTargetablePlayer(&object) || ObjectIdentifier::IsLocalPlayersPet(&object))
        return &object;
    // The collider may belong to a part of the building, so the search goes up to the Artifact and
    // returns its object instead of the part.
    auto* building = CombatSystem::IsPvPEnabled() ? object.GetInParent<Artifact>() : nullptr;
    return building && IsOpenToAttack(*building) ? &building->Object() : nullptr;
}

// What a part of it belongs to: something to ride, a building, something of the wild, or a carcass.
SceneObject* InteractionSystem::PropInteractionObjectFilter(SceneObject& object) {
    // Final for whatever lies under a SelectableObject: the tests below are not tried, whatever
    // FindSelectable answers.
    if (object.GetInParent<SelectableObject>())
        return SelectableObject::FindSelectable(object);
    // A vehicle with a hidden menu does not end the search, so the object may still count as
    // something else below. A building that cannot be touched does end it, with null.
    if (auto* vehicle = object.GetInParent<VehicleProp>(); vehicle && vehicle->IsInteractionMenuVisible())
        return &vehicle->Object();
    if (auto* building = object.GetInParent<Artifact>())
        return CanTouch(*building) ? &building->Object() : nullptr;
    if (auto* natural = object.GetInParent<NaturalObject>())
        return &natural->Object();
    const auto* character = object.Get<CharacterBehavior>();
    return character && !character->IsAlive() ? &object : nullptr;
}

// What the player can do with the water that he stands in, and with the building under his feet.
void InteractionSystem::DefaultContextActionFinder(Actions& actions) {
    // Needs a local player: call it only while there is one.
    const PlayerBehavior& player = *PlayerBehavior::LocalPlayer;
    if (PlayerController::HasInstance() && PlayerController::Instance()->CanTryJump())
        actions.emplace_back(Interaction::Dash);
    if (const Artifact* building = BuildingUnderPlayer();
        building && (building->InteractionType() == Artifact::Interaction::TouchAndContext ||
                     building->InteractionType() == Artifact::Interaction::Context)) {
        actions.emplace_back(Interaction::InteractionArtifact);
        // The icon goes to the action added just before, so nothing may be inserted between the
        // two lines.
        actions.back().Icon = building->ContextIcon.empty() ? "act_attach_modular" : building->ContextIcon;
    }
    // A copy, because GetTileDepth may overwrite it and the player's own Floor has to stay as it
    // is.
    float floor = player.Floor;  // after a warp it is a guess until he walks; open ground knows better
    TerrainA6::GetTileDepth(TerrainA6::ClientPositionToTilePosition(player.CurrentPosition()), floor);
    // Water is offered only on floor 0 and no deeper than the waist. On a bridge with floor 200
    // the function ends here, but a dash or a building found above stays in the list.
    if (player.WaterDepthLevel() > DepthLevel::Waist || floor != 0)
        return;
    const Biome biome = player.GetBiome();
    if (TerrainA6::IsWater(biome)) {
        if (Session::Region.Role() != Shared::Region::Role::Tutorial)
            actions.emplace_back(Interaction::SearchWarphole);
        actions.emplace_back(Interaction::WashBody);
        actions.emplace_back(Interaction::SelectWaterContainer);
    }
    // Asked apart from IsWater, so water that is not fit to drink still offers washing and
    // filling.
    if (TerrainA6::IsDrinkable(biome))
        actions.emplace_back(Interaction::DrinkWater);
}
