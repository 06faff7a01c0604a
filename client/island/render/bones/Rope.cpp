/*
 * Simulates ropes as chains of points, one per bone, with Verlet steps: a bone's speed is the
 * difference between its present and its previous position. RopeSetter builds the ropes and drives
 * them each late frame. An update pins both ends, repeats falling and length correction, and
 * finally turns the bones along the chain. Init has to come first, because it fills
 * `_oldPositions` to match `_bones`; until then an update does nothing.
 */
#include "render/bones/Rope.h"

#include <algorithm>

#include <glm/geometric.hpp>

#include "engine/app/Time.h"
#include "engine/assets/Assets.h"
#include "engine/documents/Document.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/objects/Transform.h"
#include "engine/render/Camera.h"
#include "engine/render/MeshRenderer.h"

using engine::SceneObject;
using engine::Vec3;

REFLECT_COMPONENT(Rope, engine::Component, FIELDS(_bones, _velocityGain, _gravityGain, _groundYLimit, _solveIteration),
                  CALLS())
REFLECT(RopeSetter::RopeSet, AttachmentA, AttachmentB, Length, Thickness)
REFLECT_COMPONENT(RopeSetter, engine::Component, FIELDS(_ropePrefab, _ropeSets), CALLS())

namespace {
constexpr Vec3 Gravity{0, -981, 0};
constexpr int MostIterations = 3;
}

void Rope::OnCreate() {
    std::erase_if(_bones, [](const engine::Ref<SceneObject>& bone) { return !bone; });
}

void Rope::Init(SceneObject& start, SceneObject& end, float length, float thickness) {
    if (_bones.empty())
        return;
    _attachmentStart = &start;
    _attachmentEnd = &end;
    _length = length;
    const Vec3 from = start.Place().Position(), way = end.Place().Position() - from;
    _oldPositions.clear();
    for (const auto& bone : _bones) {
        // Four bones start at 0, 0.25, 0.5 and 0.75 of the way; the first update pins the last one
        // to the end. Old and present positions are equal, so the rope starts without swing.
        const float share = static_cast<float>(_oldPositions.size()) / static_cast<float>(_bones.size());
        bone->Place().SetPosition(_oldPositions.emplace_back(from + way * share));
    }
    if (thickness > 0)
        Place().SetLocalScale(Vec3(thickness));
    _solveIteration = std::min(_solveIteration, MostIterations);
    _renderer = Object().GetInChildren<engine::SkinnedMeshRenderer>();
    if (_renderer)  // it hangs anywhere around the animal
        _renderer->Box = {Vec3(-1000), Vec3(1000)};
}

void Rope::UpdateBones() {
    if (!_renderer || _oldPositions.empty() || !_attachmentStart || !_attachmentEnd)
        return;
    Pin(0, _attachmentStart);
    Pin(_bones.size() - 1, _attachmentEnd);
    const bool isSeen = engine::Camera::AnySees(Object().Layer(), _renderer->WorldBounds());
    // A seen rope takes 4 steps in a frame of 0.1 s and 1 in a frame of 0.016 s. An unseen one
    // gets a single step however long the frame was.
    const int steps = isSeen ? static_cast<int>(engine::Time::Delta / TimeInterval) + 1 : 1;
    for (int step = 0; step < steps; ++step) {
        VerletIntegrate();
        SolveConstraints();
    }
    AlignBones();
}

void Rope::Pin(std::size_t index, const engine::Ref<SceneObject>& place) {
    _oldPositions[index] = place->Place().Position();
    _bones[index]->Place().SetPosition(_oldPositions[index]);
}

void Rope::VerletIntegrate() {
    for (std::size_t i = 1; i + 1 < _bones.size(); ++i) {
        const Vec3 now = _bones[i]->Place().Position();
        // The gain is negated here, so -0.94 keeps 94% of the last movement. Gravity adds -981 *
        // 0.03 * 0.03, about -0.88 per step at a gain of 1.
        Vec3 next =
            now + (now - _oldPositions[i]) * -_velocityGain + Gravity * (TimeInterval * TimeInterval * _gravityGain);
        next.y = std::max(next.y, _groundYLimit);
        // SolveConstraints moves the bone afterwards but leaves this value alone, so its
        // correction counts as movement in the next step.
        _oldPositions[i] = now;
        _bones[i]->Place().SetPosition(next);
    }
}

void Rope::SolveConstraints() {
    const float link = _length / static_cast<float>(_bones.size() - 1);
    for (int turn = 0; turn < _solveIteration; ++turn)
        for (std::size_t i = 1; i < _bones.size(); ++i)
            SolveDistanceConstraint(i - 1, i, link);
}

void Rope::SolveDistanceConstraint(std::size_t a, std::size_t b, float desired) {
    engine::Transform &first = _bones[a]->Place(), &second = _bones[b]->Place();
    const Vec3 way = second.Position() - first.Position();
    const float distance = glm::length(way);
    if (distance <= 0 || (IsFixed(a) && IsFixed(b)))
        return;
    // For a distance of 30 and a desired 25 the excess is 5: two free bones move 2.5 each, while
    // one beside a pinned end takes all 5. For bones too close together the excess is reversed and
    // pushes them apart.
    const Vec3 excess = way * ((distance - desired) / distance);
    const float share = IsFixed(a) || IsFixed(b) ? 1.0f : 0.5f;
    if (!IsFixed(a))
        first.SetPosition(first.Position() + excess * share);
    if (!IsFixed(b))
        second.SetPosition(second.Position() - excess * share);
}

// So that it stays round.
void Rope::AlignBones() {
    for (std::size_t i = 0; i + 1 < _bones.size(); ++i)
        _bones[i]->Place().LookAt(_bones[i + 1]->Place().Position());
    if (_bones.size() > 1)
        _bones.back()->Place().SetRotation(_bones[_bones.size() - 2]->Place().Rotation());
}

void RopeSetter::InitRopes() {
    const auto model =
        _ropePrefab.empty() || !_ropes.empty() ? nullptr : engine::Assets::Load<engine::Document>(_ropePrefab);
    if (!model)
        return;
    for (const RopeSet& set : _ropeSets) {
        SceneObject& object = model->Build();
        object.SetParent(&Object(), false);
        auto* rope = object.Get<Rope>();
        // A rope that lacks one of its places still gets into the list; without Init it has no
        // renderer, and UpdateBones returns at once.
        if (rope && set.AttachmentA && set.AttachmentB)
            rope->Init(*set.AttachmentB, *set.AttachmentA, set.Length, set.Thickness);
        _ropes.emplace_back(rope);
    }
}

void RopeSetter::OnLateFrame() {
    for (const auto& rope : _ropes)
        if (rope)
            rope->UpdateBones();
}
