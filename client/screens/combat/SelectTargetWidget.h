#pragma once

#include "engine/events/Signal.h"
#include "engine/objects/Component.h"
#include "player/fights/DamageableEntity.h"

namespace engine::ui {
class Sprite;
class TextureWidget;
}
class SelectableButton;

// Somebody whom the player has tapped, and the question whether he means to fight him.
class SelectTargetWidget : public engine::Component {
public:
    engine::Signal<const DamageableEntityPtr&> ChangeTargetClicked;
    engine::Signal<> CancelClicked;

    void Set(const DamageableEntityPtr& entity);  // null hides it

    void OnCreate() override;
    void OnFrame() override;

    REFLECTED_COMPONENT(SelectTargetWidget)

private:
    engine::Ref<engine::ui::TextureWidget> _portraitTexture;  // of players
    engine::Ref<engine::ui::Sprite> _portraitSprite;
    engine::Ref<engine::ui::Sprite> _gaugeUpper;
    engine::Ref<SelectableButton> _changeTargetButton;
    engine::Ref<SelectableButton> _cancelButton;
    DamageableEntityPtr _entity;
};
