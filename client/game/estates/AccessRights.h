#pragma once

#include <array>
#include <string>

#include "shared/Estate.h"

// What others may do on an estate: a set of these rights for everybody, one for each grade of friends, and one for each
// role in the tribe.
namespace Logic::Estate {

using Shared::Estate::AccessRights;
using Shared::Estate::OwnerType;

inline constexpr std::array RightsList{AccessRights::Enter, AccessRights::UseFacility, AccessRights::Give,
                                       AccessRights::Take,  AccessRights::Occupy,      AccessRights::Destruct};
inline constexpr AccessRights RightsOnPreset{7};  // to come in, use things and give: what friends usually get
inline constexpr AccessRights AllRights{63};

constexpr bool Has(AccessRights rights, AccessRights right) {
    return static_cast<int>(rights) & static_cast<int>(right);
}
constexpr AccessRights Toggle(AccessRights rights, AccessRights right) {
    return static_cast<AccessRights>(static_cast<int>(rights) ^ static_cast<int>(right));
}

namespace Util {
// Of a single right, in the player's language. Only players' and tribes' estates have them.
std::string GetName(OwnerType owner, AccessRights right);
std::string GetDescription(OwnerType owner, AccessRights right);
}
}
