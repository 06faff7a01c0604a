#include "interaction/screens/InteractionHelperLabel.h"

#include "core/ColorExtensions.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/text/Concat.h"
#include "engine/ui/Label.h"
#include "interaction/InteractionObject.h"
#include "player/PlayerBehavior.h"
#include "render/MainCamera.h"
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

Sign SignOf(const ImmovableBase& immovable) {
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
    _nameLabel->SetText(sign.Icon.empty() ? name
                                          : engine::Concat('[', Utils::Extensions::ToHex(sign.Tint),
                                                           "][icon=", sign.Icon, ":1.5] [-]", name));
    constexpr int Margin = 24;
    const engine::Vec2 size = _nameLabel->PrintedSize();
    Widget()->SetDimensions(static_cast<int>(size.x) + 2 * Margin, static_cast<int>(size.y) + Margin);
}

void InteractionHelperLabel::UpdatePosition() {
    if (_target)
        Place().SetLocalPosition(
            MainCamera::WorldToUIPos(InteractionObject::GetInteractionPosition(_target, false), Object().Parent()));
}
