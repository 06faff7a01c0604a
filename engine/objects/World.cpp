/*
 * Owns the life of scene objects and runs their components' hooks. Enter files a component in a
 * list for each hook its class has, and the Run methods walk those lists. Destroy only notes what
 * is to go; FinishDestroyed calls the last hooks, deletes and then closes the gaps that Leave has
 * left. Hooks may create, destroy and move objects while they run, which is why the lists here are
 * swapped out, copied or walked by index.
 */
#include "engine/objects/World.h"

#include <algorithm>
#include <cassert>

#include "engine/app/Time.h"
#include "engine/log/Log.h"
#include "engine/routines/Routines.h"
#include "engine/text/Concat.h"
#include "engine/types/Type.h"

namespace engine {

namespace {
World* current = nullptr;

// Runs a hook; what it throws is logged, and the frame goes on.
template <class Call>
void Guarded(const Component& component, Call call) {
    try {
        call();
    } catch (...) {
        Log::CurrentException(Concat(component.Class().Type->Name, " on ", component.Object().Name));
    }
}
}

World::World() : _routines(std::make_unique<engine::Routines>()) {
    assert(!current);
    current = this;
}

World::~World() {
    // Hooks that run during the teardown may create new roots, so this repeats until none are
    // left. The current world is cleared only afterwards, so those hooks can still reach it.
    while (!_roots.empty()) {
        for (SceneObject* root : std::vector(_roots))
            Destroy(*root);
        FinishDestroyed();
    }
    current = nullptr;
}

World& World::Current() {
    return *current;
}

SceneObject& World::Create(std::string name, SceneObject* parent) {
    auto* object = new SceneObject(*this, std::move(name));
    object->Attach(parent);
    object->UpdateActive();
    return *object;
}

SceneObject& World::BeginBuilding(std::string name, SceneObject* parent) {
    auto* object = new SceneObject(*this, std::move(name));
    // While this is set UpdateActive finds the object inactive, and with it what lies below, so
    // components added now don't start before FinishBuilding.
    object->_isBuilding = true;
    object->Attach(parent);
    return *object;
}

void World::FinishBuilding(SceneObject& root) {
    // The flags are cleared in the whole tree before the one update, since an object still marked
    // would stay inactive. If the root lies in another object still being built, the tree stays
    // inactive until that one is finished too.
    root.Visit([](const SceneObject& object) { const_cast<SceneObject&>(object)._isBuilding = false; });
    root.UpdateActive();
}

void World::KeepAcrossScenes(SceneObject& object) {
    if (object.Parent())
        Log::Warning(Concat("Only root objects can be kept across scenes: ", object.Name));
    else
        object._isKept = true;
}

SceneObject* World::Find(std::string_view name) const {
    const auto find = [&](auto& self, const std::vector<SceneObject*>& objects) -> SceneObject* {
        for (SceneObject* object : objects) {
            // An inactive object hides all below it, so its children needn't be searched. The
            // search goes depth first: a match deep in the first root comes before the second
            // root.
            if (!object->IsActive())
                continue;
            if (object->Name == name)
                return object;
            if (SceneObject* found = self(self, object->Children()))
                return found;
        }
        return nullptr;
    };
    return find(find, _roots);
}

void World::Enter(Component& component) {
    _components.push_back(&component);
    const std::uint8_t hooks = component.Class().Hooks;
    if (hooks & ComponentClass::PhysicsStep)
        _physicsSteps.push_back(&component);
    if (hooks & ComponentClass::Frame)
        _frames.push_back(&component);
    if (hooks & ComponentClass::LateFrame)
        _lateFrames.push_back(&component);
}

void World::Leave(const Component& component) {
    // What was made together ends together, so the search goes both ways from where the last one was found.
    const auto empty = [&](std::vector<Component*>& components, std::size_t& last) {
        const std::size_t count = components.size();
        last = std::min(last, count);
        for (std::size_t away = 0; away <= count; ++away)
            for (const std::size_t place : {last + away, last - away})
                if (place < count && components[place] == &component) {
                    // Emptied rather than erased, so that the other entries keep their positions
                    // until FinishDestroyed closes the gaps.
                    components[place] = nullptr;
                    last = place;
                    return;
                }
    };
    static std::size_t last, lastPhysicsStep, lastFrame, lastLateFrame;
    empty(_components, last);
    const std::uint8_t hooks = component.Class().Hooks;
    if (hooks & ComponentClass::PhysicsStep)
        empty(_physicsSteps, lastPhysicsStep);
    if (hooks & ComponentClass::Frame)
        empty(_frames, lastFrame);
    if (hooks & ComponentClass::LateFrame)
        empty(_lateFrames, lastLateFrame);
    _hasGaps = true;
}

// Components that join meanwhile wait for the next frame. One guard serves the whole list: it is set up again behind
// the component that threw.
template <class Call>
void World::RunAll(const std::vector<Component*>& components, Call call) {
    // The count stays fixed and entries are reached by index, because a hook may add components
    // and make the vector move its storage. The list must not shrink meanwhile, so FinishDestroyed
    // must not be called from these hooks.
    const std::size_t count = components.size();
    std::size_t i = 0;
    while (i < count) {
        try {
            for (; i < count; ++i) {
                Component* component = components[i];
                if (component && component->_hasFramesAhead)
                    call(*component);
            }
        } catch (...) {
            Log::CurrentException(Concat(components[i]->Class().Type->Name, " on ", components[i]->Object().Name));
            ++i;
        }
    }
}

void World::RunFirstFrames() {
    // Swapped out first, so components that begin to wait during these hooks go into a new list
    // and get their turn in the next call.
    const auto waiting = std::exchange(_firstFrames, {});
    for (const auto& component : waiting) {
        if (!component || component->_hasFramesAhead)
            continue;
        if (!component->_isRunning) {
            component->_isFirstFrameDue = false;  // it waits again from its next OnEnable on
            continue;
        }
        // Set before the hook, so a component whose first frame throws still gets its later frames
        // and isn't given a first one again.
        component->_hasFramesAhead = true;
        component->_hadFirstFrame = true;
        Guarded(*component, [&] { component->OnFirstFrame(); });
    }
}

void World::RunPhysicsSteps() {
    RunAll(_physicsSteps, [](Component& component) { component.OnPhysicsStep(); });
}
void World::RunFrames() {
    RunAll(_frames, [](Component& component) { component.OnFrame(); });
}
void World::CallLater(Component& owner, float seconds, std::function<void()> call) {
    _laterCalls.push_back({&owner, Time::Now + seconds, std::move(call)});
}

void World::RunLaterCalls() {
    std::vector<LaterCall> due;
    std::erase_if(_laterCalls, [&](LaterCall& later) {
        // A call whose owner is gone is taken out at once, whatever its time, and dropped below.
        // One made at time 10 with 0.5 seconds runs in the first pass where Now has reached 10.5.
        if (later.Owner && later.At > Time::Now)
            return false;
        due.push_back(std::move(later));
        return true;
    });
    // The due calls have left _laterCalls by now, so they may add new ones with CallLater; those
    // wait for the next pass, even with 0 seconds. The owner is tested again because an earlier
    // call may have ended it.
    for (const LaterCall& later : due)
        if (later.Owner)
            Guarded(*later.Owner, later.Call);
}

void World::RunLateFrames() {
    RunAll(_lateFrames, [](Component& component) { component.OnLateFrame(); });
}

void World::Destroy(SceneObject& object) {
    if (std::exchange(object._isDestroyed, true))
        return;
    _doomedObjects.emplace_back(&object);
}

void World::Destroy(Component& component) {
    // The same component may be noted twice; once it is deleted, the second entry reads empty and
    // is passed over.
    _doomedComponents.emplace_back(&component);
}

void World::End(Component& component) {
    component.StopAllRoutines();
    // Each flag is cleared before its hook runs, so ending a component again, as Finish does after
    // FinishDestroyed, doesn't repeat OnDisable or OnDestroy.
    if (std::exchange(component._isRunning, false)) {
        component._hasFramesAhead = false;
        Guarded(component, [&] { component.OnDisable(); });
    }
    if (std::exchange(component._isCreated, false))
        Guarded(component, [&] { component.OnDestroy(); });
    // Once more, for routines that the two hooks have started.
    component.StopAllRoutines();
}

void World::FinishDestroyed() {
    // Hooks may doom further objects and components, and SetParent notes an object again that
    // leaves a doomed tree, so rounds go on until both lists stay empty.
    while (!_doomedComponents.empty() || !_doomedObjects.empty()) {
        for (const auto& component : std::exchange(_doomedComponents, {})) {
            if (!component)
                continue;
            End(*component);
            auto& components = component->Object()._components;
            // Looked up only after End, whose hooks may have added components and moved the list's
            // storage.
            const auto found = std::find_if(components.begin(), components.end(),
                                            [&](const auto& owned) { return owned.get() == component.Get(); });
            // Keeps the component alive outside its object's list until Leave has removed it from
            // the world's lists; it is deleted at the end of this step.
            const auto ended = std::move(*found);
            components.erase(found);
            Leave(*ended);
        }
        // Everything that ends now hears of it while all of it is still there: first OnDisable, then OnDestroy. What
        // belongs to it can rely on its parts until the end.
        const auto objects = std::exchange(_doomedObjects, {});
        const auto visit = [&](const auto& call) {
            const auto all = [&](const auto& self, SceneObject& object) -> void {
                // A copy, because hooks may move children to another parent during the walk.
                // Components are walked by index for the same reason, as hooks may add some.
                for (SceneObject* child : std::vector(object._children))
                    self(self, *child);
                object._isDestroyed = true;
                for (std::size_t i = 0; i < object._components.size(); ++i)
                    call(*object._components[i]);
            };
            for (const auto& object : objects)
                if (object)
                    all(all, *object);
        };
        visit([](Component&) {});  // from now on all of them know that they go
        visit([](Component& component) {
            component.StopAllRoutines();
            component._hasFramesAhead = false;
            if (std::exchange(component._isRunning, false))
                Guarded(component, [&] { component.OnDisable(); });
        });
        visit([this](Component& component) { End(component); });
        for (const auto& object : objects)
            if (object)
                object->Finish();
    }
    // Done once after all rounds, so that many removals cost a single pass over each list.
    if (std::exchange(_hasGaps, false))
        for (auto* components : {&_components, &_physicsSteps, &_frames, &_lateFrames})
            std::erase(*components, nullptr);
}
}
