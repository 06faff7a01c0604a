#pragma once

#include <array>
#include <string_view>
#include <vector>

#include "player/appearance/CreateCharacterData.h"
#include "ui/UIBase.h"

namespace engine::ui {
class Label;
class TextInput;
class TextureWidget;
class Widget;
}

class KScrollView;
class PlayerBehavior;
class Selectable;
class SelectCostumePanel;
class SelectableButton;
class UIModelRender;

// Where a new player makes his character, in three steps: how he looks, what he is called, and, one step back, who he
// was. The figure beside them shows every choice at once and turns under the finger.
class CreateCharacterPanel : public UIBase {
public:
    enum class State { SelectProfile, SelectCostume, SelectName };

    void OnFirstFrame() override;
    void OnDisable() override;

    REFLECTED_COMPONENT(CreateCharacterPanel)

protected:
    bool TryOpen() override;
    bool TryClose() override { return false; }  // there is nothing behind it
    void OnScreenResized() override;

private:
    void To(State state);
    void Back();
    void Next();
    void SetPlayerModelViewer();
    void UpdateModel();

    void SetGender(bool isMale);
    void SetJob(int index);
    void NameChanged();
    void Confirm();
    void WaitForLoading(bool isLoading);

    engine::Ref<engine::ui::Label> _titleText;
    engine::Ref<Selectable> _titlePreviousButton;
    engine::Ref<SelectableButton> _transitionButton;
    engine::Ref<engine::ui::Widget> _area;     // the steps
    engine::Ref<engine::ui::Widget> _display;  // the figure
    engine::Ref<engine::ui::TextureWidget> _textureViewer;
    engine::Ref<engine::ui::TextureWidget> _portrait;
    engine::Ref<engine::SceneObject> _profileSelectionPanel;
    engine::Ref<SelectCostumePanel> _costumeSelectionPanel;
    engine::Ref<engine::SceneObject> _nameSelectionPanel;

    engine::Ref<Selectable> _genderSetToMaleButton;
    engine::Ref<Selectable> _genderSetToFemaleButton;
    engine::Ref<KScrollView> _jobs;
    engine::Ref<engine::ui::Label> _jobSkills;
    engine::Ref<engine::ui::Label> _jobDescription;
    engine::Ref<Selectable> _presenceOfSkillButton;  // shows what skills are
    engine::Ref<engine::SceneObject> _presenceOfSkillDescPanel;

    engine::Ref<engine::ui::TextInput> _textInput;
    engine::Ref<engine::ui::Label> _nameRoleHelpLabel;
    engine::Ref<engine::ui::Label> _nameRoleDetails;

    State _state = State::SelectProfile;
    bool _isWaiting = false;
    float _yaw = 0;
    engine::Ref<UIModelRender> _modelRender;
    engine::Ref<PlayerBehavior> _previewModel;
};
