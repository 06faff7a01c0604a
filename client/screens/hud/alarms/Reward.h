#pragma once

#include <string_view>
#include <vector>

#include "engine/objects/SceneObject.h"
#include "hud/alarms/RewardWidget.h"
#include "sound/SoundTypes.h"

class PlayerBehavior;

namespace UI::Alarm {

class Message;

// Short announcements over the game, such as a new level. They wait in lanes until they are due; each lane shows one at
// a time, the most important first. Those of the first lane take turns with the system messages.
class Reward : public engine::Component {
public:
    using Args = RewardArgs;

    void Register(const Args& args, RewardEffectType type, float delay);
    void TakeTurnsWith(Message& messages);

    void OnCreate() override;
    void OnFirstFrame() override;
    void OnFrame() override;

    REFLECTED_COMPONENT(Reward)

    enum class MotionType { None, Success, LevelUp };  // of the player's avatar
    REFLECTED_MEMBER_ENUM(MotionType)
    struct EffectOption {
        RewardEffectType Type{};
        engine::Ref<RewardWidget> Component;
        int Priority = 0;
        AudioClipType Sound;
        Reward::MotionType MotionType{};
        bool IsOfWorld = false;  // it waits until the player looks at the world
        REFLECTED
    };
    // Around the local player, who has risen.
    struct LevelUpEffect {
        std::string Particle;
        float ZoomInDelay = 0;  // seconds, like all durations
        float ZoomInRatio = 1;
        float ZoomInDuration = 0;  // 0 leaves the camera alone
        float ZoomRestoreDuration = 0.5f;
        float ShakeDelay = 0;
        float ShakePower = 0;
        float ShakeDuration = 0.3f;
        float ShakeDumpRatio = -1;  // of each cycle; -1 for the usual
        REFLECTED
    };

private:
    struct RewardStruct {
        float At = 0;  // game time at which it is due
        const EffectOption* Option = nullptr;
        RewardArgs Args;
    };
    struct Lane {
        std::vector<RewardStruct> Queue;  // by the time at which they are due
        engine::Ref<RewardWidget> Current;
        float Height = 0;  // above the first one
    };

    void UpdatePauseState();
    void Settle(const Lane& lane) const;
    void ShowNext(Lane& lane, bool waitsForMessages);
    void Show(const RewardStruct& reward);
    void PlayRewardMotion(MotionType type) const;
    void EmitLevelUpEffect(const PlayerBehavior& player) const;
    void OnAlarmDisable(const RewardWidget& widget);

    std::vector<EffectOption> _effectOptionList;
    LevelUpEffect _levelUpSmallEffect;  // up to level 9
    LevelUpEffect _levelUpEffect;

    std::vector<Lane> _lanes;
    engine::Ref<Message> _messages;
    bool _isAlarmPause = false;
};
}
