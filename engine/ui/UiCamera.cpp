/*
 * Answers for the camera on the same object what touch handling asks: depth, layers, picture area,
 * rays and reach. The camera is looked up on each call, and without one the answers fall back to
 * zeros or defaults. Enabled components stand in a shared list, which Active sorts and ForLayer
 * searches.
 */
#include "engine/ui/UiCamera.h"

#include <algorithm>

#include "engine/objects/ReflectComponent.h"
#include "engine/render/Camera.h"
#include "engine/ui/ActiveList.h"

namespace engine::ui {

REFLECT_COMPONENT(UiCamera, Component, FIELDS(TouchRange), CALLS())

Camera* UiCamera::Eye() const {
    return Object().Get<Camera>();
}
float UiCamera::Depth() const {
    const Camera* eye = Eye();
    return eye ? eye->Depth : 0;
}
std::uint32_t UiCamera::LayerMask() const {
    const Camera* eye = Eye();
    return eye ? eye->LayerMask : 0;
}

Rect UiCamera::PixelRect() const {
    const Camera* eye = Eye();
    if (!eye)
        return {};
    const auto area = eye->PixelArea();
    return {static_cast<float>(area.X), static_cast<float>(area.Y), static_cast<float>(area.Width),
            static_cast<float>(area.Height)};
}

Ray UiCamera::Ray(Vec2 pixels) const {
    const Camera* eye = Eye();
    return eye ? eye->ScreenRay(pixels) : engine::Ray{};
}

float UiCamera::Reach() const {
    const Camera* eye = Eye();
    // With no range set, a camera with planes at 1 and 100 reaches 99.
    return TouchRange > 0 || !eye ? TouchRange : eye->FarPlane - eye->NearPlane;
}

UiCamera* UiCamera::ForLayer(int layer) {
    // The shift comes before the &, so layer 5 tests bit 5 of the mask. The first hit is the
    // topmost.
    for (UiCamera* camera : Active())
        if (camera->LayerMask() >> layer & 1)
            return camera;
    return nullptr;
}

std::vector<UiCamera*> UiCamera::Active() {
    std::vector<UiCamera*> cameras = ActiveList<UiCamera>::All();
    // Stable, so cameras of equal depth keep their order in the list from call to call.
    std::stable_sort(cameras.begin(), cameras.end(),
                     [](const UiCamera* a, const UiCamera* b) { return a->Depth() > b->Depth(); });
    return cameras;
}

void UiCamera::OnEnable() {
    ActiveList<UiCamera>::Enter(*this);
}
void UiCamera::OnDisable() {
    ActiveList<UiCamera>::Leave(*this);
}
}
