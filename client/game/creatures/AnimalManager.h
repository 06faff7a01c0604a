#pragma once

#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "core/KSingleton.h"
#include "engine/events/Signal.h"

namespace engine {
class Document;
}
namespace Messages {
struct AppearAnimal;
struct DisappearEntity;
struct Move;
}
class AnimalBehavior;

// The wild animals, and the villagers, in view of the player. Their models are loaded first: until then only the id is
// known here, and whoever leaves meanwhile is not shown at all.
class AnimalManager : public KSingleton<AnimalManager> {
public:
    engine::Signal<AnimalBehavior&> AnimalAppeared;
    engine::Signal<AnimalBehavior&> AnimalDisappeared;

    AnimalBehavior* GetAnimal(std::string_view id) const;  // null for who is not in view
    std::vector<AnimalBehavior*> GetAnimals() const;
    void ForceAddAnimal(const std::string& id, AnimalBehavior& body);  // one that no server knows

    // False for messages about somebody else.
    bool HandleMoveMsg(const Messages::Move& message);
    bool HandleDisappearMsg(const Messages::DisappearEntity& message);

    void OnFirstFrame() override;

    REFLECTED_COMPONENT(AnimalManager)

private:
    void OnAppearAnimal(const Messages::AppearAnimal& message);
    void OnModelLoaded(const Messages::AppearAnimal& message, int request, const engine::Document* model);
    void Listen(AnimalBehavior& body);
    void OnAnimalDestroyed(AnimalBehavior& body);
    void OnPreReconnect();

    struct Known {
        engine::Ref<AnimalBehavior> Body;  // null while its model loads
        int Request = 0;                   // of that model: an older one comes too late
    };

    std::map<std::string, Known, std::less<>> _animals;
    int _requests = 0;
};
