#pragma once

#include <map>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "core/KSingleton.h"

struct AnimationEventInfo;

// The events of motions, prepared once for all that use the same documents.
class AnimationEventData : public KSingleton<AnimationEventData> {
public:
    using Events = std::vector<std::shared_ptr<const AnimationEventInfo>>;  // by time
    using MotionTable = std::map<std::string, Events, std::less<>>;

    // From an own document and one that many share; the second may be empty. Null when there is no first one.
    std::shared_ptr<const MotionTable> LoadAnimationEvent(const std::string& resource, const std::string& shared);
    // Reads them anew; who holds the table of before keeps it.
    std::shared_ptr<const MotionTable> Reload(const std::string& resource, const std::string& shared);
    // Other events for one motion, which all see at once who use the table. A motion without any keeps none.
    void ForceApply(const MotionTable& table, std::string_view motionName, std::span<const AnimationEventInfo> events);

    REFLECTED_COMPONENT(AnimationEventData)

private:
    std::map<std::string, std::shared_ptr<MotionTable>> _objectsAnimEvents;
};
