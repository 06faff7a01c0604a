#pragma once

#include <cstdint>
#include <string_view>
#include <vector>

#include "core/GameSystem.h"
#include "core/Session.h"

class AnimalBehavior;

// Unlocks achievements of the phone's games service, once for each account. Elsewhere it does nothing.
class PlatformAchievementSystem : public GameSystem<PlatformAchievementSystem> {
public:
    enum class Type {
        FirstAxeCraft,
        FirstIslandEscape,
        FirstBattle,
        FirstPrivateEstate,
        FirstMission,
        Level10,
        Level20,
        Level30,
        Level40,
        Level50,
        Level60,
    };
    REFLECTED_MEMBER_ENUM(Type)

    void UnlockPlatformAchievement(Type type);
    bool HasAchievement(Type type) const;

    void OnFirstFrame() override;

private:
    static constexpr std::string_view StorageKey = "platform_achievement";

    void InitStorage(const Session::Storage& storage);
    void SaveStorage();
    void OnMainSceneLoaded();
    void OnChangeLevel(int prev, int level);

    std::vector<std::uint8_t> _achievementList;  // by type: 1 for those that were unlocked
};
