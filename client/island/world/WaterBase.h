#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/math/Vectors.h"
#include "engine/objects/Component.h"
#include "engine/render/Property.h"

namespace engine {
class Material;
}
class WaterChunk;

// One kind of water of the scene: the sea, the lakes, the rivers. It has a surface for each terrain chunk, and the look
// that the island asks for.
class WaterBase : public engine::Component {
public:
    void Init(int maxWaterChunks);
    WaterChunk* GetWaterChunk(int chunkIndex) const { return _waterChunks[static_cast<std::size_t>(chunkIndex)]; }

    const std::shared_ptr<engine::Material>& SharedMaterial() const { return _sharedMaterial; }
    void SetSharedMaterial(std::shared_ptr<engine::Material> material);

    REFLECTED_COMPONENT(WaterBase)

protected:
    virtual void InitMaterial() = 0;
    virtual int SquaresInTile() const { return 2; }

    // Where the light shines to, for materials.
    engine::Vec4 LightDirection() const;
    // Lets the pattern of the water drift.
    void UpdateTilingPeriod(const engine::Property& property);

private:
    engine::Ref<engine::SceneObject> _specularLight;
    std::shared_ptr<engine::Material> _sharedMaterial;
    std::vector<WaterChunk*> _waterChunks;  // on own children
};
