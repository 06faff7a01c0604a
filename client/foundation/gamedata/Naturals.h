#pragma once

#include "core/Gettext.h"
#include "gamedata/Tables.h"

namespace Yaml {

// A kind of tree, shrub, rock or other thing that grows or lies in the wild.
struct Natural {
    std::string collectible_id;
    std::string icon;
    std::vector<std::string> sprite_names;
    Gettext name;
    bool additive = false;
    std::string particle;
    REFLECTED
};

// By entity type.
struct NaturalDict : engine::OrderedMap<int, Natural> {
    REFLECTED
};
}
