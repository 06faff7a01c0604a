#include "gamedata/InteractionVerbs.h"

#include <algorithm>
#include <array>

#include "engine/types/Reflect.h"
#include "text/T.h"

namespace InteractionData {
namespace {
using L10N::T;
using enum MenuType;

enum Traits {
    Plain = 0,
    FromAfar = 1,
    Mounted = 2,
    OfVehicle = 4,
    KeepsMenu = 8,
    Walking = 16,
};

struct Verb {
    engine::Enumerator Member;
    MenuAttribute Menu;
    int Traits;
    std::string_view Name;
    Interaction Action() const { return static_cast<Interaction>(Member.Value); }
};

// All of them: who adds one to the enumeration adds its line here, else it doesn't compile. How far up it stands in
// menus and how large, what is special about it (the header tells what that means), and its name, if it has one of its
// own.
// clang-format off
#define VERBS(VERB) \
    VERB(Invalid, 0, Small, Plain, "") \
    VERB(None, 100, Small, Plain, "") \
    VERB(Attack, 200, Normal, FromAfar, T::N_("공격!")) \
    VERB(BuildArtifact, 300, Normal, Plain, T::N_("건설")) \
    VERB(DestructArtifact, 5, Small, Plain, T::N_("제거")) \
    VERB(RepairArtifact, 50, Small, Plain, T::N_("수리")) \
    VERB(CompleteArtifact, 310, Normal, Mounted, T::N_("완성")) \
    VERB(AddOnManage, 250, Normal, Mounted, T::N_("내부 꾸미기")) \
    VERB(HelpPostprocess, 310, Normal, Mounted, T::N_("마무리 도와주기")) \
    VERB(GetTimeline, 20, Small, Mounted, T::N_("이력 보기")) \
    VERB(Capsulate, 10, Small, Plain, T::N_("포장")) \
    VERB(RepairArtifactImmediately, 0, Small, Mounted, T::N_("즉시 완료")) \
    VERB(EstateLicense, 200, Normal, Mounted, T::N_("권한 조정")) \
    VERB(ExtendEstate, 50, Small, Mounted, T::N_("사유지 확장")) \
    VERB(SailingRegisterRoute, 100, Small, Plain, "") \
    VERB(SailingExplore, 200, Normal, Plain, T::N_("출항")) \
    VERB(SailingRoutes, 210, Normal, Plain, T::N_("배 타기")) \
    VERB(SailingTravel, 50, Small, Plain, T::N_("여행")) \
    VERB(SailingWithdraw, 300, Normal, Plain, T::N_("바로 전 섬으로 돌아가기")) \
    VERB(CloseGate, 310, Normal, Mounted, T::N_("닫기")) \
    VERB(OpenGate, 200, Normal, Mounted, T::N_("열기")) \
    VERB(Inventory, 200, Normal, Mounted, T::N_("내용물 보기")) \
    VERB(OpenTrap, 200, Normal, Plain, T::N_("함정 열기")) \
    VERB(OpenWorkbench, 200, Normal, Mounted, "") \
    VERB(Rest, 300, Normal, Plain, T::N_("휴식")) \
    VERB(ScribbleText, 90, Small, Plain, T::N_("메시지 적기")) \
    VERB(ScribbleDrawing, 90, Small, Plain, T::N_("그리기")) \
    VERB(SetAsHome, 90, Small, Mounted, T::N_("귀환 지점으로 지정")) \
    VERB(SetAsBase, 50, Small, Mounted, T::N_("거점으로 지정")) \
    VERB(Take, 200, Normal, KeepsMenu, "") \
    VERB(UseKiosk, 200, Normal, Mounted, T::N_("가판대")) \
    VERB(UseWarehouse, 400, Normal, Mounted, T::N_("창고 열기")) \
    VERB(Research, 200, Normal, Mounted, "") \
    VERB(BrokenInventory, 200, Normal, Plain, T::N_("내용물 꺼내기")) \
    VERB(Wash, 200, Normal, Plain, T::N_("씻기")) \
    VERB(Craft, 200, Normal, Mounted, T::N_("제작")) \
    VERB(Resurrect, 150, Normal, Plain, T::N_("심폐소생술")) \
    VERB(Revive, 200, Normal, Plain, T::N_("귀환 후 부활")) \
    VERB(SetReviveReward, 210, Normal, Plain, T::N_("구조 요청")) \
    VERB(Collect, 150, Normal, KeepsMenu, "") \
    VERB(InviteToClan, 50, Small, Mounted, T::N_("부족으로 초대")) \
    VERB(Plant, 200, Normal, Plain, T::N_("씨앗 심기")) \
    VERB(Fertilize, 100, Small, Plain, T::N_("비료 주기")) \
    VERB(Watering, 150, Normal, Plain, T::N_("물 주기")) \
    VERB(Uproot, 50, Small, Plain, T::N_("농작물 제거")) \
    VERB(Fire, 150, Normal, Plain, T::N_("불 붙이기")) \
    VERB(Extinguish, 80, Small, Plain, T::N_("불 끄기")) \
    VERB(Cage, 200, Normal, Plain, T::N_("동물 보관")) \
    VERB(Warp, 300, Normal, Plain, T::N_("워프")) \
    VERB(WarpBack, 90, Small, Plain, "") \
    VERB(InviteIntoParty, 10, Normal, Plain, T::N_("파티로 초대")) \
    VERB(CreateClan, 190, Normal, Plain, "") \
    VERB(Dye, 200, Normal, Mounted, T::N_("염색하기")) \
    VERB(GrowRapidly, 200, Normal, Mounted, T::N_("빠른 성장")) \
    VERB(ReadPinboard, 0, Small, Mounted, T::N_("게시판 읽기")) \
    VERB(Trough, 350, Normal, Plain, T::N_("먹이 보관")) \
    VERB(OnePunch, 0, Small, FromAfar, T::N_("티스톤 넣기")) \
    VERB(ViewPunchRanking, 0, Small, Mounted, T::N_("순위표")) \
    VERB(RideBalloon, 0, Small, Plain, T::N_("열기구 타기")) \
    VERB(Bleach, 190, Normal, Mounted, T::N_("탈색하기")) \
    VERB(NameArtifact, 0, Small, Mounted, T::N_("이름 짓기")) \
    VERB(RenameArtifact, 0, Small, Mounted, T::N_("이름 바꾸기")) \
    VERB(ChargeEffect, 0, Normal, Plain, T::N_("향 태우기")) \
    VERB(TakeEffect, 0, Normal, Plain, T::N_("향 사용하기")) \
    VERB(AcceptMission, 400, Normal, Mounted, T::N_("임무 받기")) \
    VERB(CancelMission, 380, Normal, Mounted, T::N_("임무 중단")) \
    VERB(CancelAllMissions, 150, Normal, Mounted, T::N_("임무 모두 중단")) \
    VERB(ReviveAtWarphole, 350, Normal, Plain, T::N_("워프홀 부활")) \
    VERB(Invest, 0, Small, Plain, T::N_("티스톤 묻기")) \
    VERB(ReportFactionProp, 0, Small, Plain, T::N_("연락 확인")) \
    VERB(DeliveryChlorophylForum, 300, Normal, Plain, T::N_("엽록포럼")) \
    VERB(DeliveryChamberOfPioneer, 300, Normal, Plain, T::N_("개척회의")) \
    VERB(DeliveryTheFirm, 300, Normal, Plain, T::N_("회사")) \
    VERB(DeliveryTheCommittee, 300, Normal, Plain, T::N_("위원회")) \
    VERB(DeliveryLama, 0, Small, Plain, T::N_("라마")) \
    VERB(DeliveryRescueTf, 300, Normal, Plain, T::N_("구조자TF")) \
    VERB(WarpCargoToPrivate, 0, Small, Mounted, T::N_("사유지로 전송")) \
    VERB(WarpCargoToClan, 0, Small, Mounted, T::N_("부족으로 전송")) \
    VERB(ActivateCargoReceiver, 0, Small, Mounted, T::N_("활성화")) \
    VERB(TaxToClanFund, 0, Small, Plain, "") \
    VERB(SetTaxPercentage, 0, Small, Plain, "") \
    VERB(GetCargoItems, 0, Small, Plain, T::N_("꺼내기")) \
    VERB(StartToOccupyCargoWarphole, 0, Small, Plain, T::N_("점령하기")) \
    VERB(GetProfile, 400, Normal, FromAfar | Mounted, T::N_("프로필 보기")) \
    VERB(Whisper, 390, Normal, FromAfar | Mounted, T::N_("1:1 대화하기")) \
    VERB(SendReport, 30, Small, FromAfar | Mounted, T::N_("신고")) \
    VERB(Mount, 250, Normal, OfVehicle, T::N_("타기")) \
    VERB(Dismount, 300, Normal, Mounted | OfVehicle, T::N_("내리기")) \
    VERB(OpenPetInven, 300, Normal, Mounted | OfVehicle, T::N_("가방")) \
    VERB(Feeding, 300, Normal, OfVehicle, T::N_("먹이 주기")) \
    VERB(ReturnPet, 50, Small, OfVehicle, T::N_("소환 해제")) \
    VERB(RenamePet, 20, Small, Mounted, T::N_("이름 변경")) \
    VERB(ResurrectPet, 300, Normal, Plain, T::N_("살리기")) \
    VERB(MountVehicle, 0, Small, OfVehicle, T::N_("투척기 타기")) \
    VERB(DismountVehicle, 0, Small, Plain, "") \
    VERB(AddProjectileToVehicle, 0, Small, OfVehicle, T::N_("투척물 넣기")) \
    VERB(BuildTutorialBoat, 300, Normal, Plain, T::N_("재료 넣기")) \
    VERB(ParticipateTutorialBoat, 310, Normal, Plain, T::N_("참여하기")) \
    VERB(DepartTutorial, 350, Normal, Plain, T::N_("떠나기")) \
    VERB(DepartTutorialAirballoon, 0, Small, Plain, T::N_("떠나기")) \
    VERB(RescueWithFood, 0, Normal, Plain, T::N_("생존식량 먹이기")) \
    VERB(RescueWithWater, 0, Normal, Plain, T::N_("물 주기")) \
    VERB(RescueWithMedicine, 0, Normal, Plain, T::N_("약 먹이기")) \
    VERB(RescueWithCpr, 0, Normal, Plain, T::N_("응급처치")) \
    VERB(ConfirmIdentity, 0, Normal, Plain, T::N_("신원 확인")) \
    VERB(BreakDownRadio, 0, Normal, Plain, T::N_("고장내기")) \
    VERB(SetAccess, 200, Normal, Mounted, T::N_("권한 설정")) \
    VERB(Dash, 100, Small, Walking, T::N_("대시")) \
    VERB(DeclareWar, 0, Small, FromAfar | Mounted, T::N_("선전포고")) \
    VERB(ClientSidePropAction, 200, Normal, Plain, "") \
    VERB(SkipPostprocess, 200, Normal, Mounted, T::N_("즉시 완료")) \
    VERB(PackArtifact, 300, Normal, Plain, T::N_("이삿짐 싸기")) \
    VERB(SearchWarphole, 300, Normal, Mounted, T::N_("워프홀 탐지")) \
    VERB(WarpToPort, 490, Normal, Plain, "") \
    VERB(WashBody, 250, Normal, Plain, T::N_("씻기")) \
    VERB(DrinkWater, 150, Normal, Plain, T::N_("물 마시기")) \
    VERB(InteractionArtifact, 200, Normal, Plain, "") \
    VERB(EstateMenu, 470, Normal, Mounted, "") \
    VERB(ReviveAtCamp, 200, Normal, Plain, T::N_("캠프에서 부활")) \
    VERB(Counterattack, 200, Normal, Plain, T::N_("반격")) \
    VERB(SelectWaterContainer, 200, Normal, Plain, T::N_("물 뜨기")) \
    VERB(DrawWater, 200, Normal, Plain, "") \
    VERB(MountAirBalloon, 200, Normal, OfVehicle, T::N_("열기구 타기")) \
    VERB(DismountAirBalloon, 200, Normal, Mounted | OfVehicle, T::N_("열기구 내리기")) \
    VERB(CaptureScreenShot, 200, Normal, Mounted, T::N_("스크린샷 캡쳐")) \
    VERB(OpenPetMenu, 0, Small, Plain, T::N_("동물 메뉴")) \
    VERB(GiveUpDistribution, 0, Small, FromAfar, T::N_("전리품 포기"))
// clang-format on

#define VERB_ROW(verb, priority, size, traits, name) \
    Verb{{#verb, static_cast<std::int64_t>(Interaction::verb)}, {priority, size}, traits, name},
constexpr Verb Verbs[] = {VERBS(VERB_ROW)};

#pragma GCC diagnostic push
#pragma GCC diagnostic error "-Wswitch"
#define VERB_CASE(verb, ...) case Interaction::verb:
[[maybe_unused]] constexpr void NameAll(Interaction action) {
    switch (action) { VERBS(VERB_CASE) break; }
}
#pragma GCC diagnostic pop
#undef VERB_CASE
#undef VERB_ROW
#undef VERBS

constexpr auto Members = [] {
    std::array<engine::Enumerator, std::size(Verbs)> members;
    std::ranges::transform(Verbs, members.begin(), &Verb::Member);
    return members;
}();

const bool AreNamed = [] {
    for (const Verb& verb : Verbs)
        if (!verb.Name.empty())
            T::SetName(ReflectionOf(Interaction{}), verb.Member.Value, verb.Name);
    return true;
}();

// Servers may know others.
const Verb& Find(Interaction action) {
    static constexpr Verb unknown{{"", 0}, {}, Plain, ""};
    const auto found = std::ranges::find(Verbs, action, &Verb::Action);
    return found == std::end(Verbs) ? unknown : *found;
}

bool Has(Interaction action, Traits trait) {
    return Find(action).Traits & trait;
}
}

constinit const engine::Type InteractionReflection = engine::MakeEnum<Interaction>("Interaction", Members, false);

const MenuAttribute& GetAttribute(Interaction verb) {
    return Find(verb).Menu;
}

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
bool IsVehicleAction(Interaction verb) {
    return Has(verb, OfVehicle);
}
bool IsMovingAction(Interaction verb) {
    return Has(verb, Walking);
}
}
