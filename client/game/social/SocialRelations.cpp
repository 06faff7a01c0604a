// Friends, follows and blocks, and what the player shows without words.
#include <algorithm>

#include "core/ListExtensions.h"
#include "engine/app/Time.h"
#include "engine/text/Concat.h"
#include "messages/social/Emotions.h"
#include "messages/social/Friends.h"
#include "messages/world/Storage.h"
#include "net/Connections.h"
#include "player/PlayerBehavior.h"
#include "player/PlayerController.h"
#include "player/movement/LocalMotionUpdater.h"
#include "social/SocialSystem.h"
#include "text/T.h"
#include "ui/UIManager.h"
#include "uikit/MessageBox.h"

using L10N::T;
using R7Network::Packet;

namespace {
bool Contains(const std::vector<std::string>& ids, std::string_view id) {
    return std::ranges::count(ids, id) > 0;
}

// The chat server only says that it has followed or blocked somebody; the game server has the new lists.
auto RefreshOnSuccess(SocialSystem& social, SocialSystem::OnSuccess onSuccess) {
    return [&social, onSuccess = std::move(onSuccess)](const Packet& packet) {
        // After a failure nothing happens: onSuccess is not called and the lists stay as they
        // were.
        if (!Packet::IsSuccess(packet))
            return;
        // Runs before the new lists have been asked for, so Social still shows the old state at
        // this moment.
        if (onSuccess)
            onSuccess();
        social.GetSocial();
    };
}
}

// Follower news comes from the chat server, friends and emotions from the game server. The two
// status messages are only passed on as signals and leave Social unchanged.
void SocialSystem::ListenToRelations() {
    auto& radiotower = Connections::Radiotower();
    radiotower.On<Messages::FollowerStatus>(*this, [this](const Messages::FollowerStatus& message) {
        FollowerStatusChanged(message.EntityId, message.Followed);
    });
    radiotower.On<Messages::FollowingStatus>(*this, [this](const Messages::FollowingStatus& message) {
        FollowingStatusChanged(message.EntityId, message.Online);
    });

    auto& frontend = Connections::Frontend();
    frontend.On<Messages::FollowTutorialColleagues>(*this, &SocialSystem::OnTutorialColleagues);
    // The signal goes out first, so a listener does not yet find the request in Social. It is
    // there once GetSocial has its reply and SocialUpdated follows.
    frontend.On<Messages::FriendRequested>(*this, [this](const Messages::FriendRequested& message) {
        FriendRequested(message.EntityId);
        GetSocial();
    });
    frontend.On<Messages::FriendRequestAccepted>(
        *this, [this](const Messages::FriendRequestAccepted& message) { FriendRequestAccepted(message.EntityId); });
    frontend.On<Messages::AvailableEmotions>(
        *this, [this](const Messages::AvailableEmotions& message) { Emotional.Set(message); });
    frontend.On<Messages::PlayEmoticon>(*this, &SocialSystem::OnPlayEmoticon);
    // Lists that the server sends unasked take the same way as replies.
    frontend.On<Messages::Social>(*this, [this](const Messages::Social& social) { SetSocial(social); });
}

// This and the questions below are answered from the last lists received, without asking the
// server.
bool SocialSystem::IsFollowing(std::string_view entityId) const {
    return Contains(Social.FollowingEntityIds, entityId);
}

// Invalid means that the player is not among the friends.
SocialSystem::FriendType SocialSystem::GetFriendly(std::string_view entityId) const {
    return Social.FriendEntities.Get(entityId, FriendType::Invalid);
}

bool SocialSystem::IsFriendRequested(std::string_view entityId) const {
    return Contains(Social.ReceivedFriendRequests, entityId);
}

bool SocialSystem::IsSentFriendRequested(std::string_view entityId) const {
    return Contains(Social.SentFriendRequests, entityId);
}

bool SocialSystem::IsBlocked(std::string_view entityId) const {
    return Contains(Social.BlockedEntityIds, entityId);
}

// The order matters: the lists are replaced first, so onSuccess already sees the new ones, and
// SocialUpdated comes last for everybody else. An empty onSuccess is fine.
void SocialSystem::SetSocial(const Messages::Social& social, const std::function<void()>& onSuccess) {
    Social = social;
    if (onSuccess)
        onSuccess();
    SocialUpdated();
}

// Here the caller's function comes after SocialUpdated, not before it as onSuccess does in
// SetSocial.
void SocialSystem::GetSocial(std::function<void(const Messages::Social&)> onSocial) {
    Connections::Frontend()
        .Ask(Messages::GetSocial{})
        .On<Messages::Social>(*this, [this, onSocial = std::move(onSocial)](const Messages::Social& social) {
            SetSocial(social);
            if (onSocial)
                onSocial(social);
        });
}

// With enable false the friend is removed. Both requests are answered with the full lists, so one
// handler serves for the two; onSuccess waits for that answer.
void SocialSystem::RequestFriend(const std::string& entityId, bool enable, OnSuccess onSuccess) {
    auto& server = Connections::Frontend();
    const auto reply =
        enable ? server.Send(Messages::RequestFriend{entityId}) : server.Send(Messages::RemoveFriend{entityId});
    reply.On<Messages::Social>(*this, [this, onSuccess = std::move(onSuccess)](const Messages::Social& social) {
        SetSocial(social, onSuccess);
    });
}

// Any reply other than new lists leads to a fresh request for them, so that a request which no
// longer exists disappears from view. onSuccess is not called then.
void SocialSystem::AcceptFriendRequest(const std::string& entityId, OnSuccess onSuccess) {
    Connections::Frontend()
        .Send(Messages::AcceptFriendRequest{entityId})
        .On<Messages::Social>(*this, [this, onSuccess = std::move(onSuccess)](
                                         const Messages::Social& social) { SetSocial(social, onSuccess); })
        .Rest(*this, [this](const Packet&) { GetSocial(); });  // the request may have been taken back
}

// Unlike accepting, refusing does nothing more when the reply is something other than the lists.
void SocialSystem::RefuseFriendRequest(const std::string& entityId, OnSuccess onSuccess) {
    Connections::Frontend()
        .Send(Messages::RefuseFriendRequest{entityId})
        .On<Messages::Social>(*this, [this, onSuccess = std::move(onSuccess)](const Messages::Social& social) {
            SetSocial(social, onSuccess);
        });
}

void SocialSystem::CancelFriendRequest(const std::string& entityId, OnSuccess onSucceeded,
                                       std::function<void()> onFailed) {
    Connections::Frontend()
        .Send(Messages::CancelFriendRequest{entityId})
        .On<Messages::Social>(*this, [=, this](const Messages::Social& social) {
            // The other player may have accepted before the cancellation arrived. Then he stands
            // among the friends in the reply, and the caller hears onFailed although the lists are
            // updated all the same.
            const bool hasAcceptedMeanwhile = social.FriendEntities.Contains(entityId);
            SetSocial(social, hasAcceptedMeanwhile ? onFailed : onSucceeded);
        });
}

// The new type shows only when the reply has come; nothing is changed in advance.
void SocialSystem::ChangeFriendType(const std::string& entityId, FriendType friendType) {
    Connections::Frontend()
        .Send(Messages::SetFriendType{entityId, friendType})
        .On<Messages::Social>(*this, [this](const Messages::Social& social) { SetSocial(social); });
}

// The answer goes to onResult alone and is not stored. The handler uses nothing of this object, so
// it is not tied to it as the others are.
void SocialSystem::GetMyFriendType(const std::string& entityId, std::function<void(FriendType)> onResult) {
    Connections::Frontend()
        .Ask(Messages::GetMyFriendType{entityId})
        .On<Messages::FriendType>([onResult = std::move(onResult)](const Messages::FriendType& reply) {
            if (onResult)
                onResult(reply._FriendType);
        });
}

// The reply brings no lists, so any kind of reply goes to RefreshOnSuccess, which tells success
// from failure.
void SocialSystem::Follow(const std::string& entityId, bool enable, OnSuccess onSuccess) {
    auto& server = Connections::Radiotower();
    const auto reply = enable ? server.Send(Messages::Follow{entityId}) : server.Send(Messages::Unfollow{entityId});
    reply.All(*this, RefreshOnSuccess(*this, std::move(onSuccess)));
}

// IsBlocked changes its answer only after the second round, when GetSocial has brought the new
// lists.
void SocialSystem::Block(const std::string& entityId, bool enable, OnSuccess onSuccess) {
    auto& server = Connections::Radiotower();
    const auto reply = enable ? server.Send(Messages::Block{entityId}) : server.Send(Messages::Unblock{entityId});
    reply.All(*this, RefreshOnSuccess(*this, std::move(onSuccess)));
}

// Each colleague is followed by a message of his own, and each success asks for the lists again:
// three colleagues can mean three refreshes. The box appears at once and counts the names
// received, not the follows that succeeded.
void SocialSystem::OnTutorialColleagues(const Messages::FollowTutorialColleagues& message) {
    if (message.Colleagues.empty())
        return;
    for (const std::string& id : message.Colleagues)
        Follow(id, true, {});
    if (MessageBox* box = UIManager::MessageBox())
        box->Show(T::_("같이 뗏목을 만들었던 {0}명의 플레이어들을 친구로 추가했습니다.", message.Colleagues.size()),
                  [] {});
}

// There is no handler for the reply here; the one for AvailableEmotions in ListenToRelations takes
// the list into Emotional.
void SocialSystem::GetAvailableEmotions() {
    Connections::Frontend().Send(Messages::GetAvailableEmotions{});
}

void SocialSystem::SendFavorites() {
    Connections::Frontend().Send(Messages::SetStorageItem{Logic::Social::Emotional::StorageKey, Emotional.ToBytes()});
}

void SocialSystem::PlayEmoticon(const Logic::Social::Emoticon* emoticon) {
    if (!emoticon || !emoticon->Available)
        return;
    // The player sees his own emoticon even while quick chat is still waiting. The others, and
    // EmoticonPlayed, get it only if the check below lets it pass.
    EmoticonShown(Session::PlayerId, *emoticon);
    if (!CheckQuickChatEnabled(true))
        return;
    Connections::Frontend().Send(Messages::PlayEmoticon{Session::PlayerId, emoticon->Key});
    // Puts the icon into the chat as well. In a channel this is also what uses up the turn, so the
    // next emoticon goes out a second later at the earliest.
    QuickSay(engine::Concat("[icon=", emoticon->Icon, "]"), false);
    EmoticonPlayed(emoticon->Key);
}

// An emoticon that is not known here is passed over silently.
void SocialSystem::OnPlayEmoticon(const Messages::PlayEmoticon& message) {
    const auto* emoticon = Emotional.GetEmoticon(message.EmoticonId);
    if (emoticon && message.EntityId != Session::PlayerId)  // the own one is shown already
        EmoticonShown(message.EntityId, *emoticon);
}

// True means that the motion has been ordered, not that it has been played: it starts after the
// player has got up.
bool SocialSystem::PlayMotion(const Logic::Social::Motion* motion) {
    LocalMotionUpdater* motions = PlayerController::MotionUpdater();
    const PlayerBehavior* player = PlayerBehavior::LocalPlayer;
    // While walking or in battle the wish is dropped without a word; only a motion that is missing
    // or not available gets a message.
    if (!motions || !player || player->IsMoving || PlayerController::Instance()->IsInServerSideBattle())
        return false;
    if (!motion || !motion->Available) {
        UIManager::SystemMsg(T::_("사용할 수 없는 모션입니다."), 3);
        return false;
    }
    // Has to come before the random choice, which needs at least one name.
    if (motion->MotionNames.empty())
        return false;
    // The name is chosen now and kept by the handler. The updater is fetched again inside, because
    // it may be gone by the time the player stands.
    PlayerController::Instance()->GetUp([name = Utils::Extensions::Random(motion->MotionNames)] {
        if (LocalMotionUpdater* updater = PlayerController::MotionUpdater())
            updater->Motion(name);
    });
    return true;
}
