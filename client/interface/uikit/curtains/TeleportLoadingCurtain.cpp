/*
 * Runs the stored callback behind a frozen screen, then follows the terrain's chunk loading to its
 * end and fades away.
 */
#include "uikit/curtains/TeleportLoadingCurtain.h"

#include <utility>

#include "engine/app/Time.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/routines/Routine.h"
#include "world/TerrainA6.h"

REFLECT_COMPONENT(TeleportLoadingCurtain, FrozenScreenCurtain, FIELDS(), CALLS())

namespace {
bool IsLoadingGround() {
    return TerrainA6::HasInstance() && TerrainA6::Instance()->IsChunkLoading();
}
}

void TeleportLoadingCurtain::OnEnable() {
    FreezeScreen();
    SetState(LoadingState::Open);
    StartRoutine(Teleport());
}

engine::Routine TeleportLoadingCurtain::Teleport() {
    constexpr float TimeToStartLoading = 1;  // seconds
    if (!IsFrozen())
        co_await engine::NextFrame();
    // The member is emptied before the call, so a later showing can't run the same callback again.
    if (const auto teleport = std::exchange(_onTeleport, nullptr))
        teleport();
    // Loading may begin some frames after the callback, or not at all; in that case the wait ends
    // after a second.
    for (float remaining = TimeToStartLoading; remaining > 0 && !IsLoadingGround(); remaining -= engine::Time::Delta)
        co_await engine::NextFrame();
    while (IsLoadingGround())
        co_await engine::NextFrame();
    co_await FadeAway();
}
