/*
 * Stores named values in a plain list and keywords in a sorted one, and counts changes so that
 * users can compare Changes with a number they kept.
 */
#include "engine/render/MaterialValues.h"

namespace engine {

// Counts even if the new value equals the old. A new entry may move the list, which ends pointers
// from ValueOf.
void MaterialValues::Assign(Property property, Value value) {
    ++_changes;
    for (Entry& entry : _entries)
        if (entry.Name == property) {
            entry.Content = std::move(value);
            return;
        }
    _entries.push_back({property, std::move(value)});
}

const MaterialValues::Value* MaterialValues::ValueOf(Property property) const {
    for (const Entry& entry : _entries)
        if (entry.Name == property)
            return &entry.Content;
    return nullptr;
}

void MaterialValues::Remove(Property property) {
    std::erase_if(_entries, [&](const Entry& entry) { return entry.Name == property; });
    ++_changes;
}

void MaterialValues::SetTiling(Property texture, Vec2 scale, Vec2 offset) {
    Assign(TilingOf(texture), Vec4(scale, offset));
}

void MaterialValues::SetKeyword(std::string_view keyword, bool isOn) {
    const Property name(keyword);
    // Finds the keyword or the place where it belongs, so inserting there keeps the order by id.
    const auto place = std::lower_bound(_keywords.begin(), _keywords.end(), name,
                                        [](Property a, Property b) { return a.Id() < b.Id(); });
    const bool wasOn = place != _keywords.end() && *place == name;
    if (wasOn == isOn)
        return;
    if (isOn)
        _keywords.insert(place, name);
    else
        _keywords.erase(place);
    ++_changes;
}

bool MaterialValues::HasKeyword(std::string_view keyword) const {
    return std::find(_keywords.begin(), _keywords.end(), Property(keyword)) != _keywords.end();
}

MaterialValues& GlobalValues() {
    // Never deleted, so it can still be used while other statics are destroyed.
    static MaterialValues* values = new MaterialValues;
    return *values;
}

// "_MainTex" gives "_MainTex_Tiling".
Property TilingOf(Property texture) {
    return Property(texture.Name() + "_Tiling");
}
}
