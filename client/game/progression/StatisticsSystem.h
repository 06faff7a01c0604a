#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "core/GameSystem.h"
#include "engine/events/Signal.h"
#include "engine/math/Vectors.h"
#include "engine/types/OrderedMap.h"
#include "shared/Ability.h"
#include "sound/SoundTypes.h"
#include "uikit/Notification.h"

namespace Logic::LearningGuide {
class Advice;
class AdviceCategory;
}
namespace Messages {
struct ExpGained;
struct ReturnerInfo;
struct Rewarded;
struct Statistics;
struct Titles;
}
namespace StatisticsData {
class Title;
}
namespace Yaml {
struct AdviceCategoriesYaml;
struct AdviceYaml;
struct TitleYaml;
}

// How far the player has come, as the server told last: level, experience, abilities and titles. It also keeps what the
// learning guide advises.
class StatisticsSystem : public GameSystem<StatisticsSystem> {
public:
    static constexpr int NotInitialized = -1;  // level and experience until the server has told
    using Basic = Shared::Ability::Basic;
    using Derived = Shared::Ability::Derived;

    engine::Signal<> AbilitiesUpdated;
    engine::Signal<int, int> ExpChanged;    // from, to
    engine::Signal<int, int> LevelChanged;  // likewise
    engine::Signal<> TitleUpdated;
    engine::Signal<const Messages::Rewarded&> Rewarded;
    engine::Signal<const Messages::ExpGained&> ExpGained;
    engine::Signal<> ReturnerInfoUpdated;

    int Level() const { return _level; }
    int Exp() const { return _exp; }
    bool IsNewbie() const;
    bool IsReturner = false;  // he has come back after a long time

    int GetBasicAbility(Basic ability, int defaultValue) const { return _basicAbilities.Get(ability, defaultValue); }
    int GetDerivedAbility(Derived ability, int defaultValue) const {
        return _derivedAbilities.Get(ability, defaultValue);
    }
    float GetModifier(std::string_view modifier, float defaultValue) const {
        return _modifiers.Get(modifier, defaultValue);
    }

    // The experience at which a level begins, and the next one. 0 for what the design data does not know.
    static void GetExpRange(int level, int& min, int& max);
    void GetLevel(int& level, int& currentExp, int& currentMaxExp) const;
    static engine::Color RelativeLevelColor(int levelDiff);  // of somebody so many levels above the player
    SoundSwitch GetPlayerLevelSoundSwitch() const;

    // Titles.
    const std::vector<std::unique_ptr<StatisticsData::Title>>& Titles() const { return _titles; }
    StatisticsData::Title* GetTitle(std::string_view id) const;
    void SelectTitle(std::string_view id);  // wears it, or none when the player does not have it
    void SendFavoriteTitles();

    // The learning guide's goals.
    using Advice = Logic::LearningGuide::Advice;
    using AdviceCategory = Logic::LearningGuide::AdviceCategory;
    const std::vector<std::unique_ptr<Advice>>& Advices() const { return _advices; }
    const std::vector<std::unique_ptr<AdviceCategory>>& AdviceCategories() const { return _adviceCategories; }
    Advice* GetAdvice(std::string_view id) const;
    Advice* GetAdvice(const AdviceCategory& category, int index) const;
    Advice* GetAdviceByTitleId(std::string_view titleId) const;
    AdviceCategory* GetAdviceCategory(std::string_view id) const;
    void GetAdviceCategoryNotification(std::string_view categoryId, bool& on, Logic::Notification::Type& type) const;

    // From the design data.
    void InitTitles(std::shared_ptr<const Yaml::TitleYaml> titles);
    void InitAdvices(std::shared_ptr<const Yaml::AdviceYaml> advices);
    void InitAdviceCategories(std::shared_ptr<const Yaml::AdviceCategoriesYaml> categories);

    StatisticsSystem();
    ~StatisticsSystem() override;
    void OnCreate() override;

private:
    void RequestStatistics();
    void OnStatistics(const Messages::Statistics& message);
    void OnTitles(const Messages::Titles& message);
    void OnReturnerInfo(const Messages::ReturnerInfo& message);

    int _level = NotInitialized;
    int _exp = NotInitialized;
    engine::OrderedMap<Basic, int> _basicAbilities;
    engine::OrderedMap<Derived, int> _derivedAbilities;
    engine::OrderedMap<std::string, float> _modifiers;
    bool _isTitleInitialized = false;
    std::vector<std::unique_ptr<StatisticsData::Title>> _titles;
    std::vector<std::unique_ptr<Advice>> _advices;
    std::vector<std::unique_ptr<AdviceCategory>> _adviceCategories;
};
