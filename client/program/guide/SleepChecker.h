#pragma once

#include "engine/objects/Component.h"

// Notices that the player has left the device alone: his avatar rests, and the game server knows that he is away.
class SleepChecker : public engine::Component {
public:
    void OnFirstFrame() override;
    void OnFrame() override;

    REFLECTED_COMPONENT(SleepChecker)

private:
    enum WhyCannotSleep {
        Loading = 1,
        Move = 4,
        Acceleraction = 8,
        UIOpen = 16,
        DoSomething = 32,
        Battle = 64,
        GuideOfK = 128,
    };

    void StopTimer(WhyCannotSleep reason);    // as long as that lasts
    void ResumeTimer(WhyCannotSleep reason);  // it is over
    void OnPress();
    void WakeUp();
    void SetSleep(bool isSleep);

    float _sleepCheckTime = 60;  // seconds
    float _sleepTimer = 0;
    int _whyCannotSleep = Loading;
    bool _isSleep = false;
    bool _wakesByTouch = false;  // a finger woke him up, of which the input has yet to hear
};
