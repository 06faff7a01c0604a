/*
 * Checks in which order a list hands its draw calls to the device, and which calls it merges on
 * the way. Each test adds calls with a place and an order, sorts them for an eye at the origin
 * that looks along +z, draws, and reads what the device recorded in its first pass.
 */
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
    // The mark is the position in which a call should be drawn. This pane is added first but has
    // order 1, so it comes last, even after panes at the same distance with order 0.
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

TEST(DrawList, DrawsACloudAsItIsAndNeighboursTogether) {
    Mesh cloud, picture;
    cloud.Positions.resize(4);
    picture.Positions.resize(4);
    picture.Box = {{-1, 0, 0}, {1, 2, 0}};
    const Material drops(ShaderOfQueue(Queue::Transparent)), leaves(ShaderOfQueue(Queue::Transparent));
    NullDevice device;
    DrawList list;
    list.Add({.Mesh = &cloud, .Material = &drops, .MayMerge = true}, {0, 0, 9}, 0);
    list.Add({.Mesh = &picture, .Material = &leaves, .MayMerge = true}, {0, 0, 5}, 0);
    list.Add({.Mesh = &picture, .Material = &leaves, .MayMerge = true}, {0, 0, 4}, 0);
    list.Sort({0, 0, 0}, {0, 0, 1});
    list.Draw(device);

    const auto& calls = device.Passes.at(0).Calls;
    ASSERT_EQ(calls.size(), 2u);
    EXPECT_EQ(calls[0].Mesh, &cloud);
    // Two pictures of four corners that share mesh and material become one mesh of 8. The box is 2
    // high, hence the 2 in the corner's third texture coordinates.
    EXPECT_EQ(calls[1].Mesh->Positions.size(), 8u);
    EXPECT_EQ(calls[1].Mesh->Uvs3.at(7).y, 2);  // each corner knows how high the whole is
}
