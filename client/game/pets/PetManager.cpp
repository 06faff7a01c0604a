/*
 * Keeps the pets that the server reports in step with objects in the scene, and sends the player's
 * requests about them. AppearPet opens an entry in _pets and asks for the model; OnModelLoaded
 * then builds the object, enters its PetAI and tries to join it to its tamer. Pets without a
 * usable tamer wait in _petsWaitingMaster, which OnFrame goes through. Later messages find their
 * pet through GetPet, so they reach it only once its object is built. The requests leave _pets
 * alone: what comes of them arrives as messages.
 */
#include "pets/PetManager.h"

#include <algorithm>

#include "assets/AssetBundleManager.h"
#include "buildings/Artifact.h"
#include "core/KUtility.h"
#include "core/Session.h"
#include "creatures/AnimalBehavior.h"
#include "engine/documents/Document.h"
#include "engine/log/Log.h"
#include "engine/math/Random.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/objects/World.h"
#include "gamedata/Animals.h"
#include "interaction/GatheringSystem.h"
#include "interaction/InteractionObject.h"
#include "interaction/InteractionSystem.h"
#include "messages/entities/PetCare.h"
#include "messages/entities/Riding.h"
#include "messages/items/Recipes.h"
#include "net/Connections.h"
#include "net/ProtocolMessages.h"
#include "pets/PetAI.h"
#include "pets/VehiclePet.h"
#include "player/PlayerBehavior.h"
#include "player/PlayerController.h"
#include "player/PlayerManager.h"
#include "player/movement/LocalMotionUpdater.h"
#include "player/riding/Driver.h"
#include "text/T.h"
#include "ui/PlayerText.h"

using engine::SceneObject;
using engine::Vec3;
using L10N::T;

REFLECT_COMPONENT(PetManager, engine::Component, FIELDS(), CALLS())

namespace {
// An empty callback gets no handler, since calling an empty std::function throws.
template <class T>
void Ask(const T& request, PetManager::Callback onSuccess) {
    const auto replies = Connections::Frontend().Send(request);
    if (onSuccess)
        replies.template On<Messages::OK>([onSuccess = std::move(onSuccess)](const Messages::OK&) { onSuccess(); });
}

// The request and the callback are copied into the lambda, so both still exist if he takes a while
// to get off and the request goes out after this call has returned.
template <class T>
void AskOnFoot(const T& request, PetManager::Callback onSuccess) {
    VehicleBase::RequestUnmountIfRiding(true, [request, onSuccess = std::move(onSuccess)] { Ask(request, onSuccess); });
}

// Does nothing while there is no motion updater, so callers need no check.
void PlayMotion(std::string_view motion) {
    if (LocalMotionUpdater* motions = PlayerController::MotionUpdater())
        motions->Motion(motion);
}
}

void PetManager::OnFirstFrame() {
    Session::PreReconnect.Add(*this, &PetManager::OnPreReconnect);
    Session::AddOnReady(*this, &PetManager::OnReady);

    R7Network::Connection& server = Connections::Frontend();
    server.On<Messages::AppearPet>(*this, &PetManager::OnAppearPet);
    server.On<Messages::Pet>(*this, &PetManager::ProcessPetMsg);
    // For a pet that is still loading, the message has no effect.
    server.On<Messages::FeedingSuccess>(*this, [this](const Messages::FeedingSuccess& message) {
        if (PetAI* pet = GetPet(message.PetId))
            pet->EatOut();
    });
    server.On<Messages::UnmountAirBalloon>(*this, [](const Messages::UnmountAirBalloon&) { UnmountAirbaloon(); });
}

// Null also for an entry whose Ref is still empty. Hence OnAppearPet can't tell a loading pet from
// an unknown one and leaves that to AddNewPet.
PetAI* PetManager::GetPet(std::string_view id) const {
    const auto found = _pets.find(id);
    return found == _pets.end() ? nullptr : found->second.Pet.Get();
}

// A target object without a vehicle gives null; the player's own is looked up only when the target
// has no object at all.
VehicleBase* PetManager::GetLocalVehicleBase(const InteractionObject& target) {
    if (target.Target())
        return target.Target()->GetInChildren<VehicleBase>();
    const PlayerBehavior* player = PlayerBehavior::LocalPlayer;
    return player && player->Driver() ? player->Driver()->Vehicle() : nullptr;
}

// --- Pets come

void PetManager::OnAppearPet(const Messages::AppearPet& message) {
    if (!message.PetData)
        return;
    if (GetPet(message.EntityId))
        ProcessPetMsg(*message.PetData);
    else
        AddNewPet(*message.PetData);
}

void PetManager::AddNewPet(const Messages::Pet& pet) {
    // Inserts and checks in one step: a second AppearPet during loading finds the id taken, so no
    // second object is built.
    const auto [known, isNew] = _pets.try_emplace(pet.EntityId);
    if (!isNew)
        return;
    // The number ties the load to this entry. If the pet goes and comes back while load 1 is under
    // way, the new entry holds 2, and OnModelLoaded drops the model that arrives with 1.
    known->second.Request = ++_requests;
    AssetBundleManager::RequestAsset<engine::Document>(
        *this, Yaml::AnimalYaml::GetTemplatePath(pet.AnimalEntityType),
        [this, pet, request = _requests](const std::shared_ptr<engine::Document>& model) {
            OnModelLoaded(pet, request, model.get());
        });
}

void PetManager::OnModelLoaded(const Messages::Pet& pet, int request, const engine::Document* model) {
    const auto known = _pets.find(pet.EntityId);
    const PlayerBehavior* player = PlayerBehavior::LocalPlayer;
    // The pet may have left during the load, so entry, number and player are checked before
    // anything is built.
    if (known == _pets.end() || known->second.Request != request || !player)
        return;
    // Out of view: it is about to look for a place near its master.
    constexpr Vec3 FarAway{20000, 0, 20000};
    AnimalBehavior* animal = InitAnimalObject(model, player->CurrentPosition() + FarAway, pet, false, Vec3(0), Vec3(0));
    if (!animal)
        return;
    auto& ai = *animal->Object().Get<PetAI>();
    // Entered before the tamer is tried: OnFrame drops waiting pets that GetPet can't find, and
    // would drop this one too.
    known->second.Pet = &ai;
    if (!TrySetTamerPlayer(ai, pet))
        _petsWaitingMaster.push_back(pet);
    PetAppeared(*animal);
}

AnimalBehavior* PetManager::InitAnimalObject(const engine::Document* model, const Vec3& spawnPosition,
                                             const Messages::Pet& pet, bool inCage, const Vec3& minArea,
                                             const Vec3& maxArea) {
    if (!model)
        return nullptr;
    SceneObject& object = model->Build();
    auto* animal = object.Get<AnimalBehavior>();
    const bool hasBack = object.Get<VehiclePet>();
    // UpdatePet uses both parts without a check. The object is already built at this point, so a
    // model that lacks one has to be destroyed again.
    if (!animal || !hasBack) {
        engine::Log::Error(hasBack ? "Requires components : Animal" : "Requires components : Vehicle");
        engine::Destroy(object);
        return nullptr;
    }
    object.Place().SetPosition(spawnPosition);
    animal->TurnToYaw(engine::Random::Range(0.0f, 360.0f), true);
    animal->EntityId = pet.EntityId;
    animal->EntityTypeId = pet.AnimalEntityType;
    // PetAI has to exist before UpdatePet, which hands it the hungry gauge through an unchecked
    // pointer.
    object.GetOrAdd<PetAI>().Init(pet.AnimalEntityType, inCage, minArea, maxArea,
                                  pet.Stat ? pet.Stat->Hungry : nullptr);
    UpdatePet(pet, *animal);
    return animal;
}

void PetManager::UpdatePet(const Messages::Pet& pet, AnimalBehavior& animal) {
    animal.SetName(PlayerText(pet.Name));
    // Without stats only the name changes; level, gauges and speed keep their last values.
    if (!pet.Stat)
        return;
    const Messages::PetStats& stats = *pet.Stat;
    animal.Level = stats.Level;
    animal.SetSurvivalGauge(stats.Life, {});
    animal.SetOld(stats.IsOld);
    auto& back = *animal.Object().Get<VehiclePet>();
    back.SetMoveSpeed(stats.Speed);
    // A rate of 0 or below is replaced by 1, while 1.5 stays 1.5.
    back.PlaybackRate = stats.PlaybackRate > 0 ? stats.PlaybackRate : 1;
    back.IsRidable = stats.IsRidable;
    animal.Object().Get<PetAI>()->SetHungryGauge(stats.Hungry);
}

void PetManager::ProcessPetMsg(const Messages::Pet& pet) {
    if (PetAI* known = GetPet(pet.EntityId))
        UpdatePet(pet, known->TargetAnimal());
}

// --- Their tamers

bool PetManager::TrySetTamerPlayer(PetAI& pet, const Messages::Pet& message) {
    PlayerBehavior* tamer = PlayerManager::Instance()->GetPlayerIncludeLocalPlayer(message.TamerEntityId);
    // Fails before anything is changed, so OnFrame can repeat it. A tamer in a balloon is refused
    // because SetVehicle would make the pet his vehicle while he still flies.
    if (!tamer || !tamer->Driver() || (tamer->Driver()->IsRiding() && tamer->Driver()->Vehicle()->IsAirBalloon()))
        return false;
    tamer->Driver()->SetVehicle(pet.Object().Get<VehiclePet>(), true);
    pet.SetMaster(&tamer->Object(), message.IsBoarding);
    return true;
}

void PetManager::OnFrame() {
    // Until he appears, or has left his balloon.
    std::erase_if(_petsWaitingMaster, [&](const Messages::Pet& pet) {
        // An entry leaves the list when the pet has got its master, or when the pet itself is
        // gone.
        PetAI* ai = GetPet(pet.EntityId);
        return !ai || TrySetTamerPlayer(*ai, pet);
    });
    // Who got off something else can mount his companion again.
    for (const auto& [id, known] : _pets) {
        const SceneObject* tamer = known.Pet ? known.Pet->Master() : nullptr;
        Driver* driver = tamer ? tamer->Get<Driver>() : nullptr;
        auto* back = known.Pet ? known.Pet->Object().Get<VehiclePet>() : nullptr;
        // A rider keeps what he rides. The comparison spares setting the same vehicle again in
        // every frame.
        if (driver && !driver->IsRiding() && driver->Vehicle() != back)
            driver->SetVehicle(back, false);
    }
}

// --- Pets go

bool PetManager::HandleMoveMsg(const Messages::Move& message) {
    PetAI* pet = GetPet(message.EntityId);
    // While it is ridden the move is dropped, yet the result is still true: it tells whose message
    // it is, not whether the pet moved.
    if (pet && !pet->IsRidingState())
        pet->TargetAnimal().HandleMoveMsg(message);
    return pet;
}

bool PetManager::HandleDisappearMsg(const Messages::DisappearPet& message) {
    const auto found = _pets.find(message.EntityId);
    if (found == _pets.end())
        return false;
    // Copied before the erase, which destroys the entry. Afterwards GetPet no longer knows the id,
    // so further moves don't disturb the way home. For a pet still loading the Ref is empty:
    // goHome does nothing, and OnModelLoaded finds no entry.
    const engine::Ref<PetAI> pet = found->second.Pet;
    _pets.erase(found);
    std::erase_if(_petsWaitingMaster, [&](const Messages::Pet& other) { return other.EntityId == message.EntityId; });
    const auto goHome = [pet] {
        if (pet)
            pet->Return();
    };
    const PlayerBehavior* tamer = PlayerManager::Instance()->GetPlayerIncludeLocalPlayer(message.TamerEntityId);
    const VehicleBase* vehicle = tamer && tamer->Driver() ? tamer->Driver()->Vehicle() : nullptr;
    // If it is its tamer's current vehicle, the Driver takes goHome as a callback. The Ref is
    // checked when that runs, as the pet may be gone by then.
    if (vehicle && vehicle->EntityId() == message.EntityId)
        tamer->Driver()->ReturnVehicle(true, goHome);
    else
        goHome();
    return true;
}

// The server tells anew who is there.
void PetManager::OnPreReconnect() {
    StopAllRoutines();
    // The map is emptied first, so whatever RemoveVehicle sets off can't disturb this loop or find
    // the old pets. _requests keeps counting: a load from before with number 5 can't match an
    // entry that gets 6 afterwards.
    for (const auto& [id, known] : std::exchange(_pets, {}))
        if (known.Pet)
            known.Pet->Object().Get<VehiclePet>()->RemoveVehicle();
    _petsWaitingMaster.clear();
}

// --- Requests

void PetManager::GetPetList(std::function<void(const Pets*)> onResult) {
    // Sent even without a callback, which is how OnReady uses it.
    const auto replies = Connections::Frontend().Ask(Messages::GetPets{});
    if (!onResult)
        return;
    // The pointer leads into the message, so a receiver that needs the pets later has to copy
    // them.
    replies.On<Messages::Pets>([onResult](const Messages::Pets& message) { onResult(&message.Data); });
    replies.Rest([onResult](const R7Network::Packet&) { onResult(nullptr); });
}

void PetManager::SpawnMyPet(const std::string& id, Callback onSuccess) {
    AskOnFoot(Messages::SpawnPet{id}, std::move(onSuccess));
}

void PetManager::ReturnMyPet(const std::string& id, Callback onSuccess) {
    AskOnFoot(Messages::ReturnPet{id}, std::move(onSuccess));
}

void PetManager::ReleasePet(const std::string& id, Callback onSuccess) {
    AskOnFoot(Messages::ReleasePet{id}, std::move(onSuccess));
}

void PetManager::RenamePet(const std::string& id, const std::string& name, Callback onSuccess) {
    Ask(Messages::RenamePet{id, name}, std::move(onSuccess));
}

void PetManager::ResurrectPet(const std::string& id, Callback onSuccess) {
    // The crying starts before the server has answered. Two kinds of answer matter, which Ask
    // doesn't cover: OK leads to the callback and then the jump, RecommendedRecipes to the popup.
    PlayMotion("Avatar_Crying");
    const auto rejoice = [onSuccess = std::move(onSuccess)](const Messages::OK&) {
        if (onSuccess)
            onSuccess();
        // The manager may be gone when the answer comes, and the delayed call runs on it.
        if (HasInstance())
            KUtility::DelayedCall(
                *Instance(), [] { PlayMotion("Avatar_Jump"); }, 1);
    };
    Connections::Frontend()
        .Send(Messages::ResurrectPet{id})
        .On<Messages::OK>(rejoice)
        .On<Messages::RecommendedRecipes>(&PetManager::OnRecommendedRecipes);
}

// What is needed for it.
void PetManager::OnRecommendedRecipes(const Messages::RecommendedRecipes& message) {
    // The highest level among the tags stands for all: with 1 and 3 required, the text asks for 3
    // or above. At 0 or 1 it leaves the level out.
    int level = 0;
    for (const auto& [tag, required] : message.Tags)
        level = std::max(level, required);
    const std::string text =
        level > 1 ? T::_("다음 중 하나의 아이템이 필요합니다.\n{1:lv:}이상 <em>{0}</em>", message.TagNames, level)
                  : T::_("다음 중 하나의 아이템이 필요합니다.\n<em>{0}</em>", message.TagNames);
    GatheringSystem::ShowRequireTagPopup(message.RecipeIds, message.Tags, level, text);
}

// Takes no callback: the FeedingSuccess handler in OnFirstFrame is what makes the pet eat.
void PetManager::FeedPet(const std::string& target, const std::vector<std::string>& items) {
    Connections::Frontend().Send(Messages::Feeding{target, items});
}

void PetManager::PutInCage(const std::string& cageId, const Point2& tile, const std::string& petId) {
    Connections::Frontend().Send(Messages::PutInCage{cageId, tile, petId});
}

void PetManager::TakeOutCage(const std::string& cageId, const Point2& tile, const std::string& petId) {
    Connections::Frontend().Send(Messages::TakeOutFromCage{cageId, tile, petId});
}

void PetManager::UnmountAirbaloon(Callback onLanded) {
    const PlayerBehavior* player = PlayerBehavior::LocalPlayer;
    Driver* driver = player ? player->Driver() : nullptr;
    // Without a balloon nothing is reserved, and onLanded isn't called either.
    if (!driver || !driver->Vehicle() || !driver->Vehicle()->IsAirBalloon())
        return;
    // The order counts: the message to the server goes out first, then the signal, and the
    // caller's own callback comes last, when both are done.
    driver->ReserveUnmount([onLanded = std::move(onLanded)] {
        Connections::Frontend().Send(Messages::UnmountAirBalloon{});
        if (HasInstance())
            Instance()->AirBalloonUnmounted();
        if (onLanded)
            onLanded();
    });
}

void PetManager::UnmountVehicle() {
    const PlayerBehavior* player = PlayerBehavior::LocalPlayer;
    const Driver* driver = player ? player->Driver() : nullptr;
    const VehicleBase* vehicle = driver ? driver->Vehicle() : nullptr;
    // The message names the building, not the vehicle, so id and tile come from the Artifact above
    // it. For a vehicle outside any building nothing is sent.
    if (const Artifact* building = vehicle ? vehicle->Object().GetInParent<Artifact>() : nullptr)
        Connections::Frontend().Send(Messages::UnmountVehicle{building->EntityId, building->WorldTile});
}
