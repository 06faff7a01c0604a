#pragma once

#include "guide/pointing/Locator.h"
#include "menus/MenuSystem.h"

namespace Logic::PlayGuide::ClickTarget {

// Leads to an entry of the main menu. Tasks in a window of the menu build on it.
class LocatorMenu : public Locator {
public:
    explicit LocatorMenu(MenuSystem::MenuType menuType = MenuSystem::MenuType::Character) : MenuType(menuType) {}

protected:
    static constexpr std::string_view ToMainMenu = "bottom_left_menu";

    void OnInitialized() override;
    std::string_view SelectPhase() override;
    void UpdateTargetTransform() override;

    MenuSystem::MenuType MenuType;
};
}
