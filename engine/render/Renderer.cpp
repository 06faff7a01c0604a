/*
 * Holds a renderer's materials and turns what it shows into draw calls for a camera. AddDraws
 * tests the layer and the bounds, raises BeforeDraw and then calls AddParts, through which derived
 * classes add their meshes, with AddMesh as a helper. Materials are shared until OwnMaterials
 * copies them, and setting new ones makes them count as shared again.
 */
#include "engine/render/Renderer.h"

#include <glm/matrix.hpp>

#include "engine/objects/ReflectComponent.h"
#include "engine/render/Camera.h"
#include "engine/render/FlatShadow.h"
#include "engine/render/Material.h"
#include "engine/render/Mesh.h"
#include "engine/types/AssetType.h"

namespace engine {

REFLECT_ENUM(ShadowCasting, Off, On, TwoSided, ShadowsOnly)
REFLECT_COMPONENT(Renderer, Component, FIELDS(SortingOrder, Shadows, (_materials, "Materials")), CALLS())

void Renderer::SetSharedMaterials(std::vector<std::shared_ptr<Material>> materials) {
    _materials = std::move(materials);
    _ownsMaterials = false;
}

void Renderer::SetSharedMaterial(std::shared_ptr<Material> material) {
    // An empty list gets its first slot here; the materials after the first are left alone.
    if (_materials.empty())
        _materials.emplace_back();
    _materials[0] = std::move(material);
    _ownsMaterials = false;
}

const std::vector<std::shared_ptr<Material>>& Renderer::OwnMaterials() {
    // The exchange tests and sets the flag in one step, so later calls copy nothing until a setter
    // clears it. Empty slots stay empty.
    if (!std::exchange(_ownsMaterials, true))
        for (auto& material : _materials)
            if (material)
                material = std::make_shared<Material>(*material);
    return _materials;
}

Bounds Transformed(const Bounds& box, const glm::mat4& place) {
    // The extents go through the absolute values of the matrix columns, which gives the farthest
    // reach along each axis. Turned by 90 degrees about z, extents of (2, 1, 1) become (1, 2, 1).
    const Vec3 centre = place * Vec4(box.Centre(), 1);
    const Vec3 extents = box.Extents();
    const Vec3 reach = glm::abs(Vec3(place[0])) * extents.x + glm::abs(Vec3(place[1])) * extents.y +
                       glm::abs(Vec3(place[2])) * extents.z;
    return {centre - reach, centre + reach};
}

Bounds Renderer::WorldBounds() const {
    return Transformed(LocalBounds(), Place().World());
}

bool Renderer::IsSeen() const {
    if (!IsActive())
        return false;
    return Camera::AnySees(Object().Layer(), WorldBounds());
}

void Renderer::AddDraws(const Camera& camera, DrawList& list) {
    if (!camera.Shows(Object().Layer()))
        return;
    const Bounds bounds = WorldBounds();
    // A shadow can lie in view while the thing that casts it does not, so the box is widened by it
    // first.
    if (!camera.Sees(Shadows == ShadowCasting::Off ? bounds : FlatShadow::WithShadow(bounds)))
        return;
    // This has to come before AddParts, so that the parts are built from what the listeners set.
    // The bounds are not tested again.
    BeforeDraw(*this);
    AddParts(camera, list);
}

void Renderer::AddMesh(const Mesh& mesh, DrawCall call, const Vec3& center, DrawList& list) const {
    if (_materials.empty())
        return;
    call.Mesh = &mesh;
    for (std::size_t part = 0; part < mesh.Parts.size(); ++part) {
        call.Part = static_cast<int>(part);
        // With two materials and four parts, the parts use materials 0, 1, 1 and 1.
        call.Material = _materials[std::min(part, _materials.size() - 1)].get();
        if (Shadows != ShadowCasting::ShadowsOnly)
            list.Add(call, center, SortingOrder);
        // The shadow is a second call for the same part, added without the sorting order.
        if (Shadows != ShadowCasting::Off) {
            call.Material = FlatShadow::SharedMaterial().get();
            list.Add(call, center);
        }
    }
}
}
