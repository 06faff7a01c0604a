#pragma once

#include <functional>
#include <string>

#include "core/GameSystem.h"
#include "core/Point2.h"
#include "engine/events/Signal.h"
#include "gamedata/ExploreData.h"

namespace Messages {
struct Routes;
}

// Sails between islands: asks for the routes of a port and travels along them. Says when the island is going to vanish.
class ExploreSystem : public GameSystem<ExploreSystem> {
public:
    static constexpr int UrbanRoleLevel = 40;

    // An island that was found on this journey; the sea-route screen tells the player, once he is there.
    static inline std::string LastFoundRegion;

    engine::Signal<const Messages::Routes&> RoutesUpdated;  // the answer to RequestPort

    void RequestPort(const std::string& entityId, const Point2& tile);
    void Withdraw(const std::string& entityId, const Point2& tile);

    // Asks for an island that nobody has told the player of. `onResult` hears null when there is none.
    void RecommendRegion(const ExploreData::Port& port, Shared::Region::Role role, const std::string* templateId,
                         std::function<void(const ExploreData::Region*)> onResult);

    void TravelRegion(const ExploreData::Port& port, const ExploreData::Route& route, float delay);
    engine::Routine CoTravelRegion(ExploreData::Port port, ExploreData::Route route, float delay);

    void OnCreate() override;
};
