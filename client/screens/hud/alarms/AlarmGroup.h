#pragma once

#include <functional>
#include <string_view>

#include "hud/alarms/Reward.h"
#include "messages/progression/Rewarded.h"
#include "notices/Announcer.h"
#include "player/appearance/PortraitBuilder.h"

namespace Messages {
struct NotificationAdded;
}

namespace UI::Alarm {

class Alarm;
class Message;
class NewsAlarmWidget;
class War;

// Tells the player what happens, over everything else of the HUD: short messages, cards that he can tap,
// announcements of what he has earned, the news ticker and the turns of wars.
class AlarmGroup : public Announcer {
public:
    using Announcer::ShowAlarm;
    static void ShowAlarm(std::string_view text, const PortraitBuilder::Argument& portrait, float duration,
                          std::function<void()> viewMoreAction = {});

    // What is told now isn't seen, so it waits: behind a curtain, or while the player reads what killed him.
    static bool IsCovered();
    static bool IsBadTimeForNews();  // nor does anybody want letters in the middle of a fight

    void PushMessage(std::string_view key, std::string_view message, float duration) override;
    UI::Alarm::War* War() const;

    void OnFirstFrame() override;

    REFLECTED_COMPONENT(AlarmGroup)

protected:
    void ShowCard(std::string_view text, std::string_view icon, float duration,
                  std::function<void()> viewMoreAction) override;
    void Announce(const RewardArgs& args, RewardEffectType type, float delay) override;

private:
    void StatisticsSystem_Rewarded(const Messages::Rewarded& rewarded);
    void OnNewsAlarm(const Messages::NotificationAdded& news);

    engine::Ref<Message> _message;
    engine::Ref<Alarm> _alarm;
    engine::Ref<NewsAlarmWidget> _news;
    engine::Ref<Reward> _rewardAlarms;
    engine::Ref<UI::Alarm::War> _war;
    Messages::Rewarded _prevRewarded;  // told last
};
}
