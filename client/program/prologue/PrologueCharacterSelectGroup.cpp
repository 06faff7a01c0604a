/*
 * Shows the job, skills and story of one traveller on a card and passes the player's decision on
 * through two callbacks. SetSelectCharactInfo fills the card; OnSubmit and OnChangeCostume are set
 * by the owner of the screen and may be empty. Choosing doesn't close the screen here, so whoever
 * sets OnSubmit has to do it.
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
#include "ui/UIManager.h"
#include "ui/UIUtility.h"
#include "uikit/SelectableButton.h"

using engine::Concat;
using L10N::T;

REFLECT_COMPONENT(PrologueCharacterSelectGroup, UIBase,
                  FIELDS(_card, _nameLabel, _categoryTitleLabel, _descriptionLabel, _commentLabel, _scrollView,
                         _selectBtn, _changeCostumeBtn, _cancelBtn, _zoomInSound, _zoomOutSound),
                  CALLS())

void PrologueCharacterSelectGroup::OnFirstFrame() {
    _selectBtn->Clicked.Add(*this, &PrologueCharacterSelectGroup::OnSelectCharacter);
    _changeCostumeBtn->SetClickSound(UISound::ClickType::ButtonMedium);
    _changeCostumeBtn->Clicked.Add(*this, &PrologueCharacterSelectGroup::OnChangeCharacterCostume);
    _cancelBtn->SetClickSound(UISound::ClickType::ButtonMedium);
    _cancelBtn->Clicked.Add(*this, [this] { Close(); });
    OnOpenSucceed.Add(*this, [this] { SoundManager::PlayEvent(_zoomInSound); });
    // The zoom-out sound belongs to turning away from a traveller. After a choice the flag is set
    // and the screen closes without it.
    OnCloseSucceed.Add(*this, [this] {
        if (!submitted)
            SoundManager::PlayEvent(_zoomOutSound);
    });
}

// Beside the traveller, or below him where the screen is narrow.
void PrologueCharacterSelectGroup::OnScreenResized() {
    UIBase::OnScreenResized();
    constexpr int Width = 440, Margin = 24, Height = 640;
    const int width = UIManager::IsPortrait ? UIManager::SafeWidth() - 2 * Margin : Width;
    _card->SetWidth(width);
    // Upright, with a safe height of 1600, the offset is 640 - 1600 = -960, which leaves 640 for
    // the card at the bottom. Otherwise it is just the margin of 24 from the top.
    _card->Anchor.Top.Absolute = UIManager::IsPortrait ? Height - UIManager::SafeHeight() : -Margin;
    UIUtility::UpdateAnchors(&Object());
    for (engine::ui::Label* text : {_descriptionLabel.Get(), _commentLabel.Get()}) {
        constexpr int Side = 30;
        text->SetWrapWidth(width - 2 * Side);
        engine::Vec3 place = text->Place().LocalPosition();
        // With a width of 440 the text wraps at 380 and x is 30 - 220 = -190, so both sides keep
        // 30 free. Both values depend on the width and have to change together.
        place.x = static_cast<float>(Side - width / 2);
        text->Place().SetLocalPosition(place);
    }
    _scrollView->ResetPosition();
}

void PrologueCharacterSelectGroup::OnSelectCharacter() {
    // Set before the callback, which may close the screen and so set off the handler that reads
    // it.
    submitted = true;
    if (OnSubmit)
        OnSubmit();
}

void PrologueCharacterSelectGroup::OnChangeCharacterCostume() {
    if (OnChangeCostume)
        OnChangeCostume();
}

void PrologueCharacterSelectGroup::SetSelectCharactInfo(Shared::Player::Job job, bool male) {
    const std::string key = LocalizeUtil::GetKey(engine::TypeOf<Shared::Player::Job>(), static_cast<int>(job));
    _nameLabel->SetText(LocalizeSystem::Get(key));
    std::string categories, description;
    if (const auto record = Yaml::JobsYaml::Get(job)) {
        description = record->description;
        for (const auto& [category, level] : record->category_levels)
            categories +=
                Concat(categories.empty() ? "" : ", ", "[icon=", Logic::Skill::Util::CategoryIcon(category), ":1.5]",
                       T::_("{1:lv:} {0}", Logic::Skill::Util::CategoryLocalizeName(category), level));
        if (categories.empty())
            categories = T::_("스킬 없음");
    }
    _categoryTitleLabel->SetText(categories);
    _descriptionLabel->SetText(description);
    // One key serves several texts: by itself it gives the name, and with "_m_description" or
    // "_f_description" added the story for a man or a woman.
    _commentLabel->SetText(LocalizeSystem::Get(Concat(key, male ? "_m" : "_f", "_description")));
    _scrollView->ResetPosition();
}
