#pragma once

#include <memory>

#include "map/navigation/PointTargetController.h"
#include "map/navigation/TargetFloatingController.h"
#include "ui/UIBase.h"

namespace Logic::Map {
class DeathPointHelper;
}
class ToDoCollection;

namespace UI {

// The signs over the world that show the player where things are.
class NavigateGroup : public UIBase {
public:
    PointTargetController& Point() const { return *_pointTargetController; }

    TargetFloatingController& TargetFloating() const { return *_targetFloatingController; }

    NavigateGroup();
    ~NavigateGroup() override;
    void OnFirstFrame() override;

    REFLECTED_COMPONENT(NavigateGroup)

private:
    void FollowDeathPoint();
    void FollowMission(const ToDoCollection& collection);

    engine::Ref<PointTargetController> _pointTargetController;
    engine::Ref<TargetFloatingController> _targetFloatingController;

    std::unique_ptr<Logic::Map::DeathPointHelper> _deathPoint;  // once the player is in the game
};
}
