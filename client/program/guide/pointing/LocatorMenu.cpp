/*
 * Points at the button that opens the main menu until the menu is visible, then at the entry for
 * MenuType, which a "select_menu" parameter can replace.
 */
#include "guide/pointing/LocatorMenu.h"

#include "core/Enums.h"
#include "menus/MenuListGroup.h"
#include "ui/UIManager.h"

namespace Logic::PlayGuide::ClickTarget {

void LocatorMenu::OnInitialized() {
    if (const Parameter* entry = ParameterOf("select_menu"))
        MenuType = Utils::Extensions::ToEnum(entry->id, MenuType);
}

std::string_view LocatorMenu::SelectPhase() {
    const auto* menu = UIManager::FindScript<MenuListGroup>();
    return menu && menu->IsMenuVisible() ? "select_menu" : ToMainMenu;
}

void LocatorMenu::UpdateTargetTransform() {
    auto* menu = UIManager::FindScript<MenuListGroup>();
    if (!menu)
        return SetTargetTransform(nullptr);
    if (CurrentPhase() != "select_menu")
        return PointAt(menu->GetBottomLeftMenuTransform());
    // Process clears the target when the phase changes, and later frames find it set, so the entry
    // is not revealed over and over.
    if (!TargetTransform())  // the menu has just been opened
        menu->RevealMenu(MenuType);
    SetTargetTransform(menu->GetMenuTransform(MenuType));
}
}
