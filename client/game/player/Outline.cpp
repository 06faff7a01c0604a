/*
 * Fades the line around one character by moving an alpha towards its target a little each frame
 * and writing it into the material. A change of visibility just sets the target; OnFrame or
 * SkipFade carries it out, and the cloned meshes are shown while the alpha is above zero.
 */
#include "player/Outline.h"

#include <algorithm>

#include "core/ColorExtensions.h"
#include "engine/app/Time.h"
#include "engine/math/VectorTypes.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/render/Material.h"
#include "engine/types/AssetType.h"

REFLECT_COMPONENT(Outline, engine::Component, FIELDS(_material), CALLS())

namespace {
const engine::Property OutlineColor("_OutlineColor");
const engine::Property OutlineWidth("_Outline");
const engine::Property BodyNumber("_Body");

// The stencil has room for so many; the first ones stand for shadows and such.
int NextBodyNumber() {
    constexpr int First = 16, Last = 255;
    static int last = Last;
    // Runs from 16 to 255 and then starts over, so after 240 outlines a number is given out again.
    return last = last == Last ? First : last + 1;
}
}

void Outline::OnCreate() {
    _material = _material ? std::make_shared<engine::Material>(*_material)
                          : std::make_shared<engine::Material>("World/Outline");
    _material->Set(BodyNumber, static_cast<float>(NextBodyNumber()));
    _color = _material->Color(OutlineColor);
    SetVisible(false, Default);
    SkipFade();
}

void Outline::OnVisibleChanged(bool visible) {
    _targetAlpha = visible ? 1.0f : 0.0f;
}

void Outline::OnFrame() {
    constexpr float FadeSpeed = 2;  // a second
    if (_currentAlpha == _targetAlpha)
        return;
    const float step = FadeSpeed * engine::Time::Delta;
    // At 0.05 s a frame the step is 0.1. The clamp makes the last step land exactly on the target,
    // which the equality test above relies on.
    SetCurrentAlpha(_currentAlpha + std::clamp(_targetAlpha - _currentAlpha, -step, step));
}

void Outline::SetCurrentAlpha(float alpha) {
    _currentAlpha = alpha;
    SetColor(_color);
    _meshCloner.SetVisible(alpha > 0);
}

void Outline::SetColor(const engine::Color& color) {
    _color = Utils::Extensions::WithA(color, _currentAlpha);
    _material->Set(OutlineColor, _color);
}

void Outline::SetWidth(float width) {
    _material->Set(OutlineWidth, width);
}
