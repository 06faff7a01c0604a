#pragma once

#include <memory>
#include <optional>
#include <string>
#include <string_view>

#include "engine/render/MaterialValues.h"

namespace engine {

class Shader;

// How a surface looks: a shader and the values that it reads. A copy of a material is a material of its own.
//
//   auto material = std::make_shared<Material>("Unlit/Transparent Colored");
//   material->Set("_MainTex", atlas->Picture);
//   material->SetKeyword("_DUAL_ON", true);
class Material : public MaterialValues {
public:
    explicit Material(std::string_view shader);
    explicit Material(std::shared_ptr<const engine::Shader> shader);

    std::string Name;

    // In documents: "material:materials/Grass" is the file assets/materials/Grass.mat, which lists
    //   { "type": "Material", "shader": "Unlit/Color", "queue": 2100, "keywords": ["FROZEN"],
    //     "values": { "_Color": "#FFD85B", "_Speed": 2, "_Wind": [1, 0, 0, 0], "_MainTex": "texture:ui/paper" } }
    // One that is missing is logged and shows as pink squares.
    static constexpr std::string_view AssetKind = "material";
    static std::shared_ptr<Material> Find(const std::string& path);
    static bool Exists(const std::string& path);

    const engine::Shader& Shader() const { return *_shader; }
    const std::shared_ptr<const engine::Shader>& SharedShader() const { return _shader; }
    void SetShader(std::string_view name);
    void SetShader(std::shared_ptr<const engine::Shader> shader);

    // Whether the shader knows the value at all.
    bool Has(Property property) const;

    // The material's own value, else what the shader starts with.
    float Float(Property property) const { return Vector(property).x; }
    Vec4 Vector(Property property) const;
    engine::Color Color(Property property) const;
    std::shared_ptr<engine::Texture> Texture(Property property) const;  // none unless code or a document set one

    // Takes over shader, values, keywords and place in the queue.
    void CopyFrom(const Material& other) { *this = other; }

    // Surfaces of a low queue are drawn first; see Queue. The shader decides unless code does.
    int RenderQueue() const;
    void SetRenderQueue(std::optional<int> queue) { _queue = queue; }

private:
    const Value* OwnOrDefault(Property property) const;

    std::shared_ptr<const engine::Shader> _shader;
    std::optional<int> _queue;
};
}
