/*
 * Lets the player rearrange the addons of one house, passing signals between the controller on the
 * house and the selector of the bag. Open remembers the artifact and TryOpen checks it, marks the
 * ground, takes the roof off and loads both parts. While the screen is open, display changes are
 * redrawn with the player's arrangement. TryClose sends that arrangement or restores the walls,
 * and must do so before the controller forgets it and _artifact is cleared.
 */
#include "buildings/addons/ArtifactGodModeGroup.h"

#include "buildings/Artifact.h"
#include "buildings/BuildSystem.h"
#include "buildings/ModelComponent.h"
#include "buildings/SelectAreaUI.h"
#include "buildings/addons/ArtifactAddonController.h"
#include "buildings/addons/ArtifactAddonSelector.h"
#include "buildings/kinds/ModularArtifact.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/ui/Label.h"
#include "interaction/InteractionObject.h"
#include "interaction/InteractionSystem.h"
#include "player/PlayerBehavior.h"
#include "uikit/PresetColor.h"
#include "uikit/Selectable.h"

REFLECT_COMPONENT(ArtifactGodModeGroup, UIBase,
                  FIELDS(_closeButton, _artifactAddonController, _artifactAddonSelector, _selectedAddonNameLabel),
                  CALLS())

namespace {
// Added on each side of the house when the ground is marked and when the player's distance is
// checked.
const Point2 NearArea(2, 2);  // tiles around the house

// Both corners belong to the area.
bool IsInside(const Point2& tile, const Point2& first, const Point2& last) {
    return tile.x >= first.x && tile.y >= first.y && tile.x <= last.x && tile.y <= last.y;
}
}

void ArtifactGodModeGroup::OnFirstFrame() {
    using Logic::Item::ItemPtr;
    _closeButton->Clicked.Add(*this, [] { CloseAllUI(); });
    if (PlayerBehavior* player = PlayerBehavior::LocalPlayer)
        player->TileChanged.Add(*this, [this](const Point2&, const Point2& tile) { OnPlayerTileChange(tile); });

    ArtifactAddonController& house = *_artifactAddonController;
    ArtifactAddonSelector& bag = *_artifactAddonSelector;
    house.AddonPlaced.Add(*this, [&bag](const ItemPtr& item) { bag.PlacedAddon(item); });
    // Two signals for one removal: this one asks the bag where the item will land, for the
    // animation, and AddonRemoved below then changes the bag's lists.
    house.OnAddonRemove.Add(
        *this, [&house, &bag](const ItemPtr& item) { house.UnselectAnimation(bag.GetItemPosition(item)); });
    house.AddonRemoved.Add(*this, [&bag](const ItemPtr& item) { bag.RemovedAddon(item); });
    house.AddonSelected.Add(*this,
                            [this](const ModularAddon* addon) { SetSelectedAddonName(addon ? addon->Item : nullptr); });
    bag.AddonSelected.Add(*this, [&house](const ModularAddon& addon) { house.SelectAddon(addon); });
    bag.AddonItemTouched.Add(
        *this, [this](const ItemPtr& item, bool isDown) { SetSelectedAddonName(isDown ? item : nullptr); });

    // The other handlers here are registered with *this as their owner; this one isn't, so it
    // holds a Ref and checks it before use. Targets that are no Artifact give null in the cast and
    // are ignored.
    InteractionSystem::Instance().AddInteractionHandler(
        InteractionData::Interaction::AddOnManage, [self = engine::Ref(this)](const InteractionObject& target) {
            if (auto* artifact = dynamic_cast<Artifact*>(target.ImmovableTarget()); artifact && self)
                self->Open(*artifact);
        });
    SetChildrenActive(false);
}

ModularArtifact* ArtifactGodModeGroup::House() const {
    // Looked up anew at each call, as the artifact may vanish or lose its walls while the screen
    // is open.
    auto* house = _artifact ? _artifact->GetArtifactComponent<ModularArtifact>() : nullptr;
    return house && house->HasWall() ? house : nullptr;
}

void ArtifactGodModeGroup::Open(Artifact& artifact) {
    if (IsOpened())
        return;
    // Has to be set before UIBase::Open, because TryOpen reads the house and its position from it.
    _artifact = &artifact;
    UIBase::Open();
}

bool ArtifactGodModeGroup::TryOpen() {
    ModularArtifact* house = House();
    const PlayerBehavior* player = PlayerBehavior::LocalPlayer;
    const Point2 corner = _artifact ? _artifact->WorldTile : Point2(), size = _artifact ? _artifact->Size : Point2();
    // The last corner is inclusive, hence one tile less than NearArea. A house of 4 x 3 at (10,
    // 20) covers 10 to 13 and 20 to 22, so the player may stand from (8, 18) to (15, 24).
    const bool isNear = player && IsInside(player->CurrentTile, corner - NearArea, corner + size + Point2(1, 1));
    // UIBase::TryOpen stands last so that it isn't run for a house that fails the other checks.
    // After a refusal _artifact is cleared, and OnPlayerTileChange has nothing to watch.
    if (!house || !isNear || !UIBase::TryOpen()) {
        _artifact = nullptr;
        return false;
    }
    if (SelectAreaUI::HasInstance())
        SelectAreaUI::Instance()->Show(
            {{.Tile = corner - NearArea, .Size = size + NearArea + NearArea, .Color = PresetColor::UIYellow}},
            SelectAreaUI::LayerType::Bottom);
    // The controller needs its house before the first OnChangeArtifactDisplay, which draws the
    // walls from ModifyAddons and hides the roof. That call is made by hand, since the signal
    // tells of later changes only.
    _artifactAddonController->SetArtifact(*house);
    Artifact::ArtifactDisplayChanged.Add(*this, [this](Artifact& changed) { OnChangeArtifactDisplay(changed); });
    OnChangeArtifactDisplay(*_artifact);
    _artifactAddonSelector->ResetAddonList();
    SetSelectedAddonName(nullptr);
    _view.SetZoomOutMode(true);
    return true;
}

bool ArtifactGodModeGroup::TryClose() {
    // Unsubscribed first, so that a display change caused by closing doesn't take the roof off
    // again.
    Artifact::ArtifactDisplayChanged.Remove(*this);
    // An addon still in hand is let go before the arrangement is read below.
    _artifactAddonController->UnselectAddon();
    if (ModularArtifact* house = House()) {
        if (_artifactAddonController->IsModified())
            BuildSystem::Instance().PlaceAddons(*house, _artifactAddonController->ModifyAddons());
        else
            house->UpdateWalls(house->WallModel, house->GetAddons());
        _artifact->Models().GetCategory(ModularArtifact::Roof, true)->SetActive(true);
    } else if (_artifactAddonController->IsModified()) {
        // The house can't be reached now, for instance because it went out of sight. The changes
        // are left with BuildSystem under the artifact's id, which is why _artifact is cleared
        // only further down.
        BuildSystem::Instance().PlaceAddonsWhenBack(_artifact.Id(), _artifactAddonController->ModifyAddons());
    }
    _artifactAddonController->Forget();
    _artifact = nullptr;
    if (SelectAreaUI::HasInstance())
        SelectAreaUI::Instance()->Hide();
    _view.SetZoomOutMode(false);
    return UIBase::TryClose();
}

void ArtifactGodModeGroup::OnScreenResized() {
    UIBase::OnScreenResized();
    if (IsOpened())
        _artifactAddonSelector->FitToScreen();
}

// What the server tells meanwhile does not undo what he has arranged.
void ArtifactGodModeGroup::OnChangeArtifactDisplay(const Artifact& artifact) {
    // The signal is shared by all artifacts; others than the open one are passed over.
    ModularArtifact* house = &artifact == _artifact.Get() ? House() : nullptr;
    if (!house)
        return;
    _artifactAddonController->Meet(*house);
    house->UpdateWalls(house->WallModel, _artifactAddonController->ModifyAddons());
    artifact.Models().GetCategory(ModularArtifact::Roof, true)->SetActive(false);
}

void ArtifactGodModeGroup::OnPlayerTileChange(const Point2& tile) const {
    if (_artifact &&
        !IsInside(tile, _artifact->WorldTile - NearArea, _artifact->WorldTile + _artifact->Size + NearArea))
        CloseAllUI();
}

void ArtifactGodModeGroup::SetSelectedAddonName(const Logic::Item::ItemPtr& item) {
    // The parent is switched along with the label, so no empty frame stays behind when nothing is
    // selected.
    _selectedAddonNameLabel->Object().Parent()->SetActive(item != nullptr);
    _selectedAddonNameLabel->SetText(item ? item->Name : std::string());
}
