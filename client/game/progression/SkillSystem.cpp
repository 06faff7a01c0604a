/*
 * Joins the skill tree built from design data with the server's word on what the player has
 * learned. OnSkills writes levels and categories into the tree, works out the points left and
 * updates the bundles, and only then raises the changes queued on the way. Requests to learn,
 * untrain or research alter nothing here; the new state comes with a Skills message. The tree has
 * to be built before such a message, since levels go only to bundles that exist.
 */
#include "progression/SkillSystem.h"

#include <algorithm>

#include "core/Enums.h"
#include "core/Session.h"
#include "gamedata/Skills.h"
#include "messages/progression/Skill.h"
#include "messages/progression/SkillResearch.h"
#include "messages/progression/Skills.h"
#include "net/Connections.h"
#include "net/Packet.h"
#include "net/ProtocolMessages.h"
#include "progression/StatisticsSystem.h"
#include "text/T.h"
#include "ui/UIManager.h"
#include "uikit/PopupGroup.h"
#include "uikit/popups/ConfirmPopup.h"

using L10N::T;
using R7Network::Packet;

namespace Logic {
namespace {
// A request's answer, in one word.
std::function<void(const Packet&)> Agreed(std::function<void(bool)> onResult) {
    // Any reply other than OK counts as a refusal. The callback moves into the closure because the
    // answer comes after the requesting method has returned; it may be empty.
    return [onResult = std::move(onResult)](const Packet& reply) {
        if (onResult)
            onResult(reply.Header.TypeCode == Messages::OK::TypeCode);
    };
}
}

SkillSystem::SkillSystem() {
    // The list is filled once and not changed afterwards, so pointers from GetSkillCategory stay
    // valid as long as this system lives.
    for (const CategoryType category : Utils::Enums<CategoryType>::All())
        if (category != CategoryType::Invalid)
            _skillCategories.push_back(std::make_unique<Skill::Category>(category));
}
SkillSystem::~SkillSystem() = default;

void SkillSystem::OnCreate() {
    auto& frontend = Connections::Frontend();
    // The handler belongs to the connection, not to the request in RequestSkills, so a Skills
    // message is handled the same way whether or not it was asked for.
    frontend.On<Messages::Skills>(*this, &SkillSystem::OnSkills);
    frontend.On<Messages::SkillNeeded>(*this, &SkillSystem::SkillNeeded);
    frontend.On<Messages::SkillCategoryExperienced>(
        *this, [this](const Messages::SkillCategoryExperienced& message) { SkillCategoryExperienced(message); });
    StatisticsSystem::Instance().LevelChanged.Add(*this, [this](int prev, int) { OnPlayerLevelChanged(prev); });
    Session::AddOnReady(*this, &SkillSystem::RequestSkills);
}

void SkillSystem::RequestSkills() {
    Connections::Frontend().Send(Messages::GetSkills{});
}

// Replaces all bundles, so pointers to earlier bundles, skills and nodes must not be used after
// this call.
void SkillSystem::InitSkillList(std::shared_ptr<const Yaml::SkillYaml> skills) {
    _skills.clear();
    // Each record pointer points at one bundle but shares ownership of the whole table. The table
    // therefore lives as long as a bundle needs it, and no record is copied.
    for (const auto& [category, bundles] : *skills)
        for (const auto& [id, bundle] : bundles)
            _skills.push_back(std::make_unique<Skill::Bundle>(
                id, std::shared_ptr<const Skill::Bundle::Record>(skills, &bundle), category));
    // Rewards that were loaded first have been waiting for these bundles. If they come later,
    // InitSkillRewards attaches them itself.
    if (_rewards)
        InitSkillRewards(_rewards);
}

void SkillSystem::InitSkillRewards(std::shared_ptr<const Yaml::RewardYaml> rewards) {
    _rewards = std::move(rewards);
    for (const auto& bundle : _skills)
        bundle->InitRewards(_rewards);
}

// Names the level to reach: a skill at level 2 of 5 asks for 3. At the maximum nothing is sent and
// onResult is not called.
void SkillSystem::LearnSkill(const Skill::Skill& skill, std::function<void(bool)> onResult) {
    if (skill.Level < skill.MaxLevel())
        Connections::Frontend()
            .Send(Messages::LearnSkill{skill.Id(), skill.Level + 1, skill.SubId})
            .All(Agreed(std::move(onResult)));
}

// Names the level to give up, which is the present one, where LearnSkill names the next. At level
// 0 nothing is sent and onResult is not called.
void SkillSystem::UntrainSkill(const Skill::Skill& skill, std::function<void(bool)> onResult) {
    if (skill.Level >= 1)
        Connections::Frontend()
            .Send(Messages::UntrainSkill{skill.Id(), skill.Level, skill.SubId})
            .All(Agreed(std::move(onResult)));
}

void SkillSystem::ResearchSkillCategory(CategoryType category, std::optional<CategoryType> skipCategory) {
    Connections::Frontend().Send(Messages::ResearchSkillCategory{category, skipCategory});
}

void SkillSystem::SkipResearchSkillCategory(CategoryType category) {
    // Without a skip cost on the category no request goes out.
    const Skill::Category* state = GetSkillCategory(category);
    if (state && state->ResearchSkipCost)
        Connections::Frontend().Send(Messages::SkipSkillCategoryResearch{category});
}

void SkillSystem::CancelResearchSkillCategory(CategoryType category) {
    Connections::Frontend().Send(Messages::CancelSkillCategoryResearch{category});
}

void SkillSystem::OnSkills(const Messages::Skills& message) {
    for (const auto& bundle : _skills) {
        // The message is taken as the full list of learned skills. A bundle missing from it is
        // passed on as null, which puts its skills back to level 0.
        const auto learned = std::ranges::find(message.SkillList, bundle->Id, &Messages::SkillBundle::SkillId);
        if (bundle->Base)
            SetLevels(*bundle, learned == message.SkillList.end() ? nullptr : &*learned);
    }
    for (const auto& [type, category] : message.Categories)
        if (Skill::Category* state = GetSkillCategory(type))
            SetCategory(*state, category);

    // What is left is the total less what the bundles use at their new levels, so this has to
    // follow SetLevels. With 20 points and two bundles using 5 and 8, 7 remain.
    _skillPoint = _remainSkillPoint = message.SkillPoint;
    _untrainedCount = message.UntrainedCount;
    for (const auto& bundle : _skills)
        _remainSkillPoint -= bundle->UsedSp();
    // A pass of its own, so that levels, categories and free points all come from this message
    // before any state is worked out.
    for (const auto& bundle : _skills)
        bundle->UpdateState();
    RaiseEvents();
}

void SkillSystem::SetLevels(Skill::Bundle& bundle, const Messages::SkillBundle* learned) {
    for (Skill::Skill* skill : bundle.Skills()) {
        const int level = learned ? learned->Levels.Get(skill->SubId) : 0;
        // The exchange stores the new level and returns the old one. Going from 2 to 3 queues the
        // skill, while 3 to 3 does not.
        if (std::exchange(skill->Level, level) != level)
            _eventedSkills.push_back(skill);
    }
}

void SkillSystem::SetCategory(Skill::Category& category, const Messages::SkillCategory& message) {
    // Set overwrites the category, so the old values for the comparisons below must be taken
    // first.
    const Skill::Category before = category;
    const bool wasReady = category.IsReadyToResearch();
    category.Set(message);
    const auto raise = [&](CategoryEvent& event) { _eventedCategories.emplace_back(&event, &category); };
    if (category.Level != before.Level)
        raise(CategoryLevelChanged);
    // A start or finish takes precedence over a changed end time, so a research that begins raises
    // only the start event. The update event is left for a new end time without such a change.
    if (category.IsResearching() != before.IsResearching())
        raise(category.IsResearching() ? CategoryResearchStarted : CategoryResearchFinished);
    else if (category.ResearchEnd != before.ResearchEnd)
        raise(CategoryResearchUpdated);
    // Raised only on the step from not ready to ready, not with each message while the category
    // stays ready.
    if (category.IsReadyToResearch() && !wasReady)
        raise(CategoryResearchReady);
}

void SkillSystem::RaiseEvents() {
    // Both queues are emptied before any listener runs, so changes queued by a listener's action
    // cannot disturb the loops below.
    const auto skills = std::exchange(_eventedSkills, {});
    const auto categories = std::exchange(_eventedCategories, {});
    // The exchange returns the old flag, which is false only the first time. The queued changes
    // are dropped then, and SkillListUpdated is not raised either.
    if (!std::exchange(_isInitSkills, true))
        return;  // what the player has learned before is no news
    for (Skill::Skill* skill : skills)
        SkillLevelChanged(*skill);
    for (const auto& [event, category] : categories)
        (*event)(*category);
    SkillListUpdated();
}

// A category is never above the player's own level, so his rise may open its research.
void SkillSystem::OnPlayerLevelChanged(int prev) {
    // A category below the former level was not held back by it, so it is passed over. When the
    // player rises from 10 to 11, a ready category at level 10 is announced, but one at 9 is not.
    for (const auto& category : _skillCategories)
        if (category->Level >= prev && category->IsReadyToResearch())
            CategoryResearchReady(*category);
}

void SkillSystem::SkillNeeded(const Messages::SkillNeeded& message) {
    const Skill::Node* node = FindSkill(message.SkillId, message.SubId, message.Level);
    if (!node || !UIManager::Popup())
        return;
    const std::string icon = Skill::Util::CategoryIcon(node->Category());
    const std::string category = Skill::Util::CategoryLocalizeName(node->Category());
    // Below level 1 there is no category level worth naming, so the text leaves it out.
    const std::string text = node->CategoryLevel() < 1
                                 ? T::_("<em>{0}</em> ([icon={1}]{2}) 스킬이 필요합니다.", node->Name(), icon, category)
                                 : T::_("<em>{0}</em> ([icon={1}]{2} {3:lv:}) 스킬이 필요합니다.", node->Name(), icon,
                                        category, node->CategoryLevel());
    constexpr float TenMinutes = 600;
    // The button keeps the skill's ids and level instead of the node. InitSkillList may replace
    // the tree while the popup is open, so the node is looked up again on the tap.
    UIManager::Popup()
        ->Tooltip<ConfirmPopup>()
        ->AddButton({std::string(T::_("스킬 보기")), true},
                    [this, skill = Messages::Skill{message.SkillId, message.Level, message.SubId}] {
                        if (const Skill::Node* wanted = FindSkill(skill))
                            SkillNodeWanted(*wanted);
                    })
        .Show(text, TenMinutes);
}

Skill::Category* SkillSystem::GetSkillCategory(CategoryType category) const {
    const auto found = std::ranges::find_if(_skillCategories, [&](const auto& own) { return own->Type == category; });
    return found == _skillCategories.end() ? nullptr : found->get();
}

int SkillSystem::GetCategoryLevel(CategoryType category) const {
    const Skill::Category* state = GetSkillCategory(category);
    return state ? state->Level : 0;
}

// An unknown category or one at level 0 gives 0 and -1. If only the level is missing from
// exp_needed, max is -1 but current still holds the experience.
void SkillSystem::GetCategoryExp(CategoryType category, int& current, int& max) const {
    const Skill::Category* state = GetSkillCategory(category);
    const bool isKnown = state && state->Level > 0;
    const auto row = Yaml::SkillCategoryYaml::Get(category);
    current = isKnown ? state->Exp : 0;
    max = isKnown && row ? row->exp_needed.Get(state->Level, -1) : -1;
}

int SkillSystem::GetCategoryUsedSp(CategoryType category) const {
    int points = 0;
    for (const auto& bundle : _skills)
        if (bundle->Category == category)
            points += bundle->UsedSp();
    return points;
}

// Among equal levels the first in enum order wins. The result is dereferenced directly, which
// relies on the constructor having filled the list.
SkillSystem::CategoryType SkillSystem::GetMaxLevelCategory() const {
    return (*std::ranges::max_element(_skillCategories, {}, [](const auto& own) { return own->Level; }))->Type;
}

Skill::Category* SkillSystem::GetResearchingCategory() const {
    const auto found = std::ranges::find_if(_skillCategories, [](const auto& own) { return own->IsResearching(); });
    return found == _skillCategories.end() ? nullptr : found->get();
}

Skill::Bundle* SkillSystem::FindSkill(std::string_view id) const {
    const auto found = std::ranges::find_if(_skills, [&](const auto& bundle) { return bundle->Id == id; });
    return found == _skills.end() ? nullptr : found->get();
}

Skill::Skill* SkillSystem::FindSkill(std::string_view id, std::string_view sub) const {
    const Skill::Bundle* bundle = FindSkill(id);
    return bundle ? bundle->Get(sub) : nullptr;
}

// The overloads build on one another, from bundle to skill to node, and a null at one step is
// passed on as null.
Skill::Node* SkillSystem::FindSkill(std::string_view id, std::string_view sub, int level) const {
    const Skill::Skill* skill = FindSkill(id, sub);
    return skill ? skill->Get(level) : nullptr;
}

Skill::Node* SkillSystem::FindSkill(const Messages::Skill& skill) const {
    return FindSkill(skill.SkillId, skill.SubId, skill.Level);
}

// Walks the tree in design order and stops at the first node the checker accepts. The checker must
// not be empty, since calling an empty function throws.
Skill::Node* SkillSystem::FindSkill(const std::function<bool(const Skill::Node&)>& checker) const {
    for (const auto& bundle : _skills)
        for (const Skill::Skill* skill : bundle->Skills())
            for (const auto& node : skill->Nodes())
                if (checker(*node))
                    return node.get();
    return nullptr;
}
}
