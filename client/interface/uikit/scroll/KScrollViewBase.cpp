/*
 * Scrolls a list along one axis and carries out moves to an offset or to a node. A request goes
 * through Ask into _positionOption and waits there until the list is enabled and its view size is
 * known; UpdatePositionOption then lays out first and moves after, since the target depends on the
 * lengths. Offsets count from the start of the contents towards their end, whichever way the list
 * runs, and Vector() turns them into positions of the panel. Subclasses supply the nodes, their
 * layout and, where needed, their own offset maths.
 */
#include "uikit/scroll/KScrollViewBase.h"

#include <algorithm>
#include <cmath>
#include <stdexcept>

#include "engine/objects/ReflectComponent.h"
#include "engine/ui/DragScrollView.h"
#include "engine/ui/Panel.h"
#include "ui/UIUtility.h"

using engine::Rect;
using engine::Vec2;
using engine::Vec3;
using engine::ui::DragScrollView;
using engine::ui::PanelSpring;
using engine::ui::Widget;

REFLECT_MEMBER_ENUM(KScrollViewBase, Direction, Auto, Vertical, Horizontal)
REFLECT_COMPONENT(KScrollViewBase, engine::Component,
                  FIELDS(_direction, _alwaysIntOffset, _enableResetIndex, _scrollView, _margin, _padding,
                         _scrollEndPadding, _dragOnLastMargin, _resetOffset),
                  CALLS(ResetPosition))

namespace {
constexpr float SpringStrength = 8;
constexpr float LeastFlick = 0.01f;  // of momentum that counts
}

DragScrollView* KScrollViewBase::ScrollView() const {
    return _scrollView ? _scrollView.Get() : Object().Get<DragScrollView>();
}

engine::ui::Panel* KScrollViewBase::Panel() const {
    const DragScrollView* view = ScrollView();
    return view ? view->Panel() : nullptr;
}

// Auto follows the drag view. With none, or with one that moves freely, this throws, and so does
// Vector() with what is measured along it.
KScrollViewBase::Direction KScrollViewBase::Dir() const {
    if (_direction != Direction::Auto)
        return _direction;
    const DragScrollView* view = ScrollView();
    if (!view || view->Movement == engine::ui::ScrollMovement::Unrestricted)
        throw std::invalid_argument("Invalid Direction");
    return view->Movement == engine::ui::ScrollMovement::Horizontal ? Direction::Horizontal : Direction::Vertical;
}

// Contents that rest at the right or the bottom run the other way.
int KScrollViewBase::GetSign() const {
    const Vec2 rest = ScrollView() ? engine::ui::FractionsOf(ScrollView()->ContentsPivot) : Vec2(0.5f);
    if (Dir() == Direction::Horizontal)
        return rest.x == 1 ? -1 : 1;
    return rest.y == 0 ? 1 : -1;
}

Vec3 KScrollViewBase::Vector() const {
    const auto sign = static_cast<float>(GetSign());
    return Dir() == Direction::Horizontal ? Vec3(sign, 0, 0) : Vec3(0, sign, 0);
}

// The panel moves against the list: with Vector() (0, -1, 0), a panel at y = 120 is at offset 120.
float KScrollViewBase::CalcOffset(const Vec3& position) const {
    return -glm::dot(position, Vector());
}

float KScrollViewBase::CurrentOffset() const {
    return ScrollView() ? CalcOffset(ScrollView()->Place().LocalPosition()) : 0;
}

// While the panel glides, this is the offset where it will come to rest.
float KScrollViewBase::GoalOffset() const {
    const auto* spring = ScrollView() ? ScrollView()->Object().Get<PanelSpring>() : nullptr;
    return spring && spring->Enabled() ? CalcOffset(spring->Target) : CurrentOffset();
}

float KScrollViewBase::Along(Vec2 size) const {
    return UIUtility::GetSize(size, Vec2(Vector()));
}
// Screens fill their lists before the first frame, too.
Vec2 KScrollViewBase::ViewSize() const {
    return _viewSize ? *_viewSize : Panel() ? UIUtility::PanelInnerSize(*Panel()) : Vec2(0);
}
float KScrollViewBase::ViewLength() const {
    return Along(ViewSize());
}
float KScrollViewBase::ViewBreadth() const {
    return UIUtility::GetBreadth(ViewSize(), Vec2(Vector()));
}
float KScrollViewBase::GetSize(const Widget& widget) const {
    return Along(widget.LocalSize());
}

void KScrollViewBase::OnEnable() {
    if (_enableResetIndex >= 0) {
        _positionOption.UpdateLayout = true;
        // After OnDisable _isEnable is still false here, so this request only waits; the
        // UpdatePositionOption below carries it out.
        MoveToNode(_enableResetIndex, true);
    }
    _isEnable = true;
    UpdatePositionOption();
}

void KScrollViewBase::OnDisable() {
    _isEnable = false;
}

void KScrollViewBase::OnFirstFrame() {
    if (!Panel())
        return;
    ScrollView()->DragFinished.Add(*this, &KScrollViewBase::OnDragFinished);
    Panel()->ClipMoved.Add(*this, [this](engine::ui::Panel*) { OnClipMove(); });
    UpdateViewSize();
}

void KScrollViewBase::MoveTo(float offset, bool instant, bool restrictWithinPanel, OnFinish onFinish) {
    Ask({.Type = MoveToType::Offset,
         .Offset = offset,
         .Instant = instant,
         .RestrictWithinPanel = restrictWithinPanel,
         .OnFinish = std::move(onFinish)});
}

void KScrollViewBase::MoveToNode(int index, bool instant, bool restrictWithinPanel, OnFinish onFinish) {
    Ask({.Type = MoveToType::BeginIndex,
         .Index = index,
         .Instant = instant,
         .RestrictWithinPanel = restrictWithinPanel,
         .OnFinish = std::move(onFinish)});
}

void KScrollViewBase::MoveToEnd(int index, bool instant, bool restrictWithinPanel, OnFinish onFinish) {
    Ask({.Type = MoveToType::EndIndex,
         .Index = index,
         .Instant = instant,
         .RestrictWithinPanel = restrictWithinPanel,
         .OnFinish = std::move(onFinish)});
}

void KScrollViewBase::MoveToVisibleArea(int index, bool instant, float beginPadding, float endPadding,
                                        bool restrictWithinPanel, OnFinish onFinish) {
    Ask({.Type = MoveToType::VisibleArea,
         .Index = index,
         .BeginPadding = beginPadding,
         .EndPadding = endPadding,
         .Instant = instant,
         .RestrictWithinPanel = restrictWithinPanel,
         .OnFinish = std::move(onFinish)});
}

void KScrollViewBase::Reposition(bool resetPosition, bool tween) {
    _positionOption.UpdateLayout = true;
    Ask({.Offset = resetPosition ? _resetOffset : CurrentOffset(), .Instant = !tween});
}

// One move waits at a time: a new one replaces it, and the callback of the replaced one is not
// called. A layout that was asked for stays asked for.
void KScrollViewBase::Ask(MoveToOption option) {
    _positionOption.MoveTo = std::move(option);
    UpdatePositionOption();
}

// What is asked for waits until the list is shown and knows its size; then it does not glide there.
void KScrollViewBase::UpdatePositionOption() {
    if (!_isEnable || !_viewSize) {
        if (_positionOption.MoveTo)
            _positionOption.MoveTo->Instant = true;
        return;
    }
    // Taken out before it is carried out, so that a request made meanwhile by the layout or by
    // OnFinish is not wiped.
    const PositionOption option = std::exchange(_positionOption, {});
    if (option.UpdateLayout)
        UpdateLayout(true);
    if (option.MoveTo)
        DoMoveTo(*option.MoveTo);
}

void KScrollViewBase::UpdateLayout(bool instant) {
    const float length = OnUpdateLayout(instant) + static_cast<float>(_padding + _scrollEndPadding);
    // Contents of 950 in a view of 600 can be scrolled by 350, shorter ones than the view not at
    // all.
    SetContents(length, std::max(0.0f, length - ViewLength()));
    FixScrollBounds();
}

// Where the first node begins. The clip offset is taken off, so that the point does not wander as
// the list scrolls. A list running down, centred at 0, with a view of 600 and a padding of 20,
// begins at y = 280, 20 below the top edge.
Vec3 KScrollViewBase::GetBasePosition() const {
    const Rect view = Panel() ? Panel()->LocalRect() : Rect{};
    const Vec2 middle = view.Center() - (Panel() ? Panel()->ClipOffset() : Vec2(0));
    return Vec3(middle, 0) - Vector() * (ViewLength() / 2 - static_cast<float>(_padding));
}

Rect KScrollViewBase::GetScrollBounds() const {
    if (!Panel())
        return {};
    Vec2 size = ViewSize(), middle = Panel()->LocalRect().Center() - Panel()->ClipOffset();
    const Vec2 along(Vector());
    const int axis = along.x != 0 ? 0 : 1;
    const float total = std::floor(_maxOffset + ViewLength());
    // Longer contents stretch the bounds only towards the end of the list. With 950 against a view
    // of 600, running down and centred at 0, they go from 300 to -650; the edge at the start
    // stays.
    if (total > size[axis]) {
        middle[axis] += along[axis] * (total - size[axis]) / 2;
        size[axis] = total;
    }
    return {middle.x - size.x / 2, middle.y - size.y / 2, size.x, size.y};
}

void KScrollViewBase::FixScrollBounds() {
    if (ScrollView())
        ScrollView()->SetBounds(GetScrollBounds());
}

// An index without a widget counts as hidden, so a subclass whose GetNode returns null must bring
// its own GetNodeSize and GetNodeOffset.
bool KScrollViewBase::IsHidden(int index) {
    const Widget* node = GetNode(index);
    return !node || !UIUtility::IsVisibleWidget(*node);
}

float KScrollViewBase::GetNodeSize(int index) {
    if (index < 0 || index >= GetNodeCount() || IsHidden(index))
        return 0;
    return GetSize(*GetNode(index));
}

// Hidden nodes take neither length nor margin: with 50, a hidden one and 80 at margin 10, index 2
// begins at 60. The node count as index gives the end, with one margin after the last visible
// node.
float KScrollViewBase::GetNodeOffset(int index) {
    float offset = 0;
    for (int i = 0; i < std::min(index, GetNodeCount()); ++i)
        if (!IsHidden(i))
            offset += GetNodeSize(i) + static_cast<float>(_margin);
    return offset;
}

// Finds the last visible node that starts at or before the offset, so the margin after a node
// belongs to it: with starts at 0 and 60, offset 59 gives the first. An offset below 0 gives 0, an
// empty list -1.
int KScrollViewBase::CalcNodeIndex(float offset) {
    if (GetNodeCount() == 0)
        return -1;
    int before = 0;
    float start = 0;
    for (int i = 0; i < GetNodeCount(); ++i) {
        if (IsHidden(i))
            continue;
        if (start > offset)
            break;
        before = i;
        start += GetNodeSize(i) + static_cast<float>(_margin);
    }
    return before;
}

// CalcNodeIndex has rounded down, so a step back already ends at currentIndex; only a step forward
// changes it.
int KScrollViewBase::ToIntOffset(int currentIndex, int sign) {
    return std::max(currentIndex, currentIndex + sign);
}

void KScrollViewBase::DoMoveTo(const MoveToOption& option) {
    // The count itself is allowed as an index: it stands for the end of the list.
    const int index = std::clamp(option.Index, 0, std::max(0, GetNodeCount()));
    switch (option.Type) {
        case MoveToType::Offset:
            return MoveToImpl(option.Offset, option);
        case MoveToType::BeginIndex:
            return MoveToImpl(GetNodeOffset(index), option);
        case MoveToType::EndIndex:
            // Brings the node's end to the view's end: a node at 400 that is 80 long, in a view of
            // 300, gives 180.
            return MoveToImpl(GetNodeOffset(index) - ViewLength() + GetNodeSize(index), option);
        case MoveToType::VisibleArea:
            break;
    }
    if (option.Index < 0 || option.Index >= GetNodeCount())
        return;
    // If the node sticks out on both sides, its beginning wins. A node already in view causes no
    // move, and OnFinish is not called.
    const float begin = GetNodeOffset(index), end = begin + GetNodeSize(index);
    const float endPadding = option.EndPadding + static_cast<float>(_scrollEndPadding);
    if (begin < CurrentOffset() + option.BeginPadding)
        MoveToImpl(begin - option.BeginPadding, option);
    else if (end > CurrentOffset() + ViewLength() - endPadding)
        MoveToImpl(end - ViewLength() + endPadding, option);
}

void KScrollViewBase::MoveToImpl(float offset, const MoveToOption& option) {
    engine::ui::Panel* panel = Panel();
    if (!panel)
        return;
    // Must come before the clamp: a list that measures its items as it goes can change _maxOffset
    // here.
    PrepareOffset(offset + ViewLength());
    if (option.RestrictWithinPanel)
        offset = std::max(0.0f, std::min(offset, _maxOffset));
    const Vec3 along = Vector(), across = Vec3(1) - glm::abs(along);
    const Vec3 target = panel->Place().LocalPosition() * across - along * offset;
    ScrollView()->Momentum = Vec3(0);  // the swing of a flick would carry it past the goal
    if (!option.Instant) {
        PanelSpring::Begin(panel->Object(), target, SpringStrength).Arrived.Add(*this, [finish = option.OnFinish] {
            if (finish)
                finish();
        });
        return;
    }
    // A glide still under way would pull the panel off the target again.
    ScrollView()->StopSpring();
    panel->Place().SetLocalPosition(target);
    // The clip goes the other way by the same amount, so the window keeps its place on the screen
    // while the contents move.
    panel->SetClipOffset(panel->ClipOffset() * Vec2(across) + Vec2(along) * offset);
    ScrollView()->UpdateScrollBars();
    if (option.OnFinish)
        option.OnFinish();
}

void KScrollViewBase::UpdateViewSize() {
    engine::ui::Panel* panel = Panel();
    const Vec2 size = panel ? UIUtility::PanelInnerSize(*panel) : Vec2(0);
    if (!panel || size.x <= 0 || size.y <= 0 || (_viewSize && _panelClip == panel->BaseClipRegion()))
        return;
    _panelClip = panel->BaseClipRegion();
    // The first size, or one with both sides changed, sends the list to its reset offset unless a
    // move is waiting. If only one side changed, the contents are laid out anew without that.
    const bool isNew = !_viewSize || (_viewSize->x != size.x && _viewSize->y != size.y);
    _viewSize = size;
    _positionOption.UpdateLayout = true;
    if (isNew) {
        panel->Place().SetLocalPosition(Vec3(0));
        panel->SetClipOffset(Vec2(0));
        panel->UpdateAnchors();
        if (!_positionOption.MoveTo)
            _positionOption.MoveTo = MoveToOption{.Offset = _resetOffset, .Instant = true};
    }
    OnUpdateViewSize();
    UpdatePositionOption();
}

void KScrollViewBase::OnDragFinished() {
    // With a limit of 350, an end padding of 30 and a _dragOnLastMargin of 50, a drag counts as
    // one past the end beyond 330.
    const float offset = CurrentOffset();
    if (offset < 0)
        DragFinishedOnFirst();
    else if (offset > _maxOffset + static_cast<float>(_scrollEndPadding - _dragOnLastMargin))
        DragFinishedOnLast();
    if (_alwaysIntOffset)
        SnapToNode();
    DragFinshed();
}

void KScrollViewBase::SnapToNode() {
    const float flick = -glm::dot(ScrollView()->Momentum, Vector());  // towards the end above 0
    const int step = std::abs(flick) <= LeastFlick ? 0 : flick > 0 ? 1 : -1;
    // Both no flick and a flick back go to the start of the node or row at the current offset, a
    // flick forward to the next.
    MoveToNode(ToIntOffset(CalcNodeIndex(CurrentOffset()), step), false);
}
