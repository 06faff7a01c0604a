#pragma once

#include <optional>
#include <string>
#include <vector>

#include "core/Point2.h"
#include "engine/types/OrderedMap.h"
#include "engine/types/Reflected.h"
#include "net/ServerText.h"

// How a battle begins, goes on and ends. All times are server times in seconds.
namespace Messages {

// Asks to fight a creature, or whatever stands on a tile.
struct EnterBattle {
    std::string EntityId;
    std::optional<Point2> Tile;
    REFLECTED_MESSAGE(3495)
};

struct ExitBattle {
    REFLECTED_MESSAGE(3496)
};

// Takes up the battle that the player is leaving.
struct ResumeBattle {
    REFLECTED_MESSAGE(3489)
};

// A way to fight that the player may choose.
struct PolicyInfo {
    std::string Id;
    int Level = 0;
    REFLECTED
};

// The battle of the player or of a pet.
struct BattleBegun {
    std::string EntityId;
    double EventAt = 0;
    std::string EnemyId;
    std::vector<PolicyInfo> PolicyInfos;
    bool StartDamaged = false;
    REFLECTED_MESSAGE(3278)
};

struct BattleLeaving {
    std::string EntityId;
    double EventAt = 0;
    REFLECTED_MESSAGE(3795)
};

struct BattleEnded {
    std::string EntityId;
    double EventAt = 0;
    REFLECTED_MESSAGE(3587)
};

struct MergeBattleBegun {
    std::string EntityId;
    double EventAt = 0;
    REFLECTED_MESSAGE(123798)
};

struct MergeBattleEnded {
    std::string EntityId;
    double EventAt = 0;
    REFLECTED_MESSAGE(980123)
};

// What the notices of a battle have in common. No message holds it.
struct BattleNotification {
    std::string EntityId;
    double EventAt = 0;
    REFLECTED
};

struct ChangePolicy {
    std::string Policy;
    REFLECTED_MESSAGE(606)
};

struct PolicyChanged {
    std::string EntityId;
    double EventAt = 0;
    std::string PolicyName;
    bool Runaway = false;
    bool UseDirection = false;
    REFLECTED_MESSAGE(3792)
};

struct TargetChanged {
    std::string EntityId;
    double EventAt = 0;
    std::string TargetId;
    REFLECTED_MESSAGE(3787)
};

// An animal's mood has changed, and with it how the animal is drawn: "color" is the key of its tint.
struct TensionChanged {
    std::string EntityId;
    double EventAt = 0;
    OptionalServerText TensionChangedText;
    engine::OrderedMap<std::string, std::string> RenderEffects;
    REFLECTED_MESSAGE(3794)
};

// The battle ends `TimeRemains` seconds after `EventAt` unless the player is hit.
struct RunawayTimerStarted {
    std::string EntityId;
    double EventAt = 0;
    std::string EnemyId;
    double TimeRemains = 0;
    REFLECTED_MESSAGE(3789)
};

struct RunawaySucceeded {
    std::string EntityId;
    double EventAt = 0;
    std::string EnemyId;
    REFLECTED_MESSAGE(3790)
};

// An enemy threatens the player, who may strike back with RequestAttack.
struct WaitForAttack {
    std::string EnemyId;
    double EventAt = 0;
    REFLECTED_MESSAGE(3490)
};

struct RequestAttack {
    REFLECTED_MESSAGE(3491)
};
}
