/*
 * Opens and closes the screens of the interface and keeps track of which one lies on top. Open and
 * Close change the state of one screen; for openable ones they go through SetCurrentUI, which
 * hides the screen below and puts it on OpenableUIStack, or takes it back from there. CloseUI and
 * CloseAllUI work on the current screen and ask first when it holds unsaved work. The stack, the
 * current screen and the count of orientation locks are static and shared by all screens.
 */
#include "ui/UIBase.h"

#include <algorithm>
#include <utility>

#include "core/AdvertisingKit.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/text/Concat.h"
#include "engine/ui/Panel.h"
#include "engine/ui/Tweens.h"
#include "engine/ui/UiTypes.h"
#include "ui/UIManager.h"
#include "ui/UIUtility.h"
#include "ui/VisibleController.h"
#include "world/TimeGauge.h"

using engine::Concat;
using engine::Ref;
using engine::ui::Clipping;
using engine::ui::Panel;
using engine::ui::RectBase;
using engine::ui::TweenAlpha;
using engine::ui::Widget;

REFLECT_MEMBER_ENUM(UIBase, UIType, Default, Openable)
REFLECT_MEMBER_ENUM(UIBase, AnchorType, Default, Base, Fullscreen, Clone, CloneFullscreen)
REFLECT_COMPONENT(UIBase, engine::Component,
                  FIELDS(_uiType, _anchorType, _softOpen, _gameBlur, _closeWhenPlayerMoveStart, _lockScreenOrientation,
                         _openCloseSound, _avatarMotion, _background),
                  CALLS(Open, Close))

engine::Signal<> UIBase::UIOpened, UIBase::UIClosed;
engine::Signal<bool&> UIBase::OnPreCloseUI;
engine::Signal<> UIBase::OnScreenOrientationLock;
engine::Signal<const std::string&, bool> UIBase::AvatarMotion;
std::vector<Ref<UIBase>> UIBase::OpenableUIStack;
Ref<UIBase> UIBase::_currentOpenedUI;
int UIBase::_screenOrientationLockCount = 0;
std::vector<Ref<UIBase>> UIBase::CloseWhenPlayerMoveUIList;

namespace {
constexpr int CloseAttempts = 101;  // a screen that keeps refusing must not hang the game
constexpr float OpenTime = 0.3f;
constexpr float HudReturnTime = 0.3f;
constexpr float BackgroundAtNight = 0.5f;
constexpr std::string_view CoveredKey = "UIStack";
constexpr std::string_view ScreenOpenKey = "Openable";
}

void UIBase::Init(Widget* rootAnchor) {
    _rect = Object().Get<RectBase>();
    _visibleController = &Object().GetOrAdd<::VisibleController>();
    if (_rect)
        _rect->SetAnchor(rootAnchor ? &rootAnchor->Object() : nullptr);
    // Without an anchor the panel doesn't clip; with one, only a missing mode is replaced, so a
    // mode set in the layout is kept.
    if (auto* panel = dynamic_cast<Panel*>(Rect())) {
        if (!rootAnchor)
            panel->Clip = Clipping::None;
        else if (panel->Clip == Clipping::None)
            panel->Clip = Clipping::ConstrainOnly;
    }
    CheckRectEnabled();
    if (_uiType == UIType::Openable && !_isOpened)
        SetChildrenActive(false);
    UIManager::ScreenResized.Add(*this, &UIBase::OnScreenResized);
}

RectBase* UIBase::Rect() const {
    return _rect;
}

VisibleController* UIBase::VisibleController() const {
    return _visibleController;
}

void UIBase::SetVisible(bool visible, std::string_view key, float duration) {
    if (_visibleController)
        _visibleController->SetVisible(visible, key, duration);
}

bool UIBase::Visible() const {
    return !_visibleController || _visibleController->Visible();
}

void UIBase::CheckRectEnabled() {
    if (_rect)
        _rect->SetEnabled(_isOpened || _uiType == UIType::Default);
}

void UIBase::SetChildrenActive(bool isActive) {
    // Walks over a copy, since switching a child may add or remove children and would upset the
    // loop.
    for (engine::SceneObject* child : std::vector(Object().Children()))
        child->SetActive(isActive);
}

Widget* UIBase::Background() const {
    return _background;
}

bool UIBase::TryOpen() {
    SetChildrenActive(true);
    return true;
}

bool UIBase::TryClose() {
    SetChildrenActive(false);
    return true;
}

// Whoever hears of the opening may close the screen again, or open others: from then on each step looks whether this
// opening still counts.
void UIBase::Open() {
    if (_isOpened) {
        // An open but covered screen comes to the front: with A below B, A.Open() takes A off the
        // stack, and SetCurrentUI puts B there instead.
        if (std::erase(OpenableUIStack, Ref<UIBase>(this)) > 0) {
            SetVisible(true, CoveredKey, 0);
            SetCurrentUI(this);
        }
        return;
    }
    if (!TryOpen() || _isOpened)
        return;
    _isOpened = true;
    const int opening = ++_openings;
    // The number tells this opening from a later one: a listener that closes the screen and opens
    // it again leaves _isOpened true, and the steps below would run twice.
    const auto isOver = [&] { return !_isOpened || opening != _openings; };
    CheckRectEnabled();
    ShowBackground();
    OnOpenSucceed();
    if (isOver())
        return;

    // Asked before SetCurrentUI, which makes this screen the open one.
    const bool fadesIn = _softOpen && !(_uiType == UIType::Openable && HasOpendUI());
    if (_uiType == UIType::Openable)
        SetCurrentUI(this);
    if (isOver())
        return;
    if (_closeWhenPlayerMoveStart)
        CloseWhenPlayerMoveUIList.emplace_back(this);
    UISound::PlayOpenGroup(_openCloseSound);
    PlayCloseSound = true;
    if (!_avatarMotion.empty())
        AvatarMotion(_avatarMotion, true);
    if (fadesIn) {
        OpenTweener().ResetToBeginning();
        OpenTweener().PlayForward();
    } else if (_rect) {
        // A fade left from an earlier opening would go on changing the alpha set below.
        if (_openTweener)
            _openTweener->SetEnabled(false);
        _rect->SetAlpha(1);
    }
    if (_lockScreenOrientation) {
        // Remembered per screen, so Close gives back only a lock that this opening took, also when
        // it closes before reaching this step.
        _holdsOrientation = true;
        // With two such screens the count goes 1, 2, 1, 0, and the signal goes out only at the
        // first and last step.
        if (++_screenOrientationLockCount == 1)
            OnScreenOrientationLock();
    }
    if (!UriAttribute().empty())
        AdvertisingKit::CreatePlacement(Concat("Open", UriAttribute(), "UI"));
}

void UIBase::Close() {
    if (!_isOpened || !TryClose() || !_isOpened)
        return;
    // Cleared before SetCurrentUI(nullptr): with it still set, that would call ForceClose on this
    // same screen instead of uncovering the next.
    _isOpened = false;
    const bool heldOrientation = std::exchange(_holdsOrientation, false);
    CheckRectEnabled();
    const bool wasCovered = std::erase(OpenableUIStack, Ref<UIBase>(this)) > 0;
    if (wasCovered)
        SetVisible(true, CoveredKey, 0);
    if (wasCovered || _currentOpenedUI == this)
        SetCurrentUI(nullptr);
    if (PlayCloseSound)
        UISound::PlayCloseGroup(_openCloseSound);
    AvatarMotion(_avatarMotion, false);
    if (heldOrientation && --_screenOrientationLockCount == 0)
        OnScreenOrientationLock();
    OnCloseSucceed();
    if (!UriAttribute().empty())
        AdvertisingKit::CreatePlacement(Concat("Close", UriAttribute(), "UI"));
}

void UIBase::ForceClose() {
    for (int attempt = 0; _isOpened && attempt < CloseAttempts; ++attempt)
        Close();
}

void UIBase::Leave() {
    // The screen may be destroyed before the question is answered, hence the Ref. Going through
    // Leave again asks anew if work is still unsaved.
    if (!AsksBeforeLeaving([self = Ref(this)] {
            if (self)
                self->Leave();
        }))
        Close();
}

bool UIBase::AsksBeforeLeaving(const std::function<void()>& leave) {
    const std::optional<UnsavedWork> work = _isOpened ? Unsaved() : std::nullopt;
    if (work)
        work->Ask(leave);
    return work.has_value();
}

void UIBase::SetCurrentUI(UIBase* screen) {
    const Ref<UIBase> before = _currentOpenedUI;
    if (screen) {
        if (!screen->_isOpened || screen == before)
            return;
        _currentOpenedUI = screen;
        if (before) {
            OpenableUIStack.push_back(before);
            before->SetVisible(false, CoveredKey, 0);
        }
        UIOpened();
    } else {
        if (before && before->_isOpened) {
            before->ForceClose();  // which brings back the one below it
        } else {
            _currentOpenedUI = nullptr;
            // Screens destroyed while covered leave empty references in the stack; the loop passes
            // them over until one is alive or the stack is empty.
            while (!_currentOpenedUI && !OpenableUIStack.empty()) {
                _currentOpenedUI = OpenableUIStack.back();
                OpenableUIStack.pop_back();
            }
            if (_currentOpenedUI)
                _currentOpenedUI->SetVisible(true, CoveredKey, 0);
        }
        UIClosed();
    }
    // What is hidden goes at once and comes back over 0.3 seconds when no screen is open any more.
    VisibleController::Hide(VisibleType::Base, HasOpendUI(), ScreenOpenKey, HasOpendUI() ? 0 : HudReturnTime);
}

bool UIBase::CloseUI() {
    bool isHandled = false;
    OnPreCloseUI(isHandled);
    if (isHandled)
        return true;
    if (!_currentOpenedUI)
        return false;
    _currentOpenedUI->Leave();
    return true;
}

void UIBase::CloseAllUI(std::function<void()> then) {
    for (int attempt = 0; attempt < CloseAttempts; ++attempt) {
        bool isHandled = false;
        OnPreCloseUI(isHandled);
        if (isHandled)
            continue;
        if (!_currentOpenedUI)
            break;
        // Returns without calling `then`; the callback starts the whole closing again, with a
        // fresh number of attempts, and `then` runs at its end.
        if (_currentOpenedUI->AsksBeforeLeaving([then] { CloseAllUI(then); }))
            return;
        _currentOpenedUI->Close();
    }
    if (then)
        then();
}

void UIBase::OnPlayerMoveStart() {
    // The list is emptied before the loop, as closing can open other screens that add themselves
    // to it. Screens closed meanwhile are still in it; for them ForceClose does nothing.
    for (const Ref<UIBase>& screen : std::exchange(CloseWhenPlayerMoveUIList, {}))
        if (screen)
            screen->ForceClose();
}

void UIBase::ClearAllStaticData() {
    // Only forgets the screens: none is closed and no signal goes out.
    OpenableUIStack.clear();
    CloseWhenPlayerMoveUIList.clear();
    _currentOpenedUI = nullptr;
    _screenOrientationLockCount = 0;
}

TweenAlpha& UIBase::OpenTweener() {
    if (!_openTweener) {
        _openTweener = &Object().GetOrAdd<TweenAlpha>();
        _openTweener->From = 0;
        _openTweener->To = 1;
        _openTweener->Duration = OpenTime;
        _openTweener->ResetToBeginning();
        _openTweener->SetEnabled(false);
    }
    return *_openTweener;
}

void UIBase::ShowBackground() {
    if (!_background)
        return;
    // Reads the layout's alpha once. Read at each opening, a night value would be halved again:
    // 0.8, 0.4, 0.2.
    if (_backgroundAlpha < 0)
        _backgroundAlpha = _background->Alpha();
    _background->SetAlpha(_backgroundAlpha * (TimeGauge::IsDay() ? 1.0f : BackgroundAtNight));
}

void UIBase::OnScreenResized() {
    SetScreenBackground(!(UIManager::IsPortrait && _anchorType == AnchorType::CloneFullscreen));
}

void UIBase::SetScreenBackground(bool isScreen) {
    if (!_background)
        return;
    if (isScreen)
        _background->SetAnchorToScreen();
    else
        _background->SetAnchor(&Object());
}

void UIBase::AddUriMethods(UriMethods& methods) {
    methods.Add("", *this, &UIBase::DefaultUri);
}

int UIBase::InvokeUri(const UriTokens& tokens, int index) {
    // Built at the first call and kept, so AddUriMethods runs once for each screen.
    if (!_uriMethods) {
        _uriMethods = std::make_unique<UriMethods>();
        AddUriMethods(*_uriMethods);
    }
    return _uriMethods->Invoke(tokens, index);
}
