/*
 * Follows the goal that the server holds for the player and answers how far its skills are
 * learned. Choosing, cancelling and claiming a reward are requests; the goal changes here when the
 * server's target title arrives or when it confirms a cancel or a reward. SetTargetAdvice then
 * rebuilds the two skill indexes from which the learning states are read. Goals are compared by
 * address, so an Advice passed in must be the very object that StatisticsSystem hands out.
 */
#include "progression/LearningGuideSystem.h"

#include <algorithm>

#include "core/Session.h"
#include "gamedata/Guide.h"
#include "menus/MenuSystem.h"
#include "messages/progression/Advisor.h"
#include "net/Connections.h"
#include "net/ProtocolMessages.h"
#include "progression/SkillSystem.h"
#include "progression/StatisticsSystem.h"
#include "text/T.h"
#include "ui/UIManager.h"
#include "uikit/MessageBox.h"

using L10N::T;

namespace Logic {

void LearningGuideSystem::OnFirstFrame() {
    auto& frontend = Connections::Frontend();
    frontend.On<Messages::AdvisorTargets>(*this, &LearningGuideSystem::AdvisorTargetsReceived);
    frontend.On<Messages::TargetTitle>(*this, &LearningGuideSystem::TargetTitleReceived);
    Session::AddOnReady(*this, &LearningGuideSystem::RequestTargets);
}

void LearningGuideSystem::RequestTargets() {
    UpdateAchievementInfo();
    Connections::Frontend().Send(Messages::GetTargetTitle{});
}

void LearningGuideSystem::UpdateAchievementInfo() {
    Connections::Frontend().Send(Messages::GetAdvisorTargets{});
}

void LearningGuideSystem::CheckAvailable(bool isFactionEnabled) {
    MenuSystem::Instance().EnableMenu(MenuSystem::MenuType::LearningGuide, isFactionEnabled, true);
}

void LearningGuideSystem::AdvisorTargetsReceived(const Messages::AdvisorTargets& message) {
    // Computed anew from each message: one title that is also among the remaining rewards is
    // enough to set it.
    _hasReward = false;
    for (const auto& [title, ratio] : message.Titles) {
        const bool canReward = std::ranges::count(message.RemainingRewards, title) > 0;
        _achievementDict[title] = {ratio, canReward};
        _hasReward |= canReward;
    }
    AchievedInfoUpdated();
}

void LearningGuideSystem::TargetTitleReceived(const Messages::TargetTitle& message) {
    SetTargetAdvice(message.TitleId ? StatisticsSystem::Instance().GetAdvice(*message.TitleId) : nullptr);
    TargetAdviceUpdated();
}

void LearningGuideSystem::ClearTargetAdvice() {
    SetTargetAdvice(nullptr);
    TargetAdviceUpdated();
}

// Fires no signal; the callers here do that afterwards. With null both indexes stay empty, so
// every skill then reads as None. Entries of the goal without a node are skipped.
void LearningGuideSystem::SetTargetAdvice(const Advice* advice) {
    _targetAdvice = advice;
    _containedSkills.clear();
    _containsSkillsWithPreviousNodes.clear();
    for (int i = 0; advice && i < advice->SkillsCount(); ++i) {
        const Skill::Node* node = advice->GetSkill(i);
        if (!node)
            continue;
        _containedSkills.insert(node);
        // A new entry starts at 0. If the goal names levels 2 and 4 of the same skill, 4 remains.
        int& highest = _containsSkillsWithPreviousNodes[node->Id()][node->Sub()];
        highest = std::max(highest, node->Level);
    }
}

// The pointer leads into the map and stays valid when other titles are added; null means that the
// server has not reported this title.
const LearningGuide::AdviceAchievement* LearningGuideSystem::GetAchievementState(std::string_view titleId) const {
    const auto found = _achievementDict.find(titleId);
    return found == _achievementDict.end() ? nullptr : &found->second;
}

// A subject without a required skill, or with an Invalid category, is open. If level 5 is
// required, level 4 locks it and level 5 opens it.
bool LearningGuideSystem::IsSubjectLocked(const Advice& subject) {
    const Yaml::RequiredSkill* required = subject.RequiredSkill();
    return required && required->skill_category != Shared::Skill::Category::Invalid &&
           SkillSystem::Instance().GetCategoryLevel(required->skill_category) < required->level;
}

// Does not touch the current goal, it only sends the wish. When another goal is running, nothing
// is sent until the player agrees, and nothing at all if there is no message box. The id is copied
// into the callback because the answer comes after this call has returned.
void LearningGuideSystem::SelectCurriculum(const Advice& advice) {
    if (&advice == _targetAdvice)
        return;
    if (!_targetAdvice)
        return SendSelectTargetTitle(advice.Id);
    if (MessageBox* box = UIManager::MessageBox())
        box->Show(
            T::_("현재 {0} 목표가 진행 중입니다.\n{1:으로} 변경 하시겠습니까?", _targetAdvice->Name(), advice.Name()),
            [id = advice.Id](bool isOk) {
                if (isOk)
                    SendSelectTargetTitle(id);
            });
}

void LearningGuideSystem::SendSelectTargetTitle(const std::string& titleId) {
    Connections::Frontend().Send(Messages::SelectTargetTitle{titleId});
}

void LearningGuideSystem::CancelCurriculum(const Advice& advice) {
    if (&advice != _targetAdvice)
        return;
    // The goal stays in place until the server says OK. The name is copied for the message shown
    // then.
    Connections::Frontend()
        .Send(Messages::CancelTargetTitle{})
        .On<Messages::OK>(*this, [this, name = advice.Name()](const Messages::OK&) {
            UIManager::SystemMsg(T::_("{0} 가이드가 취소되었습니다.", name), 3);
            ClearTargetAdvice();
        });
}

// On OK the goal is dropped first and the achievements are requested again; HasReward follows when
// that answer comes, not yet when onReceived runs. onReceived has to hold a function, since it is
// called without a test.
void LearningGuideSystem::ReceiveReward(const std::string& titleId, std::function<void()> onReceived) {
    Connections::Frontend()
        .Send(Messages::ReceiveAdvisorReward{titleId})
        .On<Messages::OK>(*this, [this, onReceived = std::move(onReceived)](const Messages::OK&) {
            ClearTargetAdvice();
            UpdateAchievementInfo();
            onReceived();
        });
}

// None when no skill of the goal matches, Learned when all that match are learned. One unlearned
// match settles it as InProgress, so the order of the set does not matter.
LearningGuide::Learning LearningGuideSystem::GetPredicatedSkillsLearningState(
    const std::function<bool(const Skill::Node&)>& predicate) const {
    Learning state = Learning::None;
    for (const Skill::Node* node : _containedSkills) {
        if (!predicate(*node))
            continue;
        if (node->State != Skill::State::Learned)
            return Learning::InProgress;
        state = Learning::Learned;
    }
    return state;
}

LearningGuide::Learning LearningGuideSystem::GetSkillLearningState(const Skill::Category& category) const {
    return GetPredicatedSkillsLearningState([&](const Skill::Node& node) { return node.Category() == category.Type; });
}

LearningGuide::Learning LearningGuideSystem::GetSkillLearningState(const Skill::Group& group) const {
    return GetPredicatedSkillsLearningState([&](const Skill::Node& node) { return group.Contains(node.Id()); });
}

LearningGuide::Learning LearningGuideSystem::GetSkillLearningState(const Skill::Node& node,
                                                                   bool includePreviousNodes) const {
    if (!_containedSkills.contains(&node) && !(includePreviousNodes && IsOnTheWay(node)))
        return Learning::None;
    return node.State == Skill::State::Learned ? Learning::Learned : Learning::InProgress;
}

// Lower levels lead to the goal, and so does the first level of the base skill.
bool LearningGuideSystem::IsOnTheWay(const Skill::Node& node) const {
    // If the goal needs level 3 of this skill, levels 1 to 3 are on the way and level 4 is not.
    // Only a skill that the goal does not name itself goes on to the base skill test below.
    const auto bundle = _containsSkillsWithPreviousNodes.find(node.Id());
    if (bundle == _containsSkillsWithPreviousNodes.end())
        return false;
    const auto skill = bundle->second.find(node.Sub());
    if (skill != bundle->second.end())
        return skill->second >= node.Level;
    return node.Level == 1 && node.Sub() == Skill::Bundle::BaseKey;
}

bool LearningGuideSystem::HasLearnableSkillForCurrentTitle() const {
    return std::ranges::any_of(_containedSkills, [](const Skill::Node* node) {
        // Nodes at or below the level of their parent are passed over. For a higher one it is
        // enough that the parent has some learnable node, since that may be a lower level leading
        // to it.
        return node->Level > node->Parent.Level &&
               (node->State == Skill::State::Learnable || node->Parent.HasLearnableNode());
    });
}
}
