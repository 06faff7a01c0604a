#pragma once

#include <vector>

#include "engine/math/Vectors.h"
#include "engine/objects/Component.h"

class IPosedBody;

// Turns a character's head towards what interests it. The look sweeps around the front of the body, never through its
// back, and fades in and out over a second.
class BoneLookAtTarget : public engine::Component {
public:
    bool AutoChangeTarget = true;  // it looks around by itself

    void SetActivated(bool isActivated);  // a change lets the head start from the motion's own pose

    // With `findHead`, at the head of that character; what has none changes nothing. Null for nothing.
    void SetLookTarget(engine::SceneObject* target, bool findHead);
    void ResetNextLookTargetChangeTime();

    // Now instead of later in this frame, for characters that move other things by their bones.
    void ForceUpdate();

    void OnFirstFrame() override;
    void OnLateFrame() override { ForceUpdate(); }

    REFLECTED_COMPONENT(BoneLookAtTarget)

private:
    using Vec3 = engine::Vec3;

    // A place around the head: how high, in which direction, how far.
    struct LookAtCoord {
        float Height = 0;
        float YawWorld = 0;
        float Distance2D = 0;

        static LookAtCoord FromWorldPos(const Vec3& targetPos, const Vec3& bodyPos);
        Vec3 ToWorldPos(const Vec3& bodyPos) const;
        static LookAtCoord Lerp(const LookAtCoord& from, const LookAtCoord& to, float myYawWorld, float share);
    };
    struct AffectedBone {
        engine::Ref<engine::SceneObject> Bone;
        float Weight;
    };

    void Init();
    void ChangeTarget();
    engine::SceneObject* FindRandomTarget() const;
    void MoveLook(const Vec3& forward, const Vec3& body);
    Vec3 LimitTargetPos(const Vec3& forward, Vec3 target, const Vec3& body) const;
    void CalcGlobalRatio(bool isAllowed);
    void TurnBones() const;

    engine::Ref<engine::SceneObject> _target;
    float _cullDistance = 1000;              // from the local player
    float _maxLookDistance = 1000;           // what is farther away loses its interest
    bool _onlyLookAtRunWalkStand = true;     // not while the character does something else
    engine::Ref<engine::SceneObject> _head;  // found through the character unless given
    float _inheritRatio = 0.5f;              // of the turn, from a bone to its parent
    int _numInherits = 1;                    // bones that turn, the head included
    Vec3 _fixBoneRotation{0, -90, -90};      // from a bone that looks along +z to the head's own axes
    float _yawLimitDeg = 120;
    float _pitchLimitDeg = 0;  // 0 for none
    float _distanceLimit = 100;
    float _headingSpeed = 2;

    bool _activated = false;
    IPosedBody* _characterOwner = nullptr;
    std::vector<AffectedBone> _affectedBones;
    bool _hasLooked = false;
    LookAtCoord _lastLookAtTarget;
    Vec3 _lastLookTargetPos{0};
    float _nextLookTargetChange = -1;
    float _globalRatio = 0;
    int _lastFrame = -1;
};
