/*
 * Builds a to-do entry from the quest's design row and, on a tap, signals that row's category
 * through QuestSystem.
 */
#include "progression/QuestTodo.h"

#include "gamedata/Quests.h"
#include "progression/QuestSystem.h"

QuestTodo::QuestTodo(const std::string& id, int current, int goal) {
    Key = id;
    // An id without a row leaves LocalText as the base class set it.
    if (const auto row = Yaml::QuestsYml::Get(id))
        LocalText = row->Description;
    TargetProgress = goal;
    CurrentProgress = current;
}

bool QuestTodo::OnClicked() {
    const auto row = Yaml::QuestsYml::Get(Key);
    if (row)
        Logic::QuestSystem::Instance().DetailsWanted(row->Category);
    return static_cast<bool>(row);
}
