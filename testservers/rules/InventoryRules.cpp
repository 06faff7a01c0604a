/*
 * Lets players move things between their bag, chests, pets and workbenches, eat and use them, and
 * dress. Handlers registered by the constructor check rights, then pass a Store to PutIn(),
 * TakeOut() or Dump(), which serve buildings and pets alike. These check what limits the move,
 * change the contents, answer the request and tell those who should see it. Bags and worn clothes
 * belong to _server.Things(); kept here are the times of meals and wells. Equip() changes clothes
 * without a word, so TellClothes() has to follow it.
 */
#include "testservers/rules/InventoryRules.h"

#include <algorithm>

#include "messages/entities/PlayerNotices.h"
#include "messages/entities/Water.h"
#include "messages/items/Accessory.h"
#include "messages/items/ItemLoss.h"
#include "messages/items/ItemTransfer.h"
#include "messages/items/ItemUse.h"
#include "messages/world/Timer.h"
#include "messages/world/Touch.h"
#include "net/ProtocolMessages.h"
#include "testservers/Buildings.h"
#include "testservers/GameServer.h"
#include "testservers/Society.h"
#include "testservers/rules/EstateRules.h"
#include "testservers/rules/Refusals.h"
#include "testservers/rules/WarehouseRules.h"

using R7Network::PacketHeader;

namespace TestServers {
namespace {

constexpr int ChestSize = 60;
// A meal and the refilling of a well are independent of each other, though both take 60 seconds
// here.
constexpr double SecondsFed = 60, SecondsToFill = 60;
constexpr float SecondsToEat = 2, SecondsAtTheWater = 3;

bool HasTag(const Messages::Item& item, std::string_view tag) {
    return std::ranges::count(item.Tags, tag, &Messages::Tag::Id) > 0;
}

}

InventoryRules::InventoryRules(GameServer& server, WarehouseRules& warehouses)
    : _server(server), _warehouses(warehouses) {
    AnswerChests();
    AnswerUse();
    AnswerClothes();
}

void InventoryRules::OnEnter(Session& session) {
    _server.Things().SendBag(session);
    session.Send(_server.Things().Of(session).Worn);
}

// Wells have some water ready.
void InventoryRules::OnTouch(Session&, const Messages::Touch& touch, Messages::Touched& touched) {
    // Any other type of entity leaves `touched` as it came.
    constexpr int Well = 6031, Ready = 3;
    if (touch.EntityType != Well)
        return;
    const Store well = ChestOf(touch.EntityId);
    if (!well.Things)
        return;
    // A well not touched before starts at 0, so it fills at the first touch if it is empty.
    double& fillsAt = _wellsFillAt[touch.EntityId];
    // The wait counts from the last filling, not from when the well ran dry: filled at 100 and
    // emptied at 110, it fills again from 160 on. A well with one water left is not topped up.
    // Before its time an empty well is still reported, with nothing in it.
    if (well.Things->empty() && fillsAt <= _server.Now()) {
        fillsAt = _server.Now() + SecondsToFill;
        for (int i = 0; i < Ready; ++i)
            well.Things->push_back(_server.Things().Make("fresh_water"));
    }
    touched.Dispenser = {touch.EntityId, *well.Things};
}

// --- Chests and the bags of pets

InventoryRules::Store InventoryRules::ChestOf(const std::string& buildingId) const {
    Buildings::Building* building = _server.Buildings->Find(buildingId);
    const bool isChest =
        building && (_server.Buildings->Has(*building, "Inventory") || _server.Buildings->Has(*building, "Dispenser"));
    return isChest ? Store{buildingId, &building->Contents, ChestSize, building} : Store();
}

// Searches only the pets of this player, so the id of somebody else's pet gives an empty Store.
// That is why the handlers for pets ask for no further rights. The null Building marks the Store
// as private.
InventoryRules::Store InventoryRules::BagOf(const Session& session, const std::string& petId) const {
    auto& bags = _server.Things().Of(session).OfPets;
    const auto bag = bags.find(petId);
    return bag == bags.end() ? Store() : Store{petId, &bag->second, Belongings::PetBagSize, nullptr};
}

// Everybody sees what is in a chest, and nobody else what a pet carries.
void InventoryRules::Tell(Session& session, const Store& store, const Items& added, const Belongings::Ids& removed) {
    const Messages::InventoryUpdated news{.EntityId = store.Id, .Items = added, .RemovedItemIds = removed};
    // Building decides who hears of it, so a Store for a chest must carry it, or the others would
    // keep an outdated view.
    if (store.Building)
        _server.TellHome(news);
    else
        session.Send(news);
}

// Reads Things without a test, so the Store must have them. The message gets a copy of the
// contents.
Messages::Inventory InventoryRules::ContentsOf(const Store& store) {
    Messages::Inventory contents{.EntityId = store.Id};
    contents.InventoryItems = {store.Id, *store.Things};
    contents.InventoryInfos = {.EntityId = store.Id, .MaxSize = store.Size};
    return contents;
}

void InventoryRules::PutIn(Session& session, const Store& store, const Belongings::Ids& ids, std::uint32_t request) {
    if (!store.Things)
        return session.Refuse(Buildings::IsGone, request);
    // Measured while the things are still in the bag, so a refusal changes nothing. A chest of
    // size 60 that holds 58 takes things of size 2, but not of size 3.
    if (Belongings::SizeOf(*store.Things) + Belongings::SizeOf(_server.Things().Of(session).Bag, ids) > store.Size)
        return session.Refuse(Refusals::IsFull, request);
    // From here on `moved` counts, not `ids`: it is what really left the bag, and it is both
    // stored and announced.
    const Items moved = _server.Things().Take(session, ids);
    store.Things->insert(store.Things->end(), moved.begin(), moved.end());
    session.Send(Messages::OK{}, request);
    Tell(session, store, moved, {});
}

// What others have taken before him is gone from his view, too.
void InventoryRules::TakeOut(Session& session, const Store& store, const Belongings::Ids& ids, std::uint32_t request) {
    if (!store.Things)
        return session.Refuse(Buildings::IsGone, request);
    // Works on a copy, which replaces the contents only after the checks below. Whoever lacks room
    // or ration leaves the chest as it was.
    Items all = *store.Things;
    const Items wanted = Belongings::Remove(all, ids);
    // None of the ids is there any more. The update after the refusal removes them from his view,
    // which would otherwise go on offering them.
    if (wanted.empty()) {
        session.Refuse(Refusals::IsTaken, request);
        return session.Send(Messages::InventoryUpdated{.EntityId = store.Id, .RemovedItemIds = ids});
    }
    // Room comes first, so a full bag ends the request before the ration is asked. Room goes by
    // the size of the things, the ration by the number of entries. The bag of a pet has no
    // Building and so no ration.
    if (!_server.Things().HasRoom(session, request, Belongings::SizeOf(wanted)) ||
        (store.Building &&
         !_server.Buildings->Ration(session, *store.Building, static_cast<int>(wanted.size()), request)))
        return;
    *store.Things = std::move(all);
    _server.Things().Give(session, wanted);
    session.Send(Messages::OK{}, request);
    // Announces all requested ids, including those that were no longer there.
    Tell(session, store, {}, ids);
}

// His own work is his, whoever the workbench belongs to. That of others is for its master, and for whom he lets take
// things. Nothing when it is no work that lies there.
std::optional<bool> InventoryRules::MayFetchWork(const Session& session, const std::string& benchId,
                                                 const Belongings::Ids& ids) const {
    const auto found = _server.Workbenches.find(benchId);
    // Sums of sizes, split by who made the things. A request for 2 of his own and 1 of somebody
    // else's gives others = 1, so the whole request depends on the rights to the bench.
    int own = 0, others = 0;
    if (found != _server.Workbenches.end())
        for (const Messages::CraftedResult& crafted : found->second.Crafteds)
            (_server.Crafters[crafted.Id] == session.PlayerId ? own : others) += Belongings::SizeOf(crafted.Items, ids);
    if (own + others == 0)
        return {};
    const Buildings& buildings = *_server.Buildings;
    const Buildings::Building* bench = _server.Buildings->Find(benchId);
    return others == 0 || !bench || buildings.IsMaster(session, *bench) ||
           buildings.Land->Grants(session, bench->Look.Tile, Buildings::Rights::Take);
}

// What a workbench has made lies there until somebody takes it.
bool InventoryRules::FetchCrafted(Session& session, const std::string& bench, const Belongings::Ids& ids,
                                  std::uint32_t request) {
    const auto found = _server.Workbenches.find(bench);
    if (found == _server.Workbenches.end())
        return false;
    for (Messages::CraftedResult& crafted : found->second.Crafteds) {
        const int size = Belongings::SizeOf(crafted.Items, ids);
        if (size == 0)
            continue;
        if (!_server.Things().HasRoom(session, request, size))
            return true;
        _server.Things().Give(session, Belongings::Remove(crafted.Items, ids));
        // Results that have been emptied are removed from the bench. This may invalidate `crafted`
        // and the loop itself, so the method has to return without another round.
        std::erase_if(found->second.Crafteds, [](const auto& one) { return one.Items.empty(); });
        session.Send(Messages::OK{}, request);
        return true;
    }
    return false;
}

void InventoryRules::AnswerChests() {
    // Copied into the handlers by their [=] capture. They outlive this call, so a reference to the
    // lambda would dangle.
    const auto mayDo = [this](Session& session, const std::string& owner, Buildings::Rights right,
                              std::uint32_t request) {
        return _server.Buildings->Allows(session, owner, right, request);
    };
    _server.On<Messages::GetInventory>(
        [=, this](Session& session, const Messages::GetInventory& request, const auto& header) {
            // Without a target he asks for his own bag, which needs no rights.
            if (!request.Target)
                return _server.Things().SendBag(session);
            if (!mayDo(session, request.Target->EntityId, Buildings::GiveOrTake, header.Seq))
                return;
            if (const Store chest = ChestOf(request.Target->EntityId); chest.Things)
                session.Send(ContentsOf(chest));
            else
                session.Refuse(Buildings::IsGone, header.Seq);
        });
    _server.On<Messages::GetPetInventory>(
        [this](Session& session, const Messages::GetPetInventory& request, const auto& header) {
            if (const Store bag = BagOf(session, request.EntityId); bag.Things)
                session.Send(Messages::PetInventory{ContentsOf(bag)});
            else
                session.Refuse(Refusals::IsNotHisPet, header.Seq);
        });
    _server.On<Messages::PutInItem>(
        [=, this](Session& session, const Messages::PutInItem& request, const auto& header) {
            if (!mayDo(session, request.EntityId, Buildings::Rights::Give, header.Seq))
                return;
            // OfferThings() gets the first chance at the things. Only if it declines do they go
            // into the chest, and the request is answered once either way.
            if (_server.OfferThings(session, request.EntityId, request.ItemIds))
                return session.Send(Messages::OK{}, header.Seq);
            PutIn(session, ChestOf(request.EntityId), request.ItemIds, header.Seq);
        });
    _server.On<Messages::TakeOutItem>(
        [=, this](Session& session, const Messages::TakeOutItem& request, const auto& header) {
            // Asked before the general rights, because a player may fetch his own work from a
            // bench where he may take nothing else.
            const auto mayFetch = MayFetchWork(session, request.EntityId, request.ItemIds);
            // An empty optional does not equal false, so this refuses only a definite no. Below,
            // !mayFetch tests whether there is an answer at all, not what it says.
            if (mayFetch == false)
                return session.Refuse(Refusals::IsOthersWork, header.Seq);
            if ((!mayFetch && !mayDo(session, request.EntityId, Buildings::Rights::Take, header.Seq)) ||
                !_server.Things().HasRoom(session, header.Seq))
                return;
            // The sources are tried in turn: FetchThings(), then the crafted things of a bench,
            // then the chest. Each step runs only if the one before found nothing to do, which
            // keeps the request from being answered twice.
            if (_server.FetchThings(session, request.EntityId, request.ItemIds))
                return session.Send(Messages::OK{}, header.Seq);
            if (!FetchCrafted(session, request.EntityId, request.ItemIds, header.Seq))
                TakeOut(session, ChestOf(request.EntityId), request.ItemIds, header.Seq);
        });
    _server.On<Messages::PutInItemsIntoPet>(
        [this](Session& session, const Messages::PutInItemsIntoPet& request, const auto& header) {
            PutIn(session, BagOf(session, request.PetId), request.ItemIds, header.Seq);
        });
    _server.On<Messages::TakeOutItemsFromPet>(
        [this](Session& session, const Messages::TakeOutItemsFromPet& request, const auto& header) {
            TakeOut(session, BagOf(session, request.PetId), request.ItemIds, header.Seq);
        });
    _server.On<Messages::DumpItems>([=, this](Session& session, const Messages::DumpItems& request,
                                              const auto& header) {
        // With neither a building nor a pet named, the things come from his own bag, and what
        // Take() returns is dropped.
        if (!request.SourceProp && !request.SourcePetEntityId) {
            _server.Things().Take(session, request.ItemIds);
            return session.Send(Messages::OK{}, header.Seq);
        }
        if (request.SourceProp && !mayDo(session, request.SourceProp->EntityId, Buildings::Rights::Take, header.Seq))
            return;
        // A section name means a warehouse, which keeps its things by section and handles the
        // request itself. The right to take has been checked just above.
        if (request.SourceProp && request.SectionName)
            return _warehouses.Dump(session, request.SourceProp->EntityId, *request.SectionName, request.ItemIds,
                                    header.Seq);
        // If there is no SourceProp, SourcePetEntityId must be set, since the case with neither
        // has returned above. If both are given, the building counts.
        Dump(session,
             request.SourceProp ? ChestOf(request.SourceProp->EntityId) : BagOf(session, *request.SourcePetEntityId),
             request.ItemIds, header.Seq);
    });
    _server.On<Messages::InventoryOrder>(
        [=, this](Session& session, const Messages::InventoryOrder& request, const auto& header) {
            // A new order of his own bag is not answered; one for a chest is passed on, so that
            // the players around see the same order.
            if (!request.TargetArtifact)
                return Belongings::Reorder(_server.Things().Of(session).Bag, request.ItemOrder);
            if (!mayDo(session, request.TargetArtifact->EntityId, Buildings::GiveOrTake, header.Seq))
                return;
            const Store chest = ChestOf(request.TargetArtifact->EntityId);
            if (!chest.Things)
                return;
            Belongings::Reorder(*chest.Things, request.ItemOrder);
            for (Session* other : _server.Around(session.PlayerId))
                other->Send(Messages::InventoryUpdated{.EntityId = chest.Id, .ItemOrder = request.ItemOrder});
        });
}

// Who throws things away takes them out first: the ration counts.
void InventoryRules::Dump(Session& session, const Store& store, const Belongings::Ids& ids, std::uint32_t request) {
    if (!store.Things)
        return session.Refuse(Buildings::IsGone, request);
    // As in TakeOut(), a copy is changed first, so a refused ration leaves the contents whole.
    Items all = *store.Things;
    const auto count = static_cast<int>(Belongings::Remove(all, ids).size());
    // If none of the ids is there, no ration is asked and the answer is still OK. The update then
    // clears them from view.
    if (count > 0 && store.Building && !_server.Buildings->Ration(session, *store.Building, count, request))
        return;
    *store.Things = std::move(all);
    session.Send(Messages::OK{}, request);
    Tell(session, store, {}, ids);
}

// --- Locking and using

void InventoryRules::AnswerUse() {
    _server.On<Messages::LockOrUnlockItems>(
        [this](Session& session, const Messages::LockOrUnlockItems& request, const auto& header) {
            // Locks are a set of ids kept beside the bag, so locking twice or unlocking what is
            // not locked changes nothing.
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
        // UseThing() comes before eating and drinking, so a thing it accepts is used up here
        // without a look at its tags. If it declines, the item stays in the bag for the checks
        // below.
        if (item != bag.end() && _server.UseThing(session, *item)) {
            session.Send(Messages::OK{}, header.Seq);
            return static_cast<void>(_server.Things().Take(session, {request.ItemId}));
        }
        if (item == bag.end() || !(HasTag(*item, "eatable") || HasTag(*item, "drinkable")))
            return session.Refuse("지금은 쓸 수 없는 물건입니다.", header.Seq);
        // Something both eatable and drinkable counts as food. Kept in a variable because it is
        // needed after Take() has removed the item that `item` points to.
        const bool isFood = HasTag(*item, "eatable");
        double& fedUntil = _fedUntil[session.PlayerId];
        // While the last meal still works, another one needs his consent. The item is not used up,
        // and a request with Accept set goes through. Drinks are not held back.
        if (!request.Accept && fedUntil > _server.Now() && isFood) {
            session.Send(Messages::Failed{}, header.Seq);
            return session.Send(Messages::AskEatFoodOverrideStatusEffect{request.ItemId});
        }
        // The time starts anew and does not add up: a meal at 100 lasts until 160, and another at
        // 130 makes that 190, not 220.
        if (isFood)
            fedUntil = _server.Now() + SecondsFed;
        // Remembered so that OnDepart() can tell whether he is still eating when he walks on.
        _eatsUntil[session.PlayerId] = _server.Now() + SecondsToEat;
        session.Send(Messages::StartTimer{.EntityId = session.PlayerId, .Subject = "eat", .Time = SecondsToEat},
                     header.Seq);
        const char* thanks = isFood ? "잘 먹었습니다!" : "잘 마셨습니다!";
        session.Send(Messages::ItemUsed{"Barehand_Eat", SecondsToEat, ServerText::MessageId(thanks)});
        _server.Things().Take(session, {request.ItemId});
        if (isFood)
            _server.Did(session, "eat");
    });
    // Merely sends the duration, and nothing here waits for it to pass. In DrawWater the water is
    // given at once.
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

// Who walks on has swallowed it all at once.
void InventoryRules::OnDepart(Session& session) {
    // Sets the time to 0 while reading it, so the end of a meal is announced once. Who has not
    // eaten, or has finished, has a time that is not in the future, and nothing is sent. There is
    // nothing to undo, as the item was taken when he began.
    if (std::exchange(_eatsUntil[session.PlayerId], 0) > _server.Now())
        session.Send(Messages::TimerEnded{session.PlayerId, "eat"});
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
    // Slots that cover each other cannot be filled together. A bow in "both" empties "main" and
    // "sub", and an axe put into "main" later empties "both". A "hoody" likewise takes the place
    // of "body" and "head".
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

// Sends him what he wears and everyone on the island his new look. The player must already be in
// Looks and in the Players of Society, since at() throws for an unknown id.
void InventoryRules::TellClothes(Session& session) {
    session.Send(_server.Things().Of(session).Worn);
    Messages::PlayerDisplay& look = _server.Looks.at(session.PlayerId)->Display;
    // LookOf() makes a new look, so what he is riding is carried over from the old one. Without
    // these three fields, changing clothes would overwrite his place in a vehicle.
    Messages::PlayerDisplay dressed = _server.LookOf(session.PlayerId);
    dressed.BoardingOn = look.BoardingOn;
    dressed.BoardingTime = look.BoardingTime;
    dressed.VehicleEntityId = look.VehicleEntityId;
    // `look` is a reference, so this replaces the entry in Looks. Society keeps a second copy,
    // which has to be updated with it.
    look = std::move(dressed);
    _server.Society->Players.at(session.PlayerId).Player.Display = look;
    _server.TellIsland(session, look);
    _server.Did(session, "dress");
}

// "wear hunting_bow": a new one. "wear nothing": with bare hands. "lose axe": all that are any good as one.
bool InventoryRules::OnCheat(Session& session, const std::vector<std::string>& words, std::uint32_t request) {
    if (words.size() == 2 && words[0] == "lose") {
        // The ids are collected first, because Take() changes the bag that the loop walks through.
        Belongings::Ids lost;
        for (const Messages::Item& item : _server.Things().Of(session).Bag)
            if (HasTag(item, words[1]))
                lost.push_back(item.Id);
        _server.Things().Take(session, lost);
        session.Send(Messages::Info{.Text = {words[1]}}, request);
        return true;
    }
    // False says that the words are not meant for these rules.
    if (words.size() != 2 || words[0] != "wear")
        return false;
    Messages::Equip change{.SlotType = _server.Things().Of(session).Worn.CurrentType};
    if (words[1] == "nothing") {
        // `change` carries no item, so Equip() does no more than clear each of the three slots
        // that hands can use.
        for (const char* hand : {"main", "sub", "both"}) {
            change.SlotName = hand;
            Equip(session, change);
        }
    } else {
        const Messages::Item item = _server.Things().Make(words[1]);
        // Must come before Equip(), which looks for the item in the bag.
        _server.Things().Give(session, {item});
        change.ItemId = item.Id;
        // Things with this tag go into the avatar preset, whichever preset he has on now.
        if (HasTag(item, "equipment_avatar"))
            change.SlotType = Shared::Item::EquipSlotType::Avatar;
        // The slot comes from the item's own performance data; if there are several entries, the
        // last one decides.
        for (const Messages::Performance& performance : item.Performance)
            change.SlotName = performance.Strs.Get("slot");
        Equip(session, change);
    }
    TellClothes(session);
    session.Send(Messages::Info{.Text = {words[1]}}, request);
    return true;
}

void InventoryRules::AnswerClothes() {
    // Lets Things() have the clothes announced when they change by some way other than the
    // messages handled here.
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
            // A locked preset cannot be chosen. Switching changes only CurrentType, so each preset
            // keeps what is in it.
            if (worn.Presets[request.SlotType].IsLocked)
                return session.Refuse("아직 잠긴 칸입니다.", header.Seq);
            worn.CurrentType = request.SlotType;
            session.Send(Messages::OK{}, header.Seq);
            TellClothes(session);
        });
    _server.On<Messages::GetAttachableAccessories>(
        [](Session& session, const Messages::GetAttachableAccessories&, const auto&) {
            session.Send(Messages::AttachableAccessories{{"kite", "lantern"}});
        });
    // Changes the entry in Looks and tells the island, without building the whole look anew as
    // TellClothes() does. The handlers below keep copies of this lambda, and a reset passes an
    // empty accessory through the same path.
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
