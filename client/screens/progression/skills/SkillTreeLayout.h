#pragma once

#include <vector>

#include "core/Point2.h"

namespace Logic::Skill {
class Bundle;
class Node;
}

namespace UI::Skill {

// Where the levels of some skills stand in their tree. Columns follow the level of the category that they need, from
// left to right; each skill has a row, and one that begins where another has ended continues its row.
struct SkillTreeLayout {
    struct Item {
        const Logic::Skill::Node* Skill;
        Point2 Cell;  // column and row
    };
    struct Line {  // from a level to one that follows it
        Point2 Begin;
        Point2 End;
        const Logic::Skill::Node* Target;
    };
    struct Header {  // over the columns that need one level of the category
        int Level;
        int Columns;
    };

    explicit SkillTreeLayout(const std::vector<Logic::Skill::Bundle*>& skills);

    std::vector<Item> Items;
    std::vector<Line> Lines;
    std::vector<Header> Headers;
    Point2 Size;  // columns and rows

private:
    struct Entry;
    void ChooseRows(std::vector<Entry>& entries);
    void Place(std::vector<Entry>& entries, std::size_t index);
    void CloseHeader(std::vector<Entry>& entries, int level);

    int _groupBegin = 0;
};
}
