#pragma once

#include <functional>
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "core/KSingleton.h"
#include "core/Point2.h"
#include "engine/events/Signal.h"
#include "messages/entities/Pet.h"

namespace engine {
class Document;
}
namespace Messages {
struct RecommendedRecipes;
}
class AnimalBehavior;
class InteractionObject;
class PetAI;
class PlayerBehavior;
class VehicleBase;

// The tamed animals in view, the own player's among them, and all that he can ask for his own. Their models are loaded
// first; a pet whose tamer is out of view waits for him.
class PetManager : public KSingleton<PetManager> {
public:
    using Callback = std::function<void()>;
    using Pets = std::vector<Messages::Pet>;

    engine::Signal<> AirBalloonUnmounted;  // the player has got off his balloon, and the server knows
    engine::Signal<AnimalBehavior&> PetAppeared;

    PetAI* GetPet(std::string_view id) const;                                  // null for who is not in view
    static VehicleBase* GetLocalVehicleBase(const InteractionObject& target);  // the target, or else the player's own

    // False for messages about somebody else.
    bool HandleMoveMsg(const Messages::Move& message);
    bool HandleDisappearMsg(const Messages::DisappearPet& message);

    // A new pet in the scene; null when its model can't be one. Those in cages are kept by their cage.
    static AnimalBehavior* InitAnimalObject(const engine::Document* model, const engine::Vec3& spawnPosition,
                                            const Messages::Pet& pet, bool inCage, const engine::Vec3& minArea,
                                            const engine::Vec3& maxArea);
    static void UpdatePet(const Messages::Pet& pet, AnimalBehavior& animal);

    // Requests. Who rides gets off first, where the pet could not go otherwise. The callbacks hear only of success.
    static void GetPetList(std::function<void(const Pets*)> onResult);  // null when there is no answer
    static void SpawnMyPet(const std::string& id, Callback onSuccess);
    static void ReturnMyPet(const std::string& id, Callback onSuccess);
    static void ReleasePet(const std::string& id, Callback onSuccess);
    static void RenamePet(const std::string& id, const std::string& name, Callback onSuccess);
    static void ResurrectPet(const std::string& id, Callback onSuccess);
    static void FeedPet(const std::string& target, const std::vector<std::string>& items);
    static void PutInCage(const std::string& cageId, const Point2& tile, const std::string& petId);
    static void TakeOutCage(const std::string& cageId, const Point2& tile, const std::string& petId);

    static void UnmountAirbaloon(Callback onLanded = {});  // it lands first
    static void UnmountVehicle();                          // the player leaves his catapult

    void OnFirstFrame() override;
    void OnFrame() override;

    REFLECTED_COMPONENT(PetManager)

private:
    struct Known {
        engine::Ref<PetAI> Pet;  // null while its model loads
        int Request = 0;         // of that model: an older one comes too late
    };

    void OnAppearPet(const Messages::AppearPet& message);
    void AddNewPet(const Messages::Pet& pet);
    void OnModelLoaded(const Messages::Pet& pet, int request, const engine::Document* model);
    void ProcessPetMsg(const Messages::Pet& pet);
    static bool TrySetTamerPlayer(PetAI& pet, const Messages::Pet& message);
    void OnPreReconnect();
    void OnReady() { GetPetList({}); }
    static void OnRecommendedRecipes(const Messages::RecommendedRecipes& message);

    std::map<std::string, Known, std::less<>> _pets;
    std::vector<Messages::Pet> _petsWaitingMaster;
    int _requests = 0;
};
