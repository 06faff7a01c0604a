/*
 * Groups the game's constants into small records that all hang below the one Constants singleton.
 * Most are plain values; the two repair formulas are evaluated on demand with the parameters that
 * their methods pass in. A new field needs an entry in the REFLECT_REQUIRED list of its record as
 * well, or reading passes it by.
 */
#pragma once

#include "gamedata/Expression.h"
#include "gamedata/Tables.h"
#include "shared/Economy.h"
#include "shared/Estate.h"
#include "shared/Item.h"
#include "shared/System.h"

// The single values that many features need. A document that lacks one of them is refused.
namespace Yaml {

// The zeros here and in the records below are only the state before reading. Since the fields are
// required, a zero found after a load stood in the document.
struct Dash {
    int Stamina = 0;
    REFLECTED
};

struct Explorer {
    int SearchCooltime = 0;  // seconds between two searches for warpholes
    REFLECTED
};

struct ConstantsItem {
    engine::OrderedMap<Shared::Item::ColorChannel, std::string> DyeRecipe;
    engine::OrderedMap<Shared::Item::ColorChannel, std::string> BleachRecipe;
    REFLECTED
};

struct Market {
    double StableRegionListingFeeRate = 0;
    double UnstableRegionListingFeeRate = 0;
    double UnstableRegionSalesFeeRate = 0;
    REFLECTED
};

struct NaturalComponentInfo {
    std::vector<std::string> Components;
    Shared::System::PointOfInterest POIType{};
    REFLECTED
};

struct DurabilityResult {
    Expression Failure;

    // Keeps the fraction, unlike GetRepairRequirementPerformance: "max_durability * 0.75" with 50
    // returns 37.5. The formula may use max_durability and no other parameter.
    float GetFailureDurability(float maxDurability) const {
        return static_cast<float>(Failure.Evaluate({{"max_durability", maxDurability}}));
    }
    REFLECTED
};

struct RepairItem {
    // The type is written with Yaml:: because the member has the same name, which would otherwise
    // change its meaning inside the struct. The same holds for such members further down.
    Yaml::DurabilityResult DurabilityResult;
    float LimitDurability = 0;  // the smallest maximum that can still be repaired
    REFLECTED
};

struct Repair {
    RepairItem Artifact;
    RepairItem Item;
    // Bound to the key "repair_requirement_perf", not to one made from this name.
    Expression RepairRequirementFormula;

    int GetRepairRequirementPerformance(int repairRequirement, int level) const;
    REFLECTED
};

struct FactionInfo {
    struct MissionData {
        struct ShuffleData {
            int MaxCount = 0;
            double RechargeCooltime = 0;  // seconds
            REFLECTED
        };
        int ActivationLevel = 0;
        ShuffleData Shuffle;
        REFLECTED
    };
    MissionData Mission;
    REFLECTED
};

struct Estate {
    // A kind of owner may be absent from the map, so a lookup has to allow for that.
    engine::OrderedMap<Shared::Estate::OwnerType, int> ActivationPeriod;
    REFLECTED
};

struct Ally {
    std::vector<int> SlotOpensAt;
    int DefaultSlotCount = 0;
    int MaxSlotCount = 0;
    REFLECTED
};

struct War {
    int MaxTunerCount = 0;
    REFLECTED
};

struct Build {
    // The document's key is "condition_scales", tied to this spelling in the REFLECT_REQUIRED
    // list; a rename has to be made in both places.
    engine::OrderedMap<int, float> ConditionoScales;
    REFLECTED
};

struct Warehouse {
    int SectionSize = 0;
    REFLECTED
};

struct Sailing {
    engine::OrderedMap<int, int> RoleOpeningLevels;
    REFLECTED
};

struct SkillUntrain {
    int FreeCount = 0;
    int MaxCount = 0;
    REFLECTED
};

struct SkillConstants {
    int ExpIncreaseLimit = 0;
    float ResearchReduceTimeLimit = 0;
    // Plain text and not an Expression, so it can't be evaluated directly as the repair formulas
    // can.
    std::string ResearchTimeReduce;
    int SurvivalCheckPeriod = 0;
    REFLECTED
};

struct Battle {
    float HungryRatioEnterBattle = 0;
    REFLECTED
};

struct Pet {
    Yaml::Battle Battle;
    REFLECTED
};

struct Reins {
    float FeedEnergyMultiply = 0;
    REFLECTED
};

struct RestoreCost {
    int Amount = 0;
    Shared::Economy::Currency Currency{};
    REFLECTED
};

struct Attendance {
    Yaml::RestoreCost RestoreCost;
    REFLECTED
};

struct Constants : Singleton<Constants> {
    int NewbieLevel = 0;
    Yaml::Dash Dash;
    Yaml::Explorer Explorer;
    ConstantsItem Item;
    Yaml::Market Market;
    engine::OrderedMap<int, NaturalComponentInfo> NaturalComponents;
    Yaml::Repair Repair;
    FactionInfo Faction;
    Yaml::Estate Estate;
    Yaml::Ally Ally;
    Yaml::War War;
    Yaml::Build Build;
    Yaml::Warehouse Warehouse;
    Yaml::Sailing Sailing;
    Yaml::SkillUntrain SkillUntrain;
    SkillConstants Skill;
    Yaml::Pet Pet;
    Yaml::Reins Reins;
    Yaml::Attendance Attendance;
    REFLECTED
};
}
