/*
 * Sends the requests about cargo to the frontend connection and hands typed answers to the
 * callers' callbacks. It keeps no state, so each call must bring the ids and tiles it concerns.
 */
#include "clans/CargoWarpholeSystem.h"

#include "interaction/InteractionObject.h"
#include "messages/buildings/Cargo.h"
#include "net/Connections.h"
#include "net/Packet.h"

void CargoWarpholeSystem::GetCargoReceivers(const InteractionObject& warphole,
                                            std::function<void(const Messages::CargoReceivers&)> onResult) {
    Connections::Frontend()
        .Ask(Messages::GetCargoReceivers{warphole.EntityId, warphole.Tile})
        .On<Messages::CargoReceivers>(std::move(onResult));
}

void CargoWarpholeSystem::SendCargo(const std::string& id, const Point2& tile, const Messages::CargoReceiver& receiver,
                                    const std::vector<std::string>& itemIds,
                                    std::function<void(const Messages::CargoReceiver&)> onSuccess,
                                    std::function<void()> onEnd) {
    const auto reply = Connections::Frontend().Send(
        Messages::SendCargo{id, tile, itemIds, {receiver.Region.Id, receiver.Tile, receiver.EntityId}});
    // Both handlers hang on the same reply: only a CargoReceiver message reaches onSuccess, while
    // the second handler takes any packet and ignores its content.
    reply.On<Messages::CargoReceiver>(std::move(onSuccess));
    // The callback is moved into the handler so that it outlives this call. It must hold a
    // function, because calling an empty std::function throws.
    reply.All([onEnd = std::move(onEnd)](const R7Network::Packet&) { onEnd(); });
}

void CargoWarpholeSystem::GetReceivedItems(const std::string& id, const Point2& tile,
                                           std::function<void(const Messages::ReceivedItems&)> onResult) {
    Connections::Frontend().Ask(Messages::GetReceivedItems{id, tile}).On<Messages::ReceivedItems>(std::move(onResult));
}

void CargoWarpholeSystem::ActivateCargoReceiver(const std::string& id, const Point2& tile) {
    Connections::Frontend().Send(Messages::ActivateCargoReceiver{id, tile});
}
