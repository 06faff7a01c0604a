#pragma once

#include <functional>

#include "engine/events/Signal.h"
#include "engine/math/Rect.h"
#include "engine/objects/Component.h"

// Fits the interface of the title scene, which has no UI manager, to the player's screen.
class UIRootResizer : public engine::Component {
public:
    static inline bool IsPortrait = false;
    static inline int ScreenWidth = 1280;  // in units of the interface
    static inline int ScreenHeight = 720;
    static bool IsScreenUpright();      // now, which the interface follows; a square lies
    static engine::Rect GetSafeRect();  // a share of the screen

    static engine::Signal<> ScreenResized;
    static void AddOnScreenResized(engine::Component& owner, std::function<void()> func);  // also called at once

    void OnCreate() override;
    void OnDestroy() override { ScreenResized.Clear(); }

    REFLECTED_COMPONENT(UIRootResizer)

private:
    void Resize();
    engine::Routine Fit();
};
