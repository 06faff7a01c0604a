/*
 * Moves blocks of land past the train in an endless loop and colours them, the trees and the god
 * rays. Scroll runs from the first frame on and is what paints the current colours; Tunnel and
 * Fade only change those colours over time. SetTreeVisible switches between the normal and the
 * thunder trees, and the lightning calls it from outside.
 */
#include "prologue/train/ScrollBackgroundController.h"

#include <algorithm>
#include <cmath>

#include "engine/app/Time.h"
#include "engine/math/VectorTypes.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/objects/Transform.h"
#include "engine/render/Material.h"
#include "engine/render/Renderer.h"
#include "engine/routines/Routine.h"
#include "engine/ui/Tweens.h"
#include "uikit/TweenTick.h"

using engine::Color;
using engine::SceneObject;

REFLECT_COMPONENT(ScrollBackgroundController, engine::Component,
                  FIELDS(_speed, _blockSize, _dayBGColor, _daytTreeColor, _nightBGColor, _nightTreeColor,
                         tree_groups_normal, tree_groups_thunder, _godRays),
                  CALLS())

namespace {
constexpr Color Nothing{0, 0, 0, 0}, Dark{0, 0, 0, 1};

void Tint(const SceneObject& object, const Color& color) {
    for (auto* renderer : object.GetAllInChildren<engine::Renderer>())
        for (const auto& material : renderer->OwnMaterials())
            material->Set("_Color", color);
}
}

void ScrollBackgroundController::OnFirstFrame() {
    _curBGColor = _dayBGColor;
    _curTreeColor = _daytTreeColor;
    SetTreeVisible(true, false);
    // The blocks are the children of the first child, which therefore has to exist.
    for (SceneObject* block : Object().Children().front()->Children())
        _objects.emplace_back(block);
    StartRoutine(Scroll());
}

void ScrollBackgroundController::SetTreeVisible(bool bNormal, bool bThunder) {
    for (const auto& trees : tree_groups_normal)
        if (trees)
            trees->SetActive(bNormal);
    for (const auto& trees : tree_groups_thunder)
        if (trees)
            trees->SetActive(bThunder);
}

engine::Routine ScrollBackgroundController::Scroll() {
    constexpr float Interval = 0.03f;
    float last = 0;  // the farthest block
    for (const auto& block : _objects)
        last = std::min(last, block->Place().LocalPosition().z);
    // One block beyond the farthest is the length of the whole loop. Blocks at 0, -2000 and -4000
    // give -6000.
    const float bound = last - _blockSize;
    for (float before = engine::Time::Now;;) {
        const float elapsed = engine::Time::Now - std::exchange(before, engine::Time::Now);
        for (const auto& block : _objects) {
            engine::Vec3 place = block->Place().LocalPosition();
            // fmod keeps the sign of the position, so blocks stay between the bound and 0 and wrap
            // with their spacing intact. At 300000 units a second a step of 0.03 seconds is 9000
            // units: -4000 becomes -13000 and wraps to -1000.
            place.z = std::fmod(place.z - elapsed * _speed, bound);
            block->Place().SetLocalPosition(place);
            Tint(*block, _curBGColor);
        }
        for (const auto& ray : _godRays)
            if (ray)
                Tint(*ray, _curGodRayColor);
        for (const auto& trees : tree_groups_normal)
            if (trees)
                Tint(*trees, _curTreeColor);
        for (const auto& trees : tree_groups_thunder)
            if (trees)
                Tint(*trees, Color());
        co_await engine::Seconds(Interval);
    }
}

void ScrollBackgroundController::PlayTunnelEffect(float delay, float fadeTime, float duration) {
    StartRoutine(Tunnel(delay, fadeTime, duration));
}

void ScrollBackgroundController::Fade(const Color& fromGround, const Color& toGround, const Color& fromRays,
                                      const Color& toRays, float duration) {
    // The lambda copies the colours, as the tween goes on after this call has returned. Scroll
    // puts the changing values on the materials at its next pass.
    TweenTick::Begin(Object(), duration, [=, this](float factor, bool) {
        _curBGColor = engine::ui::Mix(fromGround, toGround, factor);
        _curGodRayColor = engine::ui::Mix(fromRays, toRays, factor);
    }).Method = engine::ui::TweenMethod::EaseOut;
}

// In by day, out at night.
engine::Routine ScrollBackgroundController::Tunnel(float delay, float fadeTime, float duration) {
    _curBGColor = _dayBGColor;
    _curTreeColor = _daytTreeColor;
    _curGodRayColor = Color();
    co_await engine::Seconds(delay);
    // Fade returns at once, so the wait below includes the fade. With 3, 1 and 5 from TunnelEffect
    // the land is dark from second 4 to 8 and in its night colour at 9. A fadeTime longer than
    // duration would let the two fades overlap.
    Fade(_dayBGColor, Dark, _daytTreeColor, Nothing, fadeTime);
    // Both groups are hidden while the train is in the tunnel.
    SetTreeVisible(false, false);
    co_await engine::Seconds(duration);
    Fade(Dark, _nightBGColor, Nothing, _nightTreeColor, fadeTime);
    SetTreeVisible(true, false);
}
