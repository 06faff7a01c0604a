/*
 * Wires chat and friends to the events of the session, the clan, the party and the chat server,
 * and drives the connection to that server. OnCreate makes the subscriptions; the connection
 * helper is made later, when a main scene has loaded outside the prologue, and OnLateFrame then
 * updates it. Its success leads to OnAuthSuccess, which asks for the chat log and the clan push
 * settings.
 */
#include "social/SocialSystem.h"

#include "clans/ClanSystem.h"
#include "core/Json.h"
#include "items/InventorySystem.h"
#include "messages/social/Chat.h"
#include "net/Connections.h"
#include "social/PartySystem.h"
#include "social/RadiotowerConnectionHelper.h"
#include "text/T.h"

using L10N::T;

// Constructor and destructor stand here because the header only declares
// RadiotowerConnectionHelper, and the unique_ptr needs the complete type to delete it.
SocialSystem::SocialSystem() = default;
SocialSystem::~SocialSystem() = default;

void SocialSystem::OnCreate() {
    InventorySystem::Instance().ThingsBroke.Add(*this, [this](const std::string& news) { AddSystemChat(news); });
    _chatEmotionData = Utils::Json::ReadFromFile<decltype(_chatEmotionData)>("chat_emotion");
    Session::StorageLoaded.Add(*this, &SocialSystem::OnStorageLoaded);
    Emotional.SaveRequested.Add(*this, [this] { Session::AddOnReady(*this, &SocialSystem::SendFavorites); });
    ListenToChannels();
    ListenToConversations();
    ListenToRelations();

    auto& radiotower = Connections::Radiotower();
    radiotower.ConnectionSucceed.Add(*this, &SocialSystem::Radiotower_Connected);
    radiotower.ConnectionClosed.Add(*this, [this] {
        if (!Session::IsSceneClosing())
            AddSystemChat(T::_("채팅 서버와 연결이 끊어졌습니다."));
    });

    Session::MainSceneLoaded.Add(*this, &SocialSystem::OnMainSceneLoaded);
    Session::AddOnReady(*this, &SocialSystem::OnReady);
    Session::PostReconnect.Add(*this, [this] {
        if (_connectionHelper)
            _connectionHelper->TryConnect();
    });
    ClanSystem::Instance().ClanChanged.Add(*this, &SocialSystem::ClanChanged);
    Logic::PartySystem::Instance().MembersUpdated.Add(*this, [this] {
        if (!IsAllowedChannel(ChannelType::Party))
            RemoveChat(ChannelType::Party);
    });
}

void SocialSystem::OnStorageLoaded(const Session::Storage& storage) {
    Emotional.LoadFavorites(storage);
    ChannelInfo.LoadStorage(storage);
}

void SocialSystem::OnMainSceneLoaded() {
    // Leaving here keeps the helper null during the prologue, so CheckCanSay answers false and
    // starts no connection.
    if (Session::IsPrologueMode())
        return;
    if (Session::Emigrated != Session::EmigratedType::None)
        AddSystemChat(T::_("<{0}> 섬으로 이동했습니다.", Session::Region.Name));
    // A later main scene keeps the helper and its subscriptions; a new one would replace a
    // connection that may still be in use.
    if (_connectionHelper)
        return;
    _connectionHelper = std::make_unique<RadiotowerConnectionHelper>();
    _connectionHelper->OnAuthSuccess.Add(*this, &SocialSystem::OnAuthSuccess);
    _connectionHelper->OnConversationList.Add(*this, &SocialSystem::OnConversations);
}

void SocialSystem::OnReady() {
    GetAvailableEmotions();
    GetSocial();
}

void SocialSystem::OnLateFrame() {
    if (_connectionHelper)
        _connectionHelper->Update();
}

// The answer is about this moment: false also when the call has just begun to connect, so the
// caller has to ask again later.
bool SocialSystem::CheckCanSay() {
    if (_connectionHelper && _connectionHelper->State() == RadiotowerConnectionHelper::ConnectState::Connected)
        return true;
    MaybeTryReconnect();
    return false;
}

void SocialSystem::MaybeTryReconnect() {
    // A state other than None is left alone, so repeated calls do not disturb an attempt under
    // way.
    if (_connectionHelper && _connectionHelper->State() == RadiotowerConnectionHelper::ConnectState::None)
        _connectionHelper->TryConnect();
}

void SocialSystem::Radiotower_Connected() {
    // Clearing comes first, or the notice below would be cleared with the old lines.
    ClearChats();
    AddSystemChat(T::_("채팅 서버와 연결되었습니다."));
}

void SocialSystem::OnAuthSuccess() {
    GetLatestChatLog();
    Connections::Radiotower()
        .Send(Messages::GetClanNotificationEnabled{})
        .On<Messages::ToggleClanNotification>(*this, [this](const Messages::ToggleClanNotification& reply) {
            // The reply replaces the whole map, so channels it does not name lose their earlier
            // setting.
            _clanChannelPushEnabled = reply.ChannelNotificationsEnabled;
        });
}
