/*
 * Holds the tables of what a fighter can do and the sums that turn a Fight into what the player
 * sees. ActionSets is the one list behind both FindAction and ButtonsOf, so a new row there is
 * found by id and gets a button as well. SkillWith does the same for weapons, and PlaceAt works
 * out where the player is between the two ends of his way.
 */
#include "testservers/rules/Fight.h"

#include <algorithm>
#include <cmath>
#include <iterator>

using Shared::Battle::ActionGroup;
using Shared::Battle::ActionState;
using Shared::Battle::AttackType;

namespace TestServers {

std::span<const ActionSet> ActionSets() {
    // Static, so that the span and the pointers from FindAction, which a Fight keeps, stay valid.
    static constexpr ActionSet all[] = {
        {"barehand_default_set", ActionGroup::Normal, "Attack", 1, 1.8, 0},
        {"onehand_smash_set", ActionGroup::ActiveAction, "Attack", 2.4f, 9, 12},
        {"lance_dash_set", ActionGroup::Tackle, "Attack", 3.2f, 20, 18},
        {"guard_set", ActionGroup::Guard, "Defense", 0, 12, 5},
        {"onehand_dodge_set", ActionGroup::Additional, "Util", 0, 8, 8},
    };
    return all;
}

const ActionSet* FindAction(std::string_view id) {
    const auto found = std::ranges::find(ActionSets(), id, &ActionSet::Id);
    return found == ActionSets().end() ? nullptr : &*found;
}

const Skill& SkillWith(std::string_view weapon) {
    static constexpr Skill all[] = {
        {"", AttackType::BareHands, "Barehand_BattleStand", "Barehand_Attack", 0, 1},
        {"axe", AttackType::Axe, "Onehand_BattleStand", "Onehand_Attack", 30, 1.5f},
        {"sword", AttackType::Sword, "Onehand_BattleStand", "Onehand_Attack", 20, 1.3f},
        {"blunt", AttackType::Blunt, "Onehand_BattleStand", "Onehand_Attack", 25, 1.6f},
        {"lance", AttackType::Spear, "Onehand_BattleStand", "Onehand_Attack", 110, 2},
        {"bow", AttackType::Arrow, "Bow_Aim", "Bow_Attack", 620, 1.8f},
        {"sling", AttackType::Stone, "Barehand_BattleStand", "Sling_Attack", 460, 1.2f},
    };
    const auto found = std::ranges::find(all, weapon, &Skill::Weapon);
    // The first row is the answer for an unknown weapon and must remain bare hands.
    return found == std::end(all) ? all[0] : *found;
}

Messages::Location Fight::PlaceAt(double now) const {
    const double length = To.Time - From.Time;
    // From time 10 to 14, time 11 gives a share of 0.25, so x going from 0 to 8 stands at 2. The
    // clamp holds him at either end outside that span, and a way without length puts him at To
    // instead of dividing by zero.
    const auto share = length > 0 ? static_cast<float>(std::clamp((now - From.Time) / length, 0.0, 1.0)) : 1;
    Messages::Location place = To;
    place.Position = {std::lerp(From.Position.x, To.Position.x, share),
                      std::lerp(From.Position.y, To.Position.y, share)};
    place.Time = now;
    return place;
}

Messages::ActivatedActions ButtonsOf(const std::string& playerId, const Fight* fight, double now) {
    Messages::ActivatedActions actions{.EntityId = playerId, .EventAt = now};
    for (const ActionSet& action : ActionSets()) {
        Messages::ActionStatus& status = actions.Actions.emplace_back();
        status.Id = action.Id;
        const auto cooling = fight ? fight->Cooling.find(action.Id) : std::map<std::string, double>::const_iterator();
        // The test of fight comes first, as without one the iterator above belongs to no map and
        // mustn't be compared. A cooldown that has run out may stay in the map; it counts as over.
        const bool isCooling = fight && cooling != fight->Cooling.end() && cooling->second > now;
        status.State = isCooling ? ActionState::Cooling : fight ? ActionState::Activated : ActionState::Grayed;
        status.Since = now;
        status.Until = isCooling ? cooling->second : now;
    }
    return actions;
}
}
