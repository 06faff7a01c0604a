/*
 * Brings the game systems into being by asking for their singletons one after the other. The
 * results of the calls are dropped: what counts is that the systems exist afterwards and were made
 * in this sequence. The function keeps no state of its own; the systems live on in their
 * singletons. With deleteOld it clears the earlier set first, so the same function serves a first
 * start and a fresh one later.
 */
#include "start/GameSystems.h"

#include "buildings/BuildSystem.h"
#include "buildings/ResearchSystem.h"
#include "clans/ClanSystem.h"
#include "combat/CPRSystem.h"
#include "combat/CombatSystem.h"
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
#include "player/effects/EventBuffStatusEffectSystem.h"
#include "player/effects/PlayerStatusEffectSystem.h"
#include "progression/EncyclopediaSystem.h"
#include "progression/FatigueSystem.h"
#include "progression/LearningGuideSystem.h"
#include "progression/QuestSystem.h"
#include "progression/SeasonSystem.h"
#include "progression/SkillSystem.h"
#include "progression/StatisticsSystem.h"
#include "punching/PunchingLeaderboardSystem.h"
#include "settings/PushNotificationSystem.h"
#include "social/SendReportSystem.h"
#include "social/SocialSystem.h"
#include "timers/TimerSystem.h"

void InstantiateGameSystem(bool deleteOld) {
    // Has to run before the first Instance() below: further down it would take away systems that
    // were just made, and they would be missing until somebody asks for them again.
    if (deleteOld)
        GameSystemUtil::DestroyAll();
    // Each makes those that it needs. The order is that in which they hear of the session and ask the server: a line
    // may move when nobody counts on what its system has done by then. MenuSystem counts on OptionSystem: an island
    // without a menu has none, whatever the servers' options say.
    InputSystem::Instance();
    // A system that an earlier line has pulled in already exists when its own line comes, and
    // keeps the earlier place. Moving a line up can therefore move the systems it needs along with
    // it.
    BuildSystem::Instance();
    RecipeSystem::Instance();
    CraftSystem::Instance();
    CombatSystem::Instance();
    EquipSystem::Instance();
    InteractionSystem::Instance();
    InventorySystem::Instance();
    TimerSystem::Instance();
    SocialSystem::Instance();
    PlayerStatusEffectSystem::Instance();
    TargetStatusEffectSystem::Instance();
    EventBuffStatusEffectSystem::Instance();
    OptionSystem::Instance();
    ExploreSystem::Instance();
    CPRSystem::Instance();
    MailSystem::Instance();
    ClanSystem::Instance();
    EstateSystem::Instance();
    StatisticsSystem::Instance();
    Logic::SkillSystem::Instance();
    MapSystem::Instance();
    MarketSystem::Instance();
    Logic::FatigueSystem::Instance();
    TutorialIslandSystem::Instance();
    EncyclopediaSystem::Instance();
    SendReportSystem::Instance();
    MenuSystem::Instance();
    FactionSystem::Instance();
    RepairSystem::Instance();
    Logic::LearningGuideSystem::Instance();
    PunchingLeaderboardSystem::Instance();
    ShopSystem::Instance();
    PlatformAchievementSystem::Instance();
    Logic::EventSystem::Instance();
    Logic::QuestSystem::Instance();
    PushNotificationSystem::Instance();
    Logic::ResearchSystem::Instance();
    Logic::SeasonSystem::Instance();
}
