#include "map/MapSystem.h"

#include "core/AsyncCachedDictionary.h"
#include "core/GameManager.h"
#include "hud/timers/Timer.h"
#include "messages/world/Region.h"
#include "net/Connections.h"
#include "net/ProtocolMessages.h"

struct MapSystem::Regions : Utils::AsyncCachedDictionary<std::string, Messages::Region> {
    using AsyncCachedDictionary::AsyncCachedDictionary;
};

MapSystem::MapSystem()
    : _regions(std::make_unique<Regions>(
          [this](const std::string& id, const Messages::Region&, const Regions::Answer& answer) {
              Connections::Frontend()
                  .Send(Messages::GetRegion{id})
                  .On<Messages::Region>(*this, answer)
                  .On<Messages::Error>(*this, [answer](const Messages::Error&) { answer({}); });
          })) {}

MapSystem::~MapSystem() = default;

void MapSystem::OnCreate() {
    Connections::Frontend().On<Messages::Points>(*this, &MapSystem::OnPointUpdate);
    GameManager::MainSceneLoaded.Add(*this, [this] {
        if (!GameManager::IsPrologueMode())
            _warpTimer = std::make_unique<TimerData::PredictTimer>(GameManager::PlayerId, "warp");
    });
}

void MapSystem::GetRegion(const std::string& id, std::function<void(const Messages::Region&)> onRegion) {
    _regions->Request(id, std::move(onRegion));
}

void MapSystem::GetRegions(const std::vector<std::string>& ids, OnRegions onRegions) {
    _regions->Request(ids, std::move(onRegions));
}

void MapSystem::OnPointUpdate(const Messages::Points& points) {
    Points = points;
    PointsUpdated();
    if (Points.HomePoint)
        HomeAssigned();
}
