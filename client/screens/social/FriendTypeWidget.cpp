/*
 * Fills an entry with a title, a description and the action of its button; the callback belongs to
 * the button, not to the entry.
 */
#include "social/FriendTypeWidget.h"

#include "engine/objects/ReflectComponent.h"
#include "engine/ui/Label.h"
#include "uikit/SelectableButton.h"

namespace UI {

REFLECT_COMPONENT(FriendTypeWidget, SelectableWidget, FIELDS(_titleLabel, _descriptionLabel, _button), CALLS())

void FriendTypeWidget::Set(std::string_view title, std::string_view description, std::function<void()> clicked) {
    _titleLabel->SetText(title);
    _descriptionLabel->SetText(description);
    _button->Clicked.Set(std::move(clicked));
}
}
