/*
 * Turns the design table of verbs per right, which holds plain numbers, into enum pairs, and
 * searches them backwards to list each right that allows a verb.
 */
#include "estates/InteractionRights.h"

#include "core/Enums.h"
#include "engine/text/Concat.h"

using InteractionData::Interaction;
using Shared::Estate::AccessRights;

namespace Logic::Estate {

InteractionRights::InteractionRights(const engine::OrderedMap<int, std::vector<int>>& verbsByRight) {
    for (const auto& [right, verbs] : verbsByRight) {
        // The reference into _verbs is used only within this pass; the next emplace_back may move
        // the pairs.
        auto& allowed = _verbs.emplace_back(static_cast<AccessRights>(right), std::set<Interaction>()).second;
        for (const int verb : verbs)
            allowed.insert(static_cast<Interaction>(verb));
    }
}

std::vector<std::string> InteractionRights::NeededRightNames(Interaction verb) const {
    std::vector<std::string> names;
    for (const auto& [right, verbs] : _verbs)
        if (verbs.contains(verb))
            names.push_back(engine::Concat("#Shared.Estate.AccessRights.", Utils::Enums<AccessRights>::NameOf(right)));
    return names;
}
}
