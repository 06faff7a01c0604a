/*
 * Runs the prologue's panel for the chosen character: his job, skills and description, with
 * buttons to take him, change his costume or go back. OnFirstFrame wires the buttons and the
 * sounds of opening and closing. The choice itself is passed on through the OnSubmit and
 * OnChangeCostume callbacks, which may be unset. SetSelectCharactInfo fills in the texts for a job
 * and sex.
 */
#include "prologue/PrologueCharacterSelectGroup.h"

#include "core/Enums.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/text/Concat.h"
#include "engine/ui/DragScrollView.h"
#include "engine/ui/Label.h"
#include "gamedata/Players.h"
#include "progression/SkillTree.h"
#include "sound/SoundManager.h"
#include "text/LocalizeSystem.h"
#include "text/LocalizeUtil.h"
#include "text/T.h"
#include "uikit/SelectableButton.h"

using engine::Concat;
using L10N::T;

REFLECT_COMPONENT(PrologueCharacterSelectGroup, UIBase,
                  FIELDS(_nameLabel, _categoryTitleLabel, _descriptionLabel, _commentLabel, _scrollView, _selectBtn,
                         _changeCostumeBtn, _cancelBtn, _zoomInSound, _zoomOutSound),
                  CALLS())

void PrologueCharacterSelectGroup::OnFirstFrame() {
    _selectBtn->Clicked.Add(*this, &PrologueCharacterSelectGroup::OnSelectCharacter);
    _changeCostumeBtn->SetClickSound(UISound::ClickType::ButtonMedium);
    _changeCostumeBtn->Clicked.Add(*this, &PrologueCharacterSelectGroup::OnChangeCharacterCostume);
    _cancelBtn->SetClickSound(UISound::ClickType::ButtonMedium);
    _cancelBtn->Clicked.Add(*this, [this] { Close(); });
    OnOpenSucceed.Add(*this, [this] { SoundManager::PlayEvent(_zoomInSound); });
    // Zooming out is heard when the player goes back, not when the panel closes after a choice.
    OnCloseSucceed.Add(*this, [this] {
        if (!submitted)
            SoundManager::PlayEvent(_zoomOutSound);
    });
}

void PrologueCharacterSelectGroup::OnSelectCharacter() {
    // Set before the callback, since that may close the panel and the closing handler reads this
    // flag.
    submitted = true;
    if (OnSubmit)
        OnSubmit();
}

void PrologueCharacterSelectGroup::OnChangeCharacterCostume() {
    if (OnChangeCostume)
        OnChangeCostume();
}

void PrologueCharacterSelectGroup::SetSelectCharactInfo(Shared::Player::Job job, bool male) {
    // The same key serves twice: alone for the job's name, and with "_m_description" or
    // "_f_description" added for the comment.
    const std::string key = LocalizeUtil::GetKey(engine::TypeOf<Shared::Player::Job>(), static_cast<int>(job));
    _nameLabel->SetText(LocalizeSystem::Get(key));
    std::string categories, description;
    // A job without a record leaves both texts empty; the words for "no skills" appear only when a
    // record lists no categories.
    if (const auto record = Yaml::JobsYaml::Get(job)) {
        description = record->description;
        // Each entry is an icon tag, then the level, then the category's name; the comma goes
        // before each entry but the first.
        for (const auto& [category, level] : record->category_levels)
            categories +=
                Concat(categories.empty() ? "" : ", ", "[icon=", Logic::Skill::Util::CategoryIcon(category), ":1.5]",
                       T::_("{1:lv:} {0}", Logic::Skill::Util::CategoryLocalizeName(category), level));
        if (categories.empty())
            categories = T::_("스킬 없음");
    }
    _categoryTitleLabel->SetText(categories);
    _descriptionLabel->SetText(description);
    _commentLabel->SetText(LocalizeSystem::Get(Concat(key, male ? "_m" : "_f", "_description")));
    // Otherwise the view would stay where the player had scrolled to for the former character.
    _scrollView->ResetPosition();
}
