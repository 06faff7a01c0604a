/*
 * Makes child objects from a list of layouts and finds components among them. Templates reads each
 * layout's name and component classes; Load then makes or adopts the children at once, while Find
 * makes one only when a component is asked for that no child has. Both send the object through
 * InitializeObject, which notes what can be invoked by URI and runs the initializer that Load has
 * stored.
 */
#include "ui/TemplateLinker.h"

#include <algorithm>

#include <rapidjson/document.h>

#include "engine/documents/Document.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/text/Concat.h"
#include "ui/UriMethods.h"

using engine::Component;
using engine::Document;
using engine::SceneObject;
using rapidjson::Value;

REFLECT_COMPONENT(TemplateLinker, Component, FIELDS(_templates), CALLS())

namespace {
std::string_view TextOf(const Value& json) {
    return {json.GetString(), json.GetStringLength()};
}
}

void TemplateLinker::SetTemplates(std::vector<std::string> layouts) {
    _templates = std::move(layouts);
    // What was read from the old list must go, or Templates would keep returning it. Children
    // already made stay.
    _loadedTemplates.clear();
}

const std::vector<TemplateLinker::Template>& TemplateLinker::Templates() {
    if (!_loadedTemplates.empty())
        return _loadedTemplates;
    for (const std::string& name : _templates) {
        const std::string path = engine::Concat("layouts/", name);
        const auto layout = name.empty() ? nullptr : Document::Load(path);
        // Names that are empty or lead to no usable layout are left out, so the result can be
        // shorter than the list.
        if (!layout || !layout->Root().IsObject())
            continue;
        Template& made = _loadedTemplates.emplace_back();
        const Value& root = layout->Root();
        if (const auto own = root.FindMember("name"); own != root.MemberEnd())
            made.Name = TextOf(own->value);
        if (const auto components = root.FindMember("components"); components != root.MemberEnd())
            for (const auto& component : components->value.GetObject())
                if (const auto* found = engine::FindComponentClass(TextOf(component.name)))
                    made.Classes.push_back(found->Type);
        made.Path = path;
    }
    return _loadedTemplates;
}

// Screens are made once and kept. Their layouts needn't stay in memory, too.
SceneObject& TemplateLinker::Make(const Template& pattern) {
    SceneObject& made = AddChild(*Document::Load(pattern.Path), Object());
    // Only now, since AddChild still reads the document after building from it.
    Document::Forget(pattern.Path);
    return made;
}

SceneObject& TemplateLinker::AddChild(const Document& pattern, SceneObject& parent) {
    SceneObject& made = pattern.Build(&parent);
    const auto isActive = pattern.Root().FindMember("active");
    if (isActive != pattern.Root().MemberEnd() && isActive->value.IsFalse())
        made.SetActive(true);  // others may have hidden themselves by now
    return made;
}

void TemplateLinker::Load(Initializer initializer, const std::function<bool(std::string_view)>& condition) {
    // Kept beyond this call, because Find uses it for objects it makes later, such as those the
    // condition leaves out here.
    _initializer = std::move(initializer);
    for (const Template& pattern : Templates()) {
        if (condition && !condition(pattern.Name))
            continue;
        // A child that is already there is adopted instead of made twice. This object itself
        // doesn't count as one.
        SceneObject* existing = Object().FindPath(pattern.Name);
        InitializeObject(existing && existing != &Object() ? *existing : Make(pattern));
    }
}

void TemplateLinker::InitializeObject(SceneObject& object) {
    // Looks at the object's own components, not at those of its children. They are noted before
    // the initializer runs, so it can already find them by URI.
    for (const auto& component : object.Components())
        if (const auto* invokable = dynamic_cast<const IUriInvokable*>(component.get());
            invokable && !invokable->UriAttribute().empty())
            _uriInvokers[invokable->UriAttribute()] = component.get();
    if (_initializer)
        _initializer(object);
}

Component* TemplateLinker::Find(std::type_index type, const engine::Type* listed,
                                Component* (*find)(const SceneObject&)) {
    // An entry whose component has gone counts as unknown and is replaced below.
    if (const auto known = _scripts.find(type); known != _scripts.end() && known->second)
        return known->second;
    Component* found = nullptr;
    for (const SceneObject* child : Object().Children())
        if (!found && !child->IsDestroyed())
            found = find(*child);
    // Without a listed type nothing is made, and the search ends with the children that exist.
    if (!found && listed) {
        const auto& patterns = Templates();
        const auto pattern = std::find_if(patterns.begin(), patterns.end(), [&](const Template& one) {
            // A derived class will do, so asking for a base finds the first layout that has any
            // kind of it.
            return std::any_of(one.Classes.begin(), one.Classes.end(),
                               [&](const engine::Type* own) { return own->IsA(*listed); });
        });
        if (pattern != patterns.end()) {
            SceneObject& made = Make(*pattern);
            InitializeObject(made);
            found = find(made);
        }
    }
    // Only a hit is remembered; after a miss the next call searches again.
    if (found)
        _scripts[type] = found;
    return found;
}

IUriInvokable* TemplateLinker::FindUriInvoker(std::string_view key) const {
    const auto* found = _uriInvokers.Find(key);
    // Null for an unknown key as well as for a component that has gone since it was noted.
    return found ? dynamic_cast<IUriInvokable*>(found->Get()) : nullptr;
}
