/*
 * Keeps a disabled flag for each menu and signals only real changes. Flags start as false, so
 * menus are enabled until EnableMenu says otherwise.
 */
#include "hud/MenuSystem.h"

#include "core/GameManager.h"

void MenuSystem::EnableMenu(MenuType type, bool enable, bool checkRole) {
    // The role check can only disable: a menu passed with enable set to false stays off whatever
    // the region.
    const bool isDisabled = !enable || (checkRole && !CheckRole(type));
    if (std::exchange(_isDisabled[static_cast<std::size_t>(type)], isDisabled) != isDisabled)
        EnableMenuUpdated();
}

bool MenuSystem::CheckRole(MenuType type) {
    switch (type) {
        case MenuType::Mail:
        case MenuType::Faction:
        case MenuType::Pet:
        case MenuType::Notice:
            return GameManager::Region.IsAfterTutorial();
        case MenuType::Market:
        case MenuType::Clan:
        case MenuType::Estate:
        case MenuType::Shop:
        case MenuType::Event:
        case MenuType::LearningGuide:
        case MenuType::Party:
            return GameManager::Region.IsAfterSafeHouse();
        default:
            return true;
    }
}
