#pragma once

#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "engine/events/Signal.h"
#include "engine/objects/SceneObject.h"
#include "social/ChatData.h"
#include "uikit/ListObjectPool.h"

namespace ChatData {
class Conversation;
}
class KWidgetScrollView;

namespace UI {

class ChattingTabWidget;

// The channels, below them the private chats, the liveliest first, and a tab that begins a new one.
class ChattingTabList : public engine::Component {
public:
    using ConversationPtr = std::shared_ptr<ChatData::Conversation>;

    engine::Signal<ChatData::ChatFilterType> FilterTabClicked;
    engine::Signal<const ConversationPtr&> ChatRoomClicked;
    engine::Signal<> MakeRoomTabClicked;

    void UpdateConversations() { _needUpdate = true; }  // in this frame still, but once
    void Select(ChatData::ChatFilterType type);
    void Select(const std::string& conversationId);

    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override;
    void OnLateFrame() override;

    REFLECTED_COMPONENT(ChattingTabList)

private:
    void Rebuild();
    void ShowSelection();

    engine::Ref<KWidgetScrollView> _scrollView;
    engine::Ref<ChattingTabWidget> _tab;  // the first of all
    engine::Ref<ChattingTabWidget> _makeRoomTab;
    ListObjectPool<ChattingTabWidget> _tabs;
    std::vector<ChatData::ChatFilterType> _filters;  // of the first tabs
    std::vector<ConversationPtr> _roomInfos;         // of those that follow
    bool _needUpdate = true;
    ChatData::ChatFilterType _selectedType{};
    std::string _selectedId;  // empty while a channel is selected
};
}
