#pragma once

#include <vector>

#include "core/KSingleton.h"
#include "engine/math/Vectors.h"

namespace engine {
class Polyline;
}
class PlayerBehavior;

// Shows developers the ways of players as lines on the ground: where each came from in the last seconds, and where he
// will go, as far as that is known.
class PathDrawer : public KSingleton<PathDrawer> {
public:
    void DrawPath(PlayerBehavior& player);
    void StopDraw(PlayerBehavior& player);

    void OnFirstFrame() override;
    void OnLateFrame() override;

    REFLECTED_COMPONENT(PathDrawer)

private:
    struct PathPoint {
        engine::Vec3 Position;
        double Time;  // of the server
    };
    struct PathStruct {
        engine::Ref<PlayerBehavior> Player;
        engine::Ref<engine::Polyline> Line;
        std::vector<PathPoint> Past{};
    };

    std::vector<PathStruct> _drawingPath;
};
