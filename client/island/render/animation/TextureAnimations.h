#pragma once

#include "engine/math/Vectors.h"
#include "engine/objects/Component.h"

// Lets the picture on a surface glide along.
class AnimationScrollTexture : public engine::Component {
public:
    void OnFrame() override;

    REFLECTED_COMPONENT(AnimationScrollTexture)

private:
    float _speedX = 0;  // pictures a second
    float _speedY = 0;
    engine::Vec2 _offset{0};
};

// Runs through the parts of a picture, row by row from its upper left. The window slides from one to the next.
class AnimationSpriteSheet : public engine::Component {
public:
    void OnFrame() override;

    REFLECTED_COMPONENT(AnimationSpriteSheet)

private:
    int _uvX = 4;
    int _uvY = 2;
    float _fps = 24;
    float _index = 0;
};

// Plays the clip of an object in so many seconds, then hides it.
class ObjectMeshAnimLengthControl : public engine::Component {
public:
    void OnFirstFrame() override;  // its clips are there then

    REFLECTED_COMPONENT(ObjectMeshAnimLengthControl)

private:
    engine::Ref<engine::SceneObject> target;
    float timer = 1;
};
