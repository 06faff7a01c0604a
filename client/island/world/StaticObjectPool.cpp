/*
 * Keeps unused models inactive under their pool name and hands them out again, the longest waiting
 * first.
 */
#include "world/StaticObjectPool.h"

#include "engine/objects/ReflectComponent.h"
#include "engine/objects/World.h"

REFLECT_COMPONENT(StaticObjectPool, engine::Component, FIELDS(), CALLS())

engine::SceneObject* StaticObjectPool::RequestObject(std::string_view poolName) {
    ObjectPool* pool = _poolDict.Find(poolName);
    while (pool && !pool->PooledObjects.empty()) {
        engine::SceneObject* object = pool->PooledObjects.front();
        pool->PooledObjects.pop_front();
        // The pool holds references, not the objects' lives: one that has become null is dropped
        // and the next is tried.
        if (!object)
            continue;
        object->SetActive(true);
        return object;
    }
    return nullptr;
}

void StaticObjectPool::ReturnObject(std::string_view poolName, engine::SceneObject& object) {
    if (poolName.empty())
        return;
    if (object.GetInChildren<NotPooled>(true))
        return engine::Destroy(object);
    // Creates the pool when its name is first returned.
    _poolDict[poolName].PooledObjects.push_back(&object);
    object.SetActive(false);
}
