#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <variant>
#include <vector>

#include "core/Point2.h"
#include "engine/types/Reflected.h"
#include "net/ServerText.h"

namespace Messages {

// The name by which a player is found: the frequency tells players of one name apart.
struct RadioId {
    std::string Name;
    std::int32_t Freq = 0;
    REFLECTED_MESSAGE(2600)
};

// What a line of chat can hold.

struct RadioTalk {
    std::string Text;
    REFLECTED_MESSAGE(2601)
};

// A line that was spoken, not typed.
struct RadioDictation {
    std::string Text;
    REFLECTED_MESSAGE(2602)
};

struct RadioText {
    OptionalServerText Text;
    REFLECTED_MESSAGE(2603)
};

struct RadioNotice {
    OptionalServerText Text;
    REFLECTED_MESSAGE(2604)
};

// A place on the map, shown to the others.
struct RadioPin {
    std::string RegionId;
    OptionalServerText RegionName;
    Point2 Tile;
    REFLECTED_MESSAGE(2605)
};

struct RadioChannelUpdated {
    REFLECTED_MESSAGE(2606)
};

struct RadioEntered {
    std::vector<std::string> EntityIds;
    REFLECTED_MESSAGE(2607)
};

struct RadioLeft {
    std::vector<std::string> EntityIds;
    REFLECTED_MESSAGE(2608)
};

struct RadioPinWithText {
    std::string RegionId;
    OptionalServerText RegionName;
    Point2 Tile;
    OptionalServerText Text;
    REFLECTED_MESSAGE(2609)
};

struct RadioAlert {
    OptionalServerText Text;
    REFLECTED_MESSAGE(2610)
};

// One line of chat, in a channel as in a conversation.
struct Message_ {
    std::string EntityId;
    double Time = 0;
    std::variant<std::monostate, RadioTalk, RadioDictation, RadioText, RadioNotice, RadioPin, RadioChannelUpdated,
                 RadioEntered, RadioLeft, RadioPinWithText, RadioAlert>
        Body;
    std::optional<RadioId> Speaker;  // only servers name the speaker
    REFLECTED
};

// Nobody sends or handles these two.

struct RadioBody {
    REFLECTED
};

struct Say {
    Message_ Message;
    REFLECTED
};
}
