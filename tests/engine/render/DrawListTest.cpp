#include "engine/render/DrawList.h"

#include "engine/render/Material.h"
#include "engine/render/Mesh.h"
#include "engine/render/NullDevice.h"
#include "engine/render/Shader.h"

using namespace engine;

namespace {
std::shared_ptr<Shader> ShaderOfQueue(int queue) {
    auto shader = std::make_shared<Shader>();
    shader->Queue = queue;
    return shader;
}
}

TEST(DrawList, DrawsByQueueThenByOrderThenTransparentThingsFromFarToNear) {
    const Mesh mesh;
    const Material solid(ShaderOfQueue(Queue::Geometry)), glass(ShaderOfQueue(Queue::Transparent));
    NullDevice device;
    DrawList list;
    const auto add = [&](const Material& material, float distance, int order, int mark) {
        list.Add({.Mesh = &mesh, .Part = mark, .Material = &material}, {0, 0, distance}, order);
    };
    add(glass, 5, 1, 6);
    add(glass, 5, 0, 4);
    add(glass, 9, 0, 3);
    add(solid, 9, 0, 1);
    add(glass, 5, 0, 5);  // added after its twin
    add(solid, 1, 0, 2);
    list.Sort({0, 0, 0}, {0, 0, 1});
    list.Draw(device);

    std::vector<int> marks;
    for (const DrawCall& call : device.Passes.at(0).Calls)
        marks.push_back(call.Part);
    EXPECT_THAT(marks, testing::ElementsAre(1, 2, 3, 4, 5, 6));
}
