/*
 * Finds a palette colour by its name at run time, for callers that have the name only as text. The
 * table pairs each name with the constant from the header, and TryGet walks it until one matches.
 * A miss is logged and still writes a colour, so the result can be drawn even if the return value
 * is ignored.
 */
#include "uikit/PresetColor.h"

#include "engine/log/Log.h"
#include "engine/text/Concat.h"

bool PresetColor::TryGet(std::string_view key, engine::Color& color) {
    // C++ does not offer a member's name as text here, so the names are written out by hand. A
    // colour added to the header, or renamed there, needs its entry here too, or it can be used in
    // code but not found by name. The table is built at compile time and shared by all calls.
    static constexpr struct {
        std::string_view Name;
        engine::Color Color;
    } presets[] = {
        {"UIYellow", UIYellow},
        {"UIDarkOrange", UIDarkOrange},
        {"UISunglowYellow", UISunglowYellow},
        {"UIGreen", UIGreen},
        {"UILightGreen", UILightGreen},
        {"UITransparentForestGreen", UITransparentForestGreen},
        {"UIRed", UIRed},
        {"UILightRed", UILightRed},
        {"UIDarkRed", UIDarkRed},
        {"UIPaleRed", UIPaleRed},
        {"UIBlue", UIBlue},
        {"UISkyBlue", UISkyBlue},
        {"UIGrass", UIGrass},
        {"UIGray", UIGray},
        {"UIDarkGray", UIDarkGray},
        {"UILightGray", UILightGray},
        {"UIMoreLightGray", UIMoreLightGray},
        {"UIWhite", UIWhite},
        {"UISilverGray", UISilverGray},
        {"UILightSilverGray", UILightSilverGray},
        {"UIBlack", UIBlack},
        {"UIBlackAlpha50", UIBlackAlpha50},
        {"UIButtonNormal", UIButtonNormal},
        {"UIPurple", UIPurple},
        {"UIBrown", UIBrown},
        {"UILightBrown", UILightBrown},
        {"UIDarkBrown", UIDarkBrown},
        {"UIDarkBrownGray", UIDarkBrownGray},
        {"UIDeepDarkBrown", UIDeepDarkBrown},
        {"UIGrayBrown", UIGrayBrown},
        {"UIRedBrown", UIRedBrown},
        {"UIMoreLightBrown", UIMoreLightBrown},
        {"UINomad", UINomad},
        {"UIZeus", UIZeus},
        {"UILightZeus", UILightZeus},
        {"UILaser", UILaser},
        {"UIFriendlyPink", UIFriendlyPink},
        {"UIBuff", UIBuff},
        {"UIDebuff", UIDebuff},
        {"LoadingColor", LoadingColor},
        {"TryConnectColor", TryConnectColor},
        {"ConnectingColor", ConnectingColor},
        {"ConnectedColor", ConnectedColor},
        {"ClanFlag", ClanFlag},
        {"PlayerClanFlag", PlayerClanFlag},
        {"ClanTerritory", ClanTerritory},
        {"PlayerClanTerritory", PlayerClanTerritory},
        {"EstateArea", EstateArea},
        {"PlayerEstateArea", PlayerEstateArea},
        {"EnemyEstateArea", EnemyEstateArea},
        {"MarketColumnColor", MarketColumnColor},
        {"QuestGray", QuestGray},
        {"PlayerClan", PlayerClan},
        {"PlayerAlliance", PlayerAlliance},
        {"PlayerHostile", PlayerHostile},
        {"PlayerParty", PlayerParty},
    };
    // The match is exact, including case: "uired" does not find UIRed. A miss compares against the
    // whole table.
    for (const auto& preset : presets)
        if (preset.Name == key) {
            color = preset.Color;
            return true;
        }
    engine::Log::Warning(engine::Concat("Not Found Preset Color - ", key));
    // The caller's colour is overwritten on a miss as well, so a default put there beforehand does
    // not survive; choose a fallback by the return value.
    color = {};
    return false;
}
