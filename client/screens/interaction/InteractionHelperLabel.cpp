/*
 * Writes and places the floating name of one object. Set ties the label to its target;
 * UpdateContents picks name, icon and tint by the components it finds there, and ShowName joins
 * them into one text and fits the widget to it. It can be called again at any time to bring the
 * label up to date. WishedPlace is worked out anew at each call, so the label can follow a moving
 * target. The target may vanish in between, so both check for it first.
 */
#include "interaction/InteractionHelperLabel.h"

#include "buildings/Artifact.h"
#include "buildings/Blueprint.h"
#include "core/ColorExtensions.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/text/Concat.h"
#include "engine/ui/Label.h"
#include "estates/EstateInfo.h"
#include "hud/names/PlayerFloatingGroup.h"
#include "interaction/InteractionObject.h"
#include "interaction/SelectableObject.h"
#include "pets/PetAI.h"
#include "player/PlayerBehavior.h"
#include "render/MainCamera.h"
#include "social/SocialSystem.h"
#include "uikit/IconMap.h"
#include "uikit/PresetColor.h"
#include "world/BiomeSpriteInfo.h"
#include "world/ImmovableBase.h"
#include "world/TerrainDataHelper.h"

using engine::Color;

REFLECT_COMPONENT(InteractionHelperLabel, SelectableWidget, FIELDS(_nameLabel, _permissionIconObject), CALLS())

using Sign = InteractionHelperLabel::Sign;

namespace {
constexpr Color WildAnimal = Color::FromBytes(255, 192, 0);
constexpr Color Own = Color::FromBytes(122, 172, 255);

Color TintOf(const PetAI& pet) {
    // A master who is not a player counts as none. Such pets and those of strangers keep the
    // default tint.
    const auto* master = pet.Master() ? pet.Master()->Get<PlayerBehavior>() : nullptr;
    return !master                                               ? Color()
           : master->IsLocalPlayer()                             ? Own
           : SocialSystem::Instance().IsFriend(master->EntityId) ? PresetColor::UIFriendlyPink
                                                                 : Color();
}

Sign SignOf(const CharacterBehavior& character) {
    if (const auto* player = dynamic_cast<const PlayerBehavior*>(&character)) {
        // Only other players who are alive get a colour of their own; the dead and the local
        // player keep the default.
        const bool isOther = player->IsAlive() && !player->IsLocalPlayer();
        return {player->IsAlive() ? "icon_map_player" : "icon_map_dead",
                isOther ? PlayerFloatingGroup::GetPlayerColor(*player, {}) : Color()};
    }
    const auto* pet = character.Object().Get<PetAI>();
    // The PetAI decides, not the master: a pet without a master is not coloured as a wild animal.
    return {character.IsAlive() ? "icon_map_poi_animal" : "icon_map_poi_animal_dead", pet ? TintOf(*pet) : WildAnimal};
}

// In the colour of whose land it stands on.
Sign SignOf(const Artifact& building) {
    using Shared::Estate::OwnerType;
    // With an empty icon ShowName leaves out the tint as well, so the colour below then has no
    // effect.
    Sign sign{building.Blueprint ? building.Blueprint->ArtifactIcon : "", {}};
    const auto estate = building.GetEstateInfo();
    if (!estate)
        return sign;
    const OwnerType owner = estate->License().Type;
    // The player's own land comes first, by kind of owner; a friend's colour is given only on land
    // owned by a player, not by a clan.
    if (estate->IsLocalPlayers())
        sign.Tint = owner == OwnerType::ClanEstate ? PresetColor::PlayerClan
                    : owner == OwnerType::Player   ? Own
                                                   : Color();
    else if (owner == OwnerType::Player && SocialSystem::Instance().IsFriend(estate->License().OwnerId))
        sign.Tint = PresetColor::UIFriendlyPink;
    return sign;
}

Sign SignOf(const ImmovableBase& immovable) {
    if (const auto* building = dynamic_cast<const Artifact*>(&immovable))
        return SignOf(*building);
    const BiomeSpriteInfo* info = TerrainDataHelper::GetBiomeSpriteInfo(immovable.EntityType);
    // An empty sign makes ShowName write the bare name.
    if (!info)
        return {};
    // An icon named in the data goes before the one for the type.
    return {info->Icon.empty() ? IconMap::Get(info->SpriteObjectType()) : info->Icon, {}};
}
}

void InteractionHelperLabel::Set(engine::SceneObject& object) {
    _target = &object;
    UpdateContents();
}

void InteractionHelperLabel::UpdateContents() {
    // Hidden until the answer on the permission is there, so nothing of a former target stays in
    // view.
    _permissionIconObject->SetActive(false);
    if (!_target)
        return;
    const engine::SceneObject& object = *_target;
    const auto* selectable = object.Get<SelectableObject>();
    const auto* immovable = object.Get<ImmovableBase>();
    const auto* character = object.Get<CharacterBehavior>();
    // The order decides for objects with several of these components: the first match wins, and a
    // SelectableObject goes before all. An object with none of them shows its own name.
    if (selectable)
        ShowName(selectable->GetName(), {});
    else if (immovable)  // castaways are characters, too, but belong to the place
        ShowName(immovable->GetName(), SignOf(*immovable));
    else if (character)
        ShowName(character->GetName(), SignOf(*character));
    else
        ShowName(object.Name, {});
    if (const auto* building = dynamic_cast<const Artifact*>(immovable))
        building->CheckPermissionForMe([self = engine::Ref(this), asked = _target](bool isAllowed) {
            // The answer may come late, when the label is gone or names something else; then it is
            // dropped. `asked` is tested too, because two empty references would compare as equal.
            if (self && asked && self->_target.Get() == asked.Get())
                self->_permissionIconObject->SetActive(isAllowed);
        });
}

void InteractionHelperLabel::ShowName(std::string_view name, const Sign& sign) {
    constexpr int Margin = 24;
    // The tint is closed by [-] before the name, so it colours the icon only.
    _nameLabel->SetText(sign.Icon.empty() ? std::string(name)
                                          : engine::Concat('[', Utils::Extensions::ToHex(sign.Tint),
                                                           "][icon=", sign.Icon, ":1.5] [-]", name));
    // Measured after the text is set, or it would be the size of the former name. A text of 100 by
    // 20 gives a widget of 148 by 44.
    const engine::Vec2 size = _nameLabel->PrintedSize();
    Widget()->SetDimensions(static_cast<int>(size.x) + 2 * Margin, static_cast<int>(size.y) + Margin);
}

engine::Vec2 InteractionHelperLabel::WishedPlace() const {
    // Without a target it wishes to stay where it is while it fades.
    if (!_target)
        return Place().LocalPosition();
    engine::Vec3 place = InteractionObject::GetInteractionPosition(_target, false);
    if (!_target->Get<Artifact>()) {  // the place is the middle of a body or plant: over it
        constexpr float HeadsAbove = 0.9f;
        // Goes up by 0.9 of the way from the foot to the middle: with the foot at 10 and the
        // middle at 20 the label comes to 29, just under the head at 30.
        place.y += (place.y - _target->Place().Position().y) * HeadsAbove;
    }
    return MainCamera::WorldToUIPos(place, Object().Parent());
}
