#pragma once

#include <string>

// What keeps an item from being used up by mistake.
enum class SafeLevel {
    None,
    Protected,  // a mission needs it
    Locked,     // the player locked it
};

// One item of the player or of something that holds items.
struct ItemData {
    std::string Id;
    std::string Name;
    std::string Icon;
    std::string PrototypeId;
    ::SafeLevel SafeLevel{};
};
