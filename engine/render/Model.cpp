/*
 * Registers the loader for model files and the "model" key of documents, and turns a loaded model
 * into scene objects. A document node goes through TakeIn to Find, which falls back to a built-in
 * block, and then to AddTo, which builds the objects, their renderers and a clip player. TakeIn
 * adjusts what AddTo has made, so it has to run in that order.
 */
#include "engine/render/Model.h"

#include "engine/animation/ClipPlayer.h"
#include "engine/assets/Assets.h"
#include "engine/documents/Document.h"
#include "engine/log/Missing.h"
#include "engine/objects/World.h"
#include "engine/render/Material.h"
#include "engine/render/Mesh.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/Shader.h"

#include <rapidjson/document.h>

namespace engine {

namespace {
const AssetLoader<Model> Loader("model", {".glb", ".gltf"},
                                [](AssetFile file) { return ReadModel(std::move(file.Path), file.Bytes); });

const char* TextIn(const rapidjson::Value& json, const char* key) {
    const auto found = json.FindMember(key);
    return found != json.MemberEnd() && found->value.IsString() ? found->value.GetString() : "";
}

const char* FileOf(const rapidjson::Value& json) {
    return json.IsObject() ? TextIn(json, "file") : json.IsString() ? json.GetString() : "";
}

void TakeIn(SceneObject& object, const rapidjson::Value& json) {
    // Comes first because the player and the renderers looked up below may exist only once the
    // model is added.
    Model::Find(FileOf(json))->AddTo(object);
    if (!json.IsObject())
        return;
    if (auto* player = object.Get<ClipPlayer>()) {
        player->DefaultClip = TextIn(json, "plays");
        // The object form without "plays" switches the start off; the plain string form has
        // returned above and leaves the player's own settings.
        player->PlaysAtStart = !player->DefaultClip.empty();
    }
    const auto shadow = json.FindMember("castsShadow");
    if (shadow != json.MemberEnd() && shadow->value.IsBool())
        for (Renderer* renderer : object.GetAllInChildren<Renderer>(true))
            renderer->Shadows = shadow->value.GetBool() ? ShadowCasting::On : ShadowCasting::Off;
}

// Registers while static objects are initialised; the value itself is never read.
[[maybe_unused]] const bool IsRegistered = [] {
    Document::RegisterNodeKey("model", {TakeIn, [](const auto& json) { Assets::Load<Model>(FileOf(json)); }});
    return true;
}();

std::shared_ptr<Model> MissingModel() {
    auto mesh = std::make_shared<Mesh>();
    mesh->Name = "missing";
    // The bits of the number choose the sides: corner 5 is 101 in binary, so x is 50, y is 0 and z
    // is 50.
    for (int corner = 0; corner < 8; ++corner)
        mesh->Positions.push_back({corner & 1 ? 50 : -50, corner & 2 ? 100 : 0, corner & 4 ? 50 : -50});
    // Two triangles each for the four sides and the top; the underside at y 0 has none.
    mesh->Parts[0] = {0, 2, 3, 0, 3, 1, 5, 7, 6, 5, 6, 4, 4, 6, 2, 4, 2, 0, 1, 3, 7, 1, 7, 5, 2, 6, 7, 2, 7, 3};
    mesh->UpdateBounds();
    auto model = std::make_shared<Model>();
    model->Name = "missing";
    model->Nodes.push_back(
        {.Name = "missing", .Mesh = mesh, .Materials = {std::make_shared<Material>(Shader::StandIn())}});
    return model;
}
}

const Model::Node* Model::NodeNamed(std::string_view name) const {
    const auto found = std::find_if(Nodes.begin(), Nodes.end(), [&](const Node& node) { return node.Name == name; });
    return found == Nodes.end() ? nullptr : &*found;
}

std::shared_ptr<Model> Model::Find(const std::string& path) {
    if (auto model = Assets::Load<Model>(path))
        return model;
    static const std::shared_ptr<Model> missing = MissingModel();
    Log::Missing("model", path);
    return missing;
}

void Model::AddTo(SceneObject& parent) const {
    // Whoever uses a mesh keeps its whole model, which would be read anew for the next one otherwise.
    const auto shape = [model = shared_from_this()](const Node& node) {
        // Points at the mesh but shares ownership of the model. shared_from_this needs the model
        // to be held by a shared_ptr already.
        return std::shared_ptr<Mesh>(model, node.Mesh.get());
    };
    std::vector<SceneObject*> objects;
    World& world = parent.Owner();
    for (const Node& node : Nodes) {
        // Works because a parent comes before its children: `objects` grows in step with Nodes, so
        // a node's index also finds its object.
        SceneObject* above = node.Parent < 0 ? &parent : objects[static_cast<std::size_t>(node.Parent)];
        SceneObject& object = world.BeginBuilding(node.Name, above);
        object.SetLayer(parent.Layer());
        object.Place().SetLocalPosition(node.Position);
        object.Place().SetLocalRotation(node.Rotation);
        object.Place().SetLocalScale(node.Scale);
        objects.push_back(&object);
    }
    // A second pass, since a mesh may name bones that come later in the list than its own node.
    for (std::size_t i = 0; i < Nodes.size(); ++i) {
        const Node& node = Nodes[i];
        if (!node.Mesh)
            continue;
        if (node.Bones.empty()) {
            auto& renderer = objects[i]->AddComponent<MeshRenderer>();
            renderer.Shape = shape(node);
            renderer.SetSharedMaterials(node.Materials);
            renderer.Shadows = ShadowCasting::On;
            continue;
        }
        auto& renderer = objects[i]->AddComponent<SkinnedMeshRenderer>();
        renderer.Shape = shape(node);
        renderer.SetSharedMaterials(node.Materials);
        for (const int bone : node.Bones)
            renderer.Bones.emplace_back(objects[static_cast<std::size_t>(bone)]);
        // Limbs reach further than they do at rest.
        const Vec3 reach = node.Mesh->Box.Extents() * 0.5f;
        // Where Extents gives 40 along an axis, the box grows by 20 at both ends of it.
        renderer.Box = {node.Mesh->Box.Min - reach, node.Mesh->Box.Max + reach};
    }
    if (!Clips.empty()) {
        auto& player = parent.GetOrAdd<ClipPlayer>();
        for (const auto& clip : Clips)
            player.AddClip(clip);
    }
    // Left until the end so that renderers, bones and clips are in place; only the top nodes are
    // passed on.
    for (std::size_t i = 0; i < Nodes.size(); ++i)
        if (Nodes[i].Parent < 0)
            world.FinishBuilding(*objects[i]);
}
}
