/*
 * Keeps each player's life, stamina and fatigue, and the effects he feels. A gauge is a course
 * over time given by nodes, so nothing is counted down: whenever something happens, the present
 * value is read, a new gauge is worked out from it, and SetGauge stores it and tells the island.
 * StateOf creates the three gauges on its first call for a player; Exert, IsWornOut, Life and
 * others read them without a check, so it has to come first. Effects end in OnPoll, and whatever
 * changes them calls FitStamina, because they may raise the full stamina.
 */
#include "testservers/rules/SurvivalRules.h"

#include <algorithm>

#include "messages/entities/Effects.h"
#include "messages/entities/Movement.h"
#include "messages/entities/Survival.h"
#include "messages/progression/Tutorial.h"
#include "messages/world/Fatigue.h"
#include "messages/world/Session.h"
#include "net/ProtocolMessages.h"
#include "testservers/GameServer.h"

namespace TestServers {
namespace {
constexpr float UsualStamina = 100;
// The effect that raises the full stamina, by ten for each of its levels; see FullStamina.
constexpr const char* MoreStamina = "tribe_running";
constexpr float WornOut = 20;  // with less stamina, work goes on the health
constexpr float FullFatigue = 100;
constexpr float FirstFatigue = 24;
// Three in a minute, so going from 0 to 100 takes 2000 seconds.
constexpr float FatiguePerSecond = 0.05f;

// Somebody who has lost `effort` of `max` gets it back by and by.
GaugePtr Recover(float max, float effort, double now, double seconds) {
    // With max 100, effort 45 and 12 seconds, the gauge starts at 55 and is full 12 seconds later.
    // Effort should not exceed max, or the first node would lie below the gauge's minimum of 0;
    // Dashed and FitStamina clamp it for this reason.
    return std::make_shared<const Gauge>(max, 0.0f, Gauge::Nodes{{now, max - effort}, {now + seconds, max}});
}

// A day in the open wears everybody out.
GaugePtr Tire(double now, float fatigue) {
    // From a fatigue of 24, the remaining 76 take 1520 seconds.
    const double seconds = (FullFatigue - fatigue) / FatiguePerSecond;
    return std::make_shared<const Gauge>(FullFatigue, 0.0f, Gauge::Nodes{{now, fatigue}, {now + seconds, FullFatigue}});
}

// Some moments on a bed or a chair, and the day goes on.
GaugePtr Refresh(double now, float fatigue) {
    constexpr float Relief = 60;
    constexpr double Seconds = 15;
    // Never below 0: a fatigue of 80 drops to 20, one of 40 to 0. From 20 it climbs again for 1600
    // seconds, so the last node lies 1615 seconds from now.
    const float left = std::max(fatigue - Relief, 0.0f);
    const double tired = now + Seconds + (FullFatigue - left) / FatiguePerSecond;
    return std::make_shared<const Gauge>(FullFatigue, 0.0f,
                                         Gauge::Nodes{{now, fatigue}, {now + Seconds, left}, {tired, FullFatigue}});
}
}

SurvivalRules::SurvivalRules(GameServer& server) : _server(server) {
    server.On<Messages::GetStatusEffects>(
        [this](Session& session, const Messages::GetStatusEffects&, const auto&) { SendEffects(session); });
    server.On<Messages::ToggleStatusEffect>(
        [](Session&, const Messages::ToggleStatusEffect&, const auto&) {});  // nobody is better off for being away
    server.On<Messages::Dashed>([this](Session& session, const Messages::Dashed&, const auto&) {
        constexpr float Effort = 20;
        const double now = _server.Now();
        const float full = FullStamina(session.PlayerId);
        // What is already missing plus the dash. At 70 of 100 that is 50, so the new gauge starts
        // at 50. It is full again after 12 seconds however much is missing, unlike in Exert. The
        // cap keeps it from starting below 0.
        const float lost = full - _bodies.at(session.PlayerId).Stamina->Get(now) + Effort;
        SetGauge(session, "stamina", &Body::Stamina, Recover(full, std::min(lost, full), now, 12));
    });
    AnswerTutorial();
}

// What the guide does to a newcomer's body.
void SurvivalRules::AnswerTutorial() {
    _server.On<Messages::TutorialEvent>([this](Session& session, const Messages::TutorialEvent& event, const auto&) {
        const double now = _server.Now();
        if (event.Event == "init_health")
            SetLife(session, FullLife / 4);
        else if (event.Event == "resurrect" || event.Event == "restore_food_k")
            SetLife(session, FullLifeOf(session.PlayerId));
        else if (event.Event == "set_tired")
            SetGauge(session, "fatigue", &Body::Fatigue,
                     std::make_shared<const Gauge>(FullFatigue, 0.0f, Gauge::Nodes{{now, FullFatigue * 0.8f}}));
    });
}

// --- What they feel

void SurvivalRules::Feel(Session& session, const std::string& effect, double minutes, int level) {
    const double now = _server.Now();
    auto& effects = _bodies[session.PlayerId].Effects;
    // The same effect is replaced, not stacked, so feeling it again starts its time anew. Those
    // that have run out go at the same time.
    std::erase_if(effects, [&](const Messages::StatusEffect& old) { return old.Id == effect || old.Until <= now; });
    // Times are in seconds and the parameter in minutes: 10 minutes end at now + 600.
    effects.push_back({.Id = effect, .EffectId = effect, .Level = level, .Since = now, .Until = now + 60 * minutes});
    SendEffects(session);
    ShowEffects(session);
    // Comes after the effect has been stored, since FullStamina reads the list.
    FitStamina(session);
}

// The usual 100, plus the player's modifier, plus the effect: at level 3 without a modifier, 130.
// A player without a body simply gets no share from effects.
float SurvivalRules::FullStamina(const std::string& player) const {
    constexpr int ForEachLevel = 10;
    float full = UsualStamina + _server.ModifierOf(player, "max_stamina", {});
    if (const auto body = _bodies.find(player); body != _bodies.end())
        for (const Messages::StatusEffect& effect : body->second.Effects)
            if (effect.Id == MoreStamina)
                full += static_cast<float>(ForEachLevel * effect.Level);
    return full;
}

// As much of it as before is missing.
void SurvivalRules::FitStamina(Session& session) {
    const double now = _server.Now();
    const GaugePtr before = _bodies[session.PlayerId].Stamina;
    const float full = FullStamina(session.PlayerId);
    // Before StateOf has run there is no gauge to fit, as when Feel has just created the body. An
    // unchanged maximum leaves the running gauge alone. If it grows from 100 to 120 while 70 are
    // left, 30 are missing, and the new gauge starts at 90.
    if (before && before->RealMax() != full)
        SetGauge(session, "stamina", &Body::Stamina,
                 Recover(full, std::clamp(before->RealMax() - before->Get(now), 0.0f, full), now, 12));
}

void SurvivalRules::SendEffects(Session& session) {
    session.Send(
        Messages::StatusEffects{.EntityId = session.PlayerId, ._StatusEffects = _bodies[session.PlayerId].Effects});
}

void SurvivalRules::OnDeed(Session& session, const std::string& deed, const std::string& what) {
    for (const char* work : {"gather", "craft", "build", "plant", "strike"})
        if (deed == work)
            Exert(session);
    if (deed == "eat") {
        Feel(session, "well_fed", 10);
        // No effort is missing, so eating fills the stamina at once.
        SetGauge(session, "stamina", &Body::Stamina, Recover(FullStamina(session.PlayerId), 0, _server.Now(), 1));
    } else if (deed == "rest") {
        const double now = _server.Now();
        SetGauge(session, "fatigue", &Body::Fatigue, Refresh(now, _bodies.at(session.PlayerId).Fatigue->Get(now)));
    } else if (deed == "wash")
        Feel(session, "clean", 10);
    else if (deed == "feel")
        Feel(session, what, 30);
    else if (deed == "train") {
        // Training may have changed the modifiers behind both maxima. Life is set again to get its
        // new maximum, capped at it; the dead are left out, or they would not stay as they are.
        FitStamina(session);
        if (const float life = Life(session); life > 0)
            SetLife(session, std::min(life, FullLifeOf(session.PlayerId)));
    }
}

// "tire": he has to eat, or to rest for minutes. "tire 55": so much fatigue, of 100.
bool SurvivalRules::OnCheat(Session& session, const std::vector<std::string>& words, std::uint32_t request) {
    // False means that the words are not meant for these rules, and nothing has been sent.
    if (words.empty() || words.size() > 2 || words[0] != "tire")
        return false;
    session.Send(Messages::Info{.Text = {"tired"}}, request);
    if (words.size() == 2) {
        // atoi gives 0 for anything that is not a number, which makes the player fully rested.
        // Values outside 0 to 100 are clamped.
        const float fatigue = std::clamp(static_cast<float>(std::atoi(words[1].c_str())), 0.0f, FullFatigue);
        SetGauge(session, "fatigue", &Body::Fatigue, Tire(_server.Now(), fatigue));
        return true;
    }
    // Leaves 5 of 100, below WornOut, and takes 300 seconds to come back.
    SetGauge(session, "stamina", &Body::Stamina, Recover(UsualStamina, UsualStamina - 5, _server.Now(), 300));
    return true;
}

Messages::Survival SurvivalRules::StateOf(const std::string& player) {
    const double now = _server.Now();
    Body& body = _bodies[player];
    // The three gauges are created together, so Life stands for all of them. The body itself may
    // be older, with effects but no gauges.
    if (!body.Life) {
        body.Life = Recover(FullLifeOf(player), 38, now, 60);
        body.Stamina = Recover(FullStamina(player), 45, now, 12);
        body.Fatigue = Tire(now, FirstFatigue);
    }
    // The gauges are shared and const. A later change puts a new one in the body and leaves this
    // message's gauges as they were.
    return {.EntityId = player,
            .Life = body.Life,
            .Gauges = {{"life", body.Life}, {"stamina", body.Stamina}, {"fatigue", body.Fatigue}}};
}

void SurvivalRules::OnEnter(Session& session) {
    using Shared::Survival::FatigueCategory;
    // The two shares add up to the rate of the gauge: 0.03 and 0.02 make 0.05 a second.
    session.Send(Messages::FatigueVelocities{.Velocities = {{FatigueCategory::Default, FatiguePerSecond * 0.6f},
                                                            {FatigueCategory::Humid, FatiguePerSecond * 0.4f}}});
    // The newcomer learns how those around him look, and then the island learns how he looks.
    for (const Session* other : _server.Around(session.PlayerId))
        session.Send(LookOf(other->PlayerId));
    ShowEffects(session);
}

// Work costs some strength, which comes back soon.
void SurvivalRules::Exert(Session& session) {
    constexpr float Effort = 15;
    constexpr double RecoveredInASecond = 4;
    const double now = _server.Now();
    const float full = FullStamina(session.PlayerId);
    const float lost = full - _bodies.at(session.PlayerId).Stamina->Get(now) + Effort;
    // Work that would bring stamina down to 20 or less costs nothing here. At 40 of 100, 75 would
    // be missing, so the gauge starts at 25 and is full after 18.75 seconds. At 30 it would be 85,
    // and the gauge stays as it is.
    if (!IsWornOut(session) && lost < full - WornOut)
        SetGauge(session, "stamina", &Body::Stamina, Recover(full, lost, now, lost / RecoveredInASecond));
}

// What he feels is over, and so is what others see of it.
void SurvivalRules::OnPoll() {
    const double now = _server.Now();
    for (const auto& session : _server.Everybody())
        if (const auto body = _bodies.find(session->PlayerId); body != _bodies.end())
            if (std::erase_if(body->second.Effects, [&](const auto& effect) { return effect.Until <= now; })) {
                SendEffects(*session);
                ShowEffects(*session);
                FitStamina(*session);
            }
}

// Others see the smoke and the lights of what he feels.
Messages::VisualEffects SurvivalRules::LookOf(const std::string& player) {
    constexpr std::pair<const char*, const char*> Lights[] = {
        {"incense_focus", "Particle/incense_smoke.prefab"},
        {"festival_blessing", "Particle/FX_Prop_FireFly_01.prefab"}};
    Messages::VisualEffects look{.EntityId = player};
    for (const Messages::StatusEffect& effect : _bodies[player].Effects)
        for (const auto& [id, light] : Lights)
            if (effect.Id == id)
                look.Effects.push_back({light, ""});
    return look;
}

// The whole look is sent, even an empty one, so that an effect that has ended is missing from it.
void SurvivalRules::ShowEffects(Session& session) {
    _server.TellIsland(session, LookOf(session.PlayerId));
}

// Without a body nobody is worn out; Life, in contrast, gives 0 then, so that Hurt leaves him
// alone.
bool SurvivalRules::IsWornOut(const Session& session) const {
    const auto body = _bodies.find(session.PlayerId);
    return body != _bodies.end() && body->second.Stamina->Get(_server.Now()) < WornOut;
}

float SurvivalRules::Life(const Session& session) const {
    const auto body = _bodies.find(session.PlayerId);
    return body == _bodies.end() ? 0 : body->second.Life->Get(_server.Now());
}

void SurvivalRules::Hurt(Session& session, float pain) {
    // The dead and the protected feel nothing. Life stops at 0, where SetLife no longer lets it
    // heal.
    if (const float life = Life(session); life > 0 && !_bodies[session.PlayerId].IsProtected)
        SetLife(session, std::max(life - pain, 0.0f));
}

void SurvivalRules::Protect(const Session& session, bool isOn) {
    _bodies[session.PlayerId].IsProtected = isOn;
}

float SurvivalRules::FullLifeOf(const std::string& player) const {
    return FullLife + _server.ModifierOf(player, "max_life", {});
}

void SurvivalRules::Revive(Session& session) {
    const float life = _server.ModifierOf(session.PlayerId, "reviving_life", {});
    // The modifier is the life itself, not an addition. Without one it is half of FullLife,
    // whatever max_life adds.
    SetLife(session, life > 0 ? life : FullLife / 2);
}

// The living heal; the dead do not.
void SurvivalRules::SetLife(Session& session, float life) {
    constexpr float HealedInAMinute = 25;
    const double now = _server.Now();
    const float full = FullLifeOf(session.PlayerId), pain = full - life;
    // With 50 missing, healing takes 60 * 50 / 25 = 120 seconds. At 0 the gauge has one node and
    // stays there until life is set again, as by Revive.
    SetGauge(session, "life", &Body::Life,
             life > 0 ? Recover(full, pain, now, 60 * pain / HealedInAMinute)
                      : std::make_shared<const Gauge>(full, 0.0f, Gauge::Nodes{{now, 0}}));
}

void SurvivalRules::SetGauge(Session& session, const char* name, GaugePtr Body::*gauge, GaugePtr value) {
    // The member pointer picks the gauge in the body, and the name tells clients which one it is,
    // so the two must match. at throws if the player has no body yet.
    _bodies.at(session.PlayerId).*gauge = value;
    _server.TellIsland(session, Messages::SurvivalUpdated{.EntityId = session.PlayerId, .Updated = {{name, value}}});
}
}
