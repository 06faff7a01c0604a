#pragma once

#include "core/Gettext.h"
#include "gamedata/Tables.h"
#include "shared/Survival.h"

namespace Yaml {

// Something about a place that tires the player.
struct FatigueCategory {
    Gettext Name;
    Gettext Description;
    float DefaultRatio = 0;
    std::string Icon;

    // Every row of the table knows its own category.
    void SetCategory(Shared::Survival::FatigueCategory category);
    Shared::Survival::FatigueCategory GetCategory() const { return _category; }
    const std::string& GetSnakeCase() const { return _categorySnakeCase; }  // as details of status effects name it
    REFLECTED

private:
    Shared::Survival::FatigueCategory _category{};
    std::string _categorySnakeCase;
};

struct FatigueCategoryYaml : SingletonDict<Shared::Survival::FatigueCategory, FatigueCategory> {
    void OnInitalized();
    REFLECTED
};

// The length of a day in seconds, and the hours from when to when the sun rises and sets.
struct DateTimeYaml {
    int Daytime = 0;
    std::vector<int> Sunrise;
    std::vector<int> Sunset;
    REFLECTED
};
}
