#pragma once

#include <string>
#include <string_view>

class CharacterBehavior;

// Remembers what the player was doing last and who struck him last, for the sentence that tells how he died.
class DeathActionDescriptor {
public:
    enum class ActionType {
        Craft = 0,
        Construct = 1,
        Destruct = 2,
        Eat = 3,
        Drink = 4,
        DrawWater = 5,
        Wash = 6,
        BattleBegin = 7,
        BattleEnd = 8,
        BattleKill = 9,
        Move = 10,
        Respawn = 11,
        Gather = 12,
        Fishing = 13,
        Rest = 14,
        Watering = 15,
    };

    static void SetLastAction(ActionType actionType, std::string_view targetName = {});
    static void Attacked(const CharacterBehavior* attacker);  // null for nobody known
    static std::string GetDeathMsg();

private:
    static inline std::string _lastAction;  // "조개를 채집하다가,"
    static inline std::string _deathMsg;    // "숙적 랩터의 이빨에 물려 생을 마감했습니다."
};
