/*
 * Gives reflection the enumerator names of five enums: reward effects, timeline events, eviction
 * reasons, points of interest and interactions. There is no logic here. Code elsewhere, such as
 * LocalizeUtil::GetKey, asks reflection for the name of a value and builds text keys from it, so
 * renaming an entry also changes the key under which its text is looked up.
 */
#include "shared/System.h"

#include "engine/types/Reflect.h"

namespace Shared::System {

// Names need to be unique only within their own enum: Repair stands in both RewardEffect and
// TimelineEvent, and Capsulate in both TimelineEvent and Interaction. Interaction has None beside
// Invalid, so the two are different values. It also has one Delivery entry for each of the six
// factions in FactionType, spelled with the faction's name; a new faction would need its own
// entry.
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
REFLECT_ENUM(Interaction, Invalid, None, Attack, BuildArtifact, DestructArtifact, RepairArtifact, CompleteArtifact,
             AddOnManage, HelpPostprocess, GetTimeline, Capsulate, RepairArtifactImmediately, EstateLicense,
             ExtendEstate, SailingRegisterRoute, SailingExplore, SailingRoutes, SailingTravel, SailingWithdraw,
             CloseGate, OpenGate, Inventory, OpenTrap, OpenWorkbench, Rest, ScribbleText, ScribbleDrawing, SetAsHome,
             SetAsBase, Take, UseKiosk, UseWarehouse, Research, BrokenInventory, Wash, Craft, Resurrect, Revive,
             SetReviveReward, Collect, InviteToClan, Plant, Fertilize, Watering, Uproot, Fire, Extinguish, Cage, Warp,
             WarpBack, InviteIntoParty, CreateClan, Dye, GrowRapidly, ReadPinboard, Trough, OnePunch, ViewPunchRanking,
             RideBalloon, Bleach, NameArtifact, RenameArtifact, ChargeEffect, TakeEffect, AcceptMission, CancelMission,
             CancelAllMissions, ReviveAtWarphole, Invest, ReportFactionProp, DeliveryChlorophylForum,
             DeliveryChamberOfPioneer, DeliveryTheFirm, DeliveryTheCommittee, DeliveryLama, DeliveryRescueTf,
             WarpCargoToPrivate, WarpCargoToClan, ActivateCargoReceiver, TaxToClanFund, SetTaxPercentage, GetCargoItems,
             StartToOccupyCargoWarphole, GetProfile, Whisper, SendReport, Mount, Dismount, OpenPetInven, Feeding,
             ReturnPet, RenamePet, ResurrectPet, MountVehicle, DismountVehicle, AddProjectileToVehicle,
             BuildTutorialBoat, ParticipateTutorialBoat, DepartTutorial, DepartTutorialAirballoon, RescueWithFood,
             RescueWithWater, RescueWithMedicine, RescueWithCpr, ConfirmIdentity, BreakDownRadio)
}
