#pragma once

#include <array>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "core/KSingleton.h"
#include "engine/events/Signal.h"
#include "engine/types/OrderedMap.h"
#include "world/SpriteObjectType.h"

namespace engine {
class Material;
class SpriteCollection;
}
class KSprite;

// A collection of pictures for the world, loaded when one of them is first needed.
class SpriteCollectionInfo : public engine::Referable {
public:
    enum class Status { NotLoaded, Loading, Loaded };

    std::string SpriteCollectionPath;
    ::SpriteObjectType SpriteObjectType = ::SpriteObjectType::Unspecified;
    std::shared_ptr<engine::SpriteCollection> SpriteCollectionData;
    std::shared_ptr<engine::Material> ShadowMaterial;
    std::shared_ptr<engine::Material> AdditiveMaterial;
    Status LoadStatus = Status::NotLoaded;

    engine::Signal<SpriteCollectionInfo&> Loaded;

    void Initialize(const std::string& shadowShader, const engine::Color& shadowColor,
                    const std::string& additiveShader);

private:
    std::shared_ptr<engine::Material> DerivedMaterial(const std::string& shader) const;
};

// The collections of one type of object.
struct KSpriteGroup {
    std::vector<std::shared_ptr<SpriteCollectionInfo>> SpriteCollectionInfoList;
    bool HasShadow = false;
    bool HasAdditive = false;  // its sprites may have a layer that glows
};

// Knows which collection holds which sprite, and how the sprites of the world look together.
class SpriteManager : public KSingleton<SpriteManager> {
public:
    static constexpr int SpriteGroupCount = static_cast<int>(SpriteObjectType::TypeCount);

    engine::Signal<> SpriteCollectionLoaded;

    float GrassAlpha = 0.9f;
    float AdditiveBeginTime = 20;  // hours between which things glow as at night
    float AdditiveEndTime = 5;
    float AdditiveFrequency = 1;
    float AdditiveMinInDay = 0;
    float AdditiveMaxInDay = 0.5f;
    float AdditiveMinInNight = 0.3f;
    float AdditiveMaxInNight = 1;
    float BushWhackAmplitude = 0.17f;  // how far shrubs bend when somebody pushes through
    float BushWhackFrequency = 15;     // radians a second

    // Around the player, what stands before him is seen through: see Selvora/Sprite/Place.fragment.glsl.
    float FullyTransparentArea = 0.11f;
    float TreesCoveringFactor = 17;
    float ShrubsCoveringFactor = 25;
    float ShrubsMinTransparency = 0.5f;

    // Inactive until its picture is set. A selectable one can be touched and is a NaturalSpriteObject.
    std::unique_ptr<KSprite> CreateSprite(engine::SceneObject* parent, bool selectable);
    std::unique_ptr<KSprite> CreateSprite(SpriteObjectType spriteObjectType, std::string_view spriteName);

    // Null for an unknown sprite. The collection may still be on its way.
    SpriteCollectionInfo* GetSpriteCollectionInfo(std::string_view spriteName);
    SpriteObjectType GetSpriteObjectType(std::string_view spriteName) const;
    const KSpriteGroup* GetKSpriteGroup(SpriteObjectType type) const;

    void OnFrame() override;

    REFLECTED_COMPONENT(SpriteManager)

protected:
    void OnAwake() override;

private:
    // As the scene lists them: the groups, their collections and the names of the sprites in these.
    struct CollectionSetup {
        std::string Path;
        std::vector<std::string> Names;
        REFLECTED
    };
    struct GroupSetup {
        SpriteObjectType Type = SpriteObjectType::Unspecified;
        std::vector<CollectionSetup> Collections;
        bool HasShadow = false;
        bool HasAdditive = false;
        REFLECTED
    };

    engine::Ref<engine::SceneObject> NaturalObject;          // templates of sprites that can be selected,
    engine::Ref<engine::SceneObject> SpriteRenderingObject;  // and of those that can't
    engine::Color ShadowColor{0.10f, 0.13f, 0.22f, 0.30f};
    std::string _shadowSpriteShader;
    std::string _additiveSpriteShader;
    std::vector<GroupSetup> _groups;
    std::array<KSpriteGroup, SpriteGroupCount> _kSpriteGroupArray;
    engine::OrderedMap<std::string, std::shared_ptr<SpriteCollectionInfo>> _collectionMap;  // by the name of a sprite
};
