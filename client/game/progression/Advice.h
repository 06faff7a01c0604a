#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "core/Gettext.h"
#include "engine/types/Reflected.h"

namespace Logic::Skill {
class Node;
}
namespace Yaml {
struct Advice;
struct AdviceCategory;
struct AdviceSubCategory;
struct RewardItem;
struct RequiredSkill;
}

namespace Logic::LearningGuide {

// A goal that the learning guide offers: skills to learn, and a title for it.
class Advice {
public:
    Advice(std::string id, std::shared_ptr<const Yaml::Advice> record)
        : Id(std::move(id)), _record(std::move(record)) {}

    const std::string Id;

    const std::string& Name() const;
    const std::string& Description() const;
    int Difficulty() const;   // stars
    int Cooperation() const;  // likewise
    bool Recommended() const;
    const std::string& Category() const;
    const std::string& SubCategory() const;
    const std::string& RewardTitleId() const;
    const std::string& RewardItemsName() const;
    const std::vector<Yaml::RewardItem>& RewardItems() const;
    const Yaml::RequiredSkill* RequiredSkill() const;  // null when anybody may begin
    const std::vector<Gettext>& GetHints() const;
    int SkillsCount() const;
    Skill::Node* GetSkill(int index) const;  // null when the skill tree has no such level

private:
    std::shared_ptr<const Yaml::Advice> _record;
};

// How far the player has come with one.
struct AdviceAchievement {
    float Ratio = 0;
    bool CanReward = false;

    bool Achieved() const { return Ratio >= 1; }
    bool Complete() const { return Achieved() && !CanReward; }  // and rewarded
};

class AdviceCategory {
public:
    explicit AdviceCategory(std::shared_ptr<const Yaml::AdviceCategory> record) : _record(std::move(record)) {}

    const std::string& Id() const;
    const std::string& Name() const;
    const std::string& Icon() const;
    const std::vector<Yaml::AdviceSubCategory>& SubCategories() const;

private:
    std::shared_ptr<const Yaml::AdviceCategory> _record;
};

// Where something stands on the way to the player's goal.
enum class Learning { None, InProgress, Learned };
REFLECTED_ENUM(Learning)
}
