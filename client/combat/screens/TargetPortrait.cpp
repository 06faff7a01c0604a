/*
 * Shows a target as a sprite or, for a player, as a built face, and adds the clan emblem when its
 * cell arrives. SetPortrait first hides the emblem and chooses which picture is active, then fills
 * it. _entity records whom the portrait is for, so that a late emblem for an earlier target is
 * dropped.
 */
#include "combat/screens/TargetPortrait.h"

#include "buildings/Artifact.h"
#include "buildings/Blueprint.h"
#include "clans/ClanSystem.h"
#include "clans/EmblemTexture.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/TextureWidget.h"
#include "gamedata/Animals.h"
#include "player/PlayerBehavior.h"
#include "prologue/appearance/PortraitBuilder.h"

REFLECT_COMPONENT(TargetPortrait, engine::Component, FIELDS(_picture, _face, _imageEmblemBorder, _textureClanEmblem),
                  CALLS())

std::string TargetPortrait::IconOf(const DamageableEntity& entity) {
    if (entity.Object()->Get<PlayerBehavior>())
        return "icon_person_big";
    if (const auto* building = entity.Object()->Get<Artifact>())
        return building->Blueprint ? building->Blueprint->Icon : "icon_map_wall";
    // What is neither player nor building is looked up as an animal by its type, with a general
    // icon if no portrait is found.
    const std::string portrait = Yaml::AnimalYaml::GetPortrait(entity.GetEntityTypeId());
    return portrait.empty() ? "icon_map_animal" : portrait;
}

void TargetPortrait::SetPortrait(const DamageableEntityPtr& entity) {
    // Null passes this check even when nothing was shown before; a repeated entity is not built
    // again.
    if (entity && entity == _entity)
        return;
    _entity = entity;
    // Hidden before the early returns below, so the last target's emblem does not stay on one
    // without a clan.
    _imageEmblemBorder->Object().SetActive(false);
    _textureClanEmblem->Object().SetActive(false);
    const auto* player = IsHere(entity) ? entity->Object()->Get<PlayerBehavior>() : nullptr;
    _picture->Object().SetActive(IsHere(entity) && !player);
    _face->Object().SetActive(player);
    if (!IsHere(entity))
        return;
    _picture->SetSpriteName(IconOf(*entity));
    if (player)
        PortraitBuilder::Set(PortraitBuilder::MakeArgument(player->Display, player->IsMale), *_face);
    if (!player || !player->HasClan())
        return;
    ClanSystem::GetEmblem(player->Clan.ClanId, [self = engine::Ref(this), entity](const Point2& cell) {
        // When the answer comes, this component may be gone or show somebody else; a negative
        // coordinate leaves the emblem hidden.
        if (!self || self->_entity != entity || cell.x < 0 || cell.y < 0)
            return;
        self->_imageEmblemBorder->Object().SetActive(true);
        self->_textureClanEmblem->Object().SetActive(true);
        EmblemTexture::Set(self->_textureClanEmblem, cell);
    });
}
