#pragma once

#include <functional>
#include <string>

#include "creatures/StateBasedAI.h"
#include "sound/SoundTypes.h"

class AnimalBehavior;

enum class DogState {
    Invalid = -1,
    PrepareIntroToMMO,  // the first four belong to the scene in which it appears
    IntroToMMO,
    AfterCure,
    IntroduceDog,
    Normal,
    Chase,
    MoveToPOI,
    Aggress,
    Bark,
    Happy,
    Idle,
    Farewell,
};

// The dog that accompanies a new player on the first island. No server knows it: the guide makes it and says where the
// next place to see is. In between it follows the player, leads him there, waits for him and barks.
//
// Its operations stand in three files: what it decides (NpcAIDog.cpp), how it walks and turns (DogWays.cpp), and the
// scenes at the beginning and the end (DogScenes.cpp).
class NpcAIDog : public StateBasedAI<DogState> {
public:
    using State = DogState;

    AnimalBehavior& TargetAnimal() const;

    // What the guide asks for.
    void PrepareIntroMMO() { SetCurState(State::PrepareIntroToMMO); }
    void PlayIntroAnim() { SetCurState(State::IntroToMMO); }
    void RepositionToIntro();
    void RestoreStandingKCutScene();
    void Dog_Introduce() { SetCurState(State::IntroduceDog); }
    void Dog_Happy() { SetCurState(State::Happy); }
    void MoveCloseToPlayer();
    void SetPOIPosTile(const engine::Vec2& tilePos);
    void SetPOIPos(const Vec3& clientPos);
    engine::Vec2 GetPOIPosTile() const { return _poiTilePos; }
    void SetFarewellTile(const engine::Vec2& tilePos);

    void OnDisable() override;

    REFLECTED_COMPONENT(NpcAIDog)

protected:
    void DefineStates() override;
    void OnAwake() override;
    engine::Routine OnStart() override;
    engine::Routine OnBeforeDoingState() override;
    bool IsTerminalState(State state) const override { return state == State::Farewell; }

private:
    using Target = std::function<Vec3()>;
    using Transition = std::function<bool()>;  // true when it has changed the state

    bool IsInIntroStates() const { return CurState() >= State::PrepareIntroToMMO && CurState() <= State::IntroduceDog; }
    void AddToMapIndicator();
    Vec3 POIClientPosition() const;
    float DistanceToPOI() const;
    float DistanceMasterToPOI() const;
    bool IsMasterMoreCloseToPOI() const;
    void ShowBeacon(bool isShown) const;

    bool ChaseTransitions();
    bool MoveToPOITransitions();
    bool AggressTransitions();
    engine::Routine NormalDoing();
    engine::Routine BarkDoing();
    engine::Routine ReactDoing(std::string motion);

    engine::Routine CoMoveTo(Target target, Transition transition, std::string motion, float speed, bool endAtReached,
                             float fadeTime);
    engine::Routine CoLeadToPOI();
    bool CheckWalk(bool wasLastMoveWalk) const;
    bool IsTurnNeeded(const Vec3& target) const;
    void TurnTowards(const Vec3& target);
    engine::Routine CoBeginMotion(std::string motion, Vec3 target, float fadeTime);  // turns first when it has to
    engine::Routine CoTurnAndCrossFadeMotion(std::string afterTurnMotion, float fadeTime);
    void FixUpRootBoneAndCrossFadeMotion(const std::string& motion, float fadeTime);
    void CrossFadeAndFitLocation(const std::string& motion, float fadeTime);
    engine::Routine CoPlay(std::string motion, float lessTime = 0);  // once, to its end
    engine::Routine BarkToPlayer(float duration);

    engine::Routine IntroToMMODoing();
    engine::Routine AfterCureDoing();
    engine::Routine IntroduceDogDoing();
    engine::Routine FarewellDoing();
    void PlayFarewellSound();

    std::string _bikeLickMotion = "Dog_Bike_Lick";
    Vec3 _introPosFromPlayer{81, 0, 65};  // from his head
    float _introYaw = 118;
    std::string _introMotion = "Dog_Bike_Begin";
    std::string _introSitMotion = "Wolf_Sit_Looping_A";
    float _introSitDuringTime = 7;
    std::string _introSitEndMotion = "Dog_Sit_End";
    Vec3 _locationOffsetAfterCure{-52, 0, 300};
    std::string _standMotion = "Dog_Stand";
    std::string _runMotion = "Dog_Run";
    std::string _walkMotion = "Dog_Walk";
    std::string _barkMotion = "Dog_Bark";
    std::string _happyMotion = "Dog_Jump";
    std::string _turnMotion = "Dog_Turn";
    std::string _idleMotion = "Dog_Idle";
    float _reactDistance = 500;
    float _followDistanceMin = 50;
    float _followDistanceMax = 700;
    float _walkToPOIDistance = 500;
    float _runSpeed = 500;
    float _walkSpeed = 200;
    float _appearDiatanceFromPlayer = 1000;
    float _distanceThreshould = 200;
    std::string _beaconName = "Beacon";
    float _barkDurationMin = 1, _barkDurationMax = 3;
    float _barkAtNormalProbability = 0.1f;
    float _chaseAtNormalProbability = 0.3f;
    float _idleAtNormalProbability = 0.1f;
    float _standAtNormalProbability = 0.5f;
    float _barkAfterChaseProbability = 0.3f;
    float _barkAfterAggressProbability = 0.3f;
    AudioClipType _farewellSound;
    float _turnMotionAcivateAngle = 120;

    engine::Vec2 _poiTilePos{0};
    bool _isMapIndicatorAdded = false;
    engine::Ref<engine::SceneObject> _beacon;
};
