#pragma once

#include "core/KSingleton.h"

// The players of the island. Once the main scene is there, it tells the game server that this one is ready.
class PlayerManager : public KSingleton<PlayerManager> {
public:
    void OnFirstFrame() override;

    REFLECTED_COMPONENT(PlayerManager)

private:
    engine::Routine SendReadyWhenConnected();
};
