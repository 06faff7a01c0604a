/*
 * Gives read access to the learning guide's records, which each object shares and keeps alive, so
 * the references handed out stay valid at least as long as the object they were asked from.
 */
#include "progression/Advice.h"

#include "engine/types/Reflect.h"
#include "gamedata/Guide.h"
#include "progression/SkillSystem.h"

namespace Logic::LearningGuide {

REFLECT_ENUM(Learning, None, InProgress, Learned)

const std::string& Advice::Name() const {
    return _record->name;
}
const std::string& Advice::Description() const {
    return _record->description;
}
int Advice::Difficulty() const {
    return _record->difficulty;
}
int Advice::Cooperation() const {
    return _record->cooperation;
}
bool Advice::Recommended() const {
    return _record->recommended;
}
const std::string& Advice::Category() const {
    return _record->category;
}
const std::string& Advice::SubCategory() const {
    return _record->subcategory;
}
const std::string& Advice::RewardTitleId() const {
    return _record->reward_title_id;
}
const std::string& Advice::RewardItemsName() const {
    return _record->reward_items_name;
}
const std::vector<Yaml::RewardItem>& Advice::RewardItems() const {
    return _record->reward_items;
}
const Yaml::RequiredSkill* Advice::RequiredSkill() const {
    // The pointer leads into the record itself, so it must not be used after the record is gone,
    // and nobody has to delete it.
    return _record->required_skill ? &*_record->required_skill : nullptr;
}
const std::vector<Gettext>& Advice::GetHints() const {
    return _record->hints;
}
int Advice::SkillsCount() const {
    // Signed, so that GetSkill can compare it with an index that may be negative.
    return static_cast<int>(_record->skills.size());
}

Skill::Node* Advice::GetSkill(int index) const {
    // With three skills, 0 to 2 are valid. Anything else gives null, just like a skill that the
    // tree doesn't have, so callers need only one check.
    if (index < 0 || index >= SkillsCount())
        return nullptr;
    const Yaml::SkillAdvice& skill = _record->skills[static_cast<std::size_t>(index)];
    return SkillSystem::Instance().FindSkill(skill.skill_id, skill.sub_id, skill.level);
}

const std::string& AdviceCategory::Id() const {
    return _record->id;
}
const std::string& AdviceCategory::Name() const {
    return _record->name;
}
const std::string& AdviceCategory::Icon() const {
    return _record->icon;
}
const std::vector<Yaml::AdviceSubCategory>& AdviceCategory::SubCategories() const {
    return _record->subcategories;
}
}
