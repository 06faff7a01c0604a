/*
 * Builds the landmarks listed in the terrain data once the player is initialized, and builds them
 * anew after each reconnect. A load first destroys the old models, then requests a prefab for each
 * entry and places it when it arrives. Since requests outlive the routine that made them, a round
 * number tells current answers from late ones.
 */
#include "world/GlobalLandmarks.h"

#include <algorithm>

#include "assets/AssetBundleManager.h"
#include "core/Session.h"
#include "engine/documents/Document.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/objects/World.h"
#include "engine/routines/Routine.h"
#include "world/TerrainA6.h"
#include "world/TerrainMeta.h"

REFLECT_COMPONENT(GlobalLandmarks, engine::Component, FIELDS(), CALLS())

bool GlobalLandmarks::IsKindOfGlobalLandmark(std::string_view path) {
    // Matched anywhere in the path, so folders and endings don't matter.
    constexpr std::string_view LandmarkNames[] = {"ST_train_wreckage_01", "ST_highway_01"};
    return std::any_of(std::begin(LandmarkNames), std::end(LandmarkNames),
                       [&](std::string_view name) { return path.find(name) != path.npos; });
}

void GlobalLandmarks::OnFirstFrame() {
    StartLoading();
    Session::PostReconnect.Add(*this, &GlobalLandmarks::StartLoading);
}

void GlobalLandmarks::StartLoading() {
    // An earlier load may still be waiting for the player; left running, it would add each
    // landmark a second time.
    StopAllRoutines();
    ++_round;
    StartRoutine(LoadGlobalLandmarks());
}

engine::Routine GlobalLandmarks::LoadGlobalLandmarks() {
    // The list is emptied here, and a landmark that is already gone is passed over.
    for (const auto& landmark : std::exchange(_landmarks, {}))
        if (landmark)
            engine::Destroy(*landmark);
    while (!TerrainA6::IsPlayerInitialized())
        co_await engine::NextFrame();
    for (const TerrainData::LandmarkInfo& info : TerrainMeta::GlobalLandmarks)
        AddLandmark(info);
}

void GlobalLandmarks::AddLandmark(const TerrainData::LandmarkInfo& info) {
    const std::string* path = TerrainMeta::GetLandmarkPrefab(info.Id);
    // An id without a prefab is skipped, and the others still appear.
    if (!path)
        return;
    // Round and info are captured by value, because the answer may come after this call has
    // returned.
    AssetBundleManager::RequestAsset<engine::Document>(
        *this, *path, [this, round = _round, info](const std::shared_ptr<engine::Document>& pattern) {
            if (pattern && _round == round)
                SetLandmark(pattern->Build(&Object()), info);
        });
}

void GlobalLandmarks::SetLandmark(engine::SceneObject& object, const TerrainData::LandmarkInfo& info) {
    const engine::Vec3 offset(info.OffsetX, info.OffsetY, info.OffsetZ);
    // Rotation is stored in steps of two degrees: 45 means 90.
    object.Place().SetLocalEulerAngles({0, static_cast<float>(info.Rotate) * 2, 0});
    // The offset is added in the scene's axes and isn't turned along with the landmark.
    object.Place().SetPosition(TerrainA6::TilePositionToClientPosition(Point2(info.X, info.Y), true) + offset);
    _landmarks.emplace_back(&object);
}
