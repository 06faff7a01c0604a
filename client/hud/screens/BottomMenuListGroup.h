#pragma once

#include "ui/UIBase.h"

// The strip of menus at the foot of a screen that stands upright.
class BottomMenuListGroup : public UIBase {
public:
    int BottomMenuHeight = 0;  // in units of the interface
};
