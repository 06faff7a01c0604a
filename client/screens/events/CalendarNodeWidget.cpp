/*
 * Shows one reward of a calendar: its gift, the number of its day and marks for its state. Set
 * keeps a copy of the reward, which a click passes on through Clicked and which the next Set
 * compares with the new state.
 */
#include "events/CalendarNodeWidget.h"

#include "engine/objects/ReflectComponent.h"
#include "engine/ui/Label.h"
#include "mail/GiftWidget.h"
#include "text/T.h"
#include "uikit/AnimationWidget.h"
#include "uikit/effects/GlitteringDots.h"

using Logic::Event::RewardState;

namespace UI {

REFLECT_COMPONENT(CalendarNodeWidget, engine::Component,
                  FIELDS((_gift, Required), _attendanceDateLabel, _emBackground, _readyEffectObject,
                         _completedEffecObject, _restorableMarker),
                  CALLS())

void CalendarNodeWidget::OnCreate() {
    _gift->Clicked.Add(*this, [this] { Clicked(_reward); });
}

void CalendarNodeWidget::Set(const Logic::Event::CalenderReward& reward, bool isDay, bool isHighlighted) {
    constexpr float StampSize = 1.8f;
    const auto before = std::exchange(_reward, reward).State;
    _gift->Set(reward.Gift);
    // Index counts from 0, so the first day reads 1. Gifts that are no days get an empty label.
    _attendanceDateLabel->SetText(isDay ? L10N::T::_("{0}일", reward.Index + 1) : "");
    _emBackground->SetActive(isHighlighted || reward.Type == Shared::Attendance::RewardType::Rare);
    _restorableMarker->SetActive(reward.State == RewardState::Restorable);
    _readyEffectObject->Object().SetActive(reward.State == RewardState::Ready);

    AnimationWidget& stamp = *_completedEffecObject;
    stamp.Object().SetActive(reward.State == RewardState::Completed);
    const bool isJustTaken = before == RewardState::Ready || before == RewardState::Restorable;
    if (reward.State == RewardState::Completed) {
        // A gift taken since the last Set has its stamp shrink from 1.8 to 1. One that was already
        // taken starts at 1, so nothing moves.
        stamp.SetScale(engine::Vec3(isJustTaken ? StampSize : 1), false);
        stamp.SetScale(engine::Vec3(1));
    }
}
}
