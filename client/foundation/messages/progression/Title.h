#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/types/Reflected.h"
#include "net/ServerText.h"

namespace Messages {

// The title that a player wears.
struct Title {
    std::string EntityId;
    std::optional<std::string> TitleId;
    OptionalServerText _Title;
    REFLECTED_MESSAGE(334)
};

struct GetTitles {
    REFLECTED_MESSAGE(2044)
};

// The titles that the player has earned.
struct Titles {
    std::vector<std::string> TitleIds;
    REFLECTED_MESSAGE(2045)
};

struct SelectTitle {
    std::string TitleId;
    REFLECTED_MESSAGE(2046)
};
}
