/*
 * Lists the fields of tags and of the display rules for performance values for the reflection.
 */
#include "gamedata/Tags.h"

#include "gamedata/RecordTypes.h"

namespace Yaml {

REFLECT(Tag, Name, Category, Icon, Group, Purpose, Type, VisibleLevel, Unsearchable, Visible, Grade, Description)
REFLECT_MAP(TagYaml)
REFLECT(PerformanceVisibleInfo, order, type, min_value, digits, negative)
REFLECT_MAP(PerformanceVisibleInfoDict)
}
