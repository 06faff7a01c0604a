#include "notices/Announcer.h"

#include "engine/objects/ReflectComponent.h"
#include "ui/UIManager.h"

namespace UI::Alarm {

REFLECT_ENUM(RewardEffectType, LevelUp, Collect, CollectFail, Craft, CraftFail, Hunt, SkillCategoryUp, GetTitle,
             Faction, ExplorePOI, Taming, OfferCompleted, Repair, AdviseReward, TodayAttendanceReward, QuestScoreReward,
             AnimalDiscovered)
REFLECT_COMPONENT(Announcer, SystemMsgLine, FIELDS(), CALLS())

Announcer* Announcer::Find() {
    return UIManager::FindScript<Announcer>();
}
}
