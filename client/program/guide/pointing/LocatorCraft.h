#pragma once

#include "guide/pointing/LocatorInteraction.h"
#include "guide/pointing/LocatorMenu.h"

namespace Logic::PlayGuide::ClickTarget {

// To a recipe, then through the making of it.
class LocatorCraft : public LocatorMenu {
public:
    enum class Work { Crafting, Building, Raft };
    explicit LocatorCraft(Work work = Work::Crafting) : LocatorMenu(MenuSystem::MenuType::Craft), _work(work) {}

    bool HasBegun() const { return CurrentPhase() != ToMainMenu; }
    bool IsPickingMaterials() const;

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

// To a workbench, then as LocatorCraft.
class LocatorInteractionAndCraft : public Locator {
public:
    explicit LocatorInteractionAndCraft(LocatorCraft::Work work = LocatorCraft::Work::Crafting);

protected:
    void OnInitialized() override;
    std::string_view SelectPhase() override;
    void UpdateTargetTransform() override { Follow(*_current); }

    virtual bool IsCraftNext() const { return _craft.HasBegun(); }

    LocatorInteraction _interaction;
    LocatorCraft _craft;

private:
    const Locator* _current = &_interaction;
};

// To the site of a building, or to its blueprint while there is no site; then to the materials.
class LocatorBuild : public LocatorInteractionAndCraft {
public:
    LocatorBuild() : LocatorInteractionAndCraft(LocatorCraft::Work::Building) {}

protected:
    bool IsCraftNext() const override { return _craft.IsPickingMaterials() || !_interaction.HasFound(); }
};

// To the raft of the first island.
class LocatorTutorialBoat : public LocatorInteractionAndCraft {
public:
    LocatorTutorialBoat() : LocatorInteractionAndCraft(LocatorCraft::Work::Raft) {}

protected:
    bool IsCraftNext() const override { return _craft.IsPickingMaterials(); }
};
}
