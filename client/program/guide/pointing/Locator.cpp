/*
 * Keeps track of where the guide hand points. Process asks SelectPhase for the phase, copies that
 * phase's Parameter into CurrentParameter and then lets UpdateTargetTransform choose the object.
 * Subclasses replace those virtual steps, while the position, depth, layer and visibility getters
 * answer from what the last Process stored.
 */
#include "guide/pointing/Locator.h"

#include "core/LayerHelper.h"
#include "engine/app/Time.h"
#include "engine/types/Reflect.h"
#include "engine/ui/Panel.h"
#include "interaction/InteractionObject.h"
#include "render/MainCamera.h"
#include "ui/UIManager.h"
#include "ui/UIUtility.h"

using engine::SceneObject;
using engine::Time;
using engine::Vec3;
using Utils::LayerHelper;

namespace Logic::PlayGuide::ClickTarget {

REFLECT(Parameter, id, param, rotate, x, y)

void Locator::Initialize(Parameters parameters) {
    _parameters = std::move(parameters);
    OnInitialized();
}

void Locator::Process() {
    constexpr float PauseBetweenPhases = 0.1f;
    const std::string phase(SelectPhase());
    if (phase != _currentPhase) {
        _currentPhase = phase;
        // LocatorMenu reads a null target as the start of a phase, so this has to happen before
        // UpdateTargetTransform runs below.
        _targetTransform = nullptr;
        // A phase entered at 12.0 keeps the hand hidden until 12.1, even if its target is found at
        // once.
        _nextVisibleTime = Time::Now + PauseBetweenPhases;
    }
    // Taken afresh on every call, because PointAt overwrites the rotation in this copy and
    // _parameters must keep the configured one.
    CurrentParameter = _parameters.Get(phase);
    UpdateTargetTransform();
}

void Locator::UpdateTargetTransform() {
    SetTargetTransform(UIManager::HasInstance() ? UIManager::Instance()->FindTransform(CurrentParameter.id) : nullptr);
}

void Locator::PointAt(SceneObject* button) {
    CurrentParameter.rotate = AtButtons;
    SetTargetTransform(button);
}

void Locator::Follow(const Locator& inner) {
    // Brings along the rotation that PointAt may have set in the inner locator, so that one has to
    // be processed first.
    CurrentParameter = inner.CurrentParameter;
    SetTargetTransform(inner.TargetTransform());
}

bool Locator::IsVisible() const {
    if (Time::Now < _nextVisibleTime || !_targetTransform || !_targetTransform->IsActive())
        return false;
    auto* widget = _targetTransform->Get<engine::ui::Widget>();
    return !widget || widget->IsVisible();
}

Vec3 Locator::GetUIPosition() const {
    SceneObject* target = _targetTransform;
    if (!target)
        return Vec3(0);
    if (!LayerHelper::IsUILayer(target->Layer()))
        return MainCamera::WorldToUIPos(InteractionObject::GetInteractionPosition(target, false));
    const auto* widget = target->Get<engine::ui::Widget>();
    return UIUtility::ToRootPosition(*target, widget ? Vec3(widget->LocalRect().Center(), 0) : Vec3(0));
}

int Locator::PanelDepth() const {
    constexpr int Above = 10;
    const auto* panel = _targetTransform && LayerHelper::IsUILayer(_targetTransform->Layer())
                            ? _targetTransform->GetInParent<engine::ui::Panel>()
                            : nullptr;
    // A panel of depth 20 gives 30; a target in the world, or one without a panel, gives 0.
    return panel ? panel->Depth + Above : 0;
}

int Locator::PanelLayer() const {
    const int layer = _targetTransform ? _targetTransform->Layer() : LayerHelper::UILayer;
    return LayerHelper::IsUILayer(layer) ? layer : LayerHelper::UILayer;
}
}
