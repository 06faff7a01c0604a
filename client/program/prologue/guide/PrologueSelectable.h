#pragma once

#include <string>
#include <vector>

#include "interaction/SelectableObject.h"

// A thing of the prologue with a list of what can be done with it. Doing so shows a motion, and may move the story on.
class PrologueSelectableBase : public SelectableObject {
public:
    struct Action {
        std::string name;  // keys of texts, as for the title
        std::string icon;
        std::string motion;
        float motionDuration = 0;
        float commandDelay = 0;
        std::string command;  // none for an empty one
        REFLECTED
    };

    void InteractionTouched() override;
    bool MenuClicked(const InteractionMenuData& menu) override;
    bool IsWanted() const override;

    REFLECTED_COMPONENT(PrologueSelectableBase)

protected:
    virtual void DispatchCommand(const std::string& command) = 0;
    void SelectionsEnded();

private:
    void MakeInteractionMenuList();

    std::string _propName;
    std::vector<Action> _actionList;
    bool _removeAfterInteraction = false;
    std::string _toDo;  // can be used while that stands on the list; always for an empty one
};

// The lost thing, and the emergency axe: "DoFindDropItem", "DoGetAxe".
class PrologueSelectable : public PrologueSelectableBase {
public:
    REFLECTED_COMPONENT(PrologueSelectable)

protected:
    void DispatchCommand(const std::string& command) override;

private:
    void InteractMotionCompleted();
};

// The counter of the cafeteria: "EatCompleted", "DrinkCompleted".
class PrologueSelectableEatAndDrink : public PrologueSelectableBase {
public:
    REFLECTED_COMPONENT(PrologueSelectableEatAndDrink)

protected:
    void DispatchCommand(const std::string& command) override;

private:
    void EatAndDrinkCompleted();

    bool _eatCompleted = false;
    bool _drinkCompleted = false;
};
