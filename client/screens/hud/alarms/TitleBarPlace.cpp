/*
 * Looks for a free place on the screen by asking ScreenAreaManager about one candidate rectangle
 * after another, leaving out the object itself. The title bar is tried first; the height search
 * falls back to the area below it.
 */
#include "hud/alarms/TitleBarPlace.h"

#include "engine/objects/SceneObject.h"
#include "ui/ScreenAreaManager.h"
#include "ui/UIBase.h"
#include "ui/UIUtility.h"

using engine::Vec2;

namespace UI::Alarm {

namespace {
constexpr float Bar = 80, Gap = 6, Step = 4;

// Goes outward from the middle in steps of 4, right before left, so the first hit is the nearest.
// Anything higher than 88 gets no place.
std::optional<Vec2> FindPlace(const engine::SceneObject& object, Vec2 size, float mostAside) {
    constexpr float MostOver = 8;
    auto& areas = *ScreenAreaManager::Instance();
    const engine::Rect screen = areas.Bounds();
    const Vec2 place(screen.Center().x, screen.Top() - size.y / 2);
    if (size.y <= Bar + MostOver)
        for (float aside = 0; aside <= mostAside; aside += Step)
            for (const float x : {place.x + aside, place.x - aside})
                if (areas.IsFree({x, place.y}, {size.x + Gap, size.y}, &object))
                    return Vec2(x, place.y);
    return {};
}

float FindHeightBelow(const engine::SceneObject& object, Vec2 size) {
    auto& areas = *ScreenAreaManager::Instance();
    const engine::Rect screen = areas.Bounds();
    const float highest = screen.Top() - Bar - Gap - size.y / 2;
    for (float height = highest; height >= screen.Center().y; height -= Step)
        if (areas.IsFree({screen.Center().x, height}, size, &object))
            return height;
    // Nothing is free down to the middle of the screen, so it takes the top position even though
    // that is occupied.
    return highest;
}
}

std::optional<Vec2> FindTitleBarPlace(const engine::SceneObject& object, Vec2 size) {
    // Half of the spare width keeps it on the screen: 400 on 1920 may move 760 aside. Something
    // wider than the screen gets a negative limit and no place.
    return FindPlace(object, size, (ScreenAreaManager::Instance()->Bounds().Width - size.x) / 2);
}

std::optional<float> FindTitleBarHeight(const engine::SceneObject& object, Vec2 size) {
    if (!UIBase::HasOpendUI() || !object.Parent())
        return {};
    const auto place = FindPlace(object, size, 0);
    // The places found are in root coordinates; subtracting the parent's origin makes the height
    // local to it.
    return (place ? place->y : FindHeightBelow(object, size)) -
           UIUtility::ToRootPosition(*object.Parent(), engine::Vec3(0)).y;
}
}
