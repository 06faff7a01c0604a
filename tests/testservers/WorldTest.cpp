/*
 * Checks that the documents of the test server fit the client and each other. Most tests work on
 * the files alone: Read parses a document once and keeps it, Collect follows a path through it and
 * returns a set of texts, and the test compares that set with ids, pictures, names or formulas
 * found elsewhere. The PlayedWorld tests instead let the client load the same data from a Gateway
 * over HTTP, with both sides taking turns on the test's thread. The last two tests ask World
 * directly for a typed document and for a translated text.
 */
#include "testservers/World.h"

#include <chrono>
#include <ctime>
#include <fstream>
#include <map>
#include <set>
#include <thread>

#include <rapidjson/document.h>
#include <rapidjson/istreamwrapper.h>

#include "core/DateTimeOffset.h"
#include "engine/files/WholeFile.h"
#include "engine/http/CurlClient.h"
#include "engine/text/Concat.h"
#include "engine/types/Json.h"
#include "engine/types/Type.h"
#include "gamedata/Accessories.h"
#include "gamedata/Actions.h"
#include "gamedata/Animals.h"
#include "gamedata/Artifacts.h"
#include "gamedata/Blueprints.h"
#include "gamedata/Clans.h"
#include "gamedata/Commodities.h"
#include "gamedata/Constants.h"
#include "gamedata/Costs.h"
#include "gamedata/Factions.h"
#include "gamedata/Guide.h"
#include "gamedata/Loader.h"
#include "gamedata/Memos.h"
#include "gamedata/Naturals.h"
#include "gamedata/Players.h"
#include "gamedata/Prototypes.h"
#include "gamedata/Quests.h"
#include "gamedata/Recipes.h"
#include "gamedata/Regions.h"
#include "gamedata/Skills.h"
#include "gamedata/Social.h"
#include "gamedata/Sources.h"
#include "gamedata/StatusEffects.h"
#include "gamedata/Survival.h"
#include "gamedata/Tags.h"
#include "gamedata/Vouchers.h"
#include "start/GameManager.h"
#include "tests/support/TestApp.h"
#include "testservers/Gateway.h"
#include "text/LocalizeSystem.h"
#include "text/T.h"

using engine::Concat;
using L10N::T;
using rapidjson::Value;
using testing::IsEmpty;
using testing::Not;
using TestServers::Gateway;
using Yaml::Util::Loader;

namespace {

// What a document holds that the client passes over, such as misspelt members.
template <class Record>
std::vector<std::string> UnknownMembers(const Value& json) {
    std::vector<std::string> unknown;
    // The record is filled only to be thrown away; what counts is the list that ReadJson gathers
    // on the side.
    Record record;
    engine::ReadJson(Record::Reflection, json, &record, {.Unknown = &unknown});
    return unknown;
}

// Instantiating the template for each record type gives functions of one signature, so documents
// of different types fit into one table. The tests for icons and for translated texts walk the
// same table and use only the addresses, so a new row here widens those checks as well.
const std::pair<const char*, std::vector<std::string> (*)(const Value&)> Documents[] = {
    {"/assets/accessories", UnknownMembers<Yaml::Accessories>},
    {"/assets/action/action_policies", UnknownMembers<Yaml::ActionPolicyList>},
    {"/assets/advice_categories", UnknownMembers<Yaml::AdviceCategoriesYaml>},
    {"/assets/advices", UnknownMembers<Yaml::AdviceYaml>},
    {"/assets/building/artifact_effects", UnknownMembers<Yaml::ArtifactEffectDict>},
    {"/assets/building/artifact_models", UnknownMembers<Yaml::ArtifactModelDict>},
    {"/assets/building/blueprints", UnknownMembers<Yaml::BlueprintDict>},
    {"/assets/cash", UnknownMembers<Yaml::CashYaml>},
    {"/assets/clan", UnknownMembers<Yaml::ClanYaml>},
    {"/assets/constants", UnknownMembers<Yaml::Constants>},
    {"/assets/costs", UnknownMembers<Yaml::CostsYaml>},
    {"/assets/emotions", UnknownMembers<Yaml::Emotions>},
    {"/assets/entity_types/players", UnknownMembers<Yaml::PlayerEntityContainer>},
    {"/assets/faction_messenger_jobs", UnknownMembers<Yaml::MessengersYaml>},
    {"/assets/faction_talks", UnknownMembers<Yaml::TalksYaml>},
    {"/assets/factions", UnknownMembers<Yaml::Factions>},
    {"/assets/item/collectible_names", UnknownMembers<Yaml::CollectibleYaml>},
    {"/assets/item/generator_client_data", UnknownMembers<Yaml::GeneratorYaml>},
    {"/assets/item/prototype_data", UnknownMembers<Yaml::PrototypeYaml>},
    {"/assets/item/recipes", UnknownMembers<Yaml::RecipeDict>},
    {"/assets/memos", UnknownMembers<Yaml::MemosYaml>},
    {"/assets/performance_visible_infos", UnknownMembers<Yaml::PerformanceVisibleInfoDict>},
    {"/assets/player/jobs", UnknownMembers<Yaml::JobsYaml>},
    {"/assets/player/player_action_set", UnknownMembers<Yaml::ActionSetYaml>},
    {"/assets/purchaser/commodities", UnknownMembers<Yaml::Commodities>},
    {"/assets/purchaser/vouchers", UnknownMembers<Yaml::Vouchers>},
    {"/assets/push_categories", UnknownMembers<Yaml::PushCategoryYml>},
    {"/assets/quests/quests_for_client", UnknownMembers<Yaml::QuestsYml>},
    {"/assets/region_templates", UnknownMembers<Yaml::RegionTemplateDict>},
    {"/assets/research", UnknownMembers<Yaml::ResearchYaml>},
    {"/assets/skill/categories", UnknownMembers<Yaml::SkillCategoryYaml>},
    {"/assets/skill/modifiers", UnknownMembers<Yaml::SkillModifierYaml>},
    {"/assets/skill/rewards", UnknownMembers<Yaml::RewardYaml>},
    {"/assets/skill/skills", UnknownMembers<Yaml::SkillYaml>},
    {"/assets/statistics/player", UnknownMembers<Yaml::PlayerStatistics>},
    {"/assets/survival/date_time", UnknownMembers<Yaml::DateTimeYaml>},
    {"/assets/survival/fatigue_categories", UnknownMembers<Yaml::FatigueCategoryYaml>},
    {"/assets/survival/status_effects", UnknownMembers<Yaml::StatusEffectTemplateYaml>},
    {"/assets/tags", UnknownMembers<Yaml::TagYaml>},
    {"/assets/timeline_messages", UnknownMembers<Yaml::TimelineMessagesYaml>},
    {"/assets/titles", UnknownMembers<Yaml::TitleYaml>},
    {"/entity_types?category=animal", UnknownMembers<Yaml::AnimalYaml>},
    {"/entity_types?category=artifact", UnknownMembers<Yaml::ArtifactPrototypeDict>},
    {"/entity_types?category=natural", UnknownMembers<Yaml::NaturalDict>},
};

// Parses a document at its first use and keeps it until the program ends. A map does not move its
// elements when it grows, so the returned reference stays valid while further documents are read.
// A missing file fails the expectation but is kept as an empty object, which lets the calling test
// run on and report what else it finds.
const Value& Read(std::string_view address) {
    // The transparent comparison lets find take the string_view as it is, without building a
    // string for each lookup.
    static std::map<std::string, engine::JsonDocument, std::less<>> read;
    const auto found = read.find(address);
    if (found != read.end())
        return found->second.Root();
    const std::optional<std::string> text = engine::ReadFile(TestServers::World::FileOf(address));
    EXPECT_TRUE(text) << "there is no document " << address;
    return read.emplace(address, engine::JsonDocument(text.value_or("{}"))).first->second.Root();
}

// The texts and numbers that a path leads to: "*.slots.*.required_tags.@", where * is any member and @ its name.
void Collect(const Value& json, std::string_view path, std::set<std::string>& found) {
    // At the end of the path only strings and whole numbers that fit an int are taken, numbers as
    // their decimal text: 12 becomes "12". Objects, arrays, booleans and fractions are passed over
    // without complaint, so a path that stops one step too early finds nothing.
    if (path.empty()) {
        if (json.IsString())
            found.insert(json.GetString());
        else if (json.IsInt())
            found.insert(Concat(json.GetInt()));
        return;
    }
    // Cuts off the first step: "*.slots.@" gives "*" and "slots.@". For the last step, "@", there
    // is no dot and the step is the whole path; size + 1 would then be 2 in a path of length 1,
    // where substr throws, so min holds it at 1 and the rest is empty.
    const std::string_view step = path.substr(0, path.find('.'));
    const std::string_view rest = path.substr(std::min(step.size() + 1, path.size()));
    // Elements of an array are reached by "*" alone. A member name or "@" applied to an array
    // finds nothing, because the check for an object below ends the search.
    if (json.IsArray() && step == "*")
        for (const Value& element : json.GetArray())
            Collect(element, rest, found);
    if (!json.IsObject())
        return;
    for (const auto& [name, value] : json.GetObject()) {
        // "@" takes the name and does not look into the value, so it belongs at the end of a path;
        // steps after it would have no effect.
        if (step == "@")
            found.insert(name.GetString());
        else if (step == "*" || step == name.GetString())
            Collect(value, rest, found);
    }
}
// Starts from an empty set, so an id that is used many times is checked and reported once per
// path.
std::set<std::string> Collect(std::string_view address, std::string_view path) {
    std::set<std::string> found;
    Collect(Read(address), path, found);
    return found;
}

// The message ids of all texts below: members with names in Korean.
void CollectTexts(const Value& json, std::set<std::string>& found) {
    // Array elements have no names of their own, but objects among them may, so the search goes
    // through them.
    if (json.IsArray())
        for (const Value& element : json.GetArray())
            CollectTexts(element, found);
    if (!json.IsObject())
        return;
    for (const auto& [name, value] : json.GetObject()) {
        const std::string text = name.GetString();
        // In UTF-8 each byte of a character beyond ASCII is 0x80 or higher, so one such byte marks
        // the name as a text. The cast is needed where char is signed: a byte such as 0xEB would
        // be negative there and the comparison would never hold.
        if (std::any_of(text.begin(), text.end(), [](char c) { return static_cast<unsigned char>(c) >= 0x80; }))
            found.insert(text);
        // Goes on below a name that was itself a text, since further texts can be nested under it.
        CollectTexts(value, found);
    }
}
}

// Read stands in an empty object for a missing file, which has no unknown members; in that case it
// is the expectation inside Read that fails the test.
TEST(World, HoldsNothingThatTheClientPassesOver) {
    for (const auto& [address, unknownMembers] : Documents)
        EXPECT_THAT(unknownMembers(Read(address)), IsEmpty()) << address;
}

// Each row of the table names a document, a path to the ids used in it, and the set of ids that
// these may point to. A new kind of reference needs only a new row.
TEST(World, LeadsSomewhereWithEveryReference) {
    // In these documents the names of the top members serve as ids, so "@" lists what a document
    // defines. Where the ids lie deeper or in a field, the rows use Collect with a path of their
    // own.
    const auto ids = [](std::string_view address) { return Collect(address, "@"); };
    const std::string tags = "/assets/tags", items = "/assets/item/prototype_data", recipes = "/assets/item/recipes",
                      blueprints = "/assets/building/blueprints", models = "/assets/building/artifact_models",
                      collectibles = "/assets/item/collectible_names", modifiers = "/assets/skill/modifiers",
                      generators = "/assets/item/generator_client_data", rewards = "/assets/skill/rewards",
                      actions = "/assets/player/player_action_set", policies = "/assets/action/action_policies",
                      titles = "/assets/titles", advices = "/assets/advices", shop = "/assets/purchaser/commodities",
                      animals = "/entity_types?category=animal", artifacts = "/entity_types?category=artifact",
                      naturals = "/entity_types?category=natural", constants = "/assets/constants",
                      players = "/assets/entity_types/players", factions = "/assets/factions", known = "/items";
    std::set<std::string> performances = ids("/assets/performance_visible_infos");
    performances.insert({"tool", "add_on"});  // how a thing looks; the player reads nothing of them
    std::set<std::string> changeable = ids(modifiers);
    changeable.insert({"life", "stamina", "fatigue"});  // the gauges, which design data does not list
    // The target sets are built while the table is, but Read keeps the parsed documents, so
    // repeating ids(tags) does not read the file again. The rows for known and items point at each
    // other, which forces both documents to list exactly the same ids; the other rows check one
    // direction and leave targets that nobody refers to alone.
    const struct {
        std::string Address, Path;
        std::set<std::string> Targets;
    } references[] = {
        {recipes, "*.tool_tags.@", ids(tags)},
        {recipes, "*.workbench_tags.@", ids(tags)},
        {recipes, "*.slots.*.required_tags.@", ids(tags)},
        {recipes, "*.slots.*.required_materials.@", ids(tags)},
        {recipes, "*.slots.*.source_info.*.collectible_id", ids(collectibles)},
        {recipes, "*.slots.*.source_info.*.generator_id", ids(generators)},
        {recipes, "*.slots.*.source_info.*.recipe_id", ids(recipes)},
        {recipes, "*.prototype_id", ids(items)},
        {blueprints, "@", Collect(artifacts, "*.__name__")},
        {blueprints, "*.tool_tags.@", ids(tags)},
        {blueprints, "*.slots.*.required_tags.@", ids(tags)},
        {blueprints, "*.slots.*.required_materials.@", ids(tags)},
        {blueprints, "*.slots.*.source_info.*.collectible_id", ids(collectibles)},
        {blueprints, "*.slots.*.source_info.*.generator_id", ids(generators)},
        {blueprints, "*.slots.*.source_info.*.recipe_id", ids(recipes)},
        {blueprints, "*.slots.*.looks.*.model_key", ids(models)},
        {blueprints, "*.preview", ids(models)},
        {known, "@", ids(items)},
        {items, "@", ids(known)},
        {known, "*.tags.@", ids(tags)},
        {known, "*.performances.@", performances},
        {naturals, "*.collectible_id", ids(collectibles)},
        {constants, "natural_components.@", ids(naturals)},
        {constants, "item.*.*", ids(recipes)},
        {"/assets/skill/skills", "*.*.*.*.rewards.*", ids(rewards)},
        {rewards, "*.recipe_ids.*", ids(recipes)},
        {rewards, "*.blueprint_ids.*", ids(blueprints)},
        {rewards, "*.modifiers.@", ids(modifiers)},
        {rewards, "*.seed_id", ids(items)},
        {rewards, "*.action_sets.*", ids(actions)},
        {rewards, "*.action_policies.@", ids(policies)},
        {rewards, "*.entity_types.*", ids(animals)},
        {players, "player.actions.*", ids(actions)},
        {players, "player.bare_hands.action_policies.*", ids(policies)},
        {titles, "*.modifiers.@", ids(modifiers)},
        {factions, "*.rewards.*.title_id", ids(titles)},
        {"/assets/faction_talks", "@", ids(factions)},
        {"/assets/faction_talks", "*.*.talks.*.messenger", ids("/assets/faction_messenger_jobs")},
        {"/assets/region_templates", "*.factions.*", ids(factions)},
        {"/assets/survival/status_effects", "*.*.effects.*.key", changeable},
        {"/assets/research", "*.effect.status_effect_id", ids("/assets/survival/status_effects")},
        {advices, "*.skills.*.skill_id", Collect("/assets/skill/skills", "*.@")},
        {advices, "*.skills.*.sub_id", Collect("/assets/skill/skills", "*.*.@")},
        {advices, "*.category", Collect("/assets/advice_categories", "categories.*.id")},
        {advices, "*.subcategory", Collect("/assets/advice_categories", "categories.*.subcategories.*.id")},
        {advices, "*.reward_title_id", ids(titles)},
        {advices, "*.reward_items.*.prototype_id", ids(items)},
        {shop, "posted_commodities.*.contents.items.*.prototype_id", ids(items)},
        {shop, "posted_commodities.*.contents.motions.*", Collect("/assets/emotions", "motions.@")},
        {shop, "posted_commodities.*.content_descriptions.*.vehicle_entity_type", ids(animals)},
        {shop, "posted_commodities.*.voucher_id", ids("/assets/purchaser/vouchers")},
        {shop, "promotion_links.*.commodity_id", Collect(shop, "posted_commodities.@")},
        {"/assets/costs", "*.voucher_id", ids("/assets/purchaser/vouchers")},
        {"/terrains/home", "region_template", ids("/assets/region_templates")},
        {"/terrains/home", "indicators.*.EntityType", ids(artifacts)},
        {"/terrains/volcano", "region_template", ids("/assets/region_templates")},
        {"/terrains/volcano", "indicators.*.EntityType", ids(artifacts)},
        {"/islands/home", "garden.*.@", ids(naturals)},
        {"/islands/home", "things.*.entity_type", ids(naturals)},
        {"/islands/volcano", "garden.*.@", ids(naturals)},
        {"/islands/volcano", "things.*.entity_type", ids(naturals)},
    };
    for (const auto& [address, path, targets] : references) {
        const std::set<std::string> ids = Collect(address, path);
        // A path with a misspelt step would collect nothing, and the loop below would then pass
        // without having compared a single id.
        EXPECT_THAT(ids, Not(IsEmpty())) << address << " " << path;
        for (const std::string& id : ids)
            EXPECT_TRUE(targets.contains(id)) << address << " " << path << ": " << id;
    }
}

// Every slot of a recipe or building can be filled with something that exists.
TEST(World, HasAnItemForEveryNeed) {
    // Looks for one item that carries the tag at the wanted level or above: a need of 3 is met by
    // an item with 3 or 5, but not by one with 2. FindMember reads tag.data() up to its
    // terminating zero, so the view has to cover a whole C string, as the one made from GetString
    // below does. Items without the tag are told apart by MemberEnd before their value is touched.
    const auto hasItem = [](std::string_view tag, int level) {
        const auto items = Read("/items").GetObject();
        return std::any_of(items.begin(), items.end(), [&](const auto& item) {
            const auto own = item.value["tags"].FindMember(tag.data());
            return own != item.value["tags"].MemberEnd() && own->value.GetInt() >= level;
        });
    };
    for (const char* address : {"/assets/item/recipes", "/assets/building/blueprints"})
        for (const auto& [id, made] : Read(address).GetObject())
            for (const Value& slot : made["slots"].GetArray())
                for (const char* needs : {"required_tags", "required_materials"}) {
                    // A slot may leave out either list. RapidJSON's operator[] requires the member
                    // to exist, so this has to be asked first; "slots" is read without such a
                    // question and is therefore required in each recipe and blueprint.
                    if (!slot.HasMember(needs))
                        continue;
                    for (const auto& [tag, level] : slot[needs].GetObject())
                        EXPECT_TRUE(hasItem(tag.GetString(), level.GetInt()))
                            << id.GetString() << " " << tag.GetString();
                }
}

// Only whether Evaluate throws is of interest; the results are dropped, and the numbers are there
// just to have something to calculate with. A formula that uses a further variable needs it added
// to this list. Since Collect turns whole numbers into text, a plain 5 in a document is evaluated
// too, as the formula "5".
TEST(World, HasFormulasThatCanBeCalculated) {
    const std::pair<const char*, const char*> formulas[] = {
        {"/assets/costs", "estate.*.*"},
        {"/assets/costs", "cargo.*"},
        {"/assets/costs", "clan_warphole_visit.amount"},
        {"/assets/constants", "repair.repair_requirement_perf"},
        {"/assets/constants", "repair.*.durability_result.failure"},
        {"/assets/survival/status_effects", "*.*.effects.*.value"},
        {"/assets/building/blueprints", "*.slots.*.size_factor"},
    };
    for (const auto& [address, path] : formulas)
        for (const std::string& formula : Collect(address, path))
            EXPECT_NO_THROW(Yaml::Expression(formula).Evaluate({{"size", 4},
                                                                {"x", 2},
                                                                {"y", 3},
                                                                {"level", 10},
                                                                {"left_time", 600},
                                                                {"max_durability", 100},
                                                                {"repair_requirement", 10}}))
                << address << ": " << formula;
}

TEST(World, ShowsPicturesThatArePainted) {
    std::set<std::string> painted;
    // The path is relative, here as for the portraits below, so the tests have to be started from
    // the folder that holds assets.
    std::ifstream list("assets/icons/icons.tsv");
    // Takes the second column. In "a<tab>leaf<tab>b" the tabs stand at 1 and 6, which gives 4
    // characters from position 2: "leaf". Without a second tab, find returns npos and the length
    // becomes huge, which substr cuts to the end of the line. Lines without a tab are skipped.
    for (std::string line; std::getline(list, line);)
        if (const std::size_t name = line.find('\t'); name != std::string::npos)
            painted.insert(line.substr(name + 1, line.find('\t', name + 1) - name - 1));
    std::ifstream atlas("assets/atlases/portraits.json");
    rapidjson::IStreamWrapper input(atlas);
    rapidjson::Document faces;
    faces.ParseStream(input);
    // Portraits are known by their member names in the atlas; where they are placed does not
    // matter here.
    for (const auto& [face, place] : faces["Sprites"].GetObject())
        painted.insert(face.GetString());
    // Documents nest their entries to different depths, so icons are sought one to four levels
    // below the top; a path that does not fit a document simply adds nothing. A picture may be
    // painted under the plain name or with the prefix: "leaf" is satisfied by "leaf" or by
    // "icon_leaf".
    for (const auto& [address, unused] : Documents)
        for (const char* path : {"*.icon", "*.*.icon", "*.*.*.icon", "*.*.*.*.icon", "*.portrait"})
            for (const std::string& icon : Collect(address, path))
                EXPECT_TRUE(painted.contains(icon) || painted.contains("icon_" + icon)) << address << ": " << icon;
}

// Categories and attributes are named by the client's own texts.
TEST(World, HasNamesForItsCategories) {
    // Key is the beginning of a message id, and each name found by Path is appended to it: a
    // recipe category "tools" would need the text "#recipe_category_tools". Recipes and blueprints
    // share one prefix, so a category used by both needs only one text.
    const struct {
        const char *Key, *Address, *Path;
    } names[] = {
        {"#recipe_category_", "/assets/item/recipes", "*.category"},
        {"#recipe_category_", "/assets/item/recipes", "*.subcategory"},
        {"#recipe_category_", "/assets/building/blueprints", "*.category"},
        {"#recipe_category_", "/assets/building/blueprints", "*.subcategory"},
        {"#prototype_category_", "/assets/item/prototype_data", "*.*.category"},
        {"#prototype_sub_category_", "/assets/item/prototype_data", "*.*.sub_categories.*"},
        {"#attribute_", "/assets/performance_visible_infos", "*.@"},
        {"#attribute_value_", "/items", "*.performances.*.attack_type"},
    };
    const TestApp app;
    for (const auto& [key, address, path] : names)
        for (const std::string& name : Collect(address, path))
            EXPECT_TRUE(LocalizeSystem::Has(key + name)) << key << name;
}

// The client itself fetches the texts and the design data over the network.
class PlayedWorld : public testing::Test {
protected:
    // The members are ready before this body runs, so the frame below already uses the CurlClient
    // that the initializer of http has put in place. The address of the gateway is set before a
    // test can start a download.
    PlayedWorld() : manager(GameManager::Create("Manager")) {
        app.Frame();
        GameManager::SetCluster("shore", gateway.Url());
        LocalizeSystem::SetLocale("en_US");
        // Shared by the whole program, so a value left by an earlier test would otherwise carry
        // over into this one.
        Loader::Cached = false;
    }
    ~PlayedWorld() override {
        // Loading is stopped before its HTTP client is taken away. The swap then returns the
        // original client to app and leaves the CurlClient in http, to be destroyed with the
        // fixture's members.
        Loader::Stop();
        std::swap(app.Services.Http, http);
        // The catalog outlives the fixture, so the English one installed by a test has to be
        // replaced for the tests that follow.
        T::InstallCatalog("ko_KR");
    }

    // Gateway and client take turns on this one thread, so a test has to wait by calling this in a
    // loop; a plain sleep would hold up both of them.
    void Frame() {
        gateway.Poll();
        app.Frame();
        std::this_thread::sleep_for(std::chrono::milliseconds(1));  // answers come in real time
    }
    // Starts a load and runs frames until it has ended, either way. The loop reads LoadState at
    // once, so it counts on Loader::Load having set it to Loading by the time it returns. It can
    // be called repeatedly in one test, also after a failure.
    Loader::State Load() {
        Loader::Load(manager);
        while (Loader::LoadState == Loader::State::Loading)
            Frame();
        return Loader::LoadState;
    }

    // Declared first because Create, which initializes manager, and the exchange below need a
    // running app. Members are destroyed in reverse order, so app also goes last.
    TestApp app;
    Gateway gateway;
    GameManager& manager;

private:
    // Has to stand before http: the CurlClient is constructed with this path, and in the reverse
    // order of destruction it is gone before the folder is removed.
    TemporaryFolder cache;
    // Puts a client for real requests into app and keeps the one that was there, which the
    // destructor gives back.
    std::unique_ptr<engine::HttpClient> http =
        std::exchange(app.Services.Http, std::make_unique<engine::CurlClient>(cache.Path));
};

TEST_F(PlayedWorld, SpeaksThePlayersLanguage) {
    // The texts are fetched to the end before the design data, so that the names below can be
    // expected in English. DownloadL10NState must already be Downloading when StartRoutine
    // returns, or the loop would end at once.
    manager.StartRoutine(LocalizeSystem::LoadI18N());
    while (LocalizeSystem::DownloadL10NState == LocalizeSystem::DownloadState::Downloading)
        Frame();
    ASSERT_EQ(Load(), Loader::State::Succees);
    EXPECT_EQ(Yaml::PrototypeYaml::GetItemPrototype("stone_axe", 25)->Name, "Polished stone axe");
    EXPECT_EQ(Yaml::RecipeDict::Get("assembled_axe_one_01")->name, "Stone axe");
    EXPECT_EQ(Yaml::RegionTemplateDict::Get("volcano")->AvailableLevel, 11);

    std::set<std::string> texts;
    // The message ids come straight from the documents, not from what the client has loaded, and
    // are then looked up in the catalog that it downloaded.
    for (const auto& [address, unused] : Documents)
        CollectTexts(Read(address), texts);
    // Guards the loop below, which would pass without checking anything if CollectTexts found no
    // texts.
    EXPECT_GT(texts.size(), 800u);
    for (const std::string& text : texts)
        EXPECT_TRUE(T::_has(text)) << text;
}

TEST_F(PlayedWorld, IsReadOnceAndThenOnlyConfirmed) {
    ASSERT_EQ(Load(), Loader::State::Succees);
    // Kept to compare with the instance after the second load: if they are equal, the recipes were
    // not built anew.
    const auto recipes = Yaml::RecipeDict::Instance();
    ASSERT_EQ(Load(), Loader::State::Succees);
    EXPECT_EQ(Yaml::RecipeDict::Instance(), recipes);
}

TEST_F(PlayedWorld, SurvivesAGatewayThatServesABrokenDocument) {
    // Five broken answers have to end the load in Failure, with the full address of the document
    // in Loader::Error. The second half shows that loading can be started again after that, and
    // that three faults of the kind Away are overcome within a single Load.
    gateway.Make({.What = Gateway::Fault::Broken, .Path = "/assets/tags", .Times = 5});
    EXPECT_EQ(Load(), Loader::State::Failure);
    EXPECT_EQ(Loader::Error, gateway.Url("/assets/tags"));
    gateway.Make({.What = Gateway::Fault::Away, .Path = "/assets", .Times = 3});
    EXPECT_EQ(Load(), Loader::State::Succees);
}

// The end has to lie twelve days, or 1,036,800 seconds, after the present moment. A fixed date in
// the served document could meet this for two minutes at most, so it has to be reckoned from the
// time of reading. The tolerance of 60 seconds covers the time between reading the document and
// asking the clock.
TEST(Festival, EndsInSomeDays) {
    constexpr double Day = 86'400;
    const auto shop = TestServers::World::Read<Yaml::Commodities>("/assets/purchaser/commodities");
    const auto* mask = shop.PostedCommodities.Find("festival_mask");
    ASSERT_TRUE(mask);
    const auto end = ParseDateTimeOffset(mask->PurchaseLimit.PurchaseEndsAt);
    ASSERT_TRUE(end) << mask->PurchaseLimit.PurchaseEndsAt;
    EXPECT_NEAR(*end, static_cast<double>(std::time(nullptr)) + 12 * Day, 60);
}

TEST(ServerTexts, ShowNamesAsPlainText) {
    // Of the markup inside the argument, the em, link and b tags vanish while the letters between
    // them stay; [icon=leaf] is kept as it is. The result goes in at {0}, and the rest of the
    // sentence is unchanged.
    EXPECT_EQ(TestServers::World::Translate("{0} 님이 왔습니다.", "", "<em>[link=ui://Shop]단[b][icon=leaf]비</em>"),
              "단[icon=leaf]비 님이 왔습니다.");
}
