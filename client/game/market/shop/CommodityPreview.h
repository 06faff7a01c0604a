#pragma once

#include <string>
#include <vector>

#include "gamedata/ItemColor.h"

namespace Yaml {
struct ContentDescriptions;
}

namespace Logic::Shop {

class Commodity;

// What a player sees of a commodity before buying it: a line with a picture, and for some a model.
struct CommodityPreview {
    enum class ModelPreview { None, Vehicle, PlayerBody };

    std::string Title;  // of the model
    std::string Text;
    std::string Icon;
    std::string IconDescription;
    ItemColor IconColor;
    ModelPreview ModelType = ModelPreview::None;
    std::string ModelPath;                     // an animal, or clothes for the player's own body
    std::vector<std::string> IncludedMotions;  // by their keys

    static CommodityPreview Create(const Commodity& info, const Yaml::ContentDescriptions& description);
};
}
