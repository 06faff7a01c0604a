#include "hud/alarms/TitleBarPlace.h"

#include "engine/objects/SceneObject.h"
#include "ui/ScreenAreaManager.h"
#include "ui/UIBase.h"
#include "ui/UIUtility.h"

using engine::Vec2;

namespace UI::Alarm {

std::optional<Vec2> FindTitleBarPlace(const engine::SceneObject& object, Vec2 size) {
    constexpr float Bar = 80, MostOver = 8, Gap = 6, Step = 4;
    if (!UIBase::HasOpendUI())
        return {};
    auto& areas = *ScreenAreaManager::Instance();
    const engine::Rect screen = areas.Bounds();
    Vec2 place(screen.Center().x, screen.Top() - size.y / 2);
    if (size.y <= Bar + MostOver && areas.IsFree(place, size, &object))
        return place;
    const float highest = place.y = screen.Top() - Bar - Gap - size.y / 2;
    while (!areas.IsFree(place, size, &object)) {
        place.y -= Step;
        if (place.y < screen.Center().y)
            return Vec2(place.x, highest);
    }
    return place;
}

std::optional<float> FindTitleBarHeight(const engine::SceneObject& object, Vec2 size) {
    const auto place = object.Parent() ? FindTitleBarPlace(object, size) : std::nullopt;
    if (!place)
        return {};
    return place->y - UIUtility::ToRootPosition(*object.Parent(), engine::Vec3(0)).y;
}
}
