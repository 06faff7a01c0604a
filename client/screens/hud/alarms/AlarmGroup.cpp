/*
 * Brings news from the server and from other systems to the part of the HUD that shows it: short
 * messages, cards, reward announcements or the news ticker. A reward passes through
 * RewardedTeller, which picks the announcement by the type of its effect, and then goes to the
 * chat as well. The last reward is kept, because the bonus for a daily mission is shown together
 * with the mission told just before it. The static functions look up the group on screen
 * themselves, so callers need no reference to it.
 */
#include "hud/alarms/AlarmGroup.h"

#include "buildings/Artifact.h"
#include "buildings/ArtifactManager.h"
#include "combat/CombatSystem.h"
#include "core/Times.h"
#include "crafting/RepairSystem.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/text/Concat.h"
#include "gamedata/Animals.h"
#include "hud/alarms/Alarm.h"
#include "hud/alarms/Message.h"
#include "hud/alarms/NewsAlarmWidget.h"
#include "hud/alarms/RewardSentence.h"
#include "hud/alarms/War.h"
#include "items/IconMoveEffectGroup.h"
#include "items/InventorySystem.h"
#include "messages/social/News.h"
#include "net/Connections.h"
#include "progression/Advice.h"
#include "progression/NPCType.h"
#include "progression/SkillTree.h"
#include "progression/StatisticsSystem.h"
#include "progression/rewards/ReceiveRewardsPopup.h"
#include "progression/todos/ToDoCollection.h"
#include "social/SocialSystem.h"
#include "text/T.h"
#include "text/TimedeltaFormatter.h"
#include "ui/UIManager.h"
#include "uikit/IconMap.h"
#include "uikit/PopupGroup.h"

using engine::Concat;
using L10N::T;

namespace UI::Alarm {

REFLECT_COMPONENT(AlarmGroup, Announcer, FIELDS(_message, _alarm, _news, _rewardAlarms, _war), CALLS())

namespace {
constexpr float SignScale = 1.1f;

std::string Emphasized(std::string_view text) {
    return Concat("<em>", text, "</em>");
}

// Announces what earned a reward, each effect in its own way.
struct RewardedTeller {
    // These references are only needed during the std::visit in StatisticsSystem_Rewarded.
    // Previous refers to the group's _prevRewarded, which is overwritten after the visit.
    AlarmGroup& Group;
    const Messages::Rewarded& Rewarded;
    const Messages::Rewarded& Previous;

    // Catches each effect without an overload of its own, since an exact match is preferred to
    // this template. Such a reward is still written to the chat.
    void operator()(const auto&) const {}
    void operator()(const Messages::HuntRewardEffect& effect) const {
        Group.RewardAlarm({Emphasized(effect.TargetAnimal), std::string(T::_("사냥 성공"))}, RewardEffectType::Hunt);
    }
    void operator()(const Messages::LevelUpEffect&) const {
        Group.RewardAlarm({std::string(T::_("레벨업")), MakeRewardedComment(Rewarded)}, RewardEffectType::LevelUp);
    }
    void operator()(const Messages::CategoryLevelUpRewardEffect& effect) const {
        namespace Util = Logic::Skill::Util;
        // One reward can raise several categories, and each gets its own announcement: two changed
        // levels make two.
        for (const auto& [category, level] : effect.ChangedLevels)
            Group.RewardAlarm({T::_("{0} {1:lv:}", Util::CategoryLocalizeName(category), level),
                               std::string(T::_("스킬 계열 레벨업")), Util::CategoryIcon(category)},
                              RewardEffectType::SkillCategoryUp);
    }
    void operator()(const Messages::TamingCompletedEffect& effect) const {
        Group.RewardAlarm({Yaml::AnimalYaml::GetName(effect.AnimalEntityType), std::string(T::_("포획 성공!")),
                           Yaml::AnimalYaml::GetPortrait(effect.AnimalEntityType)},
                          RewardEffectType::Taming);
        // The reins' icon and colors are known only from the item itself, so the flight starts
        // from the item event. The callback captures nothing, as this teller lasts no longer than
        // the visit, and looks up the effect group when it runs, because there may be none on
        // screen.
        InventorySystem::Instance().AddOnItemEvent(effect.ReinsId, [](const Logic::Item::ItemPtr& reins) {
            if (auto* flight = UIManager::FindScript<IconMoveEffectGroup>())
                flight->ShowGatheringItemEffect(reins->Icon, reins->Colors);
        });
    }
    void operator()(const Messages::AdviceCompletedEffect& effect) const {
        // Without advice for this title nothing is announced here, though the chat line still
        // follows. A missing category only costs the icon.
        const auto* advice = StatisticsSystem::Instance().GetAdviceByTitleId(effect.TitleId);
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
    // Factions have no icon here of their own; the one that the to-do list uses for the matching
    // NPC type serves instead.
    void operator()(const Messages::FactionLevelUpEffect& effect) const {
        Group.RewardAlarm({.Main = Emphasized(effect.LevelName),
                           .Sub = std::string(T::_("단체 관계 상승")),
                           .Icon = ToDoCollection::GetToDoIconName(FactionTypeToNPCType(effect.FactionType)),
                           .Colors = {},
                           .IconScale = SignScale},
                          RewardEffectType::Faction);
    }
    void operator()(const Messages::MissionCompletedEffect& effect) const {
        constexpr std::string_view FirstMission = "sh_sq_01";  // its story goes on at once
        // The popup is used for a mission that has an id and isn't the first one. In the other
        // cases, and when there is no popup to be found, the short announcement below takes its
        // place.
        if (auto* rewards = !effect.MissionId.empty() && effect.MissionId != FirstMission ? RewardsPopup() : nullptr)
            return rewards->ShowMissionRewarded(Rewarded, nullptr);
        Group.RewardAlarm({Emphasized(T::GetName(effect.FactionType)), std::string(T::_("임무 성공")),
                           IconMap::Get(effect.FactionType)},
                          RewardEffectType::Faction);
    }
    // The first mission of the day is told again, together with its bonus.
    void operator()(const Messages::DailyMissionCompletedEffect&) const {
        // Works only if the mission was the reward directly before this one. If another came
        // between them, or there is no popup, nothing is shown and just the chat tells of the
        // bonus.
        auto* rewards =
            std::holds_alternative<Messages::MissionCompletedEffect>(Previous.Effect) ? RewardsPopup() : nullptr;
        if (!rewards)
            return;
        rewards->ShowMissionRewarded(Previous, &Rewarded);
        rewards->Hide();
    }
    void operator()(const Messages::AttachmentReceivedEffect&) const {
        // There is no short announcement to fall back on: without the popup, the chat line is all.
        if (auto* rewards = RewardsPopup())
            rewards->ShowAttachmentReceived(Rewarded);
    }
    void operator()(const Messages::ExplorePOIEffect& effect) const {
        // A place without a name gets a general title instead of an empty line.
        Group.RewardAlarm({std::string(effect.PoiName.empty() ? T::_("워프 에너지 불균형점") : effect.PoiName),
                           std::string(T::_("발견"))},
                          RewardEffectType::ExplorePOI);
    }
    // Covers two cases: a repaired item when ItemId is filled in, otherwise a building found by
    // EntityId. Nothing is announced if the item or building can't be found.
    void operator()(const Messages::RepairEffect& effect) const {
        using Shared::Item::Result;
        // Success and great success have their own words; every other result gets the third text.
        const auto say = [&effect](std::string_view success, std::string_view greatSuccess, std::string_view done) {
            return std::string(effect.Result == Result::Success        ? success
                               : effect.Result == Result::GreatSuccess ? greatSuccess
                                                                       : done);
        };
        if (effect.ItemId && !effect.ItemId->empty()) {
            if (const auto item = InventorySystem::Instance().FindItem(*effect.ItemId))
                Group.RewardAlarm({T::Format("<em>{0}</em> {1:lv:}", item->Name, item->Level),
                                   say(T::_("수리 성공"), T::_("수리 대성공"), T::_("수리 완료"))},
                                  RewardEffectType::Repair);
            // An effect with an item id ends here even if the item wasn't found, so it is never
            // taken for a building.
            return;
        }
        const Artifact* building = effect.EntityId ? ArtifactManager::Instance()->Find(*effect.EntityId) : nullptr;
        if (!building)
            return;
        // Only used when the result is neither success nor great success: a repair by warp gem is
        // told as complete, any other as just begun.
        const std::string_view done =
            RepairSystem::Instance().RepairByWarpGem() ? T::_("수리가 완료되었습니다.") : T::_("수리가 시작됩니다.");
        // While a repair is recorded, the second line tells how long it still takes, as Item2 less
        // the server's time: 5,000 at a server time of 4,880 leaves 120. Without a record the line
        // stays empty.
        const auto& repair = building->ArtifactState.Repairement;
        Group.RewardAlarm(
            {say(T::_("수리에 성공하였습니다."), T::_("수리에 대성공하였습니다."), done),
             repair ? T::_("{0} 후 내구도가 회복됩니다.",
                           L10N::TimedeltaFormatter::FormatTimedelta(repair->Item2 - Times::ServerTime(), 2, "sec"))
                    : std::string()},
            RewardEffectType::Repair);
    }

    // Null while there is no popup group or it has no such popup, so each caller has to check.
    static ReceiveRewardsPopup* RewardsPopup() {
        return UIManager::Popup() ? UIManager::Popup()->FindTooltip<ReceiveRewardsPopup>() : nullptr;
    }
};
}

void AlarmGroup::OnFirstFrame() {
    // The two are paired before the first reward can arrive, since the listeners are added below.
    if (_rewardAlarms && _message)
        _rewardAlarms->TakeTurnsWith(*_message);
    StatisticsSystem::Instance().Rewarded.Add(*this, &AlarmGroup::StatisticsSystem_Rewarded);
    Connections::Frontend().On<Messages::NotificationAdded>(*this, &AlarmGroup::OnNewsAlarm);
    // The id is the one under which OnNewsAlarm registered the news.
    Connections::Frontend().On<Messages::NotificationCanceled>(
        *this, [this](const Messages::NotificationCanceled& news) { _news->Remove(news.Id); });
}

// True as well when the group exists but is hidden. A group that isn't there at all doesn't count
// as covering.
bool AlarmGroup::IsCovered() {
    const auto* screen = UIManager::FindScript<AlarmGroup>();
    return UIManager::IsCovered() || (screen && !screen->Visible());
}

// Alarm asks this on each frame that it is enabled and puts its pile away while the answer is
// true.
bool AlarmGroup::IsBadTimeForNews() {
    return IsCovered() || CombatSystem::Instance().CombatMode();
}

UI::Alarm::War* AlarmGroup::War() const {
    return _war;
}

void AlarmGroup::PushMessage(std::string_view key, std::string_view message, float duration) {
    if (_message)
        _message->PushMessage(key, message, duration);
}

// A card with an icon; the empty third value means no portrait. Without an alarm component the
// text is dropped.
void AlarmGroup::ShowCard(std::string_view text, std::string_view icon, float duration,
                          std::function<void()> viewMoreAction) {
    if (_alarm)
        _alarm->ShowAlarm({std::string(text), std::string(icon), {}, duration, std::move(viewMoreAction)});
}

// A card with a portrait, so the icon stays empty. Being static, it finds the group itself, and
// the text is lost if none is on screen.
void AlarmGroup::ShowAlarm(std::string_view text, const PortraitBuilder::Argument& portrait, float duration,
                           std::function<void()> viewMoreAction) {
    const auto* screen = UIManager::FindScript<AlarmGroup>();
    if (screen && screen->_alarm)
        screen->_alarm->ShowAlarm({std::string(text), {}, portrait, duration, std::move(viewMoreAction)});
}

void AlarmGroup::Announce(const RewardArgs& args, RewardEffectType type, float delay) {
    if (_rewardAlarms)
        _rewardAlarms->Register(args, type, delay);
}

// Beginners get rewards for nearly everything: nothing is said of those. All others can be read again in the chat.
void AlarmGroup::StatisticsSystem_Rewarded(const Messages::Rewarded& rewarded) {
    constexpr int FirstLevel = 2;
    // Returns before the reward is stored too, so one earned below level 2 never counts as the
    // previous one.
    if (StatisticsSystem::Instance().Level() < FirstLevel)
        return;
    // The teller must run before _prevRewarded is replaced. It holds a reference to it, so with
    // the assignment first a daily bonus would find itself there and not the mission it belongs
    // to.
    std::visit(RewardedTeller{*this, rewarded, _prevRewarded}, rewarded.Effect);
    SocialSystem::Instance().AddSystemChat(MakeRewardedComment(rewarded));
    _prevRewarded = rewarded;
}

void AlarmGroup::OnNewsAlarm(const Messages::NotificationAdded& news) {
    constexpr double Day = 86'400;
    const double now = Times::ServerTime();
    // News without a start begins now, and without an end it lasts a day from now, whatever its
    // start: at 1,000,000 it would end at 1,086,400. Both are server times and are converted to
    // the frame clock for the ticker.
    _news->Register(news.Id, news.Text, Times::UnixTimeToFrameTime(news.Since.value_or(now)),
                    Times::UnixTimeToFrameTime(news.Until.value_or(now + Day)), news.Period);
}
}
