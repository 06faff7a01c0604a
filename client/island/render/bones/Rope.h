#pragma once

#include <string>
#include <vector>

#include "engine/math/Vectors.h"
#include "engine/objects/Component.h"

namespace engine {
class SkinnedMeshRenderer;
}

// A rope between two places that swings and sags. Its model is a chain of bones beside each other.
class Rope : public engine::Component {
public:
    using Vec3 = engine::Vec3;

    void Init(engine::SceneObject& start, engine::SceneObject& end, float length, float thickness);  // 0 as it is made
    void UpdateBones();

    void OnCreate() override;

    REFLECTED_COMPONENT(Rope)

private:
    static constexpr float TimeInterval = 0.03f;  // seconds of a step

    bool IsFixed(std::size_t index) const { return index == 0 || index + 1 == _bones.size(); }
    void Pin(std::size_t index, const engine::Ref<engine::SceneObject>& place);
    void VerletIntegrate();
    void SolveConstraints();
    void SolveDistanceConstraint(std::size_t a, std::size_t b, float desired);
    void AlignBones();

    std::vector<engine::Ref<engine::SceneObject>> _bones;
    float _velocityGain = -0.94f;  // how much of its swing is left, below 0
    float _gravityGain = 1;
    float _groundYLimit = 0;
    int _solveIteration = 3;

    engine::Ref<engine::SceneObject> _attachmentStart, _attachmentEnd;
    float _length = 0;
    std::vector<Vec3> _oldPositions;
    engine::Ref<engine::SkinnedMeshRenderer> _renderer;
};

// Holds the reins of a bridle: a rope for each pair of places.
class RopeSetter : public engine::Component {
public:
    struct RopeSet {
        engine::Ref<engine::SceneObject> AttachmentA;
        engine::Ref<engine::SceneObject> AttachmentB;
        float Length = 0;
        float Thickness = 0;
        REFLECTED
    };

    void InitRopes();  // once: before that there are none

    void OnLateFrame() override;

    REFLECTED_COMPONENT(RopeSetter)

private:
    std::string _ropePrefab;
    std::vector<RopeSet> _ropeSets;
    std::vector<engine::Ref<Rope>> _ropes;
};
