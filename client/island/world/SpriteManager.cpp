/*
 * Maps sprite names to the collections that hold them, and loads a collection the first time one
 * of its names is asked for. OnAwake builds the groups and the name map from the scene's setup,
 * and both share the same SpriteCollectionInfo objects, so a load started through a name also
 * shows in its group. GetSpriteCollectionInfo starts the load, Initialize fills in the data and
 * two derived materials once the asset arrives, and the collection's Loaded signal is passed on as
 * SpriteCollectionLoaded. Sprites themselves are clones of one of two scene templates.
 */
#include "world/SpriteManager.h"

#include <stdexcept>

#include "assets/AssetBundleManager.h"
#include "core/KUtility.h"
#include "engine/math/VectorTypes.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/render/Material.h"
#include "engine/render/Shader.h"
#include "engine/render/SpriteCollection.h"
#include "world/KSprite.h"
#include "world/Viewer.h"

REFLECT_ENUM(SpriteObjectType, Unspecified, Grass, Puddle, Shrub, Rock, Pebble, Tree, TypeCount)
REFLECT_ENUM(SpriteColliderSize, None, Tiny, Small, Medium, Large)

REFLECT(SpriteManager::CollectionSetup, Path, Names)
REFLECT(SpriteManager::GroupSetup, Type, Collections, HasShadow, HasAdditive)
REFLECT_COMPONENT(SpriteManager, engine::Component,
                  FIELDS(GrassAlpha, AdditiveBeginTime, AdditiveEndTime, AdditiveFrequency, AdditiveMinInDay,
                         AdditiveMaxInDay, AdditiveMinInNight, AdditiveMaxInNight, BushWhackAmplitude,
                         BushWhackFrequency, FullyTransparentArea, TreesCoveringFactor, ShrubsCoveringFactor,
                         ShrubsMinTransparency, NaturalObject, SpriteRenderingObject, ShadowColor, _shadowSpriteShader,
                         _additiveSpriteShader, _groups),
                  CALLS())

void SpriteCollectionInfo::Initialize(const std::string& shadowShader, const engine::Color& shadowColor,
                                      const std::string& additiveShader) {
    // Set before the request, so that lookups made meanwhile don't start a second load.
    LoadStatus = Status::Loading;
    if (SpriteCollectionPath.empty())
        return;
    // The strings and the colour are captured by copy, because the asset may arrive after the
    // caller's references have ended.
    const auto take = [=, this](std::shared_ptr<engine::SpriteCollection> collection) {
        if (!collection) {
            LoadStatus = Status::NotLoaded;  // the next one who asks tries again
            return;
        }
        // Must come before the materials, since DerivedMaterial reads it.
        SpriteCollectionData = std::move(collection);
        ShadowMaterial = DerivedMaterial(shadowShader);
        if (ShadowMaterial)
            ShadowMaterial->Set("_ShadowColor", shadowColor);
        AdditiveMaterial = DerivedMaterial(additiveShader);
        // Set before the signal, so that listeners already find the collection loaded, with its
        // materials in place.
        LoadStatus = Status::Loaded;
        Loaded(*this);
    };
    AssetBundleManager::RequestAsset<engine::SpriteCollection>(*this, SpriteCollectionPath, take);
}

// The collection's own material, drawn by another shader.
std::shared_ptr<engine::Material> SpriteCollectionInfo::DerivedMaterial(const std::string& shader) const {
    // Only the first material serves as the pattern. Null is a regular result, so whoever uses
    // ShadowMaterial or AdditiveMaterial has to check for it.
    if (SpriteCollectionData->Materials.empty() || !SpriteCollectionData->Materials[0] || shader.empty())
        return nullptr;
    // A copy, because setting the shader on the collection's own material would change everything
    // drawn with it.
    auto material = std::make_shared<engine::Material>(*SpriteCollectionData->Materials[0]);
    material->SetShader(shader);
    return material;
}

void SpriteManager::OnAwake() {
    engine::MaterialValues& shaders = engine::GlobalValues();
    shaders.Set("_FullyTransparentArea", FullyTransparentArea);
    shaders.Set("_TreesCoveringFactor", TreesCoveringFactor);
    shaders.Set("_ShrubsCoveringFactor", ShrubsCoveringFactor);
    shaders.Set("_ShrubsMinTransparency", ShrubsMinTransparency);
    for (const GroupSetup& setup : _groups) {
        // A setup left at Unspecified (-1) becomes a huge index here, and TypeCount (6) is one
        // past the last group, so at() throws for both.
        KSpriteGroup& group = _kSpriteGroupArray.at(static_cast<std::size_t>(setup.Type));
        // Several setups of one type add up their collections, but the flags of the last one win.
        group.HasShadow = setup.HasShadow;
        group.HasAdditive = setup.HasAdditive;
        for (const CollectionSetup& listed : setup.Collections) {
            const auto collection = std::make_shared<SpriteCollectionInfo>();
            collection->SpriteCollectionPath = listed.Path;
            collection->SpriteObjectType = setup.Type;
            group.SpriteCollectionInfoList.push_back(collection);
            // A name listed more than once belongs to the collection listed last.
            for (const std::string& name : listed.Names)
                _collectionMap[name] = collection;
        }
    }
}

// While the player is in a building, plants and rocks leave out what its inside covers.
void SpriteManager::OnFrame() {
    const Viewer* viewer = Viewer::Current();
    constexpr auto Always = engine::PassState::Compare::Off, Outside = engine::PassState::Compare::NotEqual;
    // Without a viewer the stencil test is off, as it is outdoors.
    engine::GlobalValues().Set("_SpriteStencilComp", static_cast<int>(viewer && viewer->IsIndoor() ? Outside : Always));
}

std::unique_ptr<KSprite> SpriteManager::CreateSprite(engine::SceneObject* parent, bool selectable) {
    const engine::SceneObject* pattern = selectable ? NaturalObject : SpriteRenderingObject;
    if (!pattern)
        throw std::logic_error("SpriteManager has no template for sprites");
    engine::SceneObject& object = engine::Clone(*pattern, parent);
    // Drops the position the template has in the scene, so that the sprite starts at its parent's
    // origin.
    object.Place().SetLocalPosition(engine::Vec3(0));
    object.SetActive(false);
    return std::make_unique<KSprite>(object);
}

std::unique_ptr<KSprite> SpriteManager::CreateSprite(SpriteObjectType spriteObjectType, std::string_view spriteName) {
    auto sprite = CreateSprite(nullptr, false);
    sprite->SetSpriteByName(spriteObjectType, spriteName, true);
    return sprite;
}

SpriteCollectionInfo* SpriteManager::GetSpriteCollectionInfo(std::string_view spriteName) {
    const auto* found = _collectionMap.Find(spriteName);
    if (!found)
        return nullptr;
    SpriteCollectionInfo& collection = **found;
    if (collection.LoadStatus == SpriteCollectionInfo::Status::NotLoaded) {
        // After a failed load this runs again for the same collection. Without the removal, each
        // retry would add one more handler and SpriteCollectionLoaded would fire several times for
        // one load.
        collection.Loaded.Remove(*this);
        collection.Loaded.Add(*this, [this](SpriteCollectionInfo&) { SpriteCollectionLoaded(); });
        collection.Initialize(_shadowSpriteShader, ShadowColor, _additiveSpriteShader);
    }
    return &collection;
}

// Only looks the name up; unlike GetSpriteCollectionInfo it never starts a load.
SpriteObjectType SpriteManager::GetSpriteObjectType(std::string_view spriteName) const {
    const auto* found = _collectionMap.Find(spriteName);
    return found ? (*found)->SpriteObjectType : SpriteObjectType::Unspecified;
}

const KSpriteGroup* SpriteManager::GetKSpriteGroup(SpriteObjectType type) const {
    if (type == SpriteObjectType::Unspecified)
        return nullptr;
    // Valid types run from Grass (0) to Tree (5); TypeCount (6) and anything above it throw.
    if (static_cast<int>(type) >= SpriteGroupCount)
        throw std::out_of_range("SpriteGroupArray out of index");
    return &_kSpriteGroupArray[static_cast<std::size_t>(type)];
}
