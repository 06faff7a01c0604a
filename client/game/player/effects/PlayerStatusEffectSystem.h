#pragma once

#include "core/CoroutineBinder.h"
#include "core/GameSystem.h"
#include "player/effects/IStatusEffectSystem.h"

// The status effects of the player, without those that events grant.
class PlayerStatusEffectSystem : public GameSystem<PlayerStatusEffectSystem>, public IStatusEffectSystem {
public:
    static constexpr std::string_view RestStatusId = "rest";

    // In the prologue, where there is no server.
    void AddStatusEffectPrologue(Effect effect);
    void RemoveStatusEffectPrologue(std::string_view id);
    void ClearStatusEffectPrologue();

    void OnCreate() override;

protected:
    bool Takes(bool isService) const override { return !isService; }
    void OnAdded(const std::string& id) override;

private:
    void RequestStatusEffects();
    engine::Routine CheckRest();

    CoroutineBinder _restCheckBinder;
};
