/*
 * Fills a bag with tools and checks which one GatheringData picks for logs that ask for an axe of
 * level 2 or bare hands of level 1. The chosen tool, its performance and both questions about
 * whether gathering is possible have to agree in each case.
 */
#include "interaction/GatheringData.h"

namespace {

using InteractionData::GatheringData;
using Logic::Item::ItemData;
using Logic::Item::ItemDataList;
using Logic::Item::ItemPtr;
using Logic::Item::SafeLevel;

struct Tool {
    const char* Name;
    const char* Tag;
    int Level;
    bool IsWorn = false;
    bool IsLocked = false;
};

// Gives the item a single tag, so it can meet one requirement at most.
ItemPtr Make(const Tool& tool) {
    const auto item = std::make_shared<ItemData>();
    item->Name = tool.Name;
    item->Tags = {Logic::Item::TagData(tool.Tag, tool.Level, tool.Tag, "")};
    item->IsEquipments = tool.IsWorn;
    item->SafeLevel = tool.IsLocked ? SafeLevel::Locked : SafeLevel::None;
    return item;
}

TEST(GatheringData, TakesTheToolThatThePlayerWouldTake) {
    struct Case {
        const char* Expected;  // and how good it is; 0 when it won't do
        int Level;
        std::vector<Tool> Bag;
    };
    // Among tools that will do, a worn one beats a better one in the bag, then the level decides,
    // and of equals the last wins. Locked tools are passed over even when worn. If axes are all
    // too weak, the best is still named, the first of equals, but with performance 0.
    const Case cases[] = {
        {"", 0, {}},
        {"", 0, {{"pot", "container", 9}}},
        {"blunt axe", 0, {{"dull axe", "axe", 0}, {"blunt axe", "axe", 1}, {"other axe", "axe", 1}}},
        {"iron axe", 4, {{"stone axe", "axe", 2}, {"iron axe", "axe", 4}}},
        {"second axe", 2, {{"first axe", "axe", 2}, {"second axe", "axe", 2}}},
        {"stone axe", 2, {{"iron axe", "axe", 4, false, true}, {"stone axe", "axe", 2}}},
        {"stone axe", 2, {{"stone axe", "axe", 2, true}, {"iron axe", "axe", 4}}},
        {"iron axe", 4, {{"stone axe", "axe", 2, true, true}, {"iron axe", "axe", 4}}},
        {"hands", 1, {{"pot", "container", 1}, {"hands", "bare_hands", 1}}},
    };
    for (const Case& test : cases) {
        GatheringData logs;
        logs.Enabled = true;
        // One of these is enough: bare hands succeed without an axe.
        logs.ToolRequirements = {{"axe", 2}, {"bare_hands", 1}};
        ItemDataList bag;
        for (const Tool& tool : test.Bag)
            bag.push_back(Make(tool));
        logs.FindBestTool(bag);
        EXPECT_EQ(logs.BestTool ? logs.BestTool->Name : "", test.Expected);
        EXPECT_EQ(logs.BestPerformance, test.Level) << test.Expected;
        EXPECT_EQ(logs.IsAvailableForGathering(), test.Level > 0) << test.Expected;
        // The tool is null when the bag holds nothing suitable, and the answer must then be empty
        // as well.
        EXPECT_EQ(logs.CanGateringWithThisTool(logs.BestTool.get()).empty(), test.Level == 0) << test.Expected;
    }
}
}
