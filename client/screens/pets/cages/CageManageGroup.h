#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "messages/entities/Pet.h"
#include "messages/items/PropKey.h"
#include "player/EntityRef.h"
#include "ui/UIBase.h"

namespace engine::ui {
class Label;
class Widget;
}
class Artifact;
class Cage;
class KScrollView;
class Selectable;
class UITitleWidget;

// One of the two lists: the pets that the player has with him, or those in the cage.
class CagePetListWidget : public engine::Component {
public:
    using Pets = std::vector<Messages::Pet>;
    enum class Type { Has, My, Other };

    engine::Signal<const Messages::Pet&> Clicked;

    void SetTitle(std::string_view text);
    void SetSubText(std::string_view text);
    void BeginSet();
    void Add(const Pets& pets, Type type);
    void EndSet();
    void Select(std::string_view id);
    engine::ui::Widget* Widget() const;

    REFLECTED_COMPONENT(CagePetListWidget)

private:
    engine::Ref<engine::ui::Label> _titleLabel;
    engine::Ref<engine::ui::Label> _subLabel;
    engine::Ref<KScrollView> _scrollView;  // of PetListNodeWidgets
    int _nodeIndex = 0;
    bool _isInit = false;
};

// Both lists side by side, and the buttons that bring a pet from one into the other.
class CagePetListPage : public engine::Component {
public:
    enum class PetAction { PutIn, TakeOut };

    engine::Signal<PetAction, const Messages::Pet&> DoPetAction;

    void Set(const Cage& cage);
    void UpdateLayout();  // side by side, or upright one above the other

    void OnEnable() override;
    void OnDisable() override { _selectedPet.reset(); }

    REFLECTED_COMPONENT(CagePetListPage)

private:
    void Init();
    void SelectPet(const std::optional<Messages::Pet>& pet);
    void Choose(const Messages::Pet& pet, bool isInCage);
    void OfferWay(bool isInCage);  // the button that leads to the other side
    void Ask(PetAction action);

    engine::Ref<CagePetListWidget> _myPetList;
    engine::Ref<CagePetListWidget> _cagePetList;  // a copy of the other
    engine::Ref<engine::ui::Widget> _buttonContainer;
    engine::Ref<Selectable> _putInButton;
    engine::Ref<Selectable> _takeOutButton;
    engine::Ref<engine::SceneObject> _putInArrowSprite;
    engine::Ref<engine::SceneObject> _takeOutArrowSprite;
    std::optional<Messages::Pet> _selectedPet;
    bool _isInit = false;
};

// The screen of a cage.
class CageManageGroup : public UIBase {
public:
    void Open() override {}  // always for a certain cage
    void Open(const Artifact* building);

    void OnFirstFrame() override;

    REFLECTED_COMPONENT(CageManageGroup)

protected:
    bool TryOpen() override;
    bool TryClose() override;
    void OnScreenResized() override;

private:
    void OnArtifactStateChange(Artifact& building);
    void DoPetAction(CagePetListPage::PetAction action, const Messages::Pet& pet);
    Cage* FindCage() const;

    engine::Ref<CagePetListPage> _petListPage;
    EntityRef<Artifact> _building;
    Messages::PropKey _cage;  // the same, for the server
};
