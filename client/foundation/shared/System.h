/*
 * Declares the enums that tell what earned a reward, what a timeline entry reports, why a
 * connection ended and what can be found on an island. Each enum is followed by its reflection
 * declaration, which the source file completes with the list of names. The numbers are written
 * out, so an entry can be moved or inserted without shifting the others, and -1 marks an invalid
 * value throughout.
 */
#pragma once

#include "engine/types/Reflected.h"

namespace Shared::System {

// What earned a reward.
enum class RewardEffect {
    Invalid = -1,
    Hunted = 0,
    LevelUp = 1,
    SkillLearned = 2,
    CategoryLevelUp = 3,
    AnimalTamed = 4,
    OfferCompleted = 5,
    // The numbering skips 6, so the values cannot be used as a dense index.
    FactionLevelUp = 7,
    MissionCompleted = 8,
    ExplorePoi = 9,
    Repair = 10,
    DailyMissionCompleted = 11,
    AdviceCompleted = 12,
    AttachmentReceived = 13,
};
REFLECTED_ENUM(RewardEffect)

// What the timelines of players, buildings, estates and clans tell of.
enum class TimelineEvent {
    Invalid = -1,
    Found = 0,
    Built = 1,
    Repair = 2,
    Destroy = 3,
    PutInItem = 4,
    TakeOutItem = 5,
    PutMaterials = 6,
    Trap = 7,
    CompleteArtifact = 8,
    HelpPostprocess = 9,
    SkipPostprocess = 10,
    Capsulate = 11,
    PlaceCapsule = 12,
    Banned = 13,
    ScribbledText = 14,
    ScribbledImage = 15,
    ChangedArtifactName = 16,
    PutInPet = 17,
    TakeOutPet = 18,
    CharacterLevelUp = 19,
    TraveledTo = 20,
    KilledBy = 21,
    Killed = 22,
    Unbanned = 23,
    DumpedItems = 24,
    EffectorCharged = 25,
    EffectorUsed = 26,
    // Clan events start at 100, which leaves 27 to 99 free between them and the events above.
    ClanLeveledUp = 100,
    ClanNoticeChanged = 101,
    ClanIntroChanged = 102,
    ClanMemberApproved = 103,
    ClanRoleChanged = 104,
    ClanMemberKicked = 105,
    ClanMemberLeft = 106,
    ClanFunded = 112,
    ClanFundUsed = 113,
    ClanCreated = 114,
    ClanEmblemChanged = 115,
    ClanRoleInfoChanged = 118,
};
REFLECTED_ENUM(TimelineEvent)

// Why the game server ended a player's connection.
enum class EvictionReason { Invalid = -1, Duplication = 0, Maintenance = 1, Administrative = 2, Fatal = 3 };
REFLECTED_ENUM(EvictionReason)

// What waits to be found on an island.
enum class PointOfInterest {
    Invalid = -1,
    Port = 0,
    Warphole = 1,
    Crater = 2,
    Crack = 3,
    FactionProp = 4,
    CargoWarphole = 5,
};
REFLECTED_ENUM(PointOfInterest)
}
