/*
 * Shows and hides interface objects, at once or by fading, on behalf of several callers. A
 * controller with a rectangle enters itself in a static list when it is created; the Hide
 * functions walk that list and pass the matches to SetVisible. There the keys decide whether the
 * object may show. The enabled state of the component stands for a running fade, which OnFrame
 * advances and finally switches off.
 */
#include "ui/VisibleController.h"

#include <algorithm>

#include "engine/app/Time.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/objects/World.h"
#include "engine/ui/RectBase.h"

REFLECT_FLAGS(VisibleType, Base, Normally, CutScene, HideToHover)
REFLECT_COMPONENT(VisibleController, engine::Component, FIELDS(_flag), CALLS())

std::vector<engine::Ref<VisibleController>> VisibleController::Components;

namespace {
bool Shares(VisibleType a, VisibleType b) {
    return (static_cast<int>(a) & static_cast<int>(b)) != 0;
}
}

void VisibleController::OnCreate() {
    _uiRect = Object().Get<engine::ui::RectBase>();
    if (!_uiRect)
        return engine::Destroy(*this);
    // A destroyed controller leaves an empty reference behind, which goes when the next one is
    // created.
    std::erase_if(Components, [](const auto& controller) { return !controller; });
    Components.emplace_back(this);
}

void VisibleController::SetVisible(bool visible, std::string_view key, float duration) {
    if (visible) {
        if (const auto found = _visibleKeys.find(key); found != _visibleKeys.end())
            _visibleKeys.erase(found);
        // Hidden under "a" and "b", the object ignores being shown with "a" alone and comes back
        // with "b".
        if (!_visibleKeys.empty())
            return;
    } else if (!key.empty()) {
        _visibleKeys.emplace(key);
    }
    _visible = visible;
    if (_uiRect && duration > 0) {
        _animationBeginTime = engine::Time::Now;
        _animationDuration = duration;
        // A fade that interrupts another starts from the ratio reached so far, so nothing jumps.
        _animationStartValue = _uiRect->VisibleRatio();
    } else if (_uiRect) {
        _uiRect->SetVisible(visible);
    }
    // A change without duration also ends an older fade, which would otherwise overwrite the new
    // state.
    SetEnabled(duration > 0);
    Changed(_visible);
}

void VisibleController::OnFrame() {
    const float remaining = _animationBeginTime + _animationDuration - engine::Time::Now;
    if (remaining > 0) {
        const float target = _visible ? 1.0f : 0.0f;
        // Linear in the time left: hiding from 1 over 2 seconds, with 0.5 left, gives 1 * 0.5 / 2
        // = 0.25.
        _uiRect->SetVisibleRatio(target + (_animationStartValue - target) * remaining / _animationDuration);
        return;
    }
    _uiRect->SetVisible(_visible);
    SetEnabled(false);
}

void VisibleController::Hide(const std::function<bool(const VisibleController&)>& predicate, bool hide,
                             std::string_view key, float duration) {
    // Walks a copy, since a listener of Changed may create a controller and so alter the list.
    for (const auto& controller : std::vector(Components))
        if (controller && predicate(*controller))
            controller->SetVisible(!hide, key, duration);
}

void VisibleController::Hide(VisibleType flag, bool hide, std::string_view key, float duration) {
    Hide([flag](const auto& controller) { return Shares(controller._flag, flag); }, hide, key, duration);
}

void VisibleController::HideExceptFor(VisibleType flag, bool hide, std::string_view key, float duration) {
    Hide([flag](const auto& controller) { return !Shares(controller._flag, flag); }, hide, key, duration);
}

void VisibleController::HideExceptForMe(bool hide, std::string_view key, float duration) const {
    Hide([this](const auto& controller) { return &controller != this; }, hide, key, duration);
}

void VisibleController::HideExceptForMe(VisibleType flag, bool hide, std::string_view key, float duration) const {
    Hide([=, this](const auto& controller) { return &controller != this && Shares(controller._flag, flag); }, hide, key,
         duration);
}
