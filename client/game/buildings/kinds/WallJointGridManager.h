#pragma once

#include <array>
#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "core/KSingleton.h"
#include "core/Point2.h"

class ModelComponent;
class TerrainChunk;

// What a wall between two posts is made of.
struct WallJointMaterial {
    std::string Model;    // of the design data; empty for none
    std::string Pattern;  // a texture

    bool IsEmpty() const { return Model.empty(); }
    friend bool operator==(const WallJointMaterial&, const WallJointMaterial&) = default;
};

// Draws the walls between neighbouring posts, also over the borders of chunks. A wall is made of what its post with the
// higher tile is made of. Beside rocks and other tiles that nobody can cross, a post reaches on into them.
class WallJointGridManager : public KSingleton<WallJointGridManager> {
public:
    static constexpr std::uint8_t XAlignBannedMask = 128;  // no wall to the tile at x - 1
    static constexpr std::uint8_t YAlignBannedMask = 64;   // to that at y - 1

    // Sets up a post on a tile of the world, or takes it away when the material is empty. False where no chunk is.
    bool SetWallJoint(const Point2& worldTile, const WallJointMaterial& material, bool banXAlign, bool banYAlign);
    void ClearWalls(const engine::SceneObject& parent);

    WallJointGridManager();
    ~WallJointGridManager() override;

    // 0 for a material that does not fit in any more.
    std::uint8_t ModelKeyToJointType(const WallJointMaterial& material, bool banXAlign, bool banYAlign);
    WallJointMaterial JointTypeToModelKey(std::uint8_t jointType) const;
    static std::string ToWallKey(const Point2& tile, bool xAligned);
    static std::string ToExtendWallKey(const Point2& tile, bool xAligned, int index);

    REFLECTED_COMPONENT(WallJointGridManager)

private:
    void ExtendWalls(const Point2& tile, const Point2& way, const Point2& owner, bool isJoint);
    void UpdateWalls(const Point2& tile, bool isJoint);
    void CreateWall(const std::string& key, const Point2& tile, bool xAligned, engine::SceneObject& parent,
                    const WallJointMaterial& material);
    void RemoveWall(const std::string& key, const engine::SceneObject& parent);
    ModelComponent* GetWallModelManager(const engine::SceneObject& parent) const;

    bool _extendWalls = true;
    std::vector<std::unique_ptr<ModelComponent>> _walls;  // one for each chunk that has any
    std::vector<WallJointMaterial> _modelKeys;            // material 1 is the first; they keep their numbers
};
