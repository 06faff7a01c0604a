/*
 * Keeps what stands inside a building by tile, marks its tiles as indoor, blocks it while it is
 * merely built, and clears the view of a player inside. Entering changes the visible state of this
 * house and casts rays from the camera to find other enterable houses in the way; leaving or
 * removal puts them back to normal. A subclass can turn the visible state into alpha tweens, which
 * a single routine advances frame by frame until the list is empty.
 */
#include "buildings/kinds/EnterableArtifact.h"

#include <algorithm>
#include <cmath>

#include <glm/geometric.hpp>

#include "buildings/ArtifactUtil.h"
#include "buildings/Blueprint.h"
#include "buildings/ModelComponent.h"
#include "core/Collisions.h"
#include "core/LayerHelper.h"
#include "engine/app/Time.h"
#include "engine/objects/World.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"
#include "engine/routines/Routine.h"
#include "render/MainCamera.h"
#include "world/TerrainA6.h"
#include "world/TileObject.h"

namespace {
using ArtifactUtil::TileSize;
}

void EnterableArtifact::PostInit() {
    _interiors.resize(static_cast<std::size_t>(Size().x * Size().y));
}

void EnterableArtifact::OnUpdateCollider() {
    constexpr float Margin = 50;
    const Vec3 size = Vec3(Size().x, Artifact().Height(), Size().y) * TileSize;
    // The margin is added twice while the centre stays at half the size, so the collider reaches
    // 50 beyond the footprint on all four sides.
    Artifact().CreateCollider(size + Vec3(Margin * 2, 0, Margin * 2), size * 0.5f);
}

void EnterableArtifact::OnUpdateBuildState() {
    const bool isClosed = Artifact().BuildState() == ::Artifact::BuildingState::Built;
    // The box exists only in the state Built and fills the whole footprint; another state removes
    // it, and a return to Built makes a new one.
    if (isClosed && !_builtCollider) {
        auto& box = Artifact().Object().AddComponent<engine::BoxCollider>();
        box.Size = Vec3(Size().x, Artifact().Height(), Size().y) * TileSize;
        box.Center = box.Size * 0.5f;
        if (box.IsActive())
            box.ShapeChanged();
        _builtCollider = &box;
    } else if (!isClosed && _builtCollider) {
        _builtCollider->SetEnabled(false);
        engine::Destroy(*_builtCollider);
        _builtCollider = nullptr;
    }
    OnIndoorChanged();
}

// --- Inside

void EnterableArtifact::SetTilesIndoor(bool isIndoor) const {
    for (int y = 0; y < Size().y; ++y)
        for (int x = 0; x < Size().x; ++x)
            if (TileObject* tile = TerrainA6::GetTileObject(WorldTile() + Point2(x, y)))
                tile->IsIndoor = isIndoor;
}

void EnterableArtifact::OnIndoorChanged() {
    // HasWall is false unless a subclass overrides it, so a plain building marks none of its tiles
    // as indoor.
    SetTilesIndoor(Artifact().BuildCompleted() && HasWall());
}

void EnterableArtifact::SetInterior(const Point2& tile, ::Artifact* artifact) {
    const int cell = tile.x + tile.y * Size().x;
    if (cell < 0 || cell >= std::ssize(_interiors))
        return;
    engine::Ref<::Artifact>& place = _interiors[static_cast<std::size_t>(cell)];
    ::Artifact* before = place;
    // The old occupant was read before the slot is overwritten, and both hear of the change only
    // once the slot holds the new value. Null empties the slot.
    place = artifact;
    if (artifact)
        artifact->OnAttached();
    if (before)
        before->OnDetached();
}

Artifact* EnterableArtifact::GetInterior(const Point2& tile) const {
    const bool isInside = tile.x >= 0 && tile.y >= 0 && tile.x < Size().x && tile.y < Size().y;
    return isInside && !_interiors.empty() ? _interiors[static_cast<std::size_t>(tile.x + tile.y * Size().x)].Get()
                                           : nullptr;
}

bool EnterableArtifact::HasInterior() const {
    return std::ranges::any_of(_interiors, [](const auto& artifact) { return static_cast<bool>(artifact); });
}

std::vector<engine::Ref<Artifact>> EnterableArtifact::TakeInteriors() {
    // The list is emptied before anyone is told, so GetInterior and HasInterior already find
    // nothing during OnDetached. With no slots left, SetInterior then ignores every tile.
    auto taken = std::exchange(_interiors, {});
    for (const auto& artifact : taken)
        if (artifact)
            artifact->OnDetached();
    return taken;
}

void EnterableArtifact::OnRemoved() {
    SetTilesIndoor(false);
    OnPlayerExit();
}

bool EnterableArtifact::IsOccupiablePos(const Point2& tile) const {
    // Size() is that of the turned building. A blueprint of 3 by 2 turned by a quarter has width 2
    // and depth 3, and its tile (0, 2) maps back to (2, 2 - 1 - 0) = (2, 1).
    const auto& [width, depth] = Size();
    Point2 own = tile;  // as the blueprint counts, which is not turned
    switch (Artifact().Rotation) {
        case Rotation::Quarter:
            own = {tile.y, width - 1 - tile.x};
            break;
        case Rotation::Half:
            own = {width - 1 - tile.x, depth - 1 - tile.y};
            break;
        case Rotation::ThreeQuarter:
            own = {depth - 1 - tile.y, tile.x};
            break;
        default:
            break;
    }
    return !std::ranges::count(Artifact().Blueprint->UnoccupiableTiles, own);
}

// --- What hides the player

void EnterableArtifact::OnPlayerEnter() {
    SetVisibleState(VisibleStateEnum::PlayerEnter);
    const engine::Camera* eye = MainCamera::HasInstance() ? MainCamera::Instance()->Eye() : nullptr;
    if (!eye)
        return;
    const Vec3 corner = Artifact().Place().Position(), camera = eye->Place().Position();
    std::vector<Vec3> edges{corner};  // along the two that are nearest to the camera
    for (int x = 1; x <= Size().x; ++x)
        edges.push_back(corner + Vec3(static_cast<float>(x) * TileSize, 0, 0));
    for (int y = 1; y <= Size().y; ++y)
        edges.push_back(corner + Vec3(0, 0, static_cast<float>(y) * TileSize));
    // A house of 2 by 3 gives 1 + 2 + 3 = 6 points. Each ray stops 100 short of its point, so what
    // stands right at the edge does not count as in the way.
    for (const Vec3& point : edges) {
        constexpr float Gap = 100;
        const float distance = glm::distance(point, camera);
        const engine::Ray ray{camera, (point - camera) / distance};
        for (const engine::Hit& hit : Utils::Collisions::RayCast(ray, distance - Gap, Utils::LayerHelper::PropMask))
            if (hit.Collider)
                AddViewObstructions(hit.Collider->Object().GetInParent<::Artifact>());
    }
}

void EnterableArtifact::AddViewObstructions(::Artifact* artifact) {
    auto* house = artifact ? artifact->GetArtifactComponent<EnterableArtifact>() : nullptr;
    const auto isSame = [artifact](const auto& known) { return known.Get() == artifact; };
    if (!house || house == this || std::ranges::any_of(_viewObstructions, isSame))
        return;
    house->SetVisibleState(VisibleStateEnum::Obstructions);
    _viewObstructions.emplace_back(artifact);
}

void EnterableArtifact::OnPlayerExit() {
    SetVisibleState(VisibleStateEnum::Normal);
    for (const auto& artifact : std::exchange(_viewObstructions, {}))
        if (artifact)
            artifact->GetArtifactComponent<EnterableArtifact>()->SetVisibleState(VisibleStateEnum::Normal);
}

void EnterableArtifact::AlphaTweenArtifactComponent(ModelComponent& part, float alpha, float speed) {
    // One tween per part: a new target replaces the old one. The list holds a plain pointer, so
    // the part must outlive its tween.
    std::erase_if(_alphaTweenList, [&part](const AlphaTweenStruct& tween) { return tween.Component == &part; });
    if (part.Color().A == alpha)
        return;
    _alphaTweenList.push_back({&part, alpha, speed});
    if (!_isPlayAlphaTweenRoutine)
        Artifact().StartRoutine(PlayAlphaTweens());
}

engine::Routine EnterableArtifact::PlayAlphaTweens() {
    _isPlayAlphaTweenRoutine = true;
    for (; !_alphaTweenList.empty(); co_await engine::NextFrame())
        StepAlphaTweens();
    _isPlayAlphaTweenRoutine = false;
}

void EnterableArtifact::StepAlphaTweens() {
    std::erase_if(_alphaTweenList, [this](const AlphaTweenStruct& tween) {
        engine::Color color = Artifact().Color();
        const float target = tween.Alpha * color.A, alpha = tween.Component->Color().A;
        if (alpha == target)
            return true;
        // With a Speed of 0.2 and a Delta of 0.02 a step is 0.1, so a full fade takes about ten
        // frames; a Speed of 0 gives a step of 1, the whole way at once. The last step sets the
        // target itself, because only equality removes the tween, on the following pass.
        const float step = tween.Speed > 0 ? engine::Time::Delta / tween.Speed : 1;
        color.A = std::abs(target - alpha) > step ? alpha + std::copysign(step, target - alpha) : target;
        tween.Component->SetColor(color);
        return false;
    });
}
