#pragma once

#include <string_view>

#include "uikit/curtains/FrozenScreenCurtain.h"

namespace engine {
struct Color;
}
namespace engine::ui {
class Label;
class Sprite;
class Widget;
}

// Covers the world while the client finds its way back to the game server, and says how far it is.
class ReconnectLoadingCurtain : public FrozenScreenCurtain {
public:
    void Connected();  // goes away as soon as the ground is there

    void OnEnable() override;

    REFLECTED_COMPONENT(ReconnectLoadingCurtain)

private:
    struct StatusInfo {
        engine::Ref<engine::ui::Widget> Parent;
        engine::Ref<engine::ui::Sprite> Bg;
        engine::Ref<engine::ui::Label> Label;
        REFLECTED
    };

    void SetStatusBar(std::string_view text, const engine::Color& color);
    engine::Routine Close();

    StatusInfo _statusBar;
    engine::Ref<engine::SceneObject> _loadingIcon;
};
