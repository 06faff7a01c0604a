/*
 * Passes static calls on to the announcer of the current scene, looked up anew for each call, so
 * that callers need to hold no screen.
 */
#include "notices/Announcer.h"

#include "engine/objects/ReflectComponent.h"
#include "ui/UIManager.h"

namespace UI::Alarm {

REFLECT_ENUM(RewardEffectType, LevelUp, Collect, CollectFail, Craft, CraftFail, Hunt, SkillCategoryUp, GetTitle,
             Faction, ExplorePOI, Taming, OfferCompleted, Repair, AdviseReward, TodayAttendanceReward, QuestScoreReward,
             AnimalDiscovered)
REFLECT_COMPONENT(Announcer, SystemMsgLine, FIELDS(), CALLS())

void Announcer::ShowAlarm(std::string_view text, std::string_view icon, float duration,
                          std::function<void()> viewMoreAction) {
    // Text and icon are only views here: a screen that shows them later must copy them before it
    // returns.
    if (auto* screen = UIManager::FindScript<Announcer>())
        screen->ShowCard(text, icon, duration, std::move(viewMoreAction));
}

void Announcer::RewardAlarm(const RewardArgs& args, RewardEffectType type, float delay) {
    if (auto* screen = UIManager::FindScript<Announcer>())
        screen->Announce(args, type, delay);
}
}
