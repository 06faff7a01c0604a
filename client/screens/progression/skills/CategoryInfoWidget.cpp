/*
 * Shows the details of the picked skill category, or a placeholder while none is picked. Set
 * stores the category and Refresh redraws the panel from SkillSystem; Refresh also runs when the
 * skill list is updated and after a change of screen size. FitList separately keeps the scrolled
 * part clear of the title and the buttons. The listeners live from OnEnable to OnDisable.
 */
#include "progression/skills/CategoryInfoWidget.h"

#include <cmath>

#include "engine/objects/ReflectComponent.h"
#include "engine/ui/Label.h"
#include "engine/ui/Panel.h"
#include "engine/ui/Tweens.h"
#include "progression/SkillSystem.h"
#include "progression/skills/CategoryProgressGauge.h"
#include "progression/skills/LearningTag.h"
#include "text/LocalizeUtil.h"
#include "ui/UIUtility.h"
#include "uikit/SelectableButton.h"
#include "uikit/scroll/KScrollView.h"

namespace UI::Skill {

using Logic::SkillSystem;

REFLECT_COMPONENT(CategoryInfoWidget, engine::Component,
                  FIELDS(_unselectWidget, _infoWidget, _infoScroll, _titleWidget, _titleLabel, _levelLabel,
                         _skillLearningTag, _progressGauge, _usedSpLabel, _descriptionWidget, _descriptionLabel,
                         _buttonContainer, _detailButton),
                  CALLS())

void CategoryInfoWidget::OnFirstFrame() {
    _detailButton->Clicked.Add(*this, [this] {
        // A suppressed button still reports clicks, so they are held back here and listeners of
        // InfoButtonClicked needn't test for it.
        if (!_detailButton->Suppressed())
            InfoButtonClicked();
    });
}

SelectableButton* CategoryInfoWidget::DetailButton() const {
    return _detailButton;
}

void CategoryInfoWidget::OnEnable() {
    SkillSystem::Instance().SkillListUpdated.Add(*this, &CategoryInfoWidget::Refresh);
    UIManager::AddOnScreenResized(*this, [this] { FitToScreen(); });
}

void CategoryInfoWidget::FitToScreen() {
    _titleWidget->Object().SetActive(!UIManager::IsPortrait);  // upright, the picked node above says it
    FitList();
    Refresh();
}

void CategoryInfoWidget::OnDisable() {
    SkillSystem::Instance().SkillListUpdated.Remove(*this);
    UIManager::ScreenResized.Remove(*this);
}

void CategoryInfoWidget::FitList() {
    engine::ui::Panel* panel = _infoScroll->Panel();
    // Example in landscape: a title 60 high and buttons 80 high give offsets of -60 at the top and
    // 80 at the bottom. In portrait the title is hidden, so the top offset is 0.
    panel->Anchor.Top.Absolute = UIManager::IsPortrait ? 0 : -_titleWidget->Height();
    panel->Anchor.Bottom.Absolute = _showButtonContainer ? _buttonContainer->Height() : 0;
    // The panel takes its new size first; what lies inside is then anchored to it.
    panel->UpdateAnchors();
    UIUtility::UpdateAnchors(&panel->Object());
}

void CategoryInfoWidget::Set(CategoryWidget::Category category) {
    _category = category;
    Refresh();
}

void CategoryInfoWidget::Refresh() {
    _unselectWidget->SetActive(!_category);
    _infoWidget->SetActive(_category.has_value());
    if (!_category)
        return;
    const SkillSystem& skills = SkillSystem::Instance();
    _titleLabel->SetText(Logic::Skill::Util::CategoryLocalizeName(*_category));
    if (const Logic::Skill::Category* state = skills.GetSkillCategory(*_category)) {
        _levelLabel->SetText(LocalizeUtil::FormatLevel(state->Level));
        if (_skillLearningTag)
            _skillLearningTag->Refresh(*state);
    }
    _descriptionLabel->SetText(Logic::Skill::Util::CategoryLocalizeDescription(*_category));
    UIUtility::FitToLabel(*_descriptionWidget, *_descriptionLabel);
    _usedSpLabel->SetText(std::to_string(skills.GetCategoryUsedSp(*_category)));
    // The gauge must be set before the button is styled, since HasButtons tells which of its
    // panels Set has just chosen. The detail button is merely outlined when the gauge shows
    // buttons of its own.
    _progressGauge->Set(*_category);
    _detailButton->SetStyle(_progressGauge->HasButtons() ? PresetButton::Style::Border : PresetButton::Style::Solid);
    // Comes last, after the description has been fitted to its text and the gauge may have changed
    // height.
    _infoScroll->Reposition(false, true);
}

void CategoryInfoWidget::ShowButtonContainer(bool show) {
    // A repeated call with the same value doesn't start the fade again.
    if (_showButtonContainer == show)
        return;
    _showButtonContainer = show;
    engine::ui::TweenAlpha::Begin(_buttonContainer->Object(), 0.2f, show ? 1.0f : 0.0f);
    // The list takes or gives up the space at once, while the buttons are still fading.
    FitList();
}
}
