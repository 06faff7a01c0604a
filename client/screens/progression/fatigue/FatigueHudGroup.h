#pragma once

#include "ui/UIBase.h"

class HudFatigueGauge;

// How tired the player is, beside the map. A tap on the gauge tells what tires him; another one hides that again.
class FatigueHudGroup : public UIBase {
public:
    void OnFirstFrame() override;

    REFLECTED_COMPONENT(FatigueHudGroup)

private:
    void ShowReasons(bool areShown);

    engine::Ref<engine::SceneObject> _container;  // makes room for the to-do list
    engine::Ref<HudFatigueGauge> _fatigueGauge;
    engine::Ref<engine::SceneObject> _reasons;
};
