/*
 * Copies what the gateway tells of a player into a PlayerInfo, with the names passed through
 * PlayerText, and formats his frequency for labels.
 */
#include "player/PlayerInfo.h"

#include "engine/types/Reflect.h"
#include "text/T.h"
#include "ui/PlayerText.h"

using L10N::T;

namespace Player {

REFLECT(PlayerClanInfoJson, ClanId, ClanName)
REFLECT(PlayerInfoJson, (EntityId, Required), Freq, Name, Level, Clan, Region, ReturningRegion, Display)

void PlayerInfo::Set(const PlayerInfoJson& json) {
    Valid = true;
    EntityId = json.EntityId;
    Freq = json.Freq;
    Name = PlayerText(json.Name);
    Level = json.Level;
    ClanId = json.Clan.ClanId;
    ClanName = PlayerText(json.Clan.ClanName);
    // A region missing from the JSON leaves the present value as it is.
    if (json.Region)
        Region.emplace(*json.Region);
    if (json.ReturningRegion)
        ReturningRegion.emplace(*json.ReturningRegion);
    Display = json.Display;
    Display.EntityId = EntityId;  // his background goes by it
}

std::string PlayerInfo::GetFreq(int freqSize) const {
    return T::Format("[size={0}]#{1:0000}[/size] kHz", freqSize, Freq);
}

std::string PlayerInfo::GetNameFreq(int freqSize, std::string_view freqHexCode) const {
    // The color, when given, covers only the frequency: it opens behind the name, and [-] closes
    // it after the size tag has ended.
    return freqHexCode.empty()
               ? T::Format("{0}[size={1}] #{2:0000} kHz[/size]", Name, freqSize, Freq)
               : T::Format("{0}[{1}][size={2}] #{3:0000} kHz[/size][-]", Name, freqHexCode, freqSize, Freq);
}
}
