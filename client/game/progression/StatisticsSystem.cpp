/*
 * Holds the player's statistics, titles and advices, and tells listeners through signals when the
 * server sends news. OnCreate registers the handlers and has RequestStatistics ask for the data;
 * the replies then come in through OnStatistics, OnTitles and OnReturnerInfo. The Init methods
 * build the title and advice objects from the design data. The titles have to be there before a
 * Titles message arrives, since OnTitles only marks existing objects and ignores the message when
 * there are none.
 */
#include "progression/StatisticsSystem.h"

#include <algorithm>

#include "gamedata/Constants.h"
#include "gamedata/Guide.h"
#include "gamedata/Players.h"
#include "messages/progression/Rewarded.h"
#include "messages/progression/Title.h"
#include "messages/world/Statistics.h"
#include "messages/world/Storage.h"
#include "net/Connections.h"
#include "player/PlayerCondition.h"
#include "progression/Advice.h"
#include "progression/LearningGuideSystem.h"
#include "progression/Title.h"
#include "uikit/PresetColor.h"

using StatisticsData::Title;

namespace {
// Linear search for the first element whose id matches, or null. The vector keeps ownership, so a
// result is valid only until the matching Init method clears the list.
template <class T, class Id>
T* FirstWith(const std::vector<std::unique_ptr<T>>& all, std::string_view id, Id idOf) {
    const auto found = std::ranges::find_if(all, [&](const auto& one) { return idOf(*one) == id; });
    return found == all.end() ? nullptr : found->get();
}
}

StatisticsSystem::StatisticsSystem() = default;
StatisticsSystem::~StatisticsSystem() = default;

void StatisticsSystem::OnCreate() {
    auto& frontend = Connections::Frontend();
    frontend.On<Messages::Statistics>(*this, &StatisticsSystem::OnStatistics);
    // ExpGained and Rewarded are signals and not methods, so a lambda passes the message on to
    // them.
    frontend.On<Messages::ExpGained>(*this, [this](const Messages::ExpGained& message) { ExpGained(message); });
    frontend.On<Messages::Titles>(*this, &StatisticsSystem::OnTitles);
    frontend.On<Messages::Rewarded>(*this, [this](const Messages::Rewarded& message) { Rewarded(message); });
    frontend.On<Messages::ReturnerInfo>(*this, &StatisticsSystem::OnReturnerInfo);
    Session::AddOnReady(*this, &StatisticsSystem::RequestStatistics);
    // This function does not belong to the instance and can be called when there is none, hence
    // the check. The ability is in percent: 50 gives a ratio of 0.5.
    PlayerCondition::SwimmableDepthRatio = [] {
        constexpr float Percent = 100;
        return HasInstance() ? static_cast<float>(Instance().GetDerivedAbility(Derived::Swimming, 0)) / Percent : 0;
    };
    Session::StorageLoaded.Add(*this, [](const Session::Storage& storage) { Title::LoadFavorites(storage); });
}

void StatisticsSystem::RequestStatistics() {
    auto& frontend = Connections::Frontend();
    frontend.Send(Messages::GetTitles{});
    frontend.Send(Messages::GetStatistics{});
    frontend.Send(Messages::GetReturnerInfo{});
}

// Everything is stored before the first signal goes out, so a listener that calls the getters sees
// only new values. The first message changes from NotInitialized: at level 5 it raises
// LevelChanged(-1, 5). AbilitiesUpdated is raised for every message, without comparing.
void StatisticsSystem::OnStatistics(const Messages::Statistics& message) {
    const int exp = std::exchange(_exp, message.Exp);
    const int level = std::exchange(_level, message.Level);
    _basicAbilities = message.BasicAbilities;
    _derivedAbilities = message.DerivedsAbilities;
    _modifiers = message.Modifiers;
    if (exp != _exp)
        ExpChanged(exp, _exp);
    if (level != _level)
        LevelChanged(level, _level);
    AbilitiesUpdated();
}

// Without constants the limit is 0. Before the first message the level is -1, which is below such
// a limit, so the player counts as a newbie.
bool StatisticsSystem::IsNewbie() const {
    const auto& constants = Yaml::Constants::Instance();
    return _level <= (constants ? constants->NewbieLevel : 0);
}

// Entry 0 of the thresholds is where level 1 ends and level 2 begins. With {100, 250}, level 1
// gives 0 and 100, level 2 gives 100 and 250, and level 3 gives 250 and 0, since no further entry
// exists. Levels below 1, NotInitialized among them, give 0 for both.
void StatisticsSystem::GetExpRange(int level, int& min, int& max) {
    min = max = 0;
    const auto& statistics = Yaml::PlayerStatistics::Instance();
    if (!statistics || level < 1)
        return;
    const std::vector<int>& thresholds = statistics->level_thresholds;
    const auto at = [&](int index) {
        return index >= 0 && index < std::ssize(thresholds) ? thresholds[static_cast<std::size_t>(index)] : 0;
    };
    min = at(level - 2);
    max = at(level - 1);
}

// Converts total experience into progress within the level: with thresholds {100, 250}, level 2
// and 130 experience the result is 30 of 150.
void StatisticsSystem::GetLevel(int& level, int& currentExp, int& currentMaxExp) const {
    int min, max;
    GetExpRange(_level, min, max);
    level = _level;
    currentExp = _exp - min;
    currentMaxExp = max - min;
}

// The tests run upwards, so each needs only its upper bound: -4 and below is gray, -3 to -1 green,
// 0 to 3 yellow, 4 and above orange.
engine::Color StatisticsSystem::RelativeLevelColor(int levelDiff) {
    return levelDiff <= -4 ? PresetColor::UISilverGray
           : levelDiff < 0 ? PresetColor::UIGreen
           : levelDiff < 4 ? PresetColor::UIYellow
                           : PresetColor::UIDarkOrange;
}

// Levels 10 to 29 take Above10, and 30 itself already takes Above30. A level not yet told falls
// into the lowest range.
SoundSwitch StatisticsSystem::GetPlayerLevelSoundSwitch() const {
    return SoundSwitch::Set(SoundSwitch::PlayerLevel, _level < 10   ? SoundSwitch::LessThanOrEqual9
                                                      : _level < 30 ? SoundSwitch::Above10
                                                                    : SoundSwitch::Above30);
}

// Replaces all titles, so pointers from GetTitle become invalid. Each title shares ownership of
// the whole table through the pointer to its own entry.
void StatisticsSystem::InitTitles(std::shared_ptr<const Yaml::TitleYaml> titles) {
    _titles.clear();
    for (const auto& [id, title] : *titles)
        _titles.push_back(std::make_unique<Title>(id, std::shared_ptr<const Yaml::Title>(titles, &title)));
}

void StatisticsSystem::OnTitles(const Messages::Titles& message) {
    // Returns before _isTitleInitialized is set, so the first message that finds titles still
    // counts as the initial one.
    if (_titles.empty())
        return;
    for (const auto& title : _titles) {
        const bool isOwned = std::ranges::count(message.TitleIds, title->Id) > 0;
        if (isOwned == title->Enabled)
            continue;
        title->Enabled = isOwned;
        // The first list only fills in what the player has. From the second on, each change of
        // ownership flags the title, and |= keeps a flag that is already set.
        title->IsNew |= _isTitleInitialized;
    }
    _isTitleInitialized = true;
    TitleUpdated();
}

Title* StatisticsSystem::GetTitle(std::string_view id) const {
    return FirstWith(_titles, id, [](const auto& title) { return std::string_view(title.Id); });
}

// An id that is unknown or not owned is sent as an empty string. Nothing changes locally here.
void StatisticsSystem::SelectTitle(std::string_view id) {
    const Title* title = GetTitle(id);
    Connections::Frontend().Send(Messages::SelectTitle{title && title->Enabled ? title->Id : std::string()});
}

void StatisticsSystem::SendFavoriteTitles() {
    Connections::Frontend().Send(Messages::SetStorageItem{std::string(Title::StorageKey), Title::FavoritesToBytes()});
}

void StatisticsSystem::OnReturnerInfo(const Messages::ReturnerInfo& message) {
    IsReturner = message.IsReturner;
    ReturnerInfoUpdated();
    // Subtracts before narrowing to float, because large times would lose small differences in it.
    const auto delay = static_cast<float>(message.Until - Connections::Frontend().GetPredictedServerTime());
    // Asks again once Until is reached: with Until 1000 and a server time of 940 the delay is 60.
    // The answer comes back to this handler, so the requests go on until a message has an Until
    // that is already past.
    if (delay > 0)
        Object().Owner().CallLater(*this, delay, [] { Connections::Frontend().Send(Messages::GetReturnerInfo{}); });
}

void StatisticsSystem::InitAdvices(std::shared_ptr<const Yaml::AdviceYaml> advices) {
    _advices.clear();
    for (const auto& [id, advice] : *advices)
        _advices.push_back(std::make_unique<Advice>(id, std::shared_ptr<const Yaml::Advice>(advices, &advice)));
}

void StatisticsSystem::InitAdviceCategories(std::shared_ptr<const Yaml::AdviceCategoriesYaml> categories) {
    _adviceCategories.clear();
    for (const Yaml::AdviceCategory& category : categories->categories)
        _adviceCategories.push_back(
            std::make_unique<AdviceCategory>(std::shared_ptr<const Yaml::AdviceCategory>(categories, &category)));
}

StatisticsSystem::Advice* StatisticsSystem::GetAdvice(std::string_view id) const {
    return FirstWith(_advices, id, [](const auto& advice) { return std::string_view(advice.Id); });
}

StatisticsSystem::Advice* StatisticsSystem::GetAdviceByTitleId(std::string_view titleId) const {
    return FirstWith(_advices, titleId, [](const auto& advice) { return std::string_view(advice.RewardTitleId()); });
}

// The index counts only advices of this category, because && lets index-- run only after a match.
// With advices in categories A, B, A, index 1 in A finds the third. An index that is negative or
// too high gives null.
StatisticsSystem::Advice* StatisticsSystem::GetAdvice(const AdviceCategory& category, int index) const {
    for (const auto& advice : _advices)
        if (advice->Category() == category.Id() && index-- == 0)
            return advice.get();
    return nullptr;
}

StatisticsSystem::AdviceCategory* StatisticsSystem::GetAdviceCategory(std::string_view id) const {
    return FirstWith(_adviceCategories, id, [](const auto& category) { return std::string_view(category.Id()); });
}

// A reward waiting to be collected comes first and is Important. Otherwise the category of the
// target advice lights up as Normal while a skill for it can be learned. The type is set even when
// on is false, so callers must look at on first.
void StatisticsSystem::GetAdviceCategoryNotification(std::string_view categoryId, bool& on,
                                                     Logic::Notification::Type& type) const {
    using Logic::Notification::Type;
    const auto& guide = Logic::LearningGuideSystem::Instance();
    type = Type::Important;
    on = std::ranges::any_of(_advices, [&](const auto& advice) {
        // Null when the guide has no state for this advice, so it is tested before use.
        const auto* achievement = guide.GetAchievementState(advice->Id);
        return advice->Category() == categoryId && achievement && achievement->CanReward;
    });
    const Advice* target = guide.TargetAdvice();
    if (!on && target && target->Category() == categoryId && guide.HasLearnableSkillForCurrentTitle()) {
        on = true;
        type = Type::Normal;
    }
}
