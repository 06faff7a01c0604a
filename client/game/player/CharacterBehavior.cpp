/*
 * Carries what living bodies have in common: gauges, bones, outline and shadow, and the effect of
 * the ground on them. Gauges arrive as a full set through SetSurvivalGauge, and
 * UpdateSurvivalGauges then applies changes to it. Bones and the root motion mover are looked up
 * or made on first use and kept. CheckCurrentTile drops the known biome when the tile changes, and
 * GetBiome finds it again when asked. ProcessWaterDepth and ProcessAffectNearObject work from the
 * current position, so they belong after a move.
 */
#include "player/CharacterBehavior.h"

#include <glm/geometric.hpp>

#include "core/Collisions.h"
#include "core/KUtility.h"
#include "core/Maths.h"
#include "core/Session.h"
#include "core/StringExtensions.h"
#include "engine/app/Time.h"
#include "engine/math/VectorTypes.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/physics/Physics.h"
#include "engine/render/MeshRenderer.h"
#include "messages/entities/Damage.h"
#include "messages/entities/Survival.h"
#include "net/Connections.h"
#include "player/Outline.h"
#include "player/RootMotionMovable.h"
#include "render/particles/ParticleManager.h"
#include "render/shadows/PlaneShadows.h"
#include "world/AmbientLighting.h"
#include "world/NaturalObject.h"
#include "world/ShrubComponent.h"
#include "world/TerrainA6.h"

namespace Maths = Utils::Maths;
using engine::SceneObject;
using engine::Vec3;
using Utils::Extensions::ContainsIgnoreCase;

REFLECT_MEMBER_ENUM(CharacterBehavior, SizeLevel, Small, Medium, Large)
REFLECT_COMPONENT(CharacterBehavior, engine::Component,
                  FIELDS(EntityTypeId, _xRadius, _yRadius, _size, _bushWhackEffectPeriod, _bushWhackEffectOffset),
                  CALLS())

namespace {
constexpr std::string_view Life_ = "life";
constexpr std::string_view BushWhackEffect = "Particle/FX_Bush_Whack_01.prefab";

// Null both for no object and for a natural object that is not a shrub.
ShrubComponent* ShrubOf(const NaturalSpriteObject* natural) {
    return natural ? dynamic_cast<ShrubComponent*>(natural->NaturalComponent()) : nullptr;
}
}

// Constructor and destructor are defined here because the header only declares RootMotionMovable,
// and the unique_ptr that owns it needs the full type to delete it.
CharacterBehavior::CharacterBehavior() = default;
CharacterBehavior::~CharacterBehavior() = default;

void CharacterBehavior::OnCreate() {
    Outline = Object().Get<::Outline>();
    Object().GetOrAdd<AmbientLighting>();
}

float CharacterBehavior::CurrentYaw() const {
    return Place().EulerAngles().y;
}

Vec3 CharacterBehavior::GetSidePos(bool left) const {
    return CurrentPosition() + _xRadius * Maths::CalcDirectionFromYaw(CurrentYaw() + (left ? -90.0f : 90.0f));
}

// Tests the way from the middle of the body to the left point. The right point is the fallback and
// is returned without a test of its own.
Vec3 CharacterBehavior::GetFreeSidePos() const {
    engine::Hit hit;
    const Vec3 left = GetSidePos(true), way = left - CurrentPosition();
    const auto param = Utils::Collisions::CreateCollisionParam(CurrentPosition(), way);
    return Utils::Collisions::CheckCollision(param, false, hit) ? GetSidePos(false) : left;
}

// While no bone is found the search runs again on the next call, so a skeleton that arrives late
// is still picked up.
SceneObject* CharacterBehavior::RootMotionTransform() {
    if (!_rootMotionTransform) {
        const auto* exporter = Object().GetInChildren<RootMotionExporter>();
        _rootMotionTransform =
            KUtility::FindObjectByName(&Object(), exporter ? exporter->RootMotionBoneName : "Bip001", false);
    }
    return _rootMotionTransform;
}

// The cast is there because the lookup stores what it finds.
const SceneObject* CharacterBehavior::GetRootMotion() const {
    return const_cast<CharacterBehavior*>(this)->RootMotionTransform();
}

RootMotionMovable& CharacterBehavior::RootMotionMovable() {
    if (!_rootMotionMovable)
        _rootMotionMovable = std::make_unique<::RootMotionMovable>(*this);
    return *_rootMotionMovable;
}

// The names are tried in order of preference, and the search runs a single time even if it finds
// nothing. A first call before the skeleton is there leaves the result null for good.
SceneObject* CharacterBehavior::InteractionTransform() {
    if (!std::exchange(_interactionTransformChecked, true))
        for (const char* name : {"Interaction_Point", "Root_Motion", "Bip001"})
            if (!_interactionTransform)
                _interactionTransform = KUtility::FindObjectByName(&Object(), name, false);
    return _interactionTransform;
}

Vec3 CharacterBehavior::InteractionPosition() {
    const SceneObject* point = InteractionTransform();
    return point ? point->Place().Position() : CurrentPosition() + Vec3(0, 150, 0);
}

// Nothing is remembered here: a shadow or outline that is set later does not learn of renderers
// registered before.
void CharacterBehavior::RegisterRenderers(const Renderers& renderers) {
    if (Shadows)
        Shadows->Add({renderers.begin(), renderers.end()});
    if (Outline)
        Outline->Add(renderers);
}

void CharacterBehavior::UnregisterRenderers(const Renderers& renderers) {
    if (Shadows)
        Shadows->Remove({renderers.begin(), renderers.end()});
    if (Outline)
        Outline->Remove(renderers);
}

void CharacterBehavior::Select(bool selected, const engine::Color& outlineColor, float outlineWidth) {
    if (!Outline)
        return;
    // A width of zero or a fully transparent colour hides the outline just as deselecting does,
    // and leaves its last colour and width alone.
    const bool isShown = selected && outlineWidth > 0 && outlineColor.A > 0;
    Outline->SetVisible(isShown, VisibleObject::Default);
    if (isShown) {
        Outline->SetColor(outlineColor);
        Outline->SetWidth(outlineWidth);
    }
}

// Falls back to Body when no part has a bone. On equal distances the part earlier in the list
// wins.
CharacterBehavior::BodyPart CharacterBehavior::FindNearestBodyPart(const Vec3& pos, const Vec3& dir,
                                                                   bool use2DDistance) {
    BodyPart nearest = BodyPart::Body;
    float least = std::numeric_limits<float>::max();
    for (const BodyPart part : {BodyPart::Auto, BodyPart::Head, BodyPart::Body, BodyPart::Arm, BodyPart::Leg,
                                BodyPart::Tail, BodyPart::Back}) {
        const SceneObject* bone = GetBodyPartTransform(part, true, Vec3(0));
        if (!bone)
            continue;
        Vec3 way = bone->Place().Position() - pos;
        if (use2DDistance)
            way = Maths::Make2D(way);
        float distance = glm::length(way);
        // The divisor runs from 1 straight ahead through 0.5 at the side to 0 behind, given a
        // `dir` of unit length. A part 100 units away thus counts as 100 ahead and 200 at the
        // side. The tiny addend avoids a division by zero; a part right behind comes out so far
        // away that it is not chosen.
        if (dir != Vec3(0))
            distance /= (glm::dot(Maths::Normalized(way), dir) + 1) * 0.5f + std::numeric_limits<float>::denorm_min();
        if (distance < least) {
            least = distance;
            nearest = part;
        }
    }
    return nearest;
}

// "M_run" gives the key name "run"; a name without either prefix is its own key. Looking at things
// is allowed while the name contains run, walk or stand, in upper or lower case.
void CharacterBehavior::SetCurrentAnimClipName(std::string name) {
    const bool hasPrefix = name.starts_with("M_") || name.starts_with("F_");
    _currentAnimKeyName = hasPrefix ? name.substr(2) : name;
    _isLookAtAvailable =
        ContainsIgnoreCase(name, "run") || ContainsIgnoreCase(name, "walk") || ContainsIgnoreCase(name, "stand");
    // Moved last, because the lines above still read the name.
    _currentAnimClipName = std::move(name);
}

GaugePtr CharacterBehavior::GetGauge(std::string_view key) const {
    return key == Life_ ? Life : GetSurvivalGauge(key);
}

GaugePtr CharacterBehavior::GetSurvivalGauge(std::string_view key) const {
    return _survivalGauges ? _survivalGauges->Get(key) : nullptr;
}

// A "life" entry among the gauges takes precedence over the `life` argument. Both are stored
// before any signal, so listeners see the new values; the first time, Initialized comes before
// Updated.
void CharacterBehavior::SetSurvivalGauge(GaugePtr life, const Gauges& gauges) {
    const bool isFirst = !_survivalGauges;
    _survivalGauges = gauges;
    const GaugePtr* named = gauges.Find(Life_);
    Life = named ? *named : std::move(life);
    if (isFirst)
        SurvivalGaugeInitialized(*this);
    SurvivalGaugeUpdated(*this);
}

// Changes that come before the first full set are dropped, as there is nothing to apply them to.
void CharacterBehavior::UpdateSurvivalGauges(const Messages::SurvivalUpdated& message) {
    if (!_survivalGauges)
        return;
    for (const std::string& key : message.Removed)
        _survivalGauges->Remove(key);
    // A message that only removes gauges ends here, without a signal.
    if (message.Updated.empty())
        return;
    for (const auto& [key, gauge] : message.Updated)
        (key == Life_ ? Life : (*_survivalGauges)[key]) = gauge;
    SurvivalGaugeUpdated(*this);
}

void CharacterBehavior::OnTakeDamage(const Messages::Damage& damage, SceneObject* attacker) {
    // Stored before the signal, so that listeners can already read it.
    LastAttacker = attacker;
    TakenDamage(damage, attacker);
}

void CharacterBehavior::TransferEvent(CharacterBehavior& oldBehavior) {
    SurvivalGaugeInitialized.TakeOver(oldBehavior.SurvivalGaugeInitialized);
    SurvivalGaugeUpdated.TakeOver(oldBehavior.SurvivalGaugeUpdated);
    KilledAnimal.TakeOver(oldBehavior.KilledAnimal);
    KilledPlayer.TakeOver(oldBehavior.KilledPlayer);
    TileChanged.TakeOver(oldBehavior.TileChanged);
}

// With `forceUpdate` the change is reported even on the same tile, so from and to can be equal.
// CurrentTile is set first and the class's own hook runs before the listeners, so that a listener
// who asks for the biome does not get that of the old tile.
void CharacterBehavior::CheckCurrentTile(bool forceUpdate) {
    const Point2 tile(TerrainA6::ClientPositionToTilePosition(CurrentPosition()));
    if (!forceUpdate && tile == CurrentTile)
        return;
    const Point2 previous = std::exchange(CurrentTile, tile);
    OnTileChanged(previous, tile);
    TileChanged(previous, tile);
}

void CharacterBehavior::OnTileChanged(const Point2&, const Point2&) {
    CurrentBiome = Biome::Invalid;
}

CharacterBehavior::Biome CharacterBehavior::GetBiome() const {
    if (CurrentBiome == Biome::Invalid)
        CurrentBiome = TerrainA6::GetTileBiome(TerrainA6::ClientPositionToWorldPosition(CurrentPosition()));
    return CurrentBiome;
}

// The result points to a single member that the next call overwrites; copy it to keep it.
const IAnimationEventPlayable::Surroundings* CharacterBehavior::GetSurroundings() const {
    _surroundings = {GetBiome(), WaterDepthLevel()};
    return &_surroundings;
}

void CharacterBehavior::ProcessWaterDepth() {
    const Vec3 position = CurrentPosition();
    float floor = Floor;  // the server decides on which one he stands
    WaterDepth = TerrainA6::GetTileDepth(TerrainA6::ClientPositionToTilePosition(position), floor);
    // Set before the shadow is dealt with, which asks for the level again.
    SetWaterDepthLevel(TerrainWater::GetWaterDepthLevel(WaterDepth));
    if (Shadows)  // deep water swallows it
        Shadows->SetVisible(WaterDepthLevel() < TerrainWater::WaterDepthLevel::Swim, VisibleObject::InWater);
    const float height = TerrainWater::GetWorldHeight(WaterDepth);
    // Moves him in height alone, and spares the call when he is already there.
    if (position.y != height)
        SetCurrentPosition({position.x, height, position.z});
}

// When it returns early, the two flags and the last bush stay as they were.
void CharacterBehavior::ProcessAffectNearObject() {
    if (Session::IsPrologueMode() || !WillBeRendered())
        return;
    const Vec3 world = TerrainA6::ClientPositionToWorldPosition(CurrentPosition());
    ImmovableBase* object = TerrainA6::GetMoveAffectingObject(world);
    IsBushWhacking = object && TerrainA6::IsBushWhackableSize(*object);
    IsRoadRunning = TerrainA6::GetTileMoveType(world) == TerrainA6::TileMoveType::Road;
    auto* natural = dynamic_cast<NaturalSpriteObject*>(object);
    // Called even without a bush, so that the one he has just left comes to rest.
    ShakeBush(ShrubOf(natural) ? natural : nullptr, object && TerrainA6::IsShakable(*object));
}

void CharacterBehavior::ShakeBush(NaturalSpriteObject* bush, bool isShakable) {
    if (ShrubComponent* shrub = ShrubOf(bush)) {
        const bool isMoving = CurrentVelocity != Vec3(0);
        if (isShakable)
            shrub->Shake(isMoving);
        // The first shrub he meets starts the timer and loads the effect ahead of its use.
        if (!_bushWhackEffectTimer) {
            _bushWhackEffectTimer.emplace(_bushWhackEffectPeriod);
            ParticleManager::Cache(BushWhackEffect);
        }
        // The timer is asked only while he moves, so standing in a bush emits nothing.
        if (isMoving && _bushWhackEffectTimer->CheckTime())
            ParticleManager::Emit(BushWhackEffect, {.Position = CurrentPosition() + _bushWhackEffectOffset});
    }
    // Still in the same bush, or still in none: there is no other one to calm down.
    if (_lastShakingBush.Get() == bush)
        return;
    if (ShrubComponent* last = ShrubOf(_lastShakingBush))
        last->Shake(false);
    _lastShakingBush = bush;
}

double CharacterBehavior::GetMoveServerTime() const {
    // The prologue runs on the local clock instead of the server's.
    return Session::IsPrologueMode() ? engine::Time::Now : Connections::Frontend().GetBufferedServerTime();
}
