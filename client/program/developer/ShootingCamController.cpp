/*
 * Turns the sprite plants of the terrain along with the developer camera. In developer mode the
 * first frame binds two input commands: one adds to the shared static angle, the other sets it
 * back to zero. Both then place the sprites anew from their initial rotation plus that angle.
 */
#include "developer/ShootingCamController.h"

#include "core/DeveloperMode.h"
#include "core/Maths.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/objects/SceneObject.h"
#include "input/InputCommandMessage.h"
#include "input/InputSystem.h"
#include "world/KSprite.h"
#include "world/NaturalObject.h"
#include "world/TerrainA6.h"

using engine::Vec3;

REFLECT_COMPONENT(ShootingCamController, engine::Component, FIELDS(), CALLS())

void ShootingCamController::OnFirstFrame() {
    if (!DeveloperMode::IsOn)
        return;
    InputSystem& input = InputSystem::Instance();
    input.On(InputCommand::CameraRotation, *this, &ShootingCamController::InputRotated);
    input.On(InputCommand::CameraReset, *this, &ShootingCamController::InputCameraReset);
}

void ShootingCamController::InputRotated(const InputCommandMessage& message) {
    constexpr float DegreesAtOnce = 2;
    // Normalizing drops the length of the move, so a message turns by 2 degrees however far it
    // went: (0, 5) becomes (0, 2) and lowers the pitch by 2.
    const Vec3 move = Utils::Maths::Normalized(message.MoveDirection) * DegreesAtOnce;
    ControlledCamAngle += Vec3(-move.y, move.x, 0);
    RotateSpriteNaturalsForcely();
}

void ShootingCamController::InputCameraReset() {
    ControlledCamAngle = Vec3(0);
    RotateSpriteNaturalsForcely();
}

void ShootingCamController::RotateSpriteNaturalsForcely() {
    if (!TerrainA6::HasInstance())
        return;
    for (const auto* natural : TerrainA6::Instance()->Object().GetAllInChildren<NaturalSpriteObject>()) {
        const KSprite* sprite = natural->KSprite;
        if (!sprite || sprite->SpriteObjectType == SpriteObjectType::Puddle)
            continue;
        // Starts from the initial rotation, not the present one, so repeated calls don't add up
        // and a zero angle brings the sprite back.
        natural->Place().SetEulerAngles(engine::ToEulerAngles(sprite->InitialRotation) + ControlledCamAngle);
        for (engine::SceneObject* layer : natural->Object().Children())  // shadows and glows stay as they were
            layer->Place().SetRotation(sprite->InitialRotation);
    }
}
