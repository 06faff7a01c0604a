#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <set>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "clans/Clan.h"
#include "core/GameSystem.h"
#include "core/Point2.h"
#include "engine/events/Signal.h"
#include "messages/social/ClanAllies.h"
#include "shared/Economy.h"

namespace Messages {
struct Costs;
}
namespace R7Network {
class ReplyMessageHandlerRegistrar;
}
class EmblemAtlas;
class PlayerBehavior;

// The player's tribe, and what is known of others. Requests come back as changes of PlayerClan; their callbacks are
// optional and tell whether the server agreed.
class ClanSystem : public GameSystem<ClanSystem> {
public:
    using Clan = Logic::Clan::Clan;
    using ClanPtr = std::shared_ptr<Clan>;
    using OnResult = std::function<void(bool isSuccess)>;

    ClanSystem();
    ~ClanSystem() override;

    engine::Signal<> ClanChanged;  // the player belongs to another tribe, or to none
    engine::Signal<> ClanInfoUpdated;
    engine::Signal<> AlliesUpdated;

    static const ClanPtr InvalidClan;  // in place of tribes that there are not

    const ClanPtr& PlayerClan() const { return _playerClan; }    // null without one
    const ClanPtr& WaitingClan() const { return _waitingClan; }  // he has applied there
    const std::vector<Messages::AllySlot>& Allies() const { return _allies; }

    // Tribes by id, from what is known or from the gateway. Only `detail` tells their members. An empty id is answered
    // with null.
    static void GetClanInfo(const std::string& clanId, std::function<void(const ClanPtr&)> callback,
                            bool refresh = false, bool detail = true);
    void RequestClanInfo(std::string_view keyword, std::function<void(const std::vector<ClanPtr>&)> callback);
    static void GetEmblem(const std::string& clanId, std::function<void(const Point2&)> onResult, bool refresh = false);
    static ::EmblemAtlas* EmblemAtlas();  // null before there is a clan system
    static void GetExpRange(int level, std::int64_t& min, std::int64_t& max);

    static bool HasClan();                                               // whether the player belongs to one
    static const Messages::MemberRole* GetPlayerRole(const Clan& clan);  // null when that is not his tribe
    static bool IsPlayerChief();                                         // he decides about allies and fees

    // The player himself is no member of his own tribe, in this sense.
    static bool IsMyClan(const PlayerBehavior& other);
    static bool IsMyClan(std::string_view clanId);
    static bool IsMyClanOrAlliance(const PlayerBehavior& other);
    static bool IsMyClanOrAlliance(std::string_view clanId);
    bool IsAlliedClan(std::string_view clanId) const;

    static void RefreshPlayerClan() { Instance().RequestPlayerClan(); }
    void RequestPlayerClan();

    // Into a tribe and out of it.
    static void JoinClan(const Clan& clan, OnResult onResult);
    static void CancelWaitingClan(const std::string& clanId);
    static void LeaveClan(OnResult onResult);
    static void Invite(const PlayerBehavior& player);
    static void ApproveApplier(const std::string& entityId, OnResult onResult);
    static void DropApplier(const std::string& entityId, OnResult onResult);
    static void KickMember(const std::string& entityId, OnResult onResult);
    static void GetClanMakeCost(std::function<void(const Messages::Costs&)> onResult);
    static void MakeClan(Shared::Economy::Currency currency, const std::string& clanName, OnResult onResult);

    // Its roles.
    static void SetMemberRole(const Logic::Clan::Member& member, int roleId, std::function<void()> onSuccess);
    static void SetMemberRoleGrades(std::span<const int> order, OnResult onResult);  // the highest first
    static void SetMemberRoleInfo(const Messages::MemberRole& role, OnResult onResult);
    static void RemoveMemberRole(int roleId, int moveToId, OnResult onResult);

    // What it says of itself, and what it owns.
    static void SetClanNotice(const std::string& notice, OnResult onResult);
    static void SetClanIntro(const std::string& intro, OnResult onResult);
    static void RenameClan(const std::string& clanName);
    static void SetClanEmblem(std::vector<std::uint8_t> png, std::function<void()> onSuccess);
    static void GetClanFund(std::function<void(const Messages::Costs&)> onResult);  // never answered without a tribe

    // Its friends among the tribes.
    static void GetAllySlots();
    static void SuggestAlly(const std::string& clanId);
    static void SuggestBreak(const std::string& clanId);
    static void BreakAlly(const std::string& clanId);
    static void AcceptSuggestion(const std::string& clanId);
    static void RefuseSuggestion(const std::string& clanId);

    void OnCreate() override;

private:
    struct Clans;
    enum class Agreement { OnlyOk, AnyButErrors };

    void Ask(const std::string& clanId, std::function<void(const ClanPtr&)> callback, bool refresh, bool detail);
    ClanPtr Fill(const Logic::Clan::ClanJson& json, const ClanPtr& known, bool isDetail) const;
    static void SetClanComment(const std::string& notice, const std::string& intro, OnResult onResult);
    static void Answer(const R7Network::ReplyMessageHandlerRegistrar& reply, Agreement agreement, bool refresh,
                       OnResult onResult);
    void OnChangePlayerClan(PlayerBehavior& player);
    void OnReceivedClan(ClanPtr playerClan, ClanPtr waitingClan);
    void UpdateLocalplayerMember();
    void OnReady() { GetAllySlots(); }

    const std::unique_ptr<Clans> _clans;
    std::set<std::string> _simpleRequests;  // their members are not asked for
    std::unique_ptr<::EmblemAtlas> _emblemAtlas;
    ClanPtr _playerClan;
    ClanPtr _waitingClan;
    std::vector<Messages::AllySlot> _allies;
};
