#pragma once

#include "core/Gettext.h"
#include "gamedata/Tables.h"
#include "shared/Purchaser.h"
#include "shared/Push.h"

namespace Yaml {

// How an event is told to those who look on, to the one whom it befell and to the one who did it.
struct TimelineMessage {
    Gettext third_person_side;
    Gettext target_side;
    Gettext agent_side;
    Gettext simple_state;  // where the others are empty
    REFLECTED
};

struct TimelineMessagesYaml : Singleton<TimelineMessagesYaml> {
    engine::OrderedMap<int, TimelineMessage> messages;  // by Shared::System::TimelineEvent
    REFLECTED
};

// A picture for the chat.
struct Emoticon {
    std::string Id;
    bool Default = false;
    bool Free = false;
    std::string Icon;
    REFLECTED
};

// A gesture of the character.
struct Motion {
    std::vector<std::string> MotionNames;
    Gettext Name;
    bool Free = false;
    bool Available = false;
    int PaybackMileage = 0;
    Shared::Purchaser::EmotionTier Tier{};
    REFLECTED
};

struct Emotions {
    std::vector<Emoticon> Emoticons;
    engine::OrderedMap<std::string, Motion> Motions;
    REFLECTED
};

// A kind of notification that players can switch off.
struct PushPolicy {
    Gettext Name;
    Shared::Push::Policy Policy{};
    bool IsLocal = false;  // raised by the device itself
    int Id = 0;

    std::string GetId() const;  // the policy as a single bit, in decimal
    REFLECTED
};

struct PushCategory {
    Gettext Name;
    std::vector<PushPolicy> Policies;
    REFLECTED
};

struct PushCategoryYml {
    std::vector<PushCategory> PushCategories;
    REFLECTED
};
}
