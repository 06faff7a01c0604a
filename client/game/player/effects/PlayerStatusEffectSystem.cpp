/*
 * Asks the server for the effects once the session is ready, and starts a timer when rest begins,
 * which may lead to an advertising placement. In the prologue, effects are added and removed
 * directly, and each such change ends in Refresh so that listeners hear of it.
 */
#include "player/effects/PlayerStatusEffectSystem.h"

#include "core/AdvertisingKit.h"
#include "core/Enums.h"
#include "core/Session.h"
#include "engine/routines/Routine.h"
#include "engine/text/Concat.h"
#include "messages/entities/StatusEffects.h"
#include "net/Connections.h"
#include "player/effects/StatusEffect.h"

void PlayerStatusEffectSystem::OnCreate() {
    Session::AddOnReady(*this, &PlayerStatusEffectSystem::RequestStatusEffects);
}

void PlayerStatusEffectSystem::RequestStatusEffects() {
    Connections::Frontend().Send(Messages::GetStatusEffects{});
}

void PlayerStatusEffectSystem::OnAdded(const std::string& id) {
    IStatusEffectSystem::OnAdded(id);
    // Renewed effects don't come through here, so a rest that goes on keeps its first timer.
    if (id == RestStatusId)
        _restCheckBinder.Start(*this, CheckRest());
}

engine::Routine PlayerStatusEffectSystem::CheckRest() {
    constexpr float FiveMinutes = 300;
    co_await engine::Seconds(FiveMinutes);
    // Rest may have ended during the wait.
    if (IsActivated(RestStatusId))
        AdvertisingKit::CreatePlacement(
            engine::Concat("Rest5Minutes", Utils::Enums<Shared::Region::Role>::NameOf(Session::Region.Role())));
}

void PlayerStatusEffectSystem::AddStatusEffectPrologue(Effect effect) {
    // Copied first, since effect is empty once it has moved into the list.
    const std::string id = effect->Id;
    _statusEffects.push_back(std::move(effect));
    OnAdded(id);
    Refresh();
}

void PlayerStatusEffectSystem::RemoveStatusEffectPrologue(std::string_view id) {
    if (const Effect effect = GetStatusEffect(id))
        effect->IsValid = false;
    Refresh();
}

void PlayerStatusEffectSystem::ClearStatusEffectPrologue() {
    _statusEffects.clear();
    Refresh();
}
