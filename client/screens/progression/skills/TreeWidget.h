#pragma once

#include <string_view>
#include <vector>

#include "core/CoroutineBinder.h"
#include "progression/skills/SkillTreeLayout.h"
#include "shared/Skill.h"
#include "uikit/ListObjectPool.h"
#include "uikit/scroll/EmptyBoxScrollView.h"

class AnimationWidget;

namespace UI::Skill {

class TreeDepthNode;
class TreeDirectionSprite;
class TreeItem;

// Shows some skills as a tree that scrolls to both sides, with the levels of their category above it and a gauge that
// shows how far the player has come.
class TreeWidget : public EmptyBoxScrollView {
public:
    engine::Signal<const Logic::Skill::Node*> SkillSelected;  // null when nothing is

    void Set(const std::vector<Logic::Skill::Bundle*>& skills);
    void Hide();
    void UpdateData();

    void SelectSkill(std::string_view id, std::string_view subId, int level);
    TreeItem* FindSkill(std::string_view id, std::string_view subId, int level);
    void ScrollTo(std::string_view id, std::string_view subId, int level);
    void UpdateScrollMovement();  // up and down only when there is something to see
    void OnClick() { OnSelectSkill(nullptr); }

    float Size() override { return static_cast<float>(CellSize().x); }
    void OnLateFrame() override;

    REFLECTED_COMPONENT(TreeWidget)

protected:
    int GetNodeCount() override { return _nodeCount.x; }
    engine::Rect GetScrollBounds() const override;

private:
    Point2 CellSize() const;
    void InitPools();
    void Fill(const SkillTreeLayout& layout);
    void Arrange();
    void UpdateGauge();
    engine::Routine CoGaugeAnimation(int from);
    void OnSelectSkill(const Logic::Skill::Node* node);
    void ScrollToNode(const TreeItem& item);
    void CheckMoreScroll();

    engine::Ref<engine::SceneObject> _mainContainer;
    engine::Ref<engine::SceneObject> _noSelect;  // while there is no tree
    engine::Ref<TreeDepthNode> _depthBase;
    engine::Ref<engine::ui::Panel> _depthPanel;
    engine::Ref<engine::ui::Widget> _gaugeUpper;
    engine::Ref<TreeItem> _skillBase;
    engine::Ref<TreeDirectionSprite> _directionSprite;
    engine::Ref<AnimationWidget> _moreVScrollArrow;
    engine::Ref<AnimationWidget> _moreHScrollArrow;
    float _verticalDistance = 128;  // from one row to the next
    int _gaugeHeadSize = 12;
    int _gaugeAnimationSpeed = 900;  // units a second

    ListObjectPool<TreeDepthNode> _depthList;
    ListObjectPool<TreeItem> _skillNodes;
    std::vector<SkillTreeLayout::Line> _lines;
    engine::Vec3 _baseIconPos{0};
    Point2 _nodeCount;
    Shared::Skill::Category _category{};
    int _gaugeWidth = 0;
    CoroutineBinder _gaugeAnimation;
    float _scrollOffset = -1;
    engine::Ref<TreeItem> _scrollToNode;
    bool _isShow = false;
    bool _isInit = false;
};
}
