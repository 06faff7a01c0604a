#pragma once

#include "guide/pointing/LocatorInteraction.h"
#include "guide/pointing/LocatorMenu.h"

namespace Logic::PlayGuide::ClickTarget {

// To a recipe, then through the making of it.
class LocatorCraft : public LocatorMenu {
public:
    enum class Work { Crafting, Building };
    explicit LocatorCraft(Work work = Work::Crafting) : LocatorMenu(MenuSystem::MenuType::Craft), _work(work) {}

    // The player is past the main menu.
    bool IsAtWork() const;

protected:
    void OnInitialized() override;
    std::string_view SelectPhase() override;
    void UpdateTargetTransform() override;

private:
    bool IsReady() const;

    Work _work;
    std::string _category;
    std::string _recipe;
    std::string _shownPhase;
};

// To a workbench or to the site of a building, then as LocatorCraft.
class LocatorInteractionAndCraft : public Locator {
public:
    explicit LocatorInteractionAndCraft(LocatorCraft::Work work = LocatorCraft::Work::Crafting);

protected:
    void OnInitialized() override;
    std::string_view SelectPhase() override;
    void UpdateTargetTransform() override;

private:
    Locator& Current() { return _craft.IsAtWork() ? static_cast<Locator&>(_craft) : _interaction; }

    LocatorInteraction _interaction;
    LocatorCraft _craft;
};
}
