#pragma once

#include <functional>
#include <string>
#include <vector>

#include "core/KUtility.h"
#include "engine/events/Signal.h"
#include "mail/Gift.h"
#include "shared/Attendance.h"

namespace Messages {
struct AttendanceReward;
struct AttendanceRewards;
struct TodayAttendanceReward;
}

namespace Logic::Event {

enum class RewardState {
    Invalid,  // nothing is known yet
    None,     // not to be had yet
    Completed,
    Ready,
    Restorable,  // missed, and to be had for money
};

struct CalenderReward {
    Shared::Attendance::RewardType Type{};
    RewardState State = RewardState::None;
    ::Gift Gift;
    int Index = 0;  // in its list
};

// A calendar that gives something for each day on which the player comes, and in the end one gift of his choice.
class Calendar {
public:
    using CategoryType = Shared::Attendance::CategoryType;
    using Rewards = std::vector<CalenderReward>;
    using OnRewards = std::function<void(const Rewards& days, const Rewards& appendices)>;

    Calendar(CategoryType category, const Messages::TodayAttendanceReward& message);

    const CategoryType Category;
    std::string TitleName;
    std::string TabName;
    std::string CharacterImageName;  // pictures of events; empty for none
    std::string BackgroundImageName;
    double Since = 0;  // server times; 0 for an open end
    double Until = 0;

    engine::Signal<> RewardsExpired;  // a new day has begun: they have to be asked for again

    bool HasTodayReward() const;          // the player can take something now
    void GetRewards(OnRewards callback);  // at once, or when the server has answered
    int CountDays(RewardState state) const;
    RewardState GetRewardState(int index) const;

    // Hears only of what the player really got.
    void TakeTodayAttendanceReward(bool useMoney, std::function<void(const CalenderReward&)> callback);
    void TakeAppendixReward(const CalenderReward& reward, std::function<void()> callback);

private:
    void OnReply(const Messages::AttendanceRewards& message);
    void RefreshAppendicesStates();
    void StartResetTimer();

    int _todayAttendanceReward = -1;
    int _restorableDays = 0;
    bool _canTakeAppendix = false;
    double _nextAttendTime = 0;
    Rewards _rewards;
    Rewards _appendices;
    bool _isLoaded = false;
    bool _isLoadingRewards = false;
    std::vector<OnRewards> _callbacks;
};
}
