/*
 * Shows skills as a scrolling tree with level headers and a gauge above it. Set fills two object
 * pools from a layout and starts the gauge; UpdateData later refreshes the same entries and
 * restarts the gauge if its target width has changed. Selecting an entry or asking to scroll to it
 * just notes it in _scrollToNode, and OnLateFrame makes the move, then shifts the headers along
 * with the tree. Until Set has raised _isShow, and again after Hide, these updates return at once.
 */
#include "progression/skills/TreeWidget.h"

#include <cmath>

#include "engine/app/Time.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/ui/DragScrollView.h"
#include "engine/ui/Panel.h"
#include "progression/SkillSystem.h"
#include "progression/skills/TreeDirectionSprite.h"
#include "progression/skills/TreeItem.h"
#include "ui/UIUtility.h"
#include "uikit/AnimationWidget.h"

namespace UI::Skill {

using engine::Vec2;
using engine::Vec3;
using Logic::Skill::Node;

REFLECT_COMPONENT(TreeWidget, KScrollViewBase,
                  FIELDS(_mainContainer, _noSelect, _depthBase, _depthPanel, _gaugeUpper, _skillBase, _directionSprite,
                         _moreVScrollArrow, _moreHScrollArrow, _verticalDistance, _gaugeHeadSize, _gaugeAnimationSpeed),
                  CALLS(OnClick))

void TreeWidget::InitPools() {
    // The flag goes up on the first call, so the click handlers are handed to the pool once,
    // however often Set runs.
    if (std::exchange(_isInit, true))
        return;
    _depthList.SetBase(_depthBase.Get());
    _depthList.Init();
    _skillNodes.SetBase(_skillBase.Get());
    _skillNodes.Init([this](TreeItem& item) {
        // A click on the selected entry passes null and so clears the selection. The node is read
        // at the click, so a reused entry reports the one it shows now.
        item.Clicked.Add(*this, [this, &item] { OnSelectSkill(item.Selected() ? nullptr : item.Skill); });
    });
    _moreHScrollArrow->SetAlpha(0, false);
    _moreVScrollArrow->SetAlpha(0, false);
}

Point2 TreeWidget::CellSize() const {
    return {_depthBase->Widget().Width(), static_cast<int>(_verticalDistance)};
}

void TreeWidget::Set(const std::vector<Logic::Skill::Bundle*>& skills) {
    InitPools();
    // Has to come before UpdateGauge and UpdateData: the scroll update inside the one, and the
    // whole of the other, do nothing while it is false.
    _isShow = true;
    _mainContainer->SetActive(true);
    _noSelect->SetActive(false);
    Fill(SkillTreeLayout(skills));
    // The first bundle speaks for all of them, so the list must not be empty.
    _category = skills.front()->Category;
    UpdateGauge();
    // Grows from the head alone. The UpdateData below works out the same target again and
    // therefore leaves this run alone.
    _gaugeAnimation.Start(*this, CoGaugeAnimation(_gaugeHeadSize));
    UpdateData();
    OnSelectSkill(nullptr);
}

void TreeWidget::Hide() {
    _isShow = false;
    _mainContainer->SetActive(false);
    _noSelect->SetActive(true);
    OnSelectSkill(nullptr);
}

void TreeWidget::Fill(const SkillTreeLayout& layout) {
    _skillNodes.BeginLoad();
    for (const SkillTreeLayout::Item& placed : layout.Items) {
        TreeItem& item = *_skillNodes.GetNext();
        item.Set(*placed.Skill);
        item.Depth = placed.Cell.x;
        item.Row = placed.Cell.y;
    }
    _skillNodes.EndLoad();
    _depthList.BeginLoad();
    // A header is as wide as its columns together: 3 columns of 100 make 300. Arrange and the
    // gauge both add up these widths.
    for (const SkillTreeLayout::Header& header : layout.Headers)
        _depthList.GetNext()->Set(header.Level, header.Columns * CellSize().x);
    _depthList.EndLoad();
    _lines = layout.Lines;
    _nodeCount = layout.Size;
    ResetPosition();
}

// From the upper left corner of the view on, which moves with its size.
void TreeWidget::Arrange() {
    const Vec2 cell(static_cast<float>(CellSize().x), static_cast<float>(CellSize().y));
    const engine::Rect view = Panel()->LocalRect();
    const Vec2 corner = Vec2(view.X, view.Top()) - Panel()->ClipOffset();
    // The middle of the cell in column 0, row 0; rows go down, so y falls. With cells of 100 by
    // 128 and the corner at (-300, 200) this is (-250, 136), and the entry in column 2, row 1
    // stands at (-50, 8).
    _baseIconPos = {corner.x + cell.x / 2, corner.y - cell.y / 2, 0};
    for (TreeItem* item : _skillNodes)
        item->Place().SetLocalPosition(
            _baseIconPos + Vec3(static_cast<float>(item->Depth) * cell.x, -static_cast<float>(item->Row) * cell.y, 0));
    _directionSprite->Draw(_lines, Vec2(_baseIconPos) - Vec2(_directionSprite->Place().LocalPosition()), CellSize());

    const engine::Rect heads = _depthPanel->LocalRect();
    const float left = heads.X - _depthPanel->ClipOffset().x;
    _gaugeUpper->Place().SetLocalPosition({left, heads.Y, 0});
    float begin = left;
    for (TreeDepthNode* header : _depthList) {
        header->Place().SetLocalPosition({begin, heads.Center().y, 0});
        begin += static_cast<float>(header->Widget().Width());
    }
}

// The gauge ends in the column group whose level comes next, as far in it as the player is on his way.
void TreeWidget::UpdateGauge() {
    const int level = Logic::SkillSystem::Instance().GetCategoryLevel(_category);
    _gaugeWidth = 0;
    int before = 0;
    for (TreeDepthNode* header : _depthList) {
        const int width = header->Widget().Width();
        if (level < header->Lv) {
            // With headers for levels 1, 5 and 10, widths 100, 200 and 300, and level 7, the first
            // two count in full and the third gives (7 - 5) * 300 / (10 - 5) = 120: 420, and 432
            // with a head of 12. The level is below this header's and not below the one before, so
            // from level 0 on the divisor is above zero.
            _gaugeWidth += (level - before) * width / (header->Lv - before);
            break;
        }
        _gaugeWidth += width;
        before = header->Lv;
    }
    _gaugeWidth += _gaugeHeadSize;
    UpdateScrollMovement();
    // Forgets the last offset, so that OnLateFrame lines the headers up again though nobody has
    // scrolled.
    _scrollOffset = -1;
}

// Headers light up as the gauge passes them.
engine::Routine TreeWidget::CoGaugeAnimation(int from) {
    auto width = static_cast<float>(from);
    for (;;) {
        // At 900 units a second a frame of 1/60 second adds 15. The target is read in each round,
        // and a start beyond it drops to it at once.
        width = std::min(width + static_cast<float>(_gaugeAnimationSpeed) * engine::Time::Delta,
                         static_cast<float>(_gaugeWidth));
        _gaugeUpper->SetWidth(static_cast<int>(width));
        int end = 0;
        for (TreeDepthNode* header : _depthList) {
            end += header->Widget().Width();
            // Lit once the gauge has passed its whole width: with widths 100 and 200, a gauge of
            // 250 lights the first alone.
            header->BackgroundEnable(end <= static_cast<int>(width));
        }
        if (width >= static_cast<float>(_gaugeWidth))
            co_return;
        co_await engine::NextFrame();
    }
}

void TreeWidget::UpdateData() {
    if (!_isShow)
        return;
    for (TreeItem* item : _skillNodes)
        item->UpdateData();
    _directionSprite->MarkChanged();
    const int before = _gaugeWidth;
    UpdateGauge();
    // Starts from the former target, not from the width drawn at this moment.
    if (_gaugeWidth != before)
        _gaugeAnimation.Start(*this, CoGaugeAnimation(before));
}

TreeItem* TreeWidget::FindSkill(std::string_view id, std::string_view subId, int level) {
    for (TreeItem* item : _skillNodes)
        if (item->Skill && item->Skill->Id() == id && item->Skill->Sub() == subId && item->Skill->Level == level)
            return item;
    return nullptr;
}

void TreeWidget::SelectSkill(std::string_view id, std::string_view subId, int level) {
    const TreeItem* item = FindSkill(id, subId, level);
    // A skill that is not in the tree clears the selection.
    OnSelectSkill(item ? item->Skill : nullptr);
}

void TreeWidget::ScrollTo(std::string_view id, std::string_view subId, int level) {
    // An unknown skill leaves an earlier request standing.
    if (TreeItem* item = FindSkill(id, subId, level))
        _scrollToNode = item;
}

void TreeWidget::OnSelectSkill(const Node* node) {
    // Stays null if no entry shows the node, so listeners never hear of a skill that is not in the
    // tree. They are told even when the selection is the same as before.
    const Node* chosen = nullptr;
    for (TreeItem* item : _skillNodes) {
        const bool isChosen = node && item->Skill == node;
        item->SetSelected(isChosen);
        if (isChosen) {
            chosen = node;
            _scrollToNode = item;
        }
    }
    SkillSelected(chosen);
}

void TreeWidget::OnLateFrame() {
    if (!_isShow)
        return;
    // The request is emptied as it is taken, so it moves the view once and the player can scroll
    // away afterwards.
    if (_scrollToNode)
        ScrollToNode(*std::exchange(_scrollToNode, nullptr));
    const float offset = CurrentOffset();
    if (offset == _scrollOffset)
        return;
    _scrollOffset = offset;
    // The heads of the columns go along, within a window of their own.
    const float moved = offset - _depthPanel->ClipOffset().x;
    // The panel goes left by as much as its clip window goes right, so the window stays put while
    // the headers slide under it. From offset 0 to 50 both move by 50.
    _depthPanel->Place().SetLocalPosition(_depthPanel->Place().LocalPosition() - Vec3(moved, 0, 0));
    _depthPanel->SetClipOffset({offset, 0});
    CheckMoreScroll();
}

engine::Rect TreeWidget::GetScrollBounds() const {
    engine::Rect bounds = EmptyBoxScrollView::GetScrollBounds();
    const float needed = _verticalDistance * static_cast<float>(_nodeCount.y);
    // Grows downwards with the top edge kept: a height of 300 with 5 rows of 128 becomes 640, and
    // Y drops by 340.
    if (bounds.Height < needed) {
        bounds.Y -= needed - bounds.Height;
        bounds.Height = needed;
    }
    return bounds;
}

void TreeWidget::UpdateScrollMovement() {
    if (!_isShow)
        return;
    Arrange();
    FixScrollBounds();
    const bool isHigh = _verticalDistance * static_cast<float>(_nodeCount.y) > ViewBreadth();
    ScrollView()->Movement = isHigh ? engine::ui::ScrollMovement::Unrestricted : engine::ui::ScrollMovement::Horizontal;
    CheckMoreScroll();
}

void TreeWidget::CheckMoreScroll() {
    // What lies under the view. The clip offset turns negative on the way down: 640 of rows in a
    // view of 400 leave 240, and 40 at an offset of -200. That is less than half a row, so the
    // arrow goes out.
    const float below = _verticalDistance * static_cast<float>(_nodeCount.y) - ViewBreadth() + Panel()->ClipOffset().y;
    _moreHScrollArrow->SetAlpha(CurrentOffset() < MaxOffset() - Size() / 2 ? 1.0f : 0.0f);
    _moreVScrollArrow->SetAlpha(below > _verticalDistance / 2 ? 1.0f : 0.0f);
}

void TreeWidget::ScrollToNode(const TreeItem& item) {
    constexpr float Strength = 8;
    MoveToVisibleArea(item.Depth, false);
    const engine::ui::Panel& panel = *Panel();
    const engine::Vec4 view = panel.FinalClipRegion();
    const float middle = item.Place().LocalPosition().y, half = _verticalDistance / 2;
    // The view region holds its centre and size. With a half row of 64, a view 400 high around 0
    // and an entry at -250, the entry's lower edge is at -314, so tooLow is 114 and the panel
    // moves up by that much.
    const float tooHigh = middle + half - (view.y + view.w / 2), tooLow = view.y - view.w / 2 - (middle - half);
    const float shift = tooHigh > 0 ? -tooHigh : tooLow > 0 ? tooLow : 0;
    if (shift == 0 || ScrollView()->Movement == engine::ui::ScrollMovement::Horizontal)
        return;
    const Vec3 here = panel.Place().LocalPosition();
    auto* spring = panel.Object().Get<engine::ui::PanelSpring>();
    // The move across may have started a spring already. Its x target is taken over, else the new
    // spring would hold the panel at the present x.
    const float x = spring && spring->Enabled() ? spring->Target.x : here.x;
    engine::ui::PanelSpring::Begin(panel.Object(), {x, here.y + shift, here.z}, Strength);
}
}
