/*
 * Moves the object each frame under the first touch, or under the mouse while button 0 is held,
 * and lets the trail emit only during that time.
 */
#include "render/effects/MouseFollower.h"

#include "engine/input/FrameInput.h"
#include "engine/math/VectorTypes.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/objects/Transform.h"
#include "engine/render/Camera.h"
#include "engine/render/Trail.h"
#include "render/MainCamera.h"

REFLECT_COMPONENT(MouseFollower, engine::Component, FIELDS(Trail), CALLS())

void MouseFollower::OnFrame() {
    const engine::FrameInput& input = engine::CurrentInput();
    const bool isHeld = (!input.Touches.empty() || input.MouseHeld[0]) && MainCamera::HasInstance();
    if (isHeld) {
        // The point lies slightly beyond the near plane; exactly on it, the trail could be clipped
        // away.
        constexpr float BeforeAll = 0.01f;
        const engine::Camera& eye = *MainCamera::Instance()->Eye();
        const engine::Vec2 finger = input.Touches.empty() ? input.MousePosition : input.Touches.front().Position;
        Place().SetPosition(eye.ScreenToWorld({finger, eye.NearPlane + BeforeAll}));
    }
    // After release the object stays where it was and only the emission stops.
    if (Trail)
        Trail->Emit = isHeld;
}
