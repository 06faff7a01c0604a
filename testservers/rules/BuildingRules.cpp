/*
 * Shows each player the buildings near him, works out what he may do with the one he touches, and
 * answers the messages by which he uses it. The constructor registers handlers with the shared
 * Buildings object. A handler checks the request, refuses it or changes the building's Look, and
 * then has Buildings tell of the change. What is offered on touch is worked out from that same
 * Look, so a change made by a handler shows in the next list of verbs. Seats and residents are
 * kept with the buildings; only the last chunk of each player is kept here.
 */
#include "testservers/rules/BuildingRules.h"

#include <algorithm>

#include "engine/render/AnimatedPictures.h"
#include "engine/render/Texture.h"
#include "gamedata/Artifacts.h"
#include "gamedata/Blueprints.h"
#include "gamedata/Costs.h"
#include "messages/buildings/Access.h"
#include "messages/buildings/ArtifactUse.h"
#include "messages/buildings/Scribble.h"
#include "messages/entities/PetCare.h"
#include "messages/world/Timer.h"
#include "messages/world/Touch.h"
#include "testservers/Belongings.h"
#include "testservers/World.h"
#include "testservers/rules/EstateRules.h"
#include "testservers/rules/PetRules.h"
#include "testservers/rules/WorkRules.h"

using Shared::Artifact::BuildingState;
using Verb = InteractionData::Interaction;

namespace TestServers {
namespace {
// Near means the same chunk or one of the eight around it. Tile (70, 40) lies in chunk (4, 2), so
// it is near chunk (3, 2) but not near (2, 2).
bool IsNear(const Point2& tile, const Point2& chunk) {
    constexpr int ChunkSize = 16;
    return std::abs(tile.x / ChunkSize - chunk.x) <= 1 && std::abs(tile.y / ChunkSize - chunk.y) <= 1;
}

// Nothing is drawn on it, so that it would only cover what was there.
bool IsBlank(const std::vector<std::uint8_t>& picture) {
    const auto frames = engine::ReadAnimatedPicture({reinterpret_cast<const char*>(picture.data()), picture.size()},
                                                    engine::MostDrawnPixels);
    // One pixel with any alpha in any frame is enough to make the picture count as drawn. A
    // picture without frames counts as blank, since all_of holds for an empty range.
    return std::ranges::all_of(frames, [](const engine::PictureFrame& frame) {
        for (int y = 0; y < frame.Picture->Height(); ++y)
            for (int x = 0; x < frame.Picture->Width(); ++x)
                if (frame.Picture->At(x, y).A)
                    return false;
        return true;
    });
}
}

// Buildings must already exist on the server, as a reference to it is bound here. The handlers
// capture this object, so it has to live as long as they can be called.
BuildingRules::BuildingRules(GameServer& server, PetRules& pets, WorkRules& works)
    : _server(server), _buildings(*server.Buildings), _pets(pets), _works(works) {
    AnswerUse();
    AnswerOwners();
    AnswerCages();
    AnswerCracks();
}

// --- What players see

void BuildingRules::OnEnter(Session& session) {
    // With no chunk remembered, the first OnChunk after entering sends everything near, not just
    // what is new.
    _views.erase(session.PlayerId);
}

void BuildingRules::OnDepart(Session& session) {
    // Also called by the rest handler, to free the seat a player had before he takes another.
    std::erase_if(_buildings.Seats, [&](const auto& seat) { return seat.second == session.PlayerId; });
}

// Sends just the buildings that come into range with this step. Going from chunk (2, 2) to (3, 2)
// sends one in chunk (4, 2), but not one in (3, 2), which was near before.
void BuildingRules::OnChunk(Session& session, const Point2& chunk) {
    const auto before = _views.find(session.PlayerId);
    const auto wasNear = [&](const Point2& tile) { return before != _views.end() && IsNear(tile, before->second); };
    for (const auto& [id, building] : _buildings.All)
        if (IsNear(building.Look.Tile, chunk) && !wasNear(building.Look.Tile)) {
            // A copy, because the founder is filled in differently for each player: a building
            // founded by Visitor appears to everyone as his own, while the shared one keeps the
            // marker.
            Messages::AppearArtifact look = building.Look;
            if (look.FounderEntityId == Buildings::Visitor)
                look.FounderEntityId = session.PlayerId;
            session.Send(look);
        }
    // Must come after the loop, since wasNear reads the old chunk through the iterator into this
    // same map.
    _views[session.PlayerId] = chunk;
}

void BuildingRules::OnTouch(Session& session, const Messages::Touch& touch, Messages::Touched& touched) {
    const Building* building = _buildings.Find(touch.EntityId);
    // What was touched may be no building at all; the answer is then left as it came.
    if (!building)
        return;
    const Messages::ArtifactState& state = building->Look.States;
    touched.EntityId = touch.EntityId;
    touched.EntityName = ServerText::MessageId(_buildings.BlueprintOf(building->Blueprint).name);
    // A name given by a player replaces the one from the blueprint.
    if (!state.ChangedName.empty())
        touched.EntityName = {state.ChangedName};
    touched.PrototypeId = building->Blueprint;
    touched.Level = 0;
    if (state.BuildingState == BuildingState::Completed && _buildings.Has(*building, "Workbench"))
        touched.Workbench = BenchOf(*building);
    for (const Verb verb : VerbsOf(session, *building))
        touched.Interactions.push_back(static_cast<int>(verb));
}

// The server's map makes the bench on first touch and keeps it, so later touches find the same
// one. Setting the id and capacity again changes nothing else on it.
const Messages::Workbench& BuildingRules::BenchOf(const Building& building) {
    constexpr std::uint32_t Places = 3;
    Messages::Workbench& bench = _server.Workbenches[building.Look.EntityId];
    bench.EntityId = building.Look.EntityId;
    bench.Capacity = Places;
    return bench;
}

// Picks the verbs by stage: an Occupied site can be built, or also taken down by who may do so. A
// Built one waits for its postprocess, and any other state counts as finished and goes to
// VerbsOfFinished.
BuildingRules::Verbs BuildingRules::VerbsOf(const Session& session, const Building& building) const {
    using enum InteractionData::Interaction;
    const Messages::ArtifactState& state = building.Look.States;
    if (state.BuildingState == BuildingState::Occupied)
        return _buildings.MayTakeDown(session, building) ? Verbs{BuildArtifact, DestructArtifact}
                                                         : Verbs{BuildArtifact};
    if (state.BuildingState != BuildingState::Built)
        return VerbsOfFinished(session, building);
    // Without a postprocess, or once its end has passed, the building can be completed at once.
    // With EndsAt 100 it is HelpPostprocess at 99 and CompleteArtifact from 100 on.
    const bool isFinishing = state.Postprocess && state.Postprocess->EndsAt > _server.Now();
    return {isFinishing ? HelpPostprocess : CompleteArtifact};
}

BuildingRules::Verbs BuildingRules::VerbsOfFinished(const Session& session, const Building& building) const {
    using enum InteractionData::Interaction;
    const Messages::ArtifactState& state = building.Look.States;
    Verbs verbs;
    // Adds the verbs only if the condition holds, so they end up in the order of the calls below.
    const auto offer = [&verbs](bool isOffered, const Verbs& more) {
        if (isOffered)
            verbs.insert(verbs.end(), more.begin(), more.end());
    };
    const auto has = [&](std::string_view component) { return _buildings.Has(building, component); };
    const auto is = [&](std::string_view blueprint) { return building.Blueprint == blueprint; };
    const bool isOwn = _buildings.IsMaster(session, building);
    offer(has("Inventory"), {Inventory});
    offer(has("Workbench"), {Craft});
    offer(is("sewing_table"), {Dye, Bleach});
    offer(true, {state.RepairImmediateCost ? RepairArtifactImmediately : RepairArtifact});
    offer(has("Gate"), {state.GateOpened ? CloseGate : OpenGate});
    offer(has("Cage"), {Cage});
    // A crack that was never opened has no ActivatedUntil and counts as 0, so it can be invested
    // in. While it is open the verb is withheld.
    offer(state.Crack && state.Crack->ActivatedUntil.value_or(0) <= _server.Now(), {Invest});
    offer(has("Catapult"), {MountVehicle, AddProjectileToVehicle});
    offer(isOwn && has("Modular"), {AddOnManage});
    offer(has("Modular"), {SetAsHome});
    offer(has("Scribble"), {ScribbleText, ScribbleDrawing});
    offer(has("Growable") && !state.Farming, {Plant});
    // Care is offered only while the plant still grows, and water and fertilizer only until they
    // are full. Uproot below stays on offer for a grown plant too.
    if (const auto& plant = state.Farming; plant && plant->GrowsUntil > _server.Now()) {
        offer(plant->Water.Item1 < plant->Water.Item2, {Watering});
        offer(plant->Fertilizer < plant->RequiredFertilizer, {Fertilize});
        offer(true, {GrowRapidly});
    }
    offer(state.Farming.has_value(), {Uproot});
    offer(is("campfire") || is("bonfire"), {building.Look.Display.Effect ? Extinguish : Fire});
    offer(is("incense_burner"), {building.Look.Display.Effect ? TakeEffect : ChargeEffect});
    offer(is("bed") || is("chair") || is("tent"), {Rest});
    offer(isOwn, {state.ChangedName.empty() ? NameArtifact : RenameArtifact});
    offer(_buildings.MayTakeDown(session, building), {DestructArtifact});
    offer(isOwn && !_buildings.PrototypeOf(building.Blueprint)->is_size_variable, {Capsulate});  // all of one size
    offer(!isOwn && (state.Scribble || !state.ChangedName.empty()), {SendReport});  // for what somebody wrote
    return verbs;
}

// --- What they do with them

void BuildingRules::AnswerUse() {
    // Makes a handler for either direction. The message is taken as auto because opening and
    // closing send different types, and neither is read.
    const auto setGate = [this](bool isOpen) {
        return [this, isOpen](Session&, Building& building, const auto&, std::uint32_t) {
            building.Look.States.GateOpened = isOpen;
            _buildings.Tell(building);
        };
    };
    _buildings.On<Messages::OpenGate>(Verb::OpenGate, setGate(true));
    _buildings.On<Messages::CloseGate>(Verb::CloseGate, setGate(false));
    // An empty optional puts the fire out. VerbsOfFinished reads the same Effect to choose between
    // lighting and extinguishing.
    const auto setFire = [this](std::optional<std::string> effect) {
        return [this, effect](Session&, Building& building, const auto&, std::uint32_t) {
            building.Look.Display.Effect = effect;
            _buildings.TellLook(building);
        };
    };
    _buildings.On<Messages::FireBurnable>(Verb::Fire, setFire("campfire_smoke"));
    _buildings.On<Messages::ExtinguishBurnable>(Verb::Extinguish, setFire({}));
    _buildings.On<Messages::ChargeEffect>(
        Verb::ChargeEffect, [this, burn = setFire("incense_smoke")](Session& session, Building& building,
                                                                    const auto& message, std::uint32_t request) {
            // The item is taken before the smoke starts; if nothing could be taken, the burner
            // stays as it was.
            if (_server.Things().Take(session, {message.ItemId}).empty())
                return session.Refuse("재료가 모자랍니다.", request);
            burn(session, building, message, request);
        });
    _buildings.On<Messages::TakeEffect>(Verb::TakeEffect,
                                        [this](Session& session, Building&, const auto&, std::uint32_t) {
                                            // The building itself is not changed, so its smoke
                                            // goes on after somebody has taken the effect.
                                            _server.Did(session, "feel", "incense_focus");
                                        });
    _buildings.On<Messages::Wash>(Verb::Wash, [this](Session& session, Building&, const auto&, std::uint32_t request) {
        constexpr float Seconds = 3;
        session.Send(Messages::Timer{Seconds}, request);
        _server.Did(session, "wash");
    });
    _buildings.On<Messages::RestOn>(
        Verb::Rest, [this](Session& session, Building& building, const auto&, std::uint32_t request) {
            // A seat is refused only if somebody else holds it and still has a session, so one
            // left behind by an absent player can be taken. Sitting down again on one's own seat
            // passes.
            const auto seat = _buildings.Seats.find(building.Look.EntityId);  // each has room for one
            if (seat != _buildings.Seats.end() && seat->second != session.PlayerId && _server.SessionOf(seat->second))
                return session.Refuse("다른 사람이 먼저 앉았습니다.", request);
            // Leaves any former seat first, so that a player holds one at most. This may erase the
            // entry that was just found, which is why the next line looks it up anew.
            OnDepart(session);
            _buildings.Seats[building.Look.EntityId] = session.PlayerId;
            session.Send(Messages::OK{}, request);
            session.Send(Messages::ArtifactResponse{building.Look.EntityId, "rest", true});
            _server.Did(session, "rest");
        });
    _buildings.On<Messages::SetAsHome>(
        Verb::SetAsHome, [this](Session& session, Building& building, const auto&, std::uint32_t request) {
            auto& home = building.Look.States.Home;
            if (!home)
                return session.Refuse("집으로 삼을 수 없는 곳입니다.", request);
            // Who already lives here is let through even when it is full. With capacity 2 and two
            // residents, one of them himself, he is erased below and added again, which leaves two
            // and no duplicate.
            if (std::ranges::count(home->ResidentEntityIds, session.PlayerId) == 0 &&
                std::ssize(home->ResidentEntityIds) >= home->Capacity)
                return session.Refuse("빈자리가 없습니다.", request);
            for (auto& [id, other] : _buildings.All)  // he moves in here, and out of where he lived
                if (other.Look.States.Home && std::erase(other.Look.States.Home->ResidentEntityIds, session.PlayerId))
                    _buildings.Tell(other);
            home->ResidentEntityIds.push_back(session.PlayerId);
            session.Send(Messages::OK{}, request);
            _buildings.Tell(building);
            _server.Did(session, "move_in", building.Look.EntityId);
        });
}

void BuildingRules::AnswerOwners() {
    // Shared by the owners' handlers: the player who asked gets his OK before the change is told.
    const auto confirm = [this](Session& session, const Building& changed, std::uint32_t request) {
        session.Send(Messages::OK{}, request);
        _buildings.Tell(changed);
    };
    _buildings.On<Messages::Scribble>(
        Verb::ScribbleText,
        [confirm](Session& session, Building& building, const Messages::Scribble& message, std::uint32_t request) {
            // Only drawings on a canvas are checked for being blank; other types are stored as
            // they come.
            if (message.Type == Shared::MessageBoard::Drawing::Canvas && IsBlank(message.Data))
                return session.Refuse("빈 그림은 남길 수 없습니다.", request);
            // Replaces whatever was written before, and keeps the writer's id with it.
            building.Look.States.Scribble = {message.Type, message.Data, session.PlayerId};
            confirm(session, building, request);
        });
    _buildings.OnOwn<Messages::Rename>(
        [this, confirm](Session& session, Building& building, const Messages::Rename& message, std::uint32_t request) {
            // Read from the assets at the first rename and kept for as long as the program runs.
            static const Yaml::MoneyYaml price = World::Read<Yaml::CostsYaml>("/assets/costs").ArtifactRename;
            // The first name is free, and each change of an existing one costs the price. If the
            // charge fails, the old name stays.
            const bool isFirst = building.Look.States.ChangedName.empty();
            if (!isFirst && !_server.Things().Charge(session, price.Currency, price.GetAmount(), request))
                return;
            building.Look.States.ChangedName = {message.Name};
            confirm(session, building, request);
        });
    _buildings.OnOwn<Messages::SetArtifactAccess>([confirm](Session& session, Building& building,
                                                            const Messages::SetArtifactAccess& message,
                                                            std::uint32_t request) {
        building.Look.States.Access = message.Access;
        confirm(session, building, request);
    });
}

void BuildingRules::AnswerCages() {
    _buildings.On<Messages::PutInCage>(
        Verb::Cage, [this](Session& session, Building& building, const auto& message, std::uint32_t request) {
            auto& cage = building.Look.States.Cage;
            const Messages::CageInfo here{_server.RegionOf(session.PlayerId).Id, ServerText::MessageId("고향 섬"),
                                          building.Look.Tile};
            // The room is checked before PetRules is asked, so a full cage never makes it move the
            // pet. A null pet thus has two causes, and the refusal tests the room again to name
            // the right one.
            const Messages::Pet* pet =
                cage && cage->RemainSize > 0 ? _pets.PutInCage(session, message.PetId, here) : nullptr;
            if (!pet)
                return session.Refuse(
                    cage && cage->RemainSize > 0 ? "데려올 수 없는 동물입니다." : "빈자리가 없습니다.", request);
            // The cage keeps its own copy of the pet, and the free room shrinks with each one
            // added.
            cage->Pets.Data.push_back(*pet);
            --cage->RemainSize;
            _buildings.Tell(building);
        });
    _buildings.On<Messages::TakeOutFromCage>(
        Verb::Cage, [this](Session& session, Building& building, const auto& message, std::uint32_t request) {
            auto& cage = building.Look.States.Cage;
            // A building without a cage is refused before PetRules is asked to release anything.
            if (!cage || !_pets.TakeOutOfCage(session, message.PetId))
                return session.Refuse("내 동물이 아닙니다.", request);
            std::erase_if(cage->Pets.Data, [&](const Messages::Pet& pet) { return pet.EntityId == message.PetId; });
            ++cage->RemainSize;
            _buildings.Tell(building);
        });
}

// Players bury T-stones in a crack until it opens for a while.
void BuildingRules::AnswerCracks() {
    _buildings.On<Messages::InvestToCrack>(Verb::Invest, [this](Session& session, Building& building,
                                                                const Messages::InvestToCrack& message,
                                                                std::uint32_t request) {
        constexpr float Seconds = 2;
        // The amount must be positive, or an investment could lower what has been gathered. The
        // check for a crack also covers the access made when the work is done.
        if (!building.Look.States.Crack || message.Amount <= 0)
            return session.Refuse("지금은 투자할 수 없습니다.", request);
        // The rest runs when the work of two seconds is done, and the stones are charged only
        // then. The amount is copied, as the message need not last that long.
        _works.BeginAt(building, session, request, Seconds,
                       [this, &session, request, amount = message.Amount](Building& filled) {
                           constexpr double OpenSeconds = 60;
                           if (!_server.Things().Charge(session, Shared::Economy::Currency::TStone, amount, request))
                               return;
                           session.Send(Messages::OK{}, request);
                           Messages::Crack& crack = *filled.Look.States.Crack;
                           crack.CurrentInvestment += amount;
                           // What goes over the requirement is not carried on. With 90 of 100
                           // gathered, paying 30 makes 120, so the count returns to 0 and the
                           // crack is open for the next 60 seconds.
                           if (crack.CurrentInvestment >= crack.RequiredInvestment) {
                               crack.CurrentInvestment = 0;
                               crack.ActivatedSince = _server.Now();
                               crack.ActivatedUntil = _server.Now() + OpenSeconds;
                           }
                           _buildings.Tell(filled);
                       });
    });
}
}
