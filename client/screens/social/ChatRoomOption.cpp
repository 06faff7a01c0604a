/*
 * Lists the members of one conversation and passes three button clicks on as signals. Set must
 * come before FillData, which counts and lists the ids stored there.
 */
#include "social/ChatRoomOption.h"

#include "engine/objects/ReflectComponent.h"
#include "engine/ui/Label.h"
#include "social/Conversation.h"
#include "social/PlayerInfoWidget.h"
#include "text/T.h"
#include "uikit/SelectableButton.h"

using L10N::T;

namespace UI {

REFLECT_COMPONENT(ChatRoomOption, TooltipBase,
                  FIELDS(_textMemberCount, _scrollView, _inviteButton, _renameButton, _exitButton), CALLS())

void ChatRoomOption::OnAwake() {
    SoundType = UISound::GroupType::NoSound;
    _view = &_scrollView->Initialize<std::string, PlayerInfoWidget>([](PlayerInfoWidget& row, const std::string& id) {
        row.Set(id);
        row.SetActions({}, {});
    });
    // The click handler keeps a reference to the signal, so raise must be given members of this
    // object and not temporaries.
    const auto raise = [this](SelectableButton& button, const engine::Signal<>& event) {
        button.Clicked.Add(*this, [this, &event] {
            // Hidden first, so that the tooltip is out of the way when a listener opens something
            // else.
            Hide();
            event();
        });
    };
    raise(*_inviteButton, OnInvite);
    raise(*_renameButton, OnRename);
    raise(*_exitButton, OnExit);
}

void ChatRoomOption::Set(const ChatData::Conversation& conversation) {
    _entityIds = conversation.GetEntityIds();
}

void ChatRoomOption::FillData() {
    _textMemberCount->SetText(T::_("참여자 <em>{0}</em>", _entityIds.size()));
    _view->SetList(_entityIds);
    _scrollView->ResetPosition();
}
}
