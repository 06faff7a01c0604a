#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "gamedata/ExploreData.h"
#include "messages/entities/PlayerDisplay.h"

namespace Player {

// What the gateway tells of a player.
struct PlayerClanInfoJson {
    std::string ClanId;
    std::string ClanName;
    REFLECTED
};

struct PlayerInfoJson {
    std::string EntityId;
    int Freq = 0;
    std::string Name;
    int Level = 0;
    PlayerClanInfoJson Clan;
    std::optional<ExploreData::RegionJson> Region;
    std::optional<ExploreData::RegionJson> ReturningRegion;
    Messages::PlayerDisplay Display;
    REFLECTED
};

// What anyone may know of a player.
struct PlayerInfo {
    bool Valid = false;  // the player exists
    std::string EntityId;
    int Freq = 0;  // radio frequency, which tells players of one name apart
    std::string Name;
    int Level = 0;
    std::string ClanId;
    std::string ClanName;
    std::optional<ExploreData::Region> Region;           // where he is
    std::optional<ExploreData::Region> ReturningRegion;  // where he has settled
    Messages::PlayerDisplay Display;

    void Set(const PlayerInfoJson& json);

    bool HasClan() const { return !ClanId.empty(); }
    bool IsMale() const { return Display.DefaultBody.find("Female") == std::string::npos; }
    std::string RegionName() const { return Region ? Region->Name : std::string(); }
    std::string ReturningRegionName() const { return ReturningRegion ? ReturningRegion->Name : std::string(); }

    // For labels: "#0042 kHz", alone or behind the name.
    std::string GetFreq(int freqSize) const;
    std::string GetNameFreq(int freqSize, std::string_view freqHexCode = {}) const;
};
}
