/*
 * Scales the interface so that its manual rectangle fits a screen of any shape. ActiveHeight
 * chooses the height in units; the object's scale, the size of a pixel and the Screen rectangle
 * follow from it. FitScreen does the work only when the screen differs from _fittedTo, which
 * SetManualSize clears to force it.
 */
#include "engine/ui/UiRoot.h"

#include <algorithm>
#include <cmath>

#include "engine/objects/ReflectComponent.h"
#include "engine/objects/World.h"
#include "engine/render/Camera.h"
#include "engine/render/Device.h"
#include "engine/ui/ActiveList.h"
#include "engine/ui/Panel.h"
#include "engine/ui/UiCamera.h"
#include "engine/ui/text/Font.h"

namespace engine::ui {

REFLECT_COMPONENT(UiRoot, Component, FIELDS((_manualWidth, "ManualWidth"), (_manualHeight, "ManualHeight")), CALLS())

namespace {
Vec2 ScreenPixels() {
    const Device& device = Device::Current();
    // At least 1 each way, so that the divisions by width and height hold, and so that the size
    // never equals a cleared _fittedTo.
    return {static_cast<float>(std::max(1, device.Width())), static_cast<float>(std::max(1, device.Height()))};
}
}

void UiRoot::SetManualSize(int width, int height) {
    _manualWidth = width;
    _manualHeight = height;
    _fittedTo = {};
    FitScreen();
}

int UiRoot::ActiveHeight() const {
    const Vec2 pixels = ScreenPixels();
    // The height at which the manual width just fits. For 1280 by 720, a screen of 1000 by 1000
    // needs 1280, while 2000 by 500 needs only 320 and the manual 720 wins.
    const float neededForWidth = static_cast<float>(_manualWidth) * pixels.y / pixels.x;
    return std::max({1, _manualHeight, static_cast<int>(std::lround(neededForWidth))});
}

float UiRoot::PixelSizeAdjustment() const {
    return static_cast<float>(ActiveHeight()) / ScreenPixels().y;
}

Rect UiRoot::Screen() const {
    const Vec2 size = ScreenPixels() * PixelSizeAdjustment();
    return {-size.x / 2, -size.y / 2, size.x, size.y};
}

UiRoot* UiRoot::Of(const SceneObject& object) {
    const SceneObject* top = &object;
    // Only the topmost object is asked; a root further down the chain is passed over.
    while (top->Parent())
        top = top->Parent();
    return top->Get<UiRoot>();
}

UiRoot& UiRoot::Create(int layer) {
    World& world = World::Current();
    SceneObject& object = world.Create("UI Root");
    object.SetLayer(layer);
    auto& root = object.AddComponent<UiRoot>();
    object.AddComponent<Panel>();

    SceneObject& eye = world.Create("UI Camera");
    eye.Place().SetLocalPosition({0, 0, -10});
    auto& camera = eye.AddComponent<Camera>();
    camera.Depth = 10;
    camera.Clear = ClearMode::Depth;
    camera.IsOrthographic = true;
    camera.OrthographicSize = 1;
    // One bit for the one layer, which is also how UiCamera::ForLayer finds this camera.
    camera.LayerMask = 1u << layer;
    eye.AddComponent<UiCamera>();
    return root;
}

void UiRoot::OnDisable() {
    ActiveList<UiRoot>::Leave(*this);
}

void UiRoot::OnEnable() {
    ActiveList<UiRoot>::Enter(*this);
    // Sets the scale alone and leaves _fittedTo, so a FitScreen that is due still fits the
    // anchors.
    Place().SetLocalScale(Vec3(2.0f / static_cast<float>(ActiveHeight())));
}

void UiRoot::FitScreen() {
    if (_fittedTo == ScreenPixels())
        return;
    _fittedTo = ScreenPixels();
    // On a screen 1080 high with 720 units this is 1.5 pixels for each unit.
    Font::SetPixelsPerUnit(1 / PixelSizeAdjustment());
    Place().SetLocalScale(Vec3(2.0f / static_cast<float>(ActiveHeight())));
    UpdateAnchorsBelow(Object());
}
}
