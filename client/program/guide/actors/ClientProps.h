#pragma once

#include <string>
#include <vector>

#include "engine/events/Signal.h"
#include "interaction/InteractionMenu.h"
#include "interaction/SelectableObject.h"

// A thing of a scene whose menu the client makes: each entry shows a motion of the player's, and then something
// happens.
class ClientPropBase : public SelectableObject {
public:
    struct ActionElem {
        std::string Name;
        InteractionData::Interaction Action = InteractionData::Interaction::ClientSidePropAction;
        std::string RequireTag;  // of an item that the player has to have; none for an empty one
        std::string ErrorMsg;    // when he has none
        std::string MotionName;
        float Duration = 3;
        std::string Icon;
        REFLECTED
    };

    void InteractionTouched() override;
    bool MenuClicked(const InteractionMenuData& menu) override;

    REFLECTED_COMPONENT(ClientPropBase)

protected:
    virtual void OnBegin() {}
    virtual void OnDone() = 0;

private:
    void ShowMenu();

    std::vector<ActionElem> _actionList;
};

// For scenes that others make: doing something with it completes a to-do of the guide. It can be chosen once that to-do
// is on the list.
class ClientInteractionToDo : public ClientPropBase {
public:
    std::string GetName() const override;
    void OnFrame() override;

    REFLECTED_COMPONENT(ClientInteractionToDo)

protected:
    void OnDone() override;

private:
    std::string _targetName;
    std::string _todoName;
};

// It is in the way until the player removes it.
class ClientRemovableProp : public ClientPropBase {
public:
    static inline engine::Signal<const std::string&> ClientPropDestructed;  // by its id

    std::string GetName() const override;

    REFLECTED_COMPONENT(ClientRemovableProp)

protected:
    void OnBegin() override;
    void OnDone() override;

private:
    std::string _propName;
};
