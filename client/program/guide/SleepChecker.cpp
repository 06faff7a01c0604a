/*
 * Counts the seconds in which nothing happens, and once they reach _sleepCheckTime puts the avatar
 * to sleep and tells the server. The events bound in the first frame set and clear bits of
 * _whyCannotSleep, and OnFrame counts only while that mask is 0. Each of these events, like each
 * press, also runs through WakeUp, which sets the count back to zero and ends a sleep. The Loading
 * bit is set from the start, so nothing is counted before the loading curtain is gone.
 */
#include "guide/SleepChecker.h"

#include <utility>

#include "combat/CombatSystem.h"
#include "core/Session.h"
#include "engine/app/Time.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/objects/World.h"
#include "engine/ui/TouchRouter.h"
#include "guide/PlayGuideSystem.h"
#include "guide/scenes/CustomCommand.h"
#include "input/InputSystem.h"
#include "messages/world/Session.h"
#include "net/Connections.h"
#include "player/AccelerationChecker.h"
#include "player/PlayerController.h"
#include "timers/TimerSystem.h"
#include "ui/UIManager.h"

REFLECT_COMPONENT(SleepChecker, engine::Component, FIELDS(_sleepCheckTime), CALLS())

void SleepChecker::OnFirstFrame() {
    if (Session::IsPrologueMode()) {
        engine::Destroy(Object());
        return;
    }
    // The inner lambdas copy the reason, as the handlers run long after this method has returned.
    const auto stop = [this](WhyCannotSleep reason) { return [this, reason] { StopTimer(reason); }; };
    const auto resume = [this](WhyCannotSleep reason) { return [this, reason] { ResumeTimer(reason); }; };
    PlayerController& player = *PlayerController::Instance();
    player.MoveStarted.Add(*this, stop(Move));
    player.MoveEnded.Add(*this, resume(Move));
    AccelerationChecker& device = *AccelerationChecker::Instance();
    device.BrokenEquilibrium.Add(*this, stop(Acceleraction));
    device.ComebackEquilibrium.Add(*this, resume(Acceleraction));
    UIBase::UIOpened.Add(*this, stop(UIOpen));
    // One window may close while another stays open, so the bit goes only with the last of them.
    UIBase::UIClosed.Add(*this, [this] {
        if (!UIBase::HasOpendUI())
            ResumeTimer(UIOpen);
    });
    TimerSystem::Instance().StartSubjectProgress.Add(*this, [this](const std::string&) { StopTimer(DoSomething); });
    TimerSystem::Instance().FinishedSubjectProgress.Add(*this,
                                                        [this](const std::string&, bool) { ResumeTimer(DoSomething); });
    auto& scenes = PlayGuideSystem::Instance().Command();
    scenes.GuideOfKBegin.Add(*this, stop(GuideOfK));
    scenes.GuideOfKEnd.Add(*this, resume(GuideOfK));
    CombatSystem::Instance().ChangedCombatMode.Add(
        *this, [this](bool isFighting) { isFighting ? StopTimer(Battle) : ResumeTimer(Battle); });
    engine::ui::TouchRouter::Pressed.Add(*this, [this](engine::SceneObject*, bool) { OnPress(); });
    // The curtain may outlast this component, hence the reference that is checked before use.
    UIManager::OnLoadingCurtainHidden([self = engine::Ref<SleepChecker>(this)] {
        if (self)
            self->ResumeTimer(Loading);
    });
}

// The reasons are bits and not counters: two stops for one reason are undone by a single resume.
void SleepChecker::StopTimer(WhyCannotSleep reason) {
    WakeUp();
    _whyCannotSleep |= reason;
}

// Only its own bit is cleared. With Move and Battle set the mask is 68; the end of the move leaves
// 64, and the count still rests.
void SleepChecker::ResumeTimer(WhyCannotSleep reason) {
    WakeUp();
    _whyCannotSleep &= ~reason;
}

// The tap that wakes the player up does nothing else.
void SleepChecker::OnPress() {
    // Must come before WakeUp, which clears _isSleep. A second press before the next frame keeps
    // the flag, as it is only added to.
    _wakesByTouch |= _isSleep;
    WakeUp();
}

void SleepChecker::OnFrame() {
    // The flag waits here until the input has a touch event to show. That touch is then marked as
    // used, unless somebody has already claimed it.
    if (TouchEvent* touch = _wakesByTouch ? InputSystem::Instance().Touch().CurrentTouchEvent() : nullptr) {
        _wakesByTouch = false;
        if (touch->Used == TouchEvent::UsedBy::None)
            touch->Used = TouchEvent::UsedBy::Joystick;
    }
    // A finger that stays down holds the count where it is, without setting it back.
    if (_isSleep || _whyCannotSleep || InputSystem::Instance().Touch().TouchCount() > 0)
        return;
    _sleepTimer += engine::Time::Delta;
    if (_sleepTimer >= _sleepCheckTime)
        SetSleep(true);
}

void SleepChecker::WakeUp() {
    _sleepTimer = 0;
    if (_isSleep)
        SetSleep(false);
}

// Both callers check _isSleep first, so the server gets one message for each change and none for a
// repeated wake-up.
void SleepChecker::SetSleep(bool isSleep) {
    _isSleep = isSleep;
    if (PlayerController::HasInstance())
        PlayerController::Instance()->Sleep(isSleep);
    Connections::Frontend().Send(Messages::ToggleStatusEffect{.Id = "away_from_keyboard", .Toggle = isSleep});
}
