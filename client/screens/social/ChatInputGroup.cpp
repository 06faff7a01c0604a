/*
 * Opens a chat field with the latest lines of the current channel, and closes once a text is
 * submitted. Input commands open it or step through the channels, and both ways lead through
 * SwitchChannel, which sets the title and draws the lines. While open, it hides the screens
 * gathered in OnFirstFrame and stays above the keyboard. The current channel is kept by
 * SocialSystem, not here, so each redraw asks for it again.
 */
#include "social/ChatInputGroup.h"

#include <algorithm>
#include <cmath>
#include <ranges>

#include "core/ColorExtensions.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/ui/Label.h"
#include "engine/ui/TextInput.h"
#include "engine/ui/TouchHandler.h"
#include "input/InputSystem.h"
#include "input/KeyboardHeightChecker.h"
#include "input/UITouches.h"
#include "social/SocialSystem.h"
#include "text/T.h"
#include "timers/TimerSystem.h"
#include "ui/UIManager.h"
#include "ui/UIUtility.h"
#include "ui/VisibleController.h"
#include "uikit/PresetColor.h"

using ChatData::ChannelType;
using ChatData::ChatStruct;
using L10N::T;
using Utils::Extensions::ToHex;

namespace UI::ChatInput {

REFLECT_COMPONENT(ChatInputGroup, UIBase,
                  FIELDS(_backgroundSprite, _viewerWidget, _textInput, _lineBase, _channelLabel, _touchBox,
                         _textListCount),
                  CALLS())

namespace {
// TryOpen and TryClose must pass the same key, so that the showing matches the hiding.
constexpr std::string_view HiddenKey = "ChatInput";
}

void ChatInputGroup::OnFirstFrame() {
    UIBase::OnFirstFrame();
    SetChildrenActive(IsOpened());
    for (const char* name :
         {"BottomLeftMenuGroup", "MenuListGroup", "CombatGroup", "InteractionHelperGroup", "ContextActionGroup"})
        if (const auto* object = UIManager::Instance()->FindTransform(name))
            if (auto* screen = object->Get<UIBase>())
                _hiddenWhenOpened.emplace_back(screen);
    _textList.SetBase(_lineBase);
    _textList.SetUseBase(true);
    _textList.Init();
    _textInput->SetPlaceholder(T::_("할 말을 입력하세요"));
    _textInput->Submitted.Add(*this, &ChatInputGroup::OnSubmit);
    engine::ui::EventListener::Get(*_touchBox).Clicked.Add(*this, [this](auto*) { Close(); });
    engine::ui::EventListener::Get(*_touchBox).Dragged.Add(*this, [this](auto*, engine::Vec2) {
        UITouches::SetCurrentUITouchEvent(false);
        Close();
    });

    auto& input = InputSystem::Instance();
    // The two commands differ only in whether the text field is selected at once.
    input.On(InputCommand::PopChat, *this, [this] { ShowTextInput(false); });
    input.On(InputCommand::PopChatImmediately, *this, [this] { ShowTextInput(true); });
    input.On(InputCommand::NextChannel, *this, [this] { SwitchChannel(1); });
    input.On(InputCommand::PreviousChannel, *this, [this] { SwitchChannel(-1); });
    // Messages also arrive while the chat is closed. Nothing is drawn then, since opening it draws
    // the lines anew.
    const auto refresh = [this] {
        if (IsOpened())
            ShowLines();
    };
    SocialSystem::Instance().ChatAdded.Add(*this, [refresh](const ChatStruct&) { refresh(); });
    ChatData::Conversation::MessagesUpdated.Add(*this, [refresh](const ChatData::Conversation&) { refresh(); });
    VisibleController()->Changed.Add(*this, [this](bool isVisible) {
        // Closing when this screen gets hidden lets TryClose bring the other screens back.
        if (!isVisible && IsOpened())
            Close();
    });
}

void ChatInputGroup::ShowTextInput(bool immediately) {
    if (!Visible() || HasOpendUI())
        return;
    UIBase::Open();
    // The step of 0 is there for the title and the lines. SwitchChannel returns at once unless the
    // screen is open, so Open has to come first.
    SwitchChannel(0);
    _textInput->SetValue("");
    _textInput->SetIsSelected(immediately);
}

bool ChatInputGroup::TryOpen() {
    KeyboardHeightChecker::KeyboardHeightUpdated.Add(*this, &ChatInputGroup::OnUpdateKeyboardHeight);
    for (const auto& screen : _hiddenWhenOpened)
        if (screen)
            screen->SetVisible(false, HiddenKey, 0);
    const bool isOpen = UIBase::TryOpen();
    // Called by hand because the signal may not fire before the keyboard next moves.
    OnUpdateKeyboardHeight(KeyboardHeightChecker::Height());
    return isOpen;
}

bool ChatInputGroup::TryClose() {
    _textInput->SetIsSelected(false);
    // Undoes what TryOpen did, so a closed chat is no longer moved by the keyboard.
    KeyboardHeightChecker::KeyboardHeightUpdated.Remove(*this);
    for (const auto& screen : _hiddenWhenOpened)
        if (screen)
            screen->SetVisible(true, HiddenKey, 0);
    return UIBase::TryClose();
}

void ChatInputGroup::OnScreenResized() {
    UIBase::OnScreenResized();
    if (!IsOpened())
        return;
    // Sets the width of the viewer, from which ShowLines takes the width of each line, so this
    // order matters.
    OnUpdateKeyboardHeight(KeyboardHeightChecker::Height());
    ShowLines();
}

void ChatInputGroup::OnUpdateKeyboardHeight(int height) {
    constexpr int Lowest = 20, Widest = 1100, Margin = 16;
    // At a screen width of 1000 the viewer gets 968; at 1280 the limit of 1100 applies.
    _viewerWidget->SetWidth(std::min(Widest, UIManager::ScreenWidth() - 2 * Margin));
    const int screen = UIManager::ScreenHeight();
    // The largest of keyboard, minimum and safe area wins. With a screen height of 720, a safe
    // area of 0.0625 and no keyboard, that is max(0, 20, 45) = 45, and the viewer stands at -360 +
    // 45 = -315.
    const int offset = std::max({height, Lowest, static_cast<int>(static_cast<float>(screen) * UIManager::SafeArea.Y)});
    const float bottom = -static_cast<float>(screen) / 2;
    UIUtility::SetPosition(*_viewerWidget, {0, bottom + static_cast<float>(offset), 0}, {0.5f, 0});
    // The offset is added so that the background also fills the space below the viewer.
    _backgroundSprite->SetDimensions(UIManager::ScreenWidth(), _viewerWidget->Height() + offset);
    UIUtility::SetPosition(*_backgroundSprite, {0, bottom, 0}, {0.5f, 0});
}

void ChatInputGroup::SwitchChannel(int amount) {
    if (!IsOpened())
        return;
    auto& system = SocialSystem::Instance();
    system.SwitchChannel(amount);
    const auto& channel = system.CurrentChannel();
    // A conversation starts with an empty name, so the former channel's title does not stay while
    // its own is fetched.
    SetChannelName(channel.Type == ChannelType::Conversation ? std::string() : T::GetName(channel.Type));
    // The title may come later, when this screen is gone or another channel is current. The
    // reference and the copied id catch both cases, and the late title is dropped.
    if (const auto conversation = system.GetConversation(channel.Id))
        conversation->GetTitle([self = engine::Ref(this), id = channel.Id](const std::string& title) {
            if (self && SocialSystem::Instance().CurrentChannel().Id == id)
                self->SetChannelName(title);
        });
    ShowLines();
}

void ChatInputGroup::SetChannelName(std::string_view text) {
    const auto& system = SocialSystem::Instance();
    const bool isPrivate = system.CurrentChannel().Type == ChannelType::Conversation;
    // A count of 0, which private channels get here, picks the format without the person icon
    // below.
    const auto listeners = isPrivate ? 0 : system.GetSubscriptionCount(system.CurrentChannel().Type);
    const std::string color = ToHex(isPrivate ? PresetColor::UIFriendlyPink : PresetColor::UISunglowYellow);
    _channelLabel->SetText(
        T::Format(listeners ? "[{1}]{0}[-] [icon=icon_person:0.8] {2}" : "[{1}]{0}[-]", text, color, listeners));
}

void ChatInputGroup::ShowLines() {
    const auto& system = SocialSystem::Instance();
    const auto& channel = system.CurrentChannel();
    const auto conversation = system.GetConversation(channel.Id);
    const bool isPrivate = channel.Type == ChannelType::Conversation;
    // Used for a private channel whose conversation is not found, so the loop simply has nothing
    // to draw.
    static const std::vector<ChatStruct> nothing;
    const auto& lines = !isPrivate ? system.ChattingList() : conversation ? conversation->Messages : nothing;
    constexpr int Margin = 12;
    _textList.BeginLoad();
    int count = 0;
    // Read from the end, so the limit keeps the last entries of the list.
    for (const ChatStruct& chat : std::views::reverse(lines)) {
        // The shared list mixes the channels and is filtered by type, while a conversation holds
        // only its own messages. Skipped entries do not count towards the limit.
        if ((!isPrivate && chat.Type != channel.Type) || chat.FindText().empty())
            continue;
        if (++count > _textListCount)
            break;
        engine::ui::Label& line = *_textList.GetNext();
        // The width is set before the text is measured, as it decides where the text wraps and so
        // how high the line becomes.
        line.SetWidth(_viewerWidget->Width() - 2 * Margin);
        line.SetText(T::Format("[{1}]{0}[-] [{3}]{2}[-] [size=16][888888]{4}[-][/size]", chat.Name,
                               ToHex(chat.GetNameColor()), chat.FindText(), ToHex(chat.GetMsgColor({})),
                               TimerSystem::Timeago(chat.Time)));
        line.SetHeight(static_cast<int>(std::ceil(line.PrintedSize().y)));  // it is placed now, not with the next frame
    }
    _textList.EndLoad();
    // The last entry was taken first, so stacking upwards puts older lines above newer ones.
    _textList.Reposition({0, 1, 0}, 6);
}

void ChatInputGroup::OnSubmit() {
    // Copied before Close, so nothing that closing does to the field can change what is sent.
    const std::string text = _textInput->Value();
    Close();
    SocialSystem::Instance().QuickSay(text, false);
}
}
