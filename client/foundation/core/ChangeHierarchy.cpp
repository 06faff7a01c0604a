/*
 * On creation, looks up an object by name below a given root and hangs its own children there, or
 * logs an error and leaves them where they are.
 */
#include "core/ChangeHierarchy.h"

#include "core/KUtility.h"
#include "engine/log/Log.h"
#include "engine/objects/ReflectComponent.h"

REFLECT_COMPONENT(ChangeHierarchy, engine::Component, FIELDS(_rootObject, _mainDummyName), CALLS())

void ChangeHierarchy::OnCreate() {
    engine::SceneObject* target = KUtility::FindObjectByName(_rootObject, _mainDummyName, true);
    if (!target)
        return engine::Log::Error("Cannot find MainDummy");
    // A copy, because SetParent changes the list of children during the walk.
    const std::vector children(Object().Children().begin(), Object().Children().end());
    for (engine::SceneObject* child : children)
        child->SetParent(target);
}
