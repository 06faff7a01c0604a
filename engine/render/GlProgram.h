#pragma once

#include <GLES3/gl3.h>

#include <cstdint>
#include <vector>

#include "engine/math/Vectors.h"
#include "engine/render/GlObject.h"
#include "engine/render/MaterialValues.h"

namespace engine {

struct Shader;
struct ShaderPass;

// What a program asks for, besides the world matrix and the blocks.
struct GlUniform {
    GLint Place;
    Property Name;
    GLenum Type;
    int Unit = 0;                                     // of textures
    const MaterialValues::Value* Fallback = nullptr;  // the shader's own start value
    bool IsGlobal = false;
    bool WasSet = false;
    Vec4 Last{0};
};

// One pass of a shader, compiled with some of its keywords.
struct GlProgram {
    static constexpr GLuint FrameBlock = 0, BonesBlock = 1;  // where programs find the blocks "Frame" and "Bones"
    static constexpr std::uint32_t Skinned = 1u << 31;

    // It is in use then. An error is logged.
    static GlProgram Make(const Shader& shader, const ShaderPass& pass, std::uint32_t keywords);

    std::uint32_t Keywords;  // bits in the order of the shader's list, and Skinned
    GLuint Id = 0;           // 0 when it does not compile
    GLint World = -1;
    std::vector<GlUniform> Uniforms;

private:
    void FindUniforms(const Shader& shader);
};

struct GlPrograms : DeviceObject {
    explicit GlPrograms(SharedLife life) : Life(std::move(life)) {}
    ~GlPrograms() override;

    SharedLife Life;
    std::vector<GlProgram> All;  // of one pass
};
}
