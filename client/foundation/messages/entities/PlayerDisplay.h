#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/types/Reflected.h"
#include "shared/Display.h"

namespace Messages {

// A span of server time, open at either end.
struct TimeRange {
    std::optional<double> Since;
    std::optional<double> Until;
    REFLECTED
};

// How a player's weapon shoots and is held.
struct WeaponDisplayInfo {
    std::optional<std::string> Projectile;
    std::optional<float> ProjectileSpeed;
    std::optional<float> DetonateDelay;
    std::optional<std::string> WeaponFramework;
    REFLECTED
};

// A player's complete look. Colours are texts of 6 or 8 hexadecimal digits; what can be dyed has three.
struct PlayerDisplay {
    std::string EntityId;
    std::string DefaultBody;
    std::string DefaultInner;
    std::string DefaultHead;
    std::string DefaultHair;
    std::string Hair;
    std::string Body;
    std::optional<std::string> Head;
    std::optional<std::string> Equip;
    std::optional<std::string> Beard;
    std::optional<std::vector<std::string>> BodyColor;
    std::optional<std::vector<std::string>> HeadColor;
    std::optional<std::vector<std::string>> EquipColor;
    std::optional<std::string> SkinColor;
    std::optional<std::string> HairColor;
    std::optional<std::string> EyeColor;
    std::optional<std::string> LipColor;
    int Portrait = 0;
    int PortraitBg = 0;
    std::optional<std::string> PortraitBgColor;
    std::optional<std::string> PortraitIcon;
    int VoiceType = 0;
    float BodySize = 0;
    bool Invisible = false;
    WeaponDisplayInfo WeaponInfo;
    Shared::Display::BoardingOn BoardingOn = Shared::Display::BoardingOn::None;
    TimeRange BoardingTime;
    std::string VehicleEntityId;
    std::optional<std::string> Accessory;
    REFLECTED_MESSAGE(2431)
};
}
