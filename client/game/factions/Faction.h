#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "gamedata/Factions.h"
#include "messages/progression/Faction.h"
#include "messages/progression/Mission.h"
#include "messages/progression/SupportRequest.h"
#include "uikit/Notification.h"

namespace Logic::Faction {

// One of the factions, as the player stands with it: how much it likes him, its mission and what he can ask of it.
class Faction {
public:
    using FactionType = Shared::Faction::FactionType;

    explicit Faction(FactionType type) : _type(type) {}
    FactionType Type() const { return _type; }

    int Point = 0;                             // of amity
    int Level = 0;                             // 0 as long as they have not met
    double AvailableAt = 0;                    // when it can offer the next mission; 0 for never
    std::string RecommendFailReason;           // why it has none; may be empty
    std::optional<Messages::Mission> Mission;  // offered, or begun when it has StartedAt
    std::vector<Messages::SupportRequest> SupportRequests;

    void Reset() { *this = Faction(_type); }
    void SetFactionData(const Messages::Faction& data);

    // Where the player is on his way to the next level. Both are equal at the last one.
    void GetFactionGaugeValues(int& current, int& max) const;
    float GetFactionGaugeRatio() const;
    int GetMaxLevel() const;
    std::string GetTitle() const;  // what the player is called at his level

    // Badges: important when rewards wait.
    std::optional<Notification::Type> GetSupportNotification() const;
    bool GetTalkNotification() const;

    double GetMinSupportRequestUntil() const;  // when the first one that runs is done; 0 when none does
    bool IsSupportRequestAvailable() const;

    // From the design data.
    static std::string NameOf(FactionType type);
    std::string Name() const { return NameOf(_type); }
    static const std::vector<Yaml::Talks>& TalksOf(FactionType type);
    const std::vector<Yaml::Talks>& Talks() const { return TalksOf(_type); }
    static std::string_view GetUnknownText(FactionType type);  // where to meet it

private:
    int ThresholdOf(int level) const;

    FactionType _type;
};
}
