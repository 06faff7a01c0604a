#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/objects/SceneObject.h"

namespace engine {

class Routines;

// All scene objects and components there are, and the steps that the frame loop takes with them.
class World {
public:
    World();
    ~World();

    // The one that runs now; there is one at a time.
    static World& Current();

    SceneObject& Create(std::string name, SceneObject* parent = nullptr);

    // For objects whose fields are filled in from elsewhere: nothing in them runs until FinishBuilding.
    SceneObject& BeginBuilding(std::string name, SceneObject* parent = nullptr);
    void FinishBuilding(SceneObject& root);

    // Takes effect at the end of the frame; until then the object exists.
    void Destroy(SceneObject& object);
    void Destroy(Component& component);

    const std::vector<SceneObject*>& Roots() const { return _roots; }

    // Root objects that stay when their scene is replaced.
    void KeepAcrossScenes(SceneObject& object);
    static bool IsKept(const SceneObject& object) { return object._isKept; }

    // Over active components, in the order of their creation.
    template <class T>
    T* Find() const {
        for (Component* component : _components)
            if (component && component->IsActive())
                if (T* typed = dynamic_cast<T*>(component))
                    return typed;
        return nullptr;
    }
    template <class T>
    std::vector<T*> FindAll() const {
        std::vector<T*> found;
        for (Component* component : _components)
            if (component && component->IsActive())
                if (T* typed = dynamic_cast<T*>(component))
                    found.push_back(typed);
        return found;
    }
    SceneObject* Find(std::string_view name) const;  // an active object

    engine::Routines& TimedRoutines() { return *_routines; }

    // Runs `call` after some seconds of game time, unless the owner is gone by then.
    void CallLater(Component& owner, float seconds, std::function<void()> call);

    // The frame's steps, called by the App in its fixed order.
    void RunFirstFrames();
    void RunPhysicsSteps();
    void RunFrames();
    void RunLaterCalls();
    void RunLateFrames();
    void FinishDestroyed();

private:
    friend class SceneObject;
    friend class Component;

    void Enter(Component& component);
    void Leave(const Component& component);
    void End(Component& component);
    template <class Call>
    void RunAll(const std::vector<Component*>& components, Call call);

    std::vector<SceneObject*> _roots;
    std::vector<Component*> _components;
    std::vector<Component*> _physicsSteps;
    std::vector<Component*> _frames;
    std::vector<Component*> _lateFrames;
    std::vector<Ref<Component>> _firstFrames;
    std::vector<Ref<SceneObject>> _doomedObjects;
    std::vector<Ref<Component>> _doomedComponents;
    struct LaterCall {
        Ref<Component> Owner;
        float At;
        std::function<void()> Call;
    };
    std::vector<LaterCall> _laterCalls;
    std::unique_ptr<engine::Routines> _routines;
    bool _hasGaps = false;  // the lists above hold empty places
};

inline void Destroy(SceneObject& object) {
    object.Owner().Destroy(object);
}
inline void Destroy(Component& component) {
    component.Object().Owner().Destroy(component);
}
}
