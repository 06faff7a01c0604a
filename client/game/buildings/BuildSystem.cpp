/*
 * Sends the player's building requests to the server and turns the answers and broadcasts into
 * signals, timers, effects and sounds. A site is claimed or asked for, bound to the slot
 * container, supplied with the selected materials and then built; PutMaterials() and Build() both
 * act on whatever site is bound at that moment. Claiming and building start a timer on a guessed
 * duration, which the server's own figure replaces. Answers come later, when a building may be
 * gone, so handlers look it up again or hold it by EntityRef. Packed buildings and wall add-ons go
 * their own way, without the slot container.
 */
#include "buildings/BuildSystem.h"

#include "buildings/Artifact.h"
#include "buildings/ArtifactManager.h"
#include "buildings/ArtifactWork.h"
#include "buildings/BuildSlotContainer.h"
#include "buildings/ModelComponent.h"
#include "buildings/kinds/ModularArtifact.h"
#include "core/KUtility.h"
#include "core/Session.h"
#include "interaction/InteractionMenu.h"
#include "interaction/InteractionObject.h"
#include "interaction/InteractionSystem.h"
#include "items/InventorySystem.h"
#include "items/LowEnergyWarning.h"
#include "messages/buildings/AddOns.h"
#include "messages/buildings/ArtifactUse.h"
#include "messages/buildings/Capsule.h"
#include "messages/buildings/Construction.h"
#include "messages/world/EnergyWarning.h"
#include "messages/world/Timer.h"
#include "net/Connections.h"
#include "net/ProtocolMessages.h"
#include "player/EntityRef.h"
#include "player/LostWork.h"
#include "player/PlayerController.h"
#include "player/animation/MotionMap.h"
#include "player/fights/DeathActionDescriptor.h"
#include "player/riding/VehicleBase.h"
#include "render/particles/ParticleManager.h"
#include "sound/SoundManager.h"
#include "ui/UIManager.h"
#include "uikit/LoadingRingWidget.h"
#include "uikit/PopupGroup.h"
#include "world/TerrainA6.h"

using engine::Vec2;
using engine::Vec3;
using R7Network::Packet;
using R7Network::PacketHeader;

namespace {
constexpr const char *BuildFinishedParticle = "Particle/FX_BuildingCom_01.prefab",
                     *BuildFinishedSound = "UI_Building_Success_01",
                     *CapsulateArtifactParticle = "Particle/FX_CapsulateArtifact.prefab",
                     *CapsulateArtifactSound = "UI_Capsulate_Artifact_01";
constexpr float GuessedSeconds = 10;  // until the server tells how long it takes
constexpr float RetryAfter = 0.5f;
// Counts lookups, not repeats: five lookups have four waits of RetryAfter between them.
constexpr int Tries = 5;

float GuessedDuration() {
    // With a ping of 0.2 the timer starts at 10.2.
    return static_cast<float>(Connections::Frontend().Ping()) + GuessedSeconds;
}

void Celebrate(const char* particle, const char* sound, const Vec3& position) {
    ParticleManager::Emit(particle, {.Position = position});
    SoundManager::PlayEvent(sound, SoundPosition::Fix(position));
}

Vec3 MiddleOf(const Point2& tile, const Point2& size) {
    // Half the size is added to the corner as vectors, so odd sizes keep their half tile: corner
    // (10, 20) with size (3, 2) gives (11.5, 21).
    return TerrainA6::TilePositionToClientPosition(tile.ToVector2() + size.ToVector2() * 0.5f, false);
}

LoadingRingWidget* LoadingRing() {
    return UIManager::Popup() ? UIManager::Popup()->LoadingRing() : nullptr;
}

// A ring that others show stays.
void HideLoadingRing() {
    if (LoadingRingWidget* ring = LoadingRing(); ring && ring->AttachMode() == LoadingRingWidget::Mode::ClientPosition)
        ring->Hide();
}
}

BuildSystem::BuildSystem() : _slotContainer(std::make_unique<BuildSlotContainer>()) {}
// Defined here because the header only declares BuildSlotContainer, and unique_ptr needs the whole
// type to delete it.
BuildSystem::~BuildSystem() = default;

void BuildSystem::OnCreate() {
    R7Network::Connection& server = Connections::Frontend();
    // Goes by who built, while OnArtifactCompleted() goes by who founded the site; the two need
    // not be the same player.
    server.On<Messages::ArtifactBuilt>(*this, [this](const Messages::ArtifactBuilt& message) {
        Artifact* artifact = ArtifactManager::Instance()->Find(message.EntityId);
        if (artifact && message.BuilderId == Session::PlayerId)
            BuildFinished(*artifact);
    });
    server.On<Messages::ArtifactCompleted>(*this, &BuildSystem::OnArtifactCompleted);
    server.On<Messages::ArtifactCapsulated>(*this, [](const Messages::ArtifactCapsulated& message) {
        Celebrate(CapsulateArtifactParticle, CapsulateArtifactSound, MiddleOf(message.Tile, message.Size));
    });
    server.On<Messages::ArtifactPlaced>(*this, [](const Messages::ArtifactPlaced& message) {
        Celebrate(BuildFinishedParticle, BuildFinishedSound, MiddleOf(message.Tile, message.Size));
    });
    // Materials that arrive unasked, for instance when someone else adds some, count only for the
    // bound site; for another one SetMaterials() returns false and the slots are not touched.
    server.On<Messages::ArtifactMaterials>(*this, [this](const Messages::ArtifactMaterials& message) {
        if (SetMaterials(message))
            _slotContainer->OnSlotMaterialUpdate();
    });
    server.On<Messages::ArtifactResponse>(*this, [](const Messages::ArtifactResponse& message) {
        // Only a successful rest at a building that is still known here is recorded.
        if (!message.Success || message.Action != "rest" || !ArtifactManager::Instance()->Find(message.ArtifactId))
            return;
        DeathActionDescriptor::SetLastAction(DeathActionDescriptor::ActionType::Rest);
        Session::Happened("rest", {});
    });
    Session::MainSceneLoaded.Add(*this, &BuildSystem::OnMainSceneLoaded);
    InteractionSystem::Instance().PostTouched.Add(
        *this, [](InteractionMenuList& menu, const InteractionObject& target) {
            // The cast gives null for a target that is no building, and the entry is added only
            // while the timer after the building's process still runs.
            const auto* artifact = dynamic_cast<const Artifact*>(target.ImmovableTarget());
            if (artifact && artifact->PostProcessTimer && !artifact->PostProcessTimer->IsStop())
                menu.Add(InteractionMenuData(InteractionData::Interaction::SkipPostprocess));
        });
}

void BuildSystem::OnMainSceneLoaded() {
    // In the prologue no timers are made, so OccupyArtifactSite() and Build() return at once on
    // their null checks.
    if (Session::IsPrologueMode())
        return;
    ParticleManager::Cache(BuildFinishedParticle);
    SoundManager::PrepareEvent(BuildFinishedSound);
    const auto makeTimer = [](const char* subject, engine::Signal<PredictTimer&>& started, engine::Signal<>& ended) {
        auto timer = std::make_unique<PredictTimer>(Session::PlayerId, subject);
        // The captures refer to the system's own signals, not to the parameters, so they hold
        // after makeTimer has returned. The signals are declared before the timers and so outlive
        // them.
        timer->Started.Add([&started](PredictTimer& running) { started(running); });
        timer->Ended.Add([&ended](PredictTimer&) { ended(); });
        return timer;
    };
    _occupyTimer = makeTimer("Occupy", OccupyStarted, OccupyEnded);
    _buildTimer = makeTimer("Building", BuildStarted, BuildEnded);
}

// --- The site

void BuildSystem::OccupyArtifactSite(const Messages::OccupyArtifactSite& site) {
    if (!_occupyTimer)
        return;
    // Runs on the guess at once, so that the player sees progress before the server has answered.
    _occupyTimer->Play(GuessedDuration());
    Connections::Frontend()
        .Send(site)
        .On<Messages::Timer>(*this,
                             [this](const Messages::Timer& answer) {
                                 // A timer that has stopped in the meantime must not be started
                                 // again by a late duration.
                                 if (!_occupyTimer->Timer()->IsStop())
                                     _occupyTimer->Play(answer.Duration);
                             })
        .On<Messages::Occupied>(*this, [this](const Messages::Occupied& answer) { OnOccupied(answer.EntityId, Tries); })
        .Rest(*this, [this](const Packet& answer) {
            LostWork::Tell(answer);
            _occupyTimer->Stop();
        });
}

// The site may appear a little later.
void BuildSystem::OnOccupied(const std::string& entityId, int triesLeft) {
    // Each failed lookup schedules the next with one try less: 5, 4, 3, 2, 1. After the last one
    // it gives up silently, with nothing bound and ArtifactOccupied not raised.
    if (Artifact* site = ArtifactManager::Instance()->Find(entityId)) {
        Bind(*site);
        ArtifactOccupied();
    } else if (triesLeft > 1) {
        KUtility::DelayedCall(
            *this, [this, entityId, triesLeft] { OnOccupied(entityId, triesLeft - 1); }, RetryAfter);
    }
}

void BuildSystem::Bind(Artifact& site) {
    _slotContainer->Set(site, InventorySystem::Instance().PlayerInventory());
}

void BuildSystem::RequestArtifactMaterials(Artifact& site) {
    // The ring is hidden in the All handler and not in the one for the materials, so that it does
    // not depend on the site still being there.
    if (LoadingRingWidget* ring = LoadingRing())
        ring->AttachToClientPosition(TerrainA6::TilePositionToClientPosition(site.CenterTile(), false));
    Connections::Frontend()
        .Ask(Messages::GetArtifact{site.EntityId, site.WorldTile})
        .On<Messages::ArtifactMaterials>(
            *this,
            [this, site = EntityRef<Artifact>(&site)](const Messages::ArtifactMaterials& answer) {
                // By the time of the answer the site may be gone or finished, and then there is
                // nothing to go on with.
                if (!site || site->BuildCompleted())
                    return;
                // Bind() must come first: SetMaterials() compares the message with the bound site
                // and writes into the slots that Bind() creates.
                Bind(*site);
                SetMaterials(answer);
                // Bind() chose a slot before the materials were in. If slot 0 turns out to be
                // full, the choice has to move on.
                _slotContainer->SelectFirstIncompletedSlot();
                ArtifactOccupied();
            })
        .All(*this, [](const Packet&) { HideLoadingRing(); });
}

bool BuildSystem::SetMaterials(const Messages::ArtifactMaterials& message) {
    const Artifact* site = _slotContainer->Artifact;
    if (!site || site->EntityId != message.EntityId)
        return false;
    _slotContainer->SetPrevMaterial(message.Materials);
    return true;
}

// Sends the selection by slot, or an empty map if none can be made. An empty onSuccess is allowed;
// it is called only on OK, and any other answer goes to LostWork.
void BuildSystem::PutMaterials(std::function<void()> onSuccess) {
    const Artifact* site = _slotContainer->Artifact;
    if (!site)
        return;
    Connections::Frontend()
        .Send(Messages::PutMaterialsIntoArtifact{
            site->EntityId, site->WorldTile,
            _slotContainer->CreateMaterialsDictionary(0, false).value_or(SlotContainer::ItemsBySlot<std::string>())})
        .On<Messages::OK>(*this,
                          [onSuccess](const Messages::OK&) {
                              if (onSuccess)
                                  onSuccess();
                          })
        .Rest(LostWork::Tell);
}

void BuildSystem::PlayBuildTimer() {
    _buildTimer->Play(GuessedDuration());
}

void BuildSystem::Build() {
    const Artifact* site = _slotContainer->Artifact;
    // The timer is null until the main scene has loaded.
    if (!site || !_buildTimer)
        return;
    SoundManager::PlayEvent("ui_button_build");
    PlayBuildTimer();
    // Shared, because the handlers run after Build() has returned and must all see the same flag:
    // true while the energy warning waits for the player's choice.
    const auto isConfirming = std::make_shared<bool>(false);
    const auto warn = [this, isConfirming](const Messages::EnergyWarning&, const PacketHeader& header) {
        // The build waits for the player, so the timer is held. If he goes on, it starts again
        // from the guess until the server sends a duration; otherwise it stops.
        _buildTimer->Pause();
        *isConfirming = true;
        LowEnergyWarning::Show(header, [this, isConfirming](LowEnergyWarning::Result result) {
            *isConfirming = false;
            if (result == LowEnergyWarning::Result::IgnoreWarning)
                PlayBuildTimer();
            else
                _buildTimer->Stop();
        });
    };
    Connections::Frontend()
        .Send(Messages::BuildArtifact{site->EntityId, site->WorldTile, _slotContainer->GetToolItemId()})
        .On<Messages::Timer>(*this, [this](const Messages::Timer& answer) { _buildTimer->Play(answer.Duration); })
        .On<Messages::EnergyWarning>(*this, warn)
        .Rest(*this, [this, isConfirming](const Packet& answer) {
            LostWork::Tell(answer);
            // An answer that ends the build can arrive while the warning is still open. The flag
            // is read and cleared in one step, and the warning is hidden only if this build opened
            // it.
            if (std::exchange(*isConfirming, false))
                LowEnergyWarning::Hide();
            _buildTimer->Stop();
        });
}

void BuildSystem::OnArtifactCompleted(const Messages::ArtifactCompleted& message) {
    Artifact* artifact = ArtifactManager::Instance()->Find(message.EntityId);
    if (!artifact)
        return;
    // The effect is shown for anyone's building, but the signal is raised only for the founder.
    Celebrate(BuildFinishedParticle, BuildFinishedSound, artifact->Center());
    if (artifact->FounderId == Session::PlayerId)
        BuildCompleted(*artifact);
}

// --- Packed buildings

void BuildSystem::PlaceCapsulatedArtifact(const std::string& itemId, const std::string& icon, const Point2& tile,
                                          Shared::Artifact::Rotation rotation, const Vec3& target) {
    constexpr float Near = 10;
    // Captures by value, since it runs only after the walk and the dismounting, long after the
    // arguments are gone.
    const auto place = [this, itemId, icon, tile, rotation] {
        Connections::Frontend()
            .Send(Messages::PlaceCapsulatedArtifact{itemId, tile, rotation})
            .On<Messages::Timer>(*this,
                                 [icon](const Messages::Timer& answer) {
                                     ArtifactWork::Show(
                                         "PlaceCapsulated", answer.Duration, icon,
                                         MotionInfo::MotionMap::Instance().GetBuildMotion("PlaceCapsulated", {}));
                                 })
            .Rest(LostWork::Tell);
    };
    PlayerController::Instance()->MoveToPosition(
        target,
        [place, target] {
            // The order matters: walk to within Near of the target, turn to it, get off the
            // vehicle, and only then send the request.
            PlayerController::Instance()->RotateToPosition(target, false);
            VehicleBase::RequestUnmountIfRiding(true, place);
        },
        Near);
}

// --- What hangs on the walls of a house

void BuildSystem::GetAddons(ModularArtifact& house, std::function<void(ModularArtifact&)> callback) {
    Artifact& artifact = house.Artifact();
    Connections::Frontend()
        .Ask(Messages::GetAddOns{artifact.EntityId, artifact.WorldTile})
        .On<Messages::AddOns>(*this,
                              [callback, artifact = EntityRef<Artifact>(&artifact)](const Messages::AddOns& answer) {
                                  // The component is looked up again through the reference, as the
                                  // house may have gone or changed. In that case the callback is
                                  // not called.
                                  auto* house = artifact ? artifact->GetArtifactComponent<ModularArtifact>() : nullptr;
                                  if (!house)
                                      return;
                                  // Walls that the house has no add-on for are skipped, and
                                  // add-ons that the answer does not name keep the item they had.
                                  for (const auto& [wall, record] : answer._AddOns)
                                      if (ModularAddon* addon = house->GetAddons().Get(wall))
                                          addon->Item = std::make_shared<Logic::Item::ItemData>(record);
                                  callback(*house);
                              });
}

void BuildSystem::PlaceAddonsWhenBack(const std::string& houseId, const ModularAddons& addons) {
    Artifact::ArtifactDisplayChanged.Add(*this, [this, houseId, addons](Artifact& changed) {
        auto* house = changed.EntityId == houseId ? changed.GetArtifactComponent<ModularArtifact>() : nullptr;
        // The signal is raised for other buildings too, and the house may show up before its
        // walls; the handler stays until both are there.
        if (!house || !house->HasWall())
            return;
        // The house's items are fetched first, because PlaceAddons() sends the ids from before
        // along with the new ones and does nothing without them.
        GetAddons(*house, [this, addons](ModularArtifact& known) { PlaceAddons(known, addons); });
        // Works once only. It comes last because the lines above still use what this handler has
        // captured.
        Artifact::ArtifactDisplayChanged.Remove(*this);
    });
}

// What the server refuses looks as before. While an item is not known, nothing is sent: the server would take the rest
// for the whole layout, and strip the house.
void BuildSystem::PlaceAddons(ModularArtifact& house, const ModularAddons& addons) {
    Artifact& artifact = house.Artifact();
    const auto showAsBefore = [artifact = EntityRef<Artifact>(&artifact)] {
        auto* house = artifact ? artifact->GetArtifactComponent<ModularArtifact>() : nullptr;
        if (!house)
            return;
        // Draws the walls again from the add-ons that the house itself holds, not from the wanted
        // layout, and makes the models visible.
        house->UpdateWalls(house->WallModel, house->GetAddons());
        artifact->Models().SetActive(true);
    };
    const auto placed = addons.GetAddonIds(), before = house.GetAddons().GetAddonIds();
    if (!placed || !before)
        return showAsBefore();
    // The empty OK handler is needed: without it an OK would fall through to Rest and bring the
    // old walls back.
    Connections::Frontend()
        .Send(Messages::PlaceAddOns{artifact.EntityId, artifact.WorldTile, *placed, *before})
        .On<Messages::OK>([](const Messages::OK&) {})
        .Rest(*this, [showAsBefore](const Packet&) { showAsBefore(); });
}
