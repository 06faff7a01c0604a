#include "progression/fatigue/FatigueHudGroup.h"

#include "engine/objects/ReflectComponent.h"
#include "engine/ui/TouchHandler.h"
#include "progression/fatigue/FatigueGauges.h"
#include "progression/todos/ToDoListGroup.h"
#include "ui/UIManager.h"

REFLECT_COMPONENT(FatigueHudGroup, UIBase, FIELDS(_container, _fatigueGauge, _reasons), CALLS())

void FatigueHudGroup::OnFirstFrame() {
    UIBase::OnFirstFrame();
    if (auto* todos = UIManager::FindScript<ToDoListGroup>())
        todos->AddWidthOnChanged(*this, [this](float hidden) {
            _container->Place().SetLocalPosition({(hidden - 1) * static_cast<float>(ToDoListGroup::Width), 0, 0});
        });
    const auto toggle = [this](engine::SceneObject*) {
        _reasons->SetActive(!_reasons->OwnActive());
        if (auto* todos = UIManager::FindScript<ToDoListGroup>())
            todos->ShowDetails(!_reasons->OwnActive(), "Fatigue");
    };
    engine::ui::EventListener::Get(_fatigueGauge->Object()).Clicked.Add(*this, toggle);
    engine::ui::EventListener::Get(*_reasons).Clicked.Add(*this, toggle);
}
