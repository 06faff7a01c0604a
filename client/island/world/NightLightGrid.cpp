#include "world/NightLightGrid.h"

#include <cmath>

#include <glm/geometric.hpp>
#include <glm/gtc/constants.hpp>

#include "core/Maths.h"
#include "engine/objects/ReflectComponent.h"
#include "world/NightLight.h"

using engine::Vec3;

REFLECT_COMPONENT(NightLightGrid, engine::Component, FIELDS(LightMaskPrefab), CALLS())

void NightLightGrid::OnLateFrame() {
    for (const NightLight* light : _nightLights)
        light->Process();
}

namespace {
bool Faces(const NightLight& light, const Vec3& from) {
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
    return -2 * std::atan2(from.z - 1, from.x) - glm::pi<float>();
}
