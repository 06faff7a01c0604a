/*
 * Loads a building of five fixed parts and shows or hides them by visible state and time of day.
 * The display gives each part its model under a category of its own. The base class changes the
 * state when players come and go and applies it again after loading, while a change of day or
 * night refreshes only the light.
 */
#include "buildings/kinds/LandmarkArtifact.h"

#include "buildings/ArtifactUtil.h"
#include "buildings/ModelComponent.h"
#include "world/TimeGauge.h"

namespace {
constexpr const char *Floor = "Floor", *Front = "Front", *Back = "Back", *IndoorMask = "IndoorMask",
                     *NightLight = "NightLight";

constexpr std::pair<const char*, const char*> Parts[] = {  // by the names that the server gives them
    {"floor", Floor},
    {"front", Front},
    {"back", Back},
    {"indoor_mask", IndoorMask},
    {"night_light", NightLight}};
}

void LandmarkArtifact::PostInit() {
    EnterableArtifact::PostInit();
    TimeGauge::DayNightChanged.Add(Artifact(), [this] { RefreshNightLight(); });
}

void LandmarkArtifact::OnRemoved() {
    EnterableArtifact::OnRemoved();
    TimeGauge::DayNightChanged.Remove(Artifact());
}

bool LandmarkArtifact::OnUpdateDisplay(const ArtifactDisplay& display) {
    const Vec3 angles = ArtifactUtil::DirectionToAngle(ArtifactUtil::RotationToDirection(Artifact().Rotation));
    ModelComponent& models = Models();
    models.BeginLoad();
    for (const auto& [key, category] : Parts)
        models.Load(key, display.Parts.Get(key), {}, category)->SetPosition(Artifact().LocalCenter()).SetAngle(angles);
    models.GetCategory(Front, true)->SetPatternTex(display.Textures.Get("front"));
    models.GetCategory(Back, true)->SetPatternTex(display.Textures.Get("back"));
    models.EndLoad();
    return true;
}

void LandmarkArtifact::SetVisibleState(VisibleStateEnum state) {
    // The base stores the state first, because RefreshNightLight reads VisibleState.
    EnterableArtifact::SetVisibleState(state);
    // Front and back get 1 and 1 for Normal, 0 and 1 for PlayerEnter, so the back stays visible
    // around the player, and 0 and 0 for Obstructions.
    ShowCovers(state == VisibleStateEnum::Normal ? 1.0f : 0.0f, state == VisibleStateEnum::Obstructions ? 0.0f : 1.0f);
    Models().GetModel(IndoorMask, "indoor_mask")->SetActive(state == VisibleStateEnum::PlayerEnter);
    RefreshNightLight();
}

void LandmarkArtifact::ShowCovers(float front, float back) {
    // Seconds for a full fade, not a rate: a larger value is slower.
    constexpr float Speed = 0.2f;
    AlphaTweenArtifactComponent(*Models().GetCategory(Front, true), front, Speed);
    AlphaTweenArtifactComponent(*Models().GetCategory(Back, true), back, Speed);
}

void LandmarkArtifact::RefreshNightLight() {
    Models()
        .GetModel(NightLight, "night_light")
        ->SetActive(!TimeGauge::IsDay() && VisibleState == VisibleStateEnum::Normal);
}
