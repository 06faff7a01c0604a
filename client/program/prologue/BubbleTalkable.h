/*
 * Joins a scene component to the interface for those who talk in bubbles, so that the window can
 * ask for its visibility, name and place without knowing its type. The reflected fields supply the
 * bubble's place and the animation paths.
 */
#pragma once

#include <string>
#include <vector>

#include "creatures/people/IBubbleTalkable.h"
#include "engine/objects/Component.h"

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
