#pragma once

#include <functional>
#include <memory>

#include "gamedata/InteractionVerbs.h"
#include "ui/UIBase.h"

namespace engine {
struct Hit;
struct Ray;
}
class InteractionMenuListWidget;
class InteractionObject;
struct InputCommandMessage;
struct InteractionMenuData;

// Lets the player tap things in the world: finds what lies under his finger, marks it and opens its menu.
class InteractionGroup : public UIBase {
public:
    InteractionMenuListWidget* InteractionMenu() const;

    // Only what passes can be tapped from now on; an empty filter lets all pass.
    void SetInteractionFilter(std::function<bool(const engine::SceneObject&)> filter) {
        _filterFunc = std::move(filter);
    }

    static void ShowPlayerDeadInteractionMenu();  // how the player can come back to life

    void OnFirstFrame() override;

    REFLECTED_COMPONENT(InteractionGroup)

private:
    void OnPickObject(const InputCommandMessage& message);
    void PickInFront();
    engine::SceneObject* FindPicked(const engine::Ray& ray, engine::Vec2 finger, bool& isCurrentHit) const;
    void OnSelectInteractionTarget(const InteractionObject* target);
    void OnClickInteractionMenu(const InteractionMenuData& entry);
    void MarkingTarget(engine::SceneObject* target);

    engine::Ref<InteractionMenuListWidget> _interactionMenu;
    engine::Ref<engine::SceneObject> _selectedObject;  // the one that is marked
    bool _hasTarget = false;
    std::function<bool(const engine::SceneObject&)> _filterFunc;
};
