#pragma once

#include <string>
#include <vector>

#include "core/KSingleton.h"

// The sounds of the interface: of taps by the kind of control, of opening and closing by the kind of screen. The names
// of the sound events come with the scene; an empty one is silent.
class UISound : public KSingleton<UISound> {
public:
    enum class ClickType {
        NoSound = 0,
        ButtonDefault = 1,
        ButtonMedium = 2,
        ButtonHighlight = 3,
        InteractionTarget = 4,
        InteractionMenuDefault = 5,
        ActionButtonDefault = 6,
        ShopCommodity = 8,
        CalendarItem = 9,
        AutoFill = 10,
    };
    REFLECTED_MEMBER_ENUM(ClickType)
    enum class GroupType {
        NoSound,
        Default,
        LeftMenu,
        Craft,
        Skill,
        Pet,
        Faction,
        Encyclopedia,
        Equip,
        PopUp,
        WorldMap,
        Inventory,
        Event,
        Shop,
        Quest,
        PunchingRanking,
        RecipeSelect,
        Party
    };
    REFLECTED_MEMBER_ENUM(GroupType)
    struct Group {
        std::string Open;
        std::string Close;
        REFLECTED
    };

    // These do nothing in scenes without interface sounds.
    static void PlayClick(ClickType type);
    static void PlayOpenGroup(GroupType type);
    static void PlayCloseGroup(GroupType type);

    REFLECTED_COMPONENT(UISound)

private:
    std::vector<std::string> _uiSounds;  // by ClickType
    std::vector<Group> _uiGroupSounds;   // by GroupType
};
