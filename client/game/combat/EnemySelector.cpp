/*
 * Draws arrows over the ground from one object to another. A request takes an arrow that is
 * switched off, or adds one to the pool, and starts it; the arrow then follows both objects in
 * each late frame. Its head runs out to the end first, and then its tail comes after. It switches
 * itself off when its time is over or one of the two objects is gone, which frees it for the next
 * request.
 */
#include "combat/EnemySelector.h"

#include <algorithm>
#include <cmath>

#include <glm/common.hpp>
#include <glm/geometric.hpp>
#include <glm/trigonometric.hpp>

#include "core/Maths.h"
#include "engine/app/Time.h"
#include "engine/documents/Clone.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/ui/Sprite.h"
#include "interaction/InteractionObject.h"

using engine::SceneObject;
using engine::Time;
using engine::Vec3;

REFLECT_COMPONENT(EnemySelectorArrow, engine::Component, FIELDS(_sprite, _selectTime, _endDelay, _arrowTailChaseDelay),
                  CALLS())
REFLECT_COMPONENT(EnemySelector, engine::Component, FIELDS(_arrowBase), CALLS())

void EnemySelectorArrow::Show(SceneObject* start, SceneObject* end) {
    _enableTime = Time::Now;
    _start = start;
    _end = end;
    Object().SetActive(true);
    OnLateFrame();
}

void EnemySelectorArrow::OnLateFrame() {
    const float grownAt = _enableTime + _selectTime;
    // By default the arrow is gone 2.4 seconds after Show. Since Show calls this method at once, a
    // null start or end hands the arrow straight back.
    if (!_start || !_end || Time::Now >= grownAt + _endDelay)
        return Object().SetActive(false);
    // Here and for the tail below, _selectTime is a divisor and has to stay above 0.
    const float growth = std::min((Time::Now - _enableTime) / _selectTime, 1.0f);
    const Vec3 head = InteractionObject::GetInteractionPosition(_end, true);
    Vec3 tail = InteractionObject::GetInteractionPosition(_start, true);
    if (_arrowTailChaseDelay > 0) {
        constexpr float Gap = 0.1f;  // it never catches up
        const float until = std::min(Time::Now, grownAt + _arrowTailChaseDelay - Gap);
        // Until the arrow is fully grown the share is negative and clamped to 0, so the tail stays
        // at the start.
        tail = glm::mix(tail, head, std::clamp((until - grownAt) / _selectTime, 0.0f, 1.0f));
    }
    constexpr Vec3 OverTheGround(0, 4, 0);
    const Vec3 way = head - tail;
    Place().SetPosition(tail + OverTheGround);
    // The 90 degrees lay the sprite flat, and the last angle turns its x axis along the way: a way
    // straight along z gives 90.
    Place().SetEulerAngles({90, 0, glm::degrees(std::atan2(way.z, way.x))});
    // The width is in the sprite's own units, so the scale is divided out: half grown over 200
    // units at a scale of 2, it is 50.
    _sprite->SetWidth(static_cast<int>(growth * glm::length(way) / Place().LocalScale().x));
}

void EnemySelector::OnAwake() {
    _arrows.SetBase(_arrowBase);
    if (_arrowBase)
        _arrowBase->Object().SetActive(false);
}

// Does nothing without an instance or a pattern arrow. Each call gets an arrow of its own, and
// those already running are left alone.
void EnemySelector::SetTarget(SceneObject* start, SceneObject* end) {
    if (!HasInstance() || !Instance()->_arrowBase)
        return;
    auto& arrows = Instance()->_arrows;
    EnemySelectorArrow* idle = nullptr;
    for (EnemySelectorArrow* arrow : arrows)
        if (!arrow->Object().OwnActive())
            idle = arrow;
    if (!idle)
        idle = arrows.Add();
    idle->Show(start, end);
}
