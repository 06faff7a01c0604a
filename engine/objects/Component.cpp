/*
 * Keeps the register of component classes by name and moves each component through its states.
 * UpdateRunning compares the state a component should have with the one it has and calls the hooks
 * for the difference. Routines are handed to the world, which owns their timing.
 */
#include "engine/objects/Component.h"

#include <map>

#include "engine/log/Log.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/objects/World.h"
#include "engine/routines/Routines.h"
#include "engine/text/Concat.h"

namespace engine {

namespace {
std::map<std::string_view, const ComponentClass*>& ListedClasses() {
    // Made on first use, because registrations in other source files may run before the statics of
    // this one.
    static std::map<std::string_view, const ComponentClass*> classes;
    return classes;
}
}

constinit const Type Component::Reflection{
    .Kind = Kind::Record, .Size = sizeof(Component), .Name = "Component", .Info = &typeid(Component)};

ComponentRegistration::ComponentRegistration(std::string_view name, const ComponentClass& listed) {
    // Drops the namespaces: "engine::Door" is listed as "Door". The key points into the given
    // text, which must outlive the register; a second class of the same name is ignored.
    if (listed.Make)
        ListedClasses().emplace(name.substr(name.rfind(':') + 1), &listed);
}

const ComponentClass* FindComponentClass(std::string_view name) {
    const auto found = ListedClasses().find(name);
    return found == ListedClasses().end() ? nullptr : found->second;
}

std::vector<const ComponentClass*> ListedComponentClasses() {
    std::vector<const ComponentClass*> classes;
    for (const auto& [name, listed] : ListedClasses())
        classes.push_back(listed);
    return classes;
}

Component::~Component() = default;

Transform& Component::Place() const {
    return _object->Place();
}

void Component::SetEnabled(bool isEnabled) {
    _isEnabled = isEnabled;
    if (_isCreated)
        UpdateRunning();
}

// Brings the component to the state that it should be in. Hooks may change that state again: the last word counts.
void Component::UpdateRunning() {
    if (_object->IsActive() && !_isCreated) {
        // Set before the hook, so that a SetEnabled inside OnCreate does not create it again.
        _isCreated = true;
        OnCreate();
    }
    // Worked out after OnCreate, which may have disabled the component or deactivated its object.
    const bool shouldRun = _isCreated && _isEnabled && _object->IsActive();
    if (!_object->IsActive())
        StopAllRoutines();
    if (shouldRun == _isRunning)
        return;
    // Stored before the hooks below, so a nested change starts from the new state.
    _isRunning = shouldRun;
    _hasFramesAhead = shouldRun && _hadFirstFrame;
    if (!shouldRun)
        return OnDisable();
    // Queued only once, even if it is disabled and enabled again before its first frame.
    if (!_hadFirstFrame && !std::exchange(_isFirstFrameDue, true))
        _object->Owner()._firstFrames.emplace_back(this);
    OnEnable();
}

RoutineHandle Component::StartRoutine(Routine routine) {
    if (!_object->IsActive()) {
        Log::Error(Concat("A routine of ", _class->Type->Name, " can't start: ", _object->Name, " is not active"));
        return {};
    }
    // Set before the start, because the routine runs at once and may itself call StopAllRoutines.
    _hasRoutines = true;
    return _object->Owner().TimedRoutines().Start(*this, std::move(routine));
}

void Component::StopRoutine(const RoutineHandle& routine) {
    if (routine)
        World::Current().TimedRoutines().Stop(*routine._state);
}

void Component::StopAllRoutines() {
    if (std::exchange(_hasRoutines, false))
        _object->Owner().TimedRoutines().StopAll(*this);
}
}
