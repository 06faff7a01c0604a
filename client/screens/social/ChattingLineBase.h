#pragma once

#include <string>

#include "engine/events/Signal.h"
#include "engine/objects/SceneObject.h"
#include "engine/ui/TouchHandler.h"
#include "social/ChatData.h"

namespace engine::ui {
class Label;
class Sprite;
class Widget;
}
class Selectable;

namespace UI {

// What one speaker said in a row. A tap on it shows who he is.
class ChattingLineBase : public engine::Component, public engine::ui::TouchHandler {
public:
    engine::Signal<const std::string&> NameLabelClicked;
    engine::Signal<const ChatData::ChatStruct&> SharedPointButtonClicked;

    void SetText(const ChatData::ChatStruct& chat, int width);
    bool Continues(const ChatData::ChatStruct& chat) const;  // the line can be added to this one
    void AppendText(const ChatData::ChatStruct& chat);
    void SetWidth(int width);
    engine::ui::Widget& Widget() const { return *_widget; }

    void OnCreate() override;
    void OnClick() override;

    REFLECTED_COMPONENT(ChattingLineBase)

private:
    void SetEventMessage(const ChatData::ChatStruct& chat);
    void SetEventText(const std::vector<std::string>& names);
    void UpdateLayout();

    engine::Ref<engine::ui::Widget> _widget;
    engine::Ref<engine::ui::Label> _nameLabel;
    engine::Ref<engine::ui::Label> _textLabel;
    engine::Ref<engine::SceneObject> _sttIcon;  // the text was spoken
    engine::Ref<Selectable> _buttonSharedPoint;
    int _verticalPadding = 10;
    int _textLeftMargin = 12;
    int _textRightMargin = 16;
    ChatData::ChatStruct _chatData;  // the first one
    std::string _text;
    int _width = 0;
};
}
