#pragma once

#include <functional>

#include "engine/math/Curve.h"
#include "engine/math/Gradient.h"
#include "engine/render/Mesh.h"
#include "engine/render/Renderer.h"

namespace engine {

// A value that each particle draws for itself.
struct Spread {
    float Low = 1;
    float High = 1;
    float Draw() const;
    REFLECTED
};

enum class EmitterShape {
    Point,
    Sphere,  // in all directions from within ShapeSize
    Disc,    // flat on the ground, upwards
    Cone,    // upwards, up to ShapeAngle to the side, from a disc of ShapeSize
    Box,     // from within a box of ShapeBox, upwards
};
REFLECTED_ENUM(EmitterShape)

// Many small pictures that fly out and fade. "Up" is the object's own; a system below another object plays and stops
// along with it.
class ParticleSystem : public Renderer {
public:
    float Duration = 1;  // seconds of emitting
    bool Loops = true;
    bool PlaysAtStart = true;
    float Delay = 0;
    float Rate = 10;  // particles a second
    int Burst = 0;    // and so many at once, at the start of each round
    int MostParticles = 200;

    EmitterShape Shape = EmitterShape::Cone;
    float ShapeSize = 0;
    float ShapeAngle = 20;  // degrees
    Vec3 ShapeBox{0};

    Spread Lifetime;  // seconds
    Spread Speed{50, 50};
    Spread StartSize{10, 10};
    Spread StartAngle{0, 0};  // degrees
    Spread Turn{0, 0};        // degrees a second
    Color StartColor;
    Vec3 Pull{0};        // in the world, such as gravity
    float Drag = 0;      // share of the speed that is lost in a second
    Curve SizeOverLife;  // times StartSize; over a life that goes from 0 to 1. Without keys it stays
    Gradient ColorOverLife;
    float Stretch = 0;                                // seconds of its flight that a particle is drawn long
    bool MovesAlong = false;                          // particles stay beside the object rather than in the world
    bool LiesFlat = false;                            // on the ground, rather than facing the camera
    std::function<bool(const Vec3& end)> IsKeptOff;   // leaves out those whose way would end there
    std::function<bool(const Vec3& place)> IsHidden;  // doesn't draw those that are there now
    int TilesX = 1, TilesY = 1;  // pictures in the texture, played once in a life from the upper left

    // With all systems below the object.
    void Play();
    void Stop(bool removesParticles = false);
    void Skip(float seconds);  // as if they had played that long already
    void Emit(int count);
    bool IsEmitting() const { return _isEmitting; }
    bool IsAlive() const;  // some system still emits or has particles
    int Count() const { return static_cast<int>(_particles.size()); }

    Bounds LocalBounds() const override;
    Bounds WorldBounds() const override { return _box; }

    void OnEnable() override;
    void OnDisable() override;
    void OnLateFrame() override;

    REFLECTED_COMPONENT(ParticleSystem)

protected:
    void AddParts(const Camera& camera, DrawList& list) override;

private:
    struct Particle {
        Vec3 Position;
        Vec3 Velocity;
        float Age = 0;
        float Life = 1;
        float Size = 1;
        float Angle = 0;  // radians
        float Turn = 0;
    };

    void EmitOne(float age);
    void Advance(float delta);
    void EmitDue(float delta);
    void AddQuad(const Particle& particle, const glm::mat4& view, const glm::mat4& toWorld);

    std::vector<Particle> _particles;
    float _time = 0;
    float _due = 0;  // particles that are owed, as a fraction
    bool _isEmitting = false;
    Bounds _box;
    Mesh _mesh;  // in the world, made for each camera
};
}
