/*
 * Opens the notes of an island's board and sends new ones. An interaction with the board reaches
 * Open, which keeps the board's key, and TryOpen then asks the gateway for the notes. OnSubmit
 * sends a note to that key and, once it is confirmed, loads the notes again. Answers can come
 * after the window has closed, so their handlers check IsOpened before they touch the widgets.
 */
#include "map/CampPinboardGroup.h"

#include "buildings/Artifact.h"
#include "core/Question.h"
#include "core/Session.h"
#include "engine/app/Platform.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/text/Concat.h"
#include "engine/text/UrlPart.h"
#include "engine/ui/TextInput.h"
#include "engine/ui/Widget.h"
#include "interaction/InteractionObject.h"
#include "interaction/InteractionSystem.h"
#include "messages/social/Pinboard.h"
#include "net/Connections.h"
#include "net/ProtocolMessages.h"
#include "social/PinboardLineList.h"
#include "text/T.h"
#include "ui/UIManager.h"
#include "uikit/LoadingRingWidget.h"
#include "uikit/PopupGroup.h"
#include "uikit/SelectableButton.h"

using L10N::T;

namespace UI {

REFLECT_COMPONENT(CampPinboardGroup, UIBase, FIELDS(_mainWidget, _pinboardLineList, _noData, _textInput, _submitButton),
                  CALLS())

void CampPinboardGroup::OnFirstFrame() {
    UIBase::OnFirstFrame();
    InteractionSystem::Instance().AddInteractionHandler(
        InteractionData::Interaction::ReadPinboard, [self = engine::Ref(this)](const InteractionObject& target) {
            // The cast gives null for a target that is no Artifact, and the interaction is then
            // ignored.
            auto* board = dynamic_cast<Artifact*>(target.ImmovableTarget());
            if (self && board)
                self->Open(*board);
        });
    _textInput->SetPlaceholder(T::_("남길 말을 입력하세요"));
    _textInput->Submitted.Add(*this, &CampPinboardGroup::OnSubmit);
    _submitButton->SetText(T::_("전송"));
    _submitButton->Clicked.Add(*this, &CampPinboardGroup::OnSubmit);
}

void CampPinboardGroup::Open(Artifact& board) {
    // Only the key is kept, not the board, so sending a note later doesn't depend on the object
    // still being there. The inherited Open leaves the key as it is, and OnSubmit sends nothing
    // while its EntityId is empty.
    _board = board.GetPropKey();
    Open();
}

bool CampPinboardGroup::TryOpen() {
    if (!UIBase::TryOpen())
        return false;
    RequestPinboardContents(true);
    if (engine::Platform::Current().Is == engine::Platform::Kind::Desktop)
        _textInput->SetIsSelected(true);  // elsewhere a keyboard would cover the notes
    return true;
}

bool CampPinboardGroup::TryClose() {
    // The ring has to go here, because an answer that finds the window closed returns before it
    // would remove it.
    ShowLoadingRing(false);
    return UIBase::TryClose();
}

void CampPinboardGroup::RequestPinboardContents(bool clear) {
    // Opening clears the old notes at once. After a note is sent they stay in view until the new
    // answer replaces them.
    if (clear)
        _pinboardLineList->Clear();
    _noData->SetActive(false);
    ShowLoadingRing(true);
    Utils::Question::Ask<PinboardLineList::ReadPinboard>(
        engine::Concat(Session::GatewayUrl, "/regions/", engine::EscapeUrlPart(Session::Region.Id), "/pinboard"),
        [this](const Utils::Question&, const PinboardLineList::ReadPinboard& notes) {
            if (!IsOpened())
                return;
            ShowLoadingRing(false);
            _pinboardLineList->Refresh(notes);
            _noData->SetActive(_pinboardLineList->Count() == 0);
        },
        {.Request = {.Owner = this}, .NeverEnds = true, .IsAwaited = true});
}

void CampPinboardGroup::ShowLoadingRing(bool isShown) {
    // There may be no popup group or ring yet; loading then goes on without one.
    auto* ring = UIManager::Popup() ? UIManager::Popup()->LoadingRing() : nullptr;
    if (!ring)
        return;
    if (isShown)
        ring->AttachToWidget(_mainWidget->Object());
    else
        ring->DetachFromWidget(_mainWidget->Object());
}

void CampPinboardGroup::OnSubmit() {
    const std::string content = _textInput->Value();
    // The text is copied before the field is emptied, which also keeps a second submit from
    // sending it twice. Input of only spaces and line breaks is dropped here and not put back.
    _textInput->SetValue("");
    if (content.find_first_not_of(" \n") == std::string::npos || _board.EntityId.empty())
        return;
    Connections::Frontend()
        .Send(Messages::WriteToRegionPinboard{_board.EntityId, _board.Tile, Session::PlayerId, content})
        .On<Messages::OK>(*this,
                          [this](const Messages::OK&) {
                              if (IsOpened())
                                  RequestPinboardContents(false);
                          })
        .Rest(*this, [this, content](const R7Network::Packet&) {  // he may send it again
            // The failed text returns only to an empty field, so that anything typed in the
            // meantime is not overwritten.
            if (IsOpened() && _textInput->Value().empty())
                _textInput->SetValue(content);
        });
}
}
