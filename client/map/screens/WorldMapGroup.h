#pragma once

#include "ui/UIBase.h"

namespace engine::ui {
class Label;
}
class UIGaugeWithPercentage;
class WorldMapScaleInfo;
struct InputCommandMessage;

// The map of the whole island. The player moves it with a finger and zooms it with two, with the wheel or with a double
// tap.
class WorldMapGroup : public UIBase {
public:
    std::string_view UriAttribute() const override { return "WorldMap"; }

    void OnFirstFrame() override;

    REFLECTED_COMPONENT(WorldMapGroup)

protected:
    bool TryOpen() override;

private:
    void Opened();
    void Closed();
    void UpdateExploredPOIs();
    void RefreshScaleInfo();
    void OnGesturePanningProcess(const InputCommandMessage& message);
    void OnGestureZoomProcess(const InputCommandMessage& message);
    void ZoomInSteps();

    engine::Ref<engine::SceneObject> _attachDock;
    engine::Ref<engine::SceneObject> _worldMapBG;
    engine::Ref<UIGaugeWithPercentage> _exploreGaugeElement;
    engine::Ref<engine::ui::Label> _indicatorLabel;
    engine::Ref<WorldMapScaleInfo> _scaleInfo;
};
