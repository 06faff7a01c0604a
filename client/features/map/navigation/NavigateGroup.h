#pragma once

#include "map/navigation/PointTargetController.h"
#include "ui/UIBase.h"

class ToDoCollection;

namespace UI {

// The signs over the world that show the player where things are.
class NavigateGroup : public UIBase {
public:
    PointTargetController& Point() const { return *_pointTargetController; }

    void OnFirstFrame() override;

    REFLECTED_COMPONENT(NavigateGroup)

private:
    void FollowMission(const ToDoCollection& collection);

    engine::Ref<PointTargetController> _pointTargetController;
};
}
