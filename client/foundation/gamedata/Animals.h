#pragma once

#include "core/Gettext.h"
#include "gamedata/Tables.h"

namespace Yaml {

struct Animal {
    Gettext Name;
    float BoundRadius = 0;
    std::string Portrait;
    std::string ModelPath;
    REFLECTED
};

// By entity type. What it tells of an unknown animal does no harm: its number for the name, and no pictures.
struct AnimalYaml : SingletonDict<int, Animal> {
    static std::string GetName(int entityTypeId);
    static std::string GetPortrait(int entityTypeId);
    static std::string GetModelPath(int entityTypeId);
    static std::string GetTemplatePath(int entityTypeId);  // of the object to build
    static bool IsElite(int entityTypeId) { return GetModelPath(entityTypeId).find("_elite") != std::string::npos; }
    REFLECTED
};
}
