/*
 * Messages for listing, attaching and resetting accessories. Attaching names a single accessory by
 * its id, while resetting carries no id at all.
 */
#pragma once

#include <string>
#include <vector>

#include "engine/types/Reflected.h"

namespace Messages {

struct GetAttachableAccessories {
    REFLECTED_MESSAGE(9823457)
};

struct AttachableAccessories {
    std::vector<std::string> Accessories;
    REFLECTED_MESSAGE(9823458)
};

struct AttachAccessory {
    std::string AccessoryId;
    REFLECTED_MESSAGE(9823459)
};

struct ResetAccessory {
    REFLECTED_MESSAGE(9823460)
};
}
