#pragma once

#include "engine/objects/Component.h"
#include "player/fights/DamageableEntity.h"

namespace engine::ui {
class Sprite;
class TextureWidget;
}

// A picture of whoever can be fought: players with their faces and the emblem of their tribe.
class TargetPortrait : public engine::Component {
public:
    void SetPortrait(const DamageableEntityPtr& entity);  // null for none

    // Players have faces, all others pictures.
    static void ShowFace(const DamageableEntity& entity, engine::ui::TextureWidget& face, engine::ui::Sprite& picture);

    REFLECTED_COMPONENT(TargetPortrait)

private:
    engine::Ref<engine::ui::TextureWidget> _portraitPlayer;
    engine::Ref<engine::ui::Sprite> _picture;
    engine::Ref<engine::ui::Sprite> _imageEmblemBorder;
    engine::Ref<engine::ui::TextureWidget> _textureClanEmblem;
    DamageableEntityPtr _entity;
};
