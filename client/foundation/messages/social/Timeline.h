/*
 * Carries timeline entries to the player, and lets the client ask for and set the option for
 * estate notifications.
 */
#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/types/Reflected.h"
#include "messages/buildings/ArtifactDigest.h"
#include "net/ServerText.h"
#include "shared/System.h"

namespace Messages {

// Something new on a timeline of the player.
struct TimelineLog {
    // A log that was built but not filled in keeps `Invalid` and so can be told from a real event.
    Shared::System::TimelineEvent Type = Shared::System::TimelineEvent::Invalid;
    double At = 0;
    // Both targets are optional and independent, so test each one before use.
    std::optional<ArtifactDigest> TargetArtifact;
    std::optional<std::string> TargetEntityId;
    std::optional<std::string> AgentEntityId;  // who caused it
    std::vector<OptionalServerText> Params;
    REFLECTED_MESSAGE(2445)
};

struct GetTimelineOption {
    REFLECTED_MESSAGE(81234526)
};

struct TimelineOption {
    bool EstateNotification = false;
    REFLECTED_MESSAGE(81234527)
};

// Holds the same field as `TimelineOption`, so a new option must go into both types and both field
// lists.
struct SetTimelineOption {
    bool EstateNotification = false;
    REFLECTED_MESSAGE(81234528)
};
}
