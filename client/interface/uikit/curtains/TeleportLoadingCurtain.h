#pragma once

#include <functional>

#include "uikit/curtains/FrozenScreenCurtain.h"

// Shows the place that the player leaves until the ground around the new one is there.
//
//   UIManager::ShowLoadingCurtain<TeleportLoadingCurtain>()->SetReadyToTeleport([] { ... });  // in the same frame
class TeleportLoadingCurtain : public FrozenScreenCurtain {
public:
    void SetReadyToTeleport(std::function<void()> onTeleport) { _onTeleport = std::move(onTeleport); }

    void OnEnable() override;

    REFLECTED_COMPONENT(TeleportLoadingCurtain)

private:
    engine::Routine Teleport();

    std::function<void()> _onTeleport;  // moves the player
};
