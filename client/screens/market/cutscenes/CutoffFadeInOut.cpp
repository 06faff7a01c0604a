/*
 * Moves the material's _Cutoff in a straight line over a span of real time, from the first frame
 * on. With 1, 0 and 5 seconds, the share after 2 seconds is 0.4 and the cutoff 0.6.
 */
#include "market/cutscenes/CutoffFadeInOut.h"

#include "engine/app/Time.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/render/Material.h"
#include "engine/render/Renderer.h"

REFLECT_COMPONENT(CutoffFadeInOut, engine::Component, FIELDS(_startAlpha, _endAlpha, _duration), CALLS())

void CutoffFadeInOut::StartFadeOut() {
    auto* renderer = Object().Get<engine::Renderer>();
    _material = renderer ? renderer->OwnMaterial() : nullptr;
    if (!_material || !_material->Has("_Cutoff"))
        return;
    _activated = true;
    _startTime = engine::RealTime();
    _material->Set("_Cutoff", _startAlpha);
}

void CutoffFadeInOut::OnFrame() {
    if (!_activated)
        return;
    const auto share = static_cast<float>((engine::RealTime() - _startTime) / _duration);
    _activated = share < 1;
    // The last step writes the exact end value, since the share may overshoot 1.
    _material->Set("_Cutoff", _activated ? _startAlpha + (_endAlpha - _startAlpha) * share : _endAlpha);
}
