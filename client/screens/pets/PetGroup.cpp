/*
 * Shows the player's pets as a list beside the chosen one's model and details, and turns clicks
 * into requests to PetManager. Opening hides the content under a loading ring and asks for the
 * list; SetPetList takes the answer, fills the list and passes one pet to OnPetSelect, through
 * which clicks on rows go too, so the three widgets agree. _selectedPetId carries the choice
 * across refreshes and is cleared on closing. Calling or sending home closes the UI first, while
 * releasing asks for confirmation and then loads the list again.
 */
#include "pets/PetGroup.h"

#include <algorithm>

#include "engine/objects/ReflectComponent.h"
#include "engine/ui/Label.h"
#include "pets/PetAI.h"
#include "pets/PetManager.h"
#include "progression/SkillSystem.h"
#include "progression/SkillTree.h"
#include "progression/StatisticsSystem.h"
#include "progression/skills/SkillGroup.h"
#include "text/T.h"
#include "ui/UIManager.h"
#include "uikit/LoadingRingWidget.h"
#include "uikit/MessageBox.h"
#include "uikit/PopupGroup.h"
#include "uikit/RectLayout.h"

using L10N::T;
using UI::Skill::SkillGroup;

REFLECT_COMPONENT(PetGroup, UIBase,
                  FIELDS(_mainWidget, _petList, _petPreview, _petInfoWidget, _noData, _mainLayout, _petCountLabel,
                         _petCountButton),
                  CALLS())

namespace {
LoadingRingWidget* LoadingRing() {
    PopupGroup* popups = UIManager::Popup();
    return popups ? popups->LoadingRing() : nullptr;
}
}

void PetGroup::OnFirstFrame() {
    UIBase::OnFirstFrame();
    _petList->PetSelected.Add(*this, &PetGroup::OnPetSelect);
    _petList->PetActionClicked.Add(*this, &PetGroup::OnPetActionClicked);
    // The action is not looked at: whatever the preview signals here leads to the question about
    // release.
    _petPreview->PetActionClicked.Add(
        *this, [this](PetPreviewWidget::PetAction, const Messages::Pet& pet) { AskRelease(pet); });
    _petCountButton->Clicked.Add(*this, &PetGroup::OnClickPetCountButton);
    // The limit shown comes from the player's abilities, so the label must follow their changes as
    // well as those of the list.
    StatisticsSystem::Instance().AbilitiesUpdated.Add(*this, &PetGroup::RefreshPetCountLabel);
    // He may come into the world only after the list, as when the line was cut.
    PetAI::Placed.Add(*this, [this](const PetAI&) {
        // A closed or empty group has no button in view to correct, and SetPetList sets it anyway
        // through OnPetSelect.
        if (IsOpened() && !_pets.empty())
            _petList->UpdateActionButton();
    });
}

void PetGroup::Open(const std::string& petId) {
    // Must come before Open(), since the list that it requests looks for this id to decide where
    // to begin.
    _selectedPetId = petId;
    Open();
}

void PetGroup::Open() {
    UIBase::Open();
    _mainWidget->SetAlpha(0);
    _noData->SetAlpha(0);
    if (LoadingRingWidget* ring = LoadingRing())
        ring->AttachToWidget(_mainWidget->Object());
    RefreshPetList();
}

// Forgets the choice, so that a later plain Open() begins with the first row and not with the pet
// last looked at.
bool PetGroup::TryClose() {
    _selectedPetId.clear();
    return UIBase::TryClose();
}

// --- The list

void PetGroup::RefreshPetList() {
    // The answer may come after the group is gone, so the callback holds a Ref and tests it.
    PetManager::GetPetList([self = engine::Ref<PetGroup>(this)](const Pets* pets) {
        if (self)
            self->SetPetList(pets);
    });
}

void PetGroup::SetPetList(const Pets* pets) {
    // Null is treated like an empty list: the main part stays hidden and the no-data notice
    // appears instead.
    _pets = pets ? *pets : Pets();
    if (LoadingRingWidget* ring = LoadingRing())
        ring->DetachFromWidget(_mainWidget->Object());
    _mainWidget->SetAlpha(_pets.empty() ? 0 : 1);
    _noData->SetAlpha(_pets.empty() ? 1 : 0);
    if (!_pets.empty()) {
        _petList->Set(_pets);
        const auto find = [this](const std::string& id) {
            return std::ranges::find(_pets, id, &Messages::Pet::EntityId);
        };
        // Three steps: the pet chosen before, else the first one in the list's own order, else the
        // first received. After a release, for example, the old id is no longer found and the top
        // row takes over.
        auto chosen = find(_selectedPetId);
        chosen = chosen == _pets.end() ? find(_petList->GetFirstPetId()) : chosen;
        OnPetSelect(chosen == _pets.end() ? _pets.front() : *chosen);
    }
    RefreshPetCountLabel();
}

void PetGroup::OnPetSelect(const Messages::Pet& pet) {
    _selectedPetId = pet.EntityId;
    _petList->Select(pet);
    _petPreview->Set(pet);
    _petInfoWidget->Set(pet);
    // Last, because the preview and the info have only now been filled for this pet.
    _mainLayout->UpdateLayout();
}

// --- How many there may be

void PetGroup::RefreshPetCountLabel() {
    // With 3 pets and a limit of 5 the label reads "3 / 5", the second part half transparent.
    const int limit = StatisticsSystem::Instance().GetDerivedAbility(Shared::Ability::Derived::MaxTamingPet, 0);
    _petCountLabel->SetText(T::Format("{0} [FFFFFF7F]/ {1}[-]", _pets.size(), limit));
}

// To the skill that allows more of them.
void PetGroup::OnClickPetCountButton() {
    const Logic::SkillSystem& skills = Logic::SkillSystem::Instance();
    const Logic::Skill::Skill* enhance = skills.FindSkill("capture", "enhance");
    auto* window = UIManager::FindScript<SkillGroup>();
    if (!enhance || !window)
        return;
    const Logic::Skill::Skill* base = enhance->Parent.Base.get();
    // While the base skill is at level 0 its first level is shown, as long as there is one.
    // Otherwise it is the next level of the enhancement, held at the maximum: level 2 of 5 opens
    // 3, level 5 of 5 stays at 5.
    const bool isBaseFirst = base && base->Level == 0 && base->Get(1);
    window->Open(isBaseFirst ? base->Get(1) : enhance->Get(std::min(enhance->MaxLevel(), enhance->Level + 1)));
}

// --- What the player asks for

void PetGroup::OnPetActionClicked(PetListWidget::PetAction action, const Messages::Pet& pet) {
    const auto onSuccess = [self = engine::Ref<PetGroup>(this)] {
        if (self)
            self->OnPetActionSuccess();
    };
    // Copied before the UI closes, because the reference leads into the list widget's own
    // selection.
    const std::string id = pet.EntityId;
    CloseAllUI();  // first: from a balloon, the next step begins with a question
    if (action == PetListWidget::PetAction::Return)
        PetManager::ReturnMyPet(id, onSuccess);
    else if (action == PetListWidget::PetAction::Spawn)
        PetManager::SpawnMyPet(id, onSuccess);
}

// The action has closed the UI, so the group is often shut by now; nothing is lost, as Open() asks
// for the list anew.
void PetGroup::OnPetActionSuccess() {
    if (!IsOpened())
        return;
    RefreshPetList();
    // The button also depends on the state of the pet's PetAI, which may differ before the new
    // list arrives.
    _petList->UpdateActionButton();
}

// The id is captured by value because the answer comes later. A confirmed release is sent even if
// the group has gone by then; just the refresh afterwards needs it.
void PetGroup::AskRelease(const Messages::Pet& pet) {
    UIManager::MessageBox()->Show(
        T::_("동물을 야생에 풀어주시겠습니까?"),
        T::_("<alert>[icon=icon_make_alert] 한 번 풀어준 동물은 다시 소환할 수 없으며, 가방에 있던 아이템도 "
             "사라집니다.</alert>"),
        [self = engine::Ref<PetGroup>(this), id = pet.EntityId](bool isOk) {
            if (isOk)
                PetManager::ReleasePet(id, [self] {
                    if (self)
                        self->RefreshPetList();
                });
        },
        T::_("풀어주기"));
}
