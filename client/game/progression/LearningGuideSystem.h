#pragma once

#include <functional>
#include <map>
#include <set>
#include <string>
#include <string_view>

#include "core/GameSystem.h"
#include "engine/events/Signal.h"
#include "progression/Advice.h"

namespace Messages {
struct AdvisorTargets;
struct TargetTitle;
}
namespace Logic::Skill {
class Category;
class Group;
class Node;
}

namespace Logic {

// The goal that the player is after in the learning guide, and how far he has come with all of them.
class LearningGuideSystem : public GameSystem<LearningGuideSystem> {
public:
    using Advice = LearningGuide::Advice;
    using Learning = LearningGuide::Learning;

    engine::Signal<> AchievedInfoUpdated;
    engine::Signal<> TargetAdviceUpdated;

    const Advice* TargetAdvice() const { return _targetAdvice; }  // null without a goal
    void SetTargetAdvice(const Advice* advice);
    bool HasReward() const { return _hasReward; }  // one waits

    void UpdateAchievementInfo();
    const LearningGuide::AdviceAchievement* GetAchievementState(std::string_view titleId) const;
    static bool IsSubjectLocked(const Advice& subject);  // it takes a skill that the player does not have

    void SelectCurriculum(const Advice& advice);  // asks first when there is another goal
    static void SendSelectTargetTitle(const std::string& titleId);
    void CancelCurriculum(const Advice& advice);
    void ReceiveReward(const std::string& titleId, std::function<void()> onReceived);

    // Where skills stand on the way to the goal.
    Learning GetSkillLearningState(const Skill::Category& category) const;
    Learning GetSkillLearningState(const Skill::Group& group) const;
    Learning GetSkillLearningState(const Skill::Node& node, bool includePreviousNodes) const;
    Learning GetPredicatedSkillsLearningState(const std::function<bool(const Skill::Node&)>& predicate) const;
    bool HasLearnableSkillForCurrentTitle() const;

    static void CheckAvailable(bool isFactionEnabled);  // its menu is open as soon as its faction is known

    void OnFirstFrame() override;

private:
    void RequestTargets();
    void AdvisorTargetsReceived(const Messages::AdvisorTargets& message);
    void TargetTitleReceived(const Messages::TargetTitle& message);
    void ClearTargetAdvice();
    bool IsOnTheWay(const Skill::Node& node) const;

    const Advice* _targetAdvice = nullptr;
    std::set<const Skill::Node*> _containedSkills;
    // Of the goal's skills: the highest level of each, by bundle and skill.
    std::map<std::string, std::map<std::string, int>> _containsSkillsWithPreviousNodes;
    std::map<std::string, LearningGuide::AdviceAchievement, std::less<>> _achievementDict;
    bool _hasReward = false;
};
}
