/*
 * Keeps the local player's tribe, his pending application and the ally slots current, and carries
 * his tribe commands to the server. Commands go to the frontend as messages, while tribe records
 * are read from the gateway over HTTP and cached by id in _clans. A push about the tribe, a change
 * of the player's record or a command that asks for a refresh leads to RequestPlayerClan, whose
 * reply passes through Fill, OnReceivedClan and UpdateLocalplayerMember before ClanInfoUpdated is
 * raised. Ally slots come separately, as AllySlots messages that replace _allies whole. OnCreate
 * connects the handlers, so none of this is heard before it has run.
 */
#include "clans/ClanSystem.h"

#include <algorithm>

#include "clans/EmblemAtlas.h"
#include "core/AsyncCachedDictionary.h"
#include "core/Question.h"
#include "core/Session.h"
#include "engine/text/Concat.h"
#include "engine/text/UrlPart.h"
#include "engine/types/Json.h"
#include "gamedata/Clans.h"
#include "interaction/InteractionObject.h"
#include "interaction/InteractionSystem.h"
#include "messages/buildings/Cost.h"
#include "messages/social/Clan.h"
#include "net/Connections.h"
#include "net/Packet.h"
#include "net/ProtocolMessages.h"
#include "player/PlayerBehavior.h"
#include "player/PlayerManager.h"
#include "text/T.h"
#include "ui/UIManager.h"

using L10N::T;
using R7Network::Packet;
using Utils::Question;

namespace {
constexpr float MessageDuration = 3;

// Null while there is no local player, so the callers test it each time instead of keeping it.
PlayerBehavior* LocalPlayer() {
    return PlayerBehavior::LocalPlayer.Get();
}

R7Network::Connection& Frontend() {
    return Connections::Frontend();
}

void Call(const ClanSystem::OnResult& onResult, bool isSuccess) {
    if (onResult)
        onResult(isSuccess);
}
}

struct ClanSystem::Clans : Utils::AsyncCachedDictionary<std::string, ClanPtr> {
    using AsyncCachedDictionary::AsyncCachedDictionary;
};

// One shared object stands for all tribes that were not found. It is recognised by comparing
// pointers, not by its contents, so it must never be filled.
const ClanSystem::ClanPtr ClanSystem::InvalidClan = std::make_shared<Clan>();

ClanSystem::ClanSystem()
    : _clans(std::make_unique<Clans>([this](const std::string& id, const ClanPtr& known, const Clans::Answer& answer) {
          // The choice is made when the load starts and is captured by value, so the reply is read
          // in the form it was asked for even if the id has left _simpleRequests by then.
          const bool isDetail = !_simpleRequests.contains(id);
          // Shared by the two callbacks below: the first writes the record, the second turns it
          // into a tribe.
          const auto json = std::make_shared<Logic::Clan::ClanJson>();
          Question::Ask(
              engine::Concat(Session::GatewayUrl, "/clans/", engine::EscapeUrlPart(id), isDetail ? "?detail" : ""),
              [json, isDetail](const engine::HttpResponse& response) {
                  *json = Question::ReadRecord<Logic::Clan::ClanJson>(response);
                  // A detailed record that names a tribe has to bring its members. An empty Id is
                  // let through, because the next callback takes it for a tribe that does not
                  // exist.
                  if (isDetail && !json->Id.empty() && !json->Members)
                      throw engine::JsonError("a tribe without its members");
              },
              [this, known, isDetail, answer, json](const Question& question) {
                  // A failed question says nothing about the tribe, so it must not be answered
                  // with InvalidClan. That is kept for the other outcomes without a record, and
                  // for a record read with an empty Id.
                  if (question.Result() == Question::Outcome::Failed)
                      return;
                  const bool isThere = question.Result() == Question::Outcome::Read && !json->Id.empty();
                  answer(isThere ? Fill(*json, known, isDetail) : InvalidClan);
              },
              {.Request = {.Owner = this}, .NeverEnds = true, .IsAwaited = true});
      })),
      _emblemAtlas(std::make_unique<::EmblemAtlas>()) {
    // The mark for a brief load is taken off again for the key just handled. Otherwise later loads
    // of the same id would go without members too.
    _clans->OnPostRequest = [this](ClanPtr&) { _simpleRequests.erase(_clans->CurrentKey); };
}

ClanSystem::~ClanSystem() = default;

void ClanSystem::OnCreate() {
    auto& radiotower = Connections::Radiotower();
    // The radiotower handlers here ignore what is in the message. It only tells that something has
    // changed, and the new state is then asked for.
    radiotower.On<Messages::ClanRewardsUpdated>(*this,
                                                [](const auto&) { Frontend().Send(Messages::RequestClanRewards{}); });
    radiotower.On<Messages::ClanStatusEffectsUpdated>(
        *this, [](const auto&) { Frontend().Send(Messages::RequestClanStatusEffects{}); });
    radiotower.On<Messages::ClanInfoUpdated>(*this, [this](const auto&) { RequestPlayerClan(); });
    // GetAllySlots hangs no handler on its own request; the list is taken over here, and it
    // replaces the old one as a whole.
    Frontend().On<Messages::AllySlots>(*this, [this](const Messages::AllySlots& message) {
        _allies = message.Slots;
        AlliesUpdated();
    });
    Frontend().On<Messages::ClanApplyDropped>(*this, [this](const Messages::ClanApplyDropped& message) {
        // Cleared on the spot without asking the gateway, and before ClanInfoUpdated, so that
        // listeners no longer find the application.
        _waitingClan = nullptr;
        UIManager::SystemMsg(T::_("<em>{0}</em> 부족 가입 신청이 거절되었습니다.", message.ClanName), MessageDuration);
        ClanInfoUpdated();
    });
    InteractionSystem::Instance().AddInteractionHandler(
        InteractionData::Interaction::InviteToClan, [](const InteractionObject& target) {
            // The target may be missing or may be something other than a player; then nobody is
            // invited.
            if (auto* player = target.Target() ? target.Target()->Get<PlayerBehavior>() : nullptr)
                Invite(*player);
        });
    // PlayerManager is looked for only once the main scene is loaded, and even then it may not
    // exist.
    Session::MainSceneLoaded.Add(*this, [this] {
        if (PlayerManager::HasInstance())
            PlayerManager::Instance()->PlayerClanChanged.Add(*this, &ClanSystem::OnChangePlayerClan);
    });
    Session::AddOnReady(*this, &ClanSystem::OnReady);
}

// A tribe that is known already is filled anew, so that everybody who keeps it sees the change.
ClanSystem::ClanPtr ClanSystem::Fill(const Logic::Clan::ClanJson& json, const ClanPtr& known, bool isDetail) const {
    // InvalidClan gets a fresh object in its place: filling it would turn every tribe that was not
    // found into this one.
    const ClanPtr clan = known && known != InvalidClan ? known : std::make_shared<Clan>();
    clan->Set(json, isDetail);
    return clan;
}

void ClanSystem::GetClanInfo(const std::string& clanId, std::function<void(const ClanPtr&)> callback, bool refresh,
                             bool detail) {
    ClanSystem& system = Instance();
    // The id has to be marked before Ask, since the loader looks into _simpleRequests as it
    // starts.
    if (!detail)
        system._simpleRequests.insert(clanId);
    system.Ask(clanId, std::move(callback), refresh, detail);
}

// Who needs the members is not content with what somebody else has heard who didn't.
void ClanSystem::Ask(const std::string& clanId, std::function<void(const ClanPtr&)> callback, bool refresh,
                     bool detail) {
    // A cached tribe may be a brief one, for instance from a keyword search. Who wants detail then
    // does not get it yet: the id is asked for again with refresh, and the callback runs with that
    // second answer. Null and InvalidClan are passed on as they are, because asking again would
    // bring no members.
    const auto hear = [this, clanId, callback = std::move(callback), detail](const ClanPtr& clan) {
        if (detail && clan && clan != InvalidClan && !clan->IsDetail)
            Ask(clanId, callback, true, true);
        else if (callback)
            callback(clan);
    };
    _clans->Request(clanId, hear, refresh);
}

void ClanSystem::RequestClanInfo(std::string_view keyword, std::function<void(const std::vector<ClanPtr>&)> callback) {
    if (!callback)
        return;
    Question::Ask<Logic::Clan::ClanJsonContainer>(
        engine::Concat(Session::GatewayUrl, "/clans?keyword=", engine::EscapeUrlPart(keyword)),
        [this, callback = std::move(callback)](const Question&, const Logic::Clan::ClanJsonContainer& found) {
            std::vector<ClanPtr> clans;
            for (const Logic::Clan::ClanJson& json : found.Clans) {
                ClanPtr clan = _clans->GetCachedValue(json.Id);
                // A tribe already known in detail is handed out as it is, since the brief record
                // would fill it without its members. Any other is filled from the search result
                // and cached, reusing its object if there is one.
                if (!clan || !clan->IsDetail)
                    _clans->SetValue(json.Id, clan = Fill(json, clan, false));
                clans.push_back(std::move(clan));
            }
            callback(clans);
        },
        {.Request = {.Owner = this}, .NeverEnds = true, .IsAwaited = true});
}

void ClanSystem::GetEmblem(const std::string& clanId, std::function<void(const Point2&)> onResult, bool refresh) {
    // Without a clan system there is no atlas, and onResult is not called.
    if (auto* atlas = EmblemAtlas())
        atlas->Get(clanId, std::move(onResult), refresh);
}

EmblemAtlas* ClanSystem::EmblemAtlas() {
    return HasInstance() ? Instance()._emblemAtlas.get() : nullptr;
}

// The experience at which the level begins and ends. With thresholds 100, 300, 600, level 3 reads
// indices 1 and 2 and gives 300 to 600; level 1 reads indices -1 and 0 and gives 0 to 100. Outside
// the table, or without one, a bound is 0: level 4 gives min 600 and max 0, so a caller must not
// divide by the difference unchecked.
void ClanSystem::GetExpRange(int level, std::int64_t& min, std::int64_t& max) {
    const auto clan = Yaml::ClanYaml::Instance();
    const auto threshold = [&](std::int64_t index) {
        const bool isKnown = clan && index >= 0 && index < std::ssize(clan->LevelThresholds);
        return isKnown ? clan->LevelThresholds[static_cast<std::size_t>(index)] : 0;
    };
    // Widened before subtracting, so that even the lowest int cannot overflow.
    min = threshold(std::int64_t{level} - 2);
    max = threshold(std::int64_t{level} - 1);
}

bool ClanSystem::HasClan() {
    const PlayerBehavior* player = LocalPlayer();
    return player && player->HasClan();
}

const Messages::MemberRole* ClanSystem::GetPlayerRole(const Clan& clan) {
    const PlayerBehavior* player = LocalPlayer();
    return player && player->Clan.ClanId == clan.Id ? clan.GetRole(player->Clan.RoleId) : nullptr;
}

// Role 0 is the chief. It counts only together with a tribe id, so that a player without a tribe
// is no chief, whatever his RoleId holds.
bool ClanSystem::IsPlayerChief() {
    const PlayerBehavior* player = LocalPlayer();
    return player && !player->Clan.ClanId.empty() && player->Clan.RoleId == 0;
}

bool ClanSystem::IsMyClan(const PlayerBehavior& other) {
    return !other.IsLocalPlayer() && other.HasClan() && IsMyClan(other.Clan.ClanId);
}

// By id, the player's own tribe does match; only the overload that takes a player leaves himself
// out.
bool ClanSystem::IsMyClan(std::string_view clanId) {
    const PlayerBehavior* player = LocalPlayer();
    return player && player->HasClan() && player->Clan.ClanId == clanId;
}

bool ClanSystem::IsMyClanOrAlliance(const PlayerBehavior& other) {
    return !other.IsLocalPlayer() && other.HasClan() && IsMyClanOrAlliance(other.Clan.ClanId);
}

bool ClanSystem::IsMyClanOrAlliance(std::string_view clanId) {
    return IsMyClan(clanId) || Instance().IsAlliedClan(clanId);
}

bool ClanSystem::IsAlliedClan(std::string_view clanId) const {
    const auto slot =
        std::ranges::find_if(_allies, [clanId](const Messages::AllySlot& ally) { return ally.ClanId == clanId; });
    // Having a slot is not enough: tribes that are no allies can be listed as well, and IsAlly
    // tells them apart.
    return slot != _allies.end() && slot->IsAlly;
}

// Loads the tribe the player belongs to or, if he has none, the one he has applied to. One request
// serves both cases, and isMember remembers which of the two it was.
void ClanSystem::RequestPlayerClan() {
    const PlayerBehavior* player = LocalPlayer();
    const bool isMember = player && player->HasClan();
    const std::string id = isMember ? player->Clan.ClanId : player ? player->Clan.ApplyingClanId.value_or("") : "";
    // Neither member nor applicant: both tribes are cleared at once, before this method returns.
    // OnChangePlayerClan has to reckon with that.
    if (id.empty())
        return OnReceivedClan(nullptr, nullptr);
    const auto take = [this, id, isMember](const ClanPtr& clan) {
        const PlayerBehavior* now = LocalPlayer();
        // Compares the same field that the id came from. If he was in tribe a when asking and is
        // in b when the reply comes, the reply for a is dropped. Without a local player there is
        // nothing to compare, and the reply is taken.
        const bool isStill = !now || (isMember ? now->Clan.ClanId : now->Clan.ApplyingClanId.value_or("")) == id;
        if (clan && isStill)  // else he has gone elsewhere meanwhile, and that is asked for
            OnReceivedClan(isMember ? clan : nullptr, isMember ? nullptr : clan);
    };
    Ask(id, take, true, true);
    // Nobody listens here; it only brings the emblem into the atlas. A member's is fetched anew,
    // an applicant's may come from what is cached.
    _emblemAtlas->Get(id, {}, isMember);
}

// At most one of the two is set. Both are stored before UpdateLocalplayerMember, which may drop
// them again, and the signal comes last so that listeners see the corrected state.
void ClanSystem::OnReceivedClan(ClanPtr playerClan, ClanPtr waitingClan) {
    _playerClan = std::move(playerClan);
    _waitingClan = std::move(waitingClan);
    UpdateLocalplayerMember();
    ClanInfoUpdated();
}

// The gateway knows better than the player's record whether he still belongs there.
void ClanSystem::UpdateLocalplayerMember() {
    PlayerBehavior* player = LocalPlayer();
    if (!player)
        return;
    if (_playerClan) {
        if (const auto* member = _playerClan->GetMember(player->EntityId)) {
            // The role in the tribe's member list overrides the one in the player's record.
            player->Clan.RoleId = member->RoleId;
            return;
        }
        // Not on the member list: the tribe is dropped, and the code goes on to the reset at the
        // end, as it does when there was no tribe at all.
        _playerClan = nullptr;
    } else if (_waitingClan) {
        // A vanished application only clears _waitingClan; the player's own record is left alone.
        if (!_waitingClan->GetApplier(player->EntityId))
            _waitingClan = nullptr;
        return;
    }
    // Everything but the EntityId goes back to its default, so he no longer counts as a member of
    // any tribe.
    player->Clan = {.EntityId = player->EntityId};
}

void ClanSystem::OnChangePlayerClan(PlayerBehavior& player) {
    if (!player.IsLocalPlayer())
        return;
    // Both ids are copied before RequestPlayerClan, because without a tribe that call clears
    // _playerClan and resets player.Clan immediately.
    const std::string previousId = _playerClan ? _playerClan->Id : "";
    const std::string newId = player.Clan.ClanId;
    RequestPlayerClan();
    // Same tribe, so something else in the record has changed; the refresh above is enough and the
    // allies stay valid.
    if (previousId == newId)
        return;
    if (!previousId.empty())
        Ask(previousId, {}, true, true);  // it has one member less
    // The old slots belong to the former tribe. They are cleared and announced first; GetAllySlots
    // then asks only if he has a tribe, so without one the list stays empty.
    _allies.clear();
    AlliesUpdated();
    GetAllySlots();
    // The gateway may not have answered yet, so PlayerClan() can still be the former tribe here.
    // ClanInfoUpdated tells when it has been replaced.
    ClanChanged.RaiseGuarded();
}

// Tells the caller how it ended, and reads the tribe anew when something has changed.
void ClanSystem::Answer(const R7Network::ReplyMessageHandlerRegistrar& reply, Agreement agreement, bool refresh,
                        OnResult onResult) {
    reply.All(Instance(), [agreement, refresh, onResult = std::move(onResult)](const Packet& packet) {
        // OnlyOk wants the OK message itself; AnyButErrors is content with whatever
        // Packet::IsSuccess accepts.
        const bool isSuccess = agreement == Agreement::OnlyOk ? packet.Header.TypeCode == Messages::OK::TypeCode
                                                              : Packet::IsSuccess(packet);
        // The refresh is only started here, so onResult may still find the old PlayerClan. Who
        // needs the new state waits for ClanInfoUpdated.
        if (refresh && isSuccess)
            RefreshPlayerClan();
        Call(onResult, isSuccess);
    });
}

void ClanSystem::JoinClan(const Clan& clan, OnResult onResult) {
    const auto reply = Frontend().Send(Messages::JoinClan{clan.Id});
    // The name is copied, because the caller's clan may be gone when the reply comes.
    reply.On<Messages::OK>([name = clan.Name](const Messages::OK&) {
        UIManager::SystemMsg(T::_("{0} 부족에 가입 신청했습니다.", name), MessageDuration);
    });
    Answer(reply, Agreement::OnlyOk, false, std::move(onResult));
}

void ClanSystem::CancelWaitingClan(const std::string& clanId) {
    Frontend().Send(Messages::CancelClanJoinRequest{clanId}).On<Messages::OK>([](const Messages::OK&) {
        UIManager::SystemMsg(T::_("부족 가입 요청이 취소되었습니다."), MessageDuration);
    });
}

// Without a tribe nothing is sent and the caller hears false at once. No refresh is asked for:
// OnChangePlayerClan does that when the player's record changes.
void ClanSystem::LeaveClan(OnResult onResult) {
    const ClanPtr clan = Instance()._playerClan;
    if (!clan)
        return Call(onResult, false);
    Answer(Frontend().Send(Messages::LeaveClan{clan->Id}), Agreement::OnlyOk, false, std::move(onResult));
}

void ClanSystem::Invite(const PlayerBehavior& player) {
    Frontend()
        .Send(Messages::InviteToClan{player.EntityId})
        .On<Messages::OK>([name = player.GetName()](const Messages::OK&) {
            UIManager::SystemMsg(T::_("{0}님을 부족에 초대했습니다.", name), MessageDuration);
        });
}

// This and the next two change the lists of a tribe the player stays in. His own record does not
// change with that, so they ask for the refresh themselves.
void ClanSystem::ApproveApplier(const std::string& entityId, OnResult onResult) {
    Answer(Frontend().Send(Messages::ApproveClanApplier{entityId}), Agreement::OnlyOk, true, std::move(onResult));
}

void ClanSystem::DropApplier(const std::string& entityId, OnResult onResult) {
    Answer(Frontend().Send(Messages::DropClanApplier{entityId}), Agreement::OnlyOk, true, std::move(onResult));
}

void ClanSystem::KickMember(const std::string& entityId, OnResult onResult) {
    Answer(Frontend().Send(Messages::KickClanMember{entityId}), Agreement::OnlyOk, true, std::move(onResult));
}

// Only a Costs reply reaches the caller; a refusal is not reported.
void ClanSystem::GetClanMakeCost(std::function<void(const Messages::Costs&)> onResult) {
    Frontend().Ask(Messages::GetClanCreationCosts{}).On<Messages::Costs>(std::move(onResult));
}

void ClanSystem::MakeClan(Shared::Economy::Currency currency, const std::string& clanName, OnResult onResult) {
    const auto reply = Frontend().Send(Messages::MakeClan{clanName, currency});
    reply.On<Messages::OK>([clanName](const Messages::OK&) {
        UIManager::SystemMsg(T::_("<em>{0}</em> 부족을 만들었습니다.", clanName), MessageDuration);
    });
    Answer(reply, Agreement::OnlyOk, false, std::move(onResult));
}

void ClanSystem::SetMemberRole(const Logic::Clan::Member& member, int roleId, std::function<void()> onSuccess) {
    Answer(Frontend().Send(Messages::SetClanMemberRole{member.EntityId, roleId}), Agreement::OnlyOk, true,
           [onSuccess = std::move(onSuccess)](bool isSuccess) {
               if (isSuccess && onSuccess)
                   onSuccess();
           });
}

// An empty order sends nothing, and onResult is not called.
void ClanSystem::SetMemberRoleGrades(std::span<const int> order, OnResult onResult) {
    if (order.empty())
        return;
    Messages::SetMemberRoleGrades message;
    // The grade is the number of entries already in the list: order 5, 2, 7 becomes the pairs (5,
    // 0), (2, 1), (7, 2).
    for (const int roleId : order)
        message.RoleOrders.push_back({roleId, static_cast<int>(message.RoleOrders.size())});
    Answer(Frontend().Send(message), Agreement::AnyButErrors, true, std::move(onResult));
}

void ClanSystem::SetMemberRoleInfo(const Messages::MemberRole& role, OnResult onResult) {
    Answer(Frontend().Send(Messages::SetMemberRoleInfo{role.Id, role}), Agreement::AnyButErrors, true,
           std::move(onResult));
}

void ClanSystem::RemoveMemberRole(int roleId, int moveToId, OnResult onResult) {
    Answer(Frontend().Send(Messages::RemoveMemberRole{roleId, moveToId}), Agreement::AnyButErrors, true,
           std::move(onResult));
}

void ClanSystem::SetClanNotice(const std::string& notice, OnResult onResult) {
    // The copy of the pointer keeps the tribe alive while its other text is passed on by
    // reference.
    const ClanPtr clan = Instance()._playerClan;
    if (!clan)
        return Call(onResult, false);
    SetClanComment(notice, clan->Intro, std::move(onResult));
}

void ClanSystem::SetClanIntro(const std::string& intro, OnResult onResult) {
    const ClanPtr clan = Instance()._playerClan;
    if (!clan)
        return Call(onResult, false);
    SetClanComment(clan->Notice, intro, std::move(onResult));
}

// The message always carries both texts. Each setter therefore fills in the one it does not change
// from _playerClan, as it was last loaded.
void ClanSystem::SetClanComment(const std::string& notice, const std::string& intro, OnResult onResult) {
    Answer(Frontend().Send(Messages::SetClanInfo{notice, intro}), Agreement::AnyButErrors, true, std::move(onResult));
}

void ClanSystem::RenameClan(const std::string& clanName) {
    Answer(Frontend().Send(Messages::RenameClan{clanName}), Agreement::AnyButErrors, true, {});
}

// On success the refresh leads through RequestPlayerClan to the atlas, which fetches the member's
// emblem anew; no separate call is needed to show it.
void ClanSystem::SetClanEmblem(std::vector<std::uint8_t> png, std::function<void()> onSuccess) {
    Answer(Frontend().Send(Messages::SetClanEmblem{std::move(png)}), Agreement::OnlyOk, true,
           [onSuccess = std::move(onSuccess)](bool isSuccess) {
               if (isSuccess && onSuccess)
                   onSuccess();
           });
}

void ClanSystem::GetClanFund(std::function<void(const Messages::Costs&)> onResult) {
    if (Instance()._playerClan)
        Frontend().Ask(Messages::GetClanFund{}).On<Messages::Costs>(std::move(onResult));
}

void ClanSystem::GetAllySlots() {
    if (LocalPlayer() && LocalPlayer()->HasClan())
        Frontend().Ask(Messages::GetAllySlots{});
}

// This and the four calls below do not look at the reply. Their effect shows only when an
// AllySlots message arrives.
void ClanSystem::SuggestAlly(const std::string& clanId) {
    Frontend().Send(Messages::SuggestAlly{clanId});
}

void ClanSystem::SuggestBreak(const std::string& clanId) {
    Frontend().Send(Messages::SuggestBreak{clanId});
}

void ClanSystem::BreakAlly(const std::string& clanId) {
    Frontend().Send(Messages::BreakAlly{clanId});
}

void ClanSystem::AcceptSuggestion(const std::string& clanId) {
    Frontend().Send(Messages::AcceptSuggestion{clanId});
}

void ClanSystem::RefuseSuggestion(const std::string& clanId) {
    Frontend().Send(Messages::RefuseSuggestion{clanId});
}
