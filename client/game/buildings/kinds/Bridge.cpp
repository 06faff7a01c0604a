/*
 * Picks the model, walking height and railing of a bridge piece from the finished pieces on the
 * four tiles beside it. A new display, completion, placement or removal asks for a rebuild, here
 * or next door, and the requests of one frame end in a single Rebuild in the next. That counts the
 * neighbours, chooses scaffolding, ramp or deck and sets the corner heights. Once the model is
 * loaded, its height and fence boxes are read, and OverrideDepth turns height and corners into
 * depths for the walker.
 */
#include "buildings/kinds/Bridge.h"

#include <algorithm>

#include "buildings/ArtifactUtil.h"
#include "buildings/Blueprint.h"
#include "buildings/ModelComponent.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/physics/Collider.h"
#include "engine/routines/Routine.h"
#include "world/TerrainA6.h"
#include "world/TerrainWater.h"
#include "world/TileObject.h"

REFLECT_COMPONENT(BridgeModelInfo, engine::Component, FIELDS(_height, _fence), CALLS())

namespace {
constexpr const char* BridgeKey = "bridge";
}

bool Bridge::OnUpdateDisplay(const ArtifactDisplay& display) {
    _modelKey = display.Parts.Get("common");
    UpdateBridge();
    return true;
}

void Bridge::OnCompleted() {
    UpdateBridge();
    UpdateNearBridges();
}

void Bridge::ArtifactPlaced() {
    UpdateBridge();
    UpdateNearBridges();
}

Bridge* Bridge::FinishedAt(const Point2& tile) const {
    const TileObject* place = TerrainA6::GetTileObject(tile);
    const ::Artifact* other = Artifact::On(place);
    return other && other != &Artifact() && other->BuildCompleted() ? other->GetArtifactComponent<Bridge>() : nullptr;
}

void Bridge::UpdateNearBridges() const {
    for (const Point2& way : Dirs)
        if (Bridge* other = FinishedAt(WorldTile() + way))
            other->UpdateBridge();
}

void Bridge::UpdateBridge() {
    // The exchange returns the old flag, so only the first request starts a routine; the others
    // rely on that one.
    if (!std::exchange(_isDirty, true))
        Artifact().StartRoutine(LateUpdateBridge());
}

engine::Routine Bridge::LateUpdateBridge() {
    co_await engine::NextFrame();
    // Cleared before the work, so a request made during Rebuild starts a routine of its own.
    _isDirty = false;
    Rebuild();
}

void Bridge::CheckNeighborhood() {
    for (std::size_t i = 0; i < Dirs.size(); ++i) {
        const Bridge* other = FinishedAt(WorldTile() + Dirs[i]);
        // A piece on the ground, with Floor 0, does not count as a continuation, even when it is
        // finished.
        _neighborhood[i] = other && other->Artifact().Blueprint->Floor != 0;
    }
    _neighborhoodCount = static_cast<int>(std::ranges::count(_neighborhood, true));
    _isBegin = _neighborhoodCount == 1 && TerrainWater::GetWaterDepthLevel(TerrainA6::GetTileMinDepth(WorldTile())) <
                                              TerrainWater::WaterDepthLevel::Waist;
}

void Bridge::Rebuild() {
    CheckNeighborhood();
    const int floor = Artifact().Blueprint->Floor;
    const bool isScaffold = !Artifact().BuildCompleted() || (floor != 0 && _neighborhoodCount == 0);
    auto rotation = Shared::Artifact::Rotation::None;
    ModelComponent& models = Models();
    models.BeginLoad();
    ModelPtr model;
    if (isScaffold) {
        const std::string directory = ArtifactUtil::GetAssetDirectory({});
        model = models.PathLoad(BridgeKey, Artifact().ScaffoldingAssetPath.substr(directory.size()));
    } else {
        _depth.fill(floor != 0 ? 1.0f : 0.0f);  // one on the ground lifts nobody
        const bool isRamp = floor > 0 && _isBegin;
        if (isRamp) {
            // It slopes down on the side away from the rest of the bridge.
            static constexpr std::size_t lowCorners[][2] = {{1, 3}, {2, 3}, {0, 2}, {0, 1}};
            // _isBegin guarantees one true entry, so the search finds a side. With the only
            // neighbour at Dirs[0], side is 0, corners 1 and 3 drop and _depth becomes 1, 0, 1, 0.
            // The same index serves as the rotation, so the order of Dirs must match that enum.
            const auto side = std::ranges::find(_neighborhood, true) - _neighborhood.begin();
            for (const std::size_t corner : lowCorners[side])
                _depth[corner] = 0;
            rotation = static_cast<Shared::Artifact::Rotation>(side);
        }
        model = models.Load(BridgeKey, _modelKey, isRamp ? "begin" : "");
    }
    model->SetPosition(Artifact().LocalCenter())
        .SetAngle(ArtifactUtil::DirectionToAngle(ArtifactUtil::RotationToDirection(rotation)));
    models.EndLoad();
    UpdateFence();
}

void Bridge::ResourcesLoadCompleted() {
    _height = 0;
    _fences.clear();
    const engine::SceneObject* model = Models().GetModel(BridgeKey)->GetObject();
    const auto* info = model ? model->GetInChildren<BridgeModelInfo>() : nullptr;
    if (!info)
        return;
    _height = info->Height();
    if (info->Fence())
        for (auto* box : info->Fence()->GetAllInChildren<engine::BoxCollider>(true))
            _fences.emplace_back(box);
    UpdateFence();
}

void Bridge::UpdateFence() const {
    if (_fences.size() >= Dirs.size())
        for (std::size_t i = 0; i < Dirs.size(); ++i)
            if (_fences[i])
                _fences[i]->SetEnabled(!_neighborhood[i]);
}

void Bridge::OverrideDepth(float& floor, float& d00, float& d10, float& d01, float& d11) const {
    constexpr float DeepWater = -200;  // where depth is 1
    const int level = Artifact().Blueprint->Floor;
    const bool isRaised = level > 0 || (level != 0 && _neighborhoodCount == 0);
    // A floor other than 0 coming in means the walker is already up; from floor 0 only a ramp
    // takes him onto the deck.
    const bool isAbove = level > 0 && _neighborhoodCount > 0 && (floor != 0 || _isBegin);
    floor = isAbove ? 1.0f : 0.0f;
    if (isRaised && !isAbove)
        return;  // he walks below it
    // A height of 100 gives 100 / -200 = -0.5, a negative depth; a lowered corner stays at 0.
    const float deck = _height / DeepWater;
    d00 = deck * _depth[0];
    d10 = deck * _depth[1];
    d01 = deck * _depth[2];
    d11 = deck * _depth[3];
}
