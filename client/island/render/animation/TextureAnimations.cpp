/*
 * Moves textures by changing the tiling of the object's own material each frame, and fits clips to
 * a wanted length. The two texture components keep a running offset or index, wrapped so that it
 * stays small, and pass it on through SetTiling. The third does its work once, in its first frame,
 * and leaves a delayed call behind.
 */
#include "render/animation/TextureAnimations.h"

#include <algorithm>
#include <cmath>

#include "engine/animation/ClipPlayer.h"
#include "engine/app/Time.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/objects/SceneObject.h"
#include "engine/objects/World.h"
#include "engine/render/Material.h"
#include "engine/render/Renderer.h"

using engine::Time;
using engine::Vec2;

REFLECT_COMPONENT(AnimationScrollTexture, engine::Component, FIELDS(_speedX, _speedY), CALLS())
REFLECT_COMPONENT(AnimationSpriteSheet, engine::Component, FIELDS(_uvX, _uvY, _fps), CALLS())
REFLECT_COMPONENT(ObjectMeshAnimLengthControl, engine::Component, FIELDS(target, timer), CALLS())

namespace {
void SetTiling(const engine::SceneObject& object, Vec2 scale, Vec2 offset) {
    auto* renderer = object.Get<engine::Renderer>();
    if (const auto material = renderer ? renderer->OwnMaterial() : nullptr)
        material->SetTiling("_MainTex", scale, offset);
}
}

void AnimationScrollTexture::OnFrame() {
    _offset.x = std::fmod(_offset.x - Time::Delta * _speedX, 1.0f);
    _offset.y = std::fmod(_offset.y - Time::Delta * _speedY, 1.0f);
    SetTiling(Object(), Vec2(1), _offset);
}

void AnimationSpriteSheet::OnFrame() {
    // At least one cell each way, as both the wrap and the size divide by these.
    const Vec2 cells(std::max(_uvX, 1), std::max(_uvY, 1));
    _index = std::fmod(_index + Time::Delta * _fps, cells.x * cells.y);
    const Vec2 size = 1.0f / cells;
    // Offsets count from the lower edge: with 4 by 2 cells, index 0 gives (0, 0.5), the upper
    // left.
    SetTiling(Object(), size, {std::fmod(_index, cells.x) * size.x, 1 - size.y - _index / cells.x * size.y});
}

void ObjectMeshAnimLengthControl::OnFirstFrame() {
    auto* player = target ? target->GetInChildren<engine::ClipPlayer>() : nullptr;
    if (!player || timer <= 0)
        return;
    player->Play();
    // A clip of 3 seconds with a timer of 1.5 runs at speed 2.
    for (const auto& state : player->States())
        if (state->Enabled)
            state->Speed = state->Length() / timer;
    // The target can be gone by then, so it is looked at again.
    Object().Owner().CallLater(*this, timer, [this] {
        if (target)
            target->SetActive(false);
    });
}
