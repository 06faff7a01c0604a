#pragma once

#include <functional>
#include <memory>
#include <string>

#include "core/Point2.h"
#include "messages/buildings/Construction.h"
#include "player/animation/MotionMap.h"
#include "render/DistantView.h"
#include "timers/Timer.h"
#include "ui/UIBase.h"

namespace Building {
class Blueprint;
}
class SelectGridPanel;

// Where the player looks for a place for a building. The camera looks from farther away meanwhile. It also accompanies
// his work on sites, whether it is open or not.
class BuildGridGroup : public UIBase {
public:
    using BlueprintPtr = std::shared_ptr<Building::Blueprint>;

    static constexpr float GridZoom = 0.7f;

    // Without an action of the caller's own, the player goes there and claims the site.
    void Open(const BlueprintPtr& blueprint, const Point2& size, std::function<void()> onConfirm = {});

    void OnFirstFrame() override;

    REFLECTED_COMPONENT(BuildGridGroup)

protected:
    bool TryOpen() override;
    bool TryClose() override;
    void Open() override {}  // it needs to know what for

private:
    void OnConfirmed(const BlueprintPtr& blueprint);
    void OccupyArtifactSite(const BlueprintPtr& blueprint);
    void OnStartOccupyTimer(TimerData::PredictTimer& timer);
    void OnStartBuildTimer(TimerData::PredictTimer& timer);
    void ShowSiteDecoration(bool isVisible);
    void PlayMotion(const MotionInfo::WorkMotion& motion);
    void StopMotion();

    engine::Ref<SelectGridPanel> _selectGridPanel;
    std::function<void()> _buildSiteConfirm;
    BlueprintPtr _blueprint;
    Point2 _size;
    DistantView _view{GridZoom};
    Messages::OccupyArtifactSite _occupyArtifactInfo;
    std::string _motion;  // of his work; empty while he does none
};
