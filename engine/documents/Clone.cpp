/*
 * Copies a tree of scene objects in two passes. CopyTree makes all objects and components and
 * notes which copy belongs to which original. Clone then copies the field values and lets Redirect
 * turn references within the tree to the copies. The new tree is finished only after that, so
 * FinishBuilding meets filled fields.
 */
#include "engine/documents/Clone.h"

#include <unordered_map>
#include <vector>

#include "engine/log/Log.h"
#include "engine/objects/World.h"
#include "engine/text/Concat.h"
#include "engine/types/Type.h"

namespace engine {

namespace {

// `Of` holds objects and components alike, since a reference may point to either; `Components`
// lists the pairs whose fields the second pass fills.
struct Copies {
    std::unordered_map<const Referable*, Referable*> Of;
    std::vector<std::pair<const Component*, Component*>> Components;
};

// Turns references to originals into references to their copies.
void Redirect(const Type& type, void* value, const Copies& copies) {
    // Walks down through the value's type until it meets references. A target outside the tree, or
    // null, is not in `Of` and stays as it is. Of a map only the values are visited, not the keys.
    switch (type.Kind) {
        case Kind::Reference:
            if (const auto found = copies.Of.find(type.Reference->Get(value)); found != copies.Of.end())
                type.Reference->Set(value, found->second);
            return;
        case Kind::Record:
        case Kind::Pair:
            for (const Field& field : type.Fields)
                Redirect(*field.Type, field.In(value), copies);
            return;
        case Kind::Array:
            for (std::size_t i = 0; i < type.Array->Size(value); ++i)
                Redirect(*type.Element,
                         const_cast<char*>(static_cast<const char*>(type.Array->Data(value))) + i * type.Element->Size,
                         copies);
            return;
        case Kind::Map:
            for (std::size_t i = 0; i < type.Map->Size(value); ++i)
                Redirect(*type.Element, const_cast<void*>(type.Map->At(value, i).Value), copies);
            return;
        case Kind::Optional:
            if (const void* held = type.Optional->Get(value))
                Redirect(*type.Element, const_cast<void*>(held), copies);
            return;
        default:
            return;
    }
}

void CopyTree(const SceneObject& original, SceneObject& copy, Copies& copies) {
    copies.Of.emplace(&original, &copy);
    copy.Tag = original.Tag;
    copy.SetLayer(original.Layer());
    copy.SetActive(original.OwnActive());
    copy.Place().SetLocalPosition(original.Place().LocalPosition());
    copy.Place().SetLocalRotation(original.Place().LocalRotation());
    copy.Place().SetLocalScale(original.Place().LocalScale());
    for (const auto& component : original.Components()) {
        // A skipped component never enters `Of`, so copied references to it still point to the
        // original.
        if (!component->Class().IsListed) {
            Log::Error(Concat(original.Name, " holds a component that lists no fields, so its copy goes without: ",
                              std::string_view(typeid(*component).name())));
            continue;
        }
        Component& made = copy.AddComponent(component->Class());
        made.SetEnabled(component->Enabled());
        copies.Of.emplace(component.get(), &made);
        copies.Components.emplace_back(component.get(), &made);
    }
    for (const SceneObject* child : original.Children())
        if (!child->IsDestroyed())
            CopyTree(*child, copy.Owner().BeginBuilding(child->Name, &copy), copies);
}
}

SceneObject& Clone(const SceneObject& original, SceneObject* parent) {
    World& world = original.Owner();
    SceneObject& copy = world.BeginBuilding(original.Name, parent);
    Copies copies;
    CopyTree(original, copy, copies);
    // Waits until the whole tree is made, because a field may refer to a component that comes
    // later in it.
    for (const auto& [from, to] : copies.Components)
        for (const Type* level = from->Class().Type; level; level = level->Base)
            for (const Field& field : level->Fields)
                if (!field.Is(FieldOption::Transient)) {
                    void* place = field.In(static_cast<void*>(to));
                    // The value is copied first and redirected in place, which leaves the original
                    // untouched. Transient fields keep what the new component started with.
                    CopyValue(*field.Type, place, field.In(static_cast<const void*>(from)));
                    Redirect(*field.Type, place, copies);
                }
    world.FinishBuilding(copy);
    return copy;
}
}
