#pragma once

#include <functional>
#include <vector>

#include "engine/math/Rect.h"
#include "engine/math/Vectors.h"
#include "engine/ui/TouchHandler.h"
#include "ui/UISound.h"
#include "uikit/SpriteData.h"

namespace engine::ui {
class Sprite;
class Widget;
}

// Base of popups and tooltips: they appear beside what was touched, with an arrow, inside the safe area, and go away at
// a touch elsewhere, with the back key or after a time. In layouts they stand active; they hide themselves.
//
//   auto* popup = UIManager::Popup()->Tooltip<WidgetTooltipControl>();
//   popup->Direction = TooltipBase::TooltipDirection::Vertical;    // arguments count for one showing
//   popup->AddOnFinished([...] { ... });
//   popup->Show(button);
class TooltipBase : public engine::Component, public engine::ui::TouchHandler {
public:
    enum class TooltipDirection { Horizontal, Vertical };
    REFLECTED_MEMBER_ENUM(TooltipDirection)
    enum class VisibleState { Wait, FadeIn, Show, Hide };

    // Arguments of the next showing.
    TooltipDirection Direction = TooltipDirection::Horizontal;
    bool AutoPosition = true;
    int Sign = 0;  // the side on which it opens: 1, -1, or 0 for the one towards the middle of the screen
    engine::Ref<engine::SceneObject> HideIgnoreParent;  // touches on it and below it hide nothing
    virtual bool DragLock() const { return _dragLock; }
    virtual void SetDragLock(bool isLocked) { _dragLock = isLocked; }
    void ResetArgument();
    bool MuteOpenCloseSound = false;  // stays as it is

    // A duration of 0 lasts until something hides it.
    void Show(float duration = 0);  // beside what was touched last
    void Show(engine::ui::Widget& parent, engine::Vec2 offset = engine::Vec2(0), float duration = 0);
    void Show(engine::SceneObject* object, engine::Vec2 offset = engine::Vec2(0), float duration = 0);
    void Show(engine::Vec2 offset, float duration = 0);  // in the space of the interface's root
    virtual void Hide();

    // What is called when this showing ends, however it ends.
    void AddOnFinished(std::function<void()> callback) { _onFinished.push_back(std::move(callback)); }

    static bool Close();  // the topmost modal popup; false when there is none
    static void CloseAll();
    static void ClearAllStaticData() { ModalList.clear(); }

    void MarkAsChanged() { _refreshFlag |= _isVisible; }  // fills and lays out in the next frame
    void Refresh();
    bool IsVisible() const { return _isVisible; }
    bool IsModal() const { return _isModal; }
    VisibleState State() const { return _state; }
    engine::ui::Widget& Widget();
    engine::SceneObject* ModalBox() const { return _modalBox; }

    virtual void UpdatePosition();
    void UpdateArrowPosition(const engine::Vec3& targetPos);
    void HideArrow();
    void IntoScreen(float padding);
    void IntoSafeArea(float padding);
    void IntoRect(const engine::Rect& rect);

    void OnCreate() final;
    void OnEnable() override;
    void OnDisable() override;
    void OnFrame() final;
    void OnPress(bool isDown) override;
    void OnDrag(engine::Vec2 delta) override;

    REFLECTED_COMPONENT(TooltipBase)

protected:
    virtual void FillData() {}
    virtual void UpdateLayout() {}
    virtual void OnAwake() {}
    virtual void OnUpdate() {}
    virtual void OnChangeState() {}
    virtual void OnShow();
    virtual void OnHide();
    virtual void OnMoveWidget() { HideArrow(); }
    virtual void OnClickWidget() {}
    void OnScreenResize();
    void WakeParts();    // components in it that want to live before FillData fills them
    void RaisePanels();  // those in it over the panel on which it lies, once

    engine::Vec3 TargetPos{0};  // what it belongs to, in the space of the interface's root

    UISound::GroupType SoundType = UISound::GroupType::PopUp;
    bool HideWhenTouch = true;         // a touch elsewhere hides it
    bool HideWhenTouchModalBg = true;  // also when that is its own background

private:
    void DoShow(const engine::Vec3& position, float duration);
    void SetVisible(float duration);
    void SetState(VisibleState state);
    void EndShowing();
    void RunFinished();
    void MakeModalBox();
    void OnTouch(engine::SceneObject* touched, bool isDown);

    static std::vector<engine::Ref<TooltipBase>> ModalList;  // the one shown last is the last

    bool _alwaysShowFade = true;  // also when it was visible until now
    float _fadeinDelayTime = 0.1f;
    float _fadeinTime = 0.3f;
    engine::Ref<engine::ui::Sprite> _arrow;  // points right
    float _defaultArrowOffset = 0;           // from the upper or left end; 0 for the middle
    float _arrowMargin = 0;                  // how much of the arrow lies over the edge
    TooltipDirection _defaultDiraction = TooltipDirection::Horizontal;
    bool _useAutoPosition = true;
    bool _hideWhenRetouch = true;  // a second touch on what opened it hides it
    bool _isModal = true;
    bool _staysWhenTurned = false;  // the player has written or chosen something in it
    SpriteData _modalBg;            // without a picture it only catches touches

    bool _dragLock = false;
    bool _isVisible = false;
    bool _isWaking = false;
    VisibleState _state = VisibleState::Wait;
    double _startTime = 0;  // real seconds
    double _endTime = 0;
    int _hideFrame = -1;
    bool _refreshFlag = false;
    bool _isPress = false;
    engine::Ref<engine::ui::Widget> _widget;
    engine::Ref<engine::SceneObject> _modalBox;
    engine::Ref<engine::SceneObject> _parentObject;  // what was touched to open it
    std::vector<std::function<void()>> _onFinished;
};
