/*
 * Shows one level of a skill with its description, rewards, the first condition still missing and
 * a button to learn or untrain it. Show stores the node by pointer and UpdateData redraws
 * everything from it, so the node has to stay alive until Hide or the next Show. A click hands the
 * node to OnLearnSkill or OnUntrainSkill, and the owner shows the loading ring while it waits for
 * the answer.
 */
#include "progression/skills/NodeInfoWidget.h"

#include "engine/objects/ReflectComponent.h"
#include "engine/text/Concat.h"
#include "engine/ui/Panel.h"
#include "gamedata/Constants.h"
#include "progression/SkillSystem.h"
#include "text/LocalizeUtil.h"
#include "text/T.h"
#include "ui/UISpriteLabel.h"
#include "ui/UIUtility.h"
#include "uikit/PresetColor.h"
#include "uikit/SelectableButton.h"
#include "uikit/scroll/KScrollView.h"

namespace UI::Skill {

using L10N::T;
using Logic::SkillSystem;

REFLECT_COMPONENT(NodeInfoWidget, engine::Component,
                  FIELDS(_skillNameLabel, _scrollView, _descriptionLabel, _rewardLabel, _conditionLabel, _bottom,
                         _learnButton),
                  CALLS())

namespace {
constexpr engine::Color CategoryTooLow{0.73f, 0.2f, 0.22f, 1};
constexpr engine::Color Missing{1, 0.85f, 0.36f, 1};

// The label must have a parent with a Widget, as that is dereferenced unchecked.
engine::ui::Widget& ContainerOf(const engine::ui::Label& label) {
    return *label.Object().Parent()->Get<engine::ui::Widget>();
}

std::string Trimmed(const std::string& text) {
    constexpr const char* Blanks = " \n\t";
    const auto begin = text.find_first_not_of(Blanks);
    // For a space, "a b" and a line break, the first kept index is 1 and the last 3, so 3
    // characters remain. Text of nothing but blanks gives an empty string.
    return begin == std::string::npos ? std::string() : text.substr(begin, text.find_last_not_of(Blanks) - begin + 1);
}
}

void NodeInfoWidget::OnCreate() {
    _learnButton->Clicked.Add(*this, [this] {
        // With the skill at level 2, a click on level 3 learns and a click on level 2 untrains.
        if (_skill && !_learnButton->Suppressed())
            (_skill->Parent.Level < _skill->Level ? OnLearnSkill : OnUntrainSkill)(*_skill);
    });
}

SelectableButton* NodeInfoWidget::LearnButton() const {
    return _learnButton;
}

void NodeInfoWidget::Show(const Logic::Skill::Node& node) {
    _skill = &node;
    Object().SetActive(true);
    UpdateData();
}

void NodeInfoWidget::Hide() {
    _skill = nullptr;
    Object().SetActive(false);
}

void NodeInfoWidget::UpdateData() {
    if (!_skill)
        return;
    _skillNameLabel->SetText(_skill->Name());
    _descriptionLabel->SetText(_skill->Description());
    UIUtility::FitToLabel(ContainerOf(*_descriptionLabel), *_descriptionLabel);
    SetRewards();
    SetBottom();
    // Comes after SetBottom, because the height of the bottom goes into the scroll area, and
    // before the repositioning, which needs the final area.
    SetCondition(MissingCondition());
    _scrollView->Reposition();
}

void NodeInfoWidget::SetRewards() {
    std::string text;
    for (const Logic::Skill::Reward& reward : _skill->Rewards)
        reward.ToReadableText(text, _skill->State == Logic::Skill::State::Learned);
    // The links of the node shown before are removed even when this one has no rewards.
    _rewardLabel->ClearLinkWidgets();
    ContainerOf(*_rewardLabel).Object().SetActive(!_skill->Rewards.empty());
    if (_skill->Rewards.empty())
        return;
    _rewardLabel->SetText(Trimmed(text));
    UIUtility::FitToLabel(ContainerOf(*_rewardLabel), *_rewardLabel);
}

void NodeInfoWidget::SetBottom() {
    const SkillSystem& skills = SkillSystem::Instance();
    const Logic::Skill::Skill& skill = _skill->Parent;
    const int cost = _skill->SkillPoints();
    bool isPossible;
    if (skill.Level < _skill->Level) {
        _learnButton->SetText(cost < 1 ? std::string(T::_("자동 습득"))
                                       : engine::Concat("[c][FFFFFF][icon=icon_sp][-][/c] ", cost,
                                                        " [c][FFFFFF][icon=bg_line_height][-][/c] ", T::_("랭크 업")));
        const Logic::Skill::Bundle& bundle = skill.Parent;
        // The base skill of a bundle has to be learned before the others; the base itself is
        // exempt, or it could never be started.
        const bool isBaseMissing = bundle.Base.get() != &skill && bundle.Base && bundle.Base->Level == 0;
        // Only the very next level can be learned: at skill level 2 that is level 3, and level 4
        // stays blocked whatever the points.
        isPossible = skills.RemainSkillPoint() >= cost && _skill->Level == skill.Level + 1 &&
                     skills.GetCategoryLevel(_skill->Category()) >= _skill->CategoryLevel() && !isBaseMissing;
    } else {
        // Only the highest learned level can be taken back, and only while the count of untrained
        // skills is below its maximum. With the skill at level 3, level 2 just reads as learned.
        isPossible = _skill->Level == skill.Level && !_skill->UntrainDisabled() &&
                     skills.UntrainedCount() < Yaml::Constants::Instance()->SkillUntrain.MaxCount;
        _learnButton->SetText(isPossible ? T::_("습득 취소") : T::_("습득함"));
    }
    _learnButton->SetSuppressed(!isPossible);
    _learnButton->ShowLoadingRing(false);
    UIUtility::UpdateAnchors(&_bottom->Object());
}

NodeInfoWidget::Condition NodeInfoWidget::MissingCondition() const {
    const SkillSystem& skills = SkillSystem::Instance();
    const Logic::Skill::Skill& skill = _skill->Parent;
    if (skill.Level >= _skill->Level)
        return {};
    // The checks run from the category level to the points and stop at the first that fails, so
    // one condition is shown at a time. They match those for the button in SetBottom and should be
    // changed together with them.
    if (skills.GetCategoryLevel(_skill->Category()) < _skill->CategoryLevel())
        return {T::_("[icon=icon_make_alert] {0} 계열 {1} 필요",
                     Logic::Skill::Util::CategoryLocalizeName(_skill->Category()),
                     LocalizeUtil::FormatLevel(_skill->CategoryLevel())),
                CategoryTooLow};
    constexpr std::string_view Level = T::N_("[icon=icon_make_alert] {0} {1:lv:} 필요");
    // Names the next step rather than the whole gap: at skill level 1 with level 4 picked, it asks
    // for level 2.
    if (skill.Level + 1 < _skill->Level)
        return {T::_(Level, skill.Next()->Name(), skill.Level + 1), Missing};
    const Logic::Skill::Skill* base = skill.Parent.Base.get();
    if (base && base != &skill && base->Level == 0)
        return {T::_(Level, base->Get()->Name(), 1), Missing};
    // Shows the shortfall, not the cost: a cost of 5 with 3 points left gives 2.
    if (skills.RemainSkillPoint() < _skill->SkillPoints())
        return {T::_("[icon=icon_make_alert] SP {0} 부족", _skill->SkillPoints() - skills.RemainSkillPoint()), Missing};
    return {};
}

void NodeInfoWidget::SetCondition(const Condition& condition) {
    engine::ui::Widget& container = ContainerOf(*_conditionLabel);
    const bool isShown = !condition.Text.empty();
    container.Object().SetActive(isShown);
    if (isShown) {
        _conditionLabel->SetText(condition.Text);
        _conditionLabel->SetColor(condition.Color);
    }
    engine::ui::Panel* panel = _scrollView->Panel();
    // The scroll area ends above the bottom and the condition, if shown: heights of 80 and 30 give
    // 110, and without a condition 80.
    panel->Anchor.Bottom.Absolute = _bottom->Height() + (isShown ? container.Height() : 0);
    panel->UpdateAnchors();
}

void NodeInfoWidget::ShowLoadingRingToLearnButton() {
    // The click handler ignores a suppressed button, which keeps a second request from being sent
    // while the first is pending.
    _learnButton->SetSuppressed(true);
    _learnButton->ShowLoadingRing(true);
}

void NodeInfoWidget::HideLoadingRingToLearnButton() {
    // Enables the button without checking the conditions again; UpdateData is the way to have them
    // worked out anew.
    _learnButton->SetSuppressed(false);
    _learnButton->ShowLoadingRing(false);
}
}
