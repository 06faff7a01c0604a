/*
 * Plays crafting, dyeing and repairing through the client's systems with a test server that
 * answers. A test fills the slots or names the items, sends its request and then waits with Until,
 * because the bag changes only when answers arrive. The systems are reached through Instance, so
 * handlers that capture locals of a test have to be removed before it ends.
 */
#include "crafting/CraftSystem.h"
#include "start/GameManager.h"

#include <gmock/gmock.h>

#include <algorithm>

#include "crafting/CraftSlotContainer.h"
#include "crafting/RecipeSystem.h"
#include "crafting/RepairSystem.h"
#include "gamedata/Constants.h"
#include "gamedata/Recipes.h"
#include "gamedata/Tags.h"
#include "items/InventorySystem.h"
#include "messages/items/Craft.h"
#include "tests/client/support/GameTest.h"
#include "testservers/World.h"

namespace {

using CraftState = CraftSlotContainer::CraftState;
using Logic::Item::ItemPtr;
using Shared::Item::ColorChannel;
using testing::ElementsAre;
using TestServers::World::Read;

// A player with his bag full, and a server that knows the world's recipes.
class Crafts : public GameTest {
protected:
    // Tags and recipes are loaded before the player enters. The result of the last call is not
    // used; it makes sure that the craft system is there by then.
    Crafts() {
        Start();
        Yaml::TagYaml::Initialize(std::make_shared<Yaml::TagYaml>(Read<Yaml::TagYaml>("/assets/tags")));
        RecipeSystem::Instance().RecipeContainer().SetRecipes(Read<Yaml::RecipeDict>("/assets/item/recipes"));
        CraftSystem::Instance();
    }
    void SetUp() override {
        ASSERT_TRUE(Enter()) << failure;
        // Entering is not enough: the bag and the recipe's availability may arrive later, and the
        // tests rely on both.
        ASSERT_TRUE(
            Until([] { return !Bag().empty() && RecipeSystem::Instance().GetRecipe("blade_stone")->Available; }));
    }

    static const Logic::Item::ItemDataList& Bag() { return InventorySystem::Instance().PlayerItemList(); }
    static int Count(std::string_view prototype) {
        return static_cast<int>(
            std::ranges::count_if(Bag(), [&](const ItemPtr& item) { return item->PrototypeId == prototype; }));
    }
    // The item must be in the bag, since the result of the search is dereferenced as it is.
    static ItemPtr Find(std::string_view prototype) {
        return *std::ranges::find_if(Bag(), [&](const ItemPtr& item) { return item->PrototypeId == prototype; });
    }
    // Hands out the craft system's own container, so preparing another recipe changes what earlier
    // references show.
    CraftSlotContainer& Prepare(std::string_view recipe) {
        CraftSlotContainer& slots = CraftSystem::Instance().SlotContainer();
        slots.Set(RecipeSystem::Instance().GetRecipe(recipe), nullptr, InventorySystem::Instance().PlayerInventory());
        return slots;
    }
};

TEST_F(Crafts, SlotsTellWhatIsMissing) {
    CraftSlotContainer& slots = Prepare("blade_stone");
    EXPECT_EQ(slots.State, CraftState::CanQuickFill);
    // One blade takes two flints, so four flints make at most 4 / 2 = 2.
    EXPECT_EQ(slots.CalcMaxQuantity(), 2) << "of four flints";
    slots.SetQuantity(2);
    slots.QuickFill();
    EXPECT_EQ(slots.State, CraftState::ReadyToCraft);
    EXPECT_EQ(slots.Slots[0]->SelectedItems().size(), 4u);
    slots.SetQuantity(1);
    EXPECT_EQ(slots.Slots[0]->SelectedItems().size(), 2u) << "the rest goes back";
    // One flint is fewer than the two needed, so the slots are no longer ready. HasMaterials below
    // still allows two blades, as it does not go by what is selected.
    slots.Slots[0]->SetSelectedItems({Find("flint")});
    EXPECT_NE(slots.State, CraftState::ReadyToCraft);
    EXPECT_FALSE(RecipeSystem::HasMaterials(*slots.Recipe, 3));
    EXPECT_TRUE(RecipeSystem::HasMaterials(*slots.Recipe, 2));
}

TEST_F(Crafts, UnitsAreMadeOneByOne) {
    CraftSlotContainer& slots = Prepare("blade_stone");
    slots.SetQuantity(2);
    slots.QuickFill();
    float chance = 0;
    // The estimation comes through a callback, possibly later, so the wait below also keeps the
    // captured variable alive until it has been written.
    slots.GetEstimation([&](const Messages::CraftEstimation* estimation) { chance = estimation->SuccessRate; });
    EXPECT_TRUE(Until([&] { return chance > 0; }));

    std::vector<int> left;  // flints, after each
    CraftSystem& crafts = CraftSystem::Instance();
    // The system itself serves as the key under which the handler is added and later removed.
    crafts.CraftSucceed.Add(crafts, [&](const Messages::Crafted&) { left.push_back(Count("flint")); });
    crafts.Craft();
    EXPECT_TRUE(crafts.IsCrafting());
    EXPECT_TRUE(Until([&] { return left.size() == 2; }));
    crafts.CraftSucceed.Remove(crafts);
    // The flints of a unit are gone by the time its success is told: 4 - 2 = 2 after the first, 0
    // after the second.
    EXPECT_THAT(left, ElementsAre(2, 0));
    EXPECT_TRUE(Until([&] { return Count("blade_stone") == 2 && !crafts.IsCrafting(); }));
}

TEST_F(Crafts, ThingsAreDyedAndRepaired) {
    Yaml::Constants::Initialize(std::make_shared<Yaml::Constants>(Read<Yaml::Constants>("/assets/constants")));
    const std::string shirt = Find("linen_shirt")->Id;
    // Looks the shirt up by its Id on each call, so the check holds even if an update puts another
    // object in its place.
    const auto find = [&] {
        return *std::ranges::find_if(Bag(), [&](const ItemPtr& item) { return item->Id == shirt; });
    };
    const ItemColor before = find()->Colors;
    CraftSystem::Instance().Dyeing(nullptr, find(), Find("red_dye"), ColorChannel::ColorR);
    EXPECT_TRUE(Until([&] { return !(find()->Colors == before); }));
    EXPECT_EQ(Count("red_dye"), 0);

    RepairSystem& repairs = RepairSystem::Instance();
    repairs.SetTargetItem(Find("stone_axe"));
    float duration = 0;
    repairs.RepairItemSucceeded.Add(repairs, [&](float seconds) { duration = seconds; });
    repairs.SendRepairMessage({Find("tool_repair_kit")->Id});
    // The event and the loss of the kit are awaited together, so their order does not matter.
    EXPECT_TRUE(Until([&] { return duration > 0 && Count("tool_repair_kit") == 0; }));
    repairs.RepairItemSucceeded.Remove(repairs);
    EXPECT_TRUE(Until([&] { return Find("stone_axe")->Durability->Max() == 95; })) << "it lost something for good";
}
}
