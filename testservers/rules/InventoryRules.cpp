#include "testservers/rules/InventoryRules.h"

#include <algorithm>

#include "gamedata/InteractionVerbs.h"
#include "messages/entities/PlayerNotices.h"
#include "messages/entities/Water.h"
#include "messages/items/Accessory.h"
#include "messages/items/ItemLoss.h"
#include "messages/items/ItemTransfer.h"
#include "messages/items/ItemUse.h"
#include "messages/items/Warehouse.h"
#include "messages/items/WarehouseSections.h"
#include "messages/world/Timer.h"
#include "messages/world/Touch.h"
#include "net/ProtocolMessages.h"
#include "testservers/Buildings.h"
#include "testservers/GameServer.h"
#include "testservers/Society.h"

using R7Network::PacketHeader;

namespace TestServers {
namespace {

constexpr int ChestSize = 60, SectionSize = 50;
constexpr double SecondsFed = 60;
constexpr float SecondsToEat = 2, SecondsAtTheWater = 3;

bool HasTag(const Messages::Item& item, std::string_view tag) {
    return std::ranges::count(item.Tags, tag, &Messages::Tag::Id) > 0;
}

Messages::Error FullChest() {
    return {.Text = ServerText::MessageId("자리가 모자라 더 넣을 수 없습니다.")};
}

// Brings the named ones to the front.
void Reorder(Belongings::Items& items, const Belongings::Ids& order) {
    const auto placeOf = [&](const Messages::Item& item) { return std::ranges::find(order, item.Id) - order.begin(); };
    std::ranges::stable_sort(items, {}, placeOf);
}
}

InventoryRules::InventoryRules(GameServer& server) : _server(server) {
    AnswerChests();
    AnswerWarehouses();
    AnswerUse();
    AnswerClothes();
}

void InventoryRules::OnEnter(Session& session) {
    _server.Things().SendBag(session);
    session.Send(_server.Things().Of(session).Worn);
}

// Wells have some water ready; the camp's store has shelves.
void InventoryRules::OnTouch(Session&, const Messages::Touch& touch, Messages::Touched& touched) {
    constexpr int Well = 6031, Store = 6047, Ready = 3;
    if (touch.EntityType == Store)
        touched.Interactions.push_back(static_cast<int>(InteractionData::Interaction::UseWarehouse));
    if (touch.EntityType != Well)
        return;
    const auto [well, isNew] = _chests.try_emplace(touch.EntityId);
    for (int i = 0; isNew && i < Ready; ++i)
        well->second.push_back(_server.Things().Make("fresh_water"));
    touched.Dispenser = {touch.EntityId, well->second};
}

// --- Chests and the bags of pets

InventoryRules::Items& InventoryRules::ChestOf(const std::string& owner) {
    const auto [chest, isNew] = _chests.try_emplace(owner);
    if (isNew)
        for (const char* thing : {"log", "log", "plank", "plank", "iron_ore", "charcoal", "stew", "leather_vest"})
            chest->second.push_back(_server.Things().Make(thing));
    return chest->second;
}

bool InventoryRules::PutIn(Session& session, Items& chest, int capacity, const Belongings::Ids& ids) {
    if (Belongings::SizeOf(chest) + Belongings::SizeOf(_server.Things().Of(session).Bag, ids) > capacity)
        return false;
    const Items moved = _server.Things().Take(session, ids);
    chest.insert(chest.end(), moved.begin(), moved.end());
    return true;
}

void InventoryRules::TakeOut(Session& session, Items& chest, const Belongings::Ids& ids) {
    for (auto& [_, bench] : _server.Workbenches)
        std::erase_if(bench.Crafteds, [&](Messages::CraftedResult& crafted) {
            const Items taken = Belongings::Remove(crafted.Items, ids);
            if (!taken.empty())
                _server.Things().Give(session, taken);
            return crafted.Items.empty();
        });
    _server.Things().Give(session, Belongings::Remove(chest, ids));
}

void InventoryRules::AnswerChests() {
    const auto contentsOf = [this](const std::string& owner) {
        Messages::Inventory contents{.EntityId = owner};
        contents.InventoryItems = {owner, ChestOf(owner)};
        contents.InventoryInfos = {.EntityId = owner, .MaxSize = ChestSize};
        return contents;
    };
    const auto mayTake = [this](Session& session, const std::string& owner, std::uint32_t request) {
        const auto* chest = _server.Buildings->Find(owner);
        return !chest || _server.Buildings->Allows(session, *chest, Buildings::Rights::Take, request);
    };
    _server.On<Messages::GetInventory>(
        [=, this](Session& session, const Messages::GetInventory& request, const auto& header) {
            if (!request.Target)
                _server.Things().SendBag(session);
            else if (mayTake(session, request.Target->EntityId, header.Seq))
                session.Send(contentsOf(request.Target->EntityId));
        });
    _server.On<Messages::GetPetInventory>([=](Session& session, const Messages::GetPetInventory& request, const auto&) {
        session.Send(Messages::PetInventory{contentsOf(request.EntityId)});
    });
    const auto putIn = [=, this](Session& session, const std::string& owner, const Belongings::Ids& ids,
                                 const PacketHeader& header) {
        if (!PutIn(session, ChestOf(owner), ChestSize, ids))
            return session.Send(FullChest(), header.Seq);
        session.Send(Messages::OK{}, header.Seq);
        session.Send(contentsOf(owner));
    };
    const auto takeOut = [=, this](Session& session, const std::string& owner, const Belongings::Ids& ids,
                                   const PacketHeader& header) {
        if (!_server.Things().HasRoom(session, header.Seq, Belongings::SizeOf(ChestOf(owner), ids)))
            return;
        TakeOut(session, ChestOf(owner), ids);
        session.Send(Messages::OK{}, header.Seq);
        session.Send(contentsOf(owner));
    };
    _server.On<Messages::PutInItem>(
        [=, this](Session& session, const Messages::PutInItem& request, const auto& header) {
            if (_server.OfferThings(session, request.EntityId, request.ItemIds))
                return session.Send(Messages::OK{}, header.Seq);
            putIn(session, request.EntityId, request.ItemIds, header);
        });
    _server.On<Messages::TakeOutItem>([=, this](Session& session, const Messages::TakeOutItem& request,
                                                const auto& header) {
        if (!mayTake(session, request.EntityId, header.Seq) || !_server.Things().HasRoom(session, header.Seq))
            return;
        if (_server.FetchThings(session, request.EntityId, request.ItemIds))
            return session.Send(Messages::OK{}, header.Seq);
        Buildings::Building* chest = _server.Buildings->Find(request.EntityId);
        if (!chest || _server.Buildings->Ration(session, *chest, static_cast<int>(request.ItemIds.size()), header.Seq))
            takeOut(session, request.EntityId, request.ItemIds, header);
    });
    _server.On<Messages::PutInItemsIntoPet>(
        [=](Session& session, const Messages::PutInItemsIntoPet& request, const auto& header) {
            putIn(session, request.PetId, request.ItemIds, header);
        });
    _server.On<Messages::TakeOutItemsFromPet>(
        [=](Session& session, const Messages::TakeOutItemsFromPet& request, const auto& header) {
            takeOut(session, request.PetId, request.ItemIds, header);
        });
    _server.On<Messages::DumpItems>([this](Session& session, const Messages::DumpItems& request, const auto& header) {
        if (request.SourceProp && request.SectionName) {
            if (Items* section = SectionOf(WarehouseOf(request.SourceProp->EntityId), *request.SectionName))
                Belongings::Remove(*section, request.ItemIds);
        } else if (request.SourceProp || request.SourcePetEntityId) {
            const std::string owner = request.SourceProp ? request.SourceProp->EntityId : *request.SourcePetEntityId;
            Belongings::Remove(ChestOf(owner), request.ItemIds);
            session.Send(Messages::InventoryUpdated{.EntityId = owner, .RemovedItemIds = request.ItemIds});
        } else {
            _server.Things().Take(session, request.ItemIds);
        }
        session.Send(Messages::OK{}, header.Seq);
    });
    _server.On<Messages::InventoryOrder>([this](Session& session, const Messages::InventoryOrder& request,
                                                const auto&) {
        Reorder(request.TargetArtifact ? ChestOf(request.TargetArtifact->EntityId) : _server.Things().Of(session).Bag,
                request.ItemOrder);
    });
}

// --- Warehouses

InventoryRules::Sections& InventoryRules::WarehouseOf(const std::string& owner) {
    const auto [warehouse, isNew] = _warehouses.try_emplace(owner);
    if (isNew) {
        warehouse->second = {{"재료", {}}, {"먹을 것", {}}};
        for (const char* thing : {"stone", "clay", "brick", "iron"})
            warehouse->second[0].second.push_back(_server.Things().Make(thing));
    }
    return warehouse->second;
}

InventoryRules::Items* InventoryRules::SectionOf(Sections& sections, const std::string& name) {
    const auto found = std::ranges::find(sections, name, &Sections::value_type::first);
    return found == sections.end() ? nullptr : &found->second;
}

void InventoryRules::AnswerWarehouses() {
    const auto tellSection = [this](Session& session, const std::string& owner, const std::string& name,
                                    const Items& changed, const Belongings::Ids& removed) {
        const Items* section = SectionOf(WarehouseOf(owner), name);
        session.Send(Messages::WarehouseUpdated{.EntityId = owner,
                                                .Items = changed,
                                                .RemovedItemIds = removed,
                                                .SectionName = name,
                                                .UsedSize = section ? Belongings::SizeOf(*section) : 0,
                                                .MaxSize = SectionSize});
    };
    const auto tellAll = [this](Session& session, const std::string& owner) {
        Messages::Warehouse warehouse{.EntityId = owner};
        for (const auto& [name, items] : WarehouseOf(owner))
            warehouse.SectionInfos.push_back({name, Belongings::SizeOf(items), SectionSize});
        session.Send(warehouse);
    };
    _server.On<Messages::GetWarehouse>([=](Session& session, const Messages::GetWarehouse& request, const auto&) {
        tellAll(session, request.EntityId);
    });
    _server.On<Messages::GetSectionItems>(
        [this](Session& session, const Messages::GetSectionItems& request, const auto& header) {
            const Items* section = SectionOf(WarehouseOf(request.EntityId), request.SectionName);
            if (section)
                session.Send(Messages::SectionItems{*section, {}}, header.Seq);
            else
                session.Send(Messages::Failed{}, header.Seq);
        });
    _server.On<Messages::AddItemsToWarehouse>(
        [=, this](Session& session, const Messages::AddItemsToWarehouse& request, const auto& header) {
            Items* section = SectionOf(WarehouseOf(request.EntityId), request.SectionName);
            if (!section)
                return session.Send(Messages::Failed{}, header.Seq);
            if (!PutIn(session, *section, SectionSize, request.ItemIds))
                return session.Send(FullChest(), header.Seq);
            session.Send(Messages::OK{}, header.Seq);
            tellSection(session, request.EntityId, request.SectionName, *section, {});
        });
    _server.On<Messages::PopItemsFromWarehouse>(
        [=, this](Session& session, const Messages::PopItemsFromWarehouse& request, const auto& header) {
            Items* section = SectionOf(WarehouseOf(request.EntityId), request.SectionName);
            if (!section)
                return session.Send(Messages::Failed{}, header.Seq);
            if (!_server.Things().HasRoom(session, header.Seq, Belongings::SizeOf(*section, request.ItemIds)))
                return;
            TakeOut(session, *section, request.ItemIds);
            session.Send(Messages::OK{}, header.Seq);
            tellSection(session, request.EntityId, request.SectionName, {}, request.ItemIds);
        });
    _server.On<Messages::MoveItemsInWarehouse>(
        [=, this](Session& session, const Messages::MoveItemsInWarehouse& request, const auto& header) {
            Sections& sections = WarehouseOf(request.EntityId);
            Items *from = SectionOf(sections, request.SourceSectionName),
                  *to = SectionOf(sections, request.TargetSectionName);
            if (!from || !to)
                return session.Send(Messages::Failed{}, header.Seq);
            const Items moved = Belongings::Remove(*from, request.ItemIds);
            to->insert(to->end(), moved.begin(), moved.end());
            session.Send(Messages::OK{}, header.Seq);
            tellSection(session, request.EntityId, request.SourceSectionName, {}, request.ItemIds);
            tellSection(session, request.EntityId, request.TargetSectionName, moved, {});
        });
    _server.On<Messages::MakeSection>([this](Session& session, const Messages::MakeSection& request, const auto&) {
        WarehouseOf(request.EntityId).emplace_back(request.SectionName, Items());
        session.Send(
            Messages::SectionUpdated{.EntityId = request.EntityId,
                                     .Tile = request.Tile,
                                     .Added = Messages::InventorySectionInfos{request.SectionName, 0, SectionSize}});
    });
    _server.On<Messages::RemoveSection>([this](Session& session, const Messages::RemoveSection& request, const auto&) {
        std::erase_if(WarehouseOf(request.EntityId), [&](const auto& section) {
            return section.first == request.SectionName && section.second.empty();
        });
        session.Send(Messages::SectionUpdated{
            .EntityId = request.EntityId, .Tile = request.Tile, .Removed = request.SectionName});
    });
    _server.On<Messages::SetSectionOrder>(
        [=, this](Session& session, const Messages::SetSectionOrder& request, const auto&) {
            std::ranges::stable_sort(WarehouseOf(request.EntityId), {}, [&](const auto& section) {
                return std::ranges::find(request.SectionOrder, section.first) - request.SectionOrder.begin();
            });
            tellAll(session, request.EntityId);
        });
    _server.On<Messages::SetSectionItemOrder>(
        [this](Session&, const Messages::SetSectionItemOrder& request, const auto&) {
            if (Items* section = SectionOf(WarehouseOf(request.EntityId), request.SectionName))
                Reorder(*section, request.ItemOrder);
        });
    _server.On<Messages::RenameWarehouseSection>(
        [=, this](Session& session, const Messages::RenameWarehouseSection& request, const auto&) {
            for (auto& [name, items] : WarehouseOf(request.EntityId))
                if (name == request.SectionName)
                    name = request.NewName;
            tellAll(session, request.EntityId);
        });
}

// --- Locking and using

void InventoryRules::AnswerUse() {
    _server.On<Messages::LockOrUnlockItems>(
        [this](Session& session, const Messages::LockOrUnlockItems& request, const auto& header) {
            auto& locked = _server.Things().Of(session).Locked;
            for (const std::string& id : request.ItemIds)
                if (request.Lock)
                    locked.insert(id);
                else
                    locked.erase(id);
            session.Send(Messages::OK{}, header.Seq);
            _server.Things().SendInfos(session);
        });
    _server.On<Messages::UseItem>([this](Session& session, const Messages::UseItem& request, const auto& header) {
        const auto& bag = _server.Things().Of(session).Bag;
        const auto item = std::ranges::find(bag, request.ItemId, &Messages::Item::Id);
        if (item != bag.end() && _server.UseThing(session, *item)) {
            session.Send(Messages::OK{}, header.Seq);
            return static_cast<void>(_server.Things().Take(session, {request.ItemId}));
        }
        if (item == bag.end() || !(HasTag(*item, "eatable") || HasTag(*item, "drinkable")))
            return session.Send(Messages::Failed{}, header.Seq);
        const bool isFood = HasTag(*item, "eatable");
        double& fedUntil = _fedUntil[session.PlayerId];
        if (!request.Accept && fedUntil > _server.Now() && isFood) {
            session.Send(Messages::Failed{}, header.Seq);
            return session.Send(Messages::AskEatFoodOverrideStatusEffect{request.ItemId});
        }
        if (isFood)
            fedUntil = _server.Now() + SecondsFed;
        session.Send(Messages::StartTimer{.EntityId = session.PlayerId, .Subject = "eat", .Time = SecondsToEat},
                     header.Seq);
        const char* thanks = isFood ? "잘 먹었습니다!" : "잘 마셨습니다!";
        session.Send(Messages::ItemUsed{"Barehand_Eat", SecondsToEat, ServerText::MessageId(thanks)});
        _server.Things().Take(session, {request.ItemId});
        if (isFood)
            _server.Did(session, "eat");
    });
    const auto takeTime = [](Session& session, const PacketHeader& header) {
        session.Send(Messages::Timer{SecondsAtTheWater}, header.Seq);
    };
    _server.On<Messages::DrinkWater>(
        [=](Session& session, const Messages::DrinkWater&, const auto& header) { takeTime(session, header); });
    _server.On<Messages::WashBody>([=, this](Session& session, const Messages::WashBody&, const auto& header) {
        takeTime(session, header);
        _server.Did(session, "wash");
    });
    _server.On<Messages::DrawWater>([=, this](Session& session, const Messages::DrawWater&, const auto& header) {
        takeTime(session, header);
        _server.Things().Give(session, {_server.Things().Make("fresh_water")});
    });
}

// --- Clothes and weapons

void InventoryRules::Equip(Session& session, const Messages::Equip& request) {
    Belongings::Player& player = _server.Things().Of(session);
    auto& worn = player.Worn.Presets[request.SlotType].ItemSlots;
    const auto clear = [&](std::initializer_list<const char*> slots) {
        for (const char* slot : slots)
            worn.Remove(slot);
    };
    worn.Remove(request.SlotName);
    const auto item = std::ranges::find(player.Bag, request.ItemId, &Messages::Item::Id);
    if (item == player.Bag.end())
        return;
    if (request.SlotName == "both")
        clear({"main", "sub"});
    else if (request.SlotName == "main" || request.SlotName == "sub")
        clear({"both"});
    else if (request.SlotName == "hoody")
        clear({"body", "head"});
    else if (request.SlotName == "body")
        clear({"hoody"});
    worn[request.SlotName] = *item;
}

void InventoryRules::TellClothes(Session& session) {
    session.Send(_server.Things().Of(session).Worn);
    Messages::PlayerDisplay& look = _server.Looks.at(session.PlayerId)->Display;
    Messages::PlayerDisplay dressed = _server.LookOf(session.PlayerId);
    dressed.BoardingOn = look.BoardingOn;
    dressed.BoardingTime = look.BoardingTime;
    dressed.VehicleEntityId = look.VehicleEntityId;
    look = std::move(dressed);
    _server.Society->Players.at(session.PlayerId).Player.Display = look;
    _server.TellIsland(session, look);
}

// "wear hunting_bow": a new one. "wear nothing": with bare hands. "lose axe": all that are any good as one.
bool InventoryRules::OnCheat(Session& session, const std::vector<std::string>& words, std::uint32_t request) {
    if (words.size() == 2 && words[0] == "lose") {
        Belongings::Ids lost;
        for (const Messages::Item& item : _server.Things().Of(session).Bag)
            if (HasTag(item, words[1]))
                lost.push_back(item.Id);
        _server.Things().Take(session, lost);
        session.Send(Messages::Info{.Text = {words[1]}}, request);
        return true;
    }
    if (words.size() != 2 || words[0] != "wear")
        return false;
    Messages::Equip change{.SlotType = _server.Things().Of(session).Worn.CurrentType};
    if (words[1] == "nothing") {
        for (const char* hand : {"main", "sub", "both"}) {
            change.SlotName = hand;
            Equip(session, change);
        }
    } else {
        const Messages::Item item = _server.Things().Make(words[1]);
        _server.Things().Give(session, {item});
        change.ItemId = item.Id;
        if (HasTag(item, "equipment_avatar"))
            change.SlotType = Shared::Item::EquipSlotType::Avatar;
        for (const Messages::Performance& performance : item.Performance)
            change.SlotName = performance.Strs.Get("slot");
        Equip(session, change);
    }
    TellClothes(session);
    session.Send(Messages::Info{.Text = {words[1]}}, request);
    return true;
}

void InventoryRules::AnswerClothes() {
    _server.Things().ClothesChanged = [this](Session& session) { TellClothes(session); };
    _server.On<Messages::Equip>([this](Session& session, const Messages::Equip& request, const auto& header) {
        Equip(session, request);
        session.Send(Messages::OK{}, header.Seq);
        TellClothes(session);
    });
    _server.On<Messages::GetEquipments>([this](Session& session, const Messages::GetEquipments&, const auto&) {
        session.Send(_server.Things().Of(session).Worn);
    });
    _server.On<Messages::ChangeEquipSlotType>(
        [this](Session& session, const Messages::ChangeEquipSlotType& request, const auto& header) {
            auto& worn = _server.Things().Of(session).Worn;
            if (worn.Presets[request.SlotType].IsLocked)
                return session.Send(Messages::Failed{}, header.Seq);
            worn.CurrentType = request.SlotType;
            session.Send(Messages::OK{}, header.Seq);
            TellClothes(session);
        });
    _server.On<Messages::GetAttachableAccessories>(
        [](Session& session, const Messages::GetAttachableAccessories&, const auto&) {
            session.Send(Messages::AttachableAccessories{{"kite", "lantern"}});
        });
    const auto wear = [this](Session& session, const std::string& accessory) {
        Messages::PlayerDisplay& look = _server.Looks.at(session.PlayerId)->Display;
        look.Accessory = accessory;
        _server.TellIsland(session, look);
    };
    _server.On<Messages::AttachAccessory>([wear](Session& session, const Messages::AttachAccessory& request,
                                                 const auto&) { wear(session, request.AccessoryId); });
    _server.On<Messages::ResetAccessory>(
        [wear](Session& session, const Messages::ResetAccessory&, const auto&) { wear(session, {}); });
}
}
