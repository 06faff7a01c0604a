#pragma once

#include <functional>
#include <string>

#include "shared/Player.h"
#include "ui/UIBase.h"

namespace engine::ui {
class DragScrollView;
class Label;
class Widget;
}
class Selectable;
class SelectableButton;

// Tells of the traveller whom the player looks at: what he does and can do. The player becomes him, gives him another
// look, or looks at others.
class PrologueCharacterSelectGroup : public UIBase {
public:
    std::function<void()> OnSubmit;
    std::function<void()> OnChangeCostume;

    void SetSelectCharactInfo(Shared::Player::Job job, bool male);

    void OnFirstFrame() override;

    REFLECTED_COMPONENT(PrologueCharacterSelectGroup)

protected:
    void OnScreenResized() override;

private:
    void OnSelectCharacter();
    void OnChangeCharacterCostume();

    engine::Ref<engine::ui::Widget> _card;
    engine::Ref<engine::ui::Label> _nameLabel, _categoryTitleLabel, _descriptionLabel, _commentLabel;
    engine::Ref<engine::ui::DragScrollView> _scrollView;
    engine::Ref<SelectableButton> _selectBtn;
    engine::Ref<Selectable> _changeCostumeBtn, _cancelBtn;
    std::string _zoomInSound, _zoomOutSound;
    bool submitted = false;
};
