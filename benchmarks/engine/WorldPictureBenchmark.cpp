/*
 * Measures whole frames of a small world seen by one camera, with skinned figures and flat plants,
 * once with the figures animated and once without. Clearing sets the scene and runs a first frame;
 * Run then repeats frames and reports how many draw calls the last one made. The null device keeps
 * the calls of the last frame, and the copying benchmark reads them from there without running
 * further frames.
 */
#include <benchmark/benchmark.h>

#include "engine/animation/ClipPlayer.h"
#include "engine/app/App.h"
#include "engine/render/Camera.h"
#include "engine/render/Material.h"
#include "engine/render/Mesh.h"
#include "engine/render/Model.h"
#include "engine/render/NullDevice.h"
#include "engine/render/SpriteCollection.h"
#include "engine/render/SpriteRenderer.h"
#include "engine/render/Texture.h"

using namespace engine;

namespace {
constexpr int Figures = 30, Sprites = 500;

// What a player sees of the world: figures that walk and swing their arms, and the plants around them.
struct Clearing {
    Clearing() {
        SceneObject& eye = App.Objects().Create("Camera");
        // Nearly 10,000 from the middle of the clearing, well between the near and far planes. A
        // height of 5,700 over 8,202 of ground is a slope of 34.8 degrees, which the tilt of 35
        // matches.
        eye.Place().SetPosition({-5800, 5700, -5800});
        eye.Place().SetEulerAngles({35, 45, 0});
        auto& camera = eye.AddComponent<Camera>();
        camera.FieldOfView = 10;
        camera.NearPlane = 1000;
        camera.FarPlane = 20000;

        const auto model = Model::Find("models/person_male");
        for (int i = 0; i < Figures; ++i) {
            SceneObject& figure = App.Objects().Create("Figure");
            // Six columns and five rows, 100 apart. The division is between integers and has to
            // come before the multiplication: figure 7 gets 7 / 6 * 100 - 200 = -100.
            figure.Place().SetPosition({i % 6 * 100 - 250, 0, i / 6 * 100 - 200});
            model->AddTo(figure);
            Players.push_back(figure.Get<ClipPlayer>());
        }
        // One material and one collection serve all 500 plants, so nothing in their looks keeps
        // them from being drawn together.
        const auto material = std::make_shared<Material>("Unlit/Transparent Colored");
        material->Set("_MainTex", std::make_shared<Texture>(64, 64));
        const auto plants = std::make_shared<SpriteCollection>();
        plants->Materials = {material};
        plants->Sprites = {{.Name = "fern", .Pixels = {0, 0, 64, 64}, .Anchor = {32, 0}}};
        for (int i = 0; i < Sprites; ++i) {
            SceneObject& plant = App.Objects().Create("Plant");
            // Twenty-five columns and twenty rows, 30 apart, among and around the figures.
            plant.Place().SetPosition({i % 25 * 30 - 360, 0, i / 25 * 30 - 300});
            plant.AddComponent<SpriteRenderer>().SetSprite(plants, 0);
        }
        // Leaves a finished frame in the device, which WorldPictureCopied depends on.
        App.RunFrame(1.0 / 60);
    }

    // Made before App and destroyed after it.
    NullDevice Device;
    engine::App App;
    std::vector<ClipPlayer*> Players;
};

void Run(benchmark::State& state, Clearing& clearing) {
    for (auto _ : state)
        clearing.App.RunFrame(1.0 / 60);
    // at() throws if the frame holds no picture, rather than reading past the end.
    state.counters["draw calls"] = static_cast<double>(clearing.Device.LastFrame.at(0).Calls.size());
}

// 30 figures that fade from one clip into another, and 500 sprites.
void WorldPictureMoving(benchmark::State& state) {
    Clearing clearing;
    // A fade of 1e9 seconds doesn't end while measuring, so both clips have to be blended in every
    // frame.
    for (ClipPlayer* player : clearing.Players) {
        player->Play("M_Barehand_Walk");
        player->CrossFade("M_Barehand_Run", 1e9f);
    }
    Run(state, clearing);
}
BENCHMARK(WorldPictureMoving)->Unit(benchmark::kMicrosecond);

void WorldPictureAtRest(benchmark::State& state) {
    Clearing clearing;
    Run(state, clearing);
}
BENCHMARK(WorldPictureAtRest)->Unit(benchmark::kMicrosecond);

// What it would take to hand over the same sprites and bones without looking at any object.
void WorldPictureCopied(benchmark::State& state) {
    Clearing clearing;
    // Kept outside the loop, so that their memory is used again and the copying alone is measured.
    std::vector<Vec3> positions;
    std::vector<Vec2> uvs;
    std::vector<Color> colors;
    std::vector<glm::mat4> bones;
    for (auto _ : state)
        for (const DrawCall& call : clearing.Device.LastFrame.at(0).Calls) {
            bones.assign(call.Bones.begin(), call.Bones.end());
            // Calls with bones need only their matrices anew, as the mesh itself stays the same.
            // Those without are the sprites, whose vertices are copied whole.
            if (call.Bones.empty()) {
                positions = call.Mesh->Positions;
                uvs = call.Mesh->Uvs;
                colors = call.Mesh->Colors;
            }
            benchmark::ClobberMemory();
        }
}
BENCHMARK(WorldPictureCopied)->Unit(benchmark::kMicrosecond);
}
