#include "player/PlayerManager.h"

#include "core/GameManager.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/routines/Routine.h"
#include "net/Connections.h"

REFLECT_COMPONENT(PlayerManager, engine::Component, FIELDS(), CALLS())

void PlayerManager::OnFirstFrame() {
    StartRoutine(SendReadyWhenConnected());
}

engine::Routine PlayerManager::SendReadyWhenConnected() {
    while (!Connections::Frontend().Connected())
        co_await engine::NextFrame();
    GameManager::Instance()->SendReady();
}
