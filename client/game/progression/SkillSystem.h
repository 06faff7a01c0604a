#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string_view>
#include <utility>
#include <vector>

#include "core/GameSystem.h"
#include "engine/events/Signal.h"
#include "progression/SkillTree.h"

namespace Messages {
struct Skill;
struct SkillBundle;
struct SkillCategoryExperienced;
struct SkillNeeded;
struct Skills;
}
namespace Yaml {
struct SkillYaml;
}

namespace Logic {

// The player's skills: the tree from the design data, what of it the server says he has learned, and what he asks for.
// Listeners hear of a change when everything is up to date.
class SkillSystem : public GameSystem<SkillSystem> {
public:
    using CategoryType = Shared::Skill::Category;

    engine::Signal<Skill::Skill&> SkillLevelChanged;
    engine::Signal<Skill::Category&> CategoryLevelChanged;
    engine::Signal<Skill::Category&> CategoryResearchStarted;
    engine::Signal<Skill::Category&> CategoryResearchUpdated;  // it ends at another time
    engine::Signal<Skill::Category&> CategoryResearchFinished;
    engine::Signal<Skill::Category&> CategoryResearchReady;  // it could begin
    engine::Signal<> SkillListUpdated;
    engine::Signal<const Messages::SkillCategoryExperienced&> SkillCategoryExperienced;

    engine::Signal<const Skill::Node&> SkillNodeWanted;  // somebody leads the player to this skill

    // What the player asks for. `onResult` hears whether the server agreed.
    void LearnSkill(const Skill::Skill& skill, std::function<void(bool)> onResult);
    void UntrainSkill(const Skill::Skill& skill, std::function<void(bool)> onResult);
    void ResearchSkillCategory(CategoryType category, std::optional<CategoryType> skipCategory);
    void SkipResearchSkillCategory(CategoryType category);
    void CancelResearchSkillCategory(CategoryType category);
    void SkillNeeded(const Messages::SkillNeeded& message);  // tells the player which skill he lacks

    const std::vector<std::unique_ptr<Skill::Bundle>>& Skills() const { return _skills; }
    int SkillPoint() const { return _skillPoint; }              // all of them
    int RemainSkillPoint() const { return _remainSkillPoint; }  // free to spend
    int UntrainedCount() const { return _untrainedCount; }

    const std::vector<std::unique_ptr<Skill::Category>>& SkillCategories() const { return _skillCategories; }
    Skill::Category* GetSkillCategory(CategoryType category) const;
    int GetCategoryLevel(CategoryType category) const;
    void GetCategoryExp(CategoryType category, int& current, int& max) const;  // max is -1 when there is no more
    int GetCategoryUsedSp(CategoryType category) const;
    CategoryType GetMaxLevelCategory() const;
    Skill::Category* GetResearchingCategory() const;

    // Null for what does not exist.
    Skill::Bundle* FindSkill(std::string_view id) const;
    Skill::Skill* FindSkill(std::string_view id, std::string_view sub) const;
    Skill::Skill* FindBaseSkill(std::string_view id) const { return FindSkill(id, Skill::Bundle::BaseKey); }
    Skill::Node* FindSkill(std::string_view id, std::string_view sub, int level) const;
    Skill::Node* FindSkill(const Messages::Skill& skill) const;
    Skill::Node* FindSkill(const std::function<bool(const Skill::Node&)>& checker) const;

    // From the design data, in any order.
    void InitSkillList(std::shared_ptr<const Yaml::SkillYaml> skills);
    void InitSkillRewards(std::shared_ptr<const Yaml::RewardYaml> rewards);

    SkillSystem();
    ~SkillSystem() override;
    void OnCreate() override;

private:
    using CategoryEvent = engine::Signal<Skill::Category&>;

    void RequestSkills();
    void OnSkills(const Messages::Skills& message);
    void SetLevels(Skill::Bundle& bundle, const Messages::SkillBundle* learned);
    void SetCategory(Skill::Category& category, const Messages::SkillCategory& message);
    void RaiseEvents();
    void OnPlayerLevelChanged(int prev);

    std::vector<std::unique_ptr<Skill::Category>> _skillCategories;
    std::vector<std::unique_ptr<Skill::Bundle>> _skills;  // in the order of the design data
    std::shared_ptr<const Yaml::RewardYaml> _rewards;
    std::vector<Skill::Skill*> _eventedSkills;
    std::vector<std::pair<CategoryEvent*, Skill::Category*>> _eventedCategories;
    bool _isInitSkills = false;
    int _skillPoint = 0;
    int _untrainedCount = 0;
    int _remainSkillPoint = 0;
};
}
