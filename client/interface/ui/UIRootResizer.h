#pragma once

#include "engine/math/Rect.h"
#include "engine/objects/Component.h"

namespace engine::ui {
class UiRoot;
}

// Fits the interface of the title scene, which has no UI manager, to the player's screen. How that is, UIManager tells
// here, too: IsPortrait, ScreenWidth, SafeArea, ScreenResized.
class UIRootResizer : public engine::Component {
public:
    static bool IsScreenUpright();           // now, which the interface follows; a square lies
    static engine::Rect SafeArea();          // a share of the screen, as the interface stands
    static engine::ui::UiRoot* TitleRoot();  // null in the game

    // Gives an interface the shape of the screen, once that has turned; `longSide` in units.
    static engine::Routine Fit(engine::Ref<engine::ui::UiRoot> root, int longSide);

    void OnCreate() override;

    REFLECTED_COMPONENT(UIRootResizer)

private:
    void Resize();
    engine::Routine FitTitle();

    static inline engine::Ref<engine::ui::UiRoot> _root;
};
