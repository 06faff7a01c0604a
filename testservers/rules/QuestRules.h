#pragma once

#include <map>
#include <memory>
#include <set>
#include <string>
#include <utility>

#include "testservers/rules/Rules.h"

namespace Messages {
struct QuestScoreInfos;
}

namespace TestServers {

class GameServer;
class ProgressionRules;

// The story, and what there is to do today and this week. Quests go on by what players do.
class QuestRules : public Rules {
public:
    QuestRules(GameServer& server, ProgressionRules& progression);
    ~QuestRules() override;

    void OnEnter(Session& session) override;
    void OnDeed(Session& session, const std::string& deed, const std::string& what) override;

private:
    struct Data;
    struct Quest {
        int Progress = 0;
        bool Finished = false;
    };
    struct Player {
        std::map<std::string, Quest> Quests;                // by id
        std::set<std::pair<std::string, int>> TakenScores;  // of which category
    };

    Player& Of(const Session& session);
    int GoalOf(const std::string& quest) const;
    void Start(Session& session, const std::string& category);
    bool Finish(Session& session, const std::string& id, std::uint32_t request);  // false when it isn't done
    Messages::QuestScoreInfos ScoresOf(const Session& session, const std::string& category);
    void AnswerScores();

    GameServer& _server;
    ProgressionRules& _progression;
    const std::unique_ptr<const Data> _data;
    std::map<std::string, Player> _players;  // by id
};
}
