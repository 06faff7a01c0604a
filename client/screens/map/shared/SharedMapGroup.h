#pragma once

#include <string>
#include <string_view>

#include "engine/math/Vectors.h"
#include "ui/UIBase.h"

namespace ChatData {
struct ChatStruct;
}
namespace engine::ui {
class Label;
}
class SharedMapContext;
class WorldMapScaleInfo;
struct InputCommandMessage;

// Shows where somebody has put a pin on the map of another island.
class SharedMapGroup : public UIBase {
public:
    // Opens when map and sharer are known.
    void Open(const std::string& regionId, std::string_view regionName, const std::string& entityId,
              const engine::Vec2& pin);

    // The place that a line of chat tells of: on the map of the island where the player is, or here.
    static void OpenSharedPoint(const ChatData::ChatStruct& chat);

    void OnFirstFrame() override;

    REFLECTED_COMPONENT(SharedMapGroup)

protected:
    void Open() override { UIBase::Open(); }

private:
    void SharedMapContextInitFinished();
    void RefreshScaleInfo();
    void Listen();
    void OnGesturePanningProcess(const InputCommandMessage& message);
    void OnGestureZoomProcess(const InputCommandMessage& message);

    engine::Ref<SharedMapContext> _sharedMapContext;
    engine::Ref<engine::ui::Label> _regionName;
    engine::Ref<WorldMapScaleInfo> _scaleInfo;
    std::string _entityId;  // who has shared it
};
