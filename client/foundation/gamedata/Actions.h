/*
 * Declares two tables with text keys: one gives an action a name and an icon, the other describes
 * what can be done in a fight.
 */
#pragma once

#include "core/Gettext.h"
#include "gamedata/Tables.h"
#include "shared/Battle.h"

namespace Yaml {

struct ActionPolicy {
    Gettext name;
    std::string icon;
    REFLECTED
};

struct ActionPolicyList : SingletonDict<std::string, ActionPolicy> {
    REFLECTED
};

// Something that a player can do in a fight.
struct ActionSet {
    Gettext Name;
    Gettext Description;
    std::string Icon;
    engine::OrderedMap<std::string, float> Conditions;
    std::string EfxType;
    // The braces keep a new record from starting with an indeterminate group.
    Shared::Battle::ActionGroup ActionGroup{};
    REFLECTED
};

struct ActionSetYaml : SingletonDict<std::string, ActionSet> {
    REFLECTED
};
}
