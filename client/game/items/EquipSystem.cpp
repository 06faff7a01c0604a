/*
 * Holds what the player wears in each preset, as the server last told it, and sends his wishes to
 * change it. An equip request leaves the stored slots alone; they change when an Equipments
 * message reaches OnEquipments, which rewrites the presets, then updates the inventory, then
 * signals the listeners. Lookups go from preset to slot to item id, and InventorySystem turns the
 * id into an item. GetWeapon and GetBody fall back on items built by InitBarehands, which has to
 * run before these can be had. OnCreate must come before the first message, since it makes the
 * entries that OnEquipments fills.
 */
#include "items/EquipSystem.h"

#include <algorithm>

#include "core/Enums.h"
#include "core/Session.h"
#include "core/Times.h"
#include "engine/text/Concat.h"
#include "engine/types/Reflect.h"
#include "gamedata/Players.h"
#include "items/InventorySystem.h"
#include "messages/items/Accessory.h"
#include "messages/items/Equipment.h"
#include "net/Connections.h"
#include "net/ProtocolMessages.h"
#include "sound/SoundManager.h"
#include "text/T.h"
#include "ui/UIManager.h"

REFLECT_ENUM(EquipPlace, Invalid, Precious, Head, Main, Body, Sub, Gloves, Shoes, Bag)

using L10N::T;
using Logic::Item::DurabilityState;
using Logic::Item::PerformanceData;
using Logic::Item::TagData;

namespace {
constexpr std::string_view EquipSound = "ui_menu_equip_item_equip_on";
constexpr std::string_view UnequipSound = "ui_menu_equip_item_equip_off";

// A null item answers false, so the results of GetBody and GetWeapon can be passed in unchecked.
bool IsFor(const Logic::Item::ItemPtr& item, std::string_view slot) {
    return item && item->HasAttribute("slot", slot);
}
}

void EquipSystem::OnCreate() {
    // Indexing creates an empty preset for each type, the costume included. OnEquipments only
    // fills entries that exist, so this loop decides which types are kept at all.
    for (const EquipSlotType type : EnumerateEquipPresetTypes(true))
        _equipPresets[type];
    auto& server = Connections::Frontend();
    server.On<Messages::Equipments>(*this, &EquipSystem::OnEquipments);
    server.On<Messages::AttachableAccessories>(*this, [this](const Messages::AttachableAccessories& message) {
        _attachableAccessories = message.Accessories;
        AttachableAccessoriesChanged();
    });
    Session::AddOnReady(*this, &EquipSystem::AskForAccessories);
}

void EquipSystem::AskForAccessories() {
    Connections::Frontend().Send(Messages::GetAttachableAccessories{});
}

void EquipSystem::OnEquipments(const Messages::Equipments& message) {
    // Set before anything is signalled, because IsEquippedItem and GetCurrentTitleId choose their
    // preset by it.
    CurrentEquipPreset = message.CurrentType;
    for (const auto& [type, worn] : message.Presets) {
        const auto known = _equipPresets.find(type);
        // A type without an entry from OnCreate is passed over, not added. A preset that the
        // message leaves out keeps what it had.
        if (known == _equipPresets.end())
            continue;
        EquipPreset& preset = known->second;
        // The whole record is replaced, and the two empty braces clear SlotItems and Lent.
        // Otherwise a slot that has been emptied would go on showing its old item.
        preset = {worn.IsLocked, worn.TitleId.value_or(""), worn.UnlockSince, worn.UnlockUntil, {}, {}};
        for (const auto& [slot, item] : worn.ItemSlots) {
            preset.SlotItems[slot] = item.Id;
            // Without an id the item can't be looked up later, so its full data is kept here. Its
            // slot still stands in SlotItems, with an empty id.
            if (item.Id.empty())
                preset.Lent[slot] = std::make_shared<ItemData>(item);
        }
    }
    // The inventory comes first, so that listeners of the signal find it in step with the presets.
    InventorySystem::Instance().UpdateEquipments(CurrentEquipPreset);
    EquipmentsUpdated();
}

// --- What he wears

std::vector<EquipSystem::EquipSlotType> EquipSystem::EnumerateEquipPresetTypes(bool includeAvatar) {
    // The flag only moves the lower bound, from Avatar down to Invalid, so the result depends on
    // the numeric order of the enum.
    return Utils::Enums<EquipSlotType>::Greater(includeAvatar ? EquipSlotType::Invalid : EquipSlotType::Avatar);
}

// The pointer leads into the map. Entries are never erased, so it stays valid, but the next
// Equipments message overwrites what it points to.
const EquipSystem::EquipPreset* EquipSystem::GetEquipPreset(EquipSlotType presetType) const {
    const auto found = _equipPresets.find(presetType);
    return found == _equipPresets.end() ? nullptr : &found->second;
}

bool EquipSystem::IsLockedPreset(EquipSlotType presetType) const {
    const EquipPreset* preset = GetEquipPreset(presetType);
    return preset && preset->IsLocked;
}

float EquipSystem::GetPresetRemainRatio(EquipSlotType presetType) const {
    const EquipPreset* preset = GetEquipPreset(presetType);
    // An unknown preset and one without both times give the same -1, which can't be mistaken for a
    // ratio between 0 and 1.
    if (!preset || !preset->UnlockSince || !preset->UnlockUntil)
        return -1;
    const double length = *preset->UnlockUntil - *preset->UnlockSince;
    // Unlocked from 100 to 200, with the server at 175, 25 of 100 seconds remain: 0.25. The clamp
    // catches a clock outside the span, and a span of no length gives 0 instead of a division by
    // zero.
    return length > 0 ? static_cast<float>(std::clamp(GetPresetRemainTime(presetType) / length, 0.0, 1.0)) : 0;
}

// Goes below zero once the end has passed. Zero also stands for a preset without both times, so
// only GetPresetRemainRatio tells the two apart.
double EquipSystem::GetPresetRemainTime(EquipSlotType presetType) const {
    const EquipPreset* preset = GetEquipPreset(presetType);
    return preset && preset->UnlockSince && preset->UnlockUntil ? *preset->UnlockUntil - Times::ServerTime() : 0;
}

DurabilityState EquipSystem::GetDurabilityState(EquipSlotType presetType) const {
    // Starts from Good and takes the greatest value found, so the enum has to run from good to
    // bad. Items that report no durability don't count, and an unknown preset is Good.
    DurabilityState worst = DurabilityState::Good;
    if (const EquipPreset* preset = GetEquipPreset(presetType))
        for (const auto& [slot, id] : preset->SlotItems) {
            DurabilityState state;
            float refreshPeriod;
            const ItemPtr item = InventorySystem::Instance().FindItem(id);
            if (item && item->GetDurabilityState(state, refreshPeriod))
                worst = std::max(worst, state);
        }
    return worst;
}

std::string EquipSystem::GetCurrentTitleId() const {
    const EquipPreset* preset = GetEquipPreset(CurrentEquipPreset);
    return preset ? preset->TitleId : std::string();
}

// Slots are tried in the order given, and the first item found wins. Within a slot a lent item
// goes before an id, and an id that the inventory doesn't find lets the search go on to the next
// slot.
EquipSystem::ItemPtr EquipSystem::FindEquippedItem(EquipSlotType presetType,
                                                   std::initializer_list<std::string_view> slots) const {
    if (const EquipPreset* preset = GetEquipPreset(presetType))
        for (const std::string_view slot : slots) {
            if (const ItemPtr* lent = preset->Lent.Find(slot))
                return *lent;
            if (const std::string* id = preset->SlotItems.Find(slot))
                if (ItemPtr item = InventorySystem::Instance().FindItem(*id))
                    return item;
        }
    return nullptr;
}

EquipSystem::ItemPtr EquipSystem::GetWeapon(EquipSlotType presetType) const {
    // A weapon lies under "main" or "both" depending on its kind, so both names have to be tried.
    const ItemPtr weapon = FindEquippedItem(presetType, {"main", "both"});
    return weapon ? weapon : _barehands;
}

EquipSystem::ItemPtr EquipSystem::GetBody(EquipSlotType presetType) const {
    if (const ItemPtr body = FindEquippedItem(presetType, {"body", "hoody"}))
        return body;
    // With nothing worn, the body part from InitBarehands serves as armour. The result is null if
    // there is no such part, so callers must check it.
    const auto part = _bodyParts.find("body");
    return part == _bodyParts.end() ? nullptr : part->second;
}

bool EquipSystem::IsEquippedItem(const ItemData& item) const {
    // A costume is sought only in the Avatar preset, and anything else only in the current one.
    // What is worn in another preset therefore answers false.
    const EquipPreset* preset =
        GetEquipPreset(item.HasTag(AttrForAvatarEquip) ? EquipSlotType::Avatar : CurrentEquipPreset);
    return preset && std::ranges::any_of(preset->SlotItems, [&](const auto& slot) { return slot.second == item.Id; });
}

// --- What he asks for

void EquipSystem::EquipItem(const ItemPtr& item) {
    // A null item and one without a slot both end with an empty name, and nothing is asked.
    const std::string slot = item ? item->GetStringAttribute("slot") : std::string();
    if (!slot.empty())
        EquipItem(item->HasTag(AttrForAvatarEquip) ? EquipSlotType::Avatar : CurrentEquipPreset, slot,
                  item->IsEquipments ? nullptr : item);
}

// A null item means taking off what is in the slot. The reply callback runs only when the server
// answers, so a return before the request leaves it uncalled.
void EquipSystem::EquipItem(EquipSlotType presetType, std::string slot, const ItemPtr& item, OnReply onReply) {
    if (item) {
        // The item decides the real slot: a weapon for both hands that is put on "main" is sent as
        // "both".
        if (slot == "main" && IsFor(item, "both"))
            slot = "both";
        else if (slot == "body" && IsFor(item, "hoody"))
            slot = "hoody";
        // A hood covers the head, and a weapon for both hands leaves none free.
        if ((slot == "head" && IsFor(GetBody(presetType), "hoody")) ||
            (slot == "sub" && IsFor(GetWeapon(presetType), "both")))
            return UIManager::SystemMsg(T::_("장비를 착용할 수 없습니다"), 3);
    } else {
        const EquipPreset* preset = GetEquipPreset(presetType);
        if (!preset)
            return;
        // The window knows only "main" and "body". If the preset has no entry under that name, the
        // item must lie under the wider one, so taking off "main" is sent as "both".
        if (!preset->SlotItems.Contains(slot))
            slot = slot == "main" ? "both" : slot == "body" ? "hoody" : slot;
    }
    RequestEquipMsg(presetType, slot, item ? item->Id : std::string(), std::move(onReply));
    EquipRequested(slot, item != nullptr);
}

void EquipSystem::RequestEquipMsg(EquipSlotType presetType, const std::string& slot, const std::string& itemId,
                                  OnReply onReply) {
    if (presetType == EquipSlotType::Invalid)
        return;
    const bool isOff = itemId.empty();
    // Being static, this may hold on to no system; the handler takes over the callback and the
    // direction, as both are needed after the method has returned.
    Connections::Frontend()
        .Send(Messages::Equip{slot, presetType, itemId, isOff ? "unequip" : "equip"})
        .All([isOff, onReply = std::move(onReply)](const R7Network::Packet&) {
            SoundManager::PlayEvent(isOff ? UnequipSound : EquipSound);
            if (onReply)
                onReply();
        });
}

void EquipSystem::ChangePreset(EquipSlotType presetType, OnReply onReply) {
    Connections::Frontend()
        .Send(Messages::ChangeEquipSlotType{presetType})
        .On<Messages::OK>(*this,
                          [this, presetType](const Messages::OK&) {
                              // Changed only on OK, so a refusal leaves the old preset current.
                              // The contents of all presets are already held, so none has to be
                              // fetched.
                              CurrentEquipPreset = presetType;
                              InventorySystem::Instance().UpdateEquipments(CurrentEquipPreset);
                              SoundManager::PlayEvent(EquipSound);
                          })
        .All([onReply = std::move(onReply)](const R7Network::Packet&) {
            if (onReply)
                onReply();
        });
}

void EquipSystem::AttachAccessory(const std::string& id) {
    if (id.empty())
        Connections::Frontend().Send(Messages::ResetAccessory{});
    else
        Connections::Frontend().Send(Messages::AttachAccessory{id});
}

// --- What everybody has

void EquipSystem::InitBarehands(std::shared_ptr<const Yaml::PlayerEntityContainer> container) {
    const Yaml::PlayerEntity& player = container->player;
    // A static member: the size counts for every PlayerEntity, not just this one.
    Yaml::PlayerEntity::BoundRadius = player.bound_radius;

    const Yaml::Barehands& hands = player.bare_hands;
    PerformanceData weapon;
    weapon.id = "weapon";
    weapon.name = T::_("무기");
    weapon.icon = "tag_purpose_weapon";
    weapon.str_attrs = {{"attack_type", hands.attack_type},
                        {"accuracy_type", hands.accuracy_type},
                        {"weapon_framework", hands.weapon_framework}};
    weapon.num_attrs = {{"attack_cooltime", hands.attack_cooltime},
                        {"range", hands.range},
                        {"critical", hands.critical},
                        {"accuracy_ratio", hands.accuracy_ratio}};
    _barehands = std::make_shared<ItemData>();
    _barehands->Name = _barehands->PrototypeName = "bare_hands";
    _barehands->Icon = "weapon_bare_hands";
    _barehands->Tags = {TagData("bare_hands", 1, "bare_hands", "icon_empty")};
    _barehands->Performances = {std::move(weapon)};

    // Emptied first, so that a second call leaves no part behind that the new data lacks.
    _bodyParts.clear();
    for (const auto& [name, part] : player.body_parts) {
        PerformanceData armor;
        armor.id = "armor";
        armor.name = T::_("방어구");
        armor.icon = "tag_property_equippable";
        // Each kind becomes an attribute of its own: a kind "x" with ratio 0.5 is stored as
        // "defenses.x" = 0.5.
        for (const auto& [kind, ratio] : part.defense_ratio)
            armor.num_attrs[engine::Concat("defenses.", kind)] = ratio;
        armor.num_attrs["dodge_ratio"] = part.dodge_ratio;
        armor.num_attrs["max_hp"] = part.max_hp;
        auto item = std::make_shared<ItemData>();
        item->Name = name;
        item->Icon = "icon_question";
        item->Performances = {std::move(armor)};
        _bodyParts[name] = std::move(item);
    }
}
