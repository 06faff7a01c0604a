/*
 * Plays a handful of made-up players on the home island, driven by polling. OnPoll gives a turn to
 * whoever's BusyUntil has passed; Act draws a deed at random, and the deed sends its messages
 * through TellHome and moves BusyUntil forward. Place holds where the last announced movement
 * ends, so while somebody runs it is already his goal. Fall, GetUp, GoTo and Show are open to
 * callers outside, and share BusyUntil with the random turns. The random numbers start from a
 * fixed seed, so the same sequence of calls draws the same deeds.
 */
#include "testservers/rules/PeopleRules.h"

#include <algorithm>
#include <cmath>

#include "messages/entities/Damage.h"
#include "messages/entities/DisappearEntity.h"
#include "testservers/Buildings.h"
#include "testservers/GameServer.h"
#include "testservers/Ground.h"
#include "testservers/Island.h"
#include "testservers/Society.h"
#include "testservers/Tribes.h"

namespace TestServers {

namespace {
constexpr float WalkSpeed = 380;  // units a second
constexpr float FullPersonLife = 100;

struct Outfit {
    const char* Body;  // without the sex
    const char* Head;
    std::vector<std::string> Colors;
};
const Outfit Outfits[] = {
    {"hunter", "", {"F3E2BE", "8C5A3C", "5E7F52"}},
    {"hoody", "", {"F6EFE0", "3E8E9C", "FFC24A"}},
    {"hunter", "models/people/costumes/u_head_straw_02.prefab", {"FFFFFF", "C65A4A", "F1C453"}},
    {"traveller", "", {}},
    {"hoody", "", {"E7E1F2", "7A5EA8", "F29E4C"}},
};

// "m" and "body_" give "models/people/costumes/m_body_", to which Dress adds "hunter" and
// "_01.prefab".
std::string Costume(const char* sex, const char* part) {
    return std::string("models/people/costumes/") + sex + "_" + part;
}

void Dress(Messages::PlayerDisplay& display, bool isMale, const Outfit& outfit) {
    display.Body = Costume(isMale ? "m" : "f", "body_") + outfit.Body + "_01.prefab";
    display.Head = outfit.Head;
    // The display still carries the colours of the last outfit; one without Colors would otherwise
    // keep them.
    display.BodyColor.reset();
    display.HeadColor = {"E8C979", "C65A4A", "E8C979"};
    if (!outfit.Colors.empty())
        display.BodyColor = outfit.Colors;
}

GaugePtr LifeOf(float value) {
    return std::make_shared<Gauge>(FullPersonLife, 0.0f, Gauge::Nodes{{0, value}});
}
}

// The society must already know these ids, since what Find returns is used at once.
PeopleRules::PeopleRules(GameServer& server) : _server(server) {
    struct Known {
        const char* Id;  // of one whom the society knows: he has a profile, and answers
        const char* Tool;
        int X, Y;  // tiles from where players appear
    };
    constexpr Known known[] = {{"mina", "", 2, -1},
                               {"haru", "models/people/spear.prefab", -2, -2},
                               {"nari", "", 0, -4},
                               {"otto", "", 3, -4},
                               {"bada", "models/people/spear.prefab", -4, -4}};
    for (const Known& one : known) {
        Person person;
        Messages::AppearPlayer& look = person.Look;
        const Player::PlayerInfoJson& profile = server.Society->Find(one.Id)->Player;
        look.Display = profile.Display;
        // The parts of the look carry the id themselves, because a part can be sent alone, as
        // ChangeClothes does with Display.
        look.EntityId = look.Display.EntityId = look.Move.EntityId = look.Survival.EntityId = one.Id;
        // The sex is read from the name of the default body; ChangeClothes later takes 1000 for a
        // man.
        look.EntityType = look.Display.DefaultBody.find("Female") == std::string::npos ? 1000 : 1001;
        look.Name = profile.Name;
        look.Freq = profile.Freq;
        look.Level = profile.Level;
        look.Display.Equip = one.Tool;
        look.Display.WeaponInfo.WeaponFramework = *one.Tool ? "onehand" : "barehand";
        // From 0.92 to 1.04, in steps of 0.03.
        look.Display.BodySize = 0.92f + 0.03f * static_cast<float>(Chance(5));
        person.Place.Position = CentreOf(server.EntryPoint + Point2(one.X, one.Y));
        person.Place.Yaw = static_cast<float>(Chance(360));
        _people.push_back(std::move(person));
    }
}

PeopleRules::~PeopleRules() = default;

// Null both for an unknown id and for one who has left. The pointer stays good, as _people is
// filled in the constructor and not resized afterwards.
PeopleRules::Person* PeopleRules::Find(std::string_view id) {
    const auto found = std::ranges::find(_people, id, [](const Person& person) { return person.Look.EntityId; });
    return found == _people.end() || !found->IsHere ? nullptr : &*found;
}

void PeopleRules::OnEnter(Session& session) {
    for (Person& person : _people)
        if (person.IsHere)
            Appear(person, session);
}

// Brings the stored look up to date before it is sent: tribe, time, stance and life may have
// changed since the last time. Whoever is still running is shown at his goal.
void PeopleRules::Appear(Person& person, Session& session) {
    person.Look.Member = _server.Tribes->MemberOf(person.Look.EntityId);
    person.Place.Time = _server.Now();
    person.Look.Move.Movements = {{.MotionName = person.Life > 0 ? "Barehand_Stand" : "Barehand_Dead",
                                   .PlaybackRate = 1,
                                   .Path = {person.Place}}};
    person.Look.Survival.Life = LifeOf(person.Life);
    session.Send(person.Look);
}

// AreAwake stops the random turns alone; GoTo, Show and the rest still work when called directly.
void PeopleRules::OnPoll() {
    if (!AreAwake || _server.Players().empty())
        return;
    for (Person& person : _people)
        if (_server.Now() >= person.BusyUntil)
            Act(person);
}

void PeopleRules::Act(Person& person) {
    // From 1.5 to 4.4 seconds. It is set before the deed, and GoTo and Show add their own length
    // to it: a rest of 2 and a greeting of 1.8 bring the next turn 3.8 seconds from now.
    const double rest = 1.5 + Chance(30) * 0.1;
    person.BusyUntil = _server.Now() + rest;
    // His time away is over: this turn goes into coming back, at the place where he left.
    if (!person.IsHere) {
        person.IsHere = true;
        for (const auto& player : _server.Players())
            Appear(person, *player);
        return;
    }
    // He lies until the wait set by Fall has run out, and then this turn raises him.
    if (person.Life <= 0)
        return GetUp(person, FullPersonLife);
    // Cases 7 to 13 make half of the turns walks. Leaving needs a 6 and then a 0 out of three,
    // which is one turn in 42.
    switch (Chance(14)) {
        case 0:
            return Show(person, "Avatar_Greeting", 1.8);
        case 1:
            return Show(person, "Avatar_Dance", 4.8);
        case 2:
            return Show(person, "Barehand_Gather_Low", 3.6);
        case 3:
            return Show(person, "Rest_Sit", 7);
        case 4:
            return ChangeClothes(person);
        case 5:
            return GetHurt(person);
        case 6:
            return Chance(3) ? Walk(person) : Leave(person);
        default:
            return Walk(person);
    }
}

// Somewhere near where everybody arrives, in a straight line.
void PeopleRules::Walk(Person& person) {
    constexpr int Reach = 7;  // tiles
    const WorldPosition from = person.Place.Position;
    // Chance(14) - 7 gives -7 to 6 tiles from the entry point on either axis.
    const WorldPosition to =
        CentreOf(_server.EntryPoint + Point2(Chance(2 * Reach) - Reach, Chance(2 * Reach) - Reach));
    // A goal that is too near or blocked is not replaced by another: he just stands for the length
    // of his rest.
    if (Distance(from, to) >= TileSize && _server.Home().IsWayFree(from, to) && IsWayClear(person, to))
        GoTo(person, to);
}

// Around buildings, and a step away from everybody else.
bool PeopleRules::IsWayClear(const Person& person, const WorldPosition& to) {
    // Looks at points at most half a tile apart along the line: 5 tiles make 11 steps. Other
    // people count where their last movement ends, not where they are on the way.
    const WorldPosition from = person.Place.Position;
    const int steps = static_cast<int>(Distance(from, to) / (TileSize / 2)) + 1;
    std::vector<WorldPosition> others;
    for (const auto& player : _server.Players())
        others.push_back(_server.Places[player->PlayerId].Position);
    for (const Person& other : _people)
        if (&other != &person && other.IsHere)
            others.push_back(other.Place.Position);
    for (int step = 1; step <= steps; ++step) {
        const float share = static_cast<float>(step) / static_cast<float>(steps);
        const WorldPosition place{std::lerp(from.x, to.x, share), std::lerp(from.y, to.y, share)};
        // Up to a tile and a half from the start buildings are ignored, or he could not walk away
        // from one he stands against. People are heeded from the first step.
        const bool isLeaving = step <= 3;  // what he stands at
        if (!isLeaving && _server.Buildings->At(TileAt(place)))
            return false;
        for (const WorldPosition& other : others)
            if (Distance(place, other) < TileSize * 0.7f)
                return false;
    }
    return true;
}

// Does not look whether the way is free; Walk does that beforehand. 1900 units take 5 seconds, so
// he arrives 5.2 seconds from now.
double PeopleRules::GoTo(Person& person, const WorldPosition& to) {
    Messages::Location begin = person.Place, end = person.Place;
    begin.Yaw = end.Yaw = YawTo(person.Place.Position, to);
    begin.Time = _server.Now() + 0.2;
    end.Position = to;
    end.Time = begin.Time + Distance(person.Place.Position, to) / WalkSpeed;
    const bool holds = !person.Look.Display.Equip.value_or("").empty();
    // The second movement has a single point at the arrival, so that he stops running there.
    Move(person, {{.MotionName = holds ? "Onehand_Run" : "Barehand_Run", .PlaybackRate = 0.8f, .Path = {begin, end}},
                  {.MotionName = holds ? "Onehand_Stand" : "Barehand_Stand", .PlaybackRate = 1, .Path = {end}}});
    // The way is added to a wait that is still running, so the rest set by Act comes after the
    // arrival.
    person.BusyUntil = std::max(person.BusyUntil, _server.Now()) + end.Time - _server.Now();
    return end.Time;
}

// The motion is played on the spot, and standing follows once the seconds are over.
void PeopleRules::Show(Person& person, const char* motion, double seconds) {
    Messages::Location begin = person.Place, end = person.Place;
    begin.Time = _server.Now() + 0.1;
    end.Time = begin.Time + seconds;
    Move(person, {{.MotionName = motion, .PlaybackRate = 1, .Path = {begin}},
                  {.MotionName = "Barehand_Stand", .PlaybackRate = 1, .Path = {end}}});
    person.BusyUntil = std::max(person.BusyUntil, _server.Now()) + seconds;
}

// Needs at least one movement with a point in its path. Place is taken from the last one before
// the list is moved into the message.
void PeopleRules::Move(Person& person, std::vector<Messages::Movement> movements) {
    person.Place = movements.back().Path.back();
    _server.TellHome(Messages::Move{.EntityId = person.Look.EntityId, .Movements = std::move(movements)});
}

void PeopleRules::ChangeClothes(Person& person) {
    Dress(person.Look.Display, person.Look.EntityType == 1000,
          Outfits[static_cast<std::size_t>(Chance(static_cast<int>(std::size(Outfits))))]);
    _server.TellHome(person.Look.Display);
    for (Inhabitant& one : _server.Society->Inhabitants)  // his profile shows him so, too
        if (one.Player.EntityId == person.Look.EntityId)
            one.Player.Display = person.Look.Display;
}

// The attacker is drawn from the whole list, so it can be himself or one who is away. Pain is 5 to
// 24, and above 40 life cannot drop to 0; at 40 or less it goes back to full, though the hit is
// still sent. Lying down is left to Fall.
void PeopleRules::GetHurt(Person& person) {
    const Person& other = _people[static_cast<std::size_t>(Chance(static_cast<int>(_people.size())))];
    const int pain = 5 + Chance(20);
    person.Life = person.Life > 40 ? person.Life - static_cast<float>(pain) : FullPersonLife;
    Messages::Damaged hit{
        .VictimId = person.Look.EntityId, .AttackerId = other.Look.EntityId, .EventAt = _server.Now()};
    hit.Damage.Result = Shared::Battle::DamageResult::Hit;
    hit.Damage.Value = pain;
    hit.Damage.Part = Shared::Battle::BodyPart::Body;
    _server.TellHome(hit);
    TellLife(person);
}

void PeopleRules::TellLife(const Person& person) {
    Messages::SurvivalUpdated life{.EntityId = person.Look.EntityId};
    life.Updated["life"] = LifeOf(person.Life);
    _server.TellHome(life);
}

// The 90 seconds come on top of a wait that is still running. With life at 0, Act then calls GetUp
// unless somebody did so earlier.
void PeopleRules::Fall(Person& person) {
    constexpr double LiesFor = 90;
    person.Life = 0;
    TellLife(person);
    Show(person, "Barehand_Die", LiesFor);
}

void PeopleRules::GetUp(Person& person, float life) {
    person.Life = life;
    TellLife(person);
    // Drops what is left of the 90 seconds; Show would otherwise add its 1.4 to them.
    person.BusyUntil = 0;
    Show(person, "Barehand_GetUp", 1.4);
}

void PeopleRules::Leave(Person& person) {
    person.IsHere = false;
    // Replaces the rest that Act has set, and OnPoll brings him back afterwards.
    person.BusyUntil = _server.Now() + 15;
    _server.TellHome(Messages::DisappearEntity{.EntityId = person.Look.EntityId, .EntityType = person.Look.EntityType});
}
}
