/*
 * Shows a banner with the owner of the estate the player has entered and a countdown below it. A
 * change of the current estate hides the banner and, unless the land belongs to the system, calls
 * Show, which asks for the clan or the player. The banner fades in only when the answer reaches
 * ShowOwner, and answers for another owner are dropped. OnFrame hides it again and renews the
 * countdown when its text is due to change.
 */
#include "estates/EstateOwnerWidget.h"

#include <cmath>

#include "clans/ClanSystem.h"
#include "clans/EmblemTexture.h"
#include "core/Session.h"
#include "engine/app/Time.h"
#include "engine/math/VectorTypes.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/text/Concat.h"
#include "engine/ui/Label.h"
#include "engine/ui/TextureWidget.h"
#include "estates/EstateInfo.h"
#include "estates/EstateSystem.h"
#include "net/Connections.h"
#include "player/PlayerBehavior.h"
#include "player/PlayerInfo.h"
#include "player/appearance/PortraitBuilder.h"
#include "social/PlayerInfoManager.h"
#include "text/T.h"
#include "text/TimedeltaFormatter.h"
#include "ui/ScreenAreaManager.h"
#include "ui/UIBase.h"
#include "ui/UIManager.h"
#include "ui/UIUtility.h"
#include "uikit/AnimationWidget.h"

using L10N::T;
using Shared::Estate::OwnerType;

REFLECT_COMPONENT(EstateOwnerWidget, engine::Component,
                  FIELDS(_emblemWidget, _emblemTexture, _noEmblem, _portraitWidget, _portrait, _nameLabel, _timerLabel,
                         _animation, _period, _myColor, _myClanColor, _otherColor, _otherClanColor),
                  CALLS())

void EstateOwnerWidget::OnCreate() {
    _animation->SetAlpha(0, false);
    EstateSystem::Instance().CurrentEstateChanged.Add(*this, [this](const EstateInfo* estate) {
        Hide();
        // The signal carries a plain pointer, but the banner reads the estate for seconds to come,
        // so Show is given the shared one.
        if (estate && estate->License().Type != OwnerType::System)
            Show(EstateSystem::Instance().CurrentEstate);
    });
}

void EstateOwnerWidget::Show(std::shared_ptr<EstateInfo> estate) {
    _estate = std::move(estate);
    _isShown = true;
    // The time runs from the request, not from the answer: with a period of 5, an answer after 6
    // seconds finds the banner hidden and is ignored.
    _hideAt = engine::Time::Now + _period;
    UpdateTimer();
    Object().SetActive(true);
    if (_estate->License().Type == OwnerType::Player)
        AskForPlayer();
    else
        AskForClan();
}

void EstateOwnerWidget::Hide() {
    // OnFrame calls Hide in every frame once the time is over; the check keeps the fade from being
    // started again each time.
    if (_isShown)
        _animation->SetAlpha(0);
    _isShown = false;
}

// Answers that come too late, or after the player has gone on to another estate, are of no use.
void EstateOwnerWidget::AskForClan() {
    const std::string owner = _estate->License().OwnerId;
    // The widget may be destroyed before an answer comes, so self is tested first, and the
    // callbacks use this only after isCurrent has returned true.
    const auto isCurrent = [self = engine::Ref(this), owner] {
        return self && self->_isShown && self->_estate->License().OwnerId == owner;
    };
    // Takes away the emblem of the clan before. Name and emblem are asked for separately and may
    // arrive in either order.
    EmblemTexture::Set(_emblemTexture, EmblemAtlas::NoEmblem, _noEmblem);
    ClanSystem::GetClanInfo(owner, [this, isCurrent, owner](const ClanSystem::ClanPtr& clan) {
        if (!isCurrent() || !clan || clan->Id != owner)
            return;
        _emblemWidget->SetActive(true);
        _portraitWidget->SetActive(false);
        const std::string name = Coloured(clan->Name);
        ShowOwner(_estate->License().Type == OwnerType::ClanEstate ? T::_("{0} 부족의 영토", name)
                                                                   : T::_("{0} 부족의 거점", name));
    });
    ClanSystem::GetEmblem(owner, [this, isCurrent](const Point2& cell) {
        if (isCurrent())
            EmblemTexture::Set(_emblemTexture, cell, _noEmblem);
    });
}

void EstateOwnerWidget::AskForPlayer() {
    const std::string owner = _estate->License().OwnerId;
    const auto show = [this](std::string_view name, const Messages::PlayerDisplay& display, bool isMale) {
        PortraitBuilder::Set(PortraitBuilder::MakeArgument(display, isMale), *_portrait);
        _emblemWidget->SetActive(false);
        _portraitWidget->SetActive(true);
        ShowOwner(T::_("{0} 님의 사유지", Coloured(name)));
    };
    // The local player's data are at hand, so his own estate is shown at once, without a request.
    if (const PlayerBehavior* player = PlayerBehavior::LocalPlayer.Get(); player && player->EntityId == owner)
        return show(player->GetName(), player->Display, player->IsMale);
    PlayerInfoManager::AwaitPlayerInfo(owner, [self = engine::Ref(this), owner, show](const Player::PlayerInfo& info) {
        if (self && self->_isShown && info.Valid && self->_estate->License().OwnerId == owner)
            show(info.Name, info.Display, info.IsMale());
    });
}

void EstateOwnerWidget::ShowOwner(const std::string& text) {
    _nameLabel->SetText(text);
    UIUtility::UpdateAnchors(&Object());
    _animation->SetAlpha(1);
}

std::string EstateOwnerWidget::Coloured(std::string_view name) const {
    const bool isPlayers = _estate->License().Type == OwnerType::Player;
    // Only the type Player takes the player colours; all other types take those of clans.
    const engine::Color& color =
        _estate->IsLocalPlayers() ? (isPlayers ? _myColor : _myClanColor) : (isPlayers ? _otherColor : _otherClanColor);
    return engine::Concat(UIManager::ColorBBCode(color), name, "[-]");
}

void EstateOwnerWidget::OnFrame() {
    if (engine::Time::Now > _hideAt || UIBase::HasOpendUI())
        Hide();
    Object().Get<ScreenAreaMask>()->Settle({0, UIManager::IsPortrait ? 210 : 288});
    if (_timerUpdateAt > 0 && engine::Time::Now > _timerUpdateAt)
        UpdateTimer();
}

void EstateOwnerWidget::UpdateTimer() {
    float delay = 0;
    _timerLabel->SetText(_estate ? GetTimerText(_estate->License(), delay) : std::string());
    // 0 stands for no further update, which OnFrame checks before it compares the time.
    _timerUpdateAt = delay > 0 ? engine::Time::Now + delay : 0;
}

std::string EstateOwnerWidget::GetTimerText(const Messages::EstateLicense& license, float& nextUpdateDelay) {
    const double now = Connections::Frontend().GetPredictedServerTime();
    nextUpdateDelay = 0;
    // Also sets the delay, so a return that does not call it leaves 0. With 150 seconds left and a
    // unit of 60, the text is next renewed after 30 seconds, when 120 are left. A unit below 1
    // gives no update and keeps fmod from dividing by 0.
    const auto left = [&nextUpdateDelay](double seconds) {
        std::string text = L10N::TimedeltaFormatter::FormatTimedelta(seconds, 2, "min");
        const int unit = L10N::TimedeltaFormatter::CurrentMinUnit();
        nextUpdateDelay = unit >= 1 ? static_cast<float>(std::fmod(seconds, unit)) : 0;
        return text;
    };
    if (license.Type == OwnerType::Player || license.Type == OwnerType::ClanEstate) {
        // Two ends count here: until DepositRunsOutAt the estate is paid for, and from then until
        // ExpiresAt it is expired but still there. If the deposit ran out an hour ago and
        // ExpiresAt is two hours ahead, the text says expired and counts down the two hours.
        if (!license.DepositRunsOutAt || !license.ExpiresAt || *license.ExpiresAt < now)
            return {};
        const double paid = *license.DepositRunsOutAt - now;
        return paid > 0 ? T::_("{0} 남음", left(paid))
                        : T::_("만료됨 ({0} 후 완전히 사라짐)", left(*license.ExpiresAt - now));
    }
    if (license.Type != OwnerType::ClanWarphole || license.OwnerId.empty() || !license.ProtectedUntil ||
        !license.CycleEndsAt)
        return {};
    // A truce comes first, then war until the cycle ends. After both the text is empty and the
    // delay 0, so the countdown stops.
    if (now < *license.ProtectedUntil)
        return engine::Concat("[icon=estate_peace] ", T::_("보호 중 {0} 남음", left(*license.ProtectedUntil - now)));
    if (now < *license.CycleEndsAt)
        return engine::Concat("[BA2E2E][icon=act_Attack] ", T::_("전쟁 중 {0} 남음", left(*license.CycleEndsAt - now)),
                              "[-]");
    return {};
}
