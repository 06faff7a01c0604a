/*
 * Keeps one attendance calendar: the days, the closing gifts and which of them can be taken. It
 * starts from the short summary that the server sends unasked and loads the full lists on the
 * first GetRewards. OnReply then works out the states, starts the timer for the next day and
 * serves the waiting callbacks. All traffic and timers go through EventSystem, which drops a call
 * once the calendar is gone; the lambdas that capture this rely on that.
 */
#include "events/Calendar.h"

#include <algorithm>
#include <cmath>

#include "core/Times.h"
#include "engine/log/Guarded.h"
#include "events/EventSystem.h"
#include "messages/progression/Attendance.h"

namespace Logic::Event {
namespace {

CalenderReward MakeReward(const Messages::AttendanceReward& message, int index) {
    CalenderReward reward{.Type = message.RewardType,
                          .State = message.Rewarded ? RewardState::Completed : RewardState::None,
                          .Index = index};
    // Only one gift is kept: an item comes before money, and money before a voucher. Money with an
    // amount of 0 is passed over, so a voucher beside it still counts.
    if (message.Item)
        reward.Gift = Gift(*message.Item, message.ItemCount);
    else if (message.Money && message.Money->Amount > 0)
        reward.Gift = Gift(*message.Money);
    else if (message.Voucher)
        reward.Gift = Gift(*message.Voucher);
    return reward;
}

Calendar::Rewards MakeRewards(const std::vector<Messages::AttendanceReward>& messages) {
    Calendar::Rewards rewards;
    // The index is the position in the list, so it can be used later to find the same reward
    // again.
    for (const Messages::AttendanceReward& message : messages)
        rewards.push_back(MakeReward(message, static_cast<int>(rewards.size())));
    return rewards;
}
}

Calendar::Calendar(CategoryType category, const Messages::TodayAttendanceReward& message)
    : Category(category),
      TitleName(message.Name),
      TabName(message.ShortName),
      CharacterImageName(message.Image),
      BackgroundImageName(message.BgImage),
      Since(message.Since),
      Until(message.Until),
      _todayAttendanceReward(message.RewardNumber),
      _restorableDays(message.RestorableDays),
      _canTakeAppendix(message.AppendixRewardable),
      _nextAttendTime(message.NextAttendTime) {}

bool Calendar::HasTodayReward() const {
    // Before the lists are loaded only the summary can tell, and there -1 stands for nothing to
    // take. Afterwards the states decide, since they follow what has been taken.
    const bool isReady = _isLoaded ? CountDays(RewardState::Ready) > 0 : _todayAttendanceReward != -1;
    return isReady || _canTakeAppendix;
}

int Calendar::CountDays(RewardState state) const {
    return static_cast<int>(std::ranges::count(_rewards, state, &CalenderReward::State));
}

RewardState Calendar::GetRewardState(int index) const {
    if (!_isLoaded)
        return RewardState::Invalid;
    return index >= 0 && index < std::ssize(_rewards) ? _rewards[static_cast<std::size_t>(index)].State
                                                      : RewardState::None;
}

void Calendar::GetRewards(OnRewards callback) {
    if (_isLoaded)
        return callback(_rewards, _appendices);
    // Callers that come while a request is under way join the queue, and only the first one sends.
    // After a failed answer they stay queued until a later request succeeds.
    _callbacks.push_back(std::move(callback));
    if (std::exchange(_isLoadingRewards, true))
        return;
    EventSystem::Instance().RequestAttendanceRewards(*this, [this](const Messages::AttendanceRewards* message) {
        _isLoadingRewards = false;
        if (message && message->Category == Category)
            OnReply(*message);
    });
}

void Calendar::OnReply(const Messages::AttendanceRewards& message) {
    _isLoaded = true;
    _rewards = MakeRewards(message.Rewards);
    _appendices = MakeRewards(message.Appendices);
    // With _todayAttendanceReward 2, _restorableDays 4 and days 0 and 1 completed, day 2 becomes
    // Ready, days 3 and 4 Restorable, and day 5 stays None.
    for (CalenderReward& reward : _rewards)
        if (reward.State == RewardState::None && reward.Index <= _todayAttendanceReward)
            reward.State = RewardState::Ready;
        else if (reward.State == RewardState::None && reward.Index <= _restorableDays)
            reward.State = RewardState::Restorable;
    RefreshAppendicesStates();
    StartResetTimer();
    // The queue is emptied before the calls, so each callback runs once even if it asks again.
    engine::CallAll(std::exchange(_callbacks, {}), _rewards, _appendices);
}

// One of them can be chosen, once all days are complete.
void Calendar::RefreshAppendicesStates() {
    const bool isTaken = std::ranges::count(_appendices, RewardState::Completed, &CalenderReward::State) > 0;
    // An empty list would otherwise count as a gift to choose. Taking one completes them all
    // below, which ends the choice.
    _canTakeAppendix = !_appendices.empty() && !isTaken && CountDays(RewardState::Completed) == std::ssize(_rewards);
    for (CalenderReward& reward : _appendices)
        if (isTaken)
            reward.State = RewardState::Completed;
        else if (_canTakeAppendix)
            reward.State = RewardState::Ready;
}

// The next day begins a little after the boundary: the rewards have to be asked for again.
void Calendar::StartResetTimer() {
    constexpr double AttendTimeMargin = 30;
    constexpr double RewardInterval = 86'400;
    const double now = Times::ServerTime();
    // Moves a past boundary on by whole days until it lies after now. If it was 90,000 seconds
    // ago, 90,000 / 86,400 + 1 is rounded down to 2, so two days are added.
    if (_nextAttendTime < now)
        _nextAttendTime += std::floor((now - _nextAttendTime) / RewardInterval + 1) * RewardInterval;
    EventSystem::Instance().CallLater(*this, _nextAttendTime - now + AttendTimeMargin, [this] {
        // Must come before the signal: a listener that calls GetRewards then asks the server
        // instead of getting yesterday's lists.
        _isLoaded = false;
        RewardsExpired();
    });
}

void Calendar::TakeTodayAttendanceReward(bool useMoney, std::function<void(const CalenderReward&)> callback) {
    const auto wanted = useMoney ? RewardState::Restorable : RewardState::Ready;
    const auto found = std::ranges::find(_rewards, wanted, &CalenderReward::State);
    if (!_isLoaded || found == _rewards.end())
        return;
    // The index is kept rather than the iterator, because a new reply may replace _rewards before
    // the answer comes.
    const int index = found->Index;
    EventSystem::Instance().TakeTodayAttendanceReward(
        *this, index, useMoney, [this, index, callback = std::move(callback)](bool isDone) {
            if (!isDone || !_isLoaded)
                return;
            CalenderReward& reward = _rewards[static_cast<std::size_t>(index)];
            reward.State = RewardState::Completed;
            // The day just completed may have been the last one, which opens the closing gifts.
            RefreshAppendicesStates();
            callback(reward);
        });
}

void Calendar::TakeAppendixReward(const CalenderReward& reward, std::function<void()> callback) {
    if (!_canTakeAppendix)
        return;
    EventSystem::Instance().TakeAppendixReward(
        *this, reward.Index, [this, index = reward.Index, callback = std::move(callback)](bool isDone) {
            if (!isDone || !_isLoaded)
                return;
            _appendices[static_cast<std::size_t>(index)].State = RewardState::Completed;
            RefreshAppendicesStates();
            callback();
        });
}
}
