#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/events/Signal.h"
#include "engine/objects/Component.h"
#include "ui/UISound.h"
#include "ui/UnsavedWork.h"
#include "ui/UriMethods.h"

namespace engine::ui {
class RectBase;
class TweenAlpha;
class Widget;
}

class VisibleController;

// Base of every screen, and of the parts of the HUD. The UI manager makes them all when the scene begins; from then on
// they open and close, and keep what they hold.
//
// Full screens cover each other: the newest is the current one, the others wait below it, hidden, and come back when it
// closes. While there is a current one, the HUD is hidden.
//
//   bool ShopGroup::TryOpen() { ...; return UIBase::TryOpen(); }    // false refuses
class UIBase : public engine::Component, public IUriInvokable {
public:
    enum class UIType {
        Default = 0,   // a panel that opens beside the others
        Openable = 3,  // a full screen
    };
    REFLECTED_MEMBER_ENUM(UIType)
    enum class AnchorType { Default, Base, Fullscreen, Clone, CloneFullscreen };  // see UIRootAnchor
    REFLECTED_MEMBER_ENUM(AnchorType)

    // Once, when the screen is made; `rootAnchor` is the area that it fits into.
    void Init(engine::ui::Widget* rootAnchor);

    virtual void Open();
    virtual void Close();
    void ForceClose();  // some screens need several steps to close
    // What the player does to get out, by whichever button or key: one step back. Where that would lose something he is
    // asked first, and stays unless he answers.
    void Leave();
    bool IsOpened() const { return _isOpened; }

    engine::Signal<> OnOpenSucceed;
    engine::Signal<> OnCloseSucceed;
    bool PlayCloseSound = true;  // for the next closing

    engine::ui::RectBase* Rect() const;
    ::VisibleController* VisibleController() const;
    void SetVisible(bool visible, std::string_view key, float duration);
    bool Visible() const;
    engine::ui::TweenAlpha& OpenTweener();
    UIType Type() const { return _uiType; }
    AnchorType Anchor() const { return _anchorType; }
    bool GameBlur() const { return _gameBlur; }  // the world behind it is blurred
    bool SoftOpen() const { return _softOpen; }
    void SetSoftOpen(bool isSoft) { _softOpen = isSoft; }
    void SetScreenBackground(bool isScreen);  // the backdrop covers the display, or the screen's own area

    // The full screen that the player looks at.
    static UIBase* CurrentUI() { return _currentOpenedUI; }
    static void SetCurrentUI(UIBase* screen);
    static bool HasOpendUI() { return _currentOpenedUI; }
    static engine::Signal<> UIOpened, UIClosed;

    // One step back; false when there was nothing to close. Listeners of OnPreCloseUI may take the step for themselves
    // by setting the flag; one that finds it set does nothing.
    static bool CloseUI();
    // Back to the world, asking as `Leave` does; `then` happens once nothing is open any more.
    static void CloseAllUI(std::function<void()> then = {});
    static engine::Signal<bool&> OnPreCloseUI;

    static bool IsLockScreenOrientation() { return _screenOrientationLockCount > 0; }
    static engine::Signal<> OnScreenOrientationLock;

    // A screen with that motion opens (true) or closes: the player's avatar follows.
    static engine::Signal<const std::string&, bool> AvatarMotion;

    static void OnPlayerMoveStart();
    static void ClearAllStaticData();

    int InvokeUri(const UriTokens& tokens, int index) override;

    REFLECTED_COMPONENT(UIBase)

protected:
    // Prepare the content and take it down again; false leaves the screen as it is.
    virtual bool TryOpen();
    virtual bool TryClose();
    virtual std::optional<UnsavedWork> Unsaved() { return {}; }  // that the next step back would lose
    virtual void OnScreenResized();
    virtual void DefaultUri() { Open(); }  // a link to the screen itself
    virtual void AddUriMethods(UriMethods& methods);
    void SetChildrenActive(bool isActive);
    engine::ui::Widget* Background() const;

private:
    void CheckRectEnabled();
    void ShowBackground();
    bool AsksBeforeLeaving(const std::function<void()>& leave);

    static std::vector<engine::Ref<UIBase>> OpenableUIStack;  // covered ones, the last covered last
    static engine::Ref<UIBase> _currentOpenedUI;
    static int _screenOrientationLockCount;
    static std::vector<engine::Ref<UIBase>> CloseWhenPlayerMoveUIList;

    UIType _uiType = UIType::Default;
    AnchorType _anchorType = AnchorType::Default;
    bool _softOpen = false;
    bool _gameBlur = false;
    bool _closeWhenPlayerMoveStart = false;
    bool _lockScreenOrientation = false;
    UISound::GroupType _openCloseSound = UISound::GroupType::NoSound;
    std::string _avatarMotion;
    engine::Ref<engine::ui::Widget> _background;

    bool _isOpened = false;
    int _openings = 0;
    bool _holdsOrientation = false;
    float _backgroundAlpha = -1;  // as designed; unknown before the first opening
    engine::Ref<engine::ui::RectBase> _rect;
    engine::Ref<::VisibleController> _visibleController;
    engine::Ref<engine::ui::TweenAlpha> _openTweener;
    std::unique_ptr<UriMethods> _uriMethods;
};
