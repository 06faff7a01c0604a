#pragma once

#include <memory>
#include <string>

#include "social/ChatData.h"
#include "ui/UIBase.h"

namespace ChatData {
class Conversation;
}
namespace engine::ui {
class Label;
class Sprite;
class TextInput;
class Widget;
}
class Selectable;
class SelectableButton;

namespace UI {

class ChatLineList;
class ChatRoomOption;
class ChattingTabList;

// The chat window: one channel or one private chat, and a field to speak.
class ChattingGroup : public UIBase {
public:
    using ConversationPtr = std::shared_ptr<ChatData::Conversation>;

    std::string_view UriAttribute() const override { return "Chat"; }

    void Open() override;  // where the player was
    void Open(ChatData::ChatFilterType type, const std::string& filterId);
    void Open(const ConversationPtr& conversation);
    void Open(const std::string& entityId);  // the private chat with that player

    void AppendFullChatLine(const ChatData::ChatStruct& chat);  // whatever the list shows

    void OnFirstFrame() override;

    REFLECTED_COMPONENT(ChattingGroup)

protected:
    bool TryOpen() override;
    bool TryClose() override;
    void OnScreenResized() override;

private:
    void Show();
    void SetFilterType(ChatData::ChatFilterType type);
    void SetConversation(const ConversationPtr& conversation);
    void ListenToChat();
    void RefreshChattingList();
    void RefreshHeader();
    void ShowReaders();
    void OnChannelsChanged();
    void OnMessagesUpdated(ChatData::Conversation& conversation);
    void LeaveUnknownConversation(const std::string& id);

    void TogglePush();
    void ToggleHide();
    void ShowRoomOptions();
    void MakeRoom();
    void Invite();
    void Rename();
    void Exit();

    void OnSubmitOrReconnect();
    void ShowWhereHeSpeaks();
    void EnableInput(bool isEnabled);

    engine::Ref<ChattingTabList> _tabList;
    engine::Ref<ChatLineList> _chatLineList;
    engine::Ref<engine::ui::Label> _readersLabel;  // who will read the first line
    engine::Ref<engine::ui::Label> _titleLabel;
    engine::Ref<ChatRoomOption> _chatRoomOption;
    engine::Ref<Selectable> _chatRoomOptionButton;
    engine::Ref<Selectable> _pushButton;
    engine::Ref<Selectable> _hideButton;
    engine::Ref<engine::ui::Sprite> _pushStateSprite;
    engine::Ref<engine::ui::Sprite> _hideStateSprite;
    engine::Ref<engine::ui::TextInput> _inputLabel;
    engine::Ref<engine::ui::Widget> _inputBg;
    engine::Ref<SelectableButton> _sendButton;

    ChatData::ChatFilterType _filterType = ChatData::ChatFilterType::Region;
    std::string _filterId;              // only lines of this speaker; empty for all
    ConversationPtr _conversation;      // null while a channel is shown
    ConversationPtr _lastConversation;  // to come back to
};
}
