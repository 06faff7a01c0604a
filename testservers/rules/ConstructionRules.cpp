#include "testservers/rules/ConstructionRules.h"

#include <algorithm>

#include "gamedata/Artifacts.h"
#include "gamedata/Blueprints.h"
#include "messages/buildings/AddOns.h"
#include "messages/buildings/ArtifactUse.h"
#include "messages/buildings/Capsule.h"
#include "messages/buildings/Construction.h"
#include "messages/buildings/Cost.h"
#include "messages/buildings/Postprocess.h"
#include "messages/items/Repair.h"
#include "testservers/Belongings.h"
#include "testservers/Chronicle.h"
#include "testservers/rules/EstateRules.h"
#include "testservers/rules/WorkRules.h"

using R7Network::PacketHeader;
using Shared::Artifact::BuildingState;

namespace TestServers {
namespace {
// How a developer wishes a new building: "position:70,30 level:30 roof:hut_blue".
struct Wish {
    Point2 Tile, Size;
    int Turns = 0, Level = 1;
    std::string Model;

    void Read(std::string_view word, const std::vector<Yaml::BlueprintSlot>& slots) {
        const std::size_t colon = std::min(word.find(':'), word.size() - 1);
        const std::string key(word.substr(0, colon)), value(word.substr(colon + 1));
        const Point2 pair(std::atoi(value.c_str()), std::atoi(value.c_str() + value.find(',') + 1));
        if (key == "rotation")
            Turns = pair.x;
        else if (key == "position")
            Tile = pair;
        else if (key == "size")
            Size = pair;
        else if (key == "level")
            Level = pair.x;
        else if (const auto slot = std::ranges::find(slots, key, &Yaml::BlueprintSlot::slot_id); slot != slots.end())
            if (const auto* look = slot->looks.Find(value))
                Model = look->model_key;
    }
};
}

ConstructionRules::ConstructionRules(GameServer& server, WorkRules& works)
    : _server(server), _buildings(*server.Buildings), _works(works) {
    AnswerBuilders();
    AnswerHelpers();
    AnswerRepairs();
    AnswerCapsules();
}

void ConstructionRules::OnPoll() {
    constexpr double Patience = 1;  // the builder may finish it himself
    const double now = _server.Now();
    for (auto& [id, building] : _buildings.All) {
        const Messages::ArtifactState& state = building.Look.States;
        const bool isLeft = state.Postprocess && state.Postprocess->EndsAt + Patience <= now;
        if (state.BuildingState == BuildingState::Built && isLeft && !_buildings.Has(building, "Modular"))
            Complete(building);
        if (state.BuildingState == BuildingState::Completed && state.Repairement && state.Repairement->Item2 <= now)
            Renew(building);
    }
}

bool ConstructionRules::OnCheat(Session& session, const std::vector<std::string>& words, std::uint32_t request) {
    const bool isMeant = !words.empty() && (words.front() == "prop" || words.front() == "immortal");
    if (!isMeant || !PutUp(session, words))
        return false;
    session.Send(Messages::OK{}, request);
    return true;
}

bool ConstructionRules::PutUp(const Session& session, const std::vector<std::string>& words) {
    const bool isImmortal = words.front() == "immortal";
    const std::size_t kind = isImmortal ? 2 : 1;
    const auto* prototype = words.size() > kind ? _buildings.PrototypeOf(std::atoi(words[kind].c_str())) : nullptr;
    if (!prototype)
        return false;
    Wish wish;
    for (std::size_t i = kind + 1; i < words.size(); ++i)
        wish.Read(words[i], _buildings.BlueprintOf(prototype->name).slots);
    Building& building = _buildings.Place(prototype->name, wish.Tile, wish.Size,
                                          static_cast<Shared::Artifact::Rotation>(wish.Turns % 4), session.PlayerId);
    _buildings.Finish(building);
    building.Look.States.Level = static_cast<std::uint8_t>(wish.Level);
    if (isImmortal)
        building.Look.States.Durability =
            std::make_shared<const Gauge>(100.0f, 0.0f, Gauge::Nodes{{_server.Now(), 100}});
    if (!wish.Model.empty())
        building.Look.Display.Parts["common"] = wish.Model;
    _server.TellHome(building.Look);
    return true;
}

// --- Building and taking down

void ConstructionRules::AnswerBuilders() {
    _server.On<Messages::OccupyArtifactSite>([this](Session& session, const Messages::OccupyArtifactSite& message,
                                                    const PacketHeader& header) {
        constexpr float Seconds = 1.5f;
        const bool isTurned = static_cast<int>(message.Rotation) % 2 != 0;
        const Point2 size = isTurned ? Point2(message.Size.y, message.Size.x) : message.Size;
        if (!_buildings.PrototypeOf(message.BlueprintId) ||
            !_buildings.IsFree(message.Tile, size, !message.ModularEntityId.empty()))
            return session.Send(Messages::Error{.Text = ServerText::MessageId("이 자리에는 지을 수 없습니다.")},
                                header.Seq);
        if (!IsOpen(session, message.Tile, size))
            return session.Send(Messages::Error{.Text = ServerText::MessageId("남의 땅에는 지을 수 없습니다.")},
                                header.Seq);
        _works.Begin(session, header.Seq, Seconds, [=, this, &session, request = header.Seq] {
            const Building& site =
                _buildings.Place(message.BlueprintId, message.Tile, message.Size, message.Rotation, session.PlayerId);
            session.Send(Messages::Occupied{site.Look.EntityId, message.Tile.x, message.Tile.y}, request);
            _server.TellHome(site.Look);
        });
    });
    _buildings.On<Messages::GetArtifact>([](Session& session, Building& building, const auto&, std::uint32_t request) {
        session.Send(Messages::ArtifactMaterials{building.Look.EntityId, building.Materials}, request);
    });
    _buildings.On<Messages::PutMaterialsIntoArtifact>(
        [this](Session& session, Building& building, const auto& message, std::uint32_t request) {
            for (const auto& [slot, ids] : message.Materials)
                for (const Messages::Item& item : _server.Things().Take(session, ids))
                    building.Materials[slot].push_back(item);
            session.Send(Messages::OK{}, request);
            _server.TellHome(Messages::ArtifactMaterials{building.Look.EntityId, building.Materials});
        });
    _buildings.On<Messages::EstimateBuild>([](Session& session, Building&, const auto&, std::uint32_t request) {
        session.Send(Messages::BuildEstimation{.Level = 3, .Durability = 100, .Tags = {{"sturdy", 1}}}, request);
    });
    _buildings.On<Messages::BuildArtifact>(
        [this](Session& session, Building& building, const auto&, std::uint32_t request) {
            constexpr float Seconds = 4;
            if (!HasMaterials(building))
                return session.Send(Messages::Error{.Text = ServerText::MessageId("재료가 모자랍니다.")}, request);
            _works.BeginAt(building, session, request, Seconds, [this, &session, request](Building& site) {
                session.Send(Messages::OK{}, request);
                Raise(site, session.PlayerId);
            });
        });
    _buildings.OnOwn<Messages::DestructArtifact>(
        [this](Session& session, Building& building, const auto&, std::uint32_t request) {
            constexpr float Seconds = 3;
            session.Send(Messages::Destructing{Seconds, 1}, request);
            _works.Begin(session, Seconds, [this, &session, id = building.Look.EntityId] {
                Building* there = _buildings.Find(id);
                if (!there)
                    return;
                for (const auto& [slot, items] : there->Materials)
                    _server.Things().Give(session, items);
                _buildings.Remove(*there);
            });
        });
    _buildings.On<Messages::GetAddOns>([](Session& session, Building& building, const auto&, std::uint32_t request) {
        session.Send(Messages::AddOns{building.AddOns}, request);
    });
    _buildings.OnOwn<Messages::PlaceAddOns>(
        [this](Session& session, Building& building, const Messages::PlaceAddOns& message, std::uint32_t request) {
            PlaceAddOns(session, building, message);
            session.Send(Messages::OK{}, request);
            _buildings.TellLook(building);
        });
}

bool ConstructionRules::IsOpen(const Session& session, const Point2& tile, const Point2& size) const {
    for (int x = 0; x < size.x; ++x)
        for (int y = 0; y < size.y; ++y)
            if (!_buildings.Land->Allows(session, tile + Point2(x, y), Shared::Estate::AccessRights::Occupy))
                return false;
    return true;
}

bool ConstructionRules::HasMaterials(const Building& building) const {
    const Point2 size = building.Look.Size;
    const bool isVariable = _buildings.PrototypeOf(building.Blueprint)->is_size_variable;
    return std::ranges::all_of(_buildings.BlueprintOf(building.Blueprint).slots, [&](const Yaml::BlueprintSlot& slot) {
        const double factor =
            isVariable && slot.size_factor ? slot.size_factor.Evaluate({{"x", size.x}, {"y", size.y}}) : 1;
        const auto* there = building.Materials.Find(slot.slot_id);
        return there && static_cast<double>(there->size()) >= slot.count * factor;
    });
}

void ConstructionRules::Raise(Building& building, const std::string& builderId) {
    constexpr double LongestFinishing = 20;  // nobody who tries things wants to wait for an hour
    const double now = _server.Now();
    const double time = std::min<double>(_buildings.BlueprintOf(building.Blueprint).postprocess_time, LongestFinishing);
    _buildings.Raise(building);
    building.Look.States.Postprocess =
        Messages::Postprocess{.StartedAt = now, .EndsAt = now + time, .MaxHelperCount = 5};
    _buildings.Tell(building);
    _buildings.TellLook(building);
    _server.TellHome(Messages::ArtifactBuilt{building.Look.EntityId, builderId});
}

// Things that were at the walls, and are not wished there any more, go back into his bag.
void ConstructionRules::PlaceAddOns(Session& session, Building& building, const Messages::PlaceAddOns& wish) {
    std::vector<Messages::Item> before;
    for (const auto& [wall, item] : building.AddOns)
        before.push_back(item);
    engine::OrderedMap<std::int32_t, Messages::Item> placed;
    for (const auto& [wall, id] : wish.AddOnPlacements) {
        auto found = Belongings::Remove(before, {id});
        if (found.empty())
            found = _server.Things().Take(session, {id});
        if (!found.empty())
            placed[wall] = found.front();
    }
    _server.Things().Give(session, before);
    Buildings::SetAddOns(building, std::move(placed));
}

// --- Finishing

void ConstructionRules::AnswerHelpers() {
    const auto finish = [this](Session& session, Building& building, std::uint32_t request) {
        session.Send(Messages::OK{}, request);
        Complete(building);
        _server.Did(session, "build", building.Blueprint);
    };
    _buildings.On<Messages::CompleteArtifact>(
        [this, finish](Session& session, Building& building, const auto&, std::uint32_t request) {
            const auto& finishing = building.Look.States.Postprocess;
            if (finishing && finishing->EndsAt > _server.Now())
                return session.Send(Messages::Failed{}, request);
            finish(session, building, request);
        });
    _buildings.On<Messages::SkipPostprocess>([finish](Session& session, Building& building, const auto&,
                                                      std::uint32_t request) { finish(session, building, request); });
    _buildings.On<Messages::HelpPostprocess>([this](Session& session, Building& building, const auto&,
                                                    std::uint32_t request) {
        constexpr double Help = 5;
        auto& finishing = building.Look.States.Postprocess;
        if (!finishing || std::ranges::count(finishing->Helpers, session.PlayerId))
            return session.Send(Messages::Error{.Text = ServerText::MessageId("이미 도왔습니다.")}, request);
        finishing->Helpers.push_back(session.PlayerId);
        finishing->EndsAt -= Help;
        session.Send(Messages::HelpedPostprocess{static_cast<float>(-Help), 4}, request);
        _server.Did(session, "help", building.Blueprint);
        if (const std::string& owner = building.Look.FounderEntityId; owner != session.PlayerId)
            _server.WriteDown(owner,
                              {.Type = Shared::System::TimelineEvent::HelpPostprocess,
                               .TargetArtifact = {{building.Blueprint, building.Look.EntityId, GameServer::HomeId, {}}},
                               .AgentEntityId = session.PlayerId,
                               .Params = {Gettext{std::to_string(static_cast<int>(Help))}}},
                              {owner});
        _buildings.Tell(building);
    });
}

void ConstructionRules::Complete(Building& building) {
    _buildings.Finish(building);
    _buildings.Tell(building);
    _buildings.TellLook(building);
    _server.TellHome(Messages::ArtifactCompleted{building.Look.EntityId});
}

// --- Repairs

// The player hammers for a moment; then the building is under repair for a while, unless he pays.
void ConstructionRules::AnswerRepairs() {
    _buildings.On<Messages::RepairArtifact>(
        [this](Session& session, Building& building, const Messages::RepairArtifact& message, std::uint32_t request) {
            constexpr float Seconds = 2;
            _server.Things().Take(session, message.KitItemIds);
            _works.BeginAt(building, session, request, Seconds, [this](Building& worn) {
                constexpr double UnderRepair = 15;
                const double now = _server.Now(), until = now + UnderRepair;
                worn.Look.States.Repairement = {now, until};
                worn.Look.States.RepairImmediateCost =
                    std::make_shared<const Gauge>(10.0f, 0.0f, Gauge::Nodes{{now, 10}, {until, 0}});
                _buildings.Tell(worn);
            });
        });
    _buildings.On<Messages::RepairImmediate>(
        [this](Session& session, Building& building, const auto&, std::uint32_t request) {
            session.Send(Messages::OK{}, request);
            Renew(building);
        });
}

void ConstructionRules::Renew(Building& building) {
    _buildings.Renew(building);
    _buildings.Tell(building);
    _buildings.TellLook(building);
}

// --- Capsules

void ConstructionRules::AnswerCapsules() {
    constexpr float Seconds = 3;
    _buildings.On<Messages::GetCapsulatingCost>([](Session& session, Building&, const auto&, std::uint32_t request) {
        session.Send(Messages::Cost{Shared::Economy::Currency::TStone, 50}, request);
    });
    _buildings.OnOwn<Messages::CapsulateArtifact>(
        [this](Session& session, Building& building, const auto&, std::uint32_t request) {
            _works.BeginAt(building, session, request, Seconds,
                           [this, &session](Building& packed) { Pack(session, packed); });
        });
    _server.On<Messages::PlaceCapsulatedArtifact>(
        [this](Session& session, const Messages::PlaceCapsulatedArtifact& message, const PacketHeader& header) {
            const auto& bag = _server.Things().Of(session).Bag;
            const auto item = std::ranges::find(bag, message.ItemId, &Messages::Item::Id);
            const auto* capsule = item == bag.end() ? nullptr : std::get_if<Messages::ArtifactCapsule>(&item->Ext);
            if (!capsule || !_buildings.IsFree(message.Tile, {1, 1}, true))
                return session.Send(Messages::Error{.Text = ServerText::MessageId("이 자리에는 놓을 수 없습니다.")},
                                    header.Seq);
            if (!IsOpen(session, message.Tile, {1, 1}))
                return session.Send(Messages::Error{.Text = ServerText::MessageId("남의 땅에는 지을 수 없습니다.")},
                                    header.Seq);
            _works.Begin(session, header.Seq, Seconds, [=, this, &session, packed = *capsule] {
                if (!_server.Things().Take(session, {message.ItemId}).empty())
                    Unpack(session, packed, message.Tile, message.Rotation);
            });
        });
}

void ConstructionRules::Pack(Session& session, Building& building) {
    Messages::Item capsule = _server.Things().Make("artifact_capsule");
    capsule.Ext = Messages::ArtifactCapsule{.EntityId = building.Look.EntityId,
                                            .BlueprintId = building.Blueprint,
                                            .ArtifactLevel = 1,
                                            .Display = building.Look.Display,
                                            .State = building.Look.States};
    _server.TellHome(Messages::ArtifactCapsulated{building.Look.Tile, building.Look.Size});
    _buildings.Remove(building);
    _server.Things().Give(session, {capsule});
}

void ConstructionRules::Unpack(const Session& session, const Messages::ArtifactCapsule& capsule, const Point2& tile,
                               Shared::Artifact::Rotation rotation) {
    Building& building = _buildings.Place(capsule.BlueprintId, tile, {0, 0}, rotation, session.PlayerId);
    _buildings.Finish(building);
    const std::string id = building.Look.EntityId;
    building.Look.Display = capsule.Display;
    building.Look.States = capsule.State;
    building.Look.Display.EntityId = building.Look.States.EntityId = id;
    _server.TellHome(building.Look);
    _server.TellHome(Messages::ArtifactPlaced{tile, building.Look.Size});
}
}
