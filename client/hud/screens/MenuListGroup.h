#pragma once

#include "ui/UIBase.h"

// The list of all menus.
class MenuListGroup : public UIBase {
public:
    std::string_view UriAttribute() const override { return "Menu"; }
};
