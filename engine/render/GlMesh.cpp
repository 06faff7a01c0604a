/*
 * Copies a mesh from memory into OpenGL buffers and records the layout of its vertices in a vertex
 * array object. The constructor only makes the names; Upload then fills one buffer with vertex
 * data and one with indices, and may be called again for a changed mesh. The vertex array object
 * has to be bound meanwhile, because it keeps the attribute settings and the index buffer.
 */
#include "engine/render/GlMesh.h"

#include "engine/render/Mesh.h"

namespace engine {

GlMesh::GlMesh(SharedLife life) : Life(std::move(life)) {
    glGenVertexArrays(1, &Arrays);
    glGenBuffers(1, &Vertices);
    glGenBuffers(1, &Indices);
}

GlMesh::~GlMesh() {
    // The names ended with their context. In a new one the same numbers may belong to other
    // objects, which would be deleted here.
    if (Life->IsOver)
        return;
    glDeleteVertexArrays(1, &Arrays);
    glDeleteBuffers(1, &Vertices);
    glDeleteBuffers(1, &Indices);
}

void GlMesh::Upload(const Mesh& mesh) {
    Changes = mesh.Changes();
    UploadVertices(mesh);
    UploadTriangles(mesh);
}

// The lists lie one behind the other in one buffer, so each is copied as it is.
void GlMesh::UploadVertices(const Mesh& mesh) const {
    struct List {
        GLuint Place;
        GLint Size;
        const void* Data;
        std::size_t Bytes;
    };
    const std::size_t count = mesh.Positions.size();
    // A list counts only if it has one value per position. Otherwise it gets 0 bytes and its
    // attribute is switched off, so the shader reads a constant there.
    const auto list = [&](GLuint place, GLint size, const auto& values) {
        return List{place, size, values.data(), values.size() == count ? count * sizeof(values[0]) : 0};
    };
    const List lists[] = {list(Position, 3, mesh.Positions),
                          list(Normal, 3, mesh.Normals),
                          list(Color, 4, mesh.Colors),
                          list(Uv, 2, mesh.Uvs),
                          list(Uv1, 4, mesh.Uvs1),
                          list(Uv2, 4, mesh.Uvs2),
                          list(Uv3, 4, mesh.Uvs3)};
    const bool isSkinned = mesh.Weights.size() == count && count > 0;
    std::size_t bytes = isSkinned ? count * sizeof(BoneWeights) : 0;
    for (const List& each : lists)
        bytes += each.Bytes;

    glBindBuffer(GL_ARRAY_BUFFER, Vertices);
    glBufferData(GL_ARRAY_BUFFER, static_cast<GLsizeiptr>(bytes), nullptr, GL_DYNAMIC_DRAW);
    // With 100 vertices that have only positions (12 bytes each) and uvs (8 bytes each), the uvs
    // start at byte 1200 of 2000.
    std::size_t offset = 0;
    for (const List& each : lists) {
        if (!each.Bytes) {
            glDisableVertexAttribArray(each.Place);
            continue;
        }
        glBufferSubData(GL_ARRAY_BUFFER, static_cast<GLintptr>(offset), static_cast<GLsizeiptr>(each.Bytes), each.Data);
        glEnableVertexAttribArray(each.Place);
        glVertexAttribPointer(each.Place, each.Size, GL_FLOAT, GL_FALSE, 0, reinterpret_cast<const void*>(offset));
        offset += each.Bytes;
    }
    if (isSkinned) {
        glBufferSubData(GL_ARRAY_BUFFER, static_cast<GLintptr>(offset),
                        static_cast<GLsizeiptr>(count * sizeof(BoneWeights)), mesh.Weights.data());
        glEnableVertexAttribArray(Bones);
        glEnableVertexAttribArray(Weights);
        // Bone numbers reach the shader as integers this way; glVertexAttribPointer would turn
        // them into floats.
        glVertexAttribIPointer(Bones, 4, GL_UNSIGNED_BYTE, sizeof(BoneWeights), reinterpret_cast<const void*>(offset));
        glVertexAttribPointer(Weights, 4, GL_FLOAT, GL_FALSE, sizeof(BoneWeights),
                              reinterpret_cast<const void*>(offset + offsetof(BoneWeights, Weights)));
    } else {
        glDisableVertexAttribArray(Bones);
        glDisableVertexAttribArray(Weights);
    }
}

void GlMesh::UploadTriangles(const Mesh& mesh) const {
    std::size_t indices = 0;
    for (const auto& part : mesh.Parts)
        indices += part.size();
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, Indices);
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, static_cast<GLsizeiptr>(indices * sizeof(std::uint32_t)), nullptr,
                 GL_DYNAMIC_DRAW);
    // Parts of 6 and 3 indices start at bytes 0 and 24. The indices are copied unchanged, so all
    // parts share the mesh's one list of vertices.
    std::size_t place = 0;
    for (const auto& part : mesh.Parts) {
        glBufferSubData(GL_ELEMENT_ARRAY_BUFFER, static_cast<GLintptr>(place),
                        static_cast<GLsizeiptr>(part.size() * sizeof(std::uint32_t)), part.data());
        place += part.size() * sizeof(std::uint32_t);
    }
}
}
