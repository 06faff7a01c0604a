/*
 * Keeps the player's level with a signal for its changes, and shares ownership of the read-only
 * title and advice tables that the Init methods hand over.
 */
#pragma once

#include "core/GameSystem.h"
#include "engine/events/Signal.h"
#include "sound/SoundTypes.h"

namespace Yaml {
struct AdviceCategoriesYaml;
struct AdviceYaml;
struct TitleYaml;
}

// The player's level, abilities and titles, and what the learning guide advises.
class StatisticsSystem : public GameSystem<StatisticsSystem> {
public:
    static constexpr int NotInitialized = -1;

    int Level = NotInitialized;             // until the server told
    // Level is a plain field, so assigning it raises nothing: whoever writes it has to raise this
    // too, with the old value first.
    engine::Signal<int, int> LevelChanged;  // from, to
    SoundSwitch GetPlayerLevelSoundSwitch() const;

    void InitTitles(std::shared_ptr<const Yaml::TitleYaml> titles) { _titles = std::move(titles); }
    void InitAdvices(std::shared_ptr<const Yaml::AdviceYaml> advices) { _advices = std::move(advices); }
    void InitAdviceCategories(std::shared_ptr<const Yaml::AdviceCategoriesYaml> categories) {
        _adviceCategories = std::move(categories);
    }

private:
    // Null until the matching Init method has run.
    std::shared_ptr<const Yaml::TitleYaml> _titles;
    std::shared_ptr<const Yaml::AdviceYaml> _advices;
    std::shared_ptr<const Yaml::AdviceCategoriesYaml> _adviceCategories;
};
