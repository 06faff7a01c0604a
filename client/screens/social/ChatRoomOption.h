/*
 * Declares a tooltip that shows a conversation's members and leaves inviting, renaming and leaving
 * to whoever listens to its signals.
 */
#pragma once

#include <string>

#include "ui/TooltipBase.h"
#include "uikit/scroll/KInfiniteScrollView.h"

namespace ChatData {
class Conversation;
}
namespace engine::ui {
class Label;
}
class SelectableButton;

namespace UI {

class PlayerInfoWidget;

// Who is in a private chat, and what the player can do with it.
class ChatRoomOption : public TooltipBase {
public:
    engine::Signal<> OnInvite;
    engine::Signal<> OnRename;
    engine::Signal<> OnExit;

    void Set(const ChatData::Conversation& conversation);  // before it is shown

    REFLECTED_COMPONENT(ChatRoomOption)

protected:
    void OnAwake() override;
    void FillData() override;

private:
    engine::Ref<engine::ui::Label> _textMemberCount;
    engine::Ref<KInfiniteScrollView> _scrollView;
    engine::Ref<SelectableButton> _inviteButton;
    engine::Ref<SelectableButton> _renameButton;
    engine::Ref<SelectableButton> _exitButton;
    // Made by _scrollView in OnAwake and null until then, so FillData can't run earlier.
    KInfiniteScrollView::View<std::string, PlayerInfoWidget>* _view = nullptr;
    // Ids taken by Set; FillData reads these and doesn't ask the conversation again.
    std::vector<std::string> _entityIds;
};
}
