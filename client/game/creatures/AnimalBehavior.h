#pragma once

#include <array>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "core/CoroutineBinder.h"
#include "core/SimpleTimer.h"
#include "player/CharacterBehavior.h"
#include "render/animation/AnimatingProp.h"
#include "render/materials/RendererProxy.h"

namespace engine {
class ClipPlayer;
class Renderer;
}
namespace Messages {
struct Move;
struct Movement;
}
class BoneFlinchingController;
class BoneLookAtTarget;
class PathMovable;
struct AnimalFrameworkResource;
struct AnimationBlendingInfo;

// What an animal is up to, as the server says.
enum class AnimalStatus {
    Invalid = -1,
    Acting = 0,
    Angry = 1,
    Attack = 2,
    AttackNow = 3,
    AvoidCollide = 4,
    AvoidHot = 5,
    Blow = 6,
    Confront = 7,
    Dead = 8,
    Eat = 9,
    KnockDown = 10,
    FoundBody = 11,
    Battle = 12,
    GiveUp = 13,
    Groggy = 14,
    Help = 15,
    Hungry = 16,
    Move = 17,
    NotReachable = 18,
    Peace = 19,
    Runaway = 20,
    RunwayNoticed = 21,
    Sleep = 22,
    TakeDamage = 23,
    Thirsty = 24,
    Scared = 25,
    Alert = 26,
};

// The body of an animal, a pet or a villager, on the root of its model. It goes where the server says, in the motion
// that the server names.
//
// Its operations stand in two files: how it moves (AnimalBehavior.cpp), and how it looks and takes what happens to it
// (AnimalReactions.cpp).
class AnimalBehavior : public CharacterBehavior, public IMotionPlayable {
public:
    static constexpr float InitRotateSpeed = 300;  // degrees a second

    AnimalBehavior();
    ~AnimalBehavior() override;

    engine::Signal<AnimalBehavior&> Destroyed;
    engine::Signal<AnimalBehavior&> Died;  // again with each news of its life while it is dead

    AnimalStatus Status = AnimalStatus::Acting;
    bool IsLootable = false;           // by the own player
    bool SkipSelectedProcess = false;  // its colour is up to others
    float UIViewScale = 1;             // how large it is shown in the interface, beside the size that fills its frame

    void SetName(std::string animalName) { _animalName = std::move(animalName); }
    std::string GetName() const override;

    // Where it is.
    Vec3 CurrentPosition() const override;
    void SetCurrentPosition(const Vec3& position) override;
    void TurnToYaw(float yaw, bool snap) override;
    void HandleMoveMsg(const Messages::Move& message);
    ::PathMovable& PathMovable();

    // Its body.
    engine::ClipPlayer* Anim() const;  // null for a model without motions
    engine::SceneObject* MeshObjectTransform() const override;
    engine::SceneObject* Bip001Transform() const override;
    engine::SceneObject* GetHeadTransform() const override { return FindBone(_bodyPartHead); }
    using CharacterBehavior::GetBodyPartTransform;
    engine::SceneObject* GetBodyPartTransform(BodyPart part, bool allowNull, const Vec3& nearPos) override;
    static BodyPart GetRandomBodyPart();
    ::BoneMergeable& BoneMergeable() override;
    bool WillBeRendered() const override;

    // Its motions. A negative fade time takes the one that suits both motions.
    engine::ClipState* GetCurAnimState() override;
    float Play(std::string_view motionName, bool loop, float beginTime, float playbackRate) override;
    float CrossFade(std::string_view motionName, float fadeTime, bool loop, float beginTime,
                    float playbackRate) override;
    void PlayToLast(std::string_view motionName);  // shows its last frame
    // The body stays where the motion before has left it.
    void PlayAndFitLocation(std::string_view motionName, bool loop, float beginTime, float playbackRate);
    float GetFadeTime(std::string_view motionName) const;
    engine::WrapMode GetWrapMode(std::string_view motionName) override;
    void SetServerSideRootMotionEnable(bool enabled) override;
    void ResetRootMotionOffset();
    bool IsAnimPlaying() const override;
    AnimationClipInfo GetCurrentAnimationClipInfo() override;
    void LoadAnimationClips();
    const ::AnimalFrameworkResource* Framework() const;  // null for a creature without one

    // How it fares.
    bool IsAlive() const override { return !Life || Life->Get() > 0; }
    void SetSurvivalGauge(GaugePtr life, const Gauges& gauges) override;
    void UpdateSurvivalGauges(const Messages::SurvivalUpdated& message) override;
    void OnTakeDamage(const Messages::Damage& damage, engine::SceneObject* attacker) override;
    void TakeBoneFlinching(BodyPart part) override;
    void SetAsDead();  // it has lain there all along
    std::string GetAttackNameForDeathMsg() const override;

    // How it looks.
    void Appear() { _fadeBeginTime = -1, _color.A = 1; }  // it stays, after all
    void Disappear();                                     // it fades out, and is destroyed then
    void Select(bool selected, const engine::Color& outlineColor, float outlineWidth) override;
    void SetOld(bool isOld) { _rendererProxy.SetDamaged(isOld ? 1 : 0); }
    void AttackNotice(double attackAt);                  // it is about to strike; server time
    void ApplyTensionColor(const engine::Color& color);  // over two seconds
    void RegisterRenderers(const Renderers& renderers);
    void UnregisterRenderers(const Renderers& renderers);

    void ProcessWaterDepth() override;

    void OnCreate() override;
    void OnFirstFrame() override;
    void OnFrame() override;
    void OnLateFrame() override;
    void OnDestroy() override;

    REFLECTED_COMPONENT(AnimalBehavior)

private:
    enum class EyeStatus { Invalid, Normal, Closed, Night };

    engine::SceneObject* FindBone(const std::string& name) const;
    float PlayAnimation(std::string_view motionName, float fadeTime, bool loop, float beginTime, float playbackRate);
    void OnMovementProcessed(const Messages::Movement& movement);
    void PlayAnimationMovement(const Messages::Movement& movement);
    void TryPlayDefaultMotion();
    void ProcessRotation();
    void UpdateVelocity();

    void ProcessEyes();
    void SetEyeStatus(EyeStatus status);
    void ProcessFade();
    void ProcessSelected();
    void ProcessRimLight();
    void ProcessMarkingParticle();
    void SelectShakeTrees();
    void CheckLife(const GaugePtr& before);
    void OnDie(bool alreadyDead);
    void OnRevive();
    engine::Routine CoTransitTexture(float time, float beginRatio, float endRatio);
    engine::Routine CoChangeTensionColor(engine::Color color);

    // The model's.
    std::string AnimalFrameworkResource;  // the path of its motions
    std::string _animationBlendingInfo;   // and that of the times between them
    std::string _motionName;              // while there is no server
    bool _playAnimationOnStart = true;
    int _pauseAtFrame = -1;  // it keeps still there
    float _animationStartDelay = -1;
    std::string _bodyPartHead = "Bip001_Head";
    std::string _bodyPartBody = "Bip001";
    std::string _bodyPartArm = "Bip001_L_Hand";
    std::string _bodyPartArmR = "Bip001_R_Hand";
    std::string _bodyPartLeg = "Bip001_L_Foot";
    std::string _bodyPartLegR = "Bip001_R_Foot";
    std::string _bodyPartTail = "Bip001_Tail3";
    std::string _bodyPartBack = "Bip001_Spine";
    std::string _bodyPartBip001 = "Bip001";
    bool _shadowOff = false;
    bool _processDepth = true;
    std::vector<std::string> _collidableJointNames;  // bones that shake trees
    float _collisionRadius = 50;
    std::vector<std::string> _closedEyes;  // lids
    std::vector<std::string> _nightEyes;   // they glow
    std::shared_ptr<engine::Texture> _dieTexture;
    float _lootableRimMax = 20;
    float _lootableRimMin = 5;
    float _lootableRimIntensity = 2;

    std::string _animalName;
    std::unique_ptr<::PathMovable> _pathMovable;
    float _rotateSpeed = InitRotateSpeed;
    float _curYaw = 0;
    float _destYaw = 0;
    float _prevMoveTime = -1;
    Vec3 _prevPosition{0};

    mutable engine::Ref<engine::ClipPlayer> _anim;
    engine::Ref<engine::Renderer> _mainRenderer;
    std::unique_ptr<::BoneMergeable> _boneMergeable;
    mutable std::shared_ptr<const ::AnimalFrameworkResource> _framework;
    std::shared_ptr<const AnimationBlendingInfo> _blending;
    std::string _lastMotionName;
    bool _isSleepMotion = false;
    std::string _curAnimStateName;  // empty when the model lacks the motion

    Render::RendererProxy _rendererProxy;
    engine::Color _color;
    engine::Color _tensionColor{0.5f, 0.5f, 0.5f, 1};
    EyeStatus _eyeStatus = EyeStatus::Invalid;
    float _nextEyeCloseTime = 0;
    std::vector<engine::Ref<engine::SceneObject>> _lids, _glowingEyes;
    float _fadeBeginTime = -1;
    bool _selected = false;
    int _markingParticleId = 0;
    int _groggyParticleId = 0;
    double _markerGaugeEndTime = -1;            // server time
    bool _needToCallOnDieAtTakeDamage = false;  // nobody knew yet who killed it
    bool _looksDead = false;
    std::vector<engine::Ref<engine::SceneObject>> _collidableJoints;
    SimpleTimer _shakeTimer{1};
    engine::Ref<BoneFlinchingController> _boneFlinchingController;
    engine::Ref<BoneLookAtTarget> _lookAtController;
    CoroutineBinder _textureTransition;
    CoroutineBinder _tensionTransition;
};
