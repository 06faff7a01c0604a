#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/types/OrderedMap.h"
#include "world/SpriteObjectType.h"

namespace Yaml {
struct Natural;
struct NaturalDict;
}

// How a kind of natural object looks and what it is called.
struct BiomeSpriteInfo {
    int EntityType = 0;
    std::vector<std::string> SpriteNames;  // any of them; one that ends in ".prefab" is an object template instead
    std::string CollectibleId;
    std::string Icon;
    std::string Name;
    bool Additive = false;  // it may glow
    std::string Particle;   // an effect that goes with it

    bool HasSprite(std::string_view spriteName) const;

    // That of its first sprite, looked up once.
    ::SpriteObjectType SpriteObjectType() const;
    void SetSpriteObjectType(::SpriteObjectType type) { _spriteObjectType = type; }

private:
    mutable ::SpriteObjectType _spriteObjectType = SpriteObjectType::TypeCount;
};

// All kinds, by entity type.
class BiomeSpriteInfoData {
public:
    void Load(const Yaml::NaturalDict& records);
    const BiomeSpriteInfo* GetBiomeSpriteInfo(int objectTypeId) const;
    int GetBiomeSpriteId(std::string_view spriteName) const;  // of the first kind with that sprite, or -1

private:
    static BiomeSpriteInfo JsonToBiomeSpriteInfo(const Yaml::Natural& record);

    engine::OrderedMap<int, BiomeSpriteInfo> _biomeSpriteInfoDict;
};
