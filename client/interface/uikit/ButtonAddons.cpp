/*
 * Gives a button, either the one referred to or the one on the same object, a click handler and
 * the look of a toggle. Each Init leads to SetClicked, which replaces the handlers of the button.
 * For toggles the handler shows the button as selected, runs the action and then sets the look of
 * every group member. The text and texture kinds also fill in their content.
 */
#include "uikit/ButtonAddons.h"

#include "engine/app/Time.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/render/Material.h"
#include "engine/render/Texture.h"
#include "engine/ui/Label.h"
#include "engine/ui/TextureWidget.h"
#include "uikit/SelectableWidget.h"

REFLECT_COMPONENT(ButtonAddonBase, engine::Component, FIELDS(_button), CALLS())
REFLECT_COMPONENT(ButtonToToggleAddonBase, ButtonAddonBase, FIELDS(), CALLS())
REFLECT_COMPONENT(BlankButtonToToggleAddon, ButtonToToggleAddonBase, FIELDS(), CALLS())
REFLECT_COMPONENT(TextButtonToToggleAddon, ButtonToToggleAddonBase, FIELDS(Text), CALLS())
REFLECT_COMPONENT(TextureButtonToToggleAddon, ButtonToToggleAddonBase, FIELDS(_texture), CALLS())
REFLECT_COMPONENT(TriggerButtonAddon, ButtonToToggleAddonBase, FIELDS(), CALLS())

using State = Selectable::State;

SelectableWidget* ButtonAddonBase::Button() const {
    return _button ? _button.Get() : Object().Get<SelectableWidget>();
}

void ButtonAddonBase::Activate(State state) {
    if (SelectableWidget* button = Button())
        button->SetState(state);
}

void ButtonAddonBase::SetSelection(bool isSelected) {
    Activate(isSelected ? State::Select : State::Normal);
}

void ButtonAddonBase::SetClickSound(UISound::ClickType type) {
    if (SelectableWidget* button = Button())
        button->SetClickSound(type);
}

// Returns the button to its normal look and clears all handlers of Clicked, including those added
// by others. Calling Init again therefore replaces the action and does not add a second one.
void ButtonToToggleAddonBase::SetClicked(std::function<void()> handler) {
    Activate(State::Normal);
    if (SelectableWidget* button = Button()) {
        button->Clicked.Clear();
        button->Clicked.Add(*this, std::move(handler));
    }
}

void ButtonToToggleAddonBase::InitToggle(std::optional<Members> group, Finder find,
                                         std::shared_ptr<IButtonAction> action, bool deactiveViewOnSelection) {
    IsSelected = false;
    SetClicked([this, group = std::move(group), find, action = std::move(action), deactiveViewOnSelection] {
        // The exchange stores the current frame and yields that of the last click: a second click
        // in frame 120 finds 120 and is ignored, one in frame 121 finds 120 and goes through.
        if (std::exchange(_eventRaisedFrame, engine::Time::Frame) == engine::Time::Frame)
            return;
        Activate(State::Select);
        const engine::SceneObject* parent = Object().Parent();
        // A given group stays as it was at Init, while the search beside this button happens at
        // each click and so finds buttons added later. Without a parent the button is a group of
        // its own.
        const Members members = group ? *group : parent ? find(*parent) : Members{this};
        if (action)
            action->Clicked();
        // IsSelected is read after the action has run, so the action can influence the outcome: if
        // it is true and deactiveViewOnSelection is set, the clicked button returns to normal with
        // the others.
        for (ButtonToToggleAddonBase* member : members)
            if (member)
                member->SetSelection(member == this && !(IsSelected && deactiveViewOnSelection));
    });
}

void TextButtonToToggleAddon::Init(std::string_view title, const std::vector<ButtonToToggleAddonBase*>* group,
                                   std::shared_ptr<IButtonAction> clicked) {
    ButtonToToggleAddonBase::Init(group, std::move(clicked));
    if (Text)
        Text->SetText(title);
}

engine::ui::TextureWidget* TextureButtonToToggleAddon::GetTexture() const {
    return _texture;
}

void TextureButtonToToggleAddon::Init(std::shared_ptr<engine::Texture> texture, const Group* group,
                                      std::shared_ptr<IButtonAction> clicked) {
    ButtonToToggleAddonBase::Init(group, std::move(clicked));
    if (_texture)
        _texture->SetMainTexture(std::move(texture));
}

void TextureButtonToToggleAddon::Init(std::shared_ptr<engine::Material> material, const Group* group,
                                      std::shared_ptr<IButtonAction> clicked) {
    ButtonToToggleAddonBase::Init(group, std::move(clicked));
    if (!_texture)
        return;
    _texture->SetMainTexture(nullptr);
    _texture->SetMaterial(std::move(material));
}

void TriggerButtonAddon::Init(std::shared_ptr<IButtonAction> buttonAction) {
    SetClicked([action = std::move(buttonAction)] {
        if (action)
            action->Clicked();
    });
}
