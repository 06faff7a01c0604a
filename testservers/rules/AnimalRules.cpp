/*
 * Runs the animals of the island: they arrive, wander, flee, hunt, get hurt, die, and return after
 * a while under a new id. Each poll lets those act whose BusyUntil has passed, and nearly every
 * action ends in Go or Show, which tell the clients and set the next BusyUntil. A position is
 * never stored for the present moment but worked out from the two ends of the current walk, From
 * and To, and the server's clock. Animals with an Enemy are left out of the polling, so whatever
 * sets one has to move them. Hits of every origin pass through Hurt, which leads to Die.
 */
#include "testservers/rules/AnimalRules.h"

#include <algorithm>
#include <cmath>

#include "creatures/AnimalBehavior.h"
#include "engine/text/Concat.h"
#include "gamedata/Animals.h"
#include "messages/entities/Damage.h"
#include "messages/entities/DisappearEntity.h"
#include "messages/world/Touch.h"
#include "net/ProtocolMessages.h"
#include "shared/NetworkEnums.h"
#include "testservers/Buildings.h"
#include "testservers/GameServer.h"
#include "testservers/Ground.h"
#include "testservers/Island.h"
#include "testservers/World.h"

namespace TestServers {

// Shy ones run from players and are what Hunters hunt. Fliers ignore the ground and what stands on
// it, and a Person borrows the motions of players. Calm has no rule of its own.
enum class AnimalNature { Shy, Calm, Hunter, Flier, Person };

// One row of the table below. Animals point to their row, so rows have to outlive them and stay
// unchanged.
struct AnimalRules::Kind {
    std::uint16_t Type;
    int Level;
    float Scale;
    float Walk, Run;  // units a second
    float Life;
    AnimalNature Nature;
    const char* Carcass;  // what is gathered from it
    int X, Y;             // where it lives, in tiles from where players appear
};

namespace {
// Seconds, like AwayTime. Appear also uses it to date a death back.
constexpr double CarcassTime = 600;  // for who has to make a knife first
// From the disappearance of a carcass until the animal arrives again.
constexpr double AwayTime = 12;

// One row for each animal, not for each type: the four rows of 2007 differ in level, size, life or
// home. OnCheat takes the first row of a type.
const AnimalRules::Kind Kinds[] = {
    {2007, 3, 0.7f, 140, 620, 60, AnimalNature::Shy, "small_carcass", -5, -6},
    {2007, 4, 0.8f, 140, 620, 70, AnimalNature::Shy, "small_carcass", -17, -16},
    {2007, 2, 0.6f, 140, 620, 50, AnimalNature::Shy, "small_carcass", -16, -18},
    {2007, 3, 0.7f, 140, 620, 60, AnimalNature::Shy, "small_carcass", 6, -6},
    {2001, 8, 1, 160, 560, 140, AnimalNature::Hunter, "feathered_carcass", -19, -17},
    {2002, 15, 1.3f, 160, 560, 320, AnimalNature::Hunter, "feathered_carcass", -23, -21},
    {2003, 12, 1, 120, 480, 400, AnimalNature::Calm, "horned_carcass", 7, -10},
    {2005, 18, 1, 130, 300, 900, AnimalNature::Calm, "large_carcass", 0, -16},
    {2008, 5, 1, 260, 640, 60, AnimalNature::Flier, "feathered_carcass", 2, -3},
    {2008, 5, 0.8f, 260, 640, 50, AnimalNature::Flier, "feathered_carcass", -3, 2},
    {2101, 6, 1, 180, 540, 120, AnimalNature::Person, "", 4, -7},
    {2102, 7, 1, 180, 540, 120, AnimalNature::Person, "", 5, -8},
};

// The only node stands at time 0 with the present life, so a change of life has to be sent as a
// new gauge.
GaugePtr LifeOf(const AnimalRules::Animal& animal) {
    return std::make_shared<Gauge>(animal.Kind->Life, 0.0f, Gauge::Nodes{{0, animal.Life}});
}

// People have the motions of players.
std::string MotionOf(const AnimalRules::Kind& kind, std::string_view motion) {
    constexpr std::pair<std::string_view, const char*> OfPeople[] = {
        {"stand", "Barehand_Stand"},    {"walk", "Barehand_Walk"},        {"run", "Barehand_Run"},
        {"dead", "Barehand_Die"},       {"hit", "Barehand_Damage"},       {"alert", "Barehand_BattleStand"},
        {"eat", "Barehand_Gather_Low"}, {"rest", "Barehand_Stand_Tired"}, {"sleep", "Barehand_Stand_Tired"}};
    // A motion that isn't in the table keeps its own name, for people as well.
    const auto known = std::ranges::find(OfPeople, motion, [](const auto& pair) { return pair.first; });
    return kind.Nature == AnimalNature::Person && known != std::end(OfPeople) ? known->second : std::string(motion);
}

// The document is read once, at the first call. Null for a type without a design, which callers
// have to expect.
const Yaml::Animal* DesignOf(const AnimalRules::Kind& kind) {
    static const auto designs = World::Read<Yaml::AnimalYaml>("/entity_types?category=animal");
    return designs.Find(kind.Type);
}

// The yaw is in radians and 0 points along y, so a direction comes from atan2(dx, dy), with x
// first. It isn't the measure of Location's Yaw, which Arrive draws from Chance(360).
WorldPosition Ahead(const WorldPosition& from, float yaw, float distance) {
    return {from.x + std::sin(yaw) * distance, from.y + std::cos(yaw) * distance};
}
}

// The animals are only listed here. Act gives them a place once a player is there to see it.
AnimalRules::AnimalRules(GameServer& server) : _server(server) {
    for (const AnimalRules::Kind& kind : Kinds)
        Add(kind);
    server.On<Messages::GiveUpDistribution>([this](Session& session, const auto& request, const auto&) {
        // The answer names nobody in DistributableEntities, unlike the one that Die sends.
        if (Animal* carcass = Find(request.EntityId))
            session.Send(Messages::CollectibleDisplay{.EntityId = carcass->Look.EntityId});
    });
}

// Prey and the delayed strike in Hunt hold addresses of animals, so _animals has to be a container
// that doesn't move its elements when one is added. Life and place are missing until Arrive.
AnimalRules::Animal& AnimalRules::Add(const AnimalRules::Kind& kind) {
    Animal& animal = _animals.emplace_back(Animal{.Kind = &kind});
    animal.Look = {.EntityType = kind.Type, .Level = kind.Level};
    animal.Look.Display.BaseScale = kind.Scale;
    Name(animal);
    return animal;
}

// The counter never goes back, so an old id can't mean a later animal; Catch relies on that. All
// four parts of the look have to carry the same id.
void AnimalRules::Name(Animal& animal) {
    const std::string id = "animal " + std::to_string(++_named);
    animal.Look.EntityId = animal.Look.Display.EntityId = id;
    animal.Look.Move.EntityId = animal.Look.Survival.EntityId = id;
}

AnimalRules::~AnimalRules() = default;

// Carcasses are found, too, as they are still here. Those that are away give null.
AnimalRules::Animal* AnimalRules::Find(std::string_view id) {
    const auto found = std::ranges::find(_animals, id, [](const Animal& animal) { return animal.Look.EntityId; });
    return found == _animals.end() || !found->IsHere ? nullptr : &*found;
}

// With From at 10 seconds, To at 14 and the clock at 11, the share is 0.25, so from x 100 to x 500
// it is at 200. Before the start it stands at From, after the end at To, and without any length at
// To as well.
WorldPosition AnimalRules::PlaceOf(const Animal& animal) const {
    const double length = animal.To.Time - animal.From.Time;
    const float share =
        length > 0 ? static_cast<float>(std::clamp((_server.Now() - animal.From.Time) / length, 0.0, 1.0)) : 1;
    return {std::lerp(animal.From.Position.x, animal.To.Position.x, share),
            std::lerp(animal.From.Position.y, animal.To.Position.y, share)};
}

void AnimalRules::OnEnter(Session& session) {
    for (Animal& animal : _animals)
        if (animal.IsHere)
            Appear(animal, session);
}

void AnimalRules::Appear(Animal& animal, Session& session) {
    // To alone would be the end of a walk that may still be going on, so the place is replaced by
    // the present one.
    Messages::Location place = animal.To;
    place.Position = PlaceOf(animal);
    const bool isDead = animal.Life <= 0;
    // A death is dated 600 seconds back, so that whoever enters finds the carcass lying instead of
    // seeing it fall.
    place.Time = _server.Now() - (isDead ? CarcassTime : 0);
    animal.Look.Move.Movements = {{.MotionName = MotionOf(*animal.Kind, isDead ? "dead" : "stand"),
                                   .MotionOption = isDead ? NetworkEnums::NORMAL : NetworkEnums::LOOPING,
                                   .PlaybackRate = 1,
                                   .Path = {place}}};
    animal.Look.Survival.Life = LifeOf(animal);
    session.Send(animal.Look);
}

void AnimalRules::OnTouch(Session&, const Messages::Touch& touch, Messages::Touched& touched) {
    Animal* animal = Find(touch.EntityId);
    if (!animal)
        return;
    if (animal->Life > 0 && animal->Enemy.empty()) {
        constexpr double Curiosity = 6;
        // While curious, a shy animal doesn't run from players, so it stays for who has touched
        // it.
        animal->CuriousUntil = _server.Now() + Curiosity;
        Show(*animal, "alert", true, Curiosity, static_cast<int>(AnimalStatus::Alert));
    }
    touched.Level = animal->Kind->Level;
    if (const Yaml::Animal* kind = DesignOf(*animal->Kind))
        touched.EntityName = ServerText::MessageId(std::string(kind->Name));
    if (animal->Life > 0)
        touched.Interactions = {1};  // attack
    else
        touched.Collectible.CollectibleId = animal->Kind->Carcass;
}

// Without players nothing happens at all. The times are absolute, so whatever has run out
// meanwhile is done at the first poll with a player.
void AnimalRules::OnPoll() {
    if (_server.Players().empty())
        return;
    const double now = _server.Now();
    // Looking for players happens twice a second at most, and for all animals in the same poll.
    const bool looksAround = now >= _nextLookAt;
    if (looksAround)
        _nextLookAt = now + 0.5;
    for (Animal& animal : _animals) {
        if (!animal.Enemy.empty())
            continue;
        // Fear comes before BusyUntil, so an animal also breaks off eating or sleeping. If it
        // runs, Go has already given it something to do.
        const bool isAfraid = looksAround && animal.IsHere && animal.Life > 0 && RunFromPlayers(animal);
        if (!isAfraid && now >= animal.BusyUntil)
            Act(animal);
    }
}

// The nearest dry place with room for its body.
WorldPosition AnimalRules::FindHome(const AnimalRules::Kind& kind, int x, int y) const {
    // Squares of growing size around the tile: the tile itself, then 3 by 3, then 5 by 5. The
    // first free place wins.
    for (int away = 0;; ++away)
        for (int dy = -away; dy <= away; ++dy)
            for (int dx = -away; dx <= away; ++dx) {
                const WorldPosition place = CentreOf({x + dx, y + dy});
                // Once the square outgrows the tile count any place will do, which ends the search
                // on an island without room. The same place as both ends makes IsWayFree ask for
                // room for the whole body.
                if (away > _server.Home().TileCount() || IsWayFree(kind, place, place))
                    return place;
            }
}

// The new name has to come before Appear, which sends it. Equal ends make the animal stand still.
void AnimalRules::Arrive(Animal& animal, const WorldPosition& home) {
    const double now = _server.Now();
    Name(animal);  // it isn't the one that lay here before
    animal.Home = home;
    animal.From = animal.To = {.Position = home, .Yaw = static_cast<float>(Chance(360)), .Time = now};
    animal.Life = animal.Kind->Life;
    animal.IsHere = true;
    // The random part spreads the first acts of animals that arrive together.
    animal.BusyUntil = now + 1 + Chance(40) * 0.1;
    for (const auto& player : _server.Players())
        Appear(animal, *player);
}

// False leaves the command to others. "spawn animal herd 200705" asks for 5 animals of type 2007.
bool AnimalRules::OnCheat(Session& session, const std::vector<std::string>& words, std::uint32_t request) {
    if (words.size() != 4 || words[0] != "spawn" || words[1] != "animal" || words[2] != "herd")
        return false;
    constexpr int Width = 5, Away = 3;  // tiles
    const int herd = std::atoi(words[3].c_str()), count = herd % 100;
    const auto kind = std::ranges::find(Kinds, herd / 100, &AnimalRules::Kind::Type);
    if (kind == std::end(Kinds))
        return false;
    const Point2 tile = TileAt(_server.Places[session.PlayerId].Position);
    // Rows of five, centred on the player and beginning three tiles away: number 7 aims at his own
    // x and 4 tiles further in y. After death they return to the home of their row in the table,
    // not to this place.
    for (int i = 0; i < count; ++i)
        Arrive(Add(*kind), FindHome(*kind, tile.x + i % Width - Width / 2, tile.y + Away + i / Width));
    session.Send(Messages::Info{.Text = {words[3]}}, request);
    return true;
}

// Runs when BusyUntil has passed, so its meaning depends on the state: the time away is over, the
// carcass has lain long enough, or the last motion has ended.
void AnimalRules::Act(Animal& animal) {
    const double now = _server.Now();
    if (!animal.IsHere) {
        Arrive(animal,
               FindHome(*animal.Kind, _server.EntryPoint.x + animal.Kind->X, _server.EntryPoint.y + animal.Kind->Y));
    } else if (animal.Life <= 0) {
        animal.IsHere = false;
        animal.BusyUntil = now + AwayTime;
        _server.TellHome(Messages::DisappearEntity{.EntityId = animal.Look.EntityId, .EntityType = animal.Kind->Type});
    } else if (animal.Prey || (animal.Kind->Nature == AnimalNature::Hunter && Chance(4) == 0)) {
        // A hunter with a prey goes on at each act; without one, a draw of one in four starts a
        // hunt.
        Hunt(animal);
    } else {
        const bool isFlier = animal.Kind->Nature == AnimalNature::Flier;
        // Of twelve draws one is alert, three eat, one rests, one sleeps and six wander. Fliers
        // draw from four, so they never reach the cases from 4 on and are alert or wander.
        switch (Chance(isFlier ? 4 : 12)) {
            case 0:
                return Show(animal, "alert", true, 3, static_cast<int>(AnimalStatus::Alert));
            case 4:
            case 5:
            case 6:
                return Show(animal, "eat", true, 6, static_cast<int>(AnimalStatus::Eat));
            case 7:
                return Show(animal, "rest", true, 9, static_cast<int>(AnimalStatus::Peace));
            case 8:
                return Show(animal, "sleep", true, 12, static_cast<int>(AnimalStatus::Sleep));
            default:
                return Wander(animal);
        }
    }
}

// Measured from Home and not from the present place, so that walks don't add up and lead it away.
// 628 hundredths are a full circle in radians, and the distance goes in tenths of six tiles. If
// there is no way, BusyUntil stays in the past and the next poll draws again.
void AnimalRules::Wander(Animal& animal) {
    constexpr float Reach = 6 * TileSize;
    const float yaw = static_cast<float>(Chance(628)) * 0.01f;
    Go(animal, Ahead(animal.Home, yaw, Reach * static_cast<float>(Chance(10) + 1) * 0.1f), false);
}

bool AnimalRules::RunFromPlayers(Animal& animal) {
    constexpr float Near = 500, Away = 1200;
    if (animal.Kind->Nature != AnimalNature::Shy || animal.CuriousUntil > _server.Now())
        return false;
    const WorldPosition place = PlaceOf(animal);
    for (const auto& player : _server.Players()) {
        // A player may have no place yet; he frightens nobody.
        const auto other = _server.Places.find(player->PlayerId);
        if (other == _server.Places.end() || Distance(place, other->second.Position) > Near)
            continue;
        // The direction from the player to the animal, so straight on is straight away from him.
        const float yaw = std::atan2(place.x - other->second.Position.x, place.y - other->second.Position.y);
        // Radians: first straight away, then about 34 and 69 degrees to either side.
        for (const float aside : {0.0f, 0.6f, -0.6f, 1.2f, -1.2f})
            if (Go(animal, Ahead(place, yaw + aside, Away), true)) {
                // After Go, which itself tells the status Move.
                TellStatus(animal, static_cast<int>(AnimalStatus::Runaway));
                return true;
            }
    }
    return false;
}

void AnimalRules::Hunt(Animal& hunter) {
    constexpr float Sight = 3000, Reach = 260;
    constexpr double StrikeTime = 0.4, AttackTime = 0.8;
    // Nothing hunts where newcomers take their first steps.
    const auto isSafe = [this](const Animal& prey) {
        constexpr float CampRadius = 12 * TileSize;
        const WorldPosition camp = CentreOf(_server.EntryPoint);
        return Distance(PlaceOf(prey), camp) < CampRadius;
    };
    // Checked anew each time, because the prey may have died, gone or reached the camp since the
    // last act.
    if (hunter.Prey && (!hunter.Prey->IsHere || hunter.Prey->Life <= 0 || isSafe(*hunter.Prey)))
        hunter.Prey = nullptr;
    const WorldPosition place = PlaceOf(hunter);
    if (!hunter.Prey)
        for (Animal& other : _animals)
            if (other.Kind->Nature == AnimalNature::Shy && other.IsHere && other.Life > 0 && !isSafe(other) &&
                Distance(place, PlaceOf(other)) < Sight)
                hunter.Prey = &other;
    if (!hunter.Prey)
        return Wander(hunter);
    const WorldPosition prey = PlaceOf(*hunter.Prey);
    const float yaw = std::atan2(prey.x - place.x, prey.y - place.y);
    // It stops half a reach before the prey: from 600 away it runs 470, unless four tiles are
    // less. The limit makes it aim again soon, as the prey moves on. Running leaves no pause, so
    // the next act goes on with the hunt.
    if (const float distance = Distance(place, prey); distance > Reach) {
        // It gives up when there is no way.
        if (!Go(hunter, Ahead(place, yaw, std::min(distance - Reach / 2, 4 * TileSize)), true))
            hunter.Prey = nullptr;
        return;
    }
    // Before Show, which keeps the yaw of To and sends it.
    hunter.To.Yaw = YawTo(place, prey);
    Messages::CombatInteraction notice{.EntityId = hunter.Look.EntityId, .TargetId = hunter.Prey->Look.EntityId};
    notice.Details["look_at"] = 1;
    // In milliseconds, the moment at which the strike below lands.
    notice.Details["notice_attack"] = static_cast<std::int64_t>((_server.Now() + StrikeTime) * 1000);
    _server.TellHome(notice);
    Show(hunter, "attack_normal", false, AttackTime, static_cast<int>(AnimalStatus::Attack));
    // The victim is captured by itself, since the hunter's Prey may have changed by then. It is
    // looked at again when the strike lands, as it may have died or gone.
    _server.InSeconds(StrikeTime, [this, &hunter, victim = hunter.Prey] {
        if (victim->IsHere && victim->Life > 0)
            Hurt(*victim, hunter.Look.EntityId, 15 + Chance(20));
    });
}

// For attackers without a hit of their own making, such as hunters and traps: a plain hit on the
// body.
void AnimalRules::Hurt(Animal& victim, const std::string& attackerId, int pain) {
    Messages::Damaged hit{.VictimId = victim.Look.EntityId, .AttackerId = attackerId, .EventAt = _server.Now()};
    hit.Damage.Result = Shared::Battle::DamageResult::Hit;
    hit.Damage.Value = pain;
    hit.Damage.Part = Shared::Battle::BodyPart::Body;
    Hurt(victim, hit);
}

void AnimalRules::Hurt(Animal& victim, const Messages::Damaged& hit) {
    // Told first and in any case, so clients also see hits that do no harm or strike a carcass.
    _server.TellHome(hit);
    if (hit.Damage.Value <= 0 || victim.Life <= 0)
        return;
    victim.Life = std::max(0.0f, victim.Life - static_cast<float>(hit.Damage.Value));
    // Before Die, so that clients know of the empty life when the death is shown.
    TellLife(victim);
    if (victim.Life <= 0) {
        // Only a player gets credit for the kill. The id of a hunter or a trap matches nobody
        // here.
        for (const auto& player : _server.Players())
            if (player->PlayerId == hit.AttackerId)
                _server.Did(*player, "hunt", std::to_string(victim.Look.EntityType));
        Die(victim);
    } else if (victim.Enemy.empty())
        Show(victim, "hit", false, 0.6, static_cast<int>(AnimalStatus::TakeDamage));
}

// Less than a third: of 60 it is weak below 20, and not at 20 itself.
bool AnimalRules::IsWeak(const Animal& animal) const {
    return animal.Life < animal.Kind->Life / 3;
}

// Nothing is left of it, so it need not lie there any longer.
void AnimalRules::OnDeed(Session&, const std::string& deed, const std::string& what) {
    constexpr double Moment = 4;
    // The minimum only ever shortens the wait, so clearing again doesn't prolong it. Act then
    // takes the carcass away.
    if (Animal* carcass = deed == "clear" ? Find(what) : nullptr; carcass && carcass->Life <= 0)
        carcass->BusyUntil = std::min(carcass->BusyUntil, _server.Now() + Moment);
}

bool AnimalRules::IsOnGround(const Animal& animal) const {
    return animal.IsHere && animal.Life > 0 && animal.Kind->Nature != AnimalNature::Flier;
}

// It is free just before the trap is open again, and runs.
void AnimalRules::Catch(Animal& animal, const std::string& trapId, double seconds) {
    constexpr int Bite = 25;
    constexpr float Away = 1000;
    animal.Prey = nullptr;
    // Comes before the times below, because its Show sets BusyUntil to a moment soon after now. If
    // the bite kills, the times of Die have to stand, hence the return.
    Hurt(animal, trapId, Bite);
    if (animal.Life <= 0)
        return;
    const double free = _server.Now() + seconds - 1;
    // Busy keeps it from acting and curious keeps it from fleeing, so nothing moves it out of the
    // trap earlier.
    animal.BusyUntil = animal.CuriousUntil = free;
    // Looked up by id, because it may die in the trap and come back as another animal, which must
    // not run then.
    _server.At(free, [this, id = animal.Look.EntityId] {
        Animal* freed = Find(id);
        // Steps of 0.8 radians, from 0 to 5.6, go almost once around. It takes the first free way.
        for (int way = 0; freed && freed->Life > 0 && way < 8; ++way)
            if (Go(*freed, Ahead(PlaceOf(*freed), static_cast<float>(way) * 0.8f, Away), true))
                return;
    });
}

void AnimalRules::Lure(const WorldPosition& place) {
    constexpr float Before = 600;
    for (Animal& animal : _animals)
        if (animal.Kind->Nature == AnimalNature::Shy && IsOnGround(animal) && animal.Enemy.empty())
            for (int way = 0; way < 8; ++way) {
                // It is set down near the place rather than called from afar. Both ends are moved,
                // so that PlaceOf, from which Go starts, answers the new position.
                animal.From.Position = animal.To.Position = Ahead(place, static_cast<float>(way) * 0.8f, Before);
                animal.To.Time = _server.Now();
                if (Go(animal, place, true)) {
                    // Until a second after its arrival, so that players who wait nearby don't
                    // drive it off.
                    animal.CuriousUntil = animal.BusyUntil = animal.To.Time + 1;
                    // One animal is enough.
                    return;
                }
            }
}

void AnimalRules::Die(Animal& animal) {
    animal.Prey = nullptr;
    // OnPoll passes over whoever has an enemy, so with one left the carcass would never be taken
    // away.
    animal.Enemy.clear();
    // Also sets BusyUntil, which is how long the carcass lies.
    Show(animal, "dead", false, CarcassTime, static_cast<int>(AnimalStatus::Dead));
    Messages::CollectibleDisplay loot{.EntityId = animal.Look.EntityId};
    // All players who are here now may take from it, whoever has killed it.
    for (const auto& player : _server.Players())
        loot.DistributableEntities.push_back(player->PlayerId);
    _server.TellHome(loot);
}

// On dry ground, with nothing that grows in the way, and around buildings. Who is too near to one already may leave.
bool AnimalRules::IsWayFree(const AnimalRules::Kind& kind, const WorldPosition& from, const WorldPosition& to) const {
    // Holds for any height and place, so a flier's home and ways are never refused.
    if (kind.Nature == AnimalNature::Flier)
        return true;
    if (!_server.Home().IsWayFree(from, to))
        return false;
    const Yaml::Animal* design = DesignOf(kind);
    const float body = design ? design->BoundRadius * kind.Scale : 0;
    // Samples are at most half a tile apart: 3.2 tiles give 7 steps.
    const int steps = static_cast<int>(Distance(from, to) / (TileSize / 2)) + 1;
    // The room that the next step must have at least. A place to stay needs the whole body; a way
    // may begin with less.
    float before = from == to ? body : std::min(body, _server.Buildings->RoomAround(from));
    for (int step = 1; step <= steps; ++step) {
        const float share = static_cast<float>(step) / static_cast<float>(steps);
        const float room =
            _server.Buildings->RoomAround({std::lerp(from.x, to.x, share), std::lerp(from.y, to.y, share)});
        // With a body of 50 and rooms of 30, 40, 60 and 45 along the way, 40 and 60 pass, as it
        // gets away from the building, but 45 fails, since by then the full 50 is needed.
        if (room < before)
            return false;
        before = std::min(body, room);
    }
    return true;
}

// Straight there, or else to where it sees the goal, a little aside.
std::optional<WorldPosition> AnimalRules::FindWay(const AnimalRules::Kind& kind, const WorldPosition& from,
                                                  const WorldPosition& to) const {
    // The answer may be only the corner. Whoever wants to reach the goal has to ask again from
    // there, as Hunt does.
    if (IsWayFree(kind, from, to))
        return to;
    const float yaw = std::atan2(to.x - from.x, to.y - from.y);
    // Near corners are tried before far ones, and small turns before large ones, up to about 103
    // degrees to either side.
    for (const float tiles : {3.0f, 6.0f})
        for (const float aside : {0.6f, -0.6f, 1.2f, -1.2f, 1.8f, -1.8f})
            if (const WorldPosition corner = Ahead(from, yaw + aside, tiles * TileSize);
                IsWayFree(kind, from, corner) && IsWayFree(kind, corner, to))
                return corner;
    return {};
}

// False means that nothing has changed or been told, so callers can try another goal. A goal
// within a quarter of a tile counts as no way.
bool AnimalRules::Go(Animal& animal, const WorldPosition& goal, bool isRunning) {
    // Before From and To are overwritten, as it is worked out from them.
    const WorldPosition from = PlaceOf(animal);
    const auto way = Distance(from, goal) < TileSize / 4 ? std::nullopt : FindWay(*animal.Kind, from, goal);
    if (!way)
        return false;
    const WorldPosition to = *way;
    const float distance = Distance(from, to);
    animal.From = {.Position = from, .Yaw = YawTo(from, to), .Time = _server.Now() + 0.1};
    animal.To = animal.From;
    animal.To.Position = to;
    // To has copied the start time from From, so this adds the duration: 1200 units at a run of
    // 620 take about 1.9 seconds.
    animal.To.Time += distance / (isRunning ? animal.Kind->Run : animal.Kind->Walk);
    // The second movement lets clients show it standing at the end without another message.
    _server.TellHome(Messages::Move{.EntityId = animal.Look.EntityId,
                                    .Movements = {{.MotionName = MotionOf(*animal.Kind, isRunning ? "run" : "walk"),
                                                   .MotionOption = NetworkEnums::LOOPING,
                                                   .PlaybackRate = 1,
                                                   .Path = {animal.From, animal.To}},
                                                  {.MotionName = MotionOf(*animal.Kind, "stand"),
                                                   .MotionOption = NetworkEnums::LOOPING,
                                                   .PlaybackRate = 1,
                                                   .Path = {animal.To}}}});
    TellStatus(animal, static_cast<int>(AnimalStatus::Move));
    // After a run it may act at once, after a walk it pauses for a random while.
    animal.BusyUntil = animal.To.Time + (isRunning ? 0 : Chance(20) * 0.1);
    return true;
}

// Stops the animal where it is on its way. Callers who need another BusyUntil have to set it
// afterwards, as Catch does.
void AnimalRules::Show(Animal& animal, const char* motion, bool isLooping, double seconds, int status) {
    const WorldPosition place = PlaceOf(animal);
    // The place is worked out above, before To changes. From then becomes equal to To, so PlaceOf
    // stays here until the next Go.
    animal.To.Position = place;
    animal.To.Time = _server.Now();
    animal.From = animal.To;
    _server.TellHome(
        Messages::Move{.EntityId = animal.Look.EntityId,
                       .Movements = {{.MotionName = MotionOf(*animal.Kind, motion),
                                      .MotionOption = isLooping ? NetworkEnums::LOOPING : NetworkEnums::NORMAL,
                                      .PlaybackRate = 1,
                                      .Path = {animal.To}}}});
    TellStatus(animal, status);
    animal.BusyUntil = _server.Now() + seconds;
}

void AnimalRules::TellLife(const Animal& animal) {
    Messages::SurvivalUpdated life{.EntityId = animal.Look.EntityId};
    life.Updated["life"] = LifeOf(animal);
    _server.TellHome(life);
}

void AnimalRules::Mark(double seconds) {
    const double now = _server.Now();
    for (const Animal& animal : _animals) {
        Messages::Survival marked{.EntityId = animal.Look.EntityId, .Life = LifeOf(animal)};
        // Runs down by itself: for 10 seconds from 100 on, it is 10 at 100 and 0 at 110, so no
        // message has to end it.
        marked.Gauges["target_marker"] = std::make_shared<Gauge>(
            static_cast<float>(seconds), 0.0f, Gauge::Nodes{{now, static_cast<float>(seconds)}, {now + seconds, 0}});
        if (animal.IsHere)
            _server.TellHome(marked);
    }
}

// Only tells the clients. The animal doesn't keep its status, so the last one told is what they
// show.
void AnimalRules::TellStatus(const Animal& animal, int status) {
    Messages::CombatInteraction news{.EntityId = animal.Look.EntityId};
    news.Details["status"] = status;
    _server.TellHome(news);
}
}
