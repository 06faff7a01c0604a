#pragma once

#include "engine/math/Rect.h"
#include "engine/objects/Component.h"

namespace engine::ui {

// Sits on the topmost object of the interface, "UI Root", beside the root panel. It scales the object so that the
// screen shows the whole manual rectangle: in units of the interface the screen is ActiveHeight high, in the world the
// interface is always 2 high. The middle of the screen is the object's origin, x points right, y up.
class UiRoot : public Component {
public:
    int ManualWidth() const { return _manualWidth; }
    int ManualHeight() const { return _manualHeight; }
    void SetManualSize(int width, int height);

    int ActiveHeight() const;
    float PixelSizeAdjustment() const;  // units of the interface for each pixel of the screen
    Rect Screen() const;                // the display, in the object's own space

    static UiRoot* Of(const SceneObject& object);  // the one above the object

    // A new root with its panel, and a camera that draws and touches its layer; for programs whose scene has none.
    static UiRoot& Create(int layer);

    void OnEnable() override;
    void OnDisable() override;
    void FitScreen();  // after the screen or the manual size changed: scales, then fits all anchors

    REFLECTED_COMPONENT(UiRoot)

private:
    int _manualWidth = 1280;
    int _manualHeight = 720;
    Vec2 _fittedTo{0};  // the screen that all anchors know
};
}
