#pragma once

#include <GLES3/gl3.h>

#include <cstdint>

#include "engine/render/GlObject.h"

namespace engine {

class Mesh;

struct GlMesh : DeviceObject {
    // The places of vertex attributes in Built-in.vertex.glsl.
    enum Attribute : GLuint { Position, Normal, Color, Uv, Uv1, Uv2, Uv3, Bones, Weights };

    explicit GlMesh(SharedLife life);
    ~GlMesh() override;

    void Upload(const Mesh& mesh);  // its arrays have to be bound

    SharedLife Life;
    GLuint Arrays = 0;
    GLuint Vertices = 0;
    GLuint Indices = 0;
    std::uint32_t Changes = 0;  // of the mesh when it was taken over; 0 for never

private:
    void UploadVertices(const Mesh& mesh) const;
    void UploadTriangles(const Mesh& mesh) const;
};
}
