#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "core/KSingleton.h"

namespace engine {
class Material;
class Renderer;
}
class AnimatingProp;
class CutsceneCameraController;

// The last carriage: a raptor jumps in, and a tyrannosaur takes it apart. The scenes are animations of the carriage,
// which call its operations.
class TrainTrexController : public KSingleton<TrainTrexController> {
public:
    using Vec3 = engine::Vec3;

    void PlayRaptorJump();
    void ActivateRaptorAI();
    void OnBeginAutoBattle();
    void PlayTrexCutScene();
    void OnFinishCutScene();
    void Lightning();
    void ShowObject(const std::string& name);
    void HideObject(const std::string& name);

    const Vec3& PlayerTeleportPosition() const { return _playerTeleportPosition; }
    void SetThunderMeshIntensity(float intensity);

    void OnFirstFrame() override;

    REFLECTED_COMPONENT(TrainTrexController)

private:
    static CutsceneCameraController* Camera();
    AnimatingProp* Train() const;
    void SetActiveBelow(std::string_view name, bool isActive) const;
    static void ShowHud(bool show);

    std::string _raptorJumpMotionName = "RaptorJump", _trexAttackMotionName = "Train07_AttackingByTrex";
    std::string _playerMotion;                            // of the avatar meanwhile
    engine::Ref<engine::SceneObject> _raptorActorObject;  // as the animation shows it
    engine::Ref<engine::SceneObject> _raptorAIObject;     // as it fights
    engine::Ref<engine::SceneObject> _collideDoor;
    engine::Ref<engine::SceneObject> _cartObjToHide;
    std::string _mainDummyName = "MainDummy";  // the carriage moves with this bone
    Vec3 _raptorSpawnPos{0}, _playerTeleportPosition{0};
    float _playerTeleportYaw = -90, _playerInterpTime = 0.5f;
    std::vector<engine::Ref<engine::Renderer>> _thunderMeshes;
    bool _beginAttack = false;
};

// Shakes its object now and then, as a train does.
class TrainShakeCameraController : public engine::Component {
public:
    void OnFirstFrame() override;
    void OnLateFrame() override;
    REFLECTED_COMPONENT(TrainShakeCameraController)

private:
    engine::Routine Shake();

    float _u = 10, _v = 10, _w = 10;  // how far, along each axis
    float _period = 3;                // radians a second
    engine::Vec3 _shakeDisplace{0};
    engine::Vec3 _applied{0};
};
