/*
 * Fills the one box anew on each Show, text and button action alike, so a later message takes the
 * place of an earlier one.
 */
#include "title/TitleMessageBox.h"

#include "engine/objects/ReflectComponent.h"
#include "engine/ui/Label.h"
#include "text/ManualTranslator.h"
#include "uikit/SelectableButton.h"

REFLECT_COMPONENT(TitleMessageBox, engine::Component, FIELDS(_title, _message, _okButton), CALLS())

void TitleMessageBox::Show(std::string_view title, std::string_view message, std::function<void()> onClick) {
    Object().SetActive(true);
    _title->SetText(title);
    _message->SetText(message);
    _okButton->SetText(L10N::ManualTranslator::Confirm());
    _okButton->Clicked.Set([this, onClick = std::move(onClick)] {
        // A given callback has to call Close itself if the box is to go.
        if (onClick)
            onClick();
        else
            Close();
    });
}

void TitleMessageBox::Close() {
    Object().SetActive(false);
}
