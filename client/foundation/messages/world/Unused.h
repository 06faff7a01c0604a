#pragma once

#include <cstdint>
#include <string>

#include "engine/types/Reflected.h"

// Structures that the servers know, but that nobody here sends or handles.
namespace Messages {

struct Null {
    REFLECTED_MESSAGE(255)
};

struct Cancel {
    REFLECTED_MESSAGE(2036)
};

struct Canceled {
    REFLECTED_MESSAGE(2038)
};

struct _Dirty {
    std::string EntityId;
    std::int32_t Level = 0;
    REFLECTED_MESSAGE(504)
};

struct EntityKey {
    std::string EntityId;
    REFLECTED
};

struct Sign {
    std::string EntityId;
    std::string SessionToken;
    REFLECTED
};
}
