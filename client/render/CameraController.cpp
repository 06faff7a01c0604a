/*
 * Hands the local player's camera origin to the main camera late in each frame; without a local
 * player the target stays untouched.
 */
#include "render/CameraController.h"

#include "engine/objects/ReflectComponent.h"
#include "player/PlayerBehavior.h"
#include "render/MainCamera.h"

REFLECT_COMPONENT(CameraController, engine::Component, FIELDS(), CALLS())

void CameraController::OnLateFrame() {
    if (const PlayerBehavior* player = PlayerBehavior::LocalPlayer)
        MainCamera::Instance()->UpdateCameraTarget(player->CameraOrigin());
}
