/*
 * Carries a building from its site to its end: placing, bringing materials, raising, finishing,
 * repairing, taking down, and packing into a capsule and out again. Handlers are registered by the
 * constructor, and work that takes time goes to _works with a callback. Such a callback runs
 * later, in a world that may have changed, so several of them repeat their checks before they act.
 * Raise starts a finishing time, which Complete ends, and a repair ends in Renew. Both can be
 * brought about by a player's message or by OnPoll when the time is over. Neighbours learn of the
 * results through TellHome, Tell and TellLook.
 */
#include "testservers/rules/ConstructionRules.h"

#include <algorithm>
#include <cmath>

#include "gamedata/Artifacts.h"
#include "gamedata/Blueprints.h"
#include "gamedata/Constants.h"
#include "gamedata/Costs.h"
#include "messages/buildings/AddOns.h"
#include "messages/buildings/ArtifactUse.h"
#include "messages/buildings/Capsule.h"
#include "messages/buildings/Construction.h"
#include "messages/buildings/Cost.h"
#include "messages/buildings/Postprocess.h"
#include "messages/entities/DisappearEntity.h"
#include "messages/entities/PlayerNotices.h"
#include "messages/items/Repair.h"
#include "testservers/Belongings.h"
#include "testservers/Chronicle.h"
#include "testservers/Ground.h"
#include "testservers/Island.h"
#include "testservers/World.h"
#include "testservers/rules/EstateRules.h"
#include "testservers/rules/WorkRules.h"

using R7Network::PacketHeader;
using Shared::Artifact::BuildingState;
using Shared::Economy::Currency;

namespace TestServers {
namespace {
// How a developer wishes a new building: "position:70,30 level:30 roof:hut_blue". Played steps can't hold commas, so
// "70x30" will do.
struct Wish {
    Point2 Tile, Size;
    // What holds if the words do not mention it. Model stays empty unless a word names a slot and
    // one of its looks.
    int Turns = 0, Level = 1;
    std::string Model;

    // Takes one word and changes one field at most. Besides the fixed keys, the id of a blueprint
    // slot is a key too, as in "roof:hut_blue". Words that fit nothing are passed over in silence.
    void Read(std::string_view word, const std::vector<Yaml::BlueprintSlot>& slots) {
        // Without a colon the last character is treated as one, which keeps both cuts in range:
        // "level" gives the key "leve" and an empty value, and so matches none of the fixed keys.
        const std::size_t colon = std::min(word.find(':'), word.size() - 1);
        const std::string key(word.substr(0, colon)), value(word.substr(colon + 1));
        // For "70,30" the first atoi stops at the comma and gives 70, and the second starts after
        // it and gives 30. Without a separator npos + 1 wraps to 0, so "30" gives 30 twice, and
        // the single-number keys read x.
        const Point2 pair(std::atoi(value.c_str()), std::atoi(value.c_str() + value.find_first_of(",x") + 1));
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

// Ends what has run its time. Complete and Renew change buildings in place, and they have to leave
// All itself as it is while this loop goes through it.
void ConstructionRules::OnPoll() {
    constexpr double Patience = 1;  // the builder may finish it himself
    const double now = _server.Now();
    for (auto& [id, building] : _buildings.All) {
        const Messages::ArtifactState& state = building.Look.States;
        // With EndsAt at 100 the building counts as left from 101 on. One that has no finishing
        // time is never left.
        const bool isLeft = state.Postprocess && state.Postprocess->EndsAt + Patience <= now;
        // Modular buildings are not finished here. They wait until a player sends CompleteArtifact
        // or SkipPostprocess.
        if (state.BuildingState == BuildingState::Built && isLeft && !_buildings.Has(building, "Modular"))
            Complete(building);
        // The state is a reference, so this sees what Complete may just have changed. Item2 is the
        // time at which the repair ends.
        if (state.BuildingState == BuildingState::Completed && state.Repairement && state.Repairement->Item2 <= now)
            Renew(building);
    }
}

bool ConstructionRules::OnCheat(Session& session, const std::vector<std::string>& words, std::uint32_t request) {
    // The first word decides, and any other is left alone with false. A known word with an unknown
    // blueprint also gives false, and then nothing has been placed or sent.
    const bool isMeant = !words.empty() && (words.front() == "prop" || words.front() == "immortal");
    if (!isMeant || !PutUp(session, words))
        return false;
    session.Send(Messages::OK{}, request);
    return true;
}

bool ConstructionRules::PutUp(const Session& session, const std::vector<std::string>& words) {
    const bool isImmortal = words.front() == "immortal";
    // The place of the blueprint's number among the words: second after "prop", third after
    // "immortal", where the word in between is not read.
    const std::size_t kind = isImmortal ? 2 : 1;
    const auto* prototype = words.size() > kind ? _buildings.PrototypeOf(std::atoi(words[kind].c_str())) : nullptr;
    if (!prototype)
        return false;
    Wish wish;
    // The remaining words are wishes, in any order. If two set the same thing, the later one wins.
    for (std::size_t i = kind + 1; i < words.size(); ++i)
        wish.Read(words[i], _buildings.BlueprintOf(prototype->name).slots);
    // Turns are brought into one round, so that 5 means the same as 1.
    Building& building = _buildings.Place(prototype->name, wish.Tile, wish.Size,
                                          static_cast<Shared::Artifact::Rotation>(wish.Turns % 4), session.PlayerId);
    // It skips the site, the materials and the finishing time that a player would go through. The
    // level, gauge and model are set afterwards, and TellHome comes last so that it shows them.
    _buildings.Finish(building);
    building.Look.States.Level = static_cast<std::uint8_t>(wish.Level);
    // A gauge with a single node at 100: there is no later node for it to fall to.
    if (isImmortal)
        building.Look.States.Durability =
            std::make_shared<const Gauge>(100.0f, 0.0f, Gauge::Nodes{{_server.Now(), 100}});
    // Without a wished model the building keeps the look it was placed with.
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
        // An odd rotation is a quarter turn, so the sides change places: a site of 2 by 3 covers 3
        // by 2 tiles.
        const bool isTurned = static_cast<int>(message.Rotation) % 2 != 0;
        const Point2 size = isTurned ? Point2(message.Size.y, message.Size.x) : message.Size;
        constexpr const char* IsTaken = "이 자리에는 지을 수 없습니다.";
        // Used before the work and again after it, because somebody else can take the place in
        // that second and a half. It holds copies, since it outlives this handler.
        const auto isFree = [=, this] {
            return _buildings.IsFree(message.Tile, size, !message.ModularEntityId.empty());
        };
        if (!_buildings.PrototypeOf(message.BlueprintId) || !isFree())
            return session.Refuse(IsTaken, header.Seq);
        // Looks at the turned size, that is, at the tiles which will really be covered.
        if (!IsOpen(session, message.Tile, size))
            return session.Refuse("남의 땅에는 지을 수 없습니다.", header.Seq);
        _works.Begin(session, header.Seq, Seconds, [=, this, &session, request = header.Seq] {
            if (!isFree())
                return session.Refuse(IsTaken, request);
            // Place gets the size as it was sent, together with the rotation, and not the turned
            // size from above.
            const Building& site =
                _buildings.Place(message.BlueprintId, message.Tile, message.Size, message.Rotation, session.PlayerId);
            // The id exists only now, so this answer cannot be given when the work begins.
            session.Send(Messages::Occupied{site.Look.EntityId, message.Tile.x, message.Tile.y}, request);
            _server.TellHome(site.Look);
        });
    });
    _buildings.On<Messages::GetArtifact>([](Session& session, Building& building, const auto&, std::uint32_t request) {
        session.Send(Messages::ArtifactMaterials{building.Look.EntityId, building.Materials}, request);
    });
    // Somebody else can have brought the same meanwhile: what is no longer missing stays in his bag.
    _buildings.On<Messages::PutMaterialsIntoArtifact>(
        Buildings::Verb::BuildArtifact,
        [this](Session& session, Building& building, const auto& message, std::uint32_t request) {
            // Goes by the slots of the blueprint and not by those in the message, so ids sent for
            // a slot it does not have are never taken.
            for (const Yaml::BlueprintSlot& slot : _buildings.BlueprintOf(building.Blueprint).slots) {
                Belongings::Ids ids = message.Materials.Get(slot.slot_id);
                // Cuts the list to what is missing: if five are needed, three are there and four
                // are offered, the first two are taken. The min keeps resize from making the list
                // longer.
                ids.resize(std::min(ids.size(), MissingIn(building, slot)));
                const Belongings::Items brought =
                    ids.empty() ? Belongings::Items() : _server.Things().Take(session, ids);
                // Adds to what is there, so several players can fill one slot in turns.
                auto& there = building.Materials[slot.slot_id];
                there.insert(there.end(), brought.begin(), brought.end());
            }
            session.Send(Messages::OK{}, request);
            _server.TellHome(Messages::ArtifactMaterials{building.Look.EntityId, building.Materials});
        });
    _buildings.On<Messages::EstimateBuild>([this](Session& session, Building& building, const auto& message,
                                                  std::uint32_t request) {
        // A copy: an estimate takes nothing from the bag and changes nothing in the building.
        auto materials = building.Materials;
        // Walks through his bag and not through the ids sent, so an id that he does not hold adds
        // nothing to the estimate.
        for (const Messages::Item& item : _server.Things().Of(session).Bag)
            for (const auto& [slot, ids] : message.Materials)
                if (std::ranges::count(ids, item.Id))
                    materials[slot].push_back(item);
        session.Send(Messages::BuildEstimation{.Level = LevelOf(materials), .Durability = 100, .Tags = {{"sturdy", 1}}},
                     request);
    });
    _buildings.On<Messages::BuildArtifact>(Buildings::Verb::BuildArtifact, [this](Session& session, Building& building,
                                                                                  const auto&, std::uint32_t request) {
        constexpr float Seconds = 4;
        constexpr const char* IsBuilt = "다른 사람이 먼저 지었습니다.";
        // Two players can work at one site at the same time. The first to end raises it, and the
        // second finds it no longer Occupied and is refused.
        const auto isSite = [](const Building& one) {
            return one.Look.States.BuildingState == BuildingState::Occupied;
        };
        if (!isSite(building))
            return session.Refuse(IsBuilt, request);
        // Asked before the work begins, so nobody hammers for nothing.
        if (!HasMaterials(building))
            return session.Refuse("재료가 모자랍니다.", request);
        _works.BeginAt(building, session, request, Seconds, [=, this, &session](Building& site) {
            if (!isSite(site))
                return session.Refuse(IsBuilt, request);
            // The answer goes out before Raise, so the builder has it before the news about the
            // building.
            session.Send(Messages::OK{}, request);
            Raise(site, session.PlayerId);
        });
    });
    _buildings.On<Messages::DestructArtifact>(
        [this](Session& session, const Building& building, const auto&, std::uint32_t request) {
            // Not for the master alone: MayTakeDown decides, and what the player gets back is
            // settled separately in ThingsFor.
            if (_buildings.MayTakeDown(session, building))
                TakeDown(session, building, request);
            else
                Buildings::RefuseStranger(session, request);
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

// Checks, answers with the duration, and does the rest when the work is over. The contents are
// handed out first, then the furniture goes, then the building itself.
void ConstructionRules::TakeDown(Session& session, const Building& building, std::uint32_t request) {
    constexpr float Seconds = 3;
    // Runs twice. The first time its refusals answer the request. The second time the request has
    // had its answer, so they carry 0.
    const auto canClear = [this, &session](const Building& one, std::uint32_t reply) {
        const Belongings::Items things = ThingsFor(session, one);
        // Nothing for him although there is something inside means that he lacks the right to take
        // it. It would be lost, so the building stays.
        if (things.empty() && !AllContentsOf(one).empty()) {
            session.Refuse("안에 다른 사람의 물건이 있습니다.", reply);
            return false;
        }
        // The contents of the furniture are already counted in things, so the inner ones are
        // checked with an empty list, for animals and unfinished work alone. Passing their
        // contents again would ask for the same room twice.
        return CanClear(session, one, things, reply) && std::ranges::all_of(InsideOf(one), [&](const Building* inner) {
                   return CanClear(session, *inner, {}, reply);
               });
    };
    if (!canClear(building, request))
        return;
    session.Send(Messages::Destructing{Seconds, 1}, request);
    // Keeps the id and not the building, which somebody else can have removed before the work
    // ends.
    _works.Begin(session, Seconds, [=, this, &session, id = building.Look.EntityId] {
        Building* there = _buildings.Find(id);
        if (!there || !canClear(*there, 0))
            return;
        // Must come before the erasing, because ThingsFor reads the contents, the workbenches and
        // the materials that vanish below.
        _server.Things().Give(session, ThingsFor(session, *there));
        Messages::DisappearEntities gone;
        // The ids are gathered first, since the pointers from InsideOf lead into All, and the next
        // loop erases from it.
        for (const Building* inner : InsideOf(*there))
            gone.EntityIds.push_back(inner->Look.EntityId);
        for (const std::string& inner : gone.EntityIds) {
            _server.Workbenches.erase(inner);
            _buildings.All.erase(inner);
        }
        if (!gone.EntityIds.empty())
            _server.TellHome(gone);
        // The bench is kept apart from the building under the same id, so it has to be erased
        // separately, here as for the furniture above.
        _server.Workbenches.erase(id);
        _buildings.Remove(*there);
    });
}

// One forbidden tile is enough to refuse: a size of 3 by 2 asks about six tiles, and a site may
// not reach over a border.
bool ConstructionRules::IsOpen(const Session& session, const Point2& tile, const Point2& size) const {
    for (int x = 0; x < size.x; ++x)
        for (int y = 0; y < size.y; ++y)
            if (!_buildings.Land->Allows(session, tile + Point2(x, y), Shared::Estate::AccessRights::Occupy))
                return false;
    return true;
}

// How many more pieces the slot takes, 0 when it is full. PutMaterialsIntoArtifact uses it as a
// limit and HasMaterials as a test, so the two agree on what full means.
std::size_t ConstructionRules::MissingIn(const Building& building, const Yaml::BlueprintSlot& slot) const {
    const Point2 size = building.Look.Size;
    const bool isVariable = _buildings.PrototypeOf(building.Blueprint)->is_size_variable;
    // The formula counts only where the blueprint may vary in size and the slot has one. Otherwise
    // the plain count holds.
    const double factor =
        isVariable && slot.size_factor ? slot.size_factor.Evaluate({{"x", size.x}, {"y", size.y}}) : 1;
    // Rounded up, so that a part of a piece costs a whole one: a count of 2 with a factor of 1.3
    // makes 2.6, and so 3.
    const auto needed = static_cast<std::size_t>(std::ceil(slot.count * factor));
    // The numbers are unsigned, and without the min a slot with more than it needs would wrap to a
    // huge number. With 3 needed and 5 there, it takes 3 from 3 and gives 0.
    return needed - std::min(needed, building.Materials.Get(slot.slot_id).size());
}

bool ConstructionRules::HasMaterials(const Building& building) const {
    // A blueprint without slots needs nothing and counts as complete.
    return std::ranges::all_of(_buildings.BlueprintOf(building.Blueprint).slots,
                               [&](const Yaml::BlueprintSlot& slot) { return MissingIn(building, slot) == 0; });
}

// The level comes from all pieces together, not slot by slot. EstimateBuild and Raise both use it,
// so the estimate follows the same reckoning as the finished building.
int ConstructionRules::LevelOf(const engine::OrderedMap<std::string, Belongings::Items>& materials) {
    Belongings::Items all;
    for (const auto& [slot, items] : materials)
        all.insert(all.end(), items.begin(), items.end());
    return Belongings::LevelOf(all);
}

Belongings::Items ConstructionRules::ContentsOf(const Building& building) const {
    // What lies inside, and what the workbench has finished but nobody has fetched. Unfinished
    // work is not here: CanClear refuses while there is any.
    Belongings::Items things = building.Contents;
    if (const auto bench = _server.Workbenches.find(building.Look.EntityId); bench != _server.Workbenches.end())
        for (const Messages::CraftedResult& crafted : bench->second.Crafteds)
            things.insert(things.end(), crafted.Items.begin(), crafted.Items.end());
    return things;
}

// Furniture falls with the house around it.
std::vector<const Buildings::Building*> ConstructionRules::InsideOf(const Building& house) const {
    std::vector<const Building*> inside;
    // Anything that is not Modular has nothing inside. Of other buildings just their own Tile is
    // looked at, so a piece belongs to the house when that tile lies in it. The pointers lead into
    // All and are good until something is erased there.
    if (_buildings.Has(house, "Modular"))
        for (const auto& [id, other] : _buildings.All)
            if (&other != &house && house.Covers(other.Look.Tile))
                inside.push_back(&other);
    return inside;
}

// Contents alone, without materials or add-ons. TakeDown compares this with ThingsFor to notice
// things that the player may not take.
Belongings::Items ConstructionRules::AllContentsOf(const Building& building) const {
    Belongings::Items things = ContentsOf(building);
    for (const Building* inner : InsideOf(building)) {
        const Belongings::Items contents = ContentsOf(*inner);
        things.insert(things.end(), contents.begin(), contents.end());
    }
    return things;
}

// All that goes back to whoever takes it down. Who may only destroy there gets nothing.
Belongings::Items ConstructionRules::ThingsFor(const Session& session, const Building& building) const {
    // Either is enough: being the master, or holding the right to take on the tile where the
    // building stands.
    if (!_buildings.IsMaster(session, building) &&
        !_buildings.Land->Grants(session, building.Look.Tile, Buildings::Rights::Take))
        return {};
    Belongings::Items things = AllContentsOf(building);
    for (const auto& [slot, items] : building.Materials)
        things.insert(things.end(), items.begin(), items.end());
    for (const auto& [wall, item] : building.AddOns)
        things.push_back(item);
    return things;
}

// Animals and unfinished work would be lost, and so would things that he cannot carry.
bool ConstructionRules::CanClear(Session& session, const Building& building, const Belongings::Items& things,
                                 std::uint32_t request) const {
    // Gives one refusal at most and looks at the animals first. Room in the bag is asked about
    // last, and not at all when there is nothing to carry.
    const auto& cage = building.Look.States.Cage;
    const auto bench = _server.Workbenches.find(building.Look.EntityId);
    if (cage && !cage->Pets.Data.empty())
        session.Refuse("우리 안에 아직 동물이 있습니다.", request);
    else if (bench != _server.Workbenches.end() && !bench->second.Craftings.empty())
        session.Refuse("아직 제작 중인 것이 있습니다.", request);
    else
        return things.empty() || _server.Things().HasRoom(session, request, Belongings::SizeOf(things));
    return false;
}

// Turns a site with its materials into a building that still needs finishing. The state is set
// completely before the first Tell, so that nobody is shown half of it.
void ConstructionRules::Raise(Building& building, const std::string& builderId) {
    const double now = _server.Now();
    const double time = _buildings.BlueprintOf(building.Blueprint).postprocess_time;
    _buildings.Raise(building);
    building.Look.States.Level = static_cast<std::uint8_t>(LevelOf(building.Materials));
    // EndsAt is what the rest goes by: helpers pull it forward, skipping is priced by what is left
    // until it, and OnPoll waits for it.
    building.Look.States.Postprocess =
        Messages::Postprocess{.StartedAt = now, .EndsAt = now + time, .MaxHelperCount = 5};
    _buildings.Tell(building);
    _buildings.TellLook(building);
    _server.TellHome(Messages::ArtifactBuilt{building.Look.EntityId, builderId});
    // Comes last, when the players have been told about the walls.
    if (_buildings.Has(building, "Modular"))
        LeadOut(building);
}

// Nobody is walled in: a new house has no door yet.
void ConstructionRules::LeadOut(const Building& house) const {
    // Found once for the whole house, so two players inside can be sent to the same tile.
    const std::vector<Point2> outside = _buildings.FreeTilesAround(house);
    for (const auto& player : _server.Players()) {
        const Point2 here = TileAt(_server.Places[player->PlayerId].Position);
        // Players outside the house are left alone. If no tile around it is free, those inside
        // stay where they are.
        if (!house.Covers(here) || outside.empty())
            continue;
        // Squares are enough to compare distances, so no root is needed. From (2, 2), the tile (4,
        // 2) gives 4 and (3, 3) gives 2, and the second is chosen.
        const auto distance = [&here](const Point2& tile) {
            return (tile.x - here.x) * (tile.x - here.x) + (tile.y - here.y) * (tile.y - here.y);
        };
        player->Send(Messages::Teleported{*std::ranges::min_element(outside, {}, distance),
                                          Shared::Teleport::TeleportType::Unknown});
    }
}

// Things that were at the walls, and are not wished there any more, go back into his bag.
void ConstructionRules::PlaceAddOns(Session& session, Building& building, const Messages::PlaceAddOns& wish) {
    // A pool of what hangs there now. The loop below draws from it, and what remains at the end is
    // given back.
    std::vector<Messages::Item> before;
    for (const auto& [wall, item] : building.AddOns)
        before.push_back(item);
    engine::OrderedMap<std::int32_t, Messages::Item> placed;
    for (const auto& [wall, id] : wish.AddOnPlacements) {
        // The pool is tried before the bag, so a thing can move from one wall to another. With a
        // at wall 1 and b at wall 2, the wish for b at 1 and c at 3 takes b from the pool and c
        // from the bag, and a goes back. Removing it from the pool keeps it from being both placed
        // and returned.
        auto found = Belongings::Remove(before, {id});
        if (found.empty())
            found = _server.Things().Take(session, {id});
        // An id found in neither place leaves its wall empty.
        if (!found.empty())
            placed[wall] = found.front();
    }
    _server.Things().Give(session, before);
    Buildings::SetAddOns(building, std::move(placed));
}

// --- Finishing

void ConstructionRules::AnswerHelpers() {
    // The common end of completing and skipping. The deed is counted here and not in Complete, so
    // a building that OnPoll finishes brings nobody a deed.
    const auto finish = [this](Session& session, Building& building, std::uint32_t request) {
        session.Send(Messages::OK{}, request);
        Complete(building);
        _server.Did(session, "build", building.Blueprint);
    };
    _buildings.On<Messages::CompleteArtifact>(
        [this, finish](Session& session, Building& building, const auto&, std::uint32_t request) {
            const auto& finishing = building.Look.States.Postprocess;
            // Without a finishing time there is nothing to wait for, and it goes through.
            if (finishing && finishing->EndsAt > _server.Now())
                return session.Refuse("아직 완성되지 않았습니다.", request);
            finish(session, building, request);
        });
    _buildings.On<Messages::SkipPostprocess>([this, finish](Session& session, Building& building, const auto& message,
                                                            std::uint32_t request) {
        static const auto prices = World::Read<Yaml::CashYaml>("/assets/cash");
        const auto& finishing = building.Look.States.Postprocess;
        const double left = finishing ? finishing->EndsAt - _server.Now() : 0;
        // When no time is left it costs nothing, because the charge is not even tried. If the
        // charge fails, the building stays unfinished.
        if (left <= 0 || ChargeNamed(session, message.Cost, prices.PriceOfSkipping(static_cast<float>(left)), request))
            finish(session, building, request);
    });
    _buildings.On<Messages::HelpPostprocess>([this](Session& session, Building& building, const auto&,
                                                    std::uint32_t request) {
        constexpr double Help = 5;
        auto& finishing = building.Look.States.Postprocess;
        // Each player helps once. The list of helpers is kept with the finishing time, and a
        // building without one cannot be helped.
        if (!finishing || std::ranges::count(finishing->Helpers, session.PlayerId))
            return session.Refuse("이미 도왔습니다.", request);
        finishing->Helpers.push_back(session.PlayerId);
        // This shortens the wait for everybody, and with it the time that SkipPostprocess charges
        // for.
        finishing->EndsAt -= Help;
        session.Send(Messages::HelpedPostprocess{static_cast<float>(-Help), 4}, request);
        _server.Did(session, "help", building.Blueprint);
        // The founder gets an entry in his timeline when somebody else helps, but not for helping
        // himself.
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

// Finish changes the state first, so that the messages after it carry the finished building.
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
            // Also keeps him from paying a second time while the first repair is running.
            if (building.Look.States.Repairement)
                return session.Refuse("이미 수리하고 있습니다.", request);
            static const auto constants = World::Read<Yaml::Constants>("/assets/constants");
            // The price depends on the blueprint and on the level of the building, not on how worn
            // it is.
            const int price = constants.Repair.GetRepairRequirementPerformance(
                _buildings.PrototypeOf(building.Blueprint)->repair_requirement, building.Look.States.Level);
            // Paid with gems or with kits, never both. Without kit ids the price is charged. With
            // them it is not, but at least one kit must really come out of the bag.
            if (message.KitItemIds.empty()) {
                if (!_server.Things().Charge(session, Currency::Gem, price, request))
                    return;
            } else if (_server.Things().Take(session, message.KitItemIds).empty()) {
                return session.Refuse("재료가 모자랍니다.", request);
            }
            // The payment is made before the hammering. What begins afterwards is the repair
            // itself, and OnPoll ends it with Renew at the time set here.
            _works.BeginAt(building, session, request, Seconds, [this](Building& worn) {
                constexpr double UnderRepair = 15;
                const double now = _server.Now(), until = now + UnderRepair;
                worn.Look.States.Repairement = {now, until};
                // The price for ending it at once: 10 at the start of the repair and 0 at its end.
                worn.Look.States.RepairImmediateCost =
                    std::make_shared<const Gauge>(10.0f, 0.0f, Gauge::Nodes{{now, 10}, {until, 0}});
                _buildings.Tell(worn);
            });
        });
    _buildings.On<Messages::RepairImmediate>(
        [this](Session& session, Building& building, const auto& message, std::uint32_t request) {
            // A missing gauge means that there is no repair to shorten.
            const GaugePtr& price = building.Look.States.RepairImmediateCost;
            if (!price)
                return session.Refuse("이미 수리가 끝났습니다.", request);
            // The cast drops the fraction, so 4.7 is charged as 4, or as 5 if that is what the
            // player named. The price is read before Renew, as the reference leads into the
            // building's state.
            if (!ChargeNamed(session, message.Cost.Amount, static_cast<int>(price->Get(_server.Now())), request))
                return;
            session.Send(Messages::OK{}, request);
            Renew(building);
        });
}

// Prices fall with the time that is left, so he may have read a higher one, which he pays.
bool ConstructionRules::ChargeNamed(Session& session, std::int64_t named, std::int64_t price,
                                    std::uint32_t request) const {
    // The named sum counts only within one gem of the price. At a price of 4, naming 9 costs 5,
    // naming 5 costs 5, and naming 2 costs 4.
    return _server.Things().Charge(session, Currency::Gem, std::clamp(named, price, price + 1), request);
}

void ConstructionRules::Renew(Building& building) {
    _buildings.Renew(building);
    _buildings.Tell(building);
    _buildings.TellLook(building);
}

// --- Capsules

void ConstructionRules::AnswerCapsules() {
    constexpr float Seconds = 3;
    constexpr std::int64_t Price = 50;
    _buildings.On<Messages::GetCapsulatingCost>([](Session& session, Building&, const auto&, std::uint32_t request) {
        session.Send(Messages::Cost{Currency::TStone, Price}, request);
    });
    _buildings.OnOwn<Messages::CapsulateArtifact>(
        [this](Session& session, Building& building, const auto&, std::uint32_t request) {
            // Checked before the work and after it, because the bag can fill up in those three
            // seconds and new work can begin on the bench.
            const auto canPack = [this, &session, request](const Building& one) {
                Belongings::Items things = ContentsOf(one);
                // The capsule needs room as well, so one is made here just to be counted. The real
                // one is made in Pack.
                things.push_back(_server.Things().Make("artifact_capsule"));
                return CanClear(session, one, things, request);
            };
            if (canPack(building))
                _works.BeginAt(building, session, request, Seconds, [=, this, &session](Building& packed) {
                    // Charged last, when nothing else can refuse, so a failed packing costs
                    // nothing.
                    if (canPack(packed) && _server.Things().Charge(session, Currency::TStone, Price, request))
                        Pack(session, packed);
                });
        });
    _server.On<Messages::PlaceCapsulatedArtifact>(
        [this](Session& session, const Messages::PlaceCapsulatedArtifact& message, const PacketHeader& header) {
            const auto& bag = _server.Things().Of(session).Bag;
            const auto item = std::ranges::find(bag, message.ItemId, &Messages::Item::Id);
            // Null if the item is not in his bag, or if it is something other than a capsule.
            const auto* capsule = item == bag.end() ? nullptr : std::get_if<Messages::ArtifactCapsule>(&item->Ext);
            if (!capsule)
                return session.Refuse("이 자리에는 놓을 수 없습니다.", header.Seq);
            const auto& wide = _buildings.PrototypeOf(capsule->BlueprintId)->size;
            const bool isTurned = static_cast<int>(message.Rotation) % 2 != 0;
            // As with a new site, an odd rotation exchanges the two sides. The size comes from the
            // blueprint, since the message is not asked for one.
            const Point2 size = isTurned ? Point2(wide[1], wide[0]) : Point2(wide[0], wide[1]);
            if (!_buildings.IsFree(message.Tile, size, true))
                return session.Refuse("이 자리에는 놓을 수 없습니다.", header.Seq);
            if (!IsOpen(session, message.Tile, size))
                return session.Refuse("남의 땅에는 지을 수 없습니다.", header.Seq);
            // The capsule is copied, because the pointer leads into the bag, and the bag can
            // change before the work ends.
            _works.Begin(session, header.Seq, Seconds, [=, this, &session, packed = *capsule] {
                if (!_buildings.IsFree(message.Tile, size, true))
                    return session.Refuse("이 자리에는 놓을 수 없습니다.", header.Seq);
                // The capsule is taken when the place has proved free, and the building appears
                // only if it really was still there. So one capsule cannot be set down twice.
                if (!_server.Things().Take(session, {message.ItemId}).empty())
                    Unpack(session, packed, message.Tile, message.Rotation);
            });
        });
}

// What its parts are made of, as far as that can be seen or is known.
engine::OrderedMap<std::string, OptionalServerText> ConstructionRules::LookNamesOf(const Building& building) const {
    engine::OrderedMap<std::string, OptionalServerText> names;
    const std::string model = building.Look.Display.Parts.Get("common");
    for (const Yaml::BlueprintSlot& slot : _buildings.BlueprintOf(building.Blueprint).slots) {
        const Belongings::Items used = building.Materials.Get(slot.slot_id);
        // The first piece gives the name, even if the slot holds several kinds.
        if (!used.empty())
            names[slot.slot_id] = used.front().Name;
        for (const auto& [id, look] : slot.looks)
            if (look.model_key == model)
                names[slot.slot_id] = ServerText::MessageId(look.name);
    }
    return names;
}

// Everything that is needed from the building is read before Remove, and the things reach the bag
// at the very end. The caller must have checked with CanClear that there is room and no unfinished
// work, because the bench is erased here.
void ConstructionRules::Pack(Session& session, Building& building) {
    Messages::Item capsule = _server.Things().Make("artifact_capsule");
    const std::string& given = building.Look.States.ChangedName;
    const std::string kind = World::Translate(_buildings.BlueprintOf(building.Blueprint).name, session.Locale);
    // A name that the building was given goes before the name of its kind.
    capsule.Name = {World::Translate("{0} 꾸러미", session.Locale, given.empty() ? kind : given)};
    capsule.Ext = Messages::ArtifactCapsule{.EntityId = building.Look.EntityId,
                                            .BlueprintId = building.Blueprint,
                                            .ArtifactLevel = building.Look.States.Level,
                                            .Display = building.Look.Display,
                                            .State = building.Look.States,
                                            .LookNames = LookNamesOf(building)};
    Belongings::Items things = ContentsOf(building);
    things.push_back(std::move(capsule));
    _server.TellHome(Messages::ArtifactCapsulated{building.Look.Tile, building.Look.Size});
    // The capsule does not carry the materials. They are kept here under the old id until Unpack
    // fetches them, so that taking the building down later can still return them.
    _packed[building.Look.EntityId] = building.Materials;
    _server.Workbenches.erase(building.Look.EntityId);
    _buildings.Remove(building);
    _server.Things().Give(session, std::move(things));
}

void ConstructionRules::Unpack(const Session& session, const Messages::ArtifactCapsule& capsule, const Point2& tile,
                               Shared::Artifact::Rotation rotation) {
    Building& building = _buildings.Place(capsule.BlueprintId, tile, {0, 0}, rotation, session.PlayerId);
    // It was built once already, so it needs no materials and no finishing time.
    _buildings.Finish(building);
    // Copied before the next lines overwrite the parts of the look that also hold an id.
    const std::string id = building.Look.EntityId;
    building.Look.Display = capsule.Display;
    building.Look.States = capsule.State;
    // The packed display and state still bear the id of the old building. Left so, messages about
    // them would point to one that is gone.
    building.Look.Display.EntityId = building.Look.States.EntityId = id;
    // The entry is emptied as it is read, so the materials go to one building. An id with nothing
    // stored gives a building without materials.
    building.Materials = std::exchange(_packed[capsule.EntityId], {});
    _server.TellHome(building.Look);
    _server.TellHome(Messages::ArtifactPlaced{tile, building.Look.Size});
}
}
