/*
 * Does slow first-time work early, in two routines that start together. One draws once with each
 * listed shader and keyword set, one per frame. The other has workers read pictures and models,
 * waits for them in turn, and then lets the atlases, the device and the portrait builder take them
 * up.
 */
#include "start/FirstUse.h"

#include <memory>
#include <string>
#include <vector>

#include "core/Json.h"
#include "engine/app/Services.h"
#include "engine/assets/AssetLoad.h"
#include "engine/assets/Assets.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/render/Device.h"
#include "engine/render/Material.h"
#include "engine/render/Mesh.h"
#include "engine/render/Model.h"
#include "engine/render/RenderTexture.h"
#include "engine/render/ScreenQuad.h"
#include "engine/types/OrderedMap.h"
#include "engine/ui/Atlas.h"
#include "player/appearance/PortraitBuilder.h"

using engine::Texture;
using engine::ui::Atlas;

REFLECT_COMPONENT(FirstUse, engine::Component, FIELDS(), CALLS())

namespace {
// The device makes a program when something is drawn with it for the first time: here a triangle without extent.
void DrawOnce(std::string_view shader, const std::vector<std::string>& keywords) {
    static const engine::Mesh triangle = [] {
        engine::Mesh mesh;
        mesh.Positions.resize(3);
        mesh.Parts = {{0, 1, 2}};
        return mesh;
    }();
    // Static because the span below only points to it and owns nothing.
    static const glm::mat4 bone(1);
    engine::Material material(shader);
    std::span<const glm::mat4> bones;
    for (const std::string& keyword : keywords) {
        // This word is never set as a keyword on the material; handing a single identity bone to
        // the draw call stands for it.
        if (keyword == "SKINNED")  // what has bones
            bones = {&bone, 1};
        else
            material.SetKeyword(keyword, true);
    }
    engine::Device& device = engine::Device::Current();
    const auto target = engine::RenderTexture::Borrow(1, 1);
    device.Begin({.Target = target.get()});
    device.Draw({.Mesh = &triangle, .Material = &material, .Bones = bones});
}
}

void FirstUse::OnFirstFrame() {
    StartRoutine(ReadAhead());
    StartRoutine(MakePrograms());
}

engine::Routine FirstUse::MakePrograms() {
    // Each shader with the sets of keywords that it is used with.
    using Programs = engine::OrderedMap<std::string, std::vector<std::vector<std::string>>>;
    const auto programs = Utils::Json::ReadFromFile<Programs>("shader_programs");
    for (const auto& [shader, uses] : programs)
        for (const auto& keywords : uses) {
            DrawOnce(shader, keywords);
            // One program a frame spreads the cost: a shader with three keyword sets takes three
            // frames.
            co_await engine::NextFrame();
        }
}

// The workers share ownership of the lists they fill, so these outlive the routine if it is
// stopped early. Each list is read here only after its load has ended, as nothing else guards it.
engine::Routine FirstUse::ReadAhead() {
    // Held until their users have them.
    const auto icons = std::make_shared<std::vector<std::shared_ptr<Texture>>>();
    const auto faces = std::make_shared<std::vector<std::shared_ptr<Texture>>>();
    engine::Workers& workers = *engine::Services::Current().Workers;
    const auto iconsLoad = engine::AssetLoad::Start(workers, [icons] {
        for (const char* atlas : {"rgb", "icons", "portraits"})
            icons->push_back(engine::Assets::Load<Texture>(Atlas::PictureOf(atlas)));
        // The result is empty because the pictures travel through the shared list.
        return engine::AnyAsset();
    });
    const auto facesLoad = engine::AssetLoad::Start(workers, [faces] {
        *faces = engine::Assets::LoadAll<Texture>("pictures/portraits");
        return engine::AnyAsset();
    });
    const auto people = std::make_shared<std::vector<std::shared_ptr<engine::Model>>>();
    const auto peopleLoad = engine::AssetLoad::Start(workers, [people] {
        for (const char* model : {"models/person_male", "models/person_female"})
            people->push_back(engine::Assets::Load<engine::Model>(model));
        return engine::AnyAsset();
    });
    co_await peopleLoad->Ended();
    // Kept in the component, since the local list goes when the routine ends.
    _people = std::move(*people);
    co_await iconsLoad->Ended();
    // Looked up while the pictures just read are still held in the list.
    Atlas::Find("rgb");
    Atlas::Find("icons");
    // The device takes a picture over when it is drawn for the first time.
    for (const auto& picture : *icons) {
        // A picture that is missing is passed over, though its frame is still waited for.
        if (picture)
            engine::CopyPicture(picture, engine::RenderTexture::Borrow(1, 1).get());
        co_await engine::NextFrame();
    }
    // The builder is first asked for when the faces are in memory, and the list holds them until
    // then.
    co_await facesLoad->Ended();
    PortraitBuilder::Instance();
}
