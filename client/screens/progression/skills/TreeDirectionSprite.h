#pragma once

#include <string>
#include <vector>

#include "progression/skills/SkillTreeLayout.h"
#include "uikit/CustomFillSprite.h"

namespace UI::Skill {

// All lines and arrows of a skill tree, in one picture. Those that lead to something learned stand out.
class TreeDirectionSprite : public CustomFillSprite {
public:
    // Lines begin and end beside cells; `base` is the middle of the first one.
    void Draw(std::vector<SkillTreeLayout::Line> lines, Vec2 base, Point2 cellSize);

    void OnFill(engine::ui::Verts& verts, engine::ui::Uvs& uvs, engine::ui::Colors& colors) override;

    REFLECTED_COMPONENT(TreeDirectionSprite)

private:
    using Children = std::vector<const SkillTreeLayout::Line*>;

    Vec2 GetPosition(float column, float row) const;
    void FillConnector(const Children& children);

    std::string _arrowSprite = "arrow";
    std::string _lineSprite = "plain";
    float _beginMargin = 0.36f;   // in columns, from the middle of the cell
    float _endMargin = 0.62f;     // of the arrow, from the middle of the column before the target
    float _splitPosition = 0.5f;  // where lines turn
    float _lineSize = 3;
    Vec2 _arrowSize{10, 16};
    engine::Color _emphasisColor{1, 0.85f, 0.36f, 1};
    engine::Color _normalColor{0.34f, 0.31f, 0.24f, 1};

    std::vector<SkillTreeLayout::Line> _lines;
    Vec2 _base{0};
    Point2 _cellSize;
    struct Target {
        engine::ui::Verts& Verts;
        engine::ui::Uvs& Uvs;
        engine::ui::Colors& Colors;
    };
    const Target* _target = nullptr;  // while it fills
    void Quad(const std::string& sprite, Vec2 position, Vec2 pivot, Vec2 size, const engine::Color& color);
};
}
