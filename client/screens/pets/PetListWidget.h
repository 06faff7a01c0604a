#pragma once

#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "messages/entities/Pet.h"
#include "uikit/ListObjectPool.h"
#include "uikit/SelectableWidget.h"

namespace engine::ui {
class Label;
class Sprite;
class Widget;
}
class KScrollView;

// A pet as a row: its portrait with the life that it has left, its name, and what it carries.
class PetListInfoNode : public SelectableWidget {
public:
    Messages::Pet Pet;

    void Set(const Messages::Pet& pet);

    void OnFrame() override { UpdateGauge(); }

    REFLECTED_COMPONENT(PetListInfoNode)

private:
    std::string InfoText() const;
    void ShowTamer();
    void UpdateGauge();

    engine::Ref<engine::ui::Sprite> _portraitSprite;
    engine::Ref<engine::ui::Sprite> _portraitBg;
    engine::Ref<engine::ui::Sprite> _gaugeUpper;
    engine::Ref<engine::ui::Label> _nameLabel;
    engine::Ref<engine::ui::Label> _infoLabel;
    engine::Ref<engine::SceneObject> _deadMark;
};

// Pets that belong together, under a title. Cages list theirs with it, too.
class PetListNodeWidget : public engine::Component {
public:
    using Pets = std::vector<Messages::Pet>;
    using Filter = std::function<bool(const Messages::Pet&)>;

    engine::Signal<const Messages::Pet&> SelectedPet;

    int Set(std::string_view title, const Pets& pets, const Filter& filter = {});  // how many there are
    bool Select(std::string_view id);                                              // false when it is not here
    std::string GetFirstPetId() const;

    REFLECTED_COMPONENT(PetListNodeWidget)

private:
    void Init();

    engine::Ref<engine::ui::Widget> _titleWidget;
    engine::Ref<engine::ui::Label> _titleLabel;
    engine::Ref<engine::ui::Label> _countLabel;
    engine::Ref<PetListInfoNode> _baseInfoNode;
    ListObjectPool<PetListInfoNode> _infoNodes;
    bool _isInit = false;
};

// All pets of the player: those with him, those at home and those in cages. One can be called or sent home.
class PetListWidget : public engine::Component {
public:
    enum class PetType { Spawned, Have, InCage };
    REFLECTED_MEMBER_ENUM(PetType)
    enum class PetAction { None, Spawn, Return };
    REFLECTED_MEMBER_ENUM(PetAction)
    using Pets = std::vector<Messages::Pet>;

    engine::Signal<const Messages::Pet&> PetSelected;
    engine::Signal<PetAction, const Messages::Pet&> PetActionClicked;

    void Set(const Pets& pets);
    void Select(const Messages::Pet& pet);
    std::string GetFirstPetId();
    void UpdateActionButton();

    REFLECTED_COMPONENT(PetListWidget)

private:
    void Init();
    PetAction FindAction() const;

    engine::Ref<KScrollView> _scrollView;  // of PetListNodeWidgets
    engine::Ref<Selectable> _actionButton;
    std::optional<Messages::Pet> _selected;
    PetAction _action = PetAction::None;
    bool _isInit = false;
};
