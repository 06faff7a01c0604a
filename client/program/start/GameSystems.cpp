#include "start/GameSystems.h"

#include "buildings/BuildSystem.h"
#include "clans/ClanSystem.h"
#include "clans/ResearchSystem.h"
#include "combat/CPRSystem.h"
#include "combat/CombatSystem.h"
#include "combat/EventBuffStatusEffectSystem.h"
#include "combat/PlayerStatusEffectSystem.h"
#include "combat/TargetStatusEffectSystem.h"
#include "core/GameSystemUtil.h"
#include "crafting/CraftSystem.h"
#include "crafting/RecipeSystem.h"
#include "crafting/RepairSystem.h"
#include "estates/EstateSystem.h"
#include "events/EventSystem.h"
#include "factions/FactionSystem.h"
#include "guide/departure/TutorialIslandSystem.h"
#include "input/InputSystem.h"
#include "interaction/InteractionSystem.h"
#include "items/EquipSystem.h"
#include "items/InventorySystem.h"
#include "login/OptionSystem.h"
#include "login/PlatformAchievementSystem.h"
#include "mail/MailSystem.h"
#include "map/ExploreSystem.h"
#include "map/MapSystem.h"
#include "market/MarketSystem.h"
#include "market/ShopSystem.h"
#include "menus/MenuSystem.h"
#include "notices/PushNotificationSystem.h"
#include "progression/EncyclopediaSystem.h"
#include "progression/FatigueSystem.h"
#include "progression/LearningGuideSystem.h"
#include "progression/QuestSystem.h"
#include "progression/SeasonSystem.h"
#include "progression/SkillSystem.h"
#include "progression/StatisticsSystem.h"
#include "punching/PunchingLeaderboardSystem.h"
#include "social/SendReportSystem.h"
#include "social/SocialSystem.h"
#include "timers/TimerSystem.h"

void InstantiateGameSystem(bool deleteOld) {
    if (deleteOld)
        GameSystemUtil::DestroyAll();
    // Each makes those that it needs. In each frame, and whenever the session raises a signal, the first come first:
    // others use what the input has read, and an island without a menu has none, whatever the servers' options say.
    InputSystem::Instance();
    OptionSystem::Instance();
    MenuSystem::Instance();

    BuildSystem::Instance();
    CPRSystem::Instance();
    ClanSystem::Instance();
    CombatSystem::Instance();
    CraftSystem::Instance();
    EncyclopediaSystem::Instance();
    EquipSystem::Instance();
    EstateSystem::Instance();
    EventBuffStatusEffectSystem::Instance();
    Logic::EventSystem::Instance();
    ExploreSystem::Instance();
    FactionSystem::Instance();
    Logic::FatigueSystem::Instance();
    InteractionSystem::Instance();
    InventorySystem::Instance();
    Logic::LearningGuideSystem::Instance();
    MailSystem::Instance();
    MapSystem::Instance();
    MarketSystem::Instance();
    PlatformAchievementSystem::Instance();
    PlayerStatusEffectSystem::Instance();
    PunchingLeaderboardSystem::Instance();
    PushNotificationSystem::Instance();
    Logic::QuestSystem::Instance();
    RecipeSystem::Instance();
    RepairSystem::Instance();
    Logic::ResearchSystem::Instance();
    Logic::SeasonSystem::Instance();
    SendReportSystem::Instance();
    ShopSystem::Instance();
    Logic::SkillSystem::Instance();
    SocialSystem::Instance();
    StatisticsSystem::Instance();
    TargetStatusEffectSystem::Instance();
    TimerSystem::Instance();
    TutorialIslandSystem::Instance();
}
