/*
 * Measures what the widgets of a full screen cost: to open and close, at rest, with a few texts
 * changing, and while the whole panel moves. Each benchmark builds a FullScreen, whose constructor
 * also runs the first frame, so that the later ones start from finished draw calls. They then
 * change something, or nothing, and call Interface::Update directly, without the rest of a frame.
 * The last copies the finished vertices as a measure to hold the others against.
 */
#include <benchmark/benchmark.h>

#include "engine/app/App.h"
#include "engine/render/Mesh.h"
#include "engine/render/NullDevice.h"
#include "engine/render/Texture.h"
#include "engine/text/Concat.h"
#include "engine/ui/Interface.h"
#include "engine/ui/Label.h"
#include "engine/ui/Panel.h"
#include "engine/ui/TextureWidget.h"
#include "engine/ui/UiRoot.h"

using namespace engine;
using namespace engine::ui;

namespace {

// A full screen: 2,000 widgets in rows of a picture, a plate and three labels, on one panel.
struct FullScreen {
    // Each row has five widgets, which makes the 2,000.
    static constexpr int Rows = 400;

    FullScreen() {
        constexpr int Layer = 5;
        SceneObject& root = UiRoot::Create(Layer).Object();
        const auto picture = std::make_shared<Texture>(64, 64);
        for (int i = 0; i < Rows; ++i) {
            // Twenty columns of twenty, centred on the root: x runs from -608 to 608 and y from
            // -342 to 342.
            SceneObject& row = Add<TextureWidget>(root, Vec3(64 * (i % 20) - 608, 36 * (i / 20) - 342, 0));
            row.Get<TextureWidget>()->SetMainTexture(picture);
            row.Get<Widget>()->SetDimensions(62, 34);
            SceneObject& icon = Add<TextureWidget>(row, Vec3(-16, 0, 0));
            icon.Get<TextureWidget>()->SetMainTexture(picture);
            icon.Get<Widget>()->SetDimensions(30, 30);
            // Three lines of text at heights -10, 0 and 10 within the row.
            for (int j = 0; j < 3; ++j) {
                auto* label = Add<Label>(row, Vec3(12, 10 * (j - 1), 0)).Get<Label>();
                label->SetFontSize(18);
                label->SetDepth(1);
                label->SetText(Concat(i, j));
                Labels.push_back(label);
            }
        }
        root.SetLayerOfAll(Layer);
        // Run here so that the first building of the draw calls isn't measured with the updates.
        App.RunFrame(1.0 / 60);
    }

    // Gives back the object, not the component, so that other widgets can be hung below it.
    template <class T>
    SceneObject& Add(SceneObject& parent, const Vec3& place) {
        SceneObject& object = App.Objects().Create("", &parent);
        object.Place().SetLocalPosition(place);
        object.AddComponent<T>();
        return object;
    }

    // Declared before App, so it is made first and outlives it: the app has a device for its whole
    // life.
    NullDevice Device;
    engine::App App;
    // Not owned; the objects in App hold them. Label j of row i is at i * 3 + j, 1,200 in all.
    std::vector<Label*> Labels;
};

void InterfaceOpensAndCloses(benchmark::State& state) {
    // Covers building the screen, its first frame and taking it all down again.
    for (auto _ : state)
        FullScreen screen;
}
BENCHMARK(InterfaceOpensAndCloses)->Unit(benchmark::kMillisecond);

void InterfaceAtRest(benchmark::State& state) {
    FullScreen screen;
    for (auto _ : state)
        Interface::Update();
}
BENCHMARK(InterfaceAtRest)->Unit(benchmark::kMicrosecond);

void InterfaceWithTenChanges(benchmark::State& state) {
    FullScreen screen;
    int number = 0;
    for (auto _ : state) {
        // Labels 0, 120 and so on to 1080: the first label of every fortieth row. The numbers stay
        // between 100 and 999, so the length of the text never changes, but each label gets a new
        // one in every pass.
        for (int i = 0; i < 10; ++i)
            screen.Labels[i * 120]->SetText(Concat(++number % 900 + 100));
        Interface::Update();
    }
}
BENCHMARK(InterfaceWithTenChanges)->Unit(benchmark::kMicrosecond);

void InterfaceThatScrolls(benchmark::State& state) {
    FullScreen screen;
    // Moving the panel's own object carries all widgets along, while none of them changes in
    // itself.
    SceneObject& root = screen.Labels[0]->CurrentPanel()->Object();
    float way = 0;
    for (auto _ : state) {
        // A new height in every pass, so that there is always a move to deal with.
        root.Place().SetLocalPosition({0, ++way, 0});
        Interface::Update();
    }
}
BENCHMARK(InterfaceThatScrolls)->Unit(benchmark::kMicrosecond);

// What it would take to hand over the same vertices without looking at any widget.
void InterfaceVerticesCopied(benchmark::State& state) {
    FullScreen screen;
    std::size_t verts = 0;
    for (auto _ : state) {
        // Starts again in each pass, so that the counter tells the vertices of one screen and not
        // their sum.
        verts = 0;
        for (const ui::DrawCall* call : screen.Labels[0]->CurrentPanel()->DrawCalls()) {
            const Mesh& from = *call->Mesh;
            // New vectors each time, so the price includes asking for their memory.
            std::vector<Vec3> positions = from.Positions;
            std::vector<Vec2> uvs = from.Uvs;
            std::vector<Color> colors = from.Colors;
            benchmark::DoNotOptimize(positions.data());
            benchmark::DoNotOptimize(uvs.data());
            benchmark::DoNotOptimize(colors.data());
            verts += positions.size();
        }
    }
    state.counters["vertices"] = static_cast<double>(verts);
}
BENCHMARK(InterfaceVerticesCopied)->Unit(benchmark::kMicrosecond);
}
