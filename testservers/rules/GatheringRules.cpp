/*
 * Lets players gather from plants, carcasses and fields, and lets wild plants grow again. A touch
 * names the source and makes its entry in _yields, which holds what is left for all players
 * together. Collect needs that entry: it checks right, skill, tool and room, then puts a Work into
 * _works, one per session. OnPoll ends the works whose time has come, and Finish gives out the
 * item and lowers the amount. An emptied plant goes from _yields into _gone until Grow brings it
 * back, while carcasses and fields are ended by the deed "clear".
 */
#include "testservers/rules/GatheringRules.h"

#include <algorithm>

#include "engine/text/Concat.h"
#include "gamedata/Naturals.h"
#include "gamedata/Prototypes.h"
#include "gamedata/Recipes.h"
#include "gamedata/Sources.h"
#include "gamedata/Tags.h"
#include "messages/entities/PlayerNotices.h"
#include "messages/items/Gathering.h"
#include "messages/progression/Skill.h"
#include "messages/world/Chunk.h"
#include "messages/world/Timer.h"
#include "messages/world/Touch.h"
#include "net/ProtocolMessages.h"
#include "testservers/Archipelago.h"
#include "testservers/Belongings.h"
#include "testservers/Buildings.h"
#include "testservers/GameServer.h"
#include "testservers/Island.h"
#include "testservers/World.h"
#include "testservers/rules/EstateRules.h"
#include "testservers/rules/Refusals.h"

using R7Network::PacketHeader;
using Shared::Region::Role;

namespace TestServers {
namespace {
// One thing that a collectible yields. Its Id becomes the id of the generator sent to the player,
// and by it Collect and Finish find their way back to this row.
struct Yield {
    std::string Id;  // of what is gathered
    std::string Prototype;
    int Amount = 1;
    float Duration = 1;
    engine::OrderedMap<std::string, int> Tools{{"bare_hands", 1}};  // by tag, one of which is needed
    std::string Skill;                                              // that it takes to get it off
    REFLECTED
};
REFLECT(Yield, Id, Prototype, Amount, Duration, Tools, Skill)

bool IsForBareHands(const Messages::Generator& generator) {
    return generator.ToolRequirements.Contains("bare_hands");
}
}

// Read once, when the rules are constructed, and shared by the handlers from then on.
struct GatheringRules::Data {
    engine::OrderedMap<std::string, std::vector<Yield>> Yields =
        World::Read<engine::OrderedMap<std::string, std::vector<Yield>>>("/gathering");
    Yaml::NaturalDict Naturals = World::Read<Yaml::NaturalDict>("/entity_types?category=natural");
    Yaml::GeneratorYaml Names = World::Read<Yaml::GeneratorYaml>("/assets/item/generator_client_data");
    Yaml::PrototypeYaml Prototypes = World::Read<Yaml::PrototypeYaml>("/assets/item/prototype_data");
    Yaml::RecipeDict Recipes = World::Read<Yaml::RecipeDict>("/assets/item/recipes");
    Yaml::TagYaml Tags = World::Read<Yaml::TagYaml>("/assets/tags");
};

// A gathering under way. It keeps ids instead of pointers to the source, because somebody else may
// empty that source before DoneAt.
struct GatheringRules::Work {
    Session* Player = nullptr;
    std::string EntityId;
    Point2 Tile;
    std::string Generator, Tool;
    std::uint32_t Request = 0;
    double DoneAt = 0;
};

// Stands here because deleting Data takes its full definition.
GatheringRules::~GatheringRules() = default;

// What grows in the wild has no id until somebody deals with it.
std::string GatheringRules::EntityIdOf(const Session& session, const std::string& entityId, const Point2& tile) const {
    // Built from island and tile alone, so that everybody who touches the same plant reaches the
    // same entry: tile 3, 4 on island "a" gives "natural-a-3-4".
    return !entityId.empty()
               ? entityId
               : engine::Concat("natural-", _server.RegionOf(session.PlayerId).Id, "-", tile.x, "-", tile.y);
}

GatheringRules::GatheringRules(GameServer& server) : _server(server), _data(std::make_unique<Data>()) {
    server.On<Messages::Touch>([this](Session& session, const Messages::Touch& touch, const PacketHeader& header) {
        Messages::Touched touched{.EntityId = touch.EntityId, .Level = 1};
        if (const Yaml::Natural* natural = _data->Naturals.Find(touch.EntityType)) {
            touched.EntityId = EntityIdOf(session, touch.EntityId, touch.Tile);
            touched.Collectible.CollectibleId = natural->collectible_id;
            touched.EntityName = ServerText::MessageId(std::string(natural->name));
            // The plant has just been given its id, and the island must learn it, since later
            // messages such as CollectibleChanged name the plant by id only.
            if (touch.EntityId.empty())
                _server.TellIsland(
                    session, Messages::AppearNatural{touched.EntityId, static_cast<std::uint16_t>(touch.EntityType),
                                                     touch.Tile});
        }
        // Has to come before the yield is looked up: a ripe field gets its CollectibleId from the
        // other rules, not from the naturals above.
        _server.Describe(session, touch, touched);
        // Until here only the id of the collectible is set; now it is replaced by the full state,
        // which YieldOf creates at the first touch.
        if (touched.Collectible.CollectibleId)
            touched.Collectible =
                SeenBy(session, YieldOf(touched.EntityId, *touched.Collectible.CollectibleId), touch.Tile);
        _server.Buildings->GreyOut(session, touched);
        session.Send(touched, header.Seq);
    });
    server.On<Messages::GetCollectible>(
        [this](Session& session, const Messages::GetCollectible& request, const PacketHeader& header) {
            // Only looks and never creates an entry. A source that nobody has touched, or that has
            // been cleared, gets no answer.
            if (const auto known = _yields.find(EntityIdOf(session, request.EntityId, request.Tile));
                known != _yields.end())
                session.Send(SeenBy(session, known->second, request.Tile), header.Seq);
        });
    server.On<Messages::Collect>([this](Session& session, const Messages::Collect& collect,
                                        const PacketHeader& header) {
        const auto known = _yields.find(EntityIdOf(session, collect.EntityId, collect.Tile));
        // No entry means that the source was emptied or never touched.
        if (known == _yields.end())
            return session.Refuse(Refusals::IsTaken, header.Seq);
        // Asked again although SeenBy greys out what is forbidden, because the request can come
        // without regard to what was shown.
        if (!MayGather(session, known->first, collect.Tile))
            return session.Refuse(Refusals::IsNotAllowed, header.Seq);
        const auto& generators = known->second.Generators;
        const auto generator = std::ranges::find(generators, collect.GeneratorId, &Messages::Generator::Id);
        // The source may still be there while this one yield has run out, as Finish removes it
        // from the list.
        if (generator == generators.end())
            return session.Refuse(Refusals::IsTaken, header.Seq);
        // Set by the cheat "unskilled". It is one value for the whole server, so the next request
        // of any player that gets this far uses it up; the exchange empties it again.
        if (!_lackingSkill.empty())
            return session.Send(Messages::SkillNeeded{std::exchange(_lackingSkill, {}), 1, "__base__"}, header.Seq);
        const auto& yields = _data->Yields.At(*known->second.CollectibleId);
        // The find can't miss: the generators were made from these same rows by GeneratorsOf.
        const std::string& skill = std::ranges::find(yields, generator->Id, &Yield::Id)->Skill;
        if (!skill.empty() && LevelOf(session, skill) < 1)
            return session.Send(Messages::SkillNeeded{skill, 1, "__base__"}, header.Seq);
        if (!HasTool(session, collect.ToolItemId, *generator))
            return session.Send(ToolsFor(session, *generator), header.Seq);
        if (!_server.Things().HasRoom(session, header.Seq))
            return;
        // He does one work at a time. An earlier one is dropped and its bracket closed before the
        // new bracket opens.
        OnLeave(session);
        session.SendBracket(header.Seq);
        // The modifier divides the time: at 0.25 a duration of 5 becomes 4, and at 0 it stays as
        // it is.
        const float duration = generator->Duration / (1 + _server.ModifierOf(session.PlayerId, "gathering_speed", {}));
        session.Send(Messages::Timer{duration}, header.Seq);
        // The tool is left empty where bare hands will do, even if he named one, so that Finish
        // doesn't wear it. The time here must be the one sent with the Timer, or his display and
        // the work would end apart.
        _works[&session] = {&session,
                            known->first,
                            collect.Tile,
                            collect.GeneratorId,
                            IsForBareHands(*generator) ? "" : collect.ToolItemId,
                            header.Seq,
                            _server.Now() + duration};
    });
    ServeTools();
}

bool GatheringRules::MayGather(const Session& session, const std::string& entityId, const Point2& tile) const {
    const EstateRules& land = *_server.Buildings->Land;
    // A building is judged by its own rights. Anything else is free to take except on the home
    // island, where the rights to the tile decide.
    if (const Buildings::Building* field = _server.Buildings->Find(entityId))
        return land.Allows(session, *field, Buildings::Rights::Take);
    return _server.RegionOf(session.PlayerId).Id != GameServer::HomeId ||
           land.Allows(session, tile, Buildings::Rights::Take);
}

// What he may not take is grey, and no tool would help.
Messages::Collectible GatheringRules::SeenBy(const Session& session, Messages::Collectible yield,
                                             const Point2& tile) const {
    // The yield came in by value, so greying it out for this player leaves the shared entry
    // untouched for the others.
    if (!MayGather(session, yield.EntityId, tile))
        for (Messages::Generator& generator : yield.Generators) {
            generator.Enabled = false;
            generator.ToolRequirements.Clear();
        }
    return yield;
}

bool GatheringRules::HasTool(Session& session, const std::string& toolId, const Messages::Generator& generator) const {
    if (IsForBareHands(generator))
        return true;
    const auto& bag = _server.Things().Of(session).Bag;
    const auto tool = std::ranges::find(bag, toolId, &Messages::Item::Id);
    // One fitting tag is enough. Where level 2 is required, a tag of level 2 or 3 will do and
    // level 1 won't.
    return tool != bag.end() && std::ranges::any_of(tool->Tags, [&](const Messages::Tag& tag) {
               const int* level = generator.ToolRequirements.Find(tag.Id);
               return level && tag.Level >= *level;
           });
}

// Tells him what he lacks: the names of the tags in his language, joined by commas, and the
// recipes whose product would serve.
Messages::ToolNeeded GatheringRules::ToolsFor(const Session& session, const Messages::Generator& generator) const {
    Messages::ToolNeeded needed{.Tags = generator.ToolRequirements};
    std::string names;
    for (const auto& [tag, level] : generator.ToolRequirements) {
        names += (names.empty() ? "" : ", ") + World::Translate(_data->Tags.At(tag).Name, session.Locale);
        // Recipes without a product are passed over, as there would be nothing to look up tags
        // for.
        for (const auto& [id, recipe] : _data->Recipes)
            if (!recipe.prototype_id.empty() && _server.Things().HasTag(recipe.prototype_id, tag, level))
                needed.RecipeIds.push_back(id);
    }
    needed.TagNames = {names};
    return needed;
}

Messages::Collectible& GatheringRules::YieldOf(const std::string& entityId, const std::string& collectible) {
    // An entry that exists is returned as it stands, so touching a source again doesn't refill it.
    // Only after it has been erased does the next touch start with full amounts.
    const auto [known, isNew] = _yields.try_emplace(entityId);
    if (isNew)
        known->second = {.EntityId = entityId,
                         .CollectibleId = collectible,
                         .Size = "medium",
                         .Generators = GeneratorsOf(collectible)};
    return known->second;
}

std::vector<Messages::Generator> GatheringRules::GeneratorsOf(const std::string& collectible) const {
    std::vector<Messages::Generator> generators;
    // A collectible without rows in the data gives an empty list, and the player sees something
    // that yields nothing.
    if (const auto* yields = _data->Yields.Find(collectible))
        for (const Yield& yield : *yields)
            generators.push_back({.Id = yield.Id,
                                  .Level = 1,
                                  .Name = ServerText::MessageId(std::string(_data->Names.At(yield.Id).name)),
                                  .Icon = _data->Prototypes.At(yield.Prototype).front().Icon,
                                  .Amount = yield.Amount,
                                  .Duration = yield.Duration,
                                  .ToolRequirements = yield.Tools,
                                  .Enabled = true});
    return generators;
}

// "collectible oak": what it yields. "unskilled logging": what is gathered next needs that skill.
bool GatheringRules::OnCheat(Session& session, const std::vector<std::string>& words, std::uint32_t request) {
    // Nothing is gathered here; the skill is only remembered until Collect asks for it.
    if (words.size() == 2 && words[0] == "unskilled") {
        _lackingSkill = words[1];
        session.Send(Messages::Info{.Text = {words[1]}}, request);
        return true;
    }
    if (words.size() != 2 || words[0] != "collectible")
        return false;
    // Built afresh from the data and not put into _yields, so it shows full amounts and belongs to
    // no entity.
    session.Send(Messages::Collectible{.CollectibleId = words[1], .Generators = GeneratorsOf(words[1])}, request);
    return true;
}

void GatheringRules::ServeTools() {
    _server.On<Messages::Tool_Collectibles>([this](Session& session, const auto&, const PacketHeader& header) {
        Messages::Tool_Collectibles answer;
        // Naturals without yields are left out, since nothing could be collected from them.
        for (const auto& [_, natural] : _data->Naturals)
            if (_data->Yields.Contains(natural.collectible_id))
                answer.Collectibles.push_back({natural.collectible_id, {natural.name}});
        session.Send(answer, header.Seq);
    });
    _server.On<Messages::Tool_Collect>([this](Session& session, const Messages::Tool_Collect& tool, const auto&) {
        // The level follows the collectible after a colon: "oak:3" means oak at level 3. Without a
        // colon, substr takes the whole text and the test below ends it.
        const std::size_t colon = tool.CollectibleId.find(':');
        const auto* yields = _data->Yields.Find(tool.CollectibleId.substr(0, colon));
        if (!yields || colon == std::string::npos)
            return;
        const int level = std::atoi(tool.CollectibleId.c_str() + colon + 1);
        // Given at once, without the checks, the waiting or the lowered amount of a real
        // gathering.
        if (const auto yield = std::ranges::find(*yields, tool.GeneratorId, &Yield::Id); yield != yields->end())
            _server.Things().Give(session, {_server.Things().Make(yield->Prototype, level)});
    });
}

void GatheringRules::OnLeave(Session& session) {
    // Without a work the extracted node is empty and nothing is sent. Collect calls this too, to
    // drop an earlier work.
    if (const auto work = _works.extract(&session))
        session.SendBracket(work.mapped().Request);
}

void GatheringRules::OnPoll() {
    const double now = _server.Now();
    Grow();
    // Finished works are copied out first, because erasing them inside the loop over _works would
    // break the iteration.
    std::vector<Work> done;
    for (const auto& [session, work] : _works)
        if (work.DoneAt <= now)
            done.push_back(work);
    for (const Work& work : done) {
        // Taken out before Finish runs, so that no later poll can finish the same work again.
        _works.erase(work.Player);
        MessageServer::Survive("A find fails", [&] { Finish(work); });
        // Closes the bracket that Collect opened. It follows Finish, so the result or the refusal
        // arrives inside it, and it is sent after a refusal too.
        work.Player->SendBracket(work.Request);
    }
}

void GatheringRules::Finish(const Work& work) {
    // Looked up anew, because others can gather from the same source at the same time and the last
    // piece may be gone. He gets nothing then, and his tool isn't used.
    const auto known = _yields.find(work.EntityId);
    auto* generators = known == _yields.end() ? nullptr : &known->second.Generators;
    const auto isMeant = [&](const Messages::Generator& generator) { return generator.Id == work.Generator; };
    if (!generators || std::ranges::none_of(*generators, isMeant))
        return work.Player->Refuse(Refusals::IsTaken, work.Request);
    const auto generator = std::ranges::find_if(*generators, isMeant);
    const auto& yields = _data->Yields.At(*known->second.CollectibleId);
    const std::string& id = std::ranges::find(yields, work.Generator, &Yield::Id)->Prototype;
    Messages::Item item = _server.Things().Make(id);
    item.Unstable = Archipelago::RoleOf(_server.RegionOf(work.Player->PlayerId).TemplateId) == Role::Risky;
    // Counted down before the test: an amount of 2 becomes 1 and stays, while 1 becomes 0 and is
    // removed. The answer is kept in ranOut, as the iterator is no longer valid after the erase.
    const bool ranOut = --generator->Amount <= 0;
    if (ranOut)
        generators->erase(generator);
    work.Player->Send(Messages::Collected{.Item = item, .Result = Shared::Item::Result::Success, .RanOut = ranOut},
                      work.Request);
    _server.Things().Give(*work.Player, {item});
    // The id is empty for work with bare hands, as Collect stored it.
    _server.Things().Use(*work.Player, work.Tool);
    _server.Did(*work.Player, "gather", id);
    // Something is left to gather, so the source stays and the island is only told to look at it
    // again.
    if (!generators->empty())
        return _server.TellIsland(*work.Player, Messages::CollectibleChanged{work.EntityId});
    // A carcass lies on no tile and is marked by a negative x, so there is no tile to clear or to
    // let grow again.
    const bool isCarcass = work.Tile.x < 0;
    if (isCarcass)
        _server.TellIsland(*work.Player, Messages::CollectibleChanged{work.EntityId});
    // Both end through the deed: OnDeed below erases the yield, and for a field FarmRules removes
    // the plant as well.
    if (isCarcass || _server.Buildings->Find(work.EntityId))
        _server.Did(*work.Player, "clear", work.EntityId);
    else
        Clear(*work.Player, work.EntityId, work.Tile);
}

// --- What is gone, and grows again

void GatheringRules::Clear(Session& session, const std::string& entityId, const Point2& tile) {
    constexpr double GrowingTime = 600;
    // A plant that grows again on this tile gets the same id, so a leftover entry would make it
    // come back empty.
    _yields.erase(entityId);
    // Kept by island and then by tile, with the time from which it may grow again.
    _gone[_server.RegionOf(session.PlayerId).Id][{tile.x, tile.y}] = _server.Now() + GrowingTime;
    _server.TellIsland(session, Messages::DisappearEntityOnTile{.EntityId = entityId, .Tile = tile});
}

bool GatheringRules::IsGone(const std::string& regionId, const Point2& tile) const {
    // True until Grow removes the tile, which can be later than its time if a building stands
    // there.
    const auto island = _gone.find(regionId);
    return island != _gone.end() && island->second.contains({tile.x, tile.y});
}

void GatheringRules::Grow() {
    const double now = _server.Now();
    for (auto& [regionId, tiles] : _gone)
        std::erase_if(tiles, [&, &regionId = regionId](const auto& gone) {
            const Point2 tile(gone.first.first, gone.first.second);
            // On the home island a tile that has been built on stays in the list past its time. It
            // is tried again at each poll, so the plant returns once the building is gone.
            if (gone.second > now || (regionId == GameServer::HomeId && _server.Buildings->At(tile)))
                return false;
            // Only players on that island are told; for those who are elsewhere the entry just
            // goes.
            for (const auto& player : _server.Everybody())
                if (const Messages::Region here = _server.RegionOf(player->PlayerId); here.Id == regionId)
                    player->Send(Messages::GardenDiff{.Chunk = {tile.x / Island::ChunkSize, tile.y / Island::ChunkSize},
                                                      ._GardenDiff = _server.IslandOf(here).Garden(tile)});
            return true;
        });
}

void GatheringRules::OnDeed(Session&, const std::string& deed, const std::string& what) {
    // The next touch then makes a new entry from whatever grows there by that time.
    if (deed == "clear")  // a field, where something else may grow next
        _yields.erase(what);
}
}
