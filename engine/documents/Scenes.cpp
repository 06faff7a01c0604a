/*
 * Swaps the shown scene in two stages. A request only stores a name and a SceneLoad; ReplaceIfDue
 * reads the document on its next call and swaps the objects once the load is activated. Until then
 * the document waits in _document, while a set _load marks an open request.
 */
#include "engine/documents/Scenes.h"

#include "engine/app/Time.h"
#include "engine/documents/Document.h"
#include "engine/objects/World.h"
#include "engine/text/Concat.h"

namespace engine {

namespace {
Scenes* current = nullptr;
}

Scenes::Scenes(World& world) : _world(world) {
    current = this;
}
Scenes::~Scenes() {
    current = nullptr;
}
Scenes& Scenes::Current() {
    return *current;
}

void Scenes::Load(std::string_view name) {
    LoadAsync(name)->Activate();
}

// A later request takes the place of one that still waits.
std::shared_ptr<SceneLoad> Scenes::LoadAsync(std::string_view name) {
    _next = name;
    _document = nullptr;
    _load = std::make_shared<SceneLoad>();
    return _load;
}

void Scenes::ReplaceIfDue() {
    if (!_load)
        return;
    const auto load = _load;
    if (!_document) {
        _document = Document::Load(Concat("scenes/", _next));
        if (!_document) {
            load->HasFailed = true;
            _load = nullptr;
            return;
        }
        load->Progress = 0.9f;
    }
    if (!load->IsActivated)
        return;
    // Cleared before the swap, because a handler of Loaded may ask for the next scene, and that
    // request has to survive.
    _load = nullptr;
    Replace(*std::exchange(_document, nullptr));
    load->Progress = 1;
}

void Scenes::Replace(const Document& document) {
    // Walks a copy, so that destroying roots cannot disturb the loop.
    for (SceneObject* root : std::vector(_world.Roots()))
        if (!World::IsKept(*root))
            _world.Destroy(*root);
    _world.FinishDestroyed();
    _name = _next;
    Time::SinceSceneLoad = 0;
    document.Build();
    Loaded(_name);
}
}
