/*
 * Answers questions about one faction from two sources: the values that the server sent, which
 * FactionSystem writes into it, and the design tables, looked up by type. Levels count from 1
 * while the tables count from 0, so the lookups subtract one and check the range. A missing row
 * gives an empty or zero result.
 */
#include "factions/Faction.h"

#include <algorithm>

#include "core/Times.h"
#include "text/T.h"

using L10N::T;

namespace Logic::Faction {

void Faction::SetFactionData(const Messages::Faction& data) {
    Point = data.Point;
    Level = data.Level;
    AvailableAt = data.AvailableAt;
}

std::string Faction::NameOf(FactionType type) {
    const auto row = Yaml::Factions::Get(type);
    return row ? std::string(row->Name) : std::string();
}

const std::vector<Yaml::Talks>& Faction::TalksOf(FactionType type) {
    // Lets the function return a reference even for a type without talks.
    static const std::vector<Yaml::Talks> None;
    const auto talks = Yaml::TalksYaml::Get(type);
    return talks ? *talks : None;
}

// The points that lead to the level above.
int Faction::ThresholdOf(int level) const {
    const auto row = Yaml::Factions::Get(_type);
    return row && level >= 1 && level <= std::ssize(row->LevelThresholds)
               ? row->LevelThresholds[static_cast<std::size_t>(level - 1)]
               : 0;
}

int Faction::GetMaxLevel() const {
    const auto row = Yaml::Factions::Get(_type);
    return row ? static_cast<int>(row->LevelThresholds.size()) : 0;
}

void Faction::GetFactionGaugeValues(int& current, int& max) const {
    const int lower = ThresholdOf(Level - 1);
    // At the last level both stay at the lower threshold, so the ratio comes out as 1 when that is
    // above 0.
    current = max = lower;
    if (Level == GetMaxLevel())
        return;
    // Counts from the start of the current level. With thresholds 100, 300 and 600, level 2 and
    // 150 points, current is 50 and max 200, a ratio of 0.25.
    current = Point - lower;
    max = ThresholdOf(Level) - lower;
}

float Faction::GetFactionGaugeRatio() const {
    int current = 0, max = 0;
    GetFactionGaugeValues(current, max);
    return max > 0 ? static_cast<float>(current) / static_cast<float>(max) : 0;
}

std::string Faction::GetTitle() const {
    const auto row = Yaml::Factions::Get(_type);
    if (!row || Level < 1 || Level > std::ssize(row->Titles))
        return {};
    return row->Titles[static_cast<std::size_t>(Level - 1)];
}

std::optional<Notification::Type> Faction::GetSupportNotification() const {
    bool canAsk = false, isRunning = false;
    const double now = Times::ServerTime();
    for (const Messages::SupportRequest& request : SupportRequests) {
        if (request.Level > Level)
            continue;
        canAsk = true;
        // One finished request is enough and outranks the rest. Those that get past this line with
        // a time are still running, and one of them suppresses the normal badge.
        if (request.Until && *request.Until < now)
            return Notification::Type::Important;
        isRunning |= request.Until.has_value();
    }
    return canAsk && !isRunning ? std::optional(Notification::Type::Normal) : std::nullopt;
}

bool Faction::GetTalkNotification() const {
    for (const Yaml::Talks& talks : Talks()) {
        // Stops at the first talk out of reach, which needs the table to be sorted by rising
        // FriendshipPoint.
        if (talks.FriendshipPoint > Point)
            return false;
        if (!talks.IsRead)
            return true;
    }
    return false;
}

double Faction::GetMinSupportRequestUntil() const {
    // 0 stands for none found yet, so the first time is taken whatever its value.
    double first = 0;
    for (const Messages::SupportRequest& request : SupportRequests)
        if (request.Until && (first == 0 || *request.Until < first))
            first = *request.Until;
    return first;
}

bool Faction::IsSupportRequestAvailable() const {
    // A request that has run out but still carries its time also blocks a new one.
    return AvailableAt > 0 && !SupportRequests.empty() && GetMinSupportRequestUntil() <= 0;
}

std::string_view Faction::GetUnknownText(FactionType type) {
    switch (type) {
        case FactionType::ChlorophylForum:
            return T::_("불안정섬에서 만날 수 있습니다.");
        case FactionType::ChamberOfPioneer:
            return T::_("레벨 16이 되면 불안정섬에서 만날 수 있습니다.");
        case FactionType::TheFirm:
            return T::_("안전 가옥의 가이드를 진행해 주세요.");
        case FactionType::TheCommittee:
            return T::_("레벨 20이 되면 불안정섬에서 만날 수 있습니다.");
        default:
            return T::_("아직 만나지 못한 단체입니다.");
    }
}
}
