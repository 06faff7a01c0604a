/*
 * Keeps the animals in a cage building in step with the pets in its artifact state. A state update
 * goes to SetAnimals, which destroys the animals whose pets have left and passes the listed pets
 * to MakeAnimal, which requests the model and builds the animal when it arrives. The map keyed by
 * entity id joins the two: an entry is made before the request, and the callback fills it in.
 */
#include "pets/cages/Cage.h"

#include <algorithm>

#include "assets/AssetBundleManager.h"
#include "buildings/ArtifactManager.h"
#include "creatures/AnimalBehavior.h"
#include "engine/documents/Document.h"
#include "engine/objects/World.h"
#include "gamedata/Animals.h"
#include "pets/PetAI.h"
#include "pets/PetManager.h"
#include "pets/VehiclePet.h"
#include "world/TerrainA6.h"

using engine::Vec3;

namespace {
// Added to one corner and taken from the other, so a cage needs more than 400 units a side to
// leave any ground.
constexpr Vec3 Margin(200, 0, 200);

const ArtifactManager::Kind<Cage> cages("Cage");
}

Vec3 Cage::MinArea() const {
    return TerrainA6::TilePositionToClientPosition(WorldTile(), false) + Margin;
}

Vec3 Cage::MaxArea() const {
    return TerrainA6::TilePositionToClientPosition(WorldTile() + Size(), false) - Margin;
}

bool Cage::OnUpdateState(double) {
    const auto& cage = Artifact().ArtifactState.Cage;
    SetAnimals(cage ? cage->Pets.Data : Pets());
    return false;
}

void Cage::OnRemoved() {
    SetAnimals({});
}

void Cage::SetAnimals(const Pets& pets) {
    std::erase_if(_animals, [&](const auto& known) {
        if (std::ranges::count(pets, known.first, &Messages::Pet::EntityId))
            return false;
        if (known.second)
            engine::Destroy(known.second->Object());
        return true;
    });
    for (const Messages::Pet& pet : pets)
        MakeAnimal(pet);
}

void Cage::MakeAnimal(const Messages::Pet& pet) {
    // A known pet, loading or shown, is not requested again.
    if (!_animals.try_emplace(pet.EntityId).second)
        return;
    AssetBundleManager::RequestAsset<engine::Document>(
        *this, Yaml::AnimalYaml::GetTemplatePath(pet.AnimalEntityType),
        [this, pet](const std::shared_ptr<engine::Document>& model) {
            // The pet may have left meanwhile, or left and come back, so that an earlier request
            // has already filled its entry.
            const auto known = _animals.find(pet.EntityId);
            if (known == _animals.end() || known->second)
                return;
            // The same pet always begins at the same place.
            const std::size_t hash = std::hash<std::string>()(pet.EntityId);
            // A hash ending in 57 gives 7 steps of x and 5.7 of z: 70% and 57% across.
            const Vec3 step = (MaxArea() - MinArea()) * 0.1f;
            const Vec3 place = MinArea() + Vec3(static_cast<float>(hash % 10) * step.x, 0,
                                                static_cast<float>(hash % 100) * 0.1f * step.z);
            AnimalBehavior* animal =
                PetManager::InitAnimalObject(model.get(), {place.x, 0, place.z}, pet, true, MinArea(), MaxArea());
            if (!animal)
                return;
            known->second = animal;
            animal->Object().Get<PetAI>()->SetMaster(&Artifact().Object(), false);
            animal->Object().Get<VehiclePet>()->SetupSaddle(false, true, false);
        });
}
