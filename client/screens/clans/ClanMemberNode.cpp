/*
 * Shows one person of the tribe, or one who has applied, in a row that is reused for others.
 * Setting a person fills in what is known at once, blanks the rest and sends two independent
 * requests, one for name and level, one for presence. Their answers may come in either order, and
 * each writes only its own labels. Taps on the portrait and the buttons act on the person whom the
 * row holds at that moment.
 */
#include "clans/ClanMemberNode.h"

#include "clans/ClanSystem.h"
#include "core/Session.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/ui/Label.h"
#include "engine/ui/TextureWidget.h"
#include "engine/ui/TouchHandler.h"
#include "net/Connections.h"
#include "player/PlayerInfo.h"
#include "social/PlayerInfoManager.h"
#include "social/PlayerInfoPopup.h"
#include "social/PlayerPortrait.h"
#include "text/LocalizeUtil.h"
#include "text/T.h"
#include "text/TimedeltaFormatter.h"
#include "ui/UIManager.h"
#include "uikit/MessageBox.h"
#include "uikit/PresetColor.h"
#include "uikit/SelectableButton.h"

using L10N::T;

REFLECT_COMPONENT(ClanMemberNode, SelectableWidget,
                  FIELDS(_portraitTexture, _nameLabel, _levelLabel, _connectionLabel, _rankLabel, _acceptButton,
                         _rejectButton),
                  CALLS())

void ClanMemberNode::OnInit() {
    // Connected once per row. The handlers read Member when they run, so Set needn't connect them
    // again.
    engine::ui::EventListener::Get(_portraitTexture->Object()).Clicked.Add(*this, [this](engine::SceneObject*) {
        UI::PlayerInfoPopup::RequestShow(Member.EntityId);
    });
    _acceptButton->Clicked.Add(*this, [this] { ClanSystem::ApproveApplier(Member.EntityId, {}); });
    _rejectButton->Clicked.Add(*this, &ClanMemberNode::OnRejectClicked);
}

void ClanMemberNode::Set(const Logic::Clan::Member& member) {
    Member = member;
    const auto& clan = ClanSystem::Instance().PlayerClan();
    // The role is looked up in the player's own tribe. Without a tribe, or with a role id it
    // doesn't know, the rank stays empty.
    const Messages::MemberRole* role = clan ? clan->GetRole(member.RoleId) : nullptr;
    _rankLabel->SetText(role ? MemberRoleExtension::GetName(*role) : std::string());
    _acceptButton->Object().SetActive(member.IsApplier);
    _rejectButton->Object().SetActive(member.IsApplier);
    PlayerPortrait::Set(*_portraitTexture, member.EntityId);
    // Blanked first, or the row would show the former person's details until the answers arrive.
    _nameLabel->SetText("");
    _levelLabel->SetText("");
    _connectionLabel->SetText("");
    // The copy of the member tells whether the row still shows the same person when the answer
    // comes. Invalid details are ignored, which leaves name and level blank.
    PlayerInfoManager::AwaitPlayerInfo(member.EntityId,
                                       [self = engine::Ref(this), member](const Player::PlayerInfo& info) {
                                           if (self && self->Member == member && info.Valid)
                                               self->OnPlayerInfo(info);
                                       });
    PlayerInfoManager::GetPlayerConnected(member.EntityId,
                                          [self = engine::Ref(this), member](const PlayerConnected& status) {
                                              if (self && self->Member == member)
                                                  self->OnConnectedInfo(status);
                                          });
}

void ClanMemberNode::OnPlayerInfo(const Player::PlayerInfo& info) {
    _nameLabel->SetText(info.GetNameFreq(20, "B6B1A1"));
    // The player's own name stands out in yellow.
    _nameLabel->SetColor(info.EntityId == Session::PlayerId ? PresetColor::UIYellow : PresetColor::UIWhite);
    _levelLabel->SetText(LocalizeUtil::FormatLevel(info.Level));
}

void ClanMemberNode::OnConnectedInfo(const PlayerConnected& status) {
    if (status.Online)
        return _connectionLabel->SetText(T::Format("<em>{0}</em>", T::_("접속중")));
    // Somebody who is offline without a known time of leaving gets no text rather than a wrong
    // duration.
    if (!status.DisconnectedAt)
        return _connectionLabel->SetText("");
    // Both times are the server's, so the device's clock doesn't distort the difference. Left at
    // 700 and now 1000 gives 300.
    const double away = Connections::Frontend().GetPredictedServerTime() - *status.DisconnectedAt;
    _connectionLabel->SetText(T::_("{0} 전", L10N::TimedeltaFormatter::FormatTimedelta(away, 2, "min")));
}

void ClanMemberNode::OnRejectClicked() {
    // Takes the name from the cache without waiting, so the question may appear with whatever the
    // empty details give.
    const std::string name = PlayerInfoManager::GetCachedPlayerInfoOrEmpty(Member.EntityId).GetNameFreq(24);
    UIManager::MessageBox()->Show(T::_("<em>{0}</em>의 신청을 취소하시겠습니까?", name),
                                  [id = Member.EntityId](bool isSure) {
                                      if (isSure)
                                          ClanSystem::DropApplier(id, {});
                                  });
}
