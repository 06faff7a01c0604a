#include "testservers/rules/BuildingRules.h"

#include <algorithm>
#include <cmath>

#include "engine/text/Concat.h"
#include "engine/types/Reflect.h"
#include "gamedata/Artifacts.h"
#include "gamedata/Blueprints.h"
#include "messages/buildings/AddOns.h"
#include "messages/buildings/ArtifactUse.h"
#include "messages/buildings/Capsule.h"
#include "messages/buildings/Construction.h"
#include "messages/buildings/Postprocess.h"
#include "messages/buildings/Scribble.h"
#include "messages/entities/Catapult.h"
#include "messages/entities/Damage.h"
#include "messages/entities/DisappearEntity.h"
#include "messages/entities/Movement.h"
#include "messages/entities/PetCare.h"
#include "messages/entities/Riding.h"
#include "messages/items/Repair.h"
#include "messages/world/Timer.h"
#include "messages/world/Touch.h"
#include "net/ProtocolMessages.h"
#include "testservers/Belongings.h"
#include "testservers/GameServer.h"
#include "testservers/World.h"
#include "testservers/rules/PetRules.h"

using engine::Concat;
using InteractionData::Interaction;
using R7Network::PacketHeader;
using Shared::Artifact::BuildingState;

namespace TestServers {
namespace {
constexpr int ChunkSize = 16;
constexpr double Day = 86400;
constexpr double LongestFinishing = 20;  // nobody who tries things wants to wait for an hour

constexpr const char* Visitor = "visitor";  // a founder that means whoever looks
constexpr double GrowingTime = 60;

struct Plan {  // one that has always been there
    std::string Blueprint;
    int X = 0, Y = 0;          // its tile
    int Width = 0, Depth = 0;  // in tiles; 0 for as large as such buildings are
    int Turns = 0;
    std::string Crop;
    std::string Founder = "carpenter";
    std::string State = "Completed";  // how far it is built
    std::string Condition = "Normal";
    engine::OrderedMap<int, std::string> AddOns;  // things by wall
    REFLECTED
};
REFLECT(Plan, Blueprint, X, Y, Width, Depth, Turns, Crop, Founder, State, Condition, AddOns)

bool IsNear(const Point2& tile, const Point2& chunk) {
    return std::abs(tile.x / ChunkSize - chunk.x) <= 1 && std::abs(tile.y / ChunkSize - chunk.y) <= 1;
}

GaugePtr WearsOut(double from, double to) {
    return std::make_shared<const Gauge>(100.0f, 0.0f, Gauge::Nodes{{from, 100}, {to, 0}});
}

Messages::Farming Planted(const ServerText& plant, double now) {
    return {
        .PlantName = {plant},
        .PlantedAt = now,
        .GrowsUntil = now + GrowingTime,
        .Water = {0, 3},
        .BiomeFitness = Shared::Artifact::Fitness::Good,
        .RequiredFertilizer = 10,
        .RapidGrowthCost = std::make_shared<const Gauge>(5.0f, 0.0f, Gauge::Nodes{{now, 5}, {now + GrowingTime, 0}})};
}

Pair<std::string, std::string> AddOnOf(const Messages::Item& item) {
    for (const char* type : {"window", "door", "wall_deco", "empty_door"})
        if (std::ranges::count(item.Tags, type, &Messages::Tag::Id))
            return {Concat("house_", type), type};
    return {};
}
}

struct BuildingRules::Data {
    Yaml::BlueprintDict Blueprints = World::Read<Yaml::BlueprintDict>("/assets/building/blueprints");
    Yaml::ArtifactPrototypeDict Prototypes =
        World::Read<Yaml::ArtifactPrototypeDict>("/entity_types?category=artifact");
    std::vector<Plan> Plans = World::Read<std::vector<Plan>>("/buildings");

    const std::pair<int, Yaml::ArtifactPrototype>* Prototype(std::string_view blueprint) const {
        const auto found = std::ranges::find(Prototypes, blueprint, [](const auto& row) { return row.second.name; });
        return found == Prototypes.end() ? nullptr : &*found;
    }
    bool Has(const Building& building, std::string_view component) const {
        const auto* prototype = Prototype(building.Blueprint);
        return prototype && std::ranges::count(prototype->second.components, component) > 0;
    }
};

BuildingRules::~BuildingRules() = default;

BuildingRules::BuildingRules(GameServer& server, PetRules& pets)
    : _server(server), _pets(pets), _data(std::make_unique<Data>()) {
    for (const Plan& plan : _data->Plans) {
        Building& building = Place(plan.Blueprint, {plan.X, plan.Y}, {plan.Width, plan.Depth},
                                   static_cast<Shared::Artifact::Rotation>(plan.Turns), plan.Founder);
        for (const auto& [wall, thing] : plan.AddOns) {
            const Messages::Item& item = building.AddOns[wall] = _server.Things().Make(thing);
            building.Look.Display.AddOns[wall] = AddOnOf(item);
        }
        if (plan.State == "Completed")
            Finish(building);
        else if (plan.State == "Built")
            Raise(building);
        if (!plan.Crop.empty()) {
            building.Look.Display.Crop = plan.Crop;
            building.Look.States.Farming = Planted(ServerText::MessageId("산딸기"), _server.Now());
        }
        if (plan.Condition != "Normal") {
            constexpr double Left = 12;
            const bool isBroken = plan.Condition == "Broken";
            building.Look.Display.Condition =
                isBroken ? Shared::Artifact::Condition::Broken : Shared::Artifact::Condition::Worn;
            building.Look.States.Durability =
                WearsOut(isBroken ? 0 : _server.Now() - 14 * Day, _server.Now() + Left * Day / 6);
        }
    }
    _server.IsBuiltOn = [this](const Point2& tile) { return At(tile) != nullptr; };
    AnswerConstruction();
    AnswerUse();
    AnswerRepairs();
    AnswerFarms();
    AnswerCapsules();
    AnswerCatapults();
    AnswerCages();
}

template <class T, class Answer>
void BuildingRules::On(Answer answer) {
    _server.On<T>([this, answer](Session& session, const T& message, const PacketHeader& header) {
        if (Building* building = Find(message.EntityId))
            answer(session, *building, message, header.Seq);
        else
            session.Send(Messages::Failed{}, header.Seq);
    });
}

// --- What stands where

BuildingRules::Building& BuildingRules::Place(const std::string& blueprint, const Point2& tile, const Point2& size,
                                              Shared::Artifact::Rotation rotation, const std::string& founder) {
    const auto& [entityType, prototype] = *_data->Prototype(blueprint);
    const std::string id = Concat("building-", ++_made);
    Building& building = _buildings[id];
    building.Blueprint = blueprint;
    Messages::AppearArtifact& look = building.Look;
    look.EntityId = look.Display.EntityId = look.Tags.EntityId = look.States.EntityId = id;
    look.EntityType = static_cast<std::uint16_t>(entityType);
    look.Tile = tile;
    look.Size = size.x > 0 ? size : Point2(prototype.size[0], prototype.size[1]);
    const bool isTurned = static_cast<int>(rotation) % 2 != 0;
    if (isTurned)
        std::swap(look.Size.x, look.Size.y);
    look.Rotation = rotation;
    look.FounderEntityId = founder;
    look.States.BuildingState = BuildingState::Occupied;
    look.States.Level = 1;
    look.States.MaxHealth = 100;
    look.States.Durability = WearsOut(_server.Now(), _server.Now() + Day);
    look.Display.Condition = Shared::Artifact::Condition::Normal;
    return building;
}

// Until it is built, there is only its site.
void BuildingRules::Raise(Building& building) const {
    building.Look.States.BuildingState = BuildingState::Built;
    if (_data->Has(building, "Modular"))
        for (const char* part : {"tile", "roof", "pillar", "wall"})
            building.Look.Display.Parts[part] = Concat("house_", part);
    else if (_data->Has(building, "Landmark"))
        for (const auto& [part, model] : {std::pair("floor", "floor"),
                                          {"front", "front"},
                                          {"back", "back"},
                                          {"indoor_mask", "mask"},
                                          {"night_light", "light"}})
            building.Look.Display.Parts[part] = Concat(building.Blueprint, '_', model);
    else
        building.Look.Display.Parts["common"] = _data->Blueprints.At(building.Blueprint).default_look;
}

void BuildingRules::Finish(Building& building) {
    Raise(building);
    Messages::ArtifactState& state = building.Look.States;
    state.BuildingState = BuildingState::Completed;
    state.Postprocess.reset();
    state.Durability = WearsOut(_server.Now(), _server.Now() + 14 * Day);
    state.Access.emplace();
    state.Stats.emplace();
    if (_data->Has(building, "Inventory")) {
        state.Inventory.emplace();
        state.Access->InventoryAccess.emplace();
    }
    building.Look.Tags._Tags = {{"sturdy", 1}};
    if (_data->Has(building, "Workbench"))
        building.Look.Tags._Tags.push_back({building.Blueprint, 2});
    if (_data->Has(building, "Modular"))
        state.Home = {.Capacity = 4, .ResidentEntityIds = {"haru", "mina"}};
    if (_data->Has(building, "Growable"))
        building.Look.Display.Crop = "";
    if (_data->Has(building, "Cage"))
        state.Cage = {.Size = 6, .RemainSize = 6};
    if (_data->Has(building, "Catapult"))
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

void BuildingRules::Complete(Building& building) {
    Finish(building);
    Tell(building);
    TellLook(building);
    _server.SendAll(Messages::ArtifactCompleted{building.Look.EntityId});
}

BuildingRules::Building* BuildingRules::Find(const std::string& id) {
    const auto found = _buildings.find(id);
    return found == _buildings.end() ? nullptr : &found->second;
}

BuildingRules::Building* BuildingRules::At(const Point2& tile) {
    for (auto& [id, building] : _buildings) {
        const Point2 inside = tile - building.Look.Tile;
        if (inside.x >= 0 && inside.y >= 0 && inside.x < building.Look.Size.x && inside.y < building.Look.Size.y)
            return &building;
    }
    return nullptr;
}

bool BuildingRules::IsFree(const Point2& tile, const Point2& size, bool isInside) {
    for (int x = 0; x < size.x; ++x)
        for (int y = 0; y < size.y; ++y)
            if (const Building* other = At(tile + Point2(x, y)); other && !(isInside && _data->Has(*other, "Modular")))
                return false;
    return true;
}

void BuildingRules::Remove(Building& building) {
    const std::string id = building.Look.EntityId;
    const auto type = building.Look.EntityType;
    _buildings.erase(id);
    _server.SendAll(Messages::DisappearEntity{id, type});
}

void BuildingRules::Tell(const Building& building) {
    _server.SendAll(building.Look.States);
}
void BuildingRules::TellLook(const Building& building) {
    _server.SendAll(building.Look.Display);
}

void BuildingRules::OnEnter(Session& session) {
    _views.erase(session.PlayerId);
}

void BuildingRules::OnLeave(Session& session) {
    std::erase_if(_works, [&session](const Work& work) {
        if (work.Player != &session)
            return false;
        if (work.Request)
            session.SendBracket(work.Request);
        return true;
    });
}

void BuildingRules::OnChunk(Session& session, const Point2& chunk) {
    const auto before = _views.find(session.PlayerId);
    for (const auto& [id, building] : _buildings)
        if (IsNear(building.Look.Tile, chunk) &&
            (before == _views.end() || !IsNear(building.Look.Tile, before->second)))
            Appear(session, building);
    _views[session.PlayerId] = chunk;
}

void BuildingRules::Appear(Session& session, const Building& building) const {
    Messages::AppearArtifact look = building.Look;
    if (look.FounderEntityId == Visitor)
        look.FounderEntityId = session.PlayerId;
    session.Send(look);
}

void BuildingRules::OnPoll() {
    const double now = _server.Now();
    if (now >= _watchAt) {
        _watchAt = now + 1;
        Watch();
    }
    std::vector<Work> done;
    std::erase_if(_works, [&](const Work& work) {
        if (work.DoneAt > now)
            return false;
        done.push_back(work);
        return true;
    });
    for (const Work& work : done) {
        work.Finish();
        if (work.Request)
            work.Player->SendBracket(work.Request);
    }
}

// What buildings do by themselves: small ones need nobody who finishes them, traps spring and towers shoot.
void BuildingRules::Watch() {
    for (auto& [id, building] : _buildings) {
        const auto& finishing = building.Look.States.Postprocess;
        if (building.Look.States.BuildingState == BuildingState::Built && finishing &&
            finishing->EndsAt <= _server.Now() && !_data->Has(building, "Modular"))
            Complete(building);
        if (building.Look.States.BuildingState != BuildingState::Completed)
            continue;
        if (const auto& repair = building.Look.States.Repairement; repair && repair->Item2 <= _server.Now())
            Renew(building);
        if (_data->Has(building, "Trap"))
            WatchTrap(building);
        if (_data->Has(building, "Defensive"))
            WatchTower(building);
    }
}

bool BuildingRules::OnCheat(Session& session, const std::vector<std::string>& words, std::uint32_t request) {
    const std::string word = words.empty() ? std::string() : words.front();
    if (word == "ram" && !_buildings.empty())
        Ram(session, words.size() > 1 ? words[1] : std::string());
    else if (word != "prop" && word != "immortal")
        return false;
    else if (!PutUp(session, words))
        return false;
    session.Send(Messages::OK{}, request);
    return true;
}

// "prop 1003 roof:hut_blue rotation:1 position:70,30 size:2,2 level:30"
bool BuildingRules::PutUp(Session& session, const std::vector<std::string>& words) {
    const bool isImmortal = words.front() == "immortal";
    const std::size_t place = isImmortal ? 2 : 1;
    const auto* prototype = words.size() > place ? _data->Prototypes.Find(std::atoi(words[place].c_str())) : nullptr;
    if (!prototype)
        return false;
    const auto& slots = _data->Blueprints.At(prototype->name).slots;
    Point2 tile, size;
    int turns = 0, level = 1;
    std::string model;
    for (std::size_t i = place + 1; i < words.size(); ++i) {
        const std::size_t colon = std::min(words[i].find(':'), words[i].size() - 1);
        const std::string key = words[i].substr(0, colon), value = words[i].substr(colon + 1);
        const Point2 pair(std::atoi(value.c_str()), std::atoi(value.c_str() + value.find(',') + 1));
        if (key == "rotation")
            turns = pair.x;
        else if (key == "position")
            tile = pair;
        else if (key == "size")
            size = pair;
        else if (key == "level")
            level = pair.x;
        else if (const auto slot = std::ranges::find(slots, key, &Yaml::BlueprintSlot::slot_id); slot != slots.end())
            if (const auto* look = slot->looks.Find(value))
                model = look->model_key;
    }
    Building& building =
        Place(prototype->name, tile, size, static_cast<Shared::Artifact::Rotation>(turns % 4), session.PlayerId);
    Finish(building);
    building.Look.States.Level = static_cast<std::uint8_t>(level);
    if (isImmortal)
        building.Look.States.Durability =
            std::make_shared<const Gauge>(100.0f, 0.0f, Gauge::Nodes{{_server.Now(), 100}});
    if (!model.empty())
        building.Look.Display.Parts["common"] = model;
    _server.SendAll(building.Look);
    return true;
}

void BuildingRules::Ram(const Session& session, const std::string& blueprint) {
    constexpr float Blow = 0.3f;
    constexpr int Whole = 100;
    const double now = _server.Now();
    const auto distance = [&](const auto& entry) {
        constexpr float Beyond = 1e6f;
        const bool isMeant = blueprint.empty() || entry.second.Blueprint == blueprint;
        return DistanceOf(session, entry.second) + (isMeant ? 0 : Beyond);
    };
    Building& building = std::ranges::min_element(_buildings, {}, distance)->second;
    const GaugePtr& before = building.Look.States.Durability;
    const float left = std::max(0.0f, (before ? before->Get(now) : Whole) - Blow * Whole);
    building.Look.States.Durability =
        std::make_shared<const Gauge>(static_cast<float>(Whole), 0.0f, Gauge::Nodes{{now, left}, {now + Day, 0}});
    _server.SendAll(Messages::Damaged{building.Look.EntityId,
                                      session.PlayerId,
                                      {.Result = Shared::Battle::DamageResult::Hit,
                                       .Value = static_cast<int>(Blow * Whole),
                                       .Part = Shared::Battle::BodyPart::Body,
                                       .Direction = Shared::Battle::DamageDirection::Front,
                                       .AttackType = Shared::Battle::AttackType::Blunt},
                                      now});
    Tell(building);
}

bool BuildingRules::IsOf(const Session& player, const Building& building) {
    const std::string& founder = building.Look.FounderEntityId;
    return founder == player.PlayerId || founder == Visitor;
}

float BuildingRules::DistanceOf(const Session& player, const Building& building) const {
    constexpr float TileSize = 200;
    const auto place = _server.Places.find(player.PlayerId);
    if (place == _server.Places.end())
        return 1e6f;
    const auto& look = building.Look;
    const float x = static_cast<float>(place->second.Position.x) / TileSize - static_cast<float>(look.Tile.x) -
                    static_cast<float>(look.Size.x) / 2;
    const float y = static_cast<float>(place->second.Position.y) / TileSize - static_cast<float>(look.Tile.y) -
                    static_cast<float>(look.Size.y) / 2;
    return std::hypot(x, y);
}

// Who steps on it springs it; nobody is hurt. It breaks with the third time, and is set up again later.
void BuildingRules::WatchTrap(Building& building) {
    constexpr float Reach = 0.8f;
    constexpr double OpensAfter = 6, RepairedAfter = 20;
    constexpr int Lasts = 3;
    auto& trap = building.Look.States.Trap;
    if (!trap)
        trap.emplace();
    const double now = _server.Now();
    if (trap->Trapped || trap->Broken) {
        if (now < building.ReadyAt)
            return;
        trap.emplace();
        return Tell(building);
    }
    for (const auto& player : _server.Players())
        if (DistanceOf(*player, building) < Reach) {
            trap->Trapped = true;
            trap->Broken = ++building.Uses % Lasts == 0;
            building.ReadyAt = now + (trap->Broken ? RepairedAfter : OpensAfter);
            return Tell(building);
        }
}

// It warns strangers with a bolt that misses.
void BuildingRules::WatchTower(Building& building) {
    constexpr float Reach = 5;
    constexpr double Pause = 4, Flight = 0.8;
    if (_server.Now() < building.ReadyAt)
        return;
    for (const auto& player : _server.Players())
        if (DistanceOf(*player, building) < Reach && !IsOf(*player, building)) {
            building.ReadyAt = _server.Now() + Pause;
            return _server.SendAll(Messages::Damaged{player->PlayerId,
                                                     building.Look.EntityId,
                                                     {.Result = Shared::Battle::DamageResult::Missed,
                                                      .Part = Shared::Battle::BodyPart::Body,
                                                      .AttackType = Shared::Battle::AttackType::Arrow},
                                                     _server.Now() + Flight});
        }
}

void BuildingRules::Take(Session& session, std::uint32_t request, float seconds, std::function<void()> finish) {
    OnLeave(session);  // he does one thing at a time
    session.SendBracket(request);
    session.Send(Messages::Timer{seconds}, request);
    _works.push_back({&session, request, _server.Now() + seconds, std::move(finish)});
}

void BuildingRules::OnTouch(Session& session, const Messages::Touch& touch, Messages::Touched& touched) {
    const Building* building = Find(touch.EntityId);
    if (!building)
        return;
    const Messages::ArtifactState& state = building->Look.States;
    touched.EntityId = touch.EntityId;
    touched.EntityName = ServerText::MessageId(_data->Blueprints.At(building->Blueprint).name);
    if (!state.ChangedName.empty())
        touched.EntityName = {state.ChangedName};
    touched.PrototypeId = building->Blueprint;
    touched.Level = 0;
    const auto offer = [&touched](std::initializer_list<Interaction> verbs) {
        for (const Interaction verb : verbs)
            touched.Interactions.push_back(static_cast<int>(verb));
    };
    const auto has = [&](std::string_view component) { return _data->Has(*building, component); };
    if (state.BuildingState == BuildingState::Occupied) {
        offer({Interaction::BuildArtifact, Interaction::DestructArtifact});
    } else if (state.BuildingState == BuildingState::Built) {
        const bool isFinishing = state.Postprocess && state.Postprocess->EndsAt > _server.Now();
        offer({isFinishing ? Interaction::HelpPostprocess : Interaction::CompleteArtifact});
    } else {
        if (has("Inventory"))
            offer({Interaction::Inventory});
        if (has("Workbench")) {
            constexpr std::uint32_t Places = 3;
            Messages::Workbench& bench = _server.Workbenches[touch.EntityId];
            bench.EntityId = touch.EntityId;
            bench.Capacity = Places;
            touched.Workbench = bench;
            offer({Interaction::Craft});
            if (building->Blueprint == "sewing_table")
                offer({Interaction::Dye, Interaction::Bleach});
        }
        offer({Interaction::RepairArtifact});
        if (has("Gate"))
            offer({state.GateOpened ? Interaction::CloseGate : Interaction::OpenGate});
        if (has("Cage"))
            offer({Interaction::Cage});
        if (has("Catapult"))
            offer({Interaction::MountVehicle, Interaction::AddProjectileToVehicle});
        if (has("Modular"))
            offer({Interaction::AddOnManage, Interaction::SetAsHome});
        if (has("Scribble"))
            offer({Interaction::ScribbleText, Interaction::ScribbleDrawing});
        if (has("Growable") && !state.Farming)
            offer({Interaction::Plant});
        if (state.Farming)
            offer({Interaction::Watering, Interaction::Fertilize, Interaction::GrowRapidly, Interaction::Uproot});
        if (building->Blueprint == "campfire")
            offer({building->Look.Display.Effect ? Interaction::Extinguish : Interaction::Fire});
        for (const char* furniture : {"bed", "chair", "tent"})
            if (building->Blueprint == furniture)
                offer({Interaction::Rest});
        offer({state.ChangedName.empty() ? Interaction::NameArtifact : Interaction::RenameArtifact,
               Interaction::Capsulate, Interaction::DestructArtifact});
        if (!IsOf(session, *building))
            offer({Interaction::SendReport});
    }
}

// --- Building

bool BuildingRules::HasMaterials(const Building& building) const {
    const Point2 size = building.Look.Size;
    const bool isVariable = _data->Prototype(building.Blueprint)->second.is_size_variable;
    return std::ranges::all_of(_data->Blueprints.At(building.Blueprint).slots, [&](const Yaml::BlueprintSlot& slot) {
        const double factor =
            isVariable && slot.size_factor ? slot.size_factor.Evaluate({{"x", size.x}, {"y", size.y}}) : 1;
        const auto* there = building.Materials.Find(slot.slot_id);
        return there && static_cast<double>(there->size()) >= slot.count * factor;
    });
}

void BuildingRules::AnswerConstruction() {
    _server.On<Messages::OccupyArtifactSite>(
        [this](Session& session, const Messages::OccupyArtifactSite& message, const PacketHeader& header) {
            constexpr float Seconds = 1.5f;
            const Point2 size =
                static_cast<int>(message.Rotation) % 2 ? Point2(message.Size.y, message.Size.x) : message.Size;
            if (!_data->Prototype(message.BlueprintId) || !IsFree(message.Tile, size, !message.ModularEntityId.empty()))
                return session.Send(Messages::Error{.Text = ServerText::MessageId("이 자리에는 지을 수 없습니다.")},
                                    header.Seq);
            Take(session, header.Seq, Seconds, [=, this, &session, request = header.Seq] {
                const Building& building =
                    Place(message.BlueprintId, message.Tile, message.Size, message.Rotation, session.PlayerId);
                session.Send(Messages::Occupied{building.Look.EntityId, message.Tile.x, message.Tile.y}, request);
                _server.SendAll(building.Look);
            });
        });
    On<Messages::GetArtifact>([](Session& session, Building& building, const auto&, std::uint32_t request) {
        session.Send(Messages::ArtifactMaterials{building.Look.EntityId, building.Materials}, request);
    });
    On<Messages::PutMaterialsIntoArtifact>(
        [this](Session& session, Building& building, const auto& message, std::uint32_t request) {
            for (const auto& [slot, ids] : message.Materials)
                for (const Messages::Item& item : _server.Things().Take(session, ids))
                    building.Materials[slot].push_back(item);
            session.Send(Messages::OK{}, request);
            _server.SendAll(Messages::ArtifactMaterials{building.Look.EntityId, building.Materials});
        });
    On<Messages::EstimateBuild>([](Session& session, Building&, const auto&, std::uint32_t request) {
        session.Send(Messages::BuildEstimation{.Level = 3, .Durability = 100, .Tags = {{"sturdy", 1}}}, request);
    });
    On<Messages::BuildArtifact>([this](Session& session, Building& building, const auto&, std::uint32_t request) {
        constexpr float Seconds = 4;
        if (!HasMaterials(building))
            return session.Send(Messages::Error{.Text = ServerText::MessageId("재료가 모자랍니다.")}, request);
        Take(session, request, Seconds, [this, &session, request, id = building.Look.EntityId] {
            Building* built = Find(id);
            if (!built)
                return;
            const double time =
                std::min<double>(_data->Blueprints.At(built->Blueprint).postprocess_time, LongestFinishing);
            Raise(*built);
            built->Look.States.Postprocess =
                Messages::Postprocess{.StartedAt = _server.Now(), .EndsAt = _server.Now() + time, .MaxHelperCount = 5};
            session.Send(Messages::OK{}, request);
            Tell(*built);
            TellLook(*built);
            _server.SendAll(Messages::ArtifactBuilt{id, session.PlayerId});
        });
    });
    On<Messages::CompleteArtifact>([this](Session& session, Building& building, const auto&, std::uint32_t request) {
        const auto& finishing = building.Look.States.Postprocess;
        if (finishing && finishing->EndsAt > _server.Now())
            return session.Send(Messages::Failed{}, request);
        session.Send(Messages::OK{}, request);
        Complete(building);
        _server.Did(session, "build", building.Blueprint);
    });
    On<Messages::SkipPostprocess>([this](Session& session, Building& building, const auto&, std::uint32_t request) {
        session.Send(Messages::OK{}, request);
        Complete(building);
        _server.Did(session, "build", building.Blueprint);
    });
    On<Messages::HelpPostprocess>([this](Session& session, Building& building, const auto&, std::uint32_t request) {
        constexpr double Help = 5;
        auto& finishing = building.Look.States.Postprocess;
        if (!finishing || std::ranges::count(finishing->Helpers, session.PlayerId))
            return session.Send(Messages::Error{.Text = ServerText::MessageId("이미 도왔습니다.")}, request);
        finishing->Helpers.push_back(session.PlayerId);
        finishing->EndsAt -= Help;
        session.Send(Messages::HelpedPostprocess{static_cast<float>(-Help), 4}, request);
        _server.Did(session, "help", building.Blueprint);
        Tell(building);
    });
    On<Messages::DestructArtifact>([this](Session& session, Building& building, const auto&, std::uint32_t request) {
        constexpr float Seconds = 3;
        session.Send(Messages::Destructing{Seconds, 1}, request);
        OnLeave(session);
        _works.push_back({&session, 0, _server.Now() + Seconds, [this, &session, id = building.Look.EntityId] {
                              Building* there = Find(id);
                              if (!there)
                                  return;
                              for (const auto& [slot, items] : there->Materials)
                                  _server.Things().Give(session, items);
                              Remove(*there);
                          }});
    });
    On<Messages::GetAddOns>([](Session& session, Building& building, const auto&, std::uint32_t request) {
        session.Send(Messages::AddOns{building.AddOns}, request);
    });
    On<Messages::PlaceAddOns>(
        [this](Session& session, Building& building, const Messages::PlaceAddOns& message, std::uint32_t request) {
            std::vector<Messages::Item> things;
            for (const auto& [wall, item] : building.AddOns)
                things.push_back(item);
            engine::OrderedMap<std::int32_t, Messages::Item> placed;
            for (const auto& [wall, id] : message.AddOnPlacements) {
                auto found = Belongings::Remove(things, {id});
                if (found.empty())
                    found = _server.Things().Take(session, {id});
                if (!found.empty())
                    placed[wall] = found.front();
            }
            _server.Things().Give(session, things);
            building.AddOns = placed;
            building.Look.Display.AddOns.Clear();
            for (const auto& [wall, item] : placed)
                building.Look.Display.AddOns[wall] = AddOnOf(item);
            session.Send(Messages::OK{}, request);
            TellLook(building);
        });
}

// --- Using

void BuildingRules::AnswerUse() {
    const auto setGate = [this](bool isOpen) {
        return [this, isOpen](Session&, Building& building, const auto&, std::uint32_t) {
            building.Look.States.GateOpened = isOpen;
            Tell(building);
        };
    };
    On<Messages::OpenGate>(setGate(true));
    On<Messages::CloseGate>(setGate(false));
    const auto setFire = [this](std::optional<std::string> effect) {
        return [this, effect](Session&, Building& building, const auto&, std::uint32_t) {
            building.Look.Display.Effect = effect;
            TellLook(building);
        };
    };
    On<Messages::FireBurnable>(setFire("campfire_smoke"));
    On<Messages::ExtinguishBurnable>(setFire({}));
    On<Messages::RestOn>([](Session& session, Building& building, const auto&, std::uint32_t request) {
        session.Send(Messages::OK{}, request);
        session.Send(Messages::ArtifactResponse{building.Look.EntityId, "rest", true});
    });
    On<Messages::SetAsHome>(
        [](Session& session, Building&, const auto&, std::uint32_t request) { session.Send(Messages::OK{}, request); });
    On<Messages::Scribble>(
        [this](Session& session, Building& building, const Messages::Scribble& message, std::uint32_t request) {
            building.Look.States.Scribble = {message.Type, message.Data, session.PlayerId};
            session.Send(Messages::OK{}, request);
            Tell(building);
        });
    On<Messages::Rename>(
        [this](Session& session, Building& building, const Messages::Rename& message, std::uint32_t request) {
            building.Look.States.ChangedName = {message.Name};
            session.Send(Messages::OK{}, request);
            Tell(building);
        });
    On<Messages::SetArtifactAccess>([this](Session& session, Building& building,
                                           const Messages::SetArtifactAccess& message, std::uint32_t request) {
        building.Look.States.Access = message.Access;
        session.Send(Messages::OK{}, request);
        Tell(building);
    });
}

// The player hammers for a moment; then the building is under repair for a while, unless he pays.
void BuildingRules::AnswerRepairs() {
    On<Messages::RepairArtifact>(
        [this](Session& session, Building& building, const Messages::RepairArtifact& message, std::uint32_t request) {
            constexpr float Seconds = 2;
            _server.Things().Take(session, message.KitItemIds);
            Take(session, request, Seconds, [this, id = building.Look.EntityId] {
                constexpr double UnderRepair = 15;
                Building* there = Find(id);
                if (!there)
                    return;
                const double now = _server.Now(), until = now + UnderRepair;
                there->Look.States.Repairement = {now, until};
                there->Look.States.RepairImmediateCost =
                    std::make_shared<const Gauge>(10.0f, 0.0f, Gauge::Nodes{{now, 10}, {until, 0}});
                Tell(*there);
            });
        });
    On<Messages::RepairImmediate>([this](Session& session, Building& building, const auto&, std::uint32_t request) {
        session.Send(Messages::OK{}, request);
        Renew(building);
    });
}

void BuildingRules::Renew(Building& building) {
    Messages::ArtifactState& state = building.Look.States;
    state.Repairement.reset();
    state.RepairImmediateCost.reset();
    state.Durability = WearsOut(_server.Now(), _server.Now() + 14 * Day);
    building.Look.Display.Condition = Shared::Artifact::Condition::Normal;
    Tell(building);
    TellLook(building);
}

void BuildingRules::AnswerFarms() {
    constexpr float Seconds = 2;
    const auto setCrop = [this](Building& building, const std::string& crop) {
        building.Look.Display.Crop = crop;
        Tell(building);
        TellLook(building);
    };
    On<Messages::PlantSeed>(
        [=, this](Session& session, Building& building, const Messages::PlantSeed& message, std::uint32_t request) {
            const auto seeds = _server.Things().Take(session, {message.SeedItemId});
            if (seeds.empty())
                return session.Send(Messages::Failed{}, request);
            Take(session, request, Seconds, [=, this, &session, id = building.Look.EntityId] {
                Building* field = Find(id);
                if (!field)
                    return;
                field->Look.States.Farming = Planted(seeds.front().Name, _server.Now());
                setCrop(*field, "berry_bush");
                _server.Did(session, "plant", seeds.front().Prototype);
            });
        });
    On<Messages::UprootPlant>([=, this](Session& session, Building& building, const auto&, std::uint32_t request) {
        Take(session, request, Seconds, [=, this, id = building.Look.EntityId] {
            if (Building* field = Find(id)) {
                field->Look.States.Farming.reset();
                setCrop(*field, "");
            }
        });
    });
    On<Messages::WaterPlant>(
        [=, this](Session& session, Building& building, const auto& message, std::uint32_t request) {
            const auto given = static_cast<int>(_server.Things().Take(session, message.ItemIds).size());
            Take(session, request, Seconds, [=, this, id = building.Look.EntityId] {
                Building* field = Find(id);
                if (field && field->Look.States.Farming) {
                    field->Look.States.Farming->Water.Item1 += given;
                    Tell(*field);
                }
            });
        });
    On<Messages::FertilizePlant>(
        [=, this](Session& session, Building& building, const auto& message, std::uint32_t request) {
            const auto given = static_cast<int>(_server.Things().Take(session, message.ItemIds).size());
            Take(session, request, Seconds, [=, this, id = building.Look.EntityId] {
                Building* field = Find(id);
                if (field && field->Look.States.Farming) {
                    field->Look.States.Farming->Fertilizer += given * 3;
                    Tell(*field);
                }
            });
        });
    On<Messages::GrowRapidly>([this](Session& session, Building& building, const auto&, std::uint32_t request) {
        if (auto& farming = building.Look.States.Farming)
            farming->GrowsUntil = _server.Now();
        session.Send(Messages::OK{}, request);
        Tell(building);
    });
}

// --- Cages

void BuildingRules::AnswerCages() {
    On<Messages::PutInCage>([this](Session& session, Building& building, const auto& message, std::uint32_t request) {
        auto& cage = building.Look.States.Cage;
        const Messages::CageInfo here{_server.RegionOf(session.PlayerId).Id, {"고향 섬"}, building.Look.Tile};
        const Messages::Pet* pet =
            cage && cage->RemainSize > 0 ? _pets.PutInCage(session, message.PetId, here) : nullptr;
        if (!pet)
            return session.Send(Messages::Failed{}, request);
        cage->Pets.Data.push_back(*pet);
        --cage->RemainSize;
        Tell(building);
    });
    On<Messages::TakeOutFromCage>(
        [this](Session& session, Building& building, const auto& message, std::uint32_t request) {
            auto& cage = building.Look.States.Cage;
            if (!cage || !_pets.TakeOutOfCage(session, message.PetId))
                return session.Send(Messages::Failed{}, request);
            std::erase_if(cage->Pets.Data, [&](const Messages::Pet& pet) { return pet.EntityId == message.PetId; });
            ++cage->RemainSize;
            Tell(building);
        });
}

// --- Catapults

void BuildingRules::AnswerCatapults() {
    const auto sit = [this](Session& session, const std::string& id) {
        Messages::PlayerDisplay& look = _server.Looks.at(session.PlayerId)->Display;
        look.BoardingOn = id.empty() ? Shared::Display::BoardingOn::None : Shared::Display::BoardingOn::Vehicle;
        look.VehicleEntityId = id;
        _server.SendAll(look);
    };
    On<Messages::MountVehicle>([sit](Session& session, Building& building, const auto&, std::uint32_t request) {
        session.Send(Messages::OK{}, request);
        sit(session, building.Look.EntityId);
    });
    On<Messages::UnmountVehicle>([sit](Session& session, Building&, const auto&, std::uint32_t) { sit(session, {}); });
    On<Messages::FireProjectileFromVehicle>(
        [this](Session& session, Building& building, const auto& message, std::uint32_t request) {
            auto& catapult = building.Look.States.Catapult;
            if (!catapult || catapult->RemainedProjectilesSize < 1)
                return session.Send(Messages::Error{.Text = ServerText::MessageId("던질 것이 없습니다.")}, request);
            --catapult->RemainedProjectilesSize;
            Tell(building);
            const double now = _server.Now() + 0.2;
            _server.SendAll(Messages::VehicleProjectileFired{.EntityId = building.Look.EntityId,
                                                             .TargetPosition = message.TargetPosition,
                                                             .PrepareAnimAt = now + 1.2,
                                                             .FireAnimAt = now + 2,
                                                             .ShootAt = now + 2.3,
                                                             .WarnSince = now,
                                                             .WarnUntil = now + 3.8,
                                                             .DmgAt = now + 3.8,
                                                             .DmgRadius = catapult->DmgRadius,
                                                             .CoolingUntil = now + catapult->Cooltime});
        });
}

bool BuildingRules::OnPutIn(Session& session, const std::string& owner, const std::vector<std::string>& itemIds) {
    Building* building = Find(owner);
    if (!building || !building->Look.States.Catapult)
        return false;
    Messages::CatapultState& catapult = *building->Look.States.Catapult;
    const auto loaded = static_cast<int>(_server.Things().Take(session, itemIds).size());
    catapult.RemainedProjectilesSize = std::min(catapult.RemainedProjectilesSize + loaded, catapult.MaxProjectilesSize);
    Tell(*building);
    return true;
}

void BuildingRules::AnswerCapsules() {
    constexpr float Seconds = 3;
    On<Messages::GetCapsulatingCost>([](Session& session, Building&, const auto&, std::uint32_t request) {
        session.Send(Messages::Cost{Shared::Economy::Currency::TStone, 50}, request);
    });
    On<Messages::CapsulateArtifact>([this](Session& session, Building& building, const auto&, std::uint32_t request) {
        Take(session, request, Seconds, [this, &session, id = building.Look.EntityId] {
            Building* there = Find(id);
            if (!there)
                return;
            Messages::Item capsule = _server.Things().Make("artifact_capsule");
            capsule.Ext = Messages::ArtifactCapsule{.EntityId = id,
                                                    .BlueprintId = there->Blueprint,
                                                    .ArtifactLevel = 1,
                                                    .Display = there->Look.Display,
                                                    .State = there->Look.States};
            _server.SendAll(Messages::ArtifactCapsulated{there->Look.Tile, there->Look.Size});
            Remove(*there);
            _server.Things().Give(session, {capsule});
        });
    });
    _server.On<Messages::PlaceCapsulatedArtifact>([this](Session& session,
                                                         const Messages::PlaceCapsulatedArtifact& message,
                                                         const PacketHeader& header) {
        const auto& bag = _server.Things().Of(session).Bag;
        const auto item = std::ranges::find(bag, message.ItemId, &Messages::Item::Id);
        const auto* capsule = item == bag.end() ? nullptr : std::get_if<Messages::ArtifactCapsule>(&item->Ext);
        if (!capsule || !IsFree(message.Tile, {1, 1}, true))
            return session.Send(Messages::Error{.Text = ServerText::MessageId("이 자리에는 놓을 수 없습니다.")},
                                header.Seq);
        Take(session, header.Seq, Seconds, [=, this, &session, packed = *capsule] {
            _server.Things().Take(session, {message.ItemId});
            Building& building = Place(packed.BlueprintId, message.Tile, {0, 0}, message.Rotation, session.PlayerId);
            Finish(building);
            const std::string id = building.Look.EntityId;
            building.Look.Display = packed.Display;
            building.Look.States = packed.State;
            building.Look.Display.EntityId = building.Look.States.EntityId = id;
            _server.SendAll(building.Look);
            _server.SendAll(Messages::ArtifactPlaced{message.Tile, building.Look.Size});
        });
    });
}
}
