#pragma once

#include <memory>
#include <optional>
#include <string>

#include "core/Gauge.h"
#include "engine/math/Vectors.h"
#include "engine/objects/Ref.h"
#include "shared/Battle.h"

namespace engine {
class SceneObject;
}

// Whoever, or whatever, can be hurt, seen alike by all who show or hit it: players, animals, pets and buildings. It may
// leave the view at any time: ask IsHere first.
class DamageableEntity {
public:
    using Vec3 = engine::Vec3;
    using BodyPart = Shared::Battle::BodyPart;

    static std::shared_ptr<DamageableEntity> Create(engine::SceneObject* object);  // null for what can't be hurt
    virtual ~DamageableEntity() = default;

    bool IsHere() const { return _object; }
    engine::SceneObject* Object() const { return _object; }

    virtual Vec3 GetCurrentPosition() const = 0;
    virtual Vec3 GetInteractionPosition() const = 0;
    virtual std::string GetEntityId() const = 0;
    virtual int GetEntityTypeId() const = 0;
    virtual GaugePtr GetLife() const = 0;  // null for what is not known; each change is another gauge
    virtual std::string GetName() const = 0;
    virtual int GetLevel() const = 0;
    virtual float GetGaugeScale() const { return 1; }
    virtual engine::SceneObject* GetBodyPartTransform(BodyPart part, bool allowNull, const Vec3& nearPos) const = 0;
    virtual float XRadius() const = 0;
    virtual float YRadius() const = 0;

    bool IsAlive() const;
    float Height() const;  // of its top in the scene, as it was when somebody first asked

protected:
    explicit DamageableEntity(engine::SceneObject& object) : _object(&object) {}
    virtual float CalcHeight() const = 0;

private:
    engine::Ref<engine::SceneObject> _object;
    mutable std::optional<float> _height;
};

using DamageableEntityPtr = std::shared_ptr<DamageableEntity>;

// Null is the same as one that is gone.
inline bool IsHere(const DamageableEntityPtr& entity) {
    return entity && entity->IsHere();
}
inline bool IsSame(const DamageableEntityPtr& a, const DamageableEntityPtr& b) {
    return IsHere(a) ? IsHere(b) && a->Object() == b->Object() : !IsHere(b);
}
