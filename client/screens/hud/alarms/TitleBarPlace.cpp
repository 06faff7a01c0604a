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
}
