/*
 * Lets the player look at a traveller in the train and then take his place. Selecting darkens the
 * others, opens the card and turns the camera, which is set again at each change of the screen
 * until Unselect. Choosing starts a routine that has the manager make the player from this
 * traveller, waits for the player's appearance to load, and then removes the traveller.
 */
#include "prologue/train/TriggerPrologueSelectCharacter.h"

#include <cmath>

#include "core/LayerHelper.h"
#include "creatures/people/NPCActorBehavior.h"
#include "engine/app/Time.h"
#include "engine/math/VectorTypes.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/objects/Transform.h"
#include "engine/objects/World.h"
#include "engine/render/Material.h"
#include "engine/render/Renderer.h"
#include "engine/routines/Routine.h"
#include "player/PlayerBehavior.h"
#include "prologue/PrologueCharacterSelectGroup.h"
#include "prologue/PrologueManager.h"
#include "prologue/guide/PrologueGuideSystem.h"
#include "render/CameraController.h"
#include "ui/UIManager.h"

using engine::Vec3;
using Ease = CameraController::Ease;

REFLECT_COMPONENT(TriggerPrologueSelectCharacter, SelectableObject, FIELDS(_job), CALLS())

NPCActorBehavior* TriggerPrologueSelectCharacter::Actor() const {
    return Object().Get<NPCActorBehavior>();
}

Vec3 TriggerPrologueSelectCharacter::CalcDestPos() const {
    constexpr float Aisle = 70, StepAside = 50;
    const Vec3 position = Place().Position();
    // Someone within 70 of the middle stays where he is; others step 50 back along x and to the
    // edge of the aisle on their own side. So (300, 5, -120) becomes (250, 0, -70).
    return std::abs(position.z) < Aisle ? position : Vec3(position.x - StepAside, 0, std::copysign(Aisle, position.z));
}

void TriggerPrologueSelectCharacter::Select() {
    MaskOthers(true);
    if (auto* screen = UIManager::Open<PrologueCharacterSelectGroup>())
        screen->SetSelectCharactInfo(_job, Actor()->IsMale());
    ShowBesideCard();
    // The camera offset differs between portrait and landscape, so it must be chosen again when
    // the screen turns. Unselect takes this subscription back.
    UIManager::ScreenResized.Add(*this, &TriggerPrologueSelectCharacter::ShowBesideCard);
    PrologueGuideSystem::Instance().SetNextGuide(PrologueGuideState::OnTouchCharacter);
}

void TriggerPrologueSelectCharacter::Unselect() {
    MaskOthers(false);
    UIManager::ScreenResized.Remove(*this);
}

void TriggerPrologueSelectCharacter::ShowBesideCard() const {
    constexpr float TurningTime = 0.3f, ZoomTime = 0.4f, Zoom = 2;
    constexpr Vec3 BesideCard{75, 100, -75}, AboveCard{-114, 0, -114};
    CameraController::Instance()
        ->Target(&Object(), TurningTime, Ease::Linear)
        .Zoom(Zoom, ZoomTime, Ease::QuadIn)
        .Offset(UIManager::IsPortrait ? AboveCard : BesideCard, ZoomTime, Ease::Linear);
}

void TriggerPrologueSelectCharacter::MaskOthers(bool mask) const {
    constexpr engine::Color Dark{0.2f, 0.2f, 0.2f, 1}, White{1, 1, 1, 1};
    // The travellers are the children of one parent, this one among them. Unmasking paints
    // everybody white; no earlier colour is remembered.
    for (const engine::SceneObject* traveller : Object().Parent()->Children())
        for (auto* renderer : traveller->GetAllInChildren<engine::Renderer>(true))
            for (const auto& material : renderer->OwnMaterials())
                material->Set("_Color", mask && traveller != &Object() ? Dark : White);
}

void TriggerPrologueSelectCharacter::ChooseCharacter() {
    PrologueGuideSystem::Instance().SetNextGuide(PrologueGuideState::OnChooseCharacter);
    for (engine::SceneObject* traveller : Object().Parent()->Children())
        traveller->SetLayer(Utils::LayerHelper::DefaultLayer);  // they are in nobody's way from now on
    // Stopping comes first, or it would end the new routine as well.
    StopAllRoutines();
    StartRoutine(BecomePlayer());
}

// The traveller stays until his double is dressed.
engine::Routine TriggerPrologueSelectCharacter::BecomePlayer() {
    constexpr float LongestWait = 5;
    PrologueManager& manager = *PrologueManager::Instance();
    // LocalPlayer is read only after this call, which starts the player off at the place worked
    // out while the traveller still stands there.
    manager.BeginPlayer(*Actor(), CalcDestPos());
    const float giveUpAt = engine::Time::Now + LongestWait;
    engine::Ref<PlayerBehavior> player(PlayerBehavior::LocalPlayer);
    player->SetVisible(false);
    // The wait ends when the player is loaded, is gone, or five seconds are over: begun at 12, it
    // gives up at 17 and shows him as he is.
    while (player && !player->IsLoaded() && engine::Time::Now < giveUpAt)
        co_await engine::NextFrame();
    if (player) {
        player->SetVisible(true);
        manager.MakeLitSphereOverride(player->Object());
    }
    // Comes last, because the routine runs on this very object.
    engine::Destroy(Object());
}
