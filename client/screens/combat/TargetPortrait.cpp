/*
 * Shows a portrait for something that can be fought: a built face for players, a sprite for
 * buildings and animals. SetPortrait draws that part at once and asks ClanSystem for the emblem,
 * which is added when the answer comes. _entity remembers whom the portrait is for, so that a late
 * answer for somebody else is dropped.
 */
#include "combat/TargetPortrait.h"

#include "buildings/Artifact.h"
#include "buildings/Blueprint.h"
#include "clans/ClanSystem.h"
#include "clans/EmblemTexture.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/TextureWidget.h"
#include "gamedata/Animals.h"
#include "player/PlayerBehavior.h"
#include "player/appearance/PortraitBuilder.h"

REFLECT_COMPONENT(TargetPortrait, engine::Component,
                  FIELDS(_portraitPlayer, _picture, _imageEmblemBorder, _textureClanEmblem), CALLS())

namespace {
std::string IconOf(const DamageableEntity& entity) {
    // Whatever is neither a player nor an Artifact is looked up as an animal; a building without a
    // blueprint and an animal without a portrait get general icons.
    if (const auto* building = entity.Object()->Get<Artifact>())
        return building->Blueprint ? building->Blueprint->Icon : "icon_map_wall";
    const std::string portrait = Yaml::AnimalYaml::GetPortrait(entity.GetEntityTypeId());
    return portrait.empty() ? "icon_map_animal" : portrait;
}
}

void TargetPortrait::ShowFace(const DamageableEntity& entity, engine::ui::TextureWidget& face,
                              engine::ui::Sprite& picture) {
    // The entity must have an object here. Exactly one of the two widgets is left active.
    const auto* player = entity.Object()->Get<PlayerBehavior>();
    face.Object().SetActive(player);
    picture.Object().SetActive(!player);
    if (player)
        PortraitBuilder::Set(PortraitBuilder::MakeArgument(player->Display, player->IsMale), face);
    else
        picture.SetSpriteName(IconOf(entity));
}

void TargetPortrait::SetPortrait(const DamageableEntityPtr& entity) {
    // The same entity again keeps its emblem and causes no second request; null goes on, to hide
    // the emblem.
    if (entity && entity == _entity)
        return;
    _entity = entity;
    // Hidden before the request, or the last player's emblem would stay beside the new face until
    // an answer comes.
    _imageEmblemBorder->Object().SetActive(false);
    _textureClanEmblem->Object().SetActive(false);
    if (!IsHere(entity))
        return;
    ShowFace(*entity, *_portraitPlayer, *_picture);
    const auto* player = entity->Object()->Get<PlayerBehavior>();
    if (!player || !player->HasClan())
        return;
    ClanSystem::GetEmblem(player->Clan.ClanId, [self = engine::Ref(this), entity](const Point2& cell) {
        // A negative cell leaves the emblem and its border hidden.
        if (!self || self->_entity != entity || cell.x < 0 || cell.y < 0)
            return;
        self->_imageEmblemBorder->Object().SetActive(true);
        self->_textureClanEmblem->Object().SetActive(true);
        EmblemTexture::Set(self->_textureClanEmblem, cell);
    });
}
