#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>

#include "core/KSingleton.h"
#include "engine/events/Signal.h"
#include "engine/math/Rect.h"
#include "engine/math/Vectors.h"
#include "ui/TemplateLinker.h"
#include "ui/UriMethods.h"
#include "uikit/curtains/LoadingCurtainGroup.h"

namespace engine::ui {
class UiRoot;
}
class KeyboardHeightChecker;
class MessageBox;
class PopupGroup;

// The interface of a scene: makes its screens, knows how large the player's screen is, and answers the back key.
//
//   UIManager::Open<ShopGroup>();
//   UIManager::SystemMsg(T::_("가방이 가득 찼습니다."), 3);
class UIManager : public KSingleton<UIManager>, public IUriInvokable {
public:
    // Null when the scene has no such screen.
    template <class T>
    static T* FindScript() {
        TemplateLinker* linker = HasInstance() ? Instance()->Linker() : nullptr;
        return linker ? linker->FindScript<T>() : nullptr;
    }
    template <class T>
    static T* Open() {
        T* screen = FindScript<T>();
        if (screen)
            screen->Open();
        return screen;
    }

    static PopupGroup* Popup();
    static ::MessageBox* MessageBox();

    // A line that the player reads for some seconds. It takes the place of one with the same key.
    static void SystemMsg(std::string_view comment, float duration) { SystemMsg({}, comment, duration); }
    static void SystemMsg(std::string_view key, std::string_view comment, float duration);
    static void ShowLoadingIcon(bool show);

    // A step back that no tooltip takes closes the list of menus, together with a message box. It then sets the flag.
    static engine::Signal<bool&> OnPreCloseMenus;

    template <class T>
    static T* ShowLoadingCurtain() {
        auto* curtains = FindScript<LoadingCurtainGroup>();
        return curtains ? curtains->Show<T>() : nullptr;
    }
    static void OnLoadingCurtainHidden(std::function<void()> callback);  // at once when none is showing
    static bool IsCovered();                                             // by any curtain: what is told now isn't seen
    static bool IsLoadingCurtain() { return _isLoadingCurtain; }         // until the first one of the scene has gone

    // The screen. Sizes are units of the interface; the safe area is a share of the screen.
    static engine::Signal<> ScreenResized;
    static void AddOnScreenResized(engine::Component& owner, std::function<void()> func);  // also called at once
    static inline bool IsPortrait = false;
    static inline engine::Rect SafeArea{0, 0, 1, 1};
    static int ScreenWidth();
    static int ScreenHeight();
    static inline int BottomMenuHeight = 0;  // of the strip below full screens, while the screen stands
    static int SafeWidth();
    static int SafeHeight();
    static void SetUISize(int size);  // how many units the longer side has
    void RefreshAllUIAnchors();

    static std::string ColorBBCode(const engine::Color& color);  // begins coloured text in a label

    // The interface itself. Parts of it are found by the names of the objects on the way: "ShopGroup/TitleBar/Close".
    engine::ui::UiRoot* UIRoot();
    engine::SceneObject* FindTransform(std::string_view fullPathName);
    void HighlightSprite(std::string_view fullPathName, bool active);
    void ToggleClickEventHandler(std::string_view fullPathName, engine::Component& owner,
                                 std::function<void(engine::SceneObject*)> handler, bool add);
    void HideUIRoot(bool hide, float duration);

    int InvokeUri(const UriTokens& tokens, int start) override;

    UIManager();
    ~UIManager() override;
    void OnFirstFrame() override;
    void OnFrame() override;

    REFLECTED_COMPONENT(UIManager)

protected:
    void OnAwake() override;
    void OnDestroyed() override;

private:
    TemplateLinker* Linker();
    void InitUIGroups();
    static void ClearStaticData();
    void ListenToServers();
    void OnPreCloseUI(bool& isHandled);
    void InputBackReceived();

    void OnScreenResize();
    engine::Routine FitScreen();
    void ScreenSizeChanged();

    static inline int _uiSize = 1280;
    static inline bool _isLoadingCurtain = true;

    engine::Ref<engine::ui::UiRoot> _uiRoot;
    bool _isInitScreenSize = false;
    std::unique_ptr<KeyboardHeightChecker> _keyboardHeightChecker;
};

// Implemented by parts of a screen that need a call once all screens exist.
class IUIInitializable {
public:
    virtual void Init() = 0;

protected:
    ~IUIInitializable() = default;
};

// Implemented by parts that lay themselves out anew when the size of the screen has changed.
class IScreenResizeReceiver {
public:
    virtual void OnChangeScreenSize() = 0;

protected:
    ~IScreenResizeReceiver() = default;
};
