#pragma once

#include <string_view>
#include <vector>

#include "engine/objects/Component.h"
#include "world/TerrainData.h"

// The few landmarks that are seen from afar. They stand all the time; chunks bring the others.
class GlobalLandmarks : public engine::Component {
public:
    static bool IsKindOfGlobalLandmark(std::string_view path);

    void OnFirstFrame() override;

    REFLECTED_COMPONENT(GlobalLandmarks)

private:
    void StartLoading();
    engine::Routine LoadGlobalLandmarks();
    void AddLandmark(const TerrainData::LandmarkInfo& info);
    void SetLandmark(engine::SceneObject& object, const TerrainData::LandmarkInfo& info);

    std::vector<engine::Ref<engine::SceneObject>> _landmarks;
    int _round = 0;  // of loading; models that an earlier one asked for come too late
};
