/*
 * Makes an animal something that can be ridden: it answers a vehicle's questions from the
 * AnimalBehavior on the same object, dresses it for the ride and offers its menu. When a driver is
 * attached, PetAI is told first, then saddle and helmet are put on and the base class seats him;
 * detaching goes the other way round. The animal looks at its driver while he is beside it and
 * stops when he is on its back. Saddle and helmet are built once and then kept.
 */
#include "pets/VehiclePet.h"

#include <algorithm>

#include <glm/geometric.hpp>

#include "core/LayerHelper.h"
#include "creatures/AnimalBehavior.h"
#include "engine/animation/ClipPlayer.h"
#include "engine/assets/Assets.h"
#include "engine/documents/Document.h"
#include "engine/log/Log.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/text/Concat.h"
#include "gamedata/Animals.h"
#include "interaction/InteractionMenu.h"
#include "interaction/InteractionSystem.h"
#include "pets/PetAI.h"
#include "player/PlayerBehavior.h"
#include "player/PlayerController.h"
#include "player/movement/LocalMotionUpdater.h"
#include "player/riding/Driver.h"
#include "render/bones/BoneLookAtTarget.h"
#include "render/bones/BoneMergeable.h"
#include "render/bones/Rope.h"

using engine::SceneObject;
using Interaction = InteractionData::Interaction;

REFLECT_COMPONENT(VehiclePet, VehicleBase,
                  FIELDS(_walkMotion, _runMotion, _standMotion, _idleMotion, _eatMotion, _deadMotion, _saddlePrefab,
                         _helmetPrefab, _eatDistance, _walkSpeed, _followDistance, _distanceThreshould,
                         _maxFollowDistance),
                  CALLS())

AnimalBehavior* VehiclePet::Animal() const {
    // May be null. Most callers check it; PutOn doesn't, and relies on SetupSaddle having done so.
    return Object().Get<AnimalBehavior>();
}

// PetManager compares this with the id in a message to see whether a tamer's vehicle is the pet
// that leaves. Without an animal it is empty.
std::string VehiclePet::EntityId() const {
    const AnimalBehavior* animal = Animal();
    return animal ? animal->EntityId : std::string();
}

std::string VehiclePet::Name() const {
    const AnimalBehavior* animal = Animal();
    return animal ? animal->GetName() : std::string();
}

// Without an animal it counts as dead, so its menu offers only the resurrection.
bool VehiclePet::IsAlive() const {
    const AnimalBehavior* animal = Animal();
    return animal && animal->IsAlive();
}

bool VehiclePet::IgnoreWaterFlow() const {
    const AnimalBehavior* animal = Animal();
    return animal && animal->Size() != CharacterBehavior::SizeLevel::Small;
}

// What its kind is called in the list of riders' motions.
std::string VehiclePet::PrefabName() const {
    const AnimalBehavior* animal = Animal();
    const std::string path = animal ? Yaml::AnimalYaml::GetModelPath(animal->EntityTypeId) : std::string();
    // Keeps what follows the last slash: "a/b/Wolf" gives "Wolf". Without a slash, rfind gives
    // npos, and adding 1 wraps to 0, so the whole path is kept.
    return path.substr(path.rfind('/') + 1);
}

// Null ends the looking and the automatic change of targets with it. A model without such a head
// is left alone.
void VehiclePet::LookAt(SceneObject* target) {
    auto* head = Object().Get<BoneLookAtTarget>();
    if (!head)
        return;
    head->SetLookTarget(target, target != nullptr);
    head->AutoChangeTarget = target != nullptr;
}

VehiclePet* VehiclePet::GetNearestVehicle(const Vec3& position) {
    const PlayerBehavior* player = PlayerBehavior::LocalPlayer;
    if (!player)
        return nullptr;
    constexpr float Distance = 2000;
    InteractionSystem::Objects objects;
    // The search goes around the player, but the choice below goes by the distance to the given
    // position. A pet near that position but more than 2000 from the player isn't found.
    InteractionSystem::GetNearObjects(
        player->CurrentPosition(), Utils::LayerHelper::DefaultMask, Distance,
        [](engine::SceneObject& object) {
            const auto* pet = object.Tag == "Enemy" ? object.Get<VehiclePet>() : nullptr;
            return pet && pet->IsAlive() ? &object : nullptr;
        },
        objects);
    const auto nearest = std::ranges::min_element(objects, {}, [&](const engine::SceneObject* object) {
        return glm::distance(object->Place().Position(), position);
    });
    return nearest == objects.end() ? nullptr : (*nearest)->Get<VehiclePet>();
}

void VehiclePet::SetDriver(::Driver* driver) {
    VehicleBase::SetDriver(driver);
    // Without a driver the look stays as it was; AttachDriver is what ends it.
    if (driver)
        LookAt(&driver->Object());
}

SceneObject* VehiclePet::PutOn(const std::string& model, std::string_view what) {
    // An empty name isn't loaded at all, but ends in the same error as a failed load.
    const auto document = model.empty() ? nullptr : engine::Assets::Load<engine::Document>(model);
    if (!document) {
        engine::Log::Error(engine::Concat("No ", what, " prefab! ", Object().Name));
        return nullptr;
    }
    SceneObject& object = document->Build();
    Animal()->BoneMergeable().AttachBoneMerge(object);
    return &object;
}

// True means failure: no animal or no saddle. A missing helmet is only logged, as one can ride
// without it.
bool VehiclePet::SetupSaddle(bool setupSaddle, bool setupHelmet, bool hasRope) {
    if (!Animal()) {
        engine::Log::Error(engine::Concat("No CharacterBehavior! ", Object().Name));
        return true;
    }
    // What is already on is kept, so calling this for each ride builds nothing twice.
    if (setupSaddle && !_saddle)
        _saddle = PutOn(_saddlePrefab, "saddle");
    if (setupSaddle && !_saddle)
        return true;
    if (setupHelmet && !_helmet) {
        _helmet = PutOn(_helmetPrefab, "helmet");
        // Reins are set up only together with a new helmet. One that was put on without ropes
        // doesn't get them in a later call.
        if (auto* reins = hasRope && _helmet ? _helmet->Get<RopeSetter>() : nullptr)
            reins->InitRopes();
    }
    return false;
}

void VehiclePet::AttachDriver(::Driver& driver, SceneObject* saddle) {
    if (auto* pet = Object().Get<PetAI>())
        pet->BeginRide();
    // Has to come before the base class, which needs the saddle to seat the driver when the caller
    // brings none. Ropes are asked for only when the local player rides.
    SetupSaddle(true, true, driver.IsLocalPlayer());
    VehicleBase::AttachDriver(driver, saddle ? saddle : _saddle.Get());
    // Other players' riders don't touch the motion updater, which belongs to the local player.
    if (LocalMotionUpdater* motions = driver.IsLocalPlayer() ? PlayerController::MotionUpdater() : nullptr)
        motions->UpdateRideMotionSet(PrefabName());
    LookAt(nullptr);
}

void VehiclePet::DetachDriver(::Driver& driver) {
    VehicleBase::DetachDriver(driver);
    LookAt(&driver.Object());
    // Told last, when the base class has already let the driver go.
    if (auto* pet = Object().Get<PetAI>())
        pet->EndRide();
}

void VehiclePet::UpdateMovingMotion(bool isMoving) {
    // PetManager::UpdatePet keeps the rate above 0.
    if (AnimalBehavior* animal = Animal())
        animal->CrossFade(isMoving ? _runMotion : _standMotion, -1, true, 0, PlaybackRate);
}

float VehiclePet::GetVehicleMotionLength() const {
    AnimalBehavior* animal = Animal();
    const engine::ClipState* motion = animal ? animal->GetCurAnimState() : nullptr;
    // 0 means that no motion is playing, so callers shouldn't divide by it unchecked.
    return motion ? motion->Length() : 0;
}

void VehiclePet::AddInteractionMenus(InteractionMenuList& menuList) {
    const auto add = [&](Interaction verb) { menuList.Add(InteractionMenuData(verb)); };
    if (IsAlive()) {
        // Only mounting depends on IsRidable; the other entries are there for every living pet, in
        // this order.
        if (IsRidable)
            add(IsRidingMe() ? Interaction::Dismount : Interaction::Mount);
        for (const Interaction verb : {Interaction::OpenPetInven, Interaction::Feeding, Interaction::ReturnPet,
                                       Interaction::RenamePet, Interaction::OpenPetMenu})
            add(verb);
    } else {
        add(Interaction::ResurrectPet);
    }
    menuList.Name = Name();
}

void VehiclePet::ContextActionFinder(std::vector<InteractionMenuData>& actions) {
    actions.emplace_back(IsRidingMe() ? Interaction::Dismount : Interaction::Mount);
}
