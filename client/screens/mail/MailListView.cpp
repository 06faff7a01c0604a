/*
 * Shows one kind of mail in a scrolling list and lets the player take many of them at once.
 * SetMails fills the view that OnCreate sets up, whose nodes pass an opened mail on through
 * MailClicked. OnAcceptAll asks first, and AcceptAll then sends the fitting mails to MailSystem,
 * with _isWaiting holding back another round until the answer.
 */
#include "mail/MailListView.h"

#include <algorithm>
#include <functional>

#include "engine/objects/ReflectComponent.h"
#include "mail/Mail.h"
#include "mail/MailNodeWidget.h"
#include "mail/MailSystem.h"
#include "text/T.h"
#include "ui/UIManager.h"
#include "uikit/MessageBox.h"
#include "uikit/SelectableButton.h"

using L10N::T;

namespace UI {

REFLECT_COMPONENT(MailListView, engine::Component, FIELDS(_noData, _scrollView, (_acceptAllButton, Required)), CALLS())

namespace {
// What changes his tribe, he decides one by one.
bool CanComeWithOthers(const MailListView::MailPtr& mail) {
    return !mail->Accepted && !mail->IsAboutTribe();
}
}

void MailListView::OnCreate() {
    _acceptAllButton->Clicked.Add(*this, &MailListView::OnAcceptAll);
    _view = &_scrollView->Initialize<MailPtr, MailNodeWidget>(
        [](MailNodeWidget& node, const MailPtr& mail) { node.Set(mail); },
        [this](MailNodeWidget& node) { node.Opened.Add(*this, [this](const MailPtr& mail) { MailClicked(mail); }); });
}

void MailListView::SetMails(std::vector<MailPtr> mails, bool reset) {
    _noData->SetActive(mails.empty());
    // An empty list suppresses the button too, since none_of is true when there is nothing to
    // test.
    _acceptAllButton->SetSuppressed(std::ranges::none_of(mails, CanComeWithOthers));
    _view->SetList(std::move(mails));
    _scrollView->Reposition(reset, !reset);
}

void MailListView::Redraw() {
    if (_view)
        _view->Refresh();
}

void MailListView::OnAcceptAll() {
    if (_isWaiting || _view->Count() == 0)
        return;
    UIManager::MessageBox()->Show(T::_("정말 우편함의 모든 메일을 받으시겠습니까?"), [this](bool isSure) {
        if (isSure)
            AcceptAll();
    });
}

void MailListView::AcceptAll() {
    // The list is read and filtered only after the player has agreed, because SetMails may have
    // replaced it while the question was open. If nothing fits, _isWaiting stays false.
    std::vector<MailPtr> mails = _view->Items();
    std::erase_if(mails, std::not_fn(CanComeWithOthers));
    _isWaiting = !mails.empty();
    MailSystem::Instance().AcceptMails(mails, [self = engine::Ref<MailListView>(this)](bool) {
        if (self)
            self->_isWaiting = false;
    });
}
}
