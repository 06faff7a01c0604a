/*
 * Turns game events into signs over the world. To-do events and the death point end in Point(),
 * whose signs are kept by key, while permission to collect from a body ends in TargetFloating(),
 * under the body's id. The subscriptions are made on the first frame, and the helper for the death
 * point is built once the session is ready.
 */
#include "map/navigation/NavigateGroup.h"

#include "core/Session.h"
#include "engine/objects/ReflectComponent.h"
#include "entities/ObjectManager.h"
#include "factions/MissionToDo.h"
#include "interaction/GatheringSystem.h"
#include "map/MapSystem.h"
#include "map/navigation/DeathPointHelper.h"
#include "progression/ToDoListSystem.h"
#include "uikit/PresetColor.h"
#include "world/TerrainA6.h"

namespace UI {

REFLECT_COMPONENT(NavigateGroup, UIBase, FIELDS(_pointTargetController, _targetFloatingController), CALLS())

NavigateGroup::NavigateGroup() = default;
// Defaulted here because the header only declares DeathPointHelper, and the unique_ptr needs the
// full type to delete it.
NavigateGroup::~NavigateGroup() = default;

void NavigateGroup::OnFirstFrame() {
    UIBase::OnFirstFrame();
    Session::AddOnReady(*this, &NavigateGroup::FollowDeathPoint);
    auto& todos = ToDoListSystem::Instance();
    todos.Added.Add(*this, [this](const ToDoCollection& collection, bool) { FollowMission(collection); });
    todos.ContextUpdated.Add(*this,
                             [this](const ToDoCollection& collection, ToDoBase*, bool) { FollowMission(collection); });
    // This runs for collections other than missions too; ClearTarget ignores a key that has no
    // sign.
    todos.Removed.Add(*this, [this](const ToDoCollection& collection, bool) { Point().ClearTarget(collection.Key()); });
    // Collections added before the subscriptions above are picked up here.
    for (int i = 0; i < todos.CollectionCount(); ++i)
        FollowMission(todos.GetCollection(i));
    // Over a body from which the player may collect now.
    GatheringSystem::Instance().CollectiblePermissionChanged.Add(*this, [this](const std::string& id, bool isAllowed) {
        engine::SceneObject* body =
            isAllowed && ObjectManager::HasInstance() ? ObjectManager::Instance()->FindObject(id) : nullptr;
        // No permission, no object manager and no such object all end alike: a sign under this id
        // is taken away.
        if (!body)
            TargetFloating().Release(id);
        else if (TargetFloatingNode* sign = TargetFloating().MakeOrAdd(id))
            sign->Set(*body, "icon_map_poi_animal_dead", PresetColor::UIYellow);
    });
}

void NavigateGroup::FollowDeathPoint() {
    _deathPoint = std::make_unique<Logic::Map::DeathPointHelper>(MapSystem::Instance());
}

// A sign over the place where the next step of a mission is done.
void NavigateGroup::FollowMission(const ToDoCollection& collection) {
    const auto* mission = dynamic_cast<const Logic::Faction::MissionToDoCollection*>(&collection);
    if (!mission)
        return;
    const auto* step = mission->GetCurrentToDo();
    // The key belongs to the mission and not to the step, so a new step moves the sign that is
    // already there. A step without a tile, or a mission about to go, takes it away.
    if (step && step->TargetTile && !mission->WillBeRemoved())
        Point().SetTarget(mission->Key(), mission->NPCType, mission->Season,
                          TerrainA6::TilePositionToClientPosition(*step->TargetTile, true));
    else
        Point().ClearTarget(mission->Key());
}
}
