#include "hud/alarms/TitleBarPlace.h"

#include "engine/objects/SceneObject.h"
#include "ui/ScreenAreaManager.h"
#include "ui/UIBase.h"
#include "ui/UIUtility.h"

using engine::Vec2;

namespace UI::Alarm {

namespace {
std::optional<Vec2> FindPlace(const engine::SceneObject& object, Vec2 size, bool stepsAside) {
    constexpr float Bar = 80, MostOver = 8, Gap = 6, Step = 4;
    if (!UIBase::HasOpendUI())
        return {};
    auto& areas = *ScreenAreaManager::Instance();
    const engine::Rect screen = areas.Bounds();
    Vec2 place(screen.Center().x, screen.Top() - size.y / 2);
    const float mostAside = stepsAside ? (screen.Width - size.x) / 2 : 0;
    if (size.y <= Bar + MostOver)
        for (float aside = 0; aside <= mostAside; aside += Step)
            for (const float x : {place.x + aside, place.x - aside})
                if (areas.IsFree({x, place.y}, {size.x + Gap, size.y}, &object))
                    return Vec2(x, place.y);
    const float highest = place.y = screen.Top() - Bar - Gap - size.y / 2;
    while (!areas.IsFree(place, size, &object)) {
        place.y -= Step;
        if (place.y < screen.Center().y)
            return Vec2(place.x, highest);
    }
    return place;
}
}

std::optional<Vec2> FindTitleBarPlace(const engine::SceneObject& object, Vec2 size) {
    return FindPlace(object, size, true);
}

std::optional<float> FindTitleBarHeight(const engine::SceneObject& object, Vec2 size) {
    const auto place = object.Parent() ? FindPlace(object, size, false) : std::nullopt;
    if (!place)
        return {};
    return place->y - UIUtility::ToRootPosition(*object.Parent(), engine::Vec3(0)).y;
}
}
