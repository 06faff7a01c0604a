/*
 * Fills a list row from one mail and handles its button. Set can be called again with another
 * mail, so it writes each label anew and guards the text that arrives through a callback. The
 * button opens, takes or discards the mail: IsToBeRead and Accepted decide which, both for its
 * caption and for the tap.
 */
#include "mail/MailNodeWidget.h"

#include "engine/objects/ReflectComponent.h"
#include "engine/text/Concat.h"
#include "engine/ui/Label.h"
#include "mail/GiftWidget.h"
#include "mail/Mail.h"
#include "mail/MailSystem.h"
#include "text/T.h"
#include "uikit/SelectableButton.h"

using L10N::T;

namespace UI {

REFLECT_COMPONENT(MailNodeWidget, engine::Component,
                  FIELDS(_titleLabel, _timeLabel, _attachedItemWidget, _emptyAttachedWidget, _attachedCountLabel,
                         (_actionButton, Required), _newLabel, _acceptedLabel),
                  CALLS())

void MailNodeWidget::OnCreate() {
    _actionButton->Clicked.Add(*this, &MailNodeWidget::OnClick_AcceptButton);
}

void MailNodeWidget::Set(const MailPtr& mail) {
    _mail = mail;
    std::string title;
    std::string text;
    mail->GetText(title, text);
    _titleLabel->SetText(title);
    _newLabel->SetActive(!mail->IsRead);
    mail->GetExpiresText().ShowIn(*_timeLabel);

    const std::size_t count = mail->Gifts.size();
    _attachedItemWidget->Set(count == 0 ? Gift() : mail->Gifts.front());
    _emptyAttachedWidget->SetActive(count == 0);
    _attachedItemWidget->SetAccepted(count > 0 && mail->Accepted);
    // One gift needs no number, as its picture is shown already; with three gifts the label reads
    // "+3", counting the pictured one.
    _attachedCountLabel->SetText(count > 1 ? engine::Concat('+', count) : "");

    _acceptedLabel->SetText("");
    // The answer may come after the row has gone or been given another mail, so both are checked
    // before the text is shown.
    mail->GetAcceptedText([self = engine::Ref<MailNodeWidget>(this), mail](const std::string& text) {
        if (self && self->_mail == mail)
            self->_acceptedLabel->SetText(text);
    });

    if (mail->Accepted) {
        _actionButton->SetStyle(PresetButton::Style::BorderSmall);
        _actionButton->SetText(T::_("버리기"));
    } else {
        _actionButton->SetStyle(PresetButton::Style::SolidSmall);
        _actionButton->SetText(IsToBeRead() ? T::_("읽기") : T::_("받기"));
    }
}

// Before it can be taken. Whose tribe it is about stands only inside.
bool MailNodeWidget::IsToBeRead() const {
    return !_mail->Accepted && (_mail->IsAboutTribe() || (_mail->Highlighted && !_mail->IsRead));
}

void MailNodeWidget::OnClick_AcceptButton() {
    if (_isWaiting)
        return;
    // Such a mail is only opened, with nothing sent and no wait begun. A highlighted mail can be
    // taken from here once read, but one about a tribe keeps opening until it is accepted.
    if (IsToBeRead())
        return OnClick();
    _isWaiting = true;
    MailSystem::Instance().AcceptOrDelete(_mail, [self = engine::Ref<MailNodeWidget>(this)](bool) {
        if (self)
            self->_isWaiting = false;
    });
}
}
