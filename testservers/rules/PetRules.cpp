/*
 * Keeps the pets of each player and answers what is asked about them. PetsOf makes a player's list
 * when it is first needed; the handlers change the pets in it and send them out again. What a pet
 * carries lies in Belongings under the pet's id, so the two have to be added, renamed and removed
 * together. GoOut and GoHome keep one pet at hand at a time, and Ride keeps the pets in step with
 * the look of their master. Life and hunger are gauges: hunger falls by itself, life changes when
 * it is set.
 */
#include "testservers/rules/PetRules.h"

#include <algorithm>
#include <cstdlib>

#include "engine/text/Concat.h"
#include "gamedata/Animals.h"
#include "messages/entities/PetCare.h"
#include "messages/entities/PlayerNotices.h"
#include "messages/entities/Riding.h"
#include "messages/items/Item.h"
#include "messages/items/Recipes.h"
#include "messages/progression/Rewarded.h"
#include "net/ProtocolMessages.h"
#include "testservers/Belongings.h"
#include "testservers/GameServer.h"
#include "testservers/World.h"
#include "testservers/rules/Refusals.h"

using Shared::Display::BoardingOn;

namespace TestServers {
namespace {
constexpr std::uint16_t PetEntityType = 3001;
constexpr float MostLife = 200, MostFood = 100;
// Both are in seconds: 30 days to live, and an hour from full to hungry.
constexpr double DaysToLive = 30 * 86'400.0, SecondsUntilHungry = 3600;

struct Kind {
    std::uint16_t Type;
    std::uint16_t Speed;
    bool IsRidable;
    const char* Taste;
    const char* Food;  // a tag
};
// The order matters: the first kind stands in for an unknown one in Tame, and is the first pet to
// come out with a player. The list also decides which hunted animals yield reins.
constexpr Kind Kinds[] = {{2007, 560, true, "vegetable", "fruit"},
                          {2001, 760, true, "meat", "meat"},
                          {2003, 640, true, "vegetable", "fruit"},
                          {2005, 480, true, "vegetable", "fruit"}};

std::string NameOf(std::uint16_t kind) {
    // Read at the first call and kept from then on. A kind that is not found gets an empty name.
    static const auto animals = World::Read<Yaml::AnimalYaml>("/entity_types?category=animal");
    const Yaml::Animal* animal = animals.Find(kind);
    return animal ? std::string(animal->Name) : std::string();
}

bool IsFood(const Messages::Item& item) {
    return std::ranges::any_of(item.Tags, [](const Messages::Tag& tag) { return tag.Id == "eatable"; });
}
}

// The handlers hold on to this object, so it must live as long as the server may call them.
PetRules::PetRules(GameServer& server) : _server(server) {
    server.On<Messages::GetPets>([this](Session& session, const auto&, const auto& header) {
        // The bags change elsewhere, so how full they are is counted when somebody asks.
        for (Messages::Pet& pet : PetsOf(session))
            pet.Stat->InventoryUsage = Belongings::SizeOf(_server.Things().Of(session).OfPets[pet.EntityId]);
        session.Send(Messages::Pets{PetsOf(session)}, header.Seq);
    });
    // What is asked for one of his own pets.
    const auto on = [&]<class T>(bool (*answer)(PetRules&, Session&, Messages::Pet&, const T&, std::uint32_t)) {
        // The plus before each lambda below makes it a plain function pointer, from which T is
        // deduced. Such a lambda can capture nothing, and so gets the rules as an argument.
        _server.On<T>([this, answer](Session& session, const T& request, const auto& header) {
            Messages::Pet* pet = Find(session, request.PetId);
            if (!pet)
                return session.Refuse(Refusals::IsNotHisPet, header.Seq);
            // False means that no OK may follow, as after a refusal.
            if (answer(*this, session, *pet, request, header.Seq))
                session.Send(Messages::OK{}, header.Seq);
        });
    };
    on(+[](PetRules& rules, Session& session, Messages::Pet& pet, const Messages::SpawnPet&, std::uint32_t request) {
        // The comma refuses first and then returns false, which keeps the OK from being sent.
        if (!pet.CageInfo.RegionId.empty())
            return session.Refuse("우리 안에 있는 동물입니다.", request), false;
        rules.GoOut(session, pet);
        return true;
    });
    on(+[](PetRules& rules, Session& session, Messages::Pet& pet, const Messages::ReturnPet&, std::uint32_t) {
        rules.GoHome(session, pet);
        return true;
    });
    // What it carried stays with its owner.
    on(+[](PetRules& rules, Session& session, Messages::Pet& pet, const Messages::ReleasePet&, std::uint32_t request) {
        Belongings& things = rules._server.Things();
        const auto bag = things.Of(session).OfPets.find(pet.EntityId);
        // Room is looked for before anything changes: without it the pet and its bag stay as they
        // are.
        if (const int size = Belongings::SizeOf(bag->second); size > 0) {
            if (!things.HasRoom(session, request, size))
                return false;
            things.Give(session, bag->second);
        }
        things.Of(session).OfPets.erase(bag);
        rules.GoHome(session, pet);
        // The pet must go home while it still exists. Its id is copied into the test, because pet
        // refers to the very element that is erased here.
        std::erase_if(rules.PetsOf(session),
                      [id = pet.EntityId](const Messages::Pet& other) { return other.EntityId == id; });
        return true;
    });
    on(+[](PetRules& rules, Session&, Messages::Pet& pet, const Messages::RenamePet& request, std::uint32_t) {
        pet.Name = {request.Name};
        rules._server.TellHome(pet);
        return true;
    });
    on(+[](PetRules& rules, Session& session, Messages::Pet& pet, const Messages::Feeding& request, std::uint32_t) {
        const auto eaten = rules._server.Things().Take(session, request.FoodIds);
        constexpr float Portion = 20;
        // Counts what was really taken, not what was asked for, and starts from the hunger of this
        // moment. A pet at 45 with three pieces would reach 105, and SetHungry holds it at 100.
        rules.SetHungry(pet, pet.Stat->Hungry->Get(rules._server.Now()) + Portion * static_cast<float>(eaten.size()));
        rules._server.TellHome(pet);
        rules._server.TellHome(Messages::FeedingSuccess{pet.EntityId});
        return true;
    });
    server.On<Messages::ResurrectPet>([this](Session& session, const auto& request, const auto& header) {
        Messages::Pet* pet = Find(session, request.PetId);
        const auto& bag = _server.Things().Of(session).Bag;
        // The request names just the pet; the food is the first eatable thing in the player's bag.
        const auto food = std::ranges::find_if(bag, IsFood);
        if (!pet)
            return session.Refuse(Refusals::IsNotHisPet, header.Seq);
        if (food == bag.end())
            return session.Send(
                Messages::RecommendedRecipes{.TagNames = ServerText::MessageId("먹을 것"), .Tags = {{"eatable", 1}}},
                header.Seq);
        _server.Things().Take(session, {food->Id});
        session.Send(Messages::OK{}, header.Seq);
        // It comes back with 100 of 200 life, and its hunger is left alone.
        SetLife(*pet, MostLife / 2);
        _server.TellHome(*pet);
    });
    server.On<Messages::Mount>([this](Session& session, const auto&, const auto& header) {
        // The pet at hand is the one mounted, whatever the request says. It must be alive, and a
        // hungry one gets an answer of its own instead of a refusal.
        Messages::Pet* pet = PetAtHand(session);
        if (!pet || pet->Stat->Life->Get(_server.Now()) <= 0)
            return session.Refuse("탈 수 있는 동물이 곁에 없습니다.", header.Seq);
        if (pet->Stat->Hungry->Get(_server.Now()) <= 0)
            return session.Send(Messages::PetIsHungry{}, header.Seq);
        session.Send(Messages::OK{}, header.Seq);
        Ride(session, pet);
    });
    server.On<Messages::Unmount>([this](Session& session, const auto&, const auto&) { Ride(session, nullptr); });
}

PetRules::Pets& PetRules::PetsOf(const Session& session) {
    // The entry is made for newcomers too, though theirs stays empty. The four first pets are thus
    // given out once, and do not come back when all have been released.
    const auto [pets, isNew] = _pets.try_emplace(session.PlayerId);
    if (isNew && !Character::IsNewcomer(session.PlayerId))
        for (const Kind& kind : Kinds)
            pets->second.push_back(Tame(session, kind.Type));
    return pets->second;
}

// Looks among the player's own pets, so the id of somebody else's gives null as well.
Messages::Pet* PetRules::Find(Session& session, std::string_view id) {
    Pets& pets = PetsOf(session);
    const auto found = std::ranges::find(pets, id, &Messages::Pet::EntityId);
    return found == pets.end() ? nullptr : &*found;
}

Messages::Pet* PetRules::PetAtHand(Session& session) {
    Pets& pets = PetsOf(session);
    const auto found = std::ranges::find(pets, true, &Messages::Pet::IsSpawned);
    return found == pets.end() ? nullptr : &*found;
}

// Exactly 10 food is not enough. A pet fed to the full gets there after 54 minutes.
bool PetRules::WouldFight(const Messages::Pet& pet) const {
    constexpr float LeastFood = MostFood / 10;
    const double now = _server.Now();
    return pet.Stat->IsFightable && !pet.IsBoarding && pet.Stat->Life->Get(now) > 0 &&
           pet.Stat->Hungry->Get(now) > LeastFood;
}

// Makes the pet and its empty bag, but leaves it to the caller to put the pet into a list. _tamed
// is raised first and then serves the id, level and age: at 4 it gives "pet 4", level 9 and an old
// animal.
Messages::Pet PetRules::Tame(const Session& session, std::uint16_t kind) {
    const auto known = std::ranges::find(Kinds, kind, &Kind::Type);
    const Kind& own = known == std::end(Kinds) ? Kinds[0] : *known;
    Messages::Pet pet{.EntityId = engine::Concat("pet ", ++_tamed),
                      .EntityType = PetEntityType,
                      .TamerEntityId = session.PlayerId,
                      .AnimalEntityType = own.Type};
    pet.Name = ServerText::MessageId(NameOf(own.Type));
    pet.Stat = {.Speed = own.Speed,
                .PlaybackRate = 1,
                .Level = 5 + _tamed,
                .Taste = own.Taste,
                .InventoryCapacity = Belongings::PetBagSize,
                .EatableTags = {own.Food, "eatable"},
                .IsRidable = own.IsRidable,
                .IsFightable = own.Type == 2001,
                .IsOld = _tamed % 4 == 0,
                .AgingSince = _server.Now(),
                .AgingUntil = _server.Now() + DaysToLive};
    pet.Stat->Statistics.DerivedsAbilities = {{Shared::Ability::Derived::Attack, 24},
                                              {Shared::Ability::Derived::Defense, 12},
                                              {Shared::Ability::Derived::Accuracy, 31}};
    SetLife(pet, MostLife);
    SetHungry(pet, MostFood);
    _server.Things().Of(session).OfPets.try_emplace(pet.EntityId);
    return pet;
}

void PetRules::SetLife(Messages::Pet& pet, float life) {
    // A single node, so life does not run down with time.
    pet.Stat->Life = std::make_shared<Gauge>(MostLife, 0.0f, Gauge::Nodes{{0, life}});
}

void PetRules::SetHungry(Messages::Pet& pet, float food) {
    const double now = _server.Now();
    // Anything above full is lost. Food then falls in a straight line to 0 at the same pace
    // whatever the start: 50 lasts 1800 seconds.
    food = std::min(food, MostFood);
    pet.Stat->Hungry = std::make_shared<Gauge>(
        MostFood, 0.0f, Gauge::Nodes{{now, food}, {now + SecondsUntilHungry * food / MostFood, 0}});
}

// --- They come and go

void PetRules::OnEnter(Session& session) {
    Pets& pets = PetsOf(session);
    // When none is out, the first pet comes along, unless it is in a cage.
    if (!pets.empty() && !PetAtHand(session) && pets.front().CageInfo.RegionId.empty())
        pets.front().IsSpawned = true;
    // The player's look must be in Looks by now, as at() throws otherwise.
    const Messages::PlayerDisplay& look = _server.Looks.at(session.PlayerId)->Display;
    for (Messages::Pet& pet : pets)  // he may ride on after his line was cut
        pet.IsBoarding = look.BoardingOn == BoardingOn::Pet && look.VehicleEntityId == pet.EntityId;
    for (const auto& player : _server.Players()) {
        if (const Messages::Pet* pet = PetAtHand(*player))
            Appear(*pet, session);
        // The newcomer hears of his own pet above, like of the others; the test keeps him from
        // being told twice.
        if (const Messages::Pet* own = PetAtHand(session); own && player.get() != &session)
            Appear(*own, *player);
    }
}

void PetRules::OnLeave(Session& session) {
    if (const Messages::Pet* pet = PetAtHand(session)) {
        // IsSpawned stays set, so the same pet is out again when he returns.
        _server.TellHome(Messages::DisappearPet{pet->EntityId, pet->EntityType, pet->TamerEntityId});
    }
}

void PetRules::Appear(const Messages::Pet& pet, Session& session) {
    Messages::AppearPet news{.EntityId = pet.EntityId, .EntityType = pet.EntityType, .PetData = pet};
    news.Survival = {.EntityId = pet.EntityId, .Life = pet.Stat->Life};
    session.Send(news);
}

void PetRules::GoOut(Session& session, Messages::Pet& pet) {
    // The other one goes home first, so that two are not out together. If it is this same pet, it
    // disappears and appears anew.
    if (Messages::Pet* other = PetAtHand(session))
        GoHome(session, *other);
    pet.IsSpawned = true;
    for (const auto& player : _server.Players())
        Appear(pet, *player);
}

void PetRules::GoHome(Session& session, Messages::Pet& pet) {
    if (!pet.IsSpawned)
        return;
    // He has to get off first, or his look would go on naming a pet that is gone.
    if (pet.IsBoarding)
        Ride(session, nullptr);
    pet.IsSpawned = false;
    _server.TellHome(Messages::DisappearPet{pet.EntityId, pet.EntityType, pet.TamerEntityId});
}

// Null when the pet is not his or is already in a cage. It goes home before the cage is noted, so
// a caged pet is neither out nor ridden.
const Messages::Pet* PetRules::PutInCage(Session& session, std::string_view id, const Messages::CageInfo& cage) {
    Messages::Pet* pet = Find(session, id);
    if (!pet || !pet->CageInfo.RegionId.empty())
        return nullptr;
    GoHome(session, *pet);
    pet->CageInfo = cage;
    return pet;
}

const Messages::Pet* PetRules::TakeOutOfCage(Session& session, std::string_view id) {
    Messages::Pet* pet = Find(session, id);
    if (!pet || pet->CageInfo.RegionId.empty())
        return nullptr;
    // It is free to come out again, but stays at home until it is asked for.
    pet->CageInfo = {};
    return pet;
}

void PetRules::Ride(Session& session, Messages::Pet* pet) {
    // With null no pet matches, so the same loop serves for getting off. The look gets the same
    // news, and OnEnter reads it back from there.
    for (Messages::Pet& other : PetsOf(session))
        other.IsBoarding = &other == pet;
    Messages::PlayerDisplay& look = _server.Looks.at(session.PlayerId)->Display;
    look.BoardingOn = pet ? BoardingOn::Pet : BoardingOn::None;
    look.VehicleEntityId = pet ? pet->EntityId : std::string();
    _server.TellHome(look);
}

// The animal lies there, and comes along in reins all the same.
void PetRules::OnDeed(Session& session, const std::string& deed, const std::string& what) {
    // Other deeds and words that are no number give 0, which is not among the kinds.
    const int type = deed == "hunt" ? std::atoi(what.c_str()) : 0;
    if (std::ranges::find(Kinds, type, &Kind::Type) == std::end(Kinds))
        return;
    Messages::Item reins = _server.Things().Make("reins");
    auto& caught = std::get<Messages::Reins>(reins.Ext);
    caught.VehicleEntityType = static_cast<std::uint16_t>(type);
    caught.PetName = ServerText::MessageId(NameOf(caught.VehicleEntityType));
    // The reward needs the id of the reins, so it is sent before they are moved into the player's
    // things.
    session.Send(Messages::Rewarded{
        .Effect = Messages::TamingCompletedEffect{
            .Type = Shared::System::RewardEffect::AnimalTamed, .AnimalEntityType = type, .ReinsId = reins.Id}});
    _server.Things().Give(session, {std::move(reins)});
}

// Reins become the animal that was caught with them.
bool PetRules::OnUse(Session& session, const Messages::Item& item) {
    const auto* reins = std::get_if<Messages::Reins>(&item.Ext);
    if (!reins)
        return false;
    PetsOf(session).push_back(Tame(session, reins->VehicleEntityType));
    auto& bags = _server.Things().Of(session).OfPets;
    // Tame has made a bag under its own "pet" id. The exchange gives the pet the id of the reins
    // and hands back the old one, whose bag goes; the next line makes a bag under the new id.
    bags.erase(std::exchange(PetsOf(session).back().EntityId, item.Id));
    bags.try_emplace(item.Id);
    _server.Did(session, "tame", std::to_string(reins->VehicleEntityType));
    return true;
}

// "tamed 2001" is a new pet of that kind; "tamed die" and "tamed hungry" happen to the one at hand.
bool PetRules::OnCheat(Session& session, const std::vector<std::string>& words, std::uint32_t request) {
    if (words.size() != 2 || words[0] != "tamed")
        return false;
    Messages::Pet* pet = PetAtHand(session);
    // A word that is no number gives 0 and falls through to the names below. A number that is no
    // known kind makes a pet of the first kind, 2007.
    if (const int kind = std::atoi(words[1].c_str())) {
        PetsOf(session).push_back(Tame(session, static_cast<std::uint16_t>(kind)));
    } else if (pet && words[1] == "die") {
        SetLife(*pet, 0);
        _server.TellHome(*pet);
    } else if (pet && words[1] == "hungry") {
        SetHungry(*pet, 0);
        _server.TellHome(*pet);
    } else {
        return false;
    }
    session.Send(Messages::Info{.Text = {"tamed " + words[1]}}, request);
    return true;
}
}
