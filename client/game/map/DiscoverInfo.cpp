/*
 * Looks around the player once a second for kinds of animals that are not in the discovered set,
 * and tells the server of them. Init asks what is known for the island's template, Set fills the
 * set from the answer, and Process starts the searches. A kind enters the set before the server
 * has agreed, and leaves it again if the request fails.
 */
#include "map/DiscoverInfo.h"

#include <algorithm>

#include "core/Session.h"
#include "creatures/AnimalBehavior.h"
#include "creatures/AnimalManager.h"
#include "creatures/people/PersonBehavior.h"
#include "engine/app/Time.h"
#include "gamedata/Animals.h"
#include "net/Connections.h"
#include "net/ProtocolMessages.h"
#include "notices/Announcer.h"
#include "player/PlayerBehavior.h"
#include "text/T.h"
#include "ui/UIManager.h"

using L10N::T;

namespace Logic::Map {
namespace {
constexpr float DiscoverForAnimal = 500;  // how near the player has to come
constexpr float SearchPeriod = 1;
}

void DiscoverInfo::Init() {
    // Holds the search back until the answer comes; else kinds known for long would be reported as
    // new.
    _isComplete = true;
    Connections::Frontend()
        .Ask(Messages::GetDiscoveryInfo{Session::Region.TemplateId})
        .On<Messages::DiscoveryInfo>(_owner, [this](const Messages::DiscoveryInfo& info) { Set(info); });
}

void DiscoverInfo::Set(const Messages::DiscoveryInfo& info) {
    // With no kinds in the list all_of is true, so no search is made there.
    _isComplete = std::ranges::all_of(info.AnimalTypes, [](const auto& kind) { return kind.Item2; });
    _discoveredEntityTypes.clear();
    for (const auto& [type, isDiscovered] : info.AnimalTypes)
        if (isDiscovered)
            _discoveredEntityTypes.insert(type);
}

void DiscoverInfo::Process() {
    if (engine::Time::Now < _refreshAt)
        return;
    _refreshAt = engine::Time::Now + SearchPeriod;
    if (!_isComplete)
        SearchNearAnimals();
}

void DiscoverInfo::SearchNearAnimals() {
    const PlayerBehavior* player = PlayerBehavior::LocalPlayer;
    const AnimalManager* animals = AnimalManager::HasInstance() ? AnimalManager::Instance() : nullptr;
    if (!player || !animals)
        return;
    // The distance is tested first, so a far animal does not put its kind into the set. The
    // insertion then says whether the kind is new: of three near animals of one new kind, only the
    // first is reported.
    for (const AnimalBehavior* animal : animals->GetAnimals())
        if (glm::distance(animal->CurrentPosition(), player->CurrentPosition()) <= DiscoverForAnimal &&
            _discoveredEntityTypes.insert(animal->EntityTypeId).second)
            Discover(*animal);
}

void DiscoverInfo::Discover(const AnimalBehavior& animal) {
    // The handlers keep the kind by value, as the animal may be gone when the answer comes.
    Connections::Frontend()
        .Send(Messages::DiscoverAnimal{animal.EntityId})
        .On<Messages::OK>(_owner,
                          [type = animal.EntityTypeId,
                           isHuman = dynamic_cast<const PersonBehavior*>(&animal) != nullptr](const Messages::OK&) {
                              UI::Alarm::Announcer::RewardAlarm(
                                  {.Main = Yaml::AnimalYaml::GetName(type),
                                   .Sub = std::string(isHuman ? T::_("새로운 적 발견") : T::_("새로운 동물 발견")),
                                   .Icon = Yaml::AnimalYaml::GetPortrait(type)},
                                  UI::Alarm::RewardEffectType::AnimalDiscovered);
                          })
        .Rest(_owner, [this, type = animal.EntityTypeId](const R7Network::Packet&) {
            _discoveredEntityTypes.erase(type);  // to be asked for again
        });
}
}
