/*
 * Resolves four flags into one state and tells the subclass and listeners about it. The setters
 * change flags and end in Update, which calls OnRefresh each time but raises StateUpdated only
 * when the resolved state differs: selecting a suppressed one is refreshed, not announced.
 */
#include "uikit/Selectable.h"

#include "engine/objects/ReflectComponent.h"

REFLECT_MEMBER_ENUM(Selectable, State, Normal, Select, Press, Suppress, Hover)
REFLECT_COMPONENT(Selectable, engine::Component, FIELDS(ClickSound, UnmuteClickSoundForSuppressed), CALLS(OnClick))

Selectable* Selectable::Current = nullptr;

void Selectable::Init() {
    // Marked before the work, because OnInit and Update lead back here through the setters and
    // GetState.
    if (std::exchange(_initialized, true))
        return;
    _suppressed = _selected = _pressed = _hovered = false;
    OnInit();
    IsChangeSuppressed = IsChangeSelected = IsChangePressed = IsChangeHovered = true;
    Update();
}

Selectable::State Selectable::GetState() {
    Init();
    return _suppressed ? State::Suppress
           : _pressed  ? State::Press
           : _selected ? State::Select
           : _hovered  ? State::Hover
                       : State::Normal;
}

void Selectable::SetFlag(bool Selectable::*flag, bool Selectable::*isChange, bool value) {
    Init();
    this->*isChange = this->*flag != value;
    this->*flag = value;
    Update();
}

void Selectable::Update() {
    const State state = GetState();
    // During this call _state still holds the previous state, so subclasses must use the argument.
    OnRefresh(state);
    // It is settled before anybody hears of it: a listener may change it again.
    const bool isNew = std::exchange(_state, state) != state;
    IsChangeSuppressed = IsChangeSelected = IsChangePressed = IsChangeHovered = false;
    if (isNew)
        RaiseAsCurrent(StateUpdated, state);
}

void Selectable::SetState(State state) {
    Init();
    // A value outside the enum leaves the flags alone but still refreshes.
    if (state >= State::Normal && state <= State::Hover) {
        const auto set = [](bool& flag, bool& isChange, bool value) { isChange = std::exchange(flag, value) != value; };
        set(_suppressed, IsChangeSuppressed, state == State::Suppress);
        set(_selected, IsChangeSelected, state == State::Select);
        set(_pressed, IsChangePressed, state == State::Press);
        set(_hovered, IsChangeHovered, state == State::Hover);
    }
    Update();
}

void Selectable::SetClickSound(UISound::ClickType sound) {
    // OnInit may choose a sound of its own, so it has to run before this one is stored.
    Init();
    ClickSound = sound;
}

engine::ui::Widget* Selectable::Widget() {
    if (!_widget)
        _widget = Object().Get<engine::ui::Widget>();
    return _widget;
}

// A button that was held when its screen closed comes back at rest.
void Selectable::OnDisable() {
    SetPressed(false);
    SetHovered(false);
}

void Selectable::OnClick() {
    if (!_suppressed || UnmuteClickSoundForSuppressed)
        UISound::PlayClick(ClickSound);
    RaiseAsCurrent(Clicked);
}
