#pragma once

#include <functional>
#include <string>
#include <string_view>

#include "items/ItemColor.h"
#include "ui/SystemMsgLine.h"

namespace UI::Alarm {

// What an announcement tells of. It decides how the announcement looks and sounds.
enum class RewardEffectType {
    LevelUp,
    Collect,
    CollectFail,
    Craft,
    CraftFail,
    Hunt,
    SkillCategoryUp,
    GetTitle,
    Faction,
    ExplorePOI,
    Taming,
    OfferCompleted,
    Repair,
    AdviseReward,
    TodayAttendanceReward,
    QuestScoreReward,
    AnimalDiscovered,
};
REFLECTED_ENUM(RewardEffectType)

// What an announcement says. Texts come translated.
struct RewardArgs {
    std::string Main;
    std::string Sub;
    std::string Icon;
    ItemColor Colors;     // of the icon, when it is dyed
    float IconScale = 0;  // 0 stands for 1
};

// The screen that tells the player what happens.
class Announcer : public SystemMsgLine {
public:
    static Announcer* Find();  // null where the scene has none

    virtual void ShowAlarm(std::string_view text, std::string_view icon, float duration,
                           std::function<void()> viewMoreAction = {}) = 0;  // a card that he can tap
    virtual void RewardAlarm(const RewardArgs& args, RewardEffectType type, float delay = 0) = 0;

    REFLECTED_COMPONENT(Announcer)
};
}
