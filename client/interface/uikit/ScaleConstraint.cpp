/*
 * Shrinks its object evenly in x and y when enabled on a screen narrower than _ratio.
 */
#include "uikit/ScaleConstraint.h"

#include <algorithm>

#include "engine/objects/ReflectComponent.h"
#include "engine/objects/Transform.h"
#include "engine/render/Device.h"

REFLECT_COMPONENT(ScaleConstraint, engine::Component, FIELDS(_ratio), CALLS())

void ScaleConstraint::OnEnable() {
    const auto& device = engine::Device::Current();
    if (_ratio <= 0 || _ratio >= 1 || device.Height() <= 0)
        return;
    const float screen = static_cast<float>(device.Width()) / static_cast<float>(device.Height());
    // With a _ratio of 0.5625, a screen of 1080 by 2400 has 0.45 and gives a scale of 0.8.
    const float scale = std::min(screen / _ratio, 1.0f);
    Place().SetLocalScale({scale, scale, Place().LocalScale().z});
}
