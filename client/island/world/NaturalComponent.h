#pragma once

#include "engine/math/Vectors.h"

class KSprite;
class NaturalSpriteObject;

// What a kind of natural object does by itself: a tree falls, a shrub sways.
class NaturalComponent {
public:
    explicit NaturalComponent(NaturalSpriteObject& natural) : Natural(natural) {}
    virtual ~NaturalComponent() = default;

    engine::Vec3 Position() const;
    ::KSprite* KSprite() const;

    // It is switched off; the next natural object that its sprite shows starts afresh.
    virtual void Reset() {}

protected:
    NaturalSpriteObject& Natural;
};
