/*
 * Switches between a fixed distant zoom and the zoom that was in use before it.
 */
#include "render/DistantView.h"

#include "render/CameraController.h"
#include "render/MainCamera.h"

void DistantView::SetZoomOutMode(bool enable) {
    constexpr float Duration = 0.3f;
    using Ease = CameraController::Ease;
    // Without the first check, a second enabling would store the distant zoom as _prevZoom.
    if (enable == _isZoomOut || !CameraController::HasInstance() || !MainCamera::HasInstance())
        return;
    _isZoomOut = enable;
    CameraController& camera = *CameraController::Instance();
    if (enable)
        _prevZoom = MainCamera::Instance()->Zoom();
    // Equal ends of the range hold the zoom at _zoom.
    camera.ZoomRange(_zoom, enable ? _zoom : CameraController::DefaultMaxZoom, Duration, Ease::Linear)
        .Zoom(enable ? _zoom : _prevZoom, Duration, Ease::Linear);
    camera.LockZoomControl(enable);
}
