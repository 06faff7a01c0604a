#pragma once

#include <functional>
#include <string_view>
#include <vector>

#include "messages/entities/Pet.h"
#include "uikit/ListObjectPool.h"
#include "uikit/SelectableButton.h"
#include "uikit/SyncString.h"

namespace engine::ui {
class Label;
class Sprite;
class Widget;
}
class KeyValueLabel;
class UIModelViewer;

// The model of a pet, and what can be done with it: let it go, or find the cage where it is.
class PetPreviewWidget : public engine::Component {
public:
    enum class PetAction { Release, CagePosition };
    REFLECTED_MEMBER_ENUM(PetAction)

    engine::Signal<PetAction, const Messages::Pet&> PetActionClicked;

    void Set(const Messages::Pet& pet);

    REFLECTED_COMPONENT(PetPreviewWidget)

private:
    void ShowModel();
    void OnClickPetActionButton();
    void ShowCagePosition();

    engine::Ref<engine::ui::Label> _petNameLabel;
    engine::Ref<engine::ui::Label> _petRaceLabel;
    engine::Ref<UIModelViewer> _petPreviewViewer;
    engine::Ref<SelectableButton> _baseButton;
    Messages::Pet _pet;
    PetAction _action = PetAction::Release;
    bool _isInit = false;
};

// How long a pet has to live, and what it is able to do.
class PetInfoWidget : public engine::Component {
public:
    void Set(const Messages::Pet& pet);

    REFLECTED_COMPONENT(PetInfoWidget)

private:
    void Init();
    void ShowAge();
    void AddRow(std::string_view key, const SyncString& value, std::function<void(engine::ui::Widget&)> onClick = {});
    void Layout();
    void OnClickAgeLabel();
    void ShowDiet(engine::ui::Widget& row);

    engine::Ref<KeyValueLabel> _ageLabel;
    engine::Ref<KeyValueLabel> _infoLabelBase;
    engine::Ref<engine::ui::Sprite> _separatorBase;
    Messages::Pet _pet;
    ListObjectPool<KeyValueLabel> _infoLabels;
    std::vector<std::function<void(engine::ui::Widget&)>> _infoClickActions;  // one for each row, or none
    ListObjectPool<engine::ui::Sprite> _separators;
    bool _isInit = false;
};
