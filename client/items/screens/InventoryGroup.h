/*
 * Gives the screen of the bags its URI attribute.
 */
#pragma once

#include "ui/UIBase.h"

// The player's bags.
class InventoryGroup : public UIBase {
public:
    std::string_view UriAttribute() const override { return "Inventory"; }
};
