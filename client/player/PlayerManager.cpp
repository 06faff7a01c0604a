#include "player/PlayerManager.h"

#include "core/GameManager.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/objects/World.h"
#include "engine/render/Model.h"
#include "engine/routines/Routine.h"
#include "net/Connections.h"
#include "player/PlayerBehavior.h"

REFLECT_COMPONENT(PlayerManager, engine::Component, FIELDS(), CALLS())

void PlayerManager::OnFirstFrame() {
    StartRoutine(SendReadyWhenConnected());
}

engine::Routine PlayerManager::SendReadyWhenConnected() {
    while (!Connections::Frontend().Connected())
        co_await engine::NextFrame();
    GameManager::Instance()->SendReady();
}

PlayerBehavior& PlayerManager::MakePlayerObject(bool male, const engine::Vec3& position, std::string_view id,
                                                bool isPreview, std::string_view motionName) {
    engine::World& world = engine::World::Current();
    engine::SceneObject& object = world.Create(male ? "Male" : "Female");
    object.Place().SetPosition(isPreview ? engine::Vec3(0) : position);
    auto& player = object.AddComponent<PlayerBehavior>();
    player.EntityId = id;
    player.IsMale = male;
    engine::Model::Find(male ? "models/person_male" : "models/person_female")->AddTo(world.Create("Body", &object));
    player.PlayMotionForcely(motionName.empty() ? "Barehand_Stand" : motionName, 1);
    return player;
}

void PlayerManager::SetDisplay(PlayerBehavior& player, const Messages::PlayerDisplay& display) {
    player.Display = display;
}
