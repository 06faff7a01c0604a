/*
 * Emits, moves and draws particles, which lie in the world or, with MovesAlong, in the object's
 * own space. Each late frame ages the old particles, then emits the ones that fell due, then
 * measures the box that culling and sorting can use. Drawing builds one quad for each visible
 * particle anew for every camera. Play, Stop, Skip and IsAlive cover the systems below the object
 * too, while Emit concerns this one alone.
 */
#include "engine/render/ParticleSystem.h"

#include <cmath>
#include <glm/geometric.hpp>
#include <glm/gtc/constants.hpp>
#include <glm/gtc/quaternion.hpp>
#include <glm/matrix.hpp>
#include <glm/trigonometric.hpp>

#include "engine/app/Time.h"
#include "engine/math/Random.h"
#include "engine/math/VectorTypes.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/render/Camera.h"

namespace engine {

REFLECT(Spread, Low, High)
REFLECT_ENUM(EmitterShape, Point, Sphere, Disc, Cone, Box)
REFLECT_COMPONENT(ParticleSystem, Renderer,
                  FIELDS(Duration, Loops, PlaysAtStart, Delay, Rate, Burst, MostParticles, Shape, ShapeSize, ShapeAngle,
                         ShapeBox, Lifetime, Speed, StartSize, StartAngle, Turn, StartColor, Pull, Drag, SizeOverLife,
                         ColorOverLife, Stretch, MovesAlong, LiesFlat, TilesX, TilesY),
                  CALLS())

namespace {
Vec3 OnSphere() {
    // An even height together with an even angle spreads points evenly over a sphere; two even
    // angles would crowd them at the poles.
    const float height = Random::Range(-1.0f, 1.0f), angle = Random::Range(0.0f, glm::two_pi<float>());
    const float radius = std::sqrt(1 - height * height);
    return {radius * std::cos(angle), height, radius * std::sin(angle)};
}

Vec3 OnDisc(float radius) {
    // The root keeps the density even: the inner half of the radius holds a quarter of the area
    // and so gets a quarter of the points.
    const float distance = radius * std::sqrt(Random::Value()), angle = Random::Range(0.0f, glm::two_pi<float>());
    return {distance * std::cos(angle), 0, distance * std::sin(angle)};
}
}

float Spread::Draw() const {
    return Low == High ? Low : Random::Range(Low, High);
}

void ParticleSystem::OnEnable() {
    Renderer::OnEnable();
    _box = {Place().Position(), Place().Position()};
    if (PlaysAtStart) {
        // Time below zero is the delay still to wait; EmitDue emits nothing until it has run out.
        _time = -Delay;
        _due = 0;
        _isEmitting = true;
    }
}

void ParticleSystem::OnDisable() {
    Renderer::OnDisable();
    _particles.clear();
    _isEmitting = false;
}

void ParticleSystem::Play() {
    for (ParticleSystem* system : Object().GetAllInChildren<ParticleSystem>()) {
        system->_time = -system->Delay;
        system->_due = 0;
        system->_isEmitting = true;
    }
}

void ParticleSystem::Stop(bool removesParticles) {
    for (ParticleSystem* system : Object().GetAllInChildren<ParticleSystem>()) {
        system->_isEmitting = false;
        if (removesParticles)
            system->_particles.clear();
    }
}

void ParticleSystem::Skip(float seconds) {
    // Short steps keep pull and drag close to what frames would have given: 0.25 seconds become
    // 0.1, 0.1 and 0.05.
    constexpr float Step = 0.1f;
    for (ParticleSystem* system : Object().GetAllInChildren<ParticleSystem>())
        for (float left = seconds; left > 0; left -= Step) {
            const float delta = std::min(left, Step);
            system->Advance(delta);
            if (system->_isEmitting)
                system->EmitDue(delta);
        }
}

bool ParticleSystem::IsAlive() const {
    const auto systems = Object().GetAllInChildren<ParticleSystem>();
    return std::any_of(systems.begin(), systems.end(),
                       [](const ParticleSystem* system) { return system->_isEmitting || !system->_particles.empty(); });
}

void ParticleSystem::Emit(int count) {
    for (int i = 0; i < count; ++i)
        EmitOne(0);
}

void ParticleSystem::EmitOne(float age) {
    // A full system drops the particle. EmitDue counts it as paid all the same, so no backlog
    // bursts out once there is room.
    if (Count() >= MostParticles)
        return;
    Vec3 start(0), direction(0, 1, 0);
    switch (Shape) {
        case EmitterShape::Point:
            break;
        case EmitterShape::Sphere:
            direction = OnSphere();
            // The cube root fills the ball evenly: a draw of 0.125 lands at half of ShapeSize,
            // within which lies an eighth of the volume.
            start = direction * ShapeSize * std::cbrt(Random::Value());
            break;
        case EmitterShape::Disc:
            start = OnDisc(ShapeSize);
            break;
        case EmitterShape::Cone: {
            start = OnDisc(ShapeSize);
            // Picks a point on a disc one unit above the start; at 45 degrees it lies up to 1
            // aside. The limit of 89 keeps the tangent from growing without end.
            const Vec3 aside = OnDisc(std::tan(glm::radians(std::min(ShapeAngle, 89.0f))));
            direction = glm::normalize(Vec3(aside.x, 1, aside.z));
            break;
        }
        case EmitterShape::Box:
            start = ShapeBox * Vec3(Random::Range(-0.5f, 0.5f), Random::Range(-0.5f, 0.5f), Random::Range(-0.5f, 0.5f));
            break;
    }
    Particle particle{.Position = start, .Velocity = direction * Speed.Draw(), .Age = age};
    if (!MovesAlong) {
        particle.Position = Place().ToWorld(start);
        particle.Velocity = Place().Rotation() * particle.Velocity;
    }
    // Never zero, because AddQuad divides by it.
    particle.Life = std::max(0.001f, Lifetime.Draw());
    // The end is that of a straight flight at the first velocity; Pull and Drag don't count.
    if (IsKeptOff && IsKeptOff(particle.Position + particle.Velocity * particle.Life))
        return;
    particle.Size = StartSize.Draw();
    particle.Angle = glm::radians(StartAngle.Draw());
    particle.Turn = glm::radians(Turn.Draw());
    // Catches up on the part of the frame since the particle fell due.
    particle.Position += particle.Velocity * age;
    _particles.push_back(particle);
}

void ParticleSystem::Advance(float delta) {
    // Pull is given in the world, so it is turned into the object's space when the velocities are
    // kept there.
    const Vec3 pull = MovesAlong ? glm::inverse(Place().Rotation()) * Pull : Pull;
    // With Drag 0.5 and a step of 0.1 seconds, 0.95 of the speed stays. The lower limit stops a
    // long step from turning particles round.
    const float kept = std::max(0.0f, 1 - Drag * delta);
    for (Particle& particle : _particles) {
        particle.Age += delta;
        particle.Velocity = (particle.Velocity + pull * delta) * kept;
        particle.Position += particle.Velocity * delta;
        particle.Angle += particle.Turn * delta;
    }
    std::erase_if(_particles, [](const Particle& particle) { return particle.Age >= particle.Life; });
}

void ParticleSystem::EmitDue(float delta) {
    const float before = _time;
    _time += delta;
    if (_time < 0)
        return;
    // Keeps the divisions below from meeting a Duration of zero.
    const float round = std::max(Duration, 0.001f);
    // A looping system bursts again when the step enters a new round: with Duration 2, going from
    // 1.9 to 2.1 takes the rounded number from 0 to 1.
    if (before <= 0 || (Loops && std::floor(_time / round) > std::floor(before / round)))
        Emit(Burst);
    // Counts only the part of the step after the delay and, without Loops, before the end. With
    // Duration 1, a step from 0.95 to 1.05 emits for 0.05 seconds.
    const float emitting = std::min(delta, _time) - (Loops ? 0 : std::max(0.0f, std::min(delta, _time - round)));
    _due += Rate * std::max(0.0f, emitting);
    // At Rate 10 with 2.5 owed, particles start at ages 0.15 and 0.05, and 0.5 stays owed for the
    // next step.
    for (; _due >= 1; _due -= 1)
        EmitOne(Rate > 0 ? (_due - 1) / Rate : 0);  // spread over the frame
    if (!Loops && _time >= round)
        _isEmitting = false;
}

void ParticleSystem::OnLateFrame() {
    // Old particles move before new ones come, since EmitOne has already moved those by their age.
    Advance(Time::Delta);
    if (_isEmitting)
        EmitDue(Time::Delta);

    const glm::mat4 toWorld = MovesAlong ? Place().World() : glm::mat4(1);
    float reach = 0;
    _box = {Place().Position(), Place().Position()};
    for (const Particle& particle : _particles) {
        _box.Include(Vec3(toWorld * Vec4(particle.Position, 1)));
        // A whole Size rather than half covers corners at any angle: those of a square of 10 lie
        // about 7.1 from its centre.
        reach = std::max(reach, particle.Size + glm::length(particle.Velocity) * Stretch);
    }
    _box = {_box.Min - reach, _box.Max + reach};
}

Bounds ParticleSystem::LocalBounds() const {
    return Transformed(_box, glm::inverse(Place().World()));
}

void ParticleSystem::AddQuad(const Particle& particle, const glm::mat4& view, const glm::mat4& toWorld) {
    const float life = particle.Age / particle.Life;
    const float half = particle.Size * 0.5f * (SizeOverLife.Keys.empty() ? 1 : SizeOverLife.At(life));
    // The rows of the view's rotation are the camera's axes in the world, so quads built on them
    // face it.
    const Vec3 right = LiesFlat ? Vec3(1, 0, 0) : Vec3(view[0][0], view[1][0], view[2][0]);
    const Vec3 up = LiesFlat ? Vec3(0, 0, 1) : Vec3(view[0][1], view[1][1], view[2][1]);
    const Vec3 centre = toWorld * Vec4(particle.Position, 1);

    Vec3 across, along;
    if (const Vec3 flight = glm::mat3(toWorld) * particle.Velocity * Stretch; glm::dot(flight, flight) > 0) {
        // Takes away the part of the flight that points out of the quad's plane. What is left can
        // be nearly nothing, hence the lower limit on the length.
        const Vec3 seen = flight - glm::cross(right, up) * glm::dot(flight, glm::cross(right, up));
        const float length = std::max(glm::length(seen), 0.0001f);
        // With a half size of 5 and a visible flight of 5, this reaches 7.5 each way: 15 long and
        // still 10 wide. Angle plays no part here.
        along = seen / length * (half + length * 0.5f);
        across = glm::cross(seen / length, glm::cross(right, up)) * half;
    } else {
        const float c = std::cos(particle.Angle) * half, s = std::sin(particle.Angle) * half;
        across = right * c + up * s;
        along = up * c - right * s;
    }
    const Vec3 corners[] = {centre - across - along, centre - across + along, centre + across + along,
                            centre + across - along};
    _mesh.Positions.insert(_mesh.Positions.end(), std::begin(corners), std::end(corners));

    const int tiles = TilesX * TilesY;
    // The limit is needed for a life of 1 or more, which a particle can have when it was emitted
    // at an age beyond its Life.
    const int tile = std::min(tiles - 1, static_cast<int>(life * static_cast<float>(tiles)));
    const Vec2 size(1.0f / static_cast<float>(TilesX), 1.0f / static_cast<float>(TilesY));
    // Rows count from the top while v grows upwards. With 4 by 2 tiles, a life of 0.6 gives tile
    // 4, in column 0 of the second row, so `low` is (0, 0).
    const Vec2 low(static_cast<float>(tile % TilesX) * size.x, 1 - static_cast<float>(tile / TilesX + 1) * size.y);
    const Vec2 uvs[] = {low, low + Vec2(0, size.y), low + size, low + Vec2(size.x, 0)};
    _mesh.Uvs.insert(_mesh.Uvs.end(), std::begin(uvs), std::end(uvs));

    const Color tint = ColorOverLife.At(life);
    _mesh.Colors.insert(_mesh.Colors.end(), 4,
                        {StartColor.R * tint.R, StartColor.G * tint.G, StartColor.B * tint.B, StartColor.A * tint.A});
}

void ParticleSystem::AddParts(const Camera& camera, DrawList& list) {
    if (_particles.empty())
        return;
    const glm::mat4 view = camera.View();
    const glm::mat4 toWorld = MovesAlong ? Place().World() : glm::mat4(1);
    _mesh.Positions.clear();
    _mesh.Uvs.clear();
    _mesh.Colors.clear();
    for (const Particle& particle : _particles)
        if (!IsHidden || !IsHidden(Vec3(toWorld * Vec4(particle.Position, 1))))
            AddQuad(particle, view, toWorld);
    if (_mesh.Positions.empty())
        return;
    _mesh.SetQuads(_mesh.Positions.size() / 4);
    // The corners are in the world already, so no World matrix goes along.
    AddMesh(_mesh, {.MayMerge = true}, _box.Centre(), list);
}
}
