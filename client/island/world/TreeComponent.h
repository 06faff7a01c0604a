#pragma once

#include <memory>

#include "engine/math/Vectors.h"
#include "world/NaturalComponent.h"

namespace engine {
class Routine;
}

// Sheds leaves when something large brushes it; when it is felled it falls over, fades and leaves a stump for a while.
class TreeComponent : public NaturalComponent {
public:
    explicit TreeComponent(NaturalSpriteObject& natural);
    ~TreeComponent() override;

    float SpriteHeight = 10;

    void BeginShake(bool emitParticle) const;
    void OnLoot();
    void Reset() override;

private:
    engine::Routine Fall();
    engine::Routine FadeStump();
    void AddStump();
    void PlaceStump() const;
    void DropStump();
    void Tilt(float degrees) const;

    std::unique_ptr<::KSprite> _stumpSprite;
    engine::Vec3 _stumpPlace{0};
    engine::Quat _stumpRotation{1, 0, 0, 0};
};
