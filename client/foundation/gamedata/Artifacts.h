#pragma once

#include <optional>

#include "gamedata/Tables.h"
#include "shared/Region.h"

namespace Yaml {

// How a building is marked on the map.
struct IndicatorData {
    bool active = false;
    std::string icon;
    std::string color;
    int size = 0;
    float visible_zoom = 0;
    REFLECTED
};

struct ScribbleCanvasStruct {
    int width = 0;
    int height = 0;
    int frame = 0;  // how many pictures an animation may have
    REFLECTED
};

// What players can leave on a building: words, or a drawing.
struct ScribbleType {
    bool text = false;
    std::optional<ScribbleCanvasStruct> canvas;
    REFLECTED
};

// A kind of building.
struct ArtifactPrototype {
    std::string name;
    std::string icon;
    bool permanent = false;
    int rotatable_directions = 0;
    std::vector<int> size;  // width and height in tiles
    bool is_size_variable = false;
    std::vector<Shared::Region::Biome> biomes;  // where it may stand
    float depth_min = 0;
    float depth_max = 0;
    int floor = 0;
    std::vector<std::string> components;
    std::vector<std::string> client_only_components;
    std::optional<IndicatorData> indicator;
    bool exterior = false;
    bool interior = false;
    bool transparent_site = false;
    std::optional<ScribbleType> scribble;
    int repair_requirement = 0;
    std::vector<std::vector<int>> unoccupiable_tiles;
    float bound_radius = 0;
    REFLECTED
};

struct ArtifactPrototypeDict : SingletonDict<int, ArtifactPrototype> {
    REFLECTED
};

struct ArtifactModel {
    std::string path;
    std::vector<std::string> file_names;
    REFLECTED
};

struct ArtifactModelDict : SingletonDict<std::string, ArtifactModel> {
    REFLECTED
};

struct ArtifactEffect {
    std::string path;
    std::string file_name;
    REFLECTED
};

struct ArtifactEffectDict : SingletonDict<std::string, ArtifactEffect> {
    REFLECTED
};
}
