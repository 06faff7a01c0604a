/*
 * Plays interface sounds by using the value of an enum as the index into a list of event names.
 * The lists are reflected fields of the component, so their order has to follow that of the enums.
 * Without an instance the calls do nothing.
 */
#include "ui/UISound.h"

#include "engine/objects/ReflectComponent.h"
#include "sound/SoundManager.h"

REFLECT_MEMBER_ENUM(UISound, ClickType, NoSound, ButtonDefault, ButtonMedium, ButtonHighlight, InteractionTarget,
                    InteractionMenuDefault, ActionButtonDefault, ShopCommodity, CalendarItem, AutoFill)
REFLECT_MEMBER_ENUM(UISound, GroupType, NoSound, Default, LeftMenu, Craft, Skill, Pet, Faction, Encyclopedia, Equip,
                    PopUp, WorldMap, Inventory, Event, Shop, Quest, PunchingRanking, RecipeSelect, Party)
REFLECT(UISound::Group, Open, Close)
REFLECT_COMPONENT(UISound, engine::Component, FIELDS(_uiSounds, _uiGroupSounds), CALLS())

namespace {
template <class T>
const T* At(const std::vector<T>& sounds, int index) {
    // A negative type, or one past the end of its list, gives null and stays silent. std::ssize is
    // signed, so it compares with an int without a conversion to unsigned.
    return index >= 0 && index < std::ssize(sounds) ? &sounds[static_cast<std::size_t>(index)] : nullptr;
}
}

void UISound::PlayClick(ClickType type) {
    if (!HasInstance())
        return;
    if (const std::string* name = At(Instance()->_uiSounds, static_cast<int>(type)))
        SoundManager::PlayEvent(*name);
}

void UISound::PlayOpenGroup(GroupType type) {
    if (!HasInstance())
        return;
    // One entry holds both names, so opening and closing share an index.
    if (const Group* group = At(Instance()->_uiGroupSounds, static_cast<int>(type)))
        SoundManager::PlayEvent(group->Open);
}

void UISound::PlayCloseGroup(GroupType type) {
    if (!HasInstance())
        return;
    if (const Group* group = At(Instance()->_uiGroupSounds, static_cast<int>(type)))
        SoundManager::PlayEvent(group->Close);
}
