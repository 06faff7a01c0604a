/*
 * Moves pets between the player and a cage, with a list for each side and a strip of two buttons
 * between them. CageManageGroup opens for the building touched and hands its Cage to
 * CagePetListPage, which fills the cage's list from the building's state and the player's from a
 * request to PetManager. A choice in either list decides which button is usable, and its click
 * returns to the group as DoPetAction. The page is not changed at that point: the building's state
 * change makes the group call Set again.
 */
#include "pets/cages/CageManageGroup.h"

#include <algorithm>

#include "buildings/Artifact.h"
#include "buildings/Blueprint.h"
#include "core/Session.h"
#include "engine/documents/Clone.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/ui/Label.h"
#include "interaction/InteractionObject.h"
#include "interaction/InteractionSystem.h"
#include "pets/PetListWidget.h"
#include "pets/PetManager.h"
#include "pets/cages/Cage.h"
#include "text/T.h"
#include "ui/UIManager.h"
#include "ui/UIUtility.h"
#include "uikit/scroll/KScrollView.h"

using engine::Vec3;
using L10N::T;
using PetAction = CagePetListPage::PetAction;

REFLECT_COMPONENT(CagePetListWidget, engine::Component, FIELDS(_titleLabel, _subLabel, _scrollView), CALLS())
REFLECT_COMPONENT(CagePetListPage, engine::Component,
                  FIELDS(_myPetList, _buttonContainer, _putInButton, _takeOutButton, _putInArrowSprite,
                         _takeOutArrowSprite),
                  CALLS())
REFLECT_COMPONENT(CageManageGroup, UIBase, FIELDS(_petListPage), CALLS())

// --- A list

engine::ui::Widget* CagePetListWidget::Widget() const {
    return Object().Get<engine::ui::Widget>();
}

void CagePetListWidget::SetTitle(std::string_view text) {
    _titleLabel->SetText(text);
}
void CagePetListWidget::SetSubText(std::string_view text) {
    _subLabel->SetText(text);
}

// Starts a round of filling: BeginSet, then an Add for each group, then EndSet. The click handlers
// are attached the first time only, while the index goes back to 0 each time so that sections are
// used again from the top.
void CagePetListWidget::BeginSet() {
    if (!std::exchange(_isInit, true))
        _scrollView->Nodes().Init([this](engine::SceneObject& object) {
            object.Get<PetListNodeWidget>()->SelectedPet.Add(*this, [this](const Messages::Pet& pet) {
                // Copied because handling the click may change the row that the reference leads
                // into.
                const Messages::Pet chosen = pet;
                Clicked(chosen);
            });
        });
    _nodeIndex = 0;
}

void CagePetListWidget::Add(const Pets& pets, Type type) {
    const auto filter = [type](const Messages::Pet& pet) {
        const bool isOwn = pet.TamerEntityId == Session::PlayerId;
        // Has takes pets outside cages, whoever tamed them. For the others ownership must agree
        // with the type: another player's pet gives false == false for Other, which lets it in,
        // and false == true for My, which keeps it out.
        return type == Type::Has ? pet.CageInfo.RegionId.empty() : isOwn == (type == Type::My);
    };
    const std::string_view title = type == Type::My      ? T::_("내 동물")
                                   : type == Type::Other ? T::_("다른 사람의 동물")
                                                         : std::string_view();
    // An empty group leaves the index where it is, so the next Add fills the same section and no
    // bare title remains.
    if (_scrollView->Nodes().GetOrAdd(_nodeIndex)->Get<PetListNodeWidget>()->Set(title, pets, filter) > 0)
        ++_nodeIndex;
}

void CagePetListWidget::EndSet() {
    // Drops the sections left over from a longer filling before the scroll view is arranged.
    _scrollView->Nodes().Set(_nodeIndex);
    _scrollView->Reposition();
}

// All sections are told, so that those without the pet lose their mark.
void CagePetListWidget::Select(std::string_view id) {
    for (engine::SceneObject* node : _scrollView->Nodes())
        node->Get<PetListNodeWidget>()->Select(id);
}

// --- Both lists

void CagePetListPage::Init() {
    // Both OnEnable and Set call this, in whichever order they come; a second pass would make
    // another list and attach the handlers twice.
    if (std::exchange(_isInit, true))
        return;
    // The cage's list is a copy of the player's, made before that one gets its title and handlers,
    // so each list sets up its own.
    _cagePetList = engine::Clone(_myPetList->Object(), &Object()).Get<CagePetListWidget>();
    _myPetList->SetTitle(T::_("들고있는 동물"));
    _myPetList->SetSubText("");
    // A round with nothing in it empties the list until the pets arrive.
    _myPetList->BeginSet();
    _myPetList->EndSet();
    _myPetList->Clicked.Add(*this, [this](const Messages::Pet& pet) { Choose(pet, false); });
    _cagePetList->Clicked.Add(*this, [this](const Messages::Pet& pet) { Choose(pet, true); });
    // With nothing chosen yet, neither direction can be used.
    _putInButton->SetSuppressed(true);
    _takeOutButton->SetSuppressed(true);
    _putInButton->Clicked.Add(*this, [this] { Ask(PetAction::PutIn); });
    _takeOutButton->Clicked.Add(*this, [this] { Ask(PetAction::TakeOut); });
}

void CagePetListPage::OnEnable() {
    Init();
    UpdateLayout();
}

void CagePetListPage::Set(const Cage& cage) {
    Init();
    const Artifact& building = cage.Artifact();
    // A building without cage state is shown as a cage with default values.
    const Messages::Cage state = building.ArtifactState.Cage.value_or(Messages::Cage());
    _cagePetList->SetTitle(T::Format("[icon={1}] {0}", building.LocalizedName(),
                                     building.Blueprint ? building.Blueprint->Icon : std::string()));
    // Shows the room taken out of the whole: size 5 with 2 remaining gives 3 / 5.
    _cagePetList->SetSubText(
        T::Format("[FFD85B]{0} [FFFFFF7F]/ [FFFFFFAF]{1}", state.Size - state.RemainSize, state.Size));
    _cagePetList->BeginSet();
    _cagePetList->Add(state.Pets.Data, CagePetListWidget::Type::My);
    _cagePetList->Add(state.Pets.Data, CagePetListWidget::Type::Other);
    _cagePetList->EndSet();
    // The player's own side comes later than the cage's, and the page may be gone by then. If the
    // request fails, pets is null and the list is left empty.
    PetManager::GetPetList([self = engine::Ref<CagePetListPage>(this)](const PetManager::Pets* pets) {
        if (!self)
            return;
        self->_myPetList->BeginSet();
        if (pets)
            self->_myPetList->Add(*pets, CagePetListWidget::Type::Has);
        self->_myPetList->EndSet();
        // Filling has put other pets into the rows, so the marks must be set again for the pet
        // chosen before.
        self->SelectPet(self->_selectedPet);
        // A pet counts as being in the cage unless it is among the player's pets outside one.
        // After putting one in, its RegionId is filled, none_of gives true and taking out is
        // offered. Another player's pet is missing from this list and so gets the same result.
        if (pets && self->_selectedPet)  // it may have changed sides
            self->OfferWay(std::ranges::none_of(*pets, [&id = self->_selectedPet->EntityId](const Messages::Pet& pet) {
                return pet.EntityId == id && pet.CageInfo.RegionId.empty();
            }));
    });
}

void CagePetListPage::Choose(const Messages::Pet& pet, bool isInCage) {
    OfferWay(isInCage);
    SelectPet(pet);
}

// Exactly one of the two buttons is usable after this.
void CagePetListPage::OfferWay(bool isInCage) {
    _putInButton->SetSuppressed(isInCage);
    _takeOutButton->SetSuppressed(!isInCage);
}

// Both lists get the id, so a mark in one clears that in the other; without a pet the empty id
// clears both.
void CagePetListPage::SelectPet(const std::optional<Messages::Pet>& pet) {
    _selectedPet = pet;
    const std::string id = _selectedPet ? _selectedPet->EntityId : std::string();
    _myPetList->Select(id);
    _cagePetList->Select(id);
}

void CagePetListPage::Ask(PetAction action) {
    // The button's state is tested here as well, so a click on a suppressed one asks for nothing.
    if (_selectedPet && !Selectable::Current->Suppressed())
        DoPetAction(action, *_selectedPet);
}

// Splits the page into list, strip and list, side by side in landscape and one below the other in
// portrait. A landscape page of 1000 by 600 leaves (1000 - 142) / 2 = 429 for each list at the
// full height of 600. In portrait, 600 by 1000 gives lists of 600 by 429.
void CagePetListPage::UpdateLayout() {
    constexpr int Strip = 142;
    const bool isPortrait = UIManager::IsPortrait;
    auto& page = *Object().Get<engine::ui::Widget>();
    // The side, 1 or -1, moves the button 60 from the middle and turns its arrow. In landscape,
    // putting in sits at y 60 turned by 90 and taking out at y -60 turned by -90; in portrait they
    // sit at x 60 and -60, turned by 0 and 180.
    const auto place = [&](const Selectable& button, engine::SceneObject& arrow, float side) {
        button.Place().SetLocalPosition(isPortrait ? Vec3(60 * side, 0, 0) : Vec3(0, 60 * side, 0));
        arrow.Place().SetLocalEulerAngles({0, 0, isPortrait ? (side > 0 ? 0.0f : 180.0f) : 90 * side});
    };
    place(*_putInButton, *_putInArrowSprite, 1);
    place(*_takeOutButton, *_takeOutArrowSprite, -1);
    const int width = isPortrait ? page.Width() : (page.Width() - Strip) / 2;
    const int height = isPortrait ? (page.Height() - Strip) / 2 : page.Height();
    _buttonContainer->SetDimensions(isPortrait ? page.Width() : Strip, isPortrait ? Strip : page.Height());
    // The order matters: they are placed along the page in this sequence, which keeps the buttons
    // in the middle.
    engine::ui::Widget* const parts[] = {_myPetList->Widget(), _buttonContainer, _cagePetList->Widget()};
    parts[0]->SetDimensions(width, height);
    parts[2]->SetDimensions(width, height);
    UIUtility::WidgetsReposition(parts, page, isPortrait ? Vec3(0, -1, 0) : Vec3(1, 0, 0), 0);
    UIUtility::UpdateAnchors(&Object());
}

// --- The screen

void CageManageGroup::OnFirstFrame() {
    UIBase::OnFirstFrame();
    _petListPage->DoPetAction.Add(*this, &CageManageGroup::DoPetAction);
    // The handler stays with the interaction system, so it holds a Ref and not a bare pointer to
    // the group. A target that is no Artifact becomes null, for which TryOpen refuses.
    InteractionSystem::Instance().AddInteractionHandler(
        InteractionData::Interaction::Cage,
        [self = engine::Ref<CageManageGroup>(this)](const InteractionObject& target) {
            if (self)
                self->Open(dynamic_cast<const Artifact*>(target.ImmovableTarget()));
        });
}

Cage* CageManageGroup::FindCage() const {
    // Looked up anew each time, and null once the building is gone or when it has no cage.
    return _building ? _building->GetArtifactComponent<Cage>() : nullptr;
}

void CageManageGroup::Open(const Artifact* building) {
    _building = const_cast<Artifact*>(building);
    // The key is kept apart from the building, as requests name the cage by its EntityId and Tile.
    if (building)
        _cage = building->GetPropKey();
    UIBase::Open();
}

bool CageManageGroup::TryOpen() {
    // Checked before the base class opens anything. The subscription follows only after success,
    // so a refused opening leaves none behind.
    const Cage* cage = FindCage();
    if (!cage || !UIBase::TryOpen())
        return false;
    Artifact::ArtifactStateChanged.Add(*this, &CageManageGroup::OnArtifactStateChange);
    _petListPage->Set(*cage);
    return true;
}

bool CageManageGroup::TryClose() {
    // The counterpart to the subscription in TryOpen; a closed screen need not follow buildings.
    Artifact::ArtifactStateChanged.Remove(*this);
    return UIBase::TryClose();
}

void CageManageGroup::OnScreenResized() {
    UIBase::OnScreenResized();
    // A closed page can wait, since OnEnable lays it out when it is shown again.
    if (IsOpened())
        _petListPage->UpdateLayout();
}

void CageManageGroup::OnArtifactStateChange(Artifact& building) {
    const Cage* cage = FindCage();
    // The signal tells of any building, so others are passed over. This is also how the lists
    // learn that a pet has been put in or taken out.
    if (cage && &building == _building.Get())
        _petListPage->Set(*cage);
}

void CageManageGroup::DoPetAction(PetAction action, const Messages::Pet& pet) {
    // Both requests take the same arguments, so just the function is chosen here.
    const auto ask = action == PetAction::PutIn ? &PetManager::PutInCage : &PetManager::TakeOutCage;
    ask(_cage.EntityId, _cage.Tile, pet.EntityId);
}
