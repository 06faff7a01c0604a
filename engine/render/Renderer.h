#pragma once

#include <memory>
#include <vector>

#include "engine/events/Signal.h"
#include "engine/math/Bounds.h"
#include "engine/objects/Component.h"
#include "engine/render/DrawList.h"

namespace engine {

class Material;

enum class ShadowCasting { Off, On, TwoSided, ShadowsOnly };
REFLECTED_ENUM(ShadowCasting)

// Shows something at its object's place, on the object's layer. What it shows is up to the classes below it.
class Renderer : public Component, public Drawable {
public:
    // One material for each part of the mesh; the last one serves for all parts that are left. They may be shared with
    // other renderers.
    const std::vector<std::shared_ptr<Material>>& SharedMaterials() const { return _materials; }
    std::shared_ptr<Material> SharedMaterial() const { return _materials.empty() ? nullptr : _materials[0]; }
    void SetSharedMaterials(std::vector<std::shared_ptr<Material>> materials);
    void SetSharedMaterial(std::shared_ptr<Material> material);

    // The same, but no other renderer uses them: the first request makes copies.
    const std::vector<std::shared_ptr<Material>>& OwnMaterials();
    std::shared_ptr<Material> OwnMaterial() { return OwnMaterials().empty() ? nullptr : _materials[0]; }

    int SortingOrder = 0;                        // among things of one render queue, the lower is drawn first
    ShadowCasting Shadows = ShadowCasting::Off;  // onto the ground, see FlatShadow

    // Raised before a camera draws it, while its values can still be changed.
    Signal<Renderer&> BeforeDraw;

    virtual Bounds LocalBounds() const { return {}; }
    virtual Bounds WorldBounds() const;

    // Whether it is shown and a camera that is active has it in view.
    bool IsSeen() const;

    void OnEnable() override { Show(true); }
    void OnDisable() override { Show(false); }
    void AddDraws(const Camera& camera, DrawList& list) final;

    REFLECTED_COMPONENT(Renderer)

protected:
    virtual void AddParts(const Camera&, DrawList&) {}
    void AddMesh(const Mesh& mesh, DrawCall call, const Vec3& center, DrawList& list) const;

private:
    std::vector<std::shared_ptr<Material>> _materials;
    bool _ownsMaterials = false;
};

// The upright box around a box that is moved and turned.
Bounds Transformed(const Bounds& box, const glm::mat4& place);
}
