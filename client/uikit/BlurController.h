#pragma once

#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "core/KSingleton.h"
#include "engine/events/Signal.h"

// Blurs the world or everything behind what asks for the player's whole attention. Who asks for it gives a key, and
// takes it back with the same key.
class BlurController : public KSingleton<BlurController> {
public:
    enum class Mask { None, Game, UI };  // the greatest that is asked for holds

    static void BlurOn(std::string_view key, Mask mask);
    static void BlurOff(std::string_view key);

    Mask State() const { return _state; }
    engine::Signal<Mask> BlurStateChanged;

    REFLECTED_COMPONENT(BlurController)

private:
    void Apply();

    std::vector<std::pair<std::string, Mask>> _keys;
    Mask _state = Mask::None;
};
