#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "core/DictionaryIgnoreCase.h"
#include "player/animation/RideMotionSet.h"

struct BiomeSpriteInfo;

// Which motion a player shows at which work, and what he holds meanwhile, as the documents in resources/MotionInfos
// say. A name in them also stands for all longer names that contain it.
namespace MotionInfo {

// A motion, and the model in hand; empty for none.
struct WorkMotion {
    std::string Motion;
    std::string Equip;
};

// An entry that asks for nothing fits everything, but any better one is preferred.
struct GatheringMotion {
    std::optional<std::vector<std::string>> tool;
    std::optional<std::vector<std::string>> resource;
    std::optional<std::vector<int>> animal;
    std::optional<std::vector<std::string>> size;
    std::optional<std::vector<std::string>> sprite;
    std::optional<std::vector<int>> type;  // of natural objects
    std::string motion;
    REFLECTED

    int Valid(std::string_view toolTag, std::string_view resourceId, int animalType, const BiomeSpriteInfo* info,
              std::string_view gatherSize) const;
};

struct Gathering {
    std::vector<GatheringMotion> motions;
    std::string defaultMotion;
    REFLECTED
};

// With the tags of materials that it is made for.
struct TaggedMotion {
    std::vector<std::string> Tags;
    std::vector<std::string> Motion;  // and the model in hand
    REFLECTED
};
using CraftMotion = TaggedMotion;
using BuildMotion = TaggedMotion;

struct Craft {
    DictionaryIgnoreCase<DictionaryIgnoreCase<std::vector<CraftMotion>>> motions;  // by workbench, then recipe
    std::string defaultMotion;
    REFLECTED
};

struct Build {
    DictionaryIgnoreCase<std::vector<BuildMotion>> motions;  // by blueprint
    std::string defaultMotion;
    REFLECTED
};

struct Rest {
    engine::OrderedMap<std::string, engine::OrderedMap<std::string, std::vector<std::string>>> motions;
    std::vector<std::string> default_motions;
    REFLECTED
};

struct Ride {
    engine::OrderedMap<std::string, std::string> motions;  // vehicle to set
    engine::OrderedMap<std::string, RideMotionSet> motion_sets;
    std::string default_motion_set_name;
    REFLECTED
};

class MotionMap {
public:
    using Tags = std::vector<std::string>;  // ids

    static const MotionMap& Instance();

    // `info` describes a natural object; null for an animal, whose type counts then.
    const std::string& GetGatheringMotion(std::string_view toolTag, std::string_view resource, int animalType,
                                          const BiomeSpriteInfo* info, std::string_view gatherSize) const;
    WorkMotion GetCraftMotion(std::string_view recipeId, std::string_view workbench, const Tags& materialTags) const;
    WorkMotion GetBuildMotion(std::string_view blueprintId, const Tags& materialTags) const;
    std::string GetRestMotion(std::string_view blueprintId, std::string_view attachType) const;  // one of several
    const RideMotionSet* GetRideMotion(std::string_view vehicleName) const;

private:
    MotionMap();

    Gathering _gatheringMotions;
    Craft _craftMotions;
    Build _buildMotions;
    Rest _restMotions;
    Ride _rideMotions;
    RideMotionSet _defaultMotionSet;
};
}
