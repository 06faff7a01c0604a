/*
 * Registers the constants as required fields, from the small groups up to the Constants record
 * that holds them, and evaluates the repair formula. A name in quotes beside a field is the key
 * that the document uses for it.
 */
#include "gamedata/Constants.h"

#include "gamedata/RecordTypes.h"

namespace Yaml {

REFLECT_REQUIRED(Dash, Stamina)
REFLECT_REQUIRED(Explorer, SearchCooltime)
REFLECT_REQUIRED(ConstantsItem, DyeRecipe, BleachRecipe)
REFLECT_REQUIRED(Market, StableRegionListingFeeRate, UnstableRegionListingFeeRate, UnstableRegionSalesFeeRate)
REFLECT_REQUIRED(NaturalComponentInfo, Components, (POIType, "poi_type"))
REFLECT_REQUIRED(DurabilityResult, Failure)
REFLECT_REQUIRED(RepairItem, DurabilityResult, LimitDurability)
REFLECT_REQUIRED(Repair, Artifact, Item, (RepairRequirementFormula, "repair_requirement_perf"))
REFLECT_REQUIRED(FactionInfo::MissionData::ShuffleData, MaxCount, RechargeCooltime)
REFLECT_REQUIRED(FactionInfo::MissionData, ActivationLevel, Shuffle)
REFLECT_REQUIRED(FactionInfo, Mission)
REFLECT_REQUIRED(Estate, ActivationPeriod)
REFLECT_REQUIRED(Ally, SlotOpensAt, DefaultSlotCount, MaxSlotCount)
REFLECT_REQUIRED(War, MaxTunerCount)
REFLECT_REQUIRED(Build, (ConditionoScales, "condition_scales"))
REFLECT_REQUIRED(Warehouse, SectionSize)
REFLECT_REQUIRED(Sailing, RoleOpeningLevels)
REFLECT_REQUIRED(SkillUntrain, FreeCount, MaxCount)
REFLECT_REQUIRED(SkillConstants, ExpIncreaseLimit, ResearchReduceTimeLimit, ResearchTimeReduce, SurvivalCheckPeriod)
REFLECT_REQUIRED(Battle, HungryRatioEnterBattle)
REFLECT_REQUIRED(Pet, Battle)
REFLECT_REQUIRED(Reins, FeedEnergyMultiply)
REFLECT_REQUIRED(RestoreCost, Amount, Currency)
REFLECT_REQUIRED(Attendance, RestoreCost)
REFLECT_REQUIRED(Constants, NewbieLevel, Dash, Explorer, Item, Market, NaturalComponents, Repair, Faction, Estate, Ally,
                 War, Build, Warehouse, Sailing, SkillUntrain, Skill, Pet, Reins, Attendance)

int Repair::GetRepairRequirementPerformance(int repairRequirement, int level) const {
    // The formula has to spell its parameters exactly like the two names here. One that uses
    // another name throws std::invalid_argument, while one that leaves a name out is fine. The
    // fraction is dropped: "repair_requirement * 1.5 + level" with 3 and 2 makes 6.5 and returns
    // 6. Without a formula the result is 0.
    return static_cast<int>(
        RepairRequirementFormula.EvaluateWhole({{"repair_requirement", repairRequirement}, {"level", level}}));
}
}
