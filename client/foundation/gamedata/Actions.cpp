/*
 * Lists for reflection the fields of both action records, along with their tables.
 */
#include "gamedata/Actions.h"

#include "gamedata/RecordTypes.h"

namespace Yaml {

REFLECT(ActionPolicy, name, icon)
REFLECT_MAP(ActionPolicyList)
REFLECT(ActionSet, Name, Description, Icon, Conditions, EfxType, ActionGroup)
REFLECT_MAP(ActionSetYaml)
}
