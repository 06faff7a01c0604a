#pragma once

#include <memory>

namespace engine {
class Shader;
}

// Which shader shows a surface while it is partly or wholly transparent, or open so that one sees its inside.
namespace ShaderLibrary {
std::shared_ptr<const engine::Shader> GetTransparent(const std::shared_ptr<const engine::Shader>& shader);
std::shared_ptr<const engine::Shader> GetInvisible();
std::shared_ptr<const engine::Shader> GetTwoSided(const std::shared_ptr<const engine::Shader>& shader);
}
