/*
 * Turns bundles of skills into cells, connecting lines and column headers for a tree. Rows are
 * settled first for all skills; then one level after another is placed, lowest needed category
 * level first. When that level rises, the current group of columns is closed with a header, and
 * all skills go on from the same column. The entries must keep their order throughout, because
 * they refer to each other by index.
 */
#include "progression/skills/SkillTreeLayout.h"

#include <algorithm>
#include <tuple>

#include "progression/SkillTree.h"

namespace UI::Skill {

using Logic::Skill::Bundle;
using Logic::Skill::Node;

// One skill on its way through the columns.
struct SkillTreeLayout::Entry {
    const Logic::Skill::Skill* Skill;
    const Node* Next;  // the level to place next; null when all are
    // Valid only if a bundle lists its base skill first, as the index is taken before its skills
    // are added.
    std::size_t Base;  // the entry of its bundle's base skill
    int Row = 0;
    int Column = 0;        // of the next level
    Point2 First{-1, -1};  // cells of its first and its latest level
    Point2 Latest;
    bool IsBegun() const { return First.x >= 0; }

    bool IsBase() const { return Skill == Skill->Parent.Base.get(); }
    int LastLevel() const { return Skill->Get(Skill->MaxLevel())->CategoryLevel(); }
};

SkillTreeLayout::SkillTreeLayout(const std::vector<Bundle*>& skills) {
    std::vector<Entry> entries;
    for (const Bundle* bundle : skills) {
        if (!bundle->Base)
            continue;
        const std::size_t base = entries.size();
        for (const Logic::Skill::Skill* skill : bundle->Skills())
            entries.push_back({skill, skill->Get(1), base});
    }
    if (entries.empty())
        return;
    ChooseRows(entries);

    int level = -1;
    for (;;) {
        // A sub-skill waits for the base of its bundle.
        const Entry* chosen = nullptr;
        // The lower category level wins, then the column further left; on a tie the earlier entry
        // stays, because the comparison is strict.
        const auto order = [](const Entry& entry) { return std::tuple(entry.Next->CategoryLevel(), entry.Column); };
        for (const Entry& entry : entries)
            if (entry.Next && (entry.IsBase() || entries[entry.Base].IsBegun()) &&
                (!chosen || order(entry) < order(*chosen)))
                chosen = &entry;
        if (!chosen)
            break;
        const int needed = chosen->Next->CategoryLevel();
        if (level >= 0 && level < needed)
            CloseHeader(entries, level);
        // A sub-skill held back by its base can need less than the level reached. If the base
        // needs 5 and the sub-skill 3, both stand under header 5, and the level must not fall
        // back.
        level = std::max(level, needed);
        Place(entries, static_cast<std::size_t>(chosen - entries.data()));
    }
    // The last group has no higher level after it to close it.
    CloseHeader(entries, level);
}

void SkillTreeLayout::ChooseRows(std::vector<Entry>& entries) {
    const auto count = entries.size();
    std::vector<bool> isUsed(count);
    std::vector<int> lastLevels(count);  // of the category, by row
    lastLevels[0] = entries[0].LastLevel();
    for (std::size_t i = 1; i < count; ++i) {
        Entry& entry = entries[i];
        const Entry& before = entries[i - 1];
        const int needed = entry.Next->CategoryLevel();
        // Starts below the previous skill and passes over taken rows. It never exceeds i, so it
        // stays inside both vectors.
        auto row = static_cast<std::size_t>(before.Row) + 1;
        while (row < i && isUsed[row])
            ++row;
        if (entry.IsBase()) {
            // A base skill may reuse a row above if that row ended at a strictly lower level: one
            // that ended at 10 takes a skill needing 12, but not one needing 10.
            const auto free = std::ranges::find_if(lastLevels.begin(), lastLevels.begin() + static_cast<long>(row),
                                                   [needed](int last) { return last < needed; });
            row = static_cast<std::size_t>(free - lastLevels.begin());
        } else if (before.IsBase() && before.Skill->MaxLevel() == 1 &&
                   lastLevels[static_cast<std::size_t>(before.Row)] <= needed) {
            // A single-level base leaves its row free, so its first sub-skill continues there. An
            // equal level is enough here, since the sub-skill starts at least one column further
            // right.
            row = static_cast<std::size_t>(before.Row);
        }
        entry.Row = static_cast<int>(row);
        isUsed[row] = true;
        // A shared row keeps the highest level of all skills in it.
        lastLevels[row] = std::max(lastLevels[row], entry.LastLevel());
    }
}

void SkillTreeLayout::Place(std::vector<Entry>& entries, std::size_t index) {
    Entry& entry = entries[index];
    const Point2 cell{entry.Column, entry.Row};
    Items.push_back({entry.Next, cell});
    Size.y = std::max(Size.y, entry.Row + 1);
    const bool isFirst = entry.Next->Level == 1;
    if (isFirst && entry.IsBase()) {
        // Sub-skills follow their base directly in the list, so the loop can stop at the first
        // entry of another bundle. They start one column after the base.
        for (std::size_t i = index + 1; i < entries.size() && entries[i].Base == index; ++i)
            entries[i].Column = entry.Column + 1;
    } else {
        // The first level of a sub-skill hangs on the first level of its base; later levels hang
        // on the one before.
        Lines.push_back({isFirst ? entries[entry.Base].First : entry.Latest, cell, entry.Next});
    }
    if (isFirst)
        entry.First = cell;
    entry.Latest = cell;
    ++entry.Column;
    entry.Next = entry.Skill->Get(entry.Next->Level + 1);
}

void SkillTreeLayout::CloseHeader(std::vector<Entry>& entries, int level) {
    // Columns point to the next free cell, so the largest is one past the last filled column. A
    // group from 4 to 7 gets a header of 3 columns.
    const int end = std::ranges::max_element(entries, {}, &Entry::Column)->Column;
    if (end > _groupBegin)
        Headers.push_back({level, end - _groupBegin});
    Size.x = end;
    _groupBegin = end;
    // Even skills that placed nothing in this group move up, so the next level starts in a fresh
    // column for all.
    for (Entry& entry : entries)
        entry.Column = end;
}
}
