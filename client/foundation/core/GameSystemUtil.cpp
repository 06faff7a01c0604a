/*
 * Holds the one root object under which the objects of game systems are placed. It is made on
 * first use, survives scene changes, and is made anew when asked for after DestroyAll.
 */
#include "core/GameSystemUtil.h"

#include "core/GameSystem.h"
#include "engine/objects/Calls.h"
#include "engine/objects/ReflectComponent.h"

REFLECT_COMPONENT(GameSystemBase, engine::Component, FIELDS(), CALLS(Destroy))

namespace {
engine::Ref<engine::SceneObject> root;
}

engine::Transform& GameSystemUtil::Transform() {
    if (!root) {
        root = &engine::World::Current().Create("GameSystem");
        root->Owner().KeepAcrossScenes(*root);
    }
    return root->Place();
}

engine::SceneObject& GameSystemUtil::MakeObject(const std::string& typeName) {
    // Without a dot, rfind gives npos, and adding 1 wraps to 0: the whole name stays.
    return engine::World::Current().Create(typeName.substr(typeName.rfind('.') + 1), &Transform().Object());
}

void GameSystemUtil::DestroyAll() {
    if (!root)
        return;
    // Must come before the root goes, while the systems can still be reached to forget their
    // instances.
    engine::Broadcast(*root, "Destroy");
    engine::Destroy(*root);
    root = nullptr;
}
