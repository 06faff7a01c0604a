#include "gamedata/InteractionVerbs.h"

#include <algorithm>
#include <map>

#include "engine/types/Reflect.h"
#include "text/T.h"

namespace InteractionData {

// Who adds a verb adds it here and to the table below: else it doesn't compile.
#define VERBS                                                                                                          \
    Invalid, None, Attack, BuildArtifact, DestructArtifact, RepairArtifact, CompleteArtifact, AddOnManage,             \
        HelpPostprocess, GetTimeline, Capsulate, RepairArtifactImmediately, EstateLicense, ExtendEstate,               \
        SailingRegisterRoute, SailingExplore, SailingRoutes, SailingTravel, SailingWithdraw, CloseGate, OpenGate,      \
        Inventory, OpenTrap, OpenWorkbench, Rest, ScribbleText, ScribbleDrawing, SetAsHome, SetAsBase, Take, UseKiosk, \
        UseWarehouse, Research, BrokenInventory, Wash, Craft, Resurrect, Revive, SetReviveReward, Collect,             \
        InviteToClan, Plant, Fertilize, Watering, Uproot, Fire, Extinguish, Cage, Warp, WarpBack, InviteIntoParty,     \
        CreateClan, Dye, GrowRapidly, ReadPinboard, Trough, OnePunch, ViewPunchRanking, RideBalloon, Bleach,           \
        NameArtifact, RenameArtifact, ChargeEffect, TakeEffect, AcceptMission, CancelMission, CancelAllMissions,       \
        ReviveAtWarphole, Invest, ReportFactionProp, DeliveryChlorophylForum, DeliveryChamberOfPioneer,                \
        DeliveryTheFirm, DeliveryTheCommittee, DeliveryLama, DeliveryRescueTf, WarpCargoToPrivate, WarpCargoToClan,    \
        ActivateCargoReceiver, TaxToClanFund, SetTaxPercentage, GetCargoItems, StartToOccupyCargoWarphole, GetProfile, \
        Whisper, SendReport, Mount, Dismount, OpenPetInven, Feeding, ReturnPet, RenamePet, ResurrectPet, MountVehicle, \
        DismountVehicle, AddProjectileToVehicle, BuildTutorialBoat, ParticipateTutorialBoat, DepartTutorial,           \
        DepartTutorialAirballoon, RescueWithFood, RescueWithWater, RescueWithMedicine, RescueWithCpr, ConfirmIdentity, \
        BreakDownRadio, SetAccess, Dash, DeclareWar, ClientSidePropAction, SkipPostprocess, PackArtifact,              \
        SearchWarphole, WarpToPort, WashBody, DrinkWater, InteractionArtifact, EstateMenu, ReviveAtCamp,               \
        Counterattack, SelectWaterContainer, DrawWater, MountAirBalloon, DismountAirBalloon, CaptureScreenShot,        \
        OpenPetMenu, GiveUpDistribution
REFLECT_ENUM(Interaction, VERBS)

namespace {
using L10N::T;
using enum Interaction;
using enum MenuType;

struct Verb {
    Interaction Action;
    MenuAttribute Menu;
    std::string_view Name;
};
constexpr Verb Verbs[] = {
    {Invalid, {0, Small}, {}},
    {None, {100, Small}, {}},
    {Attack, {200, Normal}, T::N_("공격!")},
    {BuildArtifact, {300, Normal}, T::N_("건설")},
    {DestructArtifact, {5, Small}, T::N_("제거")},
    {RepairArtifact, {50, Small}, T::N_("수리")},
    {CompleteArtifact, {310, Normal}, T::N_("완성")},
    {AddOnManage, {250, Normal}, T::N_("내부 꾸미기")},
    {HelpPostprocess, {310, Normal}, T::N_("마무리 도와주기")},
    {GetTimeline, {20, Small}, T::N_("이력 보기")},
    {Capsulate, {10, Small}, T::N_("포장")},
    {RepairArtifactImmediately, {0, Small}, T::N_("즉시 완료")},
    {EstateLicense, {200, Normal}, T::N_("권한 조정")},
    {ExtendEstate, {50, Small}, T::N_("사유지 확장")},
    {SailingRegisterRoute, {100, Small}, {}},
    {SailingExplore, {200, Normal}, T::N_("출항")},
    {SailingRoutes, {210, Normal}, T::N_("배 타기")},
    {SailingTravel, {50, Small}, T::N_("여행")},
    {SailingWithdraw, {300, Normal}, T::N_("바로 전 섬으로 돌아가기")},
    {CloseGate, {310, Normal}, T::N_("닫기")},
    {OpenGate, {200, Normal}, T::N_("열기")},
    {Inventory, {200, Normal}, T::N_("내용물 보기")},
    {OpenTrap, {200, Normal}, T::N_("함정 열기")},
    {OpenWorkbench, {200, Normal}, {}},
    {Rest, {300, Normal}, T::N_("휴식")},
    {ScribbleText, {90, Small}, T::N_("메시지 적기")},
    {ScribbleDrawing, {90, Small}, T::N_("그리기")},
    {SetAsHome, {90, Small}, T::N_("귀환 지점으로 지정")},
    {SetAsBase, {50, Small}, T::N_("거점으로 지정")},
    {Take, {200, Normal}, {}},
    {UseKiosk, {200, Normal}, T::N_("가판대")},
    {UseWarehouse, {400, Normal}, T::N_("창고 열기")},
    {Research, {200, Normal}, {}},
    {BrokenInventory, {200, Normal}, T::N_("내용물 꺼내기")},
    {Wash, {200, Normal}, T::N_("씻기")},
    {Craft, {200, Normal}, T::N_("제작")},
    {Resurrect, {150, Normal}, T::N_("심폐소생술")},
    {Revive, {200, Normal}, T::N_("귀환 후 부활")},
    {SetReviveReward, {210, Normal}, T::N_("구조 요청")},
    {Collect, {150, Normal}, {}},
    {InviteToClan, {50, Small}, T::N_("부족으로 초대")},
    {Plant, {200, Normal}, T::N_("씨앗 심기")},
    {Fertilize, {100, Small}, T::N_("비료 주기")},
    {Watering, {150, Normal}, T::N_("물 주기")},
    {Uproot, {50, Small}, T::N_("농작물 제거")},
    {Fire, {150, Normal}, T::N_("불 붙이기")},
    {Extinguish, {80, Small}, T::N_("불 끄기")},
    {Cage, {200, Normal}, T::N_("동물 보관")},
    {Warp, {300, Normal}, T::N_("워프")},
    {WarpBack, {90, Small}, {}},
    {InviteIntoParty, {10, Normal}, T::N_("파티로 초대")},
    {CreateClan, {190, Normal}, {}},
    {Dye, {200, Normal}, T::N_("염색하기")},
    {GrowRapidly, {200, Normal}, T::N_("빠른 성장")},
    {ReadPinboard, {0, Small}, T::N_("게시판 읽기")},
    {Trough, {350, Normal}, T::N_("먹이 보관")},
    {OnePunch, {0, Small}, T::N_("티스톤 넣기")},
    {ViewPunchRanking, {0, Small}, T::N_("순위표")},
    {RideBalloon, {0, Small}, T::N_("열기구 타기")},
    {Bleach, {190, Normal}, T::N_("탈색하기")},
    {NameArtifact, {0, Small}, T::N_("이름 짓기")},
    {RenameArtifact, {0, Small}, T::N_("이름 바꾸기")},
    {ChargeEffect, {0, Normal}, T::N_("향 태우기")},
    {TakeEffect, {0, Normal}, T::N_("향 사용하기")},
    {AcceptMission, {400, Normal}, T::N_("임무 받기")},
    {CancelMission, {380, Normal}, T::N_("임무 중단")},
    {CancelAllMissions, {150, Normal}, T::N_("임무 모두 중단")},
    {ReviveAtWarphole, {350, Normal}, T::N_("워프홀 부활")},
    {Invest, {0, Small}, T::N_("티스톤 묻기")},
    {ReportFactionProp, {0, Small}, T::N_("연락 확인")},
    {DeliveryChlorophylForum, {300, Normal}, T::N_("엽록포럼")},
    {DeliveryChamberOfPioneer, {300, Normal}, T::N_("개척회의")},
    {DeliveryTheFirm, {300, Normal}, T::N_("회사")},
    {DeliveryTheCommittee, {300, Normal}, T::N_("위원회")},
    {DeliveryLama, {0, Small}, T::N_("라마")},
    {DeliveryRescueTf, {300, Normal}, T::N_("구조자TF")},
    {WarpCargoToPrivate, {0, Small}, T::N_("사유지로 전송")},
    {WarpCargoToClan, {0, Small}, T::N_("부족으로 전송")},
    {ActivateCargoReceiver, {0, Small}, T::N_("활성화")},
    {TaxToClanFund, {0, Small}, {}},
    {SetTaxPercentage, {0, Small}, {}},
    {GetCargoItems, {0, Small}, T::N_("꺼내기")},
    {StartToOccupyCargoWarphole, {0, Small}, T::N_("점령하기")},
    {GetProfile, {400, Normal}, T::N_("프로필 보기")},
    {Whisper, {390, Normal}, T::N_("1:1 대화하기")},
    {SendReport, {30, Small}, T::N_("신고")},
    {Mount, {250, Normal}, T::N_("타기")},
    {Dismount, {300, Normal}, T::N_("내리기")},
    {OpenPetInven, {300, Normal}, T::N_("가방")},
    {Feeding, {300, Normal}, T::N_("먹이 주기")},
    {ReturnPet, {50, Small}, T::N_("소환 해제")},
    {RenamePet, {20, Small}, T::N_("이름 변경")},
    {ResurrectPet, {300, Normal}, T::N_("살리기")},
    {MountVehicle, {0, Small}, T::N_("투척기 타기")},
    {DismountVehicle, {0, Small}, {}},
    {AddProjectileToVehicle, {0, Small}, T::N_("투척물 넣기")},
    {BuildTutorialBoat, {300, Normal}, T::N_("재료 넣기")},
    {ParticipateTutorialBoat, {310, Normal}, T::N_("참여하기")},
    {DepartTutorial, {350, Normal}, T::N_("떠나기")},
    {DepartTutorialAirballoon, {0, Small}, T::N_("떠나기")},
    {RescueWithFood, {0, Normal}, T::N_("생존식량 먹이기")},
    {RescueWithWater, {0, Normal}, T::N_("물 주기")},
    {RescueWithMedicine, {0, Normal}, T::N_("약 먹이기")},
    {RescueWithCpr, {0, Normal}, T::N_("응급처치")},
    {ConfirmIdentity, {0, Normal}, T::N_("신원 확인")},
    {BreakDownRadio, {0, Normal}, T::N_("고장내기")},
    {SetAccess, {200, Normal}, T::N_("권한 설정")},
    {Dash, {100, Small}, T::N_("대시")},
    {DeclareWar, {0, Small}, T::N_("선전포고")},
    {ClientSidePropAction, {200, Normal}, {}},
    {SkipPostprocess, {200, Normal}, T::N_("즉시 완료")},
    {PackArtifact, {300, Normal}, T::N_("이삿짐 싸기")},
    {SearchWarphole, {300, Normal}, T::N_("워프홀 탐지")},
    {WarpToPort, {490, Normal}, {}},
    {WashBody, {250, Normal}, T::N_("씻기")},
    {DrinkWater, {150, Normal}, T::N_("물 마시기")},
    {InteractionArtifact, {200, Normal}, {}},
    {EstateMenu, {470, Normal}, {}},
    {ReviveAtCamp, {200, Normal}, T::N_("캠프에서 부활")},
    {Counterattack, {200, Normal}, T::N_("반격")},
    {SelectWaterContainer, {200, Normal}, T::N_("물 뜨기")},
    {DrawWater, {200, Normal}, {}},
    {MountAirBalloon, {200, Normal}, T::N_("열기구 타기")},
    {DismountAirBalloon, {200, Normal}, T::N_("열기구 내리기")},
    {CaptureScreenShot, {200, Normal}, T::N_("스크린샷 캡쳐")},
    {OpenPetMenu, {0, Small}, T::N_("동물 메뉴")},
    {GiveUpDistribution, {0, Small}, T::N_("전리품 포기")},
};

#pragma GCC diagnostic push
#pragma GCC diagnostic error "-Wswitch"
#define VERB_CASE(verb) case verb:
constexpr bool IsListed(Interaction action) {
    switch (action) { ENGINE_EACH(VERB_CASE, VERBS) break; }
    return std::ranges::count(Verbs, action, &Verb::Action) == 1;
}
#pragma GCC diagnostic pop
#undef VERB_CASE
#undef VERBS
static_assert(std::ranges::all_of(InteractionListing::Members, [](const engine::Enumerator& verb) {
    return IsListed(static_cast<Interaction>(verb.Value));
}));

const std::map<Interaction, MenuAttribute>& GetPriorities() {
    static const auto priorities = [] {
        std::map<Interaction, MenuAttribute> all;
        for (const Verb& verb : Verbs)
            all.emplace(verb.Action, verb.Menu);
        return all;
    }();
    return priorities;
}

const bool AreNamed = [] {
    for (const Verb& verb : Verbs)
        if (!verb.Name.empty())
            T::SetName(ReflectionOf(Interaction{}), static_cast<std::int64_t>(verb.Action), verb.Name);
    return true;
}();
}

const MenuAttribute& GetAttribute(Interaction verb) {
    static const MenuAttribute unknown;
    const auto found = GetPriorities().find(verb);
    return found == GetPriorities().end() ? unknown : found->second;
}

bool IsBefore(Interaction a, Interaction b) {
    const int first = GetAttribute(a).Priority, second = GetAttribute(b).Priority;
    return first != second ? first > second : a < b;
}

bool IsKeepInteractionMenuAction(Interaction verb) {
    return verb == Take || verb == Collect;
}

bool IsRangeInteractionMenuAction(Interaction verb) {
    static constexpr Interaction verbs[] = {Attack,     OnePunch,   GetProfile,        Whisper,
                                            SendReport, DeclareWar, GiveUpDistribution};
    return std::ranges::count(verbs, verb) > 0;
}

bool IsRidableAction(Interaction verb) {
    static constexpr Interaction verbs[] = {CompleteArtifact,
                                            AddOnManage,
                                            HelpPostprocess,
                                            GetTimeline,
                                            RepairArtifactImmediately,
                                            EstateLicense,
                                            ExtendEstate,
                                            CloseGate,
                                            OpenGate,
                                            Inventory,
                                            OpenWorkbench,
                                            SetAsHome,
                                            SetAsBase,
                                            UseKiosk,
                                            UseWarehouse,
                                            Research,
                                            Craft,
                                            InviteToClan,
                                            Dye,
                                            GrowRapidly,
                                            ReadPinboard,
                                            ViewPunchRanking,
                                            Bleach,
                                            NameArtifact,
                                            RenameArtifact,
                                            AcceptMission,
                                            CancelMission,
                                            CancelAllMissions,
                                            WarpCargoToPrivate,
                                            WarpCargoToClan,
                                            ActivateCargoReceiver,
                                            GetProfile,
                                            Whisper,
                                            SendReport,
                                            Dismount,
                                            OpenPetInven,
                                            RenamePet,
                                            SetAccess,
                                            DeclareWar,
                                            SkipPostprocess,
                                            SearchWarphole,
                                            EstateMenu,
                                            DismountAirBalloon,
                                            CaptureScreenShot};
    return std::ranges::count(verbs, verb) > 0;
}

bool IsVehicleAction(Interaction verb) {
    static constexpr Interaction verbs[] = {
        Mount,           Dismount,          OpenPetInven, Feeding, ReturnPet, MountVehicle, AddProjectileToVehicle,
        MountAirBalloon, DismountAirBalloon};
    return std::ranges::count(verbs, verb) > 0;
}

bool IsMovingAction(Interaction verb) {
    return verb == Dash;
}
}
