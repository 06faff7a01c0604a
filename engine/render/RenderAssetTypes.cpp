/*
 * Gives the type table its ways to print and copy shared pointers to pictures, materials and
 * meshes, which reach it as untyped addresses.
 */
#include "engine/render/RenderAssetTypes.h"

#include "engine/render/Material.h"
#include "engine/render/Mesh.h"
#include "engine/render/Texture.h"

namespace engine {

namespace {
template <class T>
void Print(std::string& text, const void* value) {
    // An empty pointer adds nothing to the text.
    if (const auto& asset = *static_cast<const std::shared_ptr<T>*>(value))
        text += asset->Name;
}

template <class T>
void Copy(void* to, const void* from) {
    *static_cast<std::shared_ptr<T>*>(to) = *static_cast<const std::shared_ptr<T>*>(from);
}
}

// constinit has these filled in at compile time, so they are ready before other static objects are
// built.
constinit const CustomForm TextureForm{.Print = Print<Texture>, .Copy = Copy<Texture>};
constinit const CustomForm MaterialForm{.Print = Print<Material>, .Copy = Copy<Material>};
constinit const CustomForm MeshForm{.Print = Print<Mesh>, .Copy = Copy<Mesh>};
}
