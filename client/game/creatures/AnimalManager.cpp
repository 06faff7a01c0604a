/*
 * Keeps the animals in view by entity id, until their bodies are destroyed. An appearance reserves
 * the id with a null body and asks for the model; once that arrives, the body is built, placed,
 * given its identity and gauges, and announced. A departure fades the body out, or merely drops
 * the id while the model is loading. The entry of a faded body goes when its Destroyed signal
 * comes.
 */
#include "creatures/AnimalManager.h"

#include "assets/AssetBundleManager.h"
#include "core/Session.h"
#include "creatures/AnimalBehavior.h"
#include "engine/documents/Document.h"
#include "engine/log/Log.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/objects/World.h"
#include "engine/text/Concat.h"
#include "gamedata/Animals.h"
#include "interaction/GatheringSystem.h"
#include "messages/entities/AppearAnimal.h"
#include "messages/entities/DisappearEntity.h"
#include "net/Connections.h"
#include "player/PathMovable.h"
#include "world/TerrainA6.h"

REFLECT_COMPONENT(AnimalManager, engine::Component, FIELDS(), CALLS())

void AnimalManager::OnFirstFrame() {
    Session::PreReconnect.Add(*this, &AnimalManager::OnPreReconnect);
    GatheringSystem::Instance().CollectiblePermissionChanged.Add(*this, [this](const std::string& id, bool isAllowed) {
        if (AnimalBehavior* body = GetAnimal(id))
            body->IsLootable = isAllowed;
    });
    Connections::Frontend().On<Messages::AppearAnimal>(*this, &AnimalManager::OnAppearAnimal);
}

AnimalBehavior* AnimalManager::GetAnimal(std::string_view id) const {
    const auto found = _animals.find(id);
    return found == _animals.end() ? nullptr : found->second.Body.Get();
}

std::vector<AnimalBehavior*> AnimalManager::GetAnimals() const {
    std::vector<AnimalBehavior*> animals;
    for (const auto& [id, known] : _animals)
        if (known.Body)
            animals.push_back(known.Body);
    return animals;
}

void AnimalManager::OnAppearAnimal(const Messages::AppearAnimal& message) {
    Known& known = _animals[message.EntityId];
    if (AnimalBehavior* body = known.Body) {
        // The body may be fading out just now; this calls it back instead of loading a second one.
        body->Appear();
        GatheringSystem::Instance().UpdateCollectibleDisplay(message.EntityId, message.Display.CollectibleDisplay);
        return;
    }
    // Only the newest request for an id is accepted. If an animal leaves during request 7 and
    // returns as request 8, the model of 7 no longer matches the entry.
    known.Request = ++_requests;
    AssetBundleManager::RequestAsset<engine::Document>(
        *this, Yaml::AnimalYaml::GetTemplatePath(message.EntityType),
        [this, message, request = _requests](const std::shared_ptr<engine::Document>& model) {
            OnModelLoaded(message, request, model.get());
        });
}

void AnimalManager::OnModelLoaded(const Messages::AppearAnimal& message, int request, const engine::Document* model) {
    const auto place = _animals.find(message.EntityId);
    if (place == _animals.end() || place->second.Body || place->second.Request != request)
        return;
    engine::SceneObject* object = model ? &model->Build() : nullptr;
    auto* body = object ? object->Get<AnimalBehavior>() : nullptr;
    if (!body) {
        engine::Log::Error(engine::Concat("No animal in ", Yaml::AnimalYaml::GetTemplatePath(message.EntityType)));
        // The object has been built by now, so it must be destroyed here, or it would stay without
        // an owner.
        if (object)
            engine::Destroy(*object);
        _animals.erase(place);
        return;
    }
    if (const auto location = PathMovable::GetLocation(message.Move, Connections::Frontend().GetBufferedServerTime())) {
        body->SetCurrentPosition(TerrainA6::WorldPositionToClientPosition(location->Position.ToVector3()));
        body->TurnToYaw(location->Yaw, true);
        body->Floor = location->Floor;
    }
    body->EntityId = message.EntityId;
    body->EntityTypeId = message.EntityType;
    body->Level = message.Level;
    // A scale of 0 or less leaves the model's own scale alone.
    if (message.Display.BaseScale > 0)
        body->Place().SetLocalScale(engine::Vec3(message.Display.BaseScale));
    // The entry is filled before AnimalAppeared is raised, so that its listeners can find the body
    // through GetAnimal.
    place->second.Body = body;
    Listen(*body);
    body->HandleMoveMsg(message.Move);
    body->SetSurvivalGauge(message.Survival.Life, message.Survival.Gauges);
    AnimalAppeared(*body);
    GatheringSystem::Instance().UpdateCollectibleDisplay(message.EntityId, message.Display.CollectibleDisplay);
}

void AnimalManager::ForceAddAnimal(const std::string& id, AnimalBehavior& body) {
    // An entry that exists, even one still loading, is left untouched. The body's EntityId has to
    // equal this id when it is destroyed, since OnAnimalDestroyed searches by it.
    if (_animals.emplace(id, Known{&body}).second)
        Listen(body);
    else
        engine::Log::Error(engine::Concat("There is an animal already with the id ", id));
}

void AnimalManager::Listen(AnimalBehavior& body) {
    body.Destroyed.Add(*this, &AnimalManager::OnAnimalDestroyed);
}

void AnimalManager::OnAnimalDestroyed(AnimalBehavior& body) {
    AnimalDisappeared(body);
    // Somebody else may have come under its id by now.
    if (const auto found = _animals.find(body.EntityId); found != _animals.end() && found->second.Body.Get() == &body)
        _animals.erase(found);
}

bool AnimalManager::HandleMoveMsg(const Messages::Move& message) {
    AnimalBehavior* body = GetAnimal(message.EntityId);
    if (body)
        body->HandleMoveMsg(message);
    return body;
}

bool AnimalManager::HandleDisappearMsg(const Messages::DisappearEntity& message) {
    const auto found = _animals.find(message.EntityId);
    if (found == _animals.end())
        return false;
    // A fading body keeps its entry, so that a new appearance can still find it. Without a body,
    // erasing the entry is enough: OnModelLoaded then turns the model away.
    if (AnimalBehavior* body = found->second.Body)
        body->Disappear();
    else
        _animals.erase(found);
    return true;
}

// The server tells anew who is there.
void AnimalManager::OnPreReconnect() {
    StopAllRoutines();
    // GetAnimals gives a separate list, so entries may be erased by OnAnimalDestroyed without
    // upsetting this loop.
    for (const AnimalBehavior* body : GetAnimals())
        engine::Destroy(body->Object());
    // This also forgets the animals still loading. The request counter runs on, so a late model
    // cannot match a new entry.
    _animals.clear();
}
