#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "buildings/ArtifactUtil.h"
#include "engine/types/OrderedMap.h"
#include "items/ItemData.h"
#include "net/Pair.h"

// Something that an owner attaches to a wall of his house: a door, a window, an opening, an ornament.
struct ModularAddon {
    int Index = -1;  // of its wall; -1 while it hangs on none
    std::string ModelKey;
    std::string Type;           // "window", "door", "wall_deco" or "empty_door"
    Logic::Item::ItemPtr Item;  // that it was; null until the server has told

    static constexpr const char* InnerShadowPrefab = "Prop/module/shadow/shadow_01_inner.prefab";
    static std::string GetAddOnType(const Logic::Item::ItemData& item);  // empty for other things

    bool IsEmptyDoor() const { return Type == "empty_door"; }
    bool NeedInnerShadow() const { return Type == "door" || Type == "window" || IsEmptyDoor(); }
    std::string_view GetWallPostfix() const;  // of the wall that has room for it
    engine::Vec3 GetAngle(ArtifactUtil::Direction direction) const;
};

// The add-ons of a house, at most one on each wall.
class ModularAddons {
public:
    void Set(const engine::OrderedMap<std::int32_t, Pair<std::string, std::string>>& addons);  // as the server has them

    const std::vector<ModularAddon>& All() const { return _addons; }
    ModularAddon* Get(int index);  // null for a bare wall
    const ModularAddon* Get(int index) const { return const_cast<ModularAddons*>(this)->Get(index); }
    std::optional<ModularAddon> Set(int index, const ModularAddon& addon);  // gives what hung there
    void Move(int from, int to);                                            // what hangs there comes back instead
    void Remove(int index);

    // The items by wall; none while one of them is not known.
    std::optional<engine::OrderedMap<std::int32_t, std::string>> GetAddonIds() const;

private:
    std::vector<ModularAddon> _addons;
};
