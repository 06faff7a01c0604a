#pragma once

#include <memory>

#include "engine/render/Trail.h"
#include "render/animation/TrailData.h"

class IAnimationEventPlayable;

// What a weapon leaves in the air: a ribbon between its grip, where this sits, and its tip. A swing can also have been
// recorded before, and is then drawn beside whoever makes it.
class PlaneTrail : public engine::Trail {
public:
    enum class FixOption { None, LessOverlap, Baked };

    FixOption Option = FixOption::None;
    engine::Ref<engine::SceneObject> TipTransform;

    PlaneTrail() { MostPoints = 50; }
    // From `timePassed` seconds on; its base is moved a little towards the tip.
    void SetBaked(std::shared_ptr<const TrailData> data, IAnimationEventPlayable& character, float pushBase,
                  float timePassed);

    REFLECTED_COMPONENT(PlaneTrail)

protected:
    void OnStartEmit() override;
    void Record() override;

private:
    void RecordBaked();
    void AddSegment(engine::Vec3 base, const engine::Vec3& tip);
    engine::Vec3 TipPosition() const;

    float _interpDeltaDistance = 10;

    engine::Vec3 _lastPosition{0}, _lastPosition2{0};  // base and tip
    engine::Vec3 _prevInterPosition{0}, _prevInterPosition2{0};
    float _distanceMoved = 0;

    std::shared_ptr<const TrailData> _bakedData;
    IAnimationEventPlayable* _character = nullptr;
    engine::Ref<engine::SceneObject> _characterObject;  // gone when the character is
    float _pushBase = 0;
    engine::Vec3 _prevCenter{0};
    engine::Vec3 _tipLocalPosition{0};
    float _elapsedTime = 0;
    std::size_t _index = 0;
};
