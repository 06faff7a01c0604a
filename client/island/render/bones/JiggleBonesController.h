#pragma once

#include <vector>

#include "engine/math/Vectors.h"
#include "engine/objects/Component.h"

class IPosedBody;

// Lets soft parts swing: hair, hoods, tails. The tip of each such bone is pulled by springs to where the bone would
// point at rest, and by its weight; it does not get into the spheres that stand for the body.
class JiggleBonesController : public engine::Component {
public:
    using Vec3 = engine::Vec3;

    struct JiggleBoneData {
        engine::Ref<engine::SceneObject> Bone;
        float Length = 10;
        float TipMass = 0;
        bool UseForwardGravity = false;  // it pulls along the bone instead of down
        float YawStiffness = 100;
        float YawDamping = 10;
        float PitchStiffness = 100;
        float PitchDamping = 10;
        float AngleLimit = 45;  // degrees
        REFLECTED
    };
    struct SphereConstraint {
        engine::Ref<engine::SceneObject> Bone;
        Vec3 Center{0};  // beside the bone
        float Radius = 0;
        REFLECTED
    };

    void Reset();

    // Costume parts bring soft parts of their own: they become bones of this character, below those with the names that
    // the part knows, and go with the part. `type` says which part it is; 0 is the body itself.
    void Add(JiggleBonesController& source, const std::vector<engine::SceneObject*>& bones, int type);
    void Remove(int type);

    void OnCreate() override;
    void OnLateFrame() override;

    REFLECTED_COMPONENT(JiggleBonesController)

private:
    struct Sphere {
        Vec3 Centre;
        float Radius;
    };
    class JiggleBone {
    public:
        JiggleBone(const JiggleBoneData& data, int type);
        void Update(const std::vector<Sphere>& spheres);
        const JiggleBoneData& Data() const { return _data; }
        int Type() const { return _type; }

    private:
        void ApplyEuler(float delta, const Vec3& goal, float scale);
        void ApplySphereConstraint(const std::vector<Sphere>& spheres);
        Vec3 ApplyLimit(const Vec3& goal, const Vec3& root, float length);

        JiggleBoneData _data;
        int _type;
        Vec3 _basePos;  // at rest, beside the parent
        engine::Quat _baseRotation;
        Vec3 _forward{0}, _up{0}, _left{0};  // at rest, in the world
        float _lastUpdateTime = -1;
        Vec3 _tipPos{0};
        Vec3 _tipVel{0};
    };

    std::vector<JiggleBoneData> _jiggleBonesData;
    std::vector<SphereConstraint> _sphereConstraints;
    std::vector<JiggleBone> _jiggleBones;
    IPosedBody* _owner = nullptr;
};
