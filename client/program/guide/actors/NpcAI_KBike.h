#pragma once

#include <string>

#include "engine/math/Vectors.h"
#include "engine/objects/Component.h"
#include "sound/SoundTypes.h"

class AnimalBehavior;
class NightLight;

// The guide K, who comes by bike, brings the player back to life, stays with him and rides away. No server knows him.
class NpcAI_KBike : public engine::Component {
public:
    engine::SceneObject* Head() const;

    void RepositionToIntro();                                                  // beside the player
    void RestoreStandingKCutScene() { _isRestoringStandingKCutScene = true; }  // before his first frame: he is here
    void BeginCPR();
    void EventRun();  // he leaves
    void OnPlayLeaveSound();

    void OnCreate() override;
    void OnFirstFrame() override;
    void OnFrame() override;

    REFLECTED_COMPONENT(NpcAI_KBike)

private:
    engine::Routine CoArrive();
    engine::Routine CoCPR();
    engine::Routine CoLeave();
    AnimalBehavior& Body() const;
    void ShowMeshes(bool areShown) const;
    void FollowWithCamera() const;

    std::string _beginMotion = "K_Bike_Begin";
    std::string _cprLoopMotion = "K_Bike_CPR";
    std::string _getUpMotion = "K_Bike_Getup";
    std::string _duringMotion = "K_Bike_During";
    std::string _endMotion = "K_Bike_End";
    AudioClipType _bikeAppearAudio;
    AudioClipType _bikeLeaveAudio;
    engine::Ref<engine::SceneObject> _cameraTarget;
    float _cameraChaseBeginDelay = 1;
    float _cprDuration = 5;
    engine::Ref<engine::SceneObject> _bikeLight;  // at night
    engine::Ref<NightLight> _nightLight;
    engine::Vec3 _introPosFromPlayer{0};  // from his spine
    float _introYaw = 0;
    float bikeSceneZoomBeginTime = 3;
    float bikeSceneZoomRatio = 10;
    float bikeSceneZoomingTime = 15;

    bool _isRestoringStandingKCutScene = false;
};
