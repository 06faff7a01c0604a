#pragma once

#include <map>
#include <string>
#include <vector>

#include "core/Gauge.h"
#include "messages/entities/StatusEffects.h"
#include "testservers/rules/Rules.h"

namespace Messages {
struct Survival;
struct VisualEffects;
}

namespace TestServers {

class GameServer;

// The bodies of players: work tires them, and they recover; what hurts them heals.
class SurvivalRules : public Rules {
public:
    static constexpr float FullLife = 120;

    explicit SurvivalRules(GameServer& server);

    void OnEnter(Session& session) override;
    void OnPoll() override;
    void OnDeed(Session& session, const std::string& deed, const std::string& what) override;
    bool OnCheat(Session& session, const std::vector<std::string>& words, std::uint32_t request) override;

    Messages::Survival StateOf(const std::string& player);  // as everybody learns it with his appearance
    float Life(const Session& session) const;
    bool IsWornOut(const Session& session) const;
    void Hurt(Session& session, float pain);          // it may kill him
    void Protect(const Session& session, bool isOn);  // nothing hurts him
    void Revive(Session& session);
    void Feel(Session& session, const std::string& effect, double minutes, int level = 5);

private:
    struct Body {
        GaugePtr Life, Stamina, Fatigue;
        std::vector<Messages::StatusEffect> Effects;
        bool IsProtected = false;
    };

    float FullLifeOf(const std::string& player) const;  // skills add to it
    void SetLife(Session& session, float life);
    void SetGauge(Session& session, const char* name, GaugePtr Body::*gauge, GaugePtr value);
    void SendEffects(Session& session);
    float FullStamina(const std::string& player) const;  // some effects add to it
    void FitStamina(Session& session);
    void ShowEffects(Session& session);
    Messages::VisualEffects LookOf(const std::string& player);
    void Exert(Session& session);
    void AnswerTutorial();

    GameServer& _server;
    std::map<std::string, Body> _bodies;  // by player
};
}
