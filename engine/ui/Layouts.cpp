#include "engine/ui/Layouts.h"

#include "engine/documents/Document.h"
#include "engine/log/Log.h"
#include "engine/objects/World.h"
#include "engine/text/Concat.h"
#include "engine/ui/DragScrollView.h"
#include "engine/ui/Label.h"
#include "engine/ui/Panel.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/UiTypes.h"

namespace engine::ui {

namespace {

// Our own components do without what they may refer to; those of the game count on it.
bool NeedsReferences(const Type& type) {
    return !FullName(type).starts_with("engine.");
}

void FillReferences(const Type& type, void* record, SceneObject& object, int depth);

void FillReference(const Field& field, void* reference, SceneObject& object, int depth) {
    constexpr int Deepest = 6;  // classes may refer to themselves
    if (depth > Deepest)
        return;
    const Type* target = field.Type->Reference->Target;
    SceneObject& child = object.Owner().BeginBuilding(std::string(field.Name), &object);
    if (!target)
        return field.Type->Reference->Set(reference, &child);
    const ComponentClass* found = FindComponentClass(target->Name);
    if (!found)  // a base of others
        found = Widget::Reflection.IsA(*target) ? &ClassOf<Widget> : nullptr;
    if (!found)
        return;
    if (found->Type->IsA(DragScrollView::Reflection))
        child.AddComponent<Panel>();  // it moves one
    Component& component = child.AddComponent(*found);
    field.Type->Reference->Set(reference, &component);
    FillReferences(*found->Type, &component, child, depth + 1);
}

void FillReferences(const Type& type, void* record, SceneObject& object, int depth) {
    for (const Type* level = &type; level && NeedsReferences(*level); level = level->Base)
        for (const Field& field : level->Fields) {
            if (field.Is(FieldOption::Transient))
                continue;
            if (field.Type->Kind == Kind::Reference)
                FillReference(field, field.In(record), object, depth);
            else if (field.Type->Kind == Kind::Record && !field.Type->Custom)
                FillReferences(*field.Type, field.In(record), object, depth);
        }
}

SceneObject& BuildSkeleton(const ComponentClass& screen, SceneObject* parent) {
    World& world = World::Current();
    SceneObject& object = world.BeginBuilding(std::string(screen.Type->Name), parent);
    auto& frame = object.AddComponent<Widget>();
    frame.Anchor.Left = frame.Anchor.Bottom = {parent, false, 0, 0};
    frame.Anchor.Right = frame.Anchor.Top = {parent, false, 1, 0};
    auto& name = world.BeginBuilding("Skeleton", &object).AddComponent<Label>();
    name.SetText(Concat("[FFD85B]", object.Name));  // so that whoever opens it sees that it has no layout yet
    name.SetEffect(TextEffect::Outline);
    Component& component = object.AddComponent(screen);
    FillReferences(*screen.Type, &component, object, 0);
    world.FinishBuilding(object);
    return object;
}
}

SceneObject* BuildScreen(std::string_view name, SceneObject* parent) {
    const std::string path = Concat("layouts/", name);
    if (Document::Exists(path)) {
        const auto document = Document::Load(path);
        return document ? &document->Build(parent) : nullptr;
    }
    const ComponentClass* screen = FindComponentClass(name);
    if (!screen) {
        Log::Error(Concat("There is no screen called ", name));
        return nullptr;
    }
    return &BuildSkeleton(*screen, parent);
}

std::vector<std::string> FaultsOfLayout(std::string_view path) {
    std::vector<std::string> faults;
    const auto subscription = Log::Subscribe([&](const Log::Entry& entry) {
        if (entry.Level != LogLevel::Log)
            faults.push_back(entry.Text);
    });
    if (const auto document = Document::Load(path)) {
        SceneObject& root = World::Current().Create("UI Root");
        document->Build(&root);
        for (const Sprite* sprite : root.GetAllInChildren<Sprite>(true))
            if (!sprite->SpriteName().empty() && sprite->Atlas() && !sprite->SpriteData())
                faults.push_back(Concat(document->Name(), ": ", sprite->Object().Name, " shows \"",
                                        sprite->SpriteName(), "\", which the atlas ", sprite->Atlas()->Name, " lacks"));
        Destroy(root);
        World::Current().FinishDestroyed();
    }
    Log::Unsubscribe(subscription);
    return faults;
}
}
