// What goes into the player's bag and out of it by a touch: things that others hold, and water.
#include <algorithm>
#include "interaction/GatheringSystem.h"

#include "gamedata/Artifacts.h"
#include "interaction/InteractionObject.h"
#include "interaction/InteractionSystem.h"
#include "items/InventorySystem.h"
#include "items/ItemData.h"
#include "messages/items/Inventory.h"

using InteractionData::Interaction;

namespace {
void Take(const InteractionObject& target) {
    InteractionSystem& interactions = InteractionSystem::Instance();
    const std::string id = interactions.CurrentMenu().Id;
    // The item's entry leaves the menu below without waiting for the result. If the item was not
    // taken, the touch message asks anew what the target offers, which can bring the entry back.
    // The callback keeps nothing from this call and looks the target up again, since Target may be
    // null when it runs.
    InventorySystem::TakeOutItems(target.EntityId, target.Tile, {id}, [](bool isTaken) {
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
    // The entries shown so far make way for the containers, one DrawWater entry for each that is
    // not destroyed. The one that the player picks reaches the DrawWater handler below through
    // CurrentMenu.
    menu.Reset();
    for (const auto& container : InventorySystem::Instance().FilteringByTag("container"))
        if (!container->IsDestroyed())
            menu.Add(InteractionMenuData(Interaction::DrawWater, *container));
    if (menu.Entries().empty())
        GatheringSystem::ShowWaterContainerNeeded();
    else
        interactions.ShowClientMenuList(nullptr);
}

// What a dispenser holds stands in its menu.
void RefreshDispenserMenu(const Messages::InventoryUpdated& message) {
    auto& interactions = InteractionSystem::Instance();
    const auto& target = interactions.Target;
    if (!target || target->EntityId != message.EntityId)
        return;
    // A type without a prototype counts as no dispenser, so its menu is left alone.
    const auto building = Yaml::ArtifactPrototypeDict::Get(target->EntityType);
    if (!building || !std::ranges::count(building->components, "Dispenser"))
        return;
    InteractionMenuList& menu = interactions.MenuList();
    // New items count as a change in any case, removed ones only if Remove returns true. When Take
    // has already removed the entry of item 7, an update with 7 in RemovedItemIds and no Items
    // leaves this false, and the menu is not applied a second time.
    bool isChanged = !message.Items.empty();
    for (const std::string& id : message.RemovedItemIds)
        isChanged |= menu.Remove(Interaction::Take, id);
    // Added after the removals, so that an id in both lists ends up in the menu.
    for (const Messages::Item& item : message.Items)
        menu.Add(InteractionMenuData(Interaction::Take, Logic::Item::ItemData(item)));
    if (isChanged)
        menu.Apply();
}

const InteractionSystem::Verbs inventoryVerbs([](InteractionSystem& interactions) {
    InventorySystem::Instance().HeldItemsChanged.Add(interactions, &RefreshDispenserMenu);
    interactions.AddInteractionHandler(Interaction::Take, Take);
    interactions.AddInteractionHandler(Interaction::WashBody,
                                       [](const InteractionObject&) { InventorySystem::Instance().WashBody(); });
    interactions.AddInteractionHandler(Interaction::DrinkWater,
                                       [](const InteractionObject&) { InventorySystem::Instance().DrinkWater(); });
    interactions.AddInteractionHandler(Interaction::SelectWaterContainer, SelectWaterContainer);
    interactions.AddInteractionHandler(Interaction::DrawWater, [](const InteractionObject&) {
        // An entry without an id draws nothing.
        if (const InteractionMenuData& tool = InteractionSystem::Instance().CurrentMenu(); !tool.Id.empty())
            InventorySystem::Instance().DrawWater(tool.Id, tool.Icon);
    });
});
}
