/*
 * Finds a replacement for a surface's shader by the name of the one it has now, from a fixed table
 * or a single known pair. Where GetTransparent or GetTwoSided knows none, the shader passed in
 * comes back, so a caller sees by comparing whether anything was swapped.
 */
#include "render/materials/ShaderLibrary.h"

#include <map>
#include <string_view>

#include "engine/render/Shader.h"

namespace {
const std::map<std::string_view, std::string_view> OpaqueToTransparentDict{
    {"LitSphere/Diffuse", "LitSphere/Transparent"},
    {"LitSphere/DiffuseNoCull", "LitSphere/Transparent"},
    {"LitSphere/ThreeColor/Diffuse", "LitSphere/ThreeColor/Transparent"},
    {"LitSphere/ThreeColor/DualMode/Diffuse", "LitSphere/ThreeColor/DualMode/Transparent"},
    {"LitSphere/ThreeColor/DualMode/Fixed/Diffuse", "LitSphere/ThreeColor/DualMode/Fixed/Transparent"},
    {"LitSphere/DualMode/Diffuse", "LitSphere/DualMode/Transparent"},
    {"LitSphere/DualMode/Detail", "LitSphere/DualMode/Detail_Transparent"},
    {"LitSphere/Skin/Diffuse", "Hidden/LitSphere/Skin/Transparent"},
    {"Selvora/Unlit/Opaque", "Selvora/Unlit/Transparent"},
};
}

std::shared_ptr<const engine::Shader> ShaderLibrary::GetTransparent(
    const std::shared_ptr<const engine::Shader>& shader) {
    // The name is read at once, so the shader must not be null. Both LitSphere/Diffuse and
    // LitSphere/DiffuseNoCull lead to LitSphere/Transparent, so the result doesn't tell which of
    // them it came from.
    const auto twin = OpaqueToTransparentDict.find(shader->Name);
    return twin != OpaqueToTransparentDict.end() && engine::Shader::Exists(twin->second)
               ? engine::Shader::Find(twin->second)
               : shader;
}

std::shared_ptr<const engine::Shader> ShaderLibrary::GetInvisible() {
    return engine::Shader::Find("Hidden/Custom/Invisible");
}

std::shared_ptr<const engine::Shader> ShaderLibrary::GetTwoSided(const std::shared_ptr<const engine::Shader>& shader) {
    return shader->Name == "LitSphere/Diffuse" ? engine::Shader::Find("LitSphere/DiffuseNoCull") : shader;
}
