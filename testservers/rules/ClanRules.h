#pragma once

#include <cstdint>
#include <map>
#include <set>
#include <string>
#include <utility>
#include <vector>

#include "core/Gettext.h"
#include "shared/Clan.h"
#include "shared/System.h"
#include "testservers/Tribes.h"
#include "testservers/rules/Rules.h"

namespace Messages {
struct MakeClan;
}
namespace R7Network {
struct PacketHeader;
}

namespace TestServers {

class GameServer;
class GiftRules;
class SurvivalRules;

// Founding, joining and leading tribes, their allies and their researches. Inhabitants who are asked decide after a
// moment; some of them would like to join whatever a player founds.
class ClanRules : public Rules {
public:
    ClanRules(GameServer& server, GiftRules& mail, SurvivalRules& bodies);

    void OnEnter(Session& session) override;
    void OnDeed(Session& session, const std::string& deed, const std::string& what) override;
    void OnPoll() override;
    void OnTouch(Session& session, const Messages::Touch& touch, Messages::Touched& touched) override;

private:
    using Header = R7Network::PacketHeader;
    using Permissions = Shared::Clan::Permissions;
    using Tribe = Tribes::Tribe;

    static constexpr double DaysToThink = 3;      // about a letter
    static constexpr double SecondsToThink = 15;  // for inhabitants who are asked something

    void AnswerApplicants();
    void AnswerMembers();
    void AnswerRoles();
    void AnswerBulletins();
    void AnswerAllies();
    void AnswerResearch();

    void Found(Session& session, const Messages::MakeClan& message, const Header& header);
    // Else he is told why not.
    bool IsNameFree(Session& session, const std::string& name, const Header& header) const;
    bool Enter(Session& session, const std::string& clanId);
    void Join(const std::string& playerId, Tribe& tribe);
    void Admit(const std::string& playerId, Tribe& tribe);
    void WriteDown(const Tribe& tribe, Shared::System::TimelineEvent event, const std::string& who,
                   std::vector<Gettext> params = {}, const std::string& whom = {});
    void Learn(Tribe& tribe, std::int64_t exp);
    void ForgetApplications(const std::string& playerId);
    bool MayDo(const std::string& playerId, Permissions what) const;  // by his role
    // His tribe if his role allows it; else he is told so.
    Tribe* Allowed(Session& session, Permissions permission, const Header& header);
    Tribe* LedBy(Session& session, const Header& header);
    void Agree(Session& session, const Header& header, const std::vector<std::string>& concerned = {});
    void TellMember(const std::string& playerId);           // everybody, since it stands by his name
    void TellTribe(const Tribe& tribe);                     // that something in it has changed
    Session* SessionOf(const std::string& playerId) const;  // null for who is away
    ServerText InLanguageOf(const std::string& playerId, std::string_view text, std::string_view name) const;
    double SecondsOf(const char* option) const;  // about allies
    void OpenAllySlots(Tribe& tribe);            // those that its level brings
    void SendAllies(const Tribe& tribe);
    void SuggestAlly(Session& session, const std::string& clanId, const Header& header);
    // To another tribe, which has it in one of its slots. Inhabitants agree after a moment.
    void Ask(Tribe& tribe, const std::string& clanId);
    void Settle(Tribe& tribe, const std::string& clanId, bool isAgreed);  // what one of them has suggested

    GameServer& _server;
    GiftRules& _mail;
    SurvivalRules& _bodies;
    std::map<std::pair<std::string, std::string>, double> _nextSuggestions;  // of one tribe to another
    std::set<std::pair<std::string, std::string>> _invited;                  // players, and the tribes that want them
};
}
