#pragma once

#include <functional>
#include <string>
#include <vector>

#include "core/GameSystem.h"
#include "core/Point2.h"

namespace Messages {
struct CargoReceiver;
struct CargoReceivers;
struct ReceivedItems;
}
class InteractionObject;

// Cargo that players send through warpholes, and what has arrived for them. Refusals are told as those of any request.
class CargoWarpholeSystem : public GameSystem<CargoWarpholeSystem> {
public:
    static void GetCargoReceivers(const InteractionObject& warphole,
                                  std::function<void(const Messages::CargoReceivers&)> onResult);
    // Answered with the receiver as it is then. `onEnd` runs whatever the answer was.
    static void SendCargo(const std::string& id, const Point2& tile, const Messages::CargoReceiver& receiver,
                          const std::vector<std::string>& itemIds,
                          std::function<void(const Messages::CargoReceiver&)> onSuccess, std::function<void()> onEnd);
    static void GetReceivedItems(const std::string& id, const Point2& tile,
                                 std::function<void(const Messages::ReceivedItems&)> onResult);
    static void ActivateCargoReceiver(const std::string& id, const Point2& tile);
};
