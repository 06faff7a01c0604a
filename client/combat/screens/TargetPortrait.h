#pragma once

#include <string>

#include "combat/DamageableEntity.h"
#include "engine/objects/Component.h"

namespace engine::ui {
class Sprite;
class TextureWidget;
}

// A picture of whoever can be fought: players with their faces and the emblem of their tribe.
class TargetPortrait : public engine::Component {
public:
    void SetPortrait(const DamageableEntityPtr& entity);  // null for none

    static std::string IconOf(const DamageableEntity& entity);

    REFLECTED_COMPONENT(TargetPortrait)

private:
    engine::Ref<engine::ui::Sprite> _picture;
    engine::Ref<engine::ui::TextureWidget> _face;  // of a player, in place of the picture
    engine::Ref<engine::ui::Sprite> _imageEmblemBorder;
    engine::Ref<engine::ui::TextureWidget> _textureClanEmblem;
    DamageableEntityPtr _entity;
};
