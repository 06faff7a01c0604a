/*
 * Keeps what the players own, in memory by player id, and tells them of changes. Of fills a
 * player's belongings on first use with things that Make builds from two documents, which are
 * loaded by the constructor. Give, Take and Use alter the bag and then go through Change, which
 * sends the update, brings the worn copies into line and calls ClothesChanged when he looks
 * different. Money works alike: Pay, Earn and Receive alter the wallet and finish with SendWallet.
 * Code that alters a bag directly has to call Change itself.
 */
#include "testservers/Belongings.h"

#include <algorithm>
#include <numeric>

#include "core/StringExtensions.h"
#include "engine/text/Concat.h"
#include "engine/types/Reflect.h"
#include "gamedata/ItemColor.h"
#include "gamedata/Prototypes.h"
#include "items/WalletExtension.h"
#include "messages/entities/PlayerDisplay.h"
#include "messages/entities/Taming.h"
#include "messages/items/ItemLoss.h"
#include "messages/progression/RewardInfo.h"
#include "net/ProtocolMessages.h"
#include "testservers/Character.h"
#include "testservers/Session.h"
#include "testservers/World.h"

using engine::Concat;
using Shared::Economy::Currency;
using Shared::Item::EquipSlotType;

namespace TestServers {
namespace {

// What only servers know of a kind of thing.
struct Known {
    int Size = 1;
    // Level by tag. Make raises it to the level of the thing where that is higher: a tag of 2 on a
    // thing of level 5 becomes 5.
    engine::OrderedMap<std::string, int> Tags;
    engine::OrderedMap<std::string, engine::OrderedMap<std::string, std::string>> Performances;
    REFLECTED
};
REFLECT(Known, Size, Tags, Performances)

constexpr std::pair<const char*, int> ThingsOfNewcomers[] = {
    {"linen_shirt", 1}, {"berry", 3}, {"fresh_water", 1}, {"old_photo", 1}};

// Null when the item has no such performance. The pointer leads into the item, so it must not
// outlive it.
const Messages::Performance* FindPerformance(const Messages::Item& item, std::string_view id) {
    const auto found = std::ranges::find(item.Performance, id, &Messages::Performance::Id);
    return found == item.Performance.end() ? nullptr : &*found;
}

// The order matters. Of puts on the things at places 0 and 4 of the bag, which are the stone_axe
// and the linen_shirt because the four entries before the shirt have a count of 1. The wear of
// used things follows from their place, too.
constexpr std::pair<const char*, int> FirstThings[] = {
    {"stone_axe", 1},     {"stone_knife", 1}, {"hunting_bow", 1},     {"wooden_club", 1},
    {"linen_shirt", 1},   {"fur_hat", 1},     {"work_gloves", 1},     {"leather_boots", 1},
    {"festival_mask", 1}, {"backpack", 1},    {"branch", 6},          {"log", 3},
    {"stone", 5},         {"flint", 4},       {"string", 3},          {"rope", 2},
    {"leather", 2},       {"berry", 4},       {"mushroom", 2},        {"steak", 2},
    {"berry_juice", 1},   {"fresh_water", 2}, {"red_dye", 1},         {"blue_dye", 1},
    {"bleach", 1},        {"clay_pot", 1},    {"tool_repair_kit", 1}, {"torch", 2},
    {"feather", 3},       {"cloth", 3},       {"old_photo", 1},       {"reins", 1},
    {"stone_spear", 1},   {"sling", 1}};
}

// Both documents are read when this is constructed, and stay constant behind _data.
struct Belongings::Data {
    engine::OrderedMap<std::string, Known> Things = World::Read<engine::OrderedMap<std::string, Known>>("/items");
    Yaml::PrototypeYaml Prototypes = World::Read<Yaml::PrototypeYaml>("/assets/item/prototype_data");
};

Belongings::Belongings() : _data(std::make_unique<Data>()) {}
// Defined here because the unique_ptr needs the complete Data to delete it.
Belongings::~Belongings() = default;

// Builds a thing without putting it into a bag; that is up to the caller. The number in the id
// goes up with each thing made, whoever it is for, so two berries never share an id.
Messages::Item Belongings::Make(const std::string& prototype, int level) {
    Messages::Item item{.Id = Concat(prototype, '-', ++_made),
                        .Prototype = prototype,
                        .Level = level,
                        .OriginalLevel = level,
                        .ModifiableCount = 2};
    // The first row supplies the name and the looks. A prototype without rows keeps the defaults,
    // and still becomes a thing.
    if (const auto* rows = _data->Prototypes.Find(prototype); rows && !rows->empty()) {
        const Yaml::Prototype& row = rows->front();
        item.Name = ServerText::MessageId(std::string(row.Name));
        item.Description = ServerText::MessageId(std::string(row.Description));
        item.Icon = row.Icon;
        item.ColorR = row.ColorR;
        item.ColorG = row.ColorG;
        item.ColorB = row.ColorB;
    }
    const Known known = _data->Things.Get(prototype);
    item.Size = known.Size;
    for (const auto& [tag, tagLevel] : known.Tags)
        item.Tags.push_back({tag, std::max(tagLevel, level)});  // what asks for "Lv. 2" takes whatever reads so
    if (known.Tags.Contains("reins"))
        item.Ext = Messages::Reins{3001, 2001, ServerText::MessageId("볏랩터"), 2, 20};
    bool wearsOut = false;
    for (const auto& [id, values] : known.Performances) {
        Messages::Performance& performance = item.Performance.emplace_back(Messages::Performance{.Id = id});
        // A value made of nothing but digits, dots and minus signs is a number: "-1.5" goes to
        // Nums, "bow" goes to Strs.
        for (const auto& [name, value] : values)
            if (value.find_first_not_of("-.0123456789") == std::string::npos)
                performance.Nums[name] = Utils::Extensions::ToFloat(value);
            else
                performance.Strs[name] = value;
        // Having either performance is what gives a thing durability. Whatever lacks both never
        // wears out, since Use passes over things without a gauge.
        wearsOut |= id == "weapon" || id == "armor";
    }
    if (wearsOut) {
        SetDurability(item, 100);
        // The kit is chosen by the tag "armor", not by the performance of the same name.
        item.RepairRequirement = {known.Tags.Contains("armor") ? "clothes_repair_kit" : "tool_repair_kit", 20};
    }
    return item;
}

void Belongings::SetDurability(Messages::Item& item, float left, float most) {
    // The gauge is shared and constant, so it is replaced and not altered: copies of the item keep
    // the old one until they are renewed. Its one node stands at time 0, which is where Use reads
    // it.
    item.Durability = std::make_shared<const Gauge>(most, 0.0f, Gauge::Nodes{{0, left}});
}

// Asks the document and not a finished thing, so the higher tag levels that Make gives to things
// of a high level do not count here.
bool Belongings::HasTag(const std::string& prototype, const std::string& tag, int level) const {
    const Known* known = _data->Things.Find(prototype);
    return known && known->Tags.Get(tag) >= level;
}

Belongings::Player& Belongings::Of(const Session& session) {
    return Of(session.PlayerId);
}

Belongings::Player& Belongings::Of(const std::string& playerId) {
    // Inserting first tells in one lookup whether he is new. The reference stays good while other
    // players are added, because a map does not move its entries.
    const auto [known, isNew] = _players.try_emplace(playerId);
    Player& player = known->second;
    if (!isNew)
        return player;
    const bool isNewcomer = Character::IsNewcomer(playerId);
    // Things that come in numbers rise in level: the six branches get levels 1 to 6. A newcomer's
    // things have level 1 throughout.
    const auto give = [&](const auto& things) {
        for (const auto& [prototype, count] : things)
            for (int i = 0; i < count; ++i)
                player.Bag.push_back(Make(prototype, isNewcomer ? 1 : 1 + i));
    };
    if (isNewcomer) {
        give(ThingsOfNewcomers);
        player.Wallet.UnpaidBalances = {{Currency::TStone, 200}};
        player.Wallet.Vouchers = {{"port_ticket", 1}};
    } else {
        give(FirstThings);
        // The first thing loses 17 and keeps 83; the sixth loses 102 % 90 = 12 and keeps 88. The
        // remainder is at most 89, so at least 11 is left and nothing starts out broken.
        for (std::size_t i = 0; i < player.Bag.size(); ++i)  // some have been used for long
            if (player.Bag[i].Durability)
                SetDurability(player.Bag[i], static_cast<float>(100 - (i + 1) * 17 % 90));
        player.Wallet.PaidBalances = {{Currency::Gem, 20}, {Currency::Coin, 300}};
        player.Wallet.UnpaidBalances = {
            {Currency::TStone, 12'480}, {Currency::Gem, 15}, {Currency::CashshopMileage, 40}};
        player.Wallet.Vouchers = {{"port_ticket", 2}, {"festival_coupon", 43}};
    }
    player.Worn.CurrentType = EquipSlotType::Slot1;
    // Indexing creates the preset, so these five exist from the start, even with nothing in them.
    for (const EquipSlotType type : {EquipSlotType::Avatar, EquipSlotType::Slot1, EquipSlotType::Slot2,
                                     EquipSlotType::Slot3, EquipSlotType::Slot4})
        player.Worn.Presets[type].IsLocked = type == EquipSlotType::Slot4;
    // The slots hold copies of things that stay in the bag. RenewWorn has to keep the two alike.
    auto& worn = player.Worn.Presets[EquipSlotType::Slot1].ItemSlots;
    if (!isNewcomer)  // who still has on what he travelled in
        worn = {{"main", player.Bag[0]}, {"body", player.Bag[4]}};
    return player;
}

const Messages::Performance* Belongings::WeaponOf(const std::string& playerId) {
    const Messages::Equipments& worn = Of(playerId).Worn;
    const auto* preset = worn.Presets.Find(worn.CurrentType);
    // The first filled slot decides, and "both" goes before "main". If the thing in it is no
    // weapon, the answer is null and the other slot is not tried.
    for (const char* slot : {"both", "main"})
        if (const Messages::Item* item = preset ? preset->ItemSlots.Find(slot) : nullptr)
            return FindPerformance(*item, "weapon");
    return nullptr;
}

int Belongings::AttackOf(const std::string& playerId) {
    const auto* weapon = WeaponOf(playerId);
    return weapon ? static_cast<int>(weapon->Nums.Get("attack")) : 0;
}

// Adds up the current preset alone; clothes for show do not protect unless that preset is the
// current one. The fraction is cut off once, at the end, so 1.5 and 1.5 make 3.
int Belongings::DefenseOf(const std::string& playerId) {
    const Messages::Equipments& worn = Of(playerId).Worn;
    float defense = 0;
    if (const auto* preset = worn.Presets.Find(worn.CurrentType))
        for (const auto& [slot, item] : preset->ItemSlots)
            if (const auto* armor = FindPerformance(item, "armor"))
                defense += armor->Nums.Get("defense");
    return static_cast<int>(defense);
}

std::string Belongings::AttackTypeOf(const std::string& playerId) {
    const auto* weapon = WeaponOf(playerId);
    return weapon ? weapon->Strs.Get("attack_type") : std::string();
}

void Belongings::Arm(const std::string& playerId, Messages::PlayerDisplay& display) {
    const auto* weapon = WeaponOf(playerId);
    display.Equip = weapon ? weapon->Strs.Get("model") : std::string();
    display.WeaponInfo.WeaponFramework = weapon ? weapon->Strs.Get("weapon_framework") : "barehand";
    const std::string attack = AttackTypeOf(playerId);
    // Other ways of attacking leave the projectile as the caller had it.
    if (attack == "bow" || attack == "sling")
        display.WeaponInfo.Projectile = attack == "bow" ? "Arrow" : "Stone";
}

void Belongings::Dress(const std::string& playerId, bool isMale, Messages::PlayerDisplay& display) {
    const Messages::Equipments& worn = Of(playerId).Worn;
    // Later writes win. The avatar preset comes second and so covers the current one, and "hoody"
    // comes after "body" because both write to Body.
    for (const EquipSlotType type : {worn.CurrentType, EquipSlotType::Avatar})  // what is for show lies over the rest
        for (const char* slot : {"head", "body", "hoody"}) {
            const auto* preset = worn.Presets.Find(type);
            const Messages::Item* item = preset ? preset->ItemSlots.Find(slot) : nullptr;
            const Messages::Performance* armor = item ? FindPerformance(*item, "armor") : nullptr;
            if (!armor)
                continue;
            // The model for his or her build comes first, and the common one fills in when there
            // is none.
            std::string model = armor->Strs.Get(isMale ? "male_model" : "female_model");
            if (model.empty())
                model = armor->Strs.Get("model");
            // Nothing to show, so what was there before, his own clothes or an earlier layer,
            // stays visible.
            if (model.empty() || model == "None")
                continue;
            const ItemColor color = ItemColor::Of(*item);
            // A thing without colours yields an empty list, which still replaces the colours of
            // what it covers.
            const auto colors = color.HasValue() ? color.ToThreeColor().ToHexes() : std::vector<std::string>();
            if (slot == std::string_view("head")) {
                display.Head = model;
                display.HeadColor = colors;
            } else {
                display.Body = model;
                display.BodyColor = colors;
            }
        }
    Arm(playerId, display);
}

// Counts sizes and not things. With 118 taken, a size of 2 just fits into 120 and 3 is refused.
bool Belongings::HasRoom(Session& session, std::uint32_t request, int size) {
    if (SizeOf(Of(session).Bag) + size <= BagSize)
        return true;
    session.Send(Messages::Error{.TypeName = "InventoryFull",
                                 .Text = ServerText::MessageId("가방이 가득 차서 더 담을 수 없습니다.")},
                 request);
    return false;
}

int Belongings::LevelOf(const Items& materials) {
    int sum = 0;
    for (const Messages::Item& item : materials)
        sum += item.Level;
    // The average, rounded down but at least 1: levels 1, 2 and 2 give 5 / 3 = 1. The check for
    // empty also prevents a division by zero.
    return materials.empty() ? 1 : std::max(1, sum / static_cast<int>(materials.size()));
}

Belongings::Items Belongings::Remove(Items& from, const Ids& ids) {
    Items removed;
    // The test also collects, which works because it runs once for each item and before the item
    // is moved. The result is in the order of the list, not of the ids.
    std::erase_if(from, [&](const Messages::Item& item) {
        const bool isNamed = std::ranges::count(ids, item.Id) > 0;
        if (isNamed)
            removed.push_back(item);
        return isNamed;
    });
    return removed;
}

void Belongings::Reorder(Items& items, const Ids& order) {
    // Things that are not named get the place after the last one, and the stable sort keeps them
    // in their old order. Naming c and a in a, b, c, d gives c, a, b, d.
    const auto placeOf = [&](const Messages::Item& item) { return std::ranges::find(order, item.Id) - order.begin(); };
    std::ranges::stable_sort(items, {}, placeOf);
}

int Belongings::SizeOf(const Items& items) {
    return std::accumulate(items.begin(), items.end(), 0,
                           [](int sum, const Messages::Item& item) { return sum + item.Size; });
}

int Belongings::SizeOf(const Items& items, const Ids& ids) {
    // Works on a copy, because Remove would take the things out of the caller's list.
    Items all = items;
    return SizeOf(Remove(all, ids));
}

// Does not look for room; a caller who minds has to ask HasRoom first.
void Belongings::Give(Session& session, Items items) {
    Items& bag = Of(session).Bag;
    bag.insert(bag.end(), items.begin(), items.end());
    Change(session, items, {});
}

int Belongings::CountUnstable(const Session& session) {
    const Player& player = Of(session);
    auto count = std::ranges::count(player.Bag, true, &Messages::Item::Unstable);
    for (const auto& [_, bag] : player.OfPets)
        count += std::ranges::count(bag, true, &Messages::Item::Unstable);
    return static_cast<int>(count);
}

void Belongings::LoseUnstable(Session& session) {
    // The ids are collected first, since Take alters the bag that this loop walks through.
    Ids lost;
    for (const Messages::Item& item : Of(session).Bag)
        if (item.Unstable)
            lost.push_back(item.Id);
    if (!lost.empty())
        Take(session, lost);
    // The pets' bags do not pass through Change, so no message about them leaves from here.
    for (auto& [_, bag] : Of(session).OfPets)
        std::erase_if(bag, [](const Messages::Item& item) { return item.Unstable; });
}

Belongings::Items Belongings::Take(Session& session, const Ids& ids) {
    Items taken = Remove(Of(session).Bag, ids);
    // Comes after the removal and gets the ids as they were asked for. It also takes the things
    // off him if he wears them.
    Change(session, {}, ids);
    return taken;
}

void Belongings::Use(Session& session, const std::string& itemId) {
    constexpr float Wear = 1;
    Items& bag = Of(session).Bag;
    const auto item = std::ranges::find(bag, itemId, &Messages::Item::Id);
    // He may name a thing that he no longer has, or one that does not wear out; both are left as
    // they are.
    if (item == bag.end() || !item->Durability)
        return;
    const float left = item->Durability->Get(0) - Wear;
    // A thing with 1 left breaks on this use. The message has to go out before Take, which erases
    // the item that the iterator points to.
    if (left <= 0) {
        session.Send(Messages::ItemExpired{{{item->Id, item->Name}}});
        return static_cast<void>(Take(session, {itemId}));
    }
    // The old maximum is passed on, since leaving it out would set it to 100.
    SetDurability(*item, left, item->Durability->Max(0));
    Change(session, {*item}, {});
}

// Expects the bag to be up to date already. New things and altered ones both go into changed.
void Belongings::Change(Session& session, const Items& changed, const Ids& removed) {
    session.Send(Messages::InventoryUpdated{.EntityId = session.PlayerId,
                                            .Items = changed,
                                            .RemovedItemIds = removed,
                                            .ProtectedItems = {{NeededOf(session, changed)}}});
    // The presets are renewed before ClothesChanged is called, so whoever listens can use Dress
    // and gets the new look.
    if (RenewWorn(Of(session), changed, removed))
        ClothesChanged(session);
}

bool Belongings::RenewWorn(Player& player, const Items& changed, const Ids& removed) {
    bool looksDifferent = false;
    // Goes through every preset and not just the current one, since the same thing can be worn in
    // several.
    for (auto& [type, preset] : player.Worn.Presets) {
        // Slots are noted here and emptied after the loop, because removing them would disturb the
        // walk through ItemSlots.
        std::vector<std::string> emptied;
        for (auto& [slot, worn] : preset.ItemSlots) {
            if (std::ranges::count(removed, worn.Id))
                emptied.push_back(slot);
            const auto renewed = std::ranges::find(changed, worn.Id, &Messages::Item::Id);
            if (renewed == changed.end())
                continue;
            // Has to compare before the copy is overwritten. A thing that merely lost durability
            // is renewed too, but does not count as another look.
            looksDifferent |= !(ItemColor::Of(*renewed) == ItemColor::Of(worn));
            worn = *renewed;
        }
        for (const std::string& slot : emptied)
            preset.ItemSlots.Remove(slot);
        looksDifferent |= !emptied.empty();
    }
    return looksDifferent;
}

Belongings::Ids Belongings::NeededOf(const Session& session, const Items& items) const {
    // The rules of missions supply the tags through TagsNeeded. One matching tag is enough to
    // protect a thing.
    const std::vector<std::string> tags = TagsNeeded(session);
    Ids ids;
    for (const Messages::Item& item : items)
        if (std::ranges::any_of(item.Tags,
                                [&](const Messages::Tag& tag) { return std::ranges::count(tags, tag.Id) > 0; }))
            ids.push_back(item.Id);
    return ids;
}

void Belongings::TellNeeded(Session& session) {
    session.Send(Messages::ProtectedItems{NeededOf(session, Of(session).Bag)});
}

Messages::InventoryInfos Belongings::InfosOf(const Session& session) {
    const Player& player = Of(session);
    return {.EntityId = session.PlayerId,
            .MaxSize = BagSize,
            .LockedItemIds = {player.Locked.begin(), player.Locked.end()},
            .ProtectedItems = {NeededOf(session, player.Bag)}};
}

// Sends the whole state, where Change sends just the differences.
void Belongings::SendBag(Session& session) {
    const Player& player = Of(session);
    Messages::Inventory bag{.EntityId = session.PlayerId, .InventoryInfos = InfosOf(session), .Wallet = player.Wallet};
    bag.InventoryItems = {session.PlayerId, player.Bag};
    session.Send(bag);
}

void Belongings::SendInfos(Session& session) {
    session.Send(InfosOf(session));
}

bool Belongings::Pay(Session& session, Currency currency, std::int64_t amount) {
    Messages::Wallet& wallet = Of(session).Wallet;
    if (WalletExtension::GetBalance(wallet, currency) < amount)
        return false;
    // Paid money goes first. With 20 paid and 15 unpaid gems, a price of 30 takes all 20 and then
    // 10 of the others, which leaves 5. A currency that he never paid for gets an entry of 0 here,
    // so the price comes from the unpaid side. The amount must not be negative.
    std::int64_t& paid = wallet.PaidBalances[currency];
    const std::int64_t fromPaid = std::min(paid, amount);
    paid -= fromPaid;
    wallet.UnpaidBalances[currency] -= amount - fromPaid;
    SendWallet(session);
    return true;
}

bool Belongings::Charge(Session& session, Currency currency, std::int64_t amount, std::uint32_t request) {
    // An amount of 0 or less counts as paid without a call to Pay, so no wallet is sent for it.
    if (amount <= 0 || Pay(session, currency, amount))
        return true;
    session.Refuse(currency == Currency::Gem      ? "젬이 부족합니다."
                   : currency == Currency::TStone ? "티스톤이 부족합니다."
                   : currency == Currency::Coin   ? "동전이 부족합니다."
                                                  : "마일리지가 부족합니다.",
                   request);
    return false;
}

void Belongings::Earn(Session& session, Currency currency, std::int64_t amount) {
    // What is earned counts as unpaid, so Pay touches it last.
    Of(session).Wallet.UnpaidBalances[currency] += amount;
    SendWallet(session);
}

// Money and vouchers go into the wallet first and are told in one message, and the things follow
// together through Give. Room in the bag is not checked.
void Belongings::Receive(Session& session, const Messages::RewardInfo& reward) {
    Player& player = Of(session);
    if (reward.Currency)
        for (const auto& [currency, amount] : *reward.Currency)
            player.Wallet.UnpaidBalances[currency] += amount;
    if (reward.Vouchers)
        for (const Messages::VoucherInfo& won : *reward.Vouchers) {
            auto& vouchers = player.Wallet.Vouchers;
            // A voucher that he already has grows in number and does not get a second entry.
            const auto known = std::ranges::find(vouchers, won.VoucherId, &Messages::VoucherInfo::VoucherId);
            if (known == vouchers.end())
                vouchers.push_back(won);
            else
                known->Count += won.Count;
        }
    if (reward.Currency || reward.Vouchers)
        SendWallet(session);
    Items items;
    // Both lists are treated alike. A count of 3 makes three separate things, each with an id of
    // its own.
    for (const auto* things : {&reward.Items, &reward.RandomItems})
        if (*things)
            for (const Messages::RewardItem& thing : **things)
                for (int i = 0; i < thing.Count; ++i)
                    items.push_back(Make(thing.PrototypeId, thing.Level));
    if (!items.empty())
        Give(session, std::move(items));
}

void Belongings::SendWallet(Session& session) {
    session.Send(Messages::WalletUpdated{session.PlayerId, Of(session).Wallet});
}
}
