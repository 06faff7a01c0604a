#pragma once

#include <string>

#include "engine/events/Signal.h"
#include "engine/objects/Component.h"

namespace engine::ui {
class Label;
class TextInput;
}

class SelectableButton;

// Asks the player with which account he wants to play: his own, or none.
class SignInDialog : public engine::Component {
public:
    static SignInDialog* Open();  // over whatever the scene shows; null when it has no interface
    static void CloseCurrent();

    engine::Signal<const std::string&, const std::string&> SignedIn;  // name and password
    engine::Signal<> GuestChosen;
    engine::Signal<> Closed;  // by the player

    void ShowProblem(bool isNetwork);
    void OfferGuests(bool isOn);  // who is one already looks for an account

    void OnCreate() override;

    REFLECTED_COMPONENT(SignInDialog)

private:
    void TrySignIn();

    engine::Ref<engine::ui::TextInput> _name;
    engine::Ref<engine::ui::TextInput> _password;
    engine::Ref<engine::ui::Label> _problem;
    engine::Ref<SelectableButton> _signIn;
    engine::Ref<SelectableButton> _guest;
    engine::Ref<engine::SceneObject> _guests;  // that button and what is said of it
    engine::Ref<SelectableButton> _close;
};
