#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "core/Point2.h"
#include "engine/types/Reflected.h"
#include "shared/MessageBoard.h"

namespace Messages {

// What stands on a message board: a text, or a picture as a PNG, animated or not.
struct ScribbleContent {
    Shared::MessageBoard::Drawing Type = Shared::MessageBoard::Drawing::Invalid;
    std::vector<std::uint8_t> Data;
    std::string Scribbler;
    REFLECTED
};

struct Scribble {
    std::string EntityId;
    Point2 Tile;
    Shared::MessageBoard::Drawing Type = Shared::MessageBoard::Drawing::Invalid;
    std::vector<std::uint8_t> Data;
    REFLECTED_MESSAGE(319)
};

// Gives a building a name of its own.
struct Rename {
    std::string EntityId;
    Point2 Tile;
    std::string Name;
    std::optional<std::string> PrevName;
    bool IsFirstRename = false;
    REFLECTED_MESSAGE(324)
};
}
