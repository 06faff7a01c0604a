#pragma once

#include <string>

#include "core/Point2.h"
#include "ui/UIBase.h"

namespace UI::CargoWarphole {
class InWarpholeWidget;
class OutWarpholeWidget;
}
class InteractionObject;
class UITitleWidget;

// Sends cargo through a warphole, or shows what has arrived at a receiver. Only the verbs of such buildings open it.
class CargoWarpholeGroup : public UIBase {
public:
    enum class WarpholeType { Private, Clan };  // to whose receiver
    REFLECTED_MEMBER_ENUM(WarpholeType)

    std::string Id;  // of the building
    Point2 Tile;

    void OpenWarphole(WarpholeType type, const InteractionObject& warphole);
    void OpenCargoReceiver(const std::string& id, const Point2& tile);

    void OnFirstFrame() override;

    REFLECTED_COMPONENT(CargoWarpholeGroup)

protected:
    bool TryOpen() override;
    bool TryClose() override;

private:
    engine::Ref<UITitleWidget> _titleWidget;
    engine::Ref<UI::CargoWarphole::InWarpholeWidget> _inWarpholeWidget;
    engine::Ref<UI::CargoWarphole::OutWarpholeWidget> _outWarpholeWidget;
};
