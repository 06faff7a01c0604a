/*
 * Picks three colours for a natural object from one number by looking it up in the tables named in
 * the template.
 */
#include "world/PrefabSettings.h"

#include "engine/objects/ReflectComponent.h"
#include "render/materials/ColorTable.h"

REFLECT_COMPONENT(PrefabSettings, engine::Component,
                  FIELDS(RandomYaw, MinHeight, MaxHeight, MinSizeRatio, MaxSizeRatio, _colorTables), CALLS())

ThreeColor PrefabSettings::GetRandomColor(float ratio) const {
    ThreeColor colors;
    // The tables are reused in turn when there are fewer than three, so at least one is needed,
    // which HasRandomColor tells.
    for (int slot = 0; slot < 3; ++slot) {
        const std::string& table = _colorTables[static_cast<std::size_t>(slot) % _colorTables.size()];
        colors[slot] = ColorTableLoader::Load(table).GetColor(ratio);
        // Gives each slot its own ratio: 0.5 becomes 1 for the second and 3.5 for the third, while
        // 0 stays 0.
        ratio *= ratio + static_cast<float>(slot) + 1.5f;
    }
    return colors;
}
