#pragma once

#include <functional>

#include "engine/math/Vectors.h"
#include "uikit/curtains/LoadingCurtainBase.h"

namespace engine::ui {
class TextureWidget;
}

// Fades to a colour, lets something change behind it, and fades back. It does nothing before ShowRoutine.
class TransitionCurtain : public LoadingCurtainBase {
public:
    void ShowRoutine(float duration, const engine::Color& curtainColor, std::function<void()> callback = {});

    REFLECTED_COMPONENT(TransitionCurtain)

private:
    engine::Routine Change(std::function<void()> callback);

    engine::Ref<engine::ui::TextureWidget> _transitionCurtain;
};
