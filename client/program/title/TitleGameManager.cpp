/*
 * Loads the title's screens switched off on awake, so that AuthMenuGroup can be found and started
 * on the first frame.
 */
#include "title/TitleGameManager.h"

#include "engine/objects/ReflectComponent.h"
#include "title/AuthMenuGroup.h"

REFLECT_COMPONENT(TitleGameManager, engine::Component, FIELDS(_linker), CALLS())

void TitleGameManager::OnAwake() {
    if (_linker)
        _linker->Load([](engine::SceneObject& screen) { screen.SetActive(false); });
}

void TitleGameManager::OnFirstFrame() {
    if (auto* title = Find<AuthMenuGroup>())
        title->StartGame();
}
