/*
 * Builds the sign-in dialog from its layout and passes on as signals what the player does. Open
 * replaces a dialog that is still there. Whoever opened it does the signing in and calls
 * ShowProblem when that fails, so the dialog stays until CloseCurrent takes it away.
 */
#include "accountkit/desktop/SignInDialog.h"

#include "engine/documents/Document.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/objects/World.h"
#include "engine/ui/Label.h"
#include "engine/ui/TextInput.h"
#include "engine/ui/UiRoot.h"
#include "text/T.h"
#include "ui/TemplateLinker.h"
#include "ui/UIBase.h"
#include "uikit/SelectableButton.h"

using L10N::T;

REFLECT_COMPONENT(SignInDialog, engine::Component, FIELDS(_name, _password, _problem, _signIn, _guest, _guests, _close),
                  CALLS())

SignInDialog* SignInDialog::Open() {
    CloseCurrent();
    auto* root = engine::World::Current().Find<engine::ui::UiRoot>();
    const auto layout = root ? engine::Document::Load("layouts/SignInDialog") : nullptr;
    return layout ? TemplateLinker::AddChild(*layout, root->Object()).Get<SignInDialog>() : nullptr;
}

void SignInDialog::CloseCurrent() {
    if (auto* open = engine::World::Current().Find<SignInDialog>()) {
        // Switched off first, so that it is gone for the player however soon Destroy does its
        // work.
        open->Object().SetActive(false);
        engine::Destroy(open->Object());
    }
}

void SignInDialog::OnCreate() {
    _name->SetPlaceholder(T::_("이름"));
    _password->SetPlaceholder(T::_("비밀번호"));
    _signIn->Clicked.Add(*this, &SignInDialog::TrySignIn);
    _password->Submitted.Add(*this, &SignInDialog::TrySignIn);
    _guest->Clicked.Add(*this, [this] { GuestChosen(); });
    const auto close = [this] {
        CloseCurrent();
        Closed();
    };
    _close->Clicked.Add(*this, close);
    UIBase::OnPreCloseUI.Add(*this, [close](bool& isHandled) {
        // The first listener to find the request unhandled takes it; a request that was handled
        // before leaves the dialog open.
        if (!std::exchange(isHandled, true))
            close();
    });
}

void SignInDialog::TrySignIn() {
    if (_name->Value().empty() || _password->Value().empty())
        return _problem->SetText(T::_("이름과 비밀번호를 적어 주세요."));
    // Cleared before the signal, because a listener may set the next problem during it.
    _problem->SetText({});
    SignedIn(_name->Value(), _password->Value());
}

void SignInDialog::ShowProblem(bool isNetwork) {
    _problem->SetText(isNetwork ? T::_("서버에 연결할 수 없습니다. 잠시 후 다시 시도해 주세요.")
                                : T::_("이름이나 비밀번호가 맞지 않습니다."));
}

void SignInDialog::OfferGuests(bool isOn) {
    _guests->SetActive(isOn);
}
