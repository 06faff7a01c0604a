#pragma once

#include "engine/math/Vectors.h"
#include "engine/objects/SceneObject.h"

// What the stages of cut-scenes are built from.
namespace Cutscene {

// Of an animated rig: where the camera is, what it looks at, and where the thing on the stage stands.
class CameraAnimation : public engine::Component {
public:
    engine::Ref<engine::SceneObject> CameraOrigin;
    engine::Ref<engine::SceneObject> CameraTarget;
    engine::Ref<engine::SceneObject> BoxLocation;

    REFLECTED_COMPONENT(CameraAnimation)
};

// Keeps its object, the one that carries the camera, on the rig.
class CameraLocator : public engine::Component {
public:
    engine::Ref<engine::SceneObject> OriginGameObject;
    engine::Ref<engine::SceneObject> TargetGameObject;

    void OnLateFrame() override;

    REFLECTED_COMPONENT(CameraLocator)
};

// Keeps its object, and what stands on it, at a place of the rig.
class TargetLocator : public engine::Component {
public:
    engine::Ref<engine::SceneObject> Origin;

    void OnLateFrame() override;

    REFLECTED_COMPONENT(TargetLocator)
};

// Lets the camera sway a little while the player is busy.
class CameraWiggle : public engine::Component {
public:
    void Play(bool isOn);
    static float InOut(float k);  // slow at both ends, for k from 0 to 1

    void OnFrame() override;

    REFLECTED_COMPONENT(CameraWiggle)

private:
    float _wiggleXyScale = 0;      // how far at most, sideways and up
    float _wiggleZScale = 0;       // and forward
    float _defaultWiggleTime = 1;  // seconds from one place to the next
    engine::Vec3 _offset{0};
    engine::Vec3 _targetPosition{0};
    engine::Vec3 _lastPostion{0};
    float _wiggleTime = 0;
    bool _isWiggling = false;
};

// The ends of the tape that keeps a box shut.
class RandomBox : public engine::Component {
public:
    engine::Ref<engine::SceneObject> TapeBeginning;
    engine::Ref<engine::SceneObject> TapeEnd;

    REFLECTED_COMPONENT(RandomBox)
};
}
