/*
 * Receives rewards and news and hands each to the part of the HUD that shows it. OnFirstFrame
 * subscribes; a reward then goes through Announcer, which picks wording, icon and kind by the type
 * of its effect and calls back into RewardAlarm, or into ShowAlarm for mail. News goes to _news
 * with a time window. PushMessage, ShowAlarm and RewardAlarm do nothing when the part they pass to
 * is not set.
 */
#include "hud/alarms/AlarmGroup.h"

#include "core/Times.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/text/Concat.h"
#include "gamedata/Animals.h"
#include "hud/alarms/Alarm.h"
#include "hud/alarms/Message.h"
#include "hud/alarms/NewsAlarmWidget.h"
#include "hud/alarms/RewardSentence.h"
#include "hud/alarms/War.h"
#include "messages/progression/Rewarded.h"
#include "messages/social/News.h"
#include "net/Connections.h"
#include "progression/Advice.h"
#include "progression/SkillTree.h"
#include "progression/StatisticsSystem.h"
#include "text/T.h"
#include "ui/UIManager.h"
#include "uikit/IconMap.h"

using engine::Concat;
using L10N::T;

namespace UI::Alarm {

REFLECT_COMPONENT(AlarmGroup, SystemMsgLine, FIELDS(_message, _alarm, _news, _rewardAlarms, _war), CALLS())

namespace {
constexpr float SignScale = 1.1f;

std::string Emphasized(std::string_view text) {
    return Concat("<em>", text, "</em>");
}

// Announces what earned a reward, each effect in its own way.
struct Announcer {
    // Both are references, so an Announcer is good only within the visit it is made for.
    AlarmGroup& Group;
    const Messages::Rewarded& Rewarded;

    // Takes the effects that have no overload of their own below, as an exact non-template match
    // wins over this template. A new effect type therefore compiles but stays silent until it gets
    // one.
    void operator()(const auto&) const {}
    void operator()(const Messages::HuntRewardEffect& effect) const {
        Group.RewardAlarm({Emphasized(effect.TargetAnimal), std::string(T::_("사냥 성공"))}, RewardEffectType::Hunt);
    }
    // The comment is built from the whole reward, not from the effect, which is why Rewarded is
    // kept.
    void operator()(const Messages::LevelUpEffect&) const {
        Group.RewardAlarm({std::string(T::_("레벨업")), MakeRewardedComment(Rewarded)}, RewardEffectType::LevelUp);
    }
    void operator()(const Messages::CategoryLevelUpRewardEffect& effect) const {
        namespace Util = Logic::Skill::Util;
        // One alarm per category, so two that rise at once make two alarms.
        for (const auto& [category, level] : effect.ChangedLevels)
            Group.RewardAlarm({T::_("{0} {1:lv:}", Util::CategoryLocalizeName(category), level),
                               std::string(T::_("스킬 계열 레벨업")), Util::CategoryIcon(category)},
                              RewardEffectType::SkillCategoryUp);
    }
    void operator()(const Messages::TamingCompletedEffect& effect) const {
        Group.RewardAlarm({Yaml::AnimalYaml::GetName(effect.AnimalEntityType), std::string(T::_("포획 성공!")),
                           Yaml::AnimalYaml::GetPortrait(effect.AnimalEntityType)},
                          RewardEffectType::Taming);
    }
    void operator()(const Messages::AdviceCompletedEffect& effect) const {
        const auto* advice = StatisticsSystem::Instance().GetAdviceByTitleId(effect.TitleId);
        // A title that StatisticsSystem doesn't find is passed over in silence; a category it
        // doesn't find only costs the icon.
        if (!advice)
            return;
        const auto* category = StatisticsSystem::Instance().GetAdviceCategory(advice->Category());
        Group.RewardAlarm({.Main = Emphasized(advice->Name()),
                           .Sub = std::string(T::_("가이드 완료")),
                           .Icon = category ? category->Icon() : std::string(),
                           .Colors = {},
                           .IconScale = SignScale},
                          RewardEffectType::AdviseReward);
    }
    void operator()(const Messages::FactionLevelUpEffect& effect) const {
        Group.RewardAlarm({.Main = Emphasized(effect.LevelName),
                           .Sub = std::string(T::_("단체 관계 상승")),
                           .Icon = IconMap::Get(effect.FactionType),
                           .Colors = {},
                           .IconScale = SignScale},
                          RewardEffectType::Faction);
    }
    void operator()(const Messages::MissionCompletedEffect& effect) const {
        Group.RewardAlarm({Emphasized(T::GetName(effect.FactionType)), std::string(T::_("임무 성공")),
                           IconMap::Get(effect.FactionType)},
                          RewardEffectType::Faction);
    }
    void operator()(const Messages::AttachmentReceivedEffect&) const {
        // Goes to the pile of cards instead of the reward alarms, with 5 as its duration and no
        // action of its own.
        Group.ShowAlarm(MakeRewardedComment(Rewarded), "alarm_mail", 5);
    }
    void operator()(const Messages::ExplorePOIEffect& effect) const {
        // A place without a name gets a general one, so that the main line has something to show.
        Group.RewardAlarm({std::string(effect.PoiName.empty() ? T::_("워프 에너지 불균형점") : effect.PoiName),
                           std::string(T::_("발견"))},
                          RewardEffectType::ExplorePOI);
    }
};
}

AlarmGroup* AlarmGroup::Find() {
    return UIManager::FindScript<AlarmGroup>();
}

void AlarmGroup::OnFirstFrame() {
    // Taking turns needs both parts; with one of them missing the other runs on its own.
    if (_rewardAlarms && _message)
        _rewardAlarms->TakeTurnsWith(*_message);
    StatisticsSystem::Instance().Rewarded.Add(*this, &AlarmGroup::StatisticsSystem_Rewarded);
    Connections::Frontend().On<Messages::NotificationAdded>(*this, &AlarmGroup::OnNewsAlarm);
    // Cancelled news is taken back by the id it was registered with.
    Connections::Frontend().On<Messages::NotificationCanceled>(
        *this, [this](const Messages::NotificationCanceled& news) { _news->Remove(news.Id); });
}

UI::Alarm::War* AlarmGroup::War() const {
    return _war;
}

void AlarmGroup::PushMessage(std::string_view key, std::string_view message, float duration) {
    if (_message)
        _message->PushMessage(key, message, duration);
}

void AlarmGroup::ShowAlarm(std::string_view text, std::string_view icon, float duration,
                           std::function<void()> viewMoreAction) {
    if (_alarm)
        _alarm->ShowAlarm(text, icon, duration, std::move(viewMoreAction));
}

void AlarmGroup::RewardAlarm(const Reward::Args& args, RewardEffectType type, float delay) {
    if (_rewardAlarms)
        _rewardAlarms->Register(args, type, delay);
}

// Beginners get rewards for nearly everything: nothing is said of those.
void AlarmGroup::StatisticsSystem_Rewarded(const Messages::Rewarded& rewarded) {
    constexpr int FirstLevel = 2;
    // Below level 2 the whole visit is skipped, the mail notice included.
    if (StatisticsSystem::Instance().Level() >= FirstLevel)
        std::visit(Announcer{*this, rewarded}, rewarded.Effect);
}

void AlarmGroup::OnNewsAlarm(const Messages::NotificationAdded& news) {
    constexpr double Day = 86'400;
    const double now = Times::ServerTime();
    // A missing start means now, and a missing end means a day from now, not from Since: news that
    // starts in 3,600 s and names no end gets a window of 82,800 s. Both ends are converted from
    // Unix time to frame time.
    _news->Register(news.Id, news.Text, Times::UnixTimeToFrameTime(news.Since.value_or(now)),
                    Times::UnixTimeToFrameTime(news.Until.value_or(now + Day)), news.Period);
}
}
