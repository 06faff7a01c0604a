/*
 * Answers requests about recipes, blueprints, crafts, dyes, repairs and workbenches. Work done by
 * hand goes through Begin, which keeps one entry per session; OnPoll runs its finish when the time
 * is up, or drops it if the player has moved. Such work uses things up in its finish, so stopping
 * early costs nothing. Work entrusted to a bench takes its materials at once and waits in the
 * server's Workbenches until OnPoll turns it into goods. Levels come from the materials in the
 * bag, so they are read before those are taken.
 */
#include "testservers/rules/CraftRules.h"

#include <algorithm>

#include "engine/text/Concat.h"
#include "gamedata/Blueprints.h"
#include "gamedata/ItemColor.h"
#include "gamedata/Recipes.h"
#include "messages/items/Craft.h"
#include "messages/items/Dye.h"
#include "messages/items/Recipes.h"
#include "messages/items/Repair.h"
#include "messages/progression/Rewarded.h"
#include "messages/world/Timer.h"
#include "messages/world/Touch.h"
#include "net/ProtocolMessages.h"
#include "testservers/Buildings.h"
#include "testservers/GameServer.h"
#include "testservers/World.h"
#include "testservers/rules/Refusals.h"

using R7Network::PacketHeader;
using Shared::Item::Result;

namespace TestServers {
namespace {

constexpr float SecondsToCraft = 3, SecondsToRepair = 2;
// The craft whose count is a multiple of 8 fails, so 7 go well in between. That is the 0.875 shown
// to players (7 / 8); change them together.
constexpr int EveryOtherFails = 8;    // so many crafts go well before one doesn't
constexpr const char* Base = "base";  // the slot of what is changed
constexpr const char* CannotMake = "만들 수 없는 물건입니다.";
constexpr const char* IsDone = "이미 끝난 제작입니다.";

std::vector<std::string> ToList(const std::set<std::string>& ids) {
    return {ids.begin(), ids.end()};
}

// Liking twice, or unliking what was never liked, changes nothing.
void Set(std::set<std::string>& ids, const std::string& id, bool isIn) {
    if (isIn)
        ids.insert(id);
    else
        ids.erase(id);
}

// Dyes have windows of their own.
bool IsOfColors(const Yaml::Recipe& recipe) {
    return recipe.subcategory == "dye";
}

// Gives a reference into the item, so writing to it recolours the item. A channel without a colour
// is first filled with white. Channel 0 is R, 1 is G, and everything else falls to B.
std::string& ChannelOf(Messages::Item& item, int channel) {
    std::optional<std::string>& color = channel == 0 ? item.ColorR : channel == 1 ? item.ColorG : item.ColorB;
    return color ? *color : color.emplace("FFFFFF");
}
}

// Both tables are read once, when the rules are constructed, and serve as the lookup for each
// later request.
struct CraftRules::Data {
    Yaml::RecipeDict Recipes = World::Read<Yaml::RecipeDict>("/assets/item/recipes");
    Yaml::BlueprintDict Blueprints = World::Read<Yaml::BlueprintDict>("/assets/building/blueprints");
};

// Stands here and not in the header because the unique_ptr can only delete Data where its
// definition is known.
CraftRules::~CraftRules() = default;

CraftRules::CraftRules(GameServer& server) : _server(server), _data(std::make_unique<Data>()) {
    ServeLists();
    ServeCrafts();
    ServeDyes();
    ServeRepairs();
    ServeWorkbenches();
}

// --- What the players know. Iron is for others.

void CraftRules::SendRecipes(Session& session, std::uint32_t request) {
    // A player without likes gets an empty entry here, so the list is simply empty. The set keeps
    // the ids sorted and free of duplicates.
    Messages::Recipes answer{.LikedRecipeIds = ToList(_likes[session.PlayerId].Recipes)};
    for (const auto& [id, recipe] : _data->Recipes)
        if (!IsOfColors(recipe) && !id.starts_with("iron"))
            answer.Ids.push_back(id);
    // The last listed recipe is announced as new. back() needs a list that isn't empty, so at
    // least one recipe must pass the filter above.
    answer.NewRecipeIds = {answer.Ids.back()};
    session.Send(answer, request);
}

void CraftRules::SendBlueprints(Session& session, std::uint32_t request) {
    Messages::ArtifactBlueprints answer{.LikedBlueprintIds = ToList(_likes[session.PlayerId].Blueprints)};
    for (const auto& [id, blueprint] : _data->Blueprints)
        if (!blueprint.slots.empty())  // ports are nobody's to build
            answer.Ids.push_back(id);
    session.Send(answer, request);
}

void CraftRules::ServeLists() {
    _server.On<Messages::GetRecipes>(
        [this](Session& session, const auto&, const PacketHeader& header) { SendRecipes(session, header.Seq); });
    _server.On<Messages::GetArtifactBlueprints>(
        [this](Session& session, const auto&, const PacketHeader& header) { SendBlueprints(session, header.Seq); });
    // A changed like is answered with the whole list again, under the same request, so the reply
    // already shows the new state.
    _server.On<Messages::SetRecipeLike>(
        [this](Session& session, const Messages::SetRecipeLike& request, const PacketHeader& header) {
            Set(_likes[session.PlayerId].Recipes, request.RecipeId, request.Like);
            SendRecipes(session, header.Seq);
        });
    _server.On<Messages::SetBlueprintLike>(
        [this](Session& session, const Messages::SetBlueprintLike& request, const PacketHeader& header) {
            Set(_likes[session.PlayerId].Blueprints, request.BlueprintId, request.Like);
            SendBlueprints(session, header.Seq);
        });
}

// --- Work that takes its time

void CraftRules::Begin(Session& session, std::uint32_t request, float seconds, std::function<void()> finish) {
    // A higher speed shortens the wait: with a modifier of 0.5, 3 seconds become 2.
    seconds /= 1 + _server.ModifierOf(session.PlayerId, "crafting_speed", {});
    // This bracket opens the answer and a second one with the same request closes it, in OnPoll or
    // OnLeave. What the finish sends falls between the two.
    session.SendBracket(request);
    session.Send(Messages::Timer{seconds}, request);
    // There is one entry per session, so beginning anew replaces the earlier work and its finish
    // never runs. The position is kept to notice when he walks away.
    _works[&session] = {_server.Now() + seconds, request, std::move(finish), _server.Places[session.PlayerId].Position};
}

// Also called by OnPoll for those who moved. The finish is thrown away without running, and the
// bracket is closed so that the request still comes to an end.
void CraftRules::OnLeave(Session& session) {
    const auto work = _works.find(&session);
    if (work == _works.end())
        return;
    session.SendBracket(work->second.Request);
    _works.erase(work);
}

void CraftRules::OnPoll() {
    const double now = _server.Now();
    // Both lists are filled first and worked through afterwards, because OnLeave and the loop over
    // the done ones erase from the map that is being walked here. Work is copied, so its finish
    // and all it has captured outlive the erased entry.
    std::vector<std::pair<Session*, Work>> done;
    std::vector<Session*> gone;  // who walks away has stopped
    for (const auto& [session, work] : _works)
        if (_server.Places[session->PlayerId].Position != work.Place)
            gone.push_back(session);
        else if (work.DoneAt <= now)
            done.emplace_back(session, work);
    for (Session* session : gone)
        OnLeave(*session);
    for (const auto& [session, work] : done) {
        // Erased before the finish runs, so work that a finish might begin for the same session
        // would not be wiped out afterwards.
        _works.erase(session);
        MessageServer::Survive("A craft fails", work.Finish);
        session->SendBracket(work.Request);
    }
    for (auto& [_, bench] : _server.Workbenches)
        std::erase_if(bench.Craftings, [&, &bench = bench](const Messages::Crafting& crafting) {
            // A craft begun at 100 with a duration of 60 stays until 160. Skipping sets the
            // duration to 0, which makes it due at the next poll.
            if (crafting.Since + crafting.Duration > now)
                return false;
            // Takes the level out of the map and hands it over in one step. Every running craft
            // needs its entry here: Entrust adds it, and cancelling removes it together with the
            // craft.
            const int level = _levels.extract(crafting.Id).mapped();
            // The goods are made only now, from the recipe and the stored level, and keep the id
            // of the craft. They stay on the bench and still fill a place there.
            bench.Crafteds.push_back({crafting.Id, Make(_data->Recipes.At(crafting.RecipeId), level)});
            return true;
        });
}

// --- Crafts

bool CraftRules::MayUse(Session& session, const std::optional<Messages::PropKey>& workbench, std::uint32_t request) {
    // Work without a bench needs no permission. Callers just return on false and send nothing
    // themselves, which is why the request is passed on.
    return !workbench || _server.Buildings->Allows(session, workbench->EntityId,
                                                   Buildings::NeededFor(Buildings::Verb::Craft), request);
}

// The pointer leads into the bag itself, so changes through it change his own item. Look the item
// up again after anything has been taken from the bag. Null means that he doesn't have it.
Messages::Item* CraftRules::Find(Session& session, const std::string& id) {
    auto& bag = _server.Things().Of(session).Bag;
    const auto item = std::ranges::find(bag, id, &Messages::Item::Id);
    return item == bag.end() ? nullptr : &*item;
}

// Ids that aren't in the bag are passed over, which lets an estimate work with an incomplete
// choice. Call it before UseUp, since afterwards the items can't be found any more.
int CraftRules::LevelOf(Session& session, const Materials& materials) {
    Belongings::Items items;
    for (const auto& [slot, ids] : materials)
        for (const std::string& id : ids)
            if (const Messages::Item* item = Find(session, id))
                items.push_back(*item);
    return Belongings::LevelOf(items);
}

// What he has given away since he began cannot be used up.
bool CraftRules::UseUp(Session& session, const Materials& materials, std::uint32_t request) {
    // All slots are gathered and checked before anything is taken, so one missing item leaves the
    // whole bag untouched. An empty list passes, as when a change needs nothing but its base.
    Belongings::Ids all;
    for (const auto& [slot, ids] : materials)
        all.insert(all.end(), ids.begin(), ids.end());
    if (std::ranges::any_of(all, [&](const std::string& id) { return !Find(session, id); })) {
        session.Refuse(Refusals::LacksMaterials, request);
        return false;
    }
    _server.Things().Take(session, all);
    return true;
}

// A recipe with a count of 0 still yields one item. Each one is made separately.
Belongings::Items CraftRules::Make(const Yaml::Recipe& recipe, int level) {
    Belongings::Items made;
    for (int i = 0; i < std::max(recipe.count, 1); ++i)
        made.push_back(_server.Things().Make(recipe.prototype_id, level));
    return made;
}

void CraftRules::ServeCrafts() {
    _server.On<Messages::EstimateCraft>(
        [this](Session& session, const Messages::EstimateCraft& request, const PacketHeader& header) {
            const Yaml::Recipe* recipe = _data->Recipes.Find(request.RecipeId);
            if (!recipe)
                return session.Refuse(CannotMake, header.Seq);
            Messages::CraftEstimation estimation{.Level = LevelOf(session, request.Materials),
                                                 .Durability = {100, 100},
                                                 .ModifiableCount = 2,
                                                 .SuccessRate = 0.875f};
            // Tags are kept by id, so a later one with the same id replaces the level of the
            // earlier one.
            const auto tellTags = [&estimation](const Messages::Item& item) {
                for (const auto& tag : item.Tags)
                    estimation.Tags[tag.Id] = tag.Level;
            };
            // A recipe without a prototype makes nothing new but changes the item in the base
            // slot. If no base is chosen yet, the estimate has only the recipe's name and the
            // defaults above.
            if (recipe->prototype_id.empty()) {
                estimation.Name = {std::string(recipe->name)};
                const Belongings::Ids base = request.Materials.Get(Base);
                if (const Messages::Item* item = base.empty() ? nullptr : Find(session, base.front())) {
                    // Sharpen works on a copy, so the estimate shows the outcome while the item in
                    // the bag stays as it is.
                    const Messages::Item changed = Sharpen(*item);
                    estimation.PrototypeId = changed.Prototype;
                    estimation.Name = changed.Name;
                    estimation.Level = changed.Level;
                    estimation.ModifiableCount = changed.ModifiableCount;
                    tellTags(changed);
                    if (changed.Durability)
                        estimation.Durability = {changed.Durability->Get(0), changed.Durability->Max(0)};
                }
            } else {
                // A trial piece that is only looked at and never given to him.
                const Messages::Item result = _server.Things().Make(recipe->prototype_id, estimation.Level);
                estimation.PrototypeId = result.Prototype;
                estimation.Name = result.Name;
                tellTags(result);
                estimation.UnrevealedRareTagCount = estimation.Level > 2 ? 1 : 0;
            }
            session.Send(estimation, header.Seq);
        });
    _server.On<Messages::Craft>([this](Session& session, const Messages::Craft& request, const PacketHeader& header) {
        const Yaml::Recipe* recipe = _data->Recipes.Find(request.RecipeId);
        // Dyes are turned away here because they go through Stain, with messages of their own.
        if (!recipe || IsOfColors(*recipe))
            return session.Refuse(CannotMake, header.Seq);
        if (!MayUse(session, request.Workbench, header.Seq))
            return;
        // The order matters: a recipe without a prototype must leave here, because the steps below
        // make items from that prototype.
        if (recipe->prototype_id.empty())
            return Modify(session, request.Materials, header.Seq);
        // Without a bench, even a recipe that can be entrusted is made by hand through Craft.
        if (recipe->entrusts && request.Workbench)
            return Entrust(session, request.RecipeId, request.Materials, request.Workbench->EntityId, header.Seq);
        // One batch is made at level 1 just to measure how much room it takes, and then dropped.
        // The real one is made when the work ends.
        if (!_server.Things().HasRoom(session, header.Seq, Belongings::SizeOf(Make(*recipe, 1))))
            return;
        Craft(session, request.RecipeId, request.Materials, header.Seq);
    });
}

void CraftRules::Craft(Session& session, const std::string& recipeId, const Materials& materials,
                       std::uint32_t request) {
    // The recipe id and the materials are captured as copies, because the finish runs in a later
    // poll, long after the message has been handled.
    Begin(session, request, SecondsToCraft, [this, &session, recipeId, materials, request] {
        const int level = LevelOf(session, materials);
        if (!UseUp(session, materials, request))
            return;
        // The materials are already gone here, so a failure costs them too. Items then stays
        // empty, and the loop at the end reports no craft.
        Messages::Crafted crafted{.Result = ++_crafts % EveryOtherFails == 0 ? Result::BigFailure : Result::Success,
                                  .ActionInfo = {.ActionLevel = level,
                                                 .PotentialLevel = level,
                                                 .RelatedCategory = Shared::Skill::Category::Weaponcrafting,
                                                 .SuccessRatio = 0.875f}};
        if (crafted.Result == Result::Success) {
            crafted.Items = Make(_data->Recipes.At(recipeId), level);
            _server.Things().Give(session, crafted.Items);
        }
        session.Send(crafted, request);
        for (const Messages::Item& item : crafted.Items)
            _server.Did(session, "craft", item.Prototype);
    });
}

// A tool is as good as new, a few times.
Messages::Item CraftRules::Sharpen(Messages::Item item) {
    // Takes the item by value: an estimate can throw the result away, and Modify writes it back.
    // Each call uses up one of the changes left and fills the durability to its maximum. An item
    // without durability only has its counts changed.
    --item.ModifiableCount;
    ++item.ModifiedCount;
    if (item.Durability)
        Belongings::SetDurability(item, item.Durability->Max(0), item.Durability->Max(0));
    return item;
}

void CraftRules::Modify(Session& session, const Materials& materials, std::uint32_t request) {
    const Belongings::Ids base = materials.Get(Base);
    const Messages::Item* item = base.empty() ? nullptr : Find(session, base.front());
    if (!item || item->ModifiableCount <= 0)
        return session.Refuse("더 손볼 수 없는 물건입니다.", request);
    Begin(session, request, SecondsToCraft, [this, &session, materials, request, id = item->Id] {
        Materials used = materials;
        // The base is changed and not consumed, so it has to leave the list before UseUp takes the
        // rest.
        used.Remove(Base);
        // Checked before UseUp, so nothing is consumed if the base has left the bag since he
        // began.
        Messages::Item* changed = Find(session, id);
        if (!changed)
            return session.Refuse(Refusals::LacksMaterials, request);
        if (!UseUp(session, used, request))
            return;
        // UseUp has taken things out of the bag, so the earlier pointer may no longer lead to this
        // item.
        changed = Find(session, id);
        *changed = Sharpen(*changed);
        const Messages::Item result = *changed;
        _server.Things().Change(session, {result}, {});
        session.Send(Messages::Crafted{.Result = Result::Success, .Items = {result}}, request);
    });
}

// --- Workbenches that go on by themselves

void CraftRules::Entrust(Session& session, const std::string& recipeId, const Materials& materials,
                         const std::string& workbench, std::uint32_t request) {
    // A bench that was never used gets its entry here.
    Messages::Workbench& bench = _server.Workbenches[workbench];
    // Finished goods count as well as running crafts: with a capacity of 3, two running and one
    // finished leave no place. A capacity of 0 means no limit.
    if (bench.Capacity > 0 && bench.Craftings.size() + bench.Crafteds.size() >= bench.Capacity)
        return session.Refuse("작업대에 빈자리가 없습니다.", request);
    const auto seconds = static_cast<float>(_data->Recipes.At(recipeId).duration_wait);
    const int level = LevelOf(session, materials);
    if (!UseUp(session, materials, request))
        return;
    const double now = _server.Now();
    // One gem per minute, but at least one: 600 seconds cost 10 gems, 30 seconds cost 1. The gauge
    // below starts at this price and reaches 0 when the craft is due.
    const float gems = std::max(1.0f, seconds / 60);
    // The counter is shared with crafts by hand, so an entrusted craft also moves the next failure
    // closer.
    const std::string id = engine::Concat("craft-", ++_crafts);
    _levels[id] = level;
    _server.Crafters[id] = session.PlayerId;
    bench.Craftings.push_back(
        {.Id = id,
         .RecipeId = recipeId,
         .Since = now,
         .Duration = seconds,
         .SkipCost = std::make_shared<const Gauge>(gems, 0.0f, Gauge::Nodes{{now, gems}, {now + seconds, 0.0f}})});
    // No Begin here: the player is free at once, may walk away, and the bench goes on without him.
    session.Send(Messages::CraftStartedOnWorkbench{workbench, seconds}, request);
}

void CraftRules::ServeWorkbenches() {
    _server.On<Messages::GetWorkbench>(
        [this](Session& session, const Messages::GetWorkbench& request, const PacketHeader& header) {
            session.Send(_server.Workbenches[request.EntityId], header.Seq);
        });
    _server.On<Messages::CancelCrafting>([this](Session& session, const Messages::CancelCrafting& request,
                                                const PacketHeader& header) {
        const Buildings::Building* bench = _server.Buildings->Find(request.EntityId);
        // The one who entrusted the craft may cancel it, and so may a master of the building.
        if (bench && _server.Crafters[request.CraftingId] != session.PlayerId &&
            !_server.Buildings->IsMaster(session, *bench))
            return session.Refuse(Refusals::IsOthersWork, header.Seq);
        const auto cancelled = std::erase_if(_server.Workbenches[request.EntityId].Craftings,
                                             [&](const auto& crafting) { return crafting.Id == request.CraftingId; });
        // Finished crafts have moved to Crafteds, so they can't be found here and count as done.
        if (cancelled == 0)
            return session.Refuse(IsDone, header.Seq);
        // The craft is off the bench, so OnPoll will never collect its level.
        _levels.erase(request.CraftingId);
        session.Send(Messages::OK{}, header.Seq);
    });
    _server.On<Messages::SkipEntrustedCraft>(
        [this](Session& session, const Messages::SkipEntrustedCraft& request, const PacketHeader& header) {
            auto& craftings = _server.Workbenches[request.EntityId].Craftings;
            const auto crafting = std::ranges::find(craftings, request.CraftingId, &Messages::Crafting::Id);
            if (crafting == craftings.end())
                return session.Refuse(IsDone, header.Seq);
            // The price has fallen since the start and is cut to whole gems: 2.9 costs 2, and less
            // than 1 costs nothing.
            const auto price = static_cast<std::int64_t>(crafting->SkipCost->Get(_server.Now()));
            if (!_server.Things().Charge(session, Shared::Economy::Currency::Gem, price, header.Seq))
                return;
            // Only marks it as due. The next OnPoll makes the goods, so the level and Crafteds are
            // handled in one place.
            crafting->Duration = 0;
            session.Send(Messages::OK{}, header.Seq);
        });
}

// --- Colours

void CraftRules::ServeDyes() {
    _server.On<Messages::Dye>([this](Session& session, const Messages::Dye& request, const PacketHeader& header) {
        if (MayUse(session, request.Workbench, header.Seq))
            Stain(session, static_cast<int>(request.Channel), request.Materials, header.Seq, false);
    });
    _server.On<Messages::Bleach>([this](Session& session, const Messages::Bleach& request, const PacketHeader& header) {
        if (MayUse(session, request.Workbench, header.Seq))
            Stain(session, static_cast<int>(request.Channel), request.Materials, header.Seq, true);
    });
}

void CraftRules::Stain(Session& session, int channel, const Materials& materials, std::uint32_t request,
                       bool bleaches) {
    // Both kinds of work share this path; the flag picks the slot that is used up and the change
    // made to the colour.
    const Belongings::Ids base = materials.Get(Base), dyes = materials.Get(bleaches ? "bleach" : "dye");
    if (base.empty() || dyes.empty() || channel < 0)
        return session.Refuse(Refusals::LacksMaterials, request);
    Begin(session, request, SecondsToCraft, [=, this, &session] {
        // Looked for again at the end of the work, because he may have given the item or the dye
        // away in the meantime.
        if (!Find(session, base.front()) || !Find(session, dyes.front()))
            return session.Refuse(Refusals::LacksMaterials, request);
        const Belongings::Items used = _server.Things().Take(session, dyes);
        // Looked up only after the dyes are taken, so that the pointer and the colour reference
        // below stay good.
        Messages::Item* item = Find(session, base.front());
        std::string& color = ChannelOf(*item, channel);
        // Holds just the one channel, so its index is 0 here whichever channel was chosen. The
        // dye's own colour is read from its R channel.
        ItemColor colors{std::string_view(color)};
        if (bleaches)
            colors.Bleaching(0, 0.5f);
        else
            colors.Dyeing(0, ItemColor(used.front().ColorR.value_or("FFFFFF"))[0], 0.5f);
        // Writes through the reference straight into the item, so this must come before the item
        // is sent.
        color = colors.ToHexes().front();
        --item->ModifiableCount;
        ++item->ModifiedCount;
        _server.Things().Change(session, {*item}, {});
        session.Send(Messages::Crafted{.Result = Result::Success, .Items = {*item}}, request);
    });
}

// --- Repairs

void CraftRules::ServeRepairs() {
    _server.On<Messages::RepairItem>([this](Session& session, const Messages::RepairItem& request,
                                            const PacketHeader& header) {
        const Messages::Item* item = Find(session, request.ItemId);
        if (!item || !item->Durability)
            return session.Refuse("고칠 수 없는 물건입니다.", header.Seq);
        Begin(session, header.Seq, SecondsToRepair, [this, &session, request, reply = header.Seq] {
            const std::string& id = request.ItemId;
            // He may have lost the item while he worked, and this check comes before he pays
            // anything.
            if (!Find(session, id))
                return session.Refuse("고칠 수 없는 물건입니다.", reply);
            const int price = Find(session, id)->RepairRequirement->RepairPerformance;
            // Without kits he pays in gems, as many as the item's requirement says. With kits
            // those are used up and no gems are charged. If either fails, the item stays as it
            // was.
            if (request.KitItemIds.empty()
                    ? !_server.Things().Charge(session, Shared::Economy::Currency::Gem, price, reply)
                    : !UseUp(session, {{"kits", request.KitItemIds}}, reply))
                return;
            Messages::Item* repaired = Find(session, id);
            // Each repair lowers the maximum by 5 and then fills it: an item with a maximum of 100
            // comes back with 95 of 95. The item is looked up again because kits may have left the
            // bag.
            const float most = repaired->Durability->Max(0) - 5;
            Belongings::SetDurability(*repaired, most, most);
            _server.Things().Change(session, {*repaired}, {});
            session.Send(Messages::Rewarded{.Effect = Messages::RepairEffect{.Result = Result::Success, .ItemId = id}});
        });
    });
}
}
