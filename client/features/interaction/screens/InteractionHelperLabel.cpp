#include "interaction/screens/InteractionHelperLabel.h"

#include "buildings/Artifact.h"
#include "buildings/Blueprint.h"
#include "core/ColorExtensions.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/text/Concat.h"
#include "engine/ui/Label.h"
#include "estates/EstateInfo.h"
#include "interaction/InteractionObject.h"
#include "player/PlayerBehavior.h"
#include "render/MainCamera.h"
#include "social/SocialSystem.h"
#include "uikit/PresetColor.h"
#include "world/BiomeSpriteInfo.h"
#include "world/ImmovableBase.h"
#include "world/TerrainDataHelper.h"

using engine::Color;

REFLECT_COMPONENT(InteractionHelperLabel, SelectableWidget, FIELDS(_nameLabel), CALLS())

namespace {
constexpr Color WildAnimal = Color::FromBytes(255, 192, 0);

struct Sign {
    std::string Icon;
    Color Tint;
};

Sign SignOf(const CharacterBehavior& character) {
    if (dynamic_cast<const PlayerBehavior*>(&character))
        return {character.IsAlive() ? "icon_map_player" : "icon_map_dead", {}};
    return {character.IsAlive() ? "icon_map_poi_animal" : "icon_map_poi_animal_dead", WildAnimal};
}

// Its colour tells whose land it stands on: his own, his tribe's or a friend's.
Sign SignOf(const Artifact& building) {
    using Shared::Estate::OwnerType;
    Sign sign{building.Blueprint ? building.Blueprint->ArtifactIcon : "", {}};
    const auto estate = building.GetEstateInfo();
    if (!estate)
        return sign;
    const Messages::EstateLicense& license = estate->License();
    if (estate->IsLocalPlayers()) {
        if (license.Type == OwnerType::ClanEstate)
            sign.Tint = PresetColor::PlayerClan;
        else if (license.Type == OwnerType::Player)
            sign.Tint = Color::FromBytes(122, 172, 255);
    } else if (license.Type == OwnerType::Player && SocialSystem::Instance().IsFriend(license.OwnerId)) {
        sign.Tint = PresetColor::UIFriendlyPink;
    }
    return sign;
}

Sign SignOf(const ImmovableBase& immovable) {
    if (const auto* building = dynamic_cast<const Artifact*>(&immovable))
        return SignOf(*building);
    const BiomeSpriteInfo* info = TerrainDataHelper::GetBiomeSpriteInfo(immovable.EntityType);
    return {info ? info->Icon : "", {}};
}
}

void InteractionHelperLabel::Set(engine::SceneObject& object) {
    _target = &object;
    const auto* character = object.Get<CharacterBehavior>();
    const auto* immovable = object.Get<ImmovableBase>();
    const std::string name = character ? character->GetName() : immovable ? immovable->GetName() : object.Name;
    const Sign sign = character ? SignOf(*character) : immovable ? SignOf(*immovable) : Sign();
    ShowName(sign.Icon.empty()
                 ? name
                 : engine::Concat('[', Utils::Extensions::ToHex(sign.Tint), "][icon=", sign.Icon, ":1.5] [-]", name));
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
    Widget()->SetDimensions(static_cast<int>(size.x) + 2 * Margin, static_cast<int>(size.y) + Margin);
}

void InteractionHelperLabel::UpdatePosition() {
    if (_target)
        Place().SetLocalPosition(
            MainCamera::WorldToUIPos(InteractionObject::GetInteractionPosition(_target, false), Object().Parent()));
}
