// What the player does with the items that he has chosen.
#include <algorithm>
#include <map>
#include <numeric>

#include "buildings/Artifact.h"
#include "buildings/ArtifactManager.h"
#include "buildings/Blueprint.h"
#include "buildings/BuildGridGroup.h"
#include "buildings/BuildLocator.h"
#include "buildings/BuildSystem.h"
#include "crafting/RecipeSystem.h"
#include "crafting/repair/RepairGroup.h"
#include "entities/ObjectManager.h"
#include "gamedata/Animals.h"
#include "items/EquipSystem.h"
#include "items/InventoryContainer.h"
#include "items/InventoryMenuBar.h"
#include "items/InventorySystem.h"
#include "items/ItemUtil.h"
#include "items/LockQuestion.h"
#include "items/WarehouseTabs.h"
#include "market/shop/UIModelViewer.h"
#include "messages/buildings/Capsule.h"
#include "messages/entities/Taming.h"
#include "messages/items/Item.h"
#include "pets/PetGroup.h"
#include "player/CharacterBehavior.h"
#include "sound/SoundManager.h"
#include "text/T.h"
#include "ui/PlayerText.h"
#include "ui/UIBase.h"
#include "ui/UIManager.h"
#include "ui/UIUtility.h"
#include "uikit/MessageBox.h"
#include "uikit/PopupGroup.h"

using L10N::T;
using Logic::Item::ItemData;
using Logic::Item::SafeLevel;
using Logic::Item::UseType;
using Logic::Item::Util;
using InventoryMode = Logic::Item::Inventory::InventoryMode;
using InventoryState = Logic::Item::Inventory::InventoryState;
using InventoryType = Logic::Item::Inventory::InventoryType;

namespace {

constexpr float WornOut = 0.2f;  // less of its durability is worth repairing

// Both putting away and dropping filter by this, so locked and worn items stay where they are.
bool IsMovable(const ItemData& item) {
    return !item.Locked() && !item.IsEquipments;
}
}

// What every selected item offers.
std::vector<UseType> InventoryContainer::GetUsableActions() const {
    // Counts for each action how many of the selected items allow it, and offers those that reach
    // the size of the selection. With 3 items of which 2 can be eaten and 3 placed, Place stays
    // and Eat goes. The test is for equality, so one item must not count twice for the same
    // action. An empty selection offers nothing.
    const ItemDataList& selected = _itemList->SelectedList();
    const bool isOwn = GetCurrentInventory() == _player;
    std::map<UseType, std::size_t> counts;
    for (const auto& item : selected) {
        // Moving depends only on a second inventory being there, not on the mode. The inventory
        // now shown decides the direction: from the player's own it is PutIn, from the other
        // TakeOut.
        if (HasOther())
            ++counts[isOwn ? UseType::PutIn : UseType::TakeOut];
        if (_inventoryMode == InventoryMode::Dead)
            ++counts[UseType::Resurrection_Rewards];
        // Using, wearing, placing and repairing are for the player's own bag in normal mode; the
        // two actions above are counted before this check because they also apply elsewhere.
        if (_inventoryMode != InventoryMode::Normal || !isOwn)
            continue;
        for (const auto& [tag, use] : Inventory::ItemUseTable)
            if (item->HasTag(tag))
                ++counts[use];
        // A worn item can be taken off whatever its state, but one with no durability left cannot
        // be put on.
        if (item->HasAttribute("slot")) {
            if (item->IsEquipments)
                ++counts[UseType::UnEquip];
            else if (item->DurabilityRatio() > 0)
                ++counts[UseType::Equip];
        }
        if (item->Capsule)
            ++counts[UseType::Place];
        // A ratio of 0.15 offers the repair, 0.5 does not.
        if (item->RepairRequirement && item->DurabilityRatio() < WornOut)
            ++counts[UseType::Repair];
    }
    std::vector<UseType> usable;
    // The map is sorted by its key, so the actions come out in the order of the UseType values,
    // not in that of the selection.
    for (const auto& [use, count] : counts)
        if (count == selected.size())
            usable.push_back(use);
    return usable;
}

std::string InventoryContainer::UseTypeToString(UseType type) const {
    const bool isMove = type == UseType::TakeOut || type == UseType::PutIn;
    // A warehouse has one word for both directions, because taking out may also mean moving to
    // another of its sections. This must come before the general names below.
    if (isMove && _other && _other->Type == InventoryType::Warehouse)
        return std::string(T::_("옮기기"));
    // Only PutIn names its target. Where no name is found, the general name of the action follows.
    if (const std::string target = TargetInventoryName(); type == UseType::PutIn && !target.empty())
        return T::_("{0:으로} 옮기기", target);
    return T::GetName(type);
}

// Gives the name of the pet or building behind the other inventory. The result is empty for other
// types, without another inventory, or when the manager or the object cannot be found;
// UseTypeToString relies on that to fall back.
std::string InventoryContainer::TargetInventoryName() const {
    if (_other && _other->Type == InventoryType::Pet) {
        const CharacterBehavior* pet =
            ObjectManager::Exist() ? ObjectManager::Instance()->FindCharacter(_other->OwnerId) : nullptr;
        return pet ? pet->GetName() : std::string();
    }
    const Artifact* building = _other && _other->Type == InventoryType::Artifact && ArtifactManager::Exist()
                                   ? ArtifactManager::Instance()->Find(_other->OwnerId)
                                   : nullptr;
    return building ? building->GetName() : std::string();
}

// The list must not be empty, since its first item is taken before the switch.
// Resurrection_Rewards, TakeOut and PutIn work on the whole list, the other actions on that first
// item at most. Where a lock question comes first, the action sits in its callback, which holds
// its own copy of the item pointer.
void InventoryContainer::ItemAction(UseType type, const ItemDataList& items) {
    const ItemPtr item = items.front();
    switch (type) {
        case UseType::Repair:
            if (auto* repair = UIManager::FindScript<RepairGroup>())
                repair->Open(item);
            return;
        case UseType::Eat:
        case UseType::Drink:
        case UseType::Ticket:
            return LockQuestion::ShowLockConfirm(*item, [item] {
                InventorySystem::Instance().UseItem(item);
                UIBase::CloseAllUI();
            });
        case UseType::Taming:
            return LockQuestion::ShowLockConfirm(*item, [this, item] { DoTaming(item); });
        // Both directions make the same call; EquipItem is not told which one was chosen.
        case UseType::Equip:
        case UseType::UnEquip:
            return EquipSystem::Instance().EquipItem(item);
        case UseType::Place:
            return LockQuestion::ShowLockConfirm(*item, [this, item] { PlaceBuilding(item); });
        case UseType::Resurrection_Rewards:
            // The callback gets ids rather than items, and these are what is sent as the reward.
            return LockQuestion::ShowLockConfirm(items, [](const std::vector<std::string>& ids) {
                InventorySystem::SetResurrectionReward(ids);
                UIBase::CloseAllUI();
            });
        case UseType::Play:
            UIUtility::OpenUri("", "ui://Music");
            return;
        case UseType::TakeOut:
            return DoTakeOut(items);
        case UseType::PutIn:
            return PutIn(items);
        default:
            break;
    }
}

// The player looks for a place for the building that the item holds.
void InventoryContainer::PlaceBuilding(const ItemPtr& item) {
    // Without a capsule there is no blueprint to look up, and then the search for a place does not
    // open.
    const auto blueprint = item->Capsule ? RecipeSystem::Instance().GetBlueprint(item->Capsule->BlueprintId) : nullptr;
    auto* places = UIManager::FindScript<BuildGridGroup>();
    if (!blueprint || !places)
        return;
    // Id and icon are copied, while tile, rotation and centre are read from the BuildLocator when
    // the callback runs, so they are those of the place finally chosen and not of the moment the
    // search began.
    places->Open(blueprint, blueprint->Size, [id = item->Id, icon = blueprint->Icon] {
        const BuildLocator& locator = *BuildLocator::Instance();
        BuildSystem::Instance().PlaceCapsulatedArtifact(id, icon, locator.WorldTilePos(), locator.PlacedRotation(),
                                                        locator.Center());
    });
}

// --- Between the bag and the other inventory

void InventoryContainer::DoTakeOut(const ItemDataList& items) {
    if (!_other)
        return;
    // Buildings and pets are asked at once. A warehouse first needs a destination, so owner, tile,
    // category and ids are copied into the callback, and a later change of _other or of the
    // category does not alter the request. The current category is excluded, as the items already
    // lie there.
    const auto ids = Util::ItemsToIds(items);
    if (_other->Type == InventoryType::Artifact)
        InventorySystem::TakeOutItems(_other->OwnerId, _other->OwnerPosition, ids);
    else if (_other->Type == InventoryType::Pet)
        InventorySystem::TakeOutItemsFromPet(_other->OwnerId, ids);
    else if (_other->Type == InventoryType::Warehouse)
        ChooseSection(true, items, {GetCurrentCategory()},
                      [owner = _other->OwnerId, tile = _other->OwnerPosition, from = GetCurrentCategory(),
                       ids](const std::string* section) {
                          // Null stands for the bag, which the true passed as hasBag puts on
                          // offer. A name is another section, and the items then stay in the
                          // warehouse.
                          if (section)
                              InventorySystem::MoveToItemsFromWarehouse(owner, tile, from, *section, ids);
                          else
                              InventorySystem::TakeOutItemsFromWarehouse(owner, tile, from, ids);
                      });
}

void InventoryContainer::PutIn(const ItemDataList& items) {
    if (!_other)
        return;
    // Filtering comes before the check for protected items, so the question is asked only if one
    // of them would really move. The size of the whole selection goes along, so that
    // DisplayPutInMessage can tell whether something was left out.
    const ItemDataList movable = Util::Filtering(items, IsMovable);
    if (!Util::Exist(movable, [](const ItemData& item) { return item.SafeLevel == SafeLevel::Protected; }))
        return DoPutIn(movable, items.size());
    UIManager::MessageBox()->Show(T::_("<em>임무</em> 수행에 필요한 아이템이 포함되어 있습니다. 이동하시겠습니까?"),
                                  [this, movable, count = items.size()](bool isOk) {
                                      if (isOk)
                                          DoPutIn(movable, count);
                                  });
}

void InventoryContainer::DoPutIn(const ItemDataList& movableItems, std::size_t totalCount) {
    // Checked again, because PutIn may have waited for an answer and the other inventory may be
    // gone since.
    if (!_other)
        return;
    const auto ids = Util::ItemsToIds(movableItems);
    // If nothing can be moved, there is no section to choose; a warehouse then gets no request,
    // just the message further down.
    if (_other->Type == InventoryType::Warehouse && !movableItems.empty())
        return ChooseSection(false, movableItems, {},
                             [owner = _other->OwnerId, tile = _other->OwnerPosition, movableItems, totalCount,
                              ids](const std::string* section) {
                                 DisplayPutInMessage(movableItems, totalCount);
                                 // The bag was not on offer this time, so null names no
                                 // destination and nothing is sent.
                                 if (section)
                                     InventorySystem::PutInItemsIntoWarehouse(owner, tile, *section, ids);
                             });
    DisplayPutInMessage(movableItems, totalCount);
    if (_other->Type == InventoryType::Artifact)
        InventorySystem::PutInItems(_other->OwnerId, _other->OwnerPosition, ids);
    else if (_other->Type == InventoryType::Pet)
        InventorySystem::PutInItemsIntoPet(_other->OwnerId, ids);
}

void InventoryContainer::ChooseSection(bool hasBag, const ItemDataList& items, std::vector<std::string> except,
                                       std::function<void(const std::string* section)> onSelect) const {
    auto* selector = UIManager::Popup()->Tooltip<WarehouseTabSelector>();
    // Without the selector onSelect is never called, and so nothing moves.
    if (!selector)
        return;
    // The selector is given the sizes added up: items of size 2, 2 and 3 arrive as 7.
    int size = 0;
    for (const ItemPtr& item : items)
        size += item->Size;
    selector->Set(*_other, hasBag, std::move(onSelect), size, std::move(except));
    selector->Show();
}

void InventoryContainer::DisplayPutInMessage(const ItemDataList& movableItems, std::size_t originalItemsCount) {
    const Inventory& other = InventorySystem::Instance().TrackingInventory();
    // Stays silent if the tracked inventory is invalid, if nothing was selected, or if
    // CheckEnableUseType refuses PutIn for these items.
    if (other.State == InventoryState::Invalid || originalItemsCount == 0 ||
        !Inventory::CheckEnableUseType(movableItems, UseType::PutIn))
        return;
    // Of 5 selected items, 0 movable ones bring the message that worn or locked items cannot be
    // moved, 3 the one that the rest moved without them, and 5 no message.
    if (movableItems.empty())
        UIManager::SystemMsg(T::_("<em>착용</em> 중이거나 <em>잠긴</em> 물품은 이동할 수 없습니다."), 3);
    else if (movableItems.size() < originalItemsCount)
        UIManager::SystemMsg(T::_("<em>착용</em> 중이거나 <em>잠긴</em> 물품을 제외하고 이동하였습니다."), 3);
}

// --- With what is in the bag

void InventoryContainer::DoTaming(const ItemPtr& reinItem) {
    if (!reinItem->Reins)
        return;
    const std::string name = PlayerText(reinItem->Reins->PetName);
    MessageBox& question = *UIManager::MessageBox();
    // The animal is put into the box's own model viewer, which then becomes its top widget, before
    // Show brings up the question.
    question.ModelViewer()->Object().GetInChildren<UIModelViewer>(true)->SetPlainModel(
        Yaml::AnimalYaml::GetTemplatePath(reinItem->Reins->VehicleEntityType), {35, 180, 0}, -40, 0, {},
        UIModelViewer::DefaultAnimalPlay(false, false));
    question.SetCustomWidget(*question.ModelViewer(), MessageBox::Position::Top);
    question.Show(
        T::_("<em>{0}</em>{0:-을} 길들이시겠습니까?", name),
        T::_("[icon=icon_make_alert] 한 번 길들인 동물은 판매하거나 다른 사람에게 양도할 수 없습니다."),
        [reinItem, name](bool isOk) {
            // Taming cannot be undone by trade, as the box warns, so the item is used only after a
            // yes. The message and the pet window wait in the callback given to UseItem.
            if (isOk)
                InventorySystem::Instance().UseItem(reinItem, false, [name, id = reinItem->Id] {
                    UIManager::SystemMsg(T::_("{0:와} 친구가 되었습니다!", name), 3);
                    if (auto* pets = UIManager::FindScript<PetGroup>()) {
                        // Closing comes first; in the other order the pet window would be closed
                        // along with the rest.
                        UIBase::CloseAllUI();
                        pets->Open(id);
                    }
                });
        },
        T::_("네"), T::_("아니오"));
}

// Asks before the selected items are dropped. Worn and locked ones are sorted out first; if none
// remain, a message gives the reason and no question follows.
void InventoryContainer::AskDropSelectItem() {
    const ItemDataList& selected = _itemList->SelectedList();
    Inventory* shown = GetCurrentInventory();
    if (selected.empty() || !shown)
        return;
    const ItemDataList droppable = Util::Filtering(selected, IsMovable);
    if (droppable.empty()) {
        // Worn is tested before locked in the message below, so items that are all both count as
        // worn. One worn and one locked item fit neither test and get the message that names both
        // reasons.
        const bool areWorn = std::ranges::all_of(
            selected, &ItemData::IsEquipments, [](auto& i) -> auto& { return *i; });
        const bool areLocked = std::ranges::all_of(selected, [](const ItemPtr& item) { return item->Locked(); });
        return UIManager::SystemMsg(areWorn     ? T::_("<em>착용</em> 중인 아이템은 버릴 수 없습니다.")
                                    : areLocked ? T::_("<em>잠긴</em> 아이템은 버릴 수 없습니다.")
                                                : T::_("<em>착용</em> 중이거나 <em>잠긴</em> 물품은 버릴 수 없습니다."),
                                    3);
    }
    // One tradable item is enough for the milder warning that dropped items vanish in time. Only
    // if none can be traded does the text say that they cannot be picked up again.
    std::string more(Util::Exist(droppable, [](const ItemData& item) { return item.Tradable(); })
                         ? T::_("[icon=icon_make_alert] 버린 아이템은 시간이 지나면 사라집니다.")
                         : T::_("[icon=icon_make_alert] 거래할 수 없는 아이템은 버리면 다시 주울 수 없습니다."));
    // The next two warnings are added independently, so both can follow the first.
    if (droppable.size() < selected.size())
        more += T::_("\n[icon=icon_make_alert] <em>착용</em> 중이거나 잠긴 물품은 제외됩니다.");
    if (Util::Exist(droppable, [](const ItemData& item) { return item.SafeLevel == SafeLevel::Protected; }))
        more += T::_("\n<alert>[icon=icon_make_alert] 임무 수행에 필요한 아이템이 포함되어 있습니다.</alert>");
    // The callback holds copies of the inventory and the ids. The drop thus concerns what was
    // selected when the question came up, even if the player's selection has changed since.
    UIManager::MessageBox()->Show(T::_("아이템을 버리시겠습니까?"), more,
                                  [inventory = *shown, ids = Util::ItemsToIds(droppable)](bool isOk) {
                                      if (!isOk)
                                          return;
                                      InventorySystem::DropItems(inventory, ids);
                                      SoundManager::PlayEvent("ui_item_dump");
                                  });
}

void InventoryContainer::OnLockItem() {
    if (_itemList->SelectedList().empty())
        return;
    // The whole selection gets one new state, the opposite of what GetSelectedItemsLockState
    // reports, so a mixed selection ends up uniform.
    const bool isLocked = !GetSelectedItemsLockState();
    InventorySystem::LockItem(isLocked, Util::ItemsToIds(_itemList->SelectedList()));
    // The button follows the state asked for; no result of LockItem is awaited here.
    _menuBar->SetLockButtonSelection(isLocked);
}
