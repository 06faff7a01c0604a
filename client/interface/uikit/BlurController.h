#pragma once

#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "core/KSingleton.h"
#include "engine/events/Signal.h"

namespace engine {
class ScreenBlur;
}

// Blurs the world, or everything behind what asks for the player's whole attention. Whoever asks for it gives a key,
// and takes it back with the same key.
class BlurController : public KSingleton<BlurController> {
public:
    enum class Mask { None, Game, UI };  // the greatest that anyone asks for holds

    static void BlurOn(std::string_view key, Mask mask);
    static void BlurOff(std::string_view key);

    Mask State() const { return _state; }
    engine::Signal<Mask> BlurStateChanged;

    void OnFirstFrame() override;

    REFLECTED_COMPONENT(BlurController)

private:
    void UpdateState();
    void ShowState();

    engine::Ref<engine::ScreenBlur> _uiBlur;
    engine::Ref<engine::ScreenBlur> _gameBlur;
    std::vector<std::pair<std::string, Mask>> _keys;
    Mask _state = Mask::None;
};
