/*
 * Keeps the tree of objects and passes changes of state on to their components. The tree is held
 * twice, as lists of children or roots and as a parent and index in each object; Attach, Detach
 * and SetSiblingIndex keep the two in step. The active state is stored rather than worked out on
 * reading, so a change of parent or of the object's own flags has to be followed by UpdateActive.
 * Finish takes an object apart, children first, and deletes it.
 */
#include "engine/objects/SceneObject.h"

#include <algorithm>

#include "engine/log/Log.h"
#include "engine/objects/World.h"
#include "engine/text/Concat.h"
#include "engine/types/Type.h"

namespace engine {

SceneObject::SceneObject(World& world, std::string name) : Name(std::move(name)), _world(world), _place(*this) {}

SceneObject::~SceneObject() = default;

std::vector<SceneObject*>& SceneObject::Siblings() const {
    return _parent ? _parent->_children : _world._roots;
}

void SceneObject::Attach(SceneObject* parent) {
    _parent = parent;
    _siblingIndex = static_cast<int>(Siblings().size());
    Siblings().push_back(this);
}

// Leaves _parent as it was, so that SetSiblingIndex can insert into the same list again. Taking B
// out of A, B, C, D renumbers C to 1 and D to 2.
void SceneObject::Detach() {
    auto& siblings = Siblings();
    siblings.erase(siblings.begin() + _siblingIndex);
    for (std::size_t i = _siblingIndex; i < siblings.size(); ++i)
        siblings[i]->_siblingIndex = static_cast<int>(i);
}

void SceneObject::SetParent(SceneObject* parent, bool keepsWorldPlace) {
    if (parent == _parent)
        return;
    if (parent && parent->IsBelow(*this)) {
        Log::Error(Concat(Name, " can't lie in ", parent->Name, ", which lies in it"));
        return;
    }
    // Read before the move, while the old parents still determine them.
    const Vec3 position = _place.Position();
    const Quat rotation = _place.Rotation();
    const Vec3 scale = _place.WorldScale();

    Detach();
    Attach(parent);
    if (_isDestroyed)  // who leaves a tree that is being taken down goes all the same
        _world._doomedObjects.emplace_back(this);
    // Needed even with the setters below: they return early when the local value happens to be the
    // same, and the cached world matrix would stay that of the old parent.
    _place.Changed();
    if (keepsWorldPlace) {
        _place.SetPosition(position);
        _place.SetRotation(rotation);
        // A world scale of 6 under a parent of 2 becomes a local 3. Where the parent's scale is 0,
        // the world value is taken unchanged instead of dividing.
        const Vec3 around = parent ? parent->Place().WorldScale() : Vec3(1);
        _place.SetLocalScale({around.x != 0 ? scale.x / around.x : scale.x,
                              around.y != 0 ? scale.y / around.y : scale.y,
                              around.z != 0 ? scale.z / around.z : scale.z});
    }
    UpdateActive();
}

void SceneObject::SetSiblingIndex(int index) {
    Detach();
    auto& siblings = Siblings();
    // The object is already out of the list, so the index counts only the others: in A, B, C,
    // moving A to 1 gives B, A, C, and an index of 9 is cut to 2, the end.
    index = std::clamp(index, 0, static_cast<int>(siblings.size()));
    siblings.insert(siblings.begin() + index, this);
    for (std::size_t i = index; i < siblings.size(); ++i)
        siblings[i]->_siblingIndex = static_cast<int>(i);
    _place.Changed();  // the order of what is drawn follows
}

bool SceneObject::IsBelow(const SceneObject& other) const {
    for (const SceneObject* object = this; object; object = object->_parent)
        if (object == &other)
            return true;
    return false;
}

void SceneObject::SetLayerOfAll(int layer) {
    _layer = layer;
    for (SceneObject* child : _children)
        child->SetLayerOfAll(layer);
}

void SceneObject::SetActive(bool isActive) {
    _isOwnActive = isActive;
    UpdateActive();
}

// First every object of the tree knows its state, then their components learn of it in order.
void SceneObject::UpdateActive() {
    // Held as Refs and walked by index below, because a component that learns of the change may
    // add components or bring an object to its end.
    std::vector<Ref<SceneObject>> changed;
    const auto update = [&](auto& self, SceneObject& object) -> void {
        const bool isActive =
            object._isOwnActive && !object._isBuilding && (!object._parent || object._parent->_isActive);
        // Objects below depend on this state and their own flags, so when it stays the same
        // nothing below can change either.
        if (isActive == object._isActive)
            return;
        object._isActive = isActive;
        changed.emplace_back(&object);
        for (SceneObject* child : object._children)
            self(self, *child);
    };
    update(update, *this);

    for (const auto& object : changed)
        for (std::size_t i = 0; object && i < object->_components.size(); ++i) {
            Component& component = *object->_components[i];
            try {
                component.UpdateRunning();
            } catch (...) {
                Log::CurrentException(Concat(component.Class().Type->Name, " on ", object->Name));
            }
        }
}

Component& SceneObject::AddComponent(const ComponentClass& componentClass) {
    Component& component = *_components.emplace_back(componentClass.Make());
    // Object and class are set before Enter, which reads the class's hooks to choose the lists.
    component._object = this;
    component._class = &componentClass;
    _world.Enter(component);
    if (_isActive)
        component.UpdateRunning();
    return component;
}

void SceneObject::Finish() {
    _isDestroyed = true;
    // Each child detaches itself in its own Finish, which is what ends this loop. Starting from
    // the back leaves no siblings to renumber.
    while (!_children.empty())
        _children.back()->Finish();
    for (std::size_t i = 0; i < _components.size(); ++i)
        _world.End(*_components[i]);
    for (const auto& component : _components)
        _world.Leave(*component);
    Detach();
    delete this;
}

SceneObject* SceneObject::FindBelow(std::string_view name) const {
    if (Name == name)
        return const_cast<SceneObject*>(this);
    for (const SceneObject* child : _children)
        if (SceneObject* found = child->FindBelow(name))
            return found;
    return nullptr;
}

SceneObject* SceneObject::FindPath(std::string_view path) const {
    const SceneObject* object = this;
    while (object && !path.empty()) {
        // For "Body/Equipment" the first step takes "Body" and removes 5 characters; the second
        // finds no slash, takes the rest and leaves the path empty. Each step follows the first
        // child of that name and doesn't go back to try another. An empty path gives the object
        // itself.
        const std::string_view name = path.substr(0, path.find('/'));
        path.remove_prefix(std::min(path.size(), name.size() + 1));
        const auto found = std::find_if(object->_children.begin(), object->_children.end(),
                                        [&](const SceneObject* child) { return child->Name == name; });
        object = found == object->_children.end() ? nullptr : *found;
    }
    return const_cast<SceneObject*>(object);
}

void SceneObject::Visit(const std::function<void(const SceneObject&)>& visitor) const {
    visitor(*this);
    for (const SceneObject* child : _children)
        child->Visit(visitor);
}
}
