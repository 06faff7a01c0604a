#pragma once

#include <map>
#include <optional>
#include <span>
#include <string>
#include <string_view>

#include "messages/entities/CombatActions.h"
#include "messages/entities/Movement.h"
#include "shared/Battle.h"

namespace TestServers {

class Session;

// Something that a player can do while he fights.
struct ActionSet {
    const char* Id;
    Shared::Battle::ActionGroup Group;
    const char* Effect;
    float Strength;   // of the strike, beside the usual one; 0 for what wards off
    double Cooldown;  // seconds
    float Stamina;
};
std::span<const ActionSet> ActionSets();  // in the order of his buttons; the first one is the plain strike
const ActionSet* FindAction(std::string_view id);

// What a fighter does with what he holds.
struct Skill {
    const char* Weapon;  // its kind of attack
    Shared::Battle::AttackType Attack;
    const char* Stands;
    const char* Strikes;
    float Reach;  // beside that of an arm
    float Strength;
};
const Skill& SkillWith(std::string_view weapon);  // bare hands for what nobody fights with

// One player against one animal.
struct Fight {
    Session* Player = nullptr;
    std::string PlayerId, EnemyId;
    std::string Policy = "balanced";
    Messages::Location From, To;  // the player's present way
    double BusyUntil = 0;
    double EnemyBusyUntil = 0;
    double LeavesAt = 0;  // 0 while he stays
    const ActionSet* Reserved = nullptr;
    const ActionSet* OnGuard = nullptr;
    double GuardUntil = 0;
    std::map<std::string, double> Cooling;  // until when, by action set
    bool Chases = true;
    std::optional<WorldPosition> Destination;
    int Strikes = 0;
    bool IsOver = false;

    float Fierceness() const { return Policy == "reckless" ? 1.3f : Policy == "careful" ? 0.75f : 1; }
    Messages::Location PlaceAt(double now) const;  // of the player
};

// The player's buttons; all are grey for who doesn't fight.
Messages::ActivatedActions ButtonsOf(const std::string& playerId, const Fight* fight, double now);
}
