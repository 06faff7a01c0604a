/*
 * Keeps the buildings of the home island and decides who may do what with them. The constructor
 * sets up those that have always been there. Place, Raise and Finish take a building through its
 * stages and fill in Look, the message that clients get. Most changes to a building alter that
 * state silently, so callers follow them with Tell, TellLook or Replace. For rights, NeededFor
 * turns an interaction into the right it takes and Land judges it; without Land, Allows refuses
 * nobody.
 */
#include "testservers/Buildings.h"

#include <algorithm>
#include <limits>

#include "engine/text/Concat.h"
#include "engine/types/Reflect.h"
#include "gamedata/Artifacts.h"
#include "gamedata/Blueprints.h"
#include "messages/entities/DisappearEntity.h"
#include "messages/world/Touch.h"
#include "testservers/Belongings.h"
#include "testservers/Ground.h"
#include "testservers/Island.h"
#include "testservers/World.h"
#include "testservers/rules/EstateRules.h"
#include "testservers/rules/Refusals.h"

using engine::Concat;
using Shared::Artifact::BuildingState;
using Shared::Artifact::Condition;

namespace TestServers {
namespace {
constexpr double Lifetime = 14 * Day;  // without a repair

struct Plan {  // of one that has always been there
    std::string Blueprint;
    int X = 0, Y = 0;          // its tile
    int Width = 0, Depth = 0;  // in tiles; 0 for as large as such buildings are
    int Turns = 0;
    std::string Crop;
    std::string Founder = "carpenter";
    // "Completed" and "Built" lead to Finish and Raise. Any other word leaves the building as
    // Place made it, merely occupied.
    std::string State = "Completed";  // how far it is built
    // "Broken" means broken, and any other word but "Normal" means worn.
    std::string Condition = "Normal";
    engine::OrderedMap<int, std::string> AddOns;  // things by wall
    REFLECTED
};
REFLECT(Plan, Blueprint, X, Y, Width, Depth, Turns, Crop, Founder, State, Condition, AddOns)

GaugePtr WearsOut(double from, double to) {
    // Full at the first time and empty at the second.
    return std::make_shared<const Gauge>(100.0f, 0.0f, Gauge::Nodes{{from, 100}, {to, 0}});
}

Pair<std::string, std::string> AddOnOf(const Messages::Item& item) {
    // The first tag that fits wins, in this order: a thing tagged "window" gives "house_window"
    // and "window". Without a fitting tag both strings are empty.
    for (const char* type : {"window", "door", "wall_deco", "empty_door"})
        if (std::ranges::count(item.Tags, type, &Messages::Tag::Id))
            return {Concat("house_", type), type};
    return {};
}
}

struct Buildings::Data {
    Yaml::BlueprintDict Blueprints = World::Read<Yaml::BlueprintDict>("/assets/building/blueprints");
    Yaml::ArtifactPrototypeDict Prototypes =
        World::Read<Yaml::ArtifactPrototypeDict>("/entity_types?category=artifact");

    // The prototypes are keyed by entity type, so a search by name has to walk through them. The
    // caller compares the result with the end.
    auto FindPrototype(std::string_view blueprint) const {
        return std::ranges::find(Prototypes, blueprint, [](const auto& row) { return row.second.name; });
    }
};

const char* const Buildings::IsGone = "이미 사라진 건물입니다.";

// Defined here, where Data is complete, because the unique_ptr has to delete it.
Buildings::~Buildings() = default;

// Asks the server for things and for the time, so both have to be available before the buildings
// are constructed.
Buildings::Buildings(GameServer& server) : _server(server), _data(std::make_unique<Data>()) {
    for (const Plan& plan : World::Read<std::vector<Plan>>("/buildings")) {
        Building& building = Place(plan.Blueprint, {plan.X, plan.Y}, {plan.Width, plan.Depth},
                                   static_cast<Shared::Artifact::Rotation>(plan.Turns), plan.Founder);
        engine::OrderedMap<std::int32_t, Messages::Item> things;
        for (const auto& [wall, thing] : plan.AddOns)
            things[wall] = server.Things().Make(thing);
        SetAddOns(building, std::move(things));
        if (plan.Blueprint == "chest")
            for (const char* thing : {"log", "log", "plank", "plank", "iron_ore", "charcoal", "stew", "leather_vest"})
                building.Contents.push_back(server.Things().Make(thing));
        if (plan.State == "Completed")
            Finish(building);
        else if (plan.State == "Built")
            Raise(building);
        // Finish gives a Home to modular buildings alone, so others are passed over.
        if (plan.Founder == "carpenter" && building.Look.States.Home)
            building.Look.States.Home->ResidentEntityIds = {"haru", "mina"};
        if (!plan.Crop.empty()) {
            // Comes after Finish, which clears the crop of a field. Plant sets a time in the
            // future, so the next line moves it to now.
            Plant(building, plan.Crop, ServerText::MessageId("산딸기"));
            building.Look.States.Farming->GrowsUntil = server.Now();  // it has long been ripe
        }
        // Has to follow Finish, which would overwrite the durability with a fresh one.
        if (plan.Condition != "Normal") {
            const bool isBroken = plan.Condition == "Broken";
            const double now = server.Now();
            building.Look.Display.Condition = isBroken ? Condition::Broken : Condition::Worn;
            // Both gauges run out in two days. That of a worn building began 14 days ago, so 2 of
            // its 16 days are left; that of a broken one begins at time 0.
            building.Look.States.Durability = WearsOut(isBroken ? 0 : now - Lifetime, now + 2 * Day);
        }
    }
}

// --- What stands where

Buildings::Building* Buildings::Find(const std::string& id) {
    const auto found = All.find(id);
    return found == All.end() ? nullptr : &found->second;
}

bool Buildings::Building::Covers(const Point2& tile) const {
    // The low edge belongs to the building and the high edge does not: one at x = 10 that is 3
    // wide covers 10, 11 and 12. The size is already the turned one.
    const Point2 inside = tile - Look.Tile;
    return inside.x >= 0 && inside.y >= 0 && inside.x < Look.Size.x && inside.y < Look.Size.y;
}

// Furniture shares its tiles with the house around it, so more than one building can cover a tile.
// The first in the order of All is returned.
Buildings::Building* Buildings::At(const Point2& tile) {
    const auto found = std::ranges::find_if(All, [&tile](const auto& one) { return one.second.Covers(tile); });
    return found == All.end() ? nullptr : &found->second;
}

// With isInside, a tile where At finds a modular building still counts as free, so that things can
// be put into a house.
bool Buildings::IsFree(const Point2& tile, const Point2& size, bool isInside) {
    for (int x = 0; x < size.x; ++x)
        for (int y = 0; y < size.y; ++y)
            if (const Building* other = At(tile + Point2(x, y)); other && !(isInside && Has(*other, "Modular")))
                return false;
    return true;
}

std::vector<Point2> Buildings::FreeTilesAround(const Building& house) {
    const Messages::AppearArtifact& look = house.Look;
    std::vector<Point2> outside;
    // Runs from one tile before the building to one tile past it, corners included, and leaves out
    // the building itself. Around a house of 3 by 3 that is 25 - 9 = 16 tiles to try.
    for (int x = -1; x <= look.Size.x; ++x)
        for (int y = -1; y <= look.Size.y; ++y)
            if (const Point2 tile = look.Tile + Point2(x, y); !house.Covers(tile) && IsFree(tile, {1, 1}, false) &&
                                                              _server.Home().IsWayFree(CentreOf(tile), CentreOf(tile)))
                outside.push_back(tile);
    return outside;
}

// The distance to the closest building that stands in the way, or the largest float when there is
// none. Flat ones can be walked on or through and do not count.
float Buildings::RoomAround(const WorldPosition& place) const {
    constexpr std::string_view FlatOnes[] = {"Road", "Bridge", "Trap", "Growable"};
    float room = std::numeric_limits<float>::max();
    for (const auto& [id, building] : All) {
        const Messages::AppearArtifact& look = building.Look;
        const WorldPosition low{static_cast<float>(look.Tile.x) * TileSize, static_cast<float>(look.Tile.y) * TileSize};
        // Clamping the place to the rectangle gives its closest point. A place inside is its own
        // closest point, so the distance is 0.
        const WorldPosition nearest{std::clamp(place.x, low.x, low.x + static_cast<float>(look.Size.x) * TileSize),
                                    std::clamp(place.y, low.y, low.y + static_cast<float>(look.Size.y) * TileSize)};
        const float away = Distance(place, nearest);
        if (away < room && std::ranges::none_of(FlatOnes, [&](auto kind) { return Has(building, kind); }))
            room = away;
    }
    return room;
}

// Seats leads from the id of the furniture to the player on it. The whole of the furniture counts
// as taken, not just one tile.
bool Buildings::IsSeatTaken(const Point2& tile) {
    return std::ranges::any_of(Seats, [&](const auto& seat) {
        const Building* furniture = Find(seat.first);
        return furniture && furniture->Covers(tile);
    });
}

const Buildings::Building* Buildings::SeatOf(const std::string& playerId) {
    const auto seat = std::ranges::find(Seats, playerId, [](const auto& one) { return one.second; });
    return seat == Seats.end() ? nullptr : Find(seat->first);
}

// The name has to be a known blueprint, whereas PrototypeOf answers null for one it does not know.
const Yaml::Blueprint& Buildings::BlueprintOf(const std::string& name) const {
    return _data->Blueprints.At(name);
}

const Yaml::ArtifactPrototype* Buildings::PrototypeOf(std::string_view blueprint) const {
    const auto found = _data->FindPrototype(blueprint);
    return found == _data->Prototypes.end() ? nullptr : &found->second;
}

const Yaml::ArtifactPrototype* Buildings::PrototypeOf(int entityType) const {
    return _data->Prototypes.Find(entityType);
}

// Kinds of building are told apart by the components of their prototype. An unknown blueprint has
// none.
bool Buildings::Has(const Building& building, std::string_view component) const {
    const Yaml::ArtifactPrototype* prototype = PrototypeOf(building.Blueprint);
    return prototype && std::ranges::count(prototype->components, component) > 0;
}

// Whatever Visitor has founded counts as belonging to whoever asks.
bool Buildings::IsOf(const Session& player, const Building& building) {
    const std::string& founder = building.Look.FounderEntityId;
    return founder == player.PlayerId || founder == Visitor;
}

bool Buildings::IsMaster(const Session& player, const Building& building) const {
    // The land is judged by the building's first tile alone, even if the rest reaches beyond it.
    return IsOf(player, building) || (Land && Land->Owns(player, building.Look.Tile));
}

// An interaction that is not listed needs UseFacility, so a new one that gives, takes or destroys
// has to be entered here to ask for more.
Buildings::Rights Buildings::NeededFor(Verb verb) {
    using enum InteractionData::Interaction;
    switch (verb) {
        case OpenGate:
        case CloseGate:
            return Rights::Enter;
        case BuildArtifact:
        case Plant:
        case Watering:
        case Fertilize:
        case GrowRapidly:
        case AddProjectileToVehicle:
        case ChargeEffect:
            return Rights::Give;
        case Inventory:
        case UseWarehouse:
            // An open store works both ways, so it takes the combined right.
            return GiveOrTake;
        case Take:
        case Collect:
        case Uproot:
            return Rights::Take;
        case None:  // helps the owner, or does him no harm
        case CompleteArtifact:
        case HelpPostprocess:
        case RepairArtifact:
        case RepairArtifactImmediately:
        case SendReport:
        case WarpCargoToPrivate:  // a warphole serves everybody: its holder takes a fee, and can lose it
        case WarpCargoToClan:
        case GetCargoItems:
        case StartToOccupyCargoWarphole:
            return Rights::None;
        case DestructArtifact:
            return Rights::Destruct;
        default:
            return Rights::UseFacility;
    }
}

void Buildings::GreyOut(const Session& player, Messages::Touched& touched) const {
    const auto building = All.find(touched.EntityId);
    if (building == All.end() || !Land)
        return;
    const auto isDenied = [&](int verb) {
        return !Land->Allows(player, building->second, NeededFor(static_cast<Verb>(verb)));
    };
    // Denied interactions are copied to the other list before they are erased from this one; the
    // other way round they would be lost.
    for (const int verb : touched.Interactions)
        if (isDenied(verb))
            touched.AccessDeniedInteractions.push_back(verb);
    std::erase_if(touched.Interactions, isDenied);
    constexpr int Take = static_cast<int>(Verb::Take);
    // The dispenser is offered outside the list of interactions, so the right to take from it is
    // checked separately.
    if (touched.Dispenser && isDenied(Take)) {
        touched.Dispenser.reset();
        touched.AccessDeniedInteractions.push_back(Take);
    }
}

// In the wild, only who has built it.
bool Buildings::MayTakeDown(const Session& player, const Building& building) const {
    return IsMaster(player, building) || (Land && Land->Grants(player, building.Look.Tile, Rights::Destruct));
}

bool Buildings::Allows(Session& player, const std::string& id, Rights right, std::uint32_t request) {
    const Building* building = Find(id);
    // An id without a building passes. Whether it still stands is for the caller to find out.
    return !building || Allows(player, *building, right, request);
}

bool Buildings::Allows(Session& player, const Building& building, Rights right, std::uint32_t request) const {
    if (right == Rights::None || !Land || Land->Allows(player, building, right))
        return true;
    player.Refuse(Refusals::IsNotAllowed, request);
    return false;
}

bool Buildings::Ration(Session& player, Building& building, int count, std::uint32_t request) const {
    // Without a ration nothing is counted, and he may take what he likes.
    const std::optional<int> ration = Land ? Land->RationOf(player, building) : std::nullopt;
    if (!ration)
        return true;
    // Needs a finished building with an inventory, since Finish is what creates this access.
    Messages::InventoryAccess& access = *building.Look.States.Access->InventoryAccess;
    const double now = _server.Now();
    // A new period starts with the first taking after the old one has run out, and lasts a day
    // from then. It clears the counts of all players together, and creates the map that is used
    // below.
    if (access.TakenCountsValidUntil.value_or(0) <= now) {
        access.TakenCounts.emplace();
        access.TakenCountsValidUntil = now + Day;
    }
    int& taken = (*access.TakenCounts)[player.PlayerId];
    // All or nothing: with a ration of 5 and 3 taken, 2 more pass and 3 are refused. A refusal
    // leaves the count as it was.
    if (taken + count > *ration) {
        player.Refuse("지금은 더 꺼낼 수 없습니다.", request);
        return false;
    }
    taken += count;
    Tell(building);
    return true;
}

void Buildings::RefuseStranger(Session& session, std::uint32_t request) {
    session.Refuse("주인만 할 수 있는 일입니다.", request);
}

// --- How they come, age and go

Buildings::Building& Buildings::Place(const std::string& blueprint, const Point2& tile, const Point2& size,
                                      Shared::Artifact::Rotation rotation, const std::string& founder) {
    // The blueprint has to be among the prototypes, since the result of the search is used
    // unchecked.
    const auto& [entityType, prototype] = *_data->FindPrototype(blueprint);
    const std::string id = Concat("building-", ++_made);
    Building& building = All[id];
    building.Blueprint = blueprint;
    Messages::AppearArtifact& look = building.Look;
    // The parts carry the id as well because Tell and TellLook send them without the rest.
    look.EntityId = look.Display.EntityId = look.Tags.EntityId = look.States.EntityId = id;
    look.EntityType = static_cast<std::uint16_t>(entityType);
    look.Tile = tile;
    // A width of 0 asks for the size of the prototype.
    look.Size = size.x > 0 ? size : Point2(prototype.size[0], prototype.size[1]);
    // An odd number of quarter turns swaps the sides, so 3 by 2 becomes 2 by 3. This holds for a
    // given size too, which is therefore meant unturned.
    const bool isTurned = static_cast<int>(rotation) % 2 != 0;
    if (isTurned)
        std::swap(look.Size.x, look.Size.y);
    look.Rotation = rotation;
    look.FounderEntityId = founder;
    look.States.BuildingState = BuildingState::Occupied;
    look.States.Level = 1;
    look.States.MaxHealth = 100;
    // A building site lasts for a day, until Finish gives it its full lifetime.
    look.States.Durability = WearsOut(_server.Now(), _server.Now() + Day);
    look.Display.Condition = Condition::Normal;
    return building;
}

// Houses are put together from common parts, landmarks from models named after their blueprint,
// such as its name with "_mask" for "indoor_mask". Other buildings have a single look.
void Buildings::Raise(Building& building) const {
    auto& parts = building.Look.Display.Parts;
    building.Look.States.BuildingState = BuildingState::Built;
    if (Has(building, "Modular"))
        for (const char* part : {"tile", "roof", "pillar", "wall"})
            parts[part] = Concat("house_", part);
    else if (Has(building, "Landmark"))
        for (const auto& [part, model] : {std::pair("floor", "floor"),
                                          {"front", "front"},
                                          {"back", "back"},
                                          {"indoor_mask", "mask"},
                                          {"night_light", "light"}})
            parts[part] = Concat(building.Blueprint, '_', model);
    else
        parts["common"] = BlueprintOf(building.Blueprint).default_look;
}

void Buildings::Finish(Building& building) const {
    // Comes first because it sets the state to Built, which is overwritten below.
    Raise(building);
    Messages::ArtifactState& state = building.Look.States;
    state.BuildingState = BuildingState::Completed;
    state.Postprocess.reset();
    state.Durability = WearsOut(_server.Now(), _server.Now() + Lifetime);
    // Emplacing starts these afresh, so finishing a building a second time would lose its settings
    // of access.
    state.Access.emplace();
    state.Stats.emplace();
    if (Has(building, "Inventory")) {
        state.Inventory.emplace();
        state.Access->InventoryAccess.emplace();
    }
    // Replaces the whole list, so the tag of a workbench has to be added after it.
    building.Look.Tags._Tags = {{"sturdy", 1}};
    if (Has(building, "Workbench"))
        building.Look.Tags._Tags.push_back({building.Blueprint, 2});
    if (Has(building, "Modular"))
        state.Home.emplace().Capacity = 4;
    if (Has(building, "Growable"))
        building.Look.Display.Crop = "";
    if (Has(building, "Cage"))
        state.Cage = {.Size = 6, .RemainSize = 6};
    // With 300 of 1000 invested at the start, seven units of 100 remain.
    if (Has(building, "Crack"))
        state.Crack = {
            .CurrentInvestment = 300,
            .RequiredInvestment = 1000,
            .InvestmentUnit = 100,
            .PotentialBiocoms = {ServerText::MessageId("바람받이 풀밭"), ServerText::MessageId("소나무 언덕")}};
    if (Has(building, "Catapult"))
        state.Catapult = {.RotSpeed = 60,
                          .RequiredProjectileTags = {"stone"},
                          .Atk = 120,
                          .AtkRangeMin = 600,
                          .AtkRangeMax = 2600,
                          .DmgRadius = 250,
                          .Cooltime = 5,
                          .RemainedProjectilesSize = 6,
                          .MaxProjectilesSize = 10};
}

// Ends a repair and starts the lifetime anew. Unlike Finish, it leaves access, inventory and
// contents alone.
void Buildings::Renew(Building& building) const {
    Messages::ArtifactState& state = building.Look.States;
    state.Repairement.reset();
    state.RepairImmediateCost.reset();
    state.Durability = WearsOut(_server.Now(), _server.Now() + Lifetime);
    building.Look.Display.Condition = Condition::Normal;
}

void Buildings::SetAddOns(Building& building, engine::OrderedMap<std::int32_t, Messages::Item> things) {
    building.AddOns = std::move(things);
    // What clients see is derived from the things themselves, so it is rebuilt from nothing each
    // time. The loop reads building.AddOns because things has been moved from.
    building.Look.Display.AddOns.Clear();
    for (const auto& [wall, thing] : building.AddOns)
        building.Look.Display.AddOns[wall] = AddOnOf(thing);
}

void Buildings::Plant(Building& field, const std::string& crop, const ServerText& name) const {
    constexpr double GrowingTime = 60;
    const double now = _server.Now(), until = now + GrowingTime;
    field.Look.Display.Crop = crop;
    // Replaces whatever grew here before. The cost of rapid growth begins at 5 and reaches 0 at
    // the moment the crop is ripe.
    field.Look.States.Farming = {
        .PlantName = {name},
        .PlantedAt = now,
        .GrowsUntil = until,
        .Water = {0, 3},
        .BiomeFitness = Shared::Artifact::Fitness::Good,
        .RequiredFertilizer = 10,
        .RapidGrowthCost = std::make_shared<const Gauge>(5.0f, 0.0f, Gauge::Nodes{{now, 5}, {until, 0}})};
}

void Buildings::Remove(Building& building) {
    // Copies the id and type first, since erasing destroys the building that the reference leads
    // to. The caller must not use it afterwards.
    const Messages::DisappearEntity gone{building.Look.EntityId, building.Look.EntityType};
    All.erase(gone.EntityId);
    // Otherwise a player would stay seated on something that is gone.
    Seats.erase(gone.EntityId);
    _server.TellHome(gone);
}

void Buildings::Replace(const Building& building) const {
    // The order matters: clients drop the old one by its id and then get the same id anew. This
    // suits changes that States and Display do not carry, such as the tile or the rotation.
    _server.TellHome(Messages::DisappearEntity{building.Look.EntityId, building.Look.EntityType});
    _server.TellHome(building.Look);
}

// Sends the state alone; changes to parts, crop or condition need TellLook.
void Buildings::Tell(const Building& building) const {
    _server.TellHome(building.Look.States);
}

void Buildings::TellLook(const Building& building) const {
    _server.TellHome(building.Look.Display);
}
}
