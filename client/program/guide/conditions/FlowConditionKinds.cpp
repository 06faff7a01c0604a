// What can begin a flow of the guide.
#include <algorithm>
#include <charconv>
#include <optional>

#include "buildings/Artifact.h"
#include "buildings/ArtifactManager.h"
#include "combat/ObjectIdentifier.h"
#include "core/Enums.h"
#include "core/Session.h"
#include "core/StringExtensions.h"
#include "crafting/CraftSystem.h"
#include "creatures/AnimalBehavior.h"
#include "engine/app/Time.h"
#include "estates/EstateSystem.h"
#include "guide/PlayGuideSystem.h"
#include "guide/Surroundings.h"
#include "guide/conditions/FlowCondition.h"
#include "interaction/GatheringSystem.h"
#include "interaction/InteractionSystem.h"
#include "items/EquipSystem.h"
#include "items/InventorySystem.h"
#include "items/ItemEvaluator.h"
#include "map/MapSystem.h"
#include "messages/items/Craft.h"
#include "messages/items/Gathering.h"
#include "messages/items/Item.h"
#include "messages/progression/Rewarded.h"
#include "net/Connections.h"
#include "player/PlayerBehavior.h"
#include "player/PlayerController.h"
#include "player/effects/PlayerStatusEffectSystem.h"
#include "progression/SkillSystem.h"
#include "progression/StatisticsSystem.h"
#include "world/TerrainDataHelper.h"

using Utils::Extensions::EqualsIgnoreCase;
using Utils::Extensions::SplitAndTrim;
using Utils::Extensions::ToEnum;
using Utils::Extensions::ToFloat;
using Utils::Extensions::ToInt;

namespace Logic::PlayGuide {
namespace {
using Shared::Region::Biome;
using Shared::Region::Role;
using Shared::System::PointOfInterest;

// "level:biome": the part with that number, or nothing.
std::string_view PartOf(std::string_view param, std::size_t index) {
    const auto parts = SplitAndTrim(param, ':');
    // For "10101|10102:600", index 0 gives "10101|10102", index 1 gives "600" and index 2 an empty
    // view. The result points into the text of param and must not outlive it.
    return index < parts.size() ? parts[index] : std::string_view();
}

// OnRegister stays the empty one of the base class, so this kind never calls Interrupt itself.
class ManualCondition : public FlowCondition {};  // somebody begins its flow by name

class InteractionCondition : public FlowCondition {
    void OnRegister() override {
        Events.Hear(InteractionSystem::Instance().OnTouchItemSucceed, [this](const std::string& target) {
            // An empty parameter accepts any target.
            if (Param.empty() || EqualsIgnoreCase(Param, target))
                Interrupt();
        });
    }
};

class NoItemCondition : public FlowCondition {
    void OnRegister() override {
        Events.Hear(InventorySystem::Instance().PlayerInventoryUpdated, [this] { Check(); });
        // The items may be missing already, and then no update would tell. This comes last because
        // Interrupt can cost the condition its life, so no member may be touched afterwards.
        Check();
    }
    void Check() {
        if (IsPresent())
            Interrupt();
    }
    bool IsPresent() override {
        const InventorySystem& inventory = InventorySystem::Instance();
        // An inventory that is not loaded yet must not be taken for one without such items, so the
        // state is tested before the count.
        return inventory.PlayerInventory().State == Logic::Item::Inventory::InventoryState::Loaded &&
               inventory.GetTaggedItemCount(&TagEval(), false) == 0;
    }
};

class CollectItemCondition : public FlowCondition {
    void OnRegister() override {
        Events.Hear(GatheringSystem::Instance().ItemCollected, [this](const Messages::Item& item) {
            // Matches makes item data from the message and tests it against the tags in Param.
            if (Matches(item))
                Interrupt();
        });
    }
};

class CollectUnstableItemCondition : public FlowCondition {
    void OnRegister() override {
        Events.Hear(GatheringSystem::Instance().ItemCollected, [this](const Messages::Item& item) {
            if (item.Unstable)
                Interrupt();
        });
    }
    // The event tells of one item, while this looks through the whole inventory: it turns false
    // once the last unstable item is gone.
    bool IsPresent() override {
        return std::ranges::any_of(InventorySystem::Instance().PlayerInventory().Items,
                                   [](const Logic::Item::ItemPtr& item) { return item->Unstable; });
    }
};

class CollectSkillNeededCondition : public FlowCondition {
    void OnRegister() override {
        // The content of the message is not looked at; its arrival is enough.
        Events.Hear(GatheringSystem::Instance().SkillNeeded, [this](const Messages::SkillNeeded&) { Interrupt(); });
    }
};

class UseItemCondition : public FlowCondition {
    void OnRegister() override {
        Events.Hear(InventorySystem::Instance().UseItemSucceed, [this](const Logic::Item::ItemPtr& item) {
            // This event already brings item data, so the evaluator is asked directly and not
            // through Matches.
            if (TagEval().Evaluate(item.get()))
                Interrupt();
        });
    }
};

class CraftItemCondition : public FlowCondition {
    void OnRegister() override {
        Events.Hear(CraftSystem::Instance().CraftSucceed, [this](const Messages::Crafted& crafted) {
            // The search stops at the first match, so one message begins the flow at most once,
            // however many of its items fit. An empty list begins nothing.
            if (std::ranges::any_of(crafted.Items, [this](const Messages::Item& item) { return Matches(item); }))
                Interrupt();
        });
    }
};

class EquipCondition : public FlowCondition {
    void OnRegister() override {
        Events.Hear(EquipSystem::Instance().EquipRequested, [this](const std::string&, bool equip) {
            // The same event also tells of taking things off, with false, and that is ignored.
            if (equip)
                Interrupt();
        });
    }
};

class FindAnimalCondition : public FlowCondition {
public:
    void Process() override {
        constexpr float Period = 1;
        // No event is heard for this kind, so it polls, and this limits the search for animals to
        // one per second.
        if (engine::Time::Now - _prevTime < Period)
            return;
        // Set before the search, so that a search without result also has to wait for the next
        // period.
        _prevTime = engine::Time::Now;
        if (IsPresent())
            Interrupt();
    }
    bool IsPresent() override { return Util::CheckNearAnimal(ToInt(Param)); }

private:
    float _prevTime = 0;
};

class KillAnimalCondition : public FlowCondition {
    void OnRegister() override {
        // The event belongs to the player object, so there must be a local player at the time of
        // registration.
        if (PlayerBehavior* player = PlayerBehavior::LocalPlayer)
            Events.Hear(player->KilledAnimal, [this](AnimalBehavior& animal) {
                // The type is compared as text, so Param must be written just as the number
                // prints: "10101" fits type 10101, "010101" does not.
                if (Param.empty() || Param == std::to_string(ObjectIdentifier::GetEntityType(&animal.Object())))
                    Interrupt();
            });
    }
};

class KillPlayerCondition : public FlowCondition {
    void OnRegister() override {
        // As with animals, the event hangs on the local player; who was killed makes no
        // difference.
        if (PlayerBehavior* player = PlayerBehavior::LocalPlayer)
            Events.Hear(player->KilledPlayer, [this](PlayerBehavior&) { Interrupt(); });
    }
};

class PlayerDeadCondition : public FlowCondition {
    void OnRegister() override {
        if (PlayerBehavior* player = PlayerBehavior::LocalPlayer)
            Events.Hear(player->Died, [this](PlayerBehavior&) { Interrupt(); });
    }
};

class StatusEffectCondition : public FlowCondition {
    void OnRegister() override {
        Events.Hear(PlayerStatusEffectSystem::Instance().StatusEffectAdded, [this](const std::string& id) {
            const auto ids = SplitAndTrim(Param, '|');
            // Param may name several effects, parted by "|", and one of them is enough. No names
            // at all means that any effect will do.
            if (ids.empty() || std::ranges::any_of(ids, [&](auto wanted) { return EqualsIgnoreCase(wanted, id); }))
                Interrupt();
        });
    }
    bool IsPresent() override {
        const auto ids = SplitAndTrim(Param, '|');
        // Without names there is no particular effect to look up, so the condition counts as still
        // present.
        return ids.empty() ||
               std::ranges::any_of(ids, [](auto id) { return PlayerStatusEffectSystem::Instance().IsActivated(id); });
    }
};

class LevelUpCondition : public FlowCondition {
    void OnRegister() override {
        auto& statistics = StatisticsSystem::Instance();
        Events.Hear(statistics.LevelChanged, [this](int prev, int current) { Check(prev, current); });
        // The level may have been reached before registration, so the current one is checked as
        // well: with Param "10" and level 12 the flow begins at once.
        Check(0, statistics.Level());
    }
    void Check(int prev, int current) {
        int level = 0;
        const char* end = Param.data() + Param.size();
        // With a parameter, the whole text has to be read as a number: "10x" stops at the x and
        // begins nothing. Without one, a rise of the level is enough.
        if (Param.empty() ? current > prev : std::from_chars(Param.data(), end, level).ptr == end && current >= level)
            Interrupt();
    }
};

class CategoryLevelUpCondition : public FlowCondition {
    void OnRegister() override {
        auto& skills = SkillSystem::Instance();
        Events.Hear(skills.CategoryLevelChanged, [this](Skill::Category& category) { Check(category); });
        // A name that ToEnum can't read falls back to Survival, but that does no harm: Check
        // compares the names again and turns it down.
        if (const auto* category = skills.GetSkillCategory(ToEnum(PartOf(Param, 0), Shared::Skill::Category::Survival)))
            Check(*category);
    }
    void Check(const Skill::Category& category) {
        // The event comes for other categories too, so the name is compared first. With
        // "Survival:5", Survival at level 5 begins the flow and at level 4 does not.
        if (EqualsIgnoreCase(PartOf(Param, 0), Utils::Enums<Shared::Skill::Category>::NameOf(category.Type)) &&
            category.Level >= ToInt(PartOf(Param, 1)))
            Interrupt();
    }
};

// One of the player's gauges runs low, or fills up.
class GaugeCondition : public FlowCondition {
public:
    // For a high gauge the ratio must be at least baseRatio, for a low one at most that.
    GaugeCondition(float baseRatio, bool isHigh) : _baseRatio(baseRatio), _isHigh(isHigh) {}

private:
    void OnRegister() override {
        if (PlayerBehavior* player = PlayerBehavior::LocalPlayer)
            Events.Hear(player->SurvivalGaugeUpdated, [this](CharacterBehavior& character) {
                // Only the ratio counts here; the memory of a death is kept by IsPresent alone.
                if (IsReached(character))
                    Interrupt();
            });
    }
    // Who has died knows how he was. It is news again when it comes back.
    bool IsPresent() override {
        const PlayerBehavior* player = PlayerBehavior::LocalPlayer;
        if (!player)
            return false;
        const bool isReached = IsReached(*player);
        // Once set, this holds as long as the gauge stays past its border, even after the player
        // is alive again. For a low gauge with border 0.2: dead at 0.1 sets it, revived at 0.1
        // keeps it, 0.5 clears it, and a new fall to 0.1 while alive counts again.
        _hasDiedOfIt = isReached && (_hasDiedOfIt || !player->IsAlive());
        return isReached && !_hasDiedOfIt;
    }
    bool IsReached(const CharacterBehavior& character) const {
        // Param names the gauge. If the character has no such gauge, nothing is reached. The
        // border itself counts in both directions.
        const GaugePtr gauge = character.GetGauge(Param);
        return gauge && (_isHigh ? gauge->Ratio() >= _baseRatio : gauge->Ratio() <= _baseRatio);
    }
    float _baseRatio;
    bool _isHigh;
    bool _hasDiedOfIt = false;
};

class ReturnFromUnstableCondition : public FlowCondition {
    void OnRegister() override {
        Events.Hear(PlayGuideSystem::Instance().Traveled, [this](Role previous, Role current) {
            // Just this one step counts: going from Risky to any other role than Rural begins
            // nothing.
            if (previous == Role::Risky && current == Role::Rural)
                Interrupt();
        });
    }
};

class CurrentRegionCondition : public FlowCondition {
    void OnRegister() override {
        Events.Hear(PlayGuideSystem::Instance().Traveled, [this](Role, Role) {
            const int level = ToInt(PartOf(Param, 0));
            // A biome that is missing or can't be read becomes Invalid, which the test below takes
            // as any biome.
            const auto biome = ToEnum(PartOf(Param, 1), Biome::Invalid);
            const auto& region = Session::Region;
            // A level below 1 also means any. With "30" alone, a region of level 35 begins the
            // flow whatever its biome, and one of level 29 does not.
            if ((biome == Biome::Invalid || biome == region.MajorBiome()) && (level < 1 || region.Level() >= level))
                Interrupt();
        });
    }
};

class FindWarpholeCondition : public FlowCondition {
    void OnRegister() override {
        Events.Hear(MapSystem::Instance().ExploredWarphole, [this](const Point2&) {
            if (IsPresent())
                Interrupt();
        });
    }
    // One warphole is not enough: at a count of 1 the event passes without effect, at 2 the flow
    // begins.
    bool IsPresent() override { return MapSystem::Instance().GetPOICount(PointOfInterest::Warphole) >= 2; }
};

class FindCraterCondition : public FlowCondition {
    void OnRegister() override {
        // The event alone proves that there is a crater; the count is needed only when IsPresent
        // is asked later.
        Events.Hear(MapSystem::Instance().ExploredCrater, [this](const Point2&) { Interrupt(); });
    }
    bool IsPresent() override { return MapSystem::Instance().GetPOICount(PointOfInterest::Crater) > 0; }
};

class FindCrackCondition : public FlowCondition {
    void OnRegister() override {
        // Works like the crater: the event begins the flow, the count answers later questions.
        Events.Hear(MapSystem::Instance().ExploredCrack, [this](const Point2&) { Interrupt(); });
    }
    bool IsPresent() override { return MapSystem::Instance().GetPOICount(PointOfInterest::Crack) > 0; }
};

// "10101|10102:600": types, and how near they have to be.
class FindImmovableCondition : public FlowCondition {
    void OnRegister() override {
        // There are two ways to come near: the player ends a move close to such a thing, or one is
        // added close by while he stands still. Each manager is heard only if it exists at
        // registration.
        if (PlayerController::HasInstance())
            Events.Hear(PlayerController::Instance()->MoveEnded, [this] {
                if (Util::GetNearImmovable(Types(), Radius()))
                    Interrupt();
            });
        if (ArtifactManager::HasInstance())
            Events.Hear(ArtifactManager::Instance()->Added, [this](Artifact& artifact) {
                if (Util::IsNear(artifact, Types(), Radius()))
                    Interrupt();
            });
    }
    // Parsed from Param at each call, so nothing has to be kept in step with it.
    std::vector<int> Types() const { return TerrainDataHelper::ParseEntityTypes(PartOf(Param, 0)); }
    float Radius() const {
        constexpr float Default = 600;
        const std::string_view radius = PartOf(Param, 1);
        // "10101:300" gives 300; "10101" has no second part and gives the default.
        return radius.empty() ? Default : ToFloat(radius);
    }
};

class PrivateEstateExpirationCondition : public FlowCondition {
    void OnRegister() override {
        Events.Hear(PlayGuideSystem::Instance().Traveled, [this](Role, Role) {
            // The licenses come through a callback, perhaps after this condition is gone. The weak
            // pointer keeps it from being held alive or used after its end.
            EstateSystem::GetEstateLicenses([self = weak_from_this()](const Messages::EstateLicenses& licenses) {
                if (const auto condition = std::static_pointer_cast<PrivateEstateExpirationCondition>(self.lock()))
                    condition->Check(licenses);
            });
        });
    }
    void Check(const Messages::EstateLicenses& licenses) {
        constexpr double Day = 86'400;
        // The condition can have been unregistered while the answer was under way. A license may
        // also be absent or have no end, and then there is nothing to warn of.
        if (!IsRegistered() || !licenses.Private || !licenses.Private->ExpiresAt)
            return;
        const double remaining = *licenses.Private->ExpiresAt - Connections::Frontend().GetPredictedServerTime();
        // Param is a number of days. With "3" the limit is 259200 seconds: 200000 left begins the
        // flow, 300000 does not. A license that has run out gives a negative rest and counts too.
        if (remaining < ToInt(Param) * Day)
            Interrupt();
    }
};

class TamingSucceedCondition : public FlowCondition {
    void OnRegister() override {
        Events.Hear(StatisticsSystem::Instance().Rewarded, [this](const Messages::Rewarded& rewarded) {
            // Rewards of many kinds come through this event; the type held in Effect tells them
            // apart.
            if (std::holds_alternative<Messages::TamingCompletedEffect>(rewarded.Effect))
                Interrupt();
        });
    }
};

class MissionCompleteCondition : public FlowCondition {
    void OnRegister() override {
        Events.Hear(StatisticsSystem::Instance().Rewarded, [this](const Messages::Rewarded& rewarded) {
            const auto* mission = std::get_if<Messages::MissionCompletedEffect>(&rewarded.Effect);
            // get_if gives null for other kinds of reward. An empty parameter accepts any mission,
            // otherwise the id must be exactly the same.
            if (mission && (Param.empty() || Param == mission->MissionId))
                Interrupt();
        });
    }
};

class PetDeadCondition : public FlowCondition {
    void OnRegister() override {
        Events.Hear(PlayGuideSystem::Instance().ExternalEventOccured,
                    [this](const std::string& type, const std::string& param) {
                        // The event carries plain texts, so both must match to the letter.
                        if (type == "pet" && param == "dead")
                            Interrupt();
                    });
    }
};

class ReturnerCondition : public FlowCondition {
    void OnRegister() override {
        Events.Hear(StatisticsSystem::Instance().ReturnerInfoUpdated, [this] { Check(); });
        // The information may have come before registration, so it is looked at once now and again
        // at each update.
        Check();
    }
    void Check() {
        if (StatisticsSystem::Instance().IsReturner)
            Interrupt();
    }
};

// Joins the text that names a kind with the function that makes it.
struct Kind {
    std::string_view Key;
    std::shared_ptr<FlowCondition> (*Make)();
};

template <class T, auto... Arguments>
std::shared_ptr<FlowCondition> Make() {
    // FlowCondition::Interrupt calls shared_from_this, which needs an object owned by a
    // shared_ptr; make_shared sees to that.
    return std::make_shared<T>(Arguments...);
}
template <int Percent, bool IsHigh>
std::shared_ptr<FlowCondition> MakeGauge() {
    // The percentage is a whole number in the template and becomes a ratio here: 20 gives 0.2.
    return std::make_shared<GaugeCondition>(static_cast<float>(Percent) / 100, IsHigh);
}

// A new kind can't be created by its name until it has a row here. If a key were given twice, the
// first row would win, as the search runs from the top.
constexpr Kind Kinds[] = {
    {"manual", Make<ManualCondition>},
    {"interaction", Make<InteractionCondition>},
    {"no_item", Make<NoItemCondition>},
    {"collect_item", Make<CollectItemCondition>},
    {"collect_unstable_item", Make<CollectUnstableItemCondition>},
    {"use_item", Make<UseItemCondition>},
    {"craft_item", Make<CraftItemCondition>},
    {"find_animal", Make<FindAnimalCondition>},
    {"kill_animal", Make<KillAnimalCondition>},
    {"kill_player", Make<KillPlayerCondition>},
    {"player_dead", Make<PlayerDeadCondition>},
    {"equip", Make<EquipCondition>},
    {"status_effect", Make<StatusEffectCondition>},
    {"level_up", Make<LevelUpCondition>},
    {"category_level_up", Make<CategoryLevelUpCondition>},
    {"gauge_low_20", MakeGauge<20, false>},
    {"gauge_low_50", MakeGauge<50, false>},
    {"gauge_high_50", MakeGauge<50, true>},
    {"gauge_high_80", MakeGauge<80, true>},
    {"collect_skill_needed", Make<CollectSkillNeededCondition>},
    {"return_from_unstable", Make<ReturnFromUnstableCondition>},
    {"region", Make<CurrentRegionCondition>},
    {"find_warphole", Make<FindWarpholeCondition>},
    {"find_crater", Make<FindCraterCondition>},
    {"find_crack", Make<FindCrackCondition>},
    {"find_immovable", Make<FindImmovableCondition>},
    {"private_estate_expire", Make<PrivateEstateExpirationCondition>},
    {"taming_succeed", Make<TamingSucceedCondition>},
    {"pet_dead", Make<PetDeadCondition>},
    {"mission_complete", Make<MissionCompleteCondition>},
    {"is_returner", Make<ReturnerCondition>},
};
}

std::shared_ptr<FlowCondition> FlowConditionFactory::Create(std::string_view type, std::string param,
                                                            std::string flowName, bool skipLoad) {
    // The key must match exactly, including upper and lower case.
    const auto* kind = std::ranges::find(Kinds, type, &Kind::Key);
    if (kind == std::end(Kinds))
        return nullptr;
    // Name and Param are filled in after construction, so a kind can use them in OnRegister but
    // not in its constructor. The condition is returned unregistered and hears nothing until
    // TryRegister is called.
    auto condition = kind->Make();
    condition->Name = std::move(flowName);
    condition->Param = std::move(param);
    condition->SkipLoad = skipLoad;
    return condition;
}
}
