#pragma once

#include "core/Gettext.h"
#include "gamedata/Tables.h"
#include "shared/Item.h"

namespace Yaml {

// A label by which items are sorted, searched and accepted as materials.
struct Tag {
    Gettext Name;
    Gettext Category;
    std::string Icon;
    std::string Group;
    Gettext Purpose;
    std::string Type;
    bool VisibleLevel = false;  // the name is shown with a level
    bool Unsearchable = false;
    bool Visible = false;
    Shared::Item::TagGrade Grade{};
    Gettext Description;
    REFLECTED
};

struct TagYaml : SingletonDict<std::string, Tag> {
    REFLECTED
};

// How a value of an item's performance is shown.
struct PerformanceVisibleInfo {
    int order = 0;  // below 1: unordered
    Shared::Item::PerformanceVisibleType type{};
    float min_value = 0;  // the smallest one shown; 0 for all
    int digits = 0;       // behind the point
    bool negative = false;
    REFLECTED
};

// By performance, then by the name of its value.
struct PerformanceVisibleInfoDict
    : SingletonDict<std::string, engine::OrderedMap<std::string, PerformanceVisibleInfo>> {
    REFLECTED
};
}
