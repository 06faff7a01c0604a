/*
 * Lists the fields of QuestYml for reflection; QuestsYml is registered as a map.
 */
#include "gamedata/Quests.h"

#include "gamedata/RecordTypes.h"

namespace Yaml {

REFLECT(QuestYml, QuestType, Category, Icon, ChapterSubject, Subject, Description, DisplayOnHud, AutoFinish, Order,
        LastQuest)
REFLECT_MAP(QuestsYml)
}
