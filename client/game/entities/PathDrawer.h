#pragma once

#include <vector>

#include "core/KSingleton.h"
#include "engine/math/Vectors.h"

namespace engine {
class Polyline;
}
class CharacterBehavior;
class PathMovable;

// Shows developers the ways of players and animals as lines on the ground: where each came from in the last seconds,
// and where he will go, as far as that is known.
class PathDrawer : public KSingleton<PathDrawer> {
public:
    void DrawPath(CharacterBehavior& character);
    void StopDraw(CharacterBehavior& character);

    void OnLateFrame() override;

    REFLECTED_COMPONENT(PathDrawer)

private:
    struct PathPoint {
        engine::Vec3 Position;
        double Time;  // of the server
    };
    struct PathStruct {
        engine::Ref<CharacterBehavior> Character;
        const PathMovable* Path;  // his
        engine::Ref<engine::Polyline> Line;
        std::vector<PathPoint> Past{};
    };

    std::vector<PathStruct> _drawingPath;
};
