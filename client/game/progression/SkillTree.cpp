/*
 * Builds the tree of bundles, skills and nodes over the design data records, and works out for
 * each node whether it can be learned. The player's progress enters through Skill::Level and
 * Category::Set. Node states are cached, so after a change of level, category level or free points
 * Bundle::UpdateState has to run before the counts and notifications are read. Questions about a
 * bundle or a group are answered by walking down to the nodes. Children keep plain references to
 * their parents, so a Bundle and its Skills must stay at the address where they were built.
 */
#include "progression/SkillTree.h"

#include <algorithm>

#include "engine/text/Concat.h"
#include "gamedata/Skills.h"
#include "messages/progression/Skills.h"
#include "progression/SkillSystem.h"
#include "progression/StatisticsSystem.h"
#include "text/LocalizeSystem.h"
#include "text/LocalizeUtil.h"
#include "uikit/IconMap.h"

namespace Logic::Skill {

Node::Node(std::shared_ptr<const Yaml::Skill> record, Skill& parent, int level)
    : Parent(parent), Level(level), _record(std::move(record)) {}

int Node::CategoryLevel() const {
    return _record->category_level;
}
const std::string& Node::Name() const {
    return _record->name;
}
// The fallback is static because a reference to it is returned.
const std::string& Node::Icon() const {
    static const std::string unknown = "icon_question";
    return _record->icon.empty() ? unknown : _record->icon;
}
const std::string& Node::Description() const {
    return _record->description;
}
int Node::SkillPoints() const {
    return _record->skill_point;
}
bool Node::UntrainDisabled() const {
    return _record->untrain_disabled;
}
int Node::RenderPriority() const {
    return _record->render_priority;
}
const std::string& Node::Group() const {
    return _record->subcategory;
}
const std::string& Node::Id() const {
    return Parent.Id();
}
const std::string& Node::Sub() const {
    return Parent.SubId;
}
Shared::Skill::Category Node::Category() const {
    return Parent.Category();
}

// Starts from an empty list, so it can run again with a new table. Ids that the table does not
// know are skipped, so Rewards can be shorter than the record's own list. Each Record points at
// one entry but shares ownership of the whole table, which keeps the entry alive.
void Node::InitRewards(const std::shared_ptr<const Yaml::RewardYaml>& rewards) {
    Rewards.clear();
    for (const std::string& id : _record->rewards)
        if (const Yaml::Reward* reward = rewards->Find(id))
            Rewards.push_back({id, {rewards, reward}});
}

// The pointer leads into the Rewards vector, so it is valid only until the next InitRewards.
const Reward* Node::TryGetReward(std::string_view id) const {
    const int index = RewardIndexOf(id);
    return index < 0 ? nullptr : &Rewards[static_cast<std::size_t>(index)];
}

// The index counts in Rewards, after unknown ids were skipped, and not in the record's list. It is
// -1 when there is no such reward.
int Node::RewardIndexOf(std::string_view id) const {
    const auto found = std::ranges::find_if(Rewards, [&](const Reward& reward) { return reward.Id == id; });
    return found == Rewards.end() ? -1 : static_cast<int>(found - Rewards.begin());
}

// The first test that applies decides, so a node that lacks both category level and points reports
// NotEnoughLv. With Parent.Level 1, level 1 is Learned, level 2 can become Learnable and level 3
// is NoHaveParent, provided the category level suffices. A sub-skill also needs its base at level
// 1 or more; without a base its unlearned nodes never become Learnable. The base itself is exempt
// from that test.
void Node::UpdateState() {
    const auto& system = SkillSystem::Instance();
    const auto before = State;
    const Skill* base = Parent.Parent.Base.get();
    if (Level <= Parent.Level)
        State = State::Learned;
    else if (system.GetCategoryLevel(Category()) < CategoryLevel())
        State = State::NotEnoughLv;
    else if (Level != Parent.Level + 1 || (&Parent != base && (!base || base->Level < 1)))
        State = State::NoHaveParent;
    else
        State = system.RemainSkillPoint() < SkillPoints() ? State::NotEnoughSp : State::Learnable;
    // Only a change from another computed state counts as new. The first computation starts from
    // None, so nodes that are learnable from the outset are not flagged. The flag stays until
    // SetRead, even if the state changes again.
    if (State == State::Learnable && before != State::Learnable && before != State::None)
        IsNew = true;
}

Skill::Skill(std::string subId, const std::shared_ptr<const std::vector<Yaml::Skill>>& levels, Bundle& parent)
    : SubId(std::move(subId)), Parent(parent) {
    // MaxLevel() is the size of the list before the push, so nodes are numbered 1, 2, 3 in the
    // order of the records. Each record pointer shares ownership of the vector it lies in.
    for (const Yaml::Skill& level : *levels)
        _list.push_back(
            std::make_unique<Node>(std::shared_ptr<const Yaml::Skill>(levels, &level), *this, MaxLevel() + 1));
}

const std::string& Skill::Id() const {
    return Parent.Id;
}
Shared::Skill::Category Skill::Category() const {
    return Parent.Category;
}

// Levels count from 1 and the vector from 0. Level 0 and anything past the last give null, which
// is how Next() tells that a skill is fully learned.
Node* Skill::Get(int level) const {
    return level >= 1 && level <= MaxLevel() ? _list[static_cast<std::size_t>(level - 1)].get() : nullptr;
}

// Sums the cost of the learned levels: with costs 1, 2 and 3 and Level 2 the result is 3.
int Skill::UsedSp() const {
    int points = 0;
    for (const auto& node : _list)
        if (node->Level <= Level)
            points += node->SkillPoints();
    return points;
}

bool Skill::HasNew() const {
    return std::ranges::any_of(_list, &Node::IsNew);
}
bool Skill::HasLearnableNode() const {
    return std::ranges::any_of(_list, [](const auto& node) { return node->State == State::Learnable; });
}

// Each entry of the record becomes a skill, and the one under BaseKey becomes the base. The skills
// get *this while the bundle is still being built, which works because their constructor only
// stores the reference.
Bundle::Bundle(std::string id, const std::shared_ptr<const Record>& record, Shared::Skill::Category category)
    : Id(std::move(id)), Category(category) {
    for (const auto& [subId, levels] : *record) {
        auto skill =
            std::make_unique<Skill>(subId, std::shared_ptr<const std::vector<Yaml::Skill>>(record, &levels), *this);
        if (subId == BaseKey)
            Base = std::move(skill);
        else if (skill->MaxLevel() > 0)
            Sub.push_back(std::move(skill));
    }
    // Skills without levels are dropped here and in the loop above. Therefore Get(1) is never null
    // on a base or sub-skill, and the sorting and the methods below use it unchecked.
    if (Base && Base->MaxLevel() == 0)
        Base = nullptr;
    // By priority, then by the category level that the first node needs: (1, 5), (1, 3), (0, 9)
    // become (0, 9), (1, 3), (1, 5). Ties keep the order of the record.
    std::ranges::stable_sort(Sub, {}, [](const auto& skill) {
        const Node& first = *skill->Get(1);
        return std::pair(first.RenderPriority(), first.CategoryLevel());
    });
}

// Makes a new vector at each call; the skills in it still belong to the bundle.
std::vector<Skill*> Bundle::Skills() const {
    std::vector<Skill*> skills;
    if (Base)
        skills.push_back(Base.get());
    for (const auto& skill : Sub)
        skills.push_back(skill.get());
    return skills;
}

const std::string& Bundle::Group() const {
    static const std::string none;
    return Base ? Base->Get(1)->Group() : none;
}
int Bundle::RenderPriority() const {
    return Base ? Base->Get(1)->RenderPriority() : LastPriority;
}

// BaseKey finds the base as well, since its SubId is that key.
Skill* Bundle::Get(std::string_view key) const {
    for (Skill* skill : Skills())
        if (skill->SubId == key)
            return skill;
    return nullptr;
}

void Bundle::InitRewards(const std::shared_ptr<const Yaml::RewardYaml>& rewards) {
    for (Skill* skill : Skills())
        for (const auto& node : skill->Nodes())
            node->InitRewards(rewards);
}

void Bundle::UpdateState() {
    for (Skill* skill : Skills())
        for (const auto& node : skill->Nodes())
            node->UpdateState();
}

int Bundle::UsedSp() const {
    int points = 0;
    for (const Skill* skill : Skills())
        points += skill->UsedSp();
    return points;
}

// Counts skills, not nodes: only the next level of each is looked at. It relies on the states from
// the last UpdateState.
int Bundle::GetLearnableCount() const {
    return static_cast<int>(std::ranges::count_if(
        Skills(), [](const Skill* skill) { return skill->Next() && skill->Next()->State == State::Learnable; }));
}

int Bundle::HighestLevel() const {
    int highest = 0;
    for (const Skill* skill : Skills())
        highest = std::max(highest, skill->Level);
    return highest;
}

// The lowest category level that a next node asks for, whether the player has reached it or not.
// Next nodes needing 5 and 8 give 5; NoLevel means that all skills are at their maximum.
int Bundle::NearestNextAvailableCategoryLevel() const {
    int nearest = NoLevel;
    for (const Skill* skill : Skills())
        if (const Node* next = skill->Next())
            nearest = std::min(nearest, next->CategoryLevel());
    return nearest;
}

bool Bundle::HasNew() const {
    return std::ranges::any_of(Skills(), &Skill::HasNew);
}

void Bundle::SetRead() {
    for (Skill* skill : Skills())
        for (const auto& node : skill->Nodes())
            node->IsNew = false;
}

void Category::Set(const Messages::SkillCategory& message) {
    Level = message.Level;
    Exp = message.Exp;
    // Cleared first, because a message without Researching means that no research runs, and
    // IsResearching() goes by these times.
    ResearchBegin = ResearchEnd = ResearchReducedTime = 0;
    ResearchSkipCost = nullptr;
    if (!message.Researching)
        return;
    ResearchBegin = message.Researching->StartedAt.value_or(0);
    ResearchEnd = message.Researching->EndsAt.value_or(0);
    ResearchReducedTime = message.Researching->SavedTime.value_or(0);
    ResearchSkipCost = message.Researching->SkipCost;
    ResearchReduceRate = message.ResearchTime ? message.ResearchTime->ReduceRate : 0;
}

int Category::ResearchTime() const {
    const auto row = Yaml::SkillCategoryYaml::Get(Type);
    return row ? row->research_times.Get(Level) : 0;
}

// A category may not outgrow the player: at Level 3 he must be at level 4 or higher. If that level
// needs 100 experience, exactly 100 is enough. A missing row, or a need or research time of 0,
// means not ready.
bool Category::IsReadyToResearch() const {
    if (IsResearching() || Level >= StatisticsSystem::Instance().Level())
        return false;
    const auto row = Yaml::SkillCategoryYaml::Get(Type);
    const int needed = row ? row->exp_needed.Get(Level, -1) : -1;
    return ResearchTime() > 0 && needed > 0 && Exp >= needed;
}

// Only a group without a name takes the priority of its first bundle, so the result depends on the
// order in Skills. Named and empty groups get LastPriority.
int Group::RenderPrioirty() const {
    return Name.empty() && !Skills.empty() ? Skills.front()->RenderPriority() : LastPriority;
}

bool Group::Contains(std::string_view bundleId) const {
    return std::ranges::any_of(Skills, [&](const Bundle* bundle) { return bundle->Id == bundleId; });
}

int Group::GetLearnableCount() const {
    int count = 0;
    for (const Bundle* bundle : Skills)
        count += bundle->GetLearnableCount();
    return count;
}

int Group::HighestLevel() const {
    int highest = 0;
    for (const Bundle* bundle : Skills)
        highest = std::max(highest, bundle->HighestLevel());
    return highest;
}

// An empty group gives NoLevel, like one with nothing left to learn.
int Group::NearestNextAvailableCategoryLevel() const {
    int nearest = NoLevel;
    for (const Bundle* bundle : Skills)
        nearest = std::min(nearest, bundle->NearestNextAvailableCategoryLevel());
    return nearest;
}

bool Group::HasNew() const {
    return std::ranges::any_of(Skills, &Bundle::HasNew);
}

void Group::SetRead() {
    std::ranges::for_each(Skills, &Bundle::SetRead);
}

// Reorders only the pointers; the bundles stay in place. Lower priority comes first, and ties go
// by the category level of the base's first node.
void Group::Sort() {
    std::ranges::stable_sort(Skills, [](const Bundle* a, const Bundle* b) {
        if (a->RenderPriority() != b->RenderPriority())
            return a->RenderPriority() < b->RenderPriority();
        return a->Base && b->Base && a->Base->Get(1)->CategoryLevel() < b->Base->Get(1)->CategoryLevel();
    });
}

std::string Util::CategoryLocalizeName(Shared::Skill::Category category) {
    return LocalizeUtil::Get(ReflectionOf(category), static_cast<std::int64_t>(category));
}

// The description is stored under the key of the name with a suffix.
std::string Util::CategoryLocalizeDescription(Shared::Skill::Category category) {
    const std::string key = LocalizeUtil::GetKey(ReflectionOf(category), static_cast<std::int64_t>(category));
    return std::string(LocalizeSystem::Get(key + "_description"));
}

std::string Util::CategoryIcon(Shared::Skill::Category category) {
    return IconMap::Get(category, "icon_question");
}
}
