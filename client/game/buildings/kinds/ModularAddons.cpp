/*
 * Keeps the list of add-ons by wall index and answers what kind of wall and which angle each
 * needs. The whole list can be replaced from the display data, or single entries set, moved and
 * removed. Pointers from Get lead into the vector, so they do not outlast a change of the list.
 */
#include "buildings/kinds/ModularAddons.h"

#include <algorithm>
#include <utility>

std::string ModularAddon::GetAddOnType(const Logic::Item::ItemData& item) {
    // The first tag in this order wins if an item has several.
    for (const char* type : {"window", "door", "wall_deco", "empty_door"})
        if (item.HasTag(type))
            return type;
    return {};
}

// The view points into Type and lives no longer than the add-on.
std::string_view ModularAddon::GetWallPostfix() const {
    return Type == "door" || Type == "window" ? std::string_view(Type) : std::string_view();
}

engine::Vec3 ModularAddon::GetAngle(ArtifactUtil::Direction direction) const {
    return Type == "wall_deco" ? ArtifactUtil::DirectionToForwardAngle(direction)
                               : ArtifactUtil::DirectionToAngle(direction);
}

void ModularAddons::Set(const engine::OrderedMap<std::int32_t, Pair<std::string, std::string>>& addons) {
    // The old list stays alive here so that an unchanged add-on keeps its Item, which the incoming
    // data lacks.
    ModularAddons before = std::exchange(*this, {});
    for (const auto& [index, addon] : addons) {
        const ModularAddon* known = before.Get(index);
        const bool isSame = known && known->ModelKey == addon.Item1 && known->Type == addon.Item2;
        _addons.push_back({index, addon.Item1, addon.Item2, isSame ? known->Item : nullptr});
    }
}

ModularAddon* ModularAddons::Get(int index) {
    const auto found = std::ranges::find(_addons, index, &ModularAddon::Index);
    return found == _addons.end() ? nullptr : &*found;
}

std::optional<ModularAddon> ModularAddons::Set(int index, const ModularAddon& addon) {
    std::optional<ModularAddon> before;
    ModularAddon* place = Get(index);
    if (place)
        before = *place;
    else
        place = &_addons.emplace_back();
    *place = addon;
    // Set after the copy, which brings its own Index, possibly -1.
    place->Index = index;
    return before;
}

void ModularAddons::Move(int from, int to) {
    ModularAddon* moved = Get(from);
    ModularAddon* other = Get(to);
    if (!moved || moved == other)
        return;
    // Only the indices are swapped; the entries keep their places in the vector.
    if (other)
        other->Index = from;
    moved->Index = to;
}

void ModularAddons::Remove(int index) {
    std::erase_if(_addons, [index](const ModularAddon& addon) { return addon.Index == index; });
}

std::optional<engine::OrderedMap<std::int32_t, std::string>> ModularAddons::GetAddonIds() const {
    engine::OrderedMap<std::int32_t, std::string> ids;
    for (const ModularAddon& addon : _addons) {
        // One unknown item voids the whole answer; a house without add-ons gives an empty map
        // instead.
        if (!addon.Item)
            return {};
        ids[addon.Index] = addon.Item->Id;
    }
    return ids;
}
