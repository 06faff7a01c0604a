#pragma once

#include <string_view>

#include "engine/math/Vectors.h"
#include "uikit/LoadingCurtainBase.h"

namespace engine::ui {
class Label;
class Sprite;
}

// Covers the world while the client finds its way back to the game server.
class ReconnectLoadingCurtain : public LoadingCurtainBase {
public:
    void Connected();  // goes away

    void OnEnable() override;

    REFLECTED_COMPONENT(ReconnectLoadingCurtain)

private:
    struct StatusInfo {
        engine::Ref<engine::ui::Sprite> Bg;
        engine::Ref<engine::ui::Label> Label;
        REFLECTED
    };

    void SetStatusBar(std::string_view text, const engine::Color& color);
    engine::Routine CloseCurtain();

    StatusInfo _statusBar;
};
