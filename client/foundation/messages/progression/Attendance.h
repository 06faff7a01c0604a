#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "engine/types/OrderedMap.h"
#include "engine/types/Reflected.h"
#include "messages/items/Item.h"
#include "messages/items/Wallet.h"
#include "net/Money.h"
#include "net/ServerText.h"
#include "shared/Attendance.h"

namespace Messages {

// A calendar as it stands today.
struct TodayAttendanceReward {
    std::int32_t RewardNumber = 0;    // rewards up to it are ready, -1 for none today
    std::int32_t RestorableDays = 0;  // rewards from there up to this one can be bought back
    bool AppendixRewardable = false;
    OptionalServerText Name;
    OptionalServerText ShortName;
    double Since = 0;
    double Until = 0;
    double NextAttendTime = 0;
    std::string Image;
    std::string BgImage;
    REFLECTED
};

struct TodayAttendanceRewards {
    engine::OrderedMap<Shared::Attendance::CategoryType, TodayAttendanceReward> Rewards;
    REFLECTED_MESSAGE(1097851)
};

struct AttendanceReward {
    bool Rewarded = false;
    Shared::Attendance::RewardType RewardType = Shared::Attendance::RewardType::Invalid;
    std::optional<::Money> Money;
    std::optional<Messages::Item> Item;
    std::int32_t ItemCount = 0;
    std::optional<VoucherInfo> Voucher;
    REFLECTED
};

struct GetAttendanceRewards {
    Shared::Attendance::CategoryType Category = Shared::Attendance::CategoryType::Invalid;
    REFLECTED_MESSAGE(1097852)
};

// A calendar's rewards for its days, and those that it gives on top.
struct AttendanceRewards {
    Shared::Attendance::CategoryType Category = Shared::Attendance::CategoryType::Invalid;
    std::vector<AttendanceReward> Rewards;
    std::vector<AttendanceReward> Appendices;
    REFLECTED_MESSAGE(1097853)
};

// Takes a day's reward, or buys back one that was missed.
struct GiveAttendanceReward {
    Shared::Attendance::CategoryType Category = Shared::Attendance::CategoryType::Invalid;
    std::int32_t RewardNumber = 0;  // the place in `Rewards`
    bool UseMoney = false;
    REFLECTED_MESSAGE(1097854)
};

struct GiveAttendanceAppendix {
    Shared::Attendance::CategoryType Category = Shared::Attendance::CategoryType::Invalid;
    std::int32_t SelectedReward = 0;  // the place in `Appendices`
    REFLECTED_MESSAGE(1097855)
};
}
