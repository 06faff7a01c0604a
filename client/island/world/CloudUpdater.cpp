/*
 * Runs one endless routine that moves a single cloud object through its life: place it unseen,
 * fade in, drift, fade out, pause, and begin again elsewhere. The routine and its fades share the
 * cloud's own material, whose `_AlphaRatio` runs the other way round: 1 is invisible and 0 is
 * fully there. The direction of the wind is drawn once and holds for all rounds.
 */
#include "world/CloudUpdater.h"

#include <algorithm>
#include <cmath>

#include <glm/gtc/constants.hpp>

#include "engine/app/Time.h"
#include "engine/math/Random.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/render/Material.h"
#include "engine/render/Renderer.h"
#include "engine/routines/Routine.h"
#include "world/Viewer.h"

using engine::Random::Range;

REFLECT_COMPONENT(CloudUpdater, engine::Component, FIELDS(_cloud, _appearPeriod, _runTime, _speed, _fadeSpeed), CALLS())

void CloudUpdater::OnFirstFrame() {
    auto* renderer = _cloud ? _cloud->Get<engine::Renderer>() : nullptr;
    if (!renderer)
        return;
    _cloud->SetActive(true);
    _material = renderer->OwnMaterial();
    _material->Set("_AlphaRatio", 1);  // nothing of it is seen yet
    const float direction = Range(0.0f, glm::two_pi<float>());
    _flowDir = {std::cos(direction), 0, std::sin(direction)};
    // Kept from before the first PlaceCloud, which overwrites the scale; otherwise the random
    // sizes would multiply from round to round.
    _initialScale = _cloud->Place().LocalScale().x;
    StartRoutine(CoProcessCloud());
}

// With the default values a round takes about 3.3 + 30 + 3.3 + 10 seconds.
engine::Routine CloudUpdater::CoProcessCloud() {
    while (true) {
        // The cloud is invisible at this point, so its jump to a new place isn't seen.
        PlaceCloud();
        co_await CoFlowFading(true);
        for (const float end = engine::Time::Now + _runTime; engine::Time::Now < end;) {
            MoveCloud();
            co_await engine::NextFrame();
        }
        co_await CoFlowFading(false);
        co_await engine::Seconds(_appearPeriod);
    }
}

void CloudUpdater::PlaceCloud() {
    constexpr float Radius = 5000;
    const Viewer* viewer = Viewer::Current();
    // Without a viewer the cloud is placed around the origin.
    const engine::Vec3 centre = viewer ? viewer->CurrentPosition() : engine::Vec3(0);
    // From 0.8 to 1.2 times the first size.
    const float size = _initialScale * (1 + Range(-0.2f, 0.2f));
    engine::Transform& place = _cloud->Place();
    // Tilted by 90 degrees to lie flat, then turned at random so that the same picture looks
    // different.
    place.SetEulerAngles({90, static_cast<float>(Range(0, 360)), 0});
    place.SetPosition(centre + engine::Vec3(Range(-Radius, Radius), 0, Range(-Radius, Radius)));
    place.SetLocalScale({size, size, 1});
}

// Starts from the material's present value and ends once the limit is reached, so `_fadeSpeed`
// must be above 0. The cloud drifts on meanwhile.
engine::Routine CloudUpdater::CoFlowFading(bool appear) {
    float alpha = _material->Float("_AlphaRatio");
    while (appear ? alpha > 0 : alpha < 1) {
        MoveCloud();
        alpha += (appear ? -1.0f : 1.0f) * _fadeSpeed * engine::Time::Delta;
        _material->Set("_AlphaRatio", std::clamp(alpha, 0.0f, 1.0f));
        co_await engine::NextFrame();
    }
}

void CloudUpdater::MoveCloud() {
    _cloud->Place().SetPosition(_cloud->Place().Position() + _flowDir * engine::Time::Delta * _speed);
}
