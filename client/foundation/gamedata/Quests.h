/*
 * Declares the quest records and the dictionary that keeps them under string keys.
 */
#pragma once

#include "core/Gettext.h"
#include "gamedata/Tables.h"
#include "shared/Quest.h"

namespace Yaml {

struct QuestYml {
    // The braces make the type zero in a fresh record instead of leaving it indeterminate.
    Shared::Quest::QuestType QuestType{};
    std::string Category;
    std::string Icon;
    Gettext ChapterSubject;
    Gettext Subject;
    Gettext Description;
    bool DisplayOnHud = false;
    bool AutoFinish = false;
    int Order = 0;
    bool LastQuest = false;  // of its chapter
    REFLECTED
};

struct QuestsYml : SingletonDict<std::string, QuestYml> {
    REFLECTED
};
}
