#pragma once

#include "ui/UIBase.h"

// The screen that shows the player's bag.
class InventoryWindow : public UIBase {
public:
    virtual void OpenEatFoodPopup() = 0;  // to choose something to eat or drink

    REFLECTED_COMPONENT(InventoryWindow)
};
