/*
 * Reflects a player's look. PlayerDisplay embeds a WeaponDisplayInfo and, as BoardingTime, a
 * TimeRange; these two have no message number of their own.
 */
#include "messages/entities/PlayerDisplay.h"

#include "net/WireTypes.h"

namespace Messages {

REFLECT(TimeRange, Since, Until)
REFLECT(WeaponDisplayInfo, Projectile, ProjectileSpeed, DetonateDelay, WeaponFramework)
REFLECT(PlayerDisplay, EntityId, DefaultBody, DefaultInner, DefaultHead, DefaultHair, Hair, Body, Head, Equip, Beard,
        BodyColor, HeadColor, EquipColor, SkinColor, HairColor, EyeColor, LipColor, Portrait, PortraitBg,
        PortraitBgColor, PortraitIcon, VoiceType, BodySize, Invisible, WeaponInfo, BoardingOn, BoardingTime,
        VehicleEntityId, Accessory)
}
