/*
 * Registers the shared enums with the engine's reflection by listing their enumerators by name.
 * The lists follow the order of the declarations in the header and carry no numbers, so gaps in
 * the numbering do not show here.
 */
#include "shared/System.h"

#include "engine/types/Reflect.h"

namespace Shared::System {

// Invalid is listed like the other names although its value is -1, and the value 6, which the enum
// leaves out, has no entry.
REFLECT_ENUM(RewardEffect, Invalid, Hunted, LevelUp, SkillLearned, CategoryLevelUp, AnimalTamed, OfferCompleted,
             FactionLevelUp, MissionCompleted, ExplorePoi, Repair, DailyMissionCompleted, AdviceCompleted,
             AttachmentReceived)
REFLECT_ENUM(TimelineEvent, Invalid, Found, Built, Repair, Destroy, PutInItem, TakeOutItem, PutMaterials, Trap,
             CompleteArtifact, HelpPostprocess, SkipPostprocess, Capsulate, PlaceCapsule, Banned, ScribbledText,
             ScribbledImage, ChangedArtifactName, PutInPet, TakeOutPet, CharacterLevelUp, TraveledTo, KilledBy, Killed,
             Unbanned, DumpedItems, EffectorCharged, EffectorUsed, ClanLeveledUp, ClanNoticeChanged, ClanIntroChanged,
             ClanMemberApproved, ClanRoleChanged, ClanMemberKicked, ClanMemberLeft, ClanFunded, ClanFundUsed,
             ClanCreated, ClanEmblemChanged, ClanRoleInfoChanged)
REFLECT_ENUM(EvictionReason, Invalid, Duplication, Maintenance, Administrative, Fatal)
REFLECT_ENUM(PointOfInterest, Invalid, Port, Warphole, Crater, Crack, FactionProp, CargoWarphole)
}
