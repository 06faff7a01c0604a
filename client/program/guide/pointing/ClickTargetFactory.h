#pragma once

#include <memory>
#include <string_view>

#include "guide/pointing/Parameter.h"

namespace Logic::PlayGuide::ClickTarget {

class Locator;

class Factory {
public:
    // An unknown kind points at a part of the interface by its path.
    static std::unique_ptr<Locator> Create(std::string_view kind, const Parameters& parameters);
};
}
