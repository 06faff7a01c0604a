#include "gamedata/Loader.h"

#include <functional>
#include <vector>

#include "core/Http.h"
#include "engine/app/Time.h"
#include "engine/text/Concat.h"
#include "engine/types/Json.h"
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
#include "hud/PushNotificationSystem.h"
#include "items/EquipSystem.h"
#include "progression/SkillSystem.h"
#include "progression/StatisticsSystem.h"
#include "social/SocialSystem.h"
#include "start/GameManager.h"
#include "world/TerrainDataHelper.h"
#include "world/TimeGauge.h"

using engine::Concat;

namespace Yaml::Util {
namespace {

constexpr int MaxTries = 5;

// What happens to a document that is the same as at the last load.
enum class WhenUnchanged { Stays, IsGivenAgain };

// One document of the gateway, and what becomes of it.
struct Document {
    std::string_view Path;
    const engine::Type& Type;
    std::function<std::shared_ptr<void>()> Make;
    std::function<void(std::shared_ptr<void>)> Install;
    Util::WhenUnchanged WhenUnchanged;

    // Where the installed one came from.
    std::string Url = {};
    std::size_t Content = 0;
};

template <class T>
Document Of(std::string_view path, std::function<void(std::shared_ptr<T>)> install, WhenUnchanged whenUnchanged) {
    return {path, T::Reflection, [] { return std::make_shared<T>(); },
            [install = std::move(install)](std::shared_ptr<void> record) {
                install(std::static_pointer_cast<T>(std::move(record)));
            },
            whenUnchanged};
}

template <class T>
Document Table(std::string_view path) {
    return Of<T>(
        path, [](std::shared_ptr<T> table) { T::Initialize(std::move(table)); }, WhenUnchanged::Stays);
}

template <class T>
Document For(void (*receive)(std::shared_ptr<const T>), std::string_view path,
             WhenUnchanged whenUnchanged = WhenUnchanged::IsGivenAgain) {
    return Of<T>(path, receive, whenUnchanged);
}
template <class System, class T>
Document For(void (System::*receive)(std::shared_ptr<const T>), std::string_view path) {
    return Of<T>(
        path, [receive](std::shared_ptr<T> record) { (System::Instance().*receive)(std::move(record)); },
        WhenUnchanged::IsGivenAgain);
}

void InitEmotions(std::shared_ptr<const Emotions> emotions) {
    SocialSystem::Instance().Emotional.Init(std::move(emotions));
}

std::vector<Document>& Documents() {
    static std::vector<Document> documents{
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
    return documents;
}

// A document on its way.
class Download {
public:
    explicit Download(Document& document) : _document(&document), _url(GameManager::GatewayUrl) {
        _url += document.Path;
        Send();
    }

    // True once it is there or given up.
    bool IsOver() {
        if (!_request->IsDone())
            return false;
        bool isCached;
        const std::string* body = Utils::Http::ProcessResult(*_request, isCached);
        const std::size_t content = body ? std::hash<std::string>()(*body) : 0;
        const bool isInstalled = _document->Url == _url && _document->Content == content;
        if (isCached && isInstalled && Loader::Cached && _document->WhenUnchanged == WhenUnchanged::Stays)
            return true;
        if (const auto record = Read(body)) {
            Install(record, content);
            return true;
        }
        if (_tries == MaxTries) {
            Loader::Error = _url;
            engine::Log::Warning(Concat("Can't load ", _url, ": ", _problem));
            return HasFailed = true;
        }
        Send();
        return false;
    }

    bool HasFailed = false;

private:
    // Only the first try may be answered from the cache.
    void Send() { _request = Utils::Http::Request(_url, {}, {.DisableCache = _tries++ > 0}); }

    std::shared_ptr<void> Read(const std::string* body) {
        if (!body) {
            const engine::HttpResponse* response = _request->Response();
            _problem = response ? Concat("status ", response->Status) : _request->Error();
            return nullptr;
        }
        try {
            const std::shared_ptr<void> record = _document->Make();
            engine::ReadJson(_document->Type, engine::JsonDocument(*body).Root(), record.get());
            return record;
        } catch (const std::exception& error) {
            _problem = error.what();
            return nullptr;
        }
    }

    void Install(std::shared_ptr<void> record, std::size_t content) {
        _document->Url.clear();
        try {
            _document->Install(std::move(record));
            _document->Url = _url;
            _document->Content = content;
        } catch (const std::exception& error) {
            engine::Log::CurrentException(_url);
            Loader::Error = error.what();
            HasFailed = true;
        }
    }

    Document* _document;
    std::string _url;
    std::shared_ptr<engine::HttpRequest> _request;
    int _tries = 0;
    std::string _problem;  // of the last try
};
}

void Loader::Load(engine::Component& owner) {
    _loading.Start(owner, Run());
}

void Loader::Stop() {
    LoadState = State::None;
    _loading.Stop();
}

engine::Routine Loader::Run() {
    LoadState = State::Loading;
    Error.clear();
    const double start = engine::RealTime();
    std::vector<Download> downloads(Documents().begin(), Documents().end());
    const std::size_t count = downloads.size();
    bool hasFailed = false;
    for (;;) {
        std::erase_if(downloads, [&](Download& download) {
            const bool isOver = download.IsOver();
            hasFailed |= download.HasFailed;
            return isOver;
        });
        if (downloads.empty())
            break;
        co_await engine::NextFrame();
    }
    LoadState = hasFailed ? State::Failure : State::Succees;
    Cached = !hasFailed;
    if (hasFailed)
        co_return;
    engine::Log::Info(
        Concat("Design data: ", count, " documents in ", engine::Fixed(engine::RealTime() - start, 1), " s"));
    if (GameManager* manager = GameManager::Instance())
        manager->NotifyYamlLoaded();
}
}
