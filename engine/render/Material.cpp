/*
 * Answers what a material looks like by asking its own values first and then its shader. The
 * getters dereference _shader unchecked, so it must not be null when they are called.
 */
#include "engine/render/Material.h"

#include "engine/render/Shader.h"
#include "engine/render/Texture.h"

namespace engine {

Material::Material(std::string_view shader) : _shader(Shader::Find(shader)) {}
Material::Material(std::shared_ptr<const engine::Shader> shader) : _shader(std::move(shader)) {}

void Material::SetShader(std::string_view name) {
    _shader = Shader::Find(name);
}
void Material::SetShader(std::shared_ptr<const engine::Shader> shader) {
    _shader = std::move(shader);
}

bool Material::Has(Property property) const {
    return _shader->Default(property) != nullptr;
}

// The pointer leads into the material's entries or the shader's defaults, so use it before either
// changes.
const MaterialValues::Value* Material::OwnOrDefault(Property property) const {
    const Value* own = ValueOf(property);
    return own ? own : _shader->Default(property);
}

// A value of another kind, such as a matrix or texture, gives zeros.
Vec4 Material::Vector(Property property) const {
    const Value* value = OwnOrDefault(property);
    const Vec4* vector = value ? std::get_if<Vec4>(value) : nullptr;
    return vector ? *vector : Vec4(0);
}

engine::Color Material::Color(Property property) const {
    const Vec4 value = Vector(property);
    return {value.r, value.g, value.b, value.a};
}

// Asks only the material's own values, not the shader's defaults.
std::shared_ptr<engine::Texture> Material::Texture(Property property) const {
    const Value* value = ValueOf(property);
    const auto* texture = value ? std::get_if<std::shared_ptr<engine::Texture>>(value) : nullptr;
    return texture ? *texture : nullptr;
}

int Material::RenderQueue() const {
    return _queue.value_or(_shader->Queue);
}
}
