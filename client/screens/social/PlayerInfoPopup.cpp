/*
 * Shows a player's details with a grid of buttons for what can be done with him. RequestShow
 * fetches the data and stores a copy in _playerInfo, which the rest of the popup works from.
 * FillData picks the buttons by the social state, UpdateLayout places them, and a tap goes through
 * _buttonTypes to DoButtonClick. Changes of friendship, following and blocking go to SocialSystem
 * with a message from Tell, and its update signal marks the popup as changed.
 */
#include "social/PlayerInfoPopup.h"

#include "clans/ClanInfoPopup.h"
#include "clans/ClanSystem.h"
#include "engine/app/Time.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/text/Concat.h"
#include "engine/ui/Label.h"
#include "engine/ui/TextureWidget.h"
#include "estates/EstateSystem.h"
#include "market/shop/UIModelViewer.h"
#include "menus/MenuSystem.h"
#include "player/appearance/PortraitBuilder.h"
#include "social/ChattingGroup.h"
#include "social/PartySystem.h"
#include "social/PlayerInfoManager.h"
#include "social/SendReportPopup.h"
#include "social/SocialSystem.h"
#include "social/TimelineLogGroup.h"
#include "text/T.h"
#include "ui/UIManager.h"
#include "uikit/MessageBox.h"
#include "uikit/PopupGroup.h"
#include "uikit/SelectableButton.h"

using L10N::T;
using Player::PlayerInfo;

namespace UI {

REFLECT_COMPONENT(PlayerInfoPopup, TooltipBase,
                  FIELDS(_preview, _portrait, _textName, _textLevel, _textClanName, _textCurrentRegionName,
                         _textReturningRegionName, _buttonBase, _buttonsCountPerLine, _headHeight),
                  CALLS())

namespace {}

// The id is copied into the closure, but format stays a view, so its text must outlive the
// closure. The name is looked up only when the closure runs, and without valid cached data nothing
// is said.
std::function<void()> PlayerInfoPopup::Tell(std::string_view format, const std::string& entityId) {
    return [format, entityId] {
        const PlayerInfo& info = PlayerInfoManager::GetCachedPlayerInfoOrEmpty(entityId);
        if (info.Valid)
            UIManager::SystemMsg(T::_(format, info.GetNameFreq(21)), 3);
    };
}

// The popup is looked up inside the callback, when the answer is there, so no pointer to it has to
// survive the wait. Invalid data or a missing popup group ends it without a word.
void PlayerInfoPopup::RequestShow(const std::string& entityId) {
    PlayerInfoManager::RequestPlayerInfo(entityId, [](const PlayerInfo& info) {
        PopupGroup* popups = UIManager::Popup();
        auto* popup = info.Valid && popups ? popups->Tooltip<PlayerInfoPopup>() : nullptr;
        if (!popup)
            return;
        // Has to be set before Show, because FillData and OnShow read the player from here.
        popup->_playerInfo = info;
        popup->AutoPosition = false;
        popup->Show(engine::Vec2(0));
    });
}

void PlayerInfoPopup::OnAwake() {
    _buttons.SetBase(_buttonBase);
    _buttons.Init([this](SelectableButton& button) {
        button.Clicked.Add(*this, [this, &button] {
            // The time is shared by all buttons and moves only with an accepted tap. Of taps at
            // 10.0, 10.3 and 10.6 seconds the first and the third count, so steady tapping does
            // not lock the buttons.
            constexpr double TooSoon = 0.5;  // seconds: a second tap would take the first one back
            const double now = engine::RealTime();
            // As an unsigned number a negative index becomes huge, so the one comparison below
            // rejects it along with an index past the end.
            const auto index = static_cast<std::size_t>(_buttons.IndexOf(&button));
            if (index >= _buttonTypes.size() || now - _lastButtonClickedAt < TooSoon)
                return;
            _lastButtonClickedAt = now;
            DoButtonClick(_buttonTypes[index]);
        });
    });
}

void PlayerInfoPopup::OnEnable() {
    TooltipBase::OnEnable();
    // Which buttons there are and what they say depends on friends, follows and blocks, so a
    // change of these while the popup is enabled makes its content stale.
    SocialSystem::Instance().SocialUpdated.Add(*this, [this] { MarkAsChanged(); });
}

void PlayerInfoPopup::OnDisable() {
    SocialSystem::Instance().SocialUpdated.Remove(*this);
    TooltipBase::OnDisable();
}

// The order here is the order on the screen. A friend with a clan who can be visited and invited
// gets eight buttons: clan, friend, follow, chat, visit, report, block, invite.
std::vector<PlayerInfoPopup::ButtonType> PlayerInfoPopup::FindButtons() const {
    std::vector<ButtonType> types;
    const std::string& id = _playerInfo.EntityId;
    if (_playerInfo.HasClan())
        types.push_back(ButtonType::ViewClan);
    // On himself the local player gets at most the clan button; everything further down concerns
    // somebody else.
    if (id == Session::PlayerId)
        return types;
    const auto& system = SocialSystem::Instance();
    // A blocked player loses these three but keeps the block button below, which is the way to
    // unblock him.
    if (!system.IsBlocked(id))
        types.insert(types.end(), {ButtonType::Friend, ButtonType::Follow, ButtonType::Chat});
    if (system.IsFriend(id) && EstateSystem::CanVisitEstate())
        types.push_back(ButtonType::VisitEstate);
    types.insert(types.end(), {ButtonType::Report, ButtonType::Block});
    if (MenuSystem::Instance().IsEnabled(MenuSystem::MenuType::Party) && Logic::PartySystem::Instance().CanInvite(id))
        types.push_back(ButtonType::Invite);
    return types;
}

void PlayerInfoPopup::FillData() {
    PortraitBuilder::Set(PortraitBuilder::MakeArgument(_playerInfo.Display, _playerInfo.IsMale()), *_portrait);
    _textName->SetText(_playerInfo.GetNameFreq(20, "B6B1A1"));
    _textLevel->SetText(T::Format("{0:lv:}", _playerInfo.Level));
    _textClanName->SetText(_playerInfo.HasClan() ? std::string_view(_playerInfo.ClanName) : T::_("부족이 없습니다"));
    // An unknown place clears the label, so that neither a lone icon nor the place of the player
    // shown before remains.
    const auto tell = [](engine::ui::Label& label, std::string_view icon, const std::string& place) {
        label.SetText(place.empty() ? std::string() : engine::Concat("[icon=", icon, "] ", place));
    };
    tell(*_textCurrentRegionName, "icon_social_location", _playerInfo.RegionName());
    tell(*_textReturningRegionName, "icon_house", _playerInfo.ReturningRegionName());
    // _buttonTypes and _buttons run in parallel: the click handler takes a button's position in
    // the pool as the index of its type. Change both together and in the same order.
    _buttonTypes = FindButtons();
    _buttons.Set(static_cast<int>(_buttonTypes.size()));
    for (int i = 0; i < _buttons.Count(); ++i)
        _buttons[i]->SetText(GetButtonText(_buttonTypes[static_cast<std::size_t>(i)]));
}

void PlayerInfoPopup::OnShow() {
    TooltipBase::OnShow();
    _preview->SetPlayerModel(_playerInfo);
}

void PlayerInfoPopup::OnHide() {
    // Takes the figure out of the preview, so that the next player's popup does not start with the
    // last one; OnShow puts in the new figure.
    _preview->SetModelObject(nullptr, 1);
    TooltipBase::OnHide();
}

// Works on the current number of buttons, so it has to follow FillData. The popup grows with the
// rows, and the buttons are placed around its centre.
void PlayerInfoPopup::UpdateLayout() {
    constexpr int Gap = 12;
    const int width = _buttonBase->Widget()->Width() + Gap;
    const int height = _buttonBase->Widget()->Height() + Gap;
    // Rounds up: with 3 per line, 7 buttons give (7 + 2) / 3 = 3 rows, 6 give 2 and none gives 0.
    // _buttonsCountPerLine must not be 0.
    const int rows = (_buttons.Count() + _buttonsCountPerLine - 1) / _buttonsCountPerLine;
    const int total = _headHeight + rows * height + Gap;
    Widget().SetHeight(total);
    // The middle of the first column, such that the columns are centred on 0. With 3 per line and
    // a step of 112 they stand at -112, 0 and 112.
    const float left = -static_cast<float>(width * (_buttonsCountPerLine - 1)) / 2;
    // The middle of the first row, measured down from the upper edge. With a head of 170, a step
    // of 72 and 3 rows the total is 398, so the rows stand at 199 - 206 = -7, then -79 and -151.
    const float top = static_cast<float>(total) / 2 - static_cast<float>(_headHeight + height / 2);
    // The remainder gives the column and the quotient the row: with 3 per line, index 4 lands in
    // the second column of the second row.
    for (int i = 0; i < _buttons.Count(); ++i)
        _buttons[i]->Object().Place().SetLocalPosition({left + static_cast<float>(i % _buttonsCountPerLine * width),
                                                        top - static_cast<float>(i / _buttonsCountPerLine * height),
                                                        0});
}

// For friend, follow and block the text names what a tap will do in the present state, so it must
// agree with the branches in DoFriend, DoFollow and AskToBlock.
std::string PlayerInfoPopup::GetButtonText(ButtonType type) const {
    const auto& system = SocialSystem::Instance();
    const std::string& id = _playerInfo.EntityId;
    switch (type) {
        case ButtonType::Chat:
            return std::string(T::_("1:1 무전"));
        case ButtonType::Timeline:
            return std::string(T::_("타임라인"));
        case ButtonType::Friend:
            // Friendship is tested before a sent request here, while DoFriend tests the request
            // first; the two orders differ only if both hold at once.
            return std::string(system.IsFriend(id)                ? T::_("친구 끊기")
                               : system.IsSentFriendRequested(id) ? T::_("친구 요청중")
                                                                  : T::_("친구 요청"));
        case ButtonType::Follow:
            return std::string(system.IsFollowing(id) ? T::_("관심 해제") : T::_("관심 대상"));
        case ButtonType::Block:
            return engine::Concat("<alert>", system.IsBlocked(id) ? T::_("차단 해제") : T::_("차단"), "</alert>");
        case ButtonType::Report:
            return engine::Concat("<alert>", T::_("신고"), "</alert>");
        case ButtonType::ViewClan:
            return std::string(T::_("부족 보기"));
        case ButtonType::VisitEstate:
            return std::string(T::_("사유지 방문"));
        case ButtonType::Invite:
            return std::string(T::_("파티 초대"));
    }
    // Reached only by a value without a case above; the switch has no default, which lets a
    // compiler warn about a new type that was forgotten.
    return {};
}

// Actions that lead to another window hide the popup first, while friend, follow, block and invite
// leave it open. Several cases read _playerInfo after Hide, so hiding must not clear it.
void PlayerInfoPopup::DoButtonClick(ButtonType type) {
    switch (type) {
        case ButtonType::Chat:
            Hide();
            if (auto* chat = UIManager::FindScript<ChattingGroup>())
                chat->Open(_playerInfo.EntityId);
            break;
        case ButtonType::Timeline:
            Hide();
            if (auto* timeline = UIManager::FindScript<TimelineLogGroup>())
                timeline->OpenForPlayer(_playerInfo.EntityId);
            break;
        case ButtonType::Friend:
            DoFriend();
            break;
        case ButtonType::Follow:
            DoFollow();
            break;
        case ButtonType::Block:
            AskToBlock(_playerInfo);
            break;
        case ButtonType::Report:
            Hide();
            SendReportPopup::OpenForPlayer(_playerInfo);
            break;
        case ButtonType::ViewClan:
            Hide();
            // The answer may come when the popup is long hidden, so the callback captures nothing
            // of it. No clan, or one without an id, opens nothing.
            ClanSystem::GetClanInfo(_playerInfo.ClanId, [](const ClanSystem::ClanPtr& clan) {
                if (clan && !clan->Id.empty())
                    ClanInfoPopup::Open(clan, false);
            });
            break;
        case ButtonType::VisitEstate:
            Hide();
            EstateSystem::VisitEstate(Shared::Estate::OwnerType::Player, _playerInfo.EntityId, {});
            CloseAll();
            UIBase::CloseAllUI();
            break;
        case ButtonType::Invite:
            Logic::PartySystem::Instance().InviteIntoParty(_playerInfo.EntityId);
            break;
        default:
            break;
    }
}

void PlayerInfoPopup::DoFriend() {
    auto& system = SocialSystem::Instance();
    // Three states, three ways: a request that is still waiting can be cancelled, a stranger gets
    // a request at once, and only ending a friendship asks for confirmation here.
    if (system.IsSentFriendRequested(_playerInfo.EntityId))
        return AskToCancelRequest(_playerInfo);
    if (!system.IsFriend(_playerInfo.EntityId))
        return system.RequestFriend(_playerInfo.EntityId, true,
                                    Tell(T::N_("<em>{0}</em> 님에게 친구요청을 보냈습니다."), _playerInfo.EntityId));
    // The callback keeps its own copy of the player, since _playerInfo may hold somebody else by
    // the time the question is answered.
    UIManager::MessageBox()->Show(T::_("<em>{0}</em> 님과 친구관계를 끊으시겠습니까?", _playerInfo.GetNameFreq(24)),
                                  [info = _playerInfo](bool isSure) {
                                      if (isSure)
                                          SocialSystem::Instance().RequestFriend(
                                              info.EntityId, false,
                                              Tell(T::N_("<em>{0}</em> 님과 친구관계를 해제했습니다."), info.EntityId));
                                  });
}

void PlayerInfoPopup::DoFollow() {
    auto& system = SocialSystem::Instance();
    // Read before the call, so that the message fits what was asked for and not the state after
    // it. No question is asked, as a second tap undoes it.
    const bool wasFollowing = system.IsFollowing(_playerInfo.EntityId);
    system.Follow(_playerInfo.EntityId, !wasFollowing,
                  Tell(wasFollowing ? T::N_("<em>{0}</em> 님에게 더이상 관심을 가지지 않기로 했습니다.")
                                    : T::N_("<em>{0}</em> 님에게 관심을 가지기로 했습니다."),
                       _playerInfo.EntityId));
}

// The state is read once and kept for the question, the request and the message. If it changes
// while the box is open, the player still gets what he agreed to.
void PlayerInfoPopup::AskToBlock(const PlayerInfo& info) {
    const bool isBlocked = SocialSystem::Instance().IsBlocked(info.EntityId);
    // The warning about hidden words and emoticons is added only when blocking; for unblocking the
    // name stands alone.
    std::string whom = info.GetNameFreq(21);
    if (!isBlocked)
        whom += engine::Concat("\n<alert>", T::_("이 사람의 말과 이모티콘이 보이지 않습니다."), "</alert>");
    MessageBox& box = *UIManager::MessageBox();
    // The portrait belongs to the message box, not to this popup, which lets lists of players use
    // this method without a popup open.
    PortraitBuilder::Set(PortraitBuilder::MakeArgument(info.Display, info.IsMale()), *box.Portrait());
    box.SetCustomWidget(*box.Portrait(), MessageBox::Position::Top);
    box.Show(
        isBlocked ? T::_("차단을 해제하시겠습니까?") : T::_("플레이어를 차단하시겠습니까?"), whom,
        [info, isBlocked](bool isSure) {
            // A refusal changes nothing. Otherwise the opposite of the remembered state is
            // requested, and info is a copy because the caller's reference may be gone by then.
            if (isSure)
                SocialSystem::Instance().Block(
                    info.EntityId, !isBlocked,
                    Tell(isBlocked ? T::N_("{0} 님을 차단 해제했습니다.") : T::N_("{0} 님을 차단했습니다."),
                         info.EntityId));
        },
        isBlocked ? T::_("해제") : T::_("차단"), T::_("취소"));
}

// Static and working from a copy of info, like AskToBlock, so it needs no open popup. Only a yes
// sends anything.
void PlayerInfoPopup::AskToCancelRequest(const PlayerInfo& info) {
    UIManager::MessageBox()->Show(
        T::_("<em>{0}</em> 님이 수락 대기중인 친구 요청을 취소하시겠습니까?", info.GetNameFreq(24)),
        [info](bool isSure) {
            // Two callbacks go along: the first tells that the request was taken back, the second
            // that this could not be done, for which the player's name is not needed.
            if (isSure)
                SocialSystem::Instance().CancelFriendRequest(
                    info.EntityId,
                    Tell(T::N_("<em>{0}</em> 님이 수락 대기중인 친구 요청을 취소했습니다."), info.EntityId),
                    [] { UIManager::SystemMsg(T::_("친구 요청을 취소할 수 없습니다."), 3); });
        },
        T::_("네"), T::_("아니오"));
}
}
