/*
 * Lists the fields of fatigue categories and day times, and hands each category row its own key
 * when the table is initialized.
 */
#include "gamedata/Survival.h"

#include "core/StringExtensions.h"
#include "gamedata/RecordTypes.h"

namespace Yaml {

REFLECT(FatigueCategory, Name, Description, DefaultRatio, Icon, (_category, Transient), (_categorySnakeCase, Transient))
REFLECT_MAP(FatigueCategoryYaml)
REFLECT(DateTimeYaml, Daytime, Sunrise, Sunset)

void FatigueCategory::SetCategory(Shared::Survival::FatigueCategory category) {
    _category = category;
    // Kept as a member, because GetSnakeCase returns a reference to it.
    _categorySnakeCase =
        Utils::Extensions::ToSnakeCase(NameOf(ReflectionOf(category), static_cast<std::int64_t>(category)));
}

void FatigueCategoryYaml::OnInitalized() {
    for (auto& [category, row] : *this)
        row.SetCategory(category);
}
}
