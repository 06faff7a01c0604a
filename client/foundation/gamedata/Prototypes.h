/*
 * Declares the item records and the lookup that picks one by id and level, as one id can have
 * different records for different levels.
 */
#pragma once

#include "core/Gettext.h"
#include "gamedata/Tables.h"
#include "shared/Item.h"

namespace Yaml {

// What an item is, at a range of levels.
struct Prototype {
    int MinLevel = 0;
    int MaxLevel = 0;
    Gettext Description;
    Gettext Name;
    std::string Icon;
    std::string Category;  // of the market
    std::vector<std::string> SubCategories;
    bool TradeLocked = false;
    bool DumpLocked = false;
    std::vector<Shared::Item::ColorChannel> Dyeables;
    // Three separate strings, the form that ItemColor's constructor takes, where the first empty
    // one ends the colours.
    std::string ColorR;
    std::string ColorG;
    std::string ColorB;
    bool HidingColor = false;
    bool ImmuneToTime = false;
    REFLECTED
};

struct PrototypeYaml : LevelDict<Prototype> {
    // The caller shares ownership of a record it can't change.
    static std::shared_ptr<const Prototype> GetItemPrototype(std::string_view prototypeId, int level) {
        return ForLevel(prototypeId, level);
    }
    REFLECTED
};
}
