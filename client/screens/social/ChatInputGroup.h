#pragma once

#include <vector>

#include "social/ChatData.h"
#include "ui/UIBase.h"
#include "uikit/ListObjectPool.h"

namespace ChatData {
class Conversation;
}
namespace engine::ui {
class Label;
class TextInput;
class Widget;
}

namespace UI::ChatInput {

// A field right above the keyboard, to say something without leaving the world. What was said last stands over it.
class ChatInputGroup : public UIBase {
public:
    void Open() override { ShowTextInput(true); }
    void ShowTextInput(bool immediately);  // with the keyboard at once, or only after a touch

    void OnFirstFrame() override;

    REFLECTED_COMPONENT(ChatInputGroup)

protected:
    bool TryOpen() override;
    bool TryClose() override;
    void OnScreenResized() override;

private:
    void SwitchChannel(int amount);
    void SetChannelName(std::string_view text);
    void ShowLines();
    void OnUpdateKeyboardHeight(int height);
    void OnSubmit();

    engine::Ref<engine::ui::Widget> _backgroundSprite;
    engine::Ref<engine::ui::Widget> _viewerWidget;
    engine::Ref<engine::ui::TextInput> _textInput;
    engine::Ref<engine::ui::Label> _lineBase;
    engine::Ref<engine::ui::Label> _channelLabel;
    engine::Ref<engine::SceneObject> _touchBox;  // the rest of the screen
    int _textListCount = 4;

    ListObjectPool<engine::ui::Label> _textList;  // the newest first, and lowest
    std::vector<engine::Ref<UIBase>> _hiddenWhenOpened;
};
}
