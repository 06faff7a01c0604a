/*
 * Keeps the lights that are on. In every late frame it turns their patches and then hands the
 * three lights nearest to the camera's target to the shaders as global values. For a single
 * position it finds the nearest visible light that reaches it, and the angle at which that light
 * falls.
 */
#include "world/NightLightGrid.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <limits>

#include <glm/geometric.hpp>
#include <glm/gtc/constants.hpp>

#include "core/Maths.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/render/MaterialValues.h"
#include "render/MainCamera.h"
#include "world/NightLight.h"

using engine::Vec3;

REFLECT_COMPONENT(NightLightGrid, engine::Component, FIELDS(LightMaskPrefab), CALLS())

void NightLightGrid::OnLateFrame() {
    for (const NightLight* light : _nightLights)
        light->Process();
    LightThings();
}

namespace {
const std::array<engine::Property, 3>& Lamps() {
    static const std::array<engine::Property, 3> names{"_Lamp1", "_Lamp2", "_Lamp3"};
    return names;
}
}

void NightLightGrid::LightThings() const {
    const Vec3 middle = MainCamera::HasInstance() ? MainCamera::Instance()->LastCameraTargetPos() : Vec3(0);
    struct Lamp {
        const NightLight* Light = nullptr;
        float Distance = std::numeric_limits<float>::max();
    };
    std::array<Lamp, 3> nearest;
    for (const NightLight* light : _nightLights) {
        // Measured to the edge of the reach: a light 1000 away with radius 600 counts as 400 and
        // comes before one 500 away with radius 50, which counts as 450.
        const Lamp lamp{light, glm::distance(light->Place().Position(), middle) - light->Radius};
        const auto farther = std::ranges::find_if(nearest, [&](const Lamp& l) { return lamp.Distance < l.Distance; });
        if (farther == nearest.end() || !light->IsVisible())
            continue;
        // The array stays sorted: the lamps from here on move back by one and the last drops out.
        std::move_backward(farther, nearest.end() - 1, nearest.end());
        *farther = lamp;
    }
    constexpr float Flame = 40;  // above the ground that it stands on
    for (std::size_t i = 0; i < nearest.size(); ++i) {
        const NightLight* light = nearest[i].Light;
        // Places without a light are zeroed, or the lamp of an earlier frame would shine on.
        engine::GlobalValues().Set(
            Lamps()[i],
            light ? engine::Vec4(light->Place().Position() + Vec3(0, Flame, 0), light->Radius) : engine::Vec4(0));
    }
}

void NightLightGrid::OnDisable() {
    for (const engine::Property lamp : Lamps())
        engine::GlobalValues().Set(lamp, engine::Vec4(0));
}

namespace {
bool Faces(const NightLight& light, const Vec3& from) {
    // With w at 0 the light's rotation applies but not its position.
    const Vec3 direction = Vec3(light.Place().World() * engine::Vec4(light.Direction(), 0));
    return light.Direction() == Vec3(0) || glm::dot(Utils::Maths::Normalized(from), direction) > 0;
}
}

const NightLight* NightLightGrid::GetNearestLight(const Vec3& position) const {
    const NightLight* nearest = nullptr;
    float best = 0;
    for (const NightLight* light : _nightLights) {
        const Vec3 from = position - light->Place().Position();
        const float distance = glm::dot(from, from);
        if (distance > light->Radius * light->Radius || (nearest && distance > best) || !light->IsVisible() ||
            !Faces(*light, from))
            continue;
        nearest = light;
        best = distance;
    }
    return nearest;
}

float NightLightGrid::GetRotationDegree(const Vec3& position) const {
    const NightLight* light = GetNearestLight(position);
    if (!light)
        return 0;
    const Vec3 from = Utils::Maths::Normalized(position - light->Place().Position());
    // A place on the negative z side of the light gives 0, one towards positive x -pi/2 and one
    // towards negative x pi/2.
    return -2 * std::atan2(from.z - 1, from.x) - glm::pi<float>();
}
