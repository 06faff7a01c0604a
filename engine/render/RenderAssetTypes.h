#pragma once

// The type-table entries of pictures, materials and meshes, for source files. Documents name them by their paths:
// "textures/white", "materials/Grass". One that is missing leaves a visible stand-in and a line in the log.

#include "engine/types/Reflect.h"

namespace engine {

class Material;
class Mesh;
class Texture;

extern const CustomForm TextureForm, MaterialForm, MeshForm;

template <>
struct TypeMaker<std::shared_ptr<Texture>> {
    static constexpr Type Make() { return MakeCustom<std::shared_ptr<Texture>>("Texture", TextureForm); }
};
template <>
struct TypeMaker<std::shared_ptr<Material>> {
    static constexpr Type Make() { return MakeCustom<std::shared_ptr<Material>>("Material", MaterialForm); }
};
template <>
struct TypeMaker<std::shared_ptr<Mesh>> {
    static constexpr Type Make() { return MakeCustom<std::shared_ptr<Mesh>>("Mesh", MeshForm); }
};
}
