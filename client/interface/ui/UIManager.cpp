/*
 * Sets up the interface of a scene and ties it to input, servers and screen rotation. `OnAwake`
 * makes the screens, and `OnFirstFrame` connects the signals and commands that act on them. A
 * press of Back goes through `UIBase::CloseUI`, whose listeners, `OnPreCloseUI` here among them,
 * may take the step before a screen does. The root, the linker and the shared boxes are looked up
 * when needed and may be missing, so most helpers then do nothing or fall back to something
 * simpler.
 */
#include "ui/UIManager.h"

#include <algorithm>
#include <utility>

#include "core/ColorExtensions.h"
#include "core/DeveloperMode.h"
#include "core/Question.h"
#include "engine/app/Platform.h"
#include "engine/app/Time.h"
#include "engine/log/Log.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/text/Concat.h"
#include "engine/ui/Label.h"
#include "engine/ui/Panel.h"
#include "engine/ui/TextInput.h"
#include "engine/ui/TouchHandler.h"
#include "engine/ui/TouchRouter.h"
#include "engine/ui/Tweens.h"
#include "engine/ui/UiRoot.h"
#include "engine/ui/text/Markup.h"
#include "input/InputSystem.h"
#include "input/KeyboardHeightChecker.h"
#include "messages/world/Notice.h"
#include "net/Connections.h"
#include "text/T.h"
#include "ui/SpriteHighlight.h"
#include "ui/SystemMsgLine.h"
#include "ui/TooltipBase.h"
#include "ui/UIBase.h"
#include "ui/UIRootAnchor.h"
#include "ui/UIUtility.h"
#include "ui/VisibleController.h"
#include "uikit/BlurController.h"
#include "uikit/MessageBox.h"
#include "uikit/OrientationController.h"
#include "uikit/PopupGroup.h"

using engine::SceneObject;
using engine::ui::TouchRouter;
using engine::ui::UiRoot;
using RotationLock = OrientationController::RotationLock;

REFLECT_COMPONENT(UIManager, engine::Component, FIELDS(), CALLS())

engine::Signal<> UIManager::ScreenResized;
engine::Signal<bool&> UIManager::OnPreCloseMenus;

namespace {
constexpr float NoticeTime = 4;

// Screens for developers, by a part of their names; players do not get them.
constexpr std::string_view DeveloperScreens[] = {"Development", "CommandButton", "BuildCheat", "MakeCheat"};

// Matches anywhere in the name, so "BuildCheatGroup" is left out as well. In developer mode every
// name passes.
bool IsWanted(std::string_view name) {
    return DeveloperMode::IsOn ||
           std::none_of(std::begin(DeveloperScreens), std::end(DeveloperScreens),
                        [name](std::string_view part) { return name.find(part) != std::string_view::npos; });
}
}

UIManager::UIManager() = default;
// Destroying the `KeyboardHeightChecker` needs its full type, which is included here.
UIManager::~UIManager() = default;

// In the scene's document the interface's root stands before this object.
void UIManager::OnAwake() {
    if (!Used)
        return;
    // Must come before `InitUIGroups`, where the screens ask `UIRootAnchor` for the area they fit
    // into.
    if (UIRoot())
        UIRoot()->Object().GetOrAdd<UIRootAnchor>();
    InitUIGroups();
    OnScreenResize();
    ListenToServers();
    // The lock and the flag are set before the callback is handed over, because without a visible
    // curtain it runs at once. In the other order it would release first, and the rotation would
    // stay locked.
    OrientationController::LockRotation(RotationLock::Loading);
    _isLoadingCurtain = true;
    OnLoadingCurtainHidden([] {
        _isLoadingCurtain = false;
        OrientationController::UnlockRotation(RotationLock::Loading);
    });
    _keyboardHeightChecker = std::make_unique<KeyboardHeightChecker>();
}

void UIManager::InitUIGroups() {
    // The static state outlives a scene, so it is emptied before new screens are made, not after,
    // when it could wipe what they have set.
    ClearStaticData();
    if (!Linker())
        return;
    const auto initialize = [](SceneObject& object) {
        if (auto* screen = object.Get<UIBase>())
            screen->Init(UIRootAnchor::GetRootAnchor(screen->Anchor()));
    };
    Linker()->Load(initialize, IsWanted);
    // A second pass, after all screens are loaded and initialized.
    for (auto* part : UIRoot()->Object().GetAllInChildren<IUIInitializable>(true))
        part->Init();
}

void UIManager::ClearStaticData() {
    UIBase::ClearAllStaticData();
    TooltipBase::ClearAllStaticData();
    VisibleController::ClearAllStaticData();
}

void UIManager::OnDestroyed() {
    if (!Used)
        return;
    ClearStaticData();
}

void UIManager::ListenToServers() {
    const auto show = [](const Messages::Text& notice) { SystemMsg(notice._Text, NoticeTime); };
    Connections::Frontend().On<Messages::Text>(*this, show);
    Connections::Radiotower().On<Messages::Text>(*this, show);
    // A page with many names hears it for each of them, and tells it once.
    Utils::Question::Unanswered.Add(*this, [toldUntil = 0.0f]() mutable {
        // The lambda keeps `toldUntil` between calls: a first message at second 10 silences the
        // others until second 14.
        if (engine::Time::Now < toldUntil)
            return;
        toldUntil = engine::Time::Now + NoticeTime;
        SystemMsg(Utils::Question::Explanation(), NoticeTime);
    });
}

void UIManager::OnFirstFrame() {
    const auto blurWorld = [] {
        // Reads the current screen afresh on each opening and closing, so one handler serves both;
        // with no screen open the blur goes away.
        const UIBase* screen = UIBase::CurrentUI();
        BlurController::BlurOn("Fullscreen",
                               screen && screen->GameBlur() ? BlurController::Mask::Game : BlurController::Mask::None);
    };
    UIBase::UIOpened.Add(*this, blurWorld);
    UIBase::UIClosed.Add(*this, blurWorld);
    UIBase::OnPreCloseUI.Add(*this, &UIManager::OnPreCloseUI);
    UIBase::OnScreenOrientationLock.Add(*this, [] {
        // The signal carries no value, so the lock count decides which way to go.
        if (UIBase::IsLockScreenOrientation())
            OrientationController::LockRotation(RotationLock::UI);
        else
            OrientationController::UnlockRotation(RotationLock::UI);
    });
    TouchRouter::ScreenResized.Add(*this, &UIManager::OnScreenResize);

    InputSystem& input = InputSystem::Instance();
    input.On(InputCommand::Back, *this, &UIManager::InputBackReceived);
    input.On(InputCommand::UIFocusOut, *this, [] {
        TouchRouter::SetSelectedObject(nullptr);
        if (auto* field = TouchRouter::FocusedInput())  // a screen may have chosen it for the player
            field->SetIsSelected(false);
    });
    if (DeveloperMode::IsOn)
        input.On(InputCommand::FindMouseOverLabel, *this, [] {
            if (auto* label = UIUtility::FindMouseOverLabel())
                engine::Platform::Current().CopyText(engine::ui::StripMarkup(label->ProcessedText()));
        });
}

void UIManager::OnFrame() {
    _keyboardHeightChecker->Check();
}

// What lies over the screens closes first.
void UIManager::OnPreCloseUI(bool& isHandled) {
    // One press closes one thing: when another listener has taken the step, nothing here may close
    // as well.
    if (isHandled)
        return;
    if (TooltipBase::Close()) {
        isHandled = true;
        return;
    }
    if (auto* box = MessageBox(); box && box->IsShow()) {
        box->Hide(true);
        isHandled = true;
    }
    // Also raised when the message box has just taken the step, so listeners must look at the flag
    // before they close anything.
    OnPreCloseMenus(isHandled);
}

void UIManager::InputBackReceived() {
    // Only when there was nothing to close does Back mean leaving the game.
    if (UIBase::CloseUI())
        return;
    const auto quit = [](bool isSure) {
        if (isSure)
            engine::Platform::Current().Quit();
    };
    // Without a message box nobody can be asked, so it quits at once.
    if (auto* box = MessageBox())
        box->Show(L10N::T::_("종료하시겠습니까?"), quit);
    else
        quit(true);
}

UiRoot* UIManager::UIRoot() {
    // Searched by name until found, then remembered; a search that fails is repeated on the next
    // call.
    if (!_uiRoot)
        if (const SceneObject* object = Object().Owner().Find("UI Root"))
            _uiRoot = object->Get<UiRoot>();
    return _uiRoot;
}

TemplateLinker* UIManager::Linker() {
    return UIRoot() ? UIRoot()->Object().Get<TemplateLinker>() : nullptr;
}

PopupGroup* UIManager::Popup() {
    return FindScript<PopupGroup>();
}

MessageBox* UIManager::MessageBox() {
    // The leading colons are needed because inside this class the plain name means the method.
    return FindScript<::MessageBox>();
}

void UIManager::SystemMsg(std::string_view key, std::string_view comment, float duration) {
    if (auto* line = FindScript<SystemMsgLine>())
        line->PushMessage(key, comment, duration);
    else if (!comment.empty())
        engine::Log::Info(comment);
}

void UIManager::ShowLoadingIcon(bool show) {
    if (auto* popup = Popup())
        popup->SetLoading(show);
}

bool UIManager::IsCovered() {
    const auto* curtains = FindScript<LoadingCurtainGroup>();
    return curtains && curtains->IsVisible();
}

void UIManager::OnLoadingCurtainHidden(std::function<void()> callback) {
    auto* curtains = FindScript<LoadingCurtainGroup>();
    // With no curtain to wait for, the callback runs before this method returns, so callers must
    // have their state ready beforehand.
    if (!curtains || !curtains->IsVisible())
        return callback();
    // The listener needs its own id to remove itself, but `Add` returns that id only after the
    // listener is made. The shared pointer lets it read the value filled in afterwards.
    const auto id = std::make_shared<engine::Signal<>::Id>();
    *id = curtains->FadeOutFinished.Add([curtains, id, callback = std::move(callback)] {
        curtains->FadeOutFinished.Remove(*id);
        callback();
    });
}

int UIManager::InvokeUri(const UriTokens& tokens, int start) {
    IUriInvokable* screen = start < std::ssize(tokens) && Linker() ? Linker()->FindUriInvoker(tokens[start]) : nullptr;
    // Counts the token with the screen's name on top of what the screen reports: if it reports 1,
    // the result is 2. The result is 0 when no screen has that name or no token is left.
    return screen ? screen->InvokeUri(tokens, start + 1) + 1 : 0;
}

SceneObject* UIManager::FindTransform(std::string_view fullPathName) {
    return UIRoot() ? UIRoot()->Object().FindPath(fullPathName) : nullptr;
}

void UIManager::HighlightSprite(std::string_view fullPathName, bool active) {
    SceneObject* object = FindTransform(fullPathName);
    if (!object)
        return;
    // Switching on twice still leaves one highlight, and switching off without one does nothing.
    if (active)
        object->GetOrAdd<SpriteHighlight>();
    else if (auto* highlight = object->Get<SpriteHighlight>())
        engine::Destroy(*highlight);
}

void UIManager::ToggleClickEventHandler(std::string_view fullPathName, engine::Component& owner,
                                        std::function<void(SceneObject*)> handler, bool add) {
    SceneObject* object = FindTransform(fullPathName);
    if (!object)
        return;
    // Handlers are removed by owner, so `handler` is ignored when `add` is false.
    auto& clicked = engine::ui::EventListener::Get(*object).Clicked;
    if (add)
        clicked.Add(owner, std::move(handler));
    else
        clicked.Remove(owner);
}

std::string UIManager::ColorBBCode(const engine::Color& color) {
    // Gives only the opening tag; the caller has to add the closing "[-]" after the text.
    return engine::Concat('[', Utils::Extensions::ToHex(color), ']');
}

void UIManager::HideUIRoot(bool hide, float duration) {
    if (UIRoot())
        engine::ui::TweenAlpha::Begin(UIRoot()->Object(), duration, hide ? 0 : 1);
}
