/*
 * Shows one unfolded choice, an icon with its name on the outer side.
 */
#include "interaction/InteractionSubMenuWidget.h"

#include "engine/objects/ReflectComponent.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/UiTypes.h"

REFLECT_COMPONENT(InteractionSubMenuWidget, SelectableWidget, FIELDS(_iconSprite, _nameLabel), CALLS())

void InteractionSubMenuWidget::OnInit() {
    ClickSound = UISound::ClickType::InteractionMenuDefault;
    _baseNamePos = _nameLabel->Place().LocalPosition();
}

void InteractionSubMenuWidget::Set(std::string_view icon, std::string_view text, bool isLeft) {
    // Init goes first, so that OnInit can keep the label's original position. The side is always
    // mirrored from that one, so a widget used again on the other side doesn't flip a position
    // already flipped.
    Init();
    _iconSprite->SetSpriteName(icon);
    _nameLabel->Object().SetActive(!text.empty());
    _nameLabel->SetText(text);
    _nameLabel->SetPivot(isLeft ? engine::ui::Pivot::Right : engine::ui::Pivot::Left);
    _nameLabel->Place().SetLocalPosition({isLeft ? -_baseNamePos.x : _baseNamePos.x, _baseNamePos.y, _baseNamePos.z});
}
