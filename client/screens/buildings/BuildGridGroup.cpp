/*
 * Lets the player choose where a building goes and then plays out the work on its site. A
 * confirmed position goes either to the caller's own action or into a claim that is sent once the
 * player has walked there and dismounted. From then on BuildSystem's events drive the rest: the
 * start of a timer brings a gauge and a work motion, its end stops the motion, and a claimed site
 * opens the crafting screen for its materials. The claim stored on confirming is read again on
 * arrival and when the claiming timer starts.
 */
#include "buildings/BuildGridGroup.h"

#include "buildings/Artifact.h"
#include "buildings/ArtifactSiteDecoration.h"
#include "buildings/Blueprint.h"
#include "buildings/BuildLocator.h"
#include "buildings/BuildSlotContainer.h"
#include "buildings/BuildSystem.h"
#include "buildings/SelectGridPanel.h"
#include "buildings/kinds/EnterableArtifact.h"
#include "crafting/RecipeSystem.h"
#include "crafting/making/CraftGroup.h"
#include "engine/objects/ReflectComponent.h"
#include "items/IconMoveEffectGroup.h"
#include "player/PlayerBehavior.h"
#include "player/PlayerController.h"
#include "player/fights/DeathActionDescriptor.h"
#include "player/movement/LocalMotionUpdater.h"
#include "player/riding/VehicleBase.h"
#include "render/MainCamera.h"
#include "timers/TimerSystem.h"
#include "timers/gauges/IconProgressGauge.h"
#include "ui/UIManager.h"
#include "world/TerrainA6.h"
#include "world/TileObject.h"

REFLECT_COMPONENT(BuildGridGroup, UIBase, FIELDS(_selectGridPanel), CALLS())

using MotionInfo::MotionMap;
using TimerData::PredictTimer;
using ActionType = DeathActionDescriptor::ActionType;

namespace {
// Out of the player's bag, to the site.
void ShowMaterialsFly() {
    const BuildSlotContainer& materials = BuildSystem::Instance().SlotContainer();
    const PlayerBehavior* player = PlayerBehavior::LocalPlayer;
    auto* flights = UIManager::FindScript<IconMoveEffectGroup>();
    if (!flights || (!materials.Artifact && !player))
        return;
    // The check above guarantees a player whenever the container has no artifact, so neither
    // branch dereferences null. UIManager's flights need a UI position, hence the conversion from
    // world space.
    const engine::Vec3 place =
        materials.Artifact ? materials.Artifact->InteractionPosition() : player->FloatingUIPosition();
    flights->RegisterSlotContainer(materials, MainCamera::WorldToUIPos(place));
}
}

// Subscribes once, on the first frame rather than on opening, because claiming and building go on
// after OnConfirmed has closed the screen. The final TryClose makes the screen start with its
// panel hidden and the camera at normal distance.
void BuildGridGroup::OnFirstFrame() {
    _selectGridPanel->ConfirmedBlueprint.Add(*this, &BuildGridGroup::OnConfirmed);
    _selectGridPanel->Canceled.Add(*this, [this] { Close(); });
    BuildSystem& system = BuildSystem::Instance();
    system.OccupyStarted.Add(*this, &BuildGridGroup::OnStartOccupyTimer);
    system.OccupyEnded.Add(*this, &BuildGridGroup::StopMotion);
    system.BuildStarted.Add(*this, &BuildGridGroup::OnStartBuildTimer);
    system.BuildEnded.Add(*this, [this] {
        StopMotion();
        // Brings back the decoration that OnStartBuildTimer hid for the length of the work.
        ShowSiteDecoration(true);
    });
    system.ArtifactOccupied.Add(*this, [] {
        if (auto* making = UIManager::FindScript<CraftGroup>())
            making->Open(BuildSystem::Instance().SlotContainer(),
                         {.PutMaterials = [] { BuildSystem::Instance().PutMaterials(ShowMaterialsFly); },
                          .Build = [] { BuildSystem::Instance().Build(); }});
    });
    TryClose();
}

// The fields are filled before UIBase::Open because TryOpen takes no arguments and reads the
// blueprint and size from them. An omitted onConfirm overwrites the previous one, so an action
// from an earlier opening can't run for this one.
void BuildGridGroup::Open(const BlueprintPtr& blueprint, const Point2& size, std::function<void()> onConfirm) {
    _blueprint = blueprint;
    _size = size;
    _buildSiteConfirm = std::move(onConfirm);
    UIBase::Open();
}

bool BuildGridGroup::TryOpen() {
    _selectGridPanel->Show(_blueprint, _size);
    _view.SetZoomOutMode(true);
    return true;
}

bool BuildGridGroup::TryClose() {
    _selectGridPanel->Hide();
    _view.SetZoomOutMode(false);
    return true;
}

void BuildGridGroup::OnConfirmed(const BlueprintPtr& blueprint) {
    CloseAllUI();
    if (_buildSiteConfirm)
        _buildSiteConfirm();
    else
        OccupyArtifactSite(blueprint);
}

// The whole claim is put together before the walk, so the tile, size and rotation are those of the
// moment of confirming. Only a building with an EnterableArtifact component counts as being
// inside; on any other tile the house id stays empty.
void BuildGridGroup::OccupyArtifactSite(const BlueprintPtr& blueprint) {
    constexpr float Reach = 141;  // to the middle of a tile from its corners
    const BuildLocator& locator = *BuildLocator::Instance();
    const Point2 corner = locator.WorldTilePos();
    const TileObject* place = TerrainA6::GetTileObject(corner);
    const Artifact* house = Artifact::On(place);
    const bool isInside = house && house->GetArtifactComponent<EnterableArtifact>();
    _occupyArtifactInfo = {corner, locator.Size(), blueprint->Id, locator.PlacedRotation(),
                           isInside ? house->EntityId : std::string()};
    // Walking and dismounting both take time, so the callbacks hold a Ref and test it just before
    // the claim is made.
    PlayerController::Instance()->MoveToPosition(
        locator.Center(),
        [self = engine::Ref<BuildGridGroup>(this)] {
            VehicleBase::RequestUnmountIfRiding(true, [self] {
                if (self)
                    BuildSystem::Instance().OccupyArtifactSite(self->_occupyArtifactInfo);
            });
        },
        Reach);
}

// The duration is only an upper limit; StopMotion ends the motion when the work does. The name is
// remembered so that StopMotion knows which motion to end.
void BuildGridGroup::PlayMotion(const MotionInfo::WorkMotion& motion) {
    constexpr float UntilItEnds = 3600;
    _motion = motion.Motion;
    if (auto* motions = PlayerController::MotionUpdater())
        motions->Motion(_motion, {.Time = UntilItEnds, .Equip = motion.Equip});
}

void BuildGridGroup::StopMotion() {
    // The exchange empties _motion as it passes the name on, so a second end event finds nothing
    // to stop.
    if (auto* motions = PlayerController::MotionUpdater(); motions && !_motion.empty())
        motions->RefreshMotion(std::exchange(_motion, {}), true, true);
}

// An unknown blueprint doesn't stop the claim from being shown: the gauge falls back to a question
// mark and the last action records the bare id instead of a name.
void BuildGridGroup::OnStartOccupyTimer(PredictTimer& timer) {
    const std::string& id = _occupyArtifactInfo.BlueprintId;
    const BlueprintPtr blueprint = RecipeSystem::Instance().GetBlueprint(id);
    if (auto* gauge = TimerSystem::Play<IconProgressGauge>(timer.Timer()))
        gauge->SetIcon(blueprint ? blueprint->Icon : "icon_question");
    PlayMotion(MotionMap::Instance().GetBuildMotion("Occupy", {}));
    DeathActionDescriptor::SetLastAction(ActionType::Construct, blueprint ? blueprint->Name : id);
}

void BuildGridGroup::ShowSiteDecoration(bool isVisible) {
    const Artifact* site = BuildSystem::Instance().SlotContainer().Artifact;
    if (ArtifactSiteDecoration* decoration = site ? site->GetSiteDecoration() : nullptr)
        decoration->Visible(isVisible);
}

void BuildGridGroup::OnStartBuildTimer(PredictTimer& timer) {
    Artifact* site = BuildSystem::Instance().SlotContainer().Artifact;
    if (!site || !site->Blueprint)
        return;
    ShowSiteDecoration(false);
    const engine::Vec3 middle = site->InteractionPosition();
    if (auto* gauge = TimerSystem::Play<IconProgressGauge>(timer.Timer())) {
        // The gauge follows the site's object, whose position need not be its middle, so the
        // difference is passed as an offset. With the object at x = 100 and the middle at x = 300,
        // the offset is 200.
        gauge->SetTarget(&site->Object(), middle - site->Place().Position());
        gauge->SetIcon(site->Blueprint->Icon);
    }
    PlayerController::Instance()->RotateToPosition(middle, false);
    PlayMotion(MotionMap::Instance().GetBuildMotion(site->BlueprintId, {}));
    DeathActionDescriptor::SetLastAction(ActionType::Construct, site->Blueprint->Name);
}
