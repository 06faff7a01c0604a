#include "testservers/rules/SurvivalRules.h"

#include "messages/entities/StatusEffects.h"
#include "messages/entities/Survival.h"
#include "testservers/GameServer.h"

namespace TestServers {
namespace {
constexpr double SecondsBetweenEfforts = 20;

// Somebody who has lost `effort` of `max` gets it back by and by.
GaugePtr Recover(float max, float effort, double now, double seconds) {
    return std::make_shared<const Gauge>(max, 0.0f, Gauge::Nodes{{now, max - effort}, {now + seconds, max}});
}
}

SurvivalRules::SurvivalRules(GameServer& server) : _server(server) {
    server.On<Messages::GetStatusEffects>([this](Session& session, const Messages::GetStatusEffects&, const auto&) {
        const double now = _server.Now();
        Messages::StatusEffects effects{.EntityId = session.PlayerId};
        for (const auto& [id, minutes] : {std::pair{"well_fed", 12}, {"soaked", 1}, {"festival_blessing", 90}})
            effects._StatusEffects.push_back(
                {.Id = id, .EffectId = id, .Level = 5, .Since = now - 30, .Until = now + 60 * minutes});
        session.Send(effects);
    });
}

void SurvivalRules::OnEnter(Session& session) {
    const double now = _server.Now();
    Messages::Survival survival{.EntityId = session.PlayerId};
    survival.Life = Recover(120, 38, now, 60);
    survival.Gauges["life"] = survival.Life;
    survival.Gauges["stamina"] = Recover(100, 45, now, 12);
    session.Send(survival);
}

void SurvivalRules::OnPoll() {
    if (_server.Now() < _nextEffortAt)
        return;
    _nextEffortAt = _server.Now() + SecondsBetweenEfforts;
    for (const auto& session : _server.Sessions)
        if (!session->PlayerId.empty())
            OnEnter(*session);
}
}
