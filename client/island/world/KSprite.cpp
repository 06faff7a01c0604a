/*
 * Turns a scene object into a picture from a sprite collection, together with its shadow, glow,
 * collider, particle and natural behaviour. SetSpriteByName picks the kind and name; if the
 * collection isn't loaded yet the sprite waits, and CheckLoaded tries again. Once it is there,
 * UpdateSpriteCollection sets the picture first, and the other parts are derived from it. Objects
 * are used again for other sprites, so each part is also switched off or replaced when the new
 * sprite lacks it. SetTransformParams only stores its values for the next such update.
 */
#include "world/KSprite.h"

#include <glm/common.hpp>

#include "core/LayerHelper.h"
#include "core/StringExtensions.h"
#include "engine/math/Random.h"
#include "engine/objects/World.h"
#include "engine/physics/Collider.h"
#include "engine/render/SpriteCollection.h"
#include "engine/render/SpriteRenderer.h"
#include "engine/text/Concat.h"
#include "render/particles/ParticleManager.h"
#include "world/AdditiveSpriteModifier.h"
#include "world/NaturalObject.h"
#include "world/ShrubComponent.h"
#include "world/SpriteManager.h"
#include "world/TreeComponent.h"

using engine::Vec2;
using engine::Vec3;
using Utils::Extensions::ToFloat;

namespace {

// An attribute that is missing takes the fallback, so definitions need to name just what differs.
float Number(const engine::SpriteDefinition& sprite, std::string_view attribute, float otherwise) {
    const std::string* text = sprite.Attributes.Find(attribute);
    return text ? ToFloat(*text) : otherwise;
}

// Any text other than exactly "true" counts as not set.
bool IsSet(const engine::SpriteDefinition& sprite, std::string_view attribute) {
    const std::string* text = sprite.Attributes.Find(attribute);
    return text && *text == "true";
}

SpriteColliderSize ColliderSizeOf(const engine::SpriteDefinition& sprite) {
    // The position in this list becomes the enum's value, so both must keep the same order. A
    // missing or unknown name means None.
    constexpr std::string_view Names[] = {"None", "Tiny", "Small", "Medium", "Large"};
    const std::string* text = sprite.Attributes.Find("SpriteColliderSize");
    const auto found = text ? std::find(std::begin(Names), std::end(Names), *text) : std::end(Names);
    return found == std::end(Names) ? SpriteColliderSize::None
                                    : static_cast<SpriteColliderSize>(found - std::begin(Names));
}

bool LiesFlat(SpriteObjectType type) {
    return type == SpriteObjectType::Puddle;
}
}

// The natural object and the collider are optional. They are looked up once here, so adding them
// to the object later has no effect.
KSprite::KSprite(engine::SceneObject& object)
    : _object(object),
      _sprite(object.GetOrAdd<engine::SpriteRenderer>()),
      _naturalObject(object.Get<::NaturalSpriteObject>()),
      _boxCollider(object.Get<engine::BoxCollider>()) {
    if (_naturalObject)
        _naturalObject->KSprite = this;
}

bool KSprite::SetSpriteByName(::SpriteObjectType spriteObjectType, std::string_view spriteName, bool allowAdditive,
                              std::string_view particle) {
    // Set even when the kind has no group and the call returns false; the rest then stays as it
    // was.
    SpriteObjectType = spriteObjectType;
    const KSpriteGroup* group = SpriteManager::Instance()->GetKSpriteGroup(spriteObjectType);
    if (!group)
        return false;
    _hasShadow = group->HasShadow;
    // This is a wish at first: UpdateAdditive takes it back if the collection has no glow for the
    // sprite.
    _hasAdditive = group->HasAdditive && allowAdditive;
    _spriteName = spriteName;
    _particleName = particle;
    // A tint belongs to the sprite shown before.
    _tint.reset();
    // Comes before the collection, because UpdateCollider writes the height into the tree
    // component that is made here.
    UpdateNaturalComponent();
    UpdateSpriteCollection();
    return true;
}

// Gives the natural object the behaviour of its new kind. A fitting component is kept, rocks and
// pebbles have none, and kinds not named here leave the present one alone.
void KSprite::UpdateNaturalComponent() {
    if (!_naturalObject)
        return;
    NaturalComponent* component = _naturalObject->NaturalComponent();
    if (SpriteObjectType == SpriteObjectType::Shrub) {
        if (auto* shrub = dynamic_cast<ShrubComponent*>(component))
            shrub->RefreshShakenVertices();
        else
            _naturalObject->SetNaturalComponent(std::make_unique<ShrubComponent>(*_naturalObject));
    } else if (SpriteObjectType == SpriteObjectType::Tree) {
        if (!dynamic_cast<TreeComponent*>(component))
            _naturalObject->SetNaturalComponent(std::make_unique<TreeComponent>(*_naturalObject));
    } else if (SpriteObjectType == SpriteObjectType::Rock || SpriteObjectType == SpriteObjectType::Pebble) {
        _naturalObject->SetNaturalComponent(nullptr);
    }
}

void KSprite::UpdateSpriteCollection() {
    const SpriteCollectionInfo* info = SpriteManager::Instance()->GetSpriteCollectionInfo(_spriteName);
    // A collection that is unknown or still loading isn't an error: the call ends here and
    // CheckLoaded repeats it later.
    _isWaiting = !info || info->LoadStatus != SpriteCollectionInfo::Status::Loaded;
    if (_isWaiting)
        return;
    const int index = info->SpriteCollectionData->IndexOf(_spriteName);
    if (const auto& materials = info->SpriteCollectionData->Materials; !materials.empty())
        _sprite.SetSharedMaterial(materials[0]);  // a pooled sprite may have shown another kind
    // The steps below read the definition, shape and bounds of this sprite, so it must be set
    // before them.
    _sprite.SetSprite(info->SpriteCollectionData, index);
    UpdatePuddle();
    UpdateShadow(*info, index);
    UpdateAdditive(*info);
    UpdateCollider();
    UpdateTransform();
    // Shown after it has its place and colour, so nothing of the former sprite flashes up.
    _object.SetActive(true);
    UpdateParticle();
    if (_naturalObject) {
        const bool isTree = SpriteObjectType == SpriteObjectType::Tree;
        // Trees are reached higher up than the rest. The sprite's own point, if it has one,
        // replaces this; it is scaled by the object's size and so needs UpdateTransform to have
        // run.
        _naturalObject->InteractionOffset = Vec3(0, isTree ? 150 : 50, 0);
        TryGetInteractionOffset(_naturalObject->InteractionOffset);
    }
}

// Each puddle mirrors another part of the sky.
void KSprite::UpdatePuddle() {
    std::vector<engine::Vec4>& window = _sprite.Shape().Uvs1;
    // A window that is already there stays, so a puddle doesn't change its reflection on a later
    // update.
    if (SpriteObjectType != SpriteObjectType::Puddle || !window.empty() || _sprite.Shape().Positions.empty())
        return;
    const Vec2 base(engine::Random::Value(), engine::Random::Value());
    // A piece 0.8 wide and 0.5 high, shifted by a random base. One entry for each corner of a
    // four-cornered picture.
    for (const Vec2& corner : {Vec2(0, 0), Vec2(0.8f, 0), Vec2(0, 0.5f), Vec2(0.8f, 0.5f)})
        window.emplace_back(base + corner, 0, 0);
    // The coordinates must match the vertices in number; for a picture with more than four corners
    // the rest are filled with zeros.
    window.resize(_sprite.Shape().Positions.size());
    _sprite.Shape().Changed();
}

void KSprite::UpdateParticle() {
    // The former particle is stopped even if the new sprite has none, since the object may be in
    // use again.
    ParticleManager::Stop(std::exchange(_particleId, 0), true);
    if (!_particleName.empty())
        _particleId = ParticleManager::Emit(_particleName,
                                            {.FollowingParent = &_object, .UseLocalPosition = true, .Limit = false});
}

// Meant to be called repeatedly, and does nothing unless a collection is still awaited.
void KSprite::CheckLoaded() {
    if (_isWaiting)
        UpdateSpriteCollection();
}

void KSprite::Hide() {
    // Otherwise CheckLoaded would show the object again as soon as its collection arrives.
    _isWaiting = false;
    _object.SetActive(false);
}

// A picture of the same size over the sprite.
engine::SpriteRenderer& KSprite::Layer(engine::Ref<engine::SpriteRenderer>& layer, const char* name) {
    // Made when first needed and then kept with the object; later sprites switch it on and off.
    if (!layer) {
        engine::SceneObject& object = _object.Owner().Create(name, &_object);
        object.SetLayer(_object.Layer());
        layer = &object.AddComponent<engine::SpriteRenderer>();
    }
    layer->Object().SetActive(true);
    return *layer;
}

void KSprite::UpdateShadow(const SpriteCollectionInfo& info, int index) {
    if (!_hasShadow || !info.ShadowMaterial) {
        // An earlier sprite may have left its shadow on.
        if (_shadowSprite)
            _shadowSprite->Object().SetActive(false);
        return;
    }
    engine::SpriteRenderer& shadow = Layer(_shadowSprite, "Shadow");
    shadow.SetSharedMaterial(info.ShadowMaterial);
    shadow.SetSprite(info.SpriteCollectionData, index);
    shadow.SetColor({});
    // It falls to the side, so it may be in view alone.
    engine::Bounds& box = shadow.Shape().Box;
    // Extends the box by its own width to one side: from -50 to 50 becomes -50 to 150. Without
    // this the shadow would vanish as soon as the upright picture's box left the view.
    box.Max.x += box.Size().x;
}

void KSprite::UpdateAdditive(const SpriteCollectionInfo& info) {
    // The glow is a second picture in the same collection: a sprite "lamp" needs one called
    // "lamp_light". The index is -1 if there is none.
    const int glow = info.SpriteCollectionData->IndexOf(engine::Concat(_spriteName, "_light"), -1);
    _hasAdditive &= glow >= 0 && info.AdditiveMaterial;
    if (!_hasAdditive) {
        if (_additiveSprite)
            _additiveSprite->Object().SetActive(false);
        return;
    }
    engine::SpriteRenderer& additive = Layer(_additiveSprite, "Additive");
    // Set on each use, as Layer gives a new object the layer of the sprite itself.
    additive.Object().SetLayer(Utils::LayerHelper::OverlayLayer);
    additive.SetSharedMaterial(info.AdditiveMaterial);
    additive.SetSprite(info.SpriteCollectionData, glow);
    // The modifier may be left from an earlier sprite, so it is initialized again for this
    // picture.
    additive.Object().GetOrAdd<AdditiveSpriteModifier>().Initialize(additive);
}

void KSprite::UpdateCollider() {
    if (!_boxCollider)
        return;
    // Taken from the picture in the object's own space, so the object's scale applies to the
    // collider too.
    const engine::Bounds bounds = GetSpriteBounds();
    _boxCollider->Center = bounds.Centre();
    _boxCollider->Size = bounds.Size();
    _boxCollider->IsTrigger = SpriteObjectType != SpriteObjectType::Rock;  // rocks alone stand in the way
    _boxCollider->SetEnabled(true);
    _boxCollider->ShapeChanged();
    // The tree's height follows the picture and has to be renewed whenever that changes.
    if (auto* tree = _naturalObject ? dynamic_cast<TreeComponent*>(_naturalObject->NaturalComponent()) : nullptr)
        tree->SpriteHeight = bounds.Size().y;
}

// Nothing moves yet. Call it before SetSpriteByName, which applies the values right away when the
// collection is loaded.
void KSprite::SetTransformParams(float scaleRatio, float yawRatio, const Vec2& position, float brightnessRatio) {
    _scaleRatio = scaleRatio;
    _yawRatio = yawRatio;
    _position = position;
    _brightnessRatio = brightnessRatio;
}

// Reads the sprite's attributes and turns the stored ratios into colour, size and rotation. It
// needs a sprite to be set and otherwise changes nothing.
void KSprite::UpdateTransform() {
    const engine::SpriteDefinition* sprite = GetSpriteDefinition();
    if (!sprite)
        return;
    const std::string* stump = sprite->Attributes.Find("StumpName");
    // Emptied when the sprite has no stump, so that none is left over from the one before.
    StumpName = stump ? *stump : "";
    IsSwayable = IsSet(*sprite, "IsSwayable");
    IsShakable = IsSet(*sprite, "IsShakable");
    SpriteColliderSize = ColliderSizeOf(*sprite);
    // The shader lets leaves and grass move a little all the time.
    if (IsSwayable)
        _sprite.Shape().Uvs1.assign(_sprite.Shape().Positions.size(), engine::Vec4(1, 0, 0, 0));

    // Ratios outside 0 to 1 are cut off. Limits of 0.8 and 1.2 with a ratio of 0.25 give 0.9;
    // without limits the result is 1.
    const auto between = [&](std::string_view min, std::string_view max, float ratio) {
        return glm::mix(Number(*sprite, min, 1), Number(*sprite, max, 1), glm::clamp(ratio, 0.0f, 1.0f));
    };
    const bool isFlat = LiesFlat(SpriteObjectType);
    const bool isGrass = SpriteObjectType == SpriteObjectType::Grass || isFlat;
    const float brightness = between("MinBrightness", "MaxBrightness", _brightnessRatio);
    // A tint replaces the brightness entirely, and its own alpha is used instead of the one for
    // grass.
    _sprite.SetColor(_tint.value_or(
        engine::Color{brightness, brightness, brightness, isGrass ? SpriteManager::Instance()->GrassAlpha : 1}));

    // The picture stands upright before a camera that looks down on it; the scale makes up for that.
    const float size = between("MinSizeRatio", "MaxSizeRatio", _scaleRatio);
    // Sprites that allow it lean by up to 60 degrees to either side: a ratio of 0.25 gives -30.
    const float roll = Number(*sprite, "RandomYaw", 0) >= 1 ? glm::mix(-60.0f, 60.0f, _yawRatio) : 0;
    InitialRotation = engine::FromEulerAngles({isFlat ? 90 : 0, 45, roll});
    engine::Transform& place = _object.Place();
    // Flat pictures are raised by 30, which keeps them from sinking into the ground.
    place.SetLocalPosition({_position.x, isFlat ? 30 : 0, _position.y});
    // A size of 1.2 becomes 0.6 wide and 0.732 high, or 0.996 for a flat one.
    place.SetLocalScale({size * 0.5f, size * (isFlat ? 0.83f : 0.61f), 1});
    place.SetRotation(InitialRotation);
    TransformUpdated();
}

engine::Color KSprite::GetColor() const {
    return _sprite.Color();
}

// Lasts until the next UpdateTransform, which sets the colour anew. Use SetTint for a colour that
// should outlive that.
void KSprite::SetColor(const engine::Color& color, bool applyShadow) {
    _sprite.SetColor(color);
    if (applyShadow && _hasShadow && _shadowSprite)
        _shadowSprite->SetColor(color);
}

// Remembered, so a sprite that is still waiting for its collection gets the tint when it loads.
// The shadow is left as it is.
void KSprite::SetTint(const engine::Color& color) {
    _tint = color;
    SetColor(color, false);
}

void KSprite::SetAlpha(float alpha) {
    engine::Color color = GetColor();
    color.A = alpha;
    // Passed on to the shadow, so that it fades together with the sprite.
    SetColor(color, true);
}

const engine::SpriteDefinition* KSprite::GetSpriteDefinition() const {
    return _sprite.Definition();
}

engine::Bounds KSprite::GetSpriteBounds() const {
    constexpr float RockColliderSizeZ = 100;
    engine::Bounds bounds = _sprite.LocalBounds();
    // A picture has no thickness. Rocks get 100, half of it on each side of the middle, so that
    // there is a body to bump into.
    const float depth = SpriteObjectType == SpriteObjectType::Rock ? RockColliderSizeZ : 0;
    const float middle = bounds.Centre().z;
    bounds.Min.z = middle - depth / 2;
    bounds.Max.z = middle + depth / 2;
    return bounds;
}

std::vector<Vec3> KSprite::GetMeshVertices() const {
    return _sprite.Shape().Positions;
}

// The renderer has to be told, or it may go on drawing the old positions. GetMeshVertices hands
// out a copy, so changed vertices must come back through here.
void KSprite::SetMeshVertices(const std::vector<Vec3>& vertices) {
    _sprite.Shape().Positions = vertices;
    _sprite.Shape().Changed();
}

std::vector<Vec3> KSprite::GetBaseVertices() const {
    return _sprite.BaseVertices();
}

// Leaves `offset` alone if the sprite names no such point, so callers put their default in first.
void KSprite::TryGetInteractionOffset(Vec3& offset) const {
    const engine::SpriteDefinition* sprite = GetSpriteDefinition();
    const engine::AttachPoint* point = sprite ? sprite->FindAttachPoint("Interaction") : nullptr;
    if (!point)
        return;
    const Vec3 scale = _object.Place().WorldScale() * Vec3(_sprite.Scale(), 1);
    // The sprite is turned by 45 degrees.
    const float aside = point->Position.x * scale.x / 1.4142135f;
    offset = Vec3(aside, point->Position.y * scale.y, -aside);
}
