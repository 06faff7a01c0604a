/*
 * Shows the skills that a subject takes, grouped by category, or a comment on the required skill
 * while the subject is locked. LessonListWidget::SetSubject sorts the skills into lessons,
 * LessonItemWidget sizes itself and lays out a row for each skill, and LearningSkillWidget shows
 * the rank reached and the rank needed. RefreshSkills passes down the same path but only updates
 * rows that exist. Rows react to taps only while the subject is the guide's current target, and a
 * tap then opens the skill window at that skill.
 */
#include "progression/learning/LessonListWidget.h"

#include <algorithm>

#include "engine/math/VectorTypes.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/ui/DragScrollView.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "gamedata/Guide.h"
#include "progression/LearningGuideSystem.h"
#include "progression/SkillTree.h"
#include "progression/learning/LearningGuideGroup.h"
#include "text/T.h"
#include "ui/UIManager.h"
#include "ui/UISound.h"
#include "ui/UIUtility.h"
#include "uikit/scroll/KScrollView.h"

using L10N::T;
using Logic::LearningGuideSystem;
using Logic::Skill::Node;

REFLECT_COMPONENT(LearningSkillWidget, engine::Component,
                  FIELDS(_background, _imageDotLine, _textsPane, _textName, _textLevel, _currentRankPane, _rankUpPane,
                         _arrowPane, _iconArrow, _textRankFull, _arrowCanRankUp, _arrowRankFull, _backgroundNormal,
                         _backgroundPressed, _formatRankNormal, _formatRankfull),
                  CALLS())
REFLECT_COMPONENT(LessonItemWidget, engine::Component, FIELDS(_categoryPane, _icon, _textName, _baseSkillWidget),
                  CALLS())
REFLECT_COMPONENT(LessonListWidget, engine::Component, FIELDS(_kScrollView, _lockedComment), CALLS())

void LearningSkillWidget::OnCreate() {
    // Refresh overwrites both colours, so the defaults must be kept before it first runs.
    _defaultTextNameColor = _textName->Color();
    _defaultArrowColor = _iconArrow->Color();
}

void LearningSkillWidget::ShowUpperDotLine(bool isShown) {
    _imageDotLine->SetActive(isShown);
}

void LearningSkillWidget::SetSkill(const Node* skillNode, bool clickable) {
    _skillNode = skillNode;
    // A row can be given another skill while it still has its pressed colour.
    _background->SetColor(_backgroundNormal);
    _textsPane->SetActive(skillNode);
    if (skillNode)
        _textName->SetText(skillNode->Name());
    Refresh(clickable);
}

bool LearningSkillWidget::CanRankUp(const Node& skill) {
    return skill.State == Logic::Skill::State::Learnable || skill.Parent.HasLearnableNode();
}

void LearningSkillWidget::Refresh(bool clickable) {
    // A clickable row thus always has a skill, which OnClick relies on when it dereferences
    // _skillNode.
    _clickable = clickable && _skillNode;
    _arrowPane->SetActive(_clickable);
    if (!_skillNode)
        return;
    // The player's level may exceed what the goal takes, so it is capped: level 7 for a target of
    // 5 shows 5/5 and counts as full, level 3 shows 3/5.
    const int target = _skillNode->Level, current = std::min(_skillNode->Parent.Level, target);
    const bool isFull = current == target, canRankUp = _clickable && !isFull && CanRankUp(*_skillNode);
    _currentRankPane->SetActive(!canRankUp);
    _rankUpPane->SetActive(canRankUp);
    _textLevel->SetText(T::Format(isFull ? _formatRankfull : _formatRankNormal, T::_("랭크"), current, target));
    // An open rank-up wins over the default colour. It cannot clash with the full one, since
    // canRankUp requires that the target is not reached.
    _iconArrow->SetColor(canRankUp ? _arrowCanRankUp : isFull ? _arrowRankFull : _defaultArrowColor);
    _textName->SetColor(isFull ? _textRankFull : _defaultTextNameColor);
    UIUtility::UpdateAnchors(&Object());
}

void LearningSkillWidget::OnClick() {
    auto* guide = _clickable ? UIManager::FindScript<LearningGuideGroup>() : nullptr;
    if (!guide)
        return;
    UISound::PlayClick(UISound::ClickType::ButtonDefault);
    guide->CloseAndRedirectToSkillNode(*_skillNode);
}

void LearningSkillWidget::OnPress(bool isDown) {
    if (_clickable)
        _background->SetColor(isDown ? _backgroundPressed : _backgroundNormal);
}

void LessonItemWidget::SetLesson(const Lesson& lesson, bool clickable) {
    _icon->SetSpriteName(Logic::Skill::Util::CategoryIcon(lesson.Category));
    _textName->SetText(Logic::Skill::Util::CategoryLocalizeName(lesson.Category));

    // The frame changes by the difference in the pane's height, so the item can be filled
    // repeatedly. A pane going from 80 to 120 makes a frame of 100 into 140, and going back to 80
    // restores 100.
    const int before = _categoryPane->Height();
    const int count = std::max(static_cast<int>(lesson.RequiredSkills.size()), MinSkillWidgetCount);
    _learningSkillWidgets.SetBase(_baseSkillWidget.Get());
    _learningSkillWidgets.Init();
    _learningSkillWidgets.Set(count);
    const int height = _baseSkillWidget->Object().Get<engine::ui::Widget>()->Height();
    _categoryPane->SetHeight(count * height);
    auto& frame = *Object().Get<engine::ui::Widget>();
    frame.SetHeight(frame.Height() + _categoryPane->Height() - before);
    UIUtility::UpdateAnchors(&Object());
    for (int i = 0; i < count; ++i) {
        const auto index = static_cast<std::size_t>(i);
        LearningSkillWidget& row = *_learningSkillWidgets[i];
        row.Place().SetLocalPosition(_baseSkillWidget->Place().LocalPosition() -
                                     engine::Vec3(0, static_cast<float>(i * height), 0));
        row.ShowUpperDotLine(i > 0);
        // Rows beyond the required skills get null and stay empty: with one skill, the second row
        // only fills up the minimum of two.
        row.SetSkill(index < lesson.RequiredSkills.size() ? lesson.RequiredSkills[index] : nullptr, clickable);
    }
}

void LessonItemWidget::RefreshSkills(bool clickable) {
    for (LearningSkillWidget* row : _learningSkillWidgets)
        row->Refresh(clickable);
}

void LessonListWidget::OnFirstFrame() {
    _kScrollView->ScrollView()->MomentumMoved.Add(*this, [this] { _scrollOffset = _kScrollView->CurrentOffset(); });
}

bool LessonListWidget::IsClickable() const {
    // Compares pointers, so the subject must be the very object that the guide holds as its
    // target.
    return _subject && LearningGuideSystem::Instance().TargetAdvice() == _subject;
}

void LessonListWidget::SetSubject(const Advice& subject) {
    // Another subject starts at the top, while setting the same one again keeps the player's
    // place.
    if (_subject != &subject)
        _scrollOffset = 0;
    _subject = &subject;
    auto& nodes = _kScrollView->Nodes();
    // Null also when a locked subject names no required skill. The lessons are then listed as
    // usual.
    const auto* required = LearningGuideSystem::IsSubjectLocked(subject) ? subject.RequiredSkill() : nullptr;
    _lockedComment->Object().SetActive(required);
    if (required) {
        nodes.Clear();
        _lockedComment->SetText(
            T::_("{0} {1:lv:}에 안내 받을 수 있습니다.", T::GetName(required->skill_category), required->level));
        _kScrollView->ResetPosition();
        return;
    }
    std::vector<LessonItemWidget::Lesson> lessons;
    for (int i = 0; i < subject.SkillsCount(); ++i) {
        const Node* node = subject.GetSkill(i);
        if (!node)
            continue;
        // Lessons keep the order in which their categories first appear: skills of categories A,
        // B, A make lesson A with two skills, then B with one.
        const auto known = std::ranges::find(lessons, node->Category(), &LessonItemWidget::Lesson::Category);
        (known == lessons.end() ? lessons.emplace_back(LessonItemWidget::Lesson{node->Category(), {}}) : *known)
            .RequiredSkills.push_back(node);
    }
    nodes.BeginLoad();
    for (const auto& lesson : lessons)
        nodes.GetNext()->Get<LessonItemWidget>()->SetLesson(lesson, IsClickable());
    nodes.EndLoad();
    _kScrollView->Reposition();
    // The offset is applied last, once the items have their heights and positions.
    _kScrollView->MoveTo(_scrollOffset, true);
}

void LessonListWidget::RefreshSkills() {
    // The comment's visibility doubles as the record of whether the subject was locked at the last
    // SetSubject. Once it unlocks, the list must be built anew, because the locked branch cleared
    // its nodes and there are no rows to refresh.
    const bool wasLocked = _lockedComment->Object().OwnActive();
    if (_subject && wasLocked && !LearningGuideSystem::IsSubjectLocked(*_subject))
        return SetSubject(*_subject);
    for (int i = 0; i < _kScrollView->Nodes().Count(); ++i)
        _kScrollView->Nodes().Get<LessonItemWidget>(i)->RefreshSkills(IsClickable());
}
