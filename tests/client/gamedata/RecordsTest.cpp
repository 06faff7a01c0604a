/*
 * Reads design data from short JSON texts and checks the records that come out, along with the
 * lookups built on them. Some tests read a record on its own, while others install it as the
 * shared table of its type and go through the static getters. An installed table stays until
 * another replaces it, even across tests, so a test that needs certain rows installs them first.
 * The last test covers the error texts for documents that can't be read.
 */
#include "core/Json.h"
#include "engine/types/Json.h"
#include "gamedata/Animals.h"
#include "gamedata/Commodities.h"
#include "gamedata/Constants.h"
#include "gamedata/Costs.h"
#include "gamedata/Factions.h"
#include "gamedata/Memos.h"
#include "gamedata/Prototypes.h"
#include "gamedata/Regions.h"
#include "gamedata/Social.h"
#include "gamedata/StatusEffects.h"
#include "gamedata/Survival.h"
#include "gamedata/Vouchers.h"
#include "messages/entities/StatusEffects.h"

namespace {

using namespace Yaml;
using Shared::Region::Biome;

// Fills a new record by its type's Reflection without touching the shared table. Malformed data
// leaves as an engine::JsonError.
template <class T>
std::shared_ptr<T> Read(std::string_view text) {
    auto record = std::make_shared<T>();
    engine::ReadJson(T::Reflection, engine::JsonDocument(text).Root(), record.get());
    return record;
}

// Replaces the whole shared table of T; rows of the former one are not merged in.
template <class T>
void Install(std::string_view text) {
    T::Initialize(Read<T>(text));
}

TEST(Tables, KeepARowReadableAfterTheDataIsLoadedAnew) {
    // This holds only if nothing earlier in the process has left a row 101 behind.
    EXPECT_EQ(AnimalYaml::Get(101), nullptr);
    Install<AnimalYaml>(R"({"101": {"name": "Triceratops", "model_path": "triceratops_elite"}})");
    const auto kept = AnimalYaml::Get(101);
    Install<AnimalYaml>("{}");
    // The row was fetched before its table was replaced, and has to outlive it. The getter already
    // sees the new, empty table, and GetName falls back to the id as text.
    EXPECT_EQ(kept->Name, "Triceratops");
    EXPECT_EQ(AnimalYaml::Get(101), nullptr);
    EXPECT_EQ(AnimalYaml::GetName(101), "101");
}

TEST(Tables, FindTheRowForALevel) {
    Install<PrototypeYaml>(R"({"axe": [{"min_level": 1, "max_level": 10, "name": "stone"},
                                       {"min_level": 10, "max_level": 20, "name": "iron", "dyeables": [0, 2, 7]}],
                               "none": []})");
    // Both bounds are inclusive, so level 10 fits both rows and the earlier one wins; 11 fits only
    // the second.
    EXPECT_EQ(PrototypeYaml::GetItemPrototype("axe", 10)->Name, "stone");
    EXPECT_EQ(PrototypeYaml::GetItemPrototype("axe", 11)->Dyeables[2], static_cast<Shared::Item::ColorChannel>(7));
    // No row is found above the last range, in an empty list or for an unknown id, and each gives
    // null.
    for (const auto& [id, level] : {std::pair("axe", 21), {"none", 1}, {"saw", 1}})
        EXPECT_EQ(PrototypeYaml::GetItemPrototype(id, level), nullptr) << id << level;
}

TEST(Regions, OpenAboveTheLevelOfThoseBelow) {
    Install<RegionTemplateDict>(R"({"e": {"level": 10, "active": true}, "a": {"level": 1, "active": true, "Id": "x"},
                                    "d": {"level": 5, "active": true}, "c": {"level": 3, "AvailableLevel": 30},
                                    "b": {"level": 1, "active": true}})");
    // An active region opens one level above the next lower level among active regions. For d at 5
    // that is 1 + 1 = 2, because c at 3 is inactive and doesn't count; for e at 10 it is 5 + 1 =
    // 6. The lowest, a and b, open at 1, and c keeps the 30 from its text.
    for (const auto& [id, level] : {std::pair("a", 1), {"b", 1}, {"c", 30}, {"d", 2}, {"e", 6}})
        EXPECT_EQ(RegionTemplateDict::Get(id)->AvailableLevel, level) << id;
    // The key of the row wins over an Id written inside it.
    EXPECT_EQ(RegionTemplateDict::Get("a")->Id, "a");
}

TEST(Regions, HaveTheirFirstLandForTheirMajorBiome) {
    Install<RegionTemplateDict>(
        R"({"mixed": {"biome_effects": {"volcanic": ["very_hot", "?"], "tundra": [], "desert": []}},
                                    "sea": {"biome_effects": {"warm_ocean": []}}, "empty": {}})");
    // Volcanic is written first and also comes first in GetRegionBiomes(), yet tundra is the major
    // biome. A region with only warm ocean, or with no effects, has none and gives Invalid.
    EXPECT_EQ(RegionTemplateDict::Get("mixed")->MajorBiome(), Biome::Tundra);
    EXPECT_EQ(RegionTemplateDict::Get("sea")->MajorBiome(), Biome::Invalid);
    EXPECT_EQ(RegionTemplateDict::Get("empty")->MajorBiome(), Biome::Invalid);
    const auto& volcano = RegionTemplateDict::Get("mixed")->GetRegionBiomes()[0];
    EXPECT_EQ(volcano.Biome, Biome::Volcanic);
    // An unknown category such as "?" is read as Default instead of failing the document.
    EXPECT_THAT(volcano.Categories, testing::ElementsAre(Shared::Survival::FatigueCategory::VeryHot,
                                                         Shared::Survival::FatigueCategory::Default));
}

TEST(Factions, TalkInTheOrderOfFriendship) {
    using Shared::Faction::Messenger;
    Install<TalksYaml>(R"({"4": [{"friendship_point": 30}, {"friendship_point": 10, "talks":
                          [{"messenger": 1, "target": null, "message": "a"}, {"target": 0, "message": "b"}]}]})");
    Install<MessengersYaml>("{}");
    const auto talks = TalksYaml::Get(Shared::Faction::FactionType::Lama);
    // The rows are sorted while reading: 10 is written after 30 but comes first.
    EXPECT_EQ((*talks)[0].FriendshipPoint, 10);
    // A null target stays empty, which differs from 0, the player.
    EXPECT_EQ((*talks)[0].List[0].Target, std::nullopt);
    EXPECT_EQ((*talks)[0].List[1].Target, Messenger::Player);
    EXPECT_EQ(MessengersYaml::Get(Messenger::Liu)->Name, "") << "an unknown one has no name";
}

TEST(Costs, AreNumbersOrFormulas) {
    const auto costs = Read<CostsYaml>(R"({"balloon_ticket": {"amount": 500, "currency": 1},
        "artifact_rename": {"amount": "150"}, "clan_warphole_visit": {"amount": "left_time / 60"},
        "estate": {"extending_cost": {"0": "size * 10.5"}}, "cargo": {}
})");
    // A plain number is the amount whatever the parameters are. A text counts only when parameters
    // are passed, even an empty set, so "150" gives 0 without them and 150 with {}.
    EXPECT_EQ(costs->BalloonTicket.GetAmount(), 500);
    EXPECT_EQ(costs->BalloonTicket.GetAmount({{"left_time", 1}}), 500);
    EXPECT_EQ(costs->ArtifactRename.GetAmount(), 0) << "a text is a formula";
    EXPECT_EQ(costs->ArtifactRename.GetAmount({}), 150);
    // Results are cut to whole numbers: 150 / 60 is 2.5 and gives 2, and 3 * 10.5 is 31.5 and
    // gives 31.
    EXPECT_EQ(costs->ClanWarpholeVisit.GetAmount({{"left_time", 150.0}}), 2);
    EXPECT_EQ(costs->Estate.GetExtendingCost(Shared::Estate::OwnerType::Player, 3), 31);
    // An owner without a formula pays nothing, and neither does a cargo without costs.
    EXPECT_EQ(costs->Estate.GetExtendingCost(Shared::Estate::OwnerType::System, 3), 0);
    EXPECT_EQ(costs->Cargo.GetImmediateReceivingCost(60), 0);
    EXPECT_THROW(Read<CostsYaml>(R"({"balloon_ticket": {"amount": [1]}})"), engine::JsonError);
}

TEST(StatusEffects, GrowWithTheirLevel) {
    Install<StatusEffectTemplateYaml>(R"({"warm": [{"min_level": 1, "max_level": 5, "effects":
        [{"type": 2, "key": "cold", "value": "level * -0.5"}, {"type": 7, "key": "dry", "value": 3}, {"type": 1}]}]})");
    // The level is used twice: first to pick the row, where the upper bound 5 still belongs, then
    // as the parameter of its formulas, where 5 * -0.5 is -2.5. An effect without a value counts
    // as 0.
    const auto effects = StatusEffectTemplateYaml::GetStatusEffectTemplate("warm", 5)->GetEffects(5);
    EXPECT_EQ(effects[0].Key, "cold");
    EXPECT_EQ(effects[0].Value, -2.5f);
    EXPECT_EQ(effects[1].Value, 3);
    EXPECT_EQ(effects[2].Value, 0);
}

TEST(Records, ReadWhatIsWrittenInWaysOfItsOwn) {
    const auto voucher = Read<Voucher>(R"({"name": "풍선", "icon": "ticket", "icon_colors": ["FF0000", "00FF00"]})");
    // Only the first colour is used, and white stands in when there is none. An unknown voucher is
    // still an object that can be asked for its text, but it isn't valid.
    EXPECT_EQ(voucher->GetIconText(), "[FF0000][icon=ticket][-]");
    EXPECT_EQ(Vouchers::Get("unknown")->GetIconText(), "[FFFFFF][icon=][-]");
    EXPECT_FALSE(Vouchers::Get("unknown")->IsValid());

    const auto pushes = Read<PushCategoryYml>(
        R"({"push_categories": [{"category_name": "a", "policies": [{"policy_name": "b", "policy": 35, "local": true}]}]})");
    EXPECT_EQ(pushes->PushCategories[0].Policies[0].GetId(), "8");

    const auto memos = Read<MemosYaml>(R"({"memos": {"1": {"5": {"name": "a", "content": "b"}}}})");
    EXPECT_EQ(memos->GetSubMemoFromType(MemoType::Faction)->At(5).content, "b");
    // A type without a section in the document gives null, so callers have to check before they
    // look up an entry.
    EXPECT_EQ(memos->GetSubMemoFromType(MemoType::Fiction), nullptr);

    Install<FatigueCategoryYaml>(R"({"2": {"name": "더위"}})");
    // The snake case name follows from the key of the row, not from its translated name.
    EXPECT_EQ(FatigueCategoryYaml::Get(Shared::Survival::FatigueCategory::VeryHot)->GetSnakeCase(), "very_hot");

    const auto shop =
        Read<Commodities>(R"({"posted_commodities": {"a": {"contents": {"items": [1]}, "ui_category": 3}}})");
    EXPECT_EQ(shop->PostedCommodities.At("a").Category, Shared::Purchaser::UICategory::Pet);
    EXPECT_TRUE(shop->PostedCommodities.At("a").Contents);
    EXPECT_FALSE(shop->PostedCommodities.At("a").DailyContents);
}

TEST(Records, RefuseDocumentsThatLackSomething) {
    // Returns "none" when nothing is thrown, so a document accepted by mistake shows up as a
    // difference in the text. Other exceptions pass through and fail the test.
    const auto errorOf = [](auto read) -> std::string {
        try {
            read();
            return "none";
        } catch (const engine::JsonError& error) {
            return error.what();
        }
    };
    // Reading stops at the first property it misses, although Constants needs many more. The path
    // to the faulty object stands in front, joined by dots, and is left out at the root.
    EXPECT_EQ(errorOf([] { Read<Constants>(R"({"newbie_level": 5})"); }),
              "Required property 'dash' not found in JSON.");
    EXPECT_EQ(errorOf([] { Read<Constants>(R"({"newbie_level": 5, "dash": {}})"); }),
              "dash: Required property 'stamina' not found in JSON.");
    EXPECT_EQ(errorOf([] { Read<Vouchers>(R"({"a": {"icon": "b"}})"); }),
              "a: Required property 'name' not found in JSON.");
    EXPECT_EQ(errorOf([] { Read<Commodities>(R"({"test_commodities": {"a": {"contents": null}}})"); }),
              "test_commodities.a.contents: expected an object or a list");
}
}
