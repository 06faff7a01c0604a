// Who stays in a tribe, and what its ranks allow.
#include <algorithm>

#include "messages/social/Clan.h"
#include "messages/social/ClanMembers.h"
#include "messages/social/Mail.h"
#include "net/ProtocolMessages.h"
#include "testservers/GameServer.h"
#include "testservers/rules/ClanRules.h"
#include "testservers/rules/GiftRules.h"

using Shared::System::TimelineEvent;

namespace TestServers {
namespace {
constexpr const char* ChiefIsNeeded = "먼저 다른 부족원을 족장으로 세워 주세요.";

// RoleInfos is keyed by the role id written as text, so lookups by number go through here.
std::string KeyOf(int roleId) {
    return std::to_string(roleId);
}

// The chief is known by the user type, not by the grade that LedBy looks at.
bool IsChief(const Logic::Clan::RoleInfo& role) {
    return role.UserType == Shared::Clan::UserType::Root;
}

// The player must be a member, since his role is read unchecked.
bool IsLastChief(const Tribes::Tribe& tribe, const std::string& playerId) {
    return IsChief(*tribe.RoleOf(playerId)) && std::ranges::none_of(*tribe.Record.Members, [&](const auto& member) {
               return member.Item1 != playerId && IsChief(*tribe.RoleOf(member.Item1));
           });
}

// Nobody reaches ranks above his own.
bool Commands(const Tribes::Tribe& tribe, const Session& session, int grade) {
    // A smaller grade is a higher rank: someone of grade 2 reaches 2 and 3 but not 1. Chiefs reach
    // all. The caller must have made sure that the session's player is a member.
    const auto* own = tribe.RoleOf(session.PlayerId);
    return IsChief(*own) || grade >= own->Grade;
}
}

bool ClanRules::MayDo(const std::string& playerId, Permissions what) const {
    const Tribe* tribe = _server.Tribes->Of(playerId);
    const auto* role = tribe ? tribe->RoleOf(playerId) : nullptr;
    // Chiefs may do everything. For others one shared bit is enough, so if several permissions are
    // passed together, having one of them will do.
    return role && (IsChief(*role) || (static_cast<int>(role->Permissions) & static_cast<int>(what)) != 0);
}

// Null means that the refusal has been sent, so callers just return and must not answer again.
ClanRules::Tribe* ClanRules::Allowed(Session& session, Permissions permission, const Header& header) {
    if (MayDo(session.PlayerId, permission))
        return _server.Tribes->Of(session.PlayerId);
    session.Refuse("권한이 없습니다.", header.Seq);
    return nullptr;
}

ClanRules::Tribe* ClanRules::LedBy(Session& session, const Header& header) {
    Tribe* tribe = _server.Tribes->Of(session.PlayerId);
    if (tribe && tribe->RoleOf(session.PlayerId)->Grade == 0)
        return tribe;
    session.Refuse("족장만 할 수 있습니다.", header.Seq);
    return nullptr;
}

void ClanRules::AnswerMembers() {
    _server.On<Messages::LeaveClan>([this](Session& session, const auto&, const Header& header) {
        Tribe* tribe = _server.Tribes->Of(session.PlayerId);
        if (!tribe)
            return session.Refuse("부족에 속해 있지 않습니다.", header.Seq);
        // The last chief may go only when he is the last member, or the others would be left
        // without one.
        if (tribe->Record.Members->size() > 1 && IsLastChief(*tribe, session.PlayerId))
            return session.Refuse(ChiefIsNeeded, header.Seq);
        tribe->Remove(session.PlayerId);
        WriteDown(*tribe, TimelineEvent::ClanMemberLeft, session.PlayerId);
        TellTribe(*tribe);
        Agree(session, header, {session.PlayerId});
    });
    _server.On<Messages::KickClanMember>(
        [this](Session& session, const Messages::KickClanMember& message, const Header& header) {
            Tribe* tribe = LedBy(session, header);
            if (!tribe)
                return;
            // Kicking oneself is refused; otherwise it would be a way around the last-chief check
            // in LeaveClan.
            if (!tribe->RoleOf(message.EntityId) || message.EntityId == session.PlayerId)
                return session.Refuse("부족원이 아닙니다.", header.Seq);
            tribe->Remove(message.EntityId);
            WriteDown(*tribe, TimelineEvent::ClanMemberKicked, session.PlayerId, {}, message.EntityId);
            _mail.Send(message.EntityId,
                       {.MailType = Shared::Mailing::MailType::Normal,
                        .Text = InLanguageOf(message.EntityId, "{0} 부족에서 나오게 되었습니다.", tribe->Record.Name),
                        .ExpiresAt = _server.Now() + DaysToThink * Day});
            Agree(session, header, {message.EntityId});
        });
    _server.On<Messages::SetClanMemberRole>(
        [this](Session& session, const Messages::SetClanMemberRole& message, const Header& header) {
            Tribe* tribe = Allowed(session, Permissions::PromoteMember, header);
            if (!tribe)
                return;
            const auto* before = tribe->RoleOf(message.TargetId);
            const auto* role = tribe->Record.RoleInfos.Find(KeyOf(message.RoleId));
            if (!before || !role)
                return session.Refuse("부족원이 아닙니다.", header.Seq);
            // Both the old and the new rank must be within reach. Someone of grade 2 can raise a
            // member from 4 to 2, but can't raise him to 1 or touch a member of grade 1.
            if (!Commands(*tribe, session, before->Grade) || !Commands(*tribe, session, role->Grade))
                return session.Refuse("권한이 없습니다.", header.Seq);
            // This also stops the last chief from giving up his own rank.
            if (!IsChief(*role) && IsLastChief(*tribe, message.TargetId))
                return session.Refuse(ChiefIsNeeded, header.Seq);
            for (auto& [id, roleId] : *tribe->Record.Members)
                if (id == message.TargetId)
                    roleId = message.RoleId;
            WriteDown(*tribe, TimelineEvent::ClanRoleChanged, session.PlayerId, {}, message.TargetId);
            Agree(session, header, {message.TargetId});
        });
}

void ClanRules::AnswerRoles() {
    _server.On<Messages::SetMemberRoleInfo>(
        [this](Session& session, const Messages::SetMemberRoleInfo& message, const Header& header) {
            Tribe* tribe = Allowed(session, Permissions::EditClanInfo, header);
            if (!tribe)
                return;
            if (message.Info.Name.value_or("").empty())
                return session.Refuse("등급의 이름을 적어 주세요.", header.Seq);
            const auto* known = tribe->Record.RoleInfos.Find(KeyOf(message.RoleId));
            // A known rank is judged by the grade it has, a new one by the grade asked for.
            if (!Commands(*tribe, session, known ? known->Grade : message.Info.Grade))
                return session.Refuse("권한이 없습니다.", header.Seq);
            auto& role = tribe->Record.RoleInfos[KeyOf(message.RoleId)];
            // Grade and user type are set only at creation. For a known rank the grade in the
            // message is ignored, and ranks made here are never chief ranks.
            if (!known) {
                role.Id = message.RoleId;
                role.Grade = message.Info.Grade;
                role.UserType = Shared::Clan::UserType::Normal;
            }
            role.Permissions = message.Info.Permissions;
            role.Name = Gettext{*message.Info.Name};
            WriteDown(*tribe, TimelineEvent::ClanRoleInfoChanged, session.PlayerId);
            Agree(session, header);
        });
    _server.On<Messages::SetMemberRoleGrades>(
        [this](Session& session, const Messages::SetMemberRoleGrades& message, const Header& header) {
            Tribe* tribe = Allowed(session, Permissions::EditClanInfo, header);
            if (!tribe)
                return;
            // Changes go into a copy, so a refusal halfway through the list leaves the ranks as
            // they were.
            auto roles = tribe->Record.RoleInfos;
            for (const Messages::RoleOrder& order : message.RoleOrders)
                if (auto* role = roles.Find(KeyOf(order.RoleId)); role && role->Grade != order.Grade) {
                    // The higher of the two ranks decides: moving a rank from 4 to 1 is judged as
                    // 1, which grade 2 can't do. Commands reads the stored ranks, so earlier
                    // entries in the same request don't widen what the player may do.
                    if (IsChief(*role) || !Commands(*tribe, session, std::min(role->Grade, order.Grade)))
                        return session.Refuse("권한이 없습니다.", header.Seq);
                    role->Grade = order.Grade;
                }
            tribe->Record.RoleInfos = std::move(roles);
            WriteDown(*tribe, TimelineEvent::ClanRoleInfoChanged, session.PlayerId);
            Agree(session, header);
        });
    _server.On<Messages::RemoveMemberRole>(
        [this](Session& session, const Messages::RemoveMemberRole& message, const Header& header) {
            Tribe* tribe = Allowed(session, Permissions::EditClanInfo, header);
            if (!tribe)
                return;
            const auto* role = tribe->Record.RoleInfos.Find(KeyOf(message.RoleId));
            const auto* next = tribe->Record.RoleInfos.Find(KeyOf(message.MoveToRoleId));
            // The chief's rank can't be removed, and members need a different, existing rank to go
            // to. The player must reach both ranks, or he could lift members above himself.
            if (!role || !next || role == next || IsChief(*role) || !Commands(*tribe, session, role->Grade) ||
                !Commands(*tribe, session, next->Grade))
                return session.Refuse("지울 수 없는 등급입니다.", header.Seq);
            std::vector<std::string> moved;
            // Members change over before the rank is removed, so nobody is left with a role id
            // that has no entry.
            for (auto& [id, roleId] : *tribe->Record.Members)
                if (roleId == message.RoleId) {
                    roleId = message.MoveToRoleId;
                    moved.push_back(id);
                }
            tribe->Record.RoleInfos.Remove(KeyOf(message.RoleId));
            WriteDown(*tribe, TimelineEvent::ClanRoleInfoChanged, session.PlayerId);
            Agree(session, header, moved);
        });
}
}
