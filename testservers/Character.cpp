/*
 * Turns a character's job, sex and chosen look into the message that describes his appearance.
 * What was chosen goes in as it is, and stock models for his sex fill in where hair or body would
 * be missing.
 */
#include "testservers/Character.h"

#include "engine/types/Reflect.h"
#include "messages/entities/PlayerDisplay.h"
#include "player/appearance/PrologueCostumeTable.h"

namespace TestServers {

REFLECT(Character::Appearance, Hair, Beard, BodyColor, HairColor, SkinColor, EyeColor, LipColor, Portrait, PortraitBg,
        PortraitBgColor, VoiceType, BodySize)

Messages::PlayerDisplay Character::Display() const {
    // A body that comes with the job wins; the stock traveller's body is used only when this is
    // empty.
    const std::string body = PrologueCostumeTable::BodyOf(Job, IsMale);
    Messages::PlayerDisplay display{
        .DefaultBody =
            IsMale ? "models/people/costumes/Male_inner_01.prefab" : "models/people/costumes/Female_inner_01.prefab",
        .Hair = !Look.Hair.empty() ? Look.Hair
                : IsMale           ? "models/people/costumes/m_hair_island"
                                   : "models/people/costumes/f_hair_island",
        .Body = !body.empty() ? body
                : IsMale      ? "models/people/costumes/m_body_traveller_01.prefab"
                              : "models/people/costumes/f_body_traveller_01.prefab",
        .Beard = Look.Beard,
        .SkinColor = Look.SkinColor,
        .HairColor = Look.HairColor,
        .EyeColor = Look.EyeColor,
        .LipColor = Look.LipColor,
        .Portrait = Look.Portrait,
        .PortraitBg = Look.PortraitBg,
        .PortraitBgColor = Look.PortraitBgColor,
        .VoiceType = Look.VoiceType,
        .BodySize = Look.BodySize,
    };
    // Assigned only when colours were chosen, since an empty list would replace whatever
    // PlayerDisplay starts with.
    if (!Look.BodyColor.empty())
        display.BodyColor = Look.BodyColor;
    return display;
}
}
