#pragma once

#include <deque>
#include <string>
#include <string_view>

#include "core/KSingleton.h"
#include "engine/types/OrderedMap.h"

// On what stands there for one visit only, such as animals that have made themselves at home: it is not kept.
class NotPooled {
public:
    virtual ~NotPooled() = default;
};

// Models of landmarks and natural objects that no tile shows at the moment, by the path of their template.
class StaticObjectPool : public KSingleton<StaticObjectPool> {
public:
    engine::SceneObject* RequestObject(std::string_view poolName);  // active again; null when there is none
    void ReturnObject(std::string_view poolName, engine::SceneObject& object);

    REFLECTED_COMPONENT(StaticObjectPool)

private:
    struct ObjectPool {
        std::deque<engine::Ref<engine::SceneObject>> PooledObjects;
    };
    engine::OrderedMap<std::string, ObjectPool> _poolDict;
};
