#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/objects/Component.h"
#include "engine/objects/Transform.h"

namespace engine {

// A thing in the scene: a name, a place in the tree of objects, and components that make it do something.
// "Active" always means active together with all objects above it.
class SceneObject : public Referable {
public:
    SceneObject(World& world, std::string name);
    ~SceneObject();

    std::string Name;
    std::string Tag;

    int Layer() const { return _layer; }  // 0 to 31
    void SetLayer(int layer) { _layer = layer; }
    void SetLayerOfAll(int layer);  // its own and that of all objects below it

    World& Owner() const { return _world; }
    Transform& Place() { return _place; }
    const Transform& Place() const { return _place; }

    SceneObject* Parent() const { return _parent; }
    const std::vector<SceneObject*>& Children() const { return _children; }
    // A new parent keeps either the place beside it or the place in the world.
    void SetParent(SceneObject* parent, bool keepsWorldPlace = true);
    int SiblingIndex() const { return _siblingIndex; }
    void SetSiblingIndex(int index);
    bool IsBelow(const SceneObject& other) const;  // also true for the object itself

    bool IsActive() const { return _isActive; }
    bool OwnActive() const { return _isOwnActive; }
    void SetActive(bool isActive);

    bool IsDestroyed() const { return _isDestroyed; }  // it exists until the end of the frame

    template <class T>
    T& AddComponent() {
        return static_cast<T&>(AddComponent(ClassOf<T>));
    }
    Component& AddComponent(const ComponentClass& componentClass);

    const std::vector<std::unique_ptr<Component>>& Components() const { return _components; }

    // The first component of the type, a base class included; null when there is none.
    template <class T>
    T* Get() const {
        for (const auto& component : _components)
            if (T* typed = dynamic_cast<T*>(component.get()))
                return typed;
        return nullptr;
    }
    template <class T>
    T& GetOrAdd() {
        T* found = Get<T>();
        return found ? *found : AddComponent<T>();
    }
    // In this object and those below it, depth first; of inactive objects only when asked.
    template <class T>
    T* GetInChildren(bool withInactive = false) const {
        if (!_isActive && !withInactive)
            return nullptr;
        if (T* found = Get<T>())
            return found;
        for (const SceneObject* child : _children)
            if (T* found = child->GetInChildren<T>(withInactive))
                return found;
        return nullptr;
    }
    template <class T>
    std::vector<T*> GetAllInChildren(bool withInactive = false) const {
        std::vector<T*> found;
        Visit([&](const SceneObject& object) {
            if (!object._isActive && !withInactive)
                return;
            for (const auto& component : object._components)
                if (T* typed = dynamic_cast<T*>(component.get()))
                    found.push_back(typed);
        });
        return found;
    }
    template <class T>
    T* GetInParent() const {
        for (const SceneObject* object = this; object; object = object->_parent)
            if (T* found = object->Get<T>())
                return found;
        return nullptr;
    }

    // By name below this object, depth first, itself included. `path` may name steps: "Body/Equipment".
    SceneObject* FindBelow(std::string_view name) const;
    SceneObject* FindPath(std::string_view path) const;

    // This object and all below it, depth first.
    void Visit(const std::function<void(const SceneObject&)>& visitor) const;

private:
    friend class World;
    friend class Transform;

    std::vector<SceneObject*>& Siblings() const;
    void Attach(SceneObject* parent);
    void Detach();
    void UpdateActive();
    void Finish();  // children first: OnDisable, OnDestroy, gone

    World& _world;
    Transform _place;
    SceneObject* _parent = nullptr;
    std::vector<SceneObject*> _children;
    int _siblingIndex = 0;
    std::vector<std::unique_ptr<Component>> _components;
    int _layer = 0;
    bool _isOwnActive = true;
    bool _isActive = false;
    bool _isBuilding = false;  // fields are still being filled in; nothing runs yet
    bool _isDestroyed = false;
    bool _isKept = false;  // outlives its scene
};
}
