#pragma once

#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "core/GameSystem.h"
#include "engine/events/Signal.h"
#include "engine/types/OrderedMap.h"
#include "items/ItemData.h"
#include "shared/Item.h"

namespace Messages {
struct Equipments;
}
namespace Yaml {
struct PlayerEntityContainer;
}

// The places of the character window.
enum class EquipPlace {
    Invalid = -1,
    Precious = 0,
    Head = 1,
    Main = 3,
    Body = 4,
    Sub = 5,
    Gloves = 6,
    Shoes = 7,
    Bag = 8
};
REFLECTED_ENUM(EquipPlace)

// What the player wears and wields: a costume that he always wears, and one of four equipments. He asks for changes;
// the server's next list shows what became of them.
class EquipSystem : public GameSystem<EquipSystem> {
public:
    using EquipSlotType = Shared::Item::EquipSlotType;
    using ItemData = Logic::Item::ItemData;
    using ItemPtr = Logic::Item::ItemPtr;
    using OnReply = std::function<void()>;  // whatever the server said

    static constexpr std::string_view AttrForAvatarEquip = "equipment_avatar";  // the tag of costumes

    struct EquipPreset {
        bool IsLocked = false;
        std::string TitleId;
        std::optional<double> UnlockSince;  // server time
        std::optional<double> UnlockUntil;
        engine::OrderedMap<std::string, std::string> SlotItems;  // ids by slot
        engine::OrderedMap<std::string, ItemPtr> Lent;           // what has no id, so that no bag knows it
    };

    engine::Signal<const std::string&, bool> EquipRequested;  // which slot, and whether something goes into it
    engine::Signal<> EquipmentsUpdated;
    engine::Signal<> AttachableAccessoriesChanged;

    EquipSlotType CurrentEquipPreset = EquipSlotType::Invalid;  // until the server has told

    static std::vector<EquipSlotType> EnumerateEquipPresetTypes(bool includeAvatar);
    const EquipPreset* GetEquipPreset(EquipSlotType presetType) const;  // null for none
    bool IsLockedPreset(EquipSlotType presetType) const;
    float GetPresetRemainRatio(EquipSlotType presetType) const;  // -1 for one that stays
    double GetPresetRemainTime(EquipSlotType presetType) const;
    Logic::Item::DurabilityState GetDurabilityState(EquipSlotType presetType) const;  // the worst of what is in it
    std::string GetCurrentTitleId() const;

    ItemPtr FindEquippedItem(EquipSlotType presetType, std::initializer_list<std::string_view> slots) const;
    ItemPtr GetWeapon(EquipSlotType presetType) const;  // or the bare hands
    ItemPtr GetCurrentWeapon() const { return GetWeapon(CurrentEquipPreset); }
    ItemPtr GetBody(EquipSlotType presetType) const;
    bool IsEquippedItem(const ItemData& item) const;
    const ItemPtr& Barehands() const { return _barehands; }
    const std::vector<std::string>& AttachableAccessories() const { return _attachableAccessories; }

    void EquipItem(const ItemPtr& item);  // puts it on, or takes it off
    void EquipItem(EquipSlotType presetType, std::string slot, const ItemPtr& item, OnReply onReply = {});
    static void RequestEquipMsg(EquipSlotType presetType, const std::string& slot, const std::string& itemId,
                                OnReply onReply);
    void ChangePreset(EquipSlotType presetType, OnReply onReply = {});
    static void AttachAccessory(const std::string& id);  // none for an empty id

    // Takes what all players have: their size, and how they fight with bare hands.
    void InitBarehands(std::shared_ptr<const Yaml::PlayerEntityContainer> container);

    void OnCreate() override;

private:
    void OnEquipments(const Messages::Equipments& message);
    void AskForAccessories();

    std::map<EquipSlotType, EquipPreset> _equipPresets;
    ItemPtr _barehands;
    std::map<std::string, ItemPtr, std::less<>> _bodyParts;
    std::vector<std::string> _attachableAccessories;
};
