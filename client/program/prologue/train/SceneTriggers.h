#pragma once

#include <string>
#include <vector>

#include "engine/objects/Component.h"
#include "prologue/guide/PrologueGuideSystem.h"

namespace engine {
class ClipPlayer;
}

// A place in a scene where something happens when the player comes or goes: by default once each.
class TriggerOnce : public engine::Component {
public:
    void OnContactBegin(engine::Collider& other) override;
    void OnContactEnd(engine::Collider& other) override;

    REFLECTED_COMPONENT(TriggerOnce)

protected:
    // Whether that was it; else the next contact counts, too.
    virtual bool TriggerEntered(engine::Collider& other) = 0;
    virtual bool TriggerExited(engine::Collider&) { return true; }

private:
    bool IsWanted(const engine::Collider& other, bool isDone) const;

    bool _bDisableAfterTouched = true;
    bool _playerOnly = true;
    bool _bEntered = false;
    bool _bExited = false;
};

// What an object does when its time has come, by the name of an operation of its components.
struct SceneMessage {
    engine::Ref<engine::SceneObject> Listener;  // made active first
    std::string Command;
    REFLECTED

    void Send() const;
};

// Somebody walks somewhere.
class TriggerActing : public TriggerOnce {
public:
    void BeginEvent();
    REFLECTED_COMPONENT(TriggerActing)

protected:
    bool TriggerEntered(engine::Collider&) override;

private:
    engine::Routine Walk();

    engine::Ref<engine::SceneObject> _actor;
    std::string _walkMotion, _afterWalkMotion;
    float _moveSpeed = 200;
    engine::Vec3 _moveDestPosition{0};
    float _destYaw = 0;
    SceneMessage _onFinish;
};

// The camera looks there for a while.
class TriggerPanningCamera : public TriggerOnce {
public:
    void BeginEvent();
    void EndEvent();
    REFLECTED_COMPONENT(TriggerPanningCamera)

protected:
    bool TriggerEntered(engine::Collider&) override;

private:
    float _duration = 3, _cameraPanningTime = 0.3f, _cameraReturningTime = 0.3f;
    float _fovRatio = 1, _fovTime = 0.3f;
    engine::Vec3 _cameraTargetPosRel{100, 100, 100};
    std::string _onFinishCmd;  // for the manager
};

class TriggerActivateTarget : public TriggerOnce {
public:
    REFLECTED_COMPONENT(TriggerActivateTarget)

protected:
    bool TriggerEntered(engine::Collider&) override;

private:
    std::vector<engine::Ref<engine::SceneObject>> _targetObjects;
    bool _activateTarget = true;
    float _delay = 0;
};

// For scenes that others make: the player is elsewhere at once.
class TriggerTeleport : public TriggerOnce {
public:
    REFLECTED_COMPONENT(TriggerTeleport)

protected:
    bool TriggerEntered(engine::Collider& other) override;

private:
    engine::Vec3 _teleportTo{0};  // the origin for where the trigger is
};

// For scenes that others make: the player stands still for a while.
class TriggerPlayerMoveLock : public TriggerOnce {
public:
    void BeginEvent();
    void EndEvent();
    REFLECTED_COMPONENT(TriggerPlayerMoveLock)

protected:
    bool TriggerEntered(engine::Collider&) override;

private:
    float _duration = 3;
};

class TriggerCallFunction : public TriggerOnce {
public:
    REFLECTED_COMPONENT(TriggerCallFunction)

protected:
    bool TriggerEntered(engine::Collider&) override { return Call(_onTriggerEnter); }
    bool TriggerExited(engine::Collider&) override { return Call(_onTriggerExit); }

private:
    bool Call(const std::string& operation) const;

    engine::Ref<engine::SceneObject> _targetObj;
    std::string _onTriggerEnter, _onTriggerExit;
};

class TriggerSetNextGuide : public TriggerOnce {
public:
    REFLECTED_COMPONENT(TriggerSetNextGuide)

protected:
    bool TriggerEntered(engine::Collider&) override;

private:
    PrologueGuideState _nextGuideName{};
};

// A door that opens for whoever comes.
class TriggerDoorController : public engine::Component {
public:
    enum class DoorStyle { RotateDoor, SlidingDoor };
    REFLECTED_MEMBER_ENUM(DoorStyle)

    void SetTarget(engine::SceneObject* door);
    void DoorOpen();
    void DoorClose();

    void OnCreate() override;
    void OnContactBegin(engine::Collider& other) override;
    void OnContactEnd(engine::Collider& other) override;

    REFLECTED_COMPONENT(TriggerDoorController)

private:
    void Move(const engine::Vec3& to, const std::string& sound);

    engine::Ref<engine::SceneObject> _targetDoor;
    engine::Vec3 _destAngles{0, 0, 90}, _destSlides{150, 0, 0}, _initDoorPos{0};
    std::string _doorOpenSound, _doorCloseSound;
    DoorStyle _doorStyle = DoorStyle::SlidingDoor;
    float _duration = 0.5f;
};

// For scenes that others make: a part of the train that moves while something is inside, as its first child shows.
class Train3 : public engine::Component {
public:
    void OnContactBegin(engine::Collider& other) override;
    void OnContactEnd(engine::Collider& other) override;
    REFLECTED_COMPONENT(Train3)

private:
    engine::ClipPlayer* Anim() const;
};

// Whoever is in a part of the train looks into it.
class TriggerTrainCoverController : public engine::Component {
public:
    void OnContactBegin(engine::Collider& other) override;
    void OnContactEnd(engine::Collider& other) override;
    REFLECTED_COMPONENT(TriggerTrainCoverController)

private:
    int positionalValue = 0;
};

// Gives the doors of the train to their triggers: "Trigger_train_01_door" opens "train_01_door".
class TriggersManager : public engine::Component {
public:
    void OnFirstFrame() override;
    REFLECTED_COMPONENT(TriggersManager)
};
