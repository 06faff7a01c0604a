#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <string>
#include <string_view>

#include "shared/Skill.h"
#include "testservers/rules/Rules.h"

namespace Messages {
struct AdvisorTargets;
struct RewardInfo;
}

namespace TestServers {

class GameServer;

// How players grow: levels and experience, skills and their research, titles and the learning guide.
class ProgressionRules : public Rules {
public:
    explicit ProgressionRules(GameServer& server);
    ~ProgressionRules() override;

    void Pay(Session& session, const Messages::RewardInfo& reward);  // all of it, and what a new level brings

    int LevelOf(const Session& session, const std::string& skill);  // 0 for what he hasn't learned

    void OnEnter(Session& session) override;
    void OnPoll() override;
    bool OnUse(Session& session, const Messages::Item& item) override;
    void OnDeed(Session& session, const std::string& deed, const std::string& what) override;
    // "exp 500". "sc": which skills there are. "scl archery": the player learns all of it, or all there is: "scl all".
    bool OnCheat(Session& session, const std::vector<std::string>& words, std::uint32_t request) override;

private:
    using Category = Shared::Skill::Category;
    struct Data;
    struct Player;

    Player& Of(const Session& session);
    float ModifierOf(const std::string& playerId, const std::string& modifier, const std::string& action) const;
    void SendStatistics(Session& session);
    void TellTitle(Session& session);
    void SendSkills(Session& session);
    void TellTraining(Session& session);
    bool Learn(Player& player, const std::string& skill, const std::string& sub, int level) const;
    void RewardHunt(Session& session, int animal);
    void Teach(Session& session, const std::string& deed, const std::string& what);
    Category CategoryOf(const Session& session, Category usual, const std::string& what) const;
    bool SkipResearch(Session& session, Category type, std::uint32_t request);  // tells him when he can't pay
    void FinishResearch(Session& session, Category type);
    void AnswerSkills();
    void AnswerGuide();
    Messages::AdvisorTargets GoalsOf(const Session& session);

    GameServer& _server;
    const std::unique_ptr<const Data> _data;
    std::map<std::string, std::unique_ptr<Player>> _players;  // by id
};
}
