/*
 * Builds the ribbon of a swing out of pairs of base and tip, in one of two ways. A live trail
 * measures how far the grip or the tip has gone and fills long steps with points on a curve. A
 * baked one plays recorded samples against its own clock and places them around the character's
 * root motion. Both hand their pairs to AddSegment. SetBaked has to come after TipTransform is set
 * and before emission starts, since both steps read what was set before.
 */
#include "render/animation/PlaneTrail.h"

#include <algorithm>
#include <limits>

#include "core/Maths.h"
#include "engine/app/Time.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/objects/SceneObject.h"
#include "engine/objects/Transform.h"
#include "render/animation/IAnimationEventPlayable.h"

using engine::Quat;
using engine::Vec3;
using namespace Utils;

REFLECT_COMPONENT(PlaneTrail, engine::Trail, FIELDS(_interpDeltaDistance), CALLS())

Vec3 PlaneTrail::TipPosition() const {
    return TipTransform ? TipTransform->Place().Position() : Place().Position();
}

void PlaneTrail::SetBaked(std::shared_ptr<const TrailData> data, IAnimationEventPlayable& character, float pushBase,
                          float timePassed) {
    _bakedData = std::move(data);
    _character = &character;
    _characterObject = &character.GetGameObject();
    _pushBase = pushBase;
    _tipLocalPosition = TipTransform ? TipTransform->Place().LocalPosition() : Vec3(0);
    _elapsedTime = timePassed;
    _index = 0;
}

void PlaneTrail::OnStartEmit() {
    _lastPosition = _prevInterPosition = Place().Position();
    _lastPosition2 = _prevInterPosition2 = TipPosition();
    _distanceMoved = 0;
    if (_characterObject)
        if (const auto* root = _character->GetRootMotion())
            _prevCenter = root->Place().Position();
}

void PlaneTrail::Record() {
    if (Option == FixOption::Baked)
        return RecordBaked();
    const Vec3 base = Place().Position(), tip = TipPosition();
    // The faster end counts, usually the tip, so a swing around a resting grip still adds
    // segments.
    _distanceMoved += std::max(glm::distance(base, _lastPosition), glm::distance(tip, _lastPosition2));
    if (_distanceMoved > std::numeric_limits<float>::epsilon() && _distanceMoved >= MinDistance) {
        if (ActivePoints().size() > 1) {
            // With a step of 10 and 25 moved, segments come at shares 0.4 and 0.8, then the one at
            // the end itself. A step of 0 or less would never end the loop, so 1 takes its place.
            const float step = _interpDeltaDistance > 0 ? _interpDeltaDistance : 1;
            const Vec3 next = 2.0f * base - _lastPosition, next2 = 2.0f * tip - _lastPosition2;
            for (float distance = step; distance < _distanceMoved; distance += step) {
                const float share = distance / _distanceMoved;
                AddSegment(Maths::CatmullRom(_prevInterPosition, _lastPosition, base, next, share),
                           Maths::CatmullRom(_prevInterPosition2, _lastPosition2, tip, next2, share));
            }
        }
        AddSegment(base, tip);
        _distanceMoved = 0;
    }
    _prevInterPosition = std::exchange(_lastPosition, base);
    _prevInterPosition2 = std::exchange(_lastPosition2, tip);
}

void PlaneTrail::RecordBaked() {
    const engine::SceneObject* root = _characterObject ? _character->GetRootMotion() : nullptr;
    // The clock stands still here too, so no samples are skipped while the root is missing.
    if (!root || !_bakedData)
        return;
    const float delta = engine::Time::Delta;
    const float before = std::exchange(_elapsedTime, _elapsedTime + delta);
    const Vec3 center = root->Place().Position();
    const Quat facing = _characterObject->Place().Rotation();
    const TrailData& data = *_bakedData;
    // The shortest of the three lists decides, so that uneven data is never read past its end.
    const std::size_t samples =
        std::min({data.Times.size(), data.BasePoints.size() / 3, data.BaseRotations.size() / 4});
    // A late start catches up at once: samples from before this frame get share 0, the previous
    // center. With 0.10 s before and a delta of 0.05, a sample at 0.12 gets share 0.4.
    for (; _index < samples && _elapsedTime >= data.Times[_index]; ++_index) {
        const float* point = &data.BasePoints[3 * _index];
        const float* turn = &data.BaseRotations[4 * _index];
        // Samples within this frame lie along the character's way in it.
        const float share = delta > 0 ? std::clamp((data.Times[_index] - before) / delta, 0.0f, 1.0f) : 1;
        const Vec3 base =
            TrailData::GetBasePosition({point[0], point[1], point[2]}, facing, glm::mix(_prevCenter, center, share));
        const Vec3 tip =
            TrailData::GetTipPosition(base, facing, Quat(turn[3], turn[0], turn[1], turn[2]), _tipLocalPosition);
        AddSegment(Maths::KeepDistancePos(base, tip, _pushBase), tip);
    }
    _prevCenter = center;
}

void PlaneTrail::AddSegment(Vec3 base, const Vec3& tip) {
    if (!HasActiveTrail())
        return;
    // Starts the new line where it meets the last one, so that the ribbon doesn't fold over itself
    // near the grip. Lines that don't meet keep their base.
    if (Option == FixOption::LessOverlap && !ActivePoints().empty()) {
        const engine::TrailPoint& last = ActivePoints().back();
        base = Maths::LineLineIntersect(base, tip, last.Position, last.Position2).value_or(base);
    }
    AddPoint({.Position = base, .Position2 = tip});
}
