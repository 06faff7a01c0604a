#pragma once

namespace engine {
class Mesh;
}
namespace Logic::Statue {
struct VoxelStatue;
}

namespace Render {

// The three sides of a statue that players see: from above, from the left and from the front. Corners between cubes are
// darker. One unit is a cube.
struct VoxelMeshBuilder {
    static void Make(engine::Mesh& mesh, const Logic::Statue::VoxelStatue& statue);  // in place of what it was
};
}
