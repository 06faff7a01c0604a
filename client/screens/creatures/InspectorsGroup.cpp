/*
 * Keeps a status icon above the heads of animals and of the local player's pets. Animals that are
 * already there get a sign on the first frame, later ones through the signals of the two managers.
 * OnLateFrame then chooses each sign's icon, moves it to the head and removes signs without an
 * animal. Before a reconnect the whole list is cleared.
 */
#include "creatures/InspectorsGroup.h"

#include "combat/ObjectIdentifier.h"
#include "core/Session.h"
#include "creatures/AnimalBehavior.h"
#include "creatures/AnimalManager.h"
#include "creatures/people/PersonBehavior.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/ui/Sprite.h"
#include "pets/PetAI.h"
#include "pets/PetManager.h"
#include "render/MainCamera.h"

REFLECT_COMPONENT(AnimalInspector, engine::Component, FIELDS(_statusIcon), CALLS())
REFLECT_COMPONENT(InspectorsGroup, UIBase,
                  FIELDS(_animalStatusIconList, _hungryStatusIconList, _inspectorPrefab, _iconOffsetX, _iconOffsetY),
                  CALLS())

void AnimalInspector::Initialize(AnimalBehavior& animal) {
    Animal = &animal;
    Pet = animal.Object().Get<PetAI>();
    // People are animals too as far as this list goes, but their icon stays hidden whatever their
    // status.
    _hideStatusIcon = dynamic_cast<PersonBehavior*>(&animal);
    SetStatusIcon(nullptr);
}

void AnimalInspector::SetStatusIcon(const SpriteData* sprite) {
    const bool isShown = !_hideStatusIcon && sprite && sprite->atlas && !sprite->sprite.empty();
    _statusIcon->Object().SetActive(isShown);
    if (isShown)
        sprite->Set(_statusIcon);
}

void InspectorsGroup::OnFirstFrame() {
    UIBase::OnFirstFrame();
    _inspectorList.SetBase(_inspectorPrefab);
    _inspectorList.Init({}, &Object());
    if (AnimalManager::Exist()) {
        for (AnimalBehavior* animal : AnimalManager::Instance()->GetAnimals())
            Add(*animal);
        AnimalManager::Instance()->AnimalAppeared.Add(*this, &InspectorsGroup::Add);
    }
    if (PetManager::Exist())
        PetManager::Instance()->PetAppeared.Add(*this, [this](AnimalBehavior& pet) {
            // Pets of other players get no sign here, nor does one that is in its cage when it
            // appears.
            if (ObjectIdentifier::IsLocalPlayersPet(&pet.Object()) && !pet.Object().Get<PetAI>()->InCage)
                Add(pet);
        });
    Session::PreReconnect.Add(*this, [this] { _inspectorList.Clear(); });
}

void InspectorsGroup::Add(AnimalBehavior& animal) {
    if (AnimalInspector* sign = _inspectorList.Add())
        sign->Initialize(animal);
}

// After all have moved.
void InspectorsGroup::OnLateFrame() {
    const auto find = [](const std::vector<SpriteData>& icons, auto state) {
        // The number of the state is the position in the icon list, so the order of the icons must
        // match the enum. A state beyond the end gives null, which hides the icon.
        const auto index = static_cast<std::size_t>(state);
        return index < icons.size() ? &icons[index] : nullptr;
    };
    const float zoom = MainCamera::Exist() ? MainCamera::Instance()->Zoom() : 1;
    // Backwards, so that removing a sign doesn't shift those still to be visited.
    for (int i = _inspectorList.Count() - 1; i >= 0; --i) {
        AnimalInspector& sign = *_inspectorList[i];
        AnimalBehavior* animal = sign.Animal;
        if (!animal) {
            _inspectorList.Remove(i);
            continue;
        }
        sign.SetStatusIcon(sign.Pet ? find(_hungryStatusIconList, sign.Pet->Hungry)
                                    : find(_animalStatusIconList, animal->Status));
        // Without a head, the sign stays where it was. The offset scales with the zoom: 10 and 40
        // become 5 and 20 at a zoom of 0.5.
        if (const engine::SceneObject* head = animal->GetHeadTransform())
            sign.Place().SetLocalPosition(
                MainCamera::WorldToUIPos(head->Place().Position()) +
                engine::Vec3(static_cast<float>(_iconOffsetX), static_cast<float>(_iconOffsetY), 0) * zoom);
    }
}
