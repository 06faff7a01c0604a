#include "messages/progression/Attendance.h"

#include "net/WireTypes.h"

namespace Messages {

REFLECT(TodayAttendanceReward, RewardNumber, RestorableDays, AppendixRewardable, Name, ShortName, Since, Until,
        NextAttendTime, Image, BgImage)
REFLECT(TodayAttendanceRewards, Rewards)
REFLECT(AttendanceReward, Rewarded, RewardType, Money, Item, ItemCount, Voucher)
REFLECT(GetAttendanceRewards, Category)
REFLECT(AttendanceRewards, Category, Rewards, Appendices)
REFLECT(GiveAttendanceReward, Category, RewardNumber, UseMoney)
REFLECT(GiveAttendanceAppendix, Category, SelectedReward)
}
