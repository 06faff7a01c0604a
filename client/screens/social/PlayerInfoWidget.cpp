/*
 * Fills one row of a player list, either with a player or with a heading between players. Set
 * stores the id, blanks the row and asks PlayerInfoManager for his info and, except for
 * Contents::Island, for his connection; OnPlayer and OnConnectedInfo write the labels as the
 * answers come. EntityId ties this together: answers are checked against it and clicks act on it.
 * Tells has to be chosen before Set is called, since the requests and the texts depend on it.
 */
#include "social/PlayerInfoWidget.h"

#include "engine/objects/ReflectComponent.h"
#include "engine/ui/Label.h"
#include "engine/ui/TextureWidget.h"
#include "net/Connections.h"
#include "player/PlayerInfo.h"
#include "player/appearance/PortraitBuilder.h"
#include "social/PlayerInfoManager.h"
#include "social/PlayerInfoPopup.h"
#include "social/SocialSystem.h"
#include "text/T.h"
#include "text/TimedeltaFormatter.h"
#include "uikit/SelectableButton.h"

using L10N::T;

namespace UI {

REFLECT_COMPONENT(PlayerInfoWidget, SelectableWidget,
                  FIELDS(_contents, _headingLabel, _portrait, _nameLabel, _detailLabel, _connectLabel, _mainButton,
                         _otherButton),
                  CALLS())

void PlayerInfoWidget::OnInit() {
    SelectableWidget::OnInit();
    // A heading has an empty EntityId, so a tap on it opens no profile.
    Clicked.Add(*this, [this] {
        if (ShowsProfile && !EntityId.empty())
            PlayerInfoPopup::RequestShow(EntityId);
    });
    // The id is read at the moment of the click, so this one subscription serves whomever the row
    // shows later.
    _mainButton->Clicked.Add(*this, [this] {
        if (_main)
            _main(EntityId);
    });
    _otherButton->Clicked.Add(*this, [this] {
        if (_other)
            _other(EntityId);
    });
}

void PlayerInfoWidget::SetHeading(std::string_view text) {
    EntityId.clear();
    _contents->SetActive(false);
    _headingLabel->SetText(text);
}

void PlayerInfoWidget::SetActions(const Action& main, const Action& other) {
    _main = main.Call;
    _other = other.Call;
    _mainButton->Object().SetActive(!main.Text.empty());
    _mainButton->SetText(main.Text);
    _otherButton->Object().SetActive(!other.Text.empty());
    _otherButton->SetText(other.Text);
}

void PlayerInfoWidget::Set(const std::string& entityId) {
    EntityId = entityId;
    // Blanked before the requests go out: nothing of the last player stays while the answers are
    // awaited, and an answer that came at once would not be wiped.
    _headingLabel->SetText("");
    _contents->SetActive(true);
    _portrait->Object().SetActive(false);
    _nameLabel->SetText("");
    _detailLabel->SetText("");
    _connectLabel->SetText("");
    PlayerInfoManager::AwaitPlayerInfo(
        entityId, [self = engine::Ref<PlayerInfoWidget>(this), entityId](const Player::PlayerInfo& info) {
            if (self && self->EntityId == entityId)  // else the row shows somebody else by now
                self->OnPlayer(info);
        });
    // Here _connectLabel holds the region's name, which OnPlayer writes; a connection status would
    // overwrite it.
    if (Tells == Contents::Island)
        return;
    PlayerInfoManager::GetPlayerConnected(
        entityId, [self = engine::Ref<PlayerInfoWidget>(this), entityId](const PlayerConnected& status) {
            if (self && self->EntityId == entityId)
                self->OnConnectedInfo(status);
        });
}

void PlayerInfoWidget::OnPlayer(const Player::PlayerInfo& info) {
    // The portrait stays hidden and the detail blank, as Set left them.
    if (!info.Valid)
        return _nameLabel->SetText(T::_("알수없음"));
    _portrait->Object().SetActive(true);
    PortraitBuilder::Set(PortraitBuilder::MakeArgument(info.Display, info.IsMale()), *_portrait);
    _nameLabel->SetText(info.GetNameFreq(20, "B6B1A1"));
    _detailLabel->SetText(DetailOf(info));
    if (Tells == Contents::Island && info.Region)
        _connectLabel->SetText(info.RegionName());
}

std::string PlayerInfoWidget::DetailOf(const Player::PlayerInfo& info) const {
    if (Tells == Contents::Island)
        return info.Region ? T::Format("{0:lv:} {1}", info.Region->Level(), T::GetName(info.Region->MajorBiome()))
                           : std::string();
    if (Tells == Contents::Tribe)
        return info.ClanName;
    // Level comes first, then clan and close friendship where they apply, so a player with neither
    // shows his level alone, without a separator.
    std::string detail = T::Format("{0:lv:}", info.Level);
    if (info.HasClan())
        detail += " · " + info.ClanName;
    if (SocialSystem::Instance().GetFriendly(EntityId) == SocialSystem::FriendType::BestFriend)
        detail += " · " + std::string(T::_("친한 친구"));
    return detail;
}

void PlayerInfoWidget::OnConnectedInfo(const PlayerConnected& status) {
    if (status.Online)
        return _connectLabel->SetText(T::_("<em>온라인</em>"));
    if (!status.DisconnectedAt)
        return _connectLabel->SetText("");
    // With a server time of 1000 and DisconnectedAt at 400, the formatter gets 600.
    const double away = Connections::Frontend().GetPredictedServerTime() - *status.DisconnectedAt;
    _connectLabel->SetText(T::_("{0} 전", L10N::TimedeltaFormatter::FormatTimedelta(away, 2, "sec")));
}
}
