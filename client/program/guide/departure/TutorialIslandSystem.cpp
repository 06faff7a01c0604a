/*
 * Takes the player off the first islands: server messages about a shared raft become a building, a
 * tooltip and material slots, and the player's touches become requests. The crew can come together
 * with the raft or in a message of its own, before or after it, so steps that need both test for
 * both and are run from either side. The last request of a departure, for a region or from a
 * Safehouse port, is parked in _departure until the session is ready for it.
 */
#include "guide/departure/TutorialIslandSystem.h"

#include <algorithm>
#include <utility>

#include "buildings/Artifact.h"
#include "buildings/ArtifactManager.h"
#include "buildings/Blueprint.h"
#include "buildings/BuildSlotContainer.h"
#include "core/Session.h"
#include "crafting/making/CraftGroup.h"
#include "engine/routines/Routine.h"
#include "engine/ui/Widget.h"
#include "guide/PlayGuideSystem.h"
#include "guide/departure/TutorialBoatTooltip.h"
#include "interaction/InteractionObject.h"
#include "interaction/InteractionSystem.h"
#include "items/IconMoveEffectGroup.h"
#include "items/InventorySystem.h"
#include "net/Connections.h"
#include "net/ProtocolMessages.h"
#include "render/MainCamera.h"
#include "text/T.h"
#include "ui/UIExtension.h"
#include "ui/UIManager.h"
#include "uikit/PopupGroup.h"
#include "uikit/PresetColor.h"
#include "uikit/curtains/BlankLoadingCurtain.h"
#include "uikit/curtains/LoadingCurtainGroup.h"
#include "world/TerrainA6.h"

using L10N::T;
using Interaction = InteractionData::Interaction;
using Shared::Region::Role;

namespace {
constexpr const char* DepartFlow = "depart_tutorial_flow";
constexpr const char* BoatFlow = "TutorialBoat";

// Gives null when the target is no Artifact, so callers have to test the result.
Artifact* BuildingOf(const InteractionObject& target) {
    return dynamic_cast<Artifact*>(target.ImmovableTarget());
}
}

TutorialIslandSystem::TutorialIslandSystem() : _boatSlots(std::make_unique<BuildSlotContainer>()) {}
// Defined here because the header only declares BuildSlotContainer, and unique_ptr needs the
// complete type to delete it.
TutorialIslandSystem::~TutorialIslandSystem() = default;

void TutorialIslandSystem::OnCreate() {
    R7Network::Connection& server = Connections::Frontend();
    server.On<Messages::AppearTutorialBoat>(
        *this, [this](const Messages::AppearTutorialBoat& message, const R7Network::PacketHeader& header) {
            OnAppearTutorialBoat(message, header.Time);
        });
    server.On<Messages::TutorialBoatSessions>(*this, &TutorialIslandSystem::OnSessions);
    server.On<Messages::TutorialBoatMaterialUpdated>(
        *this, [this](const Messages::TutorialBoatMaterialUpdated& message) { OnMaterialUpdated(message); });
    server.On<Messages::DepartTutorialReady>(*this, &TutorialIslandSystem::OnDepartReady);
    // A departure that still waits belongs to the scene that closes. Kept, it would be sent when a
    // later one gets ready.
    Session::MainSceneClosed.Add(*this, [this] { _departure = nullptr; });
    AddVerbs();
}

void TutorialIslandSystem::AddVerbs() {
    InteractionSystem& interactions = InteractionSystem::Instance();
    interactions.AddInteractionHandler(Interaction::BuildTutorialBoat,
                                       [this](const InteractionObject&) { OpenBuilding(); });
    // The same verb acts by the role of the region: on a Tutorial island the request goes out at
    // once, in a Safehouse the signal lets the window ask where to go first. With another role
    // nothing happens.
    interactions.AddInteractionHandler(Interaction::DepartTutorial, [this](const InteractionObject& target) {
        Artifact* port = BuildingOf(target);
        if (port && Session::Region.Role() == Role::Tutorial)
            SendDepartTutorial(port->EntityId, port->WorldTile);
        else if (port && Session::Region.Role() == Role::Safehouse)
            ReadyToDepartSafeHouse(*port);
    });
    interactions.AddInteractionHandler(Interaction::DepartTutorialAirballoon, [this](const InteractionObject& target) {
        Artifact* port = BuildingOf(target);
        if (port && Session::Region.Role() == Role::Safehouse)
            ReadyToDepartSafeHouse(*port);
    });
}

// --- The raft and its crews

void TutorialIslandSystem::OnAppearTutorialBoat(const Messages::AppearTutorialBoat& message, double eventTime) {
    // The last argument is the longer side of the footprint, so a raft of 3 by 5 passes 5. Without
    // a manager there is no raft, and the whole message is dropped, its crews included.
    Artifact* boat =
        ArtifactManager::HasInstance()
            ? ArtifactManager::Instance()->Add(message.EntityId, message.Tile, message.EntityType, message.Rotation,
                                               message.Size, std::max(message.Size.x, message.Size.y))
            : nullptr;
    if (!boat)
        return;
    boat->FounderId = message.FounderEntityId;
    boat->SetArtifactState(message.States, eventTime);
    boat->SetTagList(message.Tags._Tags);
    boat->UpdateDisplay(message.Display);
    // Runs before _tutorialBoat is set, so on a first appearance it stores the crew but shows no
    // progress and begins no flow. The callback below catches up on both.
    OnSessions(message.Status);
    _tutorialBoat = boat;
    ListenToTouches();
    // The callback may come later, and the raft can be gone by then. AskAgainToDepart relies on
    // the test made here and has none of its own.
    TerrainA6::OnReady(*this, [this] {
        if (!_tutorialBoat)
            return;
        ShowProgress();
        BeginBoatFlow();
        AskAgainToDepart();
        if (_boatSlots->Artifact.Id() != _tutorialBoat.Id())  // else he may be choosing materials for it
            _boatSlots->Set(*_tutorialBoat, InventorySystem::Instance().PlayerInventory());
        _boatSlots->SetPrevAssignedItemsDummyCount(_session.Materials);
    });
}

void TutorialIslandSystem::OnSessions(const Messages::TutorialBoatSessions& message) {
    // Has to be read before _session is replaced, or joining and leaving could not be told from a
    // mere change of materials.
    const bool hadSession = HasSession();
    // Takes the first crew that lists this player. If none does, _session becomes an empty one,
    // and HasSession is false from here on.
    const auto own = std::ranges::find_if(message.Sessions, [](const Messages::TutorialSession& session) {
        return std::ranges::count(session.Players, Session::PlayerId) > 0;
    });
    _session = own == message.Sessions.end() ? Messages::TutorialSession() : *own;
    if (_tutorialBoat || HasSession())
        ListenToTouches();
    ShowProgress();
    _boatSlots->SetPrevAssignedItemsDummyCount(_session.Materials);
    // True on joining as well as on leaving. BeginBoatFlow tests for a crew itself, so on leaving
    // only the touch is sent again for the current target.
    if (HasSession() != hadSession) {
        BeginBoatFlow();
        if (InteractionSystem::Instance().Target)  // other verbs hold now
            InteractionSystem::Instance().SendTouchMsg();
    }
    // Comes after the session and the counts are stored, so that the slots and the listeners of
    // the signal find the new state.
    _boatSlots->OnSlotMaterialUpdate();
    TutorialSessionUpdated();
}

void TutorialIslandSystem::BeginBoatFlow() {
    if (HasSession() && _tutorialBoat)
        PlayGuideSystem::Instance().BeginFlow(BoatFlow, true);
}

// Who has no crew joins one by touching the raft.
void TutorialIslandSystem::ListenToTouches() {
    // The first call gets false and registers the handler, later ones get true and return. A
    // handler added twice would ask to join twice for one touch.
    if (std::exchange(_hearsTouches, true))
        return;
    InteractionSystem::Instance().PreTouchTarget.Add(*this, [this](const InteractionObject& target, bool& isConsumed) {
        // Leaves isConsumed alone unless the touch is a request to join, so members of a crew
        // still reach the usual verbs of the raft.
        if (HasSession() || !_tutorialBoat || target.Target() != &_tutorialBoat->Object())
            return;
        SendParticipateTutorialBoat(_tutorialBoat->EntityId, _tutorialBoat->WorldTile);
        isConsumed = true;
    });
}

void TutorialIslandSystem::ShowProgress() const {
    const auto blueprint = _tutorialBoat && HasSession() ? _tutorialBoat->Blueprint : nullptr;
    PopupGroup* popups = UIManager::Popup();
    auto* tooltip = blueprint && popups ? popups->Tooltip<TutorialBoatTooltip>() : nullptr;
    if (!tooltip)
        return;
    const auto in = [](const auto& text, const engine::Color& color) {
        return UIExtension::ToEncodedColor(T::Format("{0}", text), color);
    };
    TutorialBoatTooltip::Rows rows;
    for (const auto& slot : blueprint->Slots) {
        // With 3 of 5 there, the row reads 3 / 5 with a yellow 3 and the rest in white. With 5 of
        // 5 the whole row turns light gray.
        const int put = _session.Materials.Get(slot->Id);
        const bool isFull = put == slot->Count;
        const engine::Color& main = isFull ? PresetColor::UILightGray : PresetColor::UIWhite;
        rows.emplace_back(in(slot->Name, main), T::Format("{0} / {1}", in(put, isFull ? main : PresetColor::UIYellow),
                                                          in(slot->Count, main)));
    }
    // Just an upper bound: the tooltip hides itself as soon as its target is gone.
    constexpr float LongTime = 3600;
    tooltip->Set(*_tutorialBoat, std::string(T::_("탈출용 뗏목")), std::move(rows));
    tooltip->Show(LongTime);
}

// --- Materials

void TutorialIslandSystem::OpenBuilding() {
    auto* making = UIManager::FindScript<CraftGroup>();
    if (!making || !_tutorialBoat)
        return;
    _boatSlots->Set(*_tutorialBoat, InventorySystem::Instance().PlayerInventory());
    _boatSlots->SetPrevAssignedItemsDummyCount(_session.Materials);
    // Comes last, when the slots know both the raft and what the crew has already put in.
    _boatSlots->SelectFirstIncompletedSlot();
    making->Open(*_boatSlots,
                 {.PutMaterials = [this] { SendPutTutorialBoatMaterials(); }, .Build = {}, .IsEstimated = false});
}

void TutorialIslandSystem::SendPutTutorialBoatMaterials() {
    if (!_tutorialBoat)
        return;
    Connections::Frontend().Send(Messages::PutMaterialsIntoTutorialBoat{
        _tutorialBoat->EntityId, _tutorialBoat->WorldTile,
        _boatSlots->CreateMaterialsDictionary(0, false).value_or(SlotContainer::ItemsBySlot<std::string>())});
    // Told at once, without waiting for an answer. The counts in _session change only when
    // OnSessions brings new ones.
    UIManager::SystemMsg(T::_("뗏목 재료를 일부 넣었습니다."), 3);
    if (auto* flights = UIManager::FindScript<IconMoveEffectGroup>())
        flights->RegisterSlotContainer(*_boatSlots, MainCamera::WorldToUIPos(_tutorialBoat->InteractionPosition()));
}

// Only tells the crew who brought what; the progress itself comes through OnSessions. News of
// other crews is dropped, and so is a message without materials.
void TutorialIslandSystem::OnMaterialUpdated(const Messages::TutorialBoatMaterialUpdated& message) const {
    if (!HasSession() || message.SessionId != _session.SessionId)
        return;
    std::string things;
    for (const auto& material : message.Materials)
        things += (things.empty() ? "" : ", ") + T::_("{0} {1}개", material.Item1, material.Item2);
    if (things.empty())
        return;
    const std::string who = message.PlayerName.value_or(std::string(T::_("[89D2FF]리더 같은 이[-]")));
    UIManager::SystemMsg(T::_("{0}님이 {1}를 뗏목 재료로 넣었습니다", who, things), 4);
}

// --- Away

void TutorialIslandSystem::OnDepartReady(const Messages::DepartTutorialReady& message) {
    PlayGuideSystem& guide = PlayGuideSystem::Instance();
    guide.FinishLines();
    // The departure hangs on this callback, so it is handed over before the flow begins. It holds
    // a copy of the message, because the reference ends with this handler.
    guide.ReloadFlow(DepartFlow, [self = engine::Ref(this), message] {
        if (self)
            self->StartRoutine(self->CoDepart(message));
    });
    guide.BeginFlow(DepartFlow, true);
}

// Takes the message by value, since a coroutine lives on after its caller has returned. It waits
// until the curtain is opaque; with no curtain, or one destroyed meanwhile, the loop ends and the
// departure goes on.
engine::Routine TutorialIslandSystem::CoDepart(Messages::DepartTutorialReady goal) {
    auto* curtains = UIManager::FindScript<LoadingCurtainGroup>();
    engine::Ref<BlankLoadingCurtain> curtain = curtains ? curtains->Show<BlankLoadingCurtain>() : nullptr;
    while (curtain && curtain->Widget()->FinalAlpha() < 1)
        co_await engine::NextFrame();
    DepartOnceReady([this, goal] { SendDepartTutorialFor(goal.TargetRegionId, goal.EntryPointOffset); });
}

// Who was about to sail when he left the game, or lost the line, sails now.
void TutorialIslandSystem::AskAgainToDepart() {
    if (PlayGuideSystem::Instance().IsFlowRestored(DepartFlow))
        SendDepartTutorial(_tutorialBoat->EntityId, _tutorialBoat->WorldTile);
}

void TutorialIslandSystem::DepartOnceReady(std::function<void()> depart) {
    // Stored before the callback is registered, because a session that is ready already may call
    // it at once. There is room for one departure, and a newer one replaces it.
    _departure = std::move(depart);
    Session::AddOnReady(*this, &TutorialIslandSystem::SendDeparture);
}

void TutorialIslandSystem::SendDeparture() {
    // Emptied before the call, so a second ready event sends nothing, and a departure set by the
    // call itself is not wiped out.
    if (const auto depart = std::exchange(_departure, nullptr))
        depart();
}

void TutorialIslandSystem::SendParticipateTutorialBoat(const std::string& entityId, const Point2& tile) {
    Connections::Frontend().Send(Messages::ParticipateTutorialBoat{entityId, tile});
}
void TutorialIslandSystem::SendDepartTutorial(const std::string& entityId, const Point2& tile) {
    Connections::Frontend().Send(Messages::DepartTutorial{entityId, tile});
}
void TutorialIslandSystem::SendDepartTutorialFor(const std::string& regionId, std::int32_t offset) {
    Connections::Frontend().Send(Messages::DepartTutorialFor{regionId, offset});
}
