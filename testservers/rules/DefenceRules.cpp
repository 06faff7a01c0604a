/*
 * Runs the traps, towers and catapults among the buildings, and the blows that buildings take.
 * Catapults act on messages, whose handlers the constructor registers, while traps and towers are
 * watched from OnPoll. Their state lives in the Building itself, in its look, ReadyAt and Uses, so
 * a change has to be followed by Tell or Replace for clients to learn of it. Who sits at a
 * catapult is read from the player's look and kept nowhere else. Distances are in tiles, times in
 * seconds of the server's clock.
 */
#include "testservers/rules/DefenceRules.h"

#include <algorithm>
#include <cmath>

#include "messages/entities/Catapult.h"
#include "messages/entities/Damage.h"
#include "messages/entities/Riding.h"
#include "testservers/Belongings.h"
#include "testservers/Ground.h"
#include "testservers/rules/FlightRules.h"

using Shared::Artifact::BuildingState;

namespace TestServers {

DefenceRules::DefenceRules(GameServer& server, AnimalRules& animals)
    : _server(server), _animals(animals), _buildings(*server.Buildings) {
    _buildings.On<Messages::MountVehicle>(
        Buildings::Verb::MountVehicle,
        [this](Session& session, const Building& building, const auto&, std::uint32_t request) {
            const std::string& catapult = building.Look.EntityId;
            // The player himself is left out, so mounting the same catapult twice is no refusal.
            // The OK goes out before Sit tells of the new look.
            for (const auto& other : _server.Players())
                if (other->PlayerId != session.PlayerId && IsAt(*other, catapult))
                    return session.Refuse("다른 사람이 먼저 앉았습니다.", request);
            session.Send(Messages::OK{}, request);
            Sit(session, catapult);
        });
    _buildings.On<Messages::UnmountVehicle>(
        [this](const Session& session, const Building&, const auto&, std::uint32_t) { Sit(session, {}); });
    _buildings.On<Messages::FireProjectileFromVehicle>(
        [this](Session& session, Building& building, const auto& message, std::uint32_t request) {
            // Fire dereferences this state and takes one projectile without looking, so both
            // checks below have to come before it.
            const auto& catapult = building.Look.States.Catapult;
            if (!IsAt(session, building.Look.EntityId))
                return session.Refuse("투석기에 앉아 있지 않습니다.", request);
            if (!catapult || catapult->RemainedProjectilesSize < 1)
                return session.Refuse("던질 것이 없습니다.", request);
            Fire(building, message.TargetPosition);
        });
}

// The pause spares the search through all buildings on most polls. A building can have both tags
// and is then watched as both, sharing one ReadyAt.
void DefenceRules::OnPoll() {
    constexpr double Pause = 0.1;  // who runs is over a trap in no time
    if (_server.Now() < _watchAt)
        return;
    _watchAt = _server.Now() + Pause;
    for (auto& [id, building] : _buildings.All) {
        if (building.Look.States.BuildingState != BuildingState::Completed)
            continue;
        if (_buildings.Has(building, "Trap"))
            WatchTrap(building);
        if (_buildings.Has(building, "Defensive"))
            WatchTower(building);
    }
}

namespace {
WorldPosition MiddleOf(const Buildings::Building& building) {
    const Messages::AppearArtifact& look = building.Look;
    // Tile is the corner, so half the size leads to the middle: a building at tile 10 with size 3
    // has its middle at 11.5 tiles. The casts come before the division, or an odd size would lose
    // its half.
    return {(static_cast<float>(look.Tile.x) + static_cast<float>(look.Size.x) / 2) * TileSize,
            (static_cast<float>(look.Tile.y) + static_cast<float>(look.Size.y) / 2) * TileSize};
}
}

// A player without a known place, or in the air, counts as a million tiles away. That fails every
// reach check, so flying over a trap doesn't spring it, and it makes a tower forget that it warned
// him.
float DefenceRules::DistanceOf(const Session& player, const Building& building) const {
    constexpr float FarAway = 1e6f;
    const auto place = _server.Places.find(player.PlayerId);
    return place == _server.Places.end() || FlightRules::IsInTheAir(_server, player.PlayerId)
               ? FarAway
               : Distance(place->second.Position, MiddleOf(building)) / TileSize;
}

// --- Traps and towers

// Who steps on it springs it. Players are not hurt, animals are, and it holds them until it opens. It breaks with the
// third time, and is set up again later.
void DefenceRules::WatchTrap(Building& building) {
    constexpr float Reach = 0.8f;
    constexpr double OpensAfter = 6, RepairedAfter = 20;
    constexpr int Lasts = 3;
    auto& trap = building.Look.States.Trap;
    if (!trap)
        trap.emplace();
    // While sprung or broken, the trap only waits for ReadyAt. Then a fresh state clears both
    // flags, but Uses stays, so the count towards the next break goes on.
    const double now = _server.Now();
    if (trap->Trapped || trap->Broken) {
        if (now < building.ReadyAt)
            return;
        trap.emplace();
        return _buildings.Replace(building);  // a sprung one doesn't fold back
    }
    const WorldPosition middle = MiddleOf(building);
    // Animals are looked for first: if one and a player are on the trap together, the animal is
    // caught. Only the first one found is held.
    const auto victim = std::ranges::find_if(_animals.Animals(), [&](const AnimalRules::Animal& animal) {
        return _animals.IsOnGround(animal) && Distance(_animals.PlaceOf(animal), middle) < Reach * TileSize;
    });
    const bool isAnimal = victim != _animals.Animals().end();
    if (!isAnimal && std::ranges::none_of(_server.Players(),
                                          [&](const auto& player) { return DistanceOf(*player, building) < Reach; }))
        return;
    trap->Trapped = true;
    // With Uses at 2 this makes it 3, and 3 % 3 is 0, so the trap breaks and stays shut for 20
    // seconds instead of 6. The animal is still held for only 6.
    trap->Broken = ++building.Uses % Lasts == 0;
    building.ReadyAt = now + (trap->Broken ? RepairedAfter : OpensAfter);
    _buildings.Tell(building);
    if (isAnimal)
        _animals.Catch(*victim, building.Look.EntityId, OpensAfter);
}

// It warns strangers with a bolt that misses, once each time that they come near.
void DefenceRules::WatchTower(Building& building) {
    constexpr float Reach = 5;
    constexpr double Pause = 4, Flight = 0.8;
    auto& warned = _warned[building.Look.EntityId];
    // Warned at under 5 tiles but forgotten only beyond 6, so someone pacing about the edge isn't
    // shot at again and again. This runs before the check of ReadyAt, so leaving during the pause
    // counts too.
    for (const auto& player : _server.Players())
        if (DistanceOf(*player, building) > Reach + 1)
            warned.erase(player->PlayerId);
    if (_server.Now() < building.ReadyAt)
        return;
    for (const auto& player : _server.Players())
        if (DistanceOf(*player, building) < Reach && !Buildings::IsOf(*player, building) &&
            warned.insert(player->PlayerId).second) {
            building.ReadyAt = _server.Now() + Pause;
            // One bolt per pause. If two strangers arrive at second 10, the first is warned then
            // and the other, if still near, from second 14. The hit is dated 0.8 seconds ahead for
            // the flight.
            return _server.TellHome(Messages::Damaged{player->PlayerId,
                                                      building.Look.EntityId,
                                                      {.Result = Shared::Battle::DamageResult::Missed,
                                                       .Part = Shared::Battle::BodyPart::Body,
                                                       .AttackType = Shared::Battle::AttackType::Arrow},
                                                      _server.Now() + Flight});
        }
}

// --- Catapults

bool DefenceRules::IsAt(const Session& player, const std::string& catapultId) const {
    const auto look = _server.Looks.find(player.PlayerId);
    return look != _server.Looks.end() && look->second->Display.VehicleEntityId == catapultId;
}

// The player must have an entry in Looks. Both fields change together, since IsAt goes by the id
// alone.
void DefenceRules::Sit(const Session& session, const std::string& catapultId) {
    using Shared::Display::BoardingOn;
    Messages::PlayerDisplay& look = _server.Looks.at(session.PlayerId)->Display;
    look.BoardingOn = catapultId.empty() ? BoardingOn::None : BoardingOn::Vehicle;
    look.VehicleEntityId = catapultId;
    _server.TellHome(look);
}

void DefenceRules::Fire(Building& building, const WorldPosition& target) {
    constexpr double Notice = 0.2;  // until clients have heard of it
    Messages::CatapultState& catapult = *building.Look.States.Catapult;
    --catapult.RemainedProjectilesSize;
    _buildings.Tell(building);
    // Fired at second 100, the warning begins at 100.2, the shot leaves at 102.5 and the damage
    // falls at 104, just as the warning ends. All times hang on begin, so they shift together.
    const double begin = _server.Now() + Notice, hit = begin + 3.8;
    _server.TellHome(Messages::VehicleProjectileFired{.EntityId = building.Look.EntityId,
                                                      .TargetPosition = target,
                                                      .PrepareAnimAt = begin + 1.2,
                                                      .FireAnimAt = begin + 2,
                                                      .ShootAt = begin + 2.3,
                                                      .WarnSince = begin,
                                                      .WarnUntil = hit,
                                                      .DmgAt = hit,
                                                      .DmgRadius = catapult.DmgRadius,
                                                      .CoolingUntil = begin + catapult.Cooltime});
}

bool DefenceRules::OnPutIn(Session& session, const std::string& owner, const std::vector<std::string>& itemIds) {
    Building* building = _buildings.Find(owner);
    if (!building || !building->Look.States.Catapult)
        return false;
    Messages::CatapultState& catapult = *building->Look.States.Catapult;
    // With room for 5 and 3 loaded, 2 more fit. The lower bound of 0 matters, as a negative number
    // cast to size_t would be huge and let everything in.
    const int room = std::max(0, catapult.MaxProjectilesSize - catapult.RemainedProjectilesSize);
    std::vector<std::string> fitting = itemIds;
    fitting.resize(std::min(fitting.size(), static_cast<std::size_t>(room)));  // the rest stays in his bag
    // Counts what Take returned, not what was asked for, so an id that yields nothing adds no
    // projectile.
    catapult.RemainedProjectilesSize += static_cast<int>(_server.Things().Take(session, fitting).size());
    _buildings.Tell(*building);
    return true;
}

// --- Blows

bool DefenceRules::OnCheat(Session& session, const std::vector<std::string>& words, std::uint32_t request) {
    if (words.empty() || (words.front() != "ram" && words.front() != "lure"))
        return false;
    const bool isLure = words.front() == "lure";
    // A trap must be completed to lure to, as OnPoll ignores the others. A blow can hit any
    // building, and without a second word any kind will do.
    Building* nearest = Nearest(session, [&](const Building& building) {
        return isLure
                   ? _buildings.Has(building, "Trap") && building.Look.States.BuildingState == BuildingState::Completed
                   : words.size() < 2 || building.Blueprint == words[1];
    });
    if (!nearest)
        return false;
    if (isLure)
        _animals.Lure(MiddleOf(*nearest));
    else
        Strike(*nearest, session.PlayerId);
    session.Send(Messages::OK{}, request);
    return true;
}

// Gives null if nothing matches. On a tie the earlier building stays, so for a player in the air,
// to whom all are equally far, it is the first match. The pointer leads into _buildings.All and is
// good only while that entry stays.
Buildings::Building* DefenceRules::Nearest(const Session& session,
                                           const std::function<bool(const Building&)>& isMeant) {
    Building* nearest = nullptr;
    for (auto& [id, building] : _buildings.All)
        if (isMeant(building) && (!nearest || DistanceOf(session, building) < DistanceOf(session, *nearest)))
            nearest = &building;
    return nearest;
}

// A building without a gauge counts as whole. Blows in quick succession leave about 70, 40, 10 and
// then 0, where max stops it from reaching -20. The gauge is shared and const, so a new one is put
// in its place, running down to 0 within a day.
void DefenceRules::Strike(Building& building, const std::string& attackerId) {
    constexpr float Whole = 100, Blow = 30;
    const double now = _server.Now();
    GaugePtr& durability = building.Look.States.Durability;
    const float left = std::max(0.0f, (durability ? durability->Get(now) : Whole) - Blow);
    durability = std::make_shared<const Gauge>(Whole, 0.0f, Gauge::Nodes{{now, left}, {now + Day, 0}});
    _server.TellHome(Messages::Damaged{building.Look.EntityId,
                                       attackerId,
                                       {.Result = Shared::Battle::DamageResult::Hit,
                                        .Value = static_cast<int>(Blow),
                                        .Part = Shared::Battle::BodyPart::Body,
                                        .Direction = Shared::Battle::DamageDirection::Front,
                                        .AttackType = Shared::Battle::AttackType::Blunt},
                                       now});
    _buildings.Tell(building);
}
}
