#pragma once

#include <cstdint>
#include <memory>
#include <string_view>
#include <type_traits>
#include <vector>

#include "engine/objects/Ref.h"
#include "engine/routines/RoutineHandle.h"
#include "engine/types/Reflected.h"

namespace engine {

class Collider;
class Routine;
class SceneObject;
class Transform;
class World;
struct ComponentClass;

// A part of a scene object that does something. The frame loop calls the hooks; one that nobody overrides costs
// nothing.
class Component : public Referable {
public:
    Component() = default;
    virtual ~Component();

    virtual void OnCreate() {}       // once, as soon as the object is active
    virtual void OnEnable() {}       // each time it becomes active
    virtual void OnFirstFrame() {}   // once, before its first OnFrame
    virtual void OnPhysicsStep() {}  // every 0.02 s of game time
    virtual void OnFrame() {}
    virtual void OnLateFrame() {}  // after every OnFrame and after animation
    virtual void OnDisable() {}
    virtual void OnDestroy() {}
    virtual void OnContactBegin(Collider&) {}
    virtual void OnContact(Collider&) {}
    virtual void OnContactEnd(Collider&) {}

    SceneObject& Object() const { return *_object; }
    Transform& Place() const;

    bool Enabled() const { return _isEnabled; }
    void SetEnabled(bool isEnabled);
    bool IsActive() const { return _isRunning; }  // enabled, and its object active together with all above it

    // Runs at once up to its first wait; ends at the latest with this component or when its object is deactivated.
    RoutineHandle StartRoutine(Routine routine);
    static void StopRoutine(const RoutineHandle& routine);
    void StopAllRoutines();

    // The type-table entry and the maker of this very class.
    const ComponentClass& Class() const { return *_class; }

    struct Listing;
    static const Type Reflection;

private:
    friend class SceneObject;
    friend class World;
    friend class Routines;

    void UpdateRunning();

    SceneObject* _object = nullptr;
    const ComponentClass* _class = nullptr;
    bool _isEnabled = true;
    bool _isCreated = false;
    bool _isRunning = false;
    bool _hadFirstFrame = false;
    bool _isFirstFrameDue = false;
    bool _hasFramesAhead = false;  // running, and its first frame has begun: OnFrame and OnLateFrame are due
    bool _hasRoutines = false;
};

// What is known of a component's class: how to make one, and which hooks it overrides.
struct ComponentClass {
    enum Hook : std::uint8_t { PhysicsStep = 1, Frame = 2, LateFrame = 4 };

    const engine::Type* Type;
    std::unique_ptr<Component> (*Make)();  // null for a class that only others build on
    std::uint8_t Hooks;
    bool IsListed;  // Type is that of the class itself, not of a base
};

template <class T>
constexpr std::unique_ptr<Component> (*MakerOf())() {
    if constexpr (std::is_abstract_v<T>)
        return nullptr;
    else
        return []() -> std::unique_ptr<Component> { return std::make_unique<T>(); };
}

template <class T>
constexpr std::uint8_t HooksOf() {
    using Hook = void (Component::*)();  // its type names the class that overrides it
    std::uint8_t hooks = 0;
    hooks |= std::is_same_v<decltype(&T::OnPhysicsStep), Hook> ? 0 : ComponentClass::PhysicsStep;
    hooks |= std::is_same_v<decltype(&T::OnFrame), Hook> ? 0 : ComponentClass::Frame;
    hooks |= std::is_same_v<decltype(&T::OnLateFrame), Hook> ? 0 : ComponentClass::LateFrame;
    return hooks;
}

template <class T>
constexpr bool IsListed() {
    if constexpr (requires { typename T::ListedClass; })
        return std::is_same_v<typename T::ListedClass, T>;
    else
        return false;
}

template <class T>
inline const ComponentClass ClassOf{&T::Reflection, MakerOf<T>(), HooksOf<T>(), IsListed<T>()};

// The class that documents call `name`; null when no source file lists it.
const ComponentClass* FindComponentClass(std::string_view name);
std::vector<const ComponentClass*> ListedComponentClasses();  // by name
}

// Inside a component class whose fields or operations are listed in its source file (REFLECT_COMPONENT).
#define REFLECTED_COMPONENT(T) \
    using ListedClass = T;     \
    REFLECTED
