// How an animal looks, and how it takes what happens to it.
#include <algorithm>
#include <array>
#include <cmath>

#include "core/Collisions.h"
#include "core/LayerHelper.h"
#include "core/ListExtensions.h"
#include "core/Session.h"
#include "creatures/AnimalBehavior.h"
#include "creatures/AnimalFrameworkResource.h"
#include "engine/animation/Clip.h"
#include "engine/app/Time.h"
#include "engine/math/Random.h"
#include "engine/math/VectorTypes.h"
#include "engine/objects/World.h"
#include "engine/physics/Collider.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/ParticleSystem.h"
#include "engine/routines/Routine.h"
#include "messages/entities/Damage.h"
#include "messages/entities/Survival.h"
#include "net/Connections.h"
#include "player/fights/DamageEffectManager.h"
#include "render/bones/BoneFlinchingController.h"
#include "render/particles/ParticleManager.h"
#include "render/shadows/ContactShadowManager.h"
#include "text/T.h"
#include "world/AmbientLighting.h"
#include "world/NaturalObject.h"
#include "world/TimeGauge.h"
#include "world/TreeComponent.h"

using engine::Color;
using engine::SceneObject;
using engine::Time;
using engine::Vec3;
using L10N::T;
using Utils::LayerHelper;

namespace {
constexpr float BlinkTime = 0.3f;  // from open to open
// Seconds before a fade begins, and also between a hit and the blink that it causes.
constexpr float FadeDelay = 0.1f;
// From full opacity a fade takes 1 / 0.2 = 5 seconds.
constexpr float FadeSpeed = 0.2f;  // of the whole in a second
// Radians a second, so one pulse lasts 2π / 4, about 1.6 seconds.
constexpr float PulseSpeed = 4;

// Above a bone, along the axes of `axes`.
Vec3 CalcParticlePosition(const SceneObject& parent, const SceneObject& axes, const Vec3& offset) {
    // Bones turn with the motion, so the offset is rotated by `axes` instead, which keeps the
    // effect above the body whichever way the bone points.
    return parent.Place().Position() + axes.Place().Rotation() * offset;
}

Color Lerp(const Color& from, const Color& to, float share) {
    return {std::lerp(from.R, to.R, share), std::lerp(from.G, to.G, share), std::lerp(from.B, to.B, share),
            std::lerp(from.A, to.A, share)};
}
}

void AnimalBehavior::RegisterRenderers(const Renderers& renderers) {
    _rendererProxy.Add({renderers.begin(), renderers.end()}, true, false);
    if (!Session::IsPrologueMode())
        CharacterBehavior::RegisterRenderers(renderers);
    else if (ContactShadowManager::Exist())
        ContactShadowManager::Instance()->Create(Object(), false, true);
}

void AnimalBehavior::UnregisterRenderers(const Renderers& renderers) {
    CharacterBehavior::UnregisterRenderers(renderers);
    _rendererProxy.Remove({renderers.begin(), renderers.end()});
}

// --- Eyes

void AnimalBehavior::ProcessEyes() {
    if (_lids.empty() && _glowingEyes.empty())
        return;
    // The blink timer stands still meanwhile. On waking, a blink time long past simply makes
    // ProcessEyes draw a new one.
    if (_isSleepMotion || !IsAlive())
        return SetEyeStatus(EyeStatus::Closed);
    constexpr float LidTime = 0.0375f;  // until they are half closed
    // Negative until the blink is due. The lids are shut from 0.0375 to 0.2625 seconds, and at 0.3
    // the next blink is set 3 to 7 seconds ahead.
    const float blink = Time::Now - _nextEyeCloseTime;
    if (blink >= BlinkTime)
        _nextEyeCloseTime = Time::Now + engine::Random::Range(3.0f, 7.0f);
    const bool isClosed = blink >= LidTime && blink < BlinkTime - LidTime;
    SetEyeStatus(isClosed ? EyeStatus::Closed : TimeGauge::IsDay() ? EyeStatus::Normal : EyeStatus::Night);
}

void AnimalBehavior::SetEyeStatus(EyeStatus status) {
    // Objects are switched only on a change. The first real status always gets through, because
    // _eyeStatus begins as Invalid.
    if (std::exchange(_eyeStatus, status) == status)
        return;
    for (SceneObject* lid : _lids)
        lid->SetActive(status == EyeStatus::Closed);
    for (SceneObject* eye : _glowingEyes)
        eye->SetActive(status == EyeStatus::Night);
}

// --- Colours

void AnimalBehavior::Disappear() {
    // Only the time is set here; ProcessFade does the work, and Appear takes it back by setting
    // the time to -1.
    _fadeBeginTime = Time::Now + FadeDelay;
}

void AnimalBehavior::ProcessFade() {
    // Nothing to do without a fade, during the delay, or once the alpha has reached 0. The last
    // test keeps Destroy from being called again.
    if (_fadeBeginTime < 0 || Time::Now < _fadeBeginTime || _color.A <= 0)
        return;
    _color.A = std::max(0.0f, _color.A - FadeSpeed * Time::Delta);
    if (_color.A <= 0)
        engine::Destroy(Object());
}

void AnimalBehavior::Select(bool selected, const Color& outlineColor, float outlineWidth) {
    // Takes the highlight off when the selection ends. This matters with SkipSelectedProcess, as
    // ProcessSelected does not reset the colour then. The alpha is kept, so that a running fade
    // goes on.
    if (std::exchange(_selected, selected) != selected && !selected)
        _color = {1, 1, 1, _color.A};
    CharacterBehavior::Select(selected, outlineColor, outlineWidth);
}

void AnimalBehavior::ProcessSelected() {
    if (SkipSelectedProcess)
        return;
    // Swings between 1 and 1.3, so a selected animal is never darker than an unselected one.
    const float light = _selected ? 1 + 0.15f * (std::sin(PulseSpeed * Time::Now) + 1) : 1;
    _color = {light, light, light, _color.A};
}

void AnimalBehavior::ProcessRimLight() {
    // Black is passed on as well, which puts the light out once the animal is no longer lootable.
    Color rim{0, 0, 0, 1};
    if (IsLootable) {
        const auto* ambient = Object().Get<AmbientLighting>();
        const Color base = ambient ? ambient->CurAmbientColor() : Color();
        // With the default limits the pulse runs from 5 to 20, and the strength below from 2 × 5 /
        // 20 = 0.5 to 2. _lootableRimMax is a divisor there and must not be 0.
        const float pulse = std::lerp(_lootableRimMin, _lootableRimMax, 0.5f * std::sin(PulseSpeed * Time::Now) + 0.5f);
        // The alpha is how strong the light is.
        const float strength = _lootableRimIntensity * pulse / _lootableRimMax;
        rim = {base.R * strength, base.G * strength, base.B * strength, pulse};
    }
    _rendererProxy.SetRimLight(rim);
}

void AnimalBehavior::ApplyTensionColor(const Color& color) {
    _tensionTransition.Start(*this, CoChangeTensionColor(color));
}

// The colour is taken by value because the routine outlives the call that starts it.
engine::Routine AnimalBehavior::CoChangeTensionColor(Color color) {
    constexpr float Duration = 2;
    // Starting from the colour as it stands avoids a jump when another change was still under way.
    const Color before = _tensionColor;
    const float begin = Time::Now;
    for (float share = 0; share < 1;) {
        // The share comes from the time elapsed, not from a sum of frames: 0.25 after half a
        // second. Capping it at 1 makes the last step set exactly the wanted colour.
        share = std::min((Time::Now - begin) / Duration, 1.0f);
        _tensionColor = Lerp(before, color, share);
        co_await engine::NextFrame();
    }
}

// --- Marks and signs

void AnimalBehavior::ProcessMarkingParticle() {
    const double timeLeft = _markerGaugeEndTime - Connections::Frontend().GetBufferedServerTime();
    const bool isMarked = timeLeft > 0;
    // The id doubles as the state, with 0 for no effect, so a running effect is not started a
    // second time.
    if (isMarked && !_markingParticleId) {
        constexpr float Height = 150;
        constexpr double WholeTime = 60;  // that the mark takes to run down
        SceneObject* point = InteractionTransform();
        _markingParticleId = ParticleManager::Emit(
            "Particle/FX_Marking_01.prefab",
            {.Position = CalcParticlePosition(point ? *point : Object(), Object(), {0, Height, 0}),
             .FollowingParent = point ? point : &Object()});
        // An animal may come into view when its mark is already running. With 45 seconds left, the
        // effect skips its first 15.
        ParticleManager::Instance()->RegisterAction(
            _markingParticleId, [gone = static_cast<float>(WholeTime - timeLeft)](SceneObject& mark) {
                if (auto* particles = mark.GetInChildren<engine::ParticleSystem>())
                    particles->Skip(gone);
            });
    } else if (!isMarked && _markingParticleId) {
        ParticleManager::Stop(std::exchange(_markingParticleId, 0), true);
    }
}

void AnimalBehavior::AttackNotice(double attackAt) {
    constexpr double Ahead = 2;
    constexpr float LargeRadius = 100;
    // The smaller radius decides, so a long, narrow animal of 150 by 60 gets the small effect.
    const bool isLarge = std::min(XRadius(), YRadius()) >= LargeRadius;
    // The effect comes two seconds before the strike. Its position is read when the callback runs,
    // so it fits an animal that has moved since.
    Connections::Frontend().AtServerTime(*this, attackAt - Ahead, [this, isLarge] {
        ParticleManager::Emit(isLarge ? "Particle/FX_SkillActivated_Common_01_Large.prefab"
                                      : "Particle/FX_SkillActivated_Common_01.prefab",
                              {.Position = CurrentPosition(), .FollowingParent = &Object()});
    });
}

// Large ones shake the trees that they brush.
void AnimalBehavior::SelectShakeTrees() {
    for (const SceneObject* joint : _collidableJoints) {
        // Begins anew for each joint and is cleared after the first collider, whether or not that
        // one belongs to a tree.
        bool isFirst = true;
        for (const engine::Collider* collider :
             Utils::Collisions::OverlapSphere(joint->Place().Position(), _collisionRadius, LayerHelper::PropMask)) {
            const auto* natural = collider->Object().GetInParent<NaturalSpriteObject>();
            if (const auto* tree = natural ? dynamic_cast<TreeComponent*>(natural->NaturalComponent()) : nullptr)
                tree->BeginShake(isFirst);
            isFirst = false;
        }
    }
}

// --- Life

void AnimalBehavior::SetSurvivalGauge(GaugePtr life, const Gauges& gauges) {
    // CheckLife compares this with the gauge that is there after the base class has run, so it has
    // to be kept beforehand.
    const GaugePtr before = Life;
    // Without a marker, or with an empty one, the end time known so far stays.
    // ProcessMarkingParticle compares it with the server time.
    if (const GaugePtr marker = gauges.Get("target_marker"); marker && marker->Get() > 0)
        _markerGaugeEndTime = marker->When(0);
    if (const GaugePtr groggy = gauges.Get("groggy")) {
        // This gauge works in reverse: the animal is stunned when it is empty. If the message has
        // no such gauge, the effect stays as it is.
        const bool isStunned = groggy->Get() <= 0;
        if (SceneObject* head = GetHeadTransform(); isStunned && !_groggyParticleId && head) {
            constexpr float Height = 50;
            _groggyParticleId = ParticleManager::Emit(
                "Particle/FX_Stunned_01.prefab",
                {.Position = CalcParticlePosition(*head, Object(), {0, Height, 0}), .FollowingParent = head});
        } else if (!isStunned && _groggyParticleId) {
            ParticleManager::Stop(std::exchange(_groggyParticleId, 0), true);
        }
    }
    CharacterBehavior::SetSurvivalGauge(std::move(life), gauges);
    CheckLife(before);
}

void AnimalBehavior::UpdateSurvivalGauges(const Messages::SurvivalUpdated& message) {
    const GaugePtr before = Life;
    CharacterBehavior::UpdateSurvivalGauges(message);
    CheckLife(before);
}

// `before` is null when it has just appeared.
void AnimalBehavior::CheckLife(const GaugePtr& before) {
    // The pointers are compared, not the values: a new gauge counts as news even if it too stands
    // at 0, and then OnDie and Died come again.
    if (!Life || Life == before)
        return;
    if (Life->Get() <= 0) {
        // An animal whose first gauge is at 0 was dead before it came into view, so it gets its
        // dead look at once.
        OnDie(!before);
        Died(*this);
    } else if (before && before->Get() <= 0) {
        OnRevive();
    }
}

void AnimalBehavior::OnDie(bool alreadyDead) {
    Object().SetLayer(LayerHelper::PropLayer);
    // Life may run out before the attacker is known. The flag then lets OnTakeDamage call OnDie
    // once more, so that the killer can be told.
    _needToCallOnDieAtTakeDamage = !LastAttacker;
    if (auto* killer = LastAttacker ? LastAttacker->Get<CharacterBehavior>() : nullptr)
        killer->OnKilledAnimal(*this);
    // OnDie can run several times for one death; _looksDead lets the change of texture start only
    // once. It stays false without a texture, and OnRevive then has nothing to turn back.
    if (_dieTexture && !std::exchange(_looksDead, true))
        _textureTransition.Start(*this, CoTransitTexture(alreadyDead ? 0 : 1, 0, 1));
}

void AnimalBehavior::OnRevive() {
    Object().SetLayer(LayerHelper::DefaultLayer);
    _needToCallOnDieAtTakeDamage = false;
    if (std::exchange(_looksDead, false))
        _textureTransition.Start(*this, CoTransitTexture(1, 1, 0));
}

void AnimalBehavior::SetAsDead() {
    // A gauge fixed at 0 is needed because IsAlive takes a null Life for alive. OnDie is called
    // directly, so Died is not raised.
    Life = std::make_shared<const Gauge>(Gauge::Nodes{{0, 0}});
    OnDie(true);
    if (const AnimalMotions::ClipPtr dead = Framework() ? Framework()->GetDeadMotionClip() : nullptr)
        PlayToLast(dead->Name);
}

engine::Routine AnimalBehavior::CoTransitTexture(float time, float beginRatio, float endRatio) {
    for (float share = 0; share < 1;) {
        // A time of 0 goes straight to the end without a division, and the final ratio is still
        // set once. With a time of 1, a frame of 0.1 seconds adds a tenth.
        share = time > 0 ? std::min(share + Time::Delta / time, 1.0f) : 1;
        _rendererProxy.SetTransition(_dieTexture, std::lerp(beginRatio, endRatio, share));
        co_await engine::NextFrame();
    }
}

void AnimalBehavior::OnTakeDamage(const Messages::Damage& damage, SceneObject* attacker) {
    CharacterBehavior::OnTakeDamage(damage, attacker);
    DamageEffectManager::PlayDamagerEffectSet(attacker, damage, *this);
    TakeBoneFlinching(BodyPart::Body);
    // Makes it blink shortly after the hit, whatever blink was planned.
    _nextEyeCloseTime = Time::Now + FadeDelay;
    // Has to follow the base class call, which deals with the attacker that OnDie looks for.
    if (_needToCallOnDieAtTakeDamage)
        OnDie(false);
}

void AnimalBehavior::TakeBoneFlinching(BodyPart part) {
    if (_boneFlinchingController && IsAnimPlaying())
        _boneFlinchingController->TakeBoneFlinching(GetBodyPartTransform(part, false));
}

std::string AnimalBehavior::GetAttackNameForDeathMsg() const {
    // The phrases are worded to follow the attacker's name. The first has no leading space,
    // because it opens with a particle that Korean joins to the noun.
    const std::array phrases{T::_("에게 물어뜯겨"), T::_(" 발톱에 찍혀"), T::_(" 꼬리에 맞아"), T::_(" 엉덩이에 깔려"),
                             T::_(" 발에 차여")};
    return std::string(Utils::Extensions::Random(phrases));
}
