#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "core/Gauge.h"
#include "core/Point2.h"
#include "core/SimpleTimer.h"
#include "core/TransferableSignal.h"
#include "engine/objects/SceneObject.h"
#include "engine/types/OrderedMap.h"
#include "render/animation/IAnimationEventPlayable.h"
#include "render/bones/IPosedBody.h"
#include "shared/Region.h"
#include "world/TerrainWater.h"

namespace engine {
class SkinnedMeshRenderer;
}
namespace Messages {
struct Damage;
struct SurvivalUpdated;
}
class AnimalBehavior;
class BoneMergeable;
class NaturalSpriteObject;
class Outline;
class PlaneShadows;
class PlayerBehavior;
class RootMotionMovable;

// Sits on the body of everybody who lives: players, animals, pets, villagers. It knows who that is, how he fares and
// what is around him. Where he stands and what his body is made of is up to the classes below it.
class CharacterBehavior : public engine::Component, public IPosedBody, public IAnimationEventPlayable {
public:
    using Vec3 = engine::Vec3;
    using Biome = Shared::Region::Biome;
    using BodyPart = Shared::Battle::BodyPart;
    using DepthLevel = TerrainWater::WaterDepthLevel;
    using Gauges = engine::OrderedMap<std::string, GaugePtr>;
    using Renderers = std::vector<engine::SkinnedMeshRenderer*>;
    enum class SizeLevel { Small = 0, Medium = 1, Large = 2 };
    REFLECTED_MEMBER_ENUM(SizeLevel)

    CharacterBehavior();
    ~CharacterBehavior() override;

    TransferableSignal<CharacterBehavior&>
        SurvivalGaugeInitialized;  // the server has told his gauges for the first time
    TransferableSignal<CharacterBehavior&> SurvivalGaugeUpdated;
    TransferableSignal<AnimalBehavior&> KilledAnimal;
    TransferableSignal<PlayerBehavior&> KilledPlayer;
    TransferableSignal<const Messages::Damage&, engine::SceneObject*> TakenDamage;  // the attacker may be unknown
    TransferableSignal<const Point2&, const Point2&> TileChanged;                   // from, to

    // What the server says of him.
    std::string EntityId;
    int EntityTypeId = 0;
    int Level = 0;
    std::uint8_t Floor = 0;  // of the building under him; 0 on open ground
    GaugePtr Life;           // null until the server has told

    bool IsMoving = false;
    Vec3 CurrentVelocity{0};  // units a second
    float WaterDepth = 0;
    bool IsBushWhacking = false;  // he pushes through a bush
    bool IsRoadRunning = false;
    Point2 CurrentTile;
    engine::Ref<engine::SceneObject> LastAttacker;
    engine::Ref<::Outline> Outline;
    engine::Ref<PlaneShadows> Shadows;

    // Where he is, in the scene.
    virtual void SetCurrentPosition(const Vec3& position) = 0;
    float CurrentYaw() const;
    virtual void TurnToYaw(float yaw, bool snap) = 0;
    Vec3 GetSidePos(bool left) const;  // beside him, at the edge of his body
    Vec3 GetFreeSidePos() const;       // on his left, unless something stands there

    // His body.
    SizeLevel Size() const { return _size; }
    float XRadius() const { return _xRadius; }
    float YRadius() const { return _yRadius; }
    virtual engine::SceneObject* MeshObjectTransform() const = 0;
    virtual engine::SceneObject* Bip001Transform() const = 0;  // where the skeleton begins
    virtual engine::SceneObject* GetHeadTransform() const = 0;
    virtual engine::SceneObject* WeaponTipTransform() const { return nullptr; }
    engine::SceneObject* RootMotionTransform();
    engine::SceneObject* InteractionTransform();  // a bone for whoever deals with him, or null
    Vec3 InteractionPosition() override;
    virtual ::BoneMergeable& BoneMergeable() = 0;
    ::RootMotionMovable& RootMotionMovable();
    void RegisterRenderers(const Renderers& renderers);  // for his shadow and his outline
    void UnregisterRenderers(const Renderers& renderers);
    virtual void Select(bool selected, const engine::Color& outlineColor, float outlineWidth);

    // Parts of the body; without `allowNull`, the body itself for those that it lacks. Of several, the nearest one.
    virtual engine::SceneObject* GetBodyPartTransform(BodyPart part, bool allowNull, const Vec3& nearPos) = 0;
    engine::SceneObject* GetBodyPartTransform(BodyPart part, bool allowNull) final {
        return GetBodyPartTransform(part, allowNull, Vec3(0));
    }
    // Parts that lie along `dir` count as nearer; zero for no direction.
    BodyPart FindNearestBodyPart(const Vec3& pos, const Vec3& dir, bool use2DDistance);

    // The motion that he shows.
    const std::string& CurrentAnimClipName() const { return _currentAnimClipName; }
    void SetCurrentAnimClipName(std::string name);
    const std::string& CurrentAnimKeyName() const { return _currentAnimKeyName; }  // without "M_" and "F_"
    bool IsLookAtAvailable() const override { return _isLookAtAvailable; }
    virtual bool IsAnimPlaying() const { return true; }

    // How he fares.
    GaugePtr GetGauge(std::string_view key) const;  // "life" or one of the others; null when there is none
    GaugePtr GetSurvivalGauge(std::string_view key) const;
    virtual void SetSurvivalGauge(GaugePtr life, const Gauges& gauges);
    virtual void UpdateSurvivalGauges(const Messages::SurvivalUpdated& message);

    virtual std::string GetName() const = 0;
    virtual std::string GetAttackNameForDeathMsg() const = 0;  // "…에게 급소를 가격당해"
    virtual void OnTakeDamage(const Messages::Damage& damage, engine::SceneObject* attacker);
    virtual void TakeBoneFlinching(BodyPart part) = 0;
    void OnKilledAnimal(AnimalBehavior& victim) { KilledAnimal(victim); }
    void OnKilledPlayer(PlayerBehavior& victim) { KilledPlayer(victim); }

    // What is around him. The classes below call these as often as they need to.
    void CheckCurrentTile(bool forceUpdate);
    Biome GetBiome() const;
    virtual DepthLevel WaterDepthLevel() const { return _waterDepthLevel; }
    virtual void SetWaterDepthLevel(DepthLevel level) { _waterDepthLevel = level; }
    virtual void ProcessWaterDepth();        // how deep he stands, and how far he sinks in
    virtual void ProcessAffectNearObject();  // the bushes that he pushes through

    // The time on the server's clock at which he is shown: a little behind, so that his next steps are known.
    virtual double GetMoveServerTime() const;

    // What the effects of his motions ask.
    engine::SceneObject& GetGameObject() override { return Object(); }
    Vec3 GetCurrentPosition() const override { return CurrentPosition(); }
    const Surroundings* GetSurroundings() const override;
    engine::SceneObject* GetWeaponTip() const override { return WeaponTipTransform(); }
    const engine::SceneObject* GetRootMotion() const override;

    void OnCreate() override;

    REFLECTED_COMPONENT(CharacterBehavior)

protected:
    virtual void OnTileChanged(const Point2& previous, const Point2& current);
    void TransferEvent(CharacterBehavior& oldBehavior);  // its listeners listen to this one from now on

    mutable Biome CurrentBiome = Biome::Invalid;  // not looked up yet
    DepthLevel _waterDepthLevel = DepthLevel::Land;

private:
    void ShakeBush(NaturalSpriteObject* bush, bool isShakable);

    float _xRadius = 30;  // of the ellipse that he stands on
    float _yRadius = 30;
    SizeLevel _size = SizeLevel::Medium;
    float _bushWhackEffectPeriod = 0.5f;
    Vec3 _bushWhackEffectOffset{0, 120, 0};

    std::optional<Gauges> _survivalGauges;
    engine::Ref<NaturalSpriteObject> _lastShakingBush;
    std::optional<SimpleTimer> _bushWhackEffectTimer;
    engine::Ref<engine::SceneObject> _rootMotionTransform;
    std::unique_ptr<::RootMotionMovable> _rootMotionMovable;
    bool _interactionTransformChecked = false;
    engine::Ref<engine::SceneObject> _interactionTransform;
    std::string _currentAnimClipName;
    std::string _currentAnimKeyName;
    bool _isLookAtAvailable = false;
    mutable Surroundings _surroundings;
};
