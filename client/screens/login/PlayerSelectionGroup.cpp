/*
 * Ties the slot list, the preview page and PlayerSelectionSystem together. Opening the window asks
 * the system for the accounts; the system's AccountsUpdated signal refills the list, and a slot
 * chosen there is passed to the preview. The list's button ends in OnButton, which picks the shop,
 * a new character or a change of character by the type of the slot. The window keeps no accounts
 * of its own: it asks the system for them when it needs them.
 */
#include "login/PlayerSelectionGroup.h"

#include "core/Session.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/ui/Widget.h"
#include "login/PlayerPreviewPage.h"
#include "login/PlayerSelectionSystem.h"
#include "text/T.h"
#include "ui/UIManager.h"
#include "ui/UIUtility.h"
#include "uikit/MessageBox.h"

using L10N::T;
using SlotType = UI::PlayerSlotNode::SlotType;

namespace UI {

REFLECT_COMPONENT(PlayerSelectionGroup, UIBase, FIELDS(_playerList, _playerPreviewPage), CALLS())

void PlayerSelectionGroup::OnFirstFrame() {
    _playerList->ButtonClicked.Add(*this, &PlayerSelectionGroup::OnButton);
    _playerList->SlotSelected.Add(
        *this, [this](SlotType type, const Clusters::PlayerInfo* player) { _playerPreviewPage->Set(type, player); });
    // The slots are filled through this signal. The callback in Open only learns whether the
    // request went well.
    PlayerSelectionSystem::Instance().AccountsUpdated.Add(*this, &PlayerSelectionGroup::OnAccountsUpdated);
}

// The character stands beside the list, or above it.
void PlayerSelectionGroup::OnScreenResized() {
    // In portrait the list takes the lower half at full width less 24, and the preview the upper
    // half. Otherwise the list takes the left 46% and ends 96 below the top, and the preview has
    // the rest of the width.
    UIBase::OnScreenResized();
    constexpr float ListShare = 0.46f;
    const bool isPortrait = UIManager::IsPortrait;
    auto* list = _playerList->Object().Get<engine::ui::Widget>();
    auto* preview = _playerPreviewPage->Object().Get<engine::ui::Widget>();
    list->Anchor.Right.Relative = isPortrait ? 1 : ListShare;
    list->Anchor.Right.Absolute = isPortrait ? -24 : 0;
    list->Anchor.Top.Relative = isPortrait ? 0.5f : 1;
    list->Anchor.Top.Absolute = isPortrait ? 0 : -96;
    preview->Anchor.Left.Relative = isPortrait ? 0 : ListShare;
    preview->Anchor.Bottom.Relative = isPortrait ? 0.5f : 0;
    engine::ui::UpdateAnchorsBelow(Object());
}

// The list that is there stays when the gateway does not answer.
void PlayerSelectionGroup::Open() {
    // Goes before the request, so that even an answer that came at once would find the sign on and
    // switch it off.
    _playerList->ShowLoading(true);
    // The window may be gone when the answer comes, hence the Ref that is tested first.
    PlayerSelectionSystem::Instance().UpdateAccounts([self = engine::Ref(this)](bool isDone) {
        if (!self)
            return;
        self->_playerList->ShowLoading(false);
        if (isDone)
            self->_playerList->Select(Session::PlayerId);
        else
            UIManager::SystemMsg(T::_("캐릭터 목록을 가져오지 못했습니다. 잠시 후 다시 시도해주세요."), 3);
    });
    UIBase::Open();
}

void PlayerSelectionGroup::OnAccountsUpdated(const std::vector<Clusters::PlayerInfo>& players) {
    const PlayerSelectionSystem& system = PlayerSelectionSystem::Instance();
    // Filling a slot anew does not touch its selection, so a slot that is still selected may now
    // hold someone else or nobody. The preview is therefore given what the slot holds now.
    _playerList->Set(players, system.EmptySlotCount, system.PlayerSlotCount, system.LockedSlotCount,
                     system.PlayerSlotExceeded);
    if (const PlayerSlotNode* selected = _playerList->GetSelectedNode())
        _playerPreviewPage->Set(selected->Type(), selected->PlayerInfo());
}

void PlayerSelectionGroup::OnButton(SlotType type, const std::string& playerEntityId) {
    PlayerSelectionSystem& system = PlayerSelectionSystem::Instance();
    if (type == SlotType::Locked) {
        UIUtility::OpenUri("", "ui://Shop/TabType/Package");
        return;
    }
    if (type == SlotType::Empty) {
        // These are positions in the list of answers below, so the two must keep the same order.
        // The third answer, 2, matches neither name, and nothing is created.
        enum { SkipPrologue, PlayPrologue };
        const std::vector<MessageBox::ButtonText> answers{
            {std::string(T::_("건너뛰기")), true}, std::string(T::_("진행")), std::string(T::_("생성 취소"))};
        UIManager::MessageBox()->Show(
            T::_("<em>프롤로그</em>를 건너뛰시겠습니까?"),
            [&system](int answer) {
                if (answer == SkipPrologue || answer == PlayPrologue)
                    system.CreateNewPlayer(answer == SkipPrologue);
            },
            answers);
        return;
    }
    // Looked up by id at the moment of the press; an id that the system does not know ends here
    // without a message.
    const Clusters::PlayerInfo* player = system.FindPlayerInfo(playerEntityId);
    if (!player)
        return;
    if (!player->IsSoftDeleted())
        return system.ChangePlayer(playerEntityId);
    // Agreeing leads to the same ChangePlayer as for any other character. The callback keeps the
    // id and not the pointer, because the accounts may be updated while the box is open.
    UIManager::MessageBox()->Show(T::_("캐릭터 삭제를 취소하시겠습니까?"), PlayerPreviewPage::GetRemainingText(*player),
                                  [&system, playerEntityId](bool isOk) {
                                      if (isOk)
                                          system.ChangePlayer(playerEntityId);
                                  });
}
}
