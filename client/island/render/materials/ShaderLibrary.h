#pragma once

#include <memory>

namespace engine {
class Shader;
}

// Which shader shows a surface while it is partly or wholly transparent.
namespace ShaderLibrary {
std::shared_ptr<const engine::Shader> GetTransparent(const std::shared_ptr<const engine::Shader>& shader);
std::shared_ptr<const engine::Shader> GetInvisible();
}
