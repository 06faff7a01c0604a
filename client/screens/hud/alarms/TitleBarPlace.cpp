#include "hud/alarms/TitleBarPlace.h"

#include "engine/objects/SceneObject.h"
#include "ui/ScreenAreaManager.h"
#include "ui/UIBase.h"
#include "ui/UIUtility.h"

namespace UI::Alarm {

std::optional<float> FindTitleBarPlace(const engine::SceneObject& object, int height) {
    if (!UIBase::HasOpendUI() || !object.Parent())
        return {};
    const float top = ScreenAreaManager::Instance()->Bounds().Top() - static_cast<float>(height) / 2;
    return top - UIUtility::ToRootPosition(*object.Parent(), engine::Vec3(0)).y;
}

bool IsTitleBarFree() {
    constexpr float Middle = 40;  // from the upper edge
    auto& areas = *ScreenAreaManager::Instance();
    return areas.IsFree(areas.Bounds().At({0.5f, 1}) - engine::Vec2(0, Middle), {160, 40});
}
}
