/*
 * Builds a house from its display data, one model category for each kind of piece, and fades those
 * categories as the player comes near or enters. OnUpdateDisplay rebuilds floor, roof, pillars and
 * walls in turn; an empty model name clears that category. Pillars depend on the houses around, so
 * placing or removing a house also makes neighbours rebuild theirs. Walls share one numbering with
 * the add-ons, and WallIndexToPos and WallPosToIndex translate between it and tile and side.
 */
#include "buildings/kinds/ModularArtifact.h"

#include <algorithm>
#include <array>
#include <set>

#include "assets/AssetBundleManager.h"
#include "buildings/ArtifactUtil.h"
#include "buildings/ModelComponent.h"
#include "core/Enums.h"
#include "engine/documents/Document.h"
#include "engine/objects/SceneObject.h"
#include "engine/text/Concat.h"
#include "world/TerrainA6.h"
#include "world/TileObject.h"

using engine::Concat;
using engine::Vec2;
using enum Shared::Etc::Direction;

namespace {
using ArtifactUtil::TileSize;
constexpr const char* IndoorMaskAssetPath = "Models/Prop/module/roof/module_indoor_mask.prefab";
constexpr const char* WindowBloomAssetPath = "Particle/Prefabs/Selvora_01/06_Structure/FX_Prop_Window_Bloom_01.prefab";

engine::Vec3 OnGround(Vec2 tiles) {
    return engine::Vec3(tiles.x, 0, tiles.y) * TileSize;
}
}

bool ModularArtifact::OnUpdateDisplay(const ArtifactDisplay& display) {
    UpdateTiles(display.Parts.Get("tile"));
    UpdateRoof(display.Parts.Get("roof"), display.Textures.Get("roof"));
    UpdatePillars(display.Parts.Get("pillar"), false);
    // The add-ons must be up to date before the walls, which choose their pieces by them.
    _addons.Set(display.AddOns);
    UpdateWalls(display.Parts.Get("wall"), _addons);
    return true;
}

void ModularArtifact::ArtifactPlaced() {
    EnterableArtifact::ArtifactPlaced();
    UpdatePillars(PillarModel, true);
}

// Its neighbours get their own corners back.
void ModularArtifact::OnRemoved() {
    EnterableArtifact::OnRemoved();
    // NeighbourAt passes over houses without a pillar model, so clearing it makes this one
    // invisible to the neighbours when they rebuild below.
    PillarModel.clear();
    std::set<ModularArtifact*> neighbours;
    // Goes over the house and a ring of one tile around it, corners included: 4 x 5 tiles for a
    // house of 2 x 3. The set holds a neighbour once however many tiles it touches.
    for (int x = -1; x <= Size().x; ++x)
        for (int y = -1; y <= Size().y; ++y)
            neighbours.insert(NeighbourAt(WorldTile() + Point2(x, y)));
    for (ModularArtifact* house : neighbours)
        if (house)
            house->UpdatePillars(std::string(house->PillarModel), false);
}

void ModularArtifact::UpdateTiles(std::string_view tileModel) {
    ModelComponent& tiles = *Models().GetCategory(Tile, true);
    if (tileModel.empty())
        return tiles.Clear();
    tiles.BeginLoad();
    // The half tile puts each piece at the centre of its tile.
    for (int x = 0; x < Size().x; ++x)
        for (int y = 0; y < Size().y; ++y)
            tiles.Load(Concat(x, '_', y), tileModel, "1f")->SetPosition(OnGround(Vec2(x, y) + 0.5f));
    tiles.EndLoad();
}

// The ridge runs along the longer side, from gable to gable.
void ModularArtifact::UpdateRoof(std::string_view roofModel, const std::string& texture) {
    ModelComponent& roof = *Models().GetCategory(Roof, true);
    if (roofModel.empty())
        return roof.Clear();
    // A house of 6 x 4 has across 4 and its ridge along x. The gables stand at (1, 2) and (5, 2),
    // and the 6 - 4 = 2 center pieces at x 2.5 and 3.5 fill the gap between them. A square house
    // has gables only.
    const auto [width, depth] = Size();
    const int across = std::min(width, depth);
    const bool isAlongZ = depth > width;
    const Vec2 ridge = isAlongZ ? Vec2(0, 1) : Vec2(1, 0);
    const float yaw = ArtifactUtil::DirectionToAngle(isAlongZ ? SouthEast : SouthWest).y;
    const float size = static_cast<float>(across);
    const Vec2 start = (isAlongZ ? Vec2(0.5f, 0.25f) : Vec2(0.25f, 0.5f)) * size;
    const std::string gable = Concat(across, "t_a"), center = Concat(across, "t_b");
    roof.BeginLoad();
    roof.Load("start", roofModel, gable)->SetPosition(OnGround(start)).SetAngle({0, yaw, 0});
    // The far gable mirrors the first: its place is counted from the opposite corner and it is
    // turned by 180 degrees.
    roof.Load("end", roofModel, gable)->SetPosition(OnGround(Vec2(width, depth) - start)).SetAngle({0, yaw + 180, 0});
    for (int i = 0; i < std::max(width, depth) - across; ++i)
        roof.Load(Concat("center_", i), roofModel, center)
            ->SetPosition(OnGround(start + ridge * (size * 0.25f + 0.5f + static_cast<float>(i))))
            .SetAngle({0, yaw, 0});
    roof.SetPatternTex(texture);
    roof.EndLoad();
}

// --- Pillars

void ModularArtifact::UpdatePillars(const std::string& pillarModel, bool knockNeighborhood) {
    PillarModel = pillarModel;
    ModelComponent& pillars = *Models().GetCategory(Pillar, true);
    if (pillarModel.empty())
        return pillars.Clear();
    pillars.BeginLoad();
    // Angle and variant start as those of a free-standing corner; UpdatePillarModel changes them
    // where other houses touch, or says that no pillar belongs there.
    for (const Direction corner : {South, East, North, West}) {
        float angle = ArtifactUtil::DirectionToAngle(corner).y;
        char variant = corner == South || corner == North ? 'a' : 'b';
        if (!UpdatePillarModel(corner, knockNeighborhood, angle, variant))
            continue;
        pillars.Load(std::string(Utils::Enums<Direction>::NameOf(corner)), pillarModel, Concat("1f_", variant))
            ->SetPosition(OnGround(Size().ToVector2() * ArtifactUtil::GetDirectionPivot(corner)))
            .SetAngle({0, angle, 0});
    }
    pillars.EndLoad();
}

// Null for bare ground, for this house itself, for other kinds of artifact and for houses without
// pillars, so a caller needs only one test.
ModularArtifact* ModularArtifact::NeighbourAt(const Point2& worldTile) const {
    const TileObject* place = TerrainA6::GetTileObject(worldTile);
    const ::Artifact* other = Artifact::On(place);
    auto* house = other && other != &Artifact() ? other->GetArtifactComponent<ModularArtifact>() : nullptr;
    return house && !house->PillarModel.empty() ? house : nullptr;
}

// Where houses meet, the corner is another piece, or there is none. False for none.
bool ModularArtifact::UpdatePillarModel(Direction corner, bool knockNeighborhood, float& angle, char& variant) const {
    const Vec2 pivot = ArtifactUtil::GetDirectionPivot(corner);
    // The pivot picks the corner tile: in a house of 4 x 3 a pivot of (1, 0) gives tile (3, 0) and
    // out (1, -1), so the three tiles looked at are (4, 0), (4, -1) and (3, -1).
    const Point2 tile = WorldTile() + Point2(pivot * (Size() - Point2(1, 1)).ToVector2());
    const Point2 out(pivot.x > 0.5f ? 1 : -1, pivot.y > 0.5f ? 1 : -1);
    Point2 before(out.x, 0), after(0, out.y);  // going around the house
    // At these two corners the x step comes after the y step on the way around. Without the swap,
    // the sign of the turn below would be wrong for them.
    if (corner == East || corner == West)
        std::swap(before, after);
    const std::array<ModularArtifact*, 3> around{NeighbourAt(tile + before), NeighbourAt(tile + out),
                                                 NeighbourAt(tile + after)};
    const bool isBefore = around[0], isDiagonal = around[1], isAfter = around[2];
    if (!isBefore && !isDiagonal && !isAfter)
        return true;
    // Houses on both sides with a free diagonal leave no pillar here.
    if (isBefore && isAfter && !isDiagonal)
        return false;
    // Both sides with the diagonal, or the diagonal alone, take 'e' without a turn. One side alone
    // takes 'd' and turns by 45 degrees; one side with the diagonal takes 'c' and turns by 90. The
    // turn is negative when the house is on the side before the corner.
    if (isBefore == isAfter) {
        variant = 'e';
    } else {
        variant = isDiagonal ? 'c' : 'd';
        angle += (isDiagonal ? 90.0f : 45.0f) * (isBefore ? -1 : 1);
    }
    // The neighbours rebuild with false, or two houses would go on calling each other without end.
    if (knockNeighborhood)
        for (ModularArtifact* house : around)
            if (house)
                house->UpdatePillars(house->PillarModel, false);
    return true;
}

// --- Walls

void ModularArtifact::WallIndexToPos(int index, Point2& tile, Direction& direction) const {
    // A house of 4 x 3 has 14 walls: 0 to 3 along y = 0, 4 to 6 along x = 3, 7 to 10 back along y
    // = 2, and 11 to 13 down along x = 0. The index must lie between 0 and WallCount() - 1, as it
    // is not checked here.
    const auto [width, depth] = Size();
    if (index < width) {
        tile = {index, 0};
        direction = SouthEast;
    } else if (index < width + depth) {
        tile = {width - 1, index - width};
        direction = NorthEast;
    } else if (index < 2 * width + depth) {
        tile = {2 * width + depth - 1 - index, depth - 1};
        direction = NorthWest;
    } else {
        tile = {0, WallCount() - 1 - index};
        direction = SouthWest;
    }
}

// The inverse of WallIndexToPos: in a house of 4 x 3, tile (3, 1) to the NorthEast gives 4 + 1 =
// 5. A corner tile has two walls, so the direction is needed to tell them apart.
int ModularArtifact::WallPosToIndex(const Point2& tile, Direction direction) const {
    const auto [width, depth] = Size();
    if (direction == SouthEast && tile.y == 0)
        return tile.x;
    if (direction == NorthEast && tile.x == width - 1)
        return width + tile.y;
    if (direction == NorthWest && tile.y == depth - 1)
        return 2 * width + depth - 1 - tile.x;
    if (direction == SouthWest && tile.x == 0)
        return WallCount() - 1 - tile.y;
    return -1;
}

std::string ModularArtifact::GetWallPosKey(const Point2& tile, Direction direction) {
    return Concat(tile.x, ',', tile.y, ':', Utils::Enums<Direction>::NameOf(direction));
}

std::string ModularArtifact::SideOf(Direction direction) {
    return direction == SouthWest || direction == SouthEast ? "South" : "North";
}

void ModularArtifact::UpdateWalls(const std::string& wallModel, const ModularAddons& addons) {
    // Stored before anything else because HasWall reads it, also within UpdateIndoorMask at the
    // end.
    WallModel = wallModel;
    ModelComponent& walls = *Models().GetCategory(Wall, true);
    if (wallModel.empty()) {
        walls.Clear();
        return OnIndoorChanged();
    }
    ModelComponent& decorations = *walls.GetCategory(AddonDeco, true);
    walls.BeginLoad();
    for (int i = 0; i < WallCount(); ++i) {
        Point2 tile;
        Direction direction;
        WallIndexToPos(i, tile, direction);
        const std::string key = GetWallPosKey(tile, direction), side = SideOf(direction);
        const engine::Vec3 place = OnGround(tile.ToVector2() + ArtifactUtil::GetDirectionPivot(direction));
        const engine::Vec3 angle = ArtifactUtil::DirectionToAngle(direction);
        const ModularAddon* addon = addons.Get(i);
        const bool isSouth = side == "South";
        // An empty door loads neither a wall nor a model of its own, which leaves the opening.
        if (!addon || !addon->IsEmptyDoor()) {
            if (addon)
                walls.Load(key, addon->ModelKey, {}, side + Addon)
                    ->SetPosition(place)
                    .SetAngle(addon->GetAngle(direction));
            // Doors and windows ask for the wall variant with room for them; an ornament hangs on
            // the plain wall. Wall and add-on can share a key because they go to different
            // categories, such as "South" and "SouthAddon".
            walls.Load(key, wallModel, addon ? addon->GetWallPostfix() : std::string_view(), side)
                ->SetPosition(place)
                .SetAngle(angle);
        }
        if (!addon)
            continue;
        if (!isSouth && addon->Type == "window")
            decorations.PathLoad(key, WindowBloomAssetPath, {}, true)->SetPosition(place).SetAngle(angle);
        // Windows glow on the northern sides only, and inner shadows belong to the southern ones.
        if (isSouth && addon->NeedInnerShadow()) {
            constexpr float Inside = 20;
            // The SouthEast wall stands at the low end of z and the SouthWest wall at the low end
            // of x, so a positive step on that axis leads into the house. An empty door has no
            // wall to step away from and keeps its shadow in place.
            const engine::Vec3 inwards =
                direction == SouthEast ? engine::Vec3(0, 0, Inside) : engine::Vec3(Inside, 0, 0);
            decorations.PathLoad(key, ModularAddon::InnerShadowPrefab)
                ->SetPosition(addon->IsEmptyDoor() ? place : place + inwards)
                .SetAngle(-angle);
        }
    }
    walls.EndLoad();
    OnIndoorChanged();
    UpdateIndoorMask();
}

// --- The player inside

void ModularArtifact::UpdateIndoorMask() {
    // The order of the tests matters: without walls the flag stays false, so the mask can still be
    // requested once walls come. After that it is requested no more.
    if (!HasWall() || std::exchange(_indoorMaskRequested, true))
        return;
    AssetBundleManager::RequestAsset<engine::Document>(
        *this, IndoorMaskAssetPath, [this](const std::shared_ptr<engine::Document>& mask) {
            if (!mask)
                return;
            constexpr float Height = 230, Edge = 18, Middle = 12;
            const Vec2 size = Size().ToVector2() * TileSize, middle = (size - Middle) * 0.5f;
            engine::SceneObject& object = mask->Build(&Artifact().Object());
            object.Place().SetLocalScale({size.x - Edge, size.y - Edge, Height});
            // The mask takes its height as its third scale, but it is placed with y upwards, so it
            // is lifted by half its height, 115.
            object.Place().SetLocalPosition({middle.x, Height / 2, middle.y});
            // The state may have changed while the asset was loading, so the mask starts from the
            // current one.
            object.SetActive(VisibleState == VisibleStateEnum::PlayerEnter);
            _indoorMaskObject = &object;
        });
}

// A house has dozens of pieces, and its sides fade as a whole.
void ModularArtifact::ResourcesLoadCompleted() {
    for (const char* group : {Roof, Tile, Pillar})
        Models().GetCategory(group, true)->ShareMaterials();
    for (const char* side : {"South", "North"})
        Models().GetCategory(Wall, true)->GetCategory(side, true)->ShareMaterials();
    EnterableArtifact::ResourcesLoadCompleted();
}

void ModularArtifact::SetVisibleState(VisibleStateEnum state) {
    constexpr float Speed = 0.2f, Half = 0.5f;
    // The categories under Wall fade apart from each other. With the player inside, "South" and
    // "SouthAddon" go to half and the northern ones stay full; under Obstructions both sides go to
    // half. AddonDeco disappears in either case, as does the roof.
    EnterableArtifact::SetVisibleState(state);
    const bool isNormal = state == VisibleStateEnum::Normal;
    AlphaTweenArtifactComponent(*Models().GetCategory(Roof, true), isNormal ? 1.0f : 0.0f, Speed);
    ModelComponent& walls = *Models().GetCategory(Wall, true);
    for (int i = 0; i < walls.ChildCount(); ++i) {
        ModelComponent& part = *walls.GetCategory(i);
        const bool isHalf = state == VisibleStateEnum::Obstructions || part.Category().starts_with("South");
        const float alpha = isNormal ? 1.0f : part.Category() == AddonDeco ? 0.0f : isHalf ? Half : 1.0f;
        AlphaTweenArtifactComponent(part, alpha, Speed);
    }
    // The mask is null until its asset has arrived; its callback then sets the right state itself.
    if (_indoorMaskObject)
        _indoorMaskObject->SetActive(state == VisibleStateEnum::PlayerEnter);
}
