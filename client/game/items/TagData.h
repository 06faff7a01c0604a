#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "engine/math/Vectors.h"
#include "engine/types/OrderedMap.h"
#include "shared/Item.h"

namespace Messages {
struct Performance;
}
namespace Yaml {
struct Tag;
}

namespace Logic::Item {

// A tag on an item or a building: what it is good for, and how well.
struct TagData {
    enum class DisplayType { Major, Minor };
    enum class VisibleType { ShowAll, HideLevel, Hide };
    static constexpr std::string_view TypeNameMajor = "major";

    // None for a tag that the design data lacks.
    static std::optional<TagData> Create(std::string_view id, int level);
    TagData() = default;
    TagData(std::string_view id, int level, const Yaml::Tag& record);
    TagData(std::string_view id, int level, std::string_view name, std::string_view icon);  // of the client's own

    std::string Id;
    int Level = 0;
    std::string Icon;
    std::string Group;
    DisplayType Display{};
    VisibleType Visible{};
    Shared::Item::TagGrade Grade = Shared::Item::TagGrade::Neutral;
    std::string LocalizedName;
    std::string Description;

    std::string GetNameWithLevel() const;

    // The id itself when the design data lacks it.
    static std::string GetTagName(std::string_view tagId);
    static std::string GetTagNameAndPurpose(std::string_view tagId);
    static std::string GetTagNameWithLevel(std::string_view id, int level);
    static std::string GetNameWithLevel(std::string_view name, float level);
    static engine::Color GetGradeColor(Shared::Item::TagGrade grade);
};

// What an item can do in one respect, as a weapon or as food: numbers and words by name.
struct PerformanceData {
    PerformanceData() = default;
    PerformanceData(const Messages::Performance& record);

    std::string id;
    std::string name;
    std::string icon;
    engine::OrderedMap<std::string, float> num_attrs;
    engine::OrderedMap<std::string, std::string> str_attrs;

    bool IsEmpty() const { return num_attrs.empty() && str_attrs.empty(); }
};
}
