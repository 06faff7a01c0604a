/*
 * Puts a name, and where there is one an icon, at the object that the player may interact with.
 * Set chooses the target, UpdateContents builds the text, and UpdatePosition moves the label to
 * the target's place on the screen. The SignOf functions pick icon and tint by the kind of target.
 * For buildings, permission is asked for separately and the label is completed when the answer
 * comes.
 */
#include "interaction/screens/InteractionHelperLabel.h"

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

namespace {
constexpr Color WildAnimal = Color::FromBytes(255, 192, 0);
constexpr Color Own = Color::FromBytes(122, 172, 255);

// An empty Icon means that the name is shown alone.
struct Sign {
    std::string Icon;
    Color Tint;
};

// Only another player who is alive gets a colour from PlayerFloatingGroup; the local player and
// the dead keep the default. Characters that are not players are all shown as animals.
Sign SignOf(const CharacterBehavior& character) {
    if (const auto* player = dynamic_cast<const PlayerBehavior*>(&character)) {
        const bool isOther = player->IsAlive() && !player->IsLocalPlayer();
        return {player->IsAlive() ? "icon_map_player" : "icon_map_dead",
                isOther ? PlayerFloatingGroup::GetPlayerColor(*player, {}) : Color()};
    }
    return {character.IsAlive() ? "icon_map_poi_animal" : "icon_map_poi_animal_dead", WildAnimal};
}

// In the colour of whose land it stands on.
Sign SignOf(const Artifact& building) {
    using Shared::Estate::OwnerType;
    Sign sign{building.Blueprint ? building.Blueprint->ArtifactIcon : "", {}};
    const auto estate = building.GetEstateInfo();
    if (!estate)
        return sign;
    const OwnerType owner = estate->License().Type;
    // For the local player, clan land and own land differ in colour, and other types stay at the
    // default. Land of others is tinted only if it is the personal estate of a friend.
    if (estate->IsLocalPlayers())
        sign.Tint = owner == OwnerType::ClanEstate ? PresetColor::PlayerClan
                    : owner == OwnerType::Player   ? Own
                                                   : Color();
    else if (owner == OwnerType::Player && SocialSystem::Instance().IsFriend(estate->License().OwnerId))
        sign.Tint = PresetColor::UIFriendlyPink;
    return sign;
}

Sign SignOf(const ImmovableBase& immovable) {
    // A building can arrive here as a plain ImmovableBase, so the cast comes before the lookup by
    // entity type.
    if (const auto* building = dynamic_cast<const Artifact*>(&immovable))
        return SignOf(*building);
    const BiomeSpriteInfo* info = TerrainDataHelper::GetBiomeSpriteInfo(immovable.EntityType);
    if (!info)
        return {};
    return {info->Icon.empty() ? IconMap::Get(info->SpriteObjectType()) : info->Icon, {}};
}
}

void InteractionHelperLabel::Set(engine::SceneObject& object) {
    _target = &object;
    _permissionIconObject->SetActive(false);
    if (const auto* building = object.Get<Artifact>())
        building->CheckPermissionForMe([self = engine::Ref(this), asked = engine::Ref(&object)](bool isAllowed) {
            // By the time of the answer the label may be gone or may point at another object,
            // whose icon must not change.
            if (self && asked && self->_target.Get() == asked.Get())
                self->_permissionIconObject->SetActive(isAllowed);
        });
    UpdateContents();
}

void InteractionHelperLabel::UpdateContents() {
    if (!_target)
        return;
    const engine::SceneObject& object = *_target;
    const auto* character = object.Get<CharacterBehavior>();
    const auto* immovable = object.Get<ImmovableBase>();
    // Castaways are both: people who belong to the place.
    const auto* selectable = object.Get<SelectableObject>();
    // The immovable part goes first for the name and for the sign, so an object with both
    // components is shown as part of the place.
    const std::string name = immovable    ? immovable->GetName()
                             : character  ? character->GetName()
                             : selectable ? selectable->GetName()
                                          : object.Name;
    const Sign sign = immovable ? SignOf(*immovable) : character ? SignOf(*character) : Sign();
    // The tint covers the icon only; the [-] ends it before the name.
    ShowName(sign.Icon.empty()
                 ? name
                 : engine::Concat('[', Utils::Extensions::ToHex(sign.Tint), "][icon=", sign.Icon, ":1.5] [-]", name));
    // Follows ShowName, because the check mark is added to the text that the label already shows.
    if (const auto* building = dynamic_cast<const Artifact*>(immovable))
        building->CheckPermissionForMe([self = engine::Ref(this), target = _target](bool isAllowed) {
            if (isAllowed && self && self->_target.Get() == target.Get())
                self->ShowName(engine::Concat(self->_nameLabel->Text(), " [95BE3C][icon=sign_check][-]"));
        });
}

void InteractionHelperLabel::ShowName(std::string_view text) {
    constexpr int Margin = 24;
    _nameLabel->SetText(text);
    const engine::Vec2 size = _nameLabel->PrintedSize();
    // The margin counts twice for the width and once for the height: text of 100 by 20 gives 148
    // by 44. The text has to be set before its size is read.
    Widget()->SetDimensions(static_cast<int>(size.x) + 2 * Margin, static_cast<int>(size.y) + Margin);
}

void InteractionHelperLabel::UpdatePosition() {
    if (!_target)
        return;
    engine::Vec3 place = InteractionObject::GetInteractionPosition(_target, false);
    if (!_target->Get<Artifact>()) {  // the place is the middle of a body or plant: over it
        constexpr float HeadsAbove = 0.9f;
        // With the object's own position at height 0 and the middle at 1, the label goes to 1.9.
        place.y += (place.y - _target->Place().Position().y) * HeadsAbove;
    }
    Place().SetLocalPosition(MainCamera::WorldToUIPos(place, Object().Parent()));
}
