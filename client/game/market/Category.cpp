/*
 * Turns category ids into localization keys once; names are looked up by key on each call.
 */
#include "market/Category.h"

#include "engine/text/Concat.h"
#include "text/LocalizeSystem.h"
#include "uikit/IconMap.h"

using engine::Concat;

namespace Logic::Market {

// Declaration order matters: `_key` reads the Id already moved in, and `_icon` reads `_key`.
Category::Main::Main(std::string id)
    : Id(std::move(id)), _key(Concat("#prototype_category_", Id)), _icon(IconMap::Get(_key)) {}

std::string_view Category::Main::Name() const {
    return LocalizeSystem::Get(_key);
}

Category::Sub::Sub(std::string id) : Id(std::move(id)), _key(Concat("#prototype_sub_category_", Id)) {}

std::string_view Category::Sub::Name() const {
    return LocalizeSystem::Get(_key);
}
}
