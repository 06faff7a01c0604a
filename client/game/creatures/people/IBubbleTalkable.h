#pragma once

#include <string>
#include <vector>

namespace engine {
class SceneObject;
}

// Who can speak in bubbles, with a name above them.
class IBubbleTalkable {
public:
    virtual ~IBubbleTalkable() = default;

    virtual engine::SceneObject& GetGameObject() = 0;
    virtual bool IsTalkerVisible() = 0;                         // the camera sees him
    virtual engine::SceneObject* GetTalkBubbleTransform() = 0;  // they float above it
    virtual std::string GetDisplayName() = 0;
    virtual std::vector<std::string> GetAnimPaths() { return {}; }
};
