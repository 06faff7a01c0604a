/*
 * Turns the weather into cloudiness, a sound, an effect around the view and drops on the screen.
 * Text becomes a Weather, which is the index of its parameters; SetWeather starts the fade and the
 * sound, and ShowWeather does the rest. SetIndoors comes in at ShowWeather, so going through a
 * door leaves sound and clouds alone. Sound and effect remember what was last asked for, and the
 * same request again does not restart them.
 */
#include "world/WeatherManager.h"

#include <algorithm>
#include <cmath>

#include "core/Enums.h"
#include "engine/app/Time.h"
#include "engine/log/Log.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/render/ParticleSystem.h"
#include "engine/routines/Routine.h"
#include "engine/text/Concat.h"
#include "messages/world/Weather.h"
#include "net/Connections.h"
#include "render/MainCamera.h"
#include "render/grading/CustomColorCorrectionEffect.h"
#include "render/particles/ParticleManager.h"
#include "sound/SoundManager.h"
#include "world/CloudUpdater.h"
#include "world/OverlayCamera.h"
#include "world/TerrainA6.h"
#include "world/TerrainMeta.h"
#include "world/TileObject.h"
#include "world/Viewer.h"

REFLECT_MEMBER_ENUM(WeatherManager, Weather, Invalid, Sunny, Cloudy, Rainy, HeavyRainy, Snowy, HeavySnowy, VolcanicAsh)
REFLECT(WeatherManager::WeatherParameter, SoundEvent, Particle, Cloudiness)
REFLECT_COMPONENT(WeatherManager, engine::Component,
                  FIELDS(_weatherChangeTransitionTime, _weatherParameters, _waterFogParticle, _fadeOutDuration,
                         _curWeather),
                  CALLS())

namespace {
// In the order of Weather from Sunny on, since GetWeatherFromString casts the position: "rainy" is
// at 2, which is Weather::Rainy.
constexpr std::string_view Names[] = {"sunny", "cloudy",      "rainy",       "heavy_rainy",
                                      "snowy", "heavy_snowy", "volcanic_ash"};

// Effects of the weather are all around whatever the camera looks at, and stand on the ground.
int EmitAroundView(const std::string& path) {
    engine::SceneObject* target = MainCamera::HasInstance() ? MainCamera::Instance()->TargetTransform.Get() : nullptr;
    constexpr engine::Vec3 Ground(0, -95, 0);  // below the player's head
    // Without a target nothing is emitted, and the 0 is what SetWeatherEffect takes for no effect.
    return target
               ? ParticleManager::Emit(path, {.Position = Ground, .FollowingParent = target, .UseLocalPosition = true})
               : 0;
}

bool IsRoomAt(const engine::Vec3& place) {
    const TileObject* tile = TerrainA6::GetTileObject(Point2(TerrainA6::ClientPositionToTilePosition(place)));
    // A place without a tile object counts as outdoors.
    return tile && tile->IsIndoor;
}

// Whether that is between the camera and a room: its floor, or the air up to its ceiling.
bool IsBeforeRoom(const engine::Vec3& place) {
    constexpr float Ceiling = 200;
    const engine::Vec3 way = place - MainCamera::Instance()->Place().Position();
    // Follows the line of sight past the place to a given height. From a camera at 300 through a
    // place at 250, way.y is -50; the floor is 5 more ways on, the ceiling 1.
    const auto behind = [&](float height) { return place + way * ((height - place.y) / way.y); };
    // The test of way.y comes first: a level look would divide by zero, and an upward one meets no
    // floor. The ceiling counts only for places above it, as lower ones are already past it.
    return way.y < 0 && (IsRoomAt(behind(0)) || (place.y > Ceiling && IsRoomAt(behind(Ceiling))));
}

// What the player sees of a room has no roof, but it has one. From outside, drops fall before the walls; who is inside
// looks into the room, and nothing crosses it.
void KeepOffRooms(engine::SceneObject& effect) {
    for (auto* particles : effect.GetAllInChildren<engine::ParticleSystem>(true)) {
        particles->IsKeptOff = &IsRoomAt;
        // Flat particles are kept out of rooms but never hidden from a viewer inside.
        if (particles->LiesFlat)
            continue;
        particles->IsHidden = [](const engine::Vec3& place) {
            // Looked up in each call, so stepping into a house takes effect on particles that are
            // already falling.
            const Viewer* viewer = Viewer::Current();
            return viewer && viewer->IsIndoor() && IsBeforeRoom(place);
        };
    }
}
}

void WeatherManager::OnAwake() {
    // Asks for the effects of every weather ahead of time, before a message needs one.
    for (const WeatherParameter& parameter : _weatherParameters)
        ParticleManager::Cache(parameter.Particle);
    Connections::Frontend().On<Messages::Weather>(
        *this, [this](const Messages::Weather& message) { SetWeather(message._Weather); });
    if (TerrainMeta::LakeType != "swamp_mud")
        return;
    // The id is not kept, so changes of the weather leave this fog alone.
    EmitAroundView(_waterFogParticle.Path);
    if (auto* clouds = Object().Get<CloudUpdater>())
        clouds->SetEnabled(false);
}

WeatherManager::Weather WeatherManager::GetWeatherFromString(std::string_view text) {
    const auto* found = std::find(std::begin(Names), std::end(Names), text);
    if (found != std::end(Names))
        return static_cast<Weather>(found - std::begin(Names));
    engine::Log::Warning(engine::Concat("Unknown Weather: ", text));
    return Weather::Invalid;
}

const WeatherManager::WeatherParameter* WeatherManager::GetWeatherParameter(Weather weather) const {
    const auto index = static_cast<std::size_t>(weather);
    // Invalid is -1 and would become a huge index. The list may also be shorter than the enum;
    // both cases give null.
    return weather != Weather::Invalid && index < _weatherParameters.size() ? &_weatherParameters[index] : nullptr;
}

void WeatherManager::SetWeather(std::string_view text) {
    const Weather weather = GetWeatherFromString(text);
    // Only this overload drops a weather that is already current. The other one always goes
    // through, which RefreshWeather needs.
    if (weather == Weather::Invalid)
        engine::Log::Warning(engine::Concat("Invalid Weather string: ", text));
    else if (weather != _curWeather)
        SetWeather(weather);
}

void WeatherManager::SetWeather(Weather weather) {
    // Set before ShowWeather, which reads the weather from here and not from an argument.
    _curWeather = weather;
    const WeatherParameter* parameter = GetWeatherParameter(weather);
    if (!parameter) {
        engine::Log::Warning(engine::Concat("Invalid Weather Parameter - ", Utils::Enums<Weather>::NameOf(weather)));
        return;
    }
    StartRoutine(SetCloudiness(parameter->Cloudiness));
    SetWeatherSound(parameter->SoundEvent.Path);
    ShowWeather();
}

void WeatherManager::SetIndoors(bool isIndoors) {
    // Does nothing unless the view really went in or out.
    if (std::exchange(_isIndoors, isIndoors) != isIndoors)
        ShowWeather();
}

// The camera is the only thing that stays dry under a roof: around the house it goes on falling, see KeepOffRooms.
void WeatherManager::ShowWeather() {
    const WeatherParameter* parameter = GetWeatherParameter(_curWeather);
    // Without parameters the path is empty, which ends the running effect.
    SetWeatherEffect(parameter ? parameter->Particle.Path : std::string());
    // Sunny stands for a dry screen here; _curWeather itself stays as it is, so the drops return
    // on leaving the house.
    SetWeatherFullscreenEffect(_isIndoors ? Weather::Sunny : _curWeather);
}

engine::Routine WeatherManager::SetCloudiness(float target) {
    if (!CustomColorCorrectionEffect::HasInstance())
        co_return;
    engine::Ref<CustomColorCorrectionEffect> grading = CustomColorCorrectionEffect::Instance();
    const float start = engine::Time::Now, from = grading->Cloudiness;
    // The grading can go away between two frames, so it is checked before each step.
    for (float ratio = 0; ratio < 1 && grading;) {
        // Capped at 1, so the last step lands on the target and ends the loop. With 2 seconds for
        // the change, half a second gives 0.25, and going from 0.2 to 0.6 has reached 0.3.
        ratio = std::min((engine::Time::Now - start) / _weatherChangeTransitionTime, 1.0f);
        grading->Cloudiness = std::lerp(from, target, ratio);
        co_await engine::NextFrame();
    }
}

void WeatherManager::SetWeatherSound(const std::string& sound) {
    // The exchange stores the new name and returns the old one; an equal one lets the sound play
    // on.
    if (std::exchange(_currentSoundEvent, sound) == sound)
        return;
    // The old sound fades out while the new one already starts.
    SoundManager::StopEvent(std::exchange(_soundInstanceId, SoundManager::InvalidInstanceId), _fadeOutDuration);
    _soundInstanceId = SoundManager::PlayEvent(sound, SoundPosition::Empty, SoundSwitch::Empty, true);
}

void WeatherManager::SetWeatherEffect(const std::string& path) {
    // In steady rain, going indoors ends here: the drops outside fall on, and only the screen
    // changes.
    if (std::exchange(_weatherPariclePath, path) == path)
        return;
    if (const int before = std::exchange(_weatherParicleId, 0)) {
        // What still falls stays where it is, while the view moves on.
        ParticleManager* particles = ParticleManager::Instance();
        // The id is captured by value, because _weatherParicleId no longer holds it.
        particles->RegisterAction(before, [particles, before](engine::SceneObject& effect) {
            effect.SetParent(&particles->Object(), true);
            ParticleManager::Stop(before, false);
        });
    }
    if (path.empty())
        return;
    _weatherParicleId = EmitAroundView(path);
    // Each new effect needs this again, as the rules about rooms are set on its own particle
    // systems.
    ParticleManager::Instance()->RegisterAction(_weatherParicleId, KeepOffRooms);
}

void WeatherManager::SetWeatherFullscreenEffect(Weather weather) {
    constexpr float RainyScreenAlpha = 0.35f, HeavyRainyScreenAlpha = 0.6f;
    if (!OverlayCamera::HasInstance())
        return;
    using Effect = OverlayCamera::ScreenParticleEffect;
    // Snow and ash leave the screen clear.
    const bool isRainy = weather == Weather::Rainy || weather == Weather::HeavyRainy;
    OverlayCamera::Instance()->SetFullscreenEffect(isRainy ? Effect::Rainy : Effect::None,
                                                   weather == Weather::Rainy        ? RainyScreenAlpha
                                                   : weather == Weather::HeavyRainy ? HeavyRainyScreenAlpha
                                                                                    : 1);
}
