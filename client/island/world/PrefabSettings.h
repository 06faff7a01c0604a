#pragma once

#include <string>
#include <vector>

#include "engine/objects/Component.h"
#include "render/materials/ThreeColor.h"

// On templates of natural objects: how much they vary from tile to tile.
class PrefabSettings : public engine::Component {
public:
    int RandomYaw = 0;  // 0 for always the same, 1 for any, else so many directions
    float MinHeight = 0;
    float MaxHeight = 0;
    float MinSizeRatio = 1;
    float MaxSizeRatio = 1;

    bool HasRandomColor() const { return !_colorTables.empty(); }
    ThreeColor GetRandomColor(float ratio) const;  // the same for the same ratio, from 0 to 1

    REFLECTED_COMPONENT(PrefabSettings)

private:
    std::vector<std::string> _colorTables;
};
