#pragma once

#include <functional>
#include <map>
#include <string>
#include <vector>

#include "messages/social/Party.h"
#include "testservers/rules/Rules.h"

namespace TestServers {

class GameServer;
class SurvivalRules;

// Friends, emoticons and parties. The inhabitants say yes to whatever players ask of them, after a moment; one of them
// looks for company himself.
class SocialRules : public Rules {
public:
    SocialRules(GameServer& server, SurvivalRules& bodies);

    void OnEnter(Session& session) override;
    void OnPoll() override;
    void OnTouch(Session& session, const Messages::Touch& touch, Messages::Touched& touched) override;
    void OnDeed(Session& session, const std::string& deed, const std::string& what) override;

private:
    struct Party {
        std::string Leader;
        std::vector<std::pair<std::string, bool>> Members;  // true for those who have accepted
    };

    void AnswerFriends();
    void AnswerEmotions();
    void TellEmotions(Session& session);
    void AnswerParties();
    void Befriend(Session& session, const std::string& asker, std::uint32_t request);
    void ForgetRequests(const std::string& one, const std::string& other);
    void SendSocial(const std::string& playerId);
    Session* SessionOf(const std::string& playerId) const;
    Party* PartyOf(const std::string& playerId);
    Messages::PartierStatus StatusOf(const std::string& id) const;
    Messages::Party Describe(const Party* party) const;
    void SendParty(const Party& party);
    void Leave(const std::string& playerId);

    GameServer& _server;
    SurvivalRules& _bodies;
    std::vector<Party> _parties;
    double _nextStatusAt = 0;
};
}
