/*
 * Hides its object unless developer mode is on at creation, and lets a click on its Selectable, if
 * it has one, load _scene.
 */
#include "developer/SceneButton.h"

#include "core/DeveloperMode.h"
#include "engine/documents/Scenes.h"
#include "engine/objects/ReflectComponent.h"
#include "uikit/Selectable.h"

REFLECT_COMPONENT(SceneButton, engine::Component, FIELDS(_scene), CALLS())

void SceneButton::OnCreate() {
    Object().SetActive(DeveloperMode::IsOn);
    if (auto* button = Object().Get<Selectable>())
        button->Clicked.Add(*this, [this] { engine::LoadScene(_scene); });
}
