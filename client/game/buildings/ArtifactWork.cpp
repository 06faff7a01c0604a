/*
 * Starts a timer for work, puts a gauge with an icon on it and has the local player move
 * meanwhile.
 */
#include "buildings/ArtifactWork.h"

#include "player/PlayerController.h"
#include "player/movement/LocalMotionUpdater.h"
#include "timers/TimerSystem.h"
#include "timers/gauges/IconProgressGauge.h"

void ArtifactWork::Show(std::string subject, float seconds, std::string_view icon, const MotionInfo::WorkMotion& motion,
                        const ItemColor& colors) {
    const auto timer =
        std::make_shared<TimerData::Timer>(std::move(subject), seconds, 0.0f, TimerData::InterruptCondition::All);
    if (auto* gauge = TimerSystem::Play<IconProgressGauge>(timer))
        gauge->SetIcon(icon, colors);
    // Without an updater or a motion there is just the gauge. The motion gets the timer's seconds,
    // so that both last equally long.
    if (auto* motions = PlayerController::MotionUpdater(); motions && !motion.Motion.empty())
        motions->Motion(motion.Motion, {.Time = seconds, .Equip = motion.Equip});
}
