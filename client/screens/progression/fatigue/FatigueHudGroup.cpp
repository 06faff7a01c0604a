/*
 * Shows the fatigue gauge of the HUD and lets a tap on it, or on the list of reasons, switch that
 * list on and off. Every change goes through ShowReasons, which also clears the interaction target
 * and tells the to-do list to hide or show its details. Selecting a target closes the reasons in
 * turn.
 */
#include "progression/fatigue/FatigueHudGroup.h"

#include "engine/objects/ReflectComponent.h"
#include "engine/ui/TouchHandler.h"
#include "interaction/InteractionSystem.h"
#include "progression/fatigue/FatigueGauges.h"
#include "progression/todos/ToDoListGroup.h"
#include "ui/UIManager.h"

REFLECT_COMPONENT(FatigueHudGroup, UIBase, FIELDS(_container, _fatigueGauge, _reasons), CALLS())

void FatigueHudGroup::OnFirstFrame() {
    UIBase::OnFirstFrame();
    if (auto* todos = UIManager::FindScript<ToDoListGroup>())
        todos->AddWidthOnChanged(*this, [this](float hidden) {
            // With hidden at 0 the container stands a full Width to the left, at 0.25 three
            // quarters of it, at 1 at its own place.
            _container->Place().SetLocalPosition({(hidden - 1) * static_cast<float>(ToDoListGroup::Width), 0, 0});
        });
    const auto toggle = [this](engine::SceneObject*) { ShowReasons(!_reasons->OwnActive()); };
    engine::ui::EventListener::Get(_fatigueGauge->Object()).Clicked.Add(*this, toggle);
    engine::ui::EventListener::Get(*_reasons).Clicked.Add(*this, toggle);
    InteractionSystem::Instance().InteractionTargetSelected.Add(*this, [this](const InteractionObject* target) {
        if (target && _reasons->OwnActive())
            ShowReasons(false);
    });
}

// They stand where the menu of a thing does, so each gives way to the other.
void FatigueHudGroup::ShowReasons(bool areShown) {
    // The handler in OnFirstFrame ignores a null target, so this clearing cannot lead back into
    // ShowReasons.
    if (areShown)
        InteractionSystem::Instance().SetInteractionTarget(nullptr);
    _reasons->SetActive(areShown);
    if (auto* todos = UIManager::FindScript<ToDoListGroup>())
        todos->ShowDetails(!areShown, "Fatigue");
}
