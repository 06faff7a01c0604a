#pragma once

#include <vector>

#include "engine/math/Vectors.h"
#include "engine/ui/Tweener.h"
#include "engine/ui/Widget.h"
#include "uikit/Selectable.h"

// How widgets look in each state of a selectable. All of it is authored with the layout.
namespace ButtonState {

// What a look defines; channels that it leaves out come from another look.
// In documents: "Color|Scale".
enum class UseState { None = 0, Color = 1, Scale = 2, Tweener = 4, TweenerMod = 8, Active = 16 };
REFLECTED_ENUM(UseState)

struct State {
    UseState Use = UseState::None;
    engine::Color Color;
    engine::Vec3 Scale{1};
    bool IsForward = true;  // which way the tweens of TweenerMod play
    bool IsActive = true;

    bool Has(UseState channel) const { return static_cast<int>(Use) & static_cast<int>(channel); }
    REFLECTED
};

// One widget with its five looks.
class ButtonState {
public:
    using Look = Selectable::State;

    engine::Color Tint() const { return _tint; }
    void SetTint(const engine::Color& tint);
    void SetState(Look state);

    // The widget's own colour in every look.
    static ButtonState Make(engine::ui::Widget& widget);

    REFLECTED

private:
    const State& RecordOf(Look look) const;
    // Which look serves the channel; false when the widget keeps what it shows.
    bool TryGetState(Look state, UseState channel, Look& resolved) const;
    bool Take(Look state, UseState channel, Look& shown, bool isForced = false);
    void TweenerOff();
    std::vector<engine::Ref<engine::ui::Tweener>> Tweeners() const;

    engine::Ref<engine::ui::Widget> _widget;
    State _base;
    State _press;
    State _select;
    State _disable;
    State _hover;

    // Which look each channel shows, so that refreshing an unchanged state does nothing.
    Look _colorState = Look::Press;
    Look _scaleState = Look::Press;
    Look _tweenerState = Look::Press;
    Look _tweenerModState = Look::Press;
    Look _activeState = Look::Press;
    bool _tintChanged = false;
    std::vector<engine::Ref<engine::ui::Tweener>> _tweeners;  // started last
    engine::Color _tint;
};

using ButtonStates = std::vector<ButtonState>;
}
