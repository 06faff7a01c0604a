/*
 * Reports to the game server once the connection stands, and builds the own avatar when
 * AppearPlayer arrives. The handler is registered before the waiting routine starts, so that a
 * message following the report finds it in place. MakePlayerObject creates the avatar with its
 * body and motion; OnAppearPlayer then adds name, heading and display and makes it the
 * LocalPlayer.
 */
#include "player/PlayerManager.h"

#include "core/GameManager.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/objects/World.h"
#include "engine/render/Model.h"
#include "engine/routines/Routine.h"
#include "messages/entities/AppearPlayer.h"
#include "net/Connections.h"
#include "player/PlayerBehavior.h"
#include "world/TerrainA6.h"

REFLECT_COMPONENT(PlayerManager, engine::Component, FIELDS(), CALLS())

void PlayerManager::OnFirstFrame() {
    Connections::Frontend().On<Messages::AppearPlayer>(*this, &PlayerManager::OnAppearPlayer);
    StartRoutine(SendReadyWhenConnected());
}

engine::Routine PlayerManager::SendReadyWhenConnected() {
    // Looks again each frame and has no time limit.
    while (!Connections::Frontend().Connected())
        co_await engine::NextFrame();
    GameManager::Instance()->SendReady();
}

// The own player is put into the world, for the first time or anew.
void PlayerManager::OnAppearPlayer(const Messages::AppearPlayer& message) {
    // Appearances of other players are passed over. The order of the tests matters, since back()
    // may not be called on an empty list.
    if (message.EntityId != GameManager::PlayerId || message.Move.Movements.empty() ||
        message.Move.Movements.back().Path.empty())
        return;
    // The last point of the last movement is where the player is placed.
    const Messages::Movement& movement = message.Move.Movements.back();
    const Messages::Location& location = movement.Path.back();
    // The scene's origin moves there first.
    if (TerrainA6* terrain = TerrainA6::Instance())
        terrain->SetCorrectionPostion(location.Position.ToVector2());

    // Any other entity type gets the female body.
    constexpr int MaleBody = 1000;
    PlayerBehavior& player = MakePlayerObject(message.EntityType == MaleBody, location.Position.ToClientPosition(),
                                              message.EntityId, false, movement.MotionName);
    player.Object().Name = "Player";
    player.PlayerName = message.Name;
    player.Place().SetEulerAngles({0, location.Yaw, 0});
    SetDisplay(player, message.Display);
    // LocalPlayer already points to the new avatar when the old one is destroyed, so it does not
    // keep naming the old one. On the first appearance there is none to destroy.
    if (PlayerBehavior* before = std::exchange(PlayerBehavior::LocalPlayer, &player))
        engine::Destroy(before->Object());
}

PlayerBehavior& PlayerManager::MakePlayerObject(bool male, const engine::Vec3& position, std::string_view id,
                                                bool isPreview, std::string_view motionName) {
    engine::World& world = engine::World::Current();
    engine::SceneObject& object = world.Create(male ? "Male" : "Female");
    object.Place().SetPosition(isPreview ? engine::Vec3(0) : position);
    auto& player = object.AddComponent<PlayerBehavior>();
    player.EntityId = id;
    // This has to be set before the motion starts below, which picks its clip by it. The body also
    // comes first, because the clip player is looked up among the children.
    player.IsMale = male;
    engine::Model::Find(male ? "models/person_male" : "models/person_female")->AddTo(world.Create("Body", &object));
    player.PlayMotionForcely(motionName.empty() ? "Barehand_Stand" : motionName, 1);
    return player;
}

void PlayerManager::SetDisplay(PlayerBehavior& player, const Messages::PlayerDisplay& display) {
    player.Display = display;
}
