/*
 * Plays the felling of a tree and the shedding of its leaves. OnLoot starts the effects, sets a
 * stump where the tree stands and starts Fall, which tilts and fades the tree, then fades the
 * stump and hides the tree's sprite. The stump belongs to this component, and DropStump removes it
 * after its fade, on Reset or on destruction, whichever comes first.
 */
#include "world/TreeComponent.h"

#include <algorithm>
#include <cmath>

#include "engine/app/Time.h"
#include "engine/objects/World.h"
#include "engine/physics/Collider.h"
#include "engine/routines/Routine.h"
#include "render/MainCamera.h"
#include "render/particles/ParticleManager.h"
#include "sound/SoundManager.h"
#include "world/KSprite.h"
#include "world/NaturalObject.h"
#include "world/SpriteManager.h"

using engine::Vec3;

namespace {
constexpr const char* TreeFellingSound = "Prop_tree_felling_01";
constexpr const char* TreeBouncingSound = "Prop_tree_fallground_01";

// Degrees, and real seconds since the last blow.
constexpr float FallenAngle = 45, Bouncing1Angle = 0.5f, Bouncing2Angle = -0.2f;
constexpr float Bouncing1Time = 4, Bouncing2Time = 4.2f, Bouncing3Time = 4.3f, FadingOutTime = 6;
constexpr float CurveFactor = 6;

void EmitBeforeAll(const char* path, const Vec3& position, const engine::Quat& rotation = {1, 0, 0, 0}) {
    ParticleManager::Emit(path, {.Position = position, .Rotation = rotation, .ComeForwardToCamera = true});
}

float TiltAt(float time) {
    // The sixth power makes the fall start slowly: at 2 seconds the tilt is 45.5 / 64, about 0.7
    // degrees.
    if (time < Bouncing1Time)
        return (FallenAngle + Bouncing1Angle) * std::pow(time / Bouncing1Time, CurveFactor);
    if (time < Bouncing2Time)
        return FallenAngle +
               std::lerp(Bouncing1Angle, Bouncing2Angle, (time - Bouncing1Time) / (Bouncing2Time - Bouncing1Time));
    if (time < Bouncing3Time)
        return FallenAngle + Bouncing2Angle * (1 - (time - Bouncing2Time) / (Bouncing3Time - Bouncing2Time));
    return FallenAngle;
}
}

TreeComponent::TreeComponent(NaturalSpriteObject& natural) : NaturalComponent(natural) {
    SoundManager::PrepareEvent(TreeFellingSound);
    SoundManager::PrepareEvent(TreeBouncingSound);
}

TreeComponent::~TreeComponent() {
    DropStump();
}

void TreeComponent::BeginShake(bool emitParticle) const {
    if (emitParticle)
        EmitBeforeAll("Particle/LeafParticle.prefab", Position() + Vec3(0, SpriteHeight, 0));
}

void TreeComponent::OnLoot() {
    if (!Natural.Object().IsActive())
        return;
    constexpr float ParticleEmitHeight = 300;
    EmitBeforeAll("Particle/Tree_Crash_01.prefab", Position() + Vec3(0, ParticleEmitHeight, 0));
    SoundManager::PlayEvent(TreeFellingSound, SoundPosition::Fix(Position()));
    if (auto* collider = Natural.Object().Get<engine::Collider>())
        collider->SetEnabled(false);  // nobody deals with it any more
    // Has to come before Fall, since the stump copies the rotation of the sprite, which the tilt
    // changes.
    AddStump();
    Natural.StartRoutine(Fall());
}

engine::Routine TreeComponent::Fall() {
    const double start = engine::RealTime();
    bool hasHitTheGround = false;
    for (float time = 0; time < FadingOutTime; time = static_cast<float>(engine::RealTime() - start)) {
        KSprite()->SetAlpha(1 - time / FadingOutTime);
        if (_stumpSprite)
            _stumpSprite->CheckLoaded();
        Tilt(TiltAt(time));
        // A frame seldom lands on 4 seconds exactly, so the first one at or past it plays the
        // impact, and the flag keeps later ones from repeating it.
        if (time >= Bouncing1Time && !std::exchange(hasHitTheGround, true)) {
            SoundManager::PlayEvent(TreeBouncingSound, SoundPosition::Fix(Position()));
            // 150 and -150 along the ground make 212.13, the same as the height, so the point lies
            // 45 degrees up, like the fallen tree, and 300 away.
            const Vec3 treetop(150, 212.13203f, -150);
            const Vec3 forward = MainCamera::HasInstance() ? MainCamera::Instance()->Place().Forward() : Vec3(0);
            EmitBeforeAll("Particle/FX_Prop_Tree_Fallground_01.prefab", Position() + treetop + forward * 500.0f,
                          engine::FromEulerAngles({270, 180, 0}));
        }
        co_await engine::NextFrame();
    }
    // The loop ends without drawing an alpha of 0, so the last trace is cleared here.
    KSprite()->SetAlpha(0);
    co_await FadeStump();
    KSprite()->Hide();
}

// To the side, in the plane of the picture.
void TreeComponent::Tilt(float degrees) const {
    KSprite()->Object().Place().SetLocalRotation(engine::FromEulerAngles({0, 45, -degrees}));
}

void TreeComponent::AddStump() {
    // Without a stump name there is no stump, which is why Fall, FadeStump and DropStump check for
    // one.
    if (_stumpSprite || KSprite()->StumpName.empty())
        return;
    _stumpSprite = SpriteManager::Instance()->CreateSprite(SpriteObjectType::Shrub, KSprite()->StumpName);
    _stumpSprite->Object().Name = "Stump";
    // Its picture may come later, and puts it somewhere else then.
    _stumpPlace = KSprite()->Object().Place().Position() + Vec3(0, 0, 0.1f);
    _stumpRotation = KSprite()->Object().Place().Rotation();
    _stumpSprite->TransformUpdated.Add([this] { PlaceStump(); });
    PlaceStump();
}

void TreeComponent::PlaceStump() const {
    engine::SceneObject& stump = _stumpSprite->Object();
    const engine::Transform& tree = KSprite()->Object().Place();
    stump.Place().SetPosition(_stumpPlace);
    stump.Place().SetRotation(_stumpRotation);
    // The scale is read from the tree each time, while place and rotation were stored before the
    // fall and do not follow it.
    stump.Place().SetLocalScale(Vec3(tree.LocalScale().x, tree.LocalScale().y, 1));
}

engine::Routine TreeComponent::FadeStump() {
    constexpr float Duration = 2;
    // Counts down frame time, where Fall measures real time. Checking the sprite each frame ends
    // the fade if Reset has dropped the stump meanwhile.
    for (float remaining = Duration; _stumpSprite && remaining > 0; remaining -= engine::Time::Delta) {
        _stumpSprite->SetAlpha(std::min(remaining / Duration, 1.0f));
        co_await engine::NextFrame();
    }
    DropStump();
}

void TreeComponent::DropStump() {
    // The object is reached through the sprite, so it has to go first.
    if (_stumpSprite)
        engine::Destroy(_stumpSprite->Object());
    _stumpSprite = nullptr;
}

void TreeComponent::Reset() {
    DropStump();
}
