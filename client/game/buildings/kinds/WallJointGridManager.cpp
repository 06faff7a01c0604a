/*
 * Records posts in the chunks' joint grids and keeps the wall models between them up to date.
 * SetWallJoint packs material and bans into one byte, stores it, and UpdateWalls then looks at
 * each neighbour to create or remove the wall by its key. Models belong to one ModelComponent per
 * chunk object, made with the first wall and dropped with the last. Walls can be found again only
 * if key and parent are worked out the same way for creating and removing.
 */
#include "buildings/kinds/WallJointGridManager.h"

#include <algorithm>

#include "buildings/ModelComponent.h"
#include "core/LayerHelper.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/text/Concat.h"
#include "world/StaticObjectChunk.h"
#include "world/TerrainA6.h"
#include "world/TerrainChunk.h"
#include "world/WallJointGrid.h"

using engine::SceneObject;

REFLECT_COMPONENT(WallJointGridManager, engine::Component, FIELDS(_extendWalls), CALLS())

namespace {
// The low six bits hold the material number, leaving 64 and 128 for the two bans.
constexpr std::uint8_t MaterialMask = 63;

bool IsJoint(const Point2& worldTile) {
    const TerrainChunk* chunk = TerrainA6::GetChunkFromTile(worldTile);
    return chunk && chunk->WallJointGrid().IsJoint(chunk->FromWorldTile(worldTile));
}

// Where nobody can go; of ground that isn't there yet nobody knows.
bool IsImmovableTile(const Point2& worldTile) {
    return TerrainA6::GetChunkFromTile(worldTile) &&
           TerrainA6::IsCollidableMasked(TerrainA6::TilePositionToRawBiome(worldTile));
}

void Replace(std::string& text, std::string_view what, std::string_view with) {
    // Each search starts again at the beginning, so the new text must not contain the old one, or
    // the loop would never end.
    for (std::size_t at; (at = text.find(what)) != std::string::npos;)
        text.replace(at, what.size(), with);
}
}

WallJointGridManager::WallJointGridManager() {
    // When a chunk's joint grid is cleared its wall models go too, without a visit to each post.
    WallJointGrid::Cleared.Add(*this,
                               [this](const TerrainChunk& chunk) { ClearWalls(chunk.StaticObjectChunk().Object()); });
}
// Defined here because destroying the unique_ptrs in _walls needs the full ModelComponent, which
// the header only declares.
WallJointGridManager::~WallJointGridManager() = default;

std::uint8_t WallJointGridManager::ModelKeyToJointType(const WallJointMaterial& material, bool banXAlign,
                                                       bool banYAlign) {
    auto known = std::ranges::find(_modelKeys, material);
    if (known == _modelKeys.end()) {
        // With 63 materials known, the next new one gets 0, while known ones still find their
        // number.
        if (_modelKeys.size() == MaterialMask)
            return 0;
        known = _modelKeys.insert(known, material);
    }
    // Numbers start at 1 because 0 means no post. The second material with a ban along x becomes 2
    // | 128 = 130. Entries must never be removed or reordered, since stored bytes refer to their
    // positions.
    const auto number = static_cast<std::uint8_t>(known - _modelKeys.begin() + 1);
    return static_cast<std::uint8_t>(number | (banXAlign ? XAlignBannedMask : 0) | (banYAlign ? YAlignBannedMask : 0));
}

WallJointMaterial WallJointGridManager::JointTypeToModelKey(std::uint8_t jointType) const {
    const std::size_t number = jointType & MaterialMask;
    // The mask drops the ban bits, so 130 leads back to material 2; 0 or an unknown number gives
    // an empty material.
    return number > 0 && number <= _modelKeys.size() ? _modelKeys[number - 1] : WallJointMaterial();
}

std::string WallJointGridManager::ToWallKey(const Point2& tile, bool xAligned) {
    return engine::Concat(tile.x, '_', tile.y, '_', xAligned ? 'H' : 'V');
}

std::string WallJointGridManager::ToExtendWallKey(const Point2& tile, bool xAligned, int index) {
    return engine::Concat('E', ToWallKey(tile, xAligned), index);
}

bool WallJointGridManager::SetWallJoint(const Point2& worldTile, const WallJointMaterial& material, bool banXAlign,
                                        bool banYAlign) {
    TerrainChunk* chunk = TerrainA6::GetChunkFromTile(worldTile);
    if (!chunk)
        return false;
    const std::uint8_t type =
        material.IsEmpty() ? std::uint8_t{0} : ModelKeyToJointType(material, banXAlign, banYAlign);
    // The grid is written first, because UpdateWalls reads the types back from it. A type of 0,
    // from an empty material or a full table, takes the walls away.
    if (chunk->WallJointGrid().AddWallJoint(chunk->FromWorldTile(worldTile), type))
        UpdateWalls(worldTile, type != 0);
    return true;
}

void WallJointGridManager::UpdateWalls(const Point2& tile, bool isJoint) {
    for (const Point2& way : Point2::dirs) {
        const Point2 neighbour = tile + way;
        // The tile with the higher coordinate owns the wall, so both posts arrive at the same key.
        // Between (4, 7) and (5, 7) that is 5_7_H, whether the change came from the left or the
        // right.
        const Point2 owner = way.x < 0 || way.y < 0 ? tile : neighbour;
        TerrainChunk* chunk = TerrainA6::GetChunkFromTile(owner);
        if (!chunk)
            continue;
        SceneObject& parent = chunk->StaticObjectChunk().Object();
        const std::uint8_t type = chunk->WallJointGrid().GetJointType(chunk->FromWorldTile(owner));
        const bool xAligned = way.x != 0;
        // The ban is read from the owner, not from the changed post. A ban along x on (5, 7) stops
        // the wall to (4, 7), but the one to (6, 7) depends on (6, 7).
        const bool isBanned = type & (xAligned ? XAlignBannedMask : YAlignBannedMask);
        const std::string key = ToWallKey(owner, xAligned);
        if (isJoint && IsJoint(neighbour) && !isBanned)
            CreateWall(key, owner, xAligned, parent, JointTypeToModelKey(type));
        else
            RemoveWall(key, parent);
        if (_extendWalls && IsImmovableTile(neighbour))
            ExtendWalls(tile, way, owner, isJoint);
    }
}

// Two pieces, so that no gap is left at the edge of what stands there.
void WallJointGridManager::ExtendWalls(const Point2& tile, const Point2& way, const Point2& owner, bool isJoint) {
    TerrainChunk* chunk = TerrainA6::GetChunkFromTile(tile);
    if (!chunk)
        return;
    SceneObject& parent = chunk->StaticObjectChunk().Object();
    // Material and parent come from the post itself, even where the pieces lie in another chunk:
    // the blocked tile has no post to ask.
    const std::uint8_t type = chunk->WallJointGrid().GetJointType(chunk->FromWorldTile(tile));
    const bool xAligned = way.x != 0;
    for (int i = 0; i < 2; ++i) {
        const std::string key = ToExtendWallKey(owner, xAligned, i);  // both sides of a post have their own
        // From post (5, 7) towards x + 1 the owner is (6, 7), so the pieces stand at (6, 7) and
        // (7, 7). Towards x - 1 they stand at (5, 7) and (4, 7).
        if (isJoint)
            CreateWall(key, owner + way * i, xAligned, parent, JointTypeToModelKey(type));
        else
            RemoveWall(key, parent);
    }
}

void WallJointGridManager::CreateWall(const std::string& key, const Point2& tile, bool xAligned, SceneObject& parent,
                                      const WallJointMaterial& material) {
    // Columns alternate between two models. A negative odd x gives -1, which also counts as true.
    std::string path = ModelComponent::GetAssetPath(material.Model, tile.x % 2 ? "wall_b" : "wall_a", 0);
    if (path.empty())
        return;
    // Gates have the same walls as fences.
    Replace(path, "gate", "fence");
    Replace(path, "_small", "");
    ModelComponent* walls = GetWallModelManager(parent);
    if (!walls)
        walls = _walls.emplace_back(std::make_unique<ModelComponent>(parent, 0)).get();
    // This is the middle of the edge that the two tiles share: for (4, 7) and (5, 7) it is (5,
    // 7.5).
    const engine::Vec2 middle = tile.ToVector2() + (xAligned ? engine::Vec2(0, 0.5f) : engine::Vec2(0.5f, 0));
    walls->PathLoad(key, path)
        ->SetPosition(TerrainA6::TilePositionToClientPosition(middle, false) - parent.Place().Position())
        .SetAngle({0, xAligned ? -90.0f : 0.0f, 0})
        .SetPatternTex(material.Pattern);
}

ModelComponent* WallJointGridManager::GetWallModelManager(const SceneObject& parent) const {
    const auto found = std::ranges::find(_walls, &parent, [](const auto& walls) { return walls->Parent(); });
    return found == _walls.end() ? nullptr : found->get();
}

void WallJointGridManager::RemoveWall(const std::string& key, const SceneObject& parent) {
    ModelComponent* walls = GetWallModelManager(parent);
    if (!walls)
        return;
    walls->Unload(key);
    // Erasing destroys the component, so the pointer must not be used after this.
    if (walls->Count() == 0)
        std::erase_if(_walls, [walls](const auto& each) { return each.get() == walls; });
}

void WallJointGridManager::ClearWalls(const SceneObject& parent) {
    if (ModelComponent* walls = GetWallModelManager(parent)) {
        walls->Clear();
        std::erase_if(_walls, [walls](const auto& each) { return each.get() == walls; });
    }
}
