#pragma once

#include "engine/ui/TouchHandler.h"
#include "engine/ui/Widget.h"
#include "ui/UISound.h"

// Base of everything that is tapped: buttons, tabs, rows, toggles. Four flags make one look: suppressed beats pressed,
// which beats selected, which beats hovered.
class Selectable : public engine::Component, public engine::ui::TouchHandler {
public:
    enum class State { Normal, Select, Press, Suppress, Hover };
    REFLECTED_MEMBER_ENUM(State)

    // Whose event is being raised now, so that one handler can serve many buttons.
    static Selectable* Current;

    engine::Signal<> Clicked;  // also while suppressed: handlers look at Current->Suppressed()
    engine::Signal<State> StateUpdated;

    bool Suppressed() const { return _suppressed; }
    bool Selected() const { return _selected; }
    bool Pressed() const { return _pressed; }
    bool Hovered() const { return _hovered; }
    void SetSuppressed(bool isSuppressed) {
        SetFlag(&Selectable::_suppressed, &Selectable::IsChangeSuppressed, isSuppressed);
    }
    void SetSelected(bool isSelected) { SetFlag(&Selectable::_selected, &Selectable::IsChangeSelected, isSelected); }
    void SetPressed(bool isPressed) { SetFlag(&Selectable::_pressed, &Selectable::IsChangePressed, isPressed); }
    void SetHovered(bool isHovered) { SetFlag(&Selectable::_hovered, &Selectable::IsChangeHovered, isHovered); }

    State GetState();
    void SetState(State state);  // clears all flags but that one
    void Refresh() { OnRefresh(_state); }
    void SetClickSound(UISound::ClickType sound);
    engine::ui::Widget* Widget();

    // Runs once, at the latest when the component is created.
    void Init();

    void OnCreate() override { Init(); }
    void OnDisable() override;
    void OnClick() override;
    void OnPress(bool isDown) override { SetPressed(isDown); }
    void OnHover(bool isOver) override { SetHovered(isOver); }

    UISound::ClickType ClickSound = UISound::ClickType::ButtonDefault;
    bool UnmuteClickSoundForSuppressed = false;

    REFLECTED_COMPONENT(Selectable)

protected:
    virtual void OnInit() = 0;
    virtual void OnRefresh(State state) = 0;

    // Which flags the refresh that is under way has changed; all of them in the first one.
    bool IsChangeSuppressed = false;
    bool IsChangeSelected = false;
    bool IsChangePressed = false;
    bool IsChangeHovered = false;

    State _state = State::Normal;  // as last resolved

    // Raises an event in this selectable's name.
    template <class... Arguments>
    void RaiseAsCurrent(const engine::Signal<Arguments...>& event, Arguments... arguments) {
        const Sender sender(this);
        event(arguments...);
    }

private:
    struct Sender {
        explicit Sender(Selectable* sender) : Before(std::exchange(Current, sender)) {}
        ~Sender() { Current = Before; }
        Selectable* Before;
    };

    void SetFlag(bool Selectable::*flag, bool Selectable::*isChange, bool value);
    void Update();

    bool _initialized = false;
    bool _suppressed = false;
    bool _selected = false;
    bool _pressed = false;
    bool _hovered = false;
    engine::Ref<engine::ui::Widget> _widget;
};
