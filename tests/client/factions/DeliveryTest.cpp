/*
 * Holds one item against a table of delivery conditions. Fields that are set must all be met, and
 * a condition without any takes everything.
 */
#include "factions/DeliveryWidget.h"

#include <gtest/gtest.h>

#include "core/Json.h"
#include "gamedata/Tags.h"
#include "messages/items/Item.h"
#include "uikit/SelectableButton.h"

namespace {

using Messages::ItemTodoCondition;

TEST(Delivery, TakesWhatMeetsAllThatIsAskedFor) {
    Yaml::TagYaml::Initialize(std::make_shared<Yaml::TagYaml>(Utils::Json::Read<Yaml::TagYaml>(
        R"({"wood": {"name": {"나무": null}}, "soft": {"name": {"부드러움": null}}})")));
    const Logic::Item::ItemData branch({.Id = "1",
                                        .Prototype = "branch",
                                        .Level = 3,
                                        .Tags = {{.Id = "wood", .Level = 2}, {.Id = "soft", .Level = 0}}});
    // A tag at level 0 does not count, so "soft" fails although the item lists it. A matching tag
    // does not make up for another failed field: level 3 is below the 4 asked for, and the item
    // names no collectible.
    const std::pair<ItemTodoCondition, bool> cases[] = {
        {{}, true},
        {{.TagId = "wood"}, true},
        {{.TagId = "soft"}, false},
        {{.TagId = "stone"}, false},
        {{.PrototypeId = "branch", .ItemLevel = 3}, true},
        {{.PrototypeId = "log"}, false},
        {{.TagId = "wood", .ItemLevel = 4}, false},
        {{.TagId = "wood", .CollectibleId = "old_tree"}, false},
        {{.TagId = "", .PrototypeId = ""}, true},
    };
    for (int number = 0; const auto& [wanted, isTaken] : cases)
        EXPECT_EQ(UI::Faction::DeliveryWidget::IsWanted(branch, wanted), isTaken) << "case " << number++;
}
}
