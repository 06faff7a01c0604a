#pragma once

#include <memory>
#include <string>
#include <vector>

#include "guide/todos/ListeningToDo.h"
#include "items/TagFilter.h"

namespace Logic::Item {
class TagEvaluator;
}

// So many items of a kind, in the player's bag.
class GetItemToDo : public ListeningToDo {
public:
    GetItemToDo(const std::string& tag, std::vector<Logic::Item::SingularTagFilter> requiredTags, int count);
    GetItemToDo(std::vector<Logic::Item::SingularTagFilter> requiredTags, int count)
        : GetItemToDo({}, std::move(requiredTags), count) {}
    ~GetItemToDo() override;

    void OnAddItem() override;

private:
    void Count();

    std::unique_ptr<Logic::Item::TagEvaluator> _tag;  // null when the filters hold
    std::vector<Logic::Item::SingularTagFilter> RequiredTags;
};

// Something that fits a slot of a recipe.
class GetSlotItemToDo : public ListeningToDo {
public:
    GetSlotItemToDo(Logic::Item::OrTagFilter requiredTags, Logic::Item::OrTagFilter requiredMaterials,
                    std::string_view slotName);

    void OnAddItem() override;

private:
    void Count();

    Logic::Item::OrTagFilter RequiredTags;
    Logic::Item::OrTagFilter RequiredMaterials;
};
