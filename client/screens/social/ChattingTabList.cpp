/*
 * Shows one tab for each allowed chat channel, then one for each conversation, and last the tab
 * that starts a new one. An update only raises a flag and the late frame does the rebuild, so a
 * burst of messages costs one pass. The position of a tab is the key shared by clicks and
 * selection: positions below the size of _filters are channels, the others are rooms, counted from
 * there.
 */
#include "social/ChattingTabList.h"

#include <algorithm>

#include "core/Enums.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/text/Concat.h"
#include "engine/ui/DragScrollView.h"
#include "social/ChattingTabWidget.h"
#include "social/SocialSystem.h"
#include "text/T.h"
#include "ui/UIManager.h"
#include "uikit/scroll/KScrollView.h"
#include "uikit/scroll/ListDirection.h"

using ChatData::ChatFilterType;
using L10N::T;

namespace UI {

REFLECT_COMPONENT(ChattingTabList, engine::Component, FIELDS(_scrollView, _tab, _makeRoomTab), CALLS())

void ChattingTabList::OnCreate() {
    _tabs.SetBase(_tab);
    _tabs.Init([this](ChattingTabWidget& tab) {
        tab.Clicked.Add(*this, [this, &tab] {
            // The position is looked up at the click, because a pooled tab may show something else
            // after a rebuild. With 5 filters, tab 6 is room 1.
            const auto index = static_cast<std::size_t>(_tabs.IndexOf(&tab));
            if (index < _filters.size())
                FilterTabClicked(_filters[index]);
            else if (index < _filters.size() + _roomInfos.size())
                ChatRoomClicked(ConversationPtr(_roomInfos[index - _filters.size()]));
        });
    });
    _makeRoomTab->Clicked.Add(*this, [this] { MakeRoomTabClicked(); });
    _makeRoomTab->Set(T::_("새 대화"), "", false, false);
    ChatData::Conversation::MessagesUpdated.Add(*this,
                                                [this](const ChatData::Conversation&) { UpdateConversations(); });
}

void ChattingTabList::OnEnable() {
    UIManager::AddOnScreenResized(*this, [this] {
        using enum engine::ui::ScrollMovement;
        // The list turns with the screen, and the flag then has it filled and laid out again.
        Turn(*_scrollView, UIManager::IsPortrait ? Horizontal : Vertical);
        _needUpdate = true;
    });
}

void ChattingTabList::OnDisable() {
    UIManager::ScreenResized.Remove(*this);
}

void ChattingTabList::OnLateFrame() {
    // The flag falls before the rebuild starts, so a request raised during it is kept for the next
    // frame.
    if (std::exchange(_needUpdate, false))
        Rebuild();
}

void ChattingTabList::Rebuild() {
    const auto& system = SocialSystem::Instance();
    _filters.clear();
    _roomInfos.clear();
    _scrollView->Widgets.clear();
    _tabs.BeginLoad();
    const auto add = [this]() -> ChattingTabWidget& {
        ChattingTabWidget& tab = *_tabs.GetNext();
        _scrollView->Widgets.emplace_back(tab.Widget());
        return tab;
    };
    for (const ChatFilterType filter : Utils::Enums<ChatFilterType>::All()) {
        const auto channel = SocialSystem::ConvertToChannelType(filter, SocialSystem::ChannelType::Invalid);
        if (!SocialSystem::IsAllowedChannel(channel))
            continue;
        const auto listeners = system.GetSubscriptionCount(channel);
        const bool isPushOff = SocialSystem::IsKindOfClanChannelFilter(filter) && !system.IsClanPushEnabled(filter);
        add().Set(T::GetName(filter), listeners ? engine::Concat("[icon=icon_person:0.8] ", listeners) : std::string(),
                  isPushOff, system.ChannelInfo.IsHidden(filter));
        // Pushed in the same pass as its tab, so both have the same index; a channel that is not
        // allowed takes neither.
        _filters.push_back(filter);
    }
    for (const auto& [id, conversation] : system.Conversations())
        _roomInfos.push_back(conversation);
    // Newest first. Rooms with equal times keep the order in which they were collected.
    std::ranges::stable_sort(_roomInfos, std::greater(), [](const auto& room) { return room->GetLastestUpdateTime(); });
    for (const ConversationPtr& room : _roomInfos)
        add().Set(room, system.ChannelInfo.IsHidden(*room));
    _tabs.EndLoad();
    // This tab is not from the pool, so no index ever leads to it.
    _scrollView->Widgets.emplace_back(_makeRoomTab->Widget());
    _scrollView->Reposition();
    ShowSelection();
}

void ChattingTabList::Select(ChatFilterType type) {
    _selectedType = type;
    _selectedId.clear();
    ShowSelection();
}

void ChattingTabList::Select(const std::string& conversationId) {
    // A channel tab is lit only while this is empty. An id without a room therefore leaves every
    // tab unlit.
    _selectedId = conversationId;
    ShowSelection();
}

void ChattingTabList::ShowSelection() {
    for (int i = 0; i < _tabs.Count(); ++i) {
        const auto index = static_cast<std::size_t>(i);
        const bool isFilter = index < _filters.size();
        _tabs[i]->SetSelected(isFilter ? _selectedId.empty() && _filters[index] == _selectedType
                                       : _roomInfos[index - _filters.size()]->Id == _selectedId);
    }
}
}
