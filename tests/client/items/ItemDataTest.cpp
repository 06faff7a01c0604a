/*
 * Checks how an item record from the server becomes a client item, and how such items are tested,
 * sized, sorted and named. The fixture loads a small table of tags and one of item kinds, which
 * must be in place before an ItemData is built, since it fills what the record leaves out from
 * them. Filters and conditions then read the resulting tags, and slots read the durability. The
 * matching test at the end stands alone and uses neither table.
 */
#include "items/ItemData.h"

#include "core/Json.h"
#include "core/Times.h"
#include "gamedata/Prototypes.h"
#include "gamedata/Tags.h"
#include "items/BipartiteMatching.h"
#include "items/ItemEvaluator.h"
#include "items/ItemSlot.h"
#include "items/ItemUtil.h"
#include "messages/items/Item.h"
#include "tests/support/TestApp.h"

namespace {

using Logic::Item::DurabilityState;
using Logic::Item::ItemData;
using Logic::Item::ItemDataList;
using Logic::Item::OrTagFilter;
using Logic::Item::Util;

// The gauge has a single node, so its value stays the same however much time passes. It runs up to
// 100, which lets the values be read as percent.
GaugePtr Steady(float value) {
    return std::make_shared<const Gauge>(100.0f, 0.0f, Gauge::Nodes{{0, value}});
}

class Items : public testing::Test {
protected:
    Items() {
        // The grades differ on purpose: "rare" with 3 has to come ahead of "axe" with 1. "wood"
        // exists as a tag but is on no item here unless a test puts it there.
        Yaml::TagYaml::Initialize(std::make_shared<Yaml::TagYaml>(Utils::Json::Read<Yaml::TagYaml>(R"({
            "axe": {"name": {"도끼": null}, "visible": true, "visible_level": true, "grade": 1},
            "rare": {"name": {"귀한 것": null}, "visible": true, "grade": 3},
            "wood": {"name": {"나무": null}, "grade": 1}})")));
        // Both kinds cover the levels 1 to 9 only, so level 10 finds no entry.
        Yaml::PrototypeYaml::Initialize(
            std::make_shared<Yaml::PrototypeYaml>(Utils::Json::Read<Yaml::PrototypeYaml>(R"({
            "hatchet": [{"min_level": 1, "max_level": 9, "name": {"손도끼": null}, "icon": "axe", "dyeables": [0, 1],
                         "category": "weapon/tool"}],
            "berry": [{"min_level": 1, "max_level": 9, "name": {"딸기": null}, "icon": "berry", "category": "food"}]
        })")));
    }

    // The tag "lost" is missing from the tag table, to see what becomes of unknown tags.
    static ItemData Axe(int level = 1) {
        return ItemData(
            {.Id = "a", .Prototype = "hatchet", .Level = level, .Tags = {{"axe", 2}, {"lost", 1}, {"rare", 1}}});
    }

    TestApp app;
};

TEST_F(Items, TakeWhatTheServerLeavesOutFromTheirKind) {
    const ItemData axe = Axe();
    EXPECT_EQ(axe.Icon, "axe");
    EXPECT_EQ(axe.PrototypeName, "손도끼");
    EXPECT_TRUE(axe.Tradable());
    // Three tags go in and "lost" drops out.
    ASSERT_EQ(axe.Tags.size(), 2u) << "unknown tags are passed over";
    EXPECT_EQ(axe.Tags[0].Id, "rare");

    // Without an entry for its level the item still gets built, with a question mark for an icon
    // and no right to be traded.
    const ItemData beyondItsLevels = Axe(10);
    EXPECT_EQ(beyondItsLevels.Icon, "icon_question");
    EXPECT_FALSE(beyondItsLevels.Tradable());
}

TEST_F(Items, CanBeDyedWhereTheyHaveAColour) {
    // The kind lists two dyeable channels, but a channel also needs a colour on the item itself.
    // Only the red one has it here, and the plain axe has none.
    const ItemData oneColour({.Id = "a", .Prototype = "hatchet", .Level = 1, .ColorR = "FF0000"});
    EXPECT_TRUE(oneColour.IsDyeable(Shared::Item::ColorChannel::ColorR));
    EXPECT_FALSE(oneColour.IsDyeable(Shared::Item::ColorChannel::ColorG));
    EXPECT_FALSE(Axe().IsDyeable());
}

TEST_F(Items, TakeRoomByTheirSize) {
    // The box has at least as many cells as the size: 5 takes 3 by 2, 7 takes 2 by 4 and 16 takes
    // 3 by 6. Size 0 still takes one cell. The id alone decides which way an uneven box lies, so
    // "a" and "b" of size 5 differ, yet an item keeps its shape whenever it is built again.
    const struct {
        int Size;
        const char* Id;
        int Width, Height;
    } cases[] = {{0, "a", 1, 1}, {2, "a", 2, 1}, {2, "b", 1, 2},  {4, "a", 2, 2},  {5, "a", 3, 2}, {5, "b", 2, 3},
                 {7, "a", 2, 4}, {9, "a", 3, 3}, {16, "a", 3, 6}, {5, "ab", 3, 2}, {5, "aa", 2, 3}};
    for (const auto& [size, id, width, height] : cases) {
        const ItemData item({.Id = id, .Size = size});
        EXPECT_EQ(std::pair(item.Width, item.Height), std::pair(width, height)) << size << ' ' << id;
    }
}

TEST_F(Items, KeepWhatIsInsideUntilTheServerTellsOfIt) {
    Messages::Item record{.Id = "bag"};
    record.Ext = Messages::Container{3, {{.Id = "a", .Tags = {{"axe", 2}}}}};
    ItemData bag(record);
    // The bag has no tag of its own; the answer comes from the axe inside it.
    EXPECT_TRUE(bag.HasTag("axe"));
    // The number is the least level that will do: the axe tag has 2, so 2 is met and 3 is not.
    EXPECT_TRUE(bag.HasTag(OrTagFilter("axe", 2), false));
    EXPECT_FALSE(bag.HasTag(OrTagFilter("axe", 3), false));
    // A record without Ext says nothing about the contents, so the old ones stay. Only a container
    // that is sent empty clears them.
    bag.Set({.Id = "bag"});
    EXPECT_EQ(bag.ContentCount(), 1);
    record.Ext = Messages::Container{};
    bag.Set(record);
    EXPECT_EQ(bag.ContentCount(), 0);
}

TEST_F(Items, WearOut) {
    // The warning starts just below 20 of 100.
    const std::pair<float, DurabilityState> cases[] = {
        {20, DurabilityState::Good}, {19, DurabilityState::Warning}, {0, DurabilityState::Destroyed}};
    for (const auto& [durability, expected] : cases) {
        const ItemData item({.Id = "a", .Durability = Steady(durability)});
        DurabilityState state;
        float period;
        EXPECT_TRUE(item.GetDurabilityState(state, period));
        EXPECT_EQ(state, expected) << durability;
        // A destroyed item is refused even by a slot that asks for nothing, while a worn one still
        // fits.
        EXPECT_EQ(Logic::Item::ItemSlot().IsSuitableItem(item, false), durability > 0);
    }
    DurabilityState state;
    float period;
    // An item without a durability gauge has no state, and the return value is the only thing to
    // read then.
    EXPECT_FALSE(Axe().GetDurabilityState(state, period));
}

TEST_F(Items, MeetConditionsWrittenAsText) {
    const ItemData axe = Axe();
    // The item has the tags axe and rare but not wood. "!wood | axe & wood" holds because axe &
    // wood is taken together first; read from left to right it would fail. Spaces around the signs
    // do no harm, but one at the end of the text does. The last rows are malformed texts, which
    // still give an answer instead of throwing.
    const std::pair<const char*, bool> cases[] = {{"", true},
                                                  {"axe", true},
                                                  {"axe ", false},
                                                  {"!axe", false},
                                                  {"!wood", true},
                                                  {"wood | axe", true},
                                                  {"wood & axe", false},
                                                  {"axe & !wood", true},
                                                  {"axe&!(wood|rare)", false},
                                                  {"!wood | axe & wood", true},
                                                  {"axe&&rare", false},
                                                  {"axe|(rare", false},
                                                  {"!axe|(rare", true},
                                                  {"axe|", true}};
    for (const auto& [text, isMet] : cases)
        EXPECT_EQ(Logic::Item::TagEvaluator(text).Evaluate(&axe), isMet) << text;
    // No item fails even the empty condition, which the axe meets.
    EXPECT_FALSE(Logic::Item::TagEvaluator("").Evaluate(nullptr));
}

TEST_F(Items, AreSortedWithToolsLastAndWornOnesBehindThem) {
    const auto item = [](const char* id, const char* prototype, int level) {
        return std::make_shared<ItemData>(Messages::Item{.Id = id, .Prototype = prototype, .Level = level});
    };
    ItemDataList list{item("worn", "berry", 1), item("axe2", "hatchet", 2), item("axe1", "hatchet", 1),
                      item("berry", "berry", 5)};
    // This has to happen before the sorting, while the first place still holds "worn".
    list[0]->IsEquipments = true;
    Util::SortItems(list, Util::SortOption::Default, false);
    EXPECT_EQ(Util::ItemsToIds(list), (std::vector<std::string>{"berry", "axe1", "axe2", "worn"}));
    // By falling level the list goes 5, 2, 1, 1, and being worn no longer sends an item to the
    // end. The tie at level 1 is not left to the previous order, in which axe1 stood ahead of
    // worn.
    Util::SortItems(list, Util::SortOption::Level, true);
    EXPECT_EQ(Util::ItemsToIds(list), (std::vector<std::string>{"berry", "axe2", "worn", "axe1"}));
}

TEST_F(Items, AreAskedForByName) {
    // The axe tag is marked visible_level and shows its 2 after a no-break space, while wood gives
    // only its name. The order of the names is not the order they were given in.
    EXPECT_EQ(OrTagFilter(std::vector<OrTagFilter::Tag>{{"wood", 1}, {"axe", 2}}).GetName(), "도끼 Lv.\u00a02, 나무");
    EXPECT_EQ(OrTagFilter(engine::OrderedMap<std::string, int>{{"bare_hands", 1}}).Count(), 0);
    EXPECT_EQ(OrTagFilter(), OrTagFilter(std::vector<OrTagFilter::Tag>{}));
    EXPECT_NE(OrTagFilter("axe", 1), OrTagFilter("axe", 2));
    EXPECT_EQ(Util::LocalizedDurability(12.34f, 100), "12.3/100");
    // Nothing left is shown in colour markup, and whole numbers get no decimal.
    EXPECT_EQ(Util::LocalizedDurability(0, 100), "[A13A2B]0[-]/100");
}

TEST(BipartiteMatching, GivesEachUnitAThingOfItsOwn) {
    // Links lists the values each key may take and Values the one it ends up with, or -1. In the
    // first row key 0 takes 0, then key 1 wants 0 too and key 0 moves over to 1, which gives {1,
    // 0}. With three keys for two values the last one gets nothing.
    const struct {
        std::vector<std::vector<int>> Links;
        std::vector<int> Values;
    } cases[] = {{{{0, 1}, {0, 1}}, {1, 0}},
                 {{{0}, {0, 1}}, {0, 1}},
                 {{{0, 1}, {0}}, {1, 0}},
                 {{{0, 1}, {0, 1}, {0, 1}}, {1, 0, -1}},
                 {{{0, 1, 2}, {0, 1, 2}, {0, 1, 2}}, {2, 1, 0}},
                 {{{}, {0}}, {-1, 0}}};
    Utils::BipartiteMatching matching;
    for (const auto& [links, values] : cases) {
        // One object serves all rows, so links left from the row before would spoil the next.
        matching.Reset();
        for (int key = 0; key < static_cast<int>(links.size()); ++key)
            for (const int value : links[static_cast<std::size_t>(key)])
                matching.SetLink(key, value);
        const int matched = static_cast<int>(values.size() - static_cast<std::size_t>(std::ranges::count(values, -1)));
        EXPECT_EQ(matching.Match(), matched);
        // A second call without new links must report the same number and leave the pairs as they
        // are.
        EXPECT_EQ(matching.Match(), matched) << "asked again";
        for (int key = 0; key < static_cast<int>(values.size()); ++key)
            EXPECT_EQ(matching.GetLink(key), values[static_cast<std::size_t>(key)]) << key << " of " << links.size();
    }
    // A key that was never linked, even a negative one, is answered with -1.
    EXPECT_EQ(matching.GetLink(-1), -1);
}
}
