/*
 * Lets the player choose where a building goes: a ghost and a grid follow the finger, turn, and
 * take their colour from what the tiles allow. SetArtifactBuildingMode starts this and
 * ResetBuildingMode ends it, releasing the touches and the move lock. Moves and turns both pass
 * through SetWorldTilePos, which shifts the ghost and judges the area again; OnFrame colours the
 * ghost by that result. The position is the footprint's corner with the lowest coordinates, and
 * the footprint depends on the rotation, so it has to be read through PlacedSize.
 */
#include "buildings/BuildLocator.h"

#include <algorithm>
#include <cmath>

#include "assets/AssetBundleManager.h"
#include "buildings/Artifact.h"
#include "buildings/ArtifactUtil.h"
#include "buildings/Blueprint.h"
#include "buildings/ModelComponent.h"
#include "buildings/SelectAreaUI.h"
#include "buildings/kinds/EnterableArtifact.h"
#include "core/LayerHelper.h"
#include "core/Session.h"
#include "engine/app/Time.h"
#include "engine/documents/Clone.h"
#include "engine/documents/Document.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/objects/World.h"
#include "engine/render/Mesh.h"
#include "engine/render/MeshRenderer.h"
#include "estates/EstateInfo.h"
#include "estates/EstateSystem.h"
#include "input/InputSystem.h"
#include "render/MainCamera.h"
#include "text/T.h"
#include "ui/UIManager.h"
#include "ui/UISound.h"
#include "world/TerrainA6.h"
#include "world/TileObject.h"

using engine::Color;
using engine::SceneObject;
using engine::Vec2;
using engine::Vec3;
using L10N::T;
using Utils::LayerHelper;

REFLECT_COMPONENT(BuildGrid, engine::Component, FIELDS(_height, _yOffset), CALLS())
REFLECT_COMPONENT(BuildLocator, engine::Component, FIELDS(_buildGridPrefab, _previewMinAlpha, _previewMaxAlpha),
                  CALLS())

namespace {
using ArtifactUtil::TileSize;
constexpr const char* DefaultAssetPath = "Models/Prop/system/preview_shovel/preview_shovel.prefab";

struct StateColor {
    Color Grid;  // of the tiles around
    Color Preview;
};
StateColor ColorOf(BuildLocator::BuildGridState state) {
    using State = BuildLocator::BuildGridState;
    // Invalid leaves the switch, so that it and any unlisted value come out red.
    switch (state) {
        case State::Valid:
            return {{1, 1, 1, 0.28f}, {1, 1, 1, 1}};
        case State::Estate:
            return {{0.58f, 0.75f, 0.24f, 0.5f}, {0.8f, 1, 0.6f, 1}};
        case State::Invalid:
            break;
    }
    return {{0.89f, 0.2f, 0.12f, 0.32f}, {1, 0.35f, 0.25f, 1}};
}
}

// --- The outline

// A box around one tile; its height is folded away, so that it lies flat at any size.
void BuildGrid::OnCreate() {
    const auto mesh = std::make_shared<engine::Mesh>();
    const Vec3 far(TileSize, _height, TileSize);
    std::vector<std::uint32_t>& triangles = mesh->Parts[0];
    // Three axes with a near and a far face each make 6 faces. They share no corners, which gives
    // 24 positions and 12 triangles.
    for (int axis = 0; axis < 3; ++axis)
        for (const bool isFar : {false, true}) {
            // The two axes that span the face, in cyclic order: for axis 1 they are 2 and 0.
            const int next = (axis + 1) % 3, last = (axis + 2) % 3;
            const auto first = static_cast<std::uint32_t>(mesh->Positions.size());
            for (const auto& [a, b] : {std::pair(false, false), {false, true}, {true, true}, {true, false}}) {
                Vec3 corner(0);
                corner[axis] = isFar ? far[axis] : 0;
                corner[next] = a ? far[next] : 0;
                corner[last] = b ? far[last] : 0;
                mesh->Positions.push_back(corner);
            }
            // A near face takes its corners in reverse, 3 2 1 and 3 1 0, because it looks the
            // opposite way from the far one; with the same order one of the two would be wound
            // inside out.
            for (const std::uint32_t corner : {0u, 1u, 2u, 0u, 2u, 3u})
                triangles.push_back(first + (isFar ? corner : 3 - corner));
        }
    mesh->UpdateBounds();
    mesh->Changed();
    if (auto* renderer = Object().Get<engine::MeshRenderer>())
        renderer->Shape = mesh;
}

void BuildGrid::Init(const Point2& size) {
    _size = size;
    // The mesh covers one tile, so the scale is the size in tiles. It stays that of the unturned
    // building, as UpdateGrids does the turning.
    Place().SetLocalScale({static_cast<float>(size.x), 0.01f, static_cast<float>(size.y)});
    UpdateGrids(false);
}

void BuildGrid::UpdateGrids(bool isPerpendicular) {
    // Turning by 90 degrees about the corner throws the x side onto negative z. A 3 by 2 grid
    // would cover z from -3 to 0 tiles, so it is moved up by size.x, 3 tiles, to start at the
    // corner again.
    Place().SetLocalPosition({0, _yOffset, isPerpendicular ? static_cast<float>(_size.x) * TileSize : 0});
    Place().SetLocalEulerAngles({0, isPerpendicular ? 90.0f : 0.0f, 0});
}

// --- Where it stands

bool BuildLocator::IsPerpendicular() const {
    return _rotation == Rotation::Quarter || _rotation == Rotation::ThreeQuarter;
}

Point2 BuildLocator::PlacedSize() const {
    return IsPerpendicular() ? Point2(_size.y, _size.x) : _size;
}

Point2 BuildLocator::GetCenterTile() const {
    const Point2 size = PlacedSize();
    // Rounded down for even sizes: 3 by 2 gives (1, 0).
    return {(size.x - 1) / 2, (size.y - 1) / 2};
}

Vec3 BuildLocator::Center() const {
    // The true middle, not a tile: 3 by 2 at (10, 20) has it at (11.5, 21).
    return TerrainA6::TilePositionToClientPosition(_worldTilePos.ToVector2() + PlacedSize().ToVector2() * 0.5f, false);
}

Point2 BuildLocator::TileInMiddleOfScreen() {
    const Vec3 middle = MainCamera::UIPosToWorldPos(Vec3(0));
    return Point2(TerrainA6::ClientPositionToTilePosition(middle));
}

void BuildLocator::SetWorldTilePos(const Point2& tile) {
    _worldTilePos = tile;
    UpdateTransform();
}

void BuildLocator::SetArtifactBuildingMode(std::shared_ptr<Building::Blueprint> blueprint, const Point2& size) {
    // This only tells the player. The mode starts all the same, but GetTileBuildState finds every
    // tile invalid in that region.
    if (Session::Region.Role() == Shared::Region::Role::Tutorial)
        UIManager::SystemMsg(T::_("앙코라에서는 건설을 할 수 없습니다."), 3);
    _blueprint = std::move(blueprint);
    // A given size counts when both sides are at least 1; otherwise the blueprint's is used, or a
    // single tile without a blueprint.
    _size = size.x >= 1 && size.y >= 1 ? size : _blueprint ? _blueprint->Size : Point2(1, 1);
    auto& input = InputSystem::Instance();
    // Let go first, so that choosing another blueprint while building does not leave two
    // listeners.
    input.Off(InputCommand::Touch, *this);
    input.On(InputCommand::Touch, *this, [this](const InputCommandMessage& message) { InputTouched(message); });
    // Here each tile shows its own state, whereas the ghost has one colour for the whole area.
    if (SelectAreaUI::HasInstance())
        SelectAreaUI::Instance()->ShowGrids([this](const Point2& tile, Color& color) {
            color = ColorOf(GetTileBuildState(tile)).Grid;
            return color.A > 0;
        });
    // Comes after the blueprint and the size are set, as it reads both.
    ShowPreview();
    input.SetMoveLock(true);
}

void BuildLocator::ResetBuildingMode() {
    if (SelectAreaUI::HasInstance())
        SelectAreaUI::Instance()->Hide();
    InputSystem::Instance().Off(InputCommand::Touch, *this);
    // The blueprint stays set; it is the hidden preview that makes later touches and turns do
    // nothing.
    HidePreview();
    InputSystem::Instance().SetMoveLock(false);
}

void BuildLocator::UpdateTransform() {
    // Done before PreviewPositionUpdated is called, so that the area's state already belongs to
    // the new place.
    UpdateArea();
    if (!_buildingPreview)
        return;
    const Vec3 corner = TerrainA6::TilePositionToClientPosition(_worldTilePos, false);
    _buildingPreview->Place().SetLocalPosition(corner);
    if (_buildGrid)
        _buildGrid->UpdateGrids(IsPerpendicular());
    const Point2 size = PlacedSize();
    // The model may still be loading; UsePreview calls this method again once it is there.
    if (_previewAsset) {
        _previewAsset->Place().SetLocalEulerAngles(
            ArtifactUtil::DirectionToAngle(ArtifactUtil::RotationToDirection(_rotation)));
        // The model is placed by its middle, half the footprint from the corner: 3 by 2 puts it
        // 1.5 and 1 tiles in. It is also raised by 1.
        _previewAsset->Place().SetLocalPosition(
            Vec3(static_cast<float>(size.x), 0, static_cast<float>(size.y)) * (TileSize / 2) + Vec3(0, 1, 0));
    }
    PreviewPositionUpdated(corner, size);
}

void BuildLocator::UpdateArea() {
    const Point2 size = PlacedSize();
    // Both start at the opposite end, so that the first tile replaces them. This needs Invalid to
    // be the lowest state and Estate the highest; then one bad tile makes the minimum Invalid.
    _minState = BuildGridState::Estate;
    _maxState = BuildGridState::Invalid;
    int indoors = 0;
    for (int x = 0; x < size.x; ++x)
        for (int y = 0; y < size.y; ++y) {
            const Point2 tile = _worldTilePos + Point2(x, y);
            const BuildGridState state = GetTileBuildState(tile);
            _minState = std::min(_minState, state);
            _maxState = std::max(_maxState, state);
            const TileObject* place = TerrainA6::GetTileObject(tile);
            indoors += place && place->IsIndoor;
        }
    // Of 6 tiles, 2 indoors make a mixed area, while 0 or 6 do not. Tiles that are not loaded
    // count as outdoors.
    _isAreaInAndOut = indoors > 0 && indoors < size.x * size.y;
}

void BuildLocator::RotatePreview() {
    if (!_blueprint || !_blueprint->CanRotate() || !_isPreviewVisible)
        return;
    constexpr int Rotations = 4;
    // Taken before the turn, since it depends on the rotation.
    const Point2 before = GetCenterTile();
    // CanRotate has made sure that the divisor is not 0.
    const int next = (static_cast<int>(_rotation) + 1) % _blueprint->RotatableDirections;
    _rotation = next < Rotations ? static_cast<Shared::Artifact::Rotation>(next) : Rotation::None;
    // Keeps the middle tile in place: 3 by 1 at (10, 10) has its middle at (11, 10); turned to 1
    // by 3 its corner moves to (11, 9), and the middle is (11, 10) still.
    SetWorldTilePos(_worldTilePos + before - GetCenterTile());
}

// One finger moves it; two are a gesture.
void BuildLocator::InputTouched(const InputCommandMessage& message) {
    if (!_isPreviewVisible || !message.Touches)
        return;
    const TouchEvent* only = nullptr;
    int count = 0;
    // Touches on the interface and those taken by a gesture don't count, so a finger on a button
    // does not stop another from moving the building.
    for (const TouchEvent& touch : *message.Touches)
        if (touch.IsUpdated() && !touch.IsUITouched && touch.Used != TouchEvent::UsedBy::Gesture) {
            only = &touch;
            ++count;
        }
    if (count != 1)
        return;
    const Vec3 ground = MainCamera::ScreenPosToWorldPos(Vec3(only->CurrentPos, 0));
    // The finger holds the middle tile, not the corner.
    const Point2 corner = Point2(TerrainA6::ClientPositionToTilePosition(ground)) - GetCenterTile();
    // Within the same tile nothing is judged again and no click sounds.
    if (corner != _worldTilePos) {
        UISound::PlayClick(UISound::ClickType::InteractionTarget);
        SetWorldTilePos(corner);
    }
    // Also told when the tile is the same, as the finger is still on the building's business.
    InputSystem::Instance().Touch().NotifyTouchProcessed();
}

// --- Where it may stand

BuildLocator::BuildGridState BuildLocator::GetTileBuildState(const Point2& tile) const {
    // The ground is judged first, then free land outdoors, and last a room in a house. A tile that
    // is not loaded is invalid.
    const TileObject* place = TerrainA6::GetTileObject(tile);
    if (!_blueprint || !place || Session::Region.Role() == Shared::Region::Role::Tutorial)
        return BuildGridState::Invalid;
    // The raw value carries flags besides the biome, so they are tested before GetUnmaskedBiome
    // strips them for the comparison.
    const std::uint8_t raw = TerrainA6::TilePositionToRawBiome(tile);
    if (TerrainA6::IsCollidableMasked(raw) || TerrainA6::IsNotPlantableMasked(raw))
        return BuildGridState::Invalid;
    const auto biome = TerrainA6::GetUnmaskedBiome(raw);
    const auto& biomes = _blueprint->BuildableBiomes;
    const bool isAnyDepth = _blueprint->MaxBuildableDepth >= 1 && _blueprint->MinBuildableDepth <= 0;
    // Water is refused by default: a blueprint has to name the biome or limit the depth to be
    // allowed there.
    if (isAnyDepth && biomes.empty() && TerrainA6::IsWater(biome))
        return BuildGridState::Invalid;
    if (!biomes.empty() && !std::ranges::count(biomes, biome))
        return BuildGridState::Invalid;
    const float depth = TerrainA6::GetTileMinDepth(tile);
    if (!isAnyDepth && (depth < _blueprint->MinBuildableDepth || depth > _blueprint->MaxBuildableDepth))
        return BuildGridState::Invalid;

    if (_blueprint->Exterior && place->IsEmpty()) {
        const auto estate = EstateSystem::GetEstateInfo(tile);
        // Estate marks the player's own land; the rest of the free tiles are Valid.
        return estate && estate->IsLocalPlayers() ? BuildGridState::Estate : BuildGridState::Valid;
    }
    // What gets here is taken, or the blueprint is not for outdoors. Only a finished house that
    // can be entered may still have room for it.
    const Artifact* house = Artifact::On(place);
    const auto* rooms = house && house->BuildCompleted() ? house->GetArtifactComponent<EnterableArtifact>() : nullptr;
    if (!_blueprint->Interior || !rooms)
        return BuildGridState::Invalid;
    // Rooms count from the house's own corner: tile (12, 21) of a house at (10, 20) is (2, 1).
    const Point2 inside = tile - house->WorldTile;
    return rooms->IsOccupiablePos(inside) && !rooms->GetInterior(inside) ? BuildGridState::Valid
                                                                         : BuildGridState::Invalid;
}

// --- The ghost

void BuildLocator::ShowPreview() {
    // Takes away the model of the blueprint before, which would otherwise stay beside the new one.
    HidePreview();
    if (!_blueprint)
        return;
    _isPreviewVisible = true;
    // The node and its grid are made once and used again, as HidePreview merely deactivates them.
    if (!_buildingPreview) {
        _buildingPreview = &engine::World::Current().Create("Building Preview", &Object());
        if (_buildGridPrefab) {
            SceneObject& grid = engine::Clone(*_buildGridPrefab, _buildingPreview);
            grid.SetActive(true);
            _buildGrid = grid.Get<BuildGrid>();
        }
    }
    _buildingPreview->SetActive(true);
    if (_buildGrid)
        _buildGrid->Init(_size);
    // Reset before the tile is set, because the area is judged by the turned size.
    _rotation = Rotation::None;
    SetWorldTilePos(TileInMiddleOfScreen());

    const std::string path = _blueprint->Preview.empty()
                                 ? ModelComponent::GetPreviewAssetPath(_blueprint->DefaultLook, 0)
                                 : ModelComponent::GetAssetPath(_blueprint->Preview, {}, 0);
    const std::string model = ArtifactUtil::GetAssetDirectory(path);
    // The model arrives later. Each request has its number, so that if the player goes from one
    // blueprint to another, the first answer no longer matches _previews and is dropped. A model
    // that no bundle contains is replaced by the default one.
    AssetBundleManager::RequestAsset<engine::Document>(
        *this, AssetBundleManager::Contains(model) ? model : DefaultAssetPath,
        [this, preview = ++_previews](const std::shared_ptr<engine::Document>& pattern) {
            if (pattern && _isPreviewVisible && _previews == preview)
                UsePreview(pattern->Build(_buildingPreview));
        });
}

void BuildLocator::UsePreview(SceneObject& model) {
    _previewAsset = &model;
    _previewRenderers.UpdateRenderers(model, false, false);
    // Positions and turns the model, which earlier calls had to skip.
    UpdateTransform();
}

void BuildLocator::HidePreview() {
    // The renderers are forgotten before their model is destroyed, so that no colour is set on
    // them afterwards.
    _previewRenderers.Clear();
    if (_previewAsset)
        engine::Destroy(*_previewAsset);
    _previewAsset = nullptr;
    if (_buildingPreview)
        _buildingPreview->SetActive(false);
    _isPreviewVisible = false;
}

// It pulses.
void BuildLocator::OnFrame() {
    if (!_isPreviewVisible || !_previewAsset)
        return;
    // In radians, so a full pulse lasts 2π / 5, about 1.26 on the clock of Time::Now.
    constexpr float Speed = 5;
    const float range = _previewMaxAlpha - _previewMinAlpha;
    // One invalid tile turns the whole ghost red, and so does an area that is partly indoors, even
    // if each tile by itself would do.
    Color color = ColorOf(_isAreaInAndOut ? BuildGridState::Invalid : _minState).Preview;
    color.A = std::sin(Speed * engine::Time::Now) * range + range / 2 + _previewMinAlpha;
    _previewRenderers.SetColor(color);
}
