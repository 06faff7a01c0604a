// What goes into the player's bag and out of it by a touch: things that others hold, and water.
#include "interaction/GatheringSystem.h"
#include "interaction/InteractionObject.h"
#include "interaction/InteractionSystem.h"
#include "items/InventorySystem.h"
#include "items/ItemData.h"

using InteractionData::Interaction;

namespace {
// Asks for the thing named by the chosen menu entry and takes that entry out at once, without
// waiting for the answer.
void Take(const InteractionObject& target) {
    InteractionSystem& interactions = InteractionSystem::Instance();
    const std::string id = interactions.CurrentMenu().Id;
    InventorySystem::TakeOutItems(target.EntityId, target.Tile, {id}, [](bool isTaken) {
        // On refusal the target is touched again, which can bring the menu back up to date. The
        // target is checked because the player may have turned away before the answer came.
        if (!isTaken && InteractionSystem::Instance().Target)
            InteractionSystem::Instance().SendTouchMsg();  // it is still there
    });
    if (interactions.MenuList().Remove(Interaction::Take, id))
        interactions.MenuList().Apply();
}

// The player's containers, as a menu around him.
void SelectWaterContainer(const InteractionObject&) {
    InteractionSystem& interactions = InteractionSystem::Instance();
    InteractionMenuList& menu = interactions.MenuList();
    menu.Reset();
    // A container whose durability has run out is not offered; one without durability never counts
    // as destroyed.
    for (const auto& container : InventorySystem::Instance().FilteringByTag("container"))
        if (!container->IsDestroyed())
            menu.Add(InteractionMenuData(Interaction::DrawWater, *container));
    // The menu was emptied above, so no entries means that no usable container was found.
    if (menu.Entries().empty())
        GatheringSystem::ShowWaterContainerNeeded();
    else
        interactions.ShowClientMenuList(nullptr);
}

// Nothing refers to this object by name: it exists for its constructor, which receives the
// function that adds the handlers.
const InteractionSystem::Verbs inventoryVerbs([](InteractionSystem& interactions) {
    interactions.AddInteractionHandler(Interaction::Take, Take);
    interactions.AddInteractionHandler(Interaction::WashBody,
                                       [](const InteractionObject&) { InventorySystem::Instance().WashBody(); });
    interactions.AddInteractionHandler(Interaction::DrinkWater,
                                       [](const InteractionObject&) { InventorySystem::Instance().DrinkWater(); });
    interactions.AddInteractionHandler(Interaction::SelectWaterContainer, SelectWaterContainer);
    interactions.AddInteractionHandler(Interaction::DrawWater, [](const InteractionObject&) {
        if (const std::string& id = InteractionSystem::Instance().CurrentMenu().Id; !id.empty())
            InventorySystem::Instance().DrawWater(id);
    });
});
}
