/*
 * Enters posts in the wall joint grid and moves gates. Display, placement and removal all write
 * the post's material through the virtual UpdateWallJoint, at one tile for a fence and at up to
 * four corners for a gate. Without a grid manager nothing is written.
 */
#include "buildings/kinds/Fence.h"

#include "engine/animation/ClipPlayer.h"

namespace {
void SetJoint(const Point2& tile, const WallJointMaterial& material, bool banXAlign, bool banYAlign) {
    if (auto* joints = WallJointGridManager::Instance())
        joints->SetWallJoint(tile, material, banXAlign, banYAlign);
}
}

bool Fence::OnUpdateDisplay(const ArtifactDisplay& display) {
    _jointMaterial = {};
    for (const auto& [part, model] : display.Parts)
        if (!model.empty()) {
            _jointMaterial = {model, display.Textures.Get(part)};
            break;
        }
    UpdateWallJoint();
    return false;
}

void Fence::OnRemoved() {
    _jointMaterial = {};
    UpdateWallJoint();
}

void Fence::UpdateWallJoint() {
    SetJoint(WorldTile(), _jointMaterial, false, false);
}

// No wall crosses the way through.
void Gate::UpdateWallJoint() {
    // A gate of 3 by 1 has far (2, 0), so it writes its own tile and the one 2 further in x. The
    // tests below keep a corner from being written twice with different flags.
    const Point2 tile = WorldTile(), far = Size() - Point2(1, 1);
    SetJoint(tile, _jointMaterial, false, false);
    if (far.x > 0)
        SetJoint(tile + Point2(far.x, 0), _jointMaterial, true, false);
    if (far.y > 0)
        SetJoint(tile + Point2(0, far.y), _jointMaterial, false, true);
    if (far.x > 0 && far.y > 0)
        SetJoint(tile + far, _jointMaterial, true, true);
}

bool Gate::OnUpdateState(double) {
    UpdateOpenState();
    return false;
}

void Gate::ResourcesLoadCompleted() {
    UpdateOpenState();
    _openStateInitialized = true;
}

void Gate::UpdateOpenState() {
    const bool isOpen = Artifact().ArtifactState.GateOpened;
    if (engine::SceneObject* barrier = Artifact().Object().FindBelow("barrier"))
        barrier->SetActive(!isOpen);
    // The exchange stands first, so the new state is stored in any case. Until the first load each
    // update plays its clip; afterwards only a change does.
    if (std::exchange(_opened, isOpen) == isOpen && _openStateInitialized)
        return;
    if (auto* player = Artifact().Object().GetInChildren<engine::ClipPlayer>(true))
        player->Play(isOpen ? "open_gate" : "close_gate");
}
