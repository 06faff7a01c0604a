#pragma once

#include <span>
#include <string_view>
#include <vector>

#include "engine/math/Vectors.h"
#include "engine/objects/Component.h"

class IPosedBody;

// Lets a character's body jolt where it is hit, on top of its motion. Hands and feet stay where the motion has them.
class BoneFlinchingController : public engine::Component {
public:
    void TakeBoneFlinching(engine::SceneObject* flinchBone);  // null ends the one before

    // Now instead of later in this frame, for characters that move other things by their bones.
    void ForceUpdateFirst();

    // How far the jolt has swung at a share of its time. Without samples, as bodies do.
    static float SampleFlinching(float flPercent, std::span<const engine::Vec2> flinchingLerpSample = {});

    void OnFirstFrame() override;
    void OnFrame() override;
    void OnLateFrame() override { ForceUpdateFirst(); }

    REFLECTED_COMPONENT(BoneFlinchingController)

private:
    struct BoneFlinchInfo {
        engine::Ref<engine::SceneObject> BoneFlinchHitBone;
        engine::Vec3 BoneFlinchInitialDisplace;  // degrees at full swing
    };
    struct LimbBoneInfo {
        engine::Ref<engine::SceneObject> Transform;
        float CancelingWeight;
        engine::Vec3 Position{0};  // before the jolt
        engine::Quat Rotation{1, 0, 0, 0};
        void StoreCurrentOrientations();
        void CancelingOrientations() const;
    };

    // A bone as it was before the jolt. Motions don't turn and move every bone in every frame, so it has to be put
    // back.
    struct MovedBone {
        explicit MovedBone(engine::SceneObject& bone);
        void PutBack() const;
        engine::Ref<engine::SceneObject> Bone;
        engine::Vec3 Position;
        engine::Quat Rotation;
    };

    static bool IsLimbBone(std::string_view boneName);
    static bool IsFlinchProhibitedBone(const engine::SceneObject& bone);
    void CacheLimbBones(engine::SceneObject& object);
    void UpdateCancelingLimbBones(const engine::SceneObject& flinchBone);
    void Jolt(float share);

    bool _isLimbCanceling = true;
    int _numIter = 3;  // bones that jolt
    float _cullDistance = 1000;
    float _flinchDeg = 2;
    float _flinchDuration = 1;

    IPosedBody* _characterOwner = nullptr;
    std::vector<engine::Ref<engine::SceneObject>> _limbBones;
    std::vector<LimbBoneInfo> _cancelingLimbBones;
    std::vector<BoneFlinchInfo> _boneFlinchList;
    std::vector<MovedBone> _movedBones;
    float _boneFlinchBeginTime = -1;
    int _lastFrame = -1;
};
