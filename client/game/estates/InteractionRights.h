#pragma once

#include <map>
#include <set>
#include <string>
#include <vector>

#include "engine/types/OrderedMap.h"
#include "gamedata/InteractionVerbs.h"
#include "shared/Estate.h"

namespace Logic::Estate {

// Which right on an estate allows which verbs.
class InteractionRights {
public:
    explicit InteractionRights(const engine::OrderedMap<int, std::vector<int>>& verbsByRight);

    // The keys of their names, for telling a player what he lacks.
    std::vector<std::string> NeededRightNames(InteractionData::Interaction verb) const;

private:
    std::vector<std::pair<Shared::Estate::AccessRights, std::set<InteractionData::Interaction>>> _verbs;
};
}
