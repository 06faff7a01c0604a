#pragma once

#include <functional>
#include <optional>

#include "engine/events/Signal.h"
#include "engine/math/Rect.h"
#include "engine/objects/Component.h"

namespace engine::ui {
class DragScrollView;
class Panel;
class Widget;
}

// Base of all lists that scroll. It sits beside the toolkit's DragScrollView, which follows the finger, and adds nodes:
// it lays them out one behind the other, moves to one of them, and rests at whole ones.
//
// Offsets count from the start of the contents along the list, whichever way it runs. What is asked for before the list
// can be seen is done, at once, when it appears.
class KScrollViewBase : public engine::Component {
public:
    enum class Direction { Auto, Vertical, Horizontal };
    REFLECTED_MEMBER_ENUM(Direction)
    using OnFinish = std::function<void()>;  // of the latest move alone

    engine::Signal<> DragFinishedOnFirst, DragFinishedOnLast;  // pulled beyond the start, beyond the end
    engine::Signal<> DragFinshed;

    void MoveTo(float offset, bool instant, bool restrictWithinPanel = true, OnFinish onFinish = {});
    void MoveToNode(int index, bool instant, bool restrictWithinPanel = true, OnFinish onFinish = {});  // at the start
    void MoveToEnd(int index, bool instant, bool restrictWithinPanel = true, OnFinish onFinish = {});   // at the end
    // Only as far as needed; not at all when the node can be seen.
    void MoveToVisibleArea(int index, bool instant, float beginPadding = 0, float endPadding = 0,
                           bool restrictWithinPanel = true, OnFinish onFinish = {});
    void Reposition(bool resetPosition = false, bool tween = false);  // lays everything out anew
    void ResetPosition() { Reposition(true, false); }
    virtual void UpdateLayout(bool instant);  // now, even while the list has no size: then ContentsLength() is known

    float CurrentOffset() const;
    float GoalOffset() const;  // where it is moving to
    int GetCurrentNodeIndex() { return CalcNodeIndex(CurrentOffset()); }
    int GetGoalNodeIndex() { return CalcNodeIndex(GoalOffset()); }
    virtual float GetNodeOffset(int index);
    virtual float GetNodeSize(int index);

    engine::ui::DragScrollView* ScrollView() const;
    engine::ui::Panel* Panel() const;
    Direction Dir() const;
    engine::Vec3 Vector() const;  // nodes follow each other along it
    engine::Vec2 ViewSize() const;
    float ViewLength() const;
    float ViewBreadth() const;
    float GetSize(const engine::ui::Widget& widget) const;
    int Margin() const { return _margin; }
    int Padding() const { return _padding; }
    int EndPadding() const { return _scrollEndPadding; }
    void SetPadding(int padding) { _padding = padding; }
    void SetEndPadding(int padding) { _scrollEndPadding = padding; }
    float MaxOffset() const { return _maxOffset; }
    float ContentsLength() const { return _contentsLength; }

    void OnEnable() override;
    void OnDisable() override;
    void OnFirstFrame() override;

    REFLECTED_COMPONENT(KScrollViewBase)

protected:
    // Places all nodes and answers their length, without paddings.
    virtual float OnUpdateLayout(bool instant) = 0;
    virtual engine::ui::Widget* GetNode(int index) = 0;  // null for one that does not exist
    virtual int GetNodeCount() = 0;

    virtual int CalcNodeIndex(float offset);              // of the node at an offset
    virtual int ToIntOffset(int currentIndex, int sign);  // where a drag comes to rest: the step after a flick
    virtual void OnClipMove() { UpdateViewSize(); }
    virtual void OnUpdateViewSize() {}
    virtual void PrepareOffset(float /*offset*/) {}  // it is about to move so far: lengths up to there have to be known

    engine::Vec3 GetBasePosition() const;  // where the first node begins
    virtual engine::Rect GetScrollBounds() const;
    void FixScrollBounds();
    void UpdateViewSize();
    void SetContents(float contentsLength, float maxOffset) {
        _contentsLength = contentsLength;
        _maxOffset = maxOffset;
    }

private:
    enum class MoveToType { Offset, BeginIndex, EndIndex, VisibleArea };
    struct MoveToOption {
        MoveToType Type = MoveToType::Offset;
        float Offset = 0;
        int Index = 0;
        float BeginPadding = 0;
        float EndPadding = 0;
        bool Instant = false;
        bool RestrictWithinPanel = true;
        KScrollViewBase::OnFinish OnFinish = {};
    };
    struct PositionOption {
        bool UpdateLayout = false;
        std::optional<MoveToOption> MoveTo;
    };

    int GetSign() const;
    float CalcOffset(const engine::Vec3& position) const;
    float Along(engine::Vec2 size) const;
    bool IsHidden(int index);
    void Ask(MoveToOption option);
    void UpdatePositionOption();
    void DoMoveTo(const MoveToOption& option);
    void MoveToImpl(float offset, const MoveToOption& option);
    void OnDragFinished();
    void SnapToNode();

    Direction _direction = Direction::Auto;
    bool _alwaysIntOffset = false;  // rests at whole nodes
    int _enableResetIndex = -1;     // the node that it begins with each time it is shown
    engine::Ref<engine::ui::DragScrollView> _scrollView;
    int _margin = 0;   // between nodes
    int _padding = 0;  // before the first one
    int _scrollEndPadding = 0;
    int _dragOnLastMargin = 0;
    float _resetOffset = 0;

    PositionOption _positionOption;
    engine::Vec4 _panelClip{0};
    std::optional<engine::Vec2> _viewSize;
    bool _isEnable = false;
    float _maxOffset = 0;
    float _contentsLength = 0;
};
