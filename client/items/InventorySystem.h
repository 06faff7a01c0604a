#pragma once

#include "core/GameSystem.h"
#include "engine/events/Signal.h"
#include "messages/items/Wallet.h"

// What the player carries, and the one container that is open.
class InventorySystem : public GameSystem<InventorySystem> {
public:
    static const Messages::Wallet& Wallet();  // empty until the server told

    engine::Signal<> WalletUpdated;

    void OnCreate() override;

private:
    Messages::Wallet _wallet;
};
