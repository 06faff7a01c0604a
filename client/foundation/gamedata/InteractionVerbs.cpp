/*
 * Answers how a verb stands in menus and how it behaves, all from one table. VERBS is expanded
 * twice: into the rows of Verbs, and into the cases of a switch that only lets the compiler check
 * the table against the enumeration. The names and numbers for reflection are copied out of those
 * rows, so they can't drift apart. Each query goes through Find, which has a neutral row for
 * numbers that the table doesn't know. Everything is constant, so no call depends on an earlier
 * one.
 */
#include "gamedata/InteractionVerbs.h"

#include <algorithm>
#include <array>

#include "engine/types/Reflect.h"

namespace InteractionData {
namespace {
using enum MenuType;

// Each trait is a bit of its own, so that one verb can have several: Mounted | OfVehicle is 2 | 4
// = 6. A new trait needs the next free power of two, 32; a number such as 3 would count as
// FromAfar and Mounted together.
enum Traits {
    Plain = 0,
    FromAfar = 1,
    Mounted = 2,
    OfVehicle = 4,
    KeepsMenu = 8,
    Walking = 16,
};

// One row of the table. Traits is an int because joining the enumerators with | yields an int;
// inside this struct the field's name hides that of the enumeration. Action turns the stored
// number back into the verb, and Find searches by it.
struct Verb {
    engine::Enumerator Member;
    MenuAttribute Menu;
    int Traits;
    Interaction Action() const { return static_cast<Interaction>(Member.Value); }
};

// All of them: who adds one to the enumeration adds its line here, else it doesn't compile. How far up it stands in
// menus and how large, and what is special about it (the header tells what that means).
// clang-format off
#define VERBS(VERB) \
    VERB(Invalid, 0, Small, Plain) \
    VERB(None, 100, Small, Plain) \
    VERB(Attack, 200, Normal, FromAfar) \
    VERB(BuildArtifact, 300, Normal, Plain) \
    VERB(DestructArtifact, 5, Small, Plain) \
    VERB(RepairArtifact, 50, Small, Plain) \
    VERB(CompleteArtifact, 310, Normal, Mounted) \
    VERB(AddOnManage, 250, Normal, Mounted) \
    VERB(HelpPostprocess, 310, Normal, Mounted) \
    VERB(GetTimeline, 20, Small, Mounted) \
    VERB(Capsulate, 10, Small, Plain) \
    VERB(RepairArtifactImmediately, 0, Small, Mounted) \
    VERB(EstateLicense, 200, Normal, Mounted) \
    VERB(ExtendEstate, 50, Small, Mounted) \
    VERB(SailingRegisterRoute, 100, Small, Plain) \
    VERB(SailingExplore, 200, Normal, Plain) \
    VERB(SailingRoutes, 210, Normal, Plain) \
    VERB(SailingTravel, 50, Small, Plain) \
    VERB(SailingWithdraw, 300, Normal, Plain) \
    VERB(CloseGate, 310, Normal, Mounted) \
    VERB(OpenGate, 200, Normal, Mounted) \
    VERB(Inventory, 200, Normal, Mounted) \
    VERB(OpenTrap, 200, Normal, Plain) \
    VERB(OpenWorkbench, 200, Normal, Mounted) \
    VERB(Rest, 300, Normal, Plain) \
    VERB(ScribbleText, 90, Small, Plain) \
    VERB(ScribbleDrawing, 90, Small, Plain) \
    VERB(SetAsHome, 90, Small, Mounted) \
    VERB(SetAsBase, 50, Small, Mounted) \
    VERB(Take, 200, Normal, KeepsMenu) \
    VERB(UseKiosk, 200, Normal, Mounted) \
    VERB(UseWarehouse, 400, Normal, Mounted) \
    VERB(Research, 200, Normal, Mounted) \
    VERB(BrokenInventory, 200, Normal, Plain) \
    VERB(Wash, 200, Normal, Plain) \
    VERB(Craft, 200, Normal, Mounted) \
    VERB(Resurrect, 150, Normal, Plain) \
    VERB(Revive, 200, Normal, Plain) \
    VERB(SetReviveReward, 210, Normal, Plain) \
    VERB(Collect, 150, Normal, KeepsMenu) \
    VERB(InviteToClan, 50, Small, Mounted) \
    VERB(Plant, 200, Normal, Plain) \
    VERB(Fertilize, 100, Small, Plain) \
    VERB(Watering, 150, Normal, Plain) \
    VERB(Uproot, 50, Small, Plain) \
    VERB(Fire, 150, Normal, Plain) \
    VERB(Extinguish, 80, Small, Plain) \
    VERB(Cage, 200, Normal, Plain) \
    VERB(Warp, 300, Normal, Plain) \
    VERB(WarpBack, 90, Small, Plain) \
    VERB(InviteIntoParty, 10, Normal, Plain) \
    VERB(CreateClan, 190, Normal, Plain) \
    VERB(Dye, 200, Normal, Mounted) \
    VERB(GrowRapidly, 200, Normal, Mounted) \
    VERB(ReadPinboard, 0, Small, Mounted) \
    VERB(Trough, 350, Normal, Plain) \
    VERB(OnePunch, 0, Small, FromAfar) \
    VERB(ViewPunchRanking, 0, Small, Mounted) \
    VERB(RideBalloon, 0, Small, Plain) \
    VERB(Bleach, 190, Normal, Mounted) \
    VERB(NameArtifact, 0, Small, Mounted) \
    VERB(RenameArtifact, 0, Small, Mounted) \
    VERB(ChargeEffect, 0, Normal, Plain) \
    VERB(TakeEffect, 0, Normal, Plain) \
    VERB(AcceptMission, 400, Normal, Mounted) \
    VERB(CancelMission, 380, Normal, Mounted) \
    VERB(CancelAllMissions, 150, Normal, Mounted) \
    VERB(ReviveAtWarphole, 350, Normal, Plain) \
    VERB(Invest, 0, Small, Plain) \
    VERB(ReportFactionProp, 0, Small, Plain) \
    VERB(DeliveryChlorophylForum, 300, Normal, Plain) \
    VERB(DeliveryChamberOfPioneer, 300, Normal, Plain) \
    VERB(DeliveryTheFirm, 300, Normal, Plain) \
    VERB(DeliveryTheCommittee, 300, Normal, Plain) \
    VERB(DeliveryLama, 0, Small, Plain) \
    VERB(DeliveryRescueTf, 300, Normal, Plain) \
    VERB(WarpCargoToPrivate, 0, Small, Mounted) \
    VERB(WarpCargoToClan, 0, Small, Mounted) \
    VERB(ActivateCargoReceiver, 0, Small, Mounted) \
    VERB(TaxToClanFund, 0, Small, Plain) \
    VERB(SetTaxPercentage, 0, Small, Plain) \
    VERB(GetCargoItems, 0, Small, Plain) \
    VERB(StartToOccupyCargoWarphole, 0, Small, Plain) \
    VERB(GetProfile, 400, Normal, FromAfar | Mounted) \
    VERB(Whisper, 390, Normal, FromAfar | Mounted) \
    VERB(SendReport, 30, Small, FromAfar | Mounted) \
    VERB(Mount, 250, Normal, OfVehicle) \
    VERB(Dismount, 300, Normal, Mounted | OfVehicle) \
    VERB(OpenPetInven, 300, Normal, Mounted | OfVehicle) \
    VERB(Feeding, 300, Normal, OfVehicle) \
    VERB(ReturnPet, 50, Small, OfVehicle) \
    VERB(RenamePet, 20, Small, Mounted) \
    VERB(ResurrectPet, 300, Normal, Plain) \
    VERB(MountVehicle, 0, Small, OfVehicle) \
    VERB(DismountVehicle, 0, Small, Plain) \
    VERB(AddProjectileToVehicle, 0, Small, OfVehicle) \
    VERB(BuildTutorialBoat, 300, Normal, Plain) \
    VERB(ParticipateTutorialBoat, 310, Normal, Plain) \
    VERB(DepartTutorial, 350, Normal, Plain) \
    VERB(DepartTutorialAirballoon, 0, Small, Plain) \
    VERB(RescueWithFood, 0, Normal, Plain) \
    VERB(RescueWithWater, 0, Normal, Plain) \
    VERB(RescueWithMedicine, 0, Normal, Plain) \
    VERB(RescueWithCpr, 0, Normal, Plain) \
    VERB(ConfirmIdentity, 0, Normal, Plain) \
    VERB(BreakDownRadio, 0, Normal, Plain) \
    VERB(SetAccess, 200, Normal, Mounted) \
    VERB(Dash, 100, Small, Walking) \
    VERB(DeclareWar, 0, Small, FromAfar | Mounted) \
    VERB(ClientSidePropAction, 200, Normal, Plain) \
    VERB(SkipPostprocess, 200, Normal, Mounted) \
    VERB(PackArtifact, 300, Normal, Plain) \
    VERB(SearchWarphole, 300, Normal, Mounted) \
    VERB(WarpToPort, 490, Normal, Plain) \
    VERB(WashBody, 250, Normal, Plain) \
    VERB(DrinkWater, 150, Normal, Plain) \
    VERB(InteractionArtifact, 200, Normal, Plain) \
    VERB(EstateMenu, 470, Normal, Mounted) \
    VERB(ReviveAtCamp, 200, Normal, Plain) \
    VERB(Counterattack, 200, Normal, Plain) \
    VERB(SelectWaterContainer, 200, Normal, Plain) \
    VERB(DrawWater, 200, Normal, Plain) \
    VERB(MountAirBalloon, 200, Normal, OfVehicle) \
    VERB(DismountAirBalloon, 200, Normal, Mounted | OfVehicle) \
    VERB(CaptureScreenShot, 200, Normal, Mounted) \
    VERB(OpenPetMenu, 0, Small, Plain) \
    VERB(GiveUpDistribution, 0, Small, FromAfar)
// clang-format on

#define VERB_ROW(verb, priority, size, traits) \
    Verb{{#verb, static_cast<std::int64_t>(Interaction::verb)}, {priority, size}, traits},
// The rows keep the order of the table. The reflected name is the enumerator's own spelling, made
// by # in the macro, so renaming an enumerator also changes the name that reflection knows.
constexpr Verb Verbs[] = {VERBS(VERB_ROW)};

#pragma GCC diagnostic push
#pragma GCC diagnostic error "-Wswitch"
// Takes only the verb; the variadic part swallows priority, size and traits, which a case label
// has no use for.
#define VERB_CASE(verb, ...) case Interaction::verb:
// Nothing calls this; it is there to be compiled. With -Wswitch as an error, an enumerator without
// a line in the table stops the build, and a verb listed twice stops it as a duplicate case. Don't
// add a default label: it would silence the warning and with it the check. The break gives the
// last case label a statement to stand before.
[[maybe_unused]] constexpr void NameAll(Interaction action) {
    switch (action) { VERBS(VERB_CASE) break; }
}
#pragma GCC diagnostic pop
#undef VERB_CASE
#undef VERB_ROW
#undef VERBS

// Copies the name and number out of each row while compiling. The array takes its size from Verbs
// and so grows with the table. It has to stay a constant at namespace scope, because the constinit
// object below is built from it.
constexpr auto Members = [] {
    std::array<engine::Enumerator, std::size(Verbs)> members;
    std::ranges::transform(Verbs, members.begin(), &Verb::Member);
    return members;
}();

// Servers may know others.
const Verb& Find(Interaction action) {
    // Stands in for a number that has no row: priority 0, normal size and no traits. That isn't
    // the same as Invalid, which has a row of its own and is small. Being static, it outlives the
    // call, so the reference that Find returns stays valid, as one to a row does.
    static constexpr Verb unknown{{"", 0}, {}, Plain};
    const auto found = std::ranges::find(Verbs, action, &Verb::Action);
    return found == std::end(Verbs) ? unknown : *found;
}

// Keeps the one bit asked for and turns it into a bool. GetProfile has FromAfar | Mounted = 3:
// asked for Mounted, 3 & 2 = 2 gives true; asked for OfVehicle, 3 & 4 = 0 gives false.
bool Has(Interaction action, Traits trait) {
    return Find(action).Traits & trait;
}
}

// With constinit it is ready before any dynamic initialiser runs, so static objects in other
// places can use it whatever their order.
constinit const engine::Type InteractionReflection = engine::MakeEnum<Interaction>("Interaction", Members, false);

const MenuAttribute& GetAttribute(Interaction verb) {
    return Find(verb).Menu;
}

// The higher priority wins, and equal ones go by the lower number. EstateMenu (470) comes before
// UseWarehouse (400); BuildArtifact and Rest both have 300, so 101 comes before 407. A verb is
// never before itself, which makes this usable as the comparison of a standard sort.
bool IsBefore(Interaction a, Interaction b) {
    const int first = GetAttribute(a).Priority, second = GetAttribute(b).Priority;
    return first != second ? first > second : a < b;
}

bool IsKeepInteractionMenuAction(Interaction verb) {
    return Has(verb, KeepsMenu);
}
bool IsRangeInteractionMenuAction(Interaction verb) {
    return Has(verb, FromAfar);
}
bool IsRidableAction(Interaction verb) {
    return Has(verb, Mounted);
}
// Independent of IsRidableAction: Mount and Feeding have OfVehicle without Mounted, while Dismount
// has both.
bool IsVehicleAction(Interaction verb) {
    return Has(verb, OfVehicle);
}
bool IsMovingAction(Interaction verb) {
    return Has(verb, Walking);
}
}
