/*
 * Declares the mail list component: its owner hands in mails with SetMails and listens to
 * MailClicked for the one to open.
 */
#pragma once

#include <memory>
#include <vector>

#include "engine/events/Signal.h"
#include "engine/objects/SceneObject.h"
#include "uikit/scroll/KInfiniteScrollView.h"

namespace MailData {
struct Mail;
}
class SelectableButton;

namespace UI {

class MailNodeWidget;

// The mails of one kind, and a button that takes what all of them brought.
class MailListView : public engine::Component {
public:
    using MailPtr = std::shared_ptr<MailData::Mail>;

    engine::Signal<const MailPtr&> MailClicked;

    void SetMails(std::vector<MailPtr> mails, bool reset);
    void Redraw();

    void OnCreate() override;
    // Hiding the list drops the wait, so a request without an answer cannot lock the button when
    // the list is shown again.
    void OnDisable() override { _isWaiting = false; }

    REFLECTED_COMPONENT(MailListView)

private:
    void OnAcceptAll();
    void AcceptAll();

    engine::Ref<engine::SceneObject> _noData;
    engine::Ref<KInfiniteScrollView> _scrollView;
    engine::Ref<SelectableButton> _acceptAllButton;
    // Null until OnCreate, which must run before SetMails; Redraw checks for it.
    KInfiniteScrollView::View<MailPtr, MailNodeWidget>* _view = nullptr;
    bool _isWaiting = false;  // for the server
};
}
