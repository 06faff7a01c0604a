/*
 * Puts characters, pets and buildings behind one interface as things that can be hit. Create looks
 * at the components of a scene object and picks the adapter, or gives null if there is nothing to
 * damage. The adapters pass most questions on to the behaviour behind them, which they hold by
 * plain reference, so they must not be asked once it is destroyed. A building's gauge is the
 * exception: it is kept in the adapter and replaced by a signal.
 */
#include "player/fights/DamageableEntity.h"

#include <vector>

#include <glm/geometric.hpp>

#include "buildings/Artifact.h"
#include "engine/physics/Collider.h"
#include "engine/render/ParticleSystem.h"
#include "pets/PetAI.h"
#include "player/CharacterBehavior.h"

using engine::SceneObject;
using engine::Vec3;

namespace {

// The biggest part decides, not the highest: a body of size 90 that ends at y 180 and a hat of
// size 20 that ends at y 200 give 180. Of equal sizes the first stays, and no parts at all give 0.
template <class Part, class GetBounds>
float TopOfLargest(const std::vector<Part*>& parts, GetBounds getBounds) {
    float top = 0, largest = 0;
    for (const Part* part : parts) {
        const engine::Bounds box = getBounds(*part);
        const float size = glm::length(box.Extents());
        if (size > largest) {
            largest = size;
            top = box.Max.y;
        }
    }
    return top;
}

class CharacterDamageableEntity : public DamageableEntity {
public:
    explicit CharacterDamageableEntity(CharacterBehavior& character)
        : DamageableEntity(character.Object()), _character(character) {}

    Vec3 GetCurrentPosition() const override { return _character.CurrentPosition(); }
    Vec3 GetInteractionPosition() const override { return _character.InteractionPosition(); }
    std::string GetEntityId() const override { return _character.EntityId; }
    int GetEntityTypeId() const override { return _character.EntityTypeId; }
    GaugePtr GetLife() const override { return _character.Life; }
    std::string GetName() const override { return _character.GetName(); }
    int GetLevel() const override { return _character.Level; }
    SceneObject* GetBodyPartTransform(BodyPart part, bool allowNull, const Vec3& nearPos) const override {
        return _character.GetBodyPartTransform(part, allowNull, nearPos);
    }
    float XRadius() const override { return _character.XRadius(); }
    float YRadius() const override { return _character.YRadius(); }

protected:
    // Of its largest collider: the box of a skin has room for every pose.
    float CalcHeight() const override {
        return TopOfLargest(Object()->GetAllInChildren<engine::Collider>(),
                            [](const auto& collider) { return collider.WorldBounds(); });
    }

private:
    CharacterBehavior& _character;
};

// A pet counts as an animal of its kind.
class PetDamageableEntity : public CharacterDamageableEntity {
public:
    PetDamageableEntity(CharacterBehavior& character, const PetAI& petAI)
        : CharacterDamageableEntity(character), _petAI(petAI) {}

    // Only the type differs from other characters; life, place and radii still come from the
    // CharacterBehavior on the same object.
    int GetEntityTypeId() const override { return _petAI.AnimalEntityType; }

private:
    const PetAI& _petAI;
};

class ArtifactDamageableEntity : public DamageableEntity, public engine::Referable {
public:
    explicit ArtifactDamageableEntity(Artifact& artifact)
        : DamageableEntity(artifact.Object()), _artifact(artifact), _life(artifact.Durability()) {
        // Its state arrives before the blow lands.
        artifact.DurabilityGaugeUpdated.Add(*this, [this](Artifact& hit) { _life = hit.Durability(); });
    }

    Vec3 GetCurrentPosition() const override { return _artifact.Center(); }
    Vec3 GetInteractionPosition() const override { return _artifact.InteractionPosition(); }
    std::string GetEntityId() const override { return _artifact.EntityId; }
    int GetEntityTypeId() const override { return _artifact.EntityType; }
    // The gauge kept here, not the artifact's present one: that may already be newer while
    // DurabilityGaugeUpdated has not come yet.
    GaugePtr GetLife() const override { return _life; }
    std::string GetName() const override { return _artifact.GetName(); }
    int GetLevel() const override { return _artifact.ArtifactState.Level; }
    // The factor from the gauge's own maximum to the building's health: a MaxHealth of 5000 on a
    // gauge up to 100 gives 50. Without a gauge, or with a maximum of 0, it is 1, which also keeps
    // the division from zero.
    float GetGaugeScale() const override {
        return _life && _life->Max() > 0 ? static_cast<float>(_artifact.ArtifactState.MaxHealth) / _life->Max() : 1;
    }
    // Part and near position do not matter, as there is one interaction point for the whole
    // building. If it is missing, who allows null gets null, anybody else the building's own
    // object.
    SceneObject* GetBodyPartTransform(BodyPart, bool allowNull, const Vec3&) const override {
        SceneObject* point = _artifact.InteractionTransform();
        return point || allowNull ? point : &_artifact.Object();
    }
    // Size counts tiles, so a building 3 tiles wide reaches 300 to either side of its centre.
    float XRadius() const override { return HalfTile * static_cast<float>(_artifact.Size.x); }
    float YRadius() const override { return HalfTile * static_cast<float>(_artifact.Size.y); }

protected:
    float CalcHeight() const override {
        auto parts = Object()->GetAllInChildren<engine::Renderer>();
        // The box of an effect can be larger than the building itself and would then decide the
        // height.
        std::erase_if(parts, [](const auto* part) { return dynamic_cast<const engine::ParticleSystem*>(part); });
        return TopOfLargest(parts, [](const auto& part) { return part.WorldBounds(); });
    }

private:
    static constexpr float HalfTile = 100;
    Artifact& _artifact;
    GaugePtr _life;
};
}

std::shared_ptr<DamageableEntity> DamageableEntity::Create(SceneObject* object) {
    auto* character = object ? object->Get<CharacterBehavior>() : nullptr;
    // Asked before the plain character, because a pet's object has both components and would
    // otherwise report the character's type id instead of its animal's.
    if (const auto* pet = character ? object->Get<PetAI>() : nullptr)
        return std::make_shared<PetDamageableEntity>(*character, *pet);
    if (character)
        return std::make_shared<CharacterDamageableEntity>(*character);
    if (auto* artifact = object ? object->Get<Artifact>() : nullptr)
        return std::make_shared<ArtifactDamageableEntity>(*artifact);
    return nullptr;
}

bool DamageableEntity::IsAlive() const {
    const GaugePtr life = GetLife();
    // What has no gauge cannot run out of life, so it counts as alive.
    return !life || life->Get() > 0;
}

float DamageableEntity::Height() const {
    // Measured at the first request and kept from then on; a later change of shape is not noticed.
    if (!_height)
        _height = CalcHeight();
    return *_height;
}
