/*
 * Fills the loader's list of design data, pairing each document path with its taker. An entry made
 * with Table names the type that the document is read into, while one made with For names a
 * function that receives the data, for systems that keep it themselves. Nothing is read here; the
 * list only has to stand before the loader goes to work, and GameManager sees to that when it
 * awakes.
 */
#include "start/DesignData.h"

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
#include "items/EquipSystem.h"
#include "progression/SkillSystem.h"
#include "progression/StatisticsSystem.h"
#include "settings/PushNotificationSystem.h"
#include "social/SocialSystem.h"
#include "world/TerrainDataHelper.h"
#include "world/TimeGauge.h"

using namespace Yaml;
using namespace Yaml::Util;

namespace {
// A plain function in front of a method: the entries made with For take the address of a function,
// but the emotions belong to a member of the SocialSystem instance, which has to be looked up when
// the data comes.
void InitEmotions(std::shared_ptr<const Emotions> emotions) {
    // The pointer is handed on by move, so this function keeps no share in the emotions.
    SocialSystem::Instance().Emotional.Init(std::move(emotions));
}
}

// Assigns the whole list, so a second call replaces the entries and doesn't double them. A new
// document needs a line here, with a type or a function that fits its contents.
void ListDesignData() {
    // Most paths name one document, but artifacts, naturals and animals are asked of the same path
    // and differ only in the category after the question mark, so that part must be kept. The
    // naturals alone carry a setting for the case that nothing has changed.
    Loader::Documents = {
        Table<ActionSetYaml>("/assets/player/player_action_set"),
        Table<TagYaml>("/assets/tags"),
        Table<RecipeDict>("/assets/item/recipes"),
        Table<GeneratorYaml>("/assets/item/generator_client_data"),
        Table<CollectibleYaml>("/assets/item/collectible_names"),
        Table<BlueprintDict>("/assets/building/blueprints"),
        Table<ArtifactPrototypeDict>("/entity_types?category=artifact"),
        Table<ArtifactModelDict>("/assets/building/artifact_models"),
        Table<ArtifactEffectDict>("/assets/building/artifact_effects"),
        For(&TerrainDataHelper::Initialize, "/entity_types?category=natural", WhenUnchanged::Stays),
        Table<AnimalYaml>("/entity_types?category=animal"),
        For(&StatisticsSystem::InitTitles, "/assets/titles"),
        For(&StatisticsSystem::InitAdvices, "/assets/advices"),
        For(&StatisticsSystem::InitAdviceCategories, "/assets/advice_categories"),
        Table<PrototypeYaml>("/assets/item/prototype_data"),
        Table<RegionTemplateDict>("/assets/region_templates"),
        Table<PerformanceVisibleInfoDict>("/assets/performance_visible_infos"),
        Table<SkillModifierYaml>("/assets/skill/modifiers"),
        Table<StatusEffectTemplateYaml>("/assets/survival/status_effects"),
        Table<FatigueCategoryYaml>("/assets/survival/fatigue_categories"),
        Table<Constants>("/assets/constants"),
        Table<CostsYaml>("/assets/costs"),
        Table<PlayerStatistics>("/assets/statistics/player"),
        For(&EquipSystem::InitBarehands, "/assets/entity_types/players"),
        Table<ActionPolicyList>("/assets/action/action_policies"),
        For(&Logic::SkillSystem::InitSkillList, "/assets/skill/skills"),
        For(&Logic::SkillSystem::InitSkillRewards, "/assets/skill/rewards"),
        Table<SkillCategoryYaml>("/assets/skill/categories"),
        Table<MemosYaml>("/assets/memos"),
        Table<CashYaml>("/assets/cash"),
        For(&TimeGauge::Initialize, "/assets/survival/date_time"),
        Table<Factions>("/assets/factions"),
        Table<TalksYaml>("/assets/faction_talks"),
        Table<MessengersYaml>("/assets/faction_messenger_jobs"),
        Table<JobsYaml>("/assets/player/jobs"),
        Table<ResearchYaml>("/assets/research"),
        Table<ClanYaml>("/assets/clan"),
        Table<TimelineMessagesYaml>("/assets/timeline_messages"),
        Table<Commodities>("/assets/purchaser/commodities"),
        Table<Vouchers>("/assets/purchaser/vouchers"),
        For(&InitEmotions, "/assets/emotions"),
        For(&PushNotificationSystem::SetYaml, "/assets/push_categories"),
        Table<Accessories>("/assets/accessories"),
        Table<QuestsYml>("/assets/quests/quests_for_client"),
    };
}
