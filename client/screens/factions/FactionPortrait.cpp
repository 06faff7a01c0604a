/*
 * Colours a faction's emblem and the ground behind it. Set stores the type, changes the icon and
 * ends in SetBright, which looks the colour up from the stored type, so later calls to SetBright
 * need only the flag.
 */
#include "factions/FactionPortrait.h"

#include "engine/objects/ReflectComponent.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/Tweens.h"
#include "uikit/IconMap.h"
#include "uikit/PresetColor.h"

namespace UI::Faction {

REFLECT_COMPONENT(FactionPortrait, engine::Component, FIELDS(_emblem, _ground), CALLS())

engine::Color FactionPortrait::ColorOf(FactionType type) {
    switch (type) {
        case FactionType::ChlorophylForum:
            return PresetColor::UIGrass;
        case FactionType::ChamberOfPioneer:
            return PresetColor::UISunglowYellow;
        case FactionType::TheFirm:
            return PresetColor::UIBuff;
        case FactionType::TheCommittee:
            return PresetColor::UIDebuff;
        case FactionType::Lama:
            return PresetColor::UILaser;
        case FactionType::RescueTf:
            return PresetColor::UIDarkOrange;
        default:
            // Types without a case of their own, Invalid among them, end here, so there is a
            // colour for any value.
            return PresetColor::UINomad;
    }
}

void FactionPortrait::Set(FactionType type) {
    _type = type;
    if (_emblem)
        _emblem->SetSpriteName(IconMap::Get(type));
    SetBright(true);
}

void FactionPortrait::SetBright(bool isBright) {
    constexpr float GroundShare = 0.22f;
    const engine::Color color = isBright ? ColorOf(_type) : PresetColor::UIMoreLightGray;
    if (_emblem)
        _emblem->SetColor(color);
    // The ground gets the same colour as the emblem, mixed with a fixed base tone.
    if (_ground)
        _ground->SetColor(engine::ui::Mix(PresetColor::UIZeus, color, GroundShare));
}
}
