#pragma once

#include <string>
#include <vector>

#include "engine/events/Signal.h"
#include "engine/objects/SceneObject.h"
#include "social/ChatData.h"
#include "uikit/ListObjectPool.h"

class KWidgetScrollView;

namespace UI {

class ChattingLineBase;

// The lines of a channel or a conversation, the newest at the foot. It follows them until the player looks back.
class ChatLineList : public engine::Component {
public:
    static constexpr int MaxChatLineObjectCount = 70;

    engine::Signal<const ChatData::ChatStruct&> SharedPointButtonClicked;
    bool ChattingScrollLock = true;  // the newest line stays in sight

    void Set(const std::vector<ChatData::ChatStruct>& chats, ChatData::ChatFilterType type,
             const std::string& filterId);
    void Append(const ChatData::ChatStruct& chat);
    bool IsEmpty() const { return _chattingLines.empty(); }

    void OnCreate() override;
    void OnLateFrame() override;

    REFLECTED_COMPONENT(ChatLineList)

private:
    void AppendLine(const ChatData::ChatStruct& chat);
    void Layout();

    engine::Ref<KWidgetScrollView> _scrollView;
    engine::Ref<ChattingLineBase> _chatLineBase;
    ListObjectPool<ChattingLineBase> _pool;
    std::vector<ChattingLineBase*> _chattingLines;  // the oldest first
    bool _hasChanged = false;
    int _width = 0;  // of the lines
};
}
