/*
 * Creates one glow material, hands it to a cloner together with the figure's skinned meshes, and
 * changes its scroll offset and intensity every frame.
 */
#include "render/effects/Blinker.h"

#include <cmath>

#include "core/Maths.h"
#include "engine/app/Time.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/render/Material.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/Texture.h"
#include "engine/types/AssetType.h"

REFLECT_COMPONENT(Blinker, engine::Component,
                  FIELDS(_blinkShader, _blinkGradation, _color, _blinkPeriod, _scrollUV, _scrollSpeed, _intensity,
                         _blinkCurve),
                  CALLS())

void Blinker::OnFirstFrame() {
    _material = std::make_shared<engine::Material>(_blinkShader);
    _material->Set("_Color", _color);
    _material->Set("_MainTex", _blinkGradation);
    // Normalised, so that the length of `_scrollUV` does not alter the speed.
    const engine::Vec3 direction = Utils::Maths::Normalized(engine::Vec3(_scrollUV, 0));
    _material->Set("_ScrollUV", engine::Vec4(direction, 0));
    _meshCloner.Add(Object(), Object().GetAllInChildren<engine::SkinnedMeshRenderer>(), _material);
}

void Blinker::OnFrame() {
    // The share climbs from 0 towards 1 and starts over: at time 5 with a period of 2 it is 0.5. A
    // period of 0 holds the curve at its start.
    const float share = _blinkPeriod > 0 ? std::fmod(engine::Time::Now, _blinkPeriod) / _blinkPeriod : 0;
    _material->Set("_ScrollOffset", engine::Time::Now * _scrollSpeed);
    _material->Set("_Intensity", _blinkCurve.At(share) * _intensity);
}
