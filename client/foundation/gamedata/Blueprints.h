#pragma once

#include "gamedata/Expression.h"
#include "gamedata/Sources.h"

namespace Yaml {

struct ArtifactLook {
    Gettext name;
    std::string model_key;
    REFLECTED
};

struct BlueprintSlot {
    std::string slot_id;
    Gettext slot_name;
    Expression size_factor;  // how the count grows with the building's width x and height y
    int count = 0;
    engine::OrderedMap<std::string, int> required_tags;
    engine::OrderedMap<std::string, int> required_materials;
    engine::OrderedMap<std::string, ArtifactLook> looks;
    std::vector<SlotSourceInfo> source_info;
    REFLECTED
};

// What a player can build.
struct Blueprint {
    std::string category;
    std::string subcategory;
    Gettext name;
    Gettext description;
    int min_level = 0;
    int max_level = 0;
    std::string icon;
    std::string default_look;  // one of the looks of a slot
    int postprocess_time = 0;
    std::string preview;
    engine::OrderedMap<std::string, int> tool_tags;
    std::vector<BlueprintSlot> slots;
    std::string season;
    REFLECTED
};

struct BlueprintDict : SingletonDict<std::string, Blueprint> {
    REFLECTED
};
}
