/*
 * Turns chats into pooled line widgets and stacks them in a scroll view. Set refills the whole
 * list and Append adds one chat; both just mark the list as changed, and the late frame then lays
 * it out once, however many chats came. A drag releases the scroll lock, and Set takes it up
 * again.
 */
#include "social/ChatLineList.h"

#include "engine/objects/ReflectComponent.h"
#include "engine/ui/DragScrollView.h"
#include "engine/ui/Widget.h"
#include "social/ChattingLineBase.h"
#include "social/PlayerInfoPopup.h"
#include "social/SocialSystem.h"
#include "uikit/scroll/KScrollView.h"

using ChatData::ChatStruct;

namespace UI {

REFLECT_COMPONENT(ChatLineList, engine::Component, FIELDS(_scrollView, _chatLineBase), CALLS())

void ChatLineList::OnCreate() {
    _pool.SetBase(_chatLineBase);
    _pool.Init([this](ChattingLineBase& line) {
        line.NameLabelClicked.Add(*this, [](const std::string& id) { PlayerInfoPopup::RequestShow(id); });
        line.SharedPointButtonClicked.Add(*this, [this](const ChatStruct& chat) { SharedPointButtonClicked(chat); });
    });
    _scrollView->ScrollView()->DragStarted.Add(*this, [this] { ChattingScrollLock = false; });
}

void ChatLineList::Set(const std::vector<ChatStruct>& chats, ChatData::ChatFilterType type,
                       const std::string& filterId) {
    _pool.Clear();
    _chattingLines.clear();
    ChattingScrollLock = true;
    for (const ChatStruct& chat : chats)
        if (SocialSystem::IsVisibleChat(chat, type, filterId))
            AppendLine(chat);
    _hasChanged = true;
}

void ChatLineList::Append(const ChatStruct& chat) {
    AppendLine(chat);
    _hasChanged = true;
}

void ChatLineList::AppendLine(const ChatStruct& chat) {
    const bool isEvent = chat.MsgType() == ChatStruct::ChatMsgType::ChannelUpdated;
    // An event passes without text, because the line makes its own from the names.
    if (chat.FindText().empty() && !isEvent)
        return;
    // A chat joined to the newest line takes no object and doesn't count towards the limit.
    if (!_chattingLines.empty() && _chattingLines.back()->Continues(chat))
        return _chattingLines.back()->AppendText(chat);
    ChattingLineBase* line = nullptr;
    if (_chattingLines.size() < MaxChatLineObjectCount) {
        line = _pool.Add();
    } else {
        // With 70 lines the oldest leaves the front and is filled again at the back, so the order
        // holds.
        line = _chattingLines.front();
        _chattingLines.erase(_chattingLines.begin());
    }
    line->SetText(chat, _width);
    _chattingLines.push_back(line);
}

// The view gets its width only when the screen has been laid out.
void ChatLineList::OnLateFrame() {
    const int width = static_cast<int>(_scrollView->ViewBreadth());
    // exchange stores the new width and yields the old: from 0 to 400 it compares 0 with 400, so
    // lines filled before the layout are corrected.
    if (std::exchange(_width, width) != width) {
        for (ChattingLineBase* line : _chattingLines)
            line->SetWidth(width);
        _hasChanged = true;
    }
    if (std::exchange(_hasChanged, false))
        Layout();
}

void ChatLineList::Layout() {
    _scrollView->Widgets.clear();
    for (ChattingLineBase* line : _chattingLines)
        _scrollView->Widgets.emplace_back(&line->Widget());
    _scrollView->Reposition();
    if (ChattingScrollLock && !_chattingLines.empty())
        _scrollView->MoveToEnd(static_cast<int>(_chattingLines.size()) - 1, true);
}
}
