/*
 * Lists the fields of Prototype for reflection, under the same capitalised names as its members.
 */
#include "gamedata/Prototypes.h"

#include "gamedata/RecordTypes.h"

namespace Yaml {

REFLECT(Prototype, MinLevel, MaxLevel, Description, Name, Icon, Category, SubCategories, TradeLocked, DumpLocked,
        Dyeables, ColorR, ColorG, ColorB, HidingColor, ImmuneToTime)
REFLECT_MAP(PrototypeYaml)
}
