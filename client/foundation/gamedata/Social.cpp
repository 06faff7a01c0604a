/*
 * Lists the fields of timeline messages, emotions and notification settings for the reflection.
 */
#include "gamedata/Social.h"

#include "gamedata/RecordTypes.h"

namespace Yaml {

REFLECT(TimelineMessage, third_person_side, target_side, agent_side, simple_state)
REFLECT(TimelineMessagesYaml, messages)
REFLECT(Emoticon, Id, Default, Free, Icon)
REFLECT(Motion, MotionNames, Name, Free, Available, PaybackMileage, Tier)
REFLECT(Emotions, Emoticons, Motions)
REFLECT(PushPolicy, (Name, "policy_name"), Policy, (IsLocal, "local"), Id)
REFLECT(PushCategory, (Name, "category_name"), Policies)
REFLECT(PushCategoryYml, PushCategories)

std::string PushPolicy::GetId() const {
    // Policy 3 gives "8". The remainder keeps the shift below 32, as a wider one would be
    // undefined.
    return std::to_string(1u << (static_cast<unsigned>(Policy) % 32));
}
}
