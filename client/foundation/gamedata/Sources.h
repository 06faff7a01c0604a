#pragma once

#include "core/Gettext.h"
#include "gamedata/Tables.h"
#include "shared/Item.h"

namespace Yaml {

// Where the material for a slot of a recipe or blueprint comes from. Which of the ids count depends on the type.
struct SlotSourceInfo {
    Shared::Item::SourceDescription type{};
    std::string collectible_id;
    std::string generator_id;
    std::string recipe_id;
    std::string recipe_id2;
    std::string prototype_id;
    Gettext text;
    REFLECTED
};

// What brings forth materials.
struct GeneratorData {
    Gettext name;
    REFLECTED
};

struct GeneratorYaml : SingletonDict<std::string, GeneratorData> {
    REFLECTED
};

// The names of what can be gathered.
struct CollectibleYaml : ValueDict<std::string, Gettext> {
    REFLECTED
};
}
