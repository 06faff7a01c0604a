/*
 * Keeps a table of natural objects by entity type, filled from the YAML records, and answers
 * searches by type or by sprite name. The object type of an entry is not in its record; it is
 * asked of SpriteManager on first use and then remembered.
 */
#include "world/BiomeSpriteInfo.h"

#include "core/ListExtensions.h"
#include "gamedata/Naturals.h"
#include "world/SpriteManager.h"

bool BiomeSpriteInfo::HasSprite(std::string_view spriteName) const {
    return Utils::Extensions::IndexOfIgnoreCase(SpriteNames, spriteName) >= 0;
}

SpriteObjectType BiomeSpriteInfo::SpriteObjectType() const {
    // TypeCount stands for "not looked up yet". A type given through SetSpriteObjectType
    // beforehand prevents the lookup; otherwise SpriteManager must exist by now.
    if (_spriteObjectType == SpriteObjectType::TypeCount)
        _spriteObjectType = SpriteManager::Instance()->GetSpriteObjectType(SpriteNames.empty() ? "" : SpriteNames[0]);
    return _spriteObjectType;
}

void BiomeSpriteInfoData::Load(const Yaml::NaturalDict& records) {
    for (const auto& [entityType, record] : records) {
        BiomeSpriteInfo info = JsonToBiomeSpriteInfo(record);
        // The entity type is the key of the record, not a part of it, so the conversion cannot
        // fill it in.
        info.EntityType = entityType;
        _biomeSpriteInfoDict.Add(entityType, std::move(info));
    }
}

const BiomeSpriteInfo* BiomeSpriteInfoData::GetBiomeSpriteInfo(int objectTypeId) const {
    return _biomeSpriteInfoDict.Find(objectTypeId);
}

int BiomeSpriteInfoData::GetBiomeSpriteId(std::string_view spriteName) const {
    // Walks all kinds and their names, ignoring case, so the cost grows with the table.
    for (const auto& [entityType, info] : _biomeSpriteInfoDict)
        if (info.HasSprite(spriteName))
            return entityType;
    return -1;
}

BiomeSpriteInfo BiomeSpriteInfoData::JsonToBiomeSpriteInfo(const Yaml::Natural& record) {
    BiomeSpriteInfo info;
    info.SpriteNames = record.sprite_names;
    info.CollectibleId = record.collectible_id;
    info.Icon = record.icon;
    info.Name = record.name;
    info.Additive = record.additive;
    info.Particle = record.particle;
    return info;
}
