#pragma once

#include <functional>
#include <string>
#include <string_view>

#include "gamedata/ItemColor.h"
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

// The screen that tells the player what happens. Where the scene has none, he hears nothing.
//
//   Announcer::ShowAlarm(T::_("메일이 왔습니다"), "alarm_mail", 5, [] { UIManager::Open<MailGroup>(); });
class Announcer : public SystemMsgLine {
public:
    static void ShowAlarm(std::string_view text, std::string_view icon, float duration,
                          std::function<void()> viewMoreAction = {});  // a card that he can tap
    static void RewardAlarm(const RewardArgs& args, RewardEffectType type, float delay = 0);

    REFLECTED_COMPONENT(Announcer)

protected:
    virtual void ShowCard(std::string_view text, std::string_view icon, float duration,
                          std::function<void()> viewMoreAction) = 0;
    virtual void Announce(const RewardArgs& args, RewardEffectType type, float delay) = 0;
};
}
