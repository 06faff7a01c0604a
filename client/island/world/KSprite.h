#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/events/Signal.h"
#include "engine/math/Bounds.h"
#include "engine/objects/SceneObject.h"
#include "world/SpriteObjectType.h"

namespace engine {
class BoxCollider;
struct SpriteDefinition;
class SpriteRenderer;
}
class NaturalSpriteObject;
class SpriteCollectionInfo;

// A flat picture that stands in the world, turned to the camera: a plant, a rock, the crop of a field. It may throw a
// shadow and glow.
class KSprite {
public:
    engine::Signal<> TransformUpdated;

    ::SpriteObjectType SpriteObjectType = ::SpriteObjectType::Unspecified;
    ::SpriteColliderSize SpriteColliderSize = ::SpriteColliderSize::None;
    bool IsSwayable = false;  // by the wind
    bool IsShakable = false;  // by who walks through it
    std::string StumpName;    // the sprite that is left when a tree is felled
    engine::Quat InitialRotation{1, 0, 0, 0};

    explicit KSprite(engine::SceneObject& object);

    engine::SceneObject& Object() const { return _object; }
    ::NaturalSpriteObject* NaturalObject() const { return _naturalObject; }

    // False when there is no such type of sprites. The picture shows as soon as its collection is loaded.
    // `particle` is an effect that goes with it.
    bool SetSpriteByName(::SpriteObjectType spriteObjectType, std::string_view spriteName, bool allowAdditive,
                         std::string_view particle = {});

    // Shares from 0 to 1 of what the sprite allows, and where it stands on the ground beside its parent. They count
    // from the next UpdateTransform on.
    void SetTransformParams(float scaleRatio, float yawRatio, const engine::Vec2& position, float brightnessRatio);
    void UpdateTransform();

    // Shows a sprite that still waits for its collection.
    void CheckLoaded();
    void Hide();

    engine::Color GetColor() const;
    void SetColor(const engine::Color& color, bool applyShadow);
    void SetAlpha(float alpha);
    void SetTint(const engine::Color& color);  // until it shows another sprite

    const engine::SpriteDefinition* GetSpriteDefinition() const;
    engine::Bounds GetSpriteBounds() const;

    // The corners of the picture, for those who bend it, and where they are by themselves.
    std::vector<engine::Vec3> GetMeshVertices() const;
    void SetMeshVertices(const std::vector<engine::Vec3>& vertices);
    std::vector<engine::Vec3> GetBaseVertices() const;

    // Where hands reach to, from the sprite's place; unchanged when the picture names no such point.
    void TryGetInteractionOffset(engine::Vec3& offset) const;

private:
    void UpdateNaturalComponent();
    void UpdateSpriteCollection();
    void UpdatePuddle();
    void UpdateParticle();
    void UpdateShadow(const SpriteCollectionInfo& info, int index);
    void UpdateAdditive(const SpriteCollectionInfo& info);
    void UpdateCollider();
    engine::SpriteRenderer& Layer(engine::Ref<engine::SpriteRenderer>& layer, const char* name);

    engine::SceneObject& _object;
    engine::SpriteRenderer& _sprite;
    ::NaturalSpriteObject* const _naturalObject;
    engine::BoxCollider* const _boxCollider;
    std::string _spriteName;
    std::string _particleName;
    int _particleId = 0;
    bool _isWaiting = false;  // for its collection
    bool _hasShadow = false;
    bool _hasAdditive = false;
    engine::Ref<engine::SpriteRenderer> _shadowSprite;
    engine::Ref<engine::SpriteRenderer> _additiveSprite;
    std::optional<engine::Color> _tint;
    float _brightnessRatio = 0;
    float _yawRatio = 0;
    float _scaleRatio = 0;
    engine::Vec2 _position{0};
};
