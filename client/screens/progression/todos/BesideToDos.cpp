/*
 * Shifts a scene object left by the share of the to-do column that is showing, measured from its
 * first position.
 */
#include "progression/todos/BesideToDos.h"

#include "engine/objects/SceneObject.h"
#include "engine/objects/Transform.h"
#include "progression/todos/ToDoListGroup.h"
#include "ui/UIManager.h"

void BesideToDos::Follow(engine::Component& owner, engine::SceneObject& thing) {
    _thing = &thing;
    if (auto* todos = UIManager::FindScript<ToDoListGroup>())
        todos->AddWidthOnChanged(owner, [this](float hidden) { MoveAside(hidden); });
}

void BesideToDos::MoveAside(float hidden) {
    if (!_thing)
        return;
    engine::Vec3 position = _thing->Place().LocalPosition();
    if (!_home)
        _home = position.x;
    // With a width of 300 and the column half hidden, it stands 150 left of home.
    position.x = *_home - (1 - hidden) * static_cast<float>(ToDoListGroup::Width);
    _thing->Place().SetLocalPosition(position);
}
