#include "testservers/rules/SurvivalRules.h"

#include <algorithm>

#include "messages/entities/StatusEffects.h"
#include "messages/entities/Survival.h"
#include "messages/world/Fatigue.h"
#include "testservers/GameServer.h"

namespace TestServers {
namespace {
constexpr double SecondsBetweenEfforts = 20;
constexpr float FullLife = 120;
constexpr float FullStamina = 100;
constexpr float FullFatigue = 100;
constexpr float FirstFatigue = 24;
constexpr float FatiguePerSecond = 0.05f;

// Somebody who has lost `effort` of `max` gets it back by and by.
GaugePtr Recover(float max, float effort, double now, double seconds) {
    return std::make_shared<const Gauge>(max, 0.0f, Gauge::Nodes{{now, max - effort}, {now + seconds, max}});
}

// A day in the open wears everybody out.
GaugePtr Tire(double now) {
    const double seconds = (FullFatigue - FirstFatigue) / FatiguePerSecond;
    return std::make_shared<const Gauge>(FullFatigue, 0.0f,
                                         Gauge::Nodes{{now, FirstFatigue}, {now + seconds, FullFatigue}});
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

Messages::Survival SurvivalRules::StateOf(const std::string& player) {
    const double now = _server.Now();
    const auto [known, isNew] = _bodies.try_emplace(player);
    Body& body = known->second;
    if (isNew)
        body = {Recover(FullLife, 38, now, 60), Recover(FullStamina, 45, now, 12), Tire(now)};
    return {.EntityId = player,
            .Life = body.Life,
            .Gauges = {{"life", body.Life}, {"stamina", body.Stamina}, {"fatigue", body.Fatigue}}};
}

void SurvivalRules::OnEnter(Session& session) {
    using Shared::Survival::FatigueCategory;
    session.Send(Messages::FatigueVelocities{.Velocities = {{FatigueCategory::Default, FatiguePerSecond * 0.6f},
                                                            {FatigueCategory::Humid, FatiguePerSecond * 0.4f}}});
}

void SurvivalRules::OnPoll() {
    const double now = _server.Now();
    if (now < _nextEffortAt)
        return;
    _nextEffortAt = now + SecondsBetweenEfforts;
    for (const auto& session : _server.Everybody()) {
        GaugePtr& stamina = _bodies.at(session->PlayerId).Stamina;
        stamina = Recover(FullStamina, 45, now, 12);
        session->Send(Messages::SurvivalUpdated{.EntityId = session->PlayerId, .Updated = {{"stamina", stamina}}});
    }
}

float SurvivalRules::Life(const Session& session) const {
    const auto body = _bodies.find(session.PlayerId);
    return body == _bodies.end() ? 0 : body->second.Life->Get(_server.Now());
}

void SurvivalRules::Hurt(Session& session, float pain) {
    if (const float life = Life(session); life > 0)
        SetLife(session, std::max(life - pain, 0.0f));
}

void SurvivalRules::Revive(Session& session) {
    SetLife(session, FullLife / 2);
}

// The living heal; the dead do not.
void SurvivalRules::SetLife(Session& session, float life) {
    constexpr float HealedInAMinute = 25;
    const double now = _server.Now();
    const float pain = FullLife - life;
    GaugePtr& gauge = _bodies.at(session.PlayerId).Life;
    gauge = life > 0 ? Recover(FullLife, pain, now, 60 * pain / HealedInAMinute)
                     : std::make_shared<const Gauge>(FullLife, 0.0f, Gauge::Nodes{{now, 0}});
    for (const auto& player : _server.Everybody())
        player->Send(Messages::SurvivalUpdated{.EntityId = session.PlayerId, .Updated = {{"life", gauge}}});
}
}
