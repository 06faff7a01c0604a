/*
 * Keeps one repair target at a time, an item or a building, and turns a repair order into a server
 * request for it. Each setter clears the other kind, so the durability query and the request can
 * simply try the item first and the building second. The outcome arrives later through the
 * succeeded or failed signals, possibly after a low energy dialog.
 */
#include "crafting/RepairSystem.h"

#include "buildings/Artifact.h"
#include "items/LowEnergyWarning.h"
#include "messages/items/Repair.h"
#include "messages/world/EnergyWarning.h"
#include "messages/world/Timer.h"
#include "net/Connections.h"
#include "player/LostWork.h"

void RepairSystem::SetTargetItem(ItemPtr item) {
    _targetType = Type::Item;
    _targetItem = std::move(item);
    _targetArtifact = nullptr;
}

void RepairSystem::SetTargetArtifact(::Artifact* artifact) {
    _targetType = Type::Artifact;
    _targetItem = nullptr;
    _targetArtifact = artifact;
}

Artifact* RepairSystem::TargetArtifact() const {
    return _targetArtifact;
}

GaugePtr RepairSystem::Durability() const {
    if (_targetItem)
        return _targetItem->Durability;
    return _targetArtifact ? _targetArtifact->Durability() : nullptr;
}

// The gem flag is set before the target is looked at, so it changes even when there is no target
// and nothing is sent; no signal is raised then.
void RepairSystem::SendRepairMessage(const std::vector<std::string>& repairKitItemIds) {
    _repairByWarpGem = repairKitItemIds.empty();
    auto& server = Connections::Frontend();
    R7Network::ReplyMessageHandlerRegistrar replies;
    if (_targetItem)
        replies = server.Send(Messages::RepairItem{_targetItem->Id, repairKitItemIds});
    else if (_targetArtifact)
        replies = server.Send(
            Messages::RepairArtifact{_targetArtifact->EntityId, _targetArtifact->WorldTile, repairKitItemIds});
    else
        return;

    // The player may look at something else by the time of the answer.
    const bool isItem = _targetType == Type::Item;
    const auto fail = [this, isItem] { (isItem ? RepairItemFailed : RepairArtifactFailed)(); };
    // Shared by the handlers below and the dialog's callback, which outlive this call; true while
    // the dialog waits for the player.
    const auto isConfirming = std::make_shared<bool>(false);
    replies
        .On<Messages::Timer>(*this,
                             [this, isItem](const Messages::Timer& answer) {
                                 (isItem ? RepairItemSucceeded : RepairArtifactSucceeded)(answer.Duration);
                             })
        .On<Messages::EnergyWarning>(
            *this,
            [isConfirming, fail](const Messages::EnergyWarning&, const R7Network::PacketHeader& header) {
                *isConfirming = true;
                LowEnergyWarning::Show(header, [isConfirming, fail](LowEnergyWarning::Result result) {
                    *isConfirming = false;
                    // If he ignores the warning, no signal is raised here; any other result ends
                    // the repair as failed.
                    if (result != LowEnergyWarning::Result::IgnoreWarning)
                        fail();
                });
            })
        .Rest(*this, [isConfirming, fail](const R7Network::Packet& answer) {
            LostWork::Tell(answer);
            // The flag is cleared as it is read, so the dialog is hidden only if it is still open.
            if (std::exchange(*isConfirming, false))
                LowEnergyWarning::Hide();
            fail();
        });
}
