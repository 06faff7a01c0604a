// What players do with their pets by touching them.
#include "creatures/AnimalBehavior.h"
#include "engine/log/Log.h"
#include "interaction/InteractionObject.h"
#include "interaction/InteractionSystem.h"
#include "items/InventoryGroup.h"
#include "messages/entities/Riding.h"
#include "net/Connections.h"
#include "pets/PetGroup.h"
#include "pets/PetManager.h"
#include "player/PlayerBehavior.h"
#include "player/riding/Driver.h"
#include "player/riding/VehicleBase.h"
#include "text/T.h"
#include "ui/UIManager.h"
#include "uikit/PopupGroup.h"
#include "uikit/popups/TextInputPopup.h"

using L10N::T;
using Interaction = InteractionData::Interaction;

namespace {
// Null when the target has no local vehicle or when that vehicle is no animal, such as a balloon;
// the handlers below rely on this to tell them apart.
AnimalBehavior* PetOf(const InteractionObject& target) {
    const VehicleBase* vehicle = PetManager::GetLocalVehicleBase(target);
    return vehicle ? vehicle->Object().Get<AnimalBehavior>() : nullptr;
}

void Mount(const InteractionObject& target) {
    const AnimalBehavior* pet = PetOf(target);
    if (!pet)
        return engine::Log::Error("Airballoon must use with Interaction.MountAirBalloon");
    // Refused here with a message, before anything is sent.
    if (!pet->IsAlive())
        return UIManager::SystemMsg(T::_("죽어있는 대상에게 탑승할 수 없습니다."), 3);
    // The server may answer that the pet is hungry; then the player is told so and the feeding
    // popup opens for it. The id is copied because the animal may be gone when the answer comes.
    Connections::Frontend()
        .Send(Messages::Mount{})
        .On<Messages::PetIsHungry>([id = pet->EntityId](const Messages::PetIsHungry&) {
            UIManager::SystemMsg(T::_("음식을 먹여야 탑승할 수 있습니다."), 3);
            InventoryGroup::OpenPetFeedingPopup(id);
        });
}

void Dismount(const InteractionObject& target) {
    if (!PetOf(target))
        return engine::Log::Error("Airballoon must use with Interaction.DismountAirBalloon");
    Connections::Frontend().Send(Messages::Unmount{}, true);
}

void Rename(const AnimalBehavior& pet) {
    PopupGroup* popups = UIManager::Popup();
    // The popup outlives this call, so its callback keeps the id and not the reference to the pet.
    // The present name is handed over along with the prompt.
    if (auto* input = popups ? popups->Tooltip<TextInputPopup>() : nullptr)
        input->Show([id = pet.EntityId](const std::string& name) { PetManager::RenamePet(id, name, {}); },
                    std::string(T::_("새로운 이름을 적어주세요")), pet.GetName());
}

void OpenMenu(const AnimalBehavior& pet) {
    // Does nothing when the pet window cannot be found; otherwise the window opens with this pet
    // chosen.
    if (auto* window = UIManager::FindScript<PetGroup>())
        window->Open(pet.EntityId);
}

// Constructing this object hands over the lambda that registers the handlers, so no other function
// here has to call it.
const InteractionSystem::Verbs petVerbs([](InteractionSystem& interactions) {
    // Wraps a handler so that it runs only for targets that are pets, and silently skips others.
    // It takes a plain function pointer, so lambdas passed to it must capture nothing. The pointer
    // is copied into the stored handler, which lives on after this helper.
    const auto forPet = [&](Interaction verb, void (*handler)(const AnimalBehavior&)) {
        interactions.AddInteractionHandler(verb, [handler](const InteractionObject& target) {
            if (const AnimalBehavior* pet = PetOf(target))
                handler(*pet);
        });
    };
    // Registered without the wrapper, because these two log an error when the target is not a pet.
    interactions.AddInteractionHandler(Interaction::Mount, Mount);
    interactions.AddInteractionHandler(Interaction::Dismount, Dismount);
    forPet(Interaction::ReturnPet, [](const AnimalBehavior& pet) { PetManager::ReturnMyPet(pet.EntityId, {}); });
    forPet(Interaction::RenamePet, Rename);
    forPet(Interaction::ResurrectPet, [](const AnimalBehavior& pet) { PetManager::ResurrectPet(pet.EntityId, {}); });
    forPet(Interaction::OpenPetMenu, OpenMenu);

    // Looks up the player and his vehicle at each call, as both can change or be missing. When he
    // is riding, the vehicle itself adds the actions that it offers.
    interactions.RegisterContextActionFinder([](InteractionSystem::Actions& actions) {
        const PlayerBehavior* player = PlayerBehavior::LocalPlayer;
        VehicleBase* vehicle = player && player->Driver() ? player->Driver()->Vehicle() : nullptr;
        if (vehicle)
            vehicle->ContextActionFinder(actions);
    });
});
}
