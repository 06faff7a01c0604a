/*
 * Places a popup beside its target, fades it in and ends it again. The Show overloads turn their
 * arguments into a point for DoShow, which fills the popup, places it, calls OnShow and switches
 * it on in SetVisible. From then on OnFrame drives the fade and the time limit, while OnTouch
 * waits for touches elsewhere. Hide and OnDisable both lead to EndShowing, which runs the
 * callbacks. ModalList, shared by all popups, keeps the modal ones in the order of showing, and
 * Close works from its end.
 */
#include "ui/TooltipBase.h"

#include <algorithm>
#include <utility>

#include "engine/app/Time.h"
#include "engine/log/Guarded.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/objects/World.h"
#include "engine/ui/HitBox.h"
#include "engine/ui/Panel.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/TouchRouter.h"
#include "engine/ui/UiRoot.h"
#include "ui/UIManager.h"
#include "ui/UIUtility.h"

using engine::Rect;
using engine::Ref;
using engine::SceneObject;
using engine::Vec2;
using engine::Vec3;
using engine::ui::TouchRouter;

REFLECT_MEMBER_ENUM(TooltipBase, TooltipDirection, Horizontal, Vertical)
REFLECT_COMPONENT(TooltipBase, engine::Component,
                  FIELDS(SoundType, _alwaysShowFade, _fadeinDelayTime, _fadeinTime, _arrow, _defaultArrowOffset,
                         _arrowMargin, _defaultDiraction, _useAutoPosition, _hideWhenRetouch,
                         (HideWhenTouch, "_defaultHideWhenTouch"), _isModal, _staysWhenTurned,
                         (HideWhenTouchModalBg, "_hideWhenTouchModalBg"), _modalBg),
                  CALLS(Hide))

std::vector<Ref<TooltipBase>> TooltipBase::ModalList;

namespace {
using Direction = TooltipBase::TooltipDirection;

constexpr float SafeAreaMargin = 10;
// Close reports true even if an override of Hide keeps the popup open, so CloseAll needs a limit.
constexpr int MostClosed = 100;

// Towards the middle of the screen.
int CalcSign(const Vec3& position, Direction direction) {
    // The root's origin is the middle of the screen, so a target at x = 300 gives -1, to the left,
    // and one at -300 or exactly 0 gives 1.
    return (direction == Direction::Horizontal ? position.x : position.y) > 0 ? -1 : 1;
}

Rect Grown(const Rect& rect, float by) {
    return {rect.X - by, rect.Y - by, rect.Width + 2 * by, rect.Height + 2 * by};
}

// The start wins where the range ends below it.
float Within(float value, float start, float end) {
    return std::max(start, std::min(value, end));
}
}

engine::ui::Widget& TooltipBase::Widget() {
    if (!_widget)
        _widget = &Object().GetOrAdd<engine::ui::Widget>();
    return *_widget;
}

void TooltipBase::OnCreate() {
    ResetArgument();
    if (_isModal)
        MakeModalBox();
    UIManager::ScreenResized.Add(*this, &TooltipBase::OnScreenResize);
    OnAwake();
}

void TooltipBase::MakeModalBox() {
    SceneObject& box = Object().Owner().Create("ModalBox", &Object());
    box.SetLayer(Object().Layer());
    _modalBox = &box;
    engine::ui::Widget* background;
    if (_modalBg.sprite.empty()) {
        background = &box.AddComponent<engine::ui::Widget>();
    } else {
        auto& sprite = box.AddComponent<engine::ui::Sprite>();
        _modalBg.Set(&sprite);
        background = &sprite;
    }
    background->SetDepth(Widget().Depth() - 1);
    background->Anchoring = engine::ui::AnchorMode::EveryFrame;
    if (const auto* root = engine::ui::UiRoot::Of(Object()))
        background->SetAnchor(&root->Object());
    box.AddComponent<engine::ui::HitBox>();
}

void TooltipBase::RaisePanels() {
    const auto* below = Object().GetInParent<engine::ui::Panel>();
    for (auto* panel : Object().GetAllInChildren<engine::ui::Panel>(true))
        panel->Depth += below ? below->Depth : 0;
}

void TooltipBase::WakeParts() {
    // SetActive runs OnEnable at once, which would switch the object off again because it is not
    // visible yet; the flag holds only for this call.
    _isWaking = true;
    Object().SetActive(true);
    _isWaking = false;
}

void TooltipBase::OnEnable() {
    if (!_isVisible && !_isWaking)
        return Object().SetActive(false);  // as the layout brought it
    TouchRouter::Pressed.Add(*this, &TooltipBase::OnTouch);
}

// Also when it goes together with its screen: that ends the showing as well.
void TooltipBase::OnDisable() {
    TouchRouter::Pressed.Remove(*this);
    _endTime = 0;
    ResetArgument();
    Widget().SetAlpha(1);
    SetState(VisibleState::Hide);
    if (_isVisible)
        EndShowing();
}

void TooltipBase::Hide() {
    if (_isVisible)
        EndShowing();
}

void TooltipBase::EndShowing() {
    // Cleared first, because switching the object off leads to OnDisable, which would otherwise
    // end the showing a second time and run OnHide twice.
    _isVisible = false;
    Object().SetActive(false);
    _hideFrame = engine::Time::Frame;
    OnHide();
    RunFinished();
}

void TooltipBase::RunFinished() {
    // The list is emptied before the calls, so a callback that shows the popup again and adds its
    // own callback leaves that one for the next showing.
    engine::CallAll(std::exchange(_onFinished, {}));
}

void TooltipBase::OnShow() {
    if (_isModal) {
        std::erase_if(ModalList, [this](const auto& popup) { return !popup || popup == this; });
        ModalList.emplace_back(this);
        if (const SceneObject* parent = Object().Parent())  // over its neighbours, also for touches
            Object().SetSiblingIndex(static_cast<int>(parent->Children().size()) - 1);
    }
    if (!MuteOpenCloseSound)
        UISound::PlayOpenGroup(SoundType);
}

void TooltipBase::OnHide() {
    std::erase(ModalList, Ref<TooltipBase>(this));
    if (!MuteOpenCloseSound)
        UISound::PlayCloseGroup(SoundType);
}

// Hides one popup for each call. Entries that are gone or no longer visible are dropped on the way
// down, so false means that the list is empty.
bool TooltipBase::Close() {
    while (!ModalList.empty()) {
        const Ref<TooltipBase> top = ModalList.back();
        if (top && top->_isVisible) {
            top->Hide();
            return true;
        }
        ModalList.pop_back();
    }
    return false;
}

void TooltipBase::CloseAll() {
    for (int closed = 0; closed < MostClosed && Close(); ++closed) {
    }
}

void TooltipBase::ResetArgument() {
    Direction = _defaultDiraction;
    AutoPosition = _useAutoPosition;
    HideIgnoreParent = nullptr;
    SetDragLock(false);
    Sign = 0;
    _parentObject = nullptr;
}

void TooltipBase::Show(float duration) {
    if (!AutoPosition)
        return DoShow(Vec3(0), duration);
    if (SceneObject* touched = TouchRouter::SelectedObject())
        if (auto* widget = touched->Get<engine::ui::Widget>())
            return Show(*widget, Vec2(0), duration);
    const SceneObject* parent = Object().Parent();
    DoShow(parent ? Vec3(TouchRouter::ScreenToLocal(TouchRouter::LastPosition, parent->Place()), 0) : Vec3(0),
           duration);
}

void TooltipBase::Show(engine::ui::Widget& parent, Vec2 offset, float duration) {
    SceneObject* touched = TouchRouter::SelectedObject();
    if (_hideWhenRetouch && _parentObject && touched == _parentObject)
        return Hide();
    _parentObject = touched;

    const Rect area = parent.LocalRect();
    if (Sign == 0)
        Sign = CalcSign(UIUtility::ToRootPosition(parent.Object(), Vec3(area.Center(), 0)), Direction);
    // Starts from the middle of the widget and moves to the edge on the opening side: with Sign
    // -1, a button from x = 200 to 300 gives its left edge at 200.
    Vec2 side(0.5f, 0.5f);
    const int axis = Direction == TooltipDirection::Horizontal ? 0 : 1;
    side[axis] = Sign < 0 ? 0.0f : 1.0f;
    // The offset is a distance away from the widget: 8 stays 8 when opening to the right and
    // becomes -8 to the left.
    if (Sign < 0)
        offset[axis] = -offset[axis];
    DoShow(UIUtility::ToRootPosition(parent.Object(), Vec3(area.At(side), 0)) + Vec3(offset, 0), duration);
}

void TooltipBase::Show(SceneObject* object, Vec2 offset, float duration) {
    if (!object)
        return;
    if (auto* widget = object->Get<engine::ui::Widget>())
        Show(*widget, offset, duration);
    else
        DoShow(UIUtility::ToRootPosition(*object, Vec3(offset, 0)), duration);
}

void TooltipBase::Show(Vec2 offset, float duration) {
    DoShow(Vec3(offset, 0), duration);
}

void TooltipBase::DoShow(const Vec3& position, float duration) {
    TargetPos = position;
    // Filled and laid out before it is placed, since UpdatePosition needs the final size.
    Refresh();
    if (AutoPosition)
        UpdatePosition();
    OnShow();
    SetVisible(duration);
}

void TooltipBase::Refresh() {
    FillData();
    UpdateLayout();
}

void TooltipBase::SetVisible(float duration) {
    bool fades = _alwaysShowFade;
    if (_isVisible) {
        ResetArgument();
        RunFinished();                       // of the showing before
        TouchRouter::Pressed.Remove(*this);  // the one shown last hears last of touches
        TouchRouter::Pressed.Add(*this, &TooltipBase::OnTouch);
    } else {
        fades |= _hideFrame != engine::Time::Frame;  // hidden and shown again by one touch, it just moves
    }
    if (fades) {
        _startTime = engine::RealTime();
        Widget().SetAlpha(0);
    }
    // Must be set before SetActive, as OnEnable switches off a popup that isn't visible.
    _isVisible = true;
    Object().SetActive(true);
    _endTime = duration > 0 ? engine::RealTime() + duration : 0;
}

void TooltipBase::SetState(VisibleState state) {
    if (std::exchange(_state, state) != state)
        OnChangeState();
}

void TooltipBase::OnFrame() {
    if (!_isVisible)
        return;
    if (std::exchange(_refreshFlag, false))
        Refresh();
    const double now = engine::RealTime();
    if (_endTime > 0 && _endTime < now)
        return Hide();
    // With a delay of 0.1 and a fade of 0.3, 0.25 seconds after the start gives 0.15 here and an
    // alpha of 0.5. Below 0 the delay is still running.
    const auto faded = static_cast<float>(now - _startTime) - _fadeinDelayTime;
    if (faded < 0) {
        SetState(VisibleState::Wait);
        Widget().SetAlpha(0);
    } else if (faded < _fadeinTime) {
        SetState(VisibleState::FadeIn);
        Widget().SetAlpha(faded / _fadeinTime);
    } else {
        SetState(VisibleState::Show);
        Widget().SetAlpha(1);
    }
    OnUpdate();
}

void TooltipBase::OnTouch(SceneObject* touched, bool isDown) {
    if (!isDown || !_isVisible)
        return;
    if (_isModal) {
        if (touched && touched == _modalBox && HideWhenTouchModalBg)
            return Hide();
        if (ModalList.empty() || ModalList.back() != this)
            return;
    }
    // A touch on nothing is in neither object and so counts as elsewhere. The modal box is a child
    // of the popup: with HideWhenTouchModalBg off, a touch on it counts as inside.
    const auto isIn = [touched](const SceneObject* object) { return touched && object && touched->IsBelow(*object); };
    if (HideWhenTouch && !isIn(&Object()) && !isIn(HideIgnoreParent))
        Hide();
}

void TooltipBase::OnPress(bool isDown) {
    // A click is a press and release without a drag in between, as OnDrag clears the flag, even
    // with dragging locked.
    if (!isDown && _isPress)
        OnClickWidget();
    _isPress = isDown;
}

void TooltipBase::OnDrag(Vec2 delta) {
    _isPress = false;
    if (DragLock())
        return;
    Place().SetLocalPosition(Place().LocalPosition() + Vec3(delta, 0));
    OnMoveWidget();
}

// What it lay beside is elsewhere now.
void TooltipBase::OnScreenResize() {
    if (!_staysWhenTurned)
        return Hide();
    if (!_isVisible)
        return;
    UpdateLayout();
    engine::ui::UpdateAnchorsBelow(Object());
}

void TooltipBase::UpdatePosition() {
    if (Sign == 0)
        Sign = CalcSign(TargetPos, Direction);
    const Vec2 size = Widget().LocalSize();
    const Vec2 arrow = _arrow ? _arrow->LocalSize() : Vec2(0);
    const int along = Direction == TooltipDirection::Horizontal ? 0 : 1;
    const int across = 1 - along;

    Vec2 attached(0.5f, 0.5f);  // this point of the popup goes to the target
    Vec2 offset(0);
    attached[along] = Sign < 1 ? 1.0f : 0.0f;
    // arrow.x is the arrow's length, as it points right when not turned. With Sign 1, target x
    // 100, arrow 20, width 200 and pivot 0.5 the position becomes 100 + 20 + 0.5 * 200 = 220, so
    // the left edge stands at 120.
    offset[along] = arrow.x * static_cast<float>(Sign);
    if (_defaultArrowOffset > 0) {
        // The target comes to lie `shift` from the upper or left end, at least the arrow's height
        // and otherwise at most half the side. With a shift of 30 the top edge stands 30 above the
        // target.
        const float shift = Within(_defaultArrowOffset, arrow.y, size[across] / 2);
        attached[across] = across == 1 ? 1.0f : 0.0f;
        offset[across] = across == 1 ? shift : -shift;
    }
    Place().SetLocalPosition(Vec3(Vec2(TargetPos) + offset + (Widget().PivotOffset() - attached) * size, 0));
    // This may push the popup away from the spot just chosen, so the arrow is set afterwards, from
    // the final place.
    IntoSafeArea(SafeAreaMargin);
    UpdateArrowPosition(TargetPos);
    Sign = 0;
    Direction = _defaultDiraction;
}

void TooltipBase::IntoScreen(float padding) {
    const Vec2 size(UIManager::ScreenWidth(), UIManager::ScreenHeight());
    IntoRect(Grown({-size.x / 2, -size.y / 2, size.x, size.y}, -padding));
}

void TooltipBase::IntoSafeArea(float padding) {
    const Vec2 size(UIManager::ScreenWidth(), UIManager::ScreenHeight());
    const Rect& safe = UIManager::SafeArea;
    IntoRect(Grown({size.x * (safe.X - 0.5f), size.y * (safe.Y - 0.5f), size.x * safe.Width, size.y * safe.Height},
                   -padding));
}

void TooltipBase::IntoRect(const Rect& rect) {
    const SceneObject* parent = Object().Parent();
    // Bounds are compared in the root's space, while the local position counts from the parent;
    // the origin is added here and taken off again at the end.
    const Vec3 origin = parent ? UIUtility::ToRootPosition(*parent, Vec3(0)) : Vec3(0);
    const Rect own = Widget().LocalRect();
    const Vec2 shift = Vec2(Place().LocalPosition() + origin);
    const Vec2 low = own.Min() + shift;
    const Vec2 high = own.Max() + shift;
    Vec2 middle = (low + high) / 2.0f;
    // Each axis is moved by itself. In a room from -490 to 490, a popup 200 wide reaching from 400
    // to 600 gets its middle at 490 - 100 = 390.
    for (int axis = 0; axis < 2; ++axis) {
        const bool isBelow = low[axis] < rect.Min()[axis];
        const bool isAbove = high[axis] > rect.Max()[axis];
        const float half = own.Size()[axis] / 2;
        if (isBelow && isAbove)
            middle[axis] = 0;  // larger than the room: to the middle of the screen
        else if (isBelow)
            middle[axis] = rect.Min()[axis] + half;
        else if (isAbove)
            middle[axis] = rect.Max()[axis] - half;
    }
    UIUtility::SetPosition(Widget(), Vec3(middle, Place().LocalPosition().z + origin.z) - origin, Vec2(0.5f, 0.5f));
}

void TooltipBase::UpdateArrowPosition(const Vec3& target) {
    if (!_arrow)
        return;
    const Vec3 corner = UIUtility::GetPosition(Widget(), Vec2(0));
    const Vec2 size = Widget().LocalSize();
    const Rect body{corner.x, corner.y, size.x, size.y};
    // The body and as far around it as the arrow sticks out: a width of 30 with a margin of 5
    // gives 25. A target within that leaves no room for the arrow.
    Rect reach = Grown(body, static_cast<float>(_arrow->Width()) - _arrowMargin);
    reach = {reach.X + 1, reach.Y + 1, reach.Width - 1, reach.Height - 1};
    // Shrunk by half the arrow's height to keep the arrow off the corners: 20 high on a side from
    // 0 to 100, its middle stays between 10 and 90.
    const Rect inner = Grown(body, static_cast<float>(_arrow->Height()) / -2);

    Vec2 place;
    float angle;
    if (reach.Contains(Vec2(target))) {
        return HideArrow();
    } else if (inner.X < target.x && target.x < inner.Right()) {
        const bool isBelow = target.y < body.Y;
        place = {target.x, isBelow ? body.Y : body.Top()};
        angle = isBelow ? 270.0f : 90.0f;
    } else if (inner.Y < target.y && target.y < inner.Top()) {
        const bool isLeft = target.x < body.X;
        place = {isLeft ? body.X : body.Right(), target.y};
        angle = isLeft ? 180.0f : 0.0f;
    } else {
        return HideArrow();
    }
    _arrow->Place().SetLocalPosition(Vec3(place, 0) - Place().LocalPosition());
    _arrow->Place().SetLocalEulerAngles({0, 0, angle});
    _arrow->Object().SetActive(true);
}

void TooltipBase::HideArrow() {
    if (_arrow)
        _arrow->Object().SetActive(false);
}
