#pragma once

#include <string>

#include "engine/events/Signal.h"
#include "engine/objects/Component.h"
#include "gamedata/ItemColor.h"

struct InteractionMenuData;

// Something in a scene that players can use although no server knows it: a touch calls the object, which fills the menu
// itself, and what is chosen comes back to it.
class SelectableObject : public engine::Component {
public:
    bool Selectable = true;

    const std::string& EntityId() const { return _entityId; }
    float InteractableDistance() const { return _interactableDistance; }

    virtual void InteractionTouched() = 0;
    virtual bool MenuClicked(const InteractionMenuData& menu) = 0;  // whether it knows that entry
    virtual std::string GetName() const;
    virtual bool IsWanted() const { return true; }  // else it is there, but nobody can use it yet
    virtual bool IsCharacter() const { return false; }

    // The nearest one on the object or above it; null where it can't be selected now.
    static SelectableObject* Of(const engine::SceneObject& object);
    static engine::SceneObject* FindSelectable(const engine::SceneObject& object);

    // The player does something with it for some seconds, and can't walk meanwhile.
    static void PlayMotion(const std::string& motionState, float time, const std::string& equipment = {},
                           const ItemColor& color = {});
    static void OnPlayMotionFinished();
    static engine::Signal<> MotionBegan;
    static engine::Signal<> MotionEnded;

    REFLECTED_COMPONENT(SelectableObject)

private:
    std::string _entityId = "999";
    float _interactableDistance = 100;
};
