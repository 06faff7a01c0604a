#pragma once

#include "core/Gettext.h"
#include "gamedata/Tables.h"
#include "shared/Item.h"

namespace Yaml {

// What a character can show off, such as the flags of honour.
struct Accessory {
    std::string Id;
    std::string Model;
    Gettext Name;
    Gettext Description;
    Shared::Item::AccessoryType Type{};
    REFLECTED
};

struct Accessories : SingletonDict<std::string, Accessory> {
    REFLECTED
};
}
