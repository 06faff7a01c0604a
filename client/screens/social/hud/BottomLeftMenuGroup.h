#pragma once

#include <string>

#include "ui/UIBase.h"

namespace Logic::Social {
class Emoticon;
}
namespace UI::EmotionSelector {
class EmotionSelector;
}
class CommunicationButton;
class CountableNotificationLabel;
class LineChatWidget;
class QuickChatSelector;
class RectLayoutComponent;

// The buttons with which the player talks: emoticons, chat and the keyboard.
class BottomMenuWidget : public engine::Component {
public:
    static constexpr float DrawTime = 10;  // seconds of drawing for others

    bool IsEmotionSelectorVisible() const;
    ::CommunicationButton* CommunicationButton() const { return _communicationButton; }
    engine::SceneObject* FindEmoticonWidget(std::string_view key) const;  // null for none
    void EnableDrawMode(bool isOn);

    void OnFirstFrame() override;

    REFLECTED_COMPONENT(BottomMenuWidget)

private:
    void SetEmoticonButton(const Logic::Social::Emoticon* emoticon);
    void ClickEmotion();
    void HoldEmotion();
    void ShowNewCount();
    void ShowNewEmotions();
    void OnClickQuickChat(std::string_view phrase);
    void SetButtonComment(std::string_view title, std::string_view comment, float visibleTime);

    engine::Ref<::CommunicationButton> _communicationButton;
    engine::Ref<::CommunicationButton> _quickChatButton;
    engine::Ref<::CommunicationButton> _keyboardButton;
    engine::Ref<UI::EmotionSelector::EmotionSelector> _emotionSelector;
    engine::Ref<QuickChatSelector> _quickChatSelector;
    engine::Ref<CountableNotificationLabel> _chatNewCountLabel;
    engine::Ref<engine::SceneObject> _emotionNewSprite;
    engine::Ref<engine::SceneObject> _speech;  // only on devices that understand speech
    std::string _playedLastEmoticon;           // its key
};

// The lower left of the HUD: the newest line of chat, and the buttons to answer.
class BottomLeftMenuGroup : public UIBase {
public:
    ::BottomMenuWidget* BottomMenuWidget() const { return _bottomMenuWidget; }

    void OnFirstFrame() override;

    REFLECTED_COMPONENT(BottomLeftMenuGroup)

private:
    void Place();

    engine::Ref<::BottomMenuWidget> _bottomMenuWidget;
    engine::Ref<LineChatWidget> _lineChatWidget;
    engine::Ref<engine::ui::Widget> _buttonRow;
};
