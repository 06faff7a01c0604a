#pragma once

#include <optional>
#include <string>

#include "engine/types/OrderedMap.h"
#include "engine/types/Reflected.h"
#include "messages/items/Item.h"
#include "shared/Item.h"

namespace Messages {

// What is worn in one preset, by slot. Some presets are unlocked for a while only; times are server time.
struct EquipmentSlot {
    engine::OrderedMap<std::string, Item> ItemSlots;
    bool IsLocked = false;
    std::optional<double> UnlockSince;
    std::optional<double> UnlockUntil;
    std::optional<std::string> TitleId;
    REFLECTED
};

struct Equipments {
    Shared::Item::EquipSlotType CurrentType = Shared::Item::EquipSlotType::Invalid;
    engine::OrderedMap<Shared::Item::EquipSlotType, EquipmentSlot> Presets;
    REFLECTED_MESSAGE(111)
};

struct GetEquipments {
    REFLECTED_MESSAGE(2014)
};

// Fills a slot, or empties it when there is no item. `Action` is "equip" or "unequip".
struct Equip {
    std::string SlotName;
    Shared::Item::EquipSlotType SlotType = Shared::Item::EquipSlotType::Invalid;
    std::string ItemId;
    std::string Action;
    REFLECTED_MESSAGE(10)
};

struct ChangeEquipSlotType {
    Shared::Item::EquipSlotType SlotType = Shared::Item::EquipSlotType::Invalid;
    REFLECTED_MESSAGE(81534)
};
}
