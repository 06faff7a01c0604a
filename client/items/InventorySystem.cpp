/*
 * Keeps the player's wallet as the server last told it, and ignores messages about other entities.
 */
#include "items/InventorySystem.h"

#include "core/GameManager.h"
#include "net/Connections.h"

void InventorySystem::OnCreate() {
    Connections::Frontend().On<Messages::WalletUpdated>(*this, [this](const Messages::WalletUpdated& message) {
        if (message.EntityId != GameManager::PlayerId)
            return;
        _wallet = message.Wallet;
        // Raised after the copy, so that listeners who call Wallet() read the new state.
        WalletUpdated();
    });
}

const Messages::Wallet& InventorySystem::Wallet() {
    // Static, because the caller gets a reference that must outlive this call.
    static const Messages::Wallet none;
    return HasInstance() ? Instance()._wallet : none;
}
