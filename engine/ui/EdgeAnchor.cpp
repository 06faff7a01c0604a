/*
 * Places its object at a point of a container's rectangle or of the screen, once on enabling or
 * also in every late frame. Update picks the area, finds the point in that area's space and
 * converts it to the parent's.
 */
#include "engine/ui/EdgeAnchor.h"

#include "engine/render/Camera.h"
#include "engine/ui/Space.h"
#include "engine/ui/UiRoot.h"
#include "engine/ui/UiTypes.h"

namespace engine::ui {

REFLECT_COMPONENT(EdgeAnchor, Component, FIELDS(Camera, Container, Side, RunOnlyOnce, RelativeOffset, PixelOffset),
                  CALLS(Update))

void EdgeAnchor::Update() {
    const SceneObject* space = nullptr;
    Rect area;
    // A container without a rectangle falls through to the screen.
    if (const auto* rect = Container ? Container->Get<RectBase>() : nullptr) {
        space = Container;
        area = rect->LocalRect();
    } else if (const UiRoot* root = UiRoot::Of(Object())) {
        space = &root->Object();
        area = root->Screen();
        if (Camera) {
            const Vec4& part = Camera->Viewport;
            area = Rect::Between(area.At({part.x, part.y}), area.At({part.x + part.z, part.y + part.w}));
        }
    } else {
        return;
    }
    // With Side at the right of an area from 0 to 1000, offsets of -0.1 and 20 give 920.
    const Vec2 place = area.At(FractionsOf(Side)) + RelativeOffset * area.Size() + PixelOffset;
    const float depth = Place().LocalPosition().z;
    Place().SetLocalPosition(Vec3(Vec2(Convert(Vec3(place, 0), space, Object().Parent())), depth));
}

void EdgeAnchor::OnEnable() {
    Update();
    if (RunOnlyOnce)
        SetEnabled(false);
}

void EdgeAnchor::OnLateFrame() {
    Update();
}
}
