#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "engine/math/Vectors.h"
#include "engine/objects/SceneObject.h"
#include "engine/routines/Routine.h"
#include "market/cutscenes/CutsceneLoader.h"

namespace engine {
class Camera;
}
class AnimatingProp;

namespace Cutscene {

class CameraWiggle;

// Opens a cardboard box: the camera swings in, and the player pulls the tape off. Each swipe pushes the lid on; past a
// point it opens by itself.
class RandomBoxScene : public SceneBase {
public:
    void Play(OnEnd callback, const std::vector<std::string>& args) override;  // the path of the box
    void Unbox(engine::Vec2 delta);                                            // a swipe, in pixels
    void Blur(float size, float delay, float transitionDuration);

    void OnCreate() override;
    void OnFrame() override;
    void OnLateFrame() override { SlowdownUnboxingAnimationSpeed(); }
    void OnDisable() override;

    REFLECTED_COMPONENT(RandomBoxScene)

private:
    bool PutOnStage(engine::SceneObject& box);
    engine::Routine CoPlay(OnEnd callback);
    engine::Routine CoBlur(float size, float delay, float transitionDuration);
    static engine::Routine CoPlayAnimation(engine::Ref<AnimatingProp> target, std::string_view animationName,
                                           float playbackRate, float exitPoint);
    void PlaySound(std::string_view event);
    static void SetUnboxingSoundSpeed(float speed);
    float CalculateTapeLength() const;
    void SlowdownUnboxingAnimationSpeed();

    float _blurInFrame = 0, _blurInDuration = 0;  // seconds
    float _blurOutFrame = 0, _blurOutDuration = 0;
    float _endAnimaitionExitPoint = 1;  // the scene ends with that share of the last movement
    float _sensitivity = 1;             // how far a swipe as long as the tape opens the box
    float _slowdownValue = 0.1f;        // the share of the speed that is lost in a frame
    float _unboxingEndPoint = 0.7f;     // from there on it opens by itself
    float _unboxingSoundSensitivity = 1;
    engine::Ref<engine::SceneObject> _stagePrefab;
    engine::Ref<engine::SceneObject> _cameraPrefab;
    engine::Ref<engine::SceneObject> _effectPrefab;

    engine::Ref<AnimatingProp> _cameraAnimatingProp;
    engine::Ref<AnimatingProp> _boxAnimatingProp;
    engine::Ref<engine::Camera> _cutsceneCamera;
    engine::Ref<CameraWiggle> _cameraWiggle;
    float _tapeLength = 1;  // pixels
    engine::Ref<engine::SceneObject> _tapeBeginning;
    engine::Ref<engine::SceneObject> _tapeEnd;
    std::vector<std::uint32_t> _instanceIdList;  // of its sounds
};
}
