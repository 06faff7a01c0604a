/*
 * Connects the skill tree with the panel for its picked level, and carries learning and untraining
 * through to the next selection. A pick in the tree arrives as a signal that shows or hides the
 * panel, and the layout is redone when that changes. A request first puts the button into its
 * loading state; the answer then either restores the button or starts a routine that selects the
 * neighboring level.
 */
#include "progression/skills/InfoWidget.h"

#include "engine/objects/ReflectComponent.h"
#include "progression/LearningGuideSystem.h"
#include "progression/SkillSystem.h"
#include "progression/skills/NodeInfoWidget.h"
#include "progression/skills/TreeWidget.h"
#include "sound/SoundManager.h"
#include "ui/UIUtility.h"
#include "uikit/RectLayout.h"

namespace UI::Skill {

using Logic::SkillSystem;
using Logic::Skill::Node;

REFLECT_COMPONENT(InfoWidget, engine::Component,
                  FIELDS(_skillTree, _skillNodeInfo, _layout, _learnedSkillSelectDelay, _learnedSkillAudio), CALLS())

void InfoWidget::OnCreate() {
    _skillTree->SkillSelected.Add(*this, &InfoWidget::ShowNode);
    _skillNodeInfo->Hide();
}

TreeWidget& InfoWidget::Tree() const {
    return *_skillTree;
}
NodeInfoWidget& InfoWidget::NodeInfo() const {
    return *_skillNodeInfo;
}

void InfoWidget::OnEnable() {
    SkillSystem::Instance().SkillListUpdated.Add(*this, &InfoWidget::OnSkillListUpdate);
}

void InfoWidget::OnDisable() {
    SkillSystem::Instance().SkillListUpdated.Remove(*this);
}

void InfoWidget::OnSkillListUpdate() {
    _skillTree->UpdateData();
    _skillNodeInfo->UpdateData();
}

void InfoWidget::Show(const std::vector<Logic::Skill::Bundle*>& skills) {
    if (skills.empty())
        _skillTree->Hide();
    else
        _skillTree->Set(skills);
}

void InfoWidget::ShowNode(const Node* node) {
    const bool wasShown = _skillNodeInfo->IsShow();
    if (node)
        _skillNodeInfo->Show(*node);
    else
        _skillNodeInfo->Hide();
    // The room for the tree changes only when the panel appears or disappears; moving from one
    // level to another needs no new layout.
    if (wasShown != _skillNodeInfo->IsShow())
        LayOut();
}

void InfoWidget::LayOut() {
    // The order matters: the layout and anchors settle the sizes first, then the panel fits its
    // texts and the tree its scrolling to them.
    _layout->UpdateLayout();
    UIUtility::UpdateAnchors(&Object());
    _skillNodeInfo->UpdateData();
    _skillTree->UpdateScrollMovement();
}

void InfoWidget::LearnAndSelectNextSkill(const Node& node) {
    // Asked before the request, because learning the node can change its state in the guide.
    const bool isOnTheWay = Logic::LearningGuideSystem::Instance().GetSkillLearningState(node, false) !=
                            Logic::LearningGuide::Learning::None;
    _skillNodeInfo->ShowLoadingRingToLearnButton();
    // The node is captured by reference and has to outlive the request. The widget itself may be
    // gone by then, which the check on self covers.
    SkillSystem::Instance().LearnSkill(node.Parent, [self = engine::Ref(this), &node, isOnTheWay](bool isLearned) {
        if (!self)
            return;
        // Refreshing the panel also ends the loading ring, as it works out the button anew.
        if (!isLearned)
            return self->_skillNodeInfo->UpdateData();
        if (isOnTheWay)  // the learning guide has its own celebration
            return;
        SoundManager::PlayEvent(self->_learnedSkillAudio, SoundPosition::Empty);
        // After learning level 3 this selects level 4, provided that it is learnable by then.
        self->_selecting.Start(*self,
                               self->CoSelect(node.Parent.Get(node.Level + 1), true, self->_learnedSkillSelectDelay));
    });
}

void InfoWidget::UntrainAndSelectPreviousSkill(const Node& node) {
    _skillNodeInfo->ShowLoadingRingToLearnButton();
    SkillSystem::Instance().UntrainSkill(node.Parent, [self = engine::Ref(this), &node](bool isForgotten) {
        if (!self)
            return;
        // After untraining level 3 this selects level 2 at once, without asking whether it is
        // learnable, since it is normally a learned one.
        if (isForgotten)
            self->_selecting.Start(*self, self->CoSelect(node.Parent.Get(node.Level - 1), false, 0));
        else
            self->_skillNodeInfo->HideLoadingRingToLearnButton();
    });
}

engine::Routine InfoWidget::CoSelect(const Node* node, bool onlyLearnable, float delay) {
    // The wait of one frame comes before the state is read, so the check sees what has changed in
    // the meantime.
    co_await engine::NextFrame();
    if (!node || (onlyLearnable && node->State != Logic::Skill::State::Learnable))
        co_return;
    if (delay > 0)
        co_await engine::Seconds(delay);
    _skillTree->SelectSkill(node->Id(), node->Sub(), node->Level);
}
}
