#pragma once

#include "guide/pointing/LocatorInteraction.h"
#include "guide/pointing/LocatorMenu.h"

namespace Logic::PlayGuide::ClickTarget {

// To a recipe, then through the making of it.
class LocatorCraft : public LocatorMenu {
public:
    LocatorCraft() : LocatorMenu(MenuSystem::MenuType::Craft) {}

    // The player is past the main menu.
    static bool IsAtWork();

protected:
    void OnInitialized() override;
    std::string_view SelectPhase() override;
    void UpdateTargetTransform() override;

private:
    std::string _category;
    std::string _recipe;
    std::string _shownPhase;
};

// To a workbench, then as LocatorCraft.
class LocatorInteractionAndCraft : public Locator {
public:
    LocatorInteractionAndCraft();

protected:
    void OnInitialized() override;
    std::string_view SelectPhase() override;
    void UpdateTargetTransform() override;

private:
    Locator& Current() { return LocatorCraft::IsAtWork() ? static_cast<Locator&>(_craft) : _interaction; }

    LocatorInteraction _interaction;
    LocatorCraft _craft;
};
}
