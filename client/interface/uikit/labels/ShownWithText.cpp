/*
 * Looks at the text of the parent's label late in each frame and shows or hides the picture to
 * match, so whoever sets the text needn't know about it.
 */
#include "uikit/labels/ShownWithText.h"

#include "engine/objects/ReflectComponent.h"
#include "engine/objects/SceneObject.h"
#include "engine/ui/Label.h"

REFLECT_COMPONENT(ShownWithText, engine::Component, FIELDS(), CALLS())

void ShownWithText::OnCreate() {
    _picture = Object().Get<engine::ui::Widget>();
    if (const engine::SceneObject* above = Object().Parent())
        _label = above->Get<engine::ui::Label>();
}

void ShownWithText::OnLateFrame() {
    if (_picture && _label)
        _picture->SetVisible(!_label->Text().empty());
}
