#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/objects/Component.h"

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

// A figure or a thing of the prologue that speaks.
class BubbleTalkable : public engine::Component, public IBubbleTalkable {
public:
    void BubbleTalk(const std::string& message);

    engine::SceneObject& GetGameObject() override { return Object(); }
    bool IsTalkerVisible() override;
    engine::SceneObject* GetTalkBubbleTransform() override;
    std::string GetDisplayName() override;
    std::vector<std::string> GetAnimPaths() override { return _animPaths; }

    void OnFirstFrame() override;

    REFLECTED_COMPONENT(BubbleTalkable)

private:
    engine::Ref<engine::SceneObject> _talkBubbleTransform;
    std::vector<std::string> _animPaths;
};
